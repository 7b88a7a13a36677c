#!/usr/bin/env python3
"""Makes what is seen of the sample's town in content/Assets/Resources/MapRes/town/: houses, wall, trees and hills
(Town.glb) and a tuft of grass, and plants them in the scene. What can be bumped into stands in data/ground.json, and
must stand in the same places. The ground's light map has the shade of all that stands still."""

import json
import random
import re
from math import atan2, copysign, cos, degrees, hypot, pi, sin
from pathlib import Path

import painting
import shade
from toys import gltf, palette
from toys.figure import Figure
from toys.shapes import Shape, ball, block, circle, loft, scaled, square, unit

CONTENT = Path(__file__).resolve().parents[2] / "content/Assets/Resources"
FOLDER, SCENE = CONTENT / "MapRes/town", CONTENT / "Scene/MapRes/town/town.varne"
ASSETS = "Assets/Resources/MapRes/town/"
GROUND = json.loads(re.sub(r"//.*", "", (FOLDER / "data/ground.json").read_text()))
LEVEL, EDGE, WALL = 1, 31, -4  # the height of flat ground, and where fence and wall run
POND = 3, -14
# What may hide the hero, and goes as a whole when it does: x, z, yaw, height and size. Copies in a row are drawn at once.
THINGS = [("Hall", 13, 0), ("Porch", 0, 0), ("Column", 7.2, -4.5), ("Column", 7.2, 4.5), ("Portal", -20, 24, 0, 1)]
THINGS += [("Cottage", 22, 16, -20), ("House", 24, -18, 15), ("House", 9, 22, -80), ("Crate", 2, 12, 25), ("Crate", 3.9, 13, 50, 0.25, 0.75)]
THINGS += [(mesh, WALL, side * z) for mesh, z in (("Tower", 3.9), ("Wall", 17.5)) for side in (-1, 1)]
UNMIRRORED = "Crate", "Portal"  # too low and far off to be seen in the pond
LIT = 128  # the side of the square that the light map covers
chance = random.Random(7)


def height(x, z):
    rows, cell = GROUND["heights"], GROUND["cellSize"]
    column, row = (x + 32) / cell, (32 - z) / cell
    if not (0 <= column < len(rows) - 1 and 0 <= row < len(rows) - 1):
        return LEVEL
    c, r, u, v = int(column), int(row), column % 1, row % 1
    corners = ((0, 0, (1 - u) * (1 - v)), (1, 0, u * (1 - v)), (0, 1, (1 - u) * v), (1, 1, u * v))
    return sum(int(rows[r + j][c + i], 36) * share for i, j, share in corners) * GROUND["heightStep"]


def box(x, y, z, bevel=0.12):
    """By its whole sizes, standing on the ground."""
    edge = min(bevel, min(x, y, z) * 0.2)
    return block(x / 2, y / 2, z / 2, 2 * edge / max(x, z)).at(0, y / 2, 0)


def gable(width, rise, length):
    """Its ridge runs along z."""
    return loft([(0, width / 2, length / 2), (rise, 0.04, length / 2)], square(0))


class Group:
    """Adds shapes to a mesh, all turned and moved alike."""

    def __init__(self, put, x=0, y=0, z=0, yaw=0):
        self.put, self.place, self.yaw = put, (x, y, z), yaw

    def __call__(self, colour, *shapes):
        self.put(None, colour, *(shape.turned(y=self.yaw).at(*self.place) for shape in shapes))


def roof(add, colour, width, rise, length, y):
    add("plaster", gable(width - 1.2, rise * (width - 1.2) / width, length - 1.2).at(0, y, 0))
    slope, rows = hypot(width / 2, rise), 5
    pitch = degrees(atan2(rise, width / 2))
    for row in range(rows):
        share = (row + 0.5) / rows
        tiles = box(slope / rows * 1.2, 0.16, length).turned(z=-pitch + 5).at(width / 2 * (1 - share), y + rise * share - 0.2, 0)
        add(colour if row % 2 else colour + " shade", tiles.on(1), tiles.on(-1))
    add(colour + " shade", box(0.5, 0.3, length + 0.1).at(0, y + rise - 0.22, 0))


def relief(wall, *shapes):
    """The fronts alone of flat shapes on a wall at that x. From within the house, where the camera may stand, neither
    they nor the wall are seen."""
    for shape in shapes:
        out = [x * copysign(1, wall) for x, _, _ in (unit(shape.normal(corners)) for corners in shape.triangles)]
        yield Shape(shape.points, [corners for corners, x in zip(shape.triangles, out) if x > 0.3]).trimmed()


