"""Landscapes that no world of the journey has. They are painted like those, and as calm where the tiles lie."""

import math
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parent.parent / "worlds"))

from paint import HEIGHT, LIGHTS, WIDTH, Picture, curve, mix, spread


def night_sky(p, *colors, stars=110, down_to=1200):
    p.box(0, 0, WIDTH, HEIGHT, p.gradient(*colors))
    for _ in range(stars):
        p.circle(p.between(0, WIDTH), p.between(0, down_to), p.random.choice((1.6, 2, 2, 2.6, 3.4)), "#ffffff", p.between(0.35, 0.95))


def veil(p, start, peak, end):
    """A colour that fades away, from `start` at the top over its peak (at, colour, opacity) to `end`."""
    at, color, most = peak
    stops = ((0, start), (at, most), (1, end))
    stops = "".join(f'<stop offset="{offset}" stop-color="{color}" stop-opacity="{see:.2f}"/>' for offset, see in stops)
    p.gradients.append(f'<linearGradient id="g{len(p.gradients)}" x2="0" y2="1">{stops}</linearGradient>')
    return f"url(#g{len(p.gradients) - 1})"


def ridge(p, points, *colors, opacity=1):
    p.path(f"M{points[0][0]} {points[0][1]}{curve(points)}V{HEIGHT}H{points[0][0]}z", p.gradient(*colors) if len(colors) > 1 else colors[0], opacity)


def northern_lights(p):
    night_sky(p, "#0b1236", "#14265a", "#1f4a78", "#3d7f96")
    for i, (base, top, color, phase) in enumerate(((700, 120, "#4ff0b0", 0), (860, 330, "#52d8e8", 1.7), (560, 40, "#a06ff0", 3.1), (980, 560, "#6ff5b8", 4.4))):
        lights = [veil(p, 0, (0.8, color, 0.16 + step * 0.065), 0) for step in range(5)]
        for x in range(-40, WIDTH + 40, 26):  # a curtain hangs in folds
            wave = math.sin(x / 210 + phase) * 90 + math.sin(x / 97 + phase * 2) * 36
            glow = 0.5 + 0.5 * math.sin(x / 61 + phase * 3)
            p.box(x, top + wave, 27, base - top + glow * 70, lights[round(glow * 4)])
    for x, top, width, shade in ((180, 930, 420, "#31507f"), (760, 990, 380, "#3a5d8c"), (1260, 880, 460, "#2c4a78")):
        p.polygon([(x - width, 1310), (x - width * 0.4, top + 170), (x, top), (x + width * 0.45, top + 190), (x + width, 1310)], shade)
        p.polygon([(x - width * 0.4, top + 170), (x, top), (x + width * 0.45, top + 190), (x + width * 0.26, top + 170), (x + width * 0.1, top + 230), (x - width * 0.08, top + 150), (x - width * 0.22, top + 230)], "#dbe9f7", 0.9)
    p.box(0, 1300, WIDTH, 330, p.gradient("#3f8f96", "#27567f", "#1c3a66"))
    for _ in range(34):
        p.box(p.between(0, WIDTH), p.between(1320, 1600), p.between(50, 190), 5, p.random.choice(("#7ff5c6", "#9fe8f0", "#c2a6f5")), p.between(0.15, 0.5), 2)
    ridge(p, [(0, 1420), (260, 1400), (520, 1500), (740, 1590), (1010, 1560), (1240, 1450), (1440, 1430)], "#eef5ff", "#9fb9e2")
    for x, y, scale, wall in ((250, 1455, 1.15, "#c2473f"), (440, 1510, 0.9, "#d98a3d"), (1180, 1500, 1.2, "#c2473f"), (1350, 1470, 0.85, "#5a83b8")):
        p.glow(x, y - 30 * scale, 190 * scale, "#ffd97a", 0.4)
        p.at(x, y, scale, lambda: (p.box(-66, -72, 132, 84, wall), p.path("M-84-64-50-128H50L84-64z", "#ffffff"), p.box(-14, -42, 28, 54, "#5d3a37", corner=8),
                                   p.box(-50, -48, 22, 24, "#ffe08a", corner=4), p.box(28, -48, 22, 24, "#ffe08a", corner=4)))
    ridge(p, [(0, 1650), (300, 1700), (620, 1790), (900, 1770), (1180, 1680), (1440, 1640)], "#f6faff", "#b4c8ec")
    for x, y, scale in ((60, 1720, 2.1), (200, 1800, 1.5), (1390, 1720, 2.2), (1260, 1810, 1.4), (360, 1900, 1.2), (1090, 1900, 1.1)):
        p.pine(x, y, scale, "#2b5c74", 0.3)


