"""Light without an edge, for whatever is offered or won: glows, sparks, rings. Windows turn and tint them."""
from kit.ink import *
from kit.ornament import *

FOLDER = 'windows'


def shine():
    """Light behind a thing that is offered or won."""
    return radiance(Art(340, 340), 170, 170, 168, ('#F6CE6A',))


def glow_rays():
    """Light behind something won: turn it slowly, tint it at will. Being soft, it bears any enlargement."""
    return radiance(Art(340, 340), 170, 170, 168, ('#FFFFFF',), n=30)


def mote():
    """A grain of light, for particles."""
    return halo(halo(Art(48, 48), 24, 24, 23, c='#FFD873', op=.8), 24, 24, 10, c='#FFFFFF')


def spark():
    return halo(twinkle(halo(Art(96, 96), 48, 48, 40, c='#FFD873', op=.5), 48, 48, 43, '#FFF3CF'), 48, 48, 14, c='#FFFFFF')


def gold_leaf():
    a = Art(32, 32)
    return a.flat('M4 14Q12 2 28 6Q26 24 12 28Q10 20 4 14z', gilt(a))


def light_ring():
    a = Art(200, 200)
    return a.flat(ell(100, 100, 99),
                  gradient(a, 'ring', (.5, 'goldL', 0), (.8, 'goldL', .3), (.9, 'glow', .9), (1, 'goldL', 0), kind='radial'))


def sheen():
    """Glides over silk and gold."""
    return halo(Art(200, 140).g('transform="translate(100 70) skewX(-24)"'), 0, 0, 56, 70, 'glow', .7).end()


PICTURES = {
    'shine': shine, 'glow_rays': glow_rays, 'mote': mote, 'spark': spark, 'gold_leaf': gold_leaf, 'light_ring': light_ring,
    'sheen': sheen,
}
