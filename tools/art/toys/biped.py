"""What all figures on two legs share: the skeleton with its hang points, the ragdoll, and the controller.

In poses, a positive x leans the trunk forward and swings a hanging limb back; a positive y turns to the right; a
positive z swings a hanging limb to the right."""

from math import acos, atan2, degrees, dist, hypot

from toys.figure import MODEL, MOVE, Figure

ROOT, SPINE, HEAD = "Bip001", "Bip001 Spine", "Bip001 Head"
RIGHT, LEFT = 1, -1
SIDES = RIGHT, LEFT
ANIMATOR = {"type": "Animator", "controller": {"asset": MODEL + "PlayerControl.controller"}}

LAYERS = """BaseLayer StandbyLayer SmallHitLayer RunLayer AttackLayer DownMoveLayer MixDownLayer MixMiddleLayer MixUpLayer
BigHitLayer SkillLayer ControlLayer DisplaceControlLayer MixFaceLayer DieLayer""".split()
MASKS = {"DownMoveLayer": "DownMaskAvatar", "MixDownLayer": "DownMaskAvatar", "MixUpLayer": "UpMaskAvatar", "MixFaceLayer": "DownMaskAvatar"}


def limb(side, name):
    return f"Bip001 {'R' if side == RIGHT else 'L'} {name}"


def arm(side, forward, out, elbow, wrist=0, turn=0):
    """A part of a pose; `turn` takes a raised arm outwards."""
    return {
        limb(side, "UpperArm"): (-forward, turn * side, out * side),
        limb(side, "Forearm"): (-elbow, 0, 0),
        limb(side, "Hand"): (wrist, 0, 0),
    }


def foot(side, ahead, lift=0, tilt=0):
    """A part of a pose: where a foot is, from its rest. The leg follows."""
    return {("foot", side): (ahead, lift, tilt)}


class Biped(Figure):
    def __init__(self, name, hips, waist, neck, top, arm_line, leg_line):
        """Heights, and for the right side x with the heights of shoulder, elbow and wrist, and of hip, knee and ankle."""
        super().__init__(name)
        self.top = top
        self.bone(ROOT, None, (0, hips, 0))
        self.bone(SPINE, ROOT, (0, waist, 0))
        self.bone(HEAD, SPINE, (0, neck, 0))
        for side in SIDES:
            for parent, names, (x, *heights) in ((SPINE, "UpperArm Forearm Hand", arm_line), (ROOT, "Thigh Calf Foot", leg_line)):
                for name, y in zip(names.split(), heights):
                    self.bone(limb(side, name), parent, (x * side, y, 0))
                    parent = limb(side, name)
            hand = "HH_RightHandWeapon" if side == RIGHT else "HH_LeftHandWeapon"
            self.point(hand, limb(side, "Hand"), (arm_line[0] * side, arm_line[3] - 0.06, 0), (90, 0, 0))
        chest = (waist + neck) / 2
        self.point("HH_shenti", SPINE, (0, chest, 0))
        self.point("HH_Spine", SPINE, (0, chest, -0.2))
        self.point("HH_tou", HEAD, (0, top, 0))
        self.point("LOOK", HEAD, (0, (neck + top) / 2, 0.25))
        self.point("NAME", None, (0, top + 0.25, 0))
        self.point("Bip001 Footsteps", None, (0, 0, 0))
        self.prefab("Skeleton", meshes=[], components={"": [ANIMATOR]})

    def looks(self, height, eye=None):
        """Lets the head turn to the player, from the height of its eyes. Those go first if they have bones of their own;
        `eye` is where the right one has it."""
        eyes = [limb(side, "Eye") for side in SIDES] if eye else []
        for side, name in zip(SIDES, eyes):
            self.bone(name, HEAD, (eye[0] * side, *eye[1:]))
        self.point("EYES", HEAD, (0, height, 0))
        self.settings["prefabs"]["Skeleton"]["components"][""] += [
            {"type": "LookAnimator", "eyes": [{"node": name} for name in eyes], "headSpeedForSwitching": 0.6},
            {"type": "LookController", "eyeCentre": {"node": "EYES"}},
        ]

    def clip(self, name, length, pose_at, loops=False):
        super().clip(name, length, lambda share: self.with_legs(pose_at(share)), loops)

    def with_legs(self, pose):
        """Bends the legs so that the feet are where the pose wants them. The root must not be turned."""
        _, up, forward = pose.get(MOVE, (0, 0, 0))
        for side in SIDES:
            if ("foot", side) not in pose:
                continue
            ahead, lift, tilt = pose["foot", side]
            hip, knee, ankle = (self.place(limb(side, name))[1] for name in ("Thigh", "Calf", "Foot"))
            thigh, calf, down = hip - knee, knee - ankle, hip + up - ankle - lift
            reach = min(hypot(down, ahead - forward), thigh + calf - 1e-4)
            swing = degrees(atan2(ahead - forward, down) + acos((thigh**2 + reach**2 - calf**2) / (2 * thigh * reach)))
            bend = 180 - degrees(acos((thigh**2 + calf**2 - reach**2) / (2 * thigh * calf)))
            for name, angle in (("Thigh", -swing), ("Calf", bend), ("Foot", swing - bend + tilt)):
                pose[limb(side, name)] = (angle, 0, 0)
        return pose

    def ragdoll(self, trunk, head, arm_radius, leg_radius):
        """The skeleton again, with bodies that are switched off. `trunk` is its width and depth, `head` a radius."""
        components = {}

        def body(bone, kind, shape, **joint):
            components[bone] = [
                {"type": "RigidBody", "isKinematic": True, "detectsCollisions": False, "usesGravity": False},
                {"type": kind + "Collider", "enabled": False, "isTrigger": True, **shape},
            ] + ([{"type": "Joint", "connected": {"node": self.nodes[bone][0]}, **joint}] if joint else [])

        def box(bone, low, high):
            middle = round((low + high) / 2 - self.place(bone)[1], 3)
            return {"centre": [0, middle, 0], "size": [trunk[0], round(high - low, 3), trunk[1]]}

        def capsule(side, name, end, radius, beyond=0):
            length = dist(self.place(limb(side, name)), self.place(limb(side, end))) + beyond
            return {"centre": [0, round(-length / 2, 3), 0], "radius": radius, "height": round(length, 3)}

        hips, waist, neck = (self.place(bone)[1] for bone in (ROOT, SPINE, HEAD))
        body(ROOT, "Box", box(ROOT, hips - 0.1, waist))
        body(SPINE, "Box", box(SPINE, waist, neck), twist=20, swing1=25, swing2=15, bend=5)
        body(HEAD, "Sphere", {"centre": [0, head, 0], "radius": head}, twist=35, swing1=30, swing2=20)
        for side in SIDES:
            for name, shape, (twist, swing1, swing2, bend) in (
                ("UpperArm", capsule(side, "UpperArm", "Forearm", arm_radius), (30, 85, 75, -30)),
                ("Forearm", capsule(side, "Forearm", "Hand", arm_radius, 0.12), (15, 58, 30, -52)),
                ("Thigh", capsule(side, "Thigh", "Calf", leg_radius), (15, 50, 30, -25)),
                ("Calf", capsule(side, "Calf", "Foot", leg_radius, 0.11), (12, 56, 28, 50)),
            ):
                body(limb(side, name), "Capsule", shape, twist=twist, swing1=swing1, swing2=swing2, bend=bend)
        self.prefab("Ragdoll", like="Skeleton", components=components)


