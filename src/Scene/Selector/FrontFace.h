// The face that the user sees under the cursor: a click takes no face behind it.
#pragma once

#include "pkge232/Geometry3d.h"

#include <optional>

class VOxSceneView;
class VOxSelection;

class QVxFrontFace
{
public:
    // The point lies before everything that the view shows there.
    QVxFrontFace(VOxSceneView& view, const PkGePoint3d& point) : m_view(view), m_point(point) {}

    // Only faces are hidden: work features, sketches and edges are picked through the model.
    bool Hides(const VOxSelection& candidate);

private:
    double FindDistance() const;
    double GetDistance(const VOxSelection& selection) const;

    VOxSceneView& m_view;
    const PkGePoint3d m_point;
    std::optional<double> m_distance; // once a face has asked for it
};
