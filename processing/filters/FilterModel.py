"""Filters a grey picture step by step over the whole image, and prints by how many levels the given result differs at
most."""
import sys
import numpy as np
from numpy.lib.stride_tricks import sliding_window_view


def read(path):
    numbers = np.array(open(path).read().split()[1:], int)
    return numbers[3:].reshape(numbers[1], numbers[0])


def squares(image, side):
    return sliding_window_view(image, (side, side)).reshape(*(n - side + 1 for n in image.shape), -1)


def inside(image, side, operation):
    """The operation on the square around each sample; the frame stays."""
    r = side // 2
    result = image.copy()
    result[r:-r, r:-r] = operation(squares(image, side))
    return result


def minimum(image):
    return inside(image, 3, lambda s: s.min(-1))


def maximum(image):
    return inside(image, 3, lambda s: s.max(-1))


def quotient(value, divisor):
    return np.sign(value) * (abs(value) // divisor)


def thirds(image):
    h, w = (n // 3 for n in image.shape)
    return image[:h * 3, :w * 3].reshape(h, 3, w, 3).sum((1, 3)) // 9


def enlarge(small, frame, shape):
    """Each sample fills a block; those of the frame and what lies beyond the blocks are 0."""
    result = np.zeros(shape, int)
    blocks = np.kron(small[frame:-frame, frame:-frame], np.ones((3, 3), int))
    result[3 * frame:3 * frame + blocks.shape[0], 3 * frame:3 * frame + blocks.shape[1]] = blocks
    return result


def trimmed_mean(squares):
    hi1, hi2 = np.maximum(squares[..., 0], squares[..., 1]), np.minimum(squares[..., 0], squares[..., 1])
    lo1, lo2 = hi2.copy(), hi1.copy()
    for i in range(2, 9):
        v = squares[..., i]
        free = np.ones(v.shape, bool)
        for extreme, beats in ((hi1, v > hi1), (hi2, v > hi2), (lo1, v < lo1), (lo2, v < lo2)):
            extreme[free & beats] = v[free & beats]
            free &= ~beats
    return (squares.sum(-1) - hi1 - hi2 - lo1 - lo2) // 5


def peaks(image):
    eroded = minimum(image)
    result = eroded.copy()
    result[1:-1, 1:-1] = (image - minimum(eroded))[1:-1, 1:-1]
    return result


def third_size_detail(image, strength, scale):
    def clip(s):
        others = np.delete(s, 4, -1)
        return np.clip(s[..., 4], others.min(-1), others.max(-1))

    small = inside(thirds(image), 3, clip)
    weights = [0, 0, -1, 0, 0, 0, -1, -2, -1, 0, -1, -2, 16, -2, -1, 0, -1, -2, -1, 0, 0, 0, -1, 0, 0]
    found = np.trunc((squares(small, 5) * weights).sum(-1) * scale)
    detail = np.zeros(small.shape, int)
    detail[2:-2, 2:-2] = found - np.clip(found, -8, 8)
    smooth = inside(detail, 3, lambda s: quotient(s.sum(-1), 9))
    sums = inside(enlarge(smooth, 2, image.shape), 3, lambda s: s.sum(-1))
    change = np.zeros(image.shape, int)
    change[2:-2, 2:-2] = quotient(sums * strength, 36)[2:-2, 2:-2]
    return image + change


def morphological_contrast(image, strength):
    smooth = inside(image, 3, lambda s: np.sort(s)[..., 4])
    smooth = inside(smooth, 5, lambda s: s.sum(-1) // 25)
    high = maximum(maximum(maximum(smooth)))
    low = minimum(minimum(smooth))

    def gain(x):
        return np.where(abs(x) < 2 * strength, np.sign(x) * (x * x // 8), quotient(x * strength, 4))
    return image + gain(smooth - high) + gain(smooth - low)


def top_hat(image, strength):
    smooth = inside(image, 3, trimmed_mean)
    small = thirds(smooth)
    valleys = maximum(maximum(small)) - small
    valleys = inside(enlarge(valleys, 1, image.shape), 3, lambda s: s.sum(-1) // 9)
    result = image.copy()
    result[1:-1, 1:-1] += (peaks(smooth) * strength // 4 - valleys * strength // 4)[1:-1, 1:-1]
    return result


def convolve(image, kernel, divisor, anchor, share, white):
    """The kernel is turned by half a turn. The share of the filtered picture is one of 256 steps."""
    filtered = image.copy()
    sums = (squares(image, 3) * kernel[::-1]).sum(-1)
    h, w = sums.shape
    filtered[anchor:anchor + h, anchor:anchor + w] = np.clip(quotient(sums, divisor), 0, white)
    rest = int((1 - share) * 255 + 0.5)
    return filtered + ((image - filtered) * rest + 128 >> 8)


name, strength, bits = sys.argv[1], int(sys.argv[2]), int(sys.argv[3])
image, result = map(read, sys.argv[4:6])
white = 2 ** bits - 1
down = bits - 8
narrow = np.minimum(image + (1 << down) // 2 >> down, 255)
at_8_bits = {
    "ENHANCEFILTERQVT6": lambda: third_size_detail(narrow, strength, 0.5),
    "ENHANCEFILTERQVT5HR": lambda: third_size_detail(narrow, strength, 1),
    "ENHANCEFILTERQVT5HS": lambda: morphological_contrast(narrow, strength),
    "ENHANCEFILTERPANOV1": lambda: top_hat(narrow, strength),
    "PANOSHARPNESS": lambda: peaks(inside(image >> down, 3, trimmed_mean)),
}
at_full_depth = {
    "SOFTENSHARPENFILTER": lambda: convolve(image, [0, -1, 0, -1, 5, -1, 0, -1, 0], 1, 1, strength / 127, white)
    if strength > 0 else convolve(image, [1] * 9, 9, 1, strength / -128, white),
    "EMBOSSCOLORFILTER": lambda: convolve(image, [-3, -2, 0, -1, 1, 1, 0, 2, 3], 1, 0, strength / 10, white),
}
if name in at_8_bits:
    expected = np.clip(at_8_bits[name](), 0, 255) << down
else:
    expected = at_full_depth[name]()
print(abs(expected - result).max())
