"""The wheels: a disc of 320 x 320 with its letters on a ring, and the sign for mixing them in the middle. Each comes with the colours of its
letters, of the line through the chosen ones, and of those."""

import math

from drawing import Drawing, around, circle, flower, group, leaf, line, oval, path, rect, star

X, Y, R = 160, 158, 154


def disc(name, edge, shade="#2a2350"):
    d = Drawing(320, name)
    d.add(oval(X, Y + 2, R + 2, R + 4, shade, fill_opacity=0.45), circle(X, Y + 3.5, R, edge))
    return d, d.clip(circle(X, Y, R, "#fff"))


def porcelain():
    d, clip = disc("porcelain", "#a9b9d6")
    blue = "#2f62b5"
    d.add(circle(X, Y, R, "#fdfdff"), circle(X, Y, 149, "none", stroke=blue, stroke_width=5), circle(X, Y, 126, d.glow((0, "#ffffff"), (0.86, "#f6f8ff"), (1, "#dfe7f6"))),
          circle(X, Y, 126, "none", stroke=blue, stroke_width=2))
    for i, (x, y, turn) in enumerate(around(16, 137.5, X, Y)):
        if i % 2:
            d.add(group(leaf(0, 8, 15, "#5b87d1", "#fff", -70), leaf(0, 8, 15, "#5b87d1", "#fff", 70), circle(0, 0, 2.6, blue), move=(x, y), turn=turn + 90))
        else:
            d.add(flower(x, y, 10.5, 6, blue, "#ffe9a8", turn))
    d.add(*[flower(X + dx, Y + dy, s, 5, "#c9d8f3", "#eef3fd", t) for dx, dy, s, t in ((0, -38, 13, 0), (33, 19, 13, 40), (-33, 19, 13, 20))],
          *[leaf(x, y, 17, "#dbe5f7", "#f4f7fe", turn + 90 + 78) for x, y, turn in around(6, 35, X, Y, 0)])
    return d, "#1F4C97", "#2F62B5", "#FFFFFF"


def vinyl():
    d, clip = disc("vinyl", "#0c0a12")
    d.add(circle(X, Y, R, "#1f1c2b"))
    d.inside(clip, *[circle(X, Y, r, "none", stroke="#3a3549" if i % 4 else "#120f1b", stroke_width=1.3, stroke_opacity=0.9) for i, r in enumerate(range(60, 152, 4))],
             path(f"M{X} {Y}L60-20H126z", "#fff", fill_opacity=0.09), path(f"M{X} {Y}L260 340H194z", "#fff", fill_opacity=0.09), path(f"M{X} {Y}L80-20H106z", "#fff", fill_opacity=0.1), path(f"M{X} {Y}L240 340H214z", "#fff", fill_opacity=0.1))
    d.add(circle(X, Y, 50, d.fade("#ff8f70", "#e8506a")), circle(X, Y, 44, "none", stroke="#fff3d6", stroke_width=2.4, stroke_opacity=0.7), circle(X, Y, 32, "#fff3d6"))
    return d, "#FFF3D6", "#E8506A", "#FFFFFF"


def full_moon():
    d, clip = disc("moon", "#8f8cb5")
    d.add(circle(X, Y, R, d.glow("#fffdf0", "#f3efdc", "#d6d3dc", x=0.42, y=0.36, r=0.72)))
    craters = ((66, 74, 24), (250, 92, 30), (74, 226, 30), (236, 236, 22), (160, 34, 15), (168, 164, 36), (28, 150, 16), (292, 166, 14), (158, 286, 19), (112, 120, 10), (214, 150, 8), (116, 270, 8))
    d.inside(clip, *[oval(x, y + 1.8, r, r * 0.94, "#fffef6") + oval(x, y, r, r * 0.92, "#d3d0dc", fill_opacity=0.75) + oval(x + r * 0.1, y + r * 0.14, r * 0.76, r * 0.66, "#e4e1e2") for x, y, r in craters])
    return d, "#3B3A6B", "#5257A6", "#FFFFFF"


def melon():
    d, clip = disc("melon", "#1d6136")
    d.add(circle(X, Y, R, "#2f9152"))
    d.inside(clip, *[line(f"M{x1:.0f} {y1:.0f}L{X + (x1 - X) * 0.86:.0f} {Y + (y1 - Y) * 0.86:.0f}", "#1f7040", 9) for x1, y1, _ in around(26, 156, X, Y)])
    d.add(circle(X, Y, 139, "#e9f7c9"), circle(X, Y, 131, d.glow("#ff6a70", "#f4566a", "#ff8b85")))
    seed = path("M0-8C5-2 5.4 6 0 7S-5.4 6 0-8z", "#3a1a26") + circle(-1.4, 1, 1.3, "#fff", fill_opacity=0.6)
    d.add(*[group(seed, move=(x, y), turn=turn + 90) for x, y, turn in around(10, 46, X, Y)], circle(X, Y, 29, "#ffd5cc", fill_opacity=0.75))
    return d, "#FFFFFF", "#2F9152", "#FFFFFF"


