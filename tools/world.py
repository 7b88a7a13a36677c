#!/usr/bin/env python3
"""The world that the players of gameserver.py share. Monsters, lives and the gate are its own, and whoever is in a map
hears what the others there do.

Everybody in a map has a number. A place is four floats: x, y and z in metres, with y = 0 for who walks on the ground,
and the way he looks, in degrees from north. These are the protocols:

                to the server                          to a client
   52  Hit      whom, skill
   60  Chat     text                                   the speaker's name, text; to everybody, in all maps
   70  Enter    map, place, look                       who, name, life, place, look: first he himself, then each other
   71  Leave                                           who
   72  Move     seconds since the last, place, state   who, the same
   73  Wear     look                                   who, the same
   74  Use      skill, on whom, place                  who, the same
   75  Monster                                         who, life, place
   76  Life                                            who, life, by whom
   77  Gate     he is at the gate                      it is open
   80-95        up to 1,000 bytes                      who, the same: scripts need no change here for their own

A state is 0 (stands), 1 (runs) or 2 (watches a cut-scene), a look the numbers of a weapon, a coat and a dye in
content/Lua/Bag.lua and then 1 for who rides, a skill its number in content/Lua/Skills.lua. Texts are UTF-16, and all
other numbers compact; 0 is nobody and nothing. Who enters a map leaves the last one, and who has fallen rises by it.
"""

import itertools
import json
import math
import random
import re
import struct
import threading
from pathlib import Path

from octets import Incomplete, Reader, compact, text

HIT, CHAT = 52, 60
ENTER, LEAVE, MOVE, WEAR, USE, MONSTER, LIFE, GATE = range(70, 78)
OF_SCRIPTS = range(80, 96)
STANDS, RUNS, WATCHES = range(3)

MAPS = {1: "town", 2: "valley"}  # by the numbers of content/Lua/Game.lua
CONTENT = Path(__file__).resolve().parents[1] / "content/Assets/Resources/MapRes"

TICK = 0.1  # seconds
FULL = 100  # the life of players and monsters
FARTHEST = 10000  # metres from the middle of a map
REACH = 15  # metres between who hits and who is hit: the longest skill, and what both have run meanwhile
LONGEST = 1000  # characters of a line of the chat, and bytes of any other message


def read_place(reader):
    place = reader.floats(4)
    if not all(abs(number) < FARTHEST for number in place):  # also for what is no number
        raise ValueError("no place: %s %s %s %s" % place)
    return place


def write_place(place):
    return struct.pack(">4f", *place)


def read_look(reader):
    return [reader.compact() for _ in range(4)]


def write_look(look):
    return b"".join(map(compact, look))


def distance(one, other):
    return math.hypot(one[0] - other[0], one[2] - other[2])


class Being:
    """Who has a place and a life in a map."""

    def __init__(self, number, place):
        self.number, self.place, self.life = number, place, FULL
        self.map = None
        self.heals_at = 0

    def tell(self, kind, payload, but=None):
        """Tells all in the map what he does."""
        self.map.tell(kind, compact(self.number) + payload, but)

    def lose(self, life, by):
        self.heals_at = self.map.now + 6
        self.set_life(max(self.life - life, 0), by)

    def heal(self):
        if 0 < self.life < FULL and self.map.now > self.heals_at:
            self.heals_at = self.map.now + 1
            self.set_life(min(self.life + 10, FULL))

    def set_life(self, life, by=None):
        self.life = life
        self.tell(LIFE, compact(life) + compact(by.number if by else 0))


