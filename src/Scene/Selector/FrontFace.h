// The face that the user sees under the cursor: a click takes no face behind it.
#pragma once

#include "Windows/SmartPtr.h"
#include "pkge232/Geometry3d.h"

#include <optional>

class VOxSceneView;
class VOxSelection;
class ZOxSelectionSet;

class QVxFrontFace
{
public:
    // The point lies before everything that the view shows there.
    QVxFrontFace(VOxSceneView& view, const PkGePoint3d& point) : m_view(view), m_point(point) {}

    // Only faces are hidden: work features, sketches and edges are picked through the model. Edges, corners, and the
    // dimensions and texts of sketches only when a command asks for them: who clicks on a plate in a sketch, where no
    // face can be taken, means none of these behind it.
    bool Hides(const VOxSelection& candidate, bool isAskedFor);
    // But when an edge, a note or the like that a face covers comes first, whatever is seen there goes before it: the
    // outline of a hollow beam before that of its hole, which is hardly a pixel away when the whole beam is seen.
    void PutSeenFirst(const SmartPtr<ZOxSelectionSet>& candidates) const;
    // From a point of the scene back to the face that is seen there: negative when that covers it, infinite when there
    // is none.
    double GetRoomBehind(const PkGePoint3d& point) const { return FindDistance(point) - m_point.distanceTo(point); }

private:
    bool IsPointedAt(const VOxSelection& candidate) const;
    bool IsCovered(const VOxSelection& candidate, double tolerance = 1e-6) const;
    double FindDistance(const PkGePoint3d& through) const; // of the face that is seen at that point
    double GetDistance(const VOxSelection& selection) const;

    VOxSceneView& m_view;
    const PkGePoint3d m_point;
    std::optional<double> m_distance; // once a face has asked for it
};
