/*
 * Loads a picture of the surroundings and tells what colour lies in a direction. Load() shrinks
 * the picture while it reads the rows, to at most kMostPixels each way. Find() turns a direction
 * into a place among the kept pixels and GetPixel() keeps neighbours within bounds; GetColor() and
 * GetSmoothColor() rest on both. GetSurroundings() sums the picture up, and for a cross first
 * samples it into a small panorama. The shape is judged by the size in the file, since the kept
 * size is rounded.
 */
#include "Jo/ImageDesc.h"

#include "Jo/ImageRows.h"
#include "Windows/System/Path.h"

#include <cmath>
#include <cwctype>
#include <numbers>
#include <tuple>

namespace {

constexpr int kMostPixels = 2048;   // kept in each direction
constexpr float kBrightest = 65504; // of ".exr" files

std::wstring GetExtension(const std::wstring& path)
{
    std::wstring extension = FromPath(ToPath(path).extension());
    std::ranges::transform(extension, extension.begin(), [](wchar_t c) { return std::towlower(c); });
    return extension;
}

std::unique_ptr<JOxImageRows> Open(const std::wstring& path)
{
    // Whatever isn't ".exr" goes to the other reader, which turns it away if its first line
    // doesn't fit.
    return GetExtension(path) == L".exr" ? JOxImageRows::OpenExr(path) : JOxImageRows::OpenHdr(path);
}

} // namespace

bool JOxImageDesc::IsEnvironmentFile(const std::wstring& path)
{
    const std::wstring extension = GetExtension(path);
    return extension == L".hdr" || extension == L".exr";
}

bool JOxImageDesc::Load(const std::wstring& path)
{
    const std::unique_ptr<JOxImageRows> file = Open(path);
    if (!file)
        return false;
    // Filled apart from this object, so that a file that breaks off midway changes nothing here.
    JOxImageDesc image;
    image.m_width = file->GetWidth();
    image.m_height = file->GetHeight();
    // Rounded up: 5000 columns give (5000 + 2047) / 2048 = 3, and 5000 / 3 = 1666 are kept. A very
    // narrow picture still keeps one column or row.
    const int step = (std::max(image.m_width, image.m_height) + kMostPixels - 1) / kMostPixels;
    image.m_columns = std::max(1, image.m_width / step);
    image.m_rows = std::max(1, image.m_height / step);
    image.m_pixels.resize(size_t(image.m_columns) * image.m_rows * 3);

    // Each kept pixel is the mean of those that it stands for.
    std::vector<float> row(size_t(image.m_width) * 3);
    std::vector<int> counts(size_t(image.m_columns) * image.m_rows);
    for (int y = 0; y < image.m_height; ++y) {
        if (!file->Read(row))
            return false;
        const size_t keptRow = size_t(std::min(y / step, image.m_rows - 1)) * image.m_columns;
        for (int x = 0; x < image.m_width; ++x) {
            // The last kept column also takes the rest: 4998 / 3 would be 1666, one too far, and
            // becomes 1665. So the counts differ, but none is 0 when they divide below.
            const size_t kept = keptRow + std::min(x / step, image.m_columns - 1);
            ++counts[kept];
            for (size_t channel = 0; channel < 3; ++channel) {
                const float value = row[size_t(x) * 3 + channel];
                if (value > 0) // and not NaN
                    image.m_pixels[kept * 3 + channel] += std::min(value, kBrightest);
            }
        }
    }
    for (size_t i = 0; i < image.m_pixels.size(); ++i)
        image.m_pixels[i] /= counts[i / 3];
    *this = std::move(image);
    return true;
}

