"""The large pictures: draws, shop, seasons, events, towers, privacy policy, story, application icon."""
import math
import random
from functools import partial

from kit import ornament
from kit.ink import *
from land import props
from paintings import keyart, portraits
from paintings.scene import (BEASTS, BOY, HOUSES, ITEMS, NATURE, SIT, Scene, afloat, crane, heap, pillar, scene,
                             secret_realm, wear)
from people import held

FOLDER = 'screens'


# --- shop pages, seasons, boards: banners of 1000 x 340 pixels ---------------------------------------------------

BANNER = 1000, 340


def banner(paint, w=BANNER[0], h=BANNER[1]):
    """A framed picture that paint(a) fills."""
    return scene(paint, w, h, 'card')


def shop_exchange(a):
    """Sect coins, blossom coins and jade discs on the scales."""
    a.sky('#5E8FA0', (170, '#79A8AE'))
    a.stand(wear('gg 4 3 1 3', '得意', armR=-70, foreR=-20), 190, 380, 1.3)
    a.form('M-20 288H1020V400H-20z', 'woodL', 0, 0, 7).flat('M-20 318H1020V400H-20z', 'wood')
    a.tube('M640 300V66', 16, 'goldD', 7).tube('M430 110Q640 50 850 100', 13, 'gold', 7)
    a.form(ell(640, 56, 18), 'red', 3, 3, 6)
    for x, y, names in ((430, 112, ('师门币', '华服币')), (850, 102, ('仙门积分', '师门币'))):
        a.line(path('M%L%M%L%', (x, y), (x - 84, y + 116), (x, y), (x + 84, y + 116)), 5)
        for i, name in enumerate(names):
            heap(a, name, (x - 36 + i * 70, y + 78, .78, 0))
        a.form(path('M% %h200q-14 50 -100 50t-100 -50z', x - 100, y + 114), 'gold', 7, 4, 7)
    a.form('M560 306q80 -40 160 0z', 'goldD', 5, 3, 7)


def season_pass(a):
    """From rock to rock up to the light of the gathering array, and on every rock a reward."""
    a.sky('#27426B', (170, '#3D6285'), (320, '#7096A0')).halo(870, 130, 210, c='jadeL', op=.2)
    a.halo(870, 130, 150, c='jadeL', op=.35)
    a.peaks(480, '#35597A', (90, 0, 1), (400, 2, 1)).sun(170, 90, 40)
    rock = pillar(5, 210, 500, '#7C9AA6')
    a.put(rock, 880, 196, 1.15).put(HOUSES['聚灵阵'], 880, 184, .62)
    for x, y, name in ((715, 246, '高级招募令'), (570, 292, '礼盒'), (425, 334, '功法抽取券')):
        a.put(rock, x, y, .62).put(afloat(ITEMS[name], .8), x, y - 62, .78)
    a.put(rock, 245, 372, .8)
    runner = wear(BOY, '大笑', torso=-6, legL=40, shinL=-20, legR=-30, shinR=-40, armL=104, foreL=20, armR=-50, foreR=-30)
    a.stand(runner, 250, 372, 1, True)
    a.mist((60, 430, 2, .6), (940, 430, 2, .7, 1), (560, 450, 2, .8), op=1)
    return a.sparks((60, 60, 14), (320, 60, 18), (470, 120, 12), (620, 60, 16), (760, 60, 12), c='goldL')


def login_new(a):
    """The old pigeon welcomes the new head of the sect."""
    a.sky('#8FC7C0', (170, '#B9DCC8')).rays(290, 230, 900, 16, 'white', .3)
    a.peaks(400, '#8DB9AC', (960, 0, .9), (640, 2, 1))
    a.band(330, 'grass', wave=5).put(NATURE['桃树_大'], 920, 350, .95).put(NATURE['桃树'], 560, 345, .8)
    a.put(portraits.pigeon, 250, 400, .95)
    a.stand(wear(BOY, '开口', armL=84, foreL=40, armR=-16), 740, 370, 1.15)
    r = random.Random(8)
    a.flat(''.join(ell(r.uniform(380, 960), r.uniform(30, 300), 7, 4.5) for _ in range(26)), 'pink')


