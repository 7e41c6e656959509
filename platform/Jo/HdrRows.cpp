// Files of the type ".hdr": a text that says what follows, then rows in which red, green and blue of each pixel share
// an exponent. Rows may be packed.
#include "Jo/ImageRows.h"

#include "Windows/System/Path.h"

#include <cmath>
#include <fstream>

namespace {

using Rgbe = std::array<uint8_t, 4>;

// Decodes an ".hdr" file one row at a time. ReadHeader() checks the text, gathers the exposure and
// makes m_pixels one row long; Read() has ReadPixels() fill that buffer and turns it into floats.
// The first four bytes of a row decide whether it is packed by channel or uses the older repeated
// pixels. Rows come in the order of the file, as the stream only moves on.
class HdrRows : public JOxImageRows
{
public:
    explicit HdrRows(const std::wstring& path) : m_file(ToPath(path), std::ios::binary) {}

    bool ReadHeader();
    bool Read(std::span<float> row) override;

private:
    bool ReadPixels();
    bool ReadPackedChannel(int channel);
    bool ReadRepeatedPixels(Rgbe first);
    int TakeByte() { return m_file.get(); }
    Rgbe TakePixel();

    std::ifstream m_file;
    std::vector<Rgbe> m_pixels;
    double m_exposure = 1; // by which the pixels have been multiplied
};

bool HdrRows::ReadHeader()
{
    std::string line;
    if (!std::getline(m_file, line) || !line.starts_with("#?"))
        return false;
    constexpr std::string_view kFormat = "FORMAT=", kExposure = "EXPOSURE=";
    while (std::getline(m_file, line) && !line.empty()) {
        if (line.starts_with(kFormat) && line.substr(kFormat.size()) != "32-bit_rle_rgbe")
            return false;
        // Several such lines are multiplied: 2 and 4 give 8.
        if (line.starts_with(kExposure))
            m_exposure *= std::strtod(line.c_str() + kExposure.size(), nullptr);
    }
    // Read() divides by the exposure, so zero, negative and infinite ones count as 1.
    if (!std::isfinite(m_exposure) || m_exposure <= 0)
        m_exposure = 1;

    std::string y, x;
    int64_t height = 0, width = 0;
    if (!std::getline(m_file, line) || !(std::istringstream(line) >> y >> height >> x >> width))
        return false;
    if (y != "-Y" || x != "+X" || !SetSize(width, height)) // others begin in another corner
        return false;
    m_pixels.resize(static_cast<size_t>(width));
    return true;
}

Rgbe HdrRows::TakePixel()
{
    Rgbe pixel{};
    m_file.read(reinterpret_cast<char*>(pixel.data()), pixel.size());
    return pixel;
}

bool HdrRows::ReadPixels()
{
    const Rgbe first = TakePixel();
    if (!m_file)
        return false;
    const size_t width = m_pixels.size();
    // A packed row starts with 2, 2 and its width: 2, 2, 4, 0 stands for 4 * 256 + 0 = 1024
    // pixels. Otherwise these bytes are already the first pixel, which is why they are passed on.
    const bool isPacked = first[0] == 2 && first[1] == 2 && size_t(first[2] << 8 | first[3]) == width;
    if (!isPacked || width < 8)
        return ReadRepeatedPixels(first);
    for (int channel = 0; channel < 4; ++channel)
        if (!ReadPackedChannel(channel))
            return false;
    return true;
}

bool HdrRows::ReadPackedChannel(int channel)
{
    for (size_t i = 0; i < m_pixels.size();) {
        const int code = TakeByte();
        const bool isRun = code > 128;
        const size_t count = isRun ? code - 128 : code;
        // Code 131 repeats the next byte 3 times, code 5 is followed by 5 single bytes. Zero, the
        // end of the file (-1) and a count beyond the row fail.
        if (code <= 0 || count > m_pixels.size() - i)
            return false;
        int value = isRun ? TakeByte() : 0;
        for (const size_t end = i + count; i < end; ++i) {
            if (!isRun)
                value = TakeByte();
            m_pixels[i][channel] = static_cast<uint8_t>(value);
        }
    }
    return bool(m_file);
}

// The older way: a pixel 1, 1, 1, n repeats the one before it. Several in a row are the digits of one number.
bool HdrRows::ReadRepeatedPixels(Rgbe pixel)
{
    int shift = 0;
    for (size_t i = 0;;) {
        if (pixel[0] == 1 && pixel[1] == 1 && pixel[2] == 1) {
            // 1, 1, 1, 4 and then 1, 1, 1, 1 repeat 4 + 1 * 256 = 260 pixels. A fifth digit asks
            // for a whole row, which no longer fits.
            const size_t count = shift < 32 ? size_t(pixel[3]) << shift : m_pixels.size();
            if (i == 0 || count > m_pixels.size() - i)
                return false;
            std::fill_n(m_pixels.begin() + i, count, m_pixels[i - 1]);
            i += count;
            shift += 8;
        } else {
            m_pixels[i++] = pixel;
            shift = 0;
        }
        if (i == m_pixels.size())
            return true;
        // Taken only while the row isn't full, or the next row would lose its first pixel.
        pixel = TakePixel();
        if (!m_file)
            return false;
    }
}

bool HdrRows::Read(std::span<float> row)
{
    if (!ReadPixels())
        return false;
    for (size_t i = 0; i < m_pixels.size(); ++i) {
        const Rgbe& pixel = m_pixels[i];
        // With exposure 1, a byte of 128 and exponent 129 give 128 * 2^(129 - 136) = 1. Exponent 0
        // is black.
        const double unit = pixel[3] ? std::ldexp(1 / m_exposure, pixel[3] - 128 - 8) : 0;
        for (size_t channel = 0; channel < 3; ++channel)
            row[i * 3 + channel] = static_cast<float>(pixel[channel] * unit);
    }
    return true;
}

} // namespace

bool JOxImageRows::SetSize(int64_t width, int64_t height)
{
    constexpr int kLargest = 1 << 15;
    // Nothing is stored for a refused size, and what passes fits into an int.
    if (width < 1 || height < 1 || width > kLargest || height > kLargest)
        return false;
    m_width = static_cast<int>(width);
    m_height = static_cast<int>(height);
    return true;
}

std::unique_ptr<JOxImageRows> JOxImageRows::OpenHdr(const std::wstring& path)
{
    auto rows = std::make_unique<HdrRows>(path);
    return rows->ReadHeader() ? std::move(rows) : nullptr;
}
