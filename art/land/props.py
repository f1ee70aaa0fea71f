"""The props of the battle grounds, which places.py lists and other pictures borrow."""
import math
from functools import partial

from kit.ink import *
from land import decorations


def pagoda(wall, roof, floors=4):
    """A tower on 3 x 3 cells."""
    a = Iso(3, 3, 130 + floors * 104)
    a.cast_shadow(.3, 2.7, .3, 2.7).box(.3, 2.7, .3, 2.7, 0, 20, 'stone', 'stoneL')
    z = 20
    for n in range(floors):
        s = .55 + n * .13
        a.box(s, 3 - s, s, 3 - s, z, z + 84, wall)
        width = (3 - 2 * s) * 64
        for side, at in ((a.on_left, (s, 3 - s, z)), (a.on_right, (3 - s, 3 - s, z))):
            side(*at)
            for k in (0, 1):
                a.flat(path('M% 0h9v-84h-9z', k * (width - 9)), roof['dark'])
            a.form(path('M% -12v-36q%-18 % 0v36z', width / 2 - 17, 17, 34), 'goldL' if n else 'woodD', 0, 0, 3.5,
                   0).end()
        a.eave_shade(s, 3 - s, s, 3 - s, z + 84, 18)
        top = n == floors - 1
        e = s - .42
        a.roof(e, 3 - e, e, 3 - e, z + 78, z + (170 if top else 128), hip=None if top else .62, lift=18,
               rows=7 - n // 2, **roof)
        z += 98
    x, y = a.P(1.5, 1.5, z + 82)
    a.form(path('M% %q-10-10 0-18q4-6 6-24q2 18 6 24q10 8 0 18z', x - 6, y + 4), 'gold', 4, 3)
    return a


ROOF = {
    '金': dict(fill='#D9A945', dark='goldD', light='goldL', ridge='goldD'),
    '木': dict(fill='jade', dark='jadeD', light='#A9CF8A', ridge='jadeD'),
    '水': dict(fill='#5B8DB5', dark='#3D6488', light='waterL', ridge='#3D6488'),
    '火': dict(fill='#C9523C', dark='redD', light='gold', ridge='redD'),
    '土': dict(fill='#B08457', dark='soilD', light='sand', ridge='soilD'),
}
WALL = {'金': 'white', '木': 'sand', '水': 'paper', '火': '#7A4038', '土': 'paper2'}
TOWER = {root: partial(pagoda, WALL[root], ROOF[root]) for root in ROOF}


def banner(c='red', symbol='M-9 0h18M0-10v20'):
    """A tall flag on a pole."""
    a = sized(96, 250, (30, 236)).shadow(36, 236, 22, 7)
    a.tube('M30 236V20', 8, 'woodD')
    a.form('M36 34q26-8 50 2q-6 46 0 96l-25 18-25-16z', c, 6, 3).line('M26 34L88 34', 6, 'wood')
    a.form(ell(30, 16, 7), 'gold', 0, 2, 3.5, 0)
    return a.g('transform="translate(61 84)"').line(ell(0, 0, 17), 3.5, 'white').line(symbol, 5, 'white').end()


def brazier(flame='red'):
    """An iron bowl with a fire."""
    a = sized(104, 170, (52, 150)).shadow(58, 152, 34, 10)
    a.tube('M52 108L30 152M52 108L74 152M52 104V156', 6, 'slateD')
    a.form('M18 86q4 30 34 30t34-30z', 'slate', 6, 3).form(ell(52, 86, 34, 10), 'slateD', 0, 0, 3.5, 0)
    a.form('M28 86q-10-24 8-38q0 10 8 12q-4-28 14-46q0 22 14 30q4-6 4-12q14 24 0 54q-24 10-48 0z', flame, 5, 0, 3.5)
    return a.flat('M40 86q-6-16 8-28q2 10 8 12q2-8 0-14q16 14 8 30q-12 6-24 0z', 'goldL')


def dummy():
    """A straw figure to train on, without a face."""
    a = sized(116, 156, (58, 138)).shadow(64, 140, 32, 10)
    a.tube('M58 138V96', 10, 'wood').tube('M14 66H102', 8, 'woodL')
    a.form('M38 46q20-8 40 0q6 28-2 56q-18 8-36 0q-8-28-2-56z', '#E0C583', 7,
           3).line('M36 62q22 8 44 0M38 86q20 8 40 0', 4, 'soil')
    a.form(ell(58, 28, 18), '#E0C583', 5, 3).line('M42 36q16 8 32 0', 4, 'red')
    return a.form(ell(58, 74, 9, 9), 'white', 0, 0, 3, 0).flat(ell(58, 74, 4), 'red')


def weapon_rack():
    a = sized(190, 150, (95, 128)).shadow(102, 130, 78, 13)
    for n, (x, c) in enumerate(((44, 'red'), (74, 'slateL'), (104, 'red'), (134, 'slateL'))):
        a.tube(path('M% 124V%', x, 44), 5, 'woodL', 3)
        a.form(path('M% 44q-7-14 0-32q7 18 0 32z', x) if n % 2 == 0 else path('M% 46q-4-24 6-34q12 14 0 34z', x - 2),
               'stoneL', 2, 1, 3)
        a.brush((x - 5, 48, x - 9, 56, x - 5, 64, 5), c=c)
    a.tube('M18 126V52M172 126V52', 9, 'wood').tube('M12 66H178M12 104H178', 7, 'wood')
    return a


def drum():
    """A great drum on its stand."""
    a = sized(170, 176, (85, 154)).shadow(92, 156, 62, 14)
    a.tube('M40 154L58 60M130 154L112 60M48 130H122', 9, 'woodD')
    a.form(ell(93, 72, 52, 54), 'redD', 0, 0).form(ell(82, 72, 52, 54), 'red', 6, 4).form(ell(78, 72, 42, 46), 'paper',
            6, 0, 3.5, 0)
    for n in range(10):
        t = n * math.pi / 5
        a.flat(ell(80 + 47 * math.cos(t), 72 + 50 * math.sin(t), 3), 'gold')
    return a.line('M62 72q8-20 24-10t8 24q-10 12-22 4t0-20', 5, 'red')


def stuck_sword(c='stoneL', hilt='gold'):
    """A giant sword in the ground."""
    a = sized(90, 260, (46, 236)).shadow(54, 238, 32, 10)
    a.form('M30 236L32 78h28l2 158q-16 10-32 0z', c, 10, 5).line('M46 84V232', 3, 'stoneD')
    a.form('M12 70q34-10 68 0q4 8-2 14q-32-8-64 0q-6-6-2-14z', hilt, 5, 3).tube('M46 66V26', 10, 'redD')
    a.form(ell(46, 18, 10), hilt, 3, 2, 3.5)
    return a.form('M14 242q2-14 18-12q14-8 26 2q16-2 18 10q-30 10-62 0z', 'stone', 4, 2)


def crystal(c='jade', light='jadeL'):
    a = sized(130, 156, (64, 134)).shadow(70, 136, 44, 13)
    for d, l in (('M24 130L14 84l16-24 18 22v50z', 'M14 84l16-24 2 70h-8z'),
                 ('M76 134l6-60 20-14 14 26-10 46z', 'M82 74l20-14-6 72-20 2z'),
                 ('M40 138L36 44 58 12l24 30-2 96q-20 8-40 0z', 'M36 44L58 12l0 128-18-2z')):
        a.form(d, c, 6, 0, inside=area(l, light, .8))
    return a


def lamp_string(m, x0, y0, x1, y1, n, sag=90, k=1.1):
    """A rope of red lanterns between two points; gives their places."""
    places = []
    for i in range(1, n + 1):
        t = i / (n + 1)
        places.append((x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + sag * 4 * t * (1 - t)))
    m.line(path('M%Q% %', (x0, y0), ((x0 + x1) / 2, (y0 + y1) / 2 + sag * 2), (x1, y1)), 5)
    for x, y in places:
        m.flat(ell(x, y + 34 * k, 74 * k), 'goldL', .12).flat(ell(x, y + 34 * k, 46 * k), 'goldL', .22)
        decorations.hanging(m, x, y, k)
    return places


FLAGS = [partial(banner, c, s) for c, s in (
    ('red', 'M-9 4L0-10L9 4z'), ('jade', 'M-10 0h20M0-10v20'), ('blue', 'M-9-5q9 8 18 0M-9 6q9 8 18 0'),
    ('violet', 'M0-10L9 8H-9z'), ('goldD', 'M-8-8h16v16h-16z'))]


def pillar():
    """A broken column with a green flame on it."""
    a = sized(90, 200, (45, 178)).shadow(52, 180, 34, 11)
    a.form('M14 180v-16h62v16q-30 12-62 0z', 'stone', 5, 2).form('M24 166V74l42-6v98q-20 8-42 0z', 'stoneL', 9, 3)
    a.line('M36 84v78M52 80v82', 3, 'stone').form('M16 74q30-12 58-6v-14h-58z', 'stone', 4, 2)
    return a.form('M32 54q-8-20 6-32q2 8 6 8q0-14 8-20q14 22 6 44q-12 6-26 0z', 'jade', 4, 0,
                  3.5).flat('M40 52q-2-12 6-18q8 8 4 18z', 'jadeL')


def dragon_bones():
    """The ribs of something large, half in the ground."""
    a = sized(430, 250, (210, 214)).shadow(222, 216, 190, 24)
    a.form('M20 206q60-34 190-30q130-4 196 32q-190 20-386-2z', 'stoneL', 7, 3)
    for x, h in ((60, 110), (126, 150), (196, 168), (266, 150), (332, 106)):
        a.form(path('M% 204Q% % % %Q% % % %Q% % % %Q% % % 206z', x, x - 34, 204 - h * .6, x + 4, 204 - h, x + 26,
                    204 - h * 1.2, x + 62, 204 - h * 1.06, x + 32, 204 - h, x + 22, 204 - h * .7, x + 6, 204 - h * .4,
                    x + 24), '#F0E6CF', 6, 3)
    return a


def dragon_skull():
    """Its head, two fires long out; a nest where the brain was."""
    a = sized(260, 210, (130, 178)).shadow(140, 180, 106, 18)
    a.form('M168 70Q196 20 246 30Q214 44 210 84zM120 62Q118 14 162 2Q146 30 156 66z', 'paper3', 6, 3)
    a.form('M22 138Q34 96 92 84Q122 50 176 62Q224 78 222 128Q222 166 188 176L176 160L160 180L142 164L122 182L104 166'
           'L84 182L66 166L44 176Q16 168 22 138z', '#F0E6CF', 10, 5)
    a.form(ell(156, 114, 22, 20), 'soilD', 0, 0, 4, 0).flat(ell(160, 118, 12, 10), 'ink', .5)
    return a.flat(ell(46, 132, 7, 5) + ell(66, 124, 7, 5), 'soilD').line('M196 76l-12 16 10 12-8 14', 3.5, 'stoneD')


GHOST_FIRE = partial(brazier, 'jade')


def boat():
    """An empty boat with a lamp."""
    a = sized(200, 150, (100, 120)).flat(ell(106, 124, 84, 16), '#3F5E76', .6)
    a.tube('M150 104V34q-4-14-20-10', 6, 'woodD').line('M130 24v12', 3).form(ell(130, 50, 12, 14), 'jadeL', 3, 2, 3.5)
    a.form('M16 88q84 26 168-8q-10 44-44 50h-84q-30-8-40-42z', 'wood', 8, 4).line('M28 104q74 20 142-6', 3.5, 'woodD')
    return a.form('M58 100q-6-40 34-42q40 4 34 40q-34 10-68 2z', 'sand', 6,
                  3).line('M74 100q-4-26 8-40M104 102q6-24-4-42', 3, 'soil')
