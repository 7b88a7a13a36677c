#!/usr/bin/env python3
"""Makes what stands beside the ways of both maps in content/Assets/Resources/MapRes/town/: the monsters' camps, stones,
bushes, fences and signposts (Wayside.glb), flowers, and what shines by itself. valley.py plants them in the valley; the
town's stand in its scene, and what can be bumped into in its data/ground.json."""

import json
import random
from math import cos, hypot, pi, sin

from toys import gltf, palette
from toys.figure import Figure
from toys.shapes import Shape, ball, circle, loft, scaled, spike
from town import FOLDER, Group, height, plant, standing, thing

chance = random.Random(3)


def stone(size, tall, sides=7):
    """No two are alike."""
    round_ = ball(size, tall, sides=sides, rings=4)
    return Shape([scaled(point, chance.uniform(0.85, 1.12)) for point in round_.points], round_.triangles)


CORNERS = [(1, 1), (1, -1), (-1, -1), (-1, 1)]


def plank(x, y, z):
    """A box with sharp edges, which takes a third of the points."""
    return loft([(0, x / 2, z / 2), (y, x / 2, z / 2)], CORNERS)


def pole(thick, long):
    return loft([(0, thick), (long, thick * 0.8)], circle(5))


# The monsters' camp


def tent(add):
    """Of hides on poles; its door looks north."""
    wide, lean = 1.95, 0.597  # the radius at the ground, and how much of it goes with each metre of height

    def hoop(low, high, out):
        return loft([(y, wide - lean * y + out) for y in (low, high)], circle(8))

    def on_side(shape, y, side):
        """A flat thing on one of its eight sides."""
        return shape.turned(x=-28.9).at(0, y, (wide - lean * y) * 0.924 + 0.01).turned(y=45 * side)

    add("horn", hoop(-0.3, 2.9, 0))
    add("hide", hoop(-0.3, 0.42, 0.05), hoop(1.85, 2.2, 0.05))
    add("hide shade", on_side(loft([(0, 0.66, 0.05), (2.05, 0.14, 0.05)], CORNERS), 0, 0))
    add("ink", on_side(loft([(0, 0.5, 0.08), (1.8, 0.08, 0.08)], CORNERS), 0, 0))
    for side, y, size in ((2, 0.8, 0.6), (3, 1.3, 0.4), (5, 0.7, 0.5), (6, 1.2, 0.45)):
        add("leather", on_side(plank(size, size, 0.08).turned(z=12 * side), y, side))
    for i in range(5):
        add("timber", pole(0.06, 1.5).at(0, -0.5, 0).turned(z=24).at(0, 2.9, 0).turned(y=72 * i))


def palisade(add):
    """Three metres of it, along x."""
    for i in range(7):
        tall = 1.9 + chance.uniform(-0.2, 0.25)
        log = loft([(-0.4, 0.21), (tall, 0.2), (tall + 0.45, 0.02)], circle(6)).turned(x=chance.uniform(-4, 4), z=chance.uniform(-3, 3))
        add(("wood", "timber", "wood", "leather")[i % 4], log.at(0.43 * (i - 3), 0, 0))
    add("dark leather", *(plank(3, 0.13, 0.1).at(0, y, side * 0.21) for y in (0.6, 1.35) for side in (-1, 1)))


def banner(add):
    """A horned face on a cloth, to be seen from both sides of x."""
    add("timber", pole(0.08, 4.5).at(0, -0.4, 0), pole(0.05, 1.5).turned(z=90).at(0.75, 3.65, 0.1))
    add("hide", plank(1.15, 1.5, 0.05).at(0, 2.15, 0.1), *(loft([(-0.45, 0.02, 0.02), (0.02, 0.287, 0.025)], CORNERS).at(x, 2.15, 0.1) for x in (-0.287, 0.287)))
    add("gold", plank(1.2, 0.12, 0.08).at(0, 3.45, 0.1))
    for side in (-1, 1):
        add("horn", spike(0.1, 0.45).turned(z=35 * side).at(-0.2 * side, 2.95, 0.1))
        add("amber", plank(0.2, 0.13, 0.09).turned(z=-14 * side).at(-0.2 * side, 2.72, 0.1))
        add("horn", spike(0.06, 0.24).at(-0.13 * side, 2.38, 0.1))
        add("horn", spike(0.07, 0.32).turned(z=50 * side).at(-0.1 * side, 4.25, 0))
    add("ink", plank(0.5, 0.1, 0.08).at(0, 2.34, 0.1))
    add("horn", ball(0.16, 0.2).at(0, 4.2, 0))


