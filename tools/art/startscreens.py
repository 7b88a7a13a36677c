#!/usr/bin/env python3
"""Paints the pictures of the screens before the game into content/: logo, health notice and the update's background."""

import math
import random

from painting import RESOURCES, png

FINE = 3  # samples along a pixel's side

NAVY, CREAM, AMBER, SLATE = (31, 42, 68), (244, 236, 216), (242, 163, 60), (102, 115, 143)
RED, GREEN, WOOD, BLUE = (214, 84, 62), (86, 166, 92), (150, 104, 66), (92, 148, 204)


def shade(color, factor):
    return tuple(min(round(part * factor), 255) for part in color)


def mix(a, b, share):
    return tuple(round(x + (y - x) * share) for x, y in zip(a, b))


class Canvas:
    """Flat polygons on a ground of one colour. Places are pixels from the middle, y upwards."""

    def __init__(self, width, height, ground):
        self.width, self.height = width, height
        self.rows = [bytearray(bytes(ground) * width * FINE) for _ in range(height * FINE)]

    def fill(self, color, *corners):
        """Convex ones only."""
        points = [((x + self.width / 2) * FINE, (self.height / 2 - y) * FINE) for x, y in corners]
        edges = list(zip(points, points[1:] + points[:1]))
        heights = [y for _, y in points]
        for row in range(max(int(min(heights)), 0), min(int(max(heights)) + 1, len(self.rows))):
            y = row + 0.5
            cuts = [ax + (bx - ax) * (y - ay) / (by - ay) for (ax, ay), (bx, by) in edges if (ay <= y) != (by <= y)]
            if cuts:
                left, right = (min(max(round(x), 0), self.width * FINE) for x in (min(cuts), max(cuts)))
                self.rows[row][left * 4 : right * 4] = bytes((*color, 255)) * (right - left)

    def box(self, color, left, bottom, width, height):
        self.fill(color, (left, bottom), (left + width, bottom), (left + width, bottom + height), (left, bottom + height))

    def disc(self, color, x, y, radius, corners=64, share=1.0):
        angles = (2 * math.pi * i / corners for i in range(round(corners * share) + 1))
        self.fill(color, *((x + radius * math.cos(angle), y + radius * math.sin(angle)) for angle in angles))

    def stroke(self, color, ax, ay, bx, by, thickness):
        length = math.hypot(bx - ax, by - ay)
        dx, dy = (by - ay) / length * thickness / 2, (ax - bx) / length * thickness / 2
        self.fill(color, (ax + dx, ay + dy), (bx + dx, by + dy), (bx - dx, by - dy), (ax - dx, ay - dy))
        for x, y in ((ax, ay), (bx, by)):
            self.disc(color, x, y, thickness / 2)

    def save(self, name):
        def averaged(lines):
            sums = [sum(column) for column in zip(*lines)]
            parts = [zip(*(sums[part + 4 * i :: 4 * FINE] for i in range(FINE))) for part in range(4)]
            return [[round(sum(samples) / FINE**2) for samples in pixel] for pixel in zip(*parts)]

        rows = [averaged(self.rows[at : at + FINE]) for at in range(0, len(self.rows), FINE)]
        (RESOURCES / "Update" / name).write_bytes(png(self.width, rows))


# Toys stand on (x, y), and the sun shines from the left.


def cone(canvas, color, x, y, width, height):
    canvas.fill(color, (x - width / 2, y), (x + width / 2, y), (x, y + height))
    canvas.fill(shade(color, 0.8), (x + width / 8, y), (x + width / 2, y), (x, y + height))


def block(canvas, color, x, y, width, height):
    canvas.box(color, x - width / 2, y, width, height)
    canvas.box(shade(color, 0.84), x + width * 0.22, y, width * 0.28, height)


def arch(canvas, color, x, y, width, height):
    canvas.box(color, x - width / 2, y, width, height - width / 2)
    canvas.disc(color, x, y + height - width / 2 - 0.2, width / 2, share=0.5)


def tree(canvas, x, y, size, color=GREEN):
    block(canvas, WOOD, x, y, size * 0.14, size * 0.25)
    cone(canvas, shade(color, 0.88), x, y + size * 0.2, size * 0.66, size * 0.55)
    cone(canvas, color, x, y + size * 0.5, size * 0.5, size * 0.5)


def house(canvas, x, y, size, roof):
    block(canvas, CREAM, x, y, size, size * 0.72)
    cone(canvas, roof, x, y + size * 0.72, size * 1.24, size * 0.56)
    arch(canvas, WOOD, x - size * 0.14, y, size * 0.26, size * 0.46)


def tower(canvas, x, y, size):
    canvas.box(WOOD, x - size * 0.02, y + size * 2.4, size * 0.04, size * 0.55)
    canvas.fill(RED, (x, y + size * 2.95), (x + size * 0.46, y + size * 2.82), (x, y + size * 2.69))
    block(canvas, CREAM, x, y, size, size * 1.6)
    cone(canvas, AMBER, x, y + size * 1.6, size * 1.3, size * 0.95)
    arch(canvas, NAVY, x - size * 0.12, y, size * 0.42, size * 0.66)
    arch(canvas, NAVY, x - size * 0.12, y + size * 1.0, size * 0.2, size * 0.34)


