"""All figures take their colours from one small picture. A second one says what a dye changes: red marks the first
tint, green the second, and blue is the shade that the tint is given (128: as it is)."""

import struct
import zlib

COLUMNS, SWATCH = 8, 4

# name: colour, and for what can be dyed the tint and its shade
COLOURS = {
    "skin": ("f3c59b",), "blush": ("eb9f86",), "ink": ("2a2233",), "white": ("fbf7ee",),
    "leather": ("8a5a36",), "dark leather": ("573824",), "trousers": ("474460",), "gold": ("f2b544",),
    "coat": ("3f82d6", 1, 1.0), "coat shade": ("3269b2", 1, 0.8), "trim": ("f4ecd8", 2, 1.0),
    "scarf": ("f2a33c", 2, 0.9), "hair": ("9a5428", 1, 1.0), "hair shade": ("7d4120", 1, 0.8),
    "tabard": ("c8423f", 1, 1.0), "cape": ("9e3135", 1, 0.8), "steel": ("cfd8e3",), "dark steel": ("8894a6",),
    "wood": ("a8774a",), "crystal": ("7fe3f0",), "hide": ("8a5fb5", 1, 1.0), "hide shade": ("6d4796", 1, 0.8),
    "belly": ("d7b6e0", 2, 1.0), "horn": ("f0e3c0",), "amber": ("ffd23f",), "wool": ("f7f2e6", 1, 1.0),
    "wool shade": ("e6dfcf", 1, 0.92), "face": ("54484a",), "nose": ("d99a9a",),
    "plaster": ("f6e9cf",), "timber": ("74503a",), "stone": ("c3bcae",), "stone shade": ("9f9a92",), "cobble": ("d9cdb4",),
    "roof": ("d2604a",), "roof shade": ("bb5040",), "slate": ("5279ad",), "slate shade": ("456899",), "glass": ("8fcbe8",),
    "meadow": ("78ab50",), "leaves": ("5aa047",), "leaves light": ("86bd4f",), "fir": ("3f8559",), "fir shade": ("33714e",),
    "earth": ("bfab8a",), "earth shade": ("9a9a62",),
}  # fmt: skip


def coordinates(name):
    """The middle of a colour's swatch, from the top left."""
    row, column = divmod(list(COLOURS).index(name), COLUMNS)
    return (column + 0.5) / COLUMNS, (row + 0.5) / COLUMNS


def png(swatches):
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    size = COLUMNS * SWATCH
    swatches = swatches + [bytes(3)] * (COLUMNS * COLUMNS - len(swatches))
    rows = (b"\0" + b"".join(swatches[y // SWATCH * COLUMNS + x // SWATCH] for x in range(size)) for y in range(size))
    head = struct.pack(">IIBBBBB", size, size, 8, 2, 0, 0, 0)
    return b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", zlib.compress(b"".join(rows))) + chunk(b"IEND", b"")


def write(folder, names=("Palette", "Dyes")):
    def dye(_, tint=0, shade=1):
        return bytes([255 * (tint == 1), 255 * (tint == 2), round(128 * shade)])

    swatches = {"Palette": [bytes.fromhex(entry[0]) for entry in COLOURS.values()], "Dyes": [dye(*entry) for entry in COLOURS.values()]}
    for name in names:
        (folder / f"{name}.png").write_bytes(png(swatches[name]))
        (folder / f"{name}.png.json").write_text('{"filter": "Point", "mipMaps": false}\n')
