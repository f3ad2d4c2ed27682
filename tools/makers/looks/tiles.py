"""The tiles: each gives its drawing and the colour of its letter."""

import math

from drawing import FACE, Drawing, around, circle, flower, group, leaf, line, oval, path, rect, star

CREAM, INK = "#fff6e4", "#3b3558"


# For coins.


def gingerbread():
    d = Drawing(128, "gingerbread")
    clip = d.slab(d.fade("#c98147", "#a9622f"), "#74401d", "#3d1f12")
    crumbs = [circle(d.random.uniform(10, 118), d.random.uniform(8, 112), d.random.uniform(0.8, 2), "#8a4c22", fill_opacity=0.5) for _ in range(46)]
    d.inside(clip, *crumbs)
    wave = "M22 18"  # icing, in scallops along the edge
    for dx, dy, count in ((1, 0, 6), (0, 1, 6), (-1, 0, 6), (0, -1, 6)):
        for _ in range(count):
            step = 84 / count if dx else 85 / count
            wave += f"q{dx * step / 2 + dy * 6.4:.1f} {dy * step / 2 - dx * 6.4:.1f} {dx * step:.1f} {dy * step:.1f}"
    d.add(line(wave, "#8a4c22", 5.5, stroke_opacity=0.45, transform="translate(0 1.6)"), line(wave, "#fffaf0", 4.8))
    for x, y, color in ((22, 18, "#e8506a"), (106, 18, "#58b368"), (106, 103, "#e8506a"), (22, 103, "#58b368")):
        d.add(circle(x, y + 1, 6.6, "#7b3f1c", fill_opacity=0.4), circle(x, y, 6.4, color), circle(x - 2, y - 2.2, 1.9, "#fff", fill_opacity=0.8))
    return d, "#FFFAF0"


def toast():
    d = Drawing(128, "toast")
    slice_ = "M34 4H94C115 4 125 17 122 33C120 42 116 45 116 51V101Q116 117 100 117H28Q12 117 12 101V51C12 45 8 42 6 33C3 17 13 4 34 4z"
    d.add(path(slice_, "#3d1f12", stroke="#3d1f12", stroke_width=7, fill_opacity=0.7, stroke_opacity=0.7, stroke_linejoin="round", transform="translate(0 4)"),
          path(slice_, "#8a4f22", transform="translate(0 6)"), path(slice_, d.fade("#c9823f", "#ab6427")))
    crumb = "M37 12H91C107 12 116 21 114 32C112 40 108 43 108 51V97Q108 109 96 109H32Q20 109 20 97V51C20 43 16 40 14 32C12 21 21 12 37 12z"
    d.add(path(crumb, d.fade("#fff0c9", "#f6d596")))
    clip = d.clip(path(crumb, "#fff"))
    pores = [oval(d.random.uniform(16, 112), d.random.uniform(14, 106), d.random.uniform(1, 2.8), d.random.uniform(0.8, 1.8), "#e5b873", fill_opacity=0.7) for _ in range(60)]
    d.inside(clip, *pores)
    d.add(path("M76 15L106 21Q110 22 109 26L105 41Q104 45 100 44L72 37Q68 36 69 32L72 18Q73 14 76 15z", "#eeb22f"),
          path("M77 12L106 18Q110 19 109 23L105 37Q104 40 100 39L73 33Q69 32 70 28L73 15Q74 11 77 12z", "#ffdc5e"),
          path("M79 17L94 20", "none", stroke="#fff6c9", stroke_width=3.4, stroke_linecap="round"))
    return d, "#7A3E14"


def honey():
    d = Drawing(128, "honey")
    clip = d.slab(d.fade("#ffcf4a", "#f5a11e"), "#b96a0c", "#4a2a10")
    cells = []
    for row in range(6):
        for column in range(6):
            x, y = 6 + column * 25 + (row % 2) * 12.5, 6 + row * 21.6
            corners = "L".join(f"{px:.1f} {py:.1f}" for px, py, _ in around(6, 12.6, x, y, 30))
            near = math.hypot(x - 64, y - 60)
            cells.append(path(f"M{corners}z", "#d97e0e", fill_opacity=0.1 if near < 44 else 0.34 if (row * 5 + column * 3) % 4 else 0.6,
                              stroke="#ffe69a", stroke_width=2, stroke_opacity=0.35 if near < 44 else 0.85))
    drip = "M4 4H124V22C119 22 119 33 113 33S107 24 101 24S95 46 88 46S82 21 73 21S63 30 56 30S49 20 42 20S36 40 29 40S23 25 17 25S11 30 4 30z"
    d.inside(clip, *cells, path(drip, "#b55f08", fill_opacity=0.35, transform="translate(0 3)"), path(drip, d.fade("#ffe07a", "#f8ab22")),
             line("M24 11H92", "#fff8d8", 4, stroke_opacity=0.85), circle(102, 11, 2.2, "#fff8d8", fill_opacity=0.85))
    bee = (oval(-5, -8, 5.4, 8, "#e9f6ff", transform="rotate(-24 -5 -8)", fill_opacity=0.92), oval(5, -9, 5.4, 8, "#e9f6ff", transform="rotate(18 5 -9)", fill_opacity=0.92),
           oval(0, 0, 12, 8.6, "#ffd23f", stroke="#4a2a10", stroke_width=1.6), path("M-4.5-7.6V7.6M2-8.2V8.2", "none", stroke="#4a2a10", stroke_width=3.6),
           circle(8, -1.6, 1.5, "#4a2a10"))
    d.add(group(*bee, move=(103, 98), turn=-12))
    return d, "#5A2D08"


def stained_glass():
    d = Drawing(128, "glass")
    clip = d.slab("#3a3350", "#231d38", "#1b1630")
    colors = ("#e8556d", "#f59f3a", "#f9d24c", "#66bf6a", "#38a9c9", "#5a74d8", "#9a5fd0", "#e36fb4")
    panes = []
    count = 16
    for i in range(count):
        a, b = (math.radians(360 * k / count) for k in (i, i + 1))
        corner = lambda angle, r: f"{64 + r * math.cos(angle):.1f} {60 + r * math.sin(angle):.1f}"
        panes.append(path(f"M{corner(a, 47)}L{corner(a, 92)}L{corner(b, 92)}L{corner(b, 47)}z", colors[i * 3 % 8], stroke="#2b2440", stroke_width=3.4))
    d.inside(clip, *panes, circle(64, 60, 47, d.glow("#fffdf2", "#ffeec2", r=0.6), stroke="#2b2440", stroke_width=4))
    shine = "M4 46L62 4H92L4 70z"
    d.inside(clip, path(shine, "#fff", fill_opacity=0.2))
    d.add(rect(6, 6, 116, 109, "none", rx=22, stroke="#2b2440", stroke_width=5))
    return d, "#34285C"


def denim():
    d = Drawing(128, "denim")
    clip = d.slab(d.fade("#5b84bd", "#3f6299"), "#27416d", "#172645")
    threads = "".join(f"M{x} 4l-60 120" for x in range(6, 190, 5))
    d.inside(clip, line(threads, "#8fb2dd", 1.1, stroke_opacity=0.34), line("".join(f"M{x} 4l-60 120" for x in range(8, 190, 10)), "#243f6c", 1.2, stroke_opacity=0.4))
    d.add(rect(13, 12, 102, 96, "none", rx=17, stroke="#24406f", stroke_width=3, stroke_opacity=0.5),
          rect(13, 11, 102, 96, "none", rx=17, stroke="#ffc46b", stroke_width=2.6, stroke_dasharray="7 4.4", stroke_linecap="round"))
    for x, y in ((25, 23), (103, 23)):
        d.add(circle(x, y + 1, 6.4, "#1d3159", fill_opacity=0.6), circle(x, y, 6, "#c77b3a"), circle(x, y, 3.4, "#e8a760"), circle(x - 1.4, y - 1.6, 1.3, "#ffe3b8"))
    return d, "#FFFFFF"