class Monster(Being):
    """It goes for who comes near or hurts it, and home again when he gets away."""

    numbers = itertools.count(100000)
    SIGHT = 6  # metres from itself; hurt, it sees everybody
    LEASH = 10  # metres from its home, and more than any skill reaches
    SPEED = 2  # metres a second
    ARM, ROOM = 1.5, 1.2  # metres that it reaches, and that it needs around it
    LANDS, PAUSE = 0.4, 2  # seconds from the start of a blow until it hurts, and until the next begins
    REELS, LIES, RETURNS = 0.5, 4.5, 10  # seconds: when it is hurt, when it has fallen, and until another comes
    BLOWS = {"tame": (0, 0), "wild": (5, 9), "fierce": (FULL, FULL)}  # the life that each takes, by their mood
    mood = "wild"

    def __init__(self, home):
        super().__init__(next(self.numbers), home)
        self.home, self.state = home, STANDS
        self.busy_until, self.blow = 0, None

    def message(self):
        return compact(self.number) + compact(self.life) + write_place(self.place)

    def step(self):
        if self.blow and self.map.now > self.blow[0]:
            self.land(self.blow[1])
        if self.map.now < self.busy_until:
            return
        prey = self.prey()
        if not prey:
            self.heal()
            self.walk(self.home, 0.2)
        elif not self.walk(prey.place, self.ARM):
            self.tell(USE, compact(1) + compact(prey.number) + write_place(prey.place))
            self.blow, self.busy_until = (self.map.now + self.LANDS, prey), self.map.now + self.PAUSE

    def prey(self):
        near = [player for player in self.map.players if player.life > 0 and player.state != WATCHES and
                distance(player.place, self.home) < self.LEASH and
                (self.life < FULL or distance(player.place, self.place) < self.SIGHT)]
        return min(near, key=lambda player: distance(player.place, self.place), default=None)

    def land(self, prey):
        self.blow = None
        is_there = prey in self.map.players and distance(prey.place, self.place) < self.ARM + 0.5
        if is_there and prey.life > 0:
            prey.lose(random.randint(*self.BLOWS[self.mood]), self)

    def lose(self, life, by):
        super().lose(life, by)
        self.blow, self.busy_until = None, self.map.now + (self.REELS if self.life > 0 else self.LIES)
        self.go(by.place, -0.4, STANDS)

    def walk(self, goal, near):
        """A step towards a place; False when it is that near."""
        way = distance(goal, self.place)
        if way <= near:
            if self.state == RUNS:  # or who watches takes the end of its way for a pause of the link
                self.go(goal, 0, STANDS)
            return False
        self.go(goal, min(self.SPEED * TICK, way - near / 2), RUNS)
        return True

    def go(self, goal, metres, state):
        """It looks at the goal, and with less than 0 metres goes backwards."""
        x, z = goal[0] - self.place[0], goal[2] - self.place[2]
        share = metres / max(math.hypot(x, z), 0.1)
        place = (self.place[0] + x * share, 0, self.place[2] + z * share, math.degrees(math.atan2(x, z)))
        self.place, self.state = self.beside_others(place), state
        self.tell(MOVE, struct.pack(">f", TICK) + write_place(self.place) + compact(state))

    def beside_others(self, place):
        x, _, z, yaw = place
        for other in self.map.monsters:
            way = distance(other.place, (x, 0, z))
            if other is not self and other.life > 0 and 0 < way < self.ROOM:
                push = (self.ROOM / way - 1) / 2
                x, z = x + (x - other.place[0]) * push, z + (z - other.place[2]) * push
        return x, 0, z, yaw


