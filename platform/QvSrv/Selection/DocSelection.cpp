/*
 * Works out the component, its document, title and occurrence path from the selection's scene path
 * at each call, and keeps no copy of them. Drawing walks down the scene from the path's last node
 * and highlights the bodies and meshes that it meets, while the box is asked of that node alone.
 */
#include "QvSrv/Selection/DocSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "QvSrv/Selection/BodySelection.h"
#include "QvVoObjects/AssmNode.h"
#include "QvVoObjects/BodyNode.h"
#include "QvVoObjects/DisplayMeshNode.h"
#include "QvVoObjects/PathUtil.h"
#include "VOData/DLSelection.h"
#include "VOData/SceneContext.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

constinit const VOxSelectionRecord QVxDocSelection::kRecord{
    .type = 1101, .name = MSG_QV_DOCUMENT, .word = L"document", .rank = Body};

QVxDocSelection::QVxDocSelection(const VOxScenePath& path, const PkGePoint3d& point) : VOxSelection(path, point) {}

TQuRef<KYxComponent> QVxDocSelection::GetComponent() const
{
    // An instance is settled here even when its component is missing: the result is then null, and
    // the second cast isn't tried.
    if (const auto instance = TQuRefCast<WOxComponentInstanceNode>(GetPath().Top()))
        return instance->GetComponentInstance() ? instance->GetComponentInstance()->GetComponent() : nullptr;
    const auto component = TQuRefCast<QVxComponentNode>(GetPath().Top());
    return component ? component->GetComponent() : nullptr;
}

ZOxSceneDoc* QVxDocSelection::GetSceneDoc() const
{
    return KAxDocUtil::DocumentOf(GetComponent());
}

KYxOccurrencePath QVxDocSelection::GetOccurrencePath() const
{
    KYxOccurrencePath path;
    QVxPathUtil::PathToPath(GetPath(), path);
    return path;
}

std::wstring QVxDocSelection::GetNameInModel() const
{
    const ZOxSceneDoc* document = GetSceneDoc();
    return document ? document->GetTitle() : std::wstring();
}

const JAxHierPath* QVxDocSelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    // Only a component node that is selected directly is looked up in the browser by its
    // component. An instance goes to the base, because its component alone doesn't tell in which
    // place it was picked.
    if (type != typeid(QExAbsPath) || TQuRefCast<WOxComponentInstanceNode>(GetPath().Top()))
        return VOxSelection::GetHierPath(type, allowDerived);
    return FindBrowserPath(GetComponent());
}

bool QVxDocSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The kind is checked before the base compares, so a selection of something else is unequal
    // even if its path is the same.
    return other && other->IsKindOf(SelectionTypeID()) && VOxSelection::IsEqual(other);
}

namespace {
void DrawBodies(const VOxScenePath& path, VOxGraphicsContext* context, bool isPreview)
{
    const auto group = TQuRefCast<VOxGroupNode>(path.Top());
    if (!group)
        return;
    // Each child gets its own copy of the path, so what is pushed for one doesn't reach its
    // siblings. For an instance that holds a component with two bodies, the walk goes down twice
    // and then draws both bodies with their full paths.
    for (const TQuRef<VOxSceneNode>& child : group->GetChildren()) {
        VOxScenePath below = path;
        below.Push(child);
        // An empty child, or one that doesn't stand below this path, is skipped with everything
        // under it.
        if (!child || !VOxSceneContext::StandsBelow(path, *child))
            continue;
        if (const auto body = TQuRefCast<QIxBodyNode>(child))
            QIxBodySelection(body, below, {}).Draw(context, isPreview);
        else if (const auto mesh = TQuRefCast<QVxDisplayMeshNode>(child))
            DrawSelected(*context, below.NetXform(), *mesh->GetDisplayList());
        else if (TQuRefCast<VOxInstanceNode>(child) || TQuRefCast<QVxComponentNode>(child))
            DrawBodies(below, context, isPreview);
    }
}
} // namespace

void QVxDocSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    DrawBodies(GetPath(), context, isPreview);
}

BBox QVxDocSelection::BoundingBox() const
{
    const TQuRef<VOxSceneNode> node = GetPath().Top();
    return node ? node->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}