def typewriter():
    d = Drawing(128, "typewriter")
    d.add(oval(64, 66, 62, 61, "#14121c", fill_opacity=0.65), circle(64, 66, 59, "#6d6a78"), circle(64, 61, 59, d.fade("#f7f7fb", "#8f8d9c", "#e4e3ea")),
          circle(64, 61, 50, "#55525f"), circle(64, 61, 48, d.glow("#3d3a4a", "#201d2b", x=0.5, y=0.35, r=0.7)),
          path("M26 45A42 42 0 0 1 62 20", "none", stroke="#fff", stroke_width=4, stroke_linecap="round", stroke_opacity=0.35))
    return d, "#FFF3D6"


def kitten():
    d = Drawing(128, "kitten")
    ear = "M12 46Q8 8 20 3Q42 8 56 22z"
    ears = (path(ear, "#f5a355"), path("M20 32Q18 14 23 12Q35 16 43 24z", "#ffb7b2"))
    head = "M64 14C100 14 124 32 124 70C124 104 102 118 64 118S4 104 4 70C4 32 28 14 64 14z"
    d.add(path(head, "#3f2338", fill_opacity=0.68, stroke="#3f2338", stroke_width=7, stroke_opacity=0.68, transform="translate(0 5)"),
          path(ear, "none", stroke="#3f2338", stroke_width=7, stroke_opacity=0.68, stroke_linejoin="round"),
          path(ear, "none", stroke="#3f2338", stroke_width=7, stroke_opacity=0.68, stroke_linejoin="round", transform="translate(128 0) scale(-1 1)"),
          path(head, "#c26a2c", transform="translate(0 5)"), *ears, group(*ears, move=(128, 0), scale="-1 1"), path(head, d.fade("#ffbf75", "#f5a052")))
    d.add(line("M64 16V27M52 17L54 25M76 17L74 25", "#d87a32", 5.4),
          line("M8 62L19 65M6 74L18 74M120 62L109 65M122 74L110 74", "#d87a32", 4.6),
          oval(64, 68, 40, 38, "#fff3e0"), circle(24, 88, 7, "#ff9d97", fill_opacity=0.65), circle(104, 88, 7, "#ff9d97", fill_opacity=0.65))
    return d, "#5C3218"


def marble():
    d = Drawing(128, "marble")
    clip = d.slab(d.fade("#ffffff", "#e9e7ee"), "#b9914a", "#33283f")
    veins = ("M-4 30Q20 34 30 16T62-2", "M14 40Q30 34 40 12", "M132 74Q104 78 96 98T70 122", "M112 80Q108 96 90 116", "M-2 92Q18 92 28 112", "M130 24Q112 26 102 6")
    d.inside(clip, *[line(v, "#a9a5b8", w, stroke_opacity=o) for v, w, o in zip(veins, (3, 1.6, 3.4, 1.8, 2.4, 2.2), (0.5, 0.5, 0.5, 0.6, 0.45, 0.45))],
             *[line(v, "#e0b14f", 1.2, stroke_opacity=0.9, transform="translate(2.4 1.6)") for v in (veins[0], veins[2], veins[5])])
    d.add(rect(6.5, 6.5, 115, 108, "none", rx=21.5, stroke=d.fade("#ffe9ae", "#c9923a", "#f7d98a", x=1), stroke_width=5))
    return d, "#4A3B66"


# For levels, videos, pieces and money.


def emerald():
    d = Drawing(128, "emerald")
    d.add(path("M32 1H96L127 31V97L96 128H32L1 97V31z", "#0b2c2b", fill_opacity=0.72),
          path("M34 5H94L123 34V94L94 123H34L5 94V34z", "#0b6b52"))
    outer = [(34, 4), (94, 4), (123, 32), (123, 88), (94, 116), (34, 116), (5, 88), (5, 32)]
    inner = [(42, 22), (86, 22), (104, 40), (104, 80), (86, 98), (42, 98), (24, 80), (24, 40)]
    shades = ("#9ff5cf", "#5fdca8", "#2fb583", "#1d9a70", "#128060", "#1b946c", "#37bd8b", "#7cebbd")
    for i, color in enumerate(shades):
        a, b, c, e = outer[i], outer[(i + 1) % 8], inner[(i + 1) % 8], inner[i]
        d.add(path("M" + "L".join(f"{x} {y}" for x, y in (a, b, c, e)) + "z", color, stroke="#d4ffec", stroke_width=0.9, stroke_opacity=0.6))
    table = "M" + "L".join(f"{x} {y}" for x, y in inner) + "z"
    d.add(path(table, d.fade("#4fd39f", "#1a8f69", x=0.6)), path("M24 40L42 22H62L24 62z", "#fff", fill_opacity=0.24))
    d.add(star(100, 20, 9, 2, 4, "#fff"), star(28, 100, 6, 1.4, 4, "#fff", fill_opacity=0.85))
    return d, "#FFFFFF"


def crown_gold():
    d = Drawing(128, "gold")
    clip = d.slab(d.fade("#fff0a8", "#f3bb3c", "#d98f1c"), "#94560c", "#3d230c")
    d.inside(clip, path("M-10 70L70-10H100L-10 100z", "#fff", fill_opacity=0.22), path("M40 130L130 40V54L54 130z", "#fff", fill_opacity=0.2))
    d.add(rect(12, 12, 104, 97, "none", rx=17, stroke="#a8660f", stroke_width=2.4, stroke_opacity=0.8), rect(12, 13.6, 104, 97, "none", rx=17, stroke="#fff6c9", stroke_width=1.6, stroke_opacity=0.8))
    for x, y, color in ((12, 12, "#d4365a"), (116, 12, "#2f7fd0"), (12, 109, "#2f7fd0"), (116, 109, "#d4365a")):
        x, y = x + (5 if x < 64 else -5), y + (5 if y < 64 else -5)
        d.add(circle(x, y + 1, 8.6, "#8a4e0a", fill_opacity=0.6), circle(x, y, 8, "#ffe58a"), circle(x, y, 5.8, color), circle(x - 1.8, y - 2, 1.8, "#fff", fill_opacity=0.85))
    return d, "#6B3606"


def cinema():
    d = Drawing(128, "cinema")
    clip = d.slab(d.fade("#3a3347", "#241f30"), "#120f1a", "#0d0a14")
    holes = [rect(x, y, 11, 13, "#fff3d6", rx=3.4) for x in (9, 108) for y in (13, 34, 55, 76, 97)]
    d.inside(clip, *holes, rect(26, 10, 76, 101, d.fade("#7a4fc4", "#e0609a", "#ffb35e"), rx=9), path("M26 40L70 10H90L26 56z", "#fff", fill_opacity=0.16))
    d.add(star(38, 22, 6, 2.4, 5, "#ffe9a0"), star(91, 98, 7, 2.8, 5, "#fff6d8"), star(92, 20, 3.6, 1.4, 5, "#ffe9a0"), star(36, 100, 3.6, 1.4, 5, "#fff6d8"))
    return d, "#FFFFFF"


def jigsaw():
    d = Drawing(128, "jigsaw")
    piece = ("M18 20H48C54 20 52 14 49 10C46 4 54 1 62 1S78 4 75 10C72 14 70 20 76 20H108V48C108 54 114 52 118 49C124 46 127 54 127 62S124 78 118 75C114 72 108 70 108 76V112"
             "H78C70 112 73 106 76 102C79 96 71 93 63 93S47 96 50 102C53 106 56 112 48 112H18V78C18 70 24 73 28 76C34 79 37 71 37 63S34 47 28 50C24 53 18 56 18 48z")
    d.add(path(piece, "#173c66", stroke="#173c66", stroke_width=5, fill_opacity=0.7, stroke_opacity=0.7, stroke_linejoin="round", transform="translate(0 4)"),
          path(piece, "#1c5f9c", transform="translate(0 6)"), path(piece, d.fade("#7fd0ff", "#3f9be6")))
    clip = d.clip(path(piece, "#fff"))
    d.inside(clip, path("M0 94Q40 70 74 92T140 84V140H0z", "#6ccb74"), path("M0 108Q50 90 130 108V140H0z", "#4fae62"), circle(104, 34, 12, "#ffe27a"),
             path("M20 40c3-10 17-12 22-4 8-5 16 2 13 9H20z", "#fff", fill_opacity=0.75), path(piece, "none", stroke="#fff", stroke_width=4, stroke_opacity=0.5))
    return d, "#12407A"