class Player(Being):
    """`send` brings him a protocol, and `end` ends his connection, as somebody else has logged in with his name."""

    def __init__(self, number, name, send, end):
        super().__init__(number, None)
        self.name, self.send, self.end = name, send, end
        self.look, self.state = [0, 0, 0, 0], STANDS

    def message(self):
        return (compact(self.number) + text(self.name) + compact(self.life) + write_place(self.place) +
                write_look(self.look))

    def step(self):
        self.heal()

    def say(self, kind, reader):
        """Lets him do what he says. What makes no sense is an error, and ends his connection."""
        if kind in OF_SCRIPTS:
            self.tell(kind, reader.take(len(reader.data)), self)
        else:
            self.SAYS[kind](self, reader)

    def move(self, reader):
        seconds, = reader.floats(1)
        self.place, self.state = read_place(reader), reader.compact()
        if not 0 <= seconds < 60:
            raise ValueError("a move of %s seconds" % seconds)
        self.tell(MOVE, struct.pack(">f", seconds) + write_place(self.place) + compact(self.state), self)

    def wear(self, reader):
        self.look = read_look(reader)
        self.tell(WEAR, write_look(self.look), self)

    def use(self, reader):
        self.tell(USE, compact(reader.compact()) + compact(reader.compact()) + write_place(read_place(reader)), self)

    def hit(self, reader):
        whom = reader.compact()
        for monster in self.map.monsters:
            if monster.number == whom and monster.life > 0 < self.life and distance(monster.place, self.place) < REACH:
                monster.lose(random.randint(34, 45), self)

    def open_gate(self, _):
        if not self.map.is_open:
            self.map.is_open = True
            self.map.tell(GATE, b"")

    SAYS = {MOVE: move, WEAR: wear, USE: use, HIT: hit, GATE: open_gate}


class Ghost(Player):
    """A made-up player, who runs or rides about, changes his clothes and uses his skills."""

    numbers = itertools.count(1000)
    SPEEDS = 3.5, 6  # on foot, and on a ram
    GROUNDS = {1: ((-2, 4), (-9, 9)), 2: ((716, 748), (-12, 12))}  # where he runs, from x to x and from z to z

    def __init__(self, name, number):
        super().__init__(next(self.numbers), name, lambda *_: None, None)
        self.ground, self.rests_until = self.GROUNDS[number], 0
        self.place = self.goal = self.anywhere()
        self.dress()

    def anywhere(self):
        x, z = (random.uniform(*side) for side in self.ground)
        return x, 0, z, 0

    def dress(self):
        self.look = [5 * random.randint(1, 190) + random.choice(kinds) for kinds in ((0, 2), (1, 4), (3,))]
        self.look.append(random.random() < 0.3)

    def step(self):
        if self.map.now < self.rests_until:
            return
        x, z = self.goal[0] - self.place[0], self.goal[2] - self.place[2]
        way, step = math.hypot(x, z), self.SPEEDS[self.look[3]] * TICK
        if way > step:
            self.place = (self.place[0] + x * step / way, 0, self.place[2] + z * step / way,
                          math.degrees(math.atan2(x, z)))
            return self.tell(MOVE, struct.pack(">f", TICK) + write_place(self.place) + compact(RUNS))
        self.goal, self.rests_until = self.anywhere(), self.map.now + random.uniform(0, 4)
        self.tell(MOVE, struct.pack(">f", TICK) + write_place(self.place) + compact(STANDS))
        if random.random() < 0.5:
            self.tell(USE, compact(random.randint(1, 3)) + compact(0) + write_place(self.goal))
        elif random.random() < 0.2:
            self.dress()
            self.tell(WEAR, write_look(self.look))


