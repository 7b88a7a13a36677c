"""The hero: head, hair, and a blue coat or a suit of armour."""

from math import cos, pi, sin

from toys import cape, ram
from toys.biped import HEAD, LEFT, RIGHT, ROOT, SIDES, SPINE, Biped, arm, falling, foot, limb
from toys.figure import MOVE, keyed
from toys.shapes import ball, block, loft, spike, square

ARM, LEG = 0.27, 0.105  # from the middle
TRUNK, SKULL = square(0.45), square(0.5)
SEAT = 0.7  # the height at which he touches a saddle
EYE, EYEBALL = (0.088, 1.495, 0.193), 0.055  # the middle of the right one, and its radius


def limbs(put, sleeve, cuff, hand, legs, boot, boot_top):
    for side in SIDES:

        def on(name, x, colour, *shapes):
            put(limb(side, name), colour, *(shape.at(x, 0, 0).on(side) for shape in shapes))

        on("UpperArm", ARM, sleeve, loft([(0.95, 0.066), (1.13, 0.078), (1.19, 0.07), (1.22, 0.04)]))
        on("Forearm", ARM, sleeve, loft([(0.82, 0.07), (0.97, 0.064), (1.01, 0.04)]))
        on("Forearm", ARM, cuff, loft([(0.785, 0.08), (0.845, 0.084)]))
        on("Hand", ARM, hand, ball(0.07, 0.075, 0.075).at(0, 0.725, 0), ball(0.028, rings=3, sides=5).at(-0.045, 0.75, 0.055))
        on("Thigh", LEG, legs, loft([(0.38, 0.076), (0.7, 0.098), (0.77, 0.07)]))
        on("Calf", LEG, legs, loft([(0.28, 0.07), (0.42, 0.074), (0.46, 0.045)]))
        on("Calf", LEG, boot, loft([(0.08, 0.07), (0.3, 0.082)]))
        on("Calf", LEG, boot_top, loft([(0.27, 0.09), (0.335, 0.098)]))
        on("Foot", LEG, boot, loft([(0.025, 0.082, 0.135, 0.045), (0.08, 0.08, 0.128, 0.045), (0.135, 0.062, 0.07, 0)], square(0.4)))
        on("Foot", LEG, "dark leather", loft([(0, 0.086, 0.14, 0.045), (0.03, 0.086, 0.14, 0.045)], square(0.4)))


def belt(put):
    put(ROOT, "dark leather", loft([(0.83, 0.196, 0.151), (0.9, 0.19, 0.146)], TRUNK))
    put(ROOT, "gold", block(0.045, 0.042, 0.014).at(0, 0.865, 0.155))


def coat(put):
    put(ROOT, "coat shade", loft([(0.63, 0.245, 0.19), (0.86, 0.182, 0.138)], TRUNK))
    put(ROOT, "trim", loft([(0.595, 0.26, 0.203), (0.645, 0.25, 0.195)], TRUNK))
    put(ROOT, "leather", block(0.05, 0.06, 0.065).turned(z=-14).at(-0.235, 0.78, 0.03))
    belt(put)
    put(SPINE, "coat", loft([(0.86, 0.175, 0.132), (1.12, 0.215, 0.155), (1.21, 0.2, 0.13), (1.25, 0.1, 0.08)], TRUNK))
    put(SPINE, "trim", block(0.03, 0.15, 0.012).turned(x=5).at(0, 1.04, 0.148))
    put(SPINE, "gold", *(ball(0.018, sides=6, rings=3).at(0, y, 0.16 + (y - 1.04) * 0.09) for y in (0.97, 1.07)))
    put(SPINE, "scarf", loft([(1.17, 0.15, 0.16), (1.22, 0.185, 0.18), (1.28, 0.16, 0.155)]))
    limbs(put, "coat", "trim", "skin", "trousers", "leather", "dark leather")


def armour(put):
    put(ROOT, "dark steel", loft([(0.66, 0.235, 0.18), (0.86, 0.182, 0.138)], TRUNK))
    put(ROOT, "tabard", *(block(0.095, 0.14, 0.012).turned(x=-12).at(0, 0.71, 0.182).turned(y=y) for y in (0, 180)))
    put(ROOT, "trim", *(block(0.1, 0.018, 0.016).turned(x=-12).at(0, 0.575, 0.21).turned(y=y) for y in (0, 180)))
    belt(put)
    put(SPINE, "steel", loft([(0.86, 0.172, 0.13), (1.06, 0.22, 0.175), (1.19, 0.205, 0.145), (1.25, 0.1, 0.08)], TRUNK))
    put(SPINE, "tabard", block(0.06, 0.06, 0.016).turned(z=45).at(0, 1.07, 0.17))
    put(SPINE, "gold", loft([(1.2, 0.155, 0.145), (1.27, 0.135, 0.13)]), ball(0.026, sides=6, rings=3).at(0, 1.07, 0.187))
    for side in SIDES:
        put(limb(side, "UpperArm"), "steel", loft([(0, 0.125), (0.07, 0.11), (0.12, 0.055)]).turned(z=-20).at(ARM, 1.13, 0).on(side))
        put(limb(side, "UpperArm"), "gold", loft([(-0.02, 0.132), (0.01, 0.132)]).turned(z=-20).at(ARM, 1.13, 0).on(side))
        put(limb(side, "Calf"), "steel", ball(0.06, 0.065, 0.04).at(LEG, 0.41, 0.065).on(side))
    limbs(put, "tabard", "steel", "dark leather", "trousers", "dark steel", "steel")