# --- the boss event ----------------------------------------------------------------------------------------------

def firework(a, x, y, r, c, n=14):
    """A bursting rocket."""
    d = ''
    for i in range(n):
        t = 2 * math.pi * i / n
        near, middle, far = ((x + k * r * math.cos(t), y + k * r * math.sin(t)) for k in (.3, .7, 1))
        t += math.pi / n
        d += brush(*near, *middle, far[0], far[1] + .06 * r, .07 * r)
        d += ell(x + 1.12 * r * math.cos(t), y + 1.12 * r * math.sin(t), .035 * r)
    return a.flat(d, c)


# --- the three pages of the activity carousel, 640 x 300 ---------------------------------------------------------

def page_beast(a):
    a.sky('#3A2452', (150, '#7A3252')).flat(ell(400, 140, 150), '#8A4468')
    a.put(afloat(BEASTS['年兽'], .8), 400, 144, .57)
    firework(a, 110, 90, 76, 'goldL', 12)
    firework(a, 590, 60, 60, 'jadeL', 10)
    a.flat('M-10 268Q320 250 660 268V310H-10z', '#6B2B33')
    a.stand(wear('gg 2 2', held.spear, view='back', armR=-20, spear=14, head=-5), 130, 290, .62)


# --- the choice of a world ------------------------------------------------------------------------------------------

def dawn_ranges():
    """Ranges over a sea of clouds, behind the choice of a world."""
    a = Scene(960, 1600).sky('#6FAAB8', (330, '#B9D9D0'), (700, '#F8E6BE'), (1600, '#DCE8DE')).sun(760, 300, 64)
    for y, colour, k, shift in (640, '#A9C6C2', 1, 0), (1060, '#84AEAA', 1.2, 130), (1560, '#52837F', 1.3, -60):
        a.peaks(y, colour, (40 + shift, 1, k), (480 + shift, 2, k * .8), (900 + shift, 0, k, 1))
        for x in 80, 480, 880:
            a.halo(x, y + 20, 420, 130, c='white', op=.95)
    return a.put(crane, 190, 210, .5).put(crane, 100, 270, .36)


# --- the five towers, 360 x 620 ----------------------------------------------------------------------------------

TOWERS = {                                         # sky, its lower half, the ground, light
    '金': ('#C98E3A', '#E8BE62', '#B07F3C', 'goldL'),
    '木': ('#5E9E74', '#A5CB8C', '#6B9A5C', '#E9F3B8'),
    '水': ('#3F7EA8', '#86BFD2', '#4F93B0', 'waterL'),
    '火': ('#8F2F2B', '#DB6A42', '#6E2A2A', '#FFD08A'),
    '土': ('#8E6A48', '#CFA670', '#8A6844', '#F3DCA8'),
}


def tower(root):
    sky, low, floor, light = TOWERS[root]
    a = Scene(360, 620, 'card').sky(sky, (240, low))
    a.rays(180, 250, 600, 14, light, .35).flat(ell(180, 250, 170), light, .5)
    a.peaks(560, mix(low, .3, sky), (30, 1, .8), (330, 1, .9, 1)).flat('M-10 500Q180 460 370 500V630H-10z', floor)
    a.put(props.TOWER[root], 180, 512, .76)
    tower_things(a, root)
    return a


