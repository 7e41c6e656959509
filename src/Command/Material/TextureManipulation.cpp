// The handle in the view with which the user moves, turns and scales the picture of the appearance.
#include "Command/Input/WAxSelect.h"
#include "Command/Material/AdjustAppearanceInteractor.h"
#include "Command/Material/TextureManipulatorObserver.h"
#include "KU/TavrineUtil.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOUI/Interaction/TextureManipulator.h"

using TextureUtil = KUxTavrineTextureUtil;

namespace {
// What the manipulator shows for a property of one.
constexpr double kShownOffset = 5, kShownScale = 0.05;

// The edges of a face give the box of that face alone; other picks, and faces without edges, use
// the box of their scene selection. A pick without a scene selection is left out, so the result
// can be empty.
BBox GetPickBox(const ZOxSelectionSet::List& picks)
{
    BBox box;
    for (const SmartPtr<ZOxSelection>& pick : picks) {
        const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(pick);
        if (!inScene)
            continue;
        BBox ofPick;
        if (const auto face = DynamicCast<QIxFaceSelection>(pick)) {
            for (const VYxEDGE& edge : vyx::get_all_edges(face->Face()))
                ofPick.Extend(vyx::get_entity_box(edge));
            // The edge boxes are in body coordinates, while the picks are merged in those of the
            // scene.
            ofPick = ofPick.TransformedBy(inScene->NetXform());
        }
        box.Extend(ofPick.IsEmpty() ? inScene->BoundingBox() : ofPick); // a sphere has no edges
    }
    return box;
}

// Only in the realistic style a picture is moved, and scaled to one side. The user can choose another one meanwhile.
void OfferHotZones(WAxTextureManipulator& manipulator, const VOxSceneView& view)
{
    using Zone = XformControlHost;
    // This runs again at each update, so the zones come back once the style is realistic again.
    // Otherwise the scale handles are hidden but the move handles just disabled.
    const bool isRealistic = view.GetViewType() == VOxVisualStyle::Realistic;
    for (const Zone::HotZone zone : {Zone::ScaleX, Zone::ScaleY})
        isRealistic ? manipulator.EnableHotZone(zone) : manipulator.HideHotZone(zone);
    for (const Zone::HotZone zone : {Zone::MoveX, Zone::MoveY})
        isRealistic ? manipulator.EnableHotZone(zone) : manipulator.DisableHotZone(zone);
}
} // namespace

// Without an active view no manipulator is made; DisplayTextureManipulator and
// UpdateTextureManipulator test for null because of that.
void WAxAdjustAppearanceInteractor::MakeTextureManipulator()
{
    const VOxSceneView* const view = VOxSceneUtil::GetActiveView();
    if (!view)
        return;
    m_textureManipulator =
        new WAxTextureManipulator(this, L"CMOverride_TextureManipulator", WAxToken(L"Texture Manipulator"));
    m_textureManipulator->DisableHotZone(XformControlHost::MoveFreely);
    OfferHotZones(*m_textureManipulator, *view);
    m_textureManipulator->Disabled(true); // until there is a picture
    m_manipulatorNotifier = std::make_shared<WAxTextureManipulatorNotifier>(this, m_textureManipulator);
}

void WAxAdjustAppearanceInteractor::DisplayTextureManipulator(const KUxTavrineAssetPtr& appearance)
{
    if (!m_textureManipulator)
        return;
    const bool isShown = !TextureUtil::GetTextures(appearance).empty() && !Selections().empty();
    m_textureManipulator->Disabled(!isShown); // which hides it
    if (!isShown)
        return;
    const auto get = [&](TextureUtil::TextureTransformPropertyType type) {
        double value = 0;
        TextureUtil::GetTextureProperty(appearance, type, value);
        return value;
    };
    // An offset of 0.4 shows as 2 and a scale of 2 as 0.1, while the angle goes through unchanged.
    // OnTextureManipulator divides by the same constants, so both places have to change together.
    m_textureManipulator->SetValues({.translationX = get(TextureUtil::OffsetX) * kShownOffset,
                                     .translationY = get(TextureUtil::OffsetY) * kShownOffset,
                                     .angle = get(TextureUtil::Rotation),
                                     .scaleX = get(TextureUtil::ScaleX) * kShownScale,
                                     .scaleY = get(TextureUtil::ScaleY) * kShownScale});
    // This returns at once for a disabled manipulator, so it has to come after the call of
    // Disabled.
    UpdateTextureManipulator();
}

