"""Attacks to the left. act: under a second, one hit. Ultimate: gathers first, then one great hit. Feet stay where they are put."""


def lunge(a, t0, t1, t2, t3, n=26, x=-14):
    """Weight back, step out to the left, hold, step home."""
    a.foot('L', 0, 0).foot('L', t0, 2).foot('L', (t0 + t1) / 2, n * .6, 9, 12).foot('L', t1, n).foot('L', t2, n)
    a.foot('L', (t2 + t3) / 2, n * .4, 7, -8).foot('L', t3, 0)
    a.foot('R', 0, 0).foot('R', t0 * .6, -12, 4).foot('R', t0, -14).foot('R', t2, -14).foot('R', (t2 + t3) / 2, -6, 4)
    a.foot('R', t3, 0)
    a.k('hip.x', 0, 0, t0, 9, 'i', t1, x, t2, x + 2, t3, 0).k('hip.y', 0, 0, t0, 4, t1, 7, t2, 6, t3, 0)
    a.k('skirt.rot', 0, 0, t0, 5, t1, -7, t1 + .1, -4, t2, -5, t3, 0)
    return a.k('skirt.sx', 0, 1, t0, 1.06, t1, 1.2, t2, 1.16, t3, 1)


def lean(a, t0, t1, t2, t3, away=9, fwd=-13):
    a.k('torso.rot', 0, 0, t0, away, 'i', t1, fwd, t1 + .07, fwd * 1.15, t2, fwd * .85, t3, 0)
    return a.k('head.rot', 0, 0, t0, -away * .7, t1, -fwd * .4, t2, -fwd * .7, t3, 0)


def cry(a, t, d=.25):
    return a.slot('mouth.pic', 0, 'mouth', t - .06, 'mouthWah', t + d, 'mouth')


def sword(new, back):
    a = new('act_jian', .8).slot('propR.pic', 0, 'sword')
    t = (.2, .32, .5, .78)
    cry(lean(lunge(a, *t), *t), .3).arm('R', 0, 168, 244, 128).arm('R', .1, 184, 206, 92)
    a.arm('R', .21, 178, 152, 48, 'i').arm('R', .32, 92, 222, -112, 'o').arm('R', .42, 98, 234, -134)
    a.arm('R', .54, 104, 236, -140).arm('R', .8, 168, 244, -232)
    a.arm('L', 0).arm('L', .2, 62, 196).arm('L', .34, 92, 190).arm('L', .52, 88, 196).arm('L', .8)
    a.flash('slash', .27, .2, -10, -4, -8).ev(.32)


def spear(new, back):
    a = new('act_qiang', .84).slot('propR.pic', 0, 'spear').front()
    t = (.22, .32, .5, .8)
    cry(lean(lunge(a, *t, n=28, x=-18), *t, 8, -10), .3)
    for q, x, y, r, e in ((0, 172, 226, 12, 's'), (.13, 172, 212, -62, 's'), (.23, 174, 212, -88, 'i'),
                          (.32, 96, 212, -92, 'o'), (.4, 90, 212, -92, 's'), (.52, 100, 214, -88, 's'),
                          (.84, 172, 226, 12, 's')):
        a.arm('R', q, x, y, r, e)
        if r < -60:
            a.arm('L', q, x - 44, y - 2, None, e)
        else:
            a.arm('L', q)
    a.flash('thrust', .29, .2, -84, 34, -8).ev(.32)


def bow(new, back):
    a = new('act_gong', .9).slot('propL.pic', 0, 'bow', .2, 'bowDrawn', .5, 'bow')
    a.k('propL.sx', 0, 1, 'h', .2, .5, .42, 1).slot('propL.over', 0, 'sash')
    a.foot('L', 0, 0).foot('L', .1, 8, 6).foot('L', .2, 14).foot('L', .68, 14).foot('L', .78, 6, 5).foot('L', .88, 0)
    a.foot('R', 0, 0).foot('R', .14, -12).foot('R', .7, -12).foot('R', .88, 0)
    a.arm('L', 0, 74, 226, 0).arm('L', .2, 44, 196, 0).arm('L', .48, 42, 194, 0, 'h').arm('L', .5, 42, 194, 0)
    a.arm('L', .56, 46, 190, -8).arm('L', .7, 44, 198, 0).arm('L', .9, 74, 226, 0)
    a.arm('R', 0).arm('R', .2, 84, 200).arm('R', .42, 119, 194).arm('R', .5, 119, 194, None, 'o')
    a.arm('R', .58, 168, 184).arm('R', .7, 170, 196).arm('R', .9)
    a.k('torso.rot', 0, 0, .2, -4, .46, 6, .5, 6, 'o', .56, -3, .7, 0)
    a.k('head.rot', 0, 0, .2, 2, .46, -5, .56, 3, .88, 0).k('hip.x', 0, 0, .46, 5, .56, 1, .88, 0)
    a.k('hip.y', 0, 0, .3, 4, .7, 3, .88, 0)
    a.slot('eyes.pic', 0, 'eyes').flash('thrust', .5, .2, -110, -16, 0).ev(.5)