JOxImageDesc::Place JOxImageDesc::Find(const PkGeVector3d& direction) const
{
    if (!IsCross()) {
        const PkGeVector3d way = direction.normal();
        // Towards -z the turn is 0, the middle column; towards +x it is a quarter turn, at 0.75 of
        // the width. Rounding may leave way.y slightly above 1, where acos() would give NaN.
        const double turn = std::atan2(way.x, -way.z), polar = std::acos(std::clamp(way.y, -1.0, 1.0));
        return {(turn / (2 * std::numbers::pi) + 0.5) * m_columns,
                polar / std::numbers::pi * m_rows,
                0,
                0,
                m_columns,
                m_rows};
    }
    // Where the sides lie in the cross, and which ways are right and down on each.
    struct Side
    {
        PkGeVector3d out, right, down;
        int column, row;
    };
    static const Side kSides[] = {
        {{0, 1, 0}, {1, 0, 0}, {0, 0, -1}, 1, 0},  {{-1, 0, 0}, {0, 0, -1}, {0, -1, 0}, 0, 1},
        {{0, 0, -1}, {1, 0, 0}, {0, -1, 0}, 1, 1}, {{1, 0, 0}, {0, 0, 1}, {0, -1, 0}, 2, 1},
        {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}, 1, 2},  {{0, 0, 1}, {1, 0, 0}, {0, 1, 0}, 1, 3},
    };
    // The side that faces the direction most. Its distance is above 0 for any direction with a
    // length, and the callers turn away those without.
    const auto side =
        std::ranges::max_element(kSides, {}, [&](const Side& each) { return each.out.dotProduct(direction); });
    const double distance = side->out.dotProduct(direction);
    // Dividing by the distance puts the point onto the side, from -1 to 1, here made 0 to 1.
    // Direction (0.5, 0, -1) meets the side towards -z at 0.75, hence (1 + 0.75) / 3 of the width.
    const double right = (side->right.dotProduct(direction) / distance + 1) / 2;
    const double down = (side->down.dotProduct(direction) / distance + 1) / 2;
    return {(side->column + right) / 3 * m_columns, (side->row + down) / 4 * m_rows,
            side->column * m_columns / 3,           side->row * m_rows / 4,
            (side->column + 1) * m_columns / 3,     (side->row + 1) * m_rows / 4};
}

JOxColor JOxImageDesc::GetPixel(const Place& place, int column, int row) const
{
    // In a cross the neighbouring pixels may belong to another side or to an empty corner, so the
    // column stays on its side. The max() keeps the range valid where a side is left without
    // pixels. In a panorama column -1 becomes the last one.
    const int x = IsCross() ? std::clamp(column, place.left, std::max(place.right - 1, place.left))
                            : (column + m_columns) % m_columns; // a panorama goes on with its other end
    const int y = std::clamp(row, place.top, std::max(place.bottom - 1, place.top));
    const float* pixel = &m_pixels[(size_t(y) * m_columns + x) * 3];
    return {pixel[0], pixel[1], pixel[2], 1};
}

JOxColor JOxImageDesc::GetColor(const PkGeVector3d& direction) const
{
    if (m_pixels.empty() || direction.isZeroLength())
        return {};
    const Place place = Find(direction);
    return GetPixel(place, int(place.column), int(place.row));
}

JOxColor JOxImageDesc::GetSmoothColor(const PkGeVector3d& direction) const
{
    if (m_pixels.empty() || direction.isZeroLength())
        return {};
    const Place place = Find(direction);
    // Middles lie at halves: 10.2 is between 9.5 and 10.5, so left is 9 and right 0.7, which takes
    // 30% from column 9 and 70% from column 10.
    const double left = std::floor(place.column - 0.5), top = std::floor(place.row - 0.5);
    const auto right = float(place.column - 0.5 - left), down = float(place.row - 0.5 - top);
    JOxColor mean{0, 0, 0, 1};
    for (const auto& [column, row, part] :
         {std::tuple(0, 0, (1 - right) * (1 - down)), std::tuple(1, 0, right * (1 - down)),
          std::tuple(0, 1, (1 - right) * down), std::tuple(1, 1, right * down)}) {
        const JOxColor pixel = GetPixel(place, int(left) + column, int(top) + row);
        mean.red += pixel.red * part;
        mean.green += pixel.green * part;
        mean.blue += pixel.blue * part;
    }
    return mean;
}

JOxSurroundings JOxImageDesc::GetSurroundings() const
{
    if (m_pixels.empty())
        return {};
    if (IsPanorama())
        return JOxSurroundings::Of(m_columns, m_rows, m_pixels);

    constexpr int kRows = 64, kColumns = 2 * kRows; // enough for the mean of each side
    std::vector<float> panorama;
    for (int row = 0; row < kRows; ++row)
        for (int column = 0; column < kColumns; ++column) {
            // The reverse of what Find() does for a panorama, taken at the middle of each pixel.
            const double polar = (row + 0.5) / kRows * std::numbers::pi;
            const double turn = ((column + 0.5) / kColumns - 0.5) * 2 * std::numbers::pi;
            const JOxColor color =
                GetColor({std::sin(polar) * std::sin(turn), std::cos(polar), -std::sin(polar) * std::cos(turn)});
            panorama.insert(panorama.end(), {color.red, color.green, color.blue});
        }
    return JOxSurroundings::Of(kColumns, kRows, panorama);
}
