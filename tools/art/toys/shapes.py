"""Closed low-polygon shapes, in the engine's space: x right, y up, z forward; metres and degrees."""

from math import cos, pi, radians, sin, sqrt


def add(a, b):
    return tuple(x + y for x, y in zip(a, b))


def sub(a, b):
    return tuple(x - y for x, y in zip(a, b))


def scaled(a, factor):
    return tuple(x * factor for x in a)


def dot(a, b):
    return sum(x * y for x, y in zip(a, b))


def cross(a, b):
    return a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]


def unit(a):
    return scaled(a, 1 / (sqrt(sum(x * x for x in a)) or 1))


def rotation(euler):
    """x, y, z, w. Roll turns first, then pitch, then yaw."""
    (sx, cx), (sy, cy), (sz, cz) = ((sin(radians(a) / 2), cos(radians(a) / 2)) for a in euler)
    return cy * sx * cz + sy * cx * sz, sy * cx * cz - cy * sx * sz, cy * cx * sz - sy * sx * cz, cy * cx * cz + sy * sx * sz


def rotated(point, turn):
    twice = scaled(cross(turn[:3], point), 2)
    return add(add(point, scaled(twice, turn[3])), cross(turn[:3], twice))


class Shape:
    def __init__(self, points, triangles):
        self.points, self.triangles = points, triangles

    def turned(self, x=0, y=0, z=0):
        return Shape([rotated(point, rotation((x, y, z))) for point in self.points], self.triangles)

    def at(self, x, y, z):
        return Shape([add(point, (x, y, z)) for point in self.points], self.triangles)

    def on(self, side):
        """As it is for the right side, 1; mirrored for the left, -1."""
        return Shape([(x * side, y, z) for x, y, z in self.points], [corners[::side] for corners in self.triangles])

    def trimmed(self):
        """Without points that no triangle has."""
        used = sorted({corner for corners in self.triangles for corner in corners})
        return Shape([self.points[corner] for corner in used], [tuple(map(used.index, corners)) for corners in self.triangles])

    def normal(self, corners):
        """Of a triangle; as long as that is large."""
        a, b, c = (self.points[corner] for corner in corners)
        return cross(sub(b, a), sub(c, a))

    def normals(self):
        """Smooth, for outlines; the shader makes the facets."""
        sums = [(0, 0, 0)] * len(self.points)
        for corners in self.triangles:
            for corner in corners:
                sums[corner] = add(sums[corner], self.normal(corners))
        return [unit(normal) for normal in sums]


def circle(sides):
    """With a flat side to the front."""
    return [(sin(2 * pi * (i + 0.5) / sides), cos(2 * pi * (i + 0.5) / sides)) for i in range(sides)]


def square(bevel=0.3):
    near = 1 - bevel
    return [(near, 1), (1, near), (1, -near), (near, -1), (-near, -1), (-1, -near), (-1, near), (-near, 1)]


DIAMOND = [(0, 1), (1, 0), (0, -1), (-1, 0)]


def loft(rings, outline=circle(8)):
    """Rings from the bottom up, each as (y, half width, half depth) and perhaps its z. One radius serves for both."""
    rings = [(*ring, ring[1], 0) if len(ring) == 2 else (*ring, 0)[:4] for ring in rings]
    points = [(x * width, y, z * depth + ahead) for y, width, depth, ahead in rings for x, z in outline]
    sides, top = len(outline), len(points)
    points += [(0, rings[0][0], rings[0][3]), (0, rings[-1][0], rings[-1][3])]
    triangles = []
    for i in range(sides):
        j = (i + 1) % sides
        triangles += [(top, j, i), (top + 1, top - sides + i, top - sides + j)]
        for low in range(0, top - sides, sides):
            triangles += [(low + i, low + j, low + sides + j), (low + i, low + sides + j, low + sides + i)]
    return Shape(points, triangles)


def ball(x, y=None, z=None, sides=8, rings=4):
    """By its radii."""
    angles = [pi * (i + 0.6) / (rings + 0.2) for i in range(rings)]
    return loft([(-cos(a) * (y or x), sin(a) * x, sin(a) * (z or x)) for a in angles], circle(sides))


def block(x, y, z, bevel=0.3):
    """By its half sizes, with broken edges."""
    edge = min(x, y, z) * bevel
    rings = [(-y, x - edge, z - edge), (edge - y, x, z), (y - edge, x, z), (y, x - edge, z - edge)]
    return loft(rings, square(bevel))


def spike(radius, length, sides=5):
    return loft([(0, radius * 0.8), (length * 0.3, radius), (length, radius * 0.08)], circle(sides))
