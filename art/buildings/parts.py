"""What buildings are made of: a shell (plinth, walls, roof), flat props sheared onto the walls, things standing on the ground.

One cell here is 2 x 2 path cells. The order of drawing is from the back (small x + y) to the front.
"""
import math

from kit.ink import *

SLATE = dict(fill='slate', dark='slateD', light='slateL')                # roof colours, for roof(..., **SLATE)
TERRACOTTA = dict(fill='#B9745A', dark='#8A4B3E', light='#E0AE8C')
JADE = dict(fill='jade', dark='jadeD', light='gold', ridge='jadeD')
AZURE = dict(fill='#5E8BB5', dark='#3A6088', light='goldL', ridge='#3A6088')
AMBER = dict(fill='#E0A945', dark='#A8702A', light='goldL', ridge='#8E5722')
PLUM = dict(fill='#8B6AA8', dark='#5F4580', light='gold', ridge='#5F4580')
ROSE = dict(fill='#D8705F', dark='#A8443D', light='goldL', ridge='#A8443D')


# --- flat props: seen from the front, origin bottom left, heights upwards; between b.on_left(...) and b.end() ----

def rect(x, y, w, h):
    """A rectangle standing on (x, -y)."""
    return path('M% %h%v%h%z', x, -y, w, -h, -w)


def post(b, x, h, w=9, c='woodD'):
    b.form(rect(x - w / 2, 0, w, h), c, 0, 0, 3.5, 0)


def lattice(b, x, y, w, h):
    """A window with paper and bars."""
    b.form(rect(x, y, w, h), 'goldL', 0, 0, 4, 0)
    upright = ''.join(path('M% %v%', x + w * i / 3, -y, -h) for i in (1, 2))
    across = ''.join(path('M% %h%', x, -y - h * i / 3, w) for i in (1, 2))
    b.line(upright + across, 3.5, 'wood')


def round_window(b, x, y, r):
    """A moon window with bars; x, y is its middle."""
    b.form(ell(x, -y, r), 'goldL', 0, 0, 4, 0)
    b.line(path('M% %v%M% %v%M% %h%', x - r / 3, -y - r * .9, r * 1.8, x + r / 3, -y - r * .9, r * 1.8,
                x - r, -y, 2 * r), 3, 'wood')


def door(b, x, w, h, c='wood'):
    """A double door with paper in its upper part."""
    paper, rail = path('M% 0v%h%v%z', x, -h, w, h * .42), -h * .42
    b.form(path('M% 0v%h%v%z', x, -h, w, h), c, 0, 0, 4.5, 0, inside=area(paper, 'goldL', .5))
    b.line(path('M% 0v%', x + w / 2, -h), 4).line(path('M% %h%', x, rail, w), 3)
    b.line(path('M% %v%M% %v%', x + w / 4, rail, -h * .58, x + w * .75, rail, -h * .58), 2.6, 'woodD')
    b.flat(ell(x + w / 2 - 5, -h * .36, 2.6) + ell(x + w / 2 + 5, -h * .36, 2.6), 'gold')


def facade(bays, high, panel='wood', posts='woodD', leaf='woodL'):
    """A wall fitting for house(), one letter for each bay between two posts: w window, d door, o open and dark,
    r moon window, - plain."""
    def draw(b, width):
        step = width / len(bays)
        for i, bay in enumerate(bays):
            x = i * step
            if bay == 'w':
                b.form(rect(x + step * .2, 6, step * .6, high * .22), panel, 0, 0, 3, 0)
                lattice(b, x + step * .2, high * .36, step * .6, high * .42)
            elif bay == 'd':
                door(b, x + step * .1, step * .8, high * .8, leaf)
            elif bay == 'o':
                b.flat(rect(x, 0, step, high * .9), 'woodD')
            elif bay == 'r':
                round_window(b, x + step / 2, high * .5, min(step * .36, high * .3))
        for i in range(len(bays) + 1):
            post(b, i * step, high - 4, 9, posts)
    return draw


