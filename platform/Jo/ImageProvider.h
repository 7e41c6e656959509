// What shows a picture of another program asks this for its pixels.
#pragma once

#include "Windows/Drawing/Image.h"

#include <filesystem>
#include <memory>
#include <span>
#include <string_view>

class JOxImageProvider
{
public:
    void SetImage(std::shared_ptr<const Image> image);
    const std::shared_ptr<const Image>& GetImage() const { return m_image; } // null: there is none
    bool HasAlpha() const { return m_hasAlpha; }                             // some of its pixels are translucent

private:
    std::shared_ptr<const Image> m_image;
    bool m_hasAlpha = false;
};

namespace JOxImageUtils {
bool IsImageFile(std::wstring_view extension); // with or without its dot
// A picture in the format of any of these files, or what remains of it; empty when there is none.
Image ReadImageFile(std::span<const std::byte> file);
Image ReadImageFile(const std::filesystem::path& path);
} // namespace JOxImageUtils
