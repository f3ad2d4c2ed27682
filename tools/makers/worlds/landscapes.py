"""The twelve landscapes. Each paints itself in whatever light the picture has."""

from paint import HEIGHT, WIDTH, mix, spread


def moor(p):
    p.sky(1300, 980)
    p.birds(430, 930)
    p.hill([1250, 1170, 1240, 1200, 1130, 1220], p.grass("#a98cc9"), 0.85)
    ridge = p.hill([1400, 1300, 1310, 1390, 1400, 1310], p.grass("#9373c2"), 0.52)

    def stones():
        for shape in ("M-190 20-184-96Q-160-128-134-100L-126 20z", "M150 30 158-70Q180-96 202-66L212 40z",
                      "M-84 10-76-170H-30L-24 10z", "M40 10 46-170H92L102 16z", "M-104-164-96-214 108-206 118-160z"):
            p.path(shape, p.lit("#8d86a8", 0.4))
        p.path("M-44-164H-30L-24 10H-42zM78-162H92L102 16H82zM-146-108-134-100-126 20H-144z", p.light.shade, 0.22)
        p.path("M-96-214 108-206 111-193-98-200z", p.lit("#ffffff" if p.is_winter else "#c3bdd6", 0.4))

    p.at(520, ridge(520) + 6, 1, stones)
    near = p.hill([1530, 1570, 1620, 1600, 1520, 1490], p.grass("#7a5fb0"), 0.24)
    p.blossoms(near, ("#f08fc0", "#d9a0e8"), 70)
    for x, scale in ((90, 1), (330, 0.7), (1120, 0.8), (1350, 1.1)):
        p.reeds(x, HEIGHT + 10, scale, p.lit("#4d3f82", 0.1), p.lit("#ee8fc4", 0.3))


def forest(p):
    p.sky(1250, 900)
    p.mountain(420, 820, 1300, 560, "#7f97b8", 0.85, 0.24)
    for heights, scale, step, depth in (([1230, 1200, 1250, 1190, 1160], 0.5, 52, 0.9), ([1330, 1370, 1350, 1300, 1330], 0.75, 74, 0.7)):
        places = [x for x in spread(0, WIDTH + 40, step) if abs(x - p.sun_x) > 130]  # the moon rises in a gap
        p.pines(p.hill(heights, p.grass("#3f8f6b"), depth), places, scale, "#35805f", depth)
    glade = p.hill([1480, 1450, 1490, 1510, 1460], p.grass("#6db85e"), 0.42)
    p.path("M760 1494C640 1540 900 1580 720 1660S420 1800 520 1920H900C740 1800 1000 1740 940 1640S720 1540 800 1498z",
           p.lit("#c9d3ee" if p.is_winter else "#e3c690", 0.32))
    p.pines(glade, (250, 390, 1090, 1210), 1.35, "#2e7d5a", 0.42)
    p.house(900, 1508, 0.85, "#b5774a", "#7a4a3d", 0.42)
    p.tree(540, 1490, 0.8, p.leaves("#7cc45c"), 0.42)
    p.blossoms(lambda x: 1560, ("#fff3b0", "#ffffff"), 26)
    for x, y, scale in ((60, 1900, 3.6), (270, 1990, 2.4), (1370, 1920, 3.9), (1180, 2000, 2.3)):
        p.pine(x, y, scale, "#2a6e52", 0.16)


