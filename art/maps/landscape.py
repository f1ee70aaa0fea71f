"""`Land`: a picture of a map, laid as the game lays it (the rules stand in ground.py). `sect.py` previews with it."""
from land import ground
from kit.ink import *

AROUND = (-1, -1), (0, -1), (0, 0), (-1, 0)            # the cells 上 右 下 左 of corner point (i, j)


class Land(Collage):
    """A map on a canvas of w x h pixels; cell (0, 0) has its back corner at pixel (ox, oy)."""

    def __init__(self, w, h, ox, oy, background):
        super().__init__(w, h)
        self.ox, self.oy, self.things = ox, oy, []
        self.flat(path('M0 0h%v%h%z', w, h, -w), background)

    def P(self, i, j):
        return self.ox + (i - j) * 64, self.oy + (i + j) * 32

    def lay(self, kind, i0, i1, j0, j1):
        """Lays the grounds named by kind(i, j) on the cells i0 to i1 - 1, j0 to j1 - 1."""
        shore = ground.ORDER.index(ground.BANK)
        corners = [(i, j) for i in range(i0, i1 + 1) for j in range(j0, j1 + 1) if self._visible(i, j)]
        jobs = []
        for i, j in corners:
            places = [ground.ORDER.index(kind(min(max(i + di, i0), i1 - 1), min(max(j + dj, j0), j1 - 1)))
                      for di, dj in AROUND]
            found = sorted(set(places))
            if found[0] < shore < found[-1]:
                found = sorted({*found, shore})
            for n, place in enumerate(found):
                number = 15 if n == 0 else sum(1 << k for k in range(4) if places[k] >= place)
                jobs.append((place, i + j, i, j, '%s_边%02d' % (ground.ORDER[place], number)))
        for _, _, i, j, piece in sorted(jobs):         # the lower grounds first, each from back to front
            self.put(ground.PICTURES[piece], *self.P(i, j))
        for i, j in corners:
            if i < i1 and j < j1:
                green = all(kind(i + a, j + b) in ground.GREEN for a in (-2, 0, 2) for b in (-2, 0, 2))
                self._detail(kind(i, j), i, j, green)

    def _visible(self, i, j):
        x, y = self.P(i, j)
        return -70 < x < self.w + 70 and -40 < y < self.h + 40

    def _detail(self, name, i, j, green):
        """Loose things in every third cell, and wide patches of another green."""
        r = random.Random('%s,%s' % (i, j))
        if green and r.random() < .14:
            self.put(ground.PICTURES[r.choice(('浅斑', '深斑'))], *self.P(i + .5, j + .5), r.uniform(1, 2.6),
                     r.random() < .5)
        if name in ground.DETAILS and r.random() < .34:
            place = self.P(i + r.uniform(.4, .6), j + r.uniform(.4, .6))
            self.put(ground.PICTURES[r.choice(ground.DETAILS[name])], *place, 1, r.random() < .5)
