// The rectangle that the user draws to select what lies in it: to the right only what it covers whole, to the left
// everything that it touches.
#pragma once

#include "KU/SelectionSet.h"
#include "MFC/Rect.h"
#include "Scene/Selector/DisplayObserver.h"
#include "Scene/Selector/SelTransientObj.h"

#include <optional>

class VOxSceneView;

class QVxAreaSelection
{
public:
    // The rectangle can be seen in the views to which the observer belongs. Null unless it is shown.
    void Show() { m_observer.emplace(&m_display); }
    void Hide() { m_observer.reset(); }
    VOxSceneViewObserver* GetViewObserver() { return m_observer ? &*m_observer : nullptr; }

    // A press may become a rectangle, if the mouse goes on with the button held.
    void Press(CPoint point) { m_start = point; }
    void Release();
    bool IsPressed() const { return m_start.has_value(); }
    void Begin() { m_isDrawing = true; }
    bool IsDrawing() const { return m_isDrawing; }
    void Draw(CPoint end, const JOxColor& color);

    SmartPtr<ZOxSelectionSet> Select(VOxSceneView& view, CPoint end, ZOxSelectionFilter& filter) const;

private:
    QVxSelTransientObj m_display;
    std::optional<QVxDisplayObserver> m_observer;
    std::optional<CPoint> m_start;
    bool m_isDrawing = false;
};
