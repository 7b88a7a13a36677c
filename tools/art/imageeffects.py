#!/usr/bin/env python3
"""Paints the textures of the camera's image effects."""

import math
import random

from painting import gray, paint, smooth

FOLDER = "Texture/TexForShader/"
random.seed(14)


def waves(count):
    """A noise from -1 to 1 that repeats."""
    parts = [(random.randint(-5, 5), random.randint(1, 5), random.random()) for _ in range(count)]
    return lambda u, v: sum(math.sin(math.tau * (x * u + y * v + shift)) for x, y, shift in parts) / count**0.75


def towards_edge(u, v):
    """0 in the middle, 1 at the edges, with round corners."""
    return (abs(2 * u - 1) ** 4 + abs(2 * v - 1) ** 4) ** 0.25


def honeycomb(u, v):
    """One cell wide and two rows high, stretched to a square."""
    height = math.sqrt(3)
    offsets = [(u - x, (v - y) * height) for x, y in [(0, 0), (1, 0), (0, 1), (1, 1), (0.5, 0.5)]]
    return gray(2 * min(max(abs(x), abs(x) / 2 + abs(y) * height / 2) for x, y in offsets))


def hurt(u, v):
    depth = smooth(0.6, 1.15, towards_edge(u, v) + 0.05 * ripple(u, v))
    return 0.85 - 0.3 * depth, 0.05, 0.04, 0.85 * depth


def crystals(u, v):
    """Flat facets, as many as lie near the edge."""
    (near, (x, y, shade)), (second, _) = sorted((math.hypot((u - f[0]) * 1.8, v - f[1]), f) for f in facets)[:2]
    seam = 1 - smooth(0, 0.015, second - near)
    light = 0.5 * shade + 0.4 * seam
    return 0.55 + 0.6 * light, 0.05 + 0.45 * light, 0.3 + 0.7 * light, 0.8 * smooth(0.7, 1.0, (towards_edge(x, y) + towards_edge(u, v)) / 2)


ripple, across, upward = waves(10), waves(10), waves(10)
facets = [(random.random(), random.random(), random.random()) for _ in range(170)]

paint(FOLDER + "HeatDistortion.png", 64, 64, lambda u, v: (0.5 + 0.45 * across(u, v), 0.5 + 0.45 * upward(u, v), 0.5, 1))
paint(FOLDER + "LoadingDungeonSD.png", 128, 128, honeycomb)
paint(FOLDER + "badHurt.tga", 96, 54, hurt)
paint(FOLDER + "RedCrystal_Radiation.tga", 256, 144, crystals)
