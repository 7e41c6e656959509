/*
 * Builds a glass cube with arrows and arcs as one display list, and tells what a picked part
 * means. Each pickable part carries a proxy with a direction and an angle, and a number whose
 * range gives its kind: edges and arrows stand for view directions, arcs for rotations. The tables
 * of directions and corners are shared by the builders and the queries, so their order matters.
 * Everything is built once, in the constructor, with the colors of that moment; placing and
 * drawing it at the right size is left to QVxCVSquare.
 */
#include "Command/Navigation/Rotate/CommonViewPreviewNode.h"

#include "Command/Navigation/Rotate/CVSelection.h"
#include "Command/Navigation/Rotate/CVSquare.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <numbers>

TQU_TRANSIENT_META_IMPL(QVxCommonViewPreviewNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVxCVProxy, VOxDLModelProxy)

namespace {
constexpr double kHalf = 0.5; // of an edge
constexpr double kHeadLength = kHalf / 4, kHeadWidth = kHalf / 5;

// The numbers of the items.
constexpr uint32_t kFirstEdge = 1; // and every other one from here
// The edges take 1, 3 and so on up to 23, the 14 arrows 25 to 38, and the arcs 100 to 127. New
// parts must keep clear of these ranges and on the right side of kFirstArc.
constexpr uint32_t kFirstArrow = 25;
constexpr uint32_t kFirstArc = 100; // two for each direction

// To the faces, then to the corners.
constexpr PkGeVector3d kDirections[] = {
    {1, 0, 0},  {0, 1, 0},  {0, 0, 1},   {-1, 0, 0}, {0, -1, 0},  {0, 0, -1},  {1, 1, 1},
    {-1, 1, 1}, {1, -1, 1}, {-1, -1, 1}, {1, 1, -1}, {-1, 1, -1}, {1, -1, -1}, {-1, -1, -1},
};
// AddArcs and FindCornerDirection both split kDirections here, so the faces must stay in front.
constexpr size_t kFaces = 6;

// The upper four, then the lower four in the same order: corner i + 4 lies below corner i.
constexpr PkGePoint3d kCorners[] = {
    {-kHalf, kHalf, kHalf},  {kHalf, kHalf, kHalf},  {kHalf, -kHalf, kHalf},  {-kHalf, -kHalf, kHalf},
    {-kHalf, kHalf, -kHalf}, {kHalf, kHalf, -kHalf}, {kHalf, -kHalf, -kHalf}, {-kHalf, -kHalf, -kHalf},
};

const ZOxColorScheme& GetColors()
{
    return *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
}

SmartPtr<VOxPrimitiveAttr> LineWidth(float width)
{
    return MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{.width = width});
}

template <class Item, class... Arguments>
void AddItem(VOxDisplayList& list, uint32_t id, const SmartPtr<QVxCVProxy>& proxy, const Arguments&... arguments)
{
    const TQuRef<VOxDisplayListItem> item(new Item(arguments...));
    item->SetModelProxy(proxy);
    list.Add(item, id);
}

const QVxCVSelection* ToItem(const SmartPtr<ZOxSelection>& selection)
{
    return dynamic_cast<const QVxCVSelection*>(selection.get());
}
} // namespace

QVxCommonViewPreviewNode::QVxCommonViewPreviewNode()
{
    VOxDisplayList& list = *GetDisplayList();
    // Squeezes the cube into the front tenth of the depth range, so that the model does not hide
    // it. It is pushed first to hold for all the parts added below.
    list.PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1));
    const TQuRef<VOxDisplayList> edges(new VOxDisplayList), faces(new VOxDisplayList), arrows(new VOxDisplayList);
    AddEdges(*edges);
    // The arcs go into the list of the edges and so take over their width and color.
    AddArcs(*edges);
    AddFaces(*faces);
    AddArrows(*arrows);
    for (const TQuRef<VOxDisplayList>& part : {edges, faces, arrows})
        list.Add(part);
    SetSelector(std::make_unique<QVxCVSelector>());
}

void QVxCommonViewPreviewNode::AddEdges(VOxDisplayList& list)
{
    list.PushAttribute(LineWidth(2));
    list.PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(GetColors().GetReticleColor()));
    constexpr int kEdges[][2] = {{0, 1}, {1, 2}, {2, 3}, {3, 0}, {4, 5}, {5, 6},
                                 {6, 7}, {7, 4}, {0, 4}, {1, 5}, {3, 7}, {2, 6}};
    uint32_t id = kFirstEdge;
    for (const auto& [first, second] : kEdges) {
        const PkGePoint3d &start = kCorners[first], &end = kCorners[second];
        // The sum of the ends points from the middle of the cube through the middle of the edge:
        // for corners 0 and 1 it is (0, 1, 1), made a unit vector.
        const PkGeVector3d direction = (start.asVector() + end.asVector()).normal();
        AddItem<VOxDisplayListLine>(list, id, MakeCounted<QVxCVProxy>(direction, 0.0), start, end);
        id += 2;
    }
}

