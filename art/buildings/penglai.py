"""The island 蓬莱 and its ship."""
from buildings.parts import *
from kit.ink import *


def cloud_bank(b, x, y, s=1):
    """A bank of cloud around the pixel (x, y)."""
    def draw():
        b.form('M-120 16q-18-26 14-34q4-30 40-24q14-34 54-22q34-14 50 16q38-4 40 26q30 8 16 36q-20 16-60 8q-40 14-74 2'
               'q-50 12-80-8z', 'white', 9, 0, 0, 0)
        b.line('M-66-2q-6-24 16-24q18 2 13 18q-6 10-16 4q-3-8 3-10M30 2q16 8 34-4', 4, 'slateL', .75)
    return stamp(b, 'bank', draw, x, y, s)


def crane(b, x, y, s=1, flip=1):
    """A white crane on the wing around the pixel (x, y)."""
    def draw():
        b.line('M12 8l34 6', 3.4)
        b.form('M-50 2l14-4q4-5 9-2q12 6 18 4q8-28 42-38q-4 24-22 36q14 0 22 8q-22 10-38 4q-12-2-20-8l-10-2z', 'white',
                                       3, 0, 3.2)
        b.flat('M18-28q8-7 14-9q-1 12-9 21z', 'ink').flat(ell(-33, -4, 3), 'red')
    return stamp(b, 'crane', draw, x, y, s, flip)


def island():
    """蓬莱仙岛, 7 x 7 cells: an island in the air with peaks, a waterfall, a golden pavilion and a landing stage."""
    b = Iso(7, 7, 330, 4.5)
    cx = b.pivot[0]
    top = 470                                                                           # the middle of the meadow
    for x, y, s in ((cx - 250, top + 90, 1.3), (cx + 262, top + 96, 1.4)):
        cloud_bank(b, x, y, s)
    under = 'M-350 0q8 62 60 84l26 62 44 8 30 62 46-14 34 50 44 26 34-50 52 6 28-70 44-2 30-70q60-26 78-102z'
    b.moved((cx, top))
    strata = ('M-300 70l60 10 30 60-20 4zM-160 86l56 6 20 116-38-60zM-10 96l70 0-20 150-40-60z'
              'M130 86l70-4-50 130-30-50zM250 64l60-20-40 90z')
    moss = 'M-360-40q20 90 190 120t360-10t170-110v60q-40 70-190 92t-350-6t-190-90z'
    b.form(under, '#A98F78', 30, 0, inside=area(strata, 'shade', .2) + area(moss, 'leafD', .55))
    b.form('M-356 0q-10-46 66-70q60-54 180-60q110-30 214 8q120 4 176 56q84 22 74 68q-16 62-130 74q-110 40-226 30'
           'q-150 10-230-36q-116-14-124-70z', 'grass', 16, 8)
    b.flat('M-250-6q40-50 150-60q120-20 220 10q100 10 120 40q-50 60-240 70q-200 0-250-60z', 'grassL', .7)
    b.end()
    crag(b, cx + 96, top - 40, 330, 330, '#8FA5A0')                                     # the peaks
    crag(b, cx + 214, top - 18, 220, 200, '#9DB1A8', -1)
    x, y = cx + 92, top - 148                                                           # the waterfall with its stream
    b.form(path('M% %q10-8 26-2q4 50 8 80q8 40 10 62q-26 12-54 0q6-30 6-60q4-40 4-80z', x - 12, y), '#B9EEDD', 0, 0, 4,
           0)
    b.line(path('M% %q0 60-6 130M% %q4 60 10 128', x, y + 10, x + 8, y + 10), 4, 'white')
    b.form(path('M% %q40-16 74 2q34 20 8 40q-30 24-10 50q20 26 2 44l-52 14q8-40-22-60q-46-44 0-90z', x - 40, top - 8),
           'water', 0, 5, 4, 0)
    b.form(path('M% %l52-14q4 50-4 96q-22 30-44 6q6-50-4-88z', x - 24, top + 128), '#B9EEDD', 0, 0, 4, 0)
    b.line(path('M% %q4 40 0 80M% %q4 40 0 74', x - 10, top + 134, x + 10, top + 130), 4, 'white')
    b.flat(path('M% %q14-14 26-4q16-8 22 6q8 10-6 12q-34 8-52-2q-6-8 10-12z', x - 32, top - 6), 'white')

    b.add('<g transform="translate(%s)">' % xy((cx - 118 - b.P(3, 3)[0], top + 4 - b.P(3, 3)[1])))       # the pavilion
    drum(b, 3, 3, 1.0, 0, 16, 'stoneL', 'white')

    def wall(b, width):
        b.form(rect(width * .22, 10, width * .56, 56), 'goldL', 0, 0, 3.5, 0)
        post(b, 2, 86, 9, 'red')
        post(b, width - 2, 86, 9, 'red')
    tower(b, 3, 3, .7, 16, 100, 'red', wall)
    tower_roof(b, 3, 3, 1.12, 92, 160, tiles=3, lift=16, behind=False, **AMBER)
    tower(b, 3, 3, .42, 134, 176, 'red')
    x, y = tower_roof(b, 3, 3, .78, 168, 240, tiles=2, lift=14, behind=False, **AMBER)
    b.form(ell(x, y - 8, 12), 'jadeL', 4, 3).flat(ell(x - 4, y - 12, 3), 'white').end()

    for x, y, s in ((cx - 262, top - 14, 1.25), (cx - 214, top + 40, 1.05), (cx + 248, top + 30, 1.2)):
        blossom_tree(b, x, y, s)
    x, y = cx - 150, top + 84                                                           # the landing stage
    for dx, dy in ((-84, 44), (-44, 62), (-46, 26), (-6, 44)):
        b.tube(path('M% %v26', x + dx, y + dy), 8, 'wood')
    b.form(path('M% %l-92 46 40 20 92-46z', x, y), 'sand', 0, 0)
    b.form(path('M% %l40 20v9l-40-20z', x - 92, y + 46), 'wood', 0, 0, 4, 0)
    b.form(path('M% %l92-46v9l-92 46z', x - 52, y + 66), mix('wood'), 0, 0, 4, 0)
    b.line(path('M% %l40 20M% %l40 20M% %l40 20', x - 23, y + 12, x - 46, y + 23, x - 69, y + 35), 3, 'wood')
    for x, y in ((cx + 160, top + 62), (cx - 10, top + 78)):
        stamp(b, 'lamp2', lambda: lamp(b, 0, 0), x, y, 1.3)
    crane(b, cx - 190, top - 250, 1.25)
    crane(b, cx - 262, top - 196, .9)
    crane(b, cx + 300, top - 250, 1, -1)
    for x, y, s in ((cx - 196, top + 232, 1.15), (cx + 190, top + 236, 1.25), (cx - 4, top + 286, 1.2)):
        cloud_bank(b, x, y, s)
    return b


