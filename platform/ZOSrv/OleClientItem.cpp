#include "ZOSrv/OleClientItem.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZOxSavedClientItem, TQuIDed)

ZOxSavedClientItem::ZOxSavedClientItem() = default;

void ZOxSavedClientItem::Define(uint32_t number, const Image& image)
{
    m_number = number;
    const std::vector<std::byte> png = image.ToPng();
    m_png = std::string(reinterpret_cast<const char*>(png.data()), png.size());
}

Image ZOxSavedClientItem::GetImage() const
{
    return Image::ReadPng(std::as_bytes(std::span(m_png.Get())));
}
