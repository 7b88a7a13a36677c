#!/usr/bin/python3
"""Makes the sample's sounds and its music. Needs python3-numpy and ffmpeg; the results are committed."""

import subprocess
from pathlib import Path

import numpy as np

RATE = 44100
RESOURCES = Path(__file__).resolve().parents[2] / "content/Assets/Resources"
FFMPEG = ["ffmpeg", "-v", "error", "-y"]
SAME_BYTES = ["-fflags", "+bitexact", "-flags", "+bitexact"]  # on every run

random = np.random.default_rng(7)


def clock(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def struck(seconds, decay, attack=0.003):
    """The loudness of something that is hit and dies away, down to 0 at the end."""
    t = clock(seconds)
    return np.minimum(t / attack, 1) * np.exp(-t / decay) * np.minimum((seconds - t) / 0.03, 1)


def swell(seconds, peak):
    return np.interp(clock(seconds), [0, peak, seconds], [0, 1, 0]) ** 2


def sweep(seconds, start, end):
    return np.sin(2 * np.pi * np.cumsum(np.geomspace(start, end, len(clock(seconds)))) / RATE)


def noise(seconds, low, high):
    """Between two frequencies. Its end leads into its beginning, so it loops."""
    count = len(clock(seconds))
    pitch = np.maximum(np.fft.rfftfreq(count, 1 / RATE), 1)
    band = 1 / ((1 + (low / pitch) ** 4) * (1 + (pitch / high) ** 4))
    wave = np.fft.irfft(np.fft.rfft(random.normal(size=count)) * band, count)
    return wave / np.abs(wave).max()


def add(track, at, wave, pan=0.0):
    """What runs over the end comes in at the beginning."""
    places = (round(at * RATE) + np.arange(len(wave))) % len(track)
    track[places] += wave if track.ndim == 1 else np.outer(wave, [1 - pan, 1 + pan])


def tone(key, seconds, overtones, vibrato=0.0):
    t = clock(seconds)
    phase = 2 * np.pi * 440 * 2 ** ((key - 69) / 12) * t + vibrato * np.sin(2 * np.pi * 5 * t) * np.minimum(t * 2, 1)
    return sum(level * np.sin(n * phase) for n, level in enumerate(overtones, 1))


def lute(key, seconds=1.6):
    return tone(key, seconds, [1, 0.4]) * struck(seconds, 0.45) + tone(key, seconds, [0, 0.3, 0.4, 0.2]) * struck(
        seconds, 0.08
    )


def flute(key, seconds):
    breath = np.interp(clock(seconds), [0, 0.06, seconds - 0.1, seconds], [0, 1, 0.7, 0])
    return tone(key, seconds, [1, 0.2, 0.08], vibrato=0.5) * breath


def footstep():
    return (noise(0.16, 150, 1400) + 0.6 * sweep(0.16, 130, 60)) * struck(0.16, 0.03)


def sword():
    ring = sum(sweep(0.45, pitch, pitch) for pitch in (2350, 3170, 4480)) * struck(0.45, 0.12, attack=0.12)
    return noise(0.45, 900, 5000) * swell(0.45, 0.12) + 0.06 * ring


def fireball():
    roar = noise(1.0, 70, 600) * (1 + 0.4 * noise(1.0, 8, 30))
    return (roar + 0.25 * noise(1.0, 1200, 4500) + 0.25 * sweep(1.0, 220, 60)) * swell(1.0, 0.15)


def hit():
    return sweep(0.28, 190, 50) * struck(0.28, 0.07) + 0.8 * noise(0.28, 500, 3500) * struck(0.28, 0.025)


def lightning():
    crackle = noise(0.9, 1200, 8000) * np.abs(noise(0.9, 20, 110)) * struck(0.9, 0.2)
    buzz = np.tanh(5 * sweep(0.9, 140, 80)) * struck(0.9, 0.12)
    return 2 * crackle + 0.2 * buzz + 0.5 * noise(0.9, 40, 180) * struck(0.9, 0.35, attack=0.05)


def click():
    return (sweep(0.07, 1250, 900) + 0.4 * sweep(0.07, 2600, 2300)) * struck(0.07, 0.012, attack=0.001)


def pond():
    water = 0.3 * noise(6, 300, 1800) * (1 + 0.7 * noise(6, 0.3, 1.5))
    for at in random.uniform(0, 6, 26):
        pitch = random.uniform(450, 1100)
        add(water, at, random.uniform(0.1, 0.4) * sweep(0.09, pitch, pitch * 1.7) * struck(0.09, 0.02))
    return water


def song(chords, tune, beat):
    """In bars of three beats; it loops. Keys come with their beats; a key of 0 is silence."""
    track = np.zeros((len(clock(3 * beat * len(chords))), 2))
    for bar, (root, *upper) in enumerate(chords):
        add(track, 3 * bar * beat, 0.7 * lute(root))
        for count in (1, 2):
            for string, key in enumerate(upper):
                add(track, (3 * bar + count) * beat + 0.015 * string, 0.25 * lute(key), pan=-0.4)
    at = 0
    for key, beats in tune:
        if key:
            add(track, at * beat, 0.45 * flute(key, beats * beat), pan=0.3)
        at += beats
    return track + 0.2 * np.roll(track[:, ::-1], round(0.19 * RATE), axis=0)


def town():
    """A waltz of sixteen bars that loops."""
    c, f, g, a, d = (48, 55, 64), (41, 57, 65), (43, 55, 62), (45, 57, 64), (50, 57, 65)
    chords = [c, c, f, c, a, d, g, g, c, c, f, a, d, g, c, c]
    tune = [(76, 2), (79, 1), (76, 1), (74, 1), (72, 1), (77, 2), (81, 1), (79, 3)]
    tune += [(76, 2), (72, 1), (74, 1), (76, 1), (77, 1), (74, 2), (71, 1), (67, 3)]
    tune += [(76, 2), (79, 1), (84, 2), (79, 1), (81, 1), (79, 1), (77, 1), (76, 3)]
    tune += [(77, 1), (76, 1), (74, 1), (71, 2), (74, 1), (72, 5)]
    return song(chords, tune, beat=0.5)


def valley():
    """Slow and bright, for a long walk."""
    d, g, a, b = (50, 57, 66), (43, 59, 62), (45, 57, 64), (47, 59, 62)
    tune = [(78, 3), (81, 2), (79, 1), (78, 2), (74, 1), (76, 3), (74, 2), (71, 1), (74, 3), (76, 4), (0, 2)]
    return song([d, d, g, a, b, g, a, a], tune, beat=0.62)


def rain():
    """The same way in bad weather."""
    a, d, e, f = (45, 57, 60), (50, 57, 62), (40, 56, 59), (41, 57, 60)
    tune = [(0, 3), (76, 3), (74, 1), (72, 2), (69, 3), (0, 3), (72, 2), (71, 1), (69, 1), (68, 2), (69, 3)]
    return song([a, a, d, a, f, d, e, a], tune, beat=0.75)


def knock(key, seconds=0.16):
    """Wood on wood."""
    return (tone(key, seconds, [1, 0, 0, 0.35]) + 0.5 * noise(seconds, 400, 3000) * struck(seconds, 0.006)) * struck(seconds, 0.035)


def chimes(keys, apart, seconds=0.9):
    track = np.zeros(len(clock(apart * len(keys) + seconds)))
    for i, key in enumerate(keys):
        add(track, i * apart, tone(key, seconds, [1, 0.25, 0.1, 0.12]) * struck(seconds, 0.22))
    return track


def mini_game():
    """By the names that the client gives them, with their loudness."""
    swish = noise(0.18, 500, 3000) * swell(0.18, 0.08)
    boom = sweep(0.6, 150, 38) * struck(0.6, 0.16) + 0.7 * noise(0.6, 80, 1500) * struck(0.6, 0.09)
    return {
        "Swap": (0.5 * swish + knock(74, 0.18), 0.35),
        "Refuse": (np.concatenate([knock(57, 0.1), knock(54)]), 0.4),
        "Burst": (knock(79, 0.3) + 0.5 * lute(84, 0.3) * struck(0.3, 0.1), 0.5),
        "Special": (chimes([79, 84, 91], 0.05, 0.5), 0.4),
        "Stripes": (noise(0.6, 900, 6000) * swell(0.6, 0.1) + 0.5 * sweep(0.6, 500, 1900) * swell(0.6, 0.12), 0.45),
        "ColorReplace": (boom[: round(0.35 * RATE)] * struck(0.35, 0.12), 0.6),
        "Bomb": (boom, 0.75),
        "Star": (chimes([84, 91], 0.07), 0.45),
        "Win": (chimes([72, 76, 79, 84, 79, 84], 0.13, 1.2), 0.5),
        "Lose": (chimes([67, 64, 60], 0.22, 0.9), 0.4),
        "Click": (click(), 0.5),
        "Music": (toys(), 0.35),
    }


def toys():
    """Light and quick, in sixteen bars that loop."""
    c, f, g, a, d, e = (48, 64, 67), (41, 65, 69), (43, 62, 71), (45, 64, 72), (50, 65, 69), (40, 64, 71)
    tune = [(84, 1), (79, 1), (76, 1), (77, 1), (79, 1), (81, 1), (79, 2), (76, 1), (74, 3)]
    tune += [(81, 1), (77, 1), (76, 1), (74, 1), (76, 1), (77, 1), (79, 1), (77, 1), (74, 1), (72, 3)]
    tune += [(76, 2), (72, 1), (74, 1), (76, 1), (77, 1), (76, 2), (71, 1), (72, 3)]
    tune += [(77, 1), (81, 1), (84, 1), (83, 1), (81, 1), (79, 1), (77, 1), (76, 1), (74, 1), (79, 3)]
    return song([c, f, c, g, f, g, g, c, a, d, e, a, f, g, d, g], tune, beat=0.32)


def raw(wave, peak):
    return (wave * peak / np.abs(wave).max()).astype("<f4").tobytes()


def write(name, wave, peak, folder=RESOURCES / "Sound"):
    path = folder / f"{name}.ogg"
    path.parent.mkdir(parents=True, exist_ok=True)
    source = ["-f", "f32le", "-ar", str(RATE), "-ac", str(wave.ndim), "-i", "-"]
    subprocess.run([*FFMPEG, *source, "-c:a", "libvorbis", "-q:a", "2", *SAME_BYTES, path], input=raw(wave, peak), check=True)


if __name__ == "__main__":
    for make, peak in [(footstep, 0.4), (sword, 0.7), (fireball, 0.8), (hit, 0.8), (lightning, 0.8), (click, 0.5), (pond, 0.5)]:
        write(make.__name__.capitalize(), make(), peak)
    for make in (town, valley, rain):
        write("Music/" + make.__name__.capitalize(), make(), 0.45)
    for name, (wave, peak) in mini_game().items():
        write(name, wave, peak, RESOURCES.parent / "Candor/Resources/Sounds")
