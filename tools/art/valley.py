#!/usr/bin/env python3
"""Makes the sample's valley, 1,500 m long: its ground and what can be bumped into (data/ground.json), the shapes that
stand in it (Valley.glb) and its scene, which plants them, with pieces of the town and of wayside.py. What happens there
stands in data/records.json."""

import json
import random
from math import atan2, cos, degrees, hypot, pi, radians, sin

import shade
from toys import gltf, palette
from toys.figure import Figure
from toys.shapes import Shape, add, loft, rotated, rotation, scaled
from town import CONTENT, Group, box, fir, house, mesh_at, oak
from wayside import PETALS, along, clearing, stepping_stones, strip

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


def place(group, mesh, x, z, yaw=0.0, scale=1.0, y=None, material=VALLEY + "Valley/Paint.mat", more=(), layer=12, tilt=0, **rest):
    node = {"name": mesh.rsplit("/", 1)[-1], "layer": layer, "position": [round(v, 2) for v in (x, height(x, z) if y is None else y, z)]}
    if layer == 12:  # what throws shadows
        shady.append((mesh, node["position"], (0, yaw, tilt), scale))
    if yaw:
        node["euler"] = [0, round(yaw) % 360, tilt]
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
    place("StaticBuilding", "Ramp", x + px, z + pz, yaw, y=FLOOR + py, tilt=round(TILT, 2))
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


CAMP = 2162, 35  # its fire, behind the monsters, who don't know what stands in their way
REST = 930, 2  # a smaller one
WATCHES = (1096, -25.5), (1244, 16.5), (1420, 10), (1570.5, -7.5), (1731, 24.5), (1940, -29)  # fires beside the way
# Where no trees and rocks come: x, z and radius.
KEPT_FREE = [(FORTS[0], 0, 17), (715, 0, 12), (808, 28, 7), (796, 9, 12), (826, 6, 8)]
KEPT_FREE += [(FORTS[1], 0, 17), (2120, -6, 12), (2130, 26, 8), (2180, 20, 12)]
KEPT_FREE += [(*CAMP, 16), (2155, 24, 14), (*REST, 9)]


def is_free(x, z, reach):
    return all(hypot(x - px, z - pz) > reach + far for px, pz, far in KEPT_FREE)


ROWS_OF_TREES = (-7, 0.12), (4, 0.5), (11, 0.6), (18, 0.5), (24, 0.6), (33, 0.6)  # metres behind the edge, and how dense


def tree(x, z, share):
    far = beyond(x, z)
    if chance.random() > share or abs(z) > NORTH - 4 or not is_free(x, z, 2):
        return
    size, sunk = chance.uniform(1, 1.5), 0.8 if far > 14 else 0.3
    place("Tree", "Fir" if far > 15 or chance.random() < 0.4 else "Oak", x, z, chance.uniform(0, 360), size, height(x, z) - sunk)
    if far < 16:
        solid(x, height(x, z) + 1.5, z, radius=0.3, height=3.6)


def wood():
    for x in range(NEAR - 20, FAR + 24, 13):
        for side in (-1, 1):
            for away, share in ROWS_OF_TREES:
                tree(x + chance.uniform(-4, 4), bend(x) + side * (half_width(x) + away + chance.uniform(-3, 3)), share)


def ends():
    for x, out in ((NEAR, -1), (FAR, 1)):
        for z in range(-26, 27, 13):
            for away, share in ROWS_OF_TREES[1:]:
                tree(x + out * (away + chance.uniform(-3, 3)), bend(x) + z + chance.uniform(-4, 4), share)


# What stands beside the way: how large it is, as a solid has it
WAYSIDE = {
    "Tent": {"radius": 1.8, "height": 2.3}, "Hearth": {"radius": 1.05, "height": 1.6}, "Banner": {"radius": 0.2, "height": 4},
    "Palisade": {"size": [3.1, 2.6, 0.5]}, "Boulder": {"radius": 1.05, "height": 1.4}, "Bush": None,
    "Log": {"size": [2.7, 0.7, 0.6]}, "Signpost": {"radius": 0.2, "height": 2}, "Fence": {"size": [3, 1.1, 0.3]}, "Mushrooms": None,
}  # fmt: skip


