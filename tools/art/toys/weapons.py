"""What the hero holds. Each points along y from "CC_Weapon", its grip; "HH_Tip" is where effects start."""

from toys.figure import Figure
from toys.shapes import DIAMOND, ball, block, circle, loft, spike


def weapon(name, length):
    figure = Figure(name)
    figure.point("CC_Weapon", None, (0, 0, 0))
    figure.point("HH_Tip", None, (0, length, 0))
    return figure, figure.mesh("Shape")


def sword():
    figure, put = weapon("Sword", 0.86)
    put(None, "dark leather", loft([(-0.1, 0.026), (0.1, 0.026)]))
    put(None, "gold", ball(0.042).at(0, -0.12, 0), block(0.032, 0.024, 0.13).at(0, 0.11, 0))
    put(None, "steel", loft([(0.12, 0.02, 0.058), (0.72, 0.02, 0.07), (0.86, 0.002, 0.004)], DIAMOND))
    put(None, "tabard", ball(0.042, 0.026, 0.026, sides=6).at(0, 0.11, 0))
    return figure


def staff():
    figure, put = weapon("Staff", 0.88)
    put(None, "wood", loft([(-0.45, 0.02), (0.7, 0.03)], circle(6)))
    put(None, "gold", loft([(0.66, 0.034), (0.73, 0.06)], circle(6)), loft([(-0.48, 0.02), (-0.41, 0.032)], circle(6)))
    put(None, "gold", *(spike(0.024, 0.17).turned(x=26).at(0, 0.71, 0.04).turned(y=y) for y in (0, 120, 240)))
    put(None, "crystal", loft([(0.75, 0.004), (0.87, 0.075), (1.03, 0.004)], circle(6)))
    return figure
