// Where the arrowheads and the text of a dimension stand when there is no room between its ends. That depends on the
// view, since some keep their size on the screen.
#pragma once

#include "VOData/DisplayListLabelledLine.h"
#include "VOData/PickVolume.h"
#include "Ze/ArrowHeadState.h"

#include <memory>
#include <optional>

class VOxDisplayList;

class ZExDimensionRoom : public std::enable_shared_from_this<ZExDimensionRoom>
{
public:
    struct Arrow
    {
        PkGePoint3d tip;
        PkGeVector3d direction;
    };

    // With a single arrow there is always room.
    ZExDimensionRoom(std::vector<Arrow> arrows, const ZExArrowHeadState* head, const VOxLineLabel& label)
        : m_arrows(std::move(arrows)), m_head(head ? head->GetSize() : ZExArrowHeadState::Size()), m_label(label)
    {
    }

    struct Layout
    {
        bool areArrowsOutside = false;
        std::optional<PkGePoint3d> text{}; // beside an arrow or clear of it; nothing: it stays where it is
    };
    Layout Find(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const;

    void HoldText(VOxDisplayList& text) const; // which then stands as the layout says
    void AddLine(VOxDisplayList& list, const std::vector<PkGePoint3d>& points, uint32_t tag) const;
    void AddArrow(VOxDisplayList& list, const TQuRef<VOxDisplayListItem>& head, const Arrow& arrow) const;

private:
    class TextAttr;
    class HeadAttr;
    class Line;
    class OutsideLines;

    const std::vector<Arrow> m_arrows;
    const ZExArrowHeadState::Size m_head;
    const VOxLineLabel m_label;
};