def banner(b, x, y, w, h, c='jade', symbol=''):
    """A hanging cloth with a white symbol, drawn around (0, 0)."""
    cloth = path('M% %h%v%l% %l% %z', x, -y, w, h, -w / 2, -w * .3, -w / 2, w * .3)
    b.form(cloth, c, 4, 0, 4, cls='k1').line(path('M% %h%', x - 4, -y, w + 8), 6, 'woodD')
    b.moved((x + w / 2, -y + h * .42)).add(symbol).end()


def name_plate(b, x, y, w, h, c='#3B4E6B'):
    """A plaque with a gold edge and brush marks; x, y is its middle."""
    b.form(rect(x - w / 2, y - h / 2, w, h), c, 0, 0, 4.5, 0)
    b.line(rect(x - w / 2 + 5, y - h / 2 + 5, w - 10, h - 10), 3, 'gold')
    for i in (-1, 0, 1):
        px = x + i * w * .25
        b.brush((px - 5, -y - 3, px, -y - 8, px + 5, -y - 3, 3), (px, -y - 8, px + 1, -y, px - 3, -y + 8, 3), c='goldL')


def named(fitting, up=40, w=56, h=34):
    """A wall fitting with a name plate in the middle."""
    def draw(b, width):
        fitting(b, width)
        name_plate(b, width / 2, up, w, h)
    return draw


def lantern(b, x, y, r=11, c='red'):
    cap = path('h%v4h%z', r, -r)
    b.line(path('M% %v-12', x, y - r), 3).form(ell(x, y, r, r * .95), c, 4, 3, 3.5)
    b.flat(path('M% %', x - r * .5, y - r - 1) + cap, 'gold').flat(path('M% %', x - r * .5, y + r - 3) + cap, 'gold')
    b.line(path('M% %v9', x, y + r + 1), 3, 'gold')


# --- white symbols for banners, drawn around (0, 0) --------------------------------------------------------------

AXE = stroke('M-9 16L6-14', 5, 'white') + area('M0-17l7-3q10 2 9 14q-8-4-14 0l-5-2z', 'white')
BOWL = area('M-14 0h28q-1 13-9 15h-10q-8-2-9-15z', 'white') + stroke('M-5-6q-4-5 0-9M5-6q-4-5 0-9', 3.5, 'white')
HERB = stroke('M0 16V-8', 4, 'white') + area('M0 4q-13 0-13-12q12 0 13 12zM0-2q13 0 13-13q-12 1-13 13z', 'white')
CHISEL = stroke('M-8-14l10 16', 7, 'white') + area('M0 4l6-4 6 15-4 1z', 'white')
COMPASS = stroke(ell(0, 0, 14), 3.5, 'white') + area('M0-11l4 11-4 11-4-11z', 'white')


# --- the ground and simple bodies ---------------------------------------------------------------------------------

def upright(b, x, y, z=0, k=None):
    """Opens a group for something that stands on the point (x, y, z), drawn around (0, 0) and k times as large."""
    return b.moved(b.P(x, y, z), k)


def stamp(b, name, draw, x, y, s=1, flip=1):
    """Places something drawn around (0, 0) at the pixel (x, y); what is used again is stored only once."""
    stamps = b.__dict__.setdefault('stamps', set())
    if name not in stamps:
        stamps.add(name)
        b.sym(name, draw)
    if s == 1 and flip == 1:
        return b.use(name, x, y)
    return b.g('transform="translate(%s) scale(%s %s)"' % (xy((x, y)), s * flip, s)).use(name).end()


def disc(b, x, y, z, r):
    """The path of a circle of r cells lying at height z."""
    px, py = b.P(x, y, z)
    return ell(px, py, 90.5 * r, 45.25 * r)


def drum(b, x, y, r, z0, z1, fill='stone', top='stoneL', r1=None, sh=12, inside=''):
    """A round body of r cells (r1 at the top) between two heights, with a lid if `top` is a colour."""
    (cx, low), (_, high) = b.P(x, y, z0), b.P(x, y, z1)
    a, c = 90.5 * r, 90.5 * (r if r1 is None else r1)
    side = path('M% %A% % 0 0 0 % %L% %A% % 0 0 0 % %z', cx - a, low, a, a / 2, cx + a, low, cx + c, high,
                c, c / 2, cx - c, high)
    b.form(side, fill, sh, inside=inside)
    return b.form(ell(cx, high, c, c / 2), top, 0, 3, heavy=0) if top else b