def stand(mesh, x, z, yaw=0.0, scale=1.0):
    place("StaticBuilding", TOWN + "Wayside/" + mesh, x, z, yaw, scale, material=TOWN + "Wayside/Paint.mat")
    if size := WAYSIDE[mesh]:
        size = {key: [round(v * scale, 2) for v in value] if key == "size" else round(value * scale, 2) for key, value in size.items()}
        tall = size["size"][1] if "size" in size else size["height"]
        solid(x, height(x, z) + tall / 2 - 0.1, z, **size, **({"euler": [0, round(yaw) % 360, 0]} if "size" in size else {}))


def flowers(kind, x, z, scale=1.0):
    place("Grass", TOWN + kind, x, z, chance.uniform(0, 360), scale, material=TOWN + "Grass.mat", layer=0)


def fire(x, z):
    stand("Hearth", x, z)
    for mesh in ("Flame", "Firelight"):
        place("StaticBuilding", TOWN + mesh, x, z, material=f"{TOWN}{mesh}.mat", layer=0)


def camp():
    """Open to the south, where the monsters are and the way passes."""
    x, z = CAMP
    fire(x, z)
    for px, pz, yaw, size in ((-9.5, 2, 110, 1), (-4.6, 7.5, 155, 1.1), (3.8, 7.8, 200, 1.35), (9.8, 2.5, 250, 1)):
        stand("Tent", x + px, z + pz, yaw, size)
    for px, pz, yaw in ((-3.4, 0.6, 80), (2.4, 2.6, 40), (3.7, 0.2, 110)):
        stand("Log", x + px, z + pz, yaw)
    for i in range(-6, 7):
        if i != -3:  # a gap
            angle = radians(17 * i)
            stand("Palisade", x + sin(angle) * 14.5, z - 1 + cos(angle) * 13, 17 * i)
    for px, pz, yaw in ((-14.8, -4.6, 30), (13.6, -6, -30), (-0.5, 9.6, 0)):
        stand("Banner", x + px, z + pz, yaw, 1.2)
    stand("Boulder", x - 13, z - 2.8, 40, 0.8)


def rest():
    x, z = REST
    fire(x, z), stand("Tent", x - 3.8, z - 2.5, 60), stand("Log", x + 2.6, z - 0.8, 70), stand("Banner", x + 3.5, z + 3.2, 20)
    stand("Palisade", x - 4, z - 6, 200), stand("Palisade", x - 1, z - 6.6, 183), flowers("Poppies", x + 4.6, z + 1.5)


def watches():
    """So that something happens on the long way through the valley. The monsters stand between fire and way."""
    for x, z in WATCHES:
        fire(x, z), stand("Banner", x + 2.6, z + 1, 20), stand("Log", x - 2.4, z + 0.5, 75)


# Ways


def winding(x):
    return x, bend(x) + 5 * sin(x / 41)


GATES = (-5.5, -9.5), (11, 0)  # those of a fort that the way takes, from its middle
WAY = [(714, 0), (724, -3), (738, -4.5), (750, -8.6)]
WAY += [(FORTS[0] + x, z) for x, z in (GATES[0], (0, -1.5), GATES[1])] + [(786, 2), (802, -1.5), (820, -1), (836, 6)]
WAY += [winding(x) for x in range(862, 2050, 26)] + [(2066, -7)]
WAY += [(FORTS[1] + x, z) for x, z in (GATES[0], (0, -1.5), GATES[1])] + [(2108, 5), (2124, 14), (2146, 16.5), (2166, 17), (2182.1, 19.7)]
BRANCHES = [
    [(784, 2), (785, 9), (787.5, 14)],  # to the lookout's ramp
    [(802, -1.5), (805, 10), (807.4, 26.4)], [(2124, 14), (2128.5, 19), (2129.7, 24.3)],  # to the short cut
    [(820, -1), (823.5, 1.5), (822.8, 4.5)], [(2158, 17), (2160, 24), (2162, 33)],
]  # fmt: skip
LANTERNS = [(724, -6), (736, -8.3), (748, -7)], [(2146, 14), (2163, 12.5), (2180, 16)]  # as in data/records.json
PIECE = 110  # metres of the way in one mesh
LINE = list(along(WAY, 3))


