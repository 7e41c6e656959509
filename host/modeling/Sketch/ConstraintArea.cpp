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
            // An edited sketch wins at once, wherever it stands in the list.
            if (!QVxSketchUtil::SketchIsNotActive(feature))
                return feature;
            // Each later sketch replaces the one before, so the last in the list is taken for the
            // newest: of A, B and C, none of them edited, it is C.
            newest = feature;
        }
    return newest;
}

// Picks the geometries that Show gives an attribute. Projected ones count even when no constraint
// has a box for them.
bool HasMore(const TQuRef<KYxGeometry2>& geometry)
{
    return QVxConstraintBarUIUtil::HasBoxToShow(geometry) || geometry->IsGeomFlagOn(KYxGeometry2::Projected);
}

// In space a dot may be all there is to show, so that is tested as well.
bool HasMore(const TQuRef<KYxGeometry3>& geometry)
{
    return QVxConstraintBarUIUtil::HasBoxToShow(geometry) || geometry->IsGeomFlagOn(KYxGeometry3::Projected) ||
           QVxConstraintBarUIUtil::IsToShowDot3(geometry);
}

// Answers what the user has to know.
template <class Sketch> std::wstring Show(const Sketch& sketch, TQuSegment& segment)
{
    // Leaves before the geometries are looked at, so projected ones in a sketch without
    // constraints get nothing either.
    if (sketch->GetConstraints().empty())
        return L"The sketch has no constraints.";
    std::vector<TQuRef<KYxAttribute>> added; // they go with the geometry
    for (const auto& geometry : sketch->GetGeometries())
        if (HasMore(geometry))
            QVxConstraintBarUIUtil::AddShowConstraintBoxAttr(geometry, sketch, &segment, added);
    // Nothing was added, so whatever can be shown is shown already, and the command works as a
    // switch: if a first run adds boxes to three geometries, a second one adds none and hides them
    // all.
    if (added.empty())
        QVxConstraintBarUIUtil::HideAll(sketch);
    return {};
}

class ShowConstraintsCommand : public JAxTextCommand
{
public:
    ShowConstraintsCommand()
        : JAxTextCommand(L"ShowConstraints", L"Shows the constraints of the sketch that is edited, or of the newest. "
                                             L"Where all are shown it hides them.")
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
        const auto planar = TQuRefCast<KYxPlanarSketch>(sketch);
        // FindSketch returns only these two kinds, so where the cast to a planar sketch fails the
        // other one holds.
        const std::wstring answer = planar ? Show(planar, segment) : Show(TQuRefCast<KYxSketch3d>(sketch), segment);
        // Reached whether boxes were added, hidden or missing. The scene of the sketch is updated
        // first, so that the views are refreshed with the new state.
        qvsrv::QVxUtil::UpdateScene(sketch);
        KAxDocUtil::UpdateViews();
        return answer;
    }
} s_showConstraintsCommand;
} // namespace
