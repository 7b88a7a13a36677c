"""A cape that hangs from the shoulders in two strips, a chain of bones each, so that a leg can lift one of them."""

from math import atan2, degrees, dist

from toys.biped import SIDES, SPINE, limb
from toys.shapes import add, loft, scaled

STRIP = 0.11  # from the middle
ROWS = (1.22, -0.17, 0.15), (1.0, -0.22, 0.185), (0.77, -0.25, 0.22), (0.54, -0.29, 0.24)  # height, z, half width
BENDS = -1, -0.5, 0, 0.5, 1
SHEET = [(x, 1 + 2 * x * x) for x in BENDS] + [(x, 2 * x * x - 1) for x in reversed(BENDS)]
SWING = {"damping": 0.12, "elasticity": 0.02, "stiffness": 0.3, "radius": 0.035, "gravity": [0, -9.81, 0]}


def stop(figure, name, bone, low, high, radius):
    """A capsule that the cape stays out of, between two points with the same x."""
    tilt = degrees(atan2(high[2] - low[2], high[1] - low[1]))
    figure.point(name, bone, scaled(add(low, high), 0.5), (tilt, 0, 0))
    shape = {"type": "CapsuleCollider", "enabled": False, "isTrigger": True}
    figure.component("Skeleton", name, {**shape, "radius": radius, "height": round(dist(low, high) + 2 * radius, 3)})
    return {"node": name}


def hang(figure):
    """Gives the weights of what is part of the cape."""
    strips = {}
    back = stop(figure, "Cape Back", SPINE, (0, 0.62, 0.06), (0, 1.08, 0.08), 0.28)
    for side, mark in zip(SIDES, "RL"):
        knee, ankle = (figure.place(limb(side, name)) for name in ("Calf", "Foot"))
        stops = [back, stop(figure, f"Cape Leg {mark}", limb(side, "Calf"), ankle, knee, 0.09)]
        places = [(STRIP * side, y, z) for y, z, _ in ROWS]
        strips[side] = figure.chain(f"Cape {mark}", SPINE, *places, colliders=stops, **SWING)

    def weights(point):
        right = min(max(0.5 + point[0] / (2 * STRIP), 0), 1)
        shares = {}
        for side, share in zip(SIDES, (right, 1 - right)):
            for bone, weight in strips[side](point).items():
                shares[bone] = shares.get(bone, 0) + weight * share
        return shares

    return weights


def sheet():
    return loft([(y, width, 0.012, z) for y, z, width in reversed(ROWS)], SHEET)
