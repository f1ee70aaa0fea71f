"""Serpents: each has a rig of its own, with a bone for each piece. Animations bend the curve; the pieces follow."""
import math
from functools import partial

from beasts.parts import ORDER
from beasts.serpents import along
from rigs import preview
from rigs.follow import fit, unwound
from rigs.monsters import Beast, FOOTING
from rigs.studio import Rig


def serpent_rig(p, places):
    """For the parts p of a drawing."""
    home, count = along(*p.spine), p.spine[1]
    neck = home[-1]
    bones = dict(FOOTING)
    bones |= {'s%d' % i: (*home[i], 'all') for i in range(count)}
    bones |= dict(tail=(*home[0], 'all'), head=(*neck, 'all'), mane=(neck[0], neck[1] - 16, 'head'),
                  jaw=(neck[0], neck[1], 'head'),
                  eyes=(100, 90, 'head'), mouth=(90, 120, 'head'), top=(100, 60, 'head'), fx=(60, 160, 'root'))
    riders = dict(tail=0, head=count)
    for name, at in p.joints.items():                                   # claws and wings hang on the nearest piece
        nearest = min(range(count), key=lambda i: math.dist(home[i], at))
        bones[name] = *at, 'all' if name.startswith('claw') else 's%d' % nearest
        if name.startswith('claw'):                                          # moves along, but does not turn
            riders[name] = nearest
    slots = ['shadow', 'aura:aura=']
    for part in ORDER['serpent'].split():
        if part in p:
            slots.append(part + ':s' + part[3:] if part[:3] in ('ink', 'seg') else part)
            if part == 'eyes':
                slots.append('mouth:mouth=')
    r = Rig(bones, ' '.join(slots + ['fx:fx=']), places, 190, [400, 340])
    new = partial(Slither, r, p, riders)
    for move in rest, crawl, attack:
        move(new, p)
    (fall_apart if p.flies else lie_down)(new('die', 1.5).slot('eyes.pic', 0, 'eyes', .06, 'eyesShut'), p)
    new('appear', 1.1).drop()
    return r


class Slither(Beast):
    """riders: {bone: the piece with which it moves}."""

    def __init__(self, rig, parts, riders, *what, **info):
        super().__init__(rig, *what, **info)
        self.spine, self.riders = parts.spine, riders

    def bend(self, pose, head):
        """pose(u, n, x, y): where point n of the curve is at the time u (0 to 1); n counts from the head. head(u): its turn."""
        curve, count, step = self.spine
        frames, home = max(9, round(self.length * 24)), along(*self.spine)
        times = [i / (frames if self.loop else frames - 1) for i in range(frames)]
        shapes = [along([pose(u, len(curve) - 1 - j, x, y) for j, (x, y) in enumerate(curve)], count, step) for u in times]

        def ride(bone, i):
            for axis, channel in enumerate('xy'):
                self._fit(bone, channel, [shape[i][axis] - home[i][axis] for shape in shapes], 1)
        for i in range(count):
            ride('s%d' % i, i)
            first, *angles = unwound(math.degrees(math.atan2(s[i + 1][1] - s[i][1], s[i + 1][0] - s[i][0]))
                                     for s in [home] + shapes)
            self._fit('s%d' % i, 'rot', [angle - first for angle in angles], 2)
        for bone, i in self.riders.items():
            ride(bone, i)
        self._fit('head', 'rot', [head(u) for u in times], 1)
        return self

    def _fit(self, bone, channel, values, tolerance):
        if max(map(abs, values)) > tolerance / 2:
            self.set(bone, channel, fit(values, self, tolerance, 4 + int(self.length * 7)))


def sway(u, beats=1, shift=0.0):
    return math.sin(2 * math.pi * (u * beats - shift))


def ramp(u, *keys):
    """A smooth value through (time, value), ..."""
    return preview.sample(preview.prepare([list(k) for k in keys], 0), u, 0)


def wings(p):
    return [name for name in ('wingA', 'wingB') if name in p]