def mosaic():
    d = Drawing(128, "mosaic")
    clip = d.slab("#f1e6d2", "#a98d66", "#3b2b2a")
    rings = ((52, ("#1f7a8c", "#2fa3ad", "#176275")), (64, ("#e8a33d", "#f2bd5c", "#d98a2b")), (76, ("#c44536", "#d95f4c", "#a93327")), (88, ("#1f7a8c", "#2fa3ad", "#176275")))
    stones = []
    for radius, colors in rings:
        count = int(radius / 1.95)
        for x, y, turn in around(count, radius, 64, 60, radius):
            if -4 < x < 132 and -4 < y < 124:
                stones.append(group(rect(-5, -5, 10.2, 10.2, d.random.choice(colors), rx=1.6), move=(x, y), turn=turn + d.random.uniform(-6, 6)))
    light = []
    for radius in (10, 22, 33, 42.5):
        for x, y, turn in around(max(6, int(radius / 1.7)), radius, 64, 60, radius):
            light.append(group(rect(-4.7, -4.7, 9.4, 9.4, d.random.choice(("#fffaf0", "#fff3df", "#fbeeda")), rx=1.6), move=(x, y), turn=turn))
    d.inside(clip, circle(64, 60, 47, "#f4e8d0"), *light, *stones)
    d.gloss(0.4)
    return d, "#7A2A20"


def patchwork():
    d = Drawing(128, "patchwork")
    clip = d.slab("#fff1dc", "#b07a6a", "#46283b")
    patches = ((0, 0, "#ef8fa4"), (1, 0, "#fff0d2"), (2, 0, "#79b8d6"), (0, 1, "#ffe0a3"), (2, 1, "#f6c7d4"), (0, 2, "#8cc98f"), (1, 2, "#fff0d2"), (2, 2, "#f3a65e"))
    cells = []
    for column, row, color in patches:
        x, y = 4 + column * 40, 4 + row * 38
        cells.append(rect(x, y, 40, 38, color))
        if (column + row) % 2 == 0:
            cells += [circle(x + dx, y + dy, 3, "#fff", fill_opacity=0.8) for dx, dy in ((9, 9), (31, 9), (20, 19), (9, 29), (31, 29))]
        else:
            cells.append(line(f"M{x} {y + 8}h40M{x} {y + 19}h40M{x} {y + 30}h40", "#e29ab0" if row == 0 or row == 2 else "#f2b35f", 2.4, stroke_opacity=0.6))
    d.inside(clip, *cells, rect(22, 19, 84, 83, "#fff8ec", rx=16), rect(26, 23, 76, 75, "none", rx=11, stroke="#d9688a", stroke_width=2.6, stroke_dasharray="6 4.4", stroke_linecap="round"))
    d.add(rect(9, 9, 110, 103, "none", rx=20, stroke="#fff", stroke_width=2.4, stroke_dasharray="6 4.6", stroke_linecap="round", stroke_opacity=0.85))
    return d, "#8A2F55"


def opal():
    d = Drawing(128, "opal")
    clip = d.slab(d.fade("#c9f2ff", "#f3d6ff", "#ffd9e8", x=1), "#8a74c9", "#2c2160")
    spots = [("#7fe3e8", 18, 20, 44), ("#ff9fd0", 112, 22, 42), ("#ffd98a", 110, 100, 40), ("#9ec3ff", 16, 98, 44), ("#b6f7c4", 64, 4, 26), ("#d3a4ff", 64, 118, 30)]
    d.inside(clip, *[circle(x, y, r, d.glow((0, color, 0.95), (1, color, 0))) for color, x, y, r in spots],
             *[path(f"M{x} {y}l{8 + i % 3 * 3} {-4 - i % 2 * 4} {4 + i % 2 * 3} {9 + i % 3 * 2}z", "#fff", fill_opacity=0.4)
               for i, (x, y) in enumerate(((14, 36), (24, 16), (98, 30), (106, 60), (18, 84), (38, 104), (88, 104), (104, 88), (70, 12)))])
    d.gloss(0.95)
    d.add(star(106, 20, 10, 2.2, 4, "#fff"), star(22, 98, 7, 1.6, 4, "#fff"))
    return d, "#4A2F96"


# The cat's presents.


def mackerel():
    d = Drawing(128, "mackerel")
    clip = d.slab(d.fade("#5fc3e6", "#2f7fc0"), "#1d4f8a", "#0f2748")
    scales = []
    for row in range(9):
        for column in range(9):
            x, y = column * 17 - 6 + row % 2 * 8.5, row * 14 - 2
            near = math.hypot(x - 64, y - 60) < 40
            scales.append(path(f"M{x - 8.5} {y}A8.5 9 0 0 0 {x + 8.5} {y}", "#fff", fill_opacity=0.04 if near else 0.13, stroke="#d9f6ff", stroke_width=1.8, stroke_opacity=0.12 if near else 0.6))
    d.inside(clip, *scales)
    fish = (path("M16 0Q26-11 31-9Q28 0 31 9Q26 11 16 0z", "#ffb35e"), path("M-20 0Q-8-14 6-11Q16-7 19 0Q16 7 6 11Q-8 14-20 0z", "#ffc97a"), path("M-2-11Q6-18 11-9z", "#ffb35e"), line("M-7-8Q-3 0-7 8", "#e8923a", 2.2), circle(-13, -2, 2, "#3b2a3e"))
    d.inside(clip, group(*fish, move=(96, 98), turn=-16, scale=0.82), group(*fish, move=(25, 20), turn=-16, scale=0.66))
    d.gloss(0.5)
    return d, "#FFFFFF"


def wool():
    d = Drawing(128, "wool")
    d.add(line("M98 104Q118 112 118 122", "#5a1f42", 11, stroke_opacity=0.6), circle(64, 64, 61, "#5a1f42", fill_opacity=0.62), circle(64, 64, 57, "#b3426f"), circle(64, 60, 57, d.glow("#ffa9c4", "#f0759e", "#dc5585", x=0.4, y=0.34, r=0.75)))
    clip = d.clip(circle(64, 60, 57, "#fff"))
    strands = "M-2 40Q36 2 86-4M-4 56Q30 14 104 2M0 74Q24 30 118 14M130 46Q124 92 84 122M134 62Q128 100 98 124M126 30Q124 80 70 124M-4 92Q30 118 62 130M2 80Q34 108 78 122M22 18Q10 52 18 92M34 10Q16 50 32 104"
    d.inside(clip, line(strands, "#b83a6c", 2.6, stroke_opacity=0.75), line(strands, "#ffd0de", 1.6, stroke_opacity=0.8, transform="translate(-2 -2)"))
    d.add(line("M98 102Q116 110 117 120", "#e0608f", 6))
    return d, "#FFFFFF"


