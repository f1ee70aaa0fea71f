"""What disciples do all day: stand, walk, fly, sit, work, marry, and fall. Each function writes its animations of one view."""


SIT = 36                                                                # how far the hip sinks when the robe's lap lies on the ground


def stand(new, back):
    """Breath goes from the hip over the chest to the head, weight moves from foot to foot."""
    a = new('daiji', 3.6, True)
    a.wave('torso.sy', .011, .25, 1.006, 2).wave('torso.sx', .007, .75, 1, 2).wave('hip.x', 1.8, .1)
    a.wave('hip.y', .7, .0, .7, 2).wave('torso.rot', .9, .2).wave('head.rot', 1.7, .33, -.3)
    a.wave('head.y', .6, .42, 0, 2)
    a.wave('armL.rot', 1.7, .32, 1.5, 2).wave('armR.rot', 1.7, .36, -1.5, 2).wave('foreL.rot', 1.6, .42, 1, 2)
    a.wave('foreR.rot', 1.6, .46, -1, 2).wave('skirt.rot', 1, .22).blink(1.1, 3.0, 3.24)


def walk(new, back):
    a = new('walk', .72, True, stride=88).steps(22, 13)
    a.wave('hip.y', 2.6, .12, .6, 2).wave('hip.rot', 1.6, .02).wave('torso.rot', 2.2, .56, -4)
    a.wave('head.rot', 1.6, .2, 3, 2).wave('head.y', 1.2, .2, 0, 2)
    a.wave('armL.rot', 23, .52, 2).wave('foreL.rot', 10, .62, 10).wave('armR.rot', 25, .02, 2).wave('foreR.rot', 11, .12, 10)
    a.wave('skirt.rot', 2.6, .08, 1).wave('skirt.sx', .035, .02, 1.035, 2)


def ride_sword(new, back):
    a = new('yujian', 2.4, True)
    for b in ('all', 'thing'):
        a.wave(b + '.y', 4.5, .0, -30).wave(b + '.rot', 1.6, .2)
    a.slot('thing.pic', 0, 'flySwordUp' if back else 'flySword').wave('shadow.sx shadow.sy', .05, .0, .72)
    a.slot('shadow.a', 0, .7)
    a.foot('L', 0, 16, 4 if not back else -2).foot('R', 0, -16, 2 if not back else 4).k('hip.y', 0, 5)
    a.k('hip.x', 0, -2).wave('torso.rot', 1.6, .1, -7).wave('head.rot', 1.8, .3, 5)
    a.wave('torso.sy', .01, .2, 1.005, 2)
    a.arm('L', 0, 66, 192).arm('L', 1.2, 64, 188).arm('R', 0, 196, 214).arm('R', 1.2, 199, 208)
    a.wave('skirt.rot', 1.8, .3, -7, 2).k('skirt.sx', 0, 1.06)
    a.blink(1.5)
    a.wind = dict(hairBack=(-13, 4, 2), hairTail=(-18, 6, 2), hairL=(-14, 6, 2), hairR=(-18, 6, 2), sleeveL=(-9, 4, 2),
                  sleeveR=(-9, 5, 2), sash=(-14, 6, 2))


def drink_tea(new, back):
    a = new('hecha', 4.8, True).sit().k('hip.y', 0, SIT).slot('thing.pic', 0, 'mat').slot('propR.pic', 0, 'cup')
    a.wave('shadow.sx', 0, 0, 1.1)
    cup = ((0, 136, 214, 0), (.55, 136, 215, 0), (1.15, 121, 178, -4), (1.45, 119, 166, -22), (2.25, 119, 165, -34),
           (2.75, 130, 200, -3), (3.3, 136, 214, 0))
    if back:
        cup = [(t, 104 + (x - 119) * .5, y, r) for t, x, y, r in cup]
    for t, x, y, r in cup:
        a.arm('R', t, x, y, r, free=True)
    a.arm('L', 0, 106, 218, free=True).arm('L', 1.2, 104, 216, free=True).arm('L', 3.3, 106, 218, free=True).front()
    a.k('head.rot', 0, -2, .5, -3, .95, -4, 1.45, 4, 2.25, 7, 2.8, 0, 3.3, -4, 4.1, -4)
    a.k('head.y', 0, 0, .6, 1.5, 1.4, 0, 2.25, -1, 2.9, 1.6, 3.5, 0)
    a.k('torso.rot', 0, 0, 1.4, 1.6, 2.25, 2.4, 3, -1.4).wave('torso.sy', .012, .62, 1.004)
    a.slot('eyes.pic', 0, 'eyes', 1.35, 'eyesShut', 2.55, 'eyesHappy', 4.3, 'eyes')
    a.slot('mouth.pic', 0, 'mouth', .7, 'mouthOh', 1.35, None, 2.5, 'mouthOh', 2.95, 'mouth')
    if not back:
        a.slot('fx.pic', 0, 'steam', .75, None, 3.3, 'steam').slot('fx.a', 0, .9, .45, .9, .75, 0, 3.3, 0, 3.8, .9)
        a.k('fx.x', 0, -31).k('fx.y', 3.3, 4, 'l', 4.8, -3, 'l', .75, -6, 'h')


