"""The search for an opponent."""

from voices import *


def queue():
    """Faces run by. It goes round and round."""
    steps = "C5 E5 G5 E5 D5 G5 B4 G5".split()
    ticks = [(i * 0.15, 0.5 if i % 2 else 0.8, wood(note, 0.1)) for i, note in enumerate(steps)]
    tune = [(i * 0.3, 0.35, pluck(note, 0.29)) for i, note in enumerate("C4 E4 G3 B3".split())]
    samples = mix(*ticks, *tune)[: int(1.2 * RATE)]
    return samples + [0.001] * (int(1.2 * RATE) - len(samples))