def window(add, x, y, z):
    """In a wall that faces along x."""
    add("wood", *relief(x, box(0.08, 1.3, 1.1).at(x, y, z), box(0.16, 0.12, 1.4).at(x, y - 0.08, z)))
    panes = (box(0.12, 0.46, 0.38).at(x, y + 0.14 + i * 0.56, z + j * 0.24) for i in (0, 1) for j in (-1, 1))
    add("glass", *relief(x, *panes))


def door(add, x, y, width=1.3, tall=2.2):
    add("dark leather", *relief(x, box(0.08, tall + 0.2, width + 0.4).at(x, y, 0)))
    add("wood", *relief(x, *(box(0.12, tall, width / 3 - 0.03).at(x, y, i * width / 3) for i in (-1, 0, 1))))
    add("gold", *relief(x, ball(0.07).at(x + copysign(0.06, x), y + 1.05, width * 0.3)))


def walls(add, width, tall, length, y):
    add("plaster", box(width, tall, length).at(0, y, 0))
    add("stone", box(width + 0.16, 0.7, length + 0.16).at(0, y - 0.2, 0))
    add("timber", box(width + 0.14, 0.26, length + 0.14).at(0, y + tall - 0.3, 0))
    add("timber", *(box(0.34, tall, 0.34).at(i * (width / 2 - 0.08), y, j * (length / 2 - 0.08)) for i in (-1, 1) for j in (-1, 1)))


def house(put, width, length, colour):
    add = Group(put, y=LEVEL)
    walls(add, width, 3.2, length, 0)
    roof(add, colour, width + 1.2, width * 0.42, length + 1.2, 3.15)
    door(add, -width / 2, 0)
    for side in (-1, 1):
        for along in (-1, 1):
            window(add, side * width / 2, 1.2, along * length * 0.3)
        window(Group(put, y=LEVEL, yaw=90), side * length / 2, 1.2, 0)
    add("stone", box(0.8, 2.2, 0.8).at(width * 0.2, 4.2, length * 0.25), box(1, 0.2, 1).at(width * 0.2, 6.3, length * 0.25))


def hall(put, put_porch, put_column, put_terrace):
    Group(put_terrace)("stone", box(12, 1.2, 16).at(12, 1, 0), box(0.8, 0.8, 6).at(5.6, 1, 0), box(0.8, 0.4, 6).at(4.8, 1, 0))
    put_column(None, "white", loft([(2.2, 0.5), (2.5, 0.5), (2.55, 0.35), (5.8, 0.3), (5.85, 0.48), (6.1, 0.48)]))
    add = Group(put_porch)
    add("timber", box(2.8, 0.3, 10.2).at(7.9, 6.05, 0))
    add("roof", box(3.3, 0.18, 10.8).turned(z=14).at(7.85, 6.6, 0))
    add = Group(put, y=2.2)
    walls(add, 8, 4.6, 12, 0)
    roof(add, "roof", 9.4, 3.4, 13.4, 4.55)
    door(add, -4, 0, 2.2, 2.9)
    for z in (-3.4, 3.4):
        window(add, -4, 1.5, z), window(add, 4, 1.5, z)
    for x in (-6, 6):
        for z in (-1.8, 1.8):
            window(Group(put, y=2.2, yaw=90), x, 1.5, z)
    add("plaster", box(2.2, 3, 2.2).at(0, 7, 0))
    add("slate", loft([(10, 1.6), (10.5, 1), (12.6, 0.05)], square(0.1)))
    add("gold", ball(0.22).at(0, 12.7, 0), loft([(0, 0.7), (0.1, 0.7)], circle(12)).turned(z=90).at(-1.1, 9, 0))
    add("ink", box(0.06, 0.5, 0.08).at(-1.22, 9, 0), box(0.06, 0.08, 0.4).at(-1.22, 8.96, 0.16))


def crate(put, size=1.6):
    add = Group(put, y=LEVEL)
    add("wood", box(size - 0.1, size - 0.3, size - 0.1))
    add("timber", box(size, 0.16, size), box(size, 0.16, size).at(0, size - 0.42, 0))
    add("timber", *(box(0.18, size - 0.27, 0.18).at(i * (size / 2 - 0.07), 0, j * (size / 2 - 0.07)) for i in (-1, 1) for j in (-1, 1)))