def tower_things(a, root):
    """What grows, flows or burns at the foot of a tower."""
    if root == '金':
        a.put(props.stuck_sword, 60, 590, .75).put(props.stuck_sword, 306, 596, .6, True)
    elif root == '木':
        a.put(NATURE['竹丛'], 52, 600, .8).put(NATURE['竹丛_小'], 312, 600, .9).put(NATURE['灌木_花'], 246, 598, .7)
    elif root == '水':
        a.flat('M-10 512Q180 530 370 512V630H-10z', '#3D7C9E')
        for x, y in ((-20, 530), (-40, 560), (-60, 590)):
            a.line(path('M% %q20 -26 40 0', x, y) + 't40 0' * 10, 9, 'waterL', .8)
    elif root == '火':
        for x, k in ((52, 1), (312, .9)):
            a.put(props.brazier, x, 600, k)
        a.brush((110, 600, 180, 570, 250, 604, 12), (20, 560, 80, 548, 130, 556, 8), c='gold')
    else:
        a.put(NATURE['岩石_2'], 50, 596, .8).put(NATURE['岩石_1'], 306, 600, .8).put(NATURE['岩石_4'], 250, 606, .5)


# --- the modes ---------------------------------------------------------------------------------------------------


def island(a):
    """蓬莱 over the sea of clouds; the ship arrives."""
    a.sky('#7DB8CC', (150, '#A6D0D2'), (290, '#F1E1BE')).sun(700, 190, 120).mist((120, 70, 1, .8), (920, 60, 1, .7, 1))
    a.put(HOUSES['蓬莱仙岛'], 690, 268, .5).put(HOUSES['蓬莱仙舟'], 200, 360, .56, True)
    a.mist((120, 400, 2, .7), (520, 420, 2, .7, 1), (930, 400, 2, .8), op=1)


def fund_sect(a):
    """The sect's fund: a tree that bears spirit stones."""
    a.sky('#8CC4A0', (160, '#BBDDB0')).sun(690, 130, 110).peaks(340, '#93C0A0', (140, 2, .9), (960, 0, .6))
    a.band(290, 'grassD', wave=5)
    a.put(HOUSES['灵树'], 690, 300, .8)
    heap(a, '灵石', (560, 292, .66, -8), (800, 296, .7, 10), (860, 270, .5, 0), (500, 310, .5, 8))
    a.stand(wear('mm 7 11 7 1', '开口', held.basket, armR=-84, foreR=-44), 320, 334, 1.08)


def fund_realm(a):
    """The fund of cultivation: a master in the rising light of the pills."""
    a.sky('#6B5793', (160, '#8F76B0')).rays(680, 190, 800, 18, 'goldL', .25).halo(680, 170, 150, c='#F3E3F0', op=.6)
    a.stand(wear('gg 12 8 6 6', **SIT, lap='#E6CB86', shadow=False), 680, 330, 1.2)
    for name, x, y in (('低级修为丹', 400, 250), ('普通修为丹', 500, 130), ('中级修为丹', 840, 120), ('高级修为丹', 910, 236)):
        heap(a, name, (x, y, .85, 0))
    a.mist((480, 350, 2, .6), (880, 350, 2, .6, 1), c='#F1E6F3', curl='#A98BC0', op=1)


# --- the privacy policy ------------------------------------------------------------------------------------------

def phone(a, x, y):
    a.form(round_rect(x - 120, y - 210, 240, 420, 34), 'slateD', 10, 5, 8)
    return a.form(round_rect(x - 98, y - 178, 196, 346, 12), 'white', 0, 0, 5)


def tick(a, x, y, k=1):
    a.form(ell(x, y, 34 * k), 'jade', 5, 3, 6)
    return a.line(path('M% %l% %l% %', x - 15 * k, y, 11 * k, 12 * k, 20 * k, -23 * k), 8 * k, 'white')


def cross(a, x, y, k=1):
    a.form(ell(x, y, 34 * k), 'red', 5, 3, 6)
    return a.line(path('M% %l% %m% %l% %', x - 13 * k, y - 13 * k, 26 * k, 26 * k, 0, -26 * k, -26 * k, 26 * k),
                  8 * k, 'white')


