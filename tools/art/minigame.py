#!/usr/bin/env python3
"""Makes what is seen of the mini-game: its pieces, tiles and background (content/Assets/Candor/Resources/Toys.glb), and
the chest in the town that holds it."""

from math import cos, pi, sin
from pathlib import Path

from toys import gltf, palette
from toys.figure import Figure
from toys.shapes import ball, block, circle, loft, square

CONTENT = Path(__file__).resolve().parents[2] / "content/Assets"
FOLDER, TOWN = CONTENT / "Candor/Resources", CONTENT / "Resources/MapRes/town"

PAINTS = {
    "red": "e8434b", "yellow": "ffcb3d", "green": "4fc06a", "blue": "3f9df0", "purple": "a765e0", "cream": "fff3dc",
    "tray": "8a5a36", "tile": "263552", "other tile": "2e3f60", "sky": "8fd0ee", "far hill": "9fcf9a", "hill": "7fbb62",
    "near hill": "69a84e", "orange": "f79433",
}  # fmt: skip


def polar(sides, radius):
    """An outline, clockwise from the top; `radius` takes the share of the way round."""
    return [(radius(i / sides) * sin(2 * pi * i / sides), radius(i / sides) * cos(2 * pi * i / sides)) for i in range(sides)]


def polygon(corners, rounding=0.12, turn=0.0):
    """Regular, of radius 1, with cut corners."""
    points = []
    for i in range(corners):
        for side in (-rounding, rounding):
            a = 2 * pi * (i + turn + side) / corners
            points.append((sin(a), cos(a)))
    return points


def heart(share):
    """The corners of a heart are few, so that it has facets."""
    t = 2 * pi * share
    return 0.62 * sin(t) ** 3 * 1.6, (13 * cos(t) - 5 * cos(2 * t) - 2 * cos(3 * t) - cos(4 * t)) / 15


def toy(outline, size=0.4, thick=0.2, crown=0.55):
    """A flat toy that faces the viewer, who looks along z. Its front slopes to a small face."""
    rings = [(-thick, size * 0.85), (-thick * 0.5, size), (thick * 0.3, size), (thick, size * crown), (thick * 1.15, size * crown * 0.6)]
    return loft(rings, outline).turned(x=-90)


def pieces(figure):
    # Their order is that of the layout's list of pieces.
    outlines = {
        "Heart": ("red", [heart(i / 16) for i in range(16)], 0.41),
        "Star": ("yellow", polar(10, lambda share: 1 if round(share * 10) % 2 == 0 else 0.55), 0.46),
        "Clover": ("green", polar(24, lambda share: 0.72 + 0.28 * abs(cos(4 * pi * share))), 0.42),
        "Diamond": ("blue", [(0, 1), (0.72, 0.28), (0.72, -0.12), (0, -1), (-0.72, -0.12), (-0.72, 0.28)], 0.44),
        "Triangle": ("purple", [(x, y - 0.18) for x, y in polygon(3, 0.1)], 0.47),
        "Ball": ("cream", None, 0.37),
    }
    for name, (colour, outline, size) in outlines.items():
        figure.mesh(name)(None, colour, toy(outline, size) if outline else ball(size, sides=10, rings=6).turned(x=-90))


