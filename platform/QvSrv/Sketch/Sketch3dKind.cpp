// Sketches in space.
#include "QvQeObjects/SketchEntry.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"

namespace {
// Lists the geometry first and then the constraints, a dimension followed at once by its
// parameter. The unchecked cast relies on the table below, which registers this function for
// KYxSketch3d.
std::vector<TQuRef<KYxNode>> GetContentOfSketch3d(const KYxNode& object)
{
    const auto& sketch = static_cast<const KYxSketch3d&>(object);
    const std::vector<TQuRef<KYxGeometry3>> geometries = sketch.GetGeometries();
    std::vector<TQuRef<KYxNode>> content(geometries.begin(), geometries.end());
    for (const TQuRef<KYxConstraint3>& constraint : sketch.GetConstraints()) {
        content.push_back(constraint);
        if (const auto dimension = TQuRefCast<KYxDimensionConstraint3>(constraint))
            content.push_back(dimension->GetParameter());
    }
    return content;
}

uint32_t GetSwitchOfSketch3d(const KYxNode& object)
{
    // While the sketch is edited it names no switch and gives 0; otherwise it goes by the one for
    // sketches in space.
    return object.HasState(KYxSketch3d::Edited) ? 0 : uint32_t(KYX_SKETCHES_3D);
}

SmartPtr<ZOxSelection> SelectSketch3d(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    // The selection below takes the path as this call leaves it, so the call has to come first.
    // Without a node the result is null.
    const auto shown = QVxPathUtil::PushNodeOf<J4xSketch3dNode>(object, path);
    return shown ? MakeCounted<J4xSketch3dObjectSelection>(shown->GetSketch(), path, PkGePoint3d()) : nullptr;
}

const QVxKindOf<KYxSketch3d> s_sketches3d({
    .newSceneNode = &QVxNewSceneNode<J4xSketch3dNode, KYxSketch3d>,
    .updateSceneNode = &QVxUpdateSceneNode<J4xSketch3dNode>,
    .getShown = &GetContentOfSketch3d,
    .getSwitches = &GetSwitchOfSketch3d,
    .showsValues = true,
    .newEntry = &QVxNewEntry<J4xSketch3dEntry>,
    .select = &SelectSketch3d,
});
} // namespace