class Map:
    """A map with somebody in it. The next who enters an empty one finds it as new."""

    def __init__(self, number, ghosts):
        self.number, self.now, self.is_open = number, 0, False
        self.players, self.monsters = [], []
        self.free_homes = {}  # and when another monster may settle there
        for home in self.homes(number):
            self.settle(home)
        for i in range(ghosts if number in Ghost.GROUNDS else 0):
            self.add(Ghost("Ghost %d" % (i + 1), number))

    @staticmethod
    def homes(number):
        """Where its monsters live: the places of its records of that kind."""
        if number not in MAPS:
            return []
        file = (CONTENT / MAPS[number] / "data/records.json").read_text()
        records = json.loads(re.sub(r'("(?:\\.|[^"\\])*")|//.*', r"\1", file))  # without comments
        areas = [record.get("Area", {}) for record in records.get("SDT_MONSTER", [])]
        places = [(area.get("Pos", (0, 0, 0)), area.get("Dir", (0, 0, 0))) for area in areas]
        return [(x, 0, z, math.degrees(math.atan2(east, north))) for (x, _, z), (east, _, north) in places]

    def tell(self, kind, payload, but=None):
        for player in self.players:
            if player is not but:
                player.send(kind, payload)

    def add(self, player):
        player.life, player.heals_at = player.life or FULL, 0
        player.map = self
        self.players.append(player)
        self.tell(ENTER, player.message())
        for other in reversed(self.players[:-1]):  # friends before the ghosts, who were here first
            player.send(ENTER, other.message())
        for monster in self.monsters:
            player.send(MONSTER, monster.message())
        if self.is_open:
            player.send(GATE, b"")

    def remove(self, being):
        (self.monsters if isinstance(being, Monster) else self.players).remove(being)
        being.map = None
        self.tell(LEAVE, compact(being.number))

    def step(self):
        self.now += TICK
        for player in self.players:
            player.step()
        for monster in list(self.monsters):
            if monster.life > 0:
                monster.step()
            elif self.now > monster.busy_until:
                self.remove(monster)
                self.free_homes[monster.home] = self.now + Monster.RETURNS
        for home, due in list(self.free_homes.items()):
            if self.now > due and all(distance(player.place, home) > Monster.SIGHT for player in self.players):
                del self.free_homes[home]
                self.settle(home)

    def settle(self, home):
        monster = Monster(home)
        monster.map = self
        self.monsters.append(monster)
        self.tell(MONSTER, monster.message())


class World:
    def __init__(self, ghosts=0):
        self.ghosts = ghosts
        self.lock = threading.RLock()
        self.maps, self.players = {}, {}  # by number, and by name
        self.last = {}  # by name: in which map and where he was

    def step(self):
        with self.lock:
            for map in self.maps.values():
                map.step()

    def log_in(self, name, send, end):
        """Gives the player, and what to tell him: his number, and the map and the place where he was, if any."""
        with self.lock:
            if name in self.players:
                self.players[name].end()
                self.log_out(self.players[name])
            numbers = {other.number for other in self.players.values()}
            number = next(number for number in itertools.count(1) if number not in numbers)
            player = self.players[name] = Player(number, name, send, end)
            number, place = self.last.get(name, (0, (0, 0, 0, 0)))
            return player, compact(player.number) + compact(number) + write_place(place)

    def log_out(self, player):
        with self.lock:
            self.leave(player)
            if self.players.get(player.name) is player:
                del self.players[player.name]

    def forget(self):
        with self.lock:
            for player in self.players.values():
                self.leave(player)
            self.last.clear()

    def enter(self, player, number, place, look):
        self.leave(player)
        player.place, player.look, player.state = place, look, STANDS
        if number not in self.maps:
            self.maps[number] = Map(number, self.ghosts)
        self.maps[number].add(player)

    def leave(self, player):
        map = player.map
        if not map:
            return
        self.last[player.name] = map.number, player.place
        map.remove(player)
        if all(isinstance(other, Ghost) for other in map.players):
            del self.maps[map.number]

    def hear(self, player, kind, payload):
        """False for what has no meaning here."""
        reader = Reader(payload)
        with self.lock:
            if self.players.get(player.name) is not player:
                return True  # he has logged in once more
            if kind == CHAT:
                line = text(player.name) + text(reader.text()[:LONGEST])
                for listener in self.players.values():
                    listener.send(CHAT, line)
            elif kind == ENTER:
                self.enter(player, reader.compact(), read_place(reader), read_look(reader))
            elif kind == LEAVE:
                self.leave(player)
            elif kind in Player.SAYS or kind in OF_SCRIPTS:
                if player.map and len(payload) <= LONGEST:
                    player.say(kind, reader)
            else:
                return False
        return True


