"""The monster beyond the gate: a stout purple ogre with horns and big fists."""

from math import cos, pi, sin

from toys.biped import HEAD, LEFT, RIGHT, ROOT, SIDES, SPINE, Biped, arm, falling, foot, limb
from toys.figure import MOVE, keyed
from toys.shapes import ball, block, loft, spike, square

ARM, LEG = 0.44, 0.18


def trunk(put):
    put(SPINE, "hide", loft([(0.6, 0.31, 0.27), (0.78, 0.38, 0.33, 0.02), (1.04, 0.39, 0.29), (1.17, 0.3, 0.22), (1.22, 0.15, 0.12)]))
    put(SPINE, "belly", ball(0.27, 0.23, 0.16, rings=5).at(0, 0.85, 0.23))
    put(SPINE, "horn", *(spike(0.06, 0.16).turned(x=-72).at(0, y, z) for y, z in ((1.1, -0.22), (0.95, -0.26), (0.8, -0.27))))
    put(ROOT, "leather", loft([(0.42, 0.37, 0.3), (0.62, 0.33, 0.285)]))
    put(ROOT, "dark leather", loft([(0.57, 0.355, 0.315), (0.66, 0.355, 0.315)]))
    put(ROOT, "horn", block(0.06, 0.055, 0.02, 0.6).at(0, 0.6, 0.305))
    put(ROOT, "hide shade", spike(0.07, 0.3).turned(x=-105).at(0, 0.53, -0.24))


def head(put):
    put(HEAD, "hide", loft([(1.2, 0.24, 0.22, 0.06), (1.48, 0.28, 0.25, 0.05), (1.6, 0.23, 0.2, 0.04), (1.66, 0.11, 0.1, 0.03)], square(0.5)))
    put(HEAD, "hide shade", loft([(1.12, 0.2, 0.19, 0.12), (1.18, 0.29, 0.26, 0.11), (1.29, 0.3, 0.27, 0.11)], square(0.5)))
    put(HEAD, "hide shade", ball(0.06, 0.04, 0.05, sides=6).at(0, 1.365, 0.3))
    for side in SIDES:

        def on(colour, *shapes):
            put(HEAD, colour, *(shape.on(side) for shape in shapes))

        on("amber", block(0.05, 0.04, 0.016, 0.55).at(0.1, 1.445, 0.292))
        on("ink", block(0.016, 0.026, 0.008).at(0.09, 1.44, 0.308), block(0.075, 0.018, 0.024).turned(z=18).at(0.1, 1.495, 0.296))
        on("white", spike(0.036, 0.14).turned(x=8, z=-10).at(0.15, 1.27, 0.335), spike(0.022, 0.06).at(0.045, 1.28, 0.355))
        on("horn", loft([(0, 0.075), (0.17, 0.06)]).turned(z=-55).at(0.18, 1.56, 0.04), spike(0.062, 0.21, 8).turned(z=-4).at(0.315, 1.625, 0.04))
        on("hide shade", spike(0.06, 0.2, 4).turned(z=-82).turned(y=18).at(0.25, 1.42, 0.02))


def limbs(put):
    for side in SIDES:

        def on(name, x, colour, *shapes):
            put(limb(side, name), colour, *(shape.at(x, 0, 0).on(side) for shape in shapes))

        on("UpperArm", ARM, "hide", loft([(0.8, 0.09), (1.02, 0.13), (1.12, 0.115), (1.17, 0.06)]))
        on("Forearm", ARM, "hide", loft([(0.58, 0.115), (0.8, 0.095), (0.87, 0.06)]))
        on("Forearm", ARM, "dark leather", loft([(0.58, 0.13), (0.67, 0.125)]))
        on("Hand", ARM, "hide shade", block(0.115, 0.115, 0.13, 0.5).at(0, 0.48, 0.01))
        on("Thigh", LEG, "hide", loft([(0.27, 0.115), (0.5, 0.135), (0.55, 0.09)]))
        on("Calf", LEG, "hide", loft([(0.08, 0.1), (0.29, 0.112), (0.34, 0.07)]))
        on("Foot", LEG, "hide shade", loft([(0, 0.13, 0.17, 0.05), (0.08, 0.125, 0.16, 0.05), (0.14, 0.09, 0.1, 0)], square(0.4)))
        on("Foot", LEG, "horn", *(spike(0.03, 0.08).turned(x=90).at(x, 0.035, 0.195) for x in (-0.07, 0, 0.07)))


def stand(share):
    breath, sway = (1 - cos(4 * pi * share)) / 2, sin(2 * pi * share)
    return {
        MOVE: (0, -0.03 - 0.025 * breath, 0), SPINE: (7 + 3 * breath, 0, 2.5 * sway), HEAD: (-6 - 2 * breath, 12 * sway, -2 * sway),
        **foot(LEFT, 0.03), **foot(RIGHT, -0.03), **arm(RIGHT, 10, 14 + 3 * breath, 28 + 6 * breath), **arm(LEFT, 10, 14 + 3 * breath, 28 + 6 * breath),
    }  # fmt: skip


def walk(share):
    """It waddles, and swings its fists."""
    swing = sin(2 * pi * share)
    pose = {MOVE: (0.03 * swing, -0.05 - 0.03 * cos(4 * pi * share), 0), SPINE: (12, -9 * swing, 5 * swing), HEAD: (-10, 9 * swing, -4 * swing)}
    for side in SIDES:
        angle = 2 * pi * share + (0 if side == RIGHT else pi)  # 0: the foot passes below the body, on the ground
        pose.update(foot(side, -0.27 * sin(angle), 0.12 * ((1 - cos(angle)) / 2) ** 1.5, 20 * max(sin(angle - 0.6), 0)))
        pose.update(arm(side, 12 + 26 * sin(angle), 18, 34))
    return pose


def make():
    monster = Biped("Monster", 0.56, 0.66, 1.16, 1.8, (ARM, 1.06, 0.82, 0.58), (LEG, 0.5, 0.29, 0.1))
    monster.settings["material"]["_Veil"] = 0.7
    for build in (trunk, head, limbs):
        build(monster.mesh("Skin"))
    monster.prefab("Skin", meshes=["Skin"])
    monster.looks(1.445)
    monster.ragdoll((0.62, 0.56), 0.27, 0.11, 0.11)

    ready = stand(0)
    hurt = {**ready, MOVE: (0, -0.06, -0.12), SPINE: (-18, -10, 4), HEAD: (-16, 10, 0), **arm(RIGHT, 42, 38, 50), **arm(LEFT, 30, 44, 40)}
    monster.clip("stand", 3, stand, loops=True)
    monster.clip("walk", 0.6, walk, loops=True)
    monster.clip("hit", 0.4, keyed((0, ready), (0.25, hurt), (1, ready)))
    raised = {**ready, MOVE: (0, 0, -0.06), SPINE: (-14, 0, 0), HEAD: (2, 0, 0), **arm(RIGHT, 165, 12, 40), **arm(LEFT, 165, 12, 40)}
    struck = {**ready, MOVE: (0, -0.1, 0.12), SPINE: (34, 0, 0), HEAD: (-26, 0, 0), **arm(RIGHT, 62, 4, 12), **arm(LEFT, 62, 4, 12)}
    monster.clip("strike", 0.9, keyed((0, ready), (0.3, raised), (0.45, struck), (0.65, struck), (1, ready)))
    monster.clip("die", 1.2, keyed(*falling(ready, 0.27)))
    return monster