def coast(p):
    p.sky(1280, 470)
    p.birds(560, 880)
    p.path("M0 1282V1220Q120 1180 230 1240T380 1282z", p.lit("#6d8fa8", 0.9))
    p.water(1280, "#2f9bc4")
    p.boat(500, 1420, 0.8)
    p.path("M1440 1150Q1150 1130 860 1210L820 1290 850 1350 790 1450 800 1520 740 1600H1440z", p.gradient(p.lit("#d6b79a", 0.45), p.lit("#8f7a80", 0.3)))
    p.path("M900 1230 880 1340 930 1420 890 1600H980L1010 1430 960 1330 980 1220zM1160 1190 1130 1380 1170 1600H1250L1210 1390 1240 1180z", p.light.shade, 0.14)
    p.path("M1440 1130Q1150 1110 856 1196Q830 1230 880 1236Q1150 1190 1440 1226z", p.lit(p.grass("#6db85e"), 0.42))
    p.oval(1060, 1600, 400, 20, "#ffffff", 0.45)

    def lighthouse():
        if p.lamp() == "#ffd97a":
            p.glow(0, -330, 260, "#ffe9a8", 0.7)
        p.path("M-52 0-32-296H32L52 0z", p.lit("#ffffff"))
        p.path("M-48-60-44-120H44L48-60zM-40-180-36-240H36L40-180z", p.lit("#e0575b"))
        p.path("M14-296H32L52 0H24z", p.light.shade, 0.14)
        p.box(-24, -352, 48, 52, "#ffe9a8")
        p.path("M-46-306H46V-290H-46zM-38-350 0-390 38-350z", p.lit("#44466e"))
        p.box(-12, -42, 24, 42, p.lit("#44466e"), corner=10)

    p.at(980, 1196, 1, lighthouse)
    p.house(1130, 1176, 0.66, "#fff1dc", "#d0605a", 0.42)
    p.hill([1700, 1690, 1760, 1830, 1860, 1820], "#f5f8ff" if p.is_winter else "#e8cc96", 0.24)
    for x, y, scale in ((120, 1790, 1), (330, 1840, 0.7), (1300, 1920, 0.8)):
        p.reeds(x, y, scale, p.lit("#5f8f5c", 0.15))


def fields(p):
    p.sky(1300, 480)
    p.balloon(96, 900, 0.6)  # beside the tiles: only a wide screen shows it
    far = p.hill([1270, 1230, 1260, 1280, 1230], p.grass("#7dbb6a"), 0.8)
    for x in (120, 190, 560, 640, 1240, 1320):
        p.tree(x, far(x) + 10, 0.36, p.leaves("#55a05c"), 0.72)
    p.hill([1390, 1350, 1330, 1330, 1370], p.grass("#8cc860"), 0.45)

    def mill():
        p.path("M-84 10-48-240H48L84 10z", p.lit("#fff1dc"))
        p.path("M18-240H48L84 10H36z", p.light.shade, 0.14)
        p.path("M-60-236Q0-340 60-236z", p.lit("#ffffff" if p.is_winter else "#b5533f"))
        p.box(-18, -54, 36, 64, p.lit("#664839"), corner=16)
        p.box(-12, -140, 24, 30, p.lamp(), corner=8)
        for turn in (25, 115, 205, 295):
            place = f"translate(0 -250) rotate({turn})"
            p.add("path", p.lit("#fffaf0", 0.45), d="M50 4H230V52H50z", transform=place)
            p.add("path", p.lit("#664839"), d="M0-5H236V5H0zM48 0h5v54h-5zM108 0h5v54h-5zM168 0h5v54h-5zM227 0h5v54h-5z", transform=place)
        p.circle(0, -250, 14, p.lit("#664839"))

    p.at(880, 1340, 1, mill)
    p.house(560, 1356, 0.6, "#ffe6c4", "#b5533f", 0.45)
    p.hill([1450, 1432, 1426, 1432, 1450], p.grass("#4f9a52"), 0.36)
    rows = ("#f0647c", "#f8c94c", "#f59ac2", "#a67de0", "#ff8d52")
    for i in range(-7, 8):
        color = p.grass(rows[i % 5]) if p.is_winter or p.is_autumn else rows[i % 5]
        top = 1440 + abs(i) * 3
        p.polygon([(720 + i * 104 - 38, top), (720 + i * 104 + 38, top), (720 + i * 380 + 140, HEIGHT), (720 + i * 380 - 140, HEIGHT)],
                  p.gradient(p.lit(color, 0.45), p.lit(color, 0.08)))


