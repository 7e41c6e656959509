#include "Jo/Texture.h"

#include <algorithm>
#include <cmath>
#include <numbers>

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
constexpr int64_t kPixel = 1 << kFraction;

// Moves along a row or a column of a picture in even steps.
class Walk
{
public:
    Walk(double from, double to, int count, int size, bool repeats) : m_end(size * kPixel), m_repeats(repeats)
    {
        if (!repeats) {
            m_place = Within(from, size);
            m_step = (Within(to, size) - m_place) / count;
            return;
        }
        const double start = from - std::floor(from / size) * size, step = std::fmod((to - from) / count, size);
        m_place = std::isfinite(start) ? std::min(int64_t(start * kPixel), m_end - 1) : 0;
        m_step = std::isfinite(step) ? int64_t(step * kPixel) : 0;
    }

    int64_t Get() const { return m_place; }
    void Go()
    {
        m_place += m_step;
        if (m_repeats && m_place >= m_end)
            m_place -= m_end;
        else if (m_repeats && m_place < 0)
            m_place += m_end;
    }
    int Next(int pixel) const { return (pixel + 1) * kPixel < m_end ? pixel + 1 : m_repeats ? 0 : pixel; }

private:
    // Also of what is no number, as where a picture is seen from its side.
    static int64_t Within(double value, int size)
    {
        return value > 0 ? int64_t(std::min(value, size - 1e-3) * kPixel) : 0;
    }

    int64_t m_place, m_step, m_end;
    bool m_repeats;
};

// Mixes the pixels around the place, so that enlarged ones have no steps.
inline uint32_t SmoothPixel(const Image& image, const Walk& column, const Walk& row)
{
    constexpr int kToPart = kFraction - 8;
    const int left = int(column.Get() >> kFraction), right = column.Next(left);
    const int upper = int(row.Get() >> kFraction), lower = row.Next(upper);
    const uint32_t part = column.Get() >> kToPart & 0xFF;
    return MixPixels(MixPixels(image.At(left, upper), image.At(right, upper), part),
                     MixPixels(image.At(left, lower), image.At(right, lower), part), row.Get() >> kToPart & 0xFF);
}
} // namespace

JOxTexture::JOxTexture(std::shared_ptr<const Image> picture)
    : m_picture(std::move(picture)),
      m_isOpaque(std::ranges::all_of(m_picture->pixels, [](uint32_t pixel) { return pixel >> 24 == 0xFF; }))
{
    for (const Image* last = m_picture.get(); last->width > 1 || last->height > 1; last = &m_smaller.back())
        m_smaller.push_back(Halve(*last));
}

// --- On surfaces -----------------------------------------------------------------------------------------------------

namespace {
// Seen from outside: to the right and up, for the six sides of a box.
PkGePoint2d OnSide(const PkGePoint3d& point, const PkGeVector3d& normal)
{
    const double x = std::abs(normal.x), y = std::abs(normal.y), z = std::abs(normal.z);
    if (z >= x && z >= y)
        return {normal.z < 0 ? -point.x : point.x, point.y};
    if (y >= x)
        return {normal.y < 0 ? point.x : -point.x, point.z};
    return {normal.x < 0 ? -point.y : point.y, point.z};
}
} // namespace

// What closes a cylinder has the picture as it is, not all its columns in one point.
static constexpr double kClosesCylinder = 0.95;

std::array<double, JOxTextureMap::kBorders> JOxTextureMap::GetBorders(const PkGePoint3d& point,
                                                                      const PkGeVector3d& normal) const
{
    const PkGeVector3d n = shape == Box || shape == Cylinder ? toShape * normal : PkGeVector3d();
    switch (shape) {
    case Plane:
        break;
    case Box:
        return {n.x - n.y, n.x + n.y, n.y - n.z, n.y + n.z, n.z - n.x, n.z + n.x};
    case Cylinder:
        return {(toShape * point).y, n.z - kClosesCylinder, n.z + kClosesCylinder};
    case Sphere:
        return {(toShape * point).y};
    }
    return {};
}

double JOxTextureMap::GetAngle(const PkGePoint3d& from, const PkGePoint3d& to) const
{
    const PkGePoint3d a = toShape * from, b = toShape * to;
    const double toA = std::hypot(a.x, a.y), toB = std::hypot(b.x, b.y);
    const double up = shape == Sphere ? std::abs(std::atan2(a.z, toA) - std::atan2(b.z, toB)) : 0;
    constexpr double kNearAxis = 0.05; // of the radius: nobody sees there how the picture lies
    if (std::max(toA, toB) < kNearAxis * radius)
        return up;
    const double around = std::abs(std::atan2(a.x * b.y - a.y * b.x, a.x * b.x + a.y * b.y));
    // On the way to the axis most of it turns at the end.
    const double unevenness = std::abs(toA - toB) / (toA + toB);
    return std::max(up, around * std::max(1.0, 4 * unevenness));
}

