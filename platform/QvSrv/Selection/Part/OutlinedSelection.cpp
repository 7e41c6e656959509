/*
 * Shows a feature, or what holds or repeats some, by the faces it left on the bodies of a part.
 * ForEachOutline walks the bodies below the part node and asks the derived class for its outlines
 * through FindOutlines. Drawing, box and first body all use this walk, so they agree on what is
 * shown; equality and hash go by the selection object instead.
 */
#include "QvSrv/Selection/Part/OutlinedSelection.h"

#include "QvVoObjects/Part/PartNode.h"
#include "VOData/GraphicsContext.h"
#include "VOData/SceneContext.h"
#include "ky/Part/Feature.h"
#include "tqu/Database.h"

void QIxOutlinedSelection::ForEachOutline(
    const std::function<void(QIxBodyNode&, const QIxFeatureOutline&)>& visit) const
{
    // A path that ends with anything but a part node visits nothing, which leaves the drawing
    // without faces and the box as it was made.
    const auto part = TQuRefCast<QIxPartNode>(GetPath().Top());
    if (!part)
        return;
    for (const TQuRef<VOxSceneNode>& child : part->GetChildren())
        if (const auto node = TQuRefCast<QIxBodyNode>(child); node && VOxSceneContext::StandsBelow(GetPath(), *node))
            for (const QIxFeatureOutline* outline : FindOutlines(*node))
                visit(*node, *outline);
}

void QIxOutlinedSelection::AppendOutlines(const std::vector<TQuRef<KYxFeature>>& features, QIxBodyNode& node,
                                          std::vector<const QIxFeatureOutline*>& outlines)
{
    // Null features and those without an outline on this body are skipped, so fewer outlines than
    // features may be added.
    for (const TQuRef<KYxFeature>& feature : features)
        if (const QIxFeatureOutline* outline = feature ? node.GetFeatureOutline(feature->GetNodeId()) : nullptr)
            outlines.push_back(outline);
}

TQuRef<QIxBodyNode> QIxOutlinedSelection::GetOutlinedBody() const
{
    TQuRef<QIxBodyNode> first;
    // The walk can't be stopped early, so the test keeps later bodies from replacing the first.
    ForEachOutline([&](QIxBodyNode& node, const QIxFeatureOutline&) {
        if (!first)
            first = TQuRef<QIxBodyNode>(&node);
    });
    return first;
}

std::wstring QIxOutlinedSelection::GetNameInModel() const
{
    const auto node = TQuRefCast<KYxNode>(GetSelectionObject());
    return node ? node->GetName() : std::wstring();
}

KUxPathedObject QIxOutlinedSelection::OnTarget() const
{
    const TQuRef<TQuIDed> object = GetSelectionObject();
    if (!object)
        return {};
    KUxPath path(TQu::DatabaseOf(object));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(object, 0)};
}

bool QIxOutlinedSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The types have to match before the static cast is reached.
    return other && other->GetSelectionType() == GetSelectionType() &&
           static_cast<const QIxOutlinedSelection&>(*other).GetSelectionObject() == GetSelectionObject() &&
           QIxPartSelectionBase::IsEqual(other);
}

uint32_t QIxOutlinedSelection::HashKey() const
{
    // Doubling keeps the serial clear of the lowest bit, which is always set: with a base hash of
    // 6, serials 4 and 5 give 15 and 17, while undoubled both would give 11.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(GetSelectionObject().GetSerial() * 2)) | 1;
}

void QIxOutlinedSelection::Draw(VOxGraphicsContext* context, bool)
{
    JOxDrawTarget* target = context->GetDrawTarget();
    ForEachOutline([&](QIxBodyNode& node, const QIxFeatureOutline& outline) {
        target->Push(0, 0);
        // The path ends with the part, so the body's own matrix has to be added to its transform.
        target->SetModelingMatrix(NetXform() * node.Matrix());
        for (const VYxFACE& face : outline.faces)
            node.GetBodyDisplayList().DrawFace(*node.GetItem(face), context, context->GetPrimAttrCtx());
        target->Pop(0);
    });
}

BBox QIxOutlinedSelection::BoundingBox() const
{
    BBox box;
    ForEachOutline([&](QIxBodyNode& node, const QIxFeatureOutline& outline) {
        box.Extend(outline.box.TransformedBy(NetXform() * node.Matrix()));
    });
    return box;
}
