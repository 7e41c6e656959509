// Files of the type ".exr".
#include "Jo/ImageRows.h"
#include "Windows/Text/Format.h"

#include <OpenEXR/ImfCRgbaFile.h>

namespace {

// Reads an ".exr" file row by row through OpenEXR's C interface. OpenExr() hands out a reader only
// when ReadHeader() has found a usable size, and each Read() then delivers the next row, from the
// top, as three floats per pixel. A file that can't be opened leaves m_file null, which
// ReadHeader() turns into a failure.
class ExrRows : public JOxImageRows
{
public:
    explicit ExrRows(const std::wstring& path) : m_file(ImfOpenInputFile(ToUtf8(path).c_str())) {}
    ~ExrRows() override
    {
        if (m_file)
            ImfCloseInputFile(m_file);
    }

    bool ReadHeader()
    {
        if (!m_file)
            return false;
        int right = 0, bottom = 0;
        ImfHeaderDataWindow(ImfInputHeader(m_file), &m_left, &m_top, &right, &bottom);
        // Both borders belong to the window, so 0 to 99 are 100 pixels; 64 bits keep the
        // difference from overflowing.
        if (!SetSize(int64_t(right) - m_left + 1, int64_t(bottom) - m_top + 1))
            return false;
        m_pixels.resize(static_cast<size_t>(GetWidth()));
        return true;
    }

    bool Read(std::span<float> row) override
    {
        // All rows go to the same place, since they are a distance of 0 apart.
        ImfRgba* const origin = m_pixels.data() - m_left;
        const int y = m_top + m_next++;
        // Pixel x goes to origin + x, so column m_left lands on m_pixels[0].
        if (!ImfInputSetFrameBuffer(m_file, origin, 1, 0) || !ImfInputReadPixels(m_file, y, y))
            return false;
        for (size_t i = 0; i < m_pixels.size(); ++i) {
            const ImfRgba& pixel = m_pixels[i];
            row[i * 3] = ImfHalfToFloat(pixel.r);
            row[i * 3 + 1] = ImfHalfToFloat(pixel.g);
            row[i * 3 + 2] = ImfHalfToFloat(pixel.b);
        }
        return true;
    }

private:
    ImfInputFile* m_file;
    std::vector<ImfRgba> m_pixels;
    int m_left = 0, m_top = 0;
    int m_next = 0;
};

} // namespace

std::unique_ptr<JOxImageRows> JOxImageRows::OpenExr(const std::wstring& path)
{
    auto rows = std::make_unique<ExrRows>(path);
    return rows->ReadHeader() ? std::move(rows) : nullptr;
}