def meditate(new, back):
    a = new('dazuo', 4.4, True).sit().k('hip.y', 0, SIT).front().k('shadow.sx', 0, 1.15)
    a.arm('L', 0, 116, 222, free=True).arm('R', 0, 137, 222, free=True).slot('eyes.pic', 0, 'eyesShut')
    a.wave('torso.sy', .02, .3, 1.012).wave('torso.sx', .01, .8, 1).wave('head.y', 1.2, .42)
    a.wave('head.rot', 1.2, .5, -1).wave('armL.rot', 2, .33, a.last['L'][0]).wave('armR.rot', -2, .33, a.last['R'][0])
    a.wave('brows.y', 1, .4, 1)


def knocked_down(a):
    """Flung off the feet, he turns about the hip and bounces once. He lies still after a second."""
    a.slot('eyes.pic', 0, 'eyesHurt', .95, 'eyesShut').slot('mouth.pic', 0, 'mouthWah', .95, 'mouth')
    a.k('all.rot', 0, 0, 'o', .12, 6, .28, 14, 'i', .66, 90, .8, 84, .94, 88)
    a.k('all.x', 0, 0, .12, 3, .28, -6, .66, -62, .94, -64)
    a.k('all.y', 0, 0, .12, -2, .3, -26, .45, -46, 'i', .66, -20, 'o', .78, -30, 'i', .92, -22)
    a.k('torso.rot', 0, 0, 'o', .1, 10, .34, -16, .66, 4, .8, -5, .95, 0)
    a.k('head.rot', 0, 0, 'o', .1, 12, .36, -18, .7, 8, .84, -6, 1.05, 2)
    a.arm('L', 0).arm('L', .14, 62, 168, free=True).arm('L', .4, 60, 200, free=True).arm('L', .7, 76, 150, free=True)
    a.arm('L', 1, 74, 164, free=True).arm('R', 0).arm('R', .14, 196, 160, free=True).arm('R', .4, 188, 212, free=True)
    a.arm('R', .7, 190, 154, free=True).arm('R', 1, 186, 172, free=True)
    a.k('footL.x', 0, 0, .3, -12, .66, -6, 1, -4).k('footL.rot', 0, 0, .3, 30, .7, 10)
    a.k('footR.x', 0, 0, .34, 10, .7, 5).k('footR.rot', 0, 0, .34, -20, .7, 8)
    a.k('skirt.rot', 0, 0, .3, 9, .7, -5, .95, 0).k('hip.y', 0, 0)
    a.k('shadow.sx', 0, 1, .66, 1.9).k('shadow.x', 0, 0, .66, 24).flash('dust', .66, .42, 30, 4, size=1.7, grow=.4)
    return a


def fall(new, back):
    knocked_down(new('die', 1.3))


