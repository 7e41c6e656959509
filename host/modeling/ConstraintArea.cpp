// Lets scenarios and people see the constraints of a sketch.
#include "JAxShared/TextCommand.h"
#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Document/CommandCtx.h"
#include "Util/ConstraintBarUIUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part.h"

namespace {
// The sketch that is edited, otherwise the newest one.
TQuRef<KYxPlanarSketch> FindSketch(ZOxSceneDoc& document)
{
    const QVxCommandCtx* editing = document.GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, false);
    TQuRef<KYxPlanarSketch> sketch = editing ? editing->GetSketch() : nullptr;
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    // A sketch that is being edited wins. Without one, a document whose component isn't a part
    // gives null.
    if (sketch || !part)
        return sketch;
    // Each planar sketch replaces the one before, so the last in the list is returned: of sketch,
    // box, sketch it is the third feature. That it is the newest rests on the order of
    // GetAllFeatures.
    for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
        if (const auto each = TQuRefCast<KYxPlanarSketch>(feature))
            sketch = each;
    return sketch;
}

class ShowConstraintsCommand : public JAxTextCommand
{
public:
    ShowConstraintsCommand()
        : JAxTextCommand(L"ShowConstraints", L"Shows the constraints of the sketch that is edited, or of the newest.")
    {
    }

protected:
    // Returns a message if there is no sketch to work on, and an empty text once the constraints
    // are shown.
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const TQuRef<KYxPlanarSketch> sketch = document ? FindSketch(*document) : nullptr;
        if (!sketch)
            return L"There is no sketch.";
        std::vector<TQuRef<KYxAttribute>> added; // they go with the geometry
        for (const TQuRef<KYxGeometry2>& geometry : sketch->GetGeometries())
            if (QVxConstraintBarUIUtil::HasBoxToShow(geometry) || geometry->IsGeomFlagOn(KYxGeometry2::Projected))
                QVxConstraintBarUIUtil::AddShowConstraintBoxAttr(geometry, sketch,
                                                                 &document->GetTQuDb().TransientSegment(), added);
        // The scene is brought up to date with the new attributes first, so that the views then
        // draw it with them.
        qvsrv::QVxUtil::UpdateScene(sketch);
        document->UpdateViews();
        return {};
    }
} showConstraintsCommand;
} // namespace
