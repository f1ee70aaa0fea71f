#!/usr/bin/env python3
"""Writes the rectangles of all windows as the preview lays them out: what tests/engine/ui/boxes_test.cpp compares with.

Run it after changes of window templates or of the preview's rules; it takes a minute.
"""
import multiprocessing
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
sys.path.append(str(ROOT / 'assets' / 'UI'))
import preview  # noqa: E402

SIZES = (1080, 2340), (1080, 1920), (1536, 2048)


def boxes(path):
    """One line for the window, then for each size a line with every visible object in drawing order."""
    out = ['= ' + path]
    for size in SIZES:
        top = preview.prepared(path, ())
        preview.lay_out(top, *size)
        out.append('%dx%d' % size)
        for thing, above in top.walk():
            if all(t.active for t in (*above, thing)):
                out.append('%g %g %g %g %s' % (*(round(v, 1) for v in (*thing.low, *thing.length)), thing.name))
    return '\n'.join(out)


def main():
    names = [name for name in preview.members_of('UI') if 'Canvas' in preview.template(name).parts]
    with multiprocessing.Pool(4) as pool:
        text = '\n'.join(pool.map(boxes, names, 4)) + '\n'
    (ROOT / 'tests' / 'engine' / 'ui' / 'boxes.txt').write_text(text, 'utf-8')


if __name__ == '__main__':
    main()