def be_carried(new, back):
    """He falls; the paper helper comes up below him, lifts him and carries him home."""
    def carried(a):                                                      # shared pose of the carried body
        a.arm('L', 0, 74, 164, free=True).arm('R', 0, 186, 172, free=True).slot('eyes.pic', 0, 'eyesHurt')
        a.k('footL.x', 0, -4).k('footR.x', 0, 5).k('footL.rot footR.rot', 0, 9)
        return a
    a = carried(knocked_down(new('defeat_klcx', 3.0)).later(1))
    a.slot('doll.pic', .35, 'doll').slot('eyes.pic', 0, 'eyesShut', 1.3, 'eyesHurt')
    for p in ('dollFootL', 'dollFootR'):
        a.slot(p + '.pic', .35, p)
    for p in ('dollFootL', 'dollFootR', 'doll'):
        a.slot(p + '.over', 1.3, 'glow')                  # first behind him, then in front
    for p in ('dollArmL', 'dollArmR'):
        a.slot(p + '.pic', .95, p)
    a.k('doll.x', 0, 56, 1.2, 56, 1.55, 0).k('doll.y', .35, 26, 'o', .62, -14, 'i', .8, 0)
    a.k('doll.sx', .35, .3, .6, .95, .8, 1.14, .98, 1, 1.2, 1.1, 1.5, .96, 1.75, 1)
    a.k('doll.sy', .35, .2, .6, 1.16, .8, .82, .98, 1, 1.2, .84, 1.5, 1.08, 1.75, 1)
    a.k('all.rot', 0, 88, .9, 88, 1.2, 87, 1.5, 92, 1.75, 90).k('all.x', 0, -64, 1.2, -64, 1.55, -118, 1.8, -116)
    a.k('all.y', 0, -22, .5, -22, .64, -34, .82, -26, .95, -28, 1.2, -24, 'i', 1.45, -124, 1.62, -112, 1.8, -116)
    a.k('torso.rot', 0, 0, 1.2, 0, 1.38, 8, 1.6, -5, 1.85, 3).k('head.rot', 0, 2, 1.2, 2, 1.38, 14, 1.62, -6, 1.9, 6)
    a.k('dollArmL.rot dollArmR.rot', .95, 0)
    a.k('shadow.sx', 0, 1.9, 1.2, 1.9, 1.5, 1.2).k('shadow.x', 0, 24, 1.2, 24, 1.5, 0).flash('dust', .35, .4, 50, 6, size=1.2)
    a = carried(new('defeat_klkz', .56, True, stride=40)).slot('doll.pic', 0, 'doll').k('all.x', 0, -116).k('shadow.sx', 0, 1.2)
    for p in ('dollFootL', 'dollFootR', 'dollArmL', 'dollArmR'):
        a.slot(p + '.pic', 0, p)
    for p in ('dollFootL', 'dollFootR', 'doll'):
        a.slot(p + '.over', 0, 'glow')
    a.wave('all.y', 3.5, .14, -116, 2).wave('doll.y', 3, .08, -2, 2).wave('doll.rot', 3, .0)
    a.wave('all.rot', 2, .12, 90).wave('torso.rot', 2.5, .25, 3, 2).wave('head.rot', 4, .35, 6, 2)
    a.wave('doll.sy', .04, .3, 1, 2)
    for side, phase in (('L', 0), ('R', .5)):
        at = a.clock(phase)
        a.k('dollFoot%s.x' % side, at(0), -10, 'l', at(.5), 10)
        a.k('dollFoot%s.y' % side, at(0), 3, at(.5), 3, at(.75), -6)
        a.k('dollFoot%s.rot' % side, at(0), 0, at(.5), 0, at(.65), -18)


