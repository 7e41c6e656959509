/*
 * Shows a triad to assistive programs as one group element with a child for each hot zone that had
 * a value to read or set when the group was made. Text set on a child goes to the triad as a
 * programmatic drag. In the other direction, the start, value changes and end of a drag find the
 * child by its zone and post events on it. A value event needs an earlier start, which records the
 * text that later changes are compared with.
 */
#include "Command/Triad/TriadAccessible.h"

#include "Command/Triad/TriadModifierImpl.h"
#include "QojUia/Accessible.h"
#include "Windows/Text/Format.h"

using T = WAxTriadTypes;

namespace {
constexpr std::pair<T::EHotZone, const wchar_t*> kItems[] = {
    {T::DragX, L"DragX"},
    {T::DragY, L"DragY"},
    {T::DragZ, L"DragZ"},
    {T::RotateX, L"RotateX"},
    {T::RotateY, L"RotateY"},
    {T::RotateZ, L"RotateZ"},
    {T::RotateSphere, L"RotateSphere"},
    {T::Scale, L"Scale"},
    {T::ScaleX, L"ScaleX"},
    {T::ScaleY, L"ScaleY"},
    {T::ScaleZ, L"ScaleZ"},
    {T::ScaleYZ, L"ScaleYZ"},
    {T::ScaleXZ, L"ScaleXZ"},
    {T::ScaleXY, L"ScaleXY"},
    {T::eFollowEdge, L"eFollowEdge"},
    {T::eFollowEdgesSphere, L"eFollowEdgesSphere"},
    {T::eDragRadius, L"eDragRadius"},
};
} // namespace

QVxTriadItemAccessible::QVxTriadItemAccessible(UiaAccessibleBase* parent, QVxTriadModifierImpl& triad, EHotZone zone,
                                               const wchar_t* name)
    : UiaAccessibleBase({}, Handle, parent), m_triad(triad), m_zone(zone)
{
    SetStaticText(name);
}

std::wstring QVxTriadItemAccessible::_GenerateAutomationId() const
{
    return L"QVxTriadItemAccessible_" + FromUtf8(m_triad.InternalName()) + GetText();
}

std::wstring QVxTriadItemAccessible::GetGestureValue() const
{
    return m_triad.GetEquation(m_zone);
}

void QVxTriadItemAccessible::SetGestureValue(const std::wstring& text)
{
    m_triad.ApplyDrag(text, {}, {}, m_zone, true);
}

void QVxTriadItemAccessible::TellValue()
{
    const std::wstring value = GetGestureValue();
    const std::wstring old = std::exchange(m_toldValue, value);
    if (value != old)
        UiaAccessible::PostPropertyChangedEvent(*this, UiaEvent::GestureValueProperty, old, value);
}

QVxTriadAccessible::QVxTriadAccessible(UiaAccessibleBase* parent, QVxTriadModifierImpl& triad)
    : UiaAccessibleBase({}, Group, parent), m_triad(triad)
{
    SetStaticText(L"Triad");
    // The masks are read once, here. A zone that is added to them later gets no element, and its
    // drag events find nothing and are dropped.
    for (const auto& [zone, name] : kItems)
        if ((triad.SelectableTriadSegments() | triad.AssociatedTriadSegments()) & zone)
            new QVxTriadItemAccessible(this, triad, zone, name); // belongs to this element
}

std::wstring QVxTriadAccessible::_GenerateAutomationId() const
{
    return L"QVxTriadAccessible_" + FromUtf8(m_triad.InternalName()) + GetText();
}

QVxTriadItemAccessible* QVxTriadAccessible::FindItem(EHotZone zone) const
{
    // The children are cast without a check, so nothing but items may be put below this element.
    // The zone is compared as a whole, so a mask of several zones finds nothing.
    for (size_t i = GetChildCount(); i-- > 0;)
        if (auto* item = static_cast<QVxTriadItemAccessible*>(GetChild(i)); item->GetHotZone() == zone)
            return item;
    return nullptr;
}

void QVxTriadAccessible::OnDragStarted(EHotZone zone)
{
    if (QVxTriadItemAccessible* item = FindItem(zone)) {
        // The text at the start counts as known to clients. If it is "10" here, a drag that leaves
        // it at "10" posts nothing, and one that makes it "12" posts "10" as old and "12" as new.
        item->m_toldValue = item->GetGestureValue();
        UiaAccessible::PostEvent(*item, UiaEvent::DragStarted);
    }
}

void QVxTriadAccessible::OnValueChanged(EHotZone zone)
{
    if (QVxTriadItemAccessible* item = m_triad.IsDragging() ? FindItem(zone) : nullptr)
        item->TellValue();
}

void QVxTriadAccessible::OnDragEnded(EHotZone zone)
{
    if (QVxTriadItemAccessible* item = FindItem(zone))
        UiaAccessible::PostEvent(*item, UiaEvent::DragEnded);
}