def head(put):
    rings = [(1.27, 0.13, 0.13, 0.02), (1.33, 0.225, 0.21), (1.42, 0.255, 0.235), (1.62, 0.255, 0.235), (1.72, 0.17, 0.16)]
    put(HEAD, "skin", loft(rings, SKULL), loft([(1.2, 0.07), (1.3, 0.07)]))
    put(HEAD, "blush", block(0.022, 0.016, 0.02).at(0, 1.44, 0.238))
    put(HEAD, "dark leather", *(block(0.022, 0.006, 0.008).turned(x=14, z=14).at(0.018, 1.384, 0.226).on(side) for side in SIDES))
    for side in SIDES:
        put(HEAD, "skin", ball(0.035, 0.055, 0.04, sides=6).at(0.265, 1.46, 0).on(side))
        put(HEAD, "hair shade", block(0.04, 0.009, 0.01).turned(z=4).at(0.092, 1.568, 0.234).on(side))


def eyes(put):
    """The pupils have bones of their own, which turn in the middle of the eyeballs."""
    x, y, z = EYE
    for side in SIDES:
        put(HEAD, "white", ball(0.042, 0.051, 0.014, rings=5).at(x, y, 0.235).on(side))
        put(limb(side, "Eye"), "ink", ball(0.031, 0.045, 0.012, rings=5).at(x, y, z + EYEBALL).on(side))
        put(limb(side, "Eye"), "white", block(0.007, 0.009, 0.005).at(x * side + 0.008, y + 0.015, z + EYEBALL + 0.012))


def hair(put):
    put(HEAD, "hair", loft([(1.615, 0.282, 0.268, -0.008), (1.7, 0.27, 0.255, -0.01), (1.78, 0.19, 0.18, -0.015), (1.805, 0.08, 0.08, -0.02)], SKULL))
    put(HEAD, "hair shade", loft([(1.35, 0.19, 0.08, -0.16), (1.45, 0.272, 0.125, -0.15), (1.63, 0.28, 0.17, -0.105)], SKULL))
    for side in SIDES:
        put(HEAD, "hair", spike(0.05, 0.2).turned(z=180).at(0.255, 1.67, 0.09).on(side))
    put(HEAD, "hair", spike(0.06, 0.15).turned(x=-30, z=-18).at(0.02, 1.77, 0), spike(0.05, 0.13).turned(x=-58, z=22).at(-0.03, 1.76, -0.08))


def forelock(hero):
    swing = {"damping": 0.1, "elasticity": 0.12, "stiffness": 0.7, "inert": 0.6}
    hanging = hero.chain("Forelock", HEAD, (0, 1.7, 0.22), (0, 1.63, 0.25), (0, 1.55, 0.27), **swing)
    put = hero.mesh("Hair")
    for x, lean, length in ((-0.15, -22, 0.15), (-0.045, -14, 0.135), (0.065, 8, 0.125), (0.16, 24, 0.16)):
        put(hanging, "hair", spike(0.07, length).turned(z=180 + lean).turned(x=-18).at(x, 1.705, 0.225 - abs(x) * 0.12))


READY = {
    MOVE: (0, -0.025, 0), SPINE: (2, 0, 0), **foot(LEFT, 0.05), **foot(RIGHT, -0.05),
    **arm(RIGHT, 2, 14, 32, -6), **arm(LEFT, 0, 12, 22),
}  # fmt: skip


def stand(share):
    breath, glance = (1 - cos(4 * pi * share)) / 2, sin(2 * pi * share)
    return {
        **READY, MOVE: (0, -0.025 - 0.014 * breath, 0), SPINE: (2 + 2 * breath, 0, 0), HEAD: (-1.5 * breath, 9 * glance**3, 0),
        **arm(RIGHT, 2, 14 + 2 * breath, 32 + 4 * breath, -6), **arm(LEFT, 0, 12 + 2 * breath, 22 + 5 * breath),
    }  # fmt: skip


def run(share):
    swing = sin(2 * pi * share)
    pose = {MOVE: (0, -0.035 - 0.035 * cos(4 * pi * share - 0.6), 0.03), SPINE: (13, -11 * swing, 0), HEAD: (-9, 8 * swing, 0)}
    for side in SIDES:
        angle = 2 * pi * share + (0 if side == RIGHT else pi)  # 0: the foot passes below the body, on the ground
        lift = 0.25 * ((1 - cos(angle + 0.25)) / 2) ** 1.5
        pose.update(foot(side, -0.33 * sin(angle), lift + 0.06 * max(sin(angle), 0) ** 2, 50 * max(sin(angle - 0.6), 0) - 12 * max(-sin(angle), 0)))
        reach = 28 if side == RIGHT else 46  # the hand with the weapon swings less
        pose.update(arm(side, 4 + reach * sin(angle), 15, 66 + 12 * sin(angle), 22 * (side == RIGHT)))
    return pose