def rest(new, p):
    last, air = len(p.spine[0]) - 1, 6 if p.flies else 0

    def idle(u, n, x, y):
        neck_sways, tail_sways = 3 * (n < 3), 5 * (n >= last - 1)
        rise = neck_sways * sway(u, 2, n * .2) + tail_sways * sway(u, 2, n * .1) + air * sway(u, 1, n * .07)
        return x + 5 * (n < 4) * sway(u, 1, n * .12), y + rise
    a = new('idle', 2.8, True).bend(idle, lambda u: 3 * sway(u, 1, .2)).blink(.8, 2.1).wave('mane.rot', 3, .4)
    a.wave('tail.rot', 7, .2, 0, 2)
    a.wave('jaw.rot', 2, .1, -2, 2)
    for wing in wings(p):
        a.wave(wing + '.rot', 7, .2 if wing == 'wingA' else .26, 0, 2)


def crawl(new, p):
    def run(u, n, x, y):
        aside, up = (5 if n < 2 else 9), (5 if n < 3 else 8)
        return x + aside * sway(u, 1, n * .21 + .25), y + up * sway(u, 1, n * .21) - (20 if p.flies else 0)
    a = new('run', .8, True, stride=120).bend(run, lambda u: 5 * sway(u, 1, .1)).wave('mane.rot', 6, .4, 8)
    a.wave('tail.rot', 12, .2)
    for wing in wings(p):
        a.wave(wing + '.rot', 20, .2, 0, 2)


def attack(new, p):
    def strike(u, n, x, y):
        share = max(0, 1 - n * .24)
        dx = ramp(u, (0, 0), (.28, 34), (.42, -66), (.56, -56), (1, 0))
        dy = ramp(u, (0, 0), (.28, -16), (.42, 34), (.56, 28), (1, 0))
        return x + dx * share, y + dy * share
    a = new('act', 1).bend(strike, lambda u: ramp(u, (0, 0), (.28, 14), (.42, -16), (.58, -8), (1, 0)))
    if 'jaw' not in p:
        a.slot('mouth.pic', .24, 'bite', .66, None)
    a.k('jaw.rot', 0, 0, .28, -20, .36, -26, .42, 0, .6, 0).k('mane.rot', 0, 0, .28, -10, .44, 14, .7, 0)
    a.k('tail.rot', 0, 0, .3, -20, .46, 26, .8, 0).flash('claw', .39, .24, -56, 10).ev(.42)
    for wing in wings(p):
        a.k(wing + '.rot', 0, 0, .28, -26, .42, 24, .7, 0)


def fall_apart(a, p):
    """Piece by piece, the skull last."""
    home, count = along(*p.spine), p.spine[1]
    for i in range(count):
        x, y = home[i]
        t = .2 + .035 * ((i * 7) % count)
        floor = 212 - (i * 5) % 14
        a.k('s%d.y' % i, 0, 0, t, 0, 'i', t + .32, floor - y, 'o', t + .4, floor - y - 10, 'i', t + .48, floor - y)
        a.k('s%d.x' % i, t, 0, t + .48, (150 - x) * .25 + (i * 37) % 30 - 15)
        a.k('s%d.rot' % i, t, 0, t + .4, (i * 67) % 180 - 90)
    a.k('head.y', 0, 0, .1, -6, .5, -2, 'i', .86, 74, 'o', .94, 62, 'i', 1.02, 74)
    a.k('head.rot', 0, 0, .4, 8, .86, -10, 1.02, -6)
    a.k('jaw.rot', 0, 0, .4, -20, .86, -4, .94, -22, 1.04, 0).k('tail.y', 0, 0, .3, 0, 'i', .6, 34)
    a.k('tail.rot', .3, 0, .6, 10, .76, -8, .9, 0)
    a.slot('mane.a', .5, 1, .9, 0).flash('dust', .7, .5, 0, 4, 2.4, 'aura')


def lie_down(a, p):
    """It rears up first."""
    curve, count, step = p.spine
    last = len(curve) - 1

    def fall(u, n, x, y):
        down = ramp(u, (0, 0), (.24, 0), (.5, 1), (1, 1))
        part = count * step / last                                  # as long as the body is, in zigzags
        flat = 72 + n * part * .7, 206 - p.thick - part * (.8 if n % 2 else 0)
        lift = ramp(u, (0, 0), (.14, 18), (.5, 0)) * max(0, 1 - n * .25)
        return x + (flat[0] - x) * down + lift, y + (flat[1] - y) * down - lift
    a.bend(fall, lambda u: ramp(u, (0, 0), (.12, 22), (.34, 10), (.5, -12), (.6, -4), (1, -8)))
    a.flash('dust', .74, .45, 0, 4, 2, 'aura').k('tail.rot', 0, 0, .6, 50, .8, 40)