def plinth(b, x0, x1, y0, y1, z, c='stone', top='stoneL'):
    """The stone base of a house, z pixels high, with its shadow."""
    b.cast_shadow(x0, x1, y0, y1).box(x0, x1, y0, y1, 0, z, c, top)
    joints(b, x0, x1, y0, y1, 0, z)


def joints(b, x0, x1, y0, y1, z0, z1, c='stoneD'):
    """The upright joints of a base of stone blocks."""
    def cuts(a, e):
        n = max(2, round((e - a) * 1.4))
        return [a + (e - a) * i / n for i in range(1, n)]
    xs, ys = cuts(x0, x1), cuts(y0, y1)
    lines = ''.join(path('M%L%', b.P(x, y1, z0), b.P(x, y1, z1)) for x in xs)
    lines += ''.join(path('M%L%', b.P(x1, y, z0), b.P(x1, y, z1)) for y in ys)
    b.line(lines, 2.6, c)


def steps(b, x0, x1, y, z, n=4, depth=.6, c='stone', top='stoneL'):
    """A flight of n steps in front of the left side of a base that ends at y and is z high."""
    for i in range(n):
        b.box(x0, x1, y, y + depth * (1 - i / n), 0, z * (i + 1) / (n + .4), c, top, lw=3)


def house(b, x0, x1, y0, y1, roof, z=12, high=100, rise=100, wall='paper', left=None, right=None, base=.15, over=.35,
          **more):
    """A house on a plinth of height z (reaching out by `base`; 0: none). left(b, width) and right(b, width) paint the
    walls, see facade(); the eaves reach out by `over`. The rest goes to Iso.roof. Gives the ends of the ridge."""
    if base:
        plinth(b, x0 - base, x1 + base, y0 - base, y1 + base, z)
    b.box(x0, x1, y0, y1, z, z + high, wall)
    if left:
        b.on_left(x0, y1, z)
        left(b, 64 * (x1 - x0))
        b.end()
    if right:
        b.on_right(x1, y1, z)
        right(b, 64 * (y1 - y0))
        b.flat(rect(0, 0, 64 * (y1 - y0), high), 'shade', .26).end()
    b.eave_shade(x0, x1, y0, y1, z + high, 20)
    look = dict(hip=.62, lift=18) | roof | more
    return b.roof(x0 - over, x1 + over, y0 - over, y1 + over, z + high - 6, z + high + rise, **look)


def ring(x, y, r, sides=8):
    """The corners of a regular tower; one of them points to the viewer."""
    turns = [math.pi / 4 + i * 2 * math.pi / sides for i in range(sides)]
    return [(x + r * math.cos(t), y + r * math.sin(t)) for t in turns]


def seen_sides(x, y, r, sides=8):
    """The sides of a tower that the viewer sees, from left to right, as (left corner, right corner, darkness)."""
    points, seen = ring(x, y, r, sides), []
    for p, q in zip(points, points[1:] + points[:1]):
        nx, ny = (p[0] + q[0]) / 2 - x, (p[1] + q[1]) / 2 - y
        if nx + ny > .05 * r:
            turn = (nx - ny) / math.hypot(nx, ny) / math.sqrt(2)
            seen.append((turn, q, p, .32 if turn > .6 else .2 if turn > 0 else 0))
    return [side[1:] for side in sorted(seen)]


def tower(b, x, y, r, z0, z1, fill, draw=None, sides=8, top=None):
    """The walls of a tower with eight sides; draw(b, width) paints each side from the front."""
    for p, q, dark in seen_sides(x, y, r, sides):
        b.form(b.quad((*p, z0), (*q, z0), (*q, z1), (*p, z1)), mix(fill, dark) if dark else fill, 0, heavy=0)
        if draw:
            (ax, ay), (bx, by) = b.P(*p, z0), b.P(*q, z0)
            b.g('transform="matrix(1 %.3f 0 1 %s)"' % ((by - ay) / (bx - ax), xy((ax, ay))))
            draw(b, bx - ax)
            if dark:
                b.flat(rect(0, 0, bx - ax, z1 - z0), 'shade', dark * .8)
            b.end()
    if top:
        b.form(poly([b.P(*p, z1) for p in ring(x, y, r, sides)], .004), top, 0, heavy=0)
    return b