def masonry(u, v):
    """The relief of two metres of a wall: its stones have broken edges, and none is quite upright."""
    course, y = divmod(v * 6, 1)
    stone, x = divmod(u * 3 + course % 2 / 2, 1)
    lean = random.Random(int(course * 3 + stone % 3))
    beside, below = (x - 0.5) * 2 / 3, (y - 0.5) / 3  # metres from the stone's middle
    side = copysign(painting.smooth(0.285, 0.325, abs(beside)), beside) + lean.uniform(-0.1, 0.1)
    top = copysign(painting.smooth(0.12, 0.16, abs(below)), below) + lean.uniform(-0.1, 0.1)
    return (*(0.5 + 0.5 * part for part in unit((0.8 * side, 0.8 * top, 1))), 1)


def wall(put):
    """On one side of the gate."""
    add = Group(put, y=LEVEL - 0.2)
    add(None, box(0.8, 2.1, 27), *(box(0.8, 0.4, 0.9).at(0, 2.1, 1.8 * i) for i in range(-7, 8)))
    add("stone shade", box(1, 0.35, 27), box(1, 0.2, 27).at(0, 2, 0))
    add("stone", *(box(0.9, 0.1, 1).at(0, 2.45, 1.8 * i) for i in range(-7, 8)))
    for i in range(-9, 10):  # some of its stones stand out
        course = round(3 * chance.uniform(1.1, 2.3))
        stone = round(1.5 * 1.3 * i) + (course + 1) % 2 / 2
        add("stone shade", box(0.9, 0.31, 0.64).at(0, course / 3 - LEVEL + 0.21, stone / 1.5 + 0.4))


def tower(put):
    """One of the gate's two."""
    add = Group(put, y=LEVEL - 0.2)
    add(None, box(1.4, 3.6, 1.4))
    add("stone shade", box(1.7, 0.35, 1.7), box(1.7, 0.25, 1.7).at(0, 3.5, 0))
    add("slate", loft([(3.75, 1), (5.1, 0.04)], square(0.1)))
    add("gold", ball(0.14).at(0, 5.15, 0))
    add("tabard", box(1.5, 1.3, 0.8).at(0, 1.9, 0))


def fence(put):
    for yaw in range(0, 360, 90):
        add = Group(put, y=LEVEL - 0.1, yaw=yaw)
        add("timber", *(box(0.24, 1.4, 0.24).at(EDGE, 0, z) for z in range(-EDGE, EDGE, 2)))
        add("wood", *(box(0.1, 0.18, 2 * EDGE).at(EDGE, y, 0) for y in (0.5, 1)))


def wing(put):
    """Of the gate: its hinge is the origin."""
    add = Group(put)
    add("wood", *(box(0.16, 2.1 + 0.5 * sin(i / 7 * pi / 2), 0.38).at(0, 0.05, 0.2 + 0.4 * i) for i in range(8)))
    add("dark steel", *(box(0.24, 0.16, 3.1).at(0, y, 1.6) for y in (0.45, 1.65)))
    add("gold", ball(0.2, 0.12, 0.12).at(0, 1.15, 2.9))


def paving(put):
    add = Group(put)
    for i in range(-14, 6):
        for j in range(-8, 9):
            x, z = i * 0.8 + chance.uniform(-0.07, 0.07), (j + i % 2 / 2) * 0.8
            is_road = abs(z) < 1.7 and chance.random() > (-5 - x) / 6
            if is_road or hypot(x - 1.2, z) < 4.3 and x > -3:
                stone = loft([(-0.05, 0.42), (0.035, 0.36)], circle(6)).turned(y=chance.uniform(-12, 12))
                add(chance.choice(("cobble", "cobble", "stone")), stone.at(x, height(x, z), z))


def trunk(add, size):
    add("timber", loft([(0, 0.34 * size), (0.4 * size, 0.22 * size), (2 * size, 0.18 * size)], circle(6)))


def fir(add, size=1):
    trunk(add, size)
    for i, colour in enumerate(("fir shade", "fir", "fir")):
        add(colour, loft([(0, (1.6 - 0.4 * i) * size), (1.9 * size, 0.03)], circle(7)).at(0, (1.2 + i) * size, 0))


def oak(add, size=1):
    trunk(add, size)
    add("leaves", ball(1.5 * size, 1.3 * size).at(0, 3 * size, 0))
    add("leaves light", ball(size).at(0.9 * size, 2.5 * size, 0.4), ball(0.8 * size).at(-0.8 * size, 2.4 * size, -0.5))


