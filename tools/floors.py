#!/usr/bin/env python3
"""Names each include that goes up a floor, or from a mode's rules to a window, by what docs/architecture.md lists."""
import fnmatch
import re
import sys
from pathlib import Path, PurePath

ROOT = Path(__file__).resolve().parent.parent
ROW = re.compile(r'^\| (\d) \| ([^|]+)\|', re.M)
PAGE = (ROOT / 'docs/architecture.md').read_text('utf-8')
NAME = re.compile(r'`([^`]+)`')
FLOORS = {folder: int(floor) for floor, folders in ROW.findall(PAGE) for folder in NAME.findall(folders)}
DIRECTORS = NAME.findall(re.search(r'^- Directors: (.+)', PAGE, re.M)[1])
ORDER = NAME.findall(re.search(r'^- Order: (.+)', PAGE, re.M)[1])
# One layer with Body.
BODY = ('battle/*.h', 'battle/effects/*.h', 'disciples/character_data.h', 'disciples/traits.h', 'disciples/looks/*.h')
WINDOW = re.compile(r'/windows/|_canvas(es)?\.h$')

# What still goes against the order of floor 5. Turn one round, and take it out; nothing is added.
KNOT = {
    # The sect's record holds the missions of its guardian stone.
    'sect/kingdom_manager.cpp': 'story/missions/mission_system.h',
    'sect/sect_guardian_so.h': 'story/missions/mission_data.h',
    # Whoever looks for work goes through the slots of all buildings.
    'world/work/daily_nodes.cpp': 'buildings/build_manager.h',
}


def holder(path, folders):
    """The longest of the folders that hold the path."""
    return max((folder for folder in folders if path.startswith(folder + '/')), key=len, default=None)


def floor_of(path):
    return FLOORS.get(holder(path, FLOORS))


def goes_against_order(path, included):
    if floor_of(path) != 5 or floor_of(included) != 5:
        return False
    own, other = holder(path, ORDER), holder(included, ORDER)
    if any(PurePath(included).match(part) for part in BODY):
        other = 'world/units'
    return bool(own and other) and ORDER.index(other) > ORDER.index(own)


def is_rule_of_a_mode(path):
    directs = any(fnmatch.fnmatch(Path(path).stem, name) for name in DIRECTORS)
    return path.startswith(('modes/', 'economy/')) and '/windows/' not in path and not directs


def faults():
    knot = {(path, included) for path, headers in KNOT.items() for included in headers.split()}
    for file in sorted((ROOT / 'src').glob('*/**/*')):
        if file.suffix not in ('.h', '.cpp'):
            continue
        path = str(file.relative_to(ROOT / 'src'))
        own = floor_of(path)
        if own is None:
            yield f'src/{path}: its folder is on no floor of docs/architecture.md'
            continue
        for number, line in enumerate(file.read_text('utf-8').splitlines(), 1):
            if not (found := re.match(r'#include "(.+)"', line)):
                continue
            included = found[1]
            other = floor_of(included)
            if other and other > own:
                yield f'src/{path}:{number}: floor {own} includes {included} of floor {other}'
            elif is_rule_of_a_mode(path) and WINDOW.search(included):
                yield f'src/{path}:{number}: a rule includes the window {included}'
            elif goes_against_order(path, included):
                if (path, included) not in knot:
                    yield f'src/{path}:{number}: {included} stands later in the order of floor 5'
                knot.discard((path, included))
    for path, included in sorted(knot):
        yield f'tools/floors.py: src/{path} no longer goes up to {included}; take it out of KNOT'


found = list(faults())
print('\n'.join(found) or 'No include goes up.')
sys.exit(bool(found))
