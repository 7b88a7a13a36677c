#!/usr/bin/env python3
"""Paints the pictures of the dialogs' atlas into content/. They are white: a widget's colour tints them."""

import math

from painting import clamp, paint, smooth, white


def shape(name, width, height, distance):
    """distance(x, y) is in pixels from the centre, and below 0 inside the shape."""
    paint(f"Interface/AtlasSource/Common/{name}.png", width, height,
          lambda u, v: white(clamp(0.5 - distance((u - 0.5) * width, (v - 0.5) * height))))


def rounded(side, radius):
    def distance(x, y):
        dx, dy = abs(x) - side / 2 + radius, abs(y) - side / 2 + radius
        return math.hypot(max(dx, 0), max(dy, 0)) + min(max(dx, dy), 0) - radius
    return distance


def outline(distance, thickness):
    return lambda x, y: abs(distance(x, y) + thickness / 2) - thickness / 2


def strokes(thickness, *lines):
    def to_line(x, y, ax, ay, bx, by):
        share = clamp(((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2))
        return math.hypot(x - ax - share * (bx - ax), y - ay - share * (by - ay))
    return lambda x, y: min(to_line(x, y, *line) for line in lines) - thickness / 2


shape("white", 8, 8, lambda x, y: -1)
shape("panel", 56, 56, rounded(56, 24))
shape("button", 36, 36, rounded(36, 14))
shape("frame", 36, 36, outline(rounded(36, 14), 3))
shape("bar", 18, 18, rounded(18, 8))
shape("circle", 192, 192, rounded(190, 95))
shape("ring", 192, 192, outline(rounded(190, 95), 8))
shape("check", 48, 48, strokes(7, (-15, 0, -5, -11), (-5, -11, 15, 13)))
shape("close", 48, 48, strokes(6, (-14, -14, 14, 14), (-14, 14, 14, -14)))
shape("arrow", 48, 48, strokes(7, (-7, 15, 8, 0), (8, 0, -7, -15)))
shape("sword", 128, 128, lambda x, y: min(strokes(17, (-14, -14, 44, 44))(x, y),
                                          strokes(10, (-38, 0, 0, -38), (-20, -20, -44, -44))(x, y)))
shape("fireball", 128, 128, lambda x, y: min(math.hypot(x - 18, y - 18) - 33, strokes(
    9, (-14, -14, -48, -48), (-25, 10, -47, -12), (10, -25, -12, -47))(x, y)))
shape("lightning", 128, 128, strokes(15, (16, 50, -24, -2), (-24, -2, 24, 2), (24, 2, -16, -50)))


def polygon(*corners, rounding=4):
    edges = [(*a, *b) for a, b in zip(corners, corners[1:] + corners[:1])]
    to_edge = strokes(0, *edges)

    def distance(x, y):
        crossings = sum((ay > y) != (by > y) and x < ax + (y - ay) / (by - ay) * (bx - ax) for ax, ay, bx, by in edges)
        return to_edge(x, y) * (-1 if crossings % 2 else 1) - rounding
    return distance


def mirrored(*corners):
    """A polygon by its right half, from top to bottom."""
    return polygon(*corners, *((-x, y) for x, y in reversed(corners) if x))


def cut(distance, hole):
    return lambda x, y: max(distance(x, y), -hole(x, y))


shape("staff", 128, 128, lambda x, y: min(strokes(11, (-46, -46, 14, 14))(x, y), math.hypot(x - 29, y - 29) - 11,
                                          abs(math.hypot(x - 29, y - 29) - 21) - 3.5))
shape("pointer", 48, 48, polygon((-18, 14), (18, 14), (0, -18)))
shape("tunic", 128, 128, cut(mirrored((0, 26), (15, 42), (30, 39), (52, 15), (39, 3), (26, 14), (31, -44)),
                             strokes(6, (-40, -16, 40, -16))))
shape("armour", 128, 128, cut(mirrored((0, 34), (17, 44), (44, 39), (50, 17), (33, 13), (25, -18), (31, -36), (0, -47)),
                              strokes(5, (0, 22, 0, -18), (-34, -16, 0, -24), (0, -24, 34, -16), (27, 50, 31, 12),
                                      (-27, 50, -31, 12))))
shape("dye", 128, 128, cut(lambda x, y: min(math.hypot(x, y + 16) - 36, max(abs(x) - 12, abs(y - 28) - 16),
                                            strokes(10, (-16, 46, 16, 46))(x, y)),
                           strokes(6, (-23, -14, -20, -3), (-20, -3, -12, 5))))
shape("ram", 128, 128, lambda x, y: min(mirrored((0, 30), (17, 26), (10, -40), (0, -46))(x, y), max(
    abs(math.hypot(abs(x) - 32, y - 10) - 19) - 7, min(12 - abs(x), y - 14) if abs(x) < 32 else -9)))

# The mini-game's
shape("award", 96, 96, polygon(*(((43, 20)[i % 2] * math.sin(math.pi * i / 5), (43, 20)[i % 2] * math.cos(math.pi * i / 5) - 3)
                                for i in range(10))))
shape("key", 96, 96, lambda x, y: min(abs(math.hypot(x + 16, y - 16) - 17) - 6, strokes(
    11, (-3, 3, 34, -34), (18, -18, 30, -6), (30, -30, 40, -20))(x, y)))
shape("pause", 48, 48, strokes(10, (-9, 13, -9, -13), (9, 13, 9, -13)))
shape("hammer", 128, 128, lambda x, y: min(strokes(13, (-42, -42, 20, 20))(x, y), strokes(32, (4, 38, 38, 4))(x, y)))
shape("bomb", 128, 128, lambda x, y: min(math.hypot(x + 8, y + 10) - 36, strokes(
    8, (14, 14, 26, 26), (26, 26, 34, 26), (44, 26, 52, 26), (38, 36, 44, 46), (38, 18, 44, 10))(x, y)))


def badge(name, color, sign=lambda x, y: 99, side=40):
    """A button's badge: a coloured disc with a cream sign on it."""
    def pixel(u, v):
        x, y = (u - 0.5) * side, (v - 0.5) * side
        share = clamp(0.5 - sign(x, y))
        return (*(own + (cream - own) * share for own, cream in zip(color, (0.96, 0.93, 0.85))),
                clamp(side / 2 - 0.5 - math.hypot(x, y)))
    paint(f"Interface/AtlasSource/Common/{name}.png", side, side, pixel)


RED, AMBER, GREEN, SLATE = (0.88, 0.25, 0.22), (0.95, 0.64, 0.24), (0.3, 0.66, 0.36), (0.4, 0.45, 0.56)
badge("RedPoint", RED, side=28)
badge("common_ico_yellow", AMBER, side=28)
badge("common_ico_warning", RED, strokes(5, (0, 10, 0, -2), (0, -10, 0, -10.5)))
badge("common_ico_timelimit", AMBER, strokes(4, (0, 11, 0, 0), (0, 0, 7, -5)))
badge("common_ico_new", GREEN, strokes(4, (-6, -8, -6, 8), (-6, 8, 6, -8), (6, -8, 6, 8)))
badge("common_ico_lock", SLATE, lambda x, y: min(max(abs(x) - 9, abs(y + 4) - 6.5), abs(math.hypot(x, y - 5) - 5.5) - 1.5))
badge("smile", AMBER, strokes(4, (-6, 7, -6, 4), (6, 7, 6, 4), (-9, -4, -4, -9), (-4, -9, 4, -9), (4, -9, 9, -4)))

# What stands beside a player's name: the weapon that he carries.
badge("badge_sword", RED, strokes(4, (-4, -4, 10, 10), (-11, 0, 0, -11), (-6, -6, -11, -11)))
badge("badge_staff", (0.3, 0.5, 0.85), lambda x, y: min(strokes(4, (-10, -10, 4, 4))(x, y), math.hypot(x - 6, y - 6) - 5))

# The faces of the update's message box.
badge("face_asking", AMBER, strokes(13, (-22, 24, -22, 12), (22, 24, 22, 12), (-13, -27, 15, -22)), 128)
badge("face_blinking", AMBER, strokes(13, (-28, 15, -16, 15), (16, 15, 28, 15), (-13, -27, 15, -22)), 128)
badge("face_sorry", RED, strokes(13, (-22, 22, -22, 12), (22, 22, 22, 12),
                                 (-23, -31, -10, -21), (-10, -21, 10, -21), (10, -21, 23, -31)), 128)

def carved(name, width, height, *faces):
    """Flat faces of a wooden toy, each a shade and its corners in pixels from the centre; later ones lie on top."""
    shapes = [(shade, polygon(*corners, rounding=0.5)) for shade, corners in faces]

    def pixel(u, v):
        brightness, alpha = shapes[0][0], 0
        for shade, distance in shapes:
            share = clamp(0.5 - distance((u - 0.5) * width, (v - 0.5) * height))
            brightness = brightness + (shade - brightness) * share if alpha else shade
            alpha = max(alpha, share)
        return brightness, brightness, brightness, alpha
    paint(f"Interface/AtlasSource/Common/{name}.png", width, height, pixel)


# The parts of the pouch that lives in the bag; Pouch.prefab gives them their colours.
carved("pouch_body", 104, 88,
       (0.8, [(-15, 41), (15, 41), (36, 24), (50, -6), (43, -31), (22, -42), (-22, -42), (-43, -31), (-50, -6), (-36, 24)]),
       (0.93, [(-15, 41), (-13, 27), (-34, -4), (-50, -6), (-36, 24)]),
       (0.85, [(-50, -6), (-34, -4), (-20, -31), (-22, -42), (-43, -31)]),
       (1, [(-13, 27), (13, 27), (34, -4), (20, -31), (-20, -31), (-34, -4)]),
       (0.95, [(-15, 41), (15, 41), (13, 27), (-13, 27)]),
       (0.66, [(43, -31), (22, -42), (20, -31), (34, -4), (50, -6)]),
       (0.72, [(-22, -42), (22, -42), (20, -31), (-20, -31)]))
carved("pouch_neck", 64, 36,
       (0.86, [(-12, -16), (-4, -16), (-12, 13), (-30, 7)]),
       (1, [(-4, -16), (5, -16), (6, 16), (-12, 13)]),
       (0.9, [(5, -16), (9, -16), (19, 12), (6, 16)]),
       (0.72, [(9, -16), (12, -16), (30, 7), (19, 12)]))
carved("pouch_foot", 36, 20,
       (0.8, [(-16, -8), (16, -8), (14, 4), (4, 8), (-8, 8), (-16, 0)]),
       (1, [(-16, 0), (-8, 8), (4, 8), (-2, 0)]))
carved("pouch_arm", 18, 40,
       (0.8, [(-4, 18), (4, 18), (7, -12), (2, -18), (-5, -16), (-7, -10)]),
       (1, [(-4, 18), (0, 18), (0, -16), (-5, -16), (-7, -10)]))
carved("pouch_mouth", 28, 14, (1, [(-12, 5), (12, 5), (6, -5), (-6, -5)]))
carved("star", 48, 48, *(
    (shade, [(0, 0), (21 * math.sin(turn), 21 * math.cos(turn)),
             (9 * math.sin(turn + side), 9 * math.cos(turn + side))])
    for turn in (math.tau * point / 5 for point in range(5)) for side, shade in ((-math.pi / 5, 1), (math.pi / 5, 0.78))))

paint("Interface/Dependency/Textures/movelight.tga", 64, 4, lambda u, v: white(smooth(0.48, 0, abs(u - 0.5))))