def self_test():
    def place(x, z):
        return write_place((x, 0, z, 0))

    class Client:
        def __init__(self, name):
            self.heard, self.has_ended = [], False
            self.player, welcome = world.log_in(name, lambda *said: self.heard.append(said), self.end)
            reader = Reader(welcome)
            self.number, self.map, self.place = reader.compact(), reader.compact(), reader.floats(4)

        def end(self):
            self.has_ended = True

        def say(self, kind, *parts):
            return world.hear(self.player, kind, b"".join(parts))

        def enter(self, x, z):
            self.say(ENTER, compact(1), place(x, z), bytes(4))

        def stand(self, x, z, state=STANDS):
            self.say(MOVE, struct.pack(">f", 0.1), place(x, z), compact(state))

        def hears(self, kind):
            """What it has heard of that kind since the last time."""
            found = [payload for heard, payload in self.heard if heard == kind]
            self.heard = [said for said in self.heard if said[0] != kind]
            return found

    def pass_time(seconds):
        for _ in range(round(seconds / TICK)):
            world.step()

    world = World()
    one, two = Client("one"), Client("two")
    assert one.map == 0, "he has been here before"
    one.enter(0, 0)
    two.enter(1, 0)
    assert [Reader(payload).compact() for payload in one.hears(ENTER)] == [one.number, two.number]
    pass_time(0.2)
    monster = world.maps[1].monsters[0]
    x, z = monster.home[0], monster.home[2]
    assert len(one.hears(MONSTER)) == len(world.maps[1].monsters) > 1

    # It comes, strikes, and goes home again.
    one.stand(x + 5, z, WATCHES)
    pass_time(5)
    assert distance(monster.place, monster.home) < 1 and one.player.life == FULL, "it hits who watches a cut-scene"
    one.stand(x + 5, z)
    pass_time(60)
    assert one.player.life == 0 and two.hears(LIFE) == one.hears(LIFE), "he does not fall for both"
    assert distance(monster.place, monster.home) < 1, "it does not go home"
    assert two.hears(MOVE)[-1][-1] == STANDS, "it stops without a word"
    one.enter(0, 0)
    assert one.player.life == FULL, "he does not rise"

    # From where it does not see him, it comes once he has hurt it.
    one.stand(x + 8, z)
    pass_time(1)
    assert distance(monster.place, monster.home) < 1, "it sees too far"
    one.say(HIT, compact(monster.number), compact(3))
    pass_time(6)
    assert one.player.life < FULL, "it lets itself be shot"
    one.enter(0, 0)
    pass_time(20)
    assert monster.life == FULL, "it does not heal"

    # It falls, and is there again when nobody is near.
    two.stand(x + REACH + 1, z)
    two.say(HIT, compact(monster.number), compact(1))
    assert monster.life == FULL, "he hits it from too far"
    two.stand(x + 8, z)
    for _ in range(3):
        assert monster.life > 0
        two.say(HIT, compact(monster.number), compact(1))
    assert monster.life == 0, "three hits do not kill it"
    two.stand(x + 5, z)
    pass_time(20)
    assert monster not in world.maps[1].monsters and len(world.maps[1].monsters) == 2, "it comes back beside somebody"
    two.stand(x + 8, z)
    pass_time(0.2)
    assert len(world.maps[1].monsters) == 3, "it does not come back"

    # What others say arrives behind the number of who has said it.
    two.hears(80)
    one.say(80, b"hello")
    assert two.hears(80) == [compact(one.number) + b"hello"] and not one.hears(80)
    one.say(CHAT, text("hi"))
    assert one.hears(CHAT) == two.hears(CHAT) == [text("one") + text("hi")]
    for kind, nonsense in ((MOVE, struct.pack(">5f", 0.1, math.nan, 0, 0, 0) + b"\0"), (MOVE, b""), (ENTER, bytes(3))):
        try:
            one.say(kind, nonsense)
        except (ValueError, Incomplete):
            continue
        raise AssertionError("nonsense is taken for a %d" % kind)
    assert not one.say(50, b""), "the world knows a protocol that it does not"

    # Who logs in once more is the only one, and stands where he was.
    again = Client("two")
    assert two.has_ended and not again.has_ended and again.map == 1
    assert distance((again.place[0], 0, again.place[2]), (x + 8, 0, z)) < 0.01
    two.enter(0, 0)
    assert not two.player.map, "the older of two logins comes back"
    print("all well")


if __name__ == "__main__":
    self_test()
