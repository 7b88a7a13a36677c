#!/usr/bin/env python3
"""Makes the sample's valley, 1,500 m long: its ground and what can be bumped into (data/ground.json), the shapes that
stand in it (Valley.glb) and its scene, which plants them, with pieces of the town. What happens there stands in
data/records.json."""

import json
import random
from math import atan2, cos, degrees, hypot, pi, radians, sin

import shade
from toys import gltf, palette
from toys.figure import Figure
from toys.shapes import Shape, add, ball, loft, rotated, rotation, scaled
from town import CONTENT, Group, box, fir, house, oak

FOLDER, SCENE = CONTENT / "MapRes/valley", CONTENT / "Scene/MapRes/valley/valley.varne"
TOWN, VALLEY = "Assets/Resources/MapRes/town/", "Assets/Resources/MapRes/valley/"
EFFECTS = "Assets/Resources/Effect/Common/"
NEAR, FAR = 704, 2196  # where the valley ends, in metres from the middle of the world
FORTS = 764, 2084  # old rings of walls
CELL, STEP, FLOOR = 8, 1, 2  # metres
EAST, NORTH = 2240, 96  # the ground's edges
LIT = NEAR - 64, -NORTH, 1600, 2 * NORTH  # the part that has a light map: its west, south, width and depth
chance = random.Random(7)


# The ground


def bend(x):
    """Where the valley's middle runs; straight ahead at the forts."""
    return 22 * sin((x - FORTS[0]) / 70)


def half_width(x):
    return 25 + 5 * sin(x / 37)


def beyond(x, z):
    """How far a place lies behind the edge of the valley's floor."""
    side, end = abs(z - bend(x)) - half_width(x), max(NEAR - x, x - FAR)
    return hypot(side, end) if side > 0 and end > 0 else max(side, end)


def slope(x, z):
    """A meadow, a bank that nobody can climb, and the hills above it."""
    away = beyond(x, z)
    hills = (3 + 3 * sin(x / 23 + z / 17)) * min(max(away - 30, 0) / 20, 1) if NEAR - 60 < x else 0
    return FLOOR + 0.28 * min(max(away, 0), 14) + 1.3 * min(max(away - 14, 0), 16) + hills


DIGITS = "0123456789abcdefghijklmnopqrstuvwxyz"
ROWS = [[round(slope(x, z) / STEP) for x in range(-EAST, EAST + 1, CELL)] for z in range(NORTH, -NORTH - 1, -CELL)]


def height(x, z):
    (c, u), (r, v) = divmod((x + EAST) / CELL, 1), divmod((NORTH - z) / CELL, 1)
    corners = ((0, 0, (1 - u) * (1 - v)), (1, 0, u * (1 - v)), (0, 1, (1 - u) * v), (1, 1, u * v))
    return sum(ROWS[int(r) + j][int(c) + i] * share for i, j, share in corners) * STEP


# What stands on it: solids for ground.json, and nodes for the scene

solids, shady, nodes = [], [], {"StaticBuilding": [], "Tree": [], "Grass": []}


def mesh_at(path, material):
    return [{"type": "MeshFilter", "mesh": {"asset": path}}, {"type": "MeshRenderer", "materials": [{"asset": material}]}]


def place(group, mesh, x, z, yaw=0.0, scale=1.0, y=None, material=VALLEY + "Valley/Paint.mat", more=(), layer=12, **rest):
    node = {"name": mesh.rsplit("/", 1)[-1], "layer": layer, "position": [round(v, 2) for v in (x, height(x, z) if y is None else y, z)]}
    if layer == 12:  # what throws shadows
        shady.append((mesh, node["position"], yaw, scale))
    if yaw:
        node["euler"] = [0, round(yaw) % 360, 0]
    if scale != 1:
        node["scale"] = [round(scale, 2)] * 3
    path = mesh if "/" in mesh else VALLEY + "Valley/" + mesh
    nodes[group].append({**node, "components": [*mesh_at(path + ".mesh", material), *more], **rest})


