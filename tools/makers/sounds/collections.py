"""The cat's voice, and the balls of the bingo."""

from voices import *


def _voice(notes, seconds, vowels, roughness=0):
    """A cat's throat: `notes` are the pitches that it slides through, `vowels` what its mouth does meanwhile."""
    count = int(seconds * RATE)
    phase, samples = 0, []

    def at(points, share):
        place = share * (len(points) - 1)
        first = min(int(place), len(points) - 2)
        return points[first] + (points[first + 1] - points[first]) * (place - first)

    for i in range(count):
        share = i / count
        base = at([hertz(note) for note in notes.split()], share) * (1 + 0.012 * math.sin(math.tau * 6 * i / RATE))
        phase += math.tau * base / RATE
        open_, bright = at([v[0] for v in vowels], share), at([v[1] for v in vowels], share)
        tone = 0
        for n in range(1, 13):
            pitch = base * n
            if pitch > RATE * 0.45:
                break
            loud = math.exp(-(((pitch - open_) / 380) ** 2)) + 0.5 * math.exp(-(((pitch - bright) / 520) ** 2))
            tone += (loud + 0.12 / n) * math.sin(n * phase)
        tremble = 1 - roughness * (0.5 + 0.5 * math.sin(math.tau * 24 * i / RATE))
        samples.append(tone * tremble * min(1, share / 0.12, (1 - share) / 0.3))
    return samples


def mew():
    """The bank gives it three ages."""
    return room(_voice("G4 C5 B4 E4", 0.62, [(420, 2500), (950, 2100), (820, 1500), (480, 1100)]), 0.12)


def purr():
    return _voice("E3 F3 E3", 1.5, [(300, 900), (380, 1000), (300, 900)], roughness=0.95)


def happy_cat():
    first = _voice("A4 E5 C5", 0.34, [(450, 2500), (1000, 2200), (700, 1600)])
    second = _voice("C5 G5 E5", 0.46, [(450, 2600), (1050, 2300), (700, 1700)])
    return room(mix((0, 0.9, first), (0.4, 1, second), (0.95, 0.7, purr())), 0.12)


def ball_bounce():
    return mix((0, 1, wood("G4", 0.1)), (0, 0.5, glide("C5", "G4", 0.09)))


def ball_burst():
    return room(mix((0, 1, glide("C5", "C6", 0.07)), (0.04, 0.6, air(900, 3200, 0.18, 0.1)), (0.05, 0.7, bell("E6", 0.4))))