def paw():
    d = Drawing(128, "paw")
    clip = d.slab(d.fade("#fff7e6", "#fbe3bb"), "#c99a5e", "#46301f")
    print_ = lambda x, y, turn, scale, color: group(path("M0-3C8-3 13 6 9 11C6 14 3 11 0 11S-6 14-9 11C-13 6-8-3 0-3z", color), oval(-11, -6, 3.8, 5.4, color, transform="rotate(-24 -11 -6)"), oval(-4, -11.5, 3.8, 5.6, color), oval(4.6, -11.5, 3.8, 5.6, color), oval(11.6, -6, 3.8, 5.4, color, transform="rotate(24 11.6 -6)"), move=(x, y), turn=turn, scale=scale)
    d.inside(clip, *[print_(*each) for each in ((21, 25, -24, 1, "#e9a35c"), (104, 22, 20, 0.86, "#f0b878"), (25, 98, -16, 0.86, "#f0b878"), (105, 97, 24, 1.06, "#e9a35c"), (64, 113, 0, 0.5, "#f0b878"), (62, 11, 0, 0.46, "#f0b878"))])
    return d, "#8A4A1E"


def tabby():
    d = Drawing(128, "tabby")
    clip = d.slab(d.fade("#f9b366", "#e98f3f"), "#a85a22", "#40200f")
    stripes = "M40 0Q44 14 41 22M64-2V25M88 0Q84 14 87 22M0 32Q16 36 26 32M0 54Q18 58 27 53M0 76Q17 80 26 75M2 98Q20 98 28 92M128 32Q112 36 102 32M128 54Q110 58 101 53M128 76Q111 80 102 75M126 98Q108 98 100 92"
    d.inside(clip, line(stripes, "#c4662a", 9), oval(64, 78, 36, 46, "#fff0d8"), path("M40 120l8-10 8 9 8-10 8 10 8-9 8 10v8H40z", "#fff0d8"))
    d.gloss(0.45)
    return d, "#5C2C10"


def moonlit():
    d = Drawing(128, "moonlit")
    clip = d.slab(d.fade("#2c2f78", "#5a4aa8", "#8a6ac0"), "#1c1b4a", "#0d0d2a")
    cat = path("M0 0C-9 0-11-9-7-16C-5-20-5-23-7-26L-7-35L-2-31H4L9-35V-26C10-20 7-18 9-12C12-6 11 0 6 0z", "#15143a") + line("M7-2Q20-2 18-13Q17-19 22-21", "#15143a", 3.6)
    d.inside(clip, circle(102, 25, 24, "#fff3c4", fill_opacity=0.22), circle(102, 25, 16, "#fff3c4"), circle(97, 21, 3, "#eadca6"), circle(107, 30, 2.2, "#eadca6"),
             *[star(x, y, r, r * 0.38, 4, "#fff") for x, y, r in ((18, 20, 5), (44, 11, 3), (72, 15, 3.4), (12, 50, 3), (116, 62, 3.6), (20, 78, 2.6))],
             path("M-2 108L24 98L52 108V100H64V112L100 102L130 112V130H-2z", "#15143a"), group(cat, move=(24, 101), scale=0.74))
    return d, "#FFF3C4"


# What pieces have always made.


def heather():
    d = Drawing(128, "heather")
    clip = d.slab(d.fade("#f1e6fb", "#d5bdf0"), "#8a66b8", "#33204f")

    def sprig(x, y, turn, scale, colors):
        bells = "".join(oval(side * (4.4 - i * 0.24), -8 - i * 5, 3.5 - i * 0.2, 4.5 - i * 0.25, colors[(i + (side > 0)) % 2], transform=f"rotate({side * 26} {side * 4.4} {-8 - i * 5})") for i in range(7) for side in (-1, 1))
        return group(line("M0 8V-40", "#5f9150", 2), bells, oval(0, -42, 2.6, 4, colors[0]), move=(x, y), turn=turn, scale=scale)

    d.inside(clip, *[sprig(*each) for each in ((8, 52, 12, 1.06, ("#a14fc4", "#c47ae0")), (24, 48, 30, 0.9, ("#c25fb8", "#e08fd6")), (120, 118, -12, 1.06, ("#a14fc4", "#c47ae0")), (104, 120, -34, 0.9, ("#c25fb8", "#e08fd6")),
                                               (10, 122, 26, 0.8, ("#b56ad6", "#d69aec")), (118, 40, -24, 0.78, ("#b56ad6", "#d69aec")))])
    return d, "#5A2A86"


def moss():
    d = Drawing(128, "moss")
    clip = d.slab(d.fade("#d3d5cb", "#a9ada0"), "#6d7266", "#2a2f28")
    cushions = ((4, 6, 22), (28, 2, 18), (50, -2, 14), (76, -3, 15), (102, 2, 19), (124, 8, 20), (4, 112, 22), (30, 120, 16), (126, 108, 24), (102, 120, 17), (0, 40, 10), (128, 42, 10), (66, 124, 10))
    d.inside(clip, line("M20 60L34 74L30 92M104 40L94 54L102 70", "#8b9084", 2, stroke_opacity=0.7), *[circle(x, y + 2, r, "#3f7a3c") for x, y, r in cushions], *[circle(x, y, r, "#6cb04e") for x, y, r in cushions],
             *[circle(x - r * 0.3, y - r * 0.2 + (r * 0.5 if y < 20 else 0), r * 0.5, "#93cf68") for x, y, r in cushions])
    d.add(group(path("M-3.4 0Q-2.6-8-3-12H3Q2.6-8 3.4 0z", "#fff4e0"), path("M-11-11Q-9-23 0-23T11-11Q0-7-11-11z", "#e8473f"), circle(-4, -16, 2, "#fff"), circle(4.6, -14, 1.7, "#fff"), circle(1, -20, 1.4, "#fff"), move=(106, 112)))
    return d, "#2E4A28"


def slate():
    d = Drawing(128, "slate")
    clip = d.slab("#c98d52", "#7a4a24", "#3a2010", radius=18)
    d.add(rect(15, 14, 98, 93, "#7a4a24", rx=9), rect(15, 16, 98, 91, d.fade("#44535c", "#333f47"), rx=8))
    chalk = dict(stroke_opacity=0.75)
    d.inside(clip, path("M22 36Q60 26 106 30V40Q60 36 22 48z", "#fff", fill_opacity=0.05), path("M24 86Q70 78 104 84V94Q60 90 24 98z", "#fff", fill_opacity=0.05), line("M6 60H10M118 60H122M60 8H68M60 113H68", "#8f5a2c", 2))
    d.add(line("M24 30q3-5 6 0t6 0", "#ffd97a", 2.4, **chalk), star(100, 27, 6, 2.6, 5, "none", stroke="#ff9fb8", stroke_width=2, stroke_linejoin="round"), line("M24 96h12M24 101h8", "#9fe0c9", 2.4, **chalk), circle(99, 97, 5, "none", stroke="#9fd0f5", stroke_width=2.2))
    d.gloss(0.35, 18)
    return d, "#FFFFFF"


def amber():
    d = Drawing(128, "amber")
    drop = "M66 2C98 2 124 26 124 62C124 98 100 119 64 119S4 100 4 66C4 30 32 2 66 2z"
    d.add(path(drop, "#4f2408", fill_opacity=0.6, stroke="#4f2408", stroke_width=7, stroke_opacity=0.6, transform="translate(0 3)"), path(drop, "#a8560c", transform="translate(0 5)"), path(drop, d.glow("#ffe58a", "#ffc04a", "#f0921f", x=0.4, y=0.34, r=0.76)))
    clip = d.clip(path(drop, "#fff"))
    d.inside(clip, path("M-10 96Q40 78 70 100T140 84V140H-10z", "#e07a12", fill_opacity=0.3), path("M20 44C24 24 40 14 58 13", "none", stroke="#fffbe0", stroke_width=8, stroke_linecap="round", stroke_opacity=0.85), circle(20, 60, 4, "#fffbe0", fill_opacity=0.8),
             *[circle(x, y, r, "#fff6c9", fill_opacity=0.6) for x, y, r in ((100, 36, 4), (108, 48, 2.4), (24, 88, 3), (36, 102, 2)) ])
    fly = (oval(-6, -6, 4, 9, "#fff6d8", transform="rotate(-46 -6 -6)", fill_opacity=0.75), oval(6, -6, 4, 9, "#fff6d8", transform="rotate(46 6 -6)", fill_opacity=0.75), oval(0, 0, 3.4, 8.4, "#6b3408"), circle(0, -9, 3.2, "#6b3408"), line("M-3 2l-7 5M3 2l7 5M-3-2l-8 0M3-2l8 0", "#6b3408", 1.4))
    d.add(group(*fly, move=(97, 94), turn=28))
    return d, "#6B3408"