def stays_here():
    """The record of the game stays on the phone; nothing goes to a server."""
    a = Scene(900, 520, 'card', 'paper')
    phone(a, 230, 262)
    a.form('M160 210h50l16 20h74v96h-140z', 'gold', 8, 4, 6).form(ell(230, 274, 20), 'white', 0, 0, 5)
    a.flat(ell(230, 274, 8), 'jadeD')
    tick(a, 330, 420)
    a.line('M400 262H520', 12, 'paper3').line('M500 236L530 262L500 288', 12, 'paper3')
    a.form('M590 330q-56 -6 -50 -60q10 -48 62 -44q20 -60 88 -50q52 10 60 56q62 -4 66 46q0 50 -52 52z', 'waterL', 12,
           6, 7)
    return cross(a, 460, 262, 1.25)


def what_is_kept():
    """What is stored: progress, names, settings; what is not: address, pictures, contacts."""
    a = Scene(900, 520, 'card', 'paper')
    for x, c in ((40, '#DDEBDD'), (470, '#F3DDD0')):
        a.form(round_rect(x, 40, 390, 440, 22), c, 0, 0, 5)
    tick(a, 235, 92)
    cross(a, 665, 92)
    for i, sign in enumerate((partial(buildings_sign, 'jadeD'), brush_sign, beads_sign)):
        a.g('transform="translate(%d %d)"' % (235, 190 + i * 110))
        sign(a)
        a.end()
    for i, sign in enumerate((pin_sign, camera_sign, people_sign)):
        a.g('transform="translate(%d %d)"' % (665, 190 + i * 110))
        sign(a)
        a.end()
    return a


def buildings_sign(c, a):
    a.form('M-66 0Q-30 -8 0 -42Q30 -8 66 0Q60 12 46 12H-46Q-60 12 -66 0z', c, 5, 0, 5)
    a.form('M-40 12H40V40H-40z', 'red', 4, 0, 5)


def brush_sign(a):
    a.form('M-60 -30H60V36H-60z', 'white', 5, 0, 5).line('M-40 -8H6M-40 12H26', 7, 'paper3')
    a.tube('M58 -44L26 4', 8, 'wood', 5).form('M30 -4L18 24L40 6z', 'ink', 0, 0, 4)


def beads_sign(a):
    """Settings: beads on their rods."""
    for y, x in (-28, -22), (0, 24), (28, -4):
        a.tube(path('M-52 %H52', y), 5, 'woodL', 4).form(ell(x, y, 14, 11), 'jade', 3, 2, 4)


def pin_sign(a):
    a.form('M0 44Q-40 0 -34 -20Q-26 -46 0 -46Q26 -46 34 -20Q40 0 0 44z', 'redL', 5, 3, 5)
    a.form(ell(0, -14, 12), 'white', 0, 0, 5)


def camera_sign(a):
    a.form('M-56 -24H-24L-14 -40H14L24 -24H56V36H-56z', 'slateL', 6, 3, 5).form(ell(0, 6, 22), 'white', 0, 0, 5)
    a.flat(ell(0, 6, 10), 'slateD')


def people_sign(a):
    for x, c in ((-28, 'stone'), (28, 'stone'), (0, 'stoneL')):
        a.form(path('M% 40q0 -38 30 -38t30 38z', x - 30), c, 5, 0, 5).form(ell(x, -18, 18), c, 4, 0, 5)


# --- the application icon ----------------------------------------------------------------------------------------

def app_icon():
    """The last disciple with his broom, in the rising sun."""
    a = Scene(512, 512).sky('#2F8A78', (200, '#4FA58B')).flat(ell(256, 236, 226), '#F3C869')
    a.flat(ell(256, 236, 196), '#FBE3A0')
    a.flat('M-10 520V330L70 240L130 330L170 300L230 380H300L350 290L400 340L450 230L530 340V520z', '#2C7567')
    a.g('transform="translate(150 210) rotate(-38)"').tube('M0 -60V420', 20, 'wood', 12)
    twigs = stroke('M-30 -50L-62 -190M-12 -50L-20 -200M10 -50L20 -200M30 -50L62 -190', 8, 'soil')
    a.form('M-34 -40Q-48 -120 -92 -190Q-40 -176 -30 -206Q0 -184 26 -208Q42 -176 92 -190Q48 -120 34 -40z', 'sand', 14,
           0, 12, inside=twigs)
    a.form('M-36 -66H36V-34H-36z', 'red', 0, 0, 11).end()
    hero = wear(BOY, '开口', shadow=False)
    return a.stand(hero, 286, 796, 2.55)