def solid(x, y, z, **shape):
    solids.append({"position": [round(v, 2) for v in (x, y, z)], **shape})


def fort(x, z, radius=11):
    """Twelve walls, each turned by 30 degrees against the next, with three of them gone."""
    for i in range(12):
        if i % 4 != 3:
            yaw = 30 * i
            px, pz = x + sin(radians(yaw)) * radius, z + cos(radians(yaw)) * radius
            place("StaticBuilding", "Wall", px, pz, yaw + 90 + 180 * (i % 2))
            solid(px, FLOOR + 1, pz, size=[0.9, 2.6, 5.8], euler=[0, yaw + 90, 0])


LOOKOUT, RISE, RAMP = 6, 2.2, 7  # a platform's side and height, and how long the way up is
RAILS = ((0, 2.8, 5.6, 0.12), (0, -2.8, 5.6, 0.12), (2.8, 0, 0.12, 5.6))  # x, z and size
TILT = degrees(atan2(RISE, RAMP))


def lookout(x, z, yaw):
    """A platform with a ramp, and rails so low that the camera looks over them."""
    place("StaticBuilding", "Lookout", x, z, yaw)
    solid(x, FLOOR + RISE / 2 - 0.2, z, size=[LOOKOUT, RISE + 0.4, LOOKOUT], euler=[0, yaw, 0])
    px, py, pz = rotated(ramp_middle(), rotation((0, yaw, 0)))
    solid(x + px, FLOOR + py, z + pz, size=[round(hypot(RISE, RAMP), 2), 0.4, 3], euler=[0, yaw, round(TILT, 2)])
    for rx, rz, length, width in RAILS:
        px, _, pz = rotated((rx, 0, rz), rotation((0, yaw, 0)))
        solid(x + px, FLOOR + RISE + 0.5, z + pz, size=[length, 1, width], euler=[0, yaw, 0])


def ramp_middle():
    """Of the plank whose upper side leads from the ground to the platform's edge."""
    half = 0.2
    return -(LOOKOUT + RAMP) / 2 + half * sin(radians(TILT)), RISE / 2 - half * cos(radians(TILT)), 0


def portal(x, z, yaw):
    shine = {"name": "Shine", "position": [0, 1.5, 0], "scale": [2.6, 3.6, 1], "components": mesh_at(EFFECTS + "Square.mesh", EFFECTS + "Glow.mat")}
    place("StaticBuilding", TOWN + "Town/Portal", x, z, yaw, children=[shine])
    for side in (-1, 1):
        px, _, pz = rotated((side * 1.45, 0, 0), rotation((0, yaw, 0)))
        solid(x + px, FLOOR + 1.6, z + pz, size=[0.7, 3.4, 0.8], euler=[0, yaw, 0])
    solid(x, FLOOR + 3.4, z, size=[4, 0.8, 0.8], euler=[0, yaw, 0])


# Where no trees and rocks come: x, z and radius.
KEPT_FREE = [(FORTS[0], 0, 17), (715, 0, 12), (808, 28, 7), (796, 9, 12), (826, 6, 8)]
KEPT_FREE += [(FORTS[1], 0, 17), (2120, -6, 12), (2130, 26, 8), (2180, 20, 12)]


def is_free(x, z, reach):
    return all(hypot(x - px, z - pz) > reach + far for px, pz, far in KEPT_FREE)


def wood():
    for x in range(NEAR - 20, FAR + 24, 13):
        for side in (-1, 1):
            for away, share in ((-7, 0.12), (4, 0.5), (11, 0.6), (18, 0.5), (24, 0.6), (33, 0.6)):
                px, pz = x + chance.uniform(-4, 4), bend(x) + side * (half_width(x) + away + chance.uniform(-3, 3))
                far = beyond(px, pz)
                if chance.random() > share or abs(pz) > NORTH - 4 or not is_free(px, pz, 2):
                    continue
                size, sunk = chance.uniform(1, 1.5), 0.8 if far > 14 else 0.3
                place("Tree", "Fir" if far > 15 or chance.random() < 0.4 else "Oak", px, pz, chance.uniform(0, 360), size, height(px, pz) - sunk, VALLEY + "Trees.mat")
                if far < 16:
                    solid(px, height(px, pz) + 1.5, pz, radius=0.3, height=3.6)