def seated(up, pitch, lean):
    """On a ram, which hangs below the hips."""
    pose = {MOVE: (0, ram.SADDLE - SEAT + up, 0), ROOT: (pitch, 0, 0), SPINE: (lean - pitch, 0, 0), HEAD: (-lean, 0, 0)}
    for side in SIDES:
        pose.update({limb(side, "Thigh"): (-62, 0, 38 * side), limb(side, "Calf"): (66, 0, -14 * side), limb(side, "Foot"): (-8, 0, 0)})
    return pose


def sit(share):
    breath = (1 - cos(4 * pi * share)) / 2
    return {**seated(0, 0, 2 + 2 * breath), **arm(RIGHT, 22, 12, 50 + 4 * breath, -6), **arm(LEFT, 30, 4, 50 + 5 * breath)}


def ride(share):
    turn = 2 * pi * share
    bounce = 5 * sin(turn)
    return {**seated(0.05 * (1 + sin(turn)), -7 * cos(turn), 16), **arm(RIGHT, 24 + bounce, 20, 62, 10), **arm(LEFT, 48 + bounce, 2, 40)}


def stance(down, forward, left, right):
    return {MOVE: (0, -down, forward), **foot(LEFT, left), **foot(RIGHT, right)}


def make():
    hero = Biped("Hero", 0.8, 0.9, 1.26, 1.8, (ARM, 1.16, 0.97, 0.785), (LEG, 0.72, 0.41, 0.11))
    hero.looks(EYE[1], EYE)
    for name, build in (("Body", coat), ("Armour", armour), ("Head", head), ("Hair", hair)):
        build(hero.mesh(name))
        hero.prefab(name, meshes=[name])
    eyes(hero.mesh("Head"))
    hero.point("HH_Ride", ROOT, (0, SEAT, 0))
    hanging = cape.hang(hero)
    for name, colour in (("Body", "scarf"), ("Armour", "cape")):
        hero.mesh(name)(hanging, colour, cape.sheet())
    forelock(hero)
    hero.ragdoll((0.38, 0.3), 0.27, 0.07, 0.085)

    hero.clip("stand", 4, stand, loops=True)
    hero.clip("run", 0.6, run, loops=True)
    hero.clip("sit", 4, sit, loops=True)
    hero.clip("ride", ram.STRIDE, ride, loops=True)

    raised = {**stance(0.04, -0.06, 0.12, -0.14), SPINE: (-9, 34, 0), HEAD: (5, -26, 0), **arm(RIGHT, 128, 0, 30, 14, 42), **arm(LEFT, 45, 20, 40)}
    struck = {**stance(0.13, 0.12, 0.34, -0.2), SPINE: (20, -22, 0), HEAD: (-15, 18, 0), **arm(RIGHT, 78, 0, 8, 58, 6), **arm(LEFT, -38, 24, 45)}
    through = {**struck, SPINE: (26, -36, 0), HEAD: (-18, 26, 0), **arm(RIGHT, 52, 0, 12, 48, -6)}
    hero.clip("strike", 0.7, keyed((0, READY), (0.27, raised), (0.43, struck), (0.6, through), (1, READY)))

    gathered = {**stance(0.08, -0.07, 0.12, -0.16), SPINE: (-4, -38, 0), HEAD: (4, 32, 0), **arm(LEFT, -38, 26, 105), **arm(RIGHT, 22, 24, 40, 10, 30)}
    thrown = {**stance(0.11, 0.1, 0.3, -0.2), SPINE: (13, 30, 0), HEAD: (-10, -26, 0), **arm(LEFT, 98, 0, 4, -30, 28), **arm(RIGHT, -22, 28, 55)}
    hero.clip("cast", 0.8, keyed((0, READY), (0.27, gathered), (0.44, thrown), (0.66, thrown), (1, READY)))

    crouched = {**stance(0.15, -0.03, 0.1, -0.1), SPINE: (20, 0, 0), HEAD: (8, 0, 0), **arm(RIGHT, 30, 6, 60, 10, 25), **arm(LEFT, 30, 6, 75)}
    calling = {**stance(0.01, 0.02, 0.1, -0.1), SPINE: (-10, -10, 0), HEAD: (-14, 8, 0), **arm(RIGHT, 138, 0, 12, 62, 50), **arm(LEFT, 20, 62, 20)}
    hero.clip("channel", 1, keyed((0, READY), (0.18, crouched), (0.36, calling), (0.72, {**calling, SPINE: (-14, -10, 0)}), (1, READY)))

    hurt = {**stance(0.07, -0.1, 0.05, -0.14), SPINE: (-17, 9, 0), HEAD: (-13, -8, 5), **arm(RIGHT, 26, 32, 45), **arm(LEFT, 36, 34, 50)}
    hero.clip("hit", 0.4, keyed((0, READY), (0.25, hurt), (1, READY)))
    hero.clip("die", 1, keyed(*falling(READY, 0.61)))
    return hero
