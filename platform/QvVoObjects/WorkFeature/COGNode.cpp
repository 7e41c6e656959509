/*
 * Marks the centre of gravity of a component with a ball, three planes and a point that keep their
 * size on the screen. Creation hangs the marker under the component's node, with the planes and
 * the point as its children, so one matrix moves them all. Events of the component only note that
 * a body has changed; the update measures the mass again, then moves the marker or hides it.
 */
#include "QvVoObjects/WorkFeature/COGNode.h"

#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Component/MassProperties.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/MeshFeature.h"

TQU_TRANSIENT_META_IMPL(QVxCOGNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVxCOGWorkplaneNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVxCOGWorkpointNode, VOxDisplayListNode)

namespace {
// Shared by the drawing and by GetScale. The ball, with a radius of 0.2 units, comes out with a
// radius of 10 pixels.
constexpr double kPixels = 50; // of one unit

// A ball whose octants are light and dark in turn.
class CenterMark : public VOxDisplayListMesh
{
    TQU_META(CenterMark)

public:
    CenterMark() : VOxDisplayListMesh(MakeBall()) {}

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*) override
    {
        const std::span<const uint32_t> corners = GetCorners();
        // MakeBall writes the four light octants first and the four dark ones after them, all with
        // equally many corners, so the middle of the array parts the colours. Here that is 432 of
        // 864 corners.
        const size_t half = corners.size() / 2;
        const std::vector<PkGeVector3d> normals = GetNormals(GetPoints());
        JOxDrawTarget* target = graphics->GetDrawTarget();
        target->SetMaterial(JOxMaterial(JOxColor{1.0f, 0.85f, 0.1f, 1}));
        target->DrawTriangles({GetPoints(), normals, corners.first(half)});
        target->SetMaterial(JOxMaterial(JOxColor{0.1f, 0.1f, 0.1f, 1}));
        target->DrawTriangles({GetPoints(), normals, corners.subspan(half)});
    }

private:
    static std::vector<PkGeVector3d> GetNormals(const std::vector<PkGePoint3d>& points)
    {
        std::vector<PkGeVector3d> normals;
        // The ball is centred on the origin, so the direction to a point is also its normal.
        for (const PkGePoint3d& point : points)
            normals.push_back(point.asVector().normal());
        return normals;
    }

    static Geometry MakeBall()
    {
        constexpr double kRadius = 0.2; // in units of the planes
        constexpr uint32_t kSteps = 6;  // along an edge of an octant
        Geometry ball;
        // Light octants have a positive product of signs, dark ones a negative. This order is what
        // OnDraw relies on when it splits the corners in half.
        for (const int sign : {1, -1})
            for (int octant = 0; octant < 8; ++octant) {
                // The three bits of the number choose the signs: octant 3 has x = -1, y = -1, z =
                // 1, with the product 1, and so is light.
                const double x = octant & 1 ? -1 : 1, y = octant & 2 ? -1 : 1, z = octant & 4 ? -1 : 1;
                if (x * y * z != sign)
                    continue;
                // Octants don't share points; each has 28 of its own, and its corners are counted
                // from here.
                const auto first = uint32_t(ball.points.size());
                // Row 0 is the pole, and row r has r + 1 points. The three weights add up to 6,
                // which gives a flat triangle; normalizing then lifts its points onto the ball.
                for (uint32_t row = 0; row <= kSteps; ++row)
                    for (uint32_t i = 0; i <= row; ++i)
                        ball.points.push_back(PkGePoint3d::kOrigin +
                                              PkGeVector3d(x * (row - i), y * i, z * (kSteps - row)).normal() *
                                                  kRadius);
                const auto add = [&](uint32_t a, uint32_t b, uint32_t c) {
                    // An octant with a negative product is a mirror image, which turns its
                    // triangles round. Swapping two corners makes them face outwards again.
                    if (sign < 0)
                        std::swap(b, c);
                    ball.corners.insert(ball.corners.end(), {first + a, first + b, first + c});
                };
                for (uint32_t row = 0; row < kSteps; ++row)
                    for (uint32_t i = 0; i <= row; ++i) {
                        // Row r starts at r * (r + 1) / 2. For row 2 and i = 1, above is 4 and
                        // below is 7, the point with i = 1 in row 3, which starts at 6.
                        const uint32_t above = row * (row + 1) / 2 + i, below = above + row + 1;
                        add(above, below, below + 1);
                        // The last point of a row has no neighbour to the right, so row r gives 2r
                        // + 1 triangles and an octant 36.
                        if (i < row)
                            add(above, below + 1, above + 1);
                    }
            }
        return ball;
    }
};
TQU_TRANSIENT_META_IMPL(CenterMark, VOxDisplayListMesh)

// Where items are put that keep their size, and that nothing of the model hides.
TQuRef<VOxDisplayList> AddUnscaledList(VOxDisplayList& list)
{
    constexpr uint32_t kList = 100;
    const TQuRef<VOxDisplayList> items(new VOxDisplayList);
    items->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(kPixels, PkGePoint3d::kOrigin, 1.0, 1));
    items->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1));
    list.Add(items, kList);
    return items;
}

PkGeMatrix3d PlaceAlong(const PkGeVector3d& x, const PkGeVector3d& y)
{
    // The normal follows from the order of the arguments: x and z give x cross z, which is -y.
    return PkGeMatrix3d().setCoordSystem(PkGePoint3d::kOrigin, x, y, x.crossProduct(y));
}
} // namespace

// --- The marker ------------------------------------------------------------------------------------------------------

