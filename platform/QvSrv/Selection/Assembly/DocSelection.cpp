/*
 * Selects a document or component by the last node of its path. GetComponent resolves that node,
 * whether it is an instance or the component itself, and the scene document, title and browser
 * path follow from its answer. Drawing and shape making share a recursive walk, VisitBodies, which
 * hands what it finds to a callback with the full path to it, so that its transform is that of the
 * place where it stands.
 */
#include "QvSrv/Selection/Assembly/DocSelection.h"

#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "QvVoObjects/Assembly/DisplayMeshNode.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "QvVoObjects/PathUtil.h"
#include "VOData/DLSelection.h"
#include "VOData/SceneContext.h"
#include "Vy-Qoj/Shape.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

constinit const VOxSelectionRecord QVxDocSelection::kRecord{
    .type = 1101, .name = MSG_QV_DOCUMENT, .word = L"document", .rank = Body};

QVxDocSelection::QVxDocSelection(const VOxScenePath& path, const PkGePoint3d& point)
    : QVxMeasureableSelection(path, point)
{
}

TQuRef<KYxComponent> QVxDocSelection::GetComponent() const
{
    // An instance node decides the answer even if its instance or component is missing: the result
    // is then null, and the test for a component node below isn't reached.
    if (const auto instance = TQuRefCast<WOxComponentInstanceNode>(GetPath().Top()))
        return instance->GetComponentInstance() ? instance->GetComponentInstance()->GetComponent() : nullptr;
    const auto component = TQuRefCast<QVxComponentNode>(GetPath().Top());
    return component ? component->GetComponent() : nullptr;
}

ZOxSceneDoc* QVxDocSelection::GetSceneDoc() const
{
    return KAxDocUtil::OriginalOf(GetComponent());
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
    // A path that ends with a component node is looked up in the browser by its component.
    // Instances are left to the base, since one component can stand in many places and wouldn't
    // tell which is meant.
    if (type != typeid(QExAbsPath) || TQuRefCast<WOxComponentInstanceNode>(GetPath().Top()))
        return QVxMeasureableSelection::GetHierPath(type, allowDerived);
    return FindBrowserPath(GetComponent());
}

bool QVxDocSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // Null is unequal, and the other selection has to be of this kind before the base compares the
    // rest.
    return other && other->IsKindOf(SelectionTypeID()) && QVxMeasureableSelection::IsEqual(other);
}

namespace {
// All that shows solids below the end of the path, each with its own path.
template <class Visit> void VisitBodies(const VOxScenePath& path, const Visit& visit)
{
    const auto group = TQuRefCast<VOxGroupNode>(path.Top());
    if (!group)
        return;
    for (const TQuRef<VOxSceneNode>& child : group->GetChildren()) {
        // A fresh copy for this child, so that its siblings don't end up in one another's paths.
        VOxScenePath below = path;
        below.Push(child);
        if (!child || !VOxSceneContext::StandsBelow(path, *child))
            continue;
        const auto mesh = TQuRefCast<VOxMeshFeatureNode>(child);
        // Solids end the walk, while instances and components are entered. For an instance that
        // holds a component with one body, the visitor gets the path through instance and
        // component to the body, not those in between. A mesh feature that isn't there is not
        // visited.
        if (TQuRefCast<QIxBodyNode>(child) || TQuRefCast<QVxDisplayMeshNode>(child) || (mesh && mesh->IsThere()))
            visit(below);
        else if (TQuRefCast<VOxInstanceNode>(child) || TQuRefCast<QVxComponentNode>(child))
            VisitBodies(below, visit);
    }
}
} // namespace

void QVxDocSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    VisitBodies(GetPath(), [&](const VOxScenePath& path) {
        // Temporary selections do the drawing, so a body or mesh feature looks here as it does
        // when it is selected by itself.
        if (const auto body = TQuRefCast<QIxBodyNode>(path.Top()))
            QIxBodySelection(body, path, {}).Draw(context, isPreview);
        else if (const auto mesh = TQuRefCast<VOxMeshFeatureNode>(path.Top()))
            QVxMeshFeatureSelection(mesh->GetFeature(), path, {}).Draw(context, isPreview);
        else
            DrawSelected(*context, path.NetXform(), *TQuRefCast<QVxDisplayMeshNode>(path.Top())->GetDisplayList());
    });
}

VYxShape QVxDocSelection::MakeShape() const
{
    VYxShape shape;
    VisitBodies(GetPath(), [&](const VOxScenePath& path) {
        // Display meshes have no branch and add nothing to the shape. If no body or mesh feature
        // stands below the path, the shape is returned as it was constructed.
        if (const auto body = TQuRefCast<QIxBodyNode>(path.Top()))
            shape.Add(VYxShape(body->GetModelerBody(), path.NetXform()));
        else if (const auto mesh = TQuRefCast<VOxMeshFeatureNode>(path.Top()))
            shape.Add(VYxShape(mesh->GetFeature()->GetMesh(), path.NetXform()));
    });
    return shape;
}