# --- the story: a dark card for the text -------------------------------------------------------------------------

def story_card():
    """Moonlight over the sect: dark and calm behind the words. Shown at 1440 x 2400, so that it covers tablets too."""
    a = Scene(960, 1600).sky('#111A30', (380, '#1B2B48'), (900, '#294560'), (1250, '#4A7080'))
    r = random.Random(5)
    for op in .3, .75:
        a.flat(''.join(ell(r.uniform(10, 950), r.uniform(10, 1000), r.choice((1, 1.4, 2))) for _ in range(60)), 'glow', op)
    a.halo(720, 150, 190, c='#8FB4C8', op=.3).halo(720, 150, 74, c='glow', op=.5)
    a.flat(ell(720, 150, 62), ornament.wash(a, '#FFF8E0', '#F0DCA4'))
    a.halo(650, 196, 120, 10, '#7F9CB4', .6).halo(800, 172, 90, 8, '#7F9CB4', .5).halo(220, 330, 150, 14, '#4A6888', .4)
    a.peaks(1400, '#33546C', (130, 1, 1.05), (830, 0, 1.15, 1), (480, 2, 1)).halo(480, 1400, 460, 60, '#8FB0B8', .4)
    a.peaks(1560, '#1C3248', (250, 0, 1.05), (860, 1, .9, 1), (20, 1, .8))
    a.halo(250, 1176, 50, c='#FFC873', op=.4)
    for n, w in enumerate((36, 29, 22)):               # one light still burns in the pagoda
        y = 1204 - n * 28
        a.flat(path('M% %h%v-20q6 4 % -4q% 0 % -10h%q-4 10 % 10q% 8 % 4z', 250 - w * .55, y, w * 1.1, w * .7, -w * .6, -w * .8,
                    -w * .9, -w * .8, w * .3, w * .7), '#122236')
        a.flat(path('M246 %h8v-11h-8z', y - 5), '#FFD98A')
    a.line('M250 1116v-18', 3, '#122236').halo(200, 1520, 300, 50, '#7FA0AE', .4).halo(780, 1560, 320, 56, '#7FA0AE', .45)
    return a.peaks(1700, '#101E30', (560, 2, 1.1), (60, 2, .9, 1))


PICTURES = {
    **{'招募_' + name: painting for name, painting in keyart.POOLS.items()},
    **{'招募_%s_横幅' % name: banner(faces, 640, 220) for name, faces in keyart.BANNERS.items()},

    '云山': dawn_ranges,
    '捏脸_底': keyart.terrace,
    '弟子_底': keyart.homeland,

    '商店_兑换': banner(shop_exchange),
    '通行证_赛季': banner(season_pass, 1000, 440),
    '登录_迎新': banner(login_new, 1000, 400),
    '赠礼_金蝉子': keyart.cicada_gift,

    '轮播_招募': banner(keyart.PAGE_DRAW, 640, 300),
    '轮播_金蝉子': banner(keyart.PAGE_GIFT, 640, 300),
    '轮播_年兽大作战': banner(page_beast, 640, 300),

    **{'塔_' + root: partial(tower, root) for root in TOWERS},
    '秘境': banner(secret_realm, 1000, 400),
    '蓬莱': banner(island, 1000, 400),
    '基金_宗门': banner(fund_sect),
    '基金_境界': banner(fund_realm),

    '隐私_1': stays_here,
    '隐私_2': what_is_kept,
    '图标': app_icon,
    '故事_底': story_card,
}