def berry():
    d = Drawing(128, "berry")
    clip = d.slab(d.fade("#ffe9ef", "#fbc4d3"), "#b8406a", "#4a1230")

    def raspberry(x, y, scale, dark, bright):
        beads = "".join(circle(dx, dy, 5.2, dark) + circle(dx - 0.8, dy - 0.9, 4, bright) + circle(dx - 1.8, dy - 2, 1.1, "#fff", fill_opacity=0.8)
                        for dx, dy in ((-9, -5), (0, -7), (9, -5), (-12, 3), (-4, 2), (5, 2), (12, 3), (-8, 10), (0, 10), (8, 10), (-3, 17), (4, 17)))
        return group(path("M0-8L-14-15L-5-17L0-24L5-17L14-15z", "#5fa04e"), beads, move=(x, y), scale=scale)

    d.inside(clip, leaf(2, 52, 30, "#6cb45c", "#4a8a40", 24), leaf(44, 8, 28, "#6cb45c", "#4a8a40", 96), leaf(126, 74, 30, "#6cb45c", "#4a8a40", 200), raspberry(20, 25, 1, "#c42a58", "#ee5580"), raspberry(107, 95, 1.06, "#c42a58", "#ee5580"),
             raspberry(18, 104, 0.74, "#5a2f8f", "#8a5ac8"), raspberry(110, 20, 0.74, "#5a2f8f", "#8a5ac8"))
    return d, "#9C1F4E"


def dawn():
    d = Drawing(128, "dawn")
    clip = d.slab(d.fade("#8f9be0", "#f5b3c4", "#ffd9a8"), "#9a5f7c", "#3d2348")
    d.inside(clip, *[path(f"M64 96L{64 + 130 * math.cos(math.radians(a - 5)):.0f} {96 + 130 * math.sin(math.radians(a - 5)):.0f}L{64 + 130 * math.cos(math.radians(a + 5)):.0f} {96 + 130 * math.sin(math.radians(a + 5)):.0f}z", "#fff6d0", fill_opacity=0.34) for a in range(-174, 0, 24)],
             circle(64, 96, 38, "#fff3c4"), path("M-2 98Q30 82 64 96T130 88V130H-2z", "#c27fb0"), path("M-2 110Q40 96 74 108T130 104V130H-2z", "#8f5a9c"), line("M20 24q4-4 7 1q3-5 7-1M98 20q3-3 6 1q2-4 6-1", "#fff", 2.2))
    return d, "#5A2A62"


# Spring.


def blossom():
    d = Drawing(128, "blossom")
    clip = d.slab(d.fade("#fff4f7", "#ffd9e4"), "#d98aa6", "#4d2340")
    d.inside(clip, line("M-2 34Q16 30 26 16T58-4M20 24Q34 26 44 14", "#8a5a4a", 4.6), line("M130 92Q112 92 104 106T84 124M108 98Q98 94 92 104", "#8a5a4a", 4.6),
             *[flower(x, y, s, 5, c, "#ffd45e", t) for x, y, s, c, t in ((16, 26, 14, "#ff9fbe", 0), (36, 14, 15, "#ffb6cd", 20), (58, 8, 10, "#ff9fbe", 40), (22, 46, 8, "#ffc6d8", 10),
                                                                         (112, 96, 15, "#ff9fbe", 15), (92, 108, 13, "#ffb6cd", 50), (114, 74, 8, "#ffc6d8", 30), (70, 114, 8, "#ff9fbe", 0))])
    return d, "#A02E62"


def painted_egg():
    d = Drawing(128, "egg")
    egg = "M64 1C94 1 119 40 119 74C119 103 96 119 64 119S9 103 9 74C9 40 34 1 64 1z"
    d.add(path(egg, "#3b2a5e", fill_opacity=0.68, stroke="#3b2a5e", stroke_width=6, stroke_opacity=0.68, transform="translate(0 4)"), path(egg, "#7b5ab8", transform="translate(0 5)"), path(egg, d.fade("#c9a6f5", "#a67de0")))
    clip = d.clip(path(egg, "#fff"))
    zigzag = lambda y: f"M-4 {y}" + "l8-8 8 8" * 9
    d.inside(clip, rect(0, 28, 128, 66, "#fff6e4"), line(zigzag(25), "#ffe27a", 4), line(zigzag(105), "#ffe27a", 4), line("M0 28H128M0 94H128", "#7fd6c2", 5),
             *[circle(x, 13, 3, "#fff") for x in (48, 64, 80)], *[circle(x, 111, 3, "#fff") for x in (40, 56, 72, 88)],
             path("M34 34Q22 56 20 76", "none", stroke="#fff", stroke_width=5, stroke_linecap="round", stroke_opacity=0.7))
    return d, "#7A3FB8"


def daisies():
    d = Drawing(128, "daisies")
    clip = d.slab(d.fade("#a6dd7c", "#6dbb5c"), "#3f8747", "#163a2c")
    blades = "".join(f"M{x} {122}q{2 + x % 5 - 4} -14 {x % 7 - 3} {-18 - x % 9}" for x in range(6, 124, 5))
    d.inside(clip, line(blades, "#4a9a4b", 2.6, stroke_opacity=0.75), *[flower(x, y, s, 9, "#fff", "#ffcf3f", t) for x, y, s, t in
             ((17, 18, 15, 0), (110, 20, 13, 12), (14, 100, 14, 20), (110, 100, 17, 5), (62, 112, 10, 0), (62, 8, 8, 10), (8, 60, 8, 0), (120, 60, 8, 10))])
    return d, "#FFFFFF"


def ladybird():
    d = Drawing(128, "ladybird")
    clip = d.slab(d.fade("#f9584d", "#d6302f"), "#8c1a24", "#3a0d18")
    d.inside(clip, path("M-2-2H130V12Q96 30 64 30T-2 12z", "#2a2030"), circle(38, 13, 6, "#fff"), circle(90, 13, 6, "#fff"), circle(39, 14, 3, "#2a2030"), circle(89, 14, 3, "#2a2030"),
             *[circle(x, y, r, "#2a2030") for x, y, r in ((13, 48, 10), (115, 48, 10), (14, 88, 11), (114, 88, 11), (43, 112, 9), (85, 112, 9))])
    d.add(path("M12 34Q12 30 16 30", "none", stroke="#fff", stroke_width=0))
    return d, "#FFFFFF"


def bunny():
    d = Drawing(128, "bunny")
    ear = "M26 46Q8 12 25 7T52 36z"
    head = "M64 20C100 20 122 38 122 74C122 106 100 119 64 119S6 106 6 74C6 38 28 20 64 20z"
    inner = path("M30 38Q19 17 27 14T42 34z", "#ffb3c8")
    ears = (path(ear, "#fffdf8"), inner)
    mirrored = "translate(128 0) scale(-1 1)"
    d.add(path(head, "#4a2d52", fill_opacity=0.62, stroke="#4a2d52", stroke_width=7, stroke_opacity=0.62, transform="translate(0 4)"),
          *[path(ear, "none", stroke="#4a2d52", stroke_width=7, stroke_opacity=0.62, stroke_linejoin="round", **more) for more in ({}, {"transform": mirrored})],
          path(head, "#cfb6d6", transform="translate(0 5)"), *ears, group(*ears, move=(128, 0), scale="-1 1"), path(head, d.fade("#fffefb", "#f7ecf3")),
          circle(22, 92, 8, "#ff9fba", fill_opacity=0.6), circle(106, 92, 8, "#ff9fba", fill_opacity=0.6), line("M8 72L20 75M7 82H19M120 72L108 75M121 82H109", "#cfb6d6", 3.4))
    return d, "#B03A6C"


