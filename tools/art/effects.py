#!/usr/bin/env python3
"""Paints the textures of the effects and of the material effects into content/."""

import bisect
import math
import random

from painting import gray, paint, smooth, white


def clouds(seed, cells):
    """Smooth noise that tiles."""
    chance = random.Random(seed)
    grids = [[[chance.random() for _ in range(size)] for _ in range(size)] for size in (cells, 2 * cells)]

    def layer(grid, u, v):
        size = len(grid)
        x, y = int(u * size), int(v * size)
        across, up = smooth(0, 1, u * size - x), smooth(0, 1, v * size - y)
        low, high = (row[x % size] * (1 - across) + row[(x + 1) % size] * across
                     for row in (grid[y % size], grid[(y + 1) % size]))
        return low * (1 - up) + high * up

    return lambda u, v: 0.7 * layer(grids[0], u, v) + 0.3 * layer(grids[1], u, v)


def evened(noise):
    """Every value is as frequent as any other, so that a dissolve goes at one pace."""
    samples = sorted(noise(x / 32, y / 32) for x in range(32) for y in range(32))
    return lambda u, v: bisect.bisect(samples, noise(u, v)) / len(samples)


def facets(seed, count):
    """Flat cells that tile, each with a brightness of its own."""
    chance = random.Random(seed)
    cells = [(chance.random(), chance.random(), chance.random()) for _ in range(count)]

    def around(a, b):
        return min(abs(a - b), 1 - abs(a - b))

    return lambda u, v: min(cells, key=lambda cell: math.hypot(around(cell[0], u), around(cell[1], v)))[2]


def from_middle(u, v):
    return 2 * math.hypot(u - 0.5, v - 0.5)


def crescent(u, v):
    """A sweep whose bright head leads against the clock, and whose tail thins out."""
    along = (math.atan2(v - 0.5, u - 0.5) + 0.9) / 2.6
    if not 0 < along < 1:
        return white(0)
    out, width = from_middle(u, v), 0.42 * math.sin(math.pi * along ** 2) + 0.01
    edge = smooth(0.95 - width, 0.95, out)
    return 1, 0.75 + 0.25 * edge, 0.35 + 0.65 * edge, smooth(0, 0.5, edge) * smooth(0.98, 0.95, out) * smooth(0, 0.5, along)


def puff(out):
    """Deeper in colour towards its edge, so that one stands out against the next."""
    edge = smooth(0.2, 0.9, out)
    return 1 - 0.08 * edge, 1 - 0.3 * edge, 1 - 0.3 * edge, smooth(0.95, 0.7, out)


def star(u, v):
    return white(smooth(1, 0.55, abs(2 * u - 1) ** 0.55 + abs(2 * v - 1) ** 0.55))


def material_effects():
    pattern, ripple, twist, cells = evened(clouds(1, 6)), clouds(2, 4), clouds(3, 4), facets(4, 40)
    paint("Model/TexForReflect/dissolvePatternUniform.png", 128, 128, lambda u, v: gray(pattern(u, v)))
    paint("Model/TexForReflect/armorreflect.tga", 32, 2, lambda u, v: gray(0.5 * smooth(0.4, 1, u) + 0.2 * smooth(0.1, 0, u)))

    shared = "Effect/ShareRes/Texture/"
    paint(shared + "CommonTexture2/0liuguang025.png", 64, 64,
          lambda u, v: gray(smooth(0.5, 1, math.sin(2 * math.pi * (u + 2 * v + ripple(u, v))))))
    paint(shared + "CommonTexture5/00wenli31.tga", 32, 32, lambda u, v: (ripple(u, v), twist(u, v), 0.5, 1))
    paint(shared + "CommonTexture5/BlendTest.png", 64, 64, lambda u, v: gray(cells(u, v)))
    paint(shared + "CommonTexture5/ScanSD.png", 64, 64, lambda u, v: gray(min(u * 4 % 1, v * 4 % 1) < 0.19))

    # From the middle of the body, on the left, to its outline.
    flashes = {"Bing": (0.35, 0.75, 1), "Huo": (1, 0.4, 0.1), "Du": (0.4, 0.9, 0.2), "Dian": (0.7, 0.45, 1), "NONE": (1, 1, 1)}
    for name, color in flashes.items():
        paint(f"Texture/Flash/{name}.tga", 16, 2, lambda u, v: (*(part + (1 - part) * u ** 3 for part in color), 1))


def effects():
    lumps = clouds(5, 4)
    paint("Effect/Common/Glow.png", 64, 64, lambda u, v: white(smooth(1, 0, from_middle(u, v)) ** 2))
    paint("Effect/Common/Puff.png", 64, 64, lambda u, v: puff(from_middle(u, v) + 0.35 * lumps(u, v)))
    paint("Effect/Common/Star.png", 64, 64, star)
    paint("Effect/Common/Band.png", 4, 32, lambda u, v: white(smooth(1, 0.2, abs(2 * v - 1))))
    paint("Effect/Common/Ring.png", 128, 128, lambda u, v: white(smooth(0.6, 0.92, from_middle(u, v)) * smooth(0.98, 0.92, from_middle(u, v))))
    paint("Effect/Common/Crescent.png", 256, 256, crescent)


if __name__ == "__main__":
    material_effects()
    effects()
