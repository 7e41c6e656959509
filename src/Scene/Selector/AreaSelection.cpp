/*
 * Shows the rectangle while the mouse moves and turns it into a selection set at the end. The
 * point of the press is the fixed corner: drawing and selecting both dereference it, so they need
 * a press before them and must come before the release, which clears it. On which side of that
 * point the mouse is decides the line style, the fill and how strictly is selected.
 */
#include "Scene/Selector/AreaSelection.h"

#include "KU/SelectionFilter.h"
#include "VO/SceneView.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

void QVxAreaSelection::Release()
{
    m_display.RemoveAll();
    m_start.reset();
    m_isDrawing = false;
}

void QVxAreaSelection::Draw(CPoint end, const JOxColor& color)
{
    // Each call draws the rectangle anew; without this those of earlier mouse positions would stay
    // visible.
    m_display.RemoveAll();
    const bool isLeftwards = end.x < m_start->x;
    const auto pattern = isLeftwards ? JOxLineStyle::kShortDashed : JOxLineStyle::kSolid;
    const PkGePoint3d corners[] = {{double(m_start->x), double(m_start->y), 0},
                                   {double(end.x), double(m_start->y), 0},
                                   {double(end.x), double(end.y), 0},
                                   {double(m_start->x), double(end.y), 0}};
    // The remainder closes the outline: for i = 3 the line goes back to corner 0.
    for (int i = 0; i < 4; ++i)
        m_display.AddLine(corners[i], corners[(i + 1) % 4], pattern, color);

    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const JOxColor fill = isLeftwards ? scheme.GetInclusiveSelectionColor() : scheme.GetExclusiveSelectionColor();
    if (fill.alpha > 0)
        m_display.AddRect(corners[0], corners[2], JOxLineStyle::kSolid, fill);
}

SmartPtr<ZOxSelectionSet> QVxAreaSelection::Select(VOxSceneView& view, CPoint end, ZOxSelectionFilter& filter) const
{
    CRect area(*m_start, end);
    // A drag up or to the left gives a right edge smaller than the left one, and the strips below
    // count on ordered edges.
    area.NormalizeRect();
    const auto selected = MakeCounted<ZOxSelectionSet>();
    view.Select(area, selected, &filter);
    if (end.x <= m_start->x)
        return selected;

    // What reaches into a narrow frame around the rectangle isn't covered whole.
    constexpr int kFrame = 3;
    const auto partial = MakeCounted<ZOxSelectionSet>();
    filter.GetPartialSelections(partial);
    // The strips lie outside the area. For one from (10, 10) to (50, 40) the upper strip covers x
    // 7 to 53 and y 7 to 10, corners included, so the strips at the sides need only y 10 to 40.
    for (const CRect& strip : {CRect(area.left - kFrame, area.top - kFrame, area.right + kFrame, area.top),
                               CRect(area.left - kFrame, area.bottom, area.right + kFrame, area.bottom + kFrame),
                               CRect(area.left - kFrame, area.top, area.left, area.bottom),
                               CRect(area.right, area.top, area.right + kFrame, area.bottom)})
        view.Select(strip, partial, &filter);
    selected->Subtract(partial);
    return selected;
}