def tower_roof(b, x, y, r, eave_z, top_z, fill='slate', dark='slateD', light='slateL', ridge=None, lift=12, tiles=4,
               sides=8, behind=True):
    """A pointed roof with eight slopes; behind=False leaves out those on the far side. Gives the pixel of its top."""
    ridge = ridge or dark

    def at(p, q, u, v):
        """A point of a slope: u from corner p to corner q, v from the top (0) down to the eave (1)."""
        px, py = p[0] + (q[0] - p[0]) * u, p[1] + (q[1] - p[1]) * u
        drop = (top_z - eave_z) * (1 - (1 - v) ** 1.8)
        return b.P(x + (px - x) * v, y + (py - y) * v, top_z - drop + lift * abs(2 * u - 1) ** 3 * v * v)

    def slope(p, q, darkness, front):
        eave = curve([at(p, q, i / 4, 1) for i in range(5)])
        down, up = (curve([at(p, q, u, v) for v in (vs, .5, 1 - vs)]) for u, vs in ((0, 0), (1, 1)))
        tone = mix(fill, darkness) if darkness else fill
        b.form(down + eave.replace('M', 'L', 1) + up.replace('M', 'L', 1) + 'z', tone, 0, heavy=0)
        if front:
            rows = (curve([at(p, q, i / tiles, v) for v in (.1, .5, .97)]) for i in range(1, tiles))
            b.line(''.join(rows), 4.5, mix(dark, darkness) if darkness else dark)
        b.tube(eave, 5, light, 3.5)

    points = ring(x, y, r, sides)
    front = seen_sides(x, y, r, sides)
    seen = {q for _, q, _ in front}
    for p, q in zip(points, points[1:] + points[:1]):
        if behind and p not in seen:
            slope(q, p, .2, False)
    for p, q, darkness in front:
        slope(p, q, darkness, True)
    for p in [front[0][0], *(q for _, q, _ in front)]:
        b.tube(curve([at(p, p, 0, v) for v in (0, .5, 1)]), 6, ridge, 3.5)
    return b.P(x, y, top_z)


# --- things on the ground, placed in cells -----------------------------------------------------------------------

def sign(b, x, y, c, symbol):
    """The trade sign: pole and banner standing free; the symbol tells the workshop."""
    foot = b.P(x, y)
    b.tube(path('M%v-112', foot), 6, 'woodD', 4).moved(foot)
    banner(b, 5, 106, 42, 58, c, symbol)
    b.end()


def log(b, x, y, z, length=.9, r=9):
    """A log lying along x."""
    a, e = b.P(x, y, z + r), b.P(x + length, y, z + r)
    b.tube(path('M%L%', a, e), 2 * r - 2, 'wood', 4)
    b.line(path('M% %L% %', a[0] + 3, a[1] - r * .45, e[0] - 4, e[1] - r * .45), 3, 'woodL')
    b.form(ell(*e, r * .8, r), 'sand', 0, 0, 3.5, 0).line(ell(*e, r * .35, r * .45), 2.2, 'wood')


def weed(b, x, y, s=1, c='leaf', z=0):
    """A tuft of grass of size s."""
    px, py = b.P(x, y, z)
    b.brush(*[(px + i * 2 * s, py, px + i * 5 * s, py - 12 * s, px + i * 8 * s, py - (20 - 3 * abs(i)) * s, 3 * s)
              for i in (-2, -1, 0, 1, 2)], c=c)