// Over the middle of the picks, but never out of the view.
void WAxAdjustAppearanceInteractor::UpdateTextureManipulator()
{
    VOxSceneView* const view = VOxSceneUtil::GetActiveView();
    JOxDrawTarget* const target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    if (!m_textureManipulator || m_textureManipulator->Disabled() || Selections().empty() || !target)
        return;
    // If another view has become active, the observer moves there first, or it would go on
    // watching the camera of the old one.
    if (m_viewObserver && m_viewObserver->ObservedSceneView() != view)
        m_viewObserver->OnActiveViewChange(m_viewObserver->ObservedSceneView(), view);
    OfferHotZones(*m_textureManipulator, *view);
    const BBox box = GetPickBox(Selections());
    // Picks without a box put the handle at the origin of the world.
    const PkGePoint3d middle = target->WorldToDevice(box.IsEmpty() ? PkGePoint3d::kOrigin : box.Center());
    const CSize half(WAxTextureManipulator::GetSize().cx / 2, WAxTextureManipulator::GetSize().cy / 2);
    // In a view 800 wide with a margin of 60, 900 becomes 740 and 10 becomes 60. The margin is
    // applied last, so it wins in a view that is too small for the handle. The limits come before
    // the conversion, so a far-off point can't overflow the int.
    const auto place = [](double wanted, int most, int margin) {
        return int(std::max(std::min(double(most - margin), wanted), double(margin)));
    };
    m_textureManipulator->Show(*view, CPoint(place(middle.x, int(target->GetWidth()), half.cx),
                                             place(middle.y, int(target->GetHeight()), half.cy)));
}

// Arguments without a distance just set the locks for the dragged zone; those with one write the
// new value into the asset. The result is false in both cases.
bool WAxAdjustAppearanceInteractor::OnTextureManipulator(WAxEventArgs& args)
{
    using Zone = WAxTextureManipulatorDragTypeArgs;
    const auto* const drag = dynamic_cast<const Zone*>(&args);
    const KUxTavrineAssetPtr asset = drag ? GetEditAsset() : nullptr;
    if (!asset)
        return false;
    const int zone = drag->HotZone();
    const auto set = [&](TextureUtil::TextureTransformPropertyType type, const auto& value) {
        TextureUtil::SetPropertyForAllTextures(asset, type, value);
    };
    const auto* const step = dynamic_cast<const WAxTextureManipulatorDragDistEquations*>(drag);
    if (!step) {
        // Dragging along one axis frees X and Y from each other so that they can differ; scaling
        // both locks them together.
        if (zone == Zone::OffsetX || zone == Zone::OffsetY)
            set(TextureUtil::OffsetLocked, false);
        else if (zone & Zone::ScaleBoth)
            set(TextureUtil::ScaleLocked, zone == Zone::ScaleBoth);
        return false;
    }
    // std::stod throws if the text doesn't begin with a number. A shown offset of 2 is stored as
    // 0.4, and a drag of both scales writes this one value to X and Y.
    const double value = std::stod(step->Equation1());
    if (zone == Zone::OffsetX)
        set(TextureUtil::OffsetX, value / kShownOffset);
    if (zone == Zone::OffsetY)
        set(TextureUtil::OffsetY, value / kShownOffset);
    if (zone == Zone::Rotation)
        set(TextureUtil::Rotation, value);
    if (zone & Zone::ScaleX)
        set(TextureUtil::ScaleX, value / kShownScale);
    if (zone & Zone::ScaleY)
        set(TextureUtil::ScaleY, value / kShownScale);
    // The asset is updated first, so that the preview is made from the new values.
    asset->Update();
    UpdatePreview();
    return false;
}
