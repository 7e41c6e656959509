/*
 * Draws a note either as letters in the scene or at a fixed place of the view. BuildDisplayList
 * chooses between the two: for the screen it adds one item that works out its position from the
 * size of the target whenever it is drawn, and for the scene it lays the letters out in a list of
 * their own, which AddTwoSided gets with the centre of their box.
 */
#include "Ze/Annotation/GeneralNoteState.h"

#include "VOData/DisplayList.h"
#include "VOData/DisplayListText.h"
#include "VOData/GraphicsContext.h"
#include "Windows/Text/Format.h"
#include "Ze/TextStyle.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZEx3daGeneralNoteState, ZExLeaderTextState)

ZEx3daGeneralNoteState::ZEx3daGeneralNoteState() = default;

namespace {
// Stands at the same place of the view, however that is turned.
class TextOnScreen : public VOxDisplayListText
{
public:
    TextOnScreen(const std::wstring& text, const PkGePoint2d& place, const ZExTextStyle& style, double scale)
        : VOxDisplayListText(text, {}), m_place(place)
    {
        constexpr double kPixelsPerCentimetre = 96 / 2.54;
        // The height is rounded to whole pixels: 0.35 cm at scale 1 gives 0.35 * 37.795 = 13.2, so
        // 13.
        SetStyle({.font = ToUtf8(style.GetFontFace()),
                  .height = std::round(style.GetFontSize() * kPixelsPerCentimetre * scale),
                  .isBold = style.IsBold(),
                  .isItalic = style.IsItalic(),
                  .hasUprightSymbols = !style.IsItalicizeSymbols()});
    }

    BBox GetBoxInView(const VOxGraphicsContext&, const PkGeMatrix3d&) override { return {}; }
    // With this and the empty box above, the text can't be picked in the view.
    bool OnQualify(VOxDLSelectionContext*, PkGePoint3d&) override { return false; }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*) override
    {
        JOxDrawTarget& target = *graphics->GetDrawTarget();
        constexpr double kDepth = 0; // before everything else
        // The place counts from the bottom but device rows from the top, hence 1 - y: {0.05, 0.95}
        // in a view of 1000 by 800 pixels is the point 50, 40.
        const PkGePoint3d point = target.DeviceToModel(
            PkGePoint3d{m_place.x * target.GetWidth(), (1 - m_place.y) * target.GetHeight(), kDepth});
        target.DrawText(point, 0, -GetSize().y, GetText(), GetStyle());
    }

private:
    const PkGePoint2d m_place;
};
} // namespace

void ZEx3daGeneralNoteState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    if (m_isOnScreen) {
        list.Add(TQuRef<VOxDisplayListItem>(new TextOnScreen(GetText(), m_screenPoint, *GetTextStyle(), place.scale)));
        return;
    }
    const TQuRef<VOxDisplayList> letters(new VOxDisplayList);
    const PkGePoint2d point{place.textPoint.x, place.textPoint.y};
    const BBox box = AddText(*letters, GetFormattedText(), GetLook(), point, 1, true);
    AddTwoSided(list, letters, box.Center());
}

void ZEx3daGeneralNoteState::Describe(KYxDescription& description) const
{
    ZExLeaderTextState::Describe(description);
    if (m_isOnScreen)
        description.Add(L"on screen", m_screenPoint.Get());
}
