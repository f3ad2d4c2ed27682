"""Answers, right and wrong."""

from voices import *


def right_answer():
    return room(mix((0, 0.8, bell("E5", 0.4)), (0.09, 0.9, bell("G5", 0.4)), (0.18, 1, bell("C6", 0.7))), 0.15)


def wrong_answer():
    return room(mix((0, 1, wood("G3", 0.16)), (0, 0.5, hum("G3", 0.2)), (0.17, 1, wood("E3", 0.2)), (0.17, 0.6, hum("E3", 0.35))))
