#!/usr/bin/env python3
"""Names each include that goes up a floor, or from a mode's rules to a window, by what docs/architecture.md lists."""
import fnmatch
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
ROW = re.compile(r'^\| (\d) \| ([^|]+)\|', re.M)
PAGE = (ROOT / 'docs/architecture.md').read_text('utf-8')
NAME = re.compile(r'`([^`]+)`')
FLOORS = {folder: int(floor) for floor, folders in ROW.findall(PAGE) for folder in NAME.findall(folders)}
DIRECTORS = NAME.findall(re.search(r'^- Directors: (.+)', PAGE, re.M)[1])
WINDOW = re.compile(r'/windows/|_canvas(es)?\.h$')


def floor_of(path):
    """The floor of the longest folder that holds the path."""
    holders = [folder for folder in FLOORS if fnmatch.fnmatch(path, folder + '/*')]
    return FLOORS[max(holders, key=len)] if holders else None


def is_rule_of_a_mode(path):
    directs = any(fnmatch.fnmatch(Path(path).stem, name) for name in DIRECTORS)
    return path.startswith(('modes/', 'economy/')) and '/windows/' not in path and not directs


def faults():
    for file in sorted((ROOT / 'src').glob('*/**/*')):
        if file.suffix not in ('.h', '.cpp'):
            continue
        path = str(file.relative_to(ROOT / 'src'))
        own = floor_of(path)
        if own is None:
            yield f'src/{path}: its folder is on no floor of docs/architecture.md'
            continue
        for number, line in enumerate(file.read_text('utf-8').splitlines(), 1):
            included = re.match(r'#include "(.+)"', line)
            other = floor_of(included[1]) if included else None
            if other and other > own:
                yield f'src/{path}:{number}: floor {own} includes {included[1]} of floor {other}'
            elif included and is_rule_of_a_mode(path) and WINDOW.search(included[1]):
                yield f'src/{path}:{number}: a rule includes the window {included[1]}'


found = list(faults())
print('\n'.join(found) or 'No include goes up.')
sys.exit(bool(found))
