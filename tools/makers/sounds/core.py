"""The sounds of the board, its end and its rewards."""

from voices import *


# The board.


def letter():
    """The bank takes it up the scale, a step for each letter of a word."""
    return room(pluck("C5"), 0.15)


def word_found():
    return room(mix((0, 1, run(pluck, "C5 E5 G5 C6", 0.045, 0.5)), (0, 0.5, hum("C4", 0.6))))


def word_refused():
    return mix((0, 1, wood("E4", 0.16)), (0.1, 1, wood("C4", 0.24)))


def bonus_word():
    return room(mix((0, 1, run(bell, "G5 D6 G6", 0.06, 0.5)), (0, 0.5, air(900, 3000, 0.4))))


def bonus_word_kept():
    return mix((0, 1, glide("G4", "G5", 0.09)), (0.06, 0.5, bell("C6", 0.35)))


def shuffle():
    return mix((0, 1.2, air(500, 2200, 0.28)), (0.02, 0.5, run(wood, "G4 D5 A4 E5 C5", 0.05, 0.08)))


def hint():
    return room(mix((0, 1, run(bell, "E6 G6", 0.07, 0.4)), (0, 0.6, air(1500, 3600, 0.4))))


def great_hint():
    return room(mix((0, 1, run(bell, "C6 D6 E6 G6 A6 C7", 0.04, 0.35)), (0, 0.9, air(700, 3600, 0.5))))


def hint_placed():
    return room(mix((0, 0.8, wood("C5")), (0.01, 1, bell("C6", 0.45)), (0.01, 0.4, bell("G6", 0.4))))


def combo():
    """The bank takes it higher with every word of a streak."""
    return room(mix((0.16, 1, run(bell, "C5 G5 C6 E6", 0.06, 0.65)), (0.16, 0.5, hum("G4", 0.7))), 0.25)


def points():
    return mix((0, 1, run(pluck, "G6 C7", 0.05, 0.18)))


def coin():
    return mix((0, 0.7, bell("G6", 0.1)), (0.055, 1, bell("C7", 0.35)))


def tiles_fall():
    return mix((0, 1, run(wood, "C6 A5 G5 E5 D5 C5 A4 G4 E4 C4", 0.055, 0.12)), (0, 1.2, air(2400, 300, 0.7)))


def shutter():
    return mix((0, 1, air(3400, 2400, 0.035, 0.1)), (0.08, 1, air(2400, 1400, 0.06, 0.1)), (0.08, 0.3, wood("G4")))


def clock_tick():
    return mix((0, 1, wood("A5", 0.09)), (0.14, 0.6, wood("E5", 0.09)))


def level_lost():
    return room(mix((0, 1, run(pluck, "E5 D5 C5 A4", 0.17, 0.7)), (0.5, 0.7, hum("A3", 0.9))))


# Rewards.


def box_lands():
    """The box falls for 0.28 seconds."""
    return mix((0, 0.7, air(2200, 500, 0.28, 0.8)), (0.28, 1.2, glide("C4", "C3", 0.2)), (0.28, 0.7, wood("G3", 0.2)))


def box_shakes():
    return mix((0.06, 1, run(wood, "G4 E4 G4 E4", 0.12, 0.1)), (0.1, 0.15, run(bell, "G6 E6 C7", 0.12, 0.2)))


def box_opens():
    chime = run(bell, "C5 E5 G5 C6 E6 G6", 0.04, 0.7)
    return room(mix((0, 0.6, glide("C4", "C5", 0.26)), (0.26, 1, chime), (0.24, 0.9, air(900, 3600, 0.5, 0.2))))


def reward_shown():
    """The bank gives it six heights."""
    return room(mix((0, 0.8, glide("G4", "C5", 0.07)), (0.04, 1, run(bell, "C5 G5", 0.07, 0.45))))


# The end of a level, and what lives on the tiles.


def level_won():
    chord = mix(*[(0, 0.6, bell(note, 1.3)) for note in ("C6", "E6", "G6")])
    return room(mix((0, 1, run(pluck, "G4 C5 E5 G5", 0.085, 0.45)), (0.36, 1, chord), (0.3, 0.7, hum("C4", 1.3))), 0.25)


def star():
    """The bank gives it three heights."""
    return room(mix((0, 0.7, air(1200, 3600, 0.13, 0.8)), (0.11, 1, bell("C6", 0.7)), (0.11, 0.6, pluck("C5"))))


def bomb_tick():
    return mix((0, 1, wood("G5", 0.08)), (0.13, 1, wood("D5", 0.1)), (0, 0.6, air(3500, 3000, 0.3, 0.2)))


def bomb_blast():
    return room(mix((0, 1, glide("A3", "A1", 0.6)), (0, 3, air(1400, 120, 1.0, 0.02))), 0.3)


def bomb_defused():
    return room(mix((0, 1, air(3600, 900, 0.4, 0.1)), (0.25, 0.8, run(bell, "E5 C6", 0.11, 0.5))))


def squirrel_hop():
    return mix((0, 1, glide("G4", "D6", 0.16)), (0, 0.4, air(800, 2400, 0.16)))


def squirrel_lands():
    return mix((0, 1, wood("C4", 0.1)), (0.06, 0.6, wood("G4", 0.08)))


def squirrel_chatter():
    return mix(*[(i * 0.07, 1 - i * 0.15, glide("E6", "C7", 0.06)) for i in range(5)])


def firefly():
    whirr = [value * (0.6 + 0.4 * math.sin(math.tau * 28 * i / RATE)) for i, value in enumerate(glide("G5", "E6", 0.6))]
    return room(mix((0, 0.7, whirr), (0, 0.5, air(1500, 3200, 0.5))))


def chimes():
    return room(run(bell, "G6 E6 C7 G6 D7", 0.08, 0.45), 0.3)
