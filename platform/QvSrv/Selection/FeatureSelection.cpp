/*
 * Finds what a feature has left on the bodies of its part and draws or measures that. The box, the
 * drawing and the first outlined body all come from one walk over the children of the part node,
 * which looks outlines up by the feature's chrono ID. Nothing found is kept, so each call sees the
 * outlines that the nodes have at that time.
 */
#include "QvSrv/Selection/FeatureSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/PartNode.h"
#include "VO/GraphicsContext.h"
#include "ky/Feature.h"

namespace {
// Calls visit(node, outline) for each body on which the feature has left something.
template <class Visit> void ForEachOutline(const KYxFeature& feature, const VOxScenePath& path, const Visit& visit)
{
    // If the path ends with anything but a part node, nothing is visited: the drawing and the box
    // are then empty.
    const auto part = TQuRefCast<QIxPartNode>(path.Top());
    if (!part)
        return;
    // Just the direct children are looked at, and those that aren't bodies or have no outline of
    // this feature are passed over.
    for (const TQuRef<VOxSceneNode>& child : part->GetChildren())
        if (const auto node = TQuRefCast<QIxBodyNode>(child))
            if (const QIxFeatureOutline* outline = node->GetFeatureOutline(feature.GetChronoId()))
                visit(*node, *outline);
}
} // namespace

constinit const VOxSelectionRecord QIxFeatureSelection::kRecord{
    .type = 377, .name = MSG_QV_FEATURE, .word = L"feature", .rank = Body};

QIxFeatureSelection::QIxFeatureSelection(const TQuRef<KYxFeature>& feature, const VOxScenePath& path,
                                         const PkGePoint3d& point)
    : QIxPartSelectionBase(path, point), m_feature(feature)
{
}

TQuRef<QIxBodyNode> QIxFeatureSelection::GetOutlinedBody() const
{
    TQuRef<QIxBodyNode> first;
    if (m_feature)
        ForEachOutline(*m_feature, GetPath(), [&](QIxBodyNode& node, const QIxFeatureOutline&) {
            // The walk can't be stopped early, so later bodies are visited too but must not
            // replace the first.
            if (!first)
                first = TQuRef<QIxBodyNode>(&node);
        });
    return first;
}

TQuRef<TQuIDed> QIxFeatureSelection::GetSelectionObject() const
{
    return m_feature;
}

std::wstring QIxFeatureSelection::GetNameInModel() const
{
    return m_feature ? m_feature->GetName() : std::wstring();
}

bool QIxFeatureSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The kind has to be tested before the static_cast, which would be invalid for another class.
    return other && other->IsKindOf(SelectionTypeID()) &&
           m_feature == static_cast<const QIxFeatureSelection&>(*other).m_feature &&
           QIxPartSelectionBase::IsEqual(other);
}

uint32_t QIxFeatureSelection::HashKey() const
{
    // The feature counts in the hash as it does in IsEqual. The result is odd and so never zero: a
    // base of 4 and a serial of 3 give 10, then 11.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(m_feature.GetSerial() * 2)) | 1;
}

void QIxFeatureSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_feature)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    ForEachOutline(*m_feature, GetPath(), [&](QIxBodyNode& node, const QIxFeatureOutline& outline) {
        target->Push(0, 0);
        // The body's own matrix applies first, then that of the path, which ends at the part. It
        // differs from body to body, so each has its own Push and Pop.
        target->SetModelingMatrix(NetXform() * node.Matrix());
        for (const VYxFACE& face : outline.faces)
            node.GetBodyDisplayList().DrawFace(*node.GetItem(face), context, context->GetPrimAttrCtx());
        target->Pop(0);
    });
}

BBox QIxFeatureSelection::BoundingBox() const
{
    BBox box;
    if (m_feature)
        ForEachOutline(*m_feature, GetPath(), [&](QIxBodyNode& node, const QIxFeatureOutline& outline) {
            // Outline boxes are in the coordinates of their bodies and must be transformed before
            // they are joined. A feature with faces on two bodies gets one box around both.
            box.Extend(outline.box.TransformedBy(NetXform() * node.Matrix()));
        });
    return box;
}
