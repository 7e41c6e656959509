/*
 * Treats a part as the sum of its bodies. GetBodyPaths makes a path for each body node below the
 * part, and both the drawing and the shape are put together from these paths. The box is taken
 * from the part node itself, and the name from the document that holds the part.
 */
#include "QvSrv/Selection/Part/PartSelection.h"

#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/SceneContext.h"
#include "Vy-Qoj/Shape.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

constinit const VOxSelectionRecord QIxPartSelection::kRecord{
    .type = 381, .name = MSG_QV_PART, .word = L"part", .rank = Body};

QIxPartSelection::QIxPartSelection(const VOxScenePath& path, const PkGePoint3d& point)
    : QIxPartSelectionBase(path, point)
{
}

TQuRef<TQuIDed> QIxPartSelection::GetSelectionObject() const
{
    return GetPart();
}

std::wstring QIxPartSelection::GetNameInModel() const
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(GetPart());
    return document ? document->GetTitle() : std::wstring();
}

bool QIxPartSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // Other selections derived from this type are accepted too, not just those of exactly the same
    // type.
    return other && other->IsKindOf(SelectionTypeID()) && QIxPartSelectionBase::IsEqual(other);
}

void QIxPartSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // Short-lived body selections do the drawing; they need no picked point.
    for (const VOxScenePath& path : GetBodyPaths())
        QIxBodySelection(TQuRefCast<QIxBodyNode>(path.Top()), path, {}).Draw(context, isPreview);
    QVxMeshFolderSelection(GetPath()).Draw(context, isPreview);
}

VYxShape QIxPartSelection::MakeShape() const
{
    VYxShape shape;
    // Each body is placed by the transform of its own path. Without bodies the shape stays as it
    // was made.
    for (const VOxScenePath& path : GetBodyPaths())
        shape.Add(VYxShape(TQuRefCast<QIxBodyNode>(path.Top())->GetModelerBody(), path.NetXform()));
    return shape;
}

std::vector<VOxScenePath> QIxPartSelection::GetBodyPaths() const
{
    std::vector<VOxScenePath> paths;
    const auto part = TQuRefCast<QIxPartNode>(GetPath().Top());
    if (!part)
        return paths;
    // Only body nodes get a path, so the callers use the cast of its top without a test.
    for (const TQuRef<VOxSceneNode>& child : part->GetChildren())
        if (TQuRefCast<QIxBodyNode>(child) && VOxSceneContext::StandsBelow(GetPath(), *child)) {
            paths.push_back(GetPath());
            paths.back().Push(child);
        }
    return paths;
}

BBox QIxPartSelection::BoundingBox() const
{
    const TQuRef<VOxSceneNode> part = GetPath().Top();
    return part ? part->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}