def fairy_ship():
    """蓬莱仙舟: a flying ship with a dragon's head and fan sails, bound for the lower left. Pivot: under the keel."""
    a = Art(560, 520, 4.5)
    a.pivot = 280, 452
    a.flat(ell(290, 470, 170, 26), 'shade', .2)
    cloud_bank(a, 300, 440, 1.3)
    a.tube('M300 330V70', 13, 'woodD').tube('M408 320V150', 10, 'woodD')

    def sail(x, y, w, h, c):
        """A fan sail with its battens."""
        d = path('M% %q% % % %q% % % %q% % % %z', x, y, -w * .5, h * .08, -w * .74, h * .3, -w * .3, h * .3, -w * .1,
                 h * .66,
                 w * .4, h * .1, w * .94, -h * .04)
        rays = ''.join(path('M% %L% %', x, y + h * 1.02, x - w * 1.1, y + h * (.1 + .2 * k)) for k in range(5))
        a.form(d, c, 12, 6, inside=stroke(rays, 4, 'gold'))
    sail(304, 78, 176, 240, 'white')
    sail(412, 156, 116, 160, 'red')
    a.form('M302 62l46 10-18 12 18 14-46 2z', 'red', 4, 2)
    hull = ('M96 286q34 30 92 34h220q52-6 78-52q14 30-6 76q-24 62-96 72h-170q-80-8-104-66q-14-36-14-64z')
    a.form(hull, 'wood', 18, 6, inside=area('M60 340h460v14h-460zM60 374h460v10h-460z', 'woodD', .6)
           + area('M60 300q60 32 130 34h220q50-6 80-40v-40h-430z', 'jade'))
    a.line('M100 296q40 34 92 38h214q50-6 78-46', 5, 'gold')
    for x in (214, 262, 310, 358):
        a.form(ell(x, 362, 10), 'goldL', 0, 0, 3.5, 0)
    a.form('M330 318v-44h84v44z', 'redD', 6, 0).form('M346 312v-28h20v28zM378 312v-28h20v28z', 'goldL', 0, 0, 3.5, 0)
    a.form('M312 276q18-8 28-32h64q10 24 30 32q-60 14-122 0z', 'jade', 8, 4).line('M340 246h64', 7, 'gold')
    a.form('M120 196q26-12 40 10q-10 2-12 12q16 6 14 26q-12-2-16 6q10 12 4 28l-40-20z', 'red', 5,
           2)      # the dragon's head
    a.form('M152 324q-54-10-62-54q-2-24 12-46l40 12q-16 18-10 38q6 20 32 28z', 'jade', 9, 4)
    a.line('M98 262q16 4 30-4M104 284q14 0 28-8M118 302q12-2 22-10', 3.5, 'jadeD')
    a.tube('M112 182q10-26 36-34M128 166q14 0 22 8', 6, 'gold', 3.5)
    a.form('M142 220q4-34-28-40q-20-2-30 12q-18 4-38 2q-14 2-14 16q2 12 16 14q-2 14 14 18q24 6 42 2q32-2 38-24z',
           'jade', 8, 5)
    a.line('M48 224q26 6 48-6', 4).form('M58 226l5 9 5-8zM76 224l5 9 5-11z', 'white', 0, 0, 2.6, 0)
    a.flat(ell(42, 205, 3), 'ink').form('M88 198q8-12 20-4q0 12-12 12q-8-2-8-8z', 'white', 0, 0, 3.2, 0)
    a.flat(ell(97, 200, 3.6), 'ink')
    a.brush((82, 192, 96, 180, 112, 190, 5)).tube('M40 218q-22 8-14 34', 4, 'gold', 3.5)
    a.sym('glow', lambda: lantern(a, 0, 0, 13))
    a.use('glow', 470, 262).use('glow', 190, 300)
    a.line('M470 238v-12', 3)
    cloud_bank(a, 170, 462, .95)
    return cloud_bank(a, 410, 470, 1.05)
