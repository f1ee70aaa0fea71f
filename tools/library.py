#!/usr/bin/env python3
"""Puts the game's pictures or sounds into a build folder: library.py art|sound BUILD PROGRAM

They are drawn, packed or played by PROGRAM (the packer, the synthesiser) only if their sources are new to this machine:
results are kept by the hash of what made them, and all work trees share them.
"""
import fcntl
import hashlib
import json
import os
import shutil
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
CACHE = Path(os.environ.get('XDG_CACHE_HOME') or Path.home() / '.cache') / 'shanmen'
KEPT = 6                                           # results of each kind
SOURCES = dict(art=['art/**/*.py', 'tools/pack/*', 'src/engine/draw/pack.h', 'tools/library.py'],
               sound=['sound/*.cpp', 'sound/**/*.txt', 'tools/library.py'])


def source_hash(kind):
    sources = hashlib.sha256()
    for file in sorted({f for pattern in SOURCES[kind] for f in ROOT.glob(pattern) if f.is_file()}):
        text = file.read_bytes()
        sources.update(b'%s\0%d\0' % (str(file.relative_to(ROOT)).encode(), len(text)) + text)
    return sources.hexdigest()[:24]


# --- pictures ----------------------------------------------------------------------------------------------------

def figure_pictures(folder):
    """{picture: unit}"""
    units = {}
    def load(name):
        data = json.loads((folder / (name + '.json')).read_text('utf-8'))
        return dict(unit=(load(data['base']) if 'base' in data else data)['unit'], skins=data.get('skins', ()))
    for file in sorted(folder.glob('[!.]*.json')):
        figure = load(file.stem)
        for skin in figure['skins']:
            for plain, _, _, *close_up in skin['pics'].values():
                for picture in (plain, *close_up):
                    if not picture.startswith('..'):
                        units.setdefault(picture, figure['unit'])
    return units


def packer_list(pictures):
    for line in (pictures / 'index.txt').read_text('utf-8').splitlines():
        if not line.startswith('figures/'):
            yield line
    for picture, unit in figure_pictures(pictures / 'figures').items():
        yield 'figures/pictures/%s 0 0 0 0 unit %d' % (picture, unit)


def art(out, packer):
    pictures = CACHE / 'pictures'                  # drawing goes on from what the last sources left here
    subprocess.run([sys.executable, '-B', ROOT / 'art' / 'build.py', pictures], check=True)
    (out / 'list.txt').write_text('\n'.join(packer_list(pictures)) + '\n', 'utf-8')
    subprocess.run([packer, out / 'list.txt', pictures, out], check=True)
    (out / 'list.txt').unlink()
    shutil.copy(pictures / 'index.txt', out)
    (out / 'figures').mkdir()
    for file in (pictures / 'figures').glob('[!.]*.json'):
        shutil.copy(file, out / 'figures')


# --- sounds ------------------------------------------------------------------------------------------------------

def sound(out, synth):
    folder = ROOT / 'sound'
    subprocess.run([synth, out, folder / 'effects.txt', *sorted((folder / 'music').glob('*.txt'))], check=True)
    def compress(wave):
        subprocess.run(['oggenc', '--quiet', '--quality', '5', '--serial', '1', wave], check=True)
        wave.unlink()
    with ThreadPoolExecutor() as pool:
        list(pool.map(compress, out.rglob('*.wav')))


def main():
    kind, build, program = sys.argv[1], Path(sys.argv[2]), Path(sys.argv[3]).resolve()
    CACHE.mkdir(parents=True, exist_ok=True)
    result = CACHE / ('%s-%s' % (kind, source_hash(kind)))
    with open(CACHE / (kind + '.lock'), 'w') as lock:
        fcntl.flock(lock, fcntl.LOCK_EX)
        if not result.exists():
            unfinished = CACHE / (kind + '-unfinished')
            shutil.rmtree(unfinished, ignore_errors=True)
            unfinished.mkdir()
            {'art': art, 'sound': sound}[kind](unfinished, program)
            unfinished.rename(result)
        os.utime(result)
        for old in sorted(CACHE.glob(kind + '-*'), key=lambda p: p.stat().st_mtime)[:-KEPT]:
            shutil.rmtree(old)

        place = build / kind
        shutil.rmtree(place, ignore_errors=True)
        try:
            shutil.copytree(result, place, copy_function=os.link)
        except OSError:                            # another disk
            shutil.rmtree(place, ignore_errors=True)
            shutil.copytree(result, place)


if __name__ == '__main__':
    main()
