/*
 * Measures and paints the fields, and takes the display down when a field that it shows is
 * destroyed. ComputeSize has to run before Draw, which makes its rectangle from the stored size;
 * the Paint of an edit field also relies on the control offset and width that its Measure left
 * behind. Draw returns the width, from which a caller can place the next field. A position field
 * has no look of its own and passes both steps on to its linked field.
 */
#include "ZOUI/MiniToolbar/HeadsUpDisplayField.h"

#include "MFC/DC.h"
#include "ZOUI/MiniToolbar/HUDFieldDialogBase.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

#include <algorithm>

namespace {

constexpr int kTextMargin = 5; // of texts, to both sides
constexpr int kEditMargin = 3; // as in the edit that takes the value's place
constexpr int kLineMargin = 3;
constexpr int kFieldIconSize = 16;
constexpr int kLeastControlWidth = 60;
constexpr COLORREF kBorder = RGB(150, 150, 150);
constexpr COLORREF kActiveBorder = RGB(30, 110, 200);

int GetLineHeight(CDC& dc)
{
    // All fields in a strip get the same height from this with the same font: a digit 16 high
    // gives 16 + 2 * 3 = 22.
    return dc.GetTextExtent(L"0").cy + 2 * kLineMargin;
}

void DrawLine(CDC& dc, CRect place, const CString& text, int margin = kTextMargin)
{
    place.DeflateRect(margin, 0);
    dc.SetBkMode(TRANSPARENT);
    dc.DrawText(text, place, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

} // namespace

ZOxHeadsUpDisplayField::~ZOxHeadsUpDisplayField()
{
    // Cancelling sets m_display to null in all fields of the display, so those destroyed after
    // this one skip it.
    if (m_display)
        m_display->CancelHUD(m_display->GetCallback());
}

int ZOxHeadsUpDisplayField::Draw(CDC& dc, CPoint origin)
{
    m_rect = CRect(origin, m_size);
    Paint(dc, m_rect);
    return m_size.cx;
}

CSize ZOxHeadsUpDisplayInformationField::Measure(CDC& dc)
{
    return m_text.IsEmpty() ? CSize() : CSize(dc.GetTextExtent(m_text).cx + 2 * kTextMargin, GetLineHeight(dc));
}

void ZOxHeadsUpDisplayInformationField::Paint(CDC& dc, const CRect& place) const
{
    dc.FillSolidRect(place, s_Gray);
    dc.SetTextColor(s_Black);
    DrawLine(dc, place, m_text);
}

ZOxHeadsUpDisplayImageField::~ZOxHeadsUpDisplayImageField()
{
    DestroyIcon(m_icon);
}

CSize ZOxHeadsUpDisplayImageField::Measure(CDC& dc)
{
    return {kFieldIconSize + 2 * kLineMargin, std::max(GetLineHeight(dc), kFieldIconSize)};
}

void ZOxHeadsUpDisplayImageField::Paint(CDC& dc, const CRect& place) const
{
    dc.FillSolidRect(place, s_Gray);
    // Centred in the height: from top 0 to bottom 22 the icon starts at (0 + 22 - 16) / 2 = 3.
    if (m_icon)
        dc.DrawState({place.left + kLineMargin, (place.top + place.bottom - kFieldIconSize) / 2},
                     {kFieldIconSize, kFieldIconSize}, m_icon, DSS_NORMAL);
}

// --- Fields that are typed -----------------------------------------------------------------------------------------

void ZOxHeadsUpDisplayEditField::CancelEditing()
{
    if (ZOxHUDFieldDialogBase* dialog = m_display ? m_display->GetHUDFieldDialog() : nullptr)
        dialog->EndEditing(this);
}

CString ZOxHeadsUpDisplayEditField::GetLeadingText() const
{
    // Hiding headers leaves the text before the value in place. A field that no display shows
    // counts its header in.
    return (!m_display || m_display->ShowsHeaders() ? m_header : CString()) + m_preValue;
}

CSize ZOxHeadsUpDisplayEditField::Measure(CDC& dc)
{
    const int height = GetLineHeight(dc);
    const auto measure = [&](const CString& text) {
        // With a lock width the texts around the control get no room, and Paint then skips their
        // empty rectangles.
        return text.IsEmpty() || LockControl() ? 0 : dc.GetTextExtent(text).cx + 2 * kTextMargin;
    };
    m_controlOffset = measure(GetLeadingText());
    // Room for one more character, so that the text doesn't scroll as it grows.
    const int textWidth = dc.GetTextExtent(m_value + L"0").cx + 2 * kTextMargin;
    m_controlSize = {LockControl() ? m_lockWidth : std::max(textWidth, kLeastControlWidth), height};
    // Without a lock width, texts of 30 before, 35 for the value with its extra digit and 20 after
    // give 40 + 60 + 30 = 130, as 35 + 10 is raised to the least width of 60.
    return {m_controlOffset + m_controlSize.cx + measure(m_postValue), height};
}

void ZOxHeadsUpDisplayEditField::Paint(CDC& dc, const CRect& place) const
{
    CRect leading = place, control = place, trailing = place;
    leading.right = control.left = place.left + m_controlOffset;
    trailing.left = control.right = control.left + m_controlSize.cx;
    const auto drawText = [&](const CRect& rect, const CString& text) {
        if (rect.IsRectEmpty())
            return;
        dc.FillSolidRect(rect, s_Gray);
        dc.SetTextColor(s_Black);
        DrawLine(dc, rect, text);
    };
    drawText(leading, GetLeadingText());
    drawText(trailing, m_postValue);
    const bool isActive = m_display && m_display->GetActiveField() == this;
    // The border is what remains of this fill once the inside, one pixel smaller on each side, is
    // painted over it. The rectangle then grows back, so that the text margin counts from the
    // outer edge.
    dc.FillSolidRect(control, isActive ? kActiveBorder : kBorder);
    control.DeflateRect(1, 1);
    dc.FillSolidRect(control, m_isEditable && !m_isLocked ? s_White : s_Gray);
    control.InflateRect(1, 1);
    dc.SetTextColor(m_hasError ? s_Red : s_Black);
    DrawLine(dc, control, m_value, kEditMargin);
}

void ZOxHeadsUpDisplayRVECField::SetValue(const CString& value)
{
    ZOxHeadsUpDisplayEditField::SetValue(value);
    // Compared with the stored original, not with the value before: with "5 cm" stored, setting "5
    // cm" keeps the special text and "6 cm" drops it for good.
    if (value != m_originalValue)
        m_specialDisplayValue.Empty();
}

void ZOxHeadsUpDisplayPositionField::Paint(CDC& dc, const CRect& place) const
{
    // Only the corner of the place is used; the linked field draws in its own size and remembers
    // its own rectangle.
    if (m_linked)
        m_linked->Draw(dc, place.TopLeft());
}
