/*
 * Builds unit-testable boxes straight from a computed mesh and makes their faces and edges
 * pickable. BoxNode has MakeMesh work out the points and hands them to its display list, then sets
 * a BoxSelector. On a pick, the selector asks the context's filter which kinds are wanted and
 * wraps the hit entity in a face or edge selection. That selection keeps the entity, and later
 * finds the display list again through it to draw the highlight.
 */
#include "BoxScene.h"

#include "KU/SelectionFilter.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/GraphicsContext.h"
#include "tqu/Database.h"

TQU_TRANSIENT_META_IMPL(BoxNode, VOxBodyDLNode)

namespace {

struct BoxMesh
{
    // Faces 2 * axis and 2 * axis + 1 lie at the low and the high end of that axis. The normals of
    // a face are the four from 4 * face on, one per corner, and edges 4 * axis to 4 * axis + 3 run
    // along the axis.
    std::array<std::array<PkGePoint3d, 4>, 6> faces;
    std::array<PkGeVector3d, 24> normals;
    std::array<std::array<PkGePoint3d, 2>, 12> edges;
};

// Two triangles per face. The corners run counterclockwise as seen from the high end of the axis,
// so the face at the low end needs the turned order for its front to be outside as well.
constexpr std::array<uint32_t, 6> kCorners{0, 1, 2, 0, 2, 3};
constexpr std::array<uint32_t, 6> kTurnedCorners{0, 2, 1, 0, 3, 2};

std::shared_ptr<BoxMesh> MakeMesh(const PkGePoint3d& low, const PkGePoint3d& high)
{
    auto mesh = std::make_shared<BoxMesh>();
    for (int axis = 0; axis < 3; ++axis) {
        // The two other axes in cyclic order, so that u, v and axis stay right-handed: for axis 1
        // they are 2 and 0. The winding of the triangles relies on this.
        const int u = (axis + 1) % 3, v = (axis + 2) % 3;
        for (int corner = 0; corner < 4; ++corner) {
            PkGePoint3d point = low;
            // Corners 0 to 3 go around the face as low-low, high-low, high-high and low-high in u
            // and v.
            point[u] = (corner == 1 || corner == 2 ? high : low)[u];
            point[v] = (corner >= 2 ? high : low)[v];
            mesh->faces[2 * axis][corner] = point;
            mesh->edges[4 * axis + corner][0] = point;
            // Moving the same point to the high end gives the opposite corner, which is also the
            // other end of the edge between them.
            point[axis] = high[axis];
            mesh->faces[2 * axis + 1][corner] = point;
            mesh->edges[4 * axis + corner][1] = point;

            const PkGeVector3d outside =
                axis == 0 ? PkGeVector3d::kXAxis : (axis == 1 ? PkGeVector3d::kYAxis : PkGeVector3d::kZAxis);
            mesh->normals[8 * axis + corner] = -outside;
            mesh->normals[8 * axis + 4 + corner] = outside;
        }
    }
    return mesh;
}

class BoxSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override
    {
        // One wanted kind is enough here, so a filter for edges alone still lets hits on faces
        // come through. Add sorts those out.
        return filter->PreQualify(path) && (filter->PreQualify(typeid(BoxFaceSelection)) || SelectsBodyEdges(filter));
    }

    bool SelectsBodyEdges(ZOxSelectionFilter* filter) override { return filter->PreQualify(typeid(BoxEdgeSelection)); }

    // The selection goes to the context through AddSelection. The pointer for a single result
    // stays as it was, and the return value is false either way.
    bool OnSelection(SmartPtr<VOxSelection>*, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(item);
        if (entity->IsFace())
            Add<BoxFaceSelection>(*entity, *context->GetSceneContext(), point);
        else
            Add<BoxEdgeSelection>(*entity, *context->GetSceneContext(), point);
        return false;
    }

private:
    template <class Selection>
    static void Add(VOxBodyDLEntity& entity, VOxSelectionContextBase& context, const PkGePoint3d& point)
    {
        ZOxSelectionFilter& filter = *context.GetSelectionFilter();
        // The kind is asked about before anything is allocated. Qualify then judges the finished
        // selection, with its path and point.
        if (!filter.PreQualify(typeid(Selection)))
            return;
        if (const SmartPtr<ZOxSelection> selection = new Selection(context.Path(), point, entity);
            filter.Qualify(selection))
            context.AddSelection(selection);
    }
};

} // namespace

uint32_t BoxEntitySelection::HashKey() const
{
    // A face and an edge can have the same index, so 32 sets them apart: edge 3 adds 192, face 3
    // adds 224. Equal selections share their entity and therefore add the same.
    return VOxSelection::HashKey() + 64 * m_entity->GetIndex() + (m_entity->IsFace() ? 32 : 0);
}

bool BoxEntitySelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The cast gives null for a selection of another sort, which then counts as different.
    // Entities are compared by identity, and the base class has to agree too.
    const auto entity = DynamicCast<BoxEntitySelection>(other);
    return entity && entity->m_entity == m_entity && VOxSelection::IsEqual(other);
}

void BoxEntitySelection::Draw(VOxGraphicsContext* context, bool)
{
    // Without an entity, or with an owner that isn't a body display list, there is nothing to
    // draw.
    const auto list = TQuRefCast<VOxBodyDisplayList>(m_entity ? m_entity->GetOwner() : TQuRef<VOxDisplayList>());
    if (!list)
        return;
    // The entity's geometry is in the coordinates of its node, so the matrix has to be set before
    // either draw call.
    context->GetDrawTarget()->SetModelingMatrix(NetXform());
    if (m_entity->IsFace())
        list->DrawFace(*m_entity, context, context->GetPrimAttrCtx());
    else
        list->DrawEdge(*m_entity, context, context->GetPrimAttrCtx());
}

BoxNode::BoxNode(const PkGePoint3d& low, const PkGePoint3d& high)
{
    const std::shared_ptr<BoxMesh> mesh = MakeMesh(low, high);
    VOxBodyDisplayList& list = GetBodyDisplayList();
    list.SetGeometry(mesh);
    // Even faces are at the low end and take the turned corners. Face 3 is the high end of the y
    // axis, with normals 12 to 15.
    for (size_t face = 0; face < 6; ++face)
        list.AddFace(VOxBodyDLEntity::Plane,
                     {mesh->faces[face], {&mesh->normals[4 * face], 4}, face % 2 ? kCorners : kTurnedCorners});
    for (const std::array<PkGePoint3d, 2>& edge : mesh->edges)
        list.AddEdge(VOxBodyDLEntity::Line, edge);
    SetSelector(std::make_unique<BoxSelector>());
}

TQuRef<VOxGroupNode> MakeBoxGrid(TQuSegment& segment, int faceCount)
{
    // Rounded down to whole boxes: 100 faces give 16 boxes and a side of 3. Box 15 then starts at
    // (0, 4, 2). Fewer than 6 faces give an empty group, and the loop with its divisions by side
    // isn't entered.
    const int boxCount = faceCount / 6, side = static_cast<int>(std::ceil(std::cbrt(boxCount)));
    const auto grid = TQuNew<VOxGroupNode>(segment);
    for (int i = 0; i < boxCount; ++i) {
        const PkGePoint3d low{2.0 * (i % side), 2.0 * (i / side % side), 2.0 * (i / side / side)};
        grid->AddChild(TQuNew<BoxNode>(segment, low, low + PkGeVector3d{1, 1, 1}));
    }
    return grid;
}
