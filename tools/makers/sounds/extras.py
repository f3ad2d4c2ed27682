"""The piggy bank."""

from voices import *


def coin_in_slot():
    return room(mix((0, 0.6, air(3200, 2200, 0.07, 0.2)), (0.34, 1, bell("E6", 0.3)), (0.4, 0.7, wood("G4", 0.1)), (0.47, 0.5, bell("G6", 0.25))))


def coin_bounces_off():
    return mix((0.34, 1, wood("E5", 0.08)), (0.52, 0.8, bell("D6", 0.2)), (0.7, 0.5, bell("C6", 0.2)), (0.82, 0.3, bell("A5", 0.2)))


def bank_opens():
    """The piggy shakes for half a second, then jumps."""
    rattle = run(bell, "E6 G6 D6 A6 E6", 0.1, 0.16)
    rain = run(bell, "C6 E6 G6 C7 G6 E6 C7 G6", 0.06, 0.4)
    return room(mix((0, 0.6, rattle), (0.6, 0.8, glide("C4", "G5", 0.25)), (0.85, 1, rain), (0.85, 0.5, air(900, 3600, 0.7, 0.2))))