def trees(put):
    for solid in GROUND["solids"]:
        if solid.get("radius") == 0.3:  # a trunk
            (x, _, z), size, yaw = solid["position"], chance.uniform(1, 1.3), chance.uniform(0, 360)
            THINGS.append((chance.choice(("Fir", "Oak")), x, z, round(yaw), round(height(x, z) - 0.2, 2), round(size, 2)))
    for i in range(64):  # beyond where the camera comes that looks over the fence
        angle, far = i / 64 * 2 * pi, chance.uniform(43, 51)
        reach = far / max(abs(sin(angle)), abs(cos(angle)))
        x, z, size = sin(angle) * reach, cos(angle) * reach, chance.uniform(1.2, 1.9)
        chance.choice((fir, oak))(Group(put, x, height(x, z) - 0.2, z, chance.uniform(0, 360)), size)


def hills(put, put_hill):
    for yaw in range(0, 360, 90):
        flat = Shape([(32, 0, -32), (32, 0, 200), (200, 0, 200), (200, 0, -32)], [(0, 1, 2), (0, 2, 3)])
        Group(put, y=LEVEL, yaw=yaw)("meadow", flat)
    for i in range(30):
        angle, far = i / 15 * 2 * pi + chance.uniform(-0.1, 0.1), 82 if i < 15 else 125
        wide, tall = chance.uniform(22, 30) * far / 82, chance.uniform(8, 14) * (far / 82) ** 2.2
        mound = loft([(0, wide), (tall * 0.55, wide * 0.62), (tall * 0.9, wide * 0.28), (tall, 0.5)], circle(7))
        Group(put_hill, sin(angle) * far, LEVEL - 0.5, cos(angle) * far, chance.uniform(0, 360))("meadow" if i < 15 else "fir", mound)


def shore(put):
    add = Group(put)
    for _ in range(16):
        angle, size = chance.uniform(0, 2 * pi), chance.uniform(0.2, 0.5)
        x, z = POND[0] + sin(angle) * 4.8, POND[1] + cos(angle) * 4.8
        add("stone shade", ball(size, size * 0.6, sides=5, rings=3).turned(y=chance.uniform(0, 70)).at(x, height(x, z), z))
    for x, z in ((-1.4, 0.8), (-0.6, 1.7), (1.8, -1), (1.2, 2.2)):
        add("leaves light", loft([(0, 0.38), (0.03, 0.38)], circle(7)).at(POND[0] + x, 0.7, POND[1] + z))
    add("nose", ball(0.13, 0.1).at(POND[0] - 1.4, 0.8, POND[1] + 0.8))


def lantern(put):
    add = Group(put)
    add("dark leather", loft([(-0.1, 0.16), (0.3, 0.07), (2.1, 0.05), (2.15, 0.16)], circle(6)))
    add("amber", loft([(2.15, 0.13), (2.55, 0.19)], circle(6)))
    add("dark leather", loft([(2.55, 0.27), (2.8, 0.02)], circle(6)))


def portal(put):
    """One walks through it along z."""
    add = Group(put)
    add("cobble", loft([(-0.3, 2.2), (0.06, 2)], circle(10)))
    for side in (-1, 1):
        add("stone", *(box(0.7 - 0.06 * i, 0.78, 0.8 - 0.06 * i).turned(y=5 * (i % 2) - 3).at(side * 1.45, 0.76 * i, 0) for i in range(4)))
    add("stone shade", box(4, 0.45, 0.85).at(0, 3.02, 0), box(2.4, 0.35, 0.7).at(0, 3.45, 0))
    add("gold", ball(0.2).at(0, 3.95, 0))


def town():
    figure = Figure("Town")
    figure.light_maps["Land"] = LIT
    figure.settings = {"material": {"shader": {"asset": "Assets/Resources/shader/Scene/Scenery.shader"}}}
    put_ground, put_shadow = figure.mesh("Grounds"), figure.mesh("Shadows")
    put_both = lambda *parts: (put_ground(*parts), put_shadow(*parts))  # what stands there and never goes
    house(figure.mesh("Cottage"), 8, 6, "slate")
    house(figure.mesh("House"), 6, 8, "roof")
    hall(*map(figure.mesh, ("Hall", "Porch", "Column")), put_both)
    wall(figure.mesh("Wall"))
    tower(figure.mesh("Tower"))
    crate(figure.mesh("Crate"))
    put = figure.mesh("Land")
    hills(put, put_ground), fence(put), paving(put), shore(put)
    trees(put_both), fir(Group(figure.mesh("Fir"))), oak(Group(figure.mesh("Oak")))
    wing(figure.mesh("Wing"))
    lantern(figure.mesh("Lantern"))
    portal(figure.mesh("Portal"))
    Group(figure.mesh("Water"))("glass", loft([(-0.1, 5.6), (0, 5.6)], circle(12)))
    put_shadow(None, "ink", *standing(figure, THINGS))
    return figure


