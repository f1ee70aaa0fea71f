"""Whole disciples, to judge the parts: every skin of hair.py, clothes.py and faces.py worn by a man or a woman.

The game puts its figures together itself; this folder is only for looking.
"""
from functools import partial

from people import clothes
from people import faces
from people import hair
from people.body import WALK, WORK, figure, head

FOLDER = 'people'
PREVIEW = True


def man(*skins, view='front', pose={}):
    """A man; the skins (functions as in hair.SKINS) replace what he wears otherwise."""
    return dressed((hair.topknot, clothes.robe, faces.eyes, faces.strong_brows, faces.smile, *skins), view, pose, True)


def woman(*skins, view='front', pose={}):
    """The same for a woman."""
    eyes = faces.SKINS['mm_1_1_yanj_1']
    return dressed((hair.two_rings, clothes.dress, eyes, faces.fine_brows, faces.laugh, *skins), view, pose)


def dressed(skins, view, pose, man=False):
    parts = head(view=view, man=man)
    for skin in skins:
        worn = skin(view=view)
        for main, swinging in ('torso', 'sash'), ('hairFront', 'hairTail'):    # what swings goes with its owner
            if main in worn:
                parts.pop(swinging, None)
        parts.update(worn)
    return figure(parts, view, pose)


PICTURES = {
    '男弟子': man,
    '男弟子_back': partial(man, view='back'),
    '男弟子_行走': partial(man, pose=WALK),
    '女弟子': woman,
    '女弟子_back': partial(woman, view='back'),
    '女弟子_劳作': partial(woman, pose=WORK),
}
for name, skin in {**hair.SKINS, **clothes.SKINS, **faces.SKINS}.items():
    who = woman if name.startswith('mm') else man
    PICTURES[name] = partial(who, skin)
    if name not in faces.SKINS:
        PICTURES[name + '_back'] = partial(who, skin, view='back')
