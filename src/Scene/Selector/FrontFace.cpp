#include "Scene/Selector/FrontFace.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/FaceSelection.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "VO/SceneView.h"

#include <limits>

bool QVxFrontFace::Hides(const VOxSelection& candidate)
{
    if (!candidate.IsKindOf(QIxFaceSelectionBase::SelectionTypeID()) &&
        !candidate.IsKindOf(YOxFaceSelection::SelectionTypeID()) &&
        !candidate.IsKindOf(QVxMeshFaceSelection::SelectionTypeID()))
        return false;
    if (!m_distance)
        m_distance = FindDistance();
    const double tolerance = m_view.GetToleranceFigurer().GetTolerance(candidate.NetXform() * candidate.ClosestPoint());
    return GetDistance(candidate) > *m_distance + tolerance;
}

double QVxFrontFace::GetDistance(const VOxSelection& selection) const
{
    return m_point.distanceTo(selection.NetXform() * selection.ClosestPoint());
}

double QVxFrontFace::FindDistance() const
{
    double nearest = std::numeric_limits<double>::infinity();
    if (!m_view.GetGraphicsContext()->IsRenderStyleOn(VOxGraphicsContext::Faces))
        return nearest;
    ZOxSelectionFilter faces;
    faces.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                         QIxFaceFilter::CompositeBodies));
    faces.Add(MakeCounted<VOxMeshFaceFilter>());
    const auto shown = MakeCounted<ZOxSelectionSet>();
    m_view.Select(m_point, shown, &faces, nullptr);
    const VOxScenePath opaque = m_view.GetOpaquePath();
    for (const SmartPtr<ZOxSelection>& selection : shown->GetSelections())
        if (const auto face = DynamicCast<VOxSelection>(selection);
            face && (opaque.IsEmpty() || face->GetPath().HasSameRootPath(opaque)))
            nearest = std::min(nearest, GetDistance(*face));
    return nearest;
}
