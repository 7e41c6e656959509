/*
 * Looks up curvature combs and converts between comb scales and slider positions. Which curves
 * show a comb is read from the sketches of the model, but density and scale are read from the comb
 * nodes in the scene, which lie directly below the nodes of sketches. The path from a selection to
 * its scene node goes through GetSelectedCurve, GetSketch and GetSketchNode. The lookups that
 * return a bool write to their output arguments only on success.
 */
#include "Command/Analysis/DisplayCurvature.h"

#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvVoObjects/Analysis/CurvatureCombNode.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/Sketch/SketchNode.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Sketch/SketchUtil.h"

#include <algorithm>

// --- Scales ----------------------------------------------------------------------------------------------------------

namespace {
// The values have to stay in ascending order, because CombScaleToPosition does a binary search in
// them.
constexpr double kCombScales[]{
    0.015,     0.125, 0.2,       0.25,      0.33,      0.5,     0.75,      0.85,      1.0,       1.35,
    1.953125,  3.375, 5.359375,  8.0,       11.390625, 15.625,  20.796875, 27.0,      34.328125, 42.875,
    52.734375, 64.0,  76.765625, 91.125,    107.17188, 125.0,   144.70313, 166.375,   200.0,     244.14063,
    300.0,     343.0, 400.0,     465.48438, 550.0,     614.125, 700.0,     791.45313, 1000.0,    1500.1,
};
static_assert(std::size(kCombScales) == kCombScaleCount);
} // namespace

// Positions count from 1, and those outside the table take its nearest end: 0 gives 0.015 and 41
// gives 1500.1.
float CombScaleAt(int position)
{
    return float(kCombScales[std::clamp(position, 1, kCombScaleCount) - 1]);
}

int CombScaleToPosition(float scale)
{
    // Some scales become slightly smaller as a float. 1500.1 turns into about 1500.09998 and would
    // land on position 39 instead of 40 without this allowance.
    constexpr float kRounding = 0.005F;
    // The number of entries not above the scale is also the position of the last of them. For 0.5
    // the first greater entry is 0.75 at index 6, so the position is 6, and CombScaleAt(6) gives
    // 0.5 again. A scale between two entries goes to the lower one, so 0.6 gives 6 as well.
    return int(std::ranges::upper_bound(kCombScales, double(scale + kRounding)) - std::begin(kCombScales));
}

// --- Combs -----------------------------------------------------------------------------------------------------------

void DisplayCurvature::GetAllGeomes(ZOxSceneDoc* document, KYxGeometries& curves)
{
    curves.clear();
    // Without a document or a component the list stays empty.
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    if (!component)
        return;
    const auto addThoseOf = [&](const KYxFeature& sketch) {
        std::ranges::copy_if(sketch.GetContents(), std::back_inserter(curves),
                             [](const TQuRef<KYxNode>& each) { return each && KYxCurvatureComb::IsShown(*each); });
    };
    // The features are fetched once but gone through twice, so that curves come from planar
    // sketches first, then from sketch blocks and last from sketches in space.
    const std::vector<TQuRef<KYxFeature>> features = component->GetAllFeatures();
    for (const TQuRef<KYxFeature>& feature : features)
        if (TQuRefCast<KYxPlanarSketch>(feature))
            addThoseOf(*feature);
    for (const TQuRef<KYxSketchRigidSetDef>& block : KYxSketchUtil::GetAllSketchRigidSetDefs(*component->GetFragment()))
        addThoseOf(*block);
    for (const TQuRef<KYxFeature>& feature : features)
        if (TQuRefCast<KYxSketch3d>(feature))
            addThoseOf(*feature);
}

bool DisplayCurvature::GetDensityAndScale(ZOxSceneDoc* document, int& density, float& scale)
{
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component);
    if (!node)
        return false;
    for (const TQuRef<VOxSceneNode>& child : node->GetChildren())
        if (const auto sketch = TQuRefCast<QVxSketchNodeBase>(child))
            for (const TQuRef<VOxSceneNode>& each : sketch->GetChildren())
                if (const auto comb = TQuRefCast<QVxATCurvatureCombCurveDLNode>(each)) {
                    // The first comb decides even if its density or scale is 0, unlike in the
                    // overload for curves.
                    density = comb->GetDensity();
                    scale = comb->GetScale();
                    return true;
                }
    return false;
}

bool DisplayCurvature::GetDensityAndScale(KYxGeometries curves, int& density, float& scale)
{
    // All combs in the sketch of a curve are looked at, so the values may come from the comb of
    // another curve in the same sketch. Curves that are empty or have no sketch node are passed
    // over.
    for (const TQuRef<KYxNode>& curve : curves)
        if (const TQuRef<QVxSketchNodeBase> sketch = curve ? GetSketchNode(*curve) : nullptr)
            for (const TQuRef<VOxSceneNode>& each : sketch->GetChildren())
                if (const auto comb = TQuRefCast<QVxATCurvatureCombCurveDLNode>(each);
                    comb && comb->GetDensity() != 0 && comb->GetScale() != 0) {
                    density = comb->GetDensity();
                    scale = comb->GetScale();
                    return true;
                }
    return false;
}

TQuRef<KYxNode> DisplayCurvature::GetSelectedCurve(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto plane = DynamicCast<WUxCurveSelection>(selection))
        return plane->GetCurve();
    const auto space = DynamicCast<J4xCurveSelection>(selection);
    return space ? space->GetCurve() : nullptr;
}

// The two kinds of geometry keep their sketch under different types, hence the two casts. A node
// of neither kind gives an empty result.
TQuRef<KYxNode> DisplayCurvature::GetSketch(const KYxNode& curve)
{
    if (const auto* plane = dynamic_cast<const KYxGeometry2*>(&curve))
        return plane->GetPlanarSketch();
    const auto* space = dynamic_cast<const KYxGeometry3*>(&curve);
    return space ? TQuRef<KYxNode>(space->GetSketch3d()) : nullptr;
}

TQuRef<QVxSketchNodeBase> DisplayCurvature::GetSketchNode(const KYxNode& curve)
{
    return VOxDataUtil::GetSceneTagMap().GetScene<QVxSketchNodeBase>(GetSketch(curve));
}