def coral_reef(p):
    p.box(0, 0, WIDTH, HEIGHT, p.gradient("#7fe0ea", "#3fb6d8", "#2389c2", "#1a629f", "#154a80"))
    for x, width, lean, see in ((120, 130, 260, 0.16), (420, 210, 150, 0.2), (800, 170, -60, 0.17), (1130, 230, -230, 0.18), (1380, 110, -330, 0.14)):
        p.polygon([(x, -10), (x + width, -10), (x + width * 1.9 - lean, 1250), (x - width * 0.4 - lean, 1250)], veil(p, see * 2, (0.5, "#ffffff", see), 0))
    for _ in range(46):
        x, y, r = p.between(0, WIDTH), p.between(40, 1500), p.between(4, 15)
        p.circle(x, y, r, "#ffffff", 0.16)
        p.circle(x - r * 0.3, y - r * 0.35, r * 0.3, "#ffffff", 0.55)
    ridge(p, [(0, 1250), (230, 1180), (430, 1260), (700, 1360), (960, 1300), (1200, 1170), (1440, 1230)], "#2f8fb5", "#1f6f9f", opacity=0.75)

    def fish(body, fin, stripe):
        p.path("M52 0Q82-34 96-30Q86 0 96 30Q82 34 52 0z", fin)
        p.path("M-64 0Q-30-44 20-36Q52-22 62 0Q52 22 20 36Q-30 44-64 0z", body)
        p.path("M-16-40Q6-70 34-38zM-10 39Q8 60 26 38z", fin)
        p.path("M-22-36Q-10 0-22 36L-6 38Q8 0-6-38zM16-36Q26 0 16 36L28 32Q38 0 28-32z", stripe)
        p.circle(-40, -8, 8, "#ffffff")
        p.circle(-42, -8, 4.5, "#2a2350")

    for x, y, scale, mirrored, colors in ((1010, 1200, 1.15, False, ("#ff8f3a", "#f26a2a", "#ffffff")), (1150, 1300, 0.8, False, ("#ff8f3a", "#f26a2a", "#ffffff")), (360, 1250, 0.95, True, ("#ffd83f", "#f5a72a", "#4a5ad0")),
                                          (250, 1360, 0.7, True, ("#ffd83f", "#f5a72a", "#4a5ad0")), (150, 620, 0.5, True, ("#b18cf0", "#8a62d6", "#ffffff")), (1330, 760, 0.55, False, ("#ff8fb5", "#e8609a", "#ffffff"))):
        p.at(x, y, scale, lambda: fish(*colors), mirrored)
    ridge(p, [(0, 1490), (260, 1440), (520, 1560), (760, 1610), (1000, 1560), (1230, 1440), (1440, 1480)], "#f2dca8", "#c99f78")

    def branch(x, y, length, turn, width, color, depth=0):
        x2, y2 = x + length * math.cos(turn), y + length * math.sin(turn)
        p.line(f"M{x:.0f} {y:.0f}L{x2:.0f} {y2:.0f}", color, width)
        if depth < 3:
            for spread_ in (-0.48, 0.42):
                branch(x2, y2, length * p.between(0.66, 0.82), turn + spread_ + p.between(-0.12, 0.12), width * 0.76, color, depth + 1)
        else:
            p.circle(x2, y2, width * 0.8, mix(color, "#ffffff", 0.4))

    for x, y, length, width, color in ((170, 1560, 84, 30, "#f2607a"), (1290, 1550, 92, 32, "#f2607a"), (400, 1640, 62, 22, "#ff9a5c"), (1080, 1640, 66, 24, "#b36fe0"), (60, 1720, 80, 28, "#b36fe0"), (1400, 1730, 84, 30, "#ff9a5c")):
        branch(x, y, length, -math.pi / 2, width, color)
    for x, scale, color in ((300, 1.1, "#3fae7b"), (1190, 1.2, "#3fae7b"), (110, 1.5, "#2f9468"), (1340, 1.45, "#2f9468"), (560, 0.8, "#58c48f"), (930, 0.8, "#58c48f")):
        for dx in (-34, 0, 30):
            p.line(f"M{x + dx} 1900Q{x + dx + 40 * scale:.0f} {1820 - 60 * scale:.0f} {x + dx:.0f} {1780 - 130 * scale:.0f}T{x + dx + 10:.0f} {1700 - 220 * scale:.0f}", color, 17 * scale)
    ridge(p, [(0, 1780), (280, 1800), (600, 1850), (900, 1840), (1180, 1790), (1440, 1770)], "#ffe9bd", "#d9b184")
    for x, y, r, color in ((250, 1850, 34, "#ff8f5a"), (1160, 1860, 38, "#ff7f9a"), (700, 1890, 26, "#ffb35a")):
        p.path("M" + "L".join(f"{x + (r if i % 2 == 0 else r * 0.48) * math.sin(i * math.pi / 5):.0f} {y - (r if i % 2 == 0 else r * 0.48) * math.cos(i * math.pi / 5):.0f}" for i in range(10)) + "z", color)