def is_on_way(x, z, reach):
    lines = (LINE, *(along(line, 3) for line in (*BRANCHES, *LANTERNS)))
    return any(abs(px - x) < reach and hypot(px - x, pz - z) < reach for line in lines for px, pz, _, _ in line)


def ways(figure):
    """Trodden earth. What is far from the middle of the world has its own middle, as floats are too coarse out there."""
    for number, start in enumerate(range(NEAR, FAR, PIECE)):
        name = f"Way{number}"
        put = figure.mesh(name)
        level = lambda x, z: height(x + start, z) - FLOOR
        moved = lambda line: [(x - start, z, east, north) for x, z, east, north in line]
        in_piece = [i for i, (x, *_) in enumerate(LINE) if start <= x < start + PIECE]
        line = moved(LINE[in_piece[0] : in_piece[-1] + 2])
        put(None, "earth shade", strip(line, 3, 0.03, level, 0.35))
        put(None, "earth", strip(line, 1.9, 0.055, level))
        if number in (0, (FAR - NEAR) // PIECE):  # by the portals
            stepping_stones(lambda *parts: put(None, *parts), moved(LINE[in_piece[0] : in_piece[-1]]), level)
        for branch in BRANCHES:
            if start <= branch[0][0] < start + PIECE:
                put(None, "earth", strip(moved(along(branch, 2)), 1.5, 0.05, level))
        for (x, z), radius in ((CAMP, 5.5), (REST, 3.4), *((watch, 3) for watch in WATCHES)):
            if start <= x < start + PIECE:
                put(None, "earth shade", clearing(x - start, z, radius, 0.025, level))
                put(None, "earth", clearing(x - start, z, radius * 0.7, 0.05, level))
        place("StaticBuilding", name, start, 0, y=FLOOR, material=TOWN + "Floor.mat", layer=10)


def beside(step):
    """Places some metres beside the way, each with the way's direction in degrees."""
    left = 0
    for (x, z, east, north), (px, pz, _, _) in zip(LINE, LINE[1:]):
        left -= hypot(px - x, pz - z)
        if left < 0:
            left, off = step * chance.uniform(0.7, 1.3), chance.choice((-1, 1)) * chance.uniform(3.2, 9)
            x, z = x - north * off, z + east * off
            if is_free(x, z, 2) and not is_on_way(x, z, 2.8):
                yield x, z, degrees(atan2(east, north))


def wayside():
    """Grass, trees, and small groups of things that belong together."""
    for x, z, _ in beside(7):
        flowers("Blades", x, z, chance.uniform(1.1, 1.7))
    for middle in range(850, 2060, 11):
        x, z = middle + chance.uniform(-5, 5), bend(middle) + chance.uniform(-20, 20)
        if not is_on_way(x, z, 3):
            flowers(chance.choice(("Blades", "Blades", *sorted(PETALS))), x, z, chance.uniform(1.2, 2))
    for x, z, _ in beside(45):
        place("Tree", "Oak", x, z, chance.uniform(0, 360), chance.uniform(0.9, 1.3), height(x, z) - 0.3)
        solid(x, height(x, z) + 1.5, z, radius=0.3, height=3.6)
    for x, z, yaw in beside(13):
        kind, turn = chance.choice(sorted(PETALS)), chance.uniform(0, 360)
        match chance.randrange(7):
            case 0:
                stand("Boulder", x, z, turn, chance.uniform(0.6, 1.2)), flowers(kind, x + 1.5, z - 1)
            case 1:
                stand("Bush", x, z, turn, chance.uniform(0.9, 1.4)), stand("Bush", x + 1.6, z + 0.7, turn + 130, 0.8)
                flowers(kind, x - 1, z - 1.2)
            case 2:
                stand("Log", x, z, turn), flowers(kind, x - 1, z + 1.4)
            case 3:
                for i in range(2):
                    along_ = radians(yaw)
                    stand("Fence", x + sin(along_) * 3 * i, z + cos(along_) * 3 * i, yaw - 90)
                flowers(kind, x + 0.8, z), stand("Bush", x - sin(along_) * 2.4, z - cos(along_) * 2.4, turn, 0.9)
            case 4:
                stand("Mushrooms", x, z, turn, 1.4), stand("Boulder", x + 1.3, z + 0.4, turn, 0.5)
            case _:
                for _ in range(4):
                    flowers(kind, x + chance.gauss(0, 1.6), z + chance.gauss(0, 1.6), chance.uniform(0.9, 1.3))
    for x, z, yaw in ((717, 2.6, 0), (787.5, 4.6, 0), (2121.5, 16.6, 0), (2177, 22.5, 0)):
        stand("Signpost", x, z, yaw)


def rocks():
    for x in range(NEAR, FAR, 17):
        side, size = chance.choice((-1, 1)), chance.uniform(0.8, 1.9)
        px, pz = x + chance.uniform(-6, 6), bend(x) + side * (half_width(x) + chance.uniform(-2, 13))
        if is_free(px, pz, 3) and beyond(px, pz) < 13:
            stand("Boulder", px, pz, chance.uniform(0, 360), size)


def meadow():
    """Tufts of grass, where somebody walks."""
    for middle in (*range(712, 830, 9), *range(1990, 2190, 10)):
        for _ in range(3):
            x, z = middle + chance.uniform(-5, 5), bend(middle) + chance.uniform(-22, 22)
            if is_on_way(x, z, 1.6):
                continue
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


def lookout_shape(put, put_ramp):
    Group(put_ramp)("timber", box(hypot(RISE, RAMP), 0.4, 3, 0.05).at(0, -0.2, 0))
    add = Group(put)
    add("stone", box(LOOKOUT, RISE + 0.3, LOOKOUT, 0.05).at(0, -0.3, 0))
    for x, z in ((-1, -1), (1, -1), (-1, 1), (1, 1), (1, 0)):
        add("timber", box(0.24, 1, 0.24).at(x * 2.8, RISE, z * 2.8))
    add("wood", *(box(length, 0.12, width).at(x, RISE + 0.7, z) for x, z, length, width in RAILS))


def shapes():
    figure = Figure("Valley")
    figure.settings = {"material": {"shader": {"asset": "Assets/Resources/shader/Scene/Scenery.shader"}}}
    fir(Group(figure.mesh("Fir"))), oak(Group(figure.mesh("Oak")))
    wall(figure.mesh("Wall")), lookout_shape(figure.mesh("Lookout"), figure.mesh("Ramp"))
    house(figure.mesh("Hut"), 5, 6, "roof")
    Group(figure.mesh("Hill"))("fir", loft([(0, 95), (30, 62), (50, 30), (58, 2)], [(sin(i * pi / 4), cos(i * pi / 4)) for i in range(8)]))
    return figure


# The files


def bake(figure):
    """What of the valley's own shapes stands on the ground, in its light map."""
    still = []
    for mesh, position, euler, scale in shady:
        turn = rotation(euler)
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
    for group in nodes.values():
        group.sort(key=lambda node: node["name"])  # copies that follow each other are drawn at once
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
    figure = shapes()
    wood(), rocks(), meadow(), horizon()
    ways(figure), camp(), rest(), wayside(), watches(), ends()

    (FOLDER / "data").mkdir(parents=True, exist_ok=True)
    SCENE.parent.mkdir(parents=True, exist_ok=True)
    palette.write(FOLDER, ["Palette"])
    gltf.write(FOLDER, figure)
    bake(figure)
    (FOLDER / "data/ground.json").write_text(ground())
    SCENE.write_text(scene())
