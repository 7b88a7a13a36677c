"""A sheep of the flock, which the crowd player moves."""

from math import cos, pi, sin

from toys.biped import ANIMATOR, HEAD, ROOT, SIDES
from toys.figure import MODEL, MOVE, Figure
from toys.shapes import ball, block, loft

TAIL = "Bip001 Tail"
LEGS = {f"Bip001 {end} {name}": (side, z) for end, z in (("Front", 0.24), ("Hind", -0.24)) for name, side in zip("RL", SIDES)}


def build(put):
    put(ROOT, "wool shade", ball(0.3, 0.27, 0.44, rings=5).at(0, 0.55, 0))
    for row, z in enumerate((-0.27, -0.09, 0.09, 0.27)):
        girth = 0.2 - 0.55 * z * z
        for tuft in range(6):
            angle = 2 * pi * (tuft + row % 2 / 2) / 6
            wool = ball(0.16, sides=6).turned(25 * tuft, 40 * row, 0)
            put(ROOT, "wool", wool.at(girth * sin(angle), 0.56 + 0.85 * girth * cos(angle), z))
    put(TAIL, "wool", ball(0.075, 0.09, 0.075, sides=6).at(0, 0.6, -0.46))
    put(HEAD, "face", loft([(-0.13, 0.09), (-0.06, 0.135), (0.08, 0.125), (0.19, 0.085), (0.22, 0.05)]).turned(x=108).at(0, 0.72, 0.52))
    put(HEAD, "nose", block(0.03, 0.018, 0.016).at(0, 0.67, 0.735))
    put(HEAD, "wool", *(ball(0.085, sides=6).at(x, y, z) for x, y, z in ((0, 0.86, 0.5), (0.07, 0.83, 0.44), (-0.07, 0.83, 0.44))))
    for side in SIDES:
        put(HEAD, "white", ball(0.036, sides=6).at(0.08, 0.765, 0.6).on(side))
        put(HEAD, "ink", ball(0.02, sides=6).at(0.092, 0.77, 0.62).on(side))
    for leg, (side, z) in LEGS.items():
        put(leg, "face", loft([(0.05, 0.042), (0.42, 0.058)]).at(0.14 * side, 0, z))
        put(leg, "ink", loft([(0, 0.056), (0.06, 0.048)]).at(0.14 * side, 0, z))


def ears(sheep):
    for side, mark in zip(SIDES, "RL"):
        swing = {"damping": 0.02, "elasticity": 0.06, "stiffness": 0.2}
        hanging = sheep.chain(f"Ear {mark}", HEAD, (0.1 * side, 0.785, 0.46), (0.3 * side, 0.7, 0.46), **swing)
        sheep.mesh("Skin")(hanging, "face", ball(0.11, 0.028, 0.05, sides=6).turned(z=-22).at(0.2, 0.745, 0.46).on(side))


def stand(share):
    turn = 2 * pi * share
    return {MOVE: (0, -0.004 * (1 - cos(2 * turn)), 0), HEAD: (3 * sin(2 * turn), 20 * sin(turn) ** 3, 0), TAIL: (0, 0, 14 * sin(3 * turn))}


def eat(share):
    turn = 2 * pi * share
    pose = {MOVE: (0, -0.035, 0), ROOT: (9, 0, 0), HEAD: (62 + 4 * sin(4 * turn), 9 * sin(turn), 0), TAIL: (0, 0, 22 * sin(2 * turn))}
    return {**pose, **{leg: (-38, 0, 12 * side) if z > 0 else (-9, 0, 0) for leg, (side, z) in LEGS.items()}}


def walk(share):
    swing, bob = sin(2 * pi * share), cos(4 * pi * share)
    pose = {MOVE: (0, 0.014 * (bob - 1), 0), ROOT: (0, 0, 2 * swing), HEAD: (4 + 3 * bob, 0, -2 * swing), TAIL: (0, 0, 16 * swing)}
    return {**pose, **{leg: (25 * swing * side * (1 if z > 0 else -1), 0, 0) for leg, (side, z) in LEGS.items()}}


def run(share):
    turn = 2 * pi * share
    pose = {MOVE: (0, 0.06 * (1 + sin(turn)), 0), ROOT: (-9 * cos(turn), 0, 0), HEAD: (7 * cos(turn), 0, 0), TAIL: (8 + 14 * sin(turn), 0, 0)}
    return {**pose, **{leg: ((12 + 34 * sin(turn + 0.2 * side)) * (-1 if z > 0 else 1), 0, 0) for leg, (side, z) in LEGS.items()}}


def make():
    sheep = Figure("Sheep")
    sheep.bone(ROOT, None, (0, 0.55, 0))
    sheep.bone(HEAD, ROOT, (0, 0.62, 0.3))
    sheep.bone(TAIL, ROOT, (0, 0.65, -0.43))
    for leg, (side, z) in LEGS.items():
        sheep.bone(leg, ROOT, (0.14 * side, 0.38, z))
    sheep.point("NAME", None, (0, 1.15, 0))
    sheep.point("Shadow", None, (0, 0, 0))
    sheep.settings["material"]["_Veil"] = 1
    build(sheep.mesh("Skin"))
    for length, pose_at in ((4, stand), (2, eat), (0.8, walk), (0.4, run)):
        sheep.clip(pose_at.__name__, length, pose_at, loops=True)
    crowd = {"type": "CrowdPlayer", "clips": [{"asset": f"{MODEL}Sheep/{name}.anim"} for name in sheep.clips]}
    # The client gives flocks no shadows, so the model throws its own: that of a sheep that stands. It has a node of its
    # own, since whoever carries a sheep changes the look of the first renderer.
    shape = {"type": "MeshFilter", "mesh": {"asset": f"{MODEL}Sheep/Skin.mesh"}}
    shadow = {"type": "MeshRenderer", "materials": [{"asset": f"{MODEL}Sheep/Paint.mat"}], "shadowCasting": "ShadowsOnly"}
    sheep.prefab("Skeleton", meshes=[], components={"": [ANIMATOR, crowd], "Shadow": [shape, shadow]})
    sheep.prefab("Skin", meshes=["Skin"])
    ears(sheep)
    return sheep