def among_the_stars(p):
    night_sky(p, "#1a1145", "#2d1c6e", "#5a2f98", "#a04fa8", stars=170, down_to=1500)
    for x, y, r, color, see in ((260, 380, 460, "#5f7ff0", 0.35), (1180, 640, 520, "#e86fc0", 0.3), (700, 1060, 480, "#7ad0f0", 0.22), (1250, 120, 340, "#8f6ff0", 0.4)):
        p.glow(x, y, r, color, see)
    p.glow(1130, 1130, 330, "#ffc98a", 0.4)
    p.circle(1130, 1130, 132, p.gradient("#ffd9a0", "#f59a6a", "#d9607f"))
    p.path("M1006 1086Q1130 1116 1255 1090L1262 1122Q1130 1150 1000 1120zM1004 1162Q1130 1192 1254 1166L1240 1196Q1130 1216 1020 1196z", "#ffe9c4", 0.35)
    p.shapes.append('<g transform="rotate(-16 1130 1130)">')
    p.path("M900 1130A230 52 0 0 0 1360 1130L1338 1130A208 36 0 0 1 922 1130z", "#ffe3b0")
    p.path("M886 1130A244 60 0 0 0 1374 1130L1366 1130A236 55 0 0 1 894 1130z", "#f2a3c4")
    p.shapes.append("</g>")
    p.circle(250, 1240, 64, p.gradient("#9ff0e0", "#3fa9c0"))
    p.path("M190 1220Q250 1240 312 1222Q314 1246 312 1254Q250 1270 188 1252z", "#e0fff5", 0.4)
    p.circle(560, 1180, 22, "#ffe9a8")
    for x, y, length in ((220, 220, 170), (1010, 330, 130), (700, 640, 110)):
        p.line(f"M{x} {y}l{length} {length * 0.42:.0f}", "#ffffff", 3)
        p.circle(x, y, 6, "#ffffff")

    def rocket():
        p.path("M-26 76Q-40 130 0 182Q40 130 26 76z", "#ffb13a")
        p.path("M-14 76Q-20 112 0 146Q20 112 14 76z", "#fff1a8")
        p.path("M-30 20-70 84-30 76zM30 20 70 84 30 76z", "#e8506a")
        p.path("M0-130Q58-60 36 78H-36Q-58-60 0-130z", "#f4f5ff")
        p.path("M0-130Q58-60 36 78H6Q34-50 0-130z", "#c9cdee")
        p.path("M0-130Q26-98 34-64H-34Q-26-98 0-130z", "#e8506a")
        p.circle(0, -14, 23, "#4a5ad0")
        p.circle(0, -14, 15, "#a9e3ff")

    p.shapes.append('<g transform="rotate(38 500 1360)">')
    p.at(500, 1360, 0.95, rocket)
    p.shapes.append("</g>")
    ridge(p, [(0, 1560), (240, 1490), (520, 1570), (760, 1640), (1000, 1590), (1250, 1500), (1440, 1550)], "#c9b8ee", "#7a68b8")
    for x, y, r in ((170, 1620, 74), (430, 1690, 46), (1240, 1620, 84), (1040, 1710, 48), (780, 1730, 34)):
        p.oval(x, y + 5, r, r * 0.34, "#e9defc")
        p.oval(x, y, r, r * 0.32, "#6a589f", 0.85)
    ridge(p, [(0, 1770), (300, 1740), (640, 1820), (960, 1830), (1220, 1750), (1440, 1760)], "#a995dc", "#574790")
    for x, y, r in ((110, 1850, 80), (1330, 1850, 90), (560, 1890, 44)):
        p.oval(x, y + 6, r, r * 0.34, "#cbbcf0")
        p.oval(x, y, r, r * 0.32, "#453678", 0.85)
    for x, y, scale, color in ((330, 1770, 1, "#7af0e0"), (1130, 1790, 1.2, "#ff9fd6"), (1420, 1700, 0.9, "#7af0e0"), (40, 1740, 0.9, "#ff9fd6")):
        p.glow(x, y - 50 * scale, 120 * scale, color, 0.4)
        p.at(x, y, scale, lambda: (p.path("M-12 10-20-70 0-118 18-64 12 10z", color), p.path("M12 10 18-64 0-118 4-60z", "#ffffff", 0.4), p.path("M14 12 26-44 42-70 50-38 36 12z", color, 0.85), p.path("M-14 12-34-34-46-50-50-22-34 12z", color, 0.7)))


