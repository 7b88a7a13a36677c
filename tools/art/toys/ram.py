"""A ram with a saddle. It hangs on who rides it, and goes up and down with him; its own clips move only head, tail and
legs."""

from math import cos, degrees, pi, sin

from toys.biped import ANIMATOR, HEAD, ROOT, SIDES
from toys.figure import Figure
from toys.shapes import ball, block, loft

TAIL = "Bip001 Tail"
LEGS = {f"Bip001 {end} {name}": (side, z) for end, z in (("Front", 0.33), ("Hind", -0.33)) for name, side in zip("RL", SIDES)}
SADDLE = 0.9  # its height
STRIDE = 0.4  # seconds


def wool(put):
    put(ROOT, "wool shade", ball(0.24, 0.23, 0.52, rings=5).at(0, 0.62, 0))
    for row, (z, girth, size) in enumerate(((-0.47, 0.1, 0.16), (-0.31, 0.16, 0.16), (0.3, 0.16, 0.16), (0.46, 0.12, 0.17))):
        for tuft in range(6):
            angle = 2 * pi * (tuft + row % 2 / 2) / 6
            put(ROOT, "wool", ball(size, sides=6).turned(25 * tuft, 40 * row, 0).at(girth * sin(angle), 0.63 + girth * cos(angle), z))
    put(ROOT, "wool", ball(0.16, 0.17, 0.15, sides=6).at(0, 0.8, 0.52))
    put(TAIL, "wool", ball(0.07, 0.1, 0.07, sides=6).at(0, 0.68, -0.63))


def saddle(put):
    def band(y, z, width, depth):
        return loft([(-depth, width), (depth, width)]).turned(x=90).at(0, y, z)

    put(ROOT, "tabard", band(0.62, 0, 0.262, 0.19))
    put(ROOT, "trim", band(0.62, 0.19, 0.268, 0.018), band(0.62, -0.19, 0.268, 0.018))
    put(ROOT, "leather", block(0.12, 0.035, 0.17).at(0, 0.88, 0))
    put(ROOT, "dark leather", block(0.13, 0.06, 0.03).turned(x=-15).at(0, 0.92, -0.18), block(0.05, 0.06, 0.025).turned(x=15).at(0, 0.92, 0.18))


def head(put):
    put(HEAD, "face", loft([(-0.16, 0.1), (-0.07, 0.15), (0.09, 0.14), (0.21, 0.095), (0.25, 0.055)]).turned(x=112).at(0, 0.92, 0.7))
    put(HEAD, "nose", block(0.034, 0.02, 0.018).at(0, 0.845, 0.94))
    put(HEAD, "wool", *(ball(0.09, sides=6).at(x, y, z) for x, y, z in ((0, 1.08, 0.68), (0.07, 1.04, 0.6), (-0.07, 1.04, 0.6))))
    for side in SIDES:
        put(HEAD, "white", ball(0.04, sides=6).at(0.09, 0.97, 0.79).on(side))
        put(HEAD, "ink", ball(0.022, sides=6).at(0.104, 0.975, 0.812).on(side))
        for ring in range(14):  # a horn
            angle, size, curl = 0.42 * ring - 0.7, 0.064 - 0.0035 * ring, 0.135 - 0.004 * ring
            place = 0.11 + 0.01 * ring, 0.97 + curl * cos(angle), 0.62 - curl * sin(angle)
            put(HEAD, "wood", ball(size, sides=6, rings=3).turned(x=degrees(-angle)).at(*place).on(side))


def legs(put):
    for leg, (side, z) in LEGS.items():
        put(leg, "face", loft([(0.05, 0.046), (0.48, 0.066)]).at(0.15 * side, 0, z))
        put(leg, "ink", loft([(0, 0.062), (0.07, 0.052)]).at(0.15 * side, 0, z))


def stand(share):
    turn = 2 * pi * share
    return {HEAD: (3 * sin(2 * turn), 14 * sin(turn) ** 3, 0), TAIL: (0, 0, 14 * sin(3 * turn))}


def run(share):
    turn = 2 * pi * share
    pose = {HEAD: (9 * cos(turn), 0, 0), TAIL: (8 + 14 * sin(turn), 0, 0)}
    return {**pose, **{leg: ((10 + 40 * sin(turn + 0.3 * side)) * (-1 if z > 0 else 1), 0, 0) for leg, (side, z) in LEGS.items()}}


def make():
    ram = Figure("Ram")
    ram.settings["material"]["shader"] = {"asset": "Assets/Resources/shader/Model/Mount.shader"}
    ram.bone(ROOT, None, (0, 0.62, 0))
    ram.bone(HEAD, ROOT, (0, 0.78, 0.45))
    ram.bone(TAIL, ROOT, (0, 0.74, -0.58))
    for leg, (side, z) in LEGS.items():
        ram.bone(leg, ROOT, (0.15 * side, 0.44, z))
    ram.point("CC_Ride", None, (0, SADDLE, 0))
    for build in (wool, saddle, head, legs):
        build(ram.mesh("Skin"))
    ram.clip("stand", 4, stand, loops=True)
    ram.clip("run", STRIDE, run, loops=True)
    ram.prefab("Skeleton", meshes=[], components={"": [ANIMATOR]})
    ram.prefab("Skin", meshes=["Skin"])
    return ram
