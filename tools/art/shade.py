"""Bakes the shade of what stands on the ground into the ground's light map."""

import painting

SUN = 0.5, -0.75, 0.43  # the way it shines in content/Lua/Map.lua
DOWN = 0, -1, 0
DARKEST = 0.62, 0.68, 0.86  # what is left of the light in the deepest shade


def silhouettes(shapes, way, columns, rows, to_column, to_row):
    """Draws the triangles as they are seen along a way, on the level 0: 1 where one is."""
    picture = [bytearray(columns) for _ in range(rows)]
    for shape in shapes:
        flat = [(to_column(x - y * way[0] / way[1]), to_row(z - y * way[2] / way[1])) for x, y, z in shape.points]
        for corners in shape.triangles:
            a, b, c = (flat[corner] for corner in corners)
            for row in range(round(min(a[1], b[1], c[1])), round(max(a[1], b[1], c[1]))):
                ends = []
                for (x0, y0), (x1, y1) in ((a, b), (b, c), (c, a)):
                    if (y0 <= row + 0.5) != (y1 <= row + 0.5):
                        ends.append(round(x0 + (row + 0.5 - y0) / (y1 - y0) * (x1 - x0)))
                picture[row][min(ends) : max(ends)] = b"\1" * (max(ends) - min(ends))
    return picture


def blurred(picture, reach):
    """Twice the mean over a square."""
    for _ in range(4):  # by rows and columns in turn
        lines = []
        for line in picture:
            sums, last = [0], len(line)
            for value in line:
                sums.append(sums[-1] + value)
            lines.append([(sums[min(i + reach + 1, last)] - sums[max(i - reach, 0)]) / (2 * reach + 1) for i in range(last)])
        picture = list(zip(*lines))
    return picture


def bake(path, shapes, height, west, south, width, depth, texel):
    """For a rectangle, in metres. `height` gives that of the ground at a place."""
    beyond = max(y for shape in shapes for _, y, _ in shape.points) + 10  # a shade is nearer to what throws it
    plan = round((width + 2 * beyond) / texel), round((depth + 2 * beyond) / texel)

    def column(x):
        return (x - west + beyond) / texel

    def row(z):
        return (south + depth + beyond - z) / texel

    sun = blurred(silhouettes(shapes, SUN, *plan, column, row), max(round(0.4 / texel), 1))
    sky = blurred(silhouettes(shapes, DOWN, *plan, column, row), max(round(1.1 / texel), 1))

    def darkness(x, z):
        up = height(x, z)
        sunless = sun[int(row(z - up * SUN[2] / SUN[1]))][int(column(x - up * SUN[0] / SUN[1]))]
        # It begins where the sharp shadow of the moment does, which would otherwise get a rim.
        return 1 - (1 - 0.65 * max(2 * sunless - 1, 0)) * (1 - 0.5 * sky[int(row(z))][int(column(x))])

    across = [west + (i + 0.5) * texel for i in range(round(width / texel))]
    down = [south + depth - (i + 0.5) * texel for i in range(round(depth / texel))]
    shades = [bytes(round(255 * (1 - dark / 255 * (1 - part))) for part in DARKEST) for dark in range(256)]
    path.write_bytes(painting.indexed_png([bytes(round(255 * darkness(x, z)) for x in across) for z in down], shades))
    path.with_name(path.name + ".json").write_text('{"wrap": "Clamp"}\n')
