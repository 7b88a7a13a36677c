#!/usr/bin/python3
"""Makes the sample's movie: the sun rises over the town. Needs python3-numpy and ffmpeg; the result is committed."""

import subprocess
import tempfile

import numpy as np

import sounds

WIDTH, HEIGHT, RATE, SECONDS = 960, 540, 25, 4
Y, X = np.mgrid[HEIGHT:0:-1, 0:WIDTH].astype(np.float32) / HEIGHT  # y upwards, 1 at the top


def mix(night, day, morning):
    return np.array(night, np.float32) * (1 - morning) + np.array(day, np.float32) * morning


def paint(picture, inside, color):
    """`inside` is how far a point lies within the shape; its edge is one pixel soft."""
    picture += (color - picture) * np.clip(inside * HEIGHT + 0.5, 0, 1)[..., None]


def box(x, middle, half_width, bottom, top):
    return np.minimum(half_width - np.abs(x - middle), np.minimum(Y - bottom, top - Y))


def gable(x, middle, half_width, bottom, height):
    return np.minimum(Y - bottom, 0.6 * (bottom + height * (1 - np.abs(x - middle) / half_width) - Y))


def frame(part):
    morning = part * part * (3 - 2 * part)
    high = np.clip((Y - 0.35) / 0.65, 0, 1)[..., None]
    picture = mix((242, 140, 70), (214, 232, 244), morning) * (1 - high) + mix((31, 42, 68), (84, 150, 226), morning) * high
    paint(picture, 0.09 - np.hypot(X - 1.25, Y - 0.36 - 0.42 * morning), mix((255, 180, 70), (255, 244, 200), morning))

    peaks = np.interp(X + 0.02 * part, np.linspace(0, 1.9, 9), [0.5, 0.62, 0.47, 0.57, 0.5, 0.41, 0.48, 0.6, 0.49])
    paint(picture, peaks - Y, mix((52, 56, 92), (126, 152, 182), morning))
    hills = np.interp(X + 0.05 * part, np.linspace(0, 1.9, 6), [0.42, 0.34, 0.39, 0.33, 0.4, 0.35])
    paint(picture, hills - Y, mix((30, 54, 60), (88, 148, 92), morning))
    paint(picture, 0.24 - Y, mix((26, 58, 44), (112, 176, 84), morning))

    x = X + 0.12 * part
    for middle, half, height in [(0.5, 0.08, 0.11), (0.7, 0.07, 0.14), (0.9, 0.05, 0.27), (1.11, 0.1, 0.12), (1.35, 0.07, 0.1)]:
        top = 0.19 + height
        paint(picture, box(x, middle, half, 0.19, top), mix((84, 80, 100), (244, 236, 216), morning))
        paint(picture, gable(x, middle, half + 0.02, top, 0.1), mix((74, 40, 52), (196, 88, 60), morning))
        paint(picture, box(x, middle, 0.016, top - 0.07, top - 0.03), mix((242, 163, 60), (31, 42, 68), morning))
    for middle, size in [(0.18, 0.3), (0.31, 0.22), (1.56, 0.24), (1.72, 0.33)]:
        paint(picture, box(x, middle, 0.012, 0.12, 0.18), mix((40, 32, 36), (120, 84, 52), morning))
        paint(picture, gable(x, middle, size / 3.5, 0.17, size), mix((16, 40, 38), (46, 116, 72), morning))
    return picture.astype(np.uint8).tobytes()


def fanfare():
    track = np.zeros((len(sounds.clock(SECONDS)), 2))
    for step, key in enumerate([48, 55, 60, 64, 67, 72]):
        sounds.add(track, 0.25 * step, sounds.lute(key, 2.4), pan=step / 6 - 0.4)
    for at, key, seconds in [(1.5, 76, 0.5), (2.0, 79, 0.5), (2.5, 84, 1.4)]:
        sounds.add(track, at, 0.6 * sounds.flute(key, seconds))
    return track


if __name__ == "__main__":
    path = sounds.RESOURCES / "Video/Intro.mp4"
    path.parent.mkdir(parents=True, exist_ok=True)
    count = RATE * SECONDS
    with tempfile.NamedTemporaryFile() as sound:
        sound.write(sounds.raw(fanfare(), 0.6))
        sound.flush()
        command = [*sounds.FFMPEG, "-f", "rawvideo", "-pix_fmt", "rgb24", "-s", f"{WIDTH}x{HEIGHT}", "-r", str(RATE), "-i", "-"]
        command += ["-f", "f32le", "-ar", str(sounds.RATE), "-ac", "2", "-i", sound.name]
        command += ["-c:v", "libx264", "-crf", "23", "-pix_fmt", "yuv420p", "-c:a", "aac", "-b:a", "96k"]
        command += ["-movflags", "+faststart", *sounds.SAME_BYTES, path]
        subprocess.run(command, input=b"".join(frame(i / (count - 1)) for i in range(count)), check=True)
