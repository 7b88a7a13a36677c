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


def png(width, rows):
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    head = struct.pack(">IIBBBBB", width, len(rows), 8, 6, 0, 0, 0)
    data = zlib.compress(b"".join(b"\0" + b"".join(map(bytes, row)) for row in rows), 9)
    return b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", data) + chunk(b"IEND", b"")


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