def waffle():
    d, clip = disc("waffle", "#96551a")
    d.add(circle(X, Y, R, d.glow("#ffd98f", "#f6bd62", "#dd9338", r=0.56)))
    pits = [rect(x + 3, y + 3, 37, 37, "#d98f35", rx=7, fill_opacity=0.5) + rect(x + 5, y + 8, 33, 32, "#f9cd7d", rx=6, fill_opacity=0.85) for x in range(-13, 330, 46) for y in range(-15, 330, 46)]
    d.inside(clip, *pits)
    d.add(circle(X, Y, 147, "none", stroke="#c47c2a", stroke_width=10, stroke_opacity=0.45))
    syrup = "M118 150C104 124 132 104 158 112C184 96 214 116 208 144C226 164 208 192 184 190C178 214 150 214 144 194C116 200 100 176 118 150z"
    d.add(path(syrup, "#8a4210", fill_opacity=0.35, transform="translate(0 4)"), path(syrup, "#b8641c", fill_opacity=0.92), path("M122 150C114 132 134 116 154 121", "none", stroke="#f0ab5a", stroke_width=5, stroke_linecap="round"),
          path("M140 138L180 130L188 166L148 175z", "#e8b233", stroke="#e8b233", stroke_width=8, stroke_linejoin="round"), path("M140 133L180 125L187 157L147 166z", "#ffe27a", stroke="#ffe27a", stroke_width=8, stroke_linejoin="round"), line("M146 137L168 132", "#fff8d3", 5))
    return d, "#6A3410", "#B5531B", "#FFFFFF"


def compass():
    d, clip = disc("compass", "#7a4a1c")
    d.add(circle(X, Y, R, d.fade("#ffe39a", "#c98b33", "#f0c468", "#a9691f", x=0.7)), circle(X, Y, 139, "#8a5522"), circle(X, Y, 136, d.glow("#fffaf0", "#fbeed2", "#ecd3a3")))
    for i, (x, y, _) in enumerate(around(72, 129, X, Y)):
        inner = 119 if i % 6 == 0 else 124.5
        d.add(line(f"M{x:.1f} {y:.1f}L{X + (x - X) * inner / 129:.1f} {Y + (y - Y) * inner / 129:.1f}", "#9a6a3a", 2.6 if i % 6 == 0 else 1.4))
    for turn in range(0, 360, 90):
        d.add(group(path("M0 0L9-9L0-62z", "#e0b98a"), path("M0 0L-9-9L0-62z", "#f0d6b0"), move=(X, Y), turn=turn + 45))
    for turn in range(0, 360, 90):
        d.add(group(path("M0 0L12-12L0-84z", "#d9655a" if turn == 0 else "#c99a68"), path("M0 0L-12-12L0-84z", "#ef8f80" if turn == 0 else "#e6c396"), move=(X, Y), turn=turn, opacity=0.62))
    d.add(circle(X, Y, 31, "#c98b33"), circle(X, Y, 27, "#fff6e0"), *[circle(x, y, 5, "#8a5522") + circle(x, y - 1, 4, "#ffe9b0") for x, y, _ in around(8, 146.5, X, Y, 22.5)])
    return d, "#4F2F1B", "#B8452F", "#FFFFFF"


def lily_pad():
    d, clip = disc("lily", "#1c6b4c", "#123a4a")
    d.add(circle(X, Y, R, d.glow("#8fdc7f", "#5fc06a", "#3f9f58", x=0.5, y=0.42, r=0.62)))
    d.inside(clip, *[line(f"M{X} {Y}Q{X + (x - X) * 0.5 + (y - Y) * 0.08:.0f} {Y + (y - Y) * 0.5 - (x - X) * 0.08:.0f} {x:.0f} {y:.0f}", "#b4ecA0", 3.4, stroke_opacity=0.55) for x, y, _ in around(16, 150, X, Y, 11)])
    d.add(circle(X, Y, 150, "none", stroke="#b9f0a5", stroke_width=4, stroke_opacity=0.7))
    for radius, count, color, start in ((58, 8, "#f48fb5", 0), (50, 8, "#ffb3cd", 22.5)):
        d.add(*[group(path(f"M0 0Q{radius * 0.42:.0f}-{radius * 0.55:.0f} 0-{radius}Q-{radius * 0.42:.0f}-{radius * 0.55:.0f} 0 0z", color), move=(X, Y), turn=turn) for _, _, turn in around(count, 1, start=start)])
    d.add(circle(X, Y, 25, "#ffe27a"), *[circle(x, y, 2, "#f09a2a") for x, y, _ in around(14, 22, X, Y)])
    drops = ((70, 100, 7), (82, 112, 4), (246, 216, 8), (232, 228, 4), (244, 84, 5))
    d.add(*[circle(x, y, r, "#e9ffef", fill_opacity=0.6) + circle(x - r * 0.3, y - r * 0.3, r * 0.35, "#fff") for x, y, r in drops])
    return d, "#FFFFFF", "#D9487F", "#FFFFFF"


