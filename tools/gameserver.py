#!/usr/bin/env python3
"""A small game server for the sample game and the tests, on this machine only.

    tools/gameserver.py --account NAME:PASSWORD [--port N] [--ghosts N] [--after-login COMMAND]
    tools/gameserver.py --self-test

It prints "port N", then a line for each thing that happens ("received TYPE LENGTH HEX" with the first 64 bytes), and
ends with the program that started it.

An account named * stands for all others with a name of up to 20 letters, digits, single blanks and . _ -. With
--ghosts, so many made-up players run about in each map.

A protocol is a type (compact number), a length (compact number) and that many bytes. These have a meaning here. Those of
the game itself stand in world.py, and every other type is sent back as it came:

    1  Challenge    to the client    octets: 16 random bytes, as soon as it connects
    2  Response     to the server    octets: the account's name, octets: the login digest
    3  KeyExchange  both ways        octets: 16 random bytes; the client's answer is enciphered already
    4  Online       to the client    octets: the account's name; his number, and the map and the place where he was
    5  Refused      to the client    int32: 1 = unknown account or wrong password, 2 = he has logged in once more; the
                                     connection closes
   97  KeepAlive    to the server    no answer
  116  PingCounter  both ways        float: sent back

After the client's KeyExchange all that goes to it is compressed and enciphered. Who says nothing for a minute has gone.

Commands are read from the input, a line each; "done" follows each. Most act on the newest connection. --after-login runs
one after each login; it may be given several times.

    send TYPE [HEX]   a protocol with these bytes
    raw HEX           bytes as they are, neither framed nor enciphered
    garbage N         N random bytes as they are
    fragment N        from now on at most N bytes at a time; 0 = all at once
    bunch N           from now on all at once every N milliseconds, as over a bad link; 0 = without delay
    silent            from now on nothing at all
    talk              no longer silent
    cut               half a protocol, then the end
    close             the end
    forget            nobody is in any map, or has been
    tame              from now on monsters hurt nobody
    fierce            from now on their first blow fells
    wild              as at first
"""

import argparse
import hashlib
import hmac
import os
import queue
import random
import re
import socket
import struct
import threading
import time

from companion import end_with_parent, obey, say
from octets import Incomplete, Reader, compact, compact_signed, frame, octets
from world import TICK, Monster, World

CHALLENGE, RESPONSE, KEY_EXCHANGE, ONLINE, REFUSED = 1, 2, 3, 4, 5
KEEP_ALIVE, PING_COUNTER = 97, 116
PATIENCE = 60  # seconds
MOST_UNREAD = 4000  # protocols that wait for somebody who goes on talking


class Cipher:
    """RC4."""

    def __init__(self, key):
        self.state = list(range(256))
        self.i = self.j = j = 0
        for i in range(256):
            j = (j + self.state[i] + key[i % len(key)]) & 255
            self.state[i], self.state[j] = self.state[j], self.state[i]

    def __call__(self, data):
        state, i, j = self.state, self.i, self.j
        out = bytearray(data)
        for place in range(len(out)):
            i = (i + 1) & 255
            j = (j + state[i]) & 255
            state[i], state[j] = state[j], state[i]
            out[place] ^= state[(state[i] + state[j]) & 255]
        self.i, self.j = i, j
        return bytes(out)


