"""Portraits, 256 x 256, that can be had in the shop. All look at the player from the same height as the free ones."""

from drawing import Drawing, around, circle, group, line, oval, path, rect, star

INK = "#3b3558"


def portrait(name, ground, ring):
    d = Drawing(256, name)
    d.add(rect(0, 0, 256, 256, ground), circle(128, 132, 104, ring))
    return d


def both(*shapes):
    """The shapes of the left half, and their mirror images."""
    return group(*shapes) + f'<g transform="matrix(-1 0 0 1 256 0)">{"".join(shapes)}</g>'


def eyes(left, y, r=11, ink=INK):
    return "".join(circle(x, y, r, ink) + circle(x + r * 0.33, y - r * 0.36, r * 0.34, "#fff") for x in (left, 256 - left))


def cheeks(x, y, color="#f08aa6"):
    return both(oval(x, y, 12, 8, color, opacity=0.55))


def smile(y, half=10, color=INK, width=5):
    return line(f"M{128 - half * 2} {y}q{half} {half * 0.9} {half * 2} 0q{half} {half * 0.9} {half * 2} 0", color, width)


def dragon():
    d = portrait("dragon", "#f6c667", "#fbd98f")
    d.add(both(path("M40 250Q4 214 12 150Q30 166 42 162Q44 178 62 176Q62 196 84 206z", "#e8665a"), line("M18 158L66 216M46 166L72 212", "#b94542", 4)),
          oval(128, 270, 78, 84, "#4fae7b"), oval(128, 262, 46, 66, "#d9f0a8"), line("M92 226H164M88 244H168", "#a9cf72", 5),
          both(path("M78 92Q58 64 68 34Q86 40 104 76z", "#fff1cf"), line("M68 60L86 52M74 74L94 64", "#e6c98f", 4)),
          path("M128 58Q114 44 122 24Q140 32 140 58z", "#e8665a"), path("M104 68Q92 56 98 42Q114 46 118 66zM152 68Q164 56 158 42Q142 46 138 66z", "#e8665a"),
          both(path("M52 132Q22 122 20 96Q46 92 70 112z", "#3d9468")),
          path("M128 62C176 62 202 96 206 136C206 178 172 206 128 206S50 178 50 136C54 96 80 62 128 62z", "#5fc48c"),
          oval(128, 170, 60, 36, "#8fdcab"), both(oval(106, 158, 6, 5, "#2f7a58")), eyes(90, 126, 15), both(line("M72 106Q86 94 104 102", "#3d9468", 6)),
          line("M96 178Q128 200 160 178", "#2f7a58", 5), both(path("M104 183L110 196L118 188z", "#fff")), cheeks(66, 158))
    return d


def unicorn():
    d = portrait("unicorn", "#b9a4e8", "#d3c3f4")
    hair = ("#ff9fc4", "#ffd27a", "#8fdcf0", "#c9a0f5")
    d.add(oval(128, 274, 72, 84, "#f4eefb"), *[path(f"M150 62C{206 + i * 9} {58 + i * 2} {226 + i * 8} {130 + i * 6} {196 + i * 12} {196 + i * 14}C{188 + i * 12} {222 + i * 6} {204 + i * 12} {236 + i * 4} {218 + i * 12} 246C{186 + i * 8} 262 {158 + i * 8} {236 + i * 4} {166 + i * 6} 200z", hair[i]) for i in (3, 2, 1, 0)],
          both(path("M76 98Q62 66 72 44Q98 54 106 82z", "#fffdff"), path("M82 88Q74 68 78 58Q92 66 96 80z", "#f7b9d0")),
          path("M128 58C170 58 190 84 190 118C190 140 184 152 180 170C176 198 154 212 128 212S80 198 76 170C72 152 66 140 66 118C66 84 86 58 128 58z", "#fffdff"),
          path("M128 8L142 66Q128 74 114 66z", d.fade("#ffe27a", "#f3a93c")), line("M121 42L134 36M118 56L138 48M124 28L131 25", "#d98a2b", 3.4),
          *[path(s, c) for s, c in (("M96 74Q108 52 132 62Q120 92 88 100Q84 84 96 74z", hair[0]), ("M128 62Q152 52 164 78Q146 92 118 84z", hair[1]), ("M112 70Q128 64 140 74Q128 92 104 94z", hair[2]))],
          oval(128, 182, 42, 26, "#fbd7e4"), both(oval(114, 180, 4.6, 6, "#c9809f")), smile(196, 7, "#c9809f", 4), eyes(96, 134, 13), both(line("M80 122l-10-6M84 114l-8-9", INK, 4)), cheeks(84, 160),
          star(210, 50, 13, 4, 4, "#fff"), star(40, 76, 9, 3, 4, "#fff"))
    return d


