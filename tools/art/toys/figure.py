"""A figure: bones, shapes that each go with one bone, and clips."""

from toys.shapes import add, scaled, sub

MODEL = "Assets/Resources/Model/"
FRAMES_A_SECOND = 30
MOVE = "move"  # in a pose: how far the root bone is from its rest; all other entries are angles of bones


class Figure:
    def __init__(self, name):
        self.name = name
        self.nodes = {}  # name: parent, place in the figure, angles
        self.bones = []
        self.meshes = {}  # name: [(shape, colour, bone)]; without a colour, the picture lies on it in metres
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

    def place(self, name):
        return self.nodes[name][1] if name else (0, 0, 0)

    def offset(self, name):
        return sub(self.place(name), self.place(self.nodes[name][0]))

    def path(self, name):
        parent = self.nodes[name][0]
        return f"{self.path(parent)}/{name}" if parent else name

    def mesh(self, name):
        """Gives a function that adds to it: (bone, colour, shapes...)."""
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


def keyed(*keys):
    """Eases through poses, given as (share, pose)."""

    def pose_at(share):
        (start, before), (end, after) = next(pair for pair in zip(keys, keys[1:]) if share <= pair[1][0])
        t = (share - start) / (end - start)
        t, none = t * t * (3 - 2 * t), (0, 0, 0)
        return {name: add(scaled(before.get(name, none), 1 - t), scaled(after.get(name, none), t)) for name in {**before, **after}}

    return pose_at