class Compressor:
    """MPPC (RFC 2118) as one endless stream: each block ends with the copy offset 0 and fills its last byte. The
    history of 8192 bytes starts anew only once it is full."""

    HISTORY = 8192

    def __init__(self):
        self.history = bytearray(self.HISTORY)
        self.last = [0] * 256  # where a step last began with this byte
        self.end = 0

    def __call__(self, data):
        out = b""
        while data:
            room = self.HISTORY - self.end
            out += self.block(data[:room])
            data = data[room:]
        return out

    def block(self, data):
        place, end = self.end, self.end + len(data)
        history = self.history
        history[place:end] = data
        bits = []
        while place < end:
            start = history[place]
            earlier = self.last[start]
            if end - place > 2:
                self.last[start] = place
                if earlier < place and history[earlier:earlier + 3] == history[place:place + 3]:
                    length = 3
                    while place + length < end and history[earlier + length] == history[place + length]:
                        length += 1
                    bits += [self.offset(place - earlier), self.length(length)]
                    place += length
                    continue
            bits.append(format(start, "08b") if start < 0x80 else "10" + format(start & 0x7F, "07b"))
            place += 1
        self.end = end % self.HISTORY
        bits.append(self.offset(0))
        text = "".join(bits)
        text += "0" * (-len(text) % 8)
        return int(text, 2).to_bytes(len(text) // 8, "big")

    @staticmethod
    def offset(offset):
        if offset < 64:
            return "1111" + format(offset, "06b")
        if offset < 320:
            return "1110" + format(offset - 64, "08b")
        return "110" + format(offset - 320, "013b")

    @staticmethod
    def length(length):
        if length == 3:
            return "0"
        ones = length.bit_length() - 2
        return "1" * ones + "0" + format(length - (2 << ones), "0%db" % (ones + 1))


def is_plain(name):
    """The game shows no more of a name, and no other blanks: nobody can look like somebody else."""
    return len(name) <= 20 and re.fullmatch(rb"\w[\w.-]*( [\w.-]+)*", name) is not None


def login_digest(name, password, challenge):
    return hmac.digest(hashlib.md5(name + password).digest(), challenge, "md5")


def session_key(digest, nonce):
    return hmac.digest(digest, nonce, "md5")


class Connection:
    def __init__(self, link, server):
        self.link = link
        self.server = server
        self.lock = threading.RLock()
        self.outbox = queue.SimpleQueue()  # who reads slowly must not hold up the others
        self.fragment = self.bunch = 0
        self.silent = False
        self.decipher = self.encipher = lambda data: data
        self.compress = lambda data: data
        self.name = self.digest = b""
        self.challenge = os.urandom(16)
        self.player = None

    def serve(self):
        say("connected")
        writer = threading.Thread(target=self.write_all, daemon=True)
        writer.start()
        received = bytearray()
        try:
            self.send(CHALLENGE, octets(self.challenge))
            while data := self.link.recv(65536):
                received += self.decipher(data)
                self.handle_all(received)
                if self.outbox.qsize() > MOST_UNREAD:
                    raise ValueError("he talks and does not read")
        except (OSError, ValueError, Incomplete) as error:
            say("error", error or "a protocol shorter than its fields")
        finally:
            if self.player:
                self.server.world.log_out(self.player)
            self.close()
            writer.join()
            self.link.close()
            say("closed")

    def handle_all(self, received):
        while received:
            reader = Reader(received)
            try:
                kind, payload = reader.compact(), reader.octets()
            except Incomplete:
                return
            del received[:reader.position]
            self.handle(kind, payload)

    def handle(self, kind, payload):
        if kind == RESPONSE:
            self.log_in(Reader(payload))
        elif kind == KEY_EXCHANGE:
            if not self.digest or self.player:
                raise ValueError("keys without a login")
            with self.lock:
                self.encipher = Cipher(session_key(self.digest, Reader(payload).octets()))
                self.compress = Compressor()
            say("keys")
            self.player, welcome = self.server.world.log_in(self.name.decode("latin-1"), self.send, self.replace)
            self.send(ONLINE, octets(self.name) + welcome)
            for command in self.server.after_login:
                self.do(command)
        elif kind == KEEP_ALIVE:
            say("keepalive")
        elif not self.player or not self.server.world.hear(self.player, kind, payload):
            say("received", kind, len(payload), payload[:64].hex())
            self.send(kind, payload)

    def log_in(self, reader):
        name, response = reader.octets(), reader.octets()
        anybody = self.server.accounts.get(b"*") if is_plain(name) else None
        password = self.server.accounts.get(name, anybody)
        digest = login_digest(name, password, self.challenge) if password is not None else b""
        if self.digest or not hmac.compare_digest(digest, response) or not digest:
            say("refused", name.decode("latin-1"))
            self.send(REFUSED, struct.pack(">i", 1))
            self.close()
            return
        self.name, self.digest = name, digest
        say("login", name.decode("latin-1"))
        nonce = os.urandom(16)
        self.decipher = Cipher(session_key(self.digest, nonce))
        self.send(KEY_EXCHANGE, octets(nonce))

    def send(self, kind, payload):
        with self.lock:
            if not self.silent:
                self.write(self.encipher(self.compress(frame(kind, payload))))

    def write(self, data):
        now = time.monotonic()
        self.outbox.put((now - now % self.bunch + self.bunch if self.bunch else 0, data))

    def close(self):
        """Once all has been written."""
        self.write(None)

    def replace(self):
        self.send(REFUSED, struct.pack(">i", 2))
        self.close()

    def write_all(self):
        try:
            while True:
                due, data = self.outbox.get()
                time.sleep(max(due - time.monotonic(), 0))
                if data is None:
                    break
                size = self.fragment or len(data) or 1
                for start in range(0, len(data), size):
                    self.link.sendall(data[start:start + size])
                    if self.fragment:
                        time.sleep(0.001)  # else the system joins them again
            self.link.shutdown(socket.SHUT_RDWR)
        except OSError:
            pass  # he has gone; `serve` hears of it

    def do(self, command):
        word, *rest = command.split()
        with self.lock:
            if word == "send":
                self.send(int(rest[0]), bytes.fromhex("".join(rest[1:])))
            elif word == "raw":
                self.write(bytes.fromhex("".join(rest)))
            elif word == "garbage":
                self.write(random.randbytes(int(rest[0])))
            elif word == "fragment":
                self.fragment = int(rest[0])
            elif word == "bunch":
                self.bunch = int(rest[0]) / 1000
            elif word in ("silent", "talk"):
                self.silent = word == "silent"
            elif word == "cut":
                whole = self.encipher(self.compress(frame(200, bytes(range(100)))))
                self.write(whole[:len(whole) // 2])
                self.close()
            elif word == "close":
                self.close()
            else:
                say("error no such command:", command)


class Server:
    def __init__(self, port, accounts, ghosts, after_login):
        self.listener = socket.create_server(("127.0.0.1", port))
        self.accounts = accounts
        self.after_login = after_login
        self.world = World(ghosts)
        self.newest = None

    def serve(self):
        say("port", self.listener.getsockname()[1])
        obey(self.do)
        threading.Thread(target=self.move_world, daemon=True).start()
        while True:
            try:
                link, _ = self.listener.accept()
            except OSError as error:  # so many that the system allows no more; some soon go
                say("error", error)
                time.sleep(1)
                continue
            link.setsockopt(socket.IPPROTO_TCP, socket.TCP_NODELAY, 1)
            link.settimeout(PATIENCE)
            self.newest = Connection(link, self)
            threading.Thread(target=self.newest.serve, daemon=True).start()

    def move_world(self):
        while True:
            time.sleep(TICK)
            self.world.step()

    def do(self, command):
        if command == "forget":
            self.world.forget()
        elif command in Monster.BLOWS:
            Monster.mood = command
        elif self.newest:
            self.newest.do(command)


def decompress(data):
    """For the self-test alone: all blocks at once."""
    bits = "".join(format(byte, "08b") for byte in data)
    history, out, place = bytearray(), bytearray(), 0

    def number(count):
        nonlocal place
        place += count
        return int(bits[place - count:place], 2)

    while place < len(bits):
        if bits[place] == "0":
            history.append(number(8))
        elif bits.startswith("10", place):
            number(2)
            history.append(0x80 | number(7))
        else:
            prefix, count, base = next(code for code in (("1111", 6, 0), ("1110", 8, 64), ("110", 13, 320))
                                       if bits.startswith(code[0], place))
            number(len(prefix))
            offset = base + number(count)
            if not offset:
                place += -place % 8
                if len(history) == 8192:
                    out += history
                    history.clear()
                continue
            ones = bits.index("0", place) - place
            number(ones + 1)
            length = (2 << ones) + number(ones + 1) if ones else 3
            for _ in range(length):
                history.append(history[-offset])
            assert len(history) <= 8192
    return bytes(out + history)


def self_test():
    def same(got, wanted):
        assert got == bytes.fromhex(wanted), "%s, not %s" % (got.hex(), wanted)

    for number, wanted in ((63, "3f"), (64, "8040"), (0x3FFF, "bfff"), (0x4000, "c0004000"), (0x1FFFFFFF, "dfffffff"),
                           (0x20000000, "e020000000")):
        same(compact(number), wanted)
        assert Reader(compact(number)).compact() == number
    for number, wanted in ((-1, "41"), (-64, "a040"), (8192, "c0002000"), (-8192, "d0002000"), (10000, "c0002710"),
                           (0x10000000, "e010000000"), (-0x10000000, "f010000000"), (-0x80000000, "f080000000")):
        same(compact_signed(number), wanted)
        assert number < 0 or Reader(compact_signed(number)).compact() == number

    keep_alive = frame(KEEP_ALIVE, b"\0")
    same(keep_alive, "80610100")
    same(frame(PING_COUNTER, struct.pack(">f", 1)), "8074043f800000")

    for data, wanted in ((b"A", "41f000"), (b"a" * 11, "61f072f000"), (b"abcabcabc", "616263f0ebc0"),
                         (b"\x80\xff", "805ffc00"), (keep_alive, "803080807800"), (b"", "")):
        same(Compressor()(data), wanted)
    compressor, chance, all_data, stream = Compressor(), random.Random(1), b"", b""
    for size in (1, 8191, 8192, 100, 30000, 8092, 5, 2, 20000):
        data = bytes(chance.choice(b"ab\x80\xff") if chance.random() < 0.9 else chance.randrange(256)
                     for _ in range(size)) + bytes(size)
        all_data += data
        stream += compressor(data)
    assert decompress(stream) == all_data, "the history"

    assert is_plain(b"Anna-Lena B. 2")
    assert not any(map(is_plain, (b"", b" anna", b"anna ", b"an  na", b"an[na", b"a" * 21)))

    digest = login_digest(b"player1", b"secret", bytes(range(16)))
    same(digest, "67e1b8d97d2f84fee13f49f657615661")
    from_client = session_key(digest, bytes(range(0x10, 0x20)))
    to_client = session_key(digest, bytes(range(0x20, 0x30)))
    same(from_client, "09f426e1fbd2d7492d1edab3df921670")
    same(to_client, "217e00e8d778e1fa372b3ef714cc8c2f")
    same(Cipher(from_client)(keep_alive), "052ae224")
    same(Cipher(to_client)(Compressor()(keep_alive)), "232a5bf67109")
    say("all well")


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("--account", action="append", default=[], metavar="NAME:PASSWORD")
    parser.add_argument("--port", type=int, default=0)
    parser.add_argument("--ghosts", type=int, default=0)
    parser.add_argument("--after-login", action="append", default=[], metavar="COMMAND")
    parser.add_argument("--self-test", action="store_true")
    arguments = parser.parse_args()
    if arguments.self_test:
        self_test()
        return
    end_with_parent()
    accounts = dict(account.encode("latin-1").split(b":", 1) for account in arguments.account)
    Server(arguments.port, accounts, arguments.ghosts, arguments.after_login).serve()


if __name__ == "__main__":
    main()