def hearth(add):
    """A kettle over a fire, which has a mesh of its own."""
    for i in range(9):
        x, z = sin(i * 2 * pi / 9) * 0.8, cos(i * 2 * pi / 9) * 0.8
        add("stone" if i % 3 else "stone shade", stone(0.24, 0.2, 5).at(x, 0.06, z))
    add("face", loft([(-0.1, 0.75), (0.05, 0.7)], circle(8)))
    add("timber", *(pole(0.09, 1).turned(x=62).at(0, 0.08, -0.5).turned(y=90 * i + 20) for i in range(4)))
    add("dark leather", *(pole(0.05, 2.3).turned(x=-24).at(0, 0, 0.95).turned(y=120 * i) for i in range(3)))
    add("dark steel", ball(0.34, 0.27).at(0, 1.08, 0), loft([(1.22, 0.32), (1.3, 0.34)], circle(8)), plank(0.03, 0.75, 0.03).at(0, 1.3, 0))
    add("leaves light", loft([(1.29, 0.29), (1.32, 0.27)], circle(8)))


# By the way


def boulder(add):
    add("stone shade", stone(1, 0.85).at(0, 0.15, 0), stone(0.5, 0.42, 6).at(0.95, 0, 0.35))
    add("stone", stone(0.7, 0.55, 6).at(-0.25, 0.6, -0.1))
    add("leaves", stone(0.42, 0.16, 6).at(-0.3, 1.08, -0.1))


def bush(add):
    add("leaves", stone(0.75, 0.62).at(0, 0.35, 0), stone(0.5, 0.42).at(0.55, 0.22, 0.3))
    add("leaves light", stone(0.5, 0.4).at(-0.25, 0.65, 0.15))
    for x, y, z in ((0.3, 0.62, 0.58), (-0.5, 0.5, 0.55), (0.75, 0.45, 0.62), (-0.1, 0.98, 0.3), (-0.62, 0.55, -0.3), (0.25, 0.75, -0.5)):
        add("tabard", ball(0.07, sides=4, rings=2).at(x, y, z))


def log(add):
    """A fallen trunk, 2.6 m along x."""
    add("timber", loft([(-1.3, 0.32), (1.25, 0.27)], circle(7)).turned(z=90).at(0, 0.22, 0), pole(0.1, 0.5).turned(z=-30).at(0.4, 0.35, 0.05))
    add("horn", *(loft([(-0.02, 0.24), (0.02, 0.22)], circle(7)).turned(z=90).at(x, 0.22, 0) for x in (-1.26, 1.3)))
    add("leaves", stone(0.3, 0.1, 5).at(-0.5, 0.47, 0.05))
    mushrooms(lambda colour, *shapes: add(colour, *(shape.at(0.2, 0, 0.6) for shape in shapes)))


def mushrooms(add):
    for x, z, size in ((0, 0, 1), (0.28, 0.12, 0.7), (-0.2, 0.2, 0.55)):
        add("white", loft([(-0.05, 0.06 * size), (0.24 * size, 0.045 * size)], circle(5)).at(x, 0, z))
        add("tabard", loft([(0.2 * size, 0.17 * size), (0.27 * size, 0.15 * size), (0.36 * size, 0.04 * size)], circle(7)).at(x, 0, z))


def signpost(add):
    """Its upper arm points along x, and the lower one back."""
    add("timber", pole(0.1, 2.2).at(0, -0.2, 0))
    for side, y, colour in ((1, 1.5, "wood"), (-1, 1.12, "wood")):
        add(colour, plank(0.9, 0.28, 0.08).at(0.25 * side, y, 0.1), loft([(0, 0.14, 0.04), (0.2, 0.01, 0.04)], CORNERS).turned(z=-90 * side).at(0.7 * side, y + 0.14, 0.1))
    add("gold", ball(0.11).at(0, 2.03, 0))


def fence(add):
    """Three metres, along x."""
    add("timber", *(plank(0.2, 1.25, 0.2).at(x, -0.2, 0) for x in (-1.4, 0.1)))
    add("wood", plank(3, 0.15, 0.09).turned(z=1.5).at(0, 0.42, 0.08), plank(3, 0.15, 0.09).turned(z=-1).at(0, 0.78, 0.08))


# Ways. Each is a list of places, through which it winds.


def along(places, step):
    """Places on a soft line, that many metres apart, each with the way it leads there."""
    ends = [places[0], *places, places[-1]]
    for (ax, az), (bx, bz), (cx, cz), (dx, dz) in zip(ends, ends[1:], ends[2:], ends[3:]):
        count = max(round(hypot(cx - bx, cz - bz) / step), 1)
        for i in range(count + ((cx, cz) == places[-1])):
            t = i / count

            def at(a, b, c, d):
                place = b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)))
                return place, (c - a) / 2 + t * (2 * a - 5 * b + 4 * c - d) + 1.5 * t * t * (3 * (b - c) + d - a)

            (x, east), (z, north) = at(ax, bx, cx, dx), at(az, bz, cz, dz)
            length = hypot(east, north) or 1
            yield x, z, east / length, north / length