def astronaut():
    d = portrait("astronaut", "#28306b", "#36418a")
    d.add(*[circle(x, y, r, "#fff", opacity=0.85) for x, y, r in ((26, 34, 3), (60, 16, 2), (226, 60, 3), (204, 20, 2), (20, 150, 2), (238, 170, 2.4), (232, 118, 1.8))],
          circle(214, 40, 17, "#f3a95e"), oval(214, 40, 29, 6, "none", stroke="#ffd9a0", stroke_width=4, transform="rotate(-18 214 40)"),
          path("M40 256Q44 196 92 190H164Q212 196 216 256z", "#f2f4fb"), path("M92 190H164L156 214H100z", "#c9cfe6"), rect(104, 222, 48, 28, "#5a74d8", rx=7), circle(116, 236, 5, "#ff7d7a"), circle(132, 236, 5, "#ffd45e"),
          circle(128, 122, 90, "#f2f4fb"), circle(128, 122, 77, "#141a44"), circle(128, 122, 77, d.glow((0, "#5a6fd0", 0.5), (1, "#5a6fd0", 0))),
          both(path("M74 108Q64 72 76 58Q102 66 114 88z", "#8d8799"), path("M80 100Q74 76 80 70Q96 76 102 88z", "#f2a9b4")),
          path("M128 76C166 76 186 100 186 134C186 168 160 186 128 186S70 168 70 134C70 100 90 76 128 76z", "#a9a3b5"),
          line("M128 78V96M112 80L115 94M144 80L141 94", "#7d778b", 6), path("M128 136C150 136 168 148 164 162C160 180 96 180 92 162C88 148 106 136 128 136z", "#fff"),
          eyes(102, 132, 13), path("M120 146H136L128 154z", "#f08aa6", stroke="#f08aa6", stroke_width=4, stroke_linejoin="round"), smile(158, 7, INK, 4), both(line("M84 152L62 148M84 160L64 163", "#fff", 3)),
          path("M62 90A76 76 0 0 1 108 52", "none", stroke="#fff", stroke_width=10, stroke_linecap="round", opacity=0.5), circle(58, 108, 5, "#fff", opacity=0.5))
    return d


def parrot():
    d = portrait("parrot", "#58b8c9", "#85d2dd")
    d.add(oval(128, 276, 76, 92, "#d9363f"), path("M52 250Q60 204 96 196L84 256zM204 250Q196 204 160 196L172 256z", "#2f7fd0"), path("M64 256Q70 222 92 212L86 256zM192 256Q186 222 164 212L170 256z", "#ffd23f"),
          path("M128 70C172 70 196 100 196 142C196 182 166 208 128 208S60 182 60 142C60 100 84 70 128 70z", "#ee4a4a"),
          both(oval(98, 142, 31, 33, "#fff7ec"), line("M76 156h16M78 164h16", "#e9c9c0", 3)), eyes(100, 138, 13),
          path("M128 128C152 128 156 156 148 178C142 194 132 200 126 206C120 196 108 188 106 170C104 148 108 128 128 128z", "#ffc94a"), path("M126 206C120 196 108 188 106 170Q122 176 148 178C142 194 132 200 126 206z", "#f09a2a"),
          both(circle(119, 146, 3, "#c47a1a")),
          path("M44 88Q60 60 128 58T212 88Q214 98 206 100Q128 84 50 100Q42 98 44 88z", "#2b2740"), path("M62 78Q66 22 128 20T194 78Q128 58 62 78z", "#3b3558"), path("M58 82Q128 62 198 82L197 90Q128 70 59 90z", "#ffc94a"),
          line("M106 36L150 58M150 36L106 58", "#fff7ec", 5.5), circle(128, 43, 15, "#33304c"), circle(128, 42, 12, "#fff7ec"), rect(120.5, 49, 15, 10, "#fff7ec", rx=3.4), both(circle(123.4, 42, 3.4, "#3b3558")))
    return d


def panda():
    d = portrait("panda", "#9ed48a", "#bfe6ac")
    d.add(line("M214 256V30M228 120Q246 110 250 92M214 80Q196 72 190 54", "#5d9a4c", 10), line("M208 90h12M208 150h12", "#3f7a38", 4), path("M250 92Q236 70 246 56Q258 72 250 92zM190 54Q174 48 172 30Q190 34 190 54z", "#5d9a4c"),
          oval(128, 280, 86, 90, "#3b3546"), oval(128, 276, 52, 66, "#fff"), both(circle(66, 74, 29, "#3b3546"), circle(66, 76, 14, "#5b5468")),
          path("M128 58C182 58 212 94 212 138C212 182 174 208 128 208S44 182 44 138C44 94 74 58 128 58z", "#fffdf8"), both(oval(90, 138, 25, 31, "#3b3546", transform="rotate(28 90 138)")),
          *[circle(x, 134, 11, "#fff") + circle(x, 135, 8, "#241f30") + circle(x + 3, 131, 3, "#fff") for x in (93, 163)], oval(128, 162, 12, 8, "#3b3546"), smile(174, 8, "#3b3546", 5), cheeks(66, 168))
    return d