def fist(new, back):
    a = new('act_quan', .7)
    t = (.17, .27, .42, .68)
    cry(lean(lunge(a, *t, n=26, x=-18), *t, 10, -14), .25).arm('L', 0).arm('L', .17, 122, 206, e='i')
    a.arm('L', .27, 38, 204, e='o').arm('L', .34, 41, 205).arm('L', .45, 46, 208).arm('L', .7).arm('R', 0)
    a.arm('R', .16, 92, 202, e='i').arm('R', .27, 180, 216).arm('R', .45, 178, 220).arm('R', .7)
    a.flash('punch', .26, .17, -62, 6, 0, .5).ev(.27)


def spell(new, back):
    """The talisman goes up, sweeps, and is let go."""
    a = new('act_shu', .84).slot('propR.pic', 0, 'talisman', .38, None)
    t = (.26, .38, .56, .82)
    cry(lean(lunge(a, *t, n=15, x=-8), *t, 7, -8), .36).arm('R', 0, 138, 208, 0).arm('R', .16, 140, 176, 0)
    a.arm('R', .27, 152, 164, 14, 'i').arm('R', .38, 84, 200, -50, 'o').arm('R', .46, 88, 200, -50)
    a.arm('R', .58, 92, 206, -40).arm('R', .84, 138, 208, 0)
    a.arm('L', 0).arm('L', .26, 96, 204).arm('L', .38, 44, 212).arm('L', .56, 48, 214).arm('L', .84)
    a.flash('orb', .36, .26, -72, 4, 0, .5).ev(.38)


def ultimate(new, weapon, length, hit, air):
    """Rise, gather in a ring of light, one great hit, settle. Gives the animation and the four times of its lunge."""
    a = new('Ultimate_' + weapon, length)
    gathered = hit - .22
    a.slot('fxBack.pic', .12, 'ring', hit, None).slot('fxBack.a', .12, 0, .35, 1, hit - .1, .9, hit, 0)
    a.k('all.y', 0, 0, .14, 3, .5, -air, gathered, -air * 1.08, 'i', hit, 0)
    a.k('all.sy', 0, 1, .14, .95, .36, 1.05, .56, 1, gathered, 1.02, hit, .92, hit + .12, 1.03, hit + .26, 1)
    a.k('all.sx', 0, 1, .14, 1.04, .36, .97, .56, 1, hit, 1.06, hit + .12, .98, hit + .26, 1)
    a.k('shadow.sx shadow.sy', 0, 1, .5, 1 - air / 120, gathered, 1 - air / 120, 'i', hit, 1.05, hit + .2, 1)
    a.slot('eyes.pic', 0, 'eyesShut', gathered - .12, 'eyes')
    a.wind = dict(hairBack=(0, 6, 3), hairTail=(0, 8, 3), sleeveL=(0, 4, 3), sleeveR=(0, 4, 3))
    return cry(a, hit, .4), (gathered, hit, hit + .3, length - .05)


def great_sword(new, back):
    a, t = ultimate(new, 'jian', 1.7, 1.0, 46)
    a.slot('propR.pic', 0, 'sword')
    lean(lunge(a, *t, n=30, x=-16), *t, 12, -18).arm('R', 0, 168, 244, 128).arm('R', .2, 190, 212, 100)
    a.arm('R', .45, 172, 136, 12).arm('R', .64, 170, 128, 4).arm('R', .78, 176, 134, 50, 'i')
    a.arm('R', 1.0, 84, 226, -120, 'o').arm('R', 1.12, 94, 238, -140).arm('R', 1.32, 100, 237, -146)
    a.arm('R', 1.68, 168, 244, -232)
    a.arm('L', 0).arm('L', .4, 104, 188).arm('L', .66, 96, 172).arm('L', .8, 56, 176).arm('L', 1.0, 78, 184)
    a.arm('L', 1.3, 74, 196).arm('L', 1.66).flash('slash', .94, .3, -26, 8, -8, .2, 1.3).ev(1.0)


