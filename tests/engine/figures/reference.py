#!/usr/bin/env python3
"""What the reference player draws for every figure and animation at several times; the test compares the engine with it.

  FIGURES=build/art/figures reference.py FILE"""
import pathlib, sys
sys.path.insert(0, str(pathlib.Path(__file__).parents[3] / 'art' / 'rigs'))
import preview

with open(sys.argv[1], 'w', encoding='utf-8') as out:
    for file in sorted(pathlib.Path(preview.FOLDER).glob('[!.]*.json')):
        figure = preview.load(file.name)
        skin = preview.merge(figure, figure.get('preview', []))
        for name in figure['animations']:
            motion = preview.animation(figure, name)
            for share in (0, .1173, .5, .8391, 1):
                parts = preview.pose(figure, skin, motion, motion['length'] * share)
                print('@', file.stem, name, motion['length'] * share, len(parts), sep='\t', file=out)
                for picture, matrix, tint in parts:
                    print(picture, *('%.4f' % v for v in (*matrix, *tint)), sep='\t', file=out)
