/*
 * Selects a block instance as a whole and draws everything beneath its scene node. The instance is
 * read from the last node of the path, so a path must end there. OnTarget() packs the selection
 * into a path and an object with an identity, and GenerateFromTarget() rebuilds it from such a
 * pair.
 */
#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"

constinit const VOxSelectionRecord QVxSketchRigidSetInstSelection::kRecord{
    .type = 633, .name = MSG_QV_BLOCK_INSTANCE, .word = L"block", .rank = Curve};

namespace {
constexpr KUx::ObjectTypeEnum kInstance = 0x501D800;

// Walks down the tree, multiplying the matrices on the way. Each sketch sets its full matrix, so
// no state is restored between siblings; the caller must wrap the call in Push and Pop.
void DrawBlock(VOxGraphicsContext* context, const TQuRef<VOxSceneNode>& node, const PkGeMatrix3d& toScene)
{
    const PkGeMatrix3d matrix = toScene * node->Matrix();
    if (const auto sketch = TQuRefCast<WUxSketchNode>(node)) {
        context->GetDrawTarget()->SetModelingMatrix(matrix);
        sketch->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
    }
    // Tested separately from the sketch case, so a node that is both draws its own list and then
    // its visible children.
    if (const auto group = TQuRefCast<VOxGroupNode>(node))
        for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
            if (child && child->IsVisible())
                DrawBlock(context, child, matrix);
}
} // namespace

QVxSketchRigidSetInstSelection::QVxSketchRigidSetInstSelection(const TQuRef<KYxPlanarSketch>& sketch,
                                                               const VOxScenePath& path, const PkGePoint3d& point)
    : WUxSketchSelection(sketch, path, point)
{
    // If the path ends with another kind of node, the instance stays empty, and OnTarget() then
    // returns an empty target.
    if (const auto node = TQuRefCast<WUxRigidSetInstanceNode>(path.Top()))
        m_instance = TQuRefCast<KYxRigidSetInstance2>(node->GetLogical());
}

JAxSelection* QVxSketchRigidSetInstSelection::GenerateFromTarget(KUxPathedObject object)
{
    const auto named = DynamicCast<KUxIDedObject>(object.Object());
    const auto instance = named ? TQuRefCast<KYxRigidSetInstance2>(named->ObjectRef()) : nullptr;
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<WUxRigidSetInstanceNode>(instance);
    if (!node)
        return nullptr;
    VOxScenePath path = VOxScenePath::ConvertFrom(object.Path());
    // The constructor needs the instance's node at the end, but a path that already has it must
    // not get it twice.
    if (path.Top() != node)
        path.Push(node);
    return new QVxSketchRigidSetInstSelection(instance->GetPlanarSketch(), path, {});
}

void QVxSketchRigidSetInstSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!GetPath().IsValid())
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    // DrawBlock() multiplies by the top node's matrix itself, so that matrix is taken out here;
    // otherwise it would apply twice.
    DrawBlock(context, GetPath().Top(), NetXform() * GetPath().Top()->Matrix().inverse());
    target->Pop(0);
}

BBox QVxSketchRigidSetInstSelection::BoundingBox() const
{
    return GetPath().IsValid() ? GetPath().Top()->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

KUxPathedObject QVxSketchRigidSetInstSelection::OnTarget() const
{
    if (!m_instance)
        return {};
    // The path needs the instance's database, which is why an empty instance has to return
    // earlier.
    KUxPath path(TQu::DatabaseOf(m_instance));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(m_instance, kInstance)};
}
