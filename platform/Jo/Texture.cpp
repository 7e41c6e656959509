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

// Also of what is no number, as where a picture is seen from its side.
inline int Within(double value, int most)
{
    return value > 0 ? int(std::min<double>(value, most)) : 0;
}

inline uint32_t NearestPixel(const Image& image, double x, double y)
{
    return image.At(Within(x * image.width, image.width - 1), Within(y * image.height, image.height - 1));
}

// Mixes the pixels around the place, so that enlarged ones have no steps.
inline uint32_t SmoothPixel(const Image& image, double x, double y)
{
    constexpr int kUnit = 256;
    const int column = Within((x * image.width - 0.5) * kUnit, (image.width - 1) * kUnit);
    const int row = Within((y * image.height - 0.5) * kUnit, (image.height - 1) * kUnit);
    const int left = column / kUnit, right = std::min(left + 1, image.width - 1);
    const int upper = row / kUnit, lower = std::min(upper + 1, image.height - 1);
    const uint32_t part = column % kUnit;
    return MixPixels(MixPixels(image.At(left, upper), image.At(right, upper), part),
                     MixPixels(image.At(left, lower), image.At(right, lower), part), row % kUnit);
}
} // namespace

JOxTexture::JOxTexture(Image picture)
    : m_isOpaque(std::ranges::all_of(picture.pixels, [](uint32_t pixel) { return pixel >> 24 == 0xFF; }))
{
    m_levels.push_back(std::move(picture));
    while (m_levels.back().width > 1 || m_levels.back().height > 1)
        m_levels.push_back(Halve(m_levels.back()));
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
    constexpr int kSameSize = 4; // neighbours that are looked up in the same level
    const Image& whole = m_texture->m_levels.front();
    const auto at = [&](double Place::*part) { return m_origin.*part + m_alongX.*part * x + m_alongY.*part * y; };
    Place place{at(&Place::x), at(&Place::y), at(&Place::divisor)};
    for (int i = 0; i < count;) {
        // The pixels of the picture between this place and its neighbours.
        const double scale = 1 / place.divisor, u = place.x * scale, v = place.y * scale;
        const auto pixelsTo = [&](const Place& way) {
            return std::hypot((way.x - u * way.divisor) * scale * whole.width,
                              (way.y - v * way.divisor) * scale * whole.height);
        };
        const double pixels = std::max(pixelsTo(m_alongX), pixelsTo(m_alongY));
        constexpr double kEnlarged = 0.34, kTooMany = 1.4;
        size_t level = 0;
        for (double rest = pixels; rest > kTooMany && level + 1 < m_texture->m_levels.size(); rest /= 2)
            ++level;
        const Image& image = m_texture->m_levels[level];
        const auto fill = [&](auto pixelAt) {
            for (const int end = std::min(count, i + kSameSize); i < end; ++i) {
                const double byDivisor = 1 / place.divisor;
                colors[i] = pixelAt(image, place.x * byDivisor, place.y * byDivisor);
                place.x += m_alongX.x;
                place.y += m_alongX.y;
                place.divisor += m_alongX.divisor;
            }
        };
        if (pixels < kEnlarged)
            fill([](const Image& from, double s, double t) { return SmoothPixel(from, s, t); });
        else
            fill([](const Image& from, double s, double t) { return NearestPixel(from, s, t); });
    }
}