def pizza():
    d, clip = disc("pizza", "#9c5a1e")
    d.add(circle(X, Y, R, d.glow((0, "#f0b45e"), (0.88, "#e8a44c"), (1, "#c97a2c"))), circle(X, Y, 141, "#d9482f"))
    edge = "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in ((X + (136 + 2 * math.sin(i * 1.9)) * math.cos(i * 0.1745), Y + (136 + 2 * math.sin(i * 1.9)) * math.sin(i * 0.1745)) for i in range(36))) + "z"
    d.add(path(edge, d.glow("#ffe08a", "#ffd370", "#fbc253", r=0.6), stroke="#ffe9a8", stroke_width=4, stroke_linejoin="round"))
    d.add(*[oval(X + r * math.cos(a), Y + r * math.sin(a), w, w * 0.7, "#fff0b8", fill_opacity=0.7) for r, a, w in ((92, 0.4, 13), (70, 1.5, 10), (104, 2.3, 12), (88, 3.5, 14), (110, 4.4, 10), (76, 5.3, 12), (118, 5.9, 8))])
    salami = circle(0, 2, 17, "#a32b22", fill_opacity=0.45) + circle(0, 0, 17, "#d94a3a") + circle(0, 0, 14, "#e8604c") + "".join(circle(x, y, 1.8, "#f7a08a") for x, y in ((-6, -4), (4, -7), (7, 3), (-2, 6), (0, -1)))
    basil = path("M0 0Q10-10 0-22Q-10-10 0 0z", "#4f9a45") + line("M0-2V-17", "#83c46a", 1.4)
    d.add(*[group(salami, move=(x, y), scale=0.82) for x, y, _ in around(3, 47, X, Y, -90)], *[group(basil, move=(x, y), turn=turn + 60, scale=0.95) for x, y, turn in around(3, 40, X, Y, -30)],
          *[group(circle(0, 0, 7, "#3b3558"), circle(0, 0, 3, "#d9482f"), move=(x, y)) for x, y, _ in around(6, 129, X, Y, 12)])
    return d, "#7A2C12", "#C9382A", "#FFFFFF"


def daisy():
    d, clip = disc("daisy", "#3f8f5c", "#123a34")
    d.add(circle(X, Y, R, d.glow("#8fd68a", "#5db56c")))
    petal = "M0-40Q34-66 33-122Q28-149 0-149T-33-122Q-34-66 0-40z"
    d.add(*[path(petal, "#dfe6f5", transform=f"translate({X} {Y}) rotate({turn + 15:.0f})") for _, _, turn in around(12, 1)],
          *[path(petal, d.fade("#ffffff", "#f3f5fd"), stroke="#d5dcee", stroke_width=1.6, transform=f"translate({X} {Y}) rotate({turn:.0f})") for _, _, turn in around(12, 1)])
    d.add(circle(X, Y + 2, 47, "#c98412"), circle(X, Y, 46, d.glow("#ffe27a", "#ffc93a", "#f2a61f", r=0.6)), *[circle(X + 3.7 * math.sqrt(i) * math.cos(i * 2.39996), Y + 3.7 * math.sqrt(i) * math.sin(i * 2.39996), 1.9, "#e08f14", fill_opacity=0.75) for i in range(58, 138)])
    return d, "#2F7A4C", "#E89A1C", "#FFFFFF"


def with_letters(plate):
    """The game's own wheel, which is bare without its letters."""
    strokes = ("M-14 18L0-18L14 18M-9 6H9", "M-14-18H14M0-18V18", "M-9-18V18H12", "M12-18H-10V18H12M-10 0H8", "M-12 18V-18L12 18V-18")
    letters = (group(line(stroke, "#3b3558", 9), move=(x, y), scale=1.25) for stroke, (x, y, _) in zip(strokes, around(5, 96, X, Y, -90)))
    return plate.replace("</svg>", "".join(letters) + "\n</svg>")


WHEELS = {wheel.__name__: wheel for wheel in (porcelain, vinyl, full_moon, melon, waffle, compass, lily_pad, pizza, daisy)}