def lake(p):
    p.sky(1300, 760)
    for x, top, width, depth in ((1130, 850, 560, 0.8), (330, 780, 600, 0.66)):
        p.mountain(x, top, 1302, width, "#7484b8", depth)
    p.water(1300, "#3596b5")
    for x, width, reach in ((330, 600, 250), (1130, 560, 200)):
        p.polygon([(x - width, 1300), (x + width, 1300), (x, 1300 + reach)], p.light.shade, 0.12)
    for shape, places in (("M0 1270Q260 1280 560 1346Q260 1376 0 1372z", (40, 120, 200, 290, 370, 440)),
                          ("M1440 1300Q1160 1320 960 1400Q1200 1440 1440 1430z", (1080, 1170, 1260, 1340, 1420))):
        p.path(shape, p.lit(p.grass("#5aa564"), 0.5))
        for i, x in enumerate(places):
            y = 1322 + x * 0.05 if x < 720 else 1400 - (x - 1000) * 0.07
            p.tree(x, y, 0.55, p.leaves("#62b060"), 0.48) if i % 2 else p.pine(x, y, 0.75, "#35805f", 0.5)
    p.boat(700, 1500, 0.9)
    for x, y in ((420, 1720), (520, 1770), (1010, 1690), (930, 1810)):
        p.oval(x, y, 52, 15, p.lit("#e6eeff" if p.is_winter else "#5aa564", 0.3))
        p.oval(x + 8, y - 10, 15, 11, p.lit("#ffffff" if p.is_winter else "#ffc0d8", 0.35))
    for x, scale in ((60, 1.7), (250, 1.1), (1190, 1.2), (1380, 1.8)):
        p.reeds(x, HEIGHT + 10, scale, p.lit("#3b7a55", 0.1), p.lit("#8a5a3a", 0.2))


def desert(p):
    p.sky(1290, 460)
    for x, top, width in ((1120, 1100, 200), (860, 980, 320)):
        p.polygon([(x - width, 1320), (x, top), (x + width, 1320)], p.lit("#e8b774", 0.62))
        p.polygon([(x + width * 0.25, 1320), (x, top), (x + width, 1320)], p.light.shade, 0.2)
    p.hill([1270, 1240, 1300, 1290, 1310, 1260], "#efc084", 0.7)
    dune = p.hill([1440, 1370, 1350, 1420, 1440, 1370], "#f0b56a", 0.45)
    p.path("M500 1346C660 1420 420 1470 620 1560H1100L1000 1440C800 1430 680 1350 500 1346z", p.light.shade, 0.1)

    def camel():
        p.path("M-50 0-46-52Q-60-80-34-92Q-20-124 0-96Q16-120 30-86Q50-78 54-118Q62-134 86-120V-110L70-108Q70-60 36-52L40 0H32L22-46H-26L-42 0z", p.lit("#8a5538", 0.36))

    for x in (400, 510, 620):
        p.at(x, dune(x) + 8, 0.62, camel)
    p.hill([1560, 1600, 1560, 1530, 1560, 1540], "#e8a35c", 0.34)
    p.oval(900, 1640, 250, 50, p.lit("#63b06a", 0.32))
    p.oval(890, 1640, 205, 34, p.lit("#4cc0d0", 0.4))
    p.palm(1080, 1640, 0.95, 0.32, True)
    p.palm(1130, 1650, 0.7, 0.3)
    p.hill([1700, 1720, 1800, 1850, 1820, 1760], "#d68a4e", 0.16)


