"""What follows by itself from the keys of an animation: hair, sleeves and tails that lag behind, thighs that follow the feet."""
import math
from typing import NamedTuple

from rigs import preview


class Spring(NamedTuple):
    """How a loose bone hangs on its parent."""
    stiffness: float
    damping: float
    swing: float                                   # by the movement of its joint
    share: float                                   # of the parent's turn
    limit: float                                   # in degrees


def near(angle, other):
    """The same direction, within half a turn of the other angle."""
    while angle - other > 180:
        angle -= 360
    while angle - other < -180:
        angle += 360
    return angle


def unwound(angles):
    """Without jumps of a whole turn."""
    out = []
    for angle in angles:
        out.append(near(angle, out[-1]) if out else angle)
    return out


def heading(matrix):
    return math.degrees(math.atan2(matrix[1], matrix[0]))


def fit(values, anim, tolerance, most):
    """Few smooth keys through many samples, which lie evenly over the animation."""
    n = len(values)
    times = anim.times(n)
    chosen = {0, n // 2 if anim.loop else n - 1, values.index(max(values)), values.index(min(values))}
    while len(chosen) < most:
        keys = preview.prepare([[times[i], values[i]] for i in sorted(chosen)], anim.period)
        errors = [abs(preview.sample(keys, t, anim.period) - value) for t, value in zip(times, values)]
        worst = errors.index(max(errors))
        if errors[worst] < tolerance or worst in chosen:
            break
        chosen.add(worst)
    return [[times[i], values[i]] for i in sorted(chosen)]


def lag(anim, spring, wind, turns, places):
    """The turn of a loose bone in each frame, from its parent's turns and the places of its joint."""
    n, (rest, flutter, beats) = len(turns), wind
    dt = anim.length / (n if anim.loop else n - 1)

    def frame(values, i):
        return values[i % n] if anim.loop else values[min(max(i, 0), n - 1)]
    angle, speed = turns[0] * spring.share + rest, 0
    for _ in range(5 if anim.loop else 1):         # a loop runs until it has settled
        out = []
        for i in range(n):
            out.append(angle - turns[i])
            push = max(-2500, min(2500, (frame(places, i + 1) - 2 * places[i] + frame(places, i - 1)) / dt / dt))
            for step in range(6):
                turn = turns[i] + near(frame(turns, i + 1) - turns[i], 0) * step / 6
                goal = turn * spring.share + rest + flutter * math.sin(2 * math.pi * beats * ((i + step / 6) / n))
                speed += (spring.stiffness * (goal - angle) - spring.damping * speed + spring.swing * push) * dt / 6
                angle += speed * dt / 6
    return [spring.limit * math.tanh(turn / spring.limit) for turn in out]


def swing(anim, frames, bone, spring):
    turns = unwound(heading(frame[anim.rig.parent[bone]]) for frame in frames)
    out = lag(anim, spring, anim.wind.get(bone, (0, 0, 1)), turns, [frame[bone][4] for frame in frames])
    if max(out) - min(out) < .8:
        if abs(mean := sum(out) / len(out)) >= .5:
            anim.set(bone, 'rot', [[0, round(mean, 1)]])
    elif max(map(abs, out)) >= .5:
        anim.set(bone, 'rot', fit(out, anim, 1.1, 3 + int(anim.length * 9)))


def aim(anim, frames, bone, target, point):
    """The bone hangs towards a point in the frame of the target."""
    out = []
    for frame in frames:
        x, y = preview.mul(frame[target], (1, 0, 0, 1, *point))[4:]
        towards = math.degrees(math.atan2(frame[bone][4] - x, y - frame[bone][5]))
        out.append(max(-55, min(55, near(towards - heading(frame[anim.rig.parent[bone]]), 0))))
    if max(map(abs, out)) > 4:
        anim.set(bone, 'rot', fit(out, anim, 4, 6))


def follow(anim):
    """Writes the keys of the rig's springs, where the animation has none of its own, and of its aims."""
    rig = anim.rig
    if not rig.springs and not rig.aims:
        return
    played = dict(length=anim.length, loop=anim.loop, bones={
        bone: {channel: preview.prepare(keys, anim.period) for channel, keys in channels.items()}
        for bone, channels in anim.bones.items()})
    frames = [preview.bones(dict(bones=rig.bones), played, t) for t in anim.times(max(12, round(anim.length * 30)))]
    for bone, spring in rig.springs.items():
        if 'rot' not in anim.bones.get(bone, ()):
            swing(anim, frames, bone, spring)
    for bone, (target, point) in rig.aims.items():
        aim(anim, frames, bone, target, point)
