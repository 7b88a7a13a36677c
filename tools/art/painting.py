"""What the scripts that paint pictures into content/ share."""

import struct
import zlib
from pathlib import Path

RESOURCES = Path(__file__).resolve().parents[2] / "content/Assets/Resources"


def clamp(value):
    return min(max(value, 0.0), 1.0)


def smooth(start, end, value):
    share = clamp((value - start) / (end - start))
    return share * share * (3 - 2 * share)


def gray(value):
    return value, value, value, 1


def white(alpha):
    return 1, 1, 1, alpha


def png_file(width, kind, rows, *more):
    """Of bytes in a kind of the format. `more` has chunks that stand before them."""
    head = struct.pack(">IIBBBBB", width, len(rows), 8, kind, 0, 0, 0)
    data = zlib.compress(b"".join(b"\0" + row for row in rows), 9)
    chunks = ((b"IHDR", head), *more, (b"IDAT", data), (b"IEND", b""))
    packed = (struct.pack(">I4s", len(data), name) + data + struct.pack(">I", zlib.crc32(name + data)) for name, data in chunks)
    return b"\x89PNG\r\n\x1a\n" + b"".join(packed)


def png(width, rows):
    return png_file(width, 6, [b"".join(map(bytes, row)) for row in rows])


def indexed_png(rows, palette):
    """A byte for each pixel, the number of its colour."""
    return png_file(len(rows[0]), 3, rows, (b"PLTE", b"".join(palette)))


def tga(width, rows):
    head = struct.pack("<3B5x4H2B", 0, 0, 2, 0, 0, width, len(rows), 32, 0x28)
    return head + b"".join(bytes((b, g, r, a)) for row in rows for r, g, b, a in row)


def paint(name, width, height, color_at):
    """color_at(u, v) gives red, green, blue and alpha; all run from 0 to 1, v from the bottom."""
    rows = [[[round(255 * clamp(part)) for part in color_at((x + 0.5) / width, 1 - (y + 0.5) / height)]
             for x in range(width)] for y in range(height)]
    path = RESOURCES / name
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes((png if name.endswith(".png") else tga)(width, rows))