def lantern_night(p):
    night_sky(p, "#14103a", "#3a2062", "#8a3a72", "#e07a6a", stars=70, down_to=800)
    p.glow(720, 1290, 700, "#ffcf8a", 0.55)
    ridge(p, [(0, 1200), (220, 1120), (420, 1190), (720, 1265), (1010, 1190), (1230, 1100), (1440, 1180)], "#6a3a78", "#8a4a7c")
    ridge(p, [(0, 1260), (300, 1220), (560, 1285), (900, 1285), (1160, 1225), (1440, 1250)], "#4a2a66", "#5c3270")
    p.box(0, 1285, WIDTH, HEIGHT, p.gradient("#f0a07a", "#a04f7c", "#4a2a6a", "#241848"))
    for _ in range(60):
        p.box(p.between(0, WIDTH), p.between(1300, 1880), p.between(40, 170), 5, p.random.choice(("#ffd79a", "#ffb07a", "#ffe9c0")), p.between(0.12, 0.45), 2)

    def lantern(color, light):
        p.path("M-36-46Q0-62 36-46L42 40Q0 58-42 40z", color)
        p.path("M-18-52Q0-58 18-52L21 48Q0 53-21 48z", light)
        p.path("M-42 40Q0 58 42 40L38 52Q0 68-38 52z", "#a03a2c", 0.8)
        p.oval(0, 46, 15, 8, "#fffbe0")

    sizes = [(p.between(40, 1400), p.between(60, 1120), p.between(0.16, 0.42)) for _ in range(34)]
    near = [(120, 300, 0.95), (1330, 210, 1.05), (1210, 520, 0.7), (250, 640, 0.72), (1390, 860, 0.9), (60, 930, 0.85), (700, 120, 0.6), (930, 1090, 0.66), (480, 1120, 0.58)]
    for x, y, scale in sorted(sizes, key=lambda each: each[2]) + near:
        p.glow(x, y, 130 * scale, "#ffb85a", 0.5)
        p.at(x, y, scale, lambda: lantern(*p.random.choice((("#f2803a", "#ffc46a"), ("#ee6a4a", "#ffae6a"), ("#f5a23a", "#ffe08a")))))

    def pavilion():
        for floor in range(3):
            y, half = -floor * 92, 92 - floor * 20
            p.box(-half, y - 62, half * 2, 72, "#b5423c")
            for dx in spread(-half + 16, half - 10, 34):
                p.box(dx, y - 50, 18, 40, "#ffdf8a", corner=4)
            p.path(f"M{-half - 58} {y - 58}Q{-half} {y - 62} {-half + 20} {y - 98}H{half - 20}Q{half} {y - 62} {half + 58} {y - 58}Q{half + 20} {y - 44} 0 {y - 48}T{-half - 58} {y - 58}z", "#2f2450")
        p.line("M0-282V-336", "#f5b84b", 8)

    p.glow(240, 1290, 330, "#ffd28a", 0.4)
    p.at(240, 1400, 1, pavilion)
    p.path("M0 1396Q240 1370 470 1420Q420 1480 0 1500z", "#2c1d4c")
    p.path("M1440 1470Q1190 1440 1000 1530Q1140 1600 1440 1620z", "#2c1d4c")
    p.tree(1260, 1500, 1.5, "#ff9fb8", 0.42)
    p.tree(1400, 1530, 1.9, "#f57f9f", 0.42)
    for x, y, scale in ((560, 1500, 0.8), (840, 1460, 0.6), (330, 1620, 1), (1010, 1700, 1.1), (640, 1760, 1.15), (180, 1790, 1.25), (1280, 1800, 1.2)):  # set on the water
        p.glow(x, y - 16 * scale, 120 * scale, "#ffc46a", 0.55)
        p.at(x, y, scale, lambda: (p.oval(0, 18, 62, 12, "#ffd79a", 0.4), p.path("M-48 0Q-58-26-34-34Q-26-50 0-50T34-34Q58-26 48 0Q40 18 0 18T-48 0z", "#f78fa8"), p.path("M-26 4Q-30-28 0-50Q30-28 26 4Q16 14 0 14T-26 4z", "#ffc2cf"), p.oval(0, -12, 11, 15, "#fff3b8")))


