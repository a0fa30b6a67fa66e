"""Computes the kernel calls in a protocol again, sample by sample, and names those that differ."""
import sys
import numpy as np


def window_filter(pick, frame_is_zero=False):
    def run(p, largest, a):
        k = p[0]
        h, w = a.shape
        out = np.zeros_like(a) if frame_is_zero else a.copy()
        anchor = k - k // 2 - 1
        if 2 <= k <= min(w, h):
            for y in range(h - k + 1):
                for x in range(w - k + 1):
                    out[y + anchor, x + anchor] = pick(a[y:y + k, x:x + k])
        return out
    return run


def median(window):
    return np.sort(window, axis=None)[window.size // 2]


def quotient(a, b):
    """Integer division toward zero."""
    return np.sign(a) * (np.abs(a) // b)


def convolve(p, largest, a):
    kw, kh, divisor, ax, ay = p[:5]
    kernel = np.array(p[5:]).reshape(kh, kw)[::-1, ::-1]
    h, w = a.shape
    out = a.copy()
    left = ax if 0 <= ax < kw else kw - kw // 2 - 1
    top = ay if 0 <= ay < kh else kh - kh // 2 - 1
    for y in range(h - kh + 1):
        for x in range(w - kw + 1):
            total = int((a[y:y + kh, x:x + kw] * kernel).sum())
            out[y + top, x + left] = min(max(int(quotient(total, divisor)), 0), largest)
    return out


def scaled(product, scale):
    return (product + (2 ** (scale - 1) - 1 if scale else 0)) >> scale


def mix(a, b, alpha):
    return b + (((a - b) * alpha + 128) >> 8)


def resize(p, largest, a):
    mode, dw, dh, low, high = p
    sh, sw = a.shape
    out = np.zeros((dh, dw), dtype=np.int64)

    def at(y, x):
        return int(a[min(max(y, 0), sh - 1), min(max(x, 0), sw - 1)])

    if mode == 0:
        sx = sw * 8192 // dw - sw * 8192 // (dw * dw)
        sy = sh * 8192 // dh - sh * 8192 // (dh * dh)
        polynomials = [(0, -1, 2, -1), (2, 0, -5, 3), (0, 1, 4, -3), (0, 0, -1, 1)]

        def powers(f):
            return (8192, f, f * f >> 13, f * (f * f >> 13) >> 13)

        for i in range(dh):
            ys = powers(i * sy & 8191)
            for j in range(dw):
                xs = powers(j * sx & 8191)
                total = 0
                for k in range(4):
                    for n in range(4):
                        weight = sum(polynomials[n][q] * polynomials[k][r] * (xs[q] * ys[r] >> 13)
                                     for q in range(4) for r in range(4)) >> 2
                        total += at((i * sy >> 13) + k - 1, (j * sx >> 13) + n - 1) * weight
                out[i, j] = total + 4096 >> 13
    else:
        bits = 14 if mode == 1 else 16
        sx = ((sw - 1) << bits) // (dw - 1) if dw > 1 else 0
        sy = ((sh - 1) << bits) // (dh - 1) if dh > 1 else 0
        for i in range(dh):
            for j in range(dw):
                if mode == 2:
                    out[i, j] = at(32768 + i * sy >> 16, 32768 + j * sx >> 16)
                    continue
                y, fy, x, fx = i * sy >> 14, i * sy & 16383, j * sx >> 14, j * sx & 16383
                if i == dh - 1 or j == dw - 1:
                    out[i, j] = at(y, x)
                    continue
                top = (at(y, x + 1) - at(y, x)) * fx + at(y, x) * 16384 + 8192 >> 14
                bottom = (at(y + 1, x + 1) - at(y + 1, x)) * fx + at(y + 1, x) * 16384 + 8192 >> 14
                out[i, j] = (bottom - top) * fy + top * 16384 + 8192 >> 14
    return out.clip(low, high)


def margins(p, largest, a):
    left, right, top, bottom, mirror = p
    h, w = a.shape
    if mirror:
        return np.pad(a[top:h - bottom, left:w - right], ((top, bottom), (left, right)), mode='symmetric')

    def places(size, before, after):
        return [*range(before, 2 * before), *range(before, size - after), *range(size - 2 * after, size - after)]
    return a[np.ix_(places(h, top, bottom), places(w, left, right))]


def share(v, c):
    c = np.float32(c)
    product = np.float32(v * 1048576.0 * abs(np.float64(c)))
    return int(np.rint(product)) * (-1 if c < 0 else 1)


def rgb2yuv(r, g, b):
    def value(cr, cg, cb):
        return (share(r, cr) + share(g, cg) + share(b, cb)) >> 20
    return value(0.299, 0.587, 0.114), value(-0.147, -0.289, 0.436) + 128, value(0.615, -0.515, -0.1) + 128


def yuv2rgb(y, u, v):
    u, v = u - 128, v - 128
    return (y + (share(v, 1.14) >> 20), y + ((share(u, -0.394) + share(v, -0.581)) >> 20),
            y + (share(u, 2.032) >> 20))


def rgb2hls(r, g, b):
    mx, mn = max(r, g, b), min(r, g, b)
    d, t = mx - mn, mx + mn
    if d == 0:
        return 0, t >> 1, 0
    if r == mx:
        hue = (g - b) * 255 + (1530 * d if g < b else 0)
    elif g == mx:
        hue = (b - r) * 255 + 510 * d
    else:
        hue = (r - g) * 255 + 1020 * d
    return hue // (6 * d), t >> 1, d * 255 // (510 - t if t > 255 else t)


def hls2rgb(h, l, s):
    m2 = l * (255 + s) if l < 128 else s * 255 + (255 - s) * l
    m1 = 510 * l - m2

    def hue(h):
        q = 6 * (h + 255 if h < 0 else h - 255 if h >= 255 else h)
        if q < 255:
            return (255 * m1 + (m2 - m1) * q) // 65025
        if q < 765:
            return m2 // 255
        if q < 1020:
            return (255 * m1 + (m2 - m1) * (1020 - q)) // 65025
        return m1 // 255
    return (l, l, l) if s == 0 else (hue(h + 85), hue(h), hue(h - 85))


def pixelwise(convert):
    def run(p, largest, *planes):
        out = [np.zeros_like(planes[0]) for _ in range(3)]
        for place in np.ndindex(planes[0].shape):
            for plane, value in zip(out, convert(*(int(s[place]) for s in planes))):
                plane[place] = min(max(value, 0), 255)
        return out
    return run


def twist(p, largest, *planes):
    return [(sum(planes[j] * p[3 * i + j] for j in range(3)) >> 8).clip(0, largest) for i in range(3)]


def limited(formula):
    return lambda p, largest, *planes: formula(p, *planes).clip(0, largest)


KERNELS = {
    'box': window_filter(lambda w: w.sum() // w.size),
    'min': window_filter(np.min),
    'max': window_filter(np.max),
    'median': window_filter(median),
    'range': window_filter(lambda w: w.max() - w.min(), True),
    'convolve': convolve,
    'addc': limited(lambda p, a: a + p[0]),
    'addoffset': limited(lambda p, a, b: a + b + p[0]),
    'suboffset': limited(lambda p, a, b: a - b + p[0]),
    'mulc': limited(lambda p, a: a * p[0] >> p[1]),
    'mulscaled': limited(lambda p, a, b: scaled(a * b, p[0])),
    'absdiff': limited(lambda p, a, b: abs(a - b)),
    'max2': limited(lambda p, a, b: np.maximum(a, b)),
    'min2': limited(lambda p, a, b: np.minimum(a, b)),
    'xorc': limited(lambda p, a: a ^ p[0]),
    'andc': limited(lambda p, a: a & p[0]),
    'orc': limited(lambda p, a: a | p[0]),
    'blend': limited(lambda p, a, b, alpha: mix(a, b, alpha)),
    'blendwithcolour': limited(lambda p, a, alpha: mix(a, p[0], alpha)),
    'blendcolourwith': limited(lambda p, b, alpha: mix(p[0], b, alpha)),
    'blendconst': limited(lambda p, a, b: a if p[0] == 255 else mix(a, b, p[0])),
    'resize': resize,
    'margins': margins,
    'lut': lambda p, largest, a: ((a & (p[0] - 1)) * 7 + 3) & largest,
    'twist': twist,
    'rgb2yuv': pixelwise(rgb2yuv),
    'yuv2rgb': pixelwise(yuv2rgb),
    'rgb2hls': pixelwise(rgb2hls),
    'hls2rgb': pixelwise(hls2rgb),
}


def plane(text):
    width, height, *samples = (int(t) for t in text.split())
    return np.array(samples, dtype=np.int64).reshape(height, width)


def is_right(name, largest, parameters, sources, results):
    if name == 'histogram':
        return np.array_equal(np.bincount(sources[0].ravel(), minlength=largest + 1)[:len(parameters)], parameters)
    if name == 'statistics':
        a = sources[0]
        low, high, mean, deviation, count = parameters
        return (low, high, count) == (a.min(), a.max(), (a >= 50).sum()) and \
            abs(mean - a.mean() * 1000) < 5 and abs(deviation - a.std() * 1000) < 5
    expected = KERNELS[name](parameters, largest, *sources)
    if not isinstance(expected, list):
        expected = [expected]
    return all(np.array_equal(e, r) for e, r in zip(expected, results, strict=True))


count = wrong = 0
for line in open(sys.argv[1]):
    call, result = line.rstrip('\n').split('|>')
    name, largest, parameters, *sources = call.split('|')
    count += 1
    if not is_right(name, int(largest), [int(p) for p in parameters.split()], [plane(s) for s in sources],
                    [plane(r) for r in result.split('|')[1:]]):
        wrong += 1
        if wrong < 5:
            print(line[:300])
print(f'{count} calls, {wrong} wrong')
