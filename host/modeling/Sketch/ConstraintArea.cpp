// Lets scenarios and people see the constraints of a sketch, in the plane or in space.
#include "JAxShared/TextCommand.h"
#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "Util/ConstraintBarUIUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

namespace {
// The sketch that is edited, otherwise the newest one.
TQuRef<KYxFeature> FindSketch(const ZOxSceneDoc& document)
{
    const TQuRef<KYxComponent> model = KYxComponent::Of(document.GetTQuDb());
    TQuRef<KYxFeature> newest;
    if (model)
        for (const TQuRef<KYxFeature>& feature : model->GetAllFeatures()) {
            if (!TQuRefCast<KYxPlanarSketch>(feature) && !TQuRefCast<KYxSketch3d>(feature))
                continue;
            if (!QVxSketchUtil::SketchIsNotActive(feature))
                return feature;
            newest = feature;
        }
    return newest;
}

bool HasMore(const TQuRef<KYxGeometry2>& geometry)
{
    return QVxConstraintBarUIUtil::HasBoxToShow(geometry) || geometry->IsGeomFlagOn(KYxGeometry2::Projected);
}

bool HasMore(const TQuRef<KYxGeometry3>& geometry)
{
    return QVxConstraintBarUIUtil::HasBoxToShow(geometry) || geometry->IsGeomFlagOn(KYxGeometry3::Projected) ||
           QVxConstraintBarUIUtil::IsToShowDot3(geometry);
}

template <class Sketch> void Show(const TQuRef<Sketch>& sketch, TQuSegment& segment)
{
    std::vector<TQuRef<KYxAttribute>> added; // they go with the geometry
    if (sketch)
        for (const auto& geometry : sketch->GetGeometries())
            if (HasMore(geometry))
                QVxConstraintBarUIUtil::AddShowConstraintBoxAttr(geometry, sketch, &segment, added);
}

class ShowConstraintsCommand : public JAxTextCommand
{
public:
    ShowConstraintsCommand()
        : JAxTextCommand(L"ShowConstraints", L"Shows the constraints of the sketch that is edited, or of the newest.")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        const TQuRef<KYxFeature> sketch = document ? FindSketch(*document) : nullptr;
        if (!sketch)
            return L"There is no sketch.";
        TQuSegment& segment = document->GetTQuDb().TransientSegment();
        Show(TQuRefCast<KYxPlanarSketch>(sketch), segment);
        Show(TQuRefCast<KYxSketch3d>(sketch), segment);
        qvsrv::QVxUtil::UpdateScene(sketch);
        KAxDocUtil::UpdateViews();
        return {};
    }
} showConstraintsCommand;
} // namespace