def rainbow():
    d = Drawing(128, "rainbow")
    clip = d.slab(d.fade("#7fc9f5", "#c9ecfb"), "#3f86bf", "#1a3a66")
    puff = lambda x, y, s: group(circle(-13, 0, 11, "#fff"), circle(0, -7, 14, "#fff"), circle(14, 0, 11, "#fff"), rect(-24, -2, 48, 13, "#fff", rx=6.5), move=(x, y), scale=s)
    d.inside(clip, *[circle(64, 112, r, "none", stroke=color, stroke_width=6.6) for r, color in ((108, "#f4606c"), (102, "#ff9f4a"), (96, "#ffd84a"), (90, "#63c77a"), (84, "#4fa0e8"), (78, "#9a70dc"))], circle(64, 112, 75, "#e9f8ff"), puff(20, 106, 1.05), puff(108, 106, 1.05))
    d.gloss(0.5)
    return d, "#2C5A9E"


# Summer.


def watermelon():
    d = Drawing(128, "watermelon")
    clip = d.slab("#3fa35a", "#1f6b3f", "#0f3325")
    stripes = "".join(f"M{x} 2l-5 14 6 14-6 16 6 16-6 16 6 16-6 16" for x in range(12, 130, 18))
    d.inside(clip, line(stripes, "#24784a", 6))
    d.add(rect(12, 12, 104, 97, "#eaf7cf", rx=19), rect(17, 17, 94, 87, d.fade("#ff7d7a", "#ee4459"), rx=15))
    for x, y, turn in ((28, 30, 20), (100, 30, -20), (26, 90, -14), (102, 90, 14), (64, 24, 0), (46, 97, 0), (82, 97, 0), (24, 60, 0), (104, 60, 0)):
        d.add(group(path("M0-5C3-1 3.4 4 0 4.6S-3-1 0-5z", "#3b1d28"), circle(-0.8, 0.6, 0.8, "#fff", fill_opacity=0.7), move=(x, y), turn=turn))
    return d, "#FFFFFF"


def seaside():
    d = Drawing(128, "seaside")
    clip = d.slab(d.fade("#ffe9b8", "#f7cf8a"), "#b98747", "#3a2a3e")
    sand = [circle(d.random.uniform(6, 122), d.random.uniform(40, 114), 0.9, "#d9a75e", fill_opacity=0.7) for _ in range(50)]
    d.inside(clip, *sand, path("M-2-2H130V22Q118 32 104 25T74 27T44 23T16 28T-2 22z", "#fff"), path("M-2-2H130V16Q118 26 104 19T74 21T44 17T16 22T-2 16z", d.fade("#2f9fd0", "#63cfe0")),
             line("M14 7Q22 12 30 7M60 8Q68 13 76 8M96 6Q104 11 112 6", "#c9f3f5", 2.4))
    shell = group(path("M0 10C-14 8-16-6-10-11Q-5-15 0-15T10-11C16-6 14 8 0 10z", "#ff9d8a", stroke="#d9705f", stroke_width=1.4), line("M0 9V-14M0 9L-7-12M0 9L7-12M0 9L-12-5M0 9L12-5", "#d9705f", 1.3), move=(19, 97), turn=-18)
    d.add(shell, star(107, 97, 14, 6.4, 5, "#ff8f5a", turn=-80, stroke="#d9683a", stroke_width=1.6, stroke_linejoin="round"), *[circle(x, y, 1.2, "#ffd9b8") for x, y in ((107, 97), (107, 91), (112, 96), (102, 96), (110, 102), (104, 102))])
    return d, "#1D6C95"


def lolly():
    d = Drawing(128, "lolly")
    d.add(path("M14 44C14 16 34 2 64 2S114 16 114 44V100Q114 118 96 118H32Q14 118 14 100z", "#33204f", stroke="#33204f", stroke_width=7, fill_opacity=0.68, stroke_opacity=0.68, transform="translate(0 4)"),
          path("M14 44C14 16 34 2 64 2S114 16 114 44V106Q114 124 96 124H32Q14 124 14 106z", "#b23a63"))
    body = "M14 44C14 16 34 2 64 2S114 16 114 44V100Q114 118 96 118H32Q14 118 14 100z"
    clip = d.clip(path(body, "#fff"))
    d.inside(clip, rect(0, 0, 128, 128, d.fade((0, "#ff6f91"), (0.27, "#ff6f91"), (0.27, "#fffaf0"), (0.74, "#fff3e0"), (0.74, "#63c7e0"), (1, "#3fa9cf"))),
             path("M0 34Q16 40 32 34T64 34T96 34T128 34V0H0z", "#ff6f91"), path("M0 88Q16 82 32 88T64 88T96 88T128 88V128H0z", "#55bcdc"),
             path("M26 46C27 26 38 15 52 13", "none", stroke="#fff", stroke_width=6, stroke_linecap="round", stroke_opacity=0.75), circle(26, 60, 3, "#ffd7de"),
             *[rect(x, y, 8, 3.6, c, rx=1.8, transform=f"rotate({t} {x} {y})") for x, y, c, t in ((80, 12, "#ffe27a", 30), (94, 26, "#fff", -20), (66, 20, "#8be0c0", 60), (30, 106, "#ffe27a", 20), (58, 104, "#fff", -30), (88, 104, "#ffb3c6", 30))])
    return d, "#C22F62"


def sunflower():
    d = Drawing(128, "sunflower")
    petal = lambda length, width: f"M0-34Q{width}-{(34 + length) / 2 + 6:.0f} 0-{length}Q-{width}-{(34 + length) / 2 + 6:.0f} 0-34z"
    back = [path(petal(63, 17), "#2d1b16", stroke="#2d1b16", stroke_width=6, stroke_linejoin="round", fill_opacity=0.001, stroke_opacity=0.6, transform=f"rotate({t:.1f})") for _, _, t in around(14, 1)]
    d.add(group(*back, move=(64, 64)), group(*[path(petal(63, 17), "#f29a1f", transform=f"rotate({t + 12.8:.1f})") for _, _, t in around(14, 1)], move=(64, 63)),
          group(*[path(petal(62, 15), "#ffc93a", transform=f"rotate({t:.1f})") for _, _, t in around(14, 1)], move=(64, 63)),
          circle(64, 64, 42, "#4a2712"), circle(64, 62, 41, d.glow("#8a5027", "#6b3a1c", "#54290f", r=0.55)))
    seeds = []
    for i in range(150):
        r, a = 3.3 * math.sqrt(i), i * 2.39996
        if 26 < r < 39:
            seeds.append(circle(64 + r * math.cos(a), 62 + r * math.sin(a), 1.7, "#2f1608", fill_opacity=0.6))
    d.add(*seeds)
    return d, "#FFE9A8"


def lemon():
    d = Drawing(128, "lemon")
    d.add(circle(64, 66, 62, "#4a3a10", fill_opacity=0.62), circle(64, 67, 58.5, "#c98d0c"), circle(64, 61, 58.5, d.fade("#ffe14a", "#f7b91f")), circle(64, 61, 50, "#fffbe3"))
    for _, _, turn in around(9, 1):
        d.add(path("M0-13Q17-38 12-45Q0-49-12-45Q-17-38 0-13z", d.fade("#ffd23a", "#ffe879"), transform=f"translate(64 61) rotate({turn:.0f})"))
    d.add(circle(64, 61, 31, "#fff6b8", fill_opacity=0.88), path("M22 44A46 46 0 0 1 44 20", "none", stroke="#fff", stroke_width=4, stroke_linecap="round", stroke_opacity=0.9))
    return d, "#8A5A00"