def rocks():
    for x in range(NEAR, FAR, 17):
        side, size = chance.choice((-1, 1)), chance.uniform(0.6, 1.5)
        px, pz = x + chance.uniform(-6, 6), bend(x) + side * (half_width(x) + chance.uniform(-2, 13))
        if is_free(px, pz, 3) and beyond(px, pz) < 13:
            place("StaticBuilding", "Rock", px, pz, chance.uniform(0, 360), size)
            solid(px, height(px, pz) + 0.3 * size, pz, radius=0.8 * size, height=1.2 * size)


def meadow():
    """Tufts of grass, where somebody walks."""
    for middle in (*range(712, 830, 9), *range(1990, 2190, 10)):
        for _ in range(3):
            x, z = middle + chance.uniform(-5, 5), bend(middle) + chance.uniform(-22, 22)
            more = [{"type": "ZoScnSkillAffectedGrass"}]
            place("Grass", TOWN + "Tuft", x, z, chance.uniform(0, 360), material=TOWN + "Grass.mat", more=more, layer=0)


def horizon():
    for x in range(NEAR - 130, FAR + 200, 95):
        for side in (-1, 1):
            px, pz = x + chance.uniform(-20, 20), side * chance.uniform(190, 230)
            place("StaticBuilding", "Hill", px, pz, chance.uniform(0, 360), chance.uniform(0.8, 1.4), 0, layer=10)
    for x, side in ((NEAR - 190, 0), (FAR + 190, 0)):
        place("StaticBuilding", "Hill", x, side, 20, 1.3, 0, layer=10)


# The shapes


def wall(put):
    add = Group(put, y=-0.3)
    add("stone", box(0.8, 2.2, 5.7))
    add("stone shade", box(1, 0.25, 5).at(0, 2.1, -0.3))
    for i in range(6):
        add("stone shade", box(0.92, 0.34, 0.7).at(0, 0.45 + 0.35 * (i * 2 % 5), i * 0.9 - 2.3))
    add("stone", box(0.8, 0.5, 1.1).at(0, 2.25, -1.9), box(0.8, 0.4, 0.9).at(0, 2.25, 0.6))


def lookout_shape(put):
    add = Group(put)
    add("stone", box(LOOKOUT, RISE + 0.3, LOOKOUT, 0.05).at(0, -0.3, 0))
    add("timber", box(hypot(RISE, RAMP), 0.4, 3, 0.05).at(0, -0.2, 0).turned(z=TILT).at(*ramp_middle()))
    for x, z in ((-1, -1), (1, -1), (-1, 1), (1, 1), (1, 0)):
        add("timber", box(0.24, 1, 0.24).at(x * 2.8, RISE, z * 2.8))
    add("wood", *(box(length, 0.12, width).at(x, RISE + 0.7, z) for x, z, length, width in RAILS))


def shapes():
    figure = Figure("Valley")
    figure.settings = {"material": {"shader": {"asset": "Assets/Resources/shader/Scene/Scenery.shader"}, "_Veil": 1}}
    fir(Group(figure.mesh("Fir"))), oak(Group(figure.mesh("Oak")))
    wall(figure.mesh("Wall")), lookout_shape(figure.mesh("Lookout"))
    Group(figure.mesh("Rock"))("stone shade", ball(1, 0.8, sides=6, rings=3), ball(0.6, 0.5, sides=5, rings=3).at(0.9, -0.1, 0.4))
    house(figure.mesh("Hut"), 0, 0, 0, 5, 6, "roof")
    Group(figure.mesh("Hill"))("fir", loft([(0, 95), (30, 62), (50, 30), (58, 2)], [(sin(i * pi / 4), cos(i * pi / 4)) for i in range(8)]))
    return figure


