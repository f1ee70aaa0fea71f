"""Hair (toufa): locks and ornaments, and the hairstyles made of them, each in a front and a back view.

Parts: hairBack (behind the body), hairFront (over the face), and what swings by itself: hairL, hairR (beside the
cheeks) and hairTail (on the crown). Hair covers the skull from (80,134) over (128,50) to (178,134) and leaves the face
free: y 108 to 160, x 92 to 162. Class k4 is the hair colour (k4s where it is a line), k2 the ribbon or band.

A hairstyle is a function that puts locks and ornaments on a `Hair` in painting order. Costumes: quality 2 has one
striking ornament, 3 changes the silhouette, 4 does both and shines.
"""
import math

from kit.ink import *
from people.body import MIRROR, part

SHINE = '#FFF6DC44'                                # the brush strokes of light on hair
HAIR = dict(cls='k4', heavy=0)                     # form(..., **HAIR): every lock
SIDES = ('hairL', ''), ('hairR', MIRROR)           # the swinging parts beside the cheeks: draw the left one

BLACK, NIGHT, BROWN, CHESTNUT = '#3B302E', '#34405A', '#5A4038', '#7C4A34'
GINGER, HONEY = '#B4623A', '#B98550'
PLUM, TEAL, ROSE, SNOW = '#6B4A6E', '#34605E', '#A65A66', '#F1ECE2'

GLINTS = (96, 78, 7), (104, 71, 8), (113, 67, 6), (122, 65, 4), (144, 66, 4), (153, 70, 7), (162, 78, 7)   # x, y, reach
SKULL = 'M80 140Q64 78 98 58Q128 46 158 58Q192 78 178 140'
FRINGES = {                                        # the lower edge of the hair over the face, from right to left
    'parted': 'L170 128Q170 108 163 98Q150 92 143 78Q134 76 128 82Q122 94 108 100Q114 88 112 80Q96 90 90 104Q86 122 80 140z',
    'sweep': 'Q170 132 169 112Q160 108 154 96Q150 88 149 80Q140 96 118 100Q124 92 125 84Q104 94 94 104Q86 116 80 140z',
    'curtain': 'L175 156L166 142Q172 120 160 102Q140 98 126 74Q114 96 94 104Q84 122 89 144L82 156z',
    'spiky': 'Q170 128 169 112L161 102L154 110L145 94L133 107L121 95L109 108L101 101L92 112Q86 124 80 140z',
    'side': 'Q174 126 168 110Q150 106 138 84Q122 104 94 108Q84 124 80 140z',
    'blunt': 'Q172 124 170 103L160 100Q150 104 142 103L138 95L134 103Q118 106 108 103L104 96L100 104L91 103Q86 124 '
             '80 140z',
    'messy': 'Q171 126 169 110L160 98L157 109Q146 100 143 86Q138 102 125 106Q129 98 127 89Q116 104 102 108Q106 100 '
             '105 94L92 112Q86 124 80 140z',
    'slick': 'Q175 120 170 104Q160 84 140 79Q128 76 112 79Q94 86 90 106Q85 122 80 140z',
    'peak': 'Q175 120 170 104Q162 84 144 80Q132 80 126 90Q119 80 108 81Q94 88 90 106Q85 122 80 140z',
    'swoop': 'Q177 124 172 110Q152 110 128 92Q112 82 108 70Q106 88 92 104Q85 122 80 140z',
    'curly': 'q-1-10-8-12q5-10-3-15q2-10-8-11q-3-9-12-5q-5-9-14-2q-7-8-14 1q-9-5-13 4q-9-1-8 9q-8 4-4 13q-8 7-4 18z',
}
NAPES = {                                          # the lower edge of the skull seen from behind, from right to left
    'short': 'L167 152L154 143L128 156L104 143L90 152z',
    'round': 'Q174 154 152 152Q128 160 104 152Q84 154 80 140z',
    'up': 'Q172 148 152 146Q128 136 104 146Q86 148 80 140z',
}


