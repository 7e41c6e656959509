// Pictures whose brightness has no limit, as files hold them: one row after the other.
#pragma once

#include <memory>
#include <span>
#include <string>

class JOxImageRows
{
public:
    virtual ~JOxImageRows() = default;

    // Null when the file is no picture of the kind, or is larger than anybody needs.
    static std::unique_ptr<JOxImageRows> OpenHdr(const std::wstring& path);
    static std::unique_ptr<JOxImageRows> OpenExr(const std::wstring& path);

    int GetWidth() const { return m_width; }
    int GetHeight() const { return m_height; }

    // The next one from the top: red, green and blue for each pixel. False: the file is damaged.
    virtual bool Read(std::span<float> row) = 0;

protected:
    bool SetSize(int64_t width, int64_t height);

private:
    int m_width = 0, m_height = 0;
};
