"""What protocols are made of: content/Lua writes and reads the same with an OctetsStream."""

import struct

LARGEST_PROTOCOL = 1 << 16  # bytes; to encipher more would keep the others waiting


class Incomplete(Exception):
    pass


def compact(number):
    """A type: 1, 2, 4 or 5 bytes."""
    if number < 0x40:
        return struct.pack(">B", number)
    if number < 0x4000:
        return struct.pack(">H", number | 0x8000)
    if number < 0x20000000:
        return struct.pack(">I", number | 0xC0000000)
    return b"\xe0" + struct.pack(">I", number)


def compact_signed(number):
    """A length, and any signed number: the sign has a bit of its own, so the steps come one bit earlier."""
    size, negative = abs(number), number < 0
    if size < 0x40:
        return struct.pack(">B", size | (0x40 if negative else 0))
    if size < 0x2000:
        return struct.pack(">H", size | (0xA000 if negative else 0x8000))
    if size < 0x10000000:
        return struct.pack(">I", size | (0xD0000000 if negative else 0xC0000000))
    return (b"\xf0" if negative else b"\xe0") + struct.pack(">I", size)


def octets(data):
    return compact_signed(len(data)) + data


def text(words):
    return octets(words.encode("utf-16-le"))


def frame(kind, payload):
    return compact(kind) + octets(payload)


class Reader:
    def __init__(self, data):
        self.data = data
        self.position = 0

    def take(self, count):
        end = self.position + count
        if end > len(self.data):
            raise Incomplete
        part = bytes(self.data[self.position:end])
        self.position = end
        return part

    def compact(self):
        first = self.take(1)[0]
        if first < 0x80:
            return first
        if first < 0xC0:
            return struct.unpack(">H", bytes([first & 0x7F]) + self.take(1))[0]
        if first < 0xE0:
            return struct.unpack(">I", bytes([first & 0x3F]) + self.take(3))[0]
        return struct.unpack(">I", self.take(4))[0]

    def octets(self):
        length = self.compact()
        if length > LARGEST_PROTOCOL:
            raise ValueError("a protocol of %d bytes" % length)
        return self.take(length)

    def floats(self, count):
        return struct.unpack(">%df" % count, self.take(4 * count))

    def text(self):
        return self.octets().decode("utf-16-le", "replace")
