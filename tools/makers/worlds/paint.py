"""Colours, lights, and the shapes that landscapes are made of. A picture is 1440 x 1920; phones show its middle."""

import math
import random
from dataclasses import dataclass

WIDTH, HEIGHT = 1440, 1920
TILES_END = 1130  # a crossword lies over the sky down to here, and no sun or moon may peep through it


def rgb(color):
    return [int(color[i : i + 2], 16) for i in (1, 3, 5)]


def mix(a, b, share):
    return "#" + "".join(f"{round(x + (y - x) * share):02x}" for x, y in zip(rgb(a), rgb(b)))


def multiply(a, b):
    return "#" + "".join(f"{x * y // 255:02x}" for x, y in zip(rgb(a), rgb(b)))


@dataclass(frozen=True)
class Light:
    name: str
    sky: tuple  # from the top to the horizon
    tint: str  # multiplies everything on the ground
    shade: str  # what the foreground sinks into
    haze: str  # what the distance fades into
    sun: str
    cloud: str


LIGHTS = {
    light.name: light
    for light in (
        Light("dawn", ("#6f83c9", "#a9a9dc", "#f3c9c4", "#fbe2c4"), "#eedcf0", "#3a3163", "#d9b7d2", "#fff8e8", "#ffffff"),
        Light("noon", ("#3f8fd6", "#6db6e8", "#a9dcf2", "#e2f5f0"), "#ffffff", "#1f4450", "#b5dcea", "#fffbe0", "#ffffff"),
        Light("dusk", ("#4b3f8f", "#a35a9e", "#f0866f", "#ffcb7d"), "#f5b9ae", "#38204a", "#e2918b", "#fff0c2", "#ffd0b5"),
        Light("night", ("#121840", "#1f2c63", "#37508c", "#6585b3"), "#7486c4", "#0f1434", "#415c94", "#f6f2dc", "#8fa3d6"),
        Light("autumn", ("#4f94ad", "#8fbdbd", "#e6d5a8", "#fbdca0"), "#ffeccf", "#4a2c30", "#e0c9a2", "#fff6d8", "#fff4dc"),
        Light("winter", ("#5c86c2", "#92b2de", "#c9d6f0", "#f5e3ea"), "#eef1ff", "#46598f", "#c5d0ec", "#fffaf0", "#ffffff"),
    )
}


def curve(points):
    """A smooth line through the points, without its first move."""
    padded = [points[0], *points, points[-1]]
    steps = []
    for before, start, end, after in zip(padded, padded[1:], padded[2:], padded[3:]):
        out = [start[i] + (end[i] - before[i]) / 6 for i in (0, 1)]
        into = [end[i] - (after[i] - start[i]) / 6 for i in (0, 1)]
        steps.append("C" + " ".join(f"{number:.0f}" for number in (*out, *into, *end)))
    return "".join(steps)


