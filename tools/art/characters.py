#!/usr/bin/env python3
"""Makes the sample's hero, weapons, monster, sheep and ram, their palette and their controller in
content/Assets/Resources/Model/. The figures stand in toys/; their .glb files open in any 3D tool."""

from pathlib import Path

from toys import biped, gltf, hero, monster, palette, ram, sheep, weapons

FOLDER = Path(__file__).resolve().parents[2] / "content/Assets/Resources/Model"

if __name__ == "__main__":
    palette.write(FOLDER)
    gltf.write_json(FOLDER / "PlayerControl.controller", biped.controller(hero.make()))
    for figure in (hero.make(), monster.make(), sheep.make(), ram.make(), weapons.sword(), weapons.staff()):
        gltf.write(FOLDER, figure)