def foliage(b, x, y, w, h, fill='leaf', dark='leafD', light=None):
    """A cloud of leaves around (x, y), 2w wide and 2h high, with a scalloped edge."""
    n, points = max(7, round((w + h) / 14)), []
    for i in range(n):
        t = math.pi * (.5 + 2 * i / n)
        points.append((x + w * .9 * math.cos(t), y + h * .88 * math.sin(t)))
    d = 'M' + xy(points[0])
    for p, q in zip(points, points[1:] + points[:1]):
        mx, my = (p[0] + q[0]) / 2 - x, (p[1] + q[1]) / 2 - y
        d += path('Q% %', (x + mx * 1.42, y + my * 1.42), q)
    ticks = ''
    for dx, dy in ((-.5, -.3), (0, -.55), (.4, -.2), (-.2, .1), (.3, .35), (-.5, .4)):
        tx, ty = x + dx * w, y + dy * h
        ticks += brush(tx - w * .1, ty + 3, tx, ty - h * .16, tx + w * .14, ty + 2, 3)
    b.form(d + 'z', fill, min(w, h) * .3, min(w, h) * .14, cls='k1', inside=area(ticks, dark, .5))
    return b


def rock(b, x, y, w, h, fill='stone', flip=1, moss=False):
    """A boulder of w x h pixels standing at the pixel (x, y)."""
    outline = ((-.5, 0), (-.47, -.4), (-.32, -.74), (-.1, -.97), (.12, -1), (.32, -.72), (.44, -.42), (.5, 0),
               (.22, .1), (-.2, .12))
    plane = (.12, -1), (-.02, -.55), (.08, -.2), (0, .2), (.6, .2), (.6, -1)
    shift = [[(x + px * w * flip, y + py * h) for px, py in shape] for shape in (outline, plane)]
    cracks = brush(x - w * .2, y - h * .6, x - w * .3, y - h * .4, x - w * .24, y - h * .2, 2.4)
    b.form(poly(shift[0], .03), fill, w * .07, w * .03,
           inside=area(poly(shift[1], 0), 'shade', .17) + area(cracks, 'ink', .45))
    if moss:
        b.flat(path('M% %q% % % %q% % % %q% % % %z', x - w * .36, y - h * .66, w * .16, -h * .3, w * .44, -h * .28,
                    w * .1, h * .1, w * .04, h * .16, -w * .24, -h * .02, -w * .48, h * .12), 'leaf')
    return b


def crag(b, x, y, w, h, fill='stone', flip=1, moss=True):
    """A jagged hill of rock, w x h pixels, its middle at the pixel (x, y)."""
    def shape(*points):
        return [(x + px * w * flip, y + py * h) for px, py in points]
    outline = shape((-.5, 0), (-.48, -.26), (-.37, -.36), (-.33, -.66), (-.2, -.74), (-.14, -.95), (-.02, -1), (.07, -.88),
                    (.11, -.66), (.24, -.7), (.33, -.56), (.36, -.32), (.47, -.24), (.5, 0), (.25, .13), (0, .18), (-.25, .13))
    dark = [shape((-.02, -1), (.07, -.88), (.11, -.66), (.1, -.36), (.03, -.2), (-.04, -.56)),
            shape((.24, -.7), (.33, -.56), (.36, -.32), (.47, -.24), (.5, 0), (.25, .2), (.12, .2), (.2, -.2),
                  (.14, -.4)),
            shape((-.2, -.74), (-.14, -.95), (-.1, -.5), (-.2, -.3)), shape((-.37, -.36), (-.3, -.1), (-.36, .1),
                                                                            (-.24, .2),
                                                                          (-.14, .2), (-.22, -.16))]
    light = [shape((-.14, -.95), (-.02, -1), (-.04, -.56), (-.1, -.5)), shape((-.33, -.66), (-.2, -.74), (-.2, -.3),
                                                                              (-.3, -.4)),
             shape((.11, -.66), (.24, -.7), (.14, -.4), (.1, -.36)), shape((-.48, -.26), (-.37, -.36), (-.3, -.1),
                                                                           (-.44, -.1))]
    green = [shape((-.36, -.3), (-.37, -.6), (-.2, -.8), (-.13, -.68), (-.2, -.62), (-.26, -.5)),
             shape((.1, -.7), (.24, -.8), (.36, -.56), (.28, -.54), (.2, -.6))]
    paint = area(''.join(poly(d, .02) for d in dark), 'shade', .22) + area(''.join(poly(d, .02) for d in light),
                                                                           'glow', .4)
    if moss:
        paint += area(''.join(poly(d, .1) for d in green), 'leaf')
    return b.form(poly(outline, .02), fill, w * .03, inside=paint)