def marry(new, back):
    """Steps with joined sleeves, the bow, kneeling head to head."""
    def joined(a, t=0, y=0):
        return a.arm('L', t, 114, 212 + y, free=True).arm('R', t, 128, 212 + y, free=True)
    a = joined(new('jianzhu/xige/xig_walk', 1.2, True, stride=60).steps(15, 8)).front()
    a.wave('hip.y', 1.6, .12, .5, 2).wave('hip.rot', 1.4, .02).wave('torso.rot', 1.2, .56, -1)
    a.wave('head.rot', 1.6, .2, -1).wave('skirt.rot', 2, .1).wave('skirt.sx', .02, .02, 1.02, 2).blink(.8)
    a = new('jianzhu/xige/xig_duib', 2.6).front().slot('eyes.pic', .75, 'eyesShut', 1.9, 'eyes')
    for t, y in ((0, 0), (.4, -16), (.95, 6), (1.6, 6), (2.1, -4), (2.5, 0)):
        joined(a, t, y)
    d = 1 if not back else .8
    a.k('torso.rot', 0, 0, .38, 3, .95, -20 * d, 1.55, -21 * d, 2.15, 1.5, 2.45, 0)
    a.k('head.rot', 0, 0, .42, 4, 1.05, -15 * d, 1.6, -16 * d, 2.2, 3, 2.5, 0)
    a.k('hip.x', 0, 0, .95, 8, 1.55, 8, 2.15, 0).k('hip.y', 0, 0, .4, -1, .95, 3, 1.55, 3, 2.15, 0)
    a.k('torso.sy', 0, 1, .38, 1.02, .95, .93, 1.55, .93, 2.15, 1.01, 2.45, 1)
    a.k('head.y', 0, 0, .95, 5, 1.55, 5, 2.15, 0).k('skirt.rot', 0, 0, .95, 4, 1.55, 4, 2.15, 0)
    for n, g in (('z', 1), ('y', -1)):
        a = joined(new('jianzhu/xige/xig_kaot_' + n, 2.8)).front().slot('eyes.pic', 0, 'eyes', 1.15, 'eyesHappy')
        a.k('hip.y', 0, 0, .18, -4, 'i', .55, SIT + 3, .72, SIT - 2, .9, SIT)
        a.k('skirt.sy', .36, 1.25, .6, .94, .75, 1.04, .9, 1)
        a.sit(.36)
        a.k('torso.rot', 0, 0, .5, -3, .95, 0, 1.25, -3 * g, 1.65, 9 * g, 2.2, 8 * g)
        a.k('head.rot', 0, 0, .5, -5, .95, 2, 1.3, -4 * g, 1.75, 15 * g, 2.15, 12 * g, 2.5, 13 * g)
        a.k('shadow.sx', .3, 1, .6, 1.15)
        a.slot('fx.pic', 1.7, 'heart').slot('fx.a', 1.7, 0, 1.85, 1).k('fx.x', 0, 46 * g)
        a.k('fx.y', 1.7, 50, 'o', 2.3, 22, 2.8, 26).k('fx.sx fx.sy', 1.7, .2, 'o', 1.95, 1.25, 2.15, .95, 2.35, 1)


# --- loops of work. A swing: slow up, short hang, fast down, hit, small rebound -------------------------------------

def astride(a, w=14):
    return a.foot('L', 0, w).foot('R', 0, -w).k('skirt.sx', 0, 1.05)


def build(new, back):
    """Taps at chest height."""
    a = astride(new('jianzhu/gongzuo', .96, True)).slot('propR.pic', 0, 'hammer')
    for t, x, y, r in ((0, 118, 206, -62), (.1, 122, 202, -48), (.42, 168, 176, 16), (.56, 172, 172, 28)):
        a.arm('R', t, x, y, r, 'i' if t == .56 else 's')
    a.arm('R', .72, 112, 208, -74, 'o').arm('R', .8, 117, 205, -58).arm('L', 0, 74, 212).arm('L', .5, 76, 208)
    a.arm('L', .72, 72, 214)
    a.k('torso.rot', 0, -7, .5, 5, .58, 5, 'i', .72, -9, .84, -7).k('hip.y', 0, 2, .5, -1, .72, 4, .84, 2)
    a.k('head.rot', 0, 3, .5, -4, .74, 7, .88, 3).k('hip.x', 0, -2, .5, 3, .72, -3)
    a.flash('spark', .72, .18, -74, -86, 70, size=.8).blink(.7)
    a.ev(.72, 'hit')


def forge(new, back):
    a = astride(new('jianzhu/chuidan', 1.2, True), 16).slot('propR.pic', 0, 'hammer').slot('thing.pic', 0, 'anvil')
    a.k('thing.x', 0, 2).k('thing.y', 0, -34 if back else 2)
    for t, x, y, r in ((0, 104, 222, -82), (.14, 112, 208, -62), (.55, 170, 146, 30), (.7, 172, 142, 44)):
        a.arm('R', t, x, y, r, 'i' if t == .7 else 's')
    a.arm('R', .88, 98, 226, -94, 'o').arm('R', .98, 108, 214, -70).arm('R', 1.08, 102, 223, -84).arm('L', 0, 66, 222)
    a.arm('L', .6, 72, 214).arm('L', .88, 64, 225)
    a.k('torso.rot', 0, -10, .6, 8, .72, 8, 'i', .88, -14, 1, -10).k('hip.y', 0, 4, .6, -2, .88, 7, 1.02, 4)
    a.k('head.rot', 0, 5, .6, -7, .9, 10, 1.04, 5).k('hip.x', 0, -3, .6, 4, .88, -4)
    a.flash('spark', .88, .26, -74, -46 - (36 if back else 0), 0, size=1.2)
    a.slot('eyes.pic', 0, 'eyes', .84, 'eyesShut', 1.0, 'eyes')
    a.ev(.88, 'hit')