def garden(p):
    p.sky(1300, 1010)
    p.birds(420, 840)
    p.path("M80 1360Q560 1130 650 850H770Q860 1130 1360 1360z", p.gradient(p.lit("#7f8cc4", 0.7), p.lit("#7f8cc4", 0.95)))
    p.path("M650 850H770Q790 910 832 976L786 956 762 1000 716 960 676 1004 646 960 592 976Q632 910 650 850z", p.lit("#ffffff", 0.5))
    bank = p.hill([1290, 1280, 1330, 1340, 1300, 1270], p.grass("#78b878"), 0.6)

    def pagoda():
        for floor in range(4):
            y, half = -floor * 78, 62 - floor * 10
            p.box(-half, y - 60, half * 2, 70, p.lit("#d9574f", 0.45))
            p.box(-11, y - 40, 22, 30, p.lamp(), corner=4)
            p.path(f"M{-half - 52} {y - 62}Q{-half} {y - 62} {-half + 14} {y - 92}H{half - 14}Q{half} {y - 62} {half + 52} {y - 62}Q{half + 20} {y - 46} 0 {y - 50}T{-half - 52} {y - 62}z",
                   p.lit("#f5f8ff" if p.is_winter else "#47466e", 0.45))
        p.line("M0-322V-380", p.lit("#f5b84b"), 7)

    p.at(450, bank(450) + 20, 1, pagoda)
    bloom = lambda: p.leaves("#ffb3cf")
    for x in (200, 310, 1010, 1130, 1280):
        p.tree(x, bank(x) + 30, 0.62, bloom(), 0.52)
    p.water(1420, "#4aa8b8")
    p.path("M0 1400Q380 1400 560 1540Q420 1680 0 1760zM1440 1400Q1100 1400 900 1540Q1040 1700 1440 1780z", p.lit(p.grass("#5fa868"), 0.32))
    p.line("M520 1548Q730 1420 940 1548", p.lit("#d9574f", 0.32), 24)
    p.line("M520 1490Q730 1362 940 1490M520 1548V1480M625 1500V1434M730 1484V1418M835 1500V1434M940 1548V1480", p.lit("#e8695c", 0.36), 10)
    p.tree(150, 1720, 2, bloom(), 0.33)
    p.tree(1300, 1740, 2.1, bloom(), 0.33)
    p.blossoms(lambda x: 1600, ("#ffc0d8", "#ffe0ec"), 26)


def peaks(p):
    p.sky(1250, 1080)
    for x, top, width, depth, snow in ((130, 860, 520, 0.85, 0.3), (1300, 900, 520, 0.85, 0.3), (700, 660, 700, 0.58, 0.36)):
        p.mountain(x, top, 1420, width, "#6f7db0", depth, snow)
    slope = p.hill([1300, 1360, 1420, 1400, 1310], p.grass("#4f9a6a"), 0.66)
    p.pines(slope, spread(20, 480, 58) + spread(1000, WIDTH, 58), 0.55, "#35805f", 0.62)
    pasture = p.hill([1560, 1500, 1480, 1520, 1580], p.grass("#7cc45c"), 0.4)
    p.house(600, pasture(600) + 20, 1.05, "#c08552", "#7a4a3d", 0.4)
    p.pines(pasture, (330, 420, 1060), 1, "#2e7d5a", 0.38)
    near = p.hill([1780, 1720, 1700, 1650, 1600], p.grass("#55a356"), 0.22)
    posts = [(x, near(x)) for x in spread(760, WIDTH + 90, 110)]
    rails = "".join("M" + "L".join(f"{x} {y - up:.0f}" for x, y in posts) for up in (20, 52))
    p.line(rails + "".join(f"M{x} {y + 14:.0f}v-86" for x, y in posts), p.lit("#8a5f42", 0.22), 11)
    p.blossoms(near, ("#ffffff", "#ffe27a", "#8fb0ff"))


