"""The prize wheel."""

from voices import *


def wheel_peg():
    return mix((0, 1, wood("D5", 0.06)), (0, 0.4, wood("A5", 0.04)))


def wheel_prize():
    """The bank gives the great prizes a higher one."""
    chime = run(bell, "C5 E5 G5 C6", 0.07, 0.8)
    return room(mix((0, 0.8, run(pluck, "C4 G4 C5", 0.07, 0.5)), (0.12, 1, chime), (0.1, 0.5, air(1200, 3800, 0.5, 0.2))))
