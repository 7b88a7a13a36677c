"""Writes a figure as binary glTF 2, which is right-handed: x is mirrored on the way."""

import json
import struct
import sys
from pathlib import Path

from toys import palette
from toys.figure import MOVE
from toys.shapes import add, rotation

MAKER = "tools/art/" + Path(sys.argv[0]).name
FORMATS = {"B": 5121, "H": 5123, "f": 5126}
TYPES = {1: "SCALAR", 2: "VEC2", 3: "VEC3", 4: "VEC4", 16: "MAT4"}
VERTICES, INDICES = 34962, 34963


def mirrored(point):
    return -point[0], point[1], point[2]


METRES = 512  # of a wall are as wide as the palette: so it keeps to one colour, and yet a relief can lie on it


def laid_on(shape, colour):
    """Where the picture is, from its top left."""
    if colour:
        return [palette.coordinates(colour)] * len(shape.points)
    left, top = palette.coordinates("stone")
    return [(left + (x + z) / METRES, top - y / METRES) for x, y, z in shape.points]


def mirrored_rotation(angles):
    return rotation((angles[0], -angles[1], -angles[2]))


class Writer:
    def __init__(self, figure):
        self.figure, self.data = figure, bytearray()
        self.numbers = {name: number for number, name in enumerate(figure.nodes)}
        self.views, self.accessors, self.skins = [], [], []

    def accessor(self, elements, form="f", target=None, bounded=False):
        packed = [struct.pack(f"<{len(element)}{form}", *element) for element in elements]
        view = {"buffer": 0, "byteOffset": len(self.data), "byteLength": sum(map(len, packed))}
        self.views.append({**view, "target": target} if target else view)
        self.data += b"".join(packed) + bytes(-view["byteLength"] % 4)
        accessor = {"bufferView": len(self.views) - 1, "componentType": FORMATS[form], "count": len(elements), "type": TYPES[len(elements[0])]}
        if bounded:
            columns = list(zip(*(struct.unpack(f"<{len(elements[0])}{form}", element) for element in packed)))
            accessor.update(min=[min(column) for column in columns], max=[max(column) for column in columns])
        self.accessors.append(accessor)
        return len(self.accessors) - 1

    def mesh(self, name, parts):
        points, normals, coordinates, held, indices = [], [], [], [], []
        for shape, colour, bone in parts:
            indices += [(len(points) + corner,) for corners in shape.triangles for corner in reversed(corners)]
            points += map(mirrored, shape.points)
            normals += map(mirrored, shape.normals())
            coordinates += laid_on(shape, colour)
            held += [bone(point) if callable(bone) else {bone: 1} for point in shape.points] if bone else []
        attributes = {
            "POSITION": self.accessor(points, target=VERTICES, bounded=True),
            "NORMAL": self.accessor(normals, target=VERTICES),
            "TEXCOORD_0": self.accessor(coordinates, target=VERTICES),
        }
        if side := self.figure.light_maps.get(name):
            attributes["TEXCOORD_1"] = self.accessor([(0.5 - x / side, 0.5 - z / side) for x, _, z in points], target=VERTICES)
        if held:
            self.hold(attributes, [[*weights.items()] for weights in held])
        return {"name": name, "primitives": [{"attributes": attributes, "indices": self.accessor(indices, "H", INDICES), "material": 0}]}

    def node(self, name):
        node = {"name": name, "translation": mirrored(self.figure.offset(name)), "rotation": mirrored_rotation(self.figure.nodes[name][2])}
        return {**node, "children": self.children(name)} if self.children(name) else node

    def children(self, parent):
        return [self.numbers[name] for name, node in self.figure.nodes.items() if node[0] == parent]

    def hold(self, attributes, held):
        """Adds the points' bones with their weights. The mesh gets a skin with no other bones, which would cost time."""
        used = {bone for weights in held for bone, _ in weights}
        joints = [name for name in self.figure.nodes if name in used]
        held = [weights + [(joints[0], 0)] * (4 - len(weights)) for weights in held]
        attributes["JOINTS_0"] = self.accessor([[joints.index(bone) for bone, _ in weights] for weights in held], "B", VERTICES)
        attributes["WEIGHTS_0"] = self.accessor([[weight for _, weight in weights] for weights in held], target=VERTICES)
        matrices = [(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, -y, -z, 1) for x, y, z in map(self.figure.place, joints)]
        self.skins.append({"joints": [self.numbers[bone] for bone in joints], "inverseBindMatrices": self.accessor(matrices)})

    def animation(self, name, length, poses):
        root, none = self.figure.bones[0], (0, 0, 0)
        tracks = [(root, "translation", [mirrored(add(self.figure.offset(root), pose.get(MOVE, none))) for pose in poses])]
        moved = {bone for _, clip in self.figure.clips.values() for pose in clip for bone in pose}
        tracks += [(bone, "rotation", [mirrored_rotation(pose.get(bone, none)) for pose in poses]) for bone in self.figure.bones if bone in moved]
        times = self.accessor([(length * i / (len(poses) - 1),) for i in range(len(poses))], bounded=True)
        return {
            "name": name,
            "samplers": [{"input": times, "output": self.accessor(values)} for _, _, values in tracks],
            "channels": [{"sampler": i, "target": {"node": self.numbers[bone], "path": path}} for i, (bone, path, _) in enumerate(tracks)],
        }

    def document(self):
        figure = self.figure
        nodes = [self.node(name) for name in figure.nodes]
        nodes += [{"name": name, "mesh": i, **({"skin": i} if figure.bones else {})} for i, name in enumerate(figure.meshes)]
        document = {
            "asset": {"version": "2.0", "generator": MAKER},
            "scenes": [{"nodes": self.children(None) + list(range(len(figure.nodes), len(nodes)))}],
            "nodes": nodes,
            "meshes": [self.mesh(name, parts) for name, parts in figure.meshes.items()],
            "materials": [{"name": "Paint", "pbrMetallicRoughness": {"baseColorTexture": {"index": 0}, "metallicFactor": 0}}],
            "textures": [{"source": 0}],
            "images": [{"uri": "Palette.png"}],
        }
        if figure.bones:
            document.update(skins=self.skins, animations=[self.animation(name, *clip) for name, clip in figure.clips.items()])
        return {**document, "accessors": self.accessors, "bufferViews": self.views, "buffers": [{"byteLength": len(self.data)}]}


def write_json(path, value):
    """One line for whatever fits on one."""

    def text(value, indent):
        line = json.dumps(value)
        if len(indent) + len(line) <= 112 or not isinstance(value, (dict, list)):
            return line
        inner = indent + "    "
        if isinstance(value, list):
            return "[\n" + ",\n".join(inner + text(item, inner) for item in value) + f"\n{indent}]"
        return "{\n" + ",\n".join(f"{inner}{json.dumps(key)}: {text(item, inner)}" for key, item in value.items()) + f"\n{indent}}}"

    path.write_text(f"// Made by {MAKER}.\n" + text(value, "") + "\n")


def write(folder, figure):
    writer = Writer(figure)
    text = json.dumps(writer.document(), separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    chunks = struct.pack("<I4s", len(text), b"JSON") + text + struct.pack("<I4s", len(writer.data), b"BIN\0") + writer.data
    (folder / f"{figure.name}.glb").write_bytes(struct.pack("<4sII", b"glTF", 2, 12 + len(chunks)) + chunks)
    write_json(folder / f"{figure.name}.glb.json", figure.settings)