bool JOxTextureMap::IsCurvedAt(const PkGeVector3d& normal) const
{
    return shape == Sphere || (shape == Cylinder && std::abs((toShape * normal).z) <= kClosesCylinder);
}

std::array<PkGePoint2d, 3> JOxTextureMap::GetPlaces(const std::array<PkGePoint3d, 3>& triangle,
                                                    const PkGeVector3d& normal) const
{
    const std::array<PkGePoint3d, 3> corners{toShape * triangle[0], toShape * triangle[1], toShape * triangle[2]};
    const bool closesCylinder = shape == Cylinder && !IsCurvedAt(normal.normal());

    // No triangle reaches around the shape: all of it is where its middle is.
    const double middle =
        std::atan2(corners[0].y + corners[1].y + corners[2].y, corners[0].x + corners[1].x + corners[2].x);
    const auto getAngle = [&](const PkGePoint3d& point) {
        if (std::hypot(point.x, point.y) < 1e-7 * radius)
            return middle;
        const double angle = std::atan2(point.y, point.x);
        return angle - std::round((angle - middle) / (2 * std::numbers::pi)) * 2 * std::numbers::pi;
    };
    const auto lay = [&](const PkGePoint3d& point) -> PkGePoint2d {
        if (shape == Box || closesCylinder)
            return OnSide(point, toShape * normal);
        if (shape == Cylinder)
            return {getAngle(point) * radius, point.z};
        if (shape == Sphere)
            return {getAngle(point) * radius, std::atan2(point.z, std::hypot(point.x, point.y)) * radius};
        return {point.x, point.y};
    };
    const double sine = std::sin(rotation), cosine = std::cos(rotation);
    std::array<PkGePoint2d, 3> places;
    for (size_t i = 0; i < places.size(); ++i) {
        const PkGePoint2d laid = lay(corners[i]);
        const double x = laid.x - offsetX, y = laid.y - offsetY;
        places[i] = {(x * cosine + y * sine) / width, (x * sine - y * cosine) / height}; // rows count downwards
    }
    return places;
}

// Along another axis of the model for each side of a box, as the surfaces of the kernel have it.
PkGeVector3d JOxGetPictureRows(const PkGeVector3d& normal)
{
    const double x = std::abs(normal.x), y = std::abs(normal.y), z = std::abs(normal.z);
    const PkGeVector3d axis = z >= x && z >= y ? PkGeVector3d{1, 0, 0}
                              : y >= x         ? PkGeVector3d{0, 0, 1}
                                               : PkGeVector3d{0, 1, 0};
    return (axis - normal * axis.dotProduct(normal)).normal();
}

// --- On the screen ---------------------------------------------------------------------------------------------------

// How much each corner counts changes evenly over the screen, once it is divided by what all of them count.
JOxSeenTexture::JOxSeenTexture(std::shared_ptr<const JOxTexture> texture, const std::array<Corner, 3>& corners,
                               const std::array<PkGePoint2d, 3>& places, bool coversSurface, bool repeats)
    : m_texture(std::move(texture)), m_origin{}, m_alongX{}, m_alongY{}, m_coversSurface(coversSurface),
      m_repeats(repeats)
{
    const auto vector = [&](size_t i) {
        return PkGeVector3d{corners[i % 3].x, corners[i % 3].y, corners[i % 3].divisor};
    };
    for (size_t i = 0; i < corners.size(); ++i) {
        const PkGeVector3d part = vector(i + 1).crossProduct(vector(i + 2));
        const auto add = [&](Place& place, double weight) {
            place.x += places[i].x * weight;
            place.y += places[i].y * weight;
            place.divisor += weight;
        };
        add(m_alongX, part.x);
        add(m_alongY, part.y);
        add(m_origin, part.z);
    }
}

void JOxSeenTexture::GetRow(double x, double y, int count, uint32_t* colors) const
{
    constexpr int kEven = 16; // so many neighbours are as far from each other in the picture, also in perspective
    const Image& whole = *m_texture->m_picture;
    const auto placeAt = [&](int i) {
        const double column = x + i;
        const auto at = [&](double Place::* part) {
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
        const auto walk = [&](double start, double end, int size) {
            return Walk(start * size - middle, end * size - middle, length, size, m_repeats);
        };
        Walk column = walk(from.x, to.x, image.width), row = walk(from.y, to.y, image.height);
        uint32_t* color = colors + i;
        for (int k = 0; k < length; ++k, column.Go(), row.Go())
            if (!isEnlarged)
                color[k] = image.At(int(column.Get() >> kFraction), int(row.Get() >> kFraction));
            else
                color[k] = k % 3 ? color[k - 1] : SmoothPixel(image, column, row); // neighbours hardly differ
        from = to;
    }
}