def crystal(b, x, y, w, h, fill='jade', lean=0, light='white'):
    """A pointed crystal standing at the pixel (x, y)."""
    tip, left, right = (x + lean, y - h), (x - w / 2 + lean * .7, y - h * .7), (x + w / 2 + lean * .7, y - h * .74)
    edge = x + w * .08 + lean * .7, y - h * .62
    b.form(poly([(x - w * .42, y), left, tip, right, (x + w * .42, y - 1), (x + w * .05, y + w * .2)], 0), fill, 0,
           inside=area(poly([tip, edge, (x + w * .05, y + w * .3), (x + w, y), (right[0] + 9, right[1])], 0), 'shade',
                       .26)
           + area(poly([left, tip, edge], 0), light, .5))
    return b


def smoke(b, x, y, s=1, c='white', curl='slateL'):
    """A rising puff of steam, its foot at the pixel (x, y)."""
    cloud = 'M0 0q-12-6-8-18q-16-2-14-18q2-14 18-12q0-16 18-16q16 2 14 18q12 4 8 16q-4 12-18 10q2 14-18 20z'
    return stamp(b, 'smoke_' + curl, lambda: b.flat(cloud, c, .94).line(
        'M-12-28q-2-16 12-16q12 2 9 13q-4 8-11 4q-3-5 2-7', 3.5, curl, .8), x, y, s)


def flame(b, x, y, s=1, outer='#E8793A', inner='goldL'):
    """A flame with its foot at the pixel (x, y)."""
    body = 'M0 2q-18 0-18-16q0-10 8-18q0 8 5 10q-3-16 9-26q-1 12 8 20q3-3 3-8q7 10 5 22q-3 16-20 16z'
    return stamp(b, 'flame_' + outer.strip('#'), lambda: b.form(body, outer, 0, 0, 3.5, 0).flat(
        'M0 0q-9-1-8-10q1-8 8-14q1 8 6 11q4 13-6 13z', inner), x, y, s)


def gourd(b, x, y, s=1, c='#D98E3F', ribbon='red'):
    """A medicine gourd standing at the pixel (x, y)."""
    b.moved((x, y), s)
    b.form('M0 0q-26 0-26-24q0-13 12-20q-8-6-8-16q0-14 16-19v-8h10v8q15 5 15 19q0 10-8 16q12 7 12 20q0 24-23 24z', c,
           7, 4)
    b.line('M-13-43q13 7 25 0', 6, ribbon)
    return b.line('M9-41q8 6 6 16', 4, ribbon).end()


def crate(b, x, y, z=0, s=.4, h=24, c='woodL'):
    """A wooden box of s cells."""
    b.box(x, x + s, y, y + s, z, z + h, c, 'sand', lw=3)
    a, e = b.P(x, y + s, z + h / 2), b.P(x + s, y + s, z + h / 2)
    return b.line(path('M%L%', a, e), 3, 'woodD')


def sack(b, x, y, c='paper2', s=1):
    """A full sack at the pixel (x, y)."""
    b.moved((x, y), s)
    b.form('M-16 0q-6-18 8-27l-5-9q14-5 22 0l-5 9q15 8 9 27q-14 6-29 0z', c, 6, 3, 3.5)
    return b.line('M-8-27q8 4 13 0', 4, 'red').end()


def jar(b, x, y, c='#A8623F', s=1, lid='red'):
    """A clay jar with a cloth lid at the pixel (x, y)."""
    b.moved((x, y), s)
    b.form('M-9 0q-11-12-7-25q3-8 7-9h18q4 1 7 9q4 13-7 25q-9 5-18 0z', c, 5, 3, 3.5)
    return b.form('M-11-33q0-8 11-9q11 1 11 9q-11 5-22 0z', lid, 0, 0, 3.5, 0).end()


