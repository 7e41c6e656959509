/*
 * Shows point clouds and finds what a pick means in them: the node's point, a single cloud point
 * or a plane fitted around one. Select needs an extension of the node, which says what is wanted
 * and receives the results. Large clouds get a node type that draws only a share of the points,
 * while picking still searches all of them. Everything about the cloud is read from the holder,
 * and most methods cope with its absence.
 */
#include "QvVoObjects/Mesh/PointCloudNode.h"

#include "VOData/GraphicsContext.h"
#include "VOData/RenderContext.h"
#include "VOData/SelectionContext.h"
#include "tqu/Database.h"

TQU_TRANSIENT_META_IMPL(QVxPointCloudBaseNode, VOxSceneNode)
TQU_TRANSIENT_META_IMPL(QVxPointCloudNode, QVxPointCloudBaseNode)
TQU_TRANSIENT_META_IMPL(QVxPointCloudK2Node, QVxPointCloudBaseNode)

TQuRef<QVxPointCloudBaseNode> QVxPointCloudBaseNode::Create(TQuSegment& segment,
                                                            const TQuRef<KYxPointCloudHolder>& holder)
{
    // The choice is made once, from the size that the cloud has now.
    if (holder->GetCloud().GetPoints().size() > QVxPointCloudK2Node::kDrawnPoints)
        return TQuNew<QVxPointCloudK2Node>(segment, holder);
    return TQuNew<QVxPointCloudNode>(segment, holder);
}

PkGePoint3d QVxPointCloudBaseNode::GetNodePoint() const
{
    return m_holder ? m_holder->GetCloud().GetBox().Center() : PkGePoint3d();
}

BBox QVxPointCloudBaseNode::BoundingBox(VOxSceneContext*)
{
    return m_holder ? m_holder->GetCloud().GetBox() : BBox();
}

// Needs a holder; Select checks for it before calling.
std::optional<PkGePoint3d> QVxPointCloudBaseNode::FindPoint(const VOxPickLine& line) const
{
    struct Hit
    {
        PkGePoint3d point;
        double depth;
    };
    std::vector<Hit> hits;
    // Boxes that the line doesn't touch are left out, so only points in the remaining ones are
    // tested singly.
    m_holder->GetCloud().ForEachIn([&](const BBox& box) { return line.Test(VOxSearchBox(box)) != VOxOverlap::None; },
                                   [&](const PkGePoint3d& point) {
                                       if (line.IsNear(point))
                                           hits.push_back(
                                               {point, line.GetDirection().dotProduct(point - line.GetStart())});
                                   });
    if (hits.empty())
        return {};
    const Hit& front = *std::ranges::min_element(hits, {}, &Hit::depth);
    // Points slightly behind the front one still compete, and the closest to the line wins. With
    // the front at depth 100 and a tolerance of 0.5 the limit is 102: a point at 101 can win by
    // being closer to the line, one at 103 can't.
    const double behind = front.depth + 4 * line.GetTolerance(front.point); // of a surface that slants away
    return std::ranges::min_element(hits, {},
                                    [&](const Hit& hit) {
                                        // The front point itself is within the limit, so one that
                                        // is ruled out here never wins.
                                        return hit.depth <= behind ? line.DistanceTo(hit.point)
                                                                   : std::numeric_limits<double>::max();
                                    })
        ->point;
}

void QVxPointCloudBaseNode::Select(VOxSelectionContextBase* context)
{
    auto* extension = dynamic_cast<QVxPointCloudBaseNodeEx*>(VOxNodeExtension::Find(*this));
    if (!m_holder || !extension || !extension->CanSelectNode(*this, *context))
        return;
    const uint32_t types = extension->GetRequestedFilterTypes(*context);
    if (context->IsWindow()) { // which means the cloud as a whole
        if (types & NodePoint)
            extension->SelectNodePoint(*this, *context);
        return;
    }
    const std::optional<PkGePoint3d> point = FindPoint(context->GetPickLine());
    if (!point)
        return;
    // The types are tested one by one, so a single pick can report several results.
    if (types & NodePoint)
        extension->SelectNodePoint(*this, *context);
    if (types == AnyType || types & CloudPoint)
        extension->SelectCloudPoint(*this, *context, *point);
    if (types & CloudPlane) {
        BBox box;
        // When no plane fits around the point, nothing is reported for this type.
        if (const std::optional<PkGePlane> plane = m_holder->GetCloud().FitPlane(*point, &box))
            extension->SelectCloudPlane(*this, *context, *plane, *point, box);
    }
}

void QVxPointCloudBaseNode::Render(VOxRenderContext* context)
{
    constexpr double kPoint = 3; // pixels
    DrawPoints(*context->GetGraphicsContext()->GetDrawTarget(), kPoint);
}

void QVxPointCloudBaseNode::DrawSelected(JOxDrawTarget& target, const VOxScenePath& path)
{
    constexpr double kSelectedPoint = 5;
    auto* extension = dynamic_cast<QVxPointCloudBaseNodeEx*>(VOxNodeExtension::Find(*this));
    // Marks only a preselected path, with larger markers over those of the normal drawing.
    if (extension && extension->IsPreSelectedPath(path))
        DrawPoints(target, kSelectedPoint);
}

void QVxPointCloudBaseNode::DrawPoints(JOxDrawTarget& target, double size) const
{
    if (!m_holder)
        return;
    const std::span<const PkGePoint3d> points = m_holder->GetCloud().GetPoints();
    // The points have an order in which a part of them is spread over the whole cloud.
    for (size_t i = 0, share = GetDrawnShare(); i < points.size(); i += share)
        target.DrawMarker(points[i], size);
}

size_t QVxPointCloudK2Node::GetDrawnShare() const
{
    // The step through the points is at least 1, so the drawing loop always advances, and no more
    // than kDrawnPoints are drawn. If that were 1000, a cloud of 2500 would have a step of 3 and
    // show 834 points.
    return 1 + GetHolder()->GetCloud().GetPoints().size() / kDrawnPoints;
}

std::vector<TQuRef<QVxPointCloudBaseNode>> QVxPointCloudUtil::GetPointCloudNodes(VOxSceneNode& root, bool withHidden)
{
    class Collector : public VOxVisitor
    {
    public:
        explicit Collector(bool withHidden) : m_withHidden(withHidden) {}

        bool Visit(VOxSceneNode& node) override
        {
            if (!m_withHidden && !node.IsVisible())
                return false;
            // A node can be reached by more than one path, but is listed once.
            if (const auto cloud = TQuRefCast<QVxPointCloudBaseNode>(TQuRef<VOxSceneNode>(&node));
                cloud && !std::ranges::count(found, cloud))
                found.push_back(cloud);
            return true;
        }

        std::vector<TQuRef<QVxPointCloudBaseNode>> found;

    private:
        bool m_withHidden;
    } collector(withHidden);
    root.Accept(collector);
    // The collector ends here, so its list is moved out; returning the member as it is would copy
    // it.
    return std::move(collector.found);
}
