"""The disciple's body: the canvas, the joints, the draw order, heads, and assembling a figure from its parts.

A part (torso, armL, hairFront, ...) is an Art on the common canvas, drawn in place. A skin is a dict {part: Art}, made
by a function with the argument view='front' or 'back'. So any hair, clothes and face fit together unmoved.
"""
from kit.ink import *

W, H = 256, 320                                    # soles at y = 300
MIRROR = 'transform="translate(256) scale(-1 1)"'

JOINTS = {                                         # part: (x, y, parent); a part turns around it, children follow
    'hip': (128, 232, None), 'torso': (128, 232, 'hip'), 'skirt': (128, 228, 'torso'),
    'neck': (128, 172, 'torso'), 'head': (128, 166, 'torso'),
    'armL': (106, 182, 'torso'), 'foreL': (98, 206, 'armL'), 'handL': (92, 232, 'foreL'),
    'armR': (150, 182, 'torso'), 'foreR': (160, 206, 'armR'), 'handR': (166, 232, 'foreR'),
    'legL': (116, 238, 'hip'), 'shinL': (115, 262, 'legL'), 'footL': (114, 286, 'shinL'),
    'legR': (140, 238, 'hip'), 'shinR': (141, 262, 'legR'), 'footR': (142, 286, 'shinR'),
    'hairBack': (128, 100, 'head'), 'face': (128, 166, 'head'), 'eyes': (124, 122, 'head'), 'brows': (124, 102, 'head'),
    'mouth': (120, 146, 'head'), 'hairFront': (128, 100, 'head'),
    'hairL': (84, 128, 'head'), 'hairR': (172, 128, 'head'), 'hairTail': (128, 58, 'head'),
    'sash': (128, 230, 'skirt'), 'glow': (128, 232, 'torso'), 'glowBack': (128, 232, 'torso'),
    'sword': (166, 236, 'handR'), **dict.fromkeys(('spear', 'hammer', 'axe', 'broom'), (167, 248, 'handR')),
    **dict.fromkeys(('bow', 'basket'), (89, 248, 'handL')),
}
ORDER = dict(                                      # from behind to the front
    front='''glowBack hairL hairR hairTail hairBack bow basket armL foreL handL legL shinL footL legR shinR footR neck torso
             skirt sash face mouth eyes brows hairFront sword spear hammer axe broom handR armR foreR glow'''.split(),
    back='''glowBack sword spear hammer axe broom handR armR foreR handL bow basket armL foreL legL shinL footL legR shinR
            footR neck torso skirt sash face hairBack hairFront glow hairL hairR hairTail'''.split())

WALK = dict(legL=26, shinL=-8, legR=-24, shinR=-14, armL=-22, foreL=-8, armR=24, foreR=10, torso=-3, head=3, skirt=2)
WORK = dict(armR=62, foreR=52, armL=48, foreL=30, torso=-8, head=4, legL=10, legR=-8)


def part(name):
    """The canvas of one part."""
    return Art(W, H, 5.5, prefix=name)


def turn(name, pose):
    """The transform of a part: the rotations of its own and of all parents' joints."""
    steps = []
    while name:
        x, y, parent = JOINTS[name]
        if pose.get(name):
            steps.insert(0, 'rotate(%s %s %s)' % (pose[name], x, y))
        name = parent
    return ' transform="%s"' % ' '.join(steps) if steps else ''


def figure(parts, view='front', pose={}, shadow=True):
    """The parts in draw order, each in a group with its name as id; pose = {part: degrees}."""
    a = Art(W, H)
    a.pivot = 128, 300
    if shadow:
        a.shadow(130, 299, 50, 13, .28)
    for name in ORDER[view]:
        if name in parts:
            a.g('class="p" id="%s"%s' % (name, turn(name, pose))).add(parts[name].body()).end()
    return a


def head(skin='skin', view='front', man=False):
    """Neck, face and hands. Above the cheeks the outline is fixed; a man has a jaw, a stronger neck and no rouge."""
    neck, face, hands = part('neck'), part('face'), {}
    neck.form('M115 154h26v18q-13 8-26 0z' if man else 'M119 154h18v18q-9 8-18 0z', 'skinD', 0, 0, 4)
    if view == 'front':
        cheeks = area(ell(96, 141, 8, 5) + ell(151, 141, 9, 5), 'blush', .16 if man else .6)
        jaw = 'Q173 130 166 143Q150 159 127 164Q118 165 111 163Q94 154 86 141' if man else 'Q173 138 152 153Q134 163 118 162Q96 157 87 139'
        face.form(ell(171, 123, 8, 11), skin, 3, 0, 4, 0, cls='k0', **SK)          # the ear
        face.form('M82 108Q80 64 126 62Q174 64 173 108' + jaw + 'Q82 124 82 108z',
                  skin, 4, heavy=0, cls='k0', inside=cheeks, **SK)
        face.brush((118, 127, 112, 138, 118, 140, 2.2) if man else (117, 135, 114, 138, 118, 140, 1.5), c='skinD')   # the nose
    else:
        face.form('M83 108Q82 64 128 62Q174 64 173 108Q173 136 152 151Q128 164 104 151Q83 136 83 108z',
                  skin, 5, heavy=0, cls='k0', **SK)
    for name, side in (('handL', -1), ('handR', 1)):
        a = hands[name] = part(name).g('transform="translate(%s 248) scale(%s 1)"' % (128 + side * 39, side))
        a.form('M-6 -8Q2 -11 7 -5Q10 3 6 8Q0 11 -4 6L-5 3Q-10 4 -10 0Q-9 -4 -6 -8z', skin, 2, 0, 3.6, 0, cls='k0', **SK).end()
    return {'neck': neck, 'face': face, **hands}