def sailor():
    d = Drawing(128, "sailor")
    clip = d.slab("#fdfdff", "#23407f", "#142450")
    d.inside(clip, *[rect(0, y, 128, 8.5, "#3560b8") for y in range(8, 124, 19)], rect(25, 21, 78, 79, "#fffefa", rx=16), rect(29, 25, 70, 71, "none", rx=12, stroke="#e8506a", stroke_width=3))
    anchor = (circle(0, -15, 4.4, "none", stroke="#e8506a", stroke_width=3.4), line("M0-10V14M-7-5H7M-13 4Q-11 14 0 15T13 4", "#e8506a", 3.8))
    for x, y in ((18, 98), (110, 98)):
        d.add(circle(x, y, 19, "#fffefa"), circle(x, y, 19, "none", stroke="#3560b8", stroke_width=3), group(*anchor, move=(x, y), scale=0.78))
    return d, "#23407F"


# Autumn.


def pumpkin():
    d = Drawing(128, "pumpkin")
    body = "M64 18C76 8 98 8 108 20C124 30 128 60 120 84C114 108 96 122 82 118Q64 124 46 118C32 122 14 108 8 84C0 60 4 30 20 20C30 8 52 8 64 18z"
    d.add(path(body, "#3f1c14", stroke="#3f1c14", stroke_width=6, fill_opacity=0.66, stroke_opacity=0.66, transform="translate(0 3)"), path(body, "#ad4a10", transform="translate(0 4)"), path(body, d.fade("#ff9d3c", "#ee7420")))
    clip = d.clip(path(body, "#fff"))
    d.inside(clip, line("M64 18C40 34 40 100 46 120M64 18C88 34 88 100 82 120M40 12C10 34 10 96 30 118M88 12C118 34 118 96 98 118", "#cf5a12", 4, stroke_opacity=0.55),
             path("M22 34Q14 48 15 66", "none", stroke="#ffd39a", stroke_width=6, stroke_linecap="round", stroke_opacity=0.85))
    d.add(path("M58 20Q60 8 52 2H70Q68 10 72 20Q64 24 58 20z", "#5f8f3f"), line("M72 12Q88 0 100 8Q108 14 104 20", "#5f8f3f", 3.4), leaf(76, 15, 22, "#7fb04f", "#4f7a33", 64))
    return d, "#FFFFFF"


def autumn_leaves():
    d = Drawing(128, "leaves")
    clip = d.slab(d.fade("#fff0d4", "#f7d9a4"), "#b5763c", "#40241f")
    maple = "M0 16L1 6C8 9 14 8 17 6L14 2 23-5 19-7 20-14 13-12 11-15 5-9 7-23 3-21 0-28-3-21-7-23-5-9-11-15-13-12-20-14-19-7-23-5-14 2-17 6C-14 8-8 9-1 6z"
    spots = ((17, 22, 0.86, -30, "#d9482f"), (106, 20, 0.92, 32, "#ef8a2c"), (112, 98, 1, 150, "#c93a3a"), (18, 98, 0.9, -150, "#f0a833"), (62, 112, 0.56, 190, "#e0632f"), (62, 8, 0.5, 10, "#f2b23e"))
    d.inside(clip, *[group(path(maple, color, stroke=color, stroke_width=1.6, stroke_linejoin="round"), line("M0 14V-20M0 4L12-8M0 4L-12-8", "#fff", 1.3, stroke_opacity=0.45), move=(x, y), turn=t, scale=s) for x, y, s, t, color in spots])
    return d, "#8A2E1C"


def toadstool():
    d = Drawing(128, "toadstool")
    clip = d.slab(d.fade("#ee4a3f", "#c9282f"), "#f3e2c8", "#3d1420")
    d.inside(clip, *[oval(x, y, rx, ry, "#fff7ea", transform=f"rotate({t} {x} {y})") for x, y, rx, ry, t in
             ((18, 22, 13, 11, -30), (52, 8, 9, 6, 0), (106, 20, 14, 11, 30), (10, 62, 7, 10, 0), (119, 58, 7, 11, 0), (22, 102, 13, 10, 30), (62, 113, 10, 6, 0), (106, 100, 14, 11, -30), (80, 12, 4, 3, 0), (34, 42, 0, 0, 0))])
    d.gloss(0.4)
    return d, "#FFFFFF"


def tartan():
    d = Drawing(128, "tartan")
    clip = d.slab("#a8283a", "#5c1422", "#2e0d18")
    bands = []
    for at, width, color, see in ((24, 22, "#1f5a48", 0.75), (82, 22, "#1f5a48", 0.75), (33, 4, "#f5c651", 0.95), (91, 4, "#f5c651", 0.95), (59, 7, "#1c2a52", 0.7), (8, 4, "#fff", 0.5), (116, 4, "#fff", 0.5)):
        bands += [rect(at, 0, width, 128, color, fill_opacity=see), rect(0, at - 2, 128, width, color, fill_opacity=see * 0.75)]
    d.inside(clip, *bands, line("".join(f"M{x} 0l-128 128" for x in range(4, 260, 4)), "#fff", 0.7, stroke_opacity=0.14))
    d.add(rect(21, 19, 86, 83, "#fff4de", rx=16), rect(25, 23, 78, 75, "none", rx=12, stroke="#a8283a", stroke_width=2.4, stroke_dasharray="6 4", stroke_linecap="round"))
    return d, "#7D1B2E"


def acorn():
    d = Drawing(128, "acorn")
    nut = "M12 42H116C118 84 98 108 64 121C30 108 10 84 12 42z"
    cap = "M5 46C4 20 30 8 64 8S124 20 123 46Q122 54 112 54H16Q6 54 5 46z"
    d.add(*[path(p, "#3a1c10", fill_opacity=0.64, stroke="#3a1c10", stroke_width=6, stroke_opacity=0.64, stroke_linejoin="round", transform="translate(0 2)") for p in (nut, cap)],
          path("M56 10Q58 2 52 0H74Q70 4 72 10z", "#6b4020"), path(nut, "#b0641e", transform="translate(0 3)"), path(nut, d.fade("#f3b04e", "#dd8a2c")))
    clip = d.clip(path(cap, "#fff"))
    d.add(path(cap, "#84502a"))
    d.inside(clip, *[path(f"M{x} {y}q8-7 16 0q-8 11-16 0z", "#a86c3c") for row, y in enumerate(range(14, 60, 9)) for x in range(-4 - row % 2 * 8, 130, 16)])
    d.add(path("M24 66Q26 84 38 96", "none", stroke="#ffe0a8", stroke_width=6, stroke_linecap="round", stroke_opacity=0.8))
    return d, "#FFFFFF"


def ghost():
    d = Drawing(128, "ghost")
    clip = d.slab(d.fade("#4a3480", "#7a3f8f", "#e0703f"), "#2b1a4f", "#160c2c")
    d.inside(clip, circle(102, 24, 13, "#ffe9a8"), *[star(x, y, 3.6, 1.4, 5, "#ffe9a8") for x, y in ((18, 18), (72, 10), (112, 56), (12, 52))],
             path("M-2 120V104Q20 94 40 106T84 104T130 100V130H-2z", "#241540"), path("M8 104l6-16 5 14zM110 102l5-18 6 16z", "#241540"))
    body = "M24 106V56C24 26 42 10 64 10S104 26 104 56V106Q97 114 90 106T77 106T64 106T51 106T38 106T24 106z"
    d.add(path(body, "#1d1038", fill_opacity=0.35, transform="translate(0 4)"), path(body, d.fade("#ffffff", "#e9defa")), oval(52, 27, 4.4, 6, "#2b1a4f"), oval(76, 27, 4.4, 6, "#2b1a4f"), circle(43, 35, 4, "#ff9fc0", fill_opacity=0.7), circle(85, 35, 4, "#ff9fc0", fill_opacity=0.7))
    return d, "#5A2F96"


