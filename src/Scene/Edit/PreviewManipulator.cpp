/*
 * Runs a drag on a transient preview and leaves the model alone until a request is asked for.
 * StartDrag has the derived class fill the preview, Drag passes it the mouse rays in node
 * coordinates, and EndDrag drops the preview and notes that a request is due. GetRequest uses up
 * that note.
 */
#include "Scene/Edit/PreviewManipulator.h"

#include "Scene/Edit/TransientPreview.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

QVxPreviewManipulator::QVxPreviewManipulator(VOxSelection* selection) : VOxManipulator(VOxSelection::Point, selection)
{
}

QVxPreviewManipulator::~QVxPreviewManipulator() = default;

bool QVxPreviewManipulator::StartDrag(VOxGraphicsContext* context, const PkGeLine3d&)
{
    const PkGeMatrix3d toScene = GetSelection()->NetXform();
    m_toNode = toScene.inverse();
    m_hasEnded = false;
    m_drag = {};
    auto preview = std::make_unique<QVx3dXfmTransientPreview>(toScene);
    constexpr float kTransparency = 0.5f;
    constexpr int kPriority = 3; // over the colours of the items
    JOxMaterial material(
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetWorkFeatureColor());
    material.SetTransparency(kTransparency);
    preview->GetDisplayList()->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(material, kPriority));
    // On false the local preview is destroyed without having been shown, and later calls of Drag
    // return false.
    if (!MakePreview(*preview->GetDisplayList(), context))
        return false;
    m_preview = std::move(preview);
    m_preview->Show();
    return true;
}

std::optional<PkGePlane> QVxPreviewManipulator::FindPlaneOfDrag() const
{
    return PkGePlane::kXYPlane;
}

bool QVxPreviewManipulator::Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_preview)
        return false;
    PkGeLine3d before = from, now = to;
    const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
    // Without a context, a draw target or a plane, the rays are used as they come.
    if (std::optional<PkGePlane> plane = target ? FindPlaneOfDrag() : std::nullopt) {
        // The plane is given in node coordinates, but the rays are still in those of the scene.
        plane->transformBy(GetSelection()->NetXform());
        const std::optional<PkGeLine3d> start = m_drag.Step(target->GetViewTransform(), *plane, from, to);
        // Nothing moves in this step, but true keeps the drag going.
        if (!start)
            return true;
        before = *start;
    }
    before.transformBy(m_toNode);
    now.transformBy(m_toNode);
    MovePreview(*m_preview->GetDisplayList(), before, now);
    m_preview->Redraw();
    return true;
}

bool QVxPreviewManipulator::EndDrag(VOxGraphicsContext*)
{
    // True only if a preview existed, so ending after a cancel yields no request.
    m_hasEnded = std::exchange(m_preview, nullptr) != nullptr;
    return m_hasEnded;
}

bool QVxPreviewManipulator::CancelDrag(VOxGraphicsContext*)
{
    m_preview.reset();
    return true;
}

SmartPtr<ZOxChangeRequest> QVxPreviewManipulator::GetRequest()
{
    // The flag is cleared as it is read: a second call gives null.
    return std::exchange(m_hasEnded, false) ? MakeRequest() : nullptr;
}
