#include "Scene/Selector/FrontFace.h"

#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/CacheSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "VO/SceneView.h"

#include <limits>

namespace {
// Every face that is drawn as a surface.
class ShownFaceFilter : public ZOxTypeFilterItem
{
public:
    ShownFaceFilter() : ZOxTypeFilterItem(typeid(QIxFaceSelection), typeid(QVxMeshFaceSelection), 0, true)
    {
        AddPreQualifyTypeInfo(typeid(QIxCacheFaceSelection));
    }
};
} // namespace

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
    faces.Add(MakeCounted<ShownFaceFilter>());
    const auto shown = MakeCounted<ZOxSelectionSet>();
    m_view.Select(m_point, shown, &faces, nullptr);
    const VOxScenePath opaque = m_view.GetOpaquePath();
    for (const SmartPtr<ZOxSelection>& selection : shown->GetSelections())
        if (const auto face = DynamicCast<VOxSelection>(selection);
            face && (opaque.IsEmpty() || face->GetPath().HasSameRootPath(opaque)))
            nearest = std::min(nearest, GetDistance(*face));
    return nearest;
}