def reading_room(p):
    wood, dark, light = "#8a5238", "#5a3128", "#b5764c"
    p.box(0, 0, WIDTH, HEIGHT, p.gradient("#3d5a66", "#466b70", "#3a565f"))
    for x in spread(20, WIDTH, 80):
        for y in spread(40 + (x // 80 % 2) * 60, 1500, 120):
            p.path(f"M{x} {y - 16}Q{x + 12} {y} {x} {y + 16}Q{x - 12} {y} {x} {y - 16}z", "#5c848a", 0.5)

    # Rain runs down a tall window.
    p.path("M356 1240V420Q356 90 720 90T1084 420V1240z", "#e9dcc6")
    p.shapes.append('<clipPath id="pane"><path d="M392 1210V430Q392 128 720 128T1048 430V1210z"/></clipPath><g clip-path="url(#pane)">')
    p.box(380, 110, 690, 1120, p.gradient("#26345f", "#3f5a8c", "#7a8fb8", "#c9a9b0"))
    p.glow(900, 330, 260, "#dfe8ff", 0.45)
    p.circle(900, 330, 58, "#f6f2dc")
    for heights, color in (([1010, 960, 1030, 980, 1020], "#4a5f8f"), ([1110, 1060, 1120, 1080, 1130], "#33476f")):
        ridge(p, [(380 + i * 170, y) for i, y in enumerate(heights)], color)
    for x, y in ((470, 1090), (560, 1130), (840, 1120), (960, 1080), (700, 1150)):
        p.box(x, y, 30, 40, "#2a3a60")
        p.polygon([(x - 8, y + 2), (x + 15, y - 24), (x + 38, y + 2)], "#22304f")
        p.box(x + 9, y + 12, 11, 13, "#ffd97a")
    for _ in range(80):
        x, y, length = p.between(390, 1060), p.between(110, 1180), p.between(24, 80)
        p.line(f"M{x:.0f} {y:.0f}l-6 {length:.0f}", "#dbe8fa", 2.4)
        p.shapes[-1] = p.shapes[-1].replace("/>", ' stroke-opacity="0.35"/>')
    p.shapes.append("</g>")
    p.box(708, 118, 24, 1100, "#e9dcc6")
    for y in (470, 840):
        p.box(384, y, 672, 20, "#e9dcc6")
    for side in (1, -1):
        p.path(f"M{720 - side * 420} 60H{720 - side * 250}Q{720 - side * 300} 560 {720 - side * 356} 820Q{720 - side * 330} 1100 {720 - side * 350} 1300H{720 - side * 450}z", "#c25a50")
        p.line(f"M{720 - side * 384} 80Q{720 - side * 380} 600 {720 - side * 400} 820T{720 - side * 400} 1290M{720 - side * 326} 80Q{720 - side * 340} 500 {720 - side * 384} 790", "#9c3f3c", 7)
        p.line(f"M{720 - side * 428} 822H{720 - side * 346}", "#f2c46a", 16)
    p.box(270, 34, 900, 24, light, corner=12)
    p.circle(270, 46, 22, "#f2c46a")
    p.circle(1170, 46, 22, "#f2c46a")

    # Shelves full of books on both sides.
    books = ("#d9655a", "#f0b04e", "#5aa392", "#5f7fc0", "#a06fb8", "#e9d3a8", "#8fb36a", "#c98aa0")
    for left in (0, 1206):
        p.box(left, 0, 234, 1560, dark)
        for shelf in range(8):
            y = 20 + shelf * 190
            p.box(left + 12, y, 210, 168, "#3a2020")
            x = left + 16
            while x < left + 200:
                width, height = p.random.choice((20, 24, 28, 34)), p.between(104, 154)
                if x + width > left + 218:
                    break
                color = p.random.choice(books)
                p.box(x, y + 168 - height, width - 2, height, color, corner=3)
                p.box(x + 4, y + 168 - height + 18, width - 10, 8, "#fff3d6", 0.7)
                x += width
            p.box(left, y + 168, 234, 22, wood)

    p.box(0, 1500, WIDTH, 420, p.gradient("#a5673f", "#6a3b2a"))
    for y in (1570, 1660, 1770, 1880):
        p.box(0, y, WIDTH, 5, "#5a3128", 0.5)
    p.oval(720, 1760, 700, 150, "#b5484a")
    p.oval(720, 1760, 640, 128, "#d9766a")
    p.oval(720, 1760, 590, 110, "#f0c08a")
    p.oval(720, 1760, 540, 96, "#b5484a")

    # The cat has the sill, the reader an armchair by the lamp.
    p.box(320, 1232, 800, 46, "#f6ead4", corner=10)
    p.box(350, 1278, 740, 20, "#c9b594")
    p.path("M560 1234Q548 1160 640 1152Q740 1140 780 1180Q806 1210 790 1234z", "#f0a050")
    p.path("M556 1236Q520 1232 530 1196L528 1160 558 1178Q580 1170 600 1178L628 1160 630 1200Q632 1236 596 1238z", "#f5ae62")
    p.line("M556 1206q8 7 16 0M590 1206q8 7 16 0", "#5a3128", 4)
    p.line("M690 1152q-8 30 4 50M730 1158q-6 26 6 46M650 1154q-10 28 0 44", "#d9823a", 9)
    p.line("M788 1226Q840 1240 850 1216", "#f0a050", 20)
    p.at(300, 1700, 1.15, lambda: (p.path("M-150 0V-190Q-150-330 0-330T150-190V0z", "#3f7a72"), p.path("M-112-20V-190Q-112-290 0-290T112-190V-20z", "#58a093"), p.path("M-190 20V-130Q-190-170-150-170T-112-130V-50H112V-130Q112-170 150-170T190-130V20z", "#3f7a72"),
                                  p.path("M-116-60Q0-84 116-60V-10H-116z", "#6fb8a8"), p.box(-170, 18, 28, 50, dark), p.box(142, 18, 28, 50, dark), p.path("M-60-150L40-170 60-96-40-78z", "#f2c46a")))
    p.glow(1150, 1190, 380, "#ffe0a0", 0.5)
    p.box(1142, 1200, 16, 480, dark)
    p.oval(1150, 1690, 84, 20, dark)
    p.path("M1070 1210L1106 1080H1194L1230 1210z", p.gradient("#ffe9b8", "#ffc96a"))
    p.at(1010, 1690, 1, lambda: (p.box(-80, -30, 160, 34, "#5f7fc0", corner=6), p.box(-66, -62, 140, 32, "#f0b04e", corner=6), p.box(-74, -94, 132, 32, "#d9655a", corner=6),
                                 p.path("M-34-98H34L28-150H-28z", "#fff7ec"), p.line("M32-138q24 4 18 20t-24 10", "#fff7ec", 8), p.line("M-10-164q-10-14 0-28t0-28M14-164q-10-14 0-28t0-28", "#ffffff", 4)))


def above_the_clouds(p):
    p.box(0, 0, WIDTH, HEIGHT, p.gradient("#5f6fd0", "#a07fd8", "#f2a0b8", "#ffcf9f", "#ffe9c0"))
    p.glow(720, 1180, 620, "#fff6d8", 0.8)
    p.circle(720, 1215, 110, "#fffbe8")

    def cloud(color):
        for x, y, r in ((-214, 14, 74), (-120, -52, 92), (10, -84, 112), (132, -36, 92), (222, 20, 70)):
            p.circle(x, y, r, color)
        p.oval(0, 0, 220, 80, color)
        p.box(-286, 14, 576, 74, color, corner=37)

    def bank(y, color, places):
        """Clouds side by side, closed below."""
        for x, scale in places:
            p.at(x, y, scale, lambda: cloud(color), x % 2 == 1)
        p.box(0, y + 50, WIDTH, HEIGHT - y, color)

    for x, y, scale, see in ((170, 260, 0.5, 0.6), (1230, 420, 0.6, 0.6), (640, 620, 0.42, 0.5), (1080, 860, 0.5, 0.55), (240, 900, 0.56, 0.55)):
        p.shapes.append(f'<g opacity="{see}">')
        p.at(x, y, scale, lambda: cloud("#ffffff"))
        p.shapes.append("</g>")
    for x, y, scale, colors in ((1270, 1010, 1.15, ("#ee6f7f", "#ffe3b0")), (150, 1090, 0.8, ("#5fa9d8", "#ffffff")), (980, 1130, 0.45, ("#f5b84b", "#ffffff"))):
        p.at(x, y, scale, lambda: (p.line("M-22 84-14 116M22 84 14 116", "#7a4a3a", 4), p.path("M-20 84C-120-10-76-96 0-96S120-10 20 84z", colors[0]), p.path("M-10 84C-56-10-38-96 0-96S56-10 10 84z", colors[1]),
                                   p.path("M20 84C120-10 76-96 0-96C60-60 50 20 20 84z", "#3a2a5e", 0.12), p.box(-17, 112, 34, 26, "#a5673f", corner=6)))
    bank(1380, "#ffdcd6", ((90, 1.05), (611, 0.9), (1120, 1.15), (1441, 0.9)))

    def castle():
        wall, side, roof = "#fdf3fb", "#d9c3e8", "#7f62c4"
        for x, width, height, tip in ((-150, 62, 190, 96), (150, 62, 190, 96), (-74, 70, 300, 120), (78, 70, 270, 110), (0, 86, 400, 150)):
            p.box(x - width / 2, -height, width, height + 20, wall)
            p.box(x + width * 0.12, -height, width * 0.38, height + 20, side)
            p.polygon([(x - width * 0.66, -height + 4), (x, -height - tip), (x + width * 0.66, -height + 4)], roof)
            p.polygon([(x, -height - tip), (x + width * 0.66, -height + 4), (x + width * 0.14, -height + 4)], "#6248a6")
            p.line(f"M{x} {-height - tip}v-34", "#f2b84b", 5)
            p.path(f"M{x} {-height - tip - 34}l34 10-34 12z", "#ee6f7f")
            p.path(f"M{x - 10} {-height + 70}v-22q10-16 20 0v22z", "#ffcf6a")
        p.box(-180, -110, 360, 130, wall)
        for x in spread(-180, 180, 40):
            p.box(x, -128, 24, 22, wall)
        p.path("M-30 20V-50Q0-92 30-50V20z", "#7a4a6a")

    p.at(400, 1490, 0.9, castle)
    bank(1530, "#ffe9e6", ((60, 0.8), (520, 0.95), (1011, 0.9), (1400, 1.1)))
    for radius, color in ((190, "#ff8f9a"), (172, "#ffd27a"), (154, "#8fdcb0"), (136, "#8fb8f0")):
        p.line(f"M{1000 - radius} 1620A{radius} {radius} 0 0 1 {1000 + radius} 1620", color, 18)
    bank(1680, "#fff4f3", ((201, 1.15), (700, 0.9), (1161, 1.2)))
    bank(1840, "#ffffff", ((20, 1.1), (541, 1.25), (1000, 0.95), (1421, 1.2)))


# With the light that trees and stones take, and what drifts through the air.
BACKGROUNDS = {
    northern_lights: ("winter", "air_snow"),
    coral_reef: ("noon", "air_bubbles"),
    among_the_stars: ("night", "air_fireflies"),
    lantern_night: ("dusk", "air_fireflies"),
    reading_room: ("noon", "air_motes"),
    above_the_clouds: ("dawn", "air_petals"),
}


def picture(paint):
    p = Picture(LIGHTS[BACKGROUNDS[paint][0]], paint.__name__)
    paint(p)
    return p.svg(f"0 0 {WIDTH} {HEIGHT}", (WIDTH, HEIGHT))