def lamp(b, x, y):
    """A stone lantern at the pixel (x, y)."""
    def draw():
        b.form('M-8 0l3-26h10l3 26q-8 4-16 0z', 'stone', 4, 0, 3.5).form('M-10-26h20v-17h-20z', 'goldL', 0, 0, 3.5, 0)
        b.form('M-16-41q12-4 16-15q4 11 16 15q-16 6-32 0z', 'slate', 4, 2, 3.5)
    return stamp(b, 'lamp', draw, x, y)


def lion(b, x, y, s=1, flip=1):
    """A seated guardian lion of stone with a red collar, its foot at the pixel (x, y)."""
    def draw():
        b.form('M-24 0v-16q24-10 48 0v16q-24 11-48 0z', 'stone', 6, 0).line('M-24-13q24 9 48 0', 3, 'stoneD')
        b.form('M20-22q16-14 8-32q-10 2-14 14z', 'stoneD', 0, 0, 3.4)                    # tail
        b.form('M-18-12q-2-30 4-44h22q18 12 14 42q-18 9-40 2z', 'stoneL', 7, 3)
        b.line('M-5-12v-22M8-10v-16', 3, 'stoneD')
        b.brush((-19, -12, -12, -20, -6, -11, 4), (-5, -10, 2, -18, 8, -9, 4), c='stoneD')
        b.tube('M-17-44q14 12 28 2', 6, 'red', 3).form(ell(-5, -37, 4.5), 'gold', 0, 0, 2.8, 0)
        curls = ((-22, -52), (-27, -64), (-23, -77), (-11, -85), (3, -84), (14, -76), (18, -63), (13, -51))
        b.form(''.join(ell(cx, cy, 8.5) for cx, cy in curls), 'stoneD', 0, 0, 3.6, 0).flat(ell(-5, -66, 19), 'stoneD')
        b.form('M-23-66q-1-14 17-15q18 0 18 15q0 16-18 17q-17-1-17-17z', 'stoneL', 4, 3, 3.4)
        b.brush((-20, -70, -15, -77, -9, -71, 4), (0, -72, 6, -77, 10, -70, 4))
        b.flat(ell(-15, -67, 2.5) + ell(3, -67, 2.5), 'ink').flat('M-11-63h10l-5 6z', 'ink')
        b.line('M-17-57q6 6 11 0q6 6 11-1', 3)
    return stamp(b, 'lion', draw, x, y, s, flip)


def chest(b, x, y, z=0, s=.62):
    """An open treasure chest, s cells wide."""
    b.box(x, x + s, y, y + s * .66, z, z + 24, '#A5562F', None)
    top = [b.P(x, y, z + 24), b.P(x + s, y, z + 24), b.P(x + s, y + s * .66, z + 24), b.P(x, y + s * .66, z + 24)]
    mx, my = (top[0][0] + top[2][0]) / 2, (top[0][1] + top[2][1]) / 2
    b.form(poly([top[0], top[1], (top[1][0] + 4, top[1][1] - 26), (top[0][0] + 4, top[0][1] - 26)], .02), 'wood', 4, 0)
    b.form(poly(top, 0), 'woodD', 0, heavy=0)
    b.form(path('M% %q6-24 26-22q22-2 28 22q-28 18-54 0z', mx - 27, my + 4), 'gold', 5, 3, 3.5)
    b.flat(ell(mx - 8, my - 4, 6, 3.6) + ell(mx + 8, my - 1, 6, 3.6), 'goldL')
    b.form(path('M% %l6-6 6 6-6 7z', mx - 2, my - 14), 'red', 0, 0, 2.8, 0)
    a, e = b.P(x + s * .5, y + s * .66, z), b.P(x + s * .5, y + s * .66, z + 24)
    return b.tube(path('M%L%', a, e), 6, 'gold', 3)


def hoard(b, x, y, s=1):
    """A heap of gold at the pixel (x, y)."""
    b.moved((x, y), s)
    b.form('M-46 0q2-12 14-14q4-18 20-18q10-12 22 0q16 2 18 18q14 4 16 14q-46 20-90 0z', 'gold', 7, 4)
    for cx, cy in ((-24, -4), (0, 4), (22, -2), (-8, -14), (12, -18), (-2, -27)):
        b.form(ell(cx, cy, 9, 5), 'goldL', 0, 0, 2.6, 0)
    b.form('M28-12l6-8 8 3 1 9-8 4z', 'jade', 0, 0, 3, 0)
    return b.form('M-40-8l5-8 8 2 2 8-7 4z', 'red', 0, 0, 3, 0).end()