def penguin():
    d = portrait("penguin", "#a9d8f5", "#cdeafb")
    d.add(*[circle(x, y, r, "#fff", opacity=0.9) for x, y, r in ((24, 40, 6), (58, 18, 4), (226, 30, 6), (236, 96, 4), (16, 120, 4), (200, 14, 3))],
          oval(128, 276, 88, 96, "#33406e"), oval(128, 274, 58, 74, "#fff"), path("M128 54C182 54 208 92 208 138C208 182 172 206 128 206S48 182 48 138C48 92 74 54 128 54z", "#3d4c80"),
          path("M128 116C138 88 186 88 186 136C186 172 162 194 128 194S70 172 70 136C70 88 118 88 128 116z", "#fff"), eyes(98, 136, 12), path("M110 154Q128 144 146 154Q138 174 128 176Q118 174 110 154z", "#ffab3d"), line("M112 156Q128 164 144 156", "#d97f1e", 3.4), cheeks(82, 160),
          path("M56 190Q128 226 200 190L206 212Q128 248 50 212z", "#e8556d"), path("M164 212L196 204L206 252H172z", "#e8556d"), line("M72 200L68 218M104 210L102 230M140 212L142 230M174 226L200 222M176 240L204 236", "#fff", 6, stroke_opacity=0.85),
          path("M60 92Q66 34 128 34T196 92Q128 70 60 92z", "#e8556d"), path("M54 98Q128 68 202 98L204 82Q128 54 52 82z", "#fff"), circle(128, 30, 16, "#fff"))
    return d


def wizard():
    d = portrait("wizard", "#4a3f8f", "#5f52ab")
    d.add(*[star(x, y, r, r * 0.4, 5, "#ffe27a", opacity=0.9) for x, y, r in ((30, 60, 8), (222, 44, 10), (236, 130, 6), (18, 140, 6), (206, 12, 5))],
          path("M30 256Q44 200 96 196H160Q212 200 226 256z", "#6a4fc0"), path("M104 196H152L140 256H116z", "#8a6fe0"),
          both(circle(84, 104, 29, "#8ccf6a"), circle(84, 102, 18, "#fffbe0"), oval(86, 103, 8, 12, INK), circle(89, 98, 3.6, "#fff")),
          oval(128, 100, 62, 30, "#8ccf6a"),
          path("M128 96C184 96 214 122 214 158C214 192 176 210 128 210S42 192 42 158C42 122 72 96 128 96z", "#8ccf6a"), both(circle(84, 106, 18, "#fffbe0"), oval(86, 107, 8, 12, INK), circle(89, 102, 3.6, "#fff")),
          path("M62 158Q128 190 194 158Q188 200 128 200T62 158z", "#c9ecaa"), line("M62 158Q128 190 194 158", "#4d8f42", 6), both(circle(118, 138, 3, "#4d8f42")), cheeks(62, 150),
          path("M34 88Q128 50 222 88Q226 102 210 100Q128 76 46 100Q30 102 34 88z", "#3a2f78"), path("M70 80Q96 52 112 26Q132 4 176 16Q190 22 186 34Q166 26 154 36Q166 62 186 80Q128 58 70 80z", "#7a5cd6"), path("M112 26Q132 4 176 16Q190 22 186 34Q166 26 154 36Q130 20 112 26z", "#6347b8"),
          path("M69 82Q128 58 187 82L180 68Q128 47 78 68z", "#ffd45e"), star(128, 42, 9, 3.8, 5, "#ffe27a"), star(152, 52, 4.6, 2, 5, "#ffe27a"))
    return d


def lion():
    d = portrait("lion", "#e86f5a", "#f29378")
    mane = "".join(path("M0-70Q26-104 0-122Q-26-104 0-70z", c, transform=f"rotate({t:.0f})") for c, s in (("#b3561f", 0), ("#d4752c", 11.25)) for _, _, t in around(16, 1, start=s))
    d.add(oval(128, 280, 74, 84, "#f0b04e"), group(mane, circle(0, 0, 88, "#c9672a"), move=(128, 138)), both(circle(70, 88, 22, "#f0b04e"), circle(72, 90, 11, "#c9672a")),
          path("M128 74C168 74 190 102 190 138C190 178 162 200 128 200S66 178 66 138C66 102 88 74 128 74z", "#ffca68"), oval(128, 174, 38, 26, "#fff3d8"), eyes(100, 130, 12), both(line("M84 112Q96 104 108 110", "#c9672a", 6)),
          path("M112 152H144L128 166z", "#7a3b24", stroke="#7a3b24", stroke_width=8, stroke_linejoin="round"), line("M128 166V174", "#7a3b24", 5), smile(176, 9, "#7a3b24", 5), both(circle(104, 176, 2, "#c9a06a"), circle(98, 168, 2, "#c9a06a")),
          path("M82 66L74 20L104 42L128 10L152 42L182 20L174 66Q128 50 82 66z", d.fade("#ffe88a", "#f2b02f"), stroke="#b9761a", stroke_width=4, stroke_linejoin="round"), circle(128, 44, 8, "#d4365a"), circle(98, 50, 5, "#2f7fd0"), circle(158, 50, 5, "#2f7fd0"),
          *[circle(x, y, 6, "#ffe88a", stroke="#b9761a", stroke_width=3) for x, y in ((74, 18), (128, 8), (182, 18))])
    return d


AVATARS = {avatar.__name__: avatar for avatar in (dragon, unicorn, astronaut, parrot, panda, penguin, wizard, lion)}