def chop(new, back):
    """Both hands."""
    a = astride(new('jianzhu/kanfa', 1.3, True),
                17).slot('propR.pic', 0, 'axe').slot('thing.pic', 0,
                                                     'log').k('thing.y', 0, -34 if back else 4).k('thing.x', 0, 4).front()
    for t, x, y, r in ((0, 94, 222, -96), (.22, 100, 218, -90), (.62, 142, 148, 24), (.78, 146, 140, 48)):
        e = 'i' if t == .78 else 's'
        a.arm('R', t, x, y, r, e).arm('L', t, x - 7, y + 10 if t < .5 else y + 8, None, e)
    a.arm('R', .94, 90, 224, -104, 'o').arm('L', .94, 82, 232, None, 'o').arm('R', 1.04, 94, 221, -96).arm('L', 1.04, 87, 231)
    a.k('torso.rot', 0, -13, .2, -12, .65, 9, .8, 10, 'i', .94, -17, 1.08, -13)
    a.k('hip.y', 0, 6, .65, -3, .8, -3, 'i', .94, 9, 1.08, 6).k('head.rot', 0, 8, .65, -6, .8, -8, .96, 12, 1.1, 8)
    a.k('hip.x', 0, -4, .7, 5, .94, -5)
    a.flash('dust', .94, .3, -78, -44 - (34 if back else 0), 0, size=.6)
    a.slot('eyes.pic', 0, 'eyes', .9, 'eyesShut', 1.08, 'eyes')
    a.slot('mouth.pic', 0, 'mouth', .62, 'mouthOh', 1.0, 'mouth').ev(.94, 'hit')


def sweep(new, back):
    """Broom bone hangs down from the grip."""
    a = astride(new('jianzhu/saodi', 1.6, True), 11).slot('propR.pic', 0, 'broom').front()
    for t, x, y, r in ((0, 146, 204, -14), (.18, 147, 203, -18), (.7, 118, 206, 34), (.9, 116, 203, 38)):
        a.arm('R', t, x, y, r, free=True).arm('L', t, x - 13, y - 17 if t < .5 else y - 16, free=True)
    a.arm('R', 1.25, 134, 196, 8, free=True).arm('L', 1.25, 120, 182, free=True)
    a.k('torso.rot', 0, 2, .75, -7, 1.3, -1).k('hip.x', 0, 4, .75, -5).k('hip.y', 0, 1, .4, 3, .8, 1, 1.2, -1)
    a.k('head.rot', 0, -3, .8, -2, 1.3, 2).k('skirt.rot', 0, -2, .8, 3)
    a.flash('dust', .45, .5, -52, 0 if not back else -16, size=.6).blink(1.2)


def carry(new, back):
    a = new('jianzhu/banyun', .84, True, stride=66)
    for side, phase in (('L', 0), ('R', .5)):
        at = a.clock(phase)
        a.foot(side, at(0), 16.5, 0, 0, 'l').foot(side, at(.5), -16.5).foot(side, at(.66), -10, 8, -20)
        a.foot(side, at(.9), 16, 4, 10)
    a.slot('fx.pic', 0, 'bundle').front().arm('L', 0, 82, 226,
                                              free=True).arm('R', 0, 134, 226,
                                                             free=True).wave('hip.y', 2.6, .12, 3,
                                                                             2).wave('torso.rot', 1.8, .56,
                                                                                     6).wave('head.rot', 2, .3, -4,
                                                                                             2).wave('skirt.rot', 2.4,
                                                                                                     .1).k('skirt.sx', 0, 1.04)
    a.wave('fx.y', 2.8, .18, 2, 2).wave('fx.rot', 1.6, .6, -2).k('fx.x', 0, 2 if not back else -34)
    if back:
        a.slot('fx.over', 0, 'shadow').wave('fx.y', 2.8, .18, -12, 2)


LIFE = stand, walk, ride_sword, drink_tea, meditate, fall, be_carried, marry, build, forge, chop, sweep, carry