def isles(p):
    p.sky(1280, 380)
    p.birds(880, 900)
    p.path("M820 1282Q960 1200 1030 1040H1090Q1170 1210 1400 1282z", p.gradient(p.lit("#6a8f8a", 0.7), p.lit("#3f9f78", 0.7)))
    p.path("M60 1282Q160 1200 260 1236T420 1282z", p.lit("#3f9f78", 0.8))
    p.water(1280, "#1fb5c4")
    p.oval(560, 1478, 300, 52, p.lit("#8ff0e0", 0.45), 0.6)
    p.path("M330 1476Q560 1380 790 1476Q560 1516 330 1476z", p.lit("#fbe3ac", 0.42))
    p.palm(520, 1450, 0.95, 0.42, True)
    p.palm(590, 1452, 0.72, 0.42)
    p.boat(1010, 1430, 0.6)
    p.hill([1760, 1790, 1750, 1690, 1650], "#ffffff", 0.4)
    p.hill([1784, 1808, 1776, 1710, 1676], "#f5d79a", 0.3)
    p.palm(1330, 1860, 2.1, 0.24, True)
    p.at(380, 1860, 1, lambda: p.path("M0-36 10-12 36-10 16 8 22 32 0 19-22 32-16 8-36-10-10-12z", p.lit("#f57f62", 0.3)))


def canyon(p):
    p.sky(1290, 700)
    p.balloon(1350, 760, 0.7)  # beside the tiles: only a wide screen shows them
    p.balloon(110, 880, 0.36)

    def mesa(depth):
        p.path("M-260 0-150-110-136-300-110-320H20L40-290 46-190H70L78-270H108L120-120 250 0z", p.gradient(p.lit("#dd7a4e", depth), p.lit("#b8573f", depth)))
        p.path("M-138-262H42V-244H-139zM-144-190H46V-164H-146z", "#ffffff", 0.12)
        p.path("M20-320 40-290 46-190H70L78-270H108L120-120 250 0H70L10-120z", p.light.shade, 0.16)
        if p.is_winter:
            p.path("M-138-292-110-324H22L42-290Q0-280-40-296T-138-292z", p.lit("#ffffff", depth))

    p.at(640, 1300, 0.42, lambda: mesa(0.9))
    p.at(900, 1300, 0.55, lambda: mesa(0.82), True)
    p.hill([1290, 1294, 1290, 1294], p.grass("#e39a62") if p.is_winter else "#e39a62", 0.66)
    p.at(330, 1420, 1.4, lambda: mesa(0.5))
    p.at(1250, 1440, 1.2, lambda: mesa(0.46), True)
    p.hill([1420, 1410, 1440, 1430, 1420], "#d9834f", 0.42)
    p.path("M740 1438C600 1490 900 1520 740 1600S480 1760 560 1920H960C760 1780 1060 1700 940 1590S700 1490 776 1438z", p.gradient(p.lit("#7fd0dc", 0.5), p.lit("#3596b5", 0.2)))
    for x, y, scale, depth in ((1060, 1600, 0.6, 0.36), (330, 1820, 1.3, 0.24), (1250, 1900, 1.1, 0.16)):
        p.at(x, y, scale, lambda: (p.oval(0, 14, 70, 14, p.light.shade, 0.2),
                                   p.line("M0 0V-230M0-70H-34Q-62-70-62-100V-150M0-110H32Q60-110 60-140V-186", p.lit("#4f9a62", depth), 40)))


