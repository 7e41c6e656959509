// A formatted text without a leader: in the scene, or fixed to the screen.
#pragma once

#include "Ze/Annotation/LeaderTextState.h"

class ZEx3daGeneralNoteState : public ZExLeaderTextState
{
    TQU_META(ZEx3daGeneralNoteState)

public:
    ZEx3daGeneralNoteState();

    // Where it stands on the screen: parts of the view's width and height, from the lower left corner. It stays there
    // when the view turns.
    bool IsOnScreen() const { return m_isOnScreen; }

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::GeneralNote; }
    bool NeedsGeometry() const override { return false; }
    void BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const override;
    void Describe(KYxDescription& description) const override;

    // --- For other modules
    void SetOnScreen(bool isOnScreen) { m_isOnScreen = isOnScreen; }
    const PkGePoint2d& GetScreenPoint() const { return m_screenPoint; }
    void SetScreenPoint(const PkGePoint2d& point) { m_screenPoint = point; }

private:
    TQuValue<bool> m_isOnScreen{this, false, "isOnScreen"};
    TQuValue<PkGePoint2d> m_screenPoint{this, {0.05, 0.95}, "screenPoint"};
};
