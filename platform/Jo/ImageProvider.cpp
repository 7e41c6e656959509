/*
 * Holds a shared picture along with whether it is translucent anywhere, and recognises picture
 * files by their extension.
 */
#include "Jo/ImageProvider.h"

#include <algorithm>
#include <array>
#include <cwctype>

void JOxImageProvider::SetImage(std::shared_ptr<const Image> image)
{
    m_image = std::move(image);
    // Scanned once here, so HasAlpha needs no search; null counts as opaque.
    m_hasAlpha = m_image && std::ranges::any_of(m_image->pixels, [](uint32_t pixel) { return pixel >> 24 != 0xFF; });
}

bool JOxImageUtils::IsImageFile(std::wstring_view extension)
{
    if (extension.starts_with(L'.'))
        extension.remove_prefix(1);
    constexpr std::array<std::wstring_view, 7> kExtensions{L"png", L"bmp", L"jpg", L"jpeg", L"gif", L"tif", L"tiff"};
    return std::ranges::any_of(kExtensions, [&](std::wstring_view each) {
        // Only the given letters are lowered, so kExtensions must stay in lower case.
        return std::ranges::equal(each, extension, {}, {}, [](wchar_t letter) { return std::towlower(letter); });
    });
}