# The files


def bake(figure):
    """What of the valley's own shapes stands on the ground, in its light map."""
    still = []
    for mesh, position, yaw, scale in shady:
        turn = rotation((0, yaw, 0))
        for shape, _, _ in figure.meshes.get(mesh, ()):
            still.append(Shape([add(rotated(scaled(point, scale), turn), position) for point in shape.points], shape.triangles))
    west, south, width, depth = LIT
    shade.bake(FOLDER / "Light.png", still, height, west, south, width, depth, width / 2048)


def lines(items, indent):
    return ",\n".join(indent + json.dumps(item) for item in items)


def ground():
    rows = "".join(f'        "{"".join(DIGITS[value] for value in row)}",\n' for row in ROWS).rstrip(",\n")
    return (
        f"// Made by tools/art/valley.py.\n{{\n"
        f'    "cellSize": {CELL}, "blockSize": 32, "heightStep": {STEP},\n'
        f'    "heights": [\n{rows}\n    ],\n    "solids": [\n{lines(solids, " " * 8)}\n    ]\n}}\n'
    )


def scene():
    camera = {"name": "Camera", "tag": "MainCamera", "position": [NEAR + 10, 8, 0], "euler": [10, 90, 0],
              "components": [{"type": "Camera", "fieldOfView": 50}]}  # fmt: skip
    terrain = {"name": "Terrain", "layer": 10, "components": mesh_at(VALLEY + "data/ground.mesh", TOWN + "Ground.mat")}
    west, south, width, depth = LIT
    area = [2 * EAST / width, 2 * NORTH / depth, (-EAST - west) / width, (-NORTH - south) / depth]
    terrain["components"][1].update(lightMap=0, lightMapArea=[round(part, 4) for part in area])
    collider = {"type": "GroundCollider", "shape": {"asset": VALLEY + "data/ground.asset"}}
    groups = "".join(f'{{"name": "{name}", "children": [\n{lines(list_, " " * 12)}\n        ]}},\n        ' for name, list_ in nodes.items())
    return (
        "// Made by tools/art/valley.py. The light is set by Lua/Map.lua.\n"
        f'{{"roots": [\n    {json.dumps(camera)},\n    {json.dumps(terrain)},\n    {{"name": "valley", "children": [\n        {groups}'
        f'{{"name": "RigidbodyCollider", "components": [{json.dumps(collider)}]}},\n        {{"name": "SceneObj"}}\n    ]}}\n],\n'
        '"fog": {"on": true, "color": [0.8, 0.89, 0.96, 1], "start": 40, "end": 330},\n'
        f'"sky": {{"asset": "{TOWN}Sky.mat"}},\n"lightMaps": [{{"asset": "{VALLEY}Light.png"}}]}}\n'
    )


if __name__ == "__main__":
    for x in FORTS:
        fort(x, 0)
    portal(712, 0, 90), portal(808, 28, 45), portal(2130, 26, 45), portal(2184, 20, 90)
    lookout(796, 9, 30), lookout(2120, -6, 250)
    place("StaticBuilding", "Hut", 826, 6, 340, y=FLOOR - 1)  # it stands on the town's level
    solid(826, FLOOR + 2.3, 6, size=[5, 5.4, 6], euler=[0, 340, 0])
    wood(), rocks(), meadow(), horizon()

    (FOLDER / "data").mkdir(parents=True, exist_ok=True)
    SCENE.parent.mkdir(parents=True, exist_ok=True)
    palette.write(FOLDER, ["Palette"])
    figure = shapes()
    gltf.write(FOLDER, figure)
    bake(figure)
    (FOLDER / "data/ground.json").write_text(ground())
    SCENE.write_text(scene())
