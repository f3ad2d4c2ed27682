"""The voices of the game's sounds: lists of samples, and what puts them together."""

import math
import random
import struct
import wave

RATE = 22050


def hertz(note):
    """Of a note such as "C5" or "F#4"."""
    step = "C D EF G A B".index(note[0]) + note.count("#") + 12 * (int(note[-1]) - 4)
    return 440 * 2 ** ((step - 9) / 12)


# Voices: lists of samples.


def struck(note, seconds, partials, attack=0.003):
    """Partials are (multiple of the note, loudness, how much sooner it dies)."""
    base = hertz(note)
    heard = [p for p in partials if base * p[0] < RATE * 0.45]
    samples = []
    for i in range(int(seconds * RATE)):
        t = i / RATE
        tone = sum(a * math.sin(math.tau * base * m * t) * math.exp(-6 * d * t / seconds) for m, a, d in heard)
        samples.append(tone * min(1, t / attack, (seconds - t) / 0.02))
    return samples


def pluck(note, seconds=0.45):
    """A thumb piano."""
    return struck(note, seconds, [(1, 1, 1), (2, 0.22, 2), (3, 0.06, 3), (5.4, 0.1, 9)])


def bell(note, seconds=0.7):
    return struck(note, seconds, [(1, 1, 1), (1.003, 0.4, 0.9), (2.76, 0.2, 2.4), (4.07, 0.08, 4)])


def wood(note, seconds=0.12):
    return struck(note, seconds, [(1, 1, 1), (3.9, 0.3, 3), (9.2, 0.08, 6)], attack=0.001)


def hum(note, seconds):
    """A soft ground under other voices."""
    return struck(note, seconds, [(1, 1, 0.5), (2, 0.3, 0.7), (3, 0.12, 1)], attack=seconds / 6)


def glide(start, end, seconds):
    """A round tone that slides from one note to another."""
    count = int(seconds * RATE)
    low, high, phase, samples = hertz(start), hertz(end), 0, []
    for i in range(count):
        phase += math.tau * low * (high / low) ** (i / count) / RATE
        samples.append(math.sin(phase) * min(1, i / (0.005 * RATE)) * (1 - i / count) ** 1.5)
    return samples


def air(start, end, seconds, swell=0.4):
    """Noise around a frequency that moves from `start` to `end`; loudest after the part `swell` of its time."""
    noise = random.Random(1)
    count = int(seconds * RATE)
    low, band, samples = 0, 0, []
    for i in range(count):
        at = i / count
        step = 2 * math.sin(math.pi * start * (end / start) ** at / RATE)
        low += step * band
        band += step * (noise.uniform(-1, 1) - low - 0.7 * band)
        samples.append(band * (at / swell if at < swell else (1 - at) / (1 - swell)) ** 2)
    return samples


# Putting voices together.


def mix(*voices):
    """Voices are (time, loudness, samples)."""
    samples = [0.0] * max(int(time * RATE) + len(voice) for time, _, voice in voices)
    for time, loudness, voice in voices:
        for i, value in enumerate(voice, int(time * RATE)):
            samples[i] += loudness * value
    return samples


def run(voice, notes, pace, seconds):
    """The notes one after another, `pace` seconds apart."""
    return mix(*[(i * pace, 1, voice(note, seconds)) for i, note in enumerate(notes.split())])


def room(samples, amount=0.2):
    """Some open air around a sound."""
    return mix((0, 1, samples), *[(t, amount * 0.7**i, samples) for i, t in enumerate((0.043, 0.079, 0.127, 0.181))])


def write(file, samples):
    gain = 0.7 * 32767 / max(abs(value) for value in samples)
    while abs(samples[-1] * gain) < 12:
        samples.pop()
    with wave.open(str(file), "wb") as out:
        out.setparams((1, 2, RATE, 0, "NONE", ""))
        out.writeframes(struct.pack(f"<{len(samples)}h", *(round(value * gain) for value in samples)))