void QVxCommonViewPreviewNode::AddFaces(VOxDisplayList& list)
{
    JOxColor glass = GetColors().GetReticleColor();
    glass.alpha = 0.4f;
    list.PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(glass));
    // Without this the glass would catch the picks meant for the edges and arrows behind it.
    list.PushAttribute(MakeCounted<VOxSelectablePrimAttr>(false));

    constexpr struct
    {
        int corners[4];
        PkGeVector3d normal;
    } kQuads[] = {
        {{7, 3, 0, 4}, {-1, 0, 0}}, {{7, 6, 2, 3}, {0, -1, 0}}, {{7, 4, 5, 6}, {0, 0, -1}},
        {{2, 6, 5, 1}, {1, 0, 0}},  {{5, 4, 0, 1}, {0, 1, 0}},  {{0, 3, 2, 1}, {0, 0, 1}},
    };
    // Each quad has four points of its own, since a corner needs a different normal for each face.
    // That makes 24 points; the second quad starts at 4 and gives the triangles 4, 5, 6 and 4, 6,
    // 7. Seen from outside, the corners run counterclockwise.
    VOxDisplayListMesh::Geometry geometry;
    for (const auto& quad : kQuads) {
        const auto first = static_cast<uint32_t>(geometry.points.size());
        for (const int corner : quad.corners) {
            geometry.points.push_back(kCorners[corner]);
            geometry.normals.push_back(quad.normal);
        }
        geometry.corners.insert(geometry.corners.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListMesh(std::move(geometry))));
}

void QVxCommonViewPreviewNode::AddArrows(VOxDisplayList& list)
{
    list.PushAttribute(LineWidth(4));
    list.PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(GetColors().GetAddPreviewColor()));
    uint32_t id = kFirstArrow;
    for (const PkGeVector3d& direction : kDirections) {
        const PkGeVector3d along = direction.normal();
        // The tip touches the cube and the arrow points inward. For a face the length is 1 and the
        // tip lies at 0.5, for a corner at about 0.87; the head ends 0.125 further out and the
        // shaft 0.25.
        const double tip = kHalf * direction.length(), base = tip + kHeadLength;
        const TQuRef<VOxDisplayList> arrow(new VOxDisplayList);
        const auto proxy = MakeCounted<QVxCVProxy>(direction, 0.0);
        // The parts have the number 0; the arrow's own number goes to the list that holds them.
        AddItem<VOxDisplayListCone>(*arrow, 0, proxy, PkGePoint3d::kOrigin, along, tip, base, kHeadWidth);
        AddItem<VOxDisplayListLine>(*arrow, 0, proxy, PkGePoint3d::kOrigin + along * base,
                                    PkGePoint3d::kOrigin + along * (tip + kHalf / 2));
        arrow->SetModelProxy(proxy); // last, so that the whole arrow is highlighted
        list.Add(arrow, id++);
    }
}

void QVxCommonViewPreviewNode::AddArcs(VOxDisplayList& list)
{
    constexpr double kRadius = kHalf / 4, kReach = 1.4;
    uint32_t id = kFirstArc;
    for (const PkGeVector3d& direction : kDirections) {
        // Each round uses two numbers, so the six faces start at 100 to 110 and the first corner
        // at 112. A quarter turn about a face's axis, or a third of a turn about a corner's,
        // brings the cube onto itself.
        const bool isFace = id < kFirstArc + 2 * kFaces;
        const double angle = isFace ? std::numbers::pi / 2 : std::numbers::pi * 2 / 3;
        const PkGeVector3d aside = direction.perpVector();
        // The sides differ in the sign of the angle: 100 turns by 90 degrees, 101 by -90. Flipping
        // aside puts the arcs opposite each other; each spans about 160 degrees, which leaves gaps
        // of about 20.
        for (const double side : {1, -1})
            AddItem<VOxDisplayListArc>(list, id++, MakeCounted<QVxCVProxy>(direction, side * angle),
                                       PkGeCircArc3d(PkGePoint3d::kOrigin + direction * kHalf, direction, aside * side,
                                                     kRadius, -kReach, kReach));
    }
}

void QVxCVProxy::Draw(VOxGraphicsContext* graphics)
{
    // The square must live until the base class has drawn, as its end restores the draw target.
    const QVxCVSquare square(*graphics);
    graphics->GetDrawTarget()->SetModelingMatrix(square.GetPlacement());
    VOxDLModelProxy::Draw(graphics);
}

// --- What the directions mean ----------------------------------------------------------------------------------------

bool QVxCommonViewPreviewNode::FindCornerDirection(const PkGeVector3d& direction, PkGeVector3d& diagonal)
{
    const auto corners = std::span(kDirections).subspan(kFaces);
    // Compares directions and not lengths, so a unit vector finds its corner too. The caller gets
    // the entry of the table, such as (1, 1, 1), and on failure diagonal is left as it was.
    const auto found =
        std::ranges::find_if(corners, [&](const PkGeVector3d& corner) { return corner.isCodirectionalTo(direction); });
    if (found == corners.end())
        return false;
    diagonal = *found;
    return true;
}

bool QVxCommonViewPreviewNode::IsAxisAlignedPair(const PkGeVector3d& a, const PkGeVector3d& b)
{
    const auto isAlongAxis = [](const PkGeVector3d& vector) {
        return vector.isParallelTo(PkGeVector3d::kXAxis) || vector.isParallelTo(PkGeVector3d::kYAxis) ||
               vector.isParallelTo(PkGeVector3d::kZAxis);
    };
    // Signs do not count: X with -Y is a pair, X with -X is not.
    return isAlongAxis(a) && isAlongAxis(b) && !a.isParallelTo(b);
}

bool QVxCommonViewPreviewNode::IsViewDirectionSelection(const SmartPtr<ZOxSelection>& selection)
{
    const QVxCVSelection* item = ToItem(selection);
    // Edges and arrows lie below kFirstArc. A null selection or one of another kind fails the
    // cast, so both this test and the one for rotations answer false.
    return item && item->GetItemId() < kFirstArc;
}

bool QVxCommonViewPreviewNode::IsRotationSelection(const SmartPtr<ZOxSelection>& selection)
{
    const QVxCVSelection* item = ToItem(selection);
    return item && item->GetItemId() >= kFirstArc;
}