def strip(line, width, up, ground, rough=0.2):
    """A band on the ground with uneven edges, apart from its ends, where another may go on."""
    points = []
    for i, (x, z, east, north) in enumerate(line):
        for side in (-1, 1):
            uneven = chance.uniform(-rough, rough)
            off = side * (width / 2 + (uneven if 0 < i < len(line) - 1 else 0))
            px, pz = x - north * off, z + east * off
            points.append((px, ground(px, pz) + up, pz))
    quads = range(0, len(points) - 2, 2)
    return Shape(points, [corners for i in quads for corners in ((i, i + 1, i + 3), (i, i + 3, i + 2))])


def clearing(x, z, radius, up, ground):
    """Trodden ground around a fire."""
    rim = [(x + sin(a / 14 * 2 * pi) * r, z + cos(a / 14 * 2 * pi) * r) for a in range(14) for r in [radius * chance.uniform(0.85, 1.1)]]
    points = [(px, ground(px, pz) + up, pz) for px, pz in [(x, z), *rim]]
    return Shape(points, [(0, i + 1, (i + 1) % 14 + 1) for i in range(14)])


def town_way(add):
    """From the gate round the monsters' hill to the portal, in stepping stones on trodden earth."""
    line = list(along([(-6.5, 0.6), (-7.3, 5), (-8.1, 10), (-10.8, 14.8), (-14.5, 17.6), (-19.3, 19.4), (-20, 22)], 1.1))
    add("earth", strip(line, 1.9, 0.05, height), clearing(-25.3, 18.2, 2.6, 0.03, height))
    stepping_stones(add, line, height)


def stepping_stones(add, line, ground):
    for x, z, _, _ in line:
        x, z = x + chance.uniform(-0.35, 0.35), z + chance.uniform(-0.35, 0.35)
        add(chance.choice(("cobble", "stone")), loft([(-0.1, 0.42), (0.1, 0.34)], circle(6)).turned(y=chance.uniform(0, 60)).at(x, ground(x, z), z))


# Flowers have colours of their own and bend in the wind; a vertex's alpha is how far.

GREEN = 0.3, 0.5, 0.22
PETALS = {"Daisies": ((1, 0.98, 0.92), (1, 0.78, 0.2)), "Poppies": ((0.9, 0.3, 0.22), (0.25, 0.14, 0.2)), "Bells": ((0.52, 0.5, 0.92), (0.95, 0.9, 1))}


class Bed:
    def __init__(self):
        self.vertices, self.colours, self.indices = [], [], []

    def fan(self, points, colour, bends):
        first = len(self.vertices)
        self.vertices += points
        self.colours += [(*colour, bends)] * len(points)
        self.indices += [first + corner for i in range(1, len(points) - 1) for corner in (0, i, i + 1)]

    def flower(self, x, y, z, petals, middle):
        tall, turn, size = chance.uniform(0.28, 0.5), chance.uniform(0, pi), chance.uniform(0.085, 0.12)
        dx, dz = cos(turn) * 0.035, sin(turn) * 0.035
        self.fan([(x - dx, y - 0.1, z - dz), (x, y + tall, z), (x + dx, y - 0.1, z + dz)], GREEN, tall / 2)
        leans = chance.uniform(0.3, 0.7)  # its face looks up and to one side
        for radius, up, colour, corners in ((size, 0, petals, 6), (size * 0.45, 0.012, middle, 4)):
            rim = [(cos(a / corners * 2 * pi), sin(a / corners * 2 * pi)) for a in range(corners)]
            self.fan([(x + radius * u, y + tall + up + radius * leans * (u * cos(turn) + v * sin(turn)), z + radius * v) for u, v in rim], colour, tall / 2)

    def write(self, name):
        rows = {"vertices": self.vertices, "colors": self.colours}
        lists = {kind: [[round(value, 3 if kind == "vertices" else 2) for value in row] for row in rows[kind]] for kind in rows}
        (FOLDER / f"{name}.mesh").write_text(json.dumps({**lists, "indices": self.indices}, separators=(",", ":")) + "\n")


def bed(name):
    """Two metres of flowers of one kind."""
    flowers = Bed()
    for _ in range(13):
        flowers.flower(chance.gauss(0, 0.6), 0, chance.gauss(0, 0.5), *PETALS[name])
    flowers.write(name)