def town(canvas, x, y, size):
    tree(canvas, x - size * 2.05, y, size * 1.3)
    tree(canvas, x + size * 2.0, y, size * 1.1)
    house(canvas, x - size * 1.1, y, size * 0.95, RED)
    house(canvas, x + size * 1.1, y, size * 1.05, BLUE)
    tower(canvas, x, y, size)


def sheep(canvas, x, y, size):
    for leg in (-0.3, 0.25):
        canvas.box(NAVY, x + leg * size, y, size * 0.12, size * 0.4)
    for puff in (-0.2, 0.2):
        canvas.disc(CREAM, x + puff * size, y + size * 0.6, size * 0.4, 7)
    canvas.disc(NAVY, x - size * 0.62, y + size * 0.72, size * 0.2, 6)


def logo():
    canvas = Canvas(720, 720, (*NAVY, 0))
    canvas.disc(AMBER, 0, 0, 350, 12)
    canvas.disc((150, 205, 235), 0, 0, 326, 12)
    canvas.disc((255, 232, 160), -170, 130, 46, 10)
    rim = [(326 * math.cos(math.radians(angle)), 326 * math.sin(math.radians(angle))) for angle in range(210, 331, 30)]
    canvas.fill(GREEN, (-296, -112), *rim, (296, -112))
    canvas.fill(shade(GREEN, 0.86), (40, -112), *rim[2:], (296, -112))
    town(canvas, 0, -118, 112)
    canvas.save("ZoLogoCommon_UNCOMPRESS.png")


def notice():
    """Watch the time, rest your eyes, go outside: in signs, since one picture serves all languages."""
    canvas = Canvas(1200, 360, (*NAVY, 0))
    for x in (-420, 0, 420):
        canvas.disc(AMBER, x, 0, 172, 12)
        canvas.disc(shade(NAVY, 1.35), x, 0, 158, 12)

    canvas.disc(CREAM, -420, 0, 104)
    canvas.stroke(NAVY, -420, 0, -420, 70, 16)
    canvas.stroke(NAVY, -420, 0, -374, -30, 16)

    lid = [(120 * math.cos(math.radians(angle)), 84 + 120 * math.sin(math.radians(angle))) for angle in range(210, 331, 10)]
    for (ax, ay), (bx, by) in zip(lid, lid[1:]):
        canvas.stroke(CREAM, ax, ay, bx, by, 16)
    for x, y in lid[2:-1:2]:
        canvas.stroke(CREAM, x, y, x * 1.28, 84 + (y - 84) * 1.28, 12)

    canvas.disc((255, 232, 160), 478, 56, 36, 10)
    tree(canvas, 400, -100, 200)
    canvas.save("Notice.png")


def ridge(canvas, chance, color, height, step):
    """Hills in facets, from about that height down."""
    count = canvas.width // step + 2
    line = [((i - count / 2) * step, height + chance.uniform(-0.16, 0.16) * step) for i in range(count + 1)]
    for a, b in zip(line, line[1:]):
        canvas.fill(color, a, b, (b[0], -canvas.height), (a[0], -canvas.height))
    for a, b in zip(line, line[1:]):
        canvas.fill(shade(color, 0.95 if b[1] < a[1] else 1.04), a, b, (a[0] + step * 0.3, height - step * 0.6))


def background():
    """Screens of any shape show at least its middle 1536 x 864."""
    canvas, chance = Canvas(2048, 1152, (0, 0, 0, 255)), random.Random(5)
    for y in range(-576, 576, 2):
        canvas.box(mix((222, 240, 244), (104, 172, 226), max(y, 0) / 576), -1024, y, 2048, 2)
    canvas.disc((255, 240, 190), -520, 270, 70, 12)
    for x, y, size in ((-260, 330, 44), (330, 290, 58), (650, 370, 40), (-820, 200, 50), (900, 190, 46), (90, 490, 50)):
        for dx, radius in ((-1.1, 0.7), (1.15, 0.6), (0, 1)):
            canvas.disc((250, 252, 252), x + dx * size, y, radius * size, 10, 0.5)
    for x, height in ((-900, 230), (-330, 190), (-620, 260), (380, 170), (930, 200), (640, 250)):
        cone(canvas, (158, 190, 214), x, -50, height * 2.3, height)
    ridge(canvas, chance, (150, 200, 140), 0, 230)
    for x in (-930, -760, -700, -470, 450, 520, 720, 880, 960):
        tree(canvas, x, chance.uniform(-75, -45), chance.uniform(80, 110), (104, 172, 116))
    ridge(canvas, chance, (122, 188, 108), -110, 330)
    canvas.fill((134, 196, 112), (-520, -170), (-290, -72), (290, -72), (520, -170))
    canvas.fill((226, 204, 156), (-32, -84), (10, -84), (190, -576), (-230, -576))
    town(canvas, 0, -86, 104)
    for x, y, size in ((-650, -200, 210), (-880, -330, 270), (680, -190, 190), (860, -360, 290)):
        tree(canvas, x, y, size)
    for x, y in ((-440, -160), (-340, -185), (400, -175)):
        sheep(canvas, x, y, 42)
    canvas.save("Background.png")


logo()
notice()
background()
