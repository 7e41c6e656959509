#include "Command/Sketch/PreciseAlignToPlaneTool.h"

#include "QvSrv/Selection/GeometrySelection.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"

QVxPreciseAlignToPlaneTool::QVxPreciseAlignToPlaneTool(QVxPreciseInputBase& input)
    : QVxSelectorState(MakeCounted<ZOxSelectionSet>(), &m_ownFilter, SelectOne), m_input(input)
{
    InitFilter(m_ownFilter);
}

QVxPreciseAlignToPlaneTool::~QVxPreciseAlignToPlaneTool()
{
    SetFilter(nullptr);
}

void QVxPreciseAlignToPlaneTool::InitFilter(ZOxSelectionFilter& filter)
{
    filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::Plane | QIxFaceFilter::SurfaceBodies |
                                          QIxFaceFilter::CompositeBodies));
    filter.Add(MakeCounted<QVxWorkplaneFilter>());
}

bool QVxPreciseAlignToPlaneTool::ProcessSelection(const SmartPtr<QVxGeometrySelection>& selection, PkGeMatrix3d& toPart)
{
    const std::unique_ptr<PkGeEntity3d> geometry = selection ? selection->AllocPkGeRep() : nullptr;
    auto* plane = dynamic_cast<PkGePlanarEnt*>(geometry.get());
    if (!plane)
        return false;
    plane->transformBy(QVx3dXfmSceneUtil::GetXformFromSelectedPartToEditedPart(selection.get()));
    PkGePoint3d origin;
    PkGeVector3d u, v;
    plane->getCoordSystem(origin, u, v);
    toPart.setCoordSystem(origin, u.normal(), plane->normal().crossProduct(u).normal(), plane->normal());
    return true;
}

YUxTargetStatus QVxPreciseAlignToPlaneTool::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    PkGeMatrix3d toPart;
    if (!pick || !ProcessSelection(DynamicCast<QVxGeometrySelection>(pick->GetFirst()), toPart)) {
        GetSelectionSet()->RemoveAll(); // what can't be used mustn't end the step
        return {};
    }
    m_input.AlignToPlane(toPart);
    return yux::kDone;
}

void QVxPreciseAlignToPlaneTool::OnTerminate(int64_t reason)
{
    GetSelectionSet()->RemoveAll();
    QVxSelectorState::OnTerminate(reason);
}
