"""What all beasts are drawn with. A drawing returns its parts {slot: Art}, each painted in place on one canvas, and looks to
the lower left."""
import math

from kit.ink import *

W, H = 320, 256                                    # soles at y = 222, middle of the feet x = 162

# What a family of figures can show, from behind to the front. Its joints stand in rigs/animals.py.
ORDER = dict(
    beast='tail2 tail legB legD body legA legC mane earL earR head eyes top',
    bird='wingB tail legA legC body crest head eyes wing',
    giant='tail back propL armL foreL legL legR body front mane earL earR head eyes top armR propR foreR',
    spider='far1 far2 far3 far4 back near1 near3 near2 near4 head eyes',
    sack='wingC wingD leg2 leg4 leg6 leg1 leg3 leg5 crest body mark wingA wingB',
    glutton='tail legB legD gullet body bib legA legC horns head eyes',
)
ORDER['ninetails'] = ' '.join('tail%d' % i for i in range(9)) + ' ' + ORDER['beast']
PIECES = 24                                        # the longest serpent
ORDER['serpent'] = ' '.join(['wingB tail clawB ink0'] + ['ink%d seg%d' % (i + 1, i) for i in range(PIECES)]
                            + ['clawA wingA mane jaw head eyes top'])


# --- shared pieces -----------------------------------------------------------------------------------------------

class Parts(dict):
    """The parts of one figure; p('head') opens a new one with its own ink width. `joints` are those that differ from
    the family's. For serpents: `spine` is the curve, `thick` how high the body lies, `flies` whether it does."""
    spine, thick, flies = None, 8, False

    def __init__(self, lw=5, **joints):
        self.lw, self.joints = lw, joints

    def __call__(self, name, lw=None):
        self[name] = Art(W, H, lw or self.lw, prefix=name)
        return self[name]


def still(kind, draw, size=1):
    """The figure standing still, as one picture; a figure of size 2 is painted twice as large."""
    parts = draw()
    if size == 1:
        a = Art(W, H).g()
        a.pivot = 162, 222
    else:                                          # bosses get more room: 44 at the sides and above
        a = Art((W + 88) * size, (H + 44) * size).g('transform="scale(%s) translate(44 44)"' % size)
        a.pivot = (162 + 44) * size, (222 + 44) * size
    a.shadow(162, 222, 78, 15, .28)
    for name in ORDER[kind].split():
        if name in parts:
            a.g('class="p" id="%s"' % name).add(parts[name].body()).end()
    return a.end()


def face(p, *spots, iris='gold', fierce=0, slit=False, white='white'):
    """Open and shut eyes. A spot is (x, y, half width); fierce lowers the inner ends of the brows by so many pixels."""
    a, k = p('eyes'), p.lw / 5
    middle = sum(s[0] for s in spots) / len(spots)
    for x, y, w in spots:
        a.flat(ell(x, y, w, w * 1.3), 'ink').flat(ell(x, y + w * .55, w * .7, w * .55), iris)
        if slit:
            a.flat(ell(x, y + w * .4, w * .2, w * .7), 'ink')
        a.flat(ell(x - w * .35, y - w * .6, w * .36, w * .42), white)
        if not fierce:
            a.brush((x - w - 3 * k, y - w * .6, x, y - w * 1.85, x + w + 4 * k, y - w, 3.6 * k))
            continue
        left, right = (0, fierce) if x < middle else (fierce, 0)
        a.brush((x - w - 4 * k, y - w - 2 * k + left, x, y - w * 1.8 + fierce / 2,
                 x + w + 4 * k, y - w - 2 * k + right, 3.6 * k + fierce / 6))
    shut = ((x - w - 3 * k, y - 1, x, y + w * 1.2, x + w + 3 * k, y - 1, 4 + k) for x, y, w in spots)
    p('eyesShut').brush(*shut)


def bite(p, x, y, w=15):
    """The open mouth, w = half its width."""
    k = w / 15
    a = p('bite').moved((x, y), num(k))
    a.form('M-15 -8q15 6 30 0q0 20-15 20t-15-20z', 'redD', 0, lw=4 / k, heavy=0)
    a.flat('M-11 -6l3 8 4-7zM11 -6l-3 8-4-7z', 'white').flat('M-7 8q7-6 14 0q-7 5-14 0z', 'redL').end()


def capsule(x0, y0, r0, x1, y1, r1):
    """Two circles and what lies between them: limbs that end round at their joints."""
    turn = math.atan2(y1 - y0, x1 - x0)
    side = math.acos(max(-1, min(1, (r0 - r1) / math.hypot(x1 - x0, y1 - y0))))
    ends = [(x + r * math.cos(a), y + r * math.sin(a)) for x, y, r, a in (
        (x0, y0, r0, turn + side), (x0, y0, r0, turn - side), (x1, y1, r1, turn - side), (x1, y1, r1, turn + side))]
    numbers = (*ends[0], r0, r0, side < math.pi / 2, *ends[1], *ends[2], r1, r1, side > math.pi / 2, *ends[3])
    return 'M%.1f %.1fA%.1f %.1f 0 %d 1 %.1f %.1fL%.1f %.1fA%.1f %.1f 0 %d 1 %.1f %.1fz' % numbers


def limb(p, name, x0, y0, r0, x1, y1, r1, colour, sh=4, **more):
    """A limb from its joint (x0, y0) to its end; the end of an arm is the joint of the forearm."""
    p.joints[name] = x0, y0
    if name.startswith('arm'):
        p.joints[name.replace('arm', 'fore')] = x1, y1
    return p(name).form(capsule(x0, y0, r0, x1, y1, r1), colour, sh, **more)


def paws(p, colour, dark, sock, claws=None):
    """Four legs with feet in another colour."""
    for name, x, c in (('legA', 122, colour), ('legB', 142, dark), ('legC', 188, colour), ('legD', 206, dark)):
        leg = path('M% 178q0-16 13-16q14 0 13 18q0 18-3 34q0 12-10 12h-16q-8-6 2-14q4-16 1-34z', x - 12)
        a = p(name).form(leg, c, 5, heavy=0, cls='k1', inside=area(path('M% 208h40v26h-40z', x - 24), sock, cls='k2'))
        if claws:
            a.line(path('M% 217v6M% 218v6', x - 9, x - 2), 2.8, claws)


def ear(p, name, outer, inner, colour, tip, tuft=None):
    a = p(name).form(outer, colour, 4, cls='k1').flat(inner, tip, cls='k2')
    return a.brush(tuft) if tuft else a


def cheeks(a, *spots):
    return a.flat(''.join(ell(x, y, 8.5, 4.6) for x, y in spots), 'blush', .6)


def leaves(a, x, y, k, colour, **more):
    """A cloud of leaves as the pines have them."""
    d = path('M% %q% % % %q% % % %q% % % %q% % % %q% % % %q% % % %z', x - 44 * k, y, -8 * k, -20 * k, 14 * k, -24 * k,
             4 * k, -20 * k, 28 * k, -14 * k, 18 * k, -14 * k, 34 * k, 6 * k, 18 * k, 2 * k, 14 * k, 24 * k,
             -6 * k, 18 * k, -44 * k, 12 * k, -30 * k, 12 * k, -46 * k, -4 * k)
    return a.form(d, colour, 6 * k, 4 * k, **more)


BOSS = 3.1                                         # the ink width of bosses, who are painted at half size