def standing(figure, things):
    """The shapes of all of them. One mesh of these throws all their shadows, in one draw call."""
    for mesh, x, z, *rest in things:
        yaw, y, size = (*rest, *(0, 0, 1)[len(rest) :])
        for shape, _, _ in figure.meshes[mesh]:
            yield Shape([scaled(point, size) for point in shape.points], shape.triangles).turned(y=yaw).at(x, y, z)


def tuft():
    """A vertex's alpha is how far it gives way."""
    vertices, colours = [], []
    for blade in range(34):
        x, z, turn, tall = chance.gauss(0, 0.42), chance.gauss(0, 0.42), chance.uniform(0, pi), chance.uniform(0.3, 0.62)
        dx, dz = cos(turn) * 0.07, sin(turn) * 0.07
        tip = x * 1.25, tall, z * 1.25
        vertices += [(x - dx, -0.15, z - dz), tip, (x + dx, -0.15, z + dz)]
        colours += [(0.3, 0.5, 0.22, 0), (0.66, 0.82, 0.36, tall), (0.3, 0.5, 0.22, 0)]
        if blade % 12 == 0:  # a flower
            vertices += [(tip[0] + cos(a) * 0.08, tall + sin(a) * 0.08, tip[2] + sin(a) * 0.04) for a in (0, 1.6, 3.1, 0, 3.1, 4.7)]
            colours += [(1, 0.97, 0.88, tall) if blade else (1, 0.8, 0.25, tall)] * 6
    rounded = lambda rows: [[round(value, 2) for value in row] for row in rows]
    return {"vertices": rounded(vertices), "colors": rounded(colours), "indices": list(range(len(vertices)))}


def mesh_at(mesh, material, **rest):
    return [{"type": "MeshFilter", "mesh": {"asset": mesh}}, {"type": "MeshRenderer", "materials": [{"asset": material}], **rest}]


def thing(mesh, x, z, yaw=0, y=0, size=1, glb="Town"):
    layer = 0 if glb != "Town" or mesh in UNMIRRORED else 12  # which the pond mirrors
    node = {"name": mesh, "layer": layer, "position": [x, y, z], "euler": [0, yaw, 0], "scale": [size] * 3}
    material = "Masonry.mat" if mesh in ("Tower", "Wall") else f"{glb}/Paint.mat"
    return {**node, "components": mesh_at(f"{ASSETS}{glb}/{mesh}.mesh", ASSETS + material, shadowCasting="Off")}


def plant(what, nodes):
    """The scene's lines between two marks."""
    lines = [json.dumps(node) for node in nodes]
    between = lambda m: m[1] + m[2] + ",\n".join(m[1] + line for line in lines) + "\n" + m[3]
    SCENE.write_text(re.sub(rf"( *)(// {what} by .*?\n).*?( *// up to here)", between, SCENE.read_text(), flags=re.S))


def tufts():
    beds = ((-12, 1, 4.5, 22), (-13, -8, 3, 6), (-1, 8, 1.2, 4), (-1, -7, 1.2, 4), (6, 15, 3, 8), (11, -14, 2.5, 7))
    parts = [*mesh_at(ASSETS + "Tuft.mesh", ASSETS + "Grass.mat"), {"type": "ZoScnSkillAffectedGrass"}]
    for x, z, spread, count in beds:
        for i in range(count):
            angle, far = i * 2.4, spread * 1.5 * ((i + 0.5) / count) ** 0.5
            px, pz = round(x + sin(angle) * far, 1), round(z + cos(angle) * far, 1)
            if abs(pz) > 2.4 or px < -10:
                yield {"name": "Tuft", "position": [px, round(height(px, pz), 2), pz], "euler": [0, chance.randrange(360), 0], "components": parts}


if __name__ == "__main__":
    palette.write(FOLDER, ["Palette"])
    figure = town()
    gltf.write(FOLDER, figure)
    painting.paint("MapRes/town/Masonry.png", 128, 128, masonry)
    still = [shape for shape, _, _ in figure.meshes["Shadows"]]
    shade.bake(FOLDER / "Light.png", still, height, -LIT / 2, -LIT / 2, LIT, LIT, LIT / 512)
    (FOLDER / "Tuft.mesh").write_text(json.dumps(tuft()) + "\n")
    plant("Built", (thing(*place) for place in sorted(THINGS))), plant("Planted", tufts())