def others(figure):
    put = figure.mesh("Rainbow")
    colours = ("red", "orange", "yellow", "green", "blue", "purple")
    for i, colour in enumerate(colours):
        a, b = 2 * pi * i / 6, 2 * pi * (i + 1) / 6
        wedge = [(0, 0), (sin(a), cos(a)), (sin((a + b) / 2), cos((a + b) / 2)), (sin(b), cos(b))]
        put(None, colour, toy(wedge, 0.43, crown=0.7))
    put(None, "cream", ball(0.17, sides=8).at(0, 0, -0.22))

    put = figure.mesh("Key")
    ring = [block(0.075, 0.09, 0.07).turned(z=-45 * i).at(0.17 * sin(pi * i / 4), 0.2 + 0.17 * cos(pi * i / 4), 0) for i in range(8)]
    put(None, "gold", *ring, block(0.06, 0.25, 0.07).at(0, -0.2, 0))
    put(None, "gold", block(0.09, 0.05, 0.06).at(0.12, -0.38, 0), block(0.07, 0.05, 0.06).at(0.1, -0.2, 0))

    arrow = loft([(-0.05, 0.15), (0.05, 0.15)], polygon(3, 0.05)).turned(x=-90)
    put = figure.mesh("Stripes")
    put(None, "white", block(0.3, 0.045, 0.04), arrow.turned(z=-90).at(0.36, 0, 0), arrow.turned(z=90).at(-0.36, 0, 0))


def tray(figure):
    for name in ("tile", "other tile"):
        put = figure.mesh(name.title().replace(" ", ""))
        put(None, name, block(0.5, 0.5, 0.05, 0.02).at(0, 0, 0.4))
        put(None, "tray", block(0.6, 0.6, 0.06, 0).at(0, 0, 0.6))


def background(figure):
    put = figure.mesh("Background")
    put(None, "sky", block(16, 6, 0.1).at(0, 0, 12))
    put(None, "white", *(ball(r * 1.8, r * 0.7, 0.2).at(x, y, 11) for x, y, r in ((-9, 3.6, 0.7), (-8, 3.9, 0.6), (6, 4.1, 0.6), (9.5, 2.6, 0.8), (10.4, 2.9, 0.6))))
    for colour, z, hills in (
        ("far hill", 10, ((-11, -3, 6, 4), (-2, -3.5, 7, 3.6), (8, -3, 8, 4.4))),
        ("hill", 8, ((-7, -5, 7, 4), (4, -5.4, 8, 3.4), (14, -5, 6, 4.2))),
        ("near hill", 6, ((-14, -6.4, 8, 4), (-1, -7, 9, 3.2), (11, -6.6, 8, 3.6))),
    ):
        put(None, colour, *(ball(wide, tall, 0.6, sides=14, rings=7).at(x, y, z) for x, y, wide, tall in hills))


def toys():
    palette.COLOURS.update({name: (colour,) for name, colour in PAINTS.items()})
    figure = Figure("Toys")
    figure.settings = {"material": {"shader": {"asset": "Assets/Resources/shader/Model/Toy.shader"}}}
    pieces(figure), others(figure), tray(figure), background(figure)
    return figure


def chest():
    """Its lid turns at its back, which is at z = 0.35."""
    figure = Figure("Chest")
    figure.settings = {"material": {"shader": {"asset": "Assets/Resources/shader/Scene/Scenery.shader"}}}
    bands = (-0.42, 0.42)
    put = figure.mesh("Box")
    put(None, "wood", block(0.55, 0.25, 0.35, 0.15).at(0, 0.25, 0))
    put(None, "dark leather", block(0.48, 0.01, 0.28, 0).at(0, 0.505, 0))
    put(None, "gold", *(block(0.05, 0.26, 0.37, 0.1).at(x, 0.25, 0) for x in bands), block(0.09, 0.1, 0.03).at(0, 0.38, -0.37))
    put = figure.mesh("Lid")
    put(None, "wood", *(block(0.55, 0.09 - 0.03 * i, 0.35 - 0.09 * i, 0.3).at(0, 0.09 + 0.11 * i, -0.35) for i in range(3)))
    put(None, "gold", *(block(0.05, 0.1 - 0.03 * i, 0.37 - 0.09 * i, 0.3).at(x, 0.09 + 0.11 * i, -0.35) for x in bands for i in range(3)))
    return figure


if __name__ == "__main__":
    gltf.write(TOWN, chest())  # in the town's colours
    FOLDER.mkdir(parents=True, exist_ok=True)
    figure = toys()
    palette.write(FOLDER, ["Palette"])
    gltf.write(FOLDER, figure)