def grass():
    """Three metres of tufts."""
    blades, light = Bed(), (0.66, 0.82, 0.36)
    for _ in range(5):
        x, z = chance.gauss(0, 0.8), chance.gauss(0, 0.8)
        for _ in range(16):
            px, pz, turn, tall = x + chance.gauss(0, 0.25), z + chance.gauss(0, 0.25), chance.uniform(0, pi), chance.uniform(0.25, 0.55)
            dx, dz = cos(turn) * 0.07, sin(turn) * 0.07
            first = len(blades.vertices)
            blades.vertices += [(px - dx, -0.1, pz - dz), (px + (px - x) * 0.4, tall, pz + (pz - z) * 0.4), (px + dx, -0.1, pz + dz)]
            blades.colours += [(*GREEN, 0), (*light, tall), (*GREEN, 0)]
            blades.indices += [first, first + 1, first + 2]
    blades.write("Blades")


def hillside():
    """Flowers on the slopes of the town's hill."""
    flowers = Bed()
    for kind, x, z in (("Daisies", -10, 6), ("Poppies", -13.5, 8), ("Bells", -18, 10.5), ("Poppies", -22, 2), ("Daisies", -20, 6.5), ("Bells", -12, -1.5), ("Daisies", -15.5, 13.2), ("Poppies", -17, 20), ("Daisies", -22.8, 21)):
        for _ in range(8):
            px, pz = x + chance.gauss(0, 0.7), z + chance.gauss(0, 0.7)
            flowers.flower(px, height(px, pz), pz, *PETALS[kind])
    flowers.write("Hillside")


def flame():
    """Tongues of fire; a vertex's alpha is how far it licks."""
    fire = Bed()
    for tongues, radius, tall, colour in ((6, 0.34, 0.75, (0.95, 0.32, 0.1)), (5, 0.22, 0.62, (1, 0.62, 0.14)), (3, 0.1, 0.42, (1, 0.92, 0.5))):
        for i in range(tongues):
            x, z = sin(i * 2 * pi / tongues) * radius, cos(i * 2 * pi / tongues) * radius
            top = x * 0.5, tall * chance.uniform(0.8, 1.2), z * 0.5
            rim = [(x + sin(a * 2 * pi / 4) * 0.16, 0.02, z + cos(a * 2 * pi / 4) * 0.16) for a in range(4)]
            for a in range(4):
                first = len(fire.vertices)
                fire.vertices += [rim[a], top, rim[(a + 1) % 4]]
                fire.colours += [(*colour, 0), (*colour, 1), (*colour, 0)]
                fire.indices += [first, first + 1, first + 2]
    fire.write("Flame")


# What stands beyond the town's gate: x, z, and degrees from north. It is out of reach of the monsters, who don't know what
# stands in their way.
TOWN = {
    "Hearth": [(-25.3, 18.2, 0)], "Tent": [(-28.3, 18.9, 100), (-27.4, 14.7, 40)], "Log": [(-23.7, 19.9, 50)],
    "Banner": [(-22.9, 16, -20), (-24.7, 6.2, 75), (-24.9, 0.7, 100), (-23.6, 10.9, 50)], "Palisade": [(-25.4, 3.5, 92)],
    "Boulder": [(-10.8, 19.5, 30), (-27.6, -1.8, 100), (-13.6, -13.2, 200)], "Signpost": [(-6.7, 14.4, -45)],
    "Bush": [(-11.8, 20.6, 0), (-15.2, 21.2, 120), (-22.6, 25.2, 60)],
}  # fmt: skip
CAMP = [(mesh, x, z, yaw, round(height(x, z), 2)) for mesh, places in TOWN.items() for x, z, yaw in places]


def wayside():
    figure = Figure("Wayside")
    figure.settings = {"material": {"shader": {"asset": "Assets/Resources/shader/Scene/Scenery.shader"}}}
    shapes = {"Tent": tent, "Palisade": palisade, "Banner": banner, "Hearth": hearth, "Boulder": boulder, "Bush": bush,
              "Log": log, "Mushrooms": mushrooms, "Signpost": signpost, "Fence": fence, "Footpath": town_way}  # fmt: skip
    for name, put_shape in shapes.items():
        put_shape(Group(figure.mesh(name)))
    figure.mesh("Shadows")(None, "ink", *standing(figure, CAMP))
    return figure


if __name__ == "__main__":
    palette.write(FOLDER, ["Palette"])
    gltf.write(FOLDER, wayside())
    for kind in PETALS:
        bed(kind)
    grass(), hillside(), flame()
    plant("Pitched", (thing(*place, glb="Wayside") for place in CAMP))
