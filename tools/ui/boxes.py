#!/usr/bin/env python3
"""boxes.py FILE: the rectangles of all windows as assets/UI/layout.py has them, for tests/engine/ui/boxes_test.cpp.

The build runs it after changes of window templates.
"""
import multiprocessing
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
sys.path.append(str(ROOT / 'assets' / 'UI'))
import layout  # noqa: E402

SIZES = (1080, 2340), (1080, 1920), (1536, 2048)


def boxes(path):
    """One line for the window, then for each size a line with every visible object in drawing order."""
    out = ['= ' + path]
    for size in SIZES:
        top = layout.prepared(path, ())
        layout.lay_out(top, *size)
        out.append('%dx%d' % size)
        for thing, above in top.walk():
            if all(t.active for t in (*above, thing)):
                out.append('%g %g %g %g %s' % (*(round(v, 1) for v in (*thing.low, *thing.length)), thing.name))
    return '\n'.join(out)


def main():
    names = [name for name in layout.members_of('UI') if 'Canvas' in layout.template(name).parts]
    with multiprocessing.Pool(4) as pool:
        text = '\n'.join(pool.map(boxes, names, 4)) + '\n'
    Path(sys.argv[1]).write_text(text, 'utf-8')


if __name__ == '__main__':
    main()
