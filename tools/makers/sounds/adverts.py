"""What adverts sound like."""

from voices import *


def jingle():
    """Six seconds of a merry shop."""
    tune = run(pluck, "C5 E5 G5 E5 A5 G5 E5 C5 D5 F5 A5 F5 G5 E5 D5 C5", 0.3, 0.5)
    bass = run(hum, "C3 C3 F3 G3", 1.2, 1.3)
    return room(mix((0, 0.8, tune), (0, 0.5, bass), (4.8, 1, run(bell, "G5 C6 E6 C6", 0.12, 0.8))), 0.2)
