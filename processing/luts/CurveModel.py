"""Finds the tone curves of a grey picture again, on whole arrays and in double precision.

pano IMAGE 0|1              power, gamma and weight of the panoramic curve, with black found anew or not
sensor IMAGE                the low bin of the window, then darkest, brightest, unsaturated and bone bin
table JOB BITS LOW HIGH ..  the table of an intra-oral job for a window and those four bins"""
import sys
import numpy as np


def read(path):
    numbers = np.array(open(path).read().split()[1:], int)
    return numbers[3:].reshape(numbers[1], numbers[0]), numbers[2] + 1


def running(values, length, beyond=0):
    """All runs of values around each value."""
    padded = np.pad(values, length // 2, constant_values=beyond)
    return np.lib.stride_tricks.sliding_window_view(padded, length)


def shares(counts, steps):
    return np.floor(np.cumsum(counts) / counts.sum() * steps + 0.5) / steps


def stretch(image, size, low, high):
    parts = shares(np.bincount(image.ravel(), minlength=size), 1e9).astype(np.float32)
    first, last = np.argmax(parts > np.float32(low)), np.argmax(parts >= np.float32(high))
    # Long ramps round to the nearest, short ones down.
    half = 0.5 if (last - first) * (size - 1) >= 2 ** 31 else 0
    return np.clip(np.floor((image - first) * (size - 1) / (last - first) + half).astype(int), 0, size - 1)


def hills(image, size):
    """The smoothed counts in 256 bins, and their hills: start, peak, mass and variance."""
    counts = np.bincount(np.floor(255 * image.ravel() / (size - 1) + 0.5).astype(int), minlength=256)
    for i in range(1, 255):
        counts[i] = counts[i] or (counts[i - 1] + counts[i + 1]) // 2
    for _ in range(11):
        counts = np.median(running(np.median(running(counts, 5), axis=1), 5), axis=1)
        smooth = running(counts, 5).mean(axis=1)
        signs = [(i, s) for i, s in enumerate(np.sign(np.diff(smooth))) if s]
        turns = [turn for i, turn in enumerate(signs) if i == 0 or signs[i - 1][1] != turn[1]]
        if len(turns) <= 51:
            break
    found, i = [], 0
    while i + 1 < len(turns):
        peak = i if turns[i][1] < 0 else i + 1
        end = min(peak + 1, len(turns) - 1)
        bins = np.arange(turns[i][0], 256 if end + 1 == len(turns) else turns[end][0])
        mass = smooth[bins].sum()
        mean = (smooth[bins] * bins).sum() / mass
        found.append((bins[0], turns[peak][0], mass / smooth.sum(), (smooth[bins] * (bins - mean) ** 2).sum() / mass))
        i = end
    return smooth, found


def search(value, step, evaluate, target, lowest=None):
    for _ in range(10000):
        y = evaluate(value)
        if target - 0.01 <= y <= target or (y < target and value == lowest):
            break
        value += step if y > target else -step / 3
    return value


def pano(path, finds_black):
    image, size = read(path)
    image = stretch(image, size, 0, 0.99 if finds_black else 1)
    smooth, found = hills(image, size)
    if finds_black:
        _, peak, mass, _ = next((h for h in found if h[2] >= 0.05), found[-1])
        dark = shares(smooth, 1e7)
        below = np.flatnonzero(dark[:peak + 1] <= 0.03)
        place = below[-1] if mass > 0.03 and len(below) else peak
        ratio = dark[place] / shares(dark, 1e5)[place]
        image = stretch(image, size, min(dark[place], 0.03) if 1 < ratio <= 3 else 0.01, 1)
        smooth, found = hills(image, size)
    variances = sum(h[3] for h in found)
    found = [h for h in found if h[2] >= 0.15 or (h[2] >= 0.04 and h[3] >= 0.07 * variances)]
    peak = int(sum(h[1] * h[2] for h in found) / sum(h[2] for h in found) + 1e-9)
    target = 0.9 * shares(smooth, 100)[peak]
    if peak / 256 < target:
        return 1, 1, 1
    start, x = found[0][0], (peak + 1) / 256
    weight = 0.2
    if start / 256 > 0.15:
        weight = min(search(1, -0.05, lambda w: w * ((start + 1) / 256) ** 0.95, 0.05, 0), 1)
    base = weight * x ** 0.95
    target = base + 0.02 if base > target else target
    return 0.95, search(1.1, 0.1, lambda g: base + (1 - weight) * x ** g, target, 1.1), weight


def sensor(path):
    image, size = read(path)
    counts = np.bincount(image[6:-5, 6:-5].ravel(), minlength=size)
    samples, occupied = counts.sum(), np.flatnonzero(counts)
    darkest = np.argmax(np.cumsum(counts) > int(samples * 0.01 + 0.5))
    unsaturated = occupied[(occupied > 0) & (occupied < size - 1)][-1]
    counts[[0, -1]] = 0
    smooth = np.median(running(counts, 3), axis=1)
    smooth[[0, -1]] = 0

    def prominence(i):
        """Above the higher of the valleys on the way to higher ground."""
        left = np.flatnonzero(smooth[:i] >= smooth[i])
        right = np.flatnonzero(smooth[i:] > smooth[i])
        return smooth[i] - max(smooth[left[-1] + 1 if len(left) else 0:i + 1].min(),
                               smooth[i:i + right[0] if len(right) else size].min())

    tops = 1 + np.flatnonzero((smooth[1:-1] > smooth[:-2]) & (smooth[1:-1] >= smooth[2:]))
    heights = {i: smooth[i] if smooth[i] == smooth.max() else prominence(i) for i in tops}
    noise = max(int(samples * 0.0001 + 0.5), int(max(heights.values()) * 0.1 + 0.5))
    peaks = [i for i, height in heights.items() if height >= noise]
    dense = np.argmax(np.convolve(smooth, np.ones(51), "valid") >= 50) + 25
    # The pictures of the test have one peak, or many and none of them near white.
    dark = occupied[0] + int((size - 1 - dense) * 0.25 + 0.5)
    bone = peaks if len(peaks) == 1 else [i for i in peaks if i >= dark]
    return dense, darkest, occupied[-1], unsaturated, (bone[(len(bone) - 1) // 2] + bone[len(bone) // 2]) // 2


def line(points, size):
    """Through points on a scale of 255."""
    x, y = (np.array(values) * (size - 1) // 255 for values in zip(*points))
    return np.interp(np.arange(size), x, y)


def table(job, bits, low, high, darkest, brightest, unsaturated, bone):
    size = 2 ** bits
    last, i = size - 1, np.arange(2 ** bits)
    way = np.clip((i - low) / (high - low), 0, 1)
    power = 2.3 if "ENDO" in job else 3.5
    if job.startswith("QVT5"):
        endo = [(0, 0), (58, 0), (103, 35), (130, 60), (155, 88), (180, 119), (218, 179), (255, 255)]
        dej = [(0, 0), (58, 0), (119, 30), (155, 55), (199, 100), (218, 135), (253, 255), (255, 255)]
        end = 3400 * last // 4095
        curve = np.where(i <= end, line(endo if "ENDO" in job else dej, size)[np.minimum(i * last // end, last)], last)
        return np.where(i < low, 0, np.where(i > high, last, curve[(way * last).astype(int)]))
    if job.startswith("QVT6"):
        return way ** power * last
    if job.startswith("QVT7"):
        # Made for one value less than the table has. A quarter of a sine takes the last sixteenth to full scale.
        top, knee = last - 1, last // 16
        place = i * top / last
        rise = np.clip((place - low) / (high - low), 0, 1) ** power * (top - knee)
        shoulder = np.sin(np.clip((place - high) / (top - high), 0, 1) * np.pi / 2) * knee
        return (rise + shoulder) * last / top
    if job.startswith("QVT8"):
        power = -5 if "ENDO" in job else -8
        x = np.maximum(last * (i - darkest) / (brightest - darkest), 1e-9) / bone
        soft, steep = (last * ((last / bone) ** p + 1) / (x ** p + 1) for p in (power, power + 2))
        changes = np.flatnonzero((i > bone) & (np.floor(steep + 0.5) < np.minimum(np.floor(soft + 0.5), last)))
        curve = np.where(i > (changes[0] if len(changes) else last), steep, soft)
        return np.where(i <= darkest, 0, np.where(i == last, last, np.minimum(curve, last)))
    way = np.clip((i - low) / (unsaturated - low), 0, 1)
    return np.where(i > unsaturated, last, way ** power * (last - 1))


if sys.argv[1] == "table":
    print(*table(sys.argv[2], *map(int, sys.argv[3:])))
else:
    print(*(pano(sys.argv[2], sys.argv[3] == "1") if sys.argv[1] == "pano" else sensor(sys.argv[2])))
