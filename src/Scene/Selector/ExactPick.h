// What the mouse points at exactly, among components, welds and bodies whose edges are only near.
#pragma once

#include "Windows/SmartPtr.h"
#include "pkge232/Geometry3d.h"

class JOxDrawTarget;
class VOxSceneView;
class VOxSelection;
class ZOxSelectionFilter;
class ZOxSelectionSet;

class QVxExactPick
{
public:
    // The point lies before everything that the view shows there. The filter says what can be taken.
    QVxExactPick(VOxSceneView& view, const PkGePoint3d& point, ZOxSelectionFilter* filter);

    // An edge that is near and lies before the others comes first: so a wire before a wall is easy to hit. But a line
    // that is pointed at goes before it, like a cosmetic weld, and a body that is as narrow there as a gasket, unless
    // the other one is narrower still.
    void PutThinFirst(const SmartPtr<ZOxSelectionSet>& candidates) const;

private:
    SmartPtr<VOxSelection> FindBody(const PkGeVector3d& way) const; // that is seen so many pixels off, or null
    bool IsSeenLine(const VOxSelection& candidate) const;
    bool IsSeen(const SmartPtr<VOxSelection>& body, const PkGeVector3d& way) const;
    bool IsNarrow(const SmartPtr<VOxSelection>& body) const;
    bool IsThinner(const SmartPtr<VOxSelection>& near, const SmartPtr<VOxSelection>& body) const;

    VOxSceneView& m_view;
    const JOxDrawTarget& m_target;
    const PkGePoint3d m_point;
    ZOxSelectionFilter* m_filter;
};
