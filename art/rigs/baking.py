"""Turns the drawings of a figure's parts into trimmed pictures, and those into the skins of format.md."""
import hashlib
import json
import multiprocessing
import sys
from concurrent.futures import ProcessPoolExecutor
from functools import cache
from pathlib import Path
from typing import NamedTuple

from kit.ink import finer
from kit.raster import Image
from rigs.preview import FOLDER

EDGE = 80                                          # room around the canvas

# A close-up: so many times the pixels, with so much of the ink. Each is what its largest showing needs on 1080 x 2340.
CLOSE_PERSON = 4.25, .68                           # the creator
CLOSE_BEAST = 2, .85                               # a level's sheet, the year beast's windows
CLOSE_SHOW = 1.5, 1                                # draws, the newborn, the shop's toad


class Job(NamedTuple):
    """One part to bake: SVG text on a canvas of w x h, k times as large."""
    picture: str
    body: str
    k: float
    w: int
    h: int
    close: tuple

    def key(self):
        return hashlib.md5(repr(self[1:]).encode()).hexdigest()


def bodies(parts):
    """{part: Art} as {part: SVG text}."""
    return {name: art.body() for name, art in parts.items()}


def file_of(picture):
    return Path(FOLDER, 'pictures', picture + '.png')


def store(image, picture, box=None):
    file_of(picture).parent.mkdir(parents=True, exist_ok=True)
    image.save(file_of(picture), box)


def render(body, k, x, y, w, h):
    return Image('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d" viewBox="%g %g %g %g" stroke-linejoin="round" '
                 'stroke-linecap="round">%s</svg>' % (round(w * k), round(h * k), x, y, w, h, body))


def bake(job):
    """Stores one part trimmed. Gives its upper left corner on the canvas and the name of its close-up; None if it is empty."""
    k = job.k
    image = render(job.body, k, -EDGE, -EDGE, job.w + 2 * EDGE, job.h + 2 * EDGE)
    box = image.filled()
    if not box:
        return None
    left, top = max(0, box[0] - 1), max(0, box[1] - 1)                   # one clear pixel all round
    right, bottom = min(image.w, box[2] + 1), min(image.h, box[3] + 1)
    corner = left / k - EDGE, top / k - EDGE
    store(image, job.picture, (left, top, right, bottom))
    if not job.close:
        return corner
    (larger, ink), close_up = job.close, 'close/' + job.picture
    store(render(finer(job.body, ink), k * larger, *corner, (right - left) / k, (bottom - top) / k), close_up)
    return *corner, close_up


class Oven:
    """Knows what is baked already: {hash of the drawing: [picture, x, y]}. The same drawing under two names is one picture.
    Other versions of the sources write to the same files, so an entry holds only while its file is the one it wrote."""

    def __init__(self):
        self.file = Path(FOLDER, '.%s.json' % Path(sys.argv[0]).name)    # the programs run side by side
        self.known = json.loads(self.file.read_text('utf-8')) if self.file.exists() else {}
        self.written = self.known.pop('written', {})
        self.pool = ProcessPoolExecutor(mp_context=multiprocessing.get_context('fork'))

    def bake(self, jobs):
        """For each job its [picture, x, y], or None when nothing is drawn."""
        keys = [job.key() for job in jobs]
        rewritten = {job.picture for key, job in zip(keys, jobs) if not self._holds(key)}
        due = {key: job for key, job in zip(keys, jobs) if not self._holds(key) or self._picture(key) in rewritten}
        rewritten = {job.picture for job in due.values()}
        self.known = {key: entry for key, entry in self.known.items() if key in keys or self._picture(key) not in rewritten}
        for (key, job), place in zip(due.items(), self.pool.map(bake, due.values())):
            self.known[key] = place and [job.picture, *place]
            if place:
                self.written[key] = self._stamp(key)
        self.file.parent.mkdir(parents=True, exist_ok=True)
        self.file.write_text(json.dumps({**self.known, 'written': self.written}, ensure_ascii=False), 'utf-8')
        return [self.known[key] for key in keys]

    def _picture(self, key):
        return self.known[key] and self.known[key][0]

    def _stamp(self, key):
        file = file_of(self._picture(key))
        return file.exists() and file.stat().st_mtime_ns

    def _holds(self, key):
        return key in self.known and (not self.known[key] or self.written.get(key) == self._stamp(key))


@cache
def oven():
    return Oven()


def skins(looks, rig, k=1, canvas=(256, 320), close=None):
    """The skins of a file, from [(skin, [(folder for the pictures, {part: SVG text})])]. A part hangs on the bone of its slot."""
    jobs = [Job(folder + '/' + part, body, k, *canvas, close or False)
            for _, groups in looks for folder, parts in groups for part, body in parts.items()]
    baked = iter(oven().bake(jobs))

    def pictures(groups):
        for part in (part for _, parts in groups for part in parts):
            if entry := next(baked):
                (picture, x, y, *close_up), (left, top) = entry, rig.joint[rig.home(part)]
                yield part, [picture, round((x - left) * k, 1), round((y - top) * k, 1), *close_up]
    return [dict(name=name, pics=dict(pictures(groups))) for name, groups in looks]


def dress(name, folder, parts, rig, k, canvas, close=None):
    """One skin whose pictures all lie in one folder."""
    return skins([(name, [(folder, parts)])], rig, k, canvas, close)[0]
