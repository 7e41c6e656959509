#include "Jo/Texture.h"

#include <algorithm>
#include <cmath>

namespace {
// Both colours are multiplied with their alpha. Of the second there are so many 256ths.
inline uint32_t MixPixels(uint32_t one, uint32_t other, uint32_t part)
{
    const uint32_t low = ((one & 0xFF00FF) * (256 - part) + (other & 0xFF00FF) * part) >> 8 & 0xFF00FF;
    const uint32_t high = (one >> 8 & 0xFF00FF) * (256 - part) + (other >> 8 & 0xFF00FF) * part;
    return low | (high & 0xFF00FF00);
}

uint32_t AverageOf(uint32_t a, uint32_t b, uint32_t c, uint32_t d)
{
    uint32_t average = 0;
    for (int shift = 0; shift < 32; shift += 8)
        average |= ((a >> shift & 0xFF) + (b >> shift & 0xFF) + (c >> shift & 0xFF) + (d >> shift & 0xFF) + 2) / 4
                   << shift;
    return average;
}

Image Halve(const Image& image)
{
    Image half((image.width + 1) / 2, (image.height + 1) / 2);
    for (int y = 0; y < half.height; ++y) {
        const int upper = 2 * y, lower = std::min(upper + 1, image.height - 1);
        for (int x = 0; x < half.width; ++x) {
            const int left = 2 * x, right = std::min(left + 1, image.width - 1);
            half.At(x, y) =
                AverageOf(image.At(left, upper), image.At(right, upper), image.At(left, lower), image.At(right, lower));
        }
    }
    return half;
}

constexpr int kFraction = 16; // bits behind the point of a place in a picture

// Also of what is no number, as where a picture is seen from its side.
inline int64_t Within(double value, double most)
{
    return value > 0 ? int64_t(std::min(value, most) * (1 << kFraction)) : 0;
}

// Mixes the pixels around the place, so that enlarged ones have no steps.
inline uint32_t SmoothPixel(const Image& image, int64_t x, int64_t y)
{
    constexpr int kToPart = kFraction - 8;
    const int left = int(x >> kFraction), right = std::min(left + 1, image.width - 1);
    const int upper = int(y >> kFraction), lower = std::min(upper + 1, image.height - 1);
    const uint32_t part = x >> kToPart & 0xFF;
    return MixPixels(MixPixels(image.At(left, upper), image.At(right, upper), part),
                     MixPixels(image.At(left, lower), image.At(right, lower), part), y >> kToPart & 0xFF);
}
} // namespace

JOxTexture::JOxTexture(std::shared_ptr<const Image> picture)
    : m_picture(std::move(picture)),
      m_isOpaque(std::ranges::all_of(m_picture->pixels, [](uint32_t pixel) { return pixel >> 24 == 0xFF; }))
{
    for (const Image* last = m_picture.get(); last->width > 1 || last->height > 1; last = &m_smaller.back())
        m_smaller.push_back(Halve(*last));
}

// A plane in perspective: the picture's corners, with their divisors, say where each of its points is seen. The inverse
// says which point is seen at a place; its length doesn't matter, since all is divided in the end.
JOxSeenTexture::JOxSeenTexture(std::shared_ptr<const JOxTexture> texture, const Corner& upperLeft,
                               const Corner& upperRight, const Corner& lowerLeft)
    : m_texture(std::move(texture))
{
    const PkGeVector3d origin{upperLeft.x, upperLeft.y, upperLeft.divisor};
    const PkGeVector3d right = PkGeVector3d{upperRight.x, upperRight.y, upperRight.divisor} - origin;
    const PkGeVector3d down = PkGeVector3d{lowerLeft.x, lowerLeft.y, lowerLeft.divisor} - origin;
    const PkGeVector3d x = down.crossProduct(origin), y = origin.crossProduct(right), z = right.crossProduct(down);
    m_alongX = {x.x, y.x, z.x};
    m_alongY = {x.y, y.y, z.y};
    m_origin = {x.z, y.z, z.z};
}

void JOxSeenTexture::GetRow(double x, double y, int count, uint32_t* colors) const
{
    constexpr int kEven = 16; // so many neighbours are as far from each other in the picture, also in perspective
    const Image& whole = *m_texture->m_picture;
    const auto placeAt = [&](int i) {
        const double column = x + i;
        const auto at = [&](double Place::*part) {
            return m_origin.*part + m_alongX.*part * column + m_alongY.*part * y;
        };
        const double divisor = at(&Place::divisor);
        return Place{at(&Place::x) / divisor, at(&Place::y) / divisor, divisor};
    };
    Place from = placeAt(0);
    for (int i = 0; i < count; i += kEven) {
        const int length = std::min(kEven, count - i);
        const Place to = placeAt(i + length);

        // The pixels of the picture between a place and its neighbours say from how far it is seen.
        const auto pixelsTo = [&](const Place& way) {
            const double across = (way.x - from.x * way.divisor) * whole.width;
            const double down = (way.y - from.y * way.divisor) * whole.height;
            return std::sqrt(across * across + down * down) / std::abs(from.divisor);
        };
        const double pixels = std::max(pixelsTo(m_alongX), pixelsTo(m_alongY));
        constexpr double kEnlarged = 0.34, kTooMany = 1.4;
        size_t level = 0;
        for (double rest = pixels; rest > kTooMany && level < m_texture->m_smaller.size(); rest /= 2)
            ++level;
        const Image& image = m_texture->GetLevel(level);

        const bool isEnlarged = pixels < kEnlarged;
        const double middle = isEnlarged ? 0.5 : 0; // of a pixel, where it has just its own colour
        const double lastColumn = image.width - 1e-3 - middle, lastRow = image.height - 1e-3 - middle;
        int64_t column = Within(from.x * image.width - middle, lastColumn);
        int64_t row = Within(from.y * image.height - middle, lastRow);
        const int64_t columnStep = (Within(to.x * image.width - middle, lastColumn) - column) / length;
        const int64_t rowStep = (Within(to.y * image.height - middle, lastRow) - row) / length;
        uint32_t* color = colors + i;
        if (!isEnlarged)
            for (int k = 0; k < length; ++k, column += columnStep, row += rowStep)
                color[k] = image.At(int(column >> kFraction), int(row >> kFraction));
        else
            for (int k = 0; k < length; ++k, column += columnStep, row += rowStep)
                color[k] = k % 3 ? color[k - 1] : SmoothPixel(image, column, row); // neighbours hardly differ
        from = to;
    }
}