class Picture:
    """Is painted from the back to the front. `depth` is 1 at the horizon and 0 at the viewer's feet."""

    def __init__(self, light, seed):
        self.light = light
        self.random = random.Random(seed)
        self.is_night, self.is_winter, self.is_autumn = (light.name == name for name in ("night", "winter", "autumn"))
        self.gradients = []
        self.shapes = []
        self.sun_x = 720

    def svg(self, view, size, clip=None):
        shapes, definitions = "\n".join(self.shapes), "".join(self.gradients)
        if clip:
            definitions += f'<clipPath id="view">{clip}</clipPath>'
            shapes = f'<g clip-path="url(#view)">\n{shapes}\n</g>'
        head = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{view}" width="{size[0]}" height="{size[1]}">'
        return f"{head}\n<defs>{definitions}</defs>\n{shapes}\n</svg>\n"

    def between(self, least, most):
        return self.random.uniform(least, most)

    # Colours.

    def lit(self, color, depth=0.4):
        color = multiply(color, self.light.tint)
        if depth > 0.35:
            return mix(color, self.light.haze, (depth - 0.35) * 1.15)
        return mix(color, self.light.shade, (0.35 - depth) * 1.7)

    def grass(self, color):
        return mix(color, "#f2f5ff", 0.92) if self.is_winter else mix(color, "#d9a441", 0.62) if self.is_autumn else color

    def leaves(self, color):
        if self.is_autumn:
            return self.random.choice(("#e07b39", "#d2553c", "#eeb040"))
        return mix(color, "#eef3ff", 0.8) if self.is_winter else color

    def lamp(self):
        return self.lit("#4a4468") if self.light.name in ("noon", "autumn") else "#ffd97a"

    def gradient(self, *colors):
        stops = "".join(f'<stop offset="{i / (len(colors) - 1):.2f}" stop-color="{c}"/>' for i, c in enumerate(colors))
        self.gradients.append(f'<linearGradient id="g{len(self.gradients)}" x2="0" y2="1">{stops}</linearGradient>')
        return f"url(#g{len(self.gradients) - 1})"

    # Shapes.

    def add(self, tag, fill, opacity=1, **attributes):
        attributes["fill"] = fill
        if opacity < 1:
            attributes["fill_opacity"] = f"{opacity:.2f}"
        written = {name: value if isinstance(value, str) else f"{round(value, 1):g}" for name, value in attributes.items()}
        self.shapes.append(f"<{tag}" + "".join(f' {name.replace("_", "-")}="{value}"' for name, value in written.items()) + "/>")

    def path(self, d, fill, opacity=1):
        self.add("path", fill, opacity, d=d)

    def line(self, d, color, width):
        self.add("path", "none", d=d, stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")

    def circle(self, x, y, radius, fill, opacity=1):
        self.add("circle", fill, opacity, cx=round(x), cy=round(y), r=radius)

    def oval(self, x, y, width, height, fill, opacity=1):
        self.add("ellipse", fill, opacity, cx=round(x), cy=round(y), rx=width, ry=height)

    def box(self, x, y, width, height, fill, opacity=1, corner=0):
        self.add("rect", fill, opacity, x=round(x), y=round(y), width=width, height=height, rx=corner)

    def polygon(self, points, fill, opacity=1):
        self.path("M" + "L".join(f"{x:.0f} {y:.0f}" for x, y in points) + "z", fill, opacity)

    def glow(self, x, y, radius, color, opacity):
        stops = ((0, opacity), (0.25, opacity * 0.55), (1, 0))
        stops = "".join(f'<stop offset="{at}" stop-color="{color}" stop-opacity="{o:.2f}"/>' for at, o in stops)
        self.gradients.append(f'<radialGradient id="g{len(self.gradients)}">{stops}</radialGradient>')
        self.circle(x, y, radius, f"url(#g{len(self.gradients) - 1})")

    def at(self, x, y, scale, paint, mirrored=False):
        """What `paint` draws around its origin stands at x, y."""
        self.shapes.append(f'<g transform="translate({x:.0f} {y:.0f}) scale({-scale if mirrored else scale:.2f} {scale:.2f})">')
        paint()
        self.shapes.append("</g>")

    # The sky.

    def sky(self, horizon, sun_x):
        light, self.sun_x = self.light, sun_x
        self.box(0, 0, WIDTH, HEIGHT, light.sky[-1])
        self.box(0, 0, WIDTH, horizon, self.gradient(light.sky[0], mix(*light.sky[:2], 0.5), *light.sky[1:]))
        radius = 76 if self.is_night else 104 if light.name == "dusk" else 84
        y = TILES_END + radius
        if self.is_night:
            for _ in range(70):
                size = self.random.choice((2, 2, 3, 3, 4.5))
                self.circle(self.between(0, WIDTH), self.between(0, horizon - 200), size, "#ffffff", self.between(0.3, 0.9))
            self.glow(sun_x, y, 340, "#b9c8f5", 0.5)
            self.circle(sun_x, y, radius, light.sun)
            for dx, dy, size in ((-24, -18, 15), (22, 20, 20), (20, -34, 8), (-30, 30, 8)):
                self.circle(sun_x + dx, y + dy, size, "#d9d8cf", 0.6)
        elif light.name == "noon":  # the sun stands above the picture
            self.glow(sun_x, -120, 700, light.sun, 0.4)
        else:
            self.glow(sun_x, y, 420, light.sun, 0.7)
            self.circle(sun_x, y, radius, light.sun)
        for x, y, scale in ((250, 400, 1.1), (1130, 250, 0.85), (560, 730, 0.65), (1240, 820, 0.55)):
            opacity = 0.16 if self.is_night else 0.55 if light.name == "noon" else 0.32
            shape = "M-120 0c20-58 98-72 140-30 34-40 110-22 118 34 52-6 82 58 40 86H-130c-58-14-52-86 10-90z"
            self.at(x + self.between(-90, 90), y + self.between(-50, 50), scale,
                    lambda: self.path(shape, light.cloud, opacity), self.random.random() < 0.5)

    def birds(self, x, y):
        for dx, dy, scale in () if self.is_night else ((0, 0, 1), (70, -36, 0.75), (118, 16, 0.6)):
            self.at(x + dx, y + dy, scale, lambda: self.line("M-24-8q15-8 24 8q9-16 24-8", self.lit("#4a4468", 0.6), 5))

    # The land.

    def hill(self, heights, color, depth, lower=None):
        """Through heights that are spread evenly over the width. Gives the ground's height for any x."""
        points = [(WIDTH * i / (len(heights) - 1), y) for i, y in enumerate(heights)]
        fill = self.gradient(self.lit(color, depth), self.lit(lower or color, depth - 0.22))
        self.path(f"M0 {heights[0]}{curve(points)}V{HEIGHT}H0z", fill)

        def ground(x):
            at = min(max(x / WIDTH * (len(heights) - 1), 0), len(heights) - 1.001)
            i, t = int(at), at % 1
            a, b, c, d = (heights[min(max(i + k, 0), len(heights) - 1)] for k in (-1, 0, 1, 2))
            return b + t * ((c - a) + t * ((2 * a - 5 * b + 4 * c - d) + t * (3 * (b - c) + d - a))) / 2

        return ground

    def mountain(self, x, top, base, spread, color, depth, snow=0.3):
        height = base - top
        at = lambda dx, dy: (x + dx * spread, top + dy * height)
        ridge = [at(0, 0), at(0.07, 0.2), at(-0.02, 0.38), at(0.14, 0.62), at(0.06, 1)]
        self.polygon([at(-1, 1), at(-0.52, 0.46), at(-0.38, 0.38), at(0, 0), at(0.44, 0.44), at(0.56, 0.5), at(1, 1)],
                     self.gradient(self.lit(color, depth), self.lit(color, min(1.1, depth + 0.2))))
        if snow := 0.38 if self.is_winter else snow:
            edge = [(-1, 1), (-0.6, 0.88), (-0.42, 1.22), (-0.12, 0.9), (0.2, 1.26), (0.48, 0.9), (0.7, 1.1), (1, 1)]
            self.polygon([at(0, 0), *[at(dx * snow, dy * snow) for dx, dy in edge]], self.lit("#ffffff", min(depth, 0.55)))
        self.polygon([*ridge, at(1, 1), at(0.56, 0.5), at(0.44, 0.44)], self.light.shade, 0.16)

    def water(self, top, color):
        self.box(0, top, WIDTH, HEIGHT - top, self.gradient(mix(self.light.sky[2], self.lit(color, 0.6), 0.55),
                                                           self.lit(color, 0.38), self.lit(color, 0.15)))
        for i in range(9):
            width = (210 - 16 * i) * self.between(0.6, 1.2)
            self.box(self.sun_x - width / 2 + self.between(-30, 30), top + 14 + i * 30, width, 8, self.light.sun, 0.6 - i * 0.05, 4)
        for _ in range(22):
            y = self.between(top + 30, HEIGHT)
            self.box(self.between(-40, WIDTH), y, 40 + (y - top) * 0.2, 6, "#ffffff", 0.13, 3)

    def blossoms(self, ground, colors, count=46):
        if self.is_winter:
            colors = ("#ffffff",)
        for _ in range(count):
            x, nearness = self.between(0, WIDTH), self.random.random()
            y = ground(x) + 30 + nearness * (HEIGHT - ground(x) - 40)
            self.circle(x, y, 5 + 6 * nearness, self.lit(self.random.choice(colors), 0.35), 0.75)

    def reeds(self, x, y, scale, color, heads=None):
        def paint():
            for lean, height in ((-70, 150), (-30, 230), (8, 270), (46, 200), (84, 130)):
                self.path(f"M{lean / 5 - 7} 0Q{lean / 4} {-height * 0.6} {lean} {-height}Q{lean / 4 + 12} {-height * 0.55} {lean / 5 + 7} 0z", color)
                if heads and height > 190:
                    self.oval(lean - lean / 12, -height + 18, 10, 32, heads)

        self.at(x, y, scale, paint, self.random.random() < 0.5)

    # What stands on it.

    def pine(self, x, y, scale, color, depth):
        def paint():
            if depth < 0.7:
                self.box(-7, -30, 14, 44, self.lit("#5d4437", depth))
            self.path("M0-230 40-150H22L58-84H36L78-16H-78L-36-84H-58L-22-150H-40z", self.lit(color, depth))
            if depth < 0.7:
                self.path("M0-230 40-150H22L58-84H36L78-16H0z", self.light.shade, 0.16)
            if self.is_winter and depth < 0.7:
                self.path("M0-230 25-180 8-186 0-172-9-186-25-180zM-22-150H22L38-120 14-128 0-112-14-128-38-120zM-36-84H36L54-54 20-62 0-46-20-62-54-54z", self.lit("#ffffff", depth))

        self.at(x, y, scale, paint)

    def pines(self, ground, places, scale, color, depth):
        for x in places:
            x += self.between(-18, 18)
            self.pine(x, ground(x) + 16, scale * self.between(0.8, 1.2), color, depth)

    def tree(self, x, y, scale, color, depth):
        def paint():
            self.path("M-13 8-8-90-36-130H-22L0-104 20-136H32L9-88 14 8z", self.lit("#664839", depth))
            for dx, dy, size in ((-56, -142, 50), (56, -146, 52), (0, -150, 50), (0, -196, 62)):
                self.circle(dx, dy, size, self.lit(mix(color, "#3a3163", 0.14), depth))
            for dx, dy, size in ((-48, -158, 38), (-6, -208, 48), (38, -172, 36)):
                self.circle(dx, dy, size, self.lit(color, depth))

        self.at(x, y, scale, paint, self.random.random() < 0.5)

    def palm(self, x, y, scale, depth, mirrored=False):
        def paint():
            self.path("M-16 0Q0-190 66-330L80-324Q26-190 16 0z", self.lit("#96683f", depth))
            for turn, color in ((-200, "#2c8a5e"), (20, "#2c8a5e"), (-165, "#3aa56b"), (-15, "#3aa56b"), (-125, "#49b874"), (-60, "#49b874")):
                flip = -1 if turn < -90 else 1
                self.add("path", self.lit(color, depth), d="M0 0Q80-62 184 14Q90-12 0 0z",
                         transform=f"translate(72 -328) rotate({turn}) scale(1 {flip})")
            self.circle(62, -314, 13, self.lit("#6b4630", depth))
            self.circle(84, -312, 13, self.lit("#6b4630", depth))

        self.at(x, y, scale, paint, mirrored)

    def house(self, x, y, scale, wall, roof, depth):
        def paint():
            self.box(26, -142, 18, 50, self.lit("#7a6470", depth))
            self.box(-66, -72, 132, 84, self.lit(wall, depth))
            self.path("M-82-66-50-126H50L82-66z", self.lit("#ffffff" if self.is_winter else roof, depth))
            self.box(-14, -42, 28, 54, self.lit("#5d4437", depth), corner=8)
            for dx in (-50, 28):
                self.box(dx, -48, 22, 24, self.lamp(), corner=4)

        if self.is_night:
            self.glow(x, y - 36 * scale, 170 * scale, "#ffd97a", 0.35)
        self.at(x, y, scale, paint)

    def boat(self, x, y, scale):
        def paint():
            self.oval(0, 24, 84, 7, self.light.shade, 0.2)
            self.path("M-72 0H72L50 24H-52z", self.lit("#b5533f"))
            self.path("M4-8V-150Q62-80 66-8z", self.lit("#ffffff"))
            self.path("M-6-8V-124Q-34-56-60-8z", self.lit("#ffe6c4"))

        self.at(x, y, scale, paint)

    def balloon(self, x, y, scale):
        def paint():
            self.line("M-18 78-12 108M18 78 12 108", self.lit("#664839"), 3)
            self.path("M-20 80C-110-10-70-84 0-84S110-10 20 80z", self.lit("#ee6f6f", 0.45))
            self.path("M-9 80C-50-10-34-84 0-84S50-10 9 80z", self.lit("#fff1cf", 0.45))
            self.box(-15, 104, 30, 22, self.lit("#96683f"), corner=5)

        self.at(x, y, scale, paint)


def spread(start, end, step):
    return [start + step * i for i in range(math.ceil((end - start) / step))]