def castle(p):
    p.sky(1300, 420)
    p.birds(1000, 820)
    p.hill([1230, 1270, 1250, 1210, 1260, 1220], p.grass("#6fae82"), 0.86)
    p.hill([1440, 1370, 1270, 1240, 1340, 1400], p.grass("#7cc06a"), 0.5)

    def keep():
        wall, roof = p.lit("#f2e6d8", 0.45), p.lit("#f5f8ff" if p.is_winter else "#6a6fc0", 0.42)
        for x, half, top in ((0, 46, -300), (-150, 36, -180), (150, 36, -200), (74, 24, -236)):
            p.box(x - half, top, half * 2, 24 - top, wall)
            p.box(x + half / 2, top, half / 2, 24 - top, p.light.shade, 0.12)
            p.polygon([(x - half - 14, top), (x, top - half * 2.6), (x + half + 14, top)], roof)
            p.box(x - 9, top + 30, 18, 34, p.lamp(), corner=9)
        p.path("M-116 30V-124" + "h18v16h17v-16" * 6 + "h22V30z", p.lit("#e2d2c6", 0.42))
        p.path("M-30 30V-34a30 30 0 0 1 60 0V30z", p.lit("#664839"))
        p.line("M0-418V-470", p.lit("#47466e"), 4)
        p.path("M2-470 56-456 2-440z", p.lit("#ee6f6f"))

    p.at(800, 1250, 1, keep)
    p.path("M776 1280C740 1360 940 1380 820 1500H930C1020 1380 800 1350 826 1280z", p.lit("#c9d3ee" if p.is_winter else "#ecd6a4", 0.45))
    village = p.hill([1490, 1470, 1500, 1490, 1520, 1480], p.grass("#62b05c"), 0.38)
    for x, roof in ((380, "#d0605a"), (540, "#e08a4a"), (1080, "#d0605a")):
        p.house(x, village(x) + 24, 0.75, "#fff1dc", roof, 0.38)
    for x in (230, 690, 1220):
        p.tree(x, village(x) + 20, 0.7, p.leaves("#58a858"), 0.38)
    p.blossoms(p.hill([1680, 1720, 1690, 1650, 1690], p.grass("#479452"), 0.2), ("#ff8f8f", "#ffffff", "#ffe27a"))


def savanna(p):
    p.sky(1300, 420)
    p.birds(380, 900)
    p.path("M560 1302Q860 1200 960 1040Q1050 1016 1140 1044Q1260 1200 1440 1250V1302z", p.lit("#8a86b0", 0.8))
    p.path("M960 1040Q1050 1016 1140 1044L1178 1090 1120 1078 1090 1106 1040 1076 990 1104 972 1078 924 1090z", p.lit("#ffffff", 0.6))

    def acacia(depth):
        p.line("M0 0Q6-110-10-150Q-60-200-110-250M-8-146Q50-190 100-256M-6-150Q-10-220 0-290", p.lit("#5d4437", depth), 15)
        for x, y, width, color in ((-110, -256, 110, "#5c8a44"), (110, -262, 120, "#5c8a44"), (0, -298, 160, "#74a24c")):
            p.path(f"M{x - width} {y}q{width * 0.3:.0f}-50 {width}-50t{width} 50q{-width} 22 {-2 * width} 0z", p.lit(color, depth))

    def giraffe():
        p.path("M-56 0-52-96Q-56-130-20-138L22-150 66-270 62-292 70-290 76-278 112-256 108-244 82-248 52-120 46 0H36L28-88H-30L-46 0z", p.lit("#b9772f", 0.36))
        for x, y in ((-34, -116), (-6, -110), (22, -122), (44, -168), (58, -212)):
            p.circle(x, y, 7, p.lit("#7a4a28", 0.36))

    p.hill([1296, 1290, 1300, 1292], "#d9bd6a", 0.72)
    p.at(300, 1320, 0.4, lambda: acacia(0.7))
    p.at(780, 1330, 0.3, lambda: acacia(0.72))
    p.hill([1420, 1440, 1420, 1400, 1420], "#e3b650", 0.44)
    p.at(1010, 1450, 1.3, lambda: acacia(0.38))
    p.at(500, 1470, 0.95, giraffe)
    p.at(660, 1466, 0.55, giraffe, True)
    near = p.hill([1640, 1600, 1650, 1680, 1630], "#c9923c", 0.24)
    for x in spread(30, WIDTH, 150):
        p.reeds(x, p.between(near(x) + 60, HEIGHT + 20), p.between(0.35, 0.7), p.lit(mix("#8f6a2c", "#e3b650", p.random.random() * 0.5), 0.18))
