#include "Jo/ImageDesc.h"

#include "Jo/ImageRows.h"
#include "Windows/System/Path.h"

#include <cmath>
#include <cwctype>
#include <numbers>

namespace {

constexpr int kMostPixels = 1024;   // kept in each direction
constexpr float kBrightest = 65504; // of ".exr" files

std::wstring GetExtension(const std::wstring& path)
{
    std::wstring extension = FromPath(ToPath(path).extension());
    std::ranges::transform(extension, extension.begin(), [](wchar_t c) { return std::towlower(c); });
    return extension;
}

std::unique_ptr<JOxImageRows> Open(const std::wstring& path)
{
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
    JOxImageDesc image;
    image.m_width = file->GetWidth();
    image.m_height = file->GetHeight();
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

JOxColor JOxImageDesc::GetPixel(double right, double down) const
{
    const int column = std::clamp(static_cast<int>(right * m_columns), 0, m_columns - 1);
    const int row = std::clamp(static_cast<int>(down * m_rows), 0, m_rows - 1);
    const float* pixel = &m_pixels[(size_t(row) * m_columns + column) * 3];
    return {pixel[0], pixel[1], pixel[2], 1};
}

JOxColor JOxImageDesc::GetColor(const PkGeVector3d& direction) const
{
    if (m_pixels.empty() || direction.isZeroLength())
        return {};
    if (IsCross())
        return GetColorOfCross(direction);
    const PkGeVector3d way = direction.normal();
    const double turn = std::atan2(way.x, -way.z), polar = std::acos(std::clamp(way.y, -1.0, 1.0));
    return GetPixel(turn / (2 * std::numbers::pi) + 0.5, polar / std::numbers::pi);
}

JOxColor JOxImageDesc::GetColorOfCross(const PkGeVector3d& way) const
{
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
    const auto side = std::ranges::max_element(kSides, {}, [&](const Side& each) { return each.out.dotProduct(way); });
    const double distance = side->out.dotProduct(way);
    const double right = (side->right.dotProduct(way) / distance + 1) / 2;
    const double down = (side->down.dotProduct(way) / distance + 1) / 2;
    return GetPixel((side->column + std::clamp(right, 0.0, 0.999)) / 3, (side->row + std::clamp(down, 0.0, 0.999)) / 4);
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
            const double polar = (row + 0.5) / kRows * std::numbers::pi;
            const double turn = ((column + 0.5) / kColumns - 0.5) * 2 * std::numbers::pi;
            const JOxColor color =
                GetColor({std::sin(polar) * std::sin(turn), std::cos(polar), -std::sin(polar) * std::cos(turn)});
            panorama.insert(panorama.end(), {color.red, color.green, color.blue});
        }
    return JOxSurroundings::Of(kColumns, kRows, panorama);
}
