"""Prepares a picture as a cephalometric job does, step by step over the whole image and in real numbers, and
prints by how many levels the given result differs at most, and the window."""
import sys
import numpy as np

job, program, width, height, bits = sys.argv[1], *map(int, sys.argv[2:6])
white = 2 ** bits - 1
source, result = (np.fromfile(path, "<u2").astype(np.int64).reshape(height, width) for path in sys.argv[6:8])


def mirror(image, margin):
    """Continues the rows at both ends."""
    size = image.shape[1]
    i = np.arange(-margin, size + margin)
    return image[:, np.where(i < 0, (-1 - i) % size, np.where(i < size, i, size - 1 - (i - size) % size))]


def blur(image, sigma, taps, rounding):
    k = np.arange(taps) - taps // 2
    bell = np.exp(-k ** 2 / (2 * sigma ** 2))
    weights = (bell * 65536 / bell.sum() + 0.5).astype(np.int64)
    half = (weights.sum() + 1) // 2 if rounding else 0
    for _ in range(2):
        padded = mirror(image, taps // 2)
        sums = sum(w * padded[:, t:t + image.shape[1]] for t, w in enumerate(weights))
        image = ((sums + half) // weights.sum()).T
    return image


def blocks(image, k, rounding=True):
    h, w = image.shape[0] // k, image.shape[1] // k
    means = image[:h * k, :w * k].reshape(h, k, w, k).mean(axis=(1, 3))
    return np.floor(means + 0.5).astype(np.int64) if rounding else means


def enlarge(image, k, offset, rounding=True):
    """Linear between the samples, which stand at the given offset in their blocks."""
    for _ in range(2):
        position = np.clip((np.arange(image.shape[0] * k) - offset) / k, 0, image.shape[0] - 1)
        first = position.astype(int)
        share = (position - first)[:, None]
        image = (image[first] * (1 - share) + image[np.minimum(first + 1, len(image) - 1)] * share).T
    return np.floor(image + 0.5 + 1e-9).astype(np.int64) if rounding else image


def s_curve(size, first, last, low, high, exponent, knee):
    table = np.zeros(size)
    middle = int((last - first) * knee / 100)
    for i in range(size):
        if i < first:
            table[i] = int(i * low / first)
        elif i < first + middle:
            share = int(((first + middle - i) / middle) ** exponent * 1024)
            table[i] = int((1024 - share) * (high - low) / 2048) + low
        elif i <= last:
            share = int(((i - first - middle) / (last - first - middle)) ** exponent * 1024)
            table[i] = int((1024 + share) * (high - low) / 2048) + low
        else:
            table[i] = int((size - high - 1) * (i - last - 1) / (size - last - 2)) + high
    return table


def moving_average(table, window):
    sums = np.concatenate([[0], np.cumsum(table)])
    return np.array([(sums[i] - sums[max(i - window, 0)]) // window for i in range(len(table))]).astype(np.int64)


def multi_band(image, levels, clip):
    step = 2 ** levels
    h, w = -(-height // step) * step, -(-width // step) * step
    top, left = (h - height + 1) // 2, (w - width + 1) // 2
    padded = np.zeros((h, w), np.int64)
    padded[top:top + height, left:left + width] = image
    for y in range(top):
        padded[y] = padded[2 * top - y]
        padded[h - top + y] = padded[h - top - 1 - y]
    for x in range(left):
        padded[:, x] = padded[:, 2 * left - 1 - x]
        padded[:, w - left + x] = padded[:, w - left - 1 - x]

    sizes = [padded]
    while len(sizes) < levels:
        sizes.append(blocks(sizes[-1], 2))
    total = None
    for level in reversed(range(levels)):
        wide = blur(sizes[level], 4, 25, False)
        band = blur(sizes[level], 1, 7, False) - wide + white
        low, high = band.min(), band.max()
        if low != high:
            band = (band - low) * white // (high - low)
        mean = (band.sum(axis=1) * 128 // band.shape[1]).sum() // band.shape[0] if low != high else 128 * low
        deviation = int(np.sqrt(((band * 128.0 - mean) ** 2).mean()))
        window = deviation * clip // 128
        curve = s_curve(white + 1, max((mean - window) // 128, 0), min((mean + window) // 128, white), 0, white, 1, 50)
        gain = int((1 - level / levels) * 140)
        sums = moving_average(curve, 100)[np.minimum(band, white)] * gain // 100 + wide
        total = sums if total is None else sums + enlarge(total, 2, 1)
    total = total[top:top + height, left:left + width]
    return (total - total.min()) * white // (total.max() - total.min())


def log_table(image):
    below = image[image < white]
    log = np.log(200.0 + white - np.arange(white + 1))
    table = white - white / (log[below.min()] - log[below.max()]) * (log - log[below.max()])
    table[white] = white
    return table


def multi_scale(image, levels):
    table = log_table(image)
    step = 2 ** (levels - 1)
    h, w = -(-height // step) * step, -(-width // step) * step
    top, left = (h - height) // 2, (w - width) // 2
    sizes = [np.pad(table[image], ((top, h - height - top), (left, w - width - left)), "symmetric")]
    while len(sizes) < levels:
        sizes.append(blocks(sizes[-1], 2, False))

    def smooth(data, radius, sigma):
        bell = np.exp(-(np.arange(-radius, radius + 1) ** 2) / (2 * sigma ** 2))
        for _ in range(2):
            padded = mirror(data, radius)
            data = sum(b * padded[:, t:t + data.shape[1]] for t, b in enumerate(bell / bell.sum())).T
        return data

    total = None
    for level in reversed(range(levels)):
        wide = smooth(sizes[level], 6, 2.0)
        band = smooth(sizes[level], 3, 1.0) - wide
        low, high = band.mean() - 2.56 * band.std(), band.mean() + 2.56 * band.std()
        sums = np.clip((band - low) / (high - low), 0, 1) * 4095 * (0.16 if level == 0 else 1.5) + wide
        total = sums if total is None else sums + enlarge(total, 2, 0.5, False)
    scaled = (total - total.min()) / (total.max() - total.min()) * (image.max() - image.min()) + image.min()
    return np.floor(scaled[top:top + height, left:left + width] + 0.5).astype(np.int64)


def split(counts):
    """The place where both parts of the bins that stand out scatter least."""
    mean = int(counts.sum() / len(counts) + 0.5)
    peaks = np.concatenate([[0], np.maximum(counts[:-1] - mean, 0)]).astype(float)
    if peaks.sum() * 100 < len(counts):
        return 0

    def scatter(first, last):
        k = np.arange(first, last + 1)
        part = peaks[first:last + 1]
        mean = (k * part).sum() / part.sum() if part.sum() else 0
        return ((k - mean - 1) ** 2 * part).sum() if mean else 0

    first, last = np.nonzero(peaks)[0][[0, -1]]
    best, place = scatter(first, last), 0
    for s in range(first, last + 1):
        now = scatter(first, s) + scatter(s + 1, last)
        if now < best * (1 - 1e-12):
            best, place = now, s
    return place


def class_curve(image, s100, s200, exponent):
    border = 100 if program == 1001 else 0
    counts = np.bincount(image[border:height - border, border:width - border].ravel(), minlength=white + 1)
    size = white // 8
    step = (white + 1) // size
    sampled = counts[:size * step:step].copy()
    sampled[0] = sampled[1]
    bins = np.arange(size)

    def mean(first, last):
        part = sampled[first:last + 1]
        return (bins[first:last + 1] * part).sum() / part.sum() if part.sum() else 0

    t1 = split(sampled)
    dark = mean(0, t1)
    sampled[:t1] = 0
    t2 = split(sampled)
    bright = mean(t2, size - 1)
    sampled[(bins >= t1) & (bins < bright)] = 0
    t3 = split(sampled)
    submento = program in (1002, 1003, 1006)
    low = (dark if bright >= dark else 0) * step if program == 1001 else (t1 * step + t2 * step) // 2 if submento else t1 * step
    high = t3 * step
    # Compared as unsigned numbers.
    start, end = int(low * (1 - s100 / 100)) % 2 ** 32, int(high + (white - high) * s200 / 100) % 2 ** 32
    if end < start:
        start, end = 0, white
    start, end = start if start <= white else 0, min(end, white)
    curve = s_curve(white + 1, int(low + 0.5), int(high + 0.5), start, end,
                    exponent or (0.75 if submento else 0.85), 50 if submento else 60)
    return moving_average(curve, 500)[image]


def is_bright(image):
    counts = np.bincount(image.ravel(), minlength=white + 1)
    scanned = int(np.argmax(np.cumsum(counts) >= image.size // 1000)) + 1
    top = image.max()
    return (image > (top + (top + scanned) // 2) // 2).mean() >= 0.3


def tone_curve(image, stretch):
    inside = image[100:-100, 100:-100]
    inside = np.sort(inside[inside > 0])
    low, high = inside[int(inside.size * 0.01 + 0.5)], inside[-1 - int(inside.size * 0.0001 + 0.5)]
    way = np.clip((np.arange(white + 1) - low) / (high - low), 0, 1)
    start, end = (0, white) if stretch else (low, high)
    return np.floor((0.35 * way ** 0.5 + 0.65 * way ** 12) * (end - start) + start + 0.5).astype(np.int64)[image]


def even_out(image, offset, largest):
    def gauss(data, sigma):
        return blur(data, sigma, 2 * int(np.sqrt(-2 * np.log(0.5 / white)) * sigma) + 1, True)

    def maximum(data):
        out = data.copy()
        out[1:-1, 1:-1] = np.max([data[y:y + data.shape[0] - 2, x:x + data.shape[1] - 2] for y in range(3) for x in range(3)], axis=0)
        return out

    smooth = gauss(image, 2)
    background = smooth.copy()
    large = enlarge(maximum(maximum(gauss(blocks(smooth, 5), 7))), 5, 2)
    background[:large.shape[0], :large.shape[1]] = large
    shade = np.clip(smooth + offset - gauss(background, 3), 0, largest)
    f, g = smooth[60:-60, 40:-40], shade[60:-60, 40:-40]
    low, high = f.min(), f.max()
    scale = (high - low) / ((f - low) * (g - g.min())).max()
    even = np.clip(low + scale * (smooth - low) * (shade - g.min()), low, high).astype(np.int64)
    detail = np.clip(image + offset - smooth, 0, largest) - offset
    return np.clip(even + (24 * detail >> 4), 0, white)


def correct(image):
    for r in (1, 2):
        ring = [(y, x) for y in range(-r, r + 1) for x in range(-r, r + 1) if max(abs(y), abs(x)) == r]
        around = [np.roll(image, (-y, -x), (0, 1)) for y, x in ring]
        low, high = np.zeros_like(image), np.full_like(image, white)
        low[r:-r, r:-r] = np.min(around, axis=0)[r:-r, r:-r]
        high[r:-r, r:-r] = np.max(around, axis=0)[r:-r, r:-r]
        for y in range(1 - r, r):
            for x in range(1 - r, r):
                image = np.clip(image, np.roll(low, (-y, -x), (0, 1)), np.roll(high, (-y, -x), (0, 1)))
    y, x = np.mgrid[:height, :width]
    rho = np.hypot(y - height * 0.5, x - width * 0.5)
    dark = (white - image) / (0.99825 - 1.1091e-04 * rho - 7.5381e-07 * rho ** 2 + 3.635e-10 * rho ** 3)
    low, high = dark[image > 0].min(), dark[image > 0].max()
    span = white if (image == 0).any() else white - 1
    image = np.where(image > 0, white - np.floor(span / (high - low) * (dark - low) + 0.5).astype(np.int64), 0)

    dy, dx = y - height // 2, x - width // 2
    r = np.hypot(dy, dx) * 0.0195
    r[height // 2, width // 2] = 1
    g = (3.2879e-03 + 0.99253 * r + 1.27847e-03 * r ** 2 - 9.58284e-05 * r ** 3) / r
    v, u = g * dy + height // 2, g * dx + width // 2
    j, i = v.astype(int), u.astype(int)
    inside = (j >= 1) & (i >= 1) & (j < height - 3) & (i < width - 3)

    def weight(t):
        t = np.abs(t)
        return np.where(t < 1, t ** 3 - 2 * t ** 2 + 1, np.where(t < 2, -t ** 3 + 5 * t ** 2 - 8 * t + 4, 0))

    total = np.zeros(image.shape)
    for m in range(-1, 3):
        for n in range(-1, 3):
            total += weight(v - j - m) * weight(u - i - n) * image[np.clip(j + m, 0, height - 1), np.clip(i + n, 0, width - 1)]
    return np.where(inside, np.clip(total + 1e-6, 0, white).astype(np.int64), image)


def final_window(image):
    counts = np.bincount(image.ravel(), minlength=white + 1)
    low, high, total = image.min(), image.max(), 0
    top = high
    while 0.01 * image.size > total and low < top:
        total += counts[low]
        low += 1
    total = 0
    while 0.0005 * image.size > total and low < high:
        total += counts[high]
        high -= 1
    return low, high


if job == "BANDS":
    expected = multi_band(source, 3, 384)
elif job.startswith("CEPHV1"):
    expected = correct(source)
    if is_bright(source):
        expected = tone_curve(expected, False)
        if job.endswith("OPTIM"):
            expected = even_out(expected, *((32768, 65535) if bits >= 12 else (127, 255)))
elif job.endswith(("LINEAR", "OPTIM")):
    expected = tone_curve(source, True) if is_bright(source) else source
    if job.endswith("OPTIM"):
        expected = even_out(expected, *((32768, 65535) if bits > 8 else (127, 255)))
elif job.startswith("CEPHV2"):
    log = np.concatenate([(1024 * np.log(white - np.arange(white))).astype(np.int64), [0]])[source]
    stretched = np.trunc(white - ((log - log.min()) * white / (log.max() - log.min()) + 0.5)).astype(np.int64)
    s100 = 85 if program not in (1002, 1003, 1006) and job.endswith("BONE") else 70
    expected = class_curve(multi_band(stretched, *((8, 384) if job.endswith("BONE") else (4, 332))), s100, 50 if job.endswith("BONE") else -50, None)
else:
    skipped = 6 if job.endswith("BONE") else 7
    enhanced = multi_scale(log_table(source).astype(np.int64)[source], int(np.ceil(np.log2(max(width, height)))) - skipped)
    s100 = (70 if program in (1002, 1003, 1006) else 20) if job.endswith("BONE") else 30
    expected = class_curve(enhanced, s100, 20 if job.endswith("BONE") else -30, 1.0)

window = (expected.min(), expected.max()) if job.endswith(("BONE", "EDGES")) else final_window(expected)
print(np.abs(result - expected).max(), *window)
