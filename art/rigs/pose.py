"""An animation of a disciple: hands reach for points, feet step, and one set of keys serves the front and the back view."""
import math

from rigs.follow import near
from rigs.studio import Anim


def direction(start, end):
    return math.atan2(end[1] - start[1], end[0] - start[0])


class Pose(Anim):
    """Adds limbs. The front figure faces the lower left; for the back view every forward reach is sheared upwards."""

    def __init__(self, rig, back, *what, **info):
        super().__init__(rig, *what, **info)
        self.back = back
        self.last = {}                             # {side: the turns of arm and forearm at their last key}

    def shear(self, x, y):
        return (x, y - .5 * max(0, 112 - x)) if self.back else (x, y)

    def turn(self, angle):
        if not self.back:
            return angle
        x, y = math.sin(math.radians(angle)), -math.cos(math.radians(angle))
        return near(math.degrees(math.atan2(x, -(y + .5 * min(0, x)))), angle)

    def reach(self, side, goal):
        """The turns of arm and forearm that bring the hand as near to a point as it gets, the elbow low and outwards."""
        shoulder, elbow, hand = (self.rig.joint[name + side] for name in ('arm', 'fore', 'prop'))
        upper, lower = math.dist(shoulder, elbow), math.dist(elbow, hand)
        far = max(abs(upper - lower) + 1, min(upper + lower - .5, math.dist(shoulder, goal) or 1))
        straight = direction(shoulder, goal)
        bend = math.acos(max(-1, min(1, (upper * upper + far * far - lower * lower) / (2 * upper * far))))

        def out(length, angle):
            return shoulder[0] + length * math.cos(angle), shoulder[1] + length * math.sin(angle)

        def ease(angle):
            x, y = out(upper, angle)
            return y + .6 * x * (1 if side == 'R' else -1)
        angle = max(straight + bend, straight - bend, key=ease)
        arm = math.degrees(angle - direction(shoulder, elbow))
        return arm, math.degrees(direction(out(upper, angle), out(far, straight)) - direction(elbow, hand)) - arm

    def arm(self, side, t, x=None, y=None, aim=None, e='s', free=False):
        """The hand to the canvas point (x, y), in the frame of the torso; without one it hangs. aim: the turn of the held thing
        (0 up, -90 left). e: the ease. free: the same point in both views."""
        turns = (0, 0) if x is None else self.reach(side, (x, y) if free else self.shear(x, y))
        arm, fore = self.last[side] = tuple(map(near, turns, self.last.get(side, (0, 0))))
        self.k('arm%s.rot' % side, t, arm, e).k('fore%s.rot' % side, t, fore, e)
        return self if aim is None else self.k('prop%s.rot' % side, t, self.turn(aim) - arm - fore, e)

    def foot(self, side, t, fwd, lift=0, rot=0, e='s'):
        k = -.5 if self.back else .5
        self.k('foot%s.x' % side, t, -fwd, e).k('foot%s.y' % side, t, fwd * k - lift, e)
        return self.k('foot%s.rot' % side, t, rot, e)

    def sit(self, t=0):
        self.slot('skirt.pic', t, 'lap')
        for x in ('footL', 'footR', 'shinL', 'shinR', 'legL', 'legR', 'sash'):
            self.slot(x + '.pic', t, None)
        return self

    def front(self):
        """The left arm is drawn over the robe (hands meet before the chest); seen from behind it stays hidden."""
        return self if self.back else self.slot('armL.over handL.over foreL.over', 0, 'sash')

    def steps(self, reach, lift):
        """The planted foot runs back evenly, so that the ground can run with it."""
        for side, phase in ('L', 0), ('R', .5):
            at = self.clock(phase)
            self.foot(side, at(0), reach, 0, 0, 'l').foot(side, at(.5), -reach, 0, 0)
            self.foot(side, at(.62), -reach * .82, lift * .75, -26).foot(side, at(.8), reach * .35, lift, -4)
            self.foot(side, at(.94), reach * 1.04, lift * .3, 14)
            for key in self.bones['foot' + side]['x']:
                key[1] += 7 if side == 'L' else -7
        return self

    def flash(self, pic, t, dur=.16, x=0, y=0, rot=0, grow=.25, size=1, slot='fx'):
        """A short effect picture: pops up, grows, fades."""
        if self.back:
            y -= .5 * max(0, 90 - x * .2) if pic in ('slash', 'thrust', 'punch') else 0
        self.slot(slot + '.pic', t, pic, t + dur, None).slot(slot + '.a', t, 1, 'l', t + dur * .45, 1, 'i', t + dur, 0, 'h')
        self.k('fx.x', t, x, 'h').k('fx.y', t, y, 'h').k('fx.rot', t, rot, 'h')
        return self.k('fx.sx fx.sy', t, size * (1 - grow), 'o', t + dur, size, 'h')