# Winter.


def ice():
    d = Drawing(128, "ice")
    clip = d.slab(d.fade("#e6faff", "#a9dcf7", "#7fc3ee", x=0.5), "#4a8fc9", "#173a66")
    d.inside(clip, path("M4 4H60L18 46L4 40z", "#fff", fill_opacity=0.65), path("M124 120H70L108 78L124 84z", "#5fa9de", fill_opacity=0.4), path("M124 4L96 4L110 34L124 30z", "#fff", fill_opacity=0.4),
             path("M4 116V88L24 98L34 116z", "#5fa9de", fill_opacity=0.35), line("M18 46L4 40M18 46L30 62M110 34L100 50M108 78L94 70M24 98L36 88", "#fff", 2, stroke_opacity=0.85))
    flake = lambda x, y, r: group(line("".join(f"M0 0L{r * math.cos(math.radians(t)):.1f} {r * math.sin(math.radians(t)):.1f}" for t in range(0, 360, 60)), "#fff", r * 0.16),
                                  line("".join(f"M{r * 0.58 * math.cos(math.radians(t)):.1f} {r * 0.58 * math.sin(math.radians(t)):.1f}L{r * 0.86 * math.cos(math.radians(t + s)):.1f} {r * 0.86 * math.sin(math.radians(t + s)):.1f}" for t in range(0, 360, 60) for s in (-22, 22)), "#fff", r * 0.13), move=(x, y))
    d.add(flake(104, 100, 15), flake(24, 22, 11))
    return d, "#1D4F8F"


def jumper():
    d = Drawing(128, "jumper")
    clip = d.slab("#c9324a", "#7d1a30", "#330d1e")
    stitch = lambda x, y, color: f'<use href="#s" x="{x}" y="{y}" fill="{color}"/>'
    d.definitions.append('<path id="s" d="M0 0L4 5V9L0 4L-4 9V5z"/>')
    pattern = ["..............", "w..w..w..w..w.", ".ww.ww.ww.ww.w", "w..w..w..w..w.", "..............", "..............", "..............", "..............", "..............", "..............", "..............",
               "..............", "..............", "..............", "w..w..w..w..w.", ".ww.ww.ww.ww.w", "w..w..w..w..w.", ".............."]
    stitches = []
    for row in range(19):
        for column in range(15):
            x, y = 6 + column * 8.4, 2 + row * 6.4
            mark = pattern[row][column % 14] if row < len(pattern) else "."
            stitches.append(stitch(round(x, 1), round(y, 1), "#fff8ee" if mark == "w" else "#d8415a" if (row + column) % 2 else "#c2304a"))
    d.inside(clip, *stitches, rect(0, 0, 128, 128, d.fade((0, "#fff", 0.12), (1, "#4a0d1e", 0.2))))
    return d, "#FFFFFF"


def gift():
    d = Drawing(128, "gift")
    clip = d.slab(d.fade("#3fae8d", "#27876f"), "#155a4a", "#0d2f2c")
    dots = [star(x, y, 4.6, 1.9, 5, "#fff", fill_opacity=0.55) for x, y in ((18, 50), (18, 76), (36, 108), (62, 110), (112, 64), (110, 90), (88, 108), (14, 104), (46, 16), (108, 44))]
    d.inside(clip, *dots, path("M-4 34L34-4H52L-4 52z", "#e9475f"), path("M-4 38L38-4H44L-4 44z", "#ff8295"))
    loop = "M0 0C-8-20-30-20-28-6C-27 6-10 6 0 0z"
    d.add(group(path("M0 0L-10 26L-2 22L4 28L6 2z", "#c9304a"), path("M0 0L18 20L18 11L26 10L6-4z", "#c9304a"), path(loop, "#f25a72"), path(loop, "#f25a72", transform="rotate(96)"),
                line("M-20-8Q-12-12-5-4", "#ffb0bd", 2.6), circle(0, 0, 6, "#c9304a"), circle(-1, -1, 3, "#f2788c"), move=(26, 25), turn=2))
    return d, "#FFFFFF"


def candy_cane():
    d = Drawing(128, "cane")
    clip = d.slab("#fff", "#b3263c", "#3d0f20")
    d.inside(clip, line("".join(f"M{x}-10L{x - 150} 140" for x in range(10, 300, 26)), "#e3364f", 12, stroke_linecap="butt"))
    d.add(rect(18, 17, 92, 87, "#b3263c", rx=16, fill_opacity=0.35), rect(18, 15.4, 92, 87, d.fade("#fffefa", "#ffeef0"), rx=16))
    d.gloss(0.8)
    d.add(group(path("M0 0Q-10-10-20-4Q-17 0-20 4Q-10 9 0 0z", "#2f9a5f"), path("M0 0Q10-10 20-4Q17 0 20 4Q10 9 0 0z", "#2f9a5f"), circle(0, 1, 4.4, "#e3364f"), circle(-5, -3, 4, "#f25a6e"), circle(4, -4, 4, "#f25a6e"), move=(64, 108)))
    return d, "#B3203A"


def polar_bear():
    d = Drawing(128, "polar")
    clip = d.slab(d.fade("#5aa6e0", "#9ad5f5"), "#2a5f9c", "#12305a")
    d.inside(clip, *[circle(d.random.uniform(6, 122), d.random.uniform(6, 112), d.random.uniform(1.2, 3), "#fff", fill_opacity=0.8) for _ in range(30)],
             circle(28, 30, 17, "#fff"), circle(100, 30, 17, "#fff"), circle(28, 31, 9, "#c9ddf2"), circle(100, 31, 9, "#c9ddf2"), oval(64, 72, 56, 55, d.fade("#ffffff", "#e9f2fc")),
             path("M0 100Q64 128 128 100V130H0z", "#e8506a"), line("M14 106L12 118M40 113L38 124M88 113L90 124M114 106L116 118", "#fff", 5, stroke_opacity=0.85), circle(20, 80, 7, "#ffb3c0", fill_opacity=0.7), circle(108, 80, 7, "#ffb3c0", fill_opacity=0.7))
    return d, "#1F4F86"


def fireworks():
    d = Drawing(128, "fireworks")
    clip = d.slab(d.fade("#1c2060", "#3b2a80"), "#11123c", "#0a0a24")
    bursts = []
    for x, y, r, colors in ((22, 26, 24, ("#ffd45e", "#fff3b0")), (106, 22, 21, ("#ff7fae", "#ffd0e2")), (108, 96, 25, ("#6fe0d0", "#d9fff6")), (18, 96, 21, ("#9fb4ff", "#e3e9ff")), (64, 6, 12, ("#ffae6a", "#ffe3c4"))):
        for i, (px, py, _) in enumerate(around(14, r, x, y)):
            k = 1 if i % 2 else 0.72
            ex, ey = x + (px - x) * k, y + (py - y) * k
            bursts += [line(f"M{x + (ex - x) * 0.36:.1f} {y + (ey - y) * 0.36:.1f}L{ex:.1f} {ey:.1f}", colors[0], 2), circle(ex, ey, 1.9, colors[1])]
    d.inside(clip, *bursts)
    d.gloss(0.3)
    return d, "#FFF3C4"


TILES = {tile.__name__: tile for tile in (
    gingerbread, toast, honey, stained_glass, denim, typewriter, kitten, marble, emerald, crown_gold, cinema, jigsaw, mosaic, patchwork, opal,
    mackerel, wool, paw, tabby, moonlit, heather, moss, slate, amber, berry, dawn,
    blossom, painted_egg, daisies, ladybird, bunny, rainbow, watermelon, seaside, lolly, sunflower, lemon, sailor,
    pumpkin, autumn_leaves, toadstool, tartan, acorn, ghost, ice, jumper, gift, candy_cane, polar_bear, fireworks)}
