/*
 * Sets the place and size of a picture together, without touching its item or look, and describes
 * it in words, with the priority left out when it is 0.
 */
#include "ky/Text/PlacedPicture.h"

#include "ky/Description.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxPlacedPicture, KYxFollower)

KYxPlacedPicture::KYxPlacedPicture() = default;

void KYxPlacedPicture::Place(const PkGePoint3d& upperLeft, double width, double height)
{
    m_upperLeft = upperLeft;
    m_width = width;
    m_height = height;
}

std::wstring KYxPlacedPicture::Describe() const
{
    KYxDescription description(L"picture", GetName());
    description.Add(L"at", m_upperLeft.Get()).Add(L"width", m_width).Add(L"height", m_height);
    if (m_priority)
        description.Add(L"priority", m_priority);
    return description;
}