def potted_pine(b, x, y):
    """A clipped pine in a blue pot, its foot at the pixel (x, y)."""
    def draw():
        b.flat(ell(5, 2, 22, 9), 'shade', .26).form('M-14 0q-4-22-6-28h40q-2 8-6 28q-14 6-28 0z', '#4A78A8', 5, 3)
        b.tube('M0-28q6-16-2-34', 6, 'wood', 3.5)
        foliage(b, -10, -56, 26, 15, '#6FA36E')
        foliage(b, 10, -74, 24, 14, '#86B67A')
        foliage(b, -2, -92, 18, 12, '#9CC78A')
    return stamp(b, 'potted_pine', draw, x, y)


def horns(b, ends, c='gold'):
    """Curled ornaments on the two ends of a ridge."""
    for (x, y), k in zip(ends, (1, -1)):
        b.form(path('M% %q%-24 %-22q% 0 % 8q% 0 % 4q% 10 % 14z', x - 8 * k, y
                    + 6, -4 * k, 12 * k, 10 * k, 8 * k, -8 * k,
                    -8 * k, 2 * k, 4 * k), c, 3, 2, 4)
    return b


def pearl(b, ends, r=13):
    """A glowing pearl in the middle of a ridge."""
    x, y = midway(*ends)
    b.form(path('M% %q2-12 12-12t12 12z', x - 12, y), 'goldD', 0, 0)
    flame(b, x, y - 5, r / 13 * .95, 'gold', 'goldL')
    return b.form(ell(x, y - 17, r), 'jadeL', 4, 3).flat(ell(x - r * .35, y - 17 - r * .35, r * .22), 'white')


def railing(b, x0, y0, x1, y1, z, c='white'):
    """A stone balustrade between two points at height z."""
    n = max(1, round((abs(x1 - x0) + abs(y1 - y0)) / .75))
    at = [(x0 + (x1 - x0) * i / n, y0 + (y1 - y0) * i / n) for i in range(n + 1)]
    dark = .3 if x0 == x1 else .05
    b.form(b.quad((x0, y0, z), (x1, y1, z), (x1, y1, z + 17), (x0, y0, z + 17), bow=0), mix(c, dark), 0, lw=3.5,
           heavy=0)
    b.line(path('M%L%', b.P(x0, y0, z + 8), b.P(x1, y1, z + 8)), 2.6, 'stone')
    for p in at:
        stamp(b, 'rail' + str(int(dark * 10)), lambda: b.form('M-5 2v-26q5-7 10 0v26z', mix(c, dark * .6), 0, 0, 3.5, 0),
              *b.P(*p, z))
    return b


def block(b, x, y, z=0, s=.5, h=28, c='stoneL'):
    """A squared block of stone."""
    return b.box(x, x + s, y, y + s, z, z + h, c, 'white', lw=3.5)


def brazier(b, x, y):
    """A bowl of fire on a foot at the pixel (x, y)."""
    b.tube(path('M% %v-20', x, y - 2), 6, 'slateD', 3.5)
    flame(b, x, y - 32, .62)
    return b.form(path('M% %h32q-4 17-16 17t-16-17z', x - 16, y - 36), 'slateD', 4, 0, 3.5)


def blossom_tree(b, x, y, s=1):
    """A small peach tree in bloom with its foot at the pixel (x, y)."""
    def draw():
        b.flat(ell(6, 2, 26, 10), 'shade', .26).form('M-9 2q8-26 0-56h11q0 28 8 56q-9 5-19 0z', 'wood', 4)
        foliage(b, -22, -66, 30, 21, '#F2BDB6', '#C97F80')
        foliage(b, 22, -70, 30, 21, '#F2BDB6', '#C97F80')
        foliage(b, 0, -92, 34, 23, '#F7CEC6', '#C97F80')
    return stamp(b, 'blossom', draw, x, y, s)
