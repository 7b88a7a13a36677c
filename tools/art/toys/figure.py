"""A figure: bones, shapes that each go with one bone, and clips."""

from toys.shapes import add, dot, scaled, sub

MODEL = "Assets/Resources/Model/"
FRAMES_A_SECOND = 30
MOVE = "move"  # in a pose: how far the root bone is from its rest; all other entries are angles of bones


class Figure:
    def __init__(self, name):
        self.name = name
        self.nodes = {}  # name: parent, place in the figure, angles
        self.bones = []  # without those of chains, which no clip moves
        self.meshes = {}  # name: [(shape, colour, bone)]; without a colour it is of stone, and a relief can lie on it
        self.light_maps = {}  # mesh: the side, in metres, of the square around the middle that its light map covers
        self.clips = {}  # name: length, poses
        self.settings = {
            "material": {
                "shader": {"asset": "Assets/Resources/shader/Model/Character.shader"},
                "_ChannelTex": {"asset": MODEL + "Dyes.png"},
                "_Faceted": 1,
                "passesOff": ["CustomOutline", "CustomBlockOutline"],
            }
        }

    def point(self, name, parent, place, angles=(0, 0, 0)):
        """A node that carries nothing and is not animated."""
        self.nodes[name] = parent, place, angles

    def bone(self, name, parent, place):
        self.point(name, parent, place)
        self.bones.append(name)

    def chain(self, name, parent, start, *places, **settings):
        """Bones "NAME 1" and so on, which swing below a node of that name. Gives the weights of what hangs on them."""
        self.point(name, parent, start)
        names = [name] + [f"{name} {number}" for number in range(1, len(places) + 1)]
        for above, below, place in zip(names, names[1:], places):
            self.point(below, above, place)
        self.component("Skeleton", name, {"type": "DynamicBone", **settings})

        way = sub(places[-1], start)
        marks = [dot(sub(place, start), way) for place in (start, *places)]
        holders = [parent, *names[1:]]

        def weights(point):
            at = min(max(dot(sub(point, start), way), 0), marks[-1])
            last = next(i for i, mark in enumerate(marks) if i and at <= mark)
            share = (at - marks[last - 1]) / (marks[last] - marks[last - 1])
            return {holders[last - 1]: 1 - share, holders[last]: share}

        return weights

    def place(self, name):
        return self.nodes[name][1] if name else (0, 0, 0)

    def offset(self, name):
        return sub(self.place(name), self.place(self.nodes[name][0]))

    def path(self, name):
        parent = self.nodes[name][0]
        return f"{self.path(parent)}/{name}" if parent else name

    def mesh(self, name):
        """Gives a function that adds to it: (bone, colour, shapes...). In place of a bone it also takes a function that
        gives a point's bones with their weights."""
        parts = self.meshes.setdefault(name, [])
        return lambda bone, colour, *shapes: parts.extend((shape, colour, bone) for shape in shapes)

    def clip(self, name, length, pose_at, loops=False):
        """`pose_at` takes the share of the clip that has passed."""
        frames = round(length * FRAMES_A_SECOND)
        self.clips[name] = length, [pose_at(frame / frames) for frame in range(frames + 1)]
        if loops:
            self.settings.setdefault("clips", {})[name] = {"isLooping": True, "wrapMode": "Loop"}

    def prefab(self, name, **recipe):
        self.settings.setdefault("prefabs", {})[name] = recipe

    def component(self, prefab, node, component):
        self.settings["prefabs"][prefab]["components"].setdefault(node, []).append(component)


def keyed(*keys):
    """Eases through poses, given as (share, pose)."""

    def pose_at(share):
        (start, before), (end, after) = next(pair for pair in zip(keys, keys[1:]) if share <= pair[1][0])
        t = (share - start) / (end - start)
        t, none = t * t * (3 - 2 * t), (0, 0, 0)
        return {name: add(scaled(before.get(name, none), 1 - t), scaled(after.get(name, none), t)) for name in {**before, **after}}

    return pose_at
