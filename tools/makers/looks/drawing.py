"""What the looks are drawn with. A tile is 128 x 128: its letter covers the middle half, which stays calm."""

import math
import random

FACE = (4, 4, 120, 113)  # of a tile; its edge shows below


class Drawing:
    def __init__(self, size, seed="look"):
        self.width, self.height = size if isinstance(size, tuple) else (size, size)
        self.random = random.Random(seed)
        self.definitions = []
        self.shapes = []
        self.names = 0

    def svg(self):
        head = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {self.width} {self.height}" width="{self.width}" height="{self.height}">'
        definitions = f"<defs>{''.join(self.definitions)}</defs>\n" if self.definitions else ""
        return f"{head}\n{definitions}" + "\n".join(self.shapes) + "\n</svg>\n"

    def name(self):
        self.names += 1
        return f"d{self.names}"

    def define(self, tag, content, **attributes):
        name = self.name()
        self.definitions.append(f'<{tag} id="{name}"{written(attributes)}>{content}</{tag}>')
        return f"url(#{name})"

    def fade(self, *colors, x=0, y=1):
        """From the top down, unless x and y lead elsewhere. A colour may be (at, colour) or (at, colour, opacity)."""
        return self.define("linearGradient", stops(colors), x2=x, y2=y)

    def glow(self, *colors, x=0.5, y=0.5, r=0.5):
        return self.define("radialGradient", stops(colors), cx=x, cy=y, r=r)

    def clip(self, shape):
        return self.define("clipPath", shape)

    def add(self, *shapes):
        self.shapes.extend(shapes)

    def inside(self, clip, *shapes):
        self.add(f'<g clip-path="{clip}">', *shapes, "</g>")

    def slab(self, face, edge, outline="#2a2350", radius=24):
        """A tile's body; gives the clip of its face."""
        x, y, width, height = FACE
        self.add(rect(0.5, 0.5, 127, 127.5, outline, rx=radius + 3.5, fill_opacity=0.7),
                 rect(x, y, width, 119, edge, rx=radius), rect(x, y, width, height, face, rx=radius))
        return self.clip(rect(x, y, width, height, "#fff", rx=radius))

    def gloss(self, opacity=0.5, radius=24):
        """The light on a face's upper edge."""
        x, y, width, _ = FACE
        self.add(path(f"M{x + 6} {y + radius + 4}Q{x + 6} {y + 6} {x + radius + 4} {y + 6}H{x + width - radius - 4}"
                      f"Q{x + width - 6} {y + 6} {x + width - 6} {y + radius + 4}",
                      "none", stroke="#fff", stroke_width=3.5, stroke_linecap="round", stroke_opacity=opacity))


def written(attributes):
    return "".join(f' {name.replace("_", "-")}="{number(value)}"' for name, value in attributes.items())


def number(value):
    return value if isinstance(value, str) else f"{round(value, 1 if abs(value) >= 10 else 2):g}"


def stops(colors):
    parts = []
    for i, color in enumerate(colors):
        at, color, *opacity = color if isinstance(color, tuple) else (i / max(len(colors) - 1, 1), color)
        see = f' stop-opacity="{number(opacity[0])}"' if opacity else ""
        parts.append(f'<stop offset="{number(at)}" stop-color="{color}"{see}/>')
    return "".join(parts)


def shape(tag, fill, **attributes):
    return f'<{tag}{written(attributes)} fill="{fill}"/>'


def rect(x, y, width, height, fill, **more):
    return shape("rect", fill, x=x, y=y, width=width, height=height, **more)


def circle(x, y, r, fill, **more):
    return shape("circle", fill, cx=x, cy=y, r=r, **more)


def oval(x, y, rx, ry, fill, **more):
    return shape("ellipse", fill, cx=x, cy=y, rx=rx, ry=ry, **more)


def path(d, fill, **more):
    return shape("path", fill, d=d, **more)


def line(d, color, width, **more):
    more.setdefault("stroke_linecap", "round")
    return path(d, "none", stroke=color, stroke_width=width, stroke_linejoin="round", **more)


def group(*shapes, move=(0, 0), turn=0, scale=1, **more):
    places = f"translate({number(move[0])} {number(move[1])})" if move != (0, 0) else ""
    places += f" rotate({number(turn)})" if turn else ""
    places += f" scale({scale if isinstance(scale, str) else number(scale)})" if scale != 1 else ""
    if places:
        more["transform"] = places.strip()
    return f"<g{written(more)}>{''.join(shapes)}</g>"


def around(count, radius, x=0, y=0, start=0):
    """Points on a circle, with the degrees from its centre."""
    for i in range(count):
        turn = start + 360 * i / count
        yield x + radius * math.cos(math.radians(turn)), y + radius * math.sin(math.radians(turn)), turn


def star(x, y, outer, inner, points, fill, turn=-90, **more):
    corners = [(r, turn + 180 * i / points) for i in range(points * 2) for r in [inner if i % 2 else outer]]
    d = "M" + "L".join(f"{number(x + r * math.cos(math.radians(a)))} {number(y + r * math.sin(math.radians(a)))}" for r, a in corners)
    return path(d + "z", fill, **more)


def flower(x, y, size, petals, color, middle, turn=0):
    leaves = "".join(oval(0, -size * 0.62, size * 0.34, size * 0.46, color, transform=f"rotate({number(360 * i / petals + turn)})")
                     for i in range(petals))
    return group(leaves, circle(0, 0, size * 0.3, middle), move=(x, y))


def leaf(x, y, length, color, vein, turn=0):
    w = length * 0.3
    return group(path(f"M0 0Q{number(w)} {number(-length / 2)} 0 {number(-length)}Q{number(-w)} {number(-length / 2)} 0 0z", color),
                 line(f"M0 {number(length * 0.2)}V{number(-length * 0.8)}", vein, max(length * 0.05, 1)), move=(x, y), turn=turn)