def ribbon(points, drop):
    """A flat band in the wind. Points: its start, then in turn the point it bends towards and the point it reaches;
    drop: how its lower edge lies against the upper one."""
    under = [(x + drop[0], y + drop[1]) for x, y in reversed(points)]
    bends = 'Q% %' * (len(points) // 2)
    return path('M%' + bends + 'L%' + bends + 'z', *points, *under)


class Hair:
    """A head of hair in one view. Locks and ornaments are painted in the order of the calls."""

    def __init__(self, colour, view='front'):
        self.colour, self.front = colour, view == 'front'
        self.parts = {'hairBack': part('hairBack'), 'hairFront': part('hairFront')}

    def on(self, name):
        """The canvas of a part."""
        if name not in self.parts:
            self.parts[name] = part(name)
        return self.parts[name]

    def lock(self, name, d, sh=5, hi=0, colour=None, shine='', **more):
        """A lock of hair on a part; `shine` is a path of light."""
        inside = more.pop('inside', '') + (area(shine, SHINE) if shine else '')
        self.on(name).form(d, colour or self.colour, sh, hi, glow_op=.25, inside=inside, **{**HAIR, **more})
        return self

    def x(self, x):
        """Where something at x stands in this view: things seen on the left are on the right from behind."""
        return x if self.front else 256 - x

    # --- locks ---

    def cap(self, fringe='sweep', nape='short', inside=''):
        """The hair on the skull: the fringe in front, the nape behind."""
        shine = brush(88, 98, 95, 72, 121, 64, 4) + brush(169, 102, 168, 80, 150, 67, 3.5)
        if self.front:
            shine = ''.join(brush(x, y - n, x - (128 - x) * .06, y, x - (128 - x) * .2, y + n, 2.6) for x, y, n in GLINTS)
            return self.lock('hairFront', SKULL + FRINGES[fringe], 5, shine=shine, inside=inside)
        if nape == 'flow':                             # long hair runs on below: no ink line there
            shine += brush(128, 66, 126, 110, 128, 170, 2.5)
            self.lock('hairFront', SKULL + NAPES['round'], 0, lw=0, shine=shine)
            self.on('hairFront').line(SKULL, 5.5)
            return self
        if nape == 'up':
            shine += brush(108, 142, 112, 100, 124, 66, 2.5) + brush(148, 142, 144, 100, 132, 66, 2.5)
        else:
            shine += brush(128, 66, 126, 96, 128, 136, 2.5)
        return self.lock('hairFront', SKULL + NAPES[nape], 6, shine=shine, inside=inside)

    def nape(self):
        """Short hair behind the neck."""
        return self.lock('hairBack', 'M94 132L92 158L108 150L128 160L150 150L166 158L166 130z', 4)

    def long(self, hem=216, w=44, ends='points'):
        """Loose hair down the back to the height `hem`, 2w wide there."""
        a, b, y = 128 - w, 128 + w, hem
        edges = {
            'points': path('L%L%L%L%L%L%', (a + w * .3, y - 8), (a + w * .6, y + 8), (128, y - 4), (b - w * .6, y + 8),
                           (b - w * .3, y - 8), (b, y)),
            'straight': path('Q128 % %', y + 10, (b, y)),
            'curls': path('q% 16 % 2q% 16 % 0q% 16 % 0q% 14 % -2', w * .2, w * .5, w * .25, w * .5, w * .25, w * .5,
                          w * .3, w * .5),
        }
        if ends == 'curls':
            left = path('M84 110Q68 132 78 150Q62 172 % %', a, y)
            right = path('Q194 172 178 150Q188 132 172 110z')
        else:
            left, right = path('M86 110Q% 160 % %', a - 8, a, y), path('Q% 160 170 110z', b + 8)
        shine = '' if self.front else ''.join(brush(x, 144, x + (x - 128) * .2, 180, x, y - 12, 3)
                                              for x in (104, 128, 152))
        return self.lock('hairBack', left + edges[ends] + right, 6, shine=shine)

    def cheeks(self, end=156, w=13, pointed=True):
        """Two locks before the ears, down to the height `end`; seen from the front only."""
        if self.front:
            for x, s in ((80, 1), (179, -1)):
                tip = path('L% %', x + s * w * .3, end + 12) if pointed else path('L% %', x, end)
                self.lock('hairFront', path('M% 96Q% % % %', x + s * w, x + s * (w + 3), (96 + end) / 2, x + s * w, end)
                          + tip + path('Q% % % 96z', x - s * 6, (96 + end) / 2, x), 3)
        return self

    def high_tail(self, band='red', length=0, cuff=False):
        """A tail bound on the crown; it swings."""
        if self.front:
            self.lock('hairTail', path('M138 62Q148 20 186 30Q218 44 212 98Q210 % 190 %Q194 112 182 92L174 100'
                                       'Q172 74 146 68z', 128 + length, 146 + length), 6, 4)
            tie = 'M133 61L139 46L156 51L151 66z'
            self.on('hairFront').form(tie, band, 3, 2 if cuff else 0, 4, 0, cls='k2')
        else:
            self.lock('hairTail', path('M116 58Q98 28 128 26Q160 28 142 58Q164 110 146 %L130 %L114 %Q98 110 116 58z',
                                       164 + length, 190 + length, 162 + length), 7, 3)
            self.on('hairTail').form('M114 52Q128 60 144 52L145 65Q128 71 113 65z', band, 3, 2 if cuff else 0, 4, 0,
                                     cls='k2')
        return self

    def twins(self, d, tie='gold', band='M74 128L90 124L94 138L78 144z', sh=6):
        """Two swinging tails: the path of the left one and its tie."""
        for name, mirror in SIDES:
            a = self.on(name).g(mirror)
            self.lock(name, d, sh, 3)
            if tie:
                a.form(band, tie, 2, 0, 4, 0, cls='k2')
            a.end()
        return self

    def braid(self, name, points, r=9, tie='red', mirror=''):
        """A braid through points from top to bottom, with a tied end."""
        a = self.on(name).g(mirror)
        x, y = points[-1]
        self.lock(name, path('M% %Q% % % %Q% % % %z', x - 5, y, x - 11, y + 16, x, y + 26, x + 11, y + 16, x + 5, y), 2)
        for x, y in reversed(points):
            self.lock(name, path('M% %Q% % % %Q% % % %Q% % % %z', x - r, y - r * .7, x, y + r * .1, x + r, y - r * .7,
                                 x + r * 1.4, y + r * .6, x, y + r * 1.1, x - r * 1.4, y + r * .6, x - r, y - r * .7),
                      0, lw=4)
        x, y = points[-1]
        a.form(round_rect(x - 7, y + r * .7, 14, 8, 3), tie, 2, 0, 3.5, 0, cls='k2').end()
        return self

    def bun(self, x=128, y=38, r=19, flat=.9, name='hairFront'):
        """A round bun."""
        x = self.x(x)
        return self.lock(name, ell(x, y, r, r * flat), 4, 3,
                         shine=brush(x - r * .6, y + r * .2, x - r * .1, y - r * .7, x + r * .6, y - r * .3, 2.5))

    def rings(self, *places, y=44, w=10, h=15, r=9):
        """Loops of hair on the crown, each given as (x, turn)."""
        for x, angle in places:
            a = self.on('hairFront').g('transform="rotate(%s %s %s)"' % (angle, x, y))
            a.tube(ell(x, y - 6, w, h), r, self.colour, 4, 'k4s').end()
        return self

    def pair(self, d, fill, sh=4, hi=2, name='hairFront', inside='', lw=4.5, **more):
        """The same thing on both sides: the path of the left one."""
        for mirror in ('', MIRROR):
            self.on(name).g(mirror).form(d, fill, sh, hi, lw, 0, inside=inside, **more).end()
        return self

    def ears(self, d, inner, fill='pink', colour=None):
        """Two ears of a beast: the outline of the left one and what is seen inside it from the front."""
        return self.pair(d, colour or self.colour, 4, inside=area(inner, fill) if self.front else '', cls='k4', lw=5)

    # --- ornaments ---

    def silk(self, fill, *points, drop=(4, 13)):
        """Two ribbons that swing in the wind: the points of the left one as in ribbon(). Behind, a knot holds it."""
        d = ribbon(points, drop)
        for name, mirror in SIDES:
            a = self.on(name).g(mirror).form(d, fill, 3, 0, 4.5, 0, cls='k2')
            if not self.front:
                a.form(ell(points[0][0], points[0][1] + drop[1] / 2, 8, 7), 'gold', 2, 0, 4, 0)
            a.end()
        return self

    def halo(self, d, w, c):
        """A ring of light behind the head: call it last, it finds its layer in both views."""
        a = self.on('hairBack' if self.front else 'hairFront')
        before, a.out = a.out, []
        a.tube(d, w, c, 4)
        a.out = a.out + before if self.front else before + a.out
        return self

    def pin(self, x0, y0, x1, y1, c='gold', bead=None):
        """A hairpin with a bead at its first end."""
        x0, x1 = self.x(x0), self.x(x1)
        a = self.on('hairFront').tube(path('M%L%', (x0, y0), (x1, y1)), 3.5, c, 3.5)
        if bead:
            a.form(ell(x0, y0, 5.5), bead, 2, 0, 3.5, 0)
        return self

    def flower(self, x, y, petals='white', heart='gold', k=1, name='hairFront'):
        """A blossom with five petals."""
        x = self.x(x)
        shape = ''.join(ell(x + dx * k, y + dy * k, 6.5 * k)
                        for dx, dy in ((0, -8), (8, -2), (5, 7), (-5, 7), (-8, -2)))
        self.on(name).line(shape, 7).flat(shape + ell(x, y, 8 * k), petals).flat(ell(x, y, 4.2 * k), heart)
        return self

    def bow(self, x, y, c='red', k=1, name='hairFront', tails=True):
        """A ribbon bow, with two hanging ends."""
        a = self.on(name).moved((self.x(x), y), k)
        if tails:
            a.form('M-4 2Q-14 18 -12 36L-4 31L0 8L4 31L12 36Q14 18 4 2z', c, 2, 0, 4, 0, cls='k2')
        a.form('M0 0Q-10 -14 -21 -9Q-23 4 -19 10Q-8 10 0 0Q8 10 19 10Q23 4 21 -9Q10 -14 0 0z', c, 3, 0, 4, 0, cls='k2')
        a.form(ell(0, 0, 5), c, 1.5, 0, 3.5, 0, cls='k2').end()
        return self

    def tassel(self, x, y, c='red', bead='jade', length=24, name='hairFront'):
        """A bead on a string with a tassel."""
        x = self.x(x)
        a = self.on(name).line(path('M% %v%', x, y, length * .5), 3, 'goldD')
        a.form(path('M% %l-4 %h8z', x, y + length * .5, length * .7), c, 0, 0, 3, 0, cls='k2')
        a.form(ell(x, y + length * .45, 4.5), bead, 1.5, 0, 3, 0)
        return self

    def coronet(self, c='stoneL', gem='jade', y=0, k=1):
        """The small crown that holds a topknot (guan) with its long pin."""
        a = self.on('hairFront').moved((128, 50 + y), k)
        a.tube('M-34 2L34 -4', 3.5, 'gold', 3.5)
        a.form('M-20 10L-22 -12L-11 -4L0 -20L11 -4L22 -12L20 10Q0 3 -20 10z', c, 3, 2, 4.5, 0, cls='k2')
        if self.front:
            a.form(ell(0, -1, 5, 6), gem, 1.5, 0, 3, 0)
        a.end()
        return self


# --- men ---------------------------------------------------------------------------------------------------------

def topknot(colour=BLACK, view='front'):
    """A topknot with a jade cap and its ribbon."""
    h = Hair(colour, view)
    h.lock('hairTail', ribbon(((138, 46), (176, 30), (190, 62), (198, 88), (216, 92)), (-5, 9)), 2, colour='jade',
           cls='k2', lw=4)
    h.lock('hairFront', 'M110 42Q108 20 128 19Q150 20 147 42Q144 56 129 56Q113 54 110 42z', 4, 3)
    h.pin(98, 51, 160, 45)
    h.on('hairFront').form('M110 59L113 43Q129 37 145 43L148 58Q129 50 110 59z', 'jade', 4, 2, 4, 0, cls='k2')
    return h.cap('parted', 'up').parts


def high_tail(colour=BROWN, band='red', view='front'):
    """A high tail, a headband and a spiky fringe."""
    h = Hair(colour, view).nape()
    ribbon = stroke('M70 92Q128 70 188 92' if h.front else 'M70 92Q128 106 188 92', 9, band, cls='k2s')
    h.cap('spiky', inside=ribbon)
    if not h.front:
        return h.high_tail(band, -50).parts
    h.lock('hairTail', 'M124 54Q116 20 146 16Q176 14 198 38L184 38Q204 54 206 78L192 68Q196 86 190 100Q182 56 142 52z', 4, 3)
    h.on('hairFront').form('M119 57L121 42Q132 38 144 43L145 57Q132 52 119 57z', band, 3, 0, 4, 0, cls='k2')
    return h.parts


def short(colour=NIGHT, view='front'):
    """Short tousled hair with a cowlick."""
    h = Hair(colour, view).nape()
    h.on('hairFront').g('' if h.front else MIRROR)
    h.lock('hairFront', 'M118 60Q112 36 134 26Q156 22 162 38Q146 34 142 44Q146 52 142 62z', 4, 2)
    h.on('hairFront').end()
    return h.cap('messy').parts


def scholar(colour=BLACK, cloth='slate', view='front'):
    """A scholar's soft cap with two ribbons."""
    h = Hair(colour, view).nape()
    for x in (112, 144):
        h.lock('hairTail', path('M% 66Q% 130 % 176l16 -4Q% 120 % 66z', x - 6, x - 2, x - 10, x + 16, x + 6), 3,
               colour=cloth, cls='k2')
    h.cap('slick')
    a = h.on('hairFront')
    a.form('M76 82Q78 40 100 28Q132 14 162 30Q180 44 181 82Q128 54 76 82z', cloth, 6, 4, 5, 0, cls='k2',
           inside=area(brush(112, 62, 106, 42, 116, 24, 3) + brush(148, 62, 152, 42, 146, 24, 3), 'shade', .35))
    a.form('M73 92Q76 78 80 74Q128 50 177 74Q182 80 184 92Q128 66 73 92z', mix(cloth, .35), 3, 0, 4.5, 0)
    if h.front:
        a.form(round_rect(119, 60, 16, 17, 4), 'jadeL', 2, 2, 3.5, 0)
    return h.parts


def hero(colour=BLACK, crown='stoneL', view='front'):
    """Long loose hair under a silver crown: the young master."""
    h = Hair(colour, view).long(206, 32).bun(128, 34, 17)
    return h.cap('peak', 'flow').coronet(crown).parts


def slanted_knot(colour='#4C5A4C', tie='red', view='front'):
    """A knot bound askew, a band round the brow."""
    h = Hair(colour, view).nape().bun(146 if view == 'front' else 110, 42, 16)
    band = 'M70 84Q128 58 188 84' if h.front else 'M70 90Q128 104 188 90'
    return h.cap('slick', 'up', inside=stroke(band, 13) + stroke(band, 8, tie)).parts


def straw_hat(colour=BROWN, hat='#E2BE74', view='front'):
    """A farmer's wide straw hat with a chin cord."""
    h = Hair(colour, view).nape().cap('messy')
    ribs = ''.join(brush(128, 20, (128 + x) / 2, 52, x, 100, 2) for x in (62, 84, 108, 150, 174, 196))
    a = h.on('hairFront')
    a.form('M40 92Q88 66 116 22Q128 12 140 22Q168 66 216 92Q216 102 204 101Q128 76 52 101Q40 102 40 92z', hat, 7, 4,
           5.5, inside=area(ribs, 'goldD', .6) + stroke('M92 62Q128 50 164 62', 9, 'red', cls='k2s'))
    return h.parts


def mane(colour='#8E4A30', view='front'):
    """A wild mane with one braided lock."""
    h = Hair(colour, view)
    h.lock('hairBack', 'M84 80Q66 84 52 104Q64 102 70 106Q52 124 42 150Q58 142 68 144Q60 164 62 188Q78 174 88 176'
           'Q94 196 110 212Q116 196 128 190Q140 200 156 212Q162 192 170 178Q184 182 198 190Q194 166 186 146'
           'Q200 146 214 152Q206 124 186 108Q194 102 206 104Q192 84 172 80z', 7)
    h.lock('hairFront', 'M84 76Q74 56 84 38Q94 46 102 48Q104 30 122 18Q126 32 136 38Q146 26 164 26Q158 42 164 50'
           'Q174 46 186 50Q176 60 176 76z', 4, 3)
    h.cap('spiky', 'flow')
    if h.front:
        h.braid('hairFront', [(85, 134), (83, 148), (82, 162)], 6, 'gold')
    return h.parts


def hunter(colour='#5D5A3C', fur='#E6D6B8', view='front'):
    """A hunter's leather cap with a thick rim of fur, and a short tied tail."""
    h = Hair(colour, view)
    h.lock('hairBack', 'M100 140Q96 176 114 200L126 190L136 206Q160 180 156 140z', 5)
    if not h.front:
        h.on('hairBack').form('M104 158Q128 166 152 158L153 170Q128 178 104 170z', 'red', 2, 0, 4, 0, cls='k2')
    seams = stroke('M128 30V70M128 30Q100 40 92 70M128 30Q156 40 164 70', 3.5, 'woodD')
    a = h.cap('spiky').on('hairFront').form('M82 74Q84 34 128 28Q172 34 176 74z', 'wood', 6, 4, 5.5, 0, inside=seams)
    a.form('M70 98q-8-12 2-20q2-14 16-14q6-12 20-8q10-10 20-2q12-8 20 2q14-4 20 8q14 0 16 14q10 8 2 20q-10 8-18-2'
           'q-8 4-14-6'
           'q-10 4-14-4q-6 4-12 0q-8 4-14 0q-6 8-16 4q-4 10-14 8q-6 8-14 0z', fur, 5, 3, 5, 0)
    return h.parts


def curls(colour=HONEY, view='front'):
    """A cloud of curls that a topknot cannot tame."""
    h = Hair(colour, view).bun(128, 50, 17).pin(98, 52, 160, 46, 'woodL')
    h.lock('hairBack', 'M86 100q-18 12-6 28q-14 14 4 26q4 16 22 8q12 14 26 2q14 12 24-4q20 4 20-14q16-12 4-26'
                       'q10-16-8-24z', 5)
    bumps = 'q-16-6-10-22q-10-16 6-24q0-18 18-16q8-16 24-6q14-12 28 0q18-4 20 14q18 4 12 22q12 12 2 26'
    shine = (brush(88, 92, 92, 70, 112, 62, 4) + brush(120, 62, 134, 52, 148, 62, 3.5)
             + brush(160, 74, 172, 82, 170, 98, 3))
    edge = FRINGES['curly'] if h.front else 'L168 152L154 146L128 158L104 146L88 152z'
    return h.lock('hairFront', 'M84 134' + bumps + 'Q176 128 172 138' + edge, 6, shine=shine).parts


def kerchief(colour=CHESTNUT, cloth='blue', view='front'):
    """A topknot wrapped in blue cotton with white flowers, its two ends in the wind."""
    h = Hair(colour, view)
    for points in ((140, 48), (170, 30), (196, 46)), ((140, 50), (176, 48), (194, 76)):
        h.lock('hairTail', ribbon(points, (-5, 11)), 2, colour=cloth, cls='k2', lw=4)
    flowers = ''.join(ell(x + dx, y + dy, 2) for x, y in ((117, 32), (136, 25), (139, 41))
                      for dx, dy in ((-3, 0), (3, 0), (0, -3), (0, 3)))
    a = h.cap('parted', 'up').on('hairFront')
    a.form('M112 54Q94 20 126 14Q162 14 146 54z', cloth, 4, 0, 5, 0, cls='k2', inside=area(flowers, 'white'))
    a.form('M108 49Q128 43 149 49L150 59Q128 53 107 59z', 'white', 2, 0, 4, 0)
    return h.parts


def senior(colour='#2F4054', view='front'):
    """A high tail in a silver cuff, one stray lock: the cool elder brother."""
    h = Hair(colour, view)
    if not h.front:
        h.nape()
    h.high_tail('stoneL', -22, cuff=True).cap('peak', 'up')
    if h.front:
        h.lock('hairFront', 'M126 74Q112 90 118 122Q124 100 140 90Q142 82 138 74z', 2, lw=4)
    return h.parts


# --- women -------------------------------------------------------------------------------------------------------

def two_rings(colour='#4A2F2C', tie='red', view='front'):
    """Two rings with ribbons, hair down to the waist."""
    h = Hair(colour, view)
    front = h.on('hairFront')
    if h.front:
        h.lock('hairBack', 'M86 110Q66 160 82 216L94 208L104 224L152 224L164 208L176 218Q190 160 170 110z', 6)
    else:
        h.lock('hairBack', 'M82 116Q70 170 96 208Q108 216 110 226L120 220L128 246L137 220L148 226Q148 216 160 208'
               'Q186 170 174 116z', 7, shine=brush(102, 130, 94, 176, 114, 210, 3)
               + brush(154, 130, 162, 176, 142, 210, 3) + brush(128, 150, 125, 184, 128, 226, 3))
    for x, angle in ((90, -14), (166, 14)):
        front.g('transform="rotate(%s %s 48)"' % (angle, x)).tube(ell(x, 46, 11, 15), 9, colour, 4, 'k4s')
        front.line(path('M% 37q3-8 9-8', x - 11), 3, SHINE).end()
    if h.front:
        shine = brush(86, 102, 92, 76, 116, 66, 4) + brush(169, 102, 166, 78, 142, 67, 4)
        h.lock('hairFront', 'M76 152Q62 78 98 60Q128 48 158 60Q192 78 181 154L173 168L166 150Q174 124 162 106'
               'Q140 102 126 78Q116 100 94 108Q84 126 90 150L83 166z', 5, shine=shine)
    else:
        shine = brush(86, 104, 92, 76, 116, 66, 4) + brush(128, 60, 126, 90, 128, 140, 2.5)
        h.lock('hairFront', 'M77 140Q62 78 98 60Q128 48 158 60Q194 78 179 140Q166 150 152 146Q128 152 104 146'
               'Q90 150 77 140z', 0, lw=0, shine=shine)
        front.line('M77 142Q62 78 98 60Q128 48 158 60Q194 78 179 142', 5)
        front.form('M112 206Q128 212 144 206L146 216Q128 222 110 216z', tie, 2, 0, 3.5, 0, cls='k2')
    for mirror in ('', MIRROR):
        front.g(mirror)
        front.form('M90 68q-12-8-18 2q-2 20-11 36q9-2 11-10q2 6 4 8q12-16 14-36z', tie, 3, 0, 3.5, 0, cls='k2').end()
    if h.front:
        front.form(ell(126, 70, 6.5), 'gold', 2, 0, 3.5, 0).flat(ell(126, 70, 2.6), 'red')
    return h.parts


PUFFY = 'M84 128Q54 134 50 172Q48 206 66 224Q70 210 78 204Q90 168 92 138z'


def twin_tails(colour=PLUM, view='front'):
    """Low twin tails, a side fringe and a flower."""
    h = Hair(colour, view).twins(PUFFY)
    if h.front:
        h.lock('hairBack', 'M92 120L94 158L162 158L166 120z', 0)
    return h.cap('side', 'round').flower(164, 74).parts


def buns(colour=BLACK, tie='red', view='front'):
    """Two round buns with bells and a straight fringe: the little sister."""
    h = Hair(colour, view).nape()
    h.bun(84, 56, 21, 1).bun(172, 56, 21, 1).cheeks(150, 12, pointed=False).cap('blunt', 'up')
    for x in (84, 172):
        a = h.on('hairFront')
        side = -1 if x < 128 else 1
        a.tube(path('M% 76Q% 84 % 70', x - side * 18, x, x + side * 14), 4, tie, 3.5, 'k2s')
        a.form(ell(x + side * 6, 84, 7), 'gold', 2, 2, 3.5, 0).line(path('M% 85v5', x + side * 6), 2.5)
    return h.parts


def heroine(colour=CHESTNUT, tie='red', view='front'):
    """A high tail with long ribbons: the swordswoman."""
    h = Hair(colour, view)
    if not h.front:
        h.nape()
    ribbon = ('M140 56Q176 60 196 100Q190 118 202 136Q214 118 208 96Q186 52 146 46z' if h.front else
              'M122 60Q92 96 98 150L108 140L114 152Q112 100 132 62z')
    if h.front:
        h.on('hairTail').form(ribbon, tie, 3, 0, 4, 0, cls='k2')
    h.high_tail(tie, 26).cheeks(158, 11).cap('curtain', 'up')
    if not h.front:
        h.on('hairTail').form(ribbon, tie, 3, 0, 4, 0, cls='k2')
    return h.bow(142 if h.front else 128, 52, tie, .8, 'hairFront' if h.front else 'hairTail', tails=False).parts


def bob(colour=TEAL, view='front'):
    """A smooth bob with a jade leaf."""
    h = Hair(colour, view)
    h.lock('hairBack', 'M82 100Q60 140 76 168Q102 182 128 178Q154 182 180 168Q196 140 174 100z', 6)
    h.cheeks(162, 14, pointed=False).cap('swoop', 'flow')
    h.on('hairFront').g('' if h.front else MIRROR)
    h.on('hairFront').form('M142 84Q144 64 174 62Q172 88 142 84z', 'jadeL', 3, 0, 4, 0,
                           inside=stroke('M146 82L168 67', 3, 'jade')).end()
    return h.parts


def lady(colour='#2E2C3C', view='front'):
    """Long straight hair, half put up, with white blossoms: the elder sister."""
    h = Hair(colour, view).long(228, 48, 'straight').rings((108, -30), (148, 30))
    h.cheeks(176, 12, pointed=False).cap('side', 'flow').tassel(170, 80, 'white', 'jadeL', 26)
    return h.flower(166, 70, 'white').flower(146, 58, 'white', k=.75).parts


def braid(colour='#9A4F35', view='front'):
    """A thick braid over the shoulder, with small blossoms in it."""
    h = Hair(colour, view).nape()
    if h.front:
        h.braid('hairFront', [(90, 146), (92, 161), (97, 176), (104, 190), (110, 203)], 10, 'jade')
    else:
        h.lock('hairFront', 'M164 136Q188 146 182 176Q164 178 150 150z', 4)
    h.cap('side', 'round')
    return h.flower(166, 80, 'goldL', 'red', .9).parts


def cloud_bun(colour='#3A2A2E', view='front'):
    """A tall bun like a cloud, with a golden comb."""
    h = Hair(colour, view)
    h.bun(150, 34, 19, .9).bun(106, 40, 18, .9).bun(128, 26, 22, .9).cheeks(148, 9)
    h.cap('peak', 'up')
    a = h.on('hairFront')
    a.form('M102 62Q102 42 128 41Q154 42 154 62Q128 50 102 62z', 'gold', 3, 2, 4, 0, cls='k2')
    a.flat(ell(114, 52, 2.6) + ell(128, 48, 3) + ell(142, 52, 2.6), 'red')
    return h.tassel(176, 74, 'gold', 'red', 26).parts


def loops(colour='#6A4632', tie='jade', view='front'):
    """Braids hung up in loops beside the cheeks."""
    h = Hair(colour, view).nape()
    for name, mirror in SIDES:
        a = h.on(name).g(mirror).tube('M80 128Q54 134 58 162Q62 186 76 178Q88 166 82 136', 12, colour, 4.5, 'k4s')
        a.line('M66 134l6 8M54 150l10 2M57 168l9 -5M71 180l1 -9', 3, mix(colour, .6, 'ink')).end()
    h.cap('curtain', 'round')
    return h.bow(76, 128, tie, .6).bow(182, 128, tie, .6).parts


def waves(colour=ROSE, view='front'):
    """Long waves and a butterfly."""
    h = Hair(colour, view).long(212, 52, 'curls').cheeks(160, 13).cap('side', 'flow')
    return butterfly(h, 164, 72).parts


def butterfly(h, x, y, c='goldL', edge='gold', k=1, turn=16):
    """A butterfly pin."""
    a = h.on('hairFront').g('transform="translate(%s) rotate(%s) scale(%s)"' % (
        xy((h.x(x), y)), turn if h.front else -turn, k))
    a.form('M0 2Q-10 -20 -24 -14Q-26 0 -12 4Q-22 12 -14 20Q-4 18 0 6Q4 18 14 20Q22 12 12 4Q26 0 24 -14Q10 -20 0 2z', c,
           2, 0, 4, 0, inside=area(ell(-17, -7, 4) + ell(17, -7, 4), edge))
    a.line('M0 -6V12', 4.5).end()
    return h


def bubbles(colour='#3C5570', tie='goldL', view='front'):
    """Twin tails tied off into bubbles."""
    h = Hair(colour, view)
    h.nape()
    for name, mirror in SIDES:
        a = h.on(name).g(mirror)
        h.lock(name, 'M56 196Q48 212 58 228Q72 218 70 196z', 2)
        for x, y, r in ((62, 184, 13), (62, 158, 15), (70, 130, 16)):
            h.lock(name, ell(x, y, r, r * .9), 3, 2)
            a.form(round_rect(x - 8, y + r * .75, 15, 7, 3), tie, 0, 0, 3, 0, cls='k2')
        a.end()
    return h.cap('blunt', 'round').parts


def tomboy(colour=GINGER, band='jade', view='front'):
    """Short ginger hair, a band, and a tuft tied up like a radish top."""
    h = Hair(colour, view)
    h.lock('hairBack', 'M86 110L66 144L84 144L80 166L104 156L128 168L152 156L176 166L172 144L190 144L170 110z', 5)
    h.lock('hairFront', 'M120 54Q98 40 100 18Q112 20 117 28Q118 14 130 8Q138 16 138 28Q146 20 158 20'
                        'Q158 42 136 54z', 3, 2)
    h.on('hairFront').form(round_rect(115, 48, 26, 11, 4), band, 2, 0, 4, 0, cls='k2')
    ribbon = 'M72 98Q96 66 128 64Q162 66 186 98'
    return h.cap('spiky', inside=stroke(ribbon, 15) + stroke(ribbon, 9, band, cls='k2s')).parts


# --- costumes of men ---------------------------------------------------------------------------------------------

def fox_mask(colour='#3A3440', view='front'):
    """A white fox mask pushed to the side of the head."""
    h = Hair(colour, view)
    h.lock('hairBack', 'M100 140Q92 180 110 210L124 198L136 214Q164 184 156 140z', 5)
    h.cap('messy', 'round', inside=stroke('M72 70L188 92' if h.front else 'M70 92L186 70', 5, 'red'))
    a = h.on('hairFront').g('transform="translate(%s 66) rotate(%s)"' % ((168, 24) if h.front else (88, -24)))
    a.form('M-24 -4L-26 -34L-10 -20H10L26 -34L24 -4Q16 18 0 28Q-16 18 -24 -4z', 'white', 4, 0, 4.5, 0,
           inside=area('M-24 -10L-24 -28L-13 -18zM24 -10L24 -28L13 -18z', 'red'))
    a.brush((-17, -4, -10, -8, -4, 4, 4), (17, -4, 10, -8, 4, 4, 4)).brush((0, -18, 2, -12, 0, -6, 4), c='red')
    a.flat(ell(0, 22, 4, 3), 'ink').end()
    return h.parts


def plume(colour=BLACK, view='front'):
    """A general's golden browband with a red plume."""
    h = Hair(colour, view).nape()
    h.lock('hairTail', 'M118 56Q94 24 118 12Q140 6 152 19Q196 20 206 60Q210 92 194 122Q192 96 180 84Q178 100 168 106'
           'Q170 76 138 58z' if h.front else 'M112 56Q96 22 118 8Q140 -2 150 20Q166 50 154 100Q152 140 132 168'
           'Q130 146 122 138Q114 146 108 144Q98 100 112 56z', 6, 3, 'red', cls='k2')
    band = 'M70 94Q128 68 188 94' if h.front else 'M70 94Q128 108 188 94'
    h.cap('peak', inside=stroke(band, 17) + stroke(band, 11, 'gold'))
    h.on('hairFront' if h.front else 'hairTail').form('M112 58L116 40H142L146 58Q128 50 112 58z', 'gold', 3, 2, 4.5, 0)
    if h.front:
        a = h.on('hairFront')
        a.form('M112 86L102 66L116 72L124 56L132 72L146 66L136 86Q124 94 112 86z', 'gold', 3, 2, 4, 0)
        a.flat(ell(124, 80, 4.5), 'red')
    return h.parts


def lotus_hat(colour='#35505A', view='front'):
    """A lotus leaf as a hat, and a frog that likes it there."""
    h = Hair(colour, view).nape().cap('messy')
    veins = ''.join(brush(126, 40, (126 + x) / 2, 52, x, y, 2.4)
                    for x, y in ((58, 92), (92, 92), (128, 88), (164, 92), (198, 90)))
    a = h.on('hairFront').g('' if h.front else MIRROR)
    a.form('M46 96Q50 62 92 46Q128 30 164 44Q208 60 214 92Q206 106 192 92Q180 104 166 88Q150 98 134 84Q118 96 102 88'
           'Q88 104 76 92Q60 110 46 96z', 'leaf', 7, 5, 5.5, inside=area(veins, 'leafD', .7))
    a.form('M122 46Q118 24 134 20Q133 8 143 8Q152 9 152 18H159Q160 8 168 8Q178 9 176 21Q190 28 186 46Q152 56 122 46z',
           'jadeL', 4, 2, 4.5, 0)
    if h.front:
        a.flat(ell(143, 18, 3.4) + ell(168, 18, 3.4), 'ink').brush((141, 33, 154, 42, 169, 33, 2.5))
    a.end()
    return h.parts


def moon_pin(colour='#CBD3DA', view='front'):
    """Silver hair with a golden crescent and blue ribbons."""
    h = Hair(colour, view).long(196, 30)
    h.silk('blue', (92, 80), (56, 70), (52, 108), (50, 140), (24, 150))
    h.on('hairFront').g('transform="rotate(%s 128 60)"' % (16 if h.front else -16)).form(
        'M98 18Q90 56 128 60Q166 56 158 18Q152 44 128 45Q104 44 98 18z', 'goldL', 4, 2, 4.5, 0).end()
    return h.cap('peak', 'flow').parts


def wolf(colour='#B9C0C6', view='front'):
    """Wolf's ears and a shaggy coat of hair."""
    h = Hair(colour, view)
    h.lock('hairBack', 'M84 90Q58 110 50 146Q64 140 72 144Q58 170 62 202Q78 190 90 192Q98 214 116 224Q120 208 128 202'
           'Q138 214 152 222Q160 202 168 192Q182 194 196 202Q198 170 184 144Q196 142 208 146Q198 110 172 90z', 7,
           inside=area('M50 176Q128 216 206 176V230H50z', 'white'))
    h.ears('M78 82Q62 42 72 12Q104 24 118 58z', 'M84 68Q74 42 78 28Q96 38 106 56z')
    return h.cheeks(158, 15).cap('spiky', 'flow').tassel(88, 92, 'red', 'white', 30).parts


def pheasant(colour=BLACK, view='front'):
    """A golden war crown with two long pheasant plumes."""
    h = Hair(colour, view).nape()
    plume = 'M112 48Q100 14 64 14Q24 16 16 76Q12 112 28 142'
    for mirror in ('', MIRROR):
        a = h.on('hairTail').g(mirror).tube(plume, 8, 'goldL', 4.5)
        a.g('stroke-dasharray="5 13" stroke-linecap="butt"').line(plume, 8, 'soilD').end().end()
    h.cheeks(160, 11).cap('curtain', 'round')
    a = h.on('hairFront')
    a.form('M90 66L82 34L104 46L114 22L128 40L142 22L152 46L174 34L166 66Q128 50 90 66z', 'gold', 5, 3, 5, 0)
    if h.front:
        a.form(ell(128, 50, 8), 'red', 2, 2, 3.5, 0).flat(ell(104, 55, 3.5) + ell(152, 55, 3.5), 'jadeL')
    return h.parts


def ink_brush(colour='#EFE8DA', view='front'):
    """Hair like a writing brush: white, its ends dipped in ink, and a brush to hold it."""
    h, ink = Hair(colour, view), '#3A3A44'
    h.lock('hairBack', 'M92 104Q88 150 94 186Q106 214 128 240Q150 214 162 186Q168 150 164 104z', 7,
           inside=area('M50 168Q66 186 82 178Q104 200 128 182Q152 200 174 178Q190 186 206 168V250H50z', ink))
    h.bun(128, 36, 18).cap('slick', 'flow')
    a = h.on('hairFront')
    a.g('transform="translate(130 46) rotate(%s)"' % (62 if h.front else -62)).tube('M0 -30V44', 5, 'woodL', 4)
    a.form('M-6 -30Q-10 -46 0 -62Q10 -46 6 -30z', 'white', 2, 0, 4, 0, inside=area('M-12 -46H12V-70H-12z', 'ink'))
    a.form(round_rect(-6, -34, 12, 9, 2), 'red', 0, 0, 3.5, 0).end()
    return h.parts


def dragon(colour='#2F7F86', view='front'):
    """Golden antlers, a crown, and hair that flows like a river."""
    h = Hair(colour, view)
    h.silk('goldL', (86, 120), (44, 110), (40, 146), (34, 180), (12, 176), drop=(3, 9))
    h.lock('hairBack', 'M90 100Q86 150 96 180Q92 204 84 214Q108 216 128 228Q148 216 172 214Q164 204 160 180Q170 150 166 100z',
           7,
           inside=area('M30 206Q76 212 94 196Q128 222 162 196Q180 212 226 206V240H30z', 'waterL'))
    h.pair('M96 62Q90 48 68 46Q52 40 50 24Q64 32 74 33Q68 20 76 6Q84 16 88 34Q102 40 110 58z', 'gold', 4, 3, lw=5)
    h.cap('peak', 'flow')
    a = h.on('hairFront').form('M98 66L92 44L112 52L128 30L144 52L164 44L158 66Q128 52 98 66z', 'goldL', 4, 2, 5, 0)
    if h.front:
        a.form('M128 44l7 9l-7 10l-7 -10z', 'red', 1.5, 0, 3.5, 0)
    return h.parts


FLAME = ('M82 92Q60 66 76 36Q84 50 94 50Q88 24 110 8Q110 30 122 36Q126 16 146 4Q144 24 154 36Q164 28 166 14'
         'Q188 38 176 56Q186 52 190 42Q202 70 176 92z')
SMALL_FLAME = ('M92 92Q78 70 90 58Q96 66 102 64Q100 44 114 34Q118 48 126 52Q130 38 144 28Q144 44 152 54Q160 50 164 42'
               'Q176 64 168 92z')


def phoenix_fire(colour='red', view='front'):
    """Hair that burns: flames on the crown and round the nape."""
    h = Hair(colour, view)
    core = 'M90 90L84 128L106 136L128 160L150 136L172 128L166 90z'
    h.lock('hairBack',
           'M84 84L56 92L72 110L54 128L80 134L76 156L102 152L128 178L154 152L180 156L176 134L202 128L184 110L200 92L172 84z', 7,
           inside=area(core, 'gold'))
    h.lock('hairFront', FLAME, 5, inside=area(SMALL_FLAME, 'gold'))
    band = 'M70 84Q128 56 188 84' if h.front else 'M70 90Q128 104 188 90'
    return h.cap('slick', 'short', inside=stroke(band, 14) + stroke(band, 8, 'goldL')).parts


# --- costumes of women -------------------------------------------------------------------------------------------

def wreath(colour=HONEY, view='front'):
    """A wreath of peach blossoms over two braids."""
    h = Hair(colour, view).nape()
    for name, mirror in SIDES:
        h.braid('hairFront' if h.front else name, [(88, 146), (88, 161), (91, 176), (95, 191)], 9, 'red', mirror)
    h.cap('curtain', 'round')
    leaves = ''.join(ell(x, y, 9, 6) for x, y in ((78, 92), (94, 70), (116, 58), (142, 58), (164, 70), (180, 92)))
    h.on('hairFront').line(leaves, 6).flat(leaves, 'leaf')
    for x, y, k in ((84, 80, .8), (105, 62, 1), (129, 56, .85), (153, 62, 1), (173, 80, .8)):
        h.flower(x, y, 'pink', 'red', k)
    return h.parts


def bunny(colour='#C98F8A', view='front'):
    """A ribbon with rabbit's ears, one of them folded."""
    h = Hair(colour, view).twins('M80 132Q50 130 46 160Q50 186 74 180Q92 166 92 140z', 'white')
    a = h.on('hairFront').g('' if h.front else MIRROR)
    a.form('M92 60Q80 22 94 4Q114 14 118 58z', 'white', 4, 0, 5, 0,
           inside=area('M100 50Q92 26 97 16Q106 26 109 50z', 'pink') if h.front else '')
    a.form('M140 58Q144 26 166 16Q194 14 206 46Q190 48 178 40Q172 44 170 62z', 'white', 4, 0, 5, 0,
           inside=stroke('M166 30Q178 32 180 42', 3)).end()
    ribbon = 'M72 96Q96 62 128 60Q162 62 186 96'
    h.cap('blunt', 'round', inside=stroke(ribbon, 16) + stroke(ribbon, 10, 'white'))
    return h.bow(172, 74, 'red', .7, tails=False).parts


def lotus(colour='#3E7468', view='front'):
    """A great lotus blossom in green hair."""
    h = Hair(colour, view).long(222, 48, 'straight').cheeks(170, 12)
    h.pair('M112 58Q84 62 58 44Q82 24 116 44z', 'leaf', 3, 2)
    for petal in ('M128 58Q88 54 82 22Q112 24 128 58z', 'M128 58Q168 54 174 22Q144 24 128 58z',
                  'M128 60Q98 38 106 8Q130 24 128 60z', 'M128 60Q158 38 150 8Q126 24 128 60z',
                  'M128 62Q106 38 128 6Q150 38 128 62z'):
        h.on('hairFront').form(petal, '#FBE6DF', 3, 0, 4, 0, inside=area('M76 34L128 16L180 34V-4H76z', 'pink'))
    return h.cap('curtain', 'flow').parts


def golden_fan(colour='#33282C', view='front'):
    """High loops behind a golden fan comb with strings of beads."""
    h = Hair(colour, view).rings((96, -34), (160, 34), (128, 0), y=42, w=11, h=16, r=10)
    h.cheeks(156, 10).cap('peak', 'up')
    ribs = ''.join(stroke(path('M128 74L%', p), 2.5, 'goldD') for p in (
        (98, 44), (112, 36), (128, 33), (144, 36), (158, 44)))
    beads = ''.join(ell(x, y, 3.2) for x, y in ((104, 50), (116, 45), (128, 43), (140, 45), (152, 50)))
    h.on('hairFront').form('M92 64Q92 34 128 32Q164 34 164 64Q128 50 92 64z', 'gold', 4, 3, 4.5, 0, inside=ribs)
    h.on('hairFront').flat(beads, 'red')
    for x, length in ((76, 38), (86, 26), (182, 38), (172, 26)):
        h.tassel(x, 70, 'red', 'goldL', length)
    return h.parts


def fox(colour='#D27A3E', view='front'):
    """Fox ears, and long hair with white ends."""
    h = Hair(colour, view)
    h.lock('hairBack', 'M84 100Q56 140 60 180Q50 202 62 226Q76 214 90 220Q106 240 128 224Q150 240 166 220'
                       'Q180 214 194 226'
           'Q206 202 196 180Q200 140 172 100z', 7,
           inside=area('M40 196L70 184L92 202L128 188L164 202L186 184L216 196V244H40z', 'white'))
    h.ears('M76 84Q56 42 66 8Q106 24 120 60z', 'M83 72Q70 46 73 32Q98 42 108 60z', 'white')
    h.pair('M64 28Q62 14 66 8Q80 14 91 24Q78 32 64 28z', '#5A3630', 0, 0, lw=0)
    h.cheeks(166, 14).cap('curtain', 'flow')
    return h.bow(78, 92, 'red', .6).tassel(178, 84, 'red', 'gold', 30).parts


def wings(colour='#7A62A0', view='front'):
    """Hair laid into the wings of a butterfly, with pearls."""
    h = Hair(colour, view).long(214, 42, 'straight')
    gap = area('M58 22Q78 20 88 40Q72 44 60 36zM72 54Q86 52 96 58Q84 66 72 62z', '#E3D3F0')
    h.pair('M114 62Q84 82 56 68Q54 52 68 46Q36 40 38 12Q92 0 122 50z', colour, 5, 3, inside=gap, lw=5, cls='k4')
    h.cheeks(170, 11).cap('side', 'flow')
    pearls = ''.join(ell(x, y, 4.6) for x, y in (
        (90, 78), (102, 68), (115, 62), (129, 60), (143, 62), (156, 68), (168, 78)))
    h.on('hairFront').line(pearls, 5).flat(pearls, 'white')
    return butterfly(h, 128, 42, 'goldL', 'red', .9, 0).parts


def snow(colour='#BFD6DF', view='front'):
    """A crown of ice on pale waves."""
    h = Hair(colour, view).long(220, 56, 'curls').cheeks(170, 13)
    for x, tip, w in ((88, 30, 9), (168, 30, 9), (107, 16, 11), (149, 16, 11), (128, 4, 13)):
        top = x + (x - 128) * .12, tip
        spike = path('M% 68L%L%L%L% 68z', x - w, (x - w, tip + 18), top, (x + w, tip + 18), x + w)
        side = path('M% 70L%L%L% 70z', x + 1, top, (x + w + 4, tip), x + w + 4)
        h.on('hairFront').form(spike, 'white', 3, 0, 4.5, 0, inside=area(side, 'water'))
    h.cap('side', 'flow')
    x = h.x(164)
    flake = ''.join(path('M%L%', (x + 11 * c, 76 + 11 * s), (x - 11 * c, 76 - 11 * s))
                    for c, s in ((1, 0), (.5, .87), (-.5, .87)))
    h.on('hairFront').cord(flake, 9, 4.5, 'white')
    return h.parts


def phoenix_crown(colour='#33262A', view='front'):
    """A golden phoenix spreads its wings over the brow, its tail rises behind."""
    h = Hair(colour, view).long(224, 48, 'straight')
    h.silk('red', (84, 92), (42, 84), (42, 130), (44, 172), (10, 184), drop=(5, 15))
    for angle in (-50, 50, -25, 25, 0):
        a = h.on('hairFront').g('transform="rotate(%s 128 70)"' % angle)
        a.form('M122 60Q112 26 128 4Q144 26 134 60z', 'gold' if angle % 50 else 'red', 3, 0, 4, 0,
               inside=area(ell(128, 22, 5, 7), 'jadeL')).end()
    h.cheeks(172, 11, pointed=False).cap('curtain', 'flow')
    h.pair('M124 74Q98 78 70 60Q62 46 66 32Q76 44 88 46Q84 38 86 30Q108 40 126 58z', 'gold', 4, 3)
    a = h.on('hairFront')
    a.form('M118 78Q112 58 124 52Q120 40 130 38Q142 42 136 54Q146 62 138 78Q128 84 118 78z', 'goldL', 3, 0, 4.5, 0)
    if h.front:
        a.flat(ell(128, 46, 2.6), 'ink').form('M121 46l-9 4l9 3z', 'red', 0, 0, 3, 0).flat(ell(128, 68, 4.5), 'red')
    return h.tassel(72, 72, 'red', 'white', 36).tassel(184, 72, 'red', 'white', 36).parts


def moon_palace(colour='#EDE6F2', view='front'):
    """Pearl-white hair before the ring of the full moon, with clouds and floating silk."""
    h = Hair(colour, view).long(228, 50, 'straight')
    h.silk('jadeL', (84, 128), (44, 116), (42, 152), (40, 188), (10, 190), drop=(5, 15))
    h.rings((102, -22), (154, 22), w=11, h=17, r=10).cheeks(176, 12, pointed=False).cap('curtain', 'flow')
    h.on('hairFront').form('M104 68Q104 48 128 46Q152 48 152 68Q128 56 104 68z', 'gold', 3, 2, 4.5, 0)
    h.on('hairFront').flat(ell(128, 55, 4), 'jade')
    h.tassel(76, 80, 'jade', 'gold', 32).tassel(180, 80, 'jade', 'gold', 32).halo(ell(128, 86, 77, 77), 9, 'goldL')
    cloud = 'M30 118q-16-2-14-14q4-12 18-8q4-14 20-10q12 4 10 16q10 4 4 14q-18 8-38 2z'
    return h.pair(cloud, 'white', 4, 0, 'hairBack' if h.front else 'hairFront').parts


# --- weddings ----------------------------------------------------------------------------------------------------

def bride(view='front'):
    """The bride's crown with beads, and her veil laid back."""
    h = Hair('#33262A', view)
    h.lock('hairBack', 'M80 80Q54 150 62 214Q96 226 128 220Q160 226 194 214Q202 150 176 80z', 7, colour='red', cls='k2',
           inside=stroke('M56 208Q128 228 200 208', 8, 'gold'))
    h.cap('curtain', 'flow')
    a = h.on('hairFront')
    if not h.front:
        a.form('M78 140Q58 78 96 54Q128 42 160 54Q198 78 178 140Q196 180 194 214Q128 228 62 214Q60 180 78 140z', 'red',
               7, 4, 5.5, 0, inside=stroke('M56 208Q128 228 200 208', 8, 'gold'))
    a.form('M80 78Q80 40 104 44Q108 20 128 14Q148 20 152 44Q176 40 176 78Q128 52 80 78z', 'gold', 5, 3, 5, 0)
    if h.front:
        a.flat(ell(128, 36, 7) + ell(104, 56, 5) + ell(152, 56, 5), 'red')
        a.flat(ell(88, 66, 4) + ell(168, 66, 4), 'jade').flat(ell(116, 50, 3) + ell(140, 50, 3), 'white')
    for x, length in ((76, 38), (87, 24), (171, 24), (182, 38)):
        h.tassel(x, 74, 'red', 'goldL', length)
    return h.parts


def groom(view='front'):
    """The groom's black gauze hat with its wings and a red silk flower."""
    gauze = '#433A48'
    h = Hair(BLACK, view).nape().cap('slick')
    h.pair('M88 62Q52 44 24 54Q20 66 30 72Q58 76 88 76z', gauze, 3, 3)
    h.on('hairFront').form('M96 56Q94 20 128 18Q162 20 160 56z', gauze, 4, 3, 5, 0)
    edge = 'Q128 62 76 90z' if h.front else 'Q128 104 76 90z'
    h.on('hairFront').form('M76 90Q74 56 98 50Q128 40 158 50Q182 56 180 90' + edge, gauze, 5, 3, 5, 0,
                           inside=stroke('M74 90Q128 60 182 90' if h.front else 'M74 90Q128 104 182 90', 9, 'gold'))
    return h.flower(152, 50, 'red', 'gold', 1.2).parts


# --- special disciples, the village chief ------------------------------------------------------------------------

def music_goddess(colour='#31303E', view='front'):
    """素女: one high loop, pearls like notes, and white silk floating in an arch."""
    h = Hair(colour, view)
    arch = ribbon([(8, 186), (44, 186), (34, 146), (14, 108), (36, 66), (64, 5), (128, 5), (192, 5), (220, 66),
                   (242, 108), (222, 146), (212, 186), (238, 186)], (9, 11))
    if h.front:
        h.on('hairBack').form(arch, 'white', 0, 0, 4.5, 0)
    h.long(230, 46, 'straight').rings((128, 0), y=46, w=14, h=16, r=10).bun(102, 54, 15).bun(154, 54, 15)
    h.cheeks(178, 11, pointed=False).cap('curtain', 'flow')
    a = h.on('hairFront').form('M100 70Q100 52 128 50Q156 52 156 70Q128 58 100 70z', 'stoneL', 3, 2, 4.5, 0)
    a.flat(ell(128, 58, 4.5), 'jade').flat(ell(114, 60, 2.6) + ell(142, 60, 2.6), 'gold')
    h.tassel(74, 84, 'waterD', 'white', 34).tassel(182, 84, 'waterD', 'white', 34)
    if not h.front:
        a.form(arch, 'white', 0, 0, 4.5, 0)
    return h.parts


def monk(view='front'):
    """金蝉子: a shaven head before a golden ring of fire."""
    h = Hair('skin', view)
    if h.front:
        dots = ''.join(ell(x, y, 3) for x, y in ((110, 74), (126, 72), (142, 74), (118, 84), (134, 84)))
        h.on('hairFront').flat(dots, 'skinD').brush((92, 92, 94, 74, 108, 66, 4), c='white', op=.8)
    else:
        h.on('hairFront').brush((92, 92, 98, 74, 114, 68, 4), c='white', op=.8)
    for turn in range(-75, 76, 25):
        a = h.on('hairBack' if h.front else 'hairFront').g('transform="rotate(%s 128 98)"' % turn)
        a.form('M119 24Q116 14 128 4Q140 14 137 24z', 'red' if turn % 50 else 'goldL', 0, 0, 4, 0).end()
    ring = ell(128, 98, 74)
    h.on('hairBack' if h.front else 'hairFront').tube(ring, 10, 'gold', 4)
    return h.parts


def baize(colour=SNOW, view='front'):
    """白泽仙子: hair like clouds, curled horns and soft ears."""
    h = Hair(colour, view)
    h.lock('hairBack', 'M86 96q-30 8-24 32q-22 10-12 32q-18 16-4 34q8 18 28 14q12 18 32 8q20 16 40 2q22 10 34-8'
                       'q22 2 26-16'
           'q12-18-4-34q10-22-12-32q6-24-20-32z', 7)
    h.ears('M80 104Q56 94 38 108Q44 126 78 122z', 'M76 107Q60 102 49 110Q58 119 76 116z')
    h.lock('hairFront', 'M84 80q-14-14 2-24q0-16 18-14q8-16 24-8q16-8 24 8q18-2 18 14q16 10 2 24z', 4, 3)
    h.cap('curtain', 'flow')
    h.pair('M100 64Q78 72 60 60Q42 40 56 20Q74 8 88 24Q92 40 78 44Q68 40 73 31Q62 34 69 47Q82 56 102 44z', 'gold', 4, 3,
           lw=5)
    return h.tassel(178, 92, 'blue', 'white', 28).parts


def lotus_poet(colour='#34504C', view='front'):
    """青莲剑客: a knot in a lotus crown, and a ribbon in the wind."""
    h = Hair(colour, view)
    h.on('hairBack').g('' if h.front else MIRROR)
    h.lock('hairBack', 'M98 110Q96 160 108 184Q136 204 176 196Q160 180 160 150L162 110z', 6).on('hairBack').end()
    h.on('hairTail').g('' if h.front else MIRROR)
    for ribbon in ('M140 52Q178 30 200 50Q216 64 240 50', 'M140 54Q172 46 190 70Q200 86 222 84'):
        h.on('hairTail').tube(ribbon, 8, 'jadeL', 4.5, 'k2s')
    h.on('hairTail').end()
    h.bun(128, 34, 17).cap('peak', 'flow')
    a = h.on('hairFront').g('transform="translate(128 50) scale(.85)"')
    for petal in ('M0 10Q-24 6 -24 -12Q-8 -12 0 10z', 'M0 10Q24 6 24 -12Q8 -12 0 10z',
                  'M0 12Q-14 -6 0 -22Q14 -6 0 12z'):
        a.form(petal, 'white', 2, 0, 4, 0, inside=area('M-30 -6L0 -14L30 -6V-30H-30z', 'jadeL'))
    a.end()
    return h.parts


def sun_master(colour='#D9532F', view='front'):
    """烈阳子: hair blazing upwards behind a sun of gold."""
    h = Hair(colour, view)
    h.lock('hairBack', 'M84 100L56 116L72 126L52 150L76 152L70 172L96 162L128 174L160 162L186 172L180 152L204 150'
                       'L184 126'
           'L200 116L172 100z', 5)
    h.lock('hairFront', FLAME, 5, inside=area(SMALL_FLAME, 'redL')).cap('spiky')
    if h.front:
        rays = ''.join(path('M%L%L%z', *((124 + r * math.cos(t), 74 + r * math.sin(t)) for r, t in (
            (13, angle - .34), (24, angle), (13, angle + .34)))) for angle in (n * math.pi / 4 for n in range(8)))
        band = 'M76 96Q100 76 124 74Q150 76 178 96'
        h.on('hairFront').cord(band, 11, 5, 'gold').form(rays, 'gold', 0, 0, 3.5, 0)
        h.on('hairFront').form(ell(124, 74, 13), 'goldL', 3, 0, 4, 0)
    return h.parts


def beard(a, colour, length=52, w=30, moustache=20):
    """Paints a full beard with a moustache around the mouth at (120, 146)."""
    y, m = 150 + length, moustache
    strands = brush(108, 160, 106, y - 30, 112, y - 12, 2.5) + brush(134, 160, 136, y - 30, 128, y - 12, 2.5)
    a.form(path('M86 138Q100 150 120 149Q142 150 160 136Q166 164 %L%L120 %L%L%Q78 166 86 138z', (120 + w, y - 18),
                (120 + w * .4, y - 10), y + 8, (120 - w * .4, y - 10), (120 - w, y - 18)),
           colour, 5, heavy=0, cls='k4', inside=area(strands, 'shade', .25))
    moustache = path('M120 142Q110 138 102 144Q98 152 %Q% %Q112 158 120 149Q128 158 %Q% %Q142 152 138 144'
                     'Q130 138 120 142z', (112 - m, 150), (116 - m, 164), (128 - m, 160), (112 + m, 160),
                     (124 + m, 164), (128 + m, 150))
    return a.form(moustache, colour, 2, heavy=0, lw=4, cls='k4')


def turtle_elder(colour='#DCE6EA', view='front'):
    """玄冥老人: a cap of tortoiseshell with a snake for a pin, white hair and a great beard."""
    h = Hair(colour, view).long(214, 44)
    if h.front:
        beard(h.on('hairFront'), colour, 66, 34, 24)
    h.cheeks(164, 10).cap('slick', 'flow')
    plates = stroke('M128 34L112 46V62M128 34L144 46V62M112 46L88 42M144 46L168 42M128 34V14M82 70L112 62L128 70L144 62'
                    'L174 70', 4, 'slateD')
    a = h.on('hairFront')
    a.form('M74 86Q74 28 128 20Q182 28 182 86Q128 %s 74 86z' % (56 if h.front else 104), 'slate', 6, 4, 5.5, 0,
           inside=plates)
    a.g('' if h.front else MIRROR).tube('M86 30Q104 8 124 18Q144 30 160 16Q170 6 182 14', 7, 'jade', 4.5)
    a.form(ell(184, 15, 9, 7), 'jade', 2, 0, 4, 0).flat(ell(186, 13, 2), 'ink').end()
    return h.parts


def village_chief(colour='#CFC6B6', view='front'):
    """村长: thin grey hair, a small knot with a twig for a pin."""
    h = Hair(colour, view).nape().bun(128, 42, 14).pin(104, 50, 154, 34, 'woodL')
    if not h.front:
        return h.cap('slick', 'up').parts
    return h.lock('hairFront', SKULL + 'Q178 116 166 96Q156 70 128 66Q104 68 94 94Q84 116 80 140z', 4).parts


SKINS = {
    'gg_1_1_toufa_1': topknot,
    'gg_1_1_toufa_2': high_tail,
    'gg_1_1_toufa_3': short,
    'gg_1_1_toufa_4': scholar,
    'gg_1_1_toufa_5': hero,
    'gg_1_1_toufa_6': slanted_knot,
    'gg_1_1_toufa_7': straw_hat,
    'gg_1_1_toufa_8': mane,
    'gg_1_1_toufa_9': hunter,
    'gg_1_1_toufa_10': curls,
    'gg_1_1_toufa_11': kerchief,
    'gg_1_1_toufa_12': senior,
    'mm_1_1_toufa_1': two_rings,
    'mm_1_1_toufa_2': twin_tails,
    'mm_1_1_toufa_3': buns,
    'mm_1_1_toufa_4': heroine,
    'mm_1_1_toufa_5': bob,
    'mm_1_1_toufa_6': lady,
    'mm_1_1_toufa_7': braid,
    'mm_1_1_toufa_8': cloud_bun,
    'mm_1_1_toufa_9': loops,
    'mm_1_1_toufa_10': waves,
    'mm_1_1_toufa_11': bubbles,
    'mm_1_1_toufa_12': tomboy,

    'gg_1_2_toufa_1': fox_mask,
    'gg_1_2_toufa_2': plume,
    'gg_1_2_toufa_3': lotus_hat,
    'gg_1_2_toufa_4': moon_pin,
    'gg_1_3_toufa_1': wolf,
    'gg_1_3_toufa_2': pheasant,
    'gg_1_3_toufa_3': ink_brush,
    'gg_1_4_toufa_1': dragon,
    'gg_1_4_toufa_2': phoenix_fire,
    'mm_1_2_toufa_1': wreath,
    'mm_1_2_toufa_2': bunny,
    'mm_1_2_toufa_3': lotus,
    'mm_1_2_toufa_4': golden_fan,
    'mm_1_3_toufa_1': fox,
    'mm_1_3_toufa_2': wings,
    'mm_1_3_toufa_3': snow,
    'mm_1_4_toufa_1': phoenix_crown,
    'mm_1_4_toufa_2': moon_palace,

    'gg_1_1_xifa_1': groom,
    'mm_1_1_xifa_1': bride,

    '素女_1_1_toufa_1': music_goddess,
    '金蝉子_1_1_toufa_1': monk,
    '白泽仙子_1_1_toufa_1': baize,
    '青莲剑客_1_1_toufa_1': lotus_poet,
    '烈阳子_1_1_toufa_1': sun_master,
    '玄冥老人_1_1_toufa_1': turtle_elder,
    'touf_1': village_chief,
}