def great_spear(new, back):
    a, t = ultimate(new, 'qiang', 1.7, 1.0, 36)
    a.slot('propR.pic', 0, 'spear').front()
    lean(lunge(a, *t, n=32, x=-22), *t, 10, -13)
    for q, x, y, r, e in ((0, 172, 226, 12, 's'), (.22, 150, 186, 60, 's'), (.42, 136, 172, 190, 's'),
                          (.58, 142, 178, 250, 's'), (.78, 176, 206, 270, 'i'), (1.0, 92, 214, 266, 'o'),
                          (1.1, 86, 214, 266, 's'), (1.3, 96, 214, 270, 's'), (1.7, 172, 226, 372, 's')):
        a.arm('R', q, x, y, r, e)
        if q in (0, 1.7):
            a.arm('L', q)
        else:
            a.arm('L', q, x - 44 if q > .7 else x - 24, y - 2, None, e)
    a.flash('thrust', .95, .3, -110, 30, -8, .2, 1.4).ev(1.0)


def great_bow(new, back):
    a, _ = ultimate(new, 'gong', 1.7, 1.1, 30)
    a.slot('propL.pic', 0, 'bow', .4, 'bowDrawn', 1.1, 'bow').k('propL.sx', 0, 1, 'h', .4, .5, .75, 1)
    a.slot('propL.over', 0, 'sash')
    a.foot('L', 0, 0).foot('L', .4, 14).foot('L', 1.35, 14).foot('L', 1.64, 0).foot('R', 0, 0).foot('R', .4, -14)
    a.foot('R', 1.35, -14).foot('R', 1.64, 0).k('hip.y', 0, 0, 1.1, 4, 1.35, 4, 1.64, 0)
    a.arm('L', 0, 74, 226, 0).arm('L', .4, 48, 176, 18).arm('L', .7, 44, 182, 12).arm('L', 1.0, 42, 194, 0)
    a.arm('L', 1.1, 42, 194, 0).arm('L', 1.18, 48, 188, -12).arm('L', 1.36, 44, 198, 0).arm('L', 1.68, 74, 226, 0)
    a.arm('R', 0).arm('R', .4, 87, 190).arm('R', .75, 119, 190).arm('R', 1.1, 119, 194, None, 'o')
    a.arm('R', 1.2, 180, 176).arm('R', 1.36, 172, 196).arm('R', 1.66)
    a.k('torso.rot', 0, 0, .4, 6, 1.08, 9, 'o', 1.17, -5, 1.36, 0)
    a.k('head.rot', 0, 0, .4, 2, 1.08, -7, 1.18, 4, 1.4, 0).flash('thrust', 1.1, .3, -130, -16, 0, .2, 1.5).ev(1.1)


def great_fist(new, back):
    a, t = ultimate(new, 'quan', 1.6, .95, 56)
    lean(lunge(a, *t, n=26, x=-14), *t, 12, -24).arm('R', 0).arm('R', .14, 176, 236).arm('R', .45, 178, 190)
    a.arm('R', .74, 92, 190, e='i').arm('R', .95, 190, 200, e='o').arm('R', 1.1, 186, 206).arm('R', 1.25, 184, 210)
    a.arm('R', 1.56)
    a.arm('L', 0).arm('L', .14, 80, 236).arm('L', .5, 62, 156).arm('L', .74, 56, 144, e='i')
    a.arm('L', .95, 46, 222, e='o').arm('L', 1.25, 50, 224).arm('L', 1.56)
    a.flash('punch', .94, .3, -60, 50, 0, .4, 1.7).ev(.95)


def great_spell(new, back):
    a, t = ultimate(new, 'shu', 1.8, 1.15, 34)
    a.front()
    lean(lunge(a, *t, n=14, x=-6), *t, 8, -10)
    for q, l, r, e in ((0, (114, 212), (128, 212), 's'), (.4, (112, 196), (128, 196), 's'), (.75, (76, 140), (180, 140), 's'),
                       (.93, (72, 130), (186, 130), 'i'), (1.15, (62, 204), (84, 208), 'o'), (1.4, (66, 206), (88, 210), 's'),
                       (1.76, (114, 212), (128, 212), 's')):
        a.arm('L', q, *l, None, e).arm('R', q, *r, None, e)
    a.slot('fx.pic', .45, 'orb', 1.42, None).slot('fx.a', .45, 0, .6, 1, 1.25, 1, 1.42, 0)
    a.k('fx.x', .45, 0, .93, 0, 'i', 1.15, -84, 1.42, -150)
    a.k('fx.y', .45, -30, .75, -160, .93, -166, 'i', 1.15, 4 if not back else -50, 1.42, 20 if not back else -100)
    a.k('fx.sx fx.sy', .45, .4, .9, 1.3, 1.15, 1.5, 1.42, 2.1).ev(1.15)


CASTS = sword, spear, bow, fist, spell, great_sword, great_spear, great_bow, great_fist, great_spell