def falling(rest, lying):
    """Keys for a fall on the back, from a pose; `lying` is how far the root sinks."""
    stiff = {name: value for name, value in rest.items() if not isinstance(name, tuple)}
    del stiff[MOVE]

    def back(angle, sunk, way, arms, legs, head):
        pose = {ROOT: (-angle, 0, 0), MOVE: (0, -sunk, -way), HEAD: (head, angle / 4, 0)}
        for side in SIDES:
            pose.update(arm(side, arms, 60, 15))
            pose.update({limb(side, "Thigh"): (-legs, 0, 10 * side), limb(side, "Calf"): (legs * 0.7, 0, 0)})
        return pose

    return ((0, stiff), (0.22, back(22, 0.02, 0.16, 70, 14, -18)), (0.55, back(92, lying, 0.5, 50, 50, 28)),
            (0.72, back(82, lying - 0.06, 0.56, 15, 28, 8)), (1, back(86, lying, 0.6, -8, -3, 14)))  # fmt: skip


def controller(figure):
    """In each layer two states take turns, whose clips the game puts in, and two bools stop it."""
    upper = [bone for bone in figure.bones if SPINE in figure.path(bone)]
    lower = [bone for bone in figure.bones if bone not in upper]

    def layer(name):
        playing = [{"name": f"active{i}", "placeholder": name + mark, "speed": name + "_Speed"} for i, mark in enumerate(("", "1"))]
        stops = [{"to": "stop", "when": [{"name": name + "_Imm"}]}, {"to": "stop", "when": [{"name": name}], "fade": 0.2}]
        mask = {"mask": MASKS[name]} if name in MASKS else {}
        return {"name": name, **mask, "states": [{"name": "stop"}, *playing], "transitions": stops}

    return {
        "masks": [{"name": name, "nodes": list(map(figure.path, bones))} for name, bones in (("UpMaskAvatar", upper), ("DownMaskAvatar", lower))],
        "layers": list(map(layer, LAYERS)),
        "parameters": [one for name in LAYERS for one in ({"name": name}, {"name": name + "_Imm"}, {"name": name + "_Speed", "value": 1})],
    }
