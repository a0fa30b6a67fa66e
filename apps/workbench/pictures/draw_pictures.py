#!/usr/bin/python3
"""Draws the workbench's pictures and writes them as XPM data beside this script. Needs python3-cairo.

A motif is drawn once; its four states (normal, pressed, disabled, mouse over) differ in the ground on which
its edges are smoothed, and the disabled one is paled. XPM knows no half transparency, so a pixel that the
motif does not touch is pure red, which the program takes as the mask.
"""
import math
import os
from collections import Counter

import cairo

INK, BLUE, SKY, WHITE = 0x263240, 0x1A66C2, 0x9CC4F0, 0xFFFFFF
ORANGE, GREY, BONE, FILM = 0xF08A1D, 0x7D8894, 0xC9D0D8, 0x1C232B
MASK = 0xFF0000
PANEL = 0xF6F5F4
# Face and border of a button, by state.
FACES = [(0xFCFCFC, 0xB4B9C0), (0xB5D4F7, 0x1A66C2), (0xF1F1F1, 0xD6D8DB), (0xE6F0FC, 0x6FA3E0)]
PRESSED, DISABLED = 1, 2


def channels(colour):
    return colour >> 16, colour >> 8 & 255, colour & 255


def mix(colour, ground, share):
    r, g, b = (round(c * share + u * (1 - share)) for c, u in zip(channels(colour), channels(ground)))
    return r << 16 | g << 8 | b


def use(c, colour, alpha=1):
    c.set_source_rgba(*(v / 255 for v in channels(colour)), alpha)


def trace(c, path):
    """A path in the absolute commands M, L, C and Z of SVG."""
    words = path.split()
    commands = {"M": (c.move_to, 2), "L": (c.line_to, 2), "C": (c.curve_to, 6), "Z": (c.close_path, 0)}
    while words:
        command, count = commands[words[0]]
        command(*map(float, words[1:count + 1]))
        words = words[count + 1:]


def paint(c, fill=None, line=None, width=1):
    if fill is not None:
        use(c, fill)
        c.fill_preserve()
    if line is not None:
        use(c, line)
        c.set_line_width(width)
        c.stroke_preserve()
    c.new_path()


def shape(c, path, fill=None, line=None, width=1):
    trace(c, path)
    paint(c, fill, line, width)


def box(c, x, y, w, h, fill=None, line=None):
    inset = 0 if line is None else 0.5
    c.save()
    c.set_line_join(cairo.LINE_JOIN_MITER)
    c.rectangle(x + inset, y + inset, w - 2 * inset, h - 2 * inset)
    paint(c, fill, line)
    c.restore()


def disc(c, x, y, radius, fill=None, line=None, width=1):
    c.arc(x, y, radius, 0, 2 * math.pi)
    paint(c, fill, line, width)


def arrow_on_circle(c, x, y, radius, start, end, width, head):
    """Clockwise; degrees from three o'clock."""
    c.arc(x, y, radius, math.radians(start), math.radians(end))
    paint(c, line=BLUE, width=width)
    c.save()
    c.translate(x, y)
    c.rotate(math.radians(end))
    shape(c, f"M {radius - head} -0.5 L {radius + head} -0.5 L {radius - 0.3} {head * 1.35} Z", BLUE)
    c.restore()


DIGITS = {"0": "111101101101111", "1": "010110010010111", "2": "111001111100111", "3": "111001111001111",
          "8": "111101111101111"}