TQuRef<QVxCOGNode> QVxCOGNode::Create(const TQuRef<KYxComponent>& component)
{
    // Returns empty when the component has no node in the scene or already has its marker, so a
    // component gets no second one here.
    const auto parent = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component);
    if (!parent || Find(component))
        return {};
    const auto node = TQuNew<QVxCOGNode>(*parent->GetSegment(), component);
    const PkGeVector3d x = PkGeVector3d::kXAxis, y = PkGeVector3d::kYAxis, z = PkGeVector3d::kZAxis;
    for (const PkGeMatrix3d& matrix : {PlaceAlong(y, z), PlaceAlong(x, z), PlaceAlong(x, y)}) {
        const auto plane = TQuNew<QVxCOGWorkplaneNode>(*parent->GetSegment());
        plane->SetMatrix(matrix);
        node->AddChild(plane);
    }
    node->AddChild(TQuNew<QVxCOGWorkpointNode>(*parent->GetSegment()));
    parent->AddChild(node);
    node->Update();
    return node;
}

// Searches the children of the component's node, as Create doesn't enter the marker in the tag
// map.
TQuRef<QVxCOGNode> QVxCOGNode::Find(const TQuRef<KYxComponent>& component)
{
    if (const auto parent = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component))
        for (const TQuRef<VOxSceneNode>& child : parent->GetChildren())
            if (const auto node = TQuRefCast<QVxCOGNode>(child))
                return node;
    return {};
}

QVxCOGNode::QVxCOGNode(const TQuRef<KYxComponent>& component) : m_component(component)
{
    // The ball lies at the node's own origin; only the node's matrix brings it to the centre.
    AddUnscaledList(*GetDisplayList())->Add(TQuRef<VOxDisplayListItem>(new CenterMark), 0);
    constexpr uint64_t events =
        TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) | TQuEventMask(KYxNodeEvent::Changed);
    TQuNotifier::NotifyOnEventTo(component, *this, events & kAfterChange);
}

// Reads the centre back from the given matrix instead of measuring again, so the text agrees with
// where that matrix puts the marker.
std::wstring QVxCOGNode::GetCachedCGWithUnits(const PkGeMatrix3d& toScene) const
{
    const PkGePoint3d center = toScene * PkGePoint3d::kOrigin;
    const KYxUnitContext units(m_component ? m_component->GetUnitManager() : nullptr);
    std::wstring text;
    for (const double coordinate : {center.x, center.y, center.z})
        text += (text.empty() ? L"" : L", ") +
                KYxUnitUtil::ConvertAndDisplayDouble(units, nullptr, units.System().Length(), coordinate);
    return text;
}

bool QVxCOGNode::OnEvent(TQuEvent& event)
{
    // The cast relies on the constructor subscribing to node events only.
    const KYxNode& node = static_cast<KYxNodeEvent&>(event).GetNode();
    // Collects with |= so that a later event of some other node doesn't wipe out a change not yet
    // handled. Measuring waits for Update.
    m_hasChanged |= dynamic_cast<const KYxBody*>(&node) || dynamic_cast<const KYxBodyFeature*>(&node) ||
                    dynamic_cast<const KYxMeshFeature*>(&node);
    return false;
}

// The flag is cleared before the test for an assembly, so it is reset there too. If the marker or
// its component is gone, the test ends earlier and the flag stays as it was.
void QVxCOGNode::Update()
{
    // Undo may have taken both away. An assembly doesn't hear of all that happens in its components; each solid is
    // measured only once.
    if (!TQuRef<QVxCOGNode>(this) || !m_component ||
        (!std::exchange(m_hasChanged, false) && !TQuRefCast<KYxAssembly>(m_component)))
        return;
    const VYxMassPropState mass = kyx::MeasureMass(*m_component);
    // The marker shows only when the centre is known, the volume is above 0 and nothing was left
    // unweighed. Otherwise it is hidden and keeps its last matrix.
    const bool isKnown = mass.Has(VYxMassPropState::Center) && mass.volume > 0 && mass.unweighed.empty();
    SetVisible(isKnown);
    if (isKnown)
        SetMatrix(PkGeMatrix3d().setToTranslation(mass.center.asVector()));
}

// --- Its planes and its point ----------------------------------------------------------------------------------------

QVxCOGWorkplaneNode::QVxCOGWorkplaneNode()
{
    UpdateBox();
}

void QVxCOGWorkplaneNode::UpdateBox()
{
    // BuildDisplayList only adds, so without clearing, a second call would leave the old planes in
    // place.
    ClearDisplayList();
    BuildDisplayList(m_lowerLeft, m_upperRight, *GetDisplayList(), true);
}

PkGeMatrix3d QVxCOGWorkplaneNode::GetScale(const VOxGraphicsContext& context, const PkGeMatrix3d& toScene)
{
    // Must use the same pixels and origin as AddUnscaledList, or the matrix would no longer match
    // the size at which the planes are drawn.
    return VOxNonScalablePrimAttr(kPixels, PkGePoint3d::kOrigin, 1).GetMatrix(context.GetPixelLength().Inside(toScene));
}

void QVxCOGWorkplaneNode::BuildDisplayList(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight,
                                           VOxDisplayList& list, bool hasGrips)
{
    // The items go into a nested list, because the attributes that fix their size and depth sit on
    // that list.
    QVxWorkplaneNode::BuildDisplayList(lowerLeft, upperRight, *AddUnscaledList(list), hasGrips);
}

QVxCOGWorkpointNode::QVxCOGWorkpointNode()
{
    // Stands at the origin of its node, which gets no matrix of its own in Create and so follows
    // the marker to the centre.
    AddUnscaledList(*GetDisplayList())
        ->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(PkGePoint3d::kOrigin)), 0);
}