def digits(c, text, x, y, colour):
    for place, digit in enumerate(text):
        for i, dot in enumerate(DIGITS[digit]):
            if dot == "1":
                box(c, x + 4 * place + i % 3, y + i // 3, 1, 1, colour)


def transformed(motif, *matrix):
    def draw(c):
        c.transform(cairo.Matrix(*matrix))
        motif(c)
    return draw


def mirror_left_right(c):
    shape(c, "M 13.5 7 L 13.5 24.5 L 4.5 24.5 Z", WHITE, INK)
    shape(c, "M 19.5 7 L 19.5 24.5 L 28.5 24.5 Z", BLUE, BLUE)
    for y in range(4, 28, 5):
        box(c, 16, y, 1, 3, INK)


def half_turn(c):
    arrow_on_circle(c, 15, 17, 9.5, 170, 360, 2.4, 4.2)
    digits(c, "180", 8, 21, INK)
    box(c, 20, 20, 2, 2, INK)


def quarter_turn(c):
    box(c, 5, 11, 9, 16, WHITE, INK)
    box(c, 12, 19, 16, 9, BLUE, BLUE)
    arrow_on_circle(c, 14, 14, 8.5, 255, 345, 2.2, 3.8)


def sharpness(c):
    shape(c, "M 16 4 L 23.5 27.5 L 8.5 27.5 Z", WHITE, INK)
    shape(c, "M 16 4 L 23.5 27.5 L 16 27.5 Z", INK)


TOOTH = ("M 16 7 C 13 4 8 4.5 8 10 C 8 13 9.6 15 10 18 C 10.4 22 10.6 27 12.6 27 C 14.6 27 14 19.5 16 19.5 "
         "C 18 19.5 17.4 27 19.4 27 C 21.4 27 21.6 22 22 18 C 22.4 15 24 13 24 10 C 24 4.5 19 4 16 7 Z")


def emboss(c):
    box(c, 4, 3, 24, 26, GREY)
    for shift, colour in ((-1.2, WHITE), (1.2, INK), (0, mix(BONE, GREY, 0.35))):
        c.save()
        c.translate(shift, shift)
        shape(c, TOOTH, colour)
        c.restore()


def blur(strength):
    def draw(c):
        glow = cairo.RadialGradient(15, 15, 0, 15, 15, 7 + 2 * strength)
        for place, alpha in ((0, 1), (0.95 - 0.28 * strength, 1), (1, 0)):
            glow.add_color_stop_rgba(place, *(v / 255 for v in channels(BLUE)), alpha)
        c.set_source(glow)
        c.paint()
        digits(c, str(strength), 25, 24, INK)
    return draw


def brightness(c):
    disc(c, 8.5, 6.5, 2.9, ORANGE)
    for x, y, w, h in ((8, 0, 1, 2), (8, 11, 1, 2), (2, 6, 2, 1), (13, 6, 2, 1)):
        box(c, x, y, w, h, ORANGE)
    for dx in (-1, 1):
        for dy in (-1, 1):
            for far in (3, 4):
                box(c, 8 + dx * far, 6 + dy * far, 1, 1, ORANGE)


def contrast(c):
    disc(c, 8, 6, 5.4, WHITE, INK, 1.2)
    c.arc(8, 6, 5.4, -math.pi / 2, math.pi / 2)
    paint(c, INK)


def gamma(c):
    box(c, 2, 0, 13, 13, WHITE, GREY)
    shape(c, "M 3.5 11.5 C 4 5 7 2.2 13.5 1.7", line=BLUE, width=1.6)


def perio(c):
    """The bone around the roots."""
    shape(c, "M 3 15 C 6 12.5 8 14 10 16.5 L 22 16.5 C 24 14 26 12.5 29 15 L 29 29 L 3 29 Z", ORANGE)
    shape(c, TOOTH, WHITE, INK, 1.1)


def endo(c):
    """Pulp and root canals."""
    shape(c, TOOTH, WHITE, INK, 1.1)
    shape(c, "M 12.3 10.3 C 14 11.8 18 11.8 19.7 10.3 L 19.6 15.6 L 12.4 15.6 Z", ORANGE)
    for top, tip in ((13.2, 12.5), (18.8, 19.5)):
        shape(c, f"M {top} 14 C {tip} 17 {tip} 21 {tip} 24.5", line=ORANGE, width=1.8)


def enamel(c):
    """The cap of enamel and its border with the dentine."""
    shape(c, TOOTH, WHITE)
    c.save()
    trace(c, TOOTH)
    c.clip()
    shape(c, "M 4 16 L 10 16 C 11.5 13 10.5 9 13 9 C 14.4 9 15 10.6 16 10.6 C 17 10.6 17.6 9 19 9 "
             "C 21.5 9 20.5 13 22 16 L 28 16 L 28 2 L 4 2 Z", ORANGE)
    c.restore()
    shape(c, TOOTH, line=INK, width=1.1)


SKULL = ("M 14 5 C 20 5 23.6 8 23.6 12.5 L 23.2 14 L 25.6 18 L 23.6 18.8 L 24 21 L 23.4 22 L 23.6 25.5 "
         "C 23.4 27.6 19 27 16 25 C 14.4 24 14 22.4 13.6 20.4 C 8.6 21 5.4 17.6 5.4 13 C 5.4 8 9.4 5 14 5 Z")
CURVES = {"linear": "M 1.5 9.5 L 9.5 1.5", "optimized": "M 1.5 9.5 C 7 9.5 4 1.5 9.5 1.5",
          "strong": "M 1.5 9.5 L 4.5 9.5 L 6.5 1.5 L 9.5 1.5"}


def curve_badge(c, x, y, curve):
    c.save()
    c.translate(x, y)
    box(c, 0, 0, 11, 11, WHITE, GREY)
    shape(c, CURVES[curve], line=BLUE, width=1.6)
    c.restore()


def skull(fill, line, curve=None):
    def draw(c):
        box(c, 3, 3, 26, 26, FILM)
        c.translate(1, 0)
        shape(c, SKULL, fill, line, 1.2)
        disc(c, 19.4, 13.6, 2, FILM, line, 1)
        shape(c, "M 17 22.5 L 23.4 22.5", line=FILM if line is None else line)
        c.translate(-1, 0)
        if curve:
            curve_badge(c, 2, 19, curve)
    return draw


def panorama(teeth, curve):
    def draw(c):
        box(c, 2, 4, 28, 18, FILM)
        for i, drop in enumerate((0, 2, 3, 3, 3, 2, 0)):
            box(c, 3 + 4 * i - (i > 3), 6 + drop, 3 - (i == 3), 5, teeth)
            box(c, 3 + 4 * i - (i > 3), 12 + drop, 3 - (i == 3), 5, teeth)
        curve_badge(c, 19, 19, curve)
    return draw


def reset(c):
    """On a button of its own, which draw_strip puts below it."""
    c.transform(cairo.Matrix(-1, 0, 0, 1, 32, 0))
    arrow_on_circle(c, 16, 8.5, 4.2, 30, 295, 1.7, 2.9)


def save(c):
    shape(c, "M 5.5 5.5 L 22 5.5 L 25.5 9 L 25.5 25.5 L 5.5 25.5 Z", BLUE, INK)
    box(c, 10, 6, 10, 6, WHITE)
    box(c, 16, 7, 2, 4, INK)
    box(c, 8, 16, 15, 9, WHITE)
    for i in range(10):
        radius = 3 if i % 2 else 6.6
        c.line_to(23 + radius * math.sin(i * math.pi / 5), 23.4 - radius * math.cos(i * math.pi / 5))
    c.close_path()
    paint(c, ORANGE, INK, 0.9)


def thresholds(c):
    shape(c, "M 0 13 C 5 13 6 2 9 2 C 12 2 13 13 18 13 Z", GREY)
    for x in (3, 14):
        box(c, x, 0, 1, 13, BLUE)
        shape(c, f"M {x - 2} 0 L {x + 3} 0 L {x + 0.5} 3.5 Z", BLUE)


def program_icon(c):
    shape(c, "M 5 0 L 27 0 L 32 5 L 32 27 L 27 32 L 5 32 L 0 27 L 0 5 Z", BLUE)
    c.save()
    c.translate(0, -2)
    shape(c, TOOTH, WHITE)
    trace(c, TOOTH)
    c.clip()
    box(c, 16, 0, 16, 32, SKY)
    c.restore()
    box(c, 5, 27, 22, 2, BONE)
    box(c, 13, 24, 6, 7, INK)
    box(c, 14, 25, 4, 5, ORANGE)


def open_file(c):
    shape(c, "M 0.5 2.5 L 5.5 2.5 L 7 4.5 L 13.5 4.5 L 13.5 13.5 L 0.5 13.5 Z", BLUE, BLUE)
    shape(c, "M 3 7.5 L 15.5 7.5 L 13.5 13.5 L 0.5 13.5 Z", SKY, BLUE)


def leave(c):
    shape(c, "M 9.5 4 L 9.5 1.5 L 1.5 1.5 L 1.5 14.5 L 9.5 14.5 L 9.5 12", line=INK)
    shape(c, "M 5 7 L 11 7 L 11 4 L 16 8 L 11 12 L 11 9 L 5 9 Z", BLUE)


# Width and height of the strip and the motif, in the order of the quick actions.
STRIPS = [
    (130, 32, transformed(mirror_left_right, 0, 1, 1, 0, 0, 0)),
    (130, 32, mirror_left_right),
    (130, 32, half_turn),
    (130, 32, quarter_turn),
    (130, 32, transformed(quarter_turn, -1, 0, 0, 1, 32, 0)),
    (130, 32, sharpness),
    (130, 32, emboss),
    (130, 32, blur(1)),
    (130, 32, blur(2)),
    (130, 32, blur(3)),
    (70, 13, brightness),
    (70, 12, contrast),
    (70, 13, gamma),
    (128, 32, perio),
    (128, 32, endo),
    (128, 32, enamel),
    (128, 32, skull(GREY, None, "linear")),
    (128, 32, skull(BONE, None, "optimized")),
    (128, 32, skull(WHITE, None)),
    (128, 32, skull(None, WHITE)),
    (128, 32, panorama(GREY, "linear")),
    (128, 32, panorama(BONE, "optimized")),
    (128, 32, panorama(WHITE, "strong")),
    (130, 16, reset),
    (128, 32, save),
    (75, 13, thresholds),
]


def render(motif, width, height, ground, strength=1, smooth=True):
    """Rows of colours."""
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, width, height)
    c = cairo.Context(surface)
    c.set_antialias(cairo.ANTIALIAS_BEST if smooth else cairo.ANTIALIAS_NONE)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    motif(c)
    data = surface.get_data()

    def pixel(x, y):
        b, g, r, alpha = data[y * surface.get_stride() + 4 * x:][:4]
        if alpha < 12:
            return MASK
        r, g, b = (v * 255 // alpha for v in (r, g, b))
        return mix(r << 16 | g << 8 | b, ground, strength * alpha / 255)
    return [[pixel(x, y) for x in range(width)] for y in range(height)]


def button(state, width, height):
    def draw(c):
        box(c, 0, 0, width, height, *FACES[state])
        if state == PRESSED:
            box(c, 1, 1, width - 2, height - 2, line=FACES[state][1])
    return draw


def draw_strip(width, height, motif):
    frames = []
    for state, (face, _) in enumerate(FACES):
        on_button = height == 32 or motif is reset
        frame = render(motif, width // 4, height, face if on_button else PANEL,
                       0.35 if state == DISABLED else 1)
        if motif is reset:
            below = render(button(state, 32, height), 32, height, face)
            frame = [[b if p == MASK else p for p, b in zip(*rows)] for rows in zip(frame, below)]
        frames.append(frame)
    return [sum(rows, []) + [MASK] * (width % 4) for rows in zip(*frames)]


# No quote, backslash or question mark: the data stand in C++ string literals.
LETTERS = [chr(code) for code in range(35, 127) if chr(code) not in "\\?"]


def xpm(name, rows, mask="#FF0000"):
    """Keeps as many colours as there are letters: each time the one that is missed most."""
    counts = Counter(colour for row in rows for colour in row if colour != MASK)

    def distance(a, b):
        return sum((u - v) ** 2 for u, v in zip(channels(a), channels(b)))
    palette = [counts.most_common(1)[0][0]]
    nearest = dict.fromkeys(counts, palette[0])
    while len(palette) < min(len(LETTERS), len(counts)):
        palette.append(max(counts, key=lambda colour: counts[colour] * distance(colour, nearest[colour])))
        for colour in counts:
            nearest[colour] = min(nearest[colour], palette[-1], key=lambda other: distance(colour, other))
    letter = {colour: LETTERS[palette.index(nearest[colour])] for colour in counts} | {MASK: " "}
    colours = [f"  c {mask}"] + [f"{LETTERS[i]} c #{colour:06X}" for i, colour in enumerate(palette)]
    lines = [f'"{len(rows[0])} {len(rows)} {len(colours)} 1",']
    lines += [" ".join(f'"{entry}",' for entry in colours[i:i + 8]) for i in range(0, len(colours), 8)]
    lines += ['"' + "".join(letter[colour] for colour in row) + '",' for row in rows]
    return f"const char* const {name}[] = {{\n" + "\n".join(lines) + "\n};\n"


def write(name, pieces):
    with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), name), "w") as out:
        out.write("// Written by draw_pictures.py.\n// clang-format off\n\n" + "\n".join(pieces))


def main():
    background = [render(button(state, 32, 32), 32, 32, PANEL) for state in range(4)]
    names = [f"kStrip{index}" for index in range(len(STRIPS))]
    write("QuickActionStrips.inc",
          [xpm("kButtonBackground", [sum(rows, []) for rows in zip(*background)])]
          + [xpm(name, draw_strip(*strip)) for name, strip in zip(names, STRIPS)]
          + ["const char* const* const kStrips[] = {\n" + "".join(f"    {n},\n" for n in names) + "};\n"])
    write("FramePictures.inc", [xpm("kProgramIcon", render(program_icon, 32, 32, BLUE, smooth=False), "None"),
                                xpm("kOpenPicture", render(open_file, 16, 16, WHITE), "None"),
                                xpm("kExitPicture", render(leave, 16, 16, WHITE), "None")])


if __name__ == "__main__":
    main()
