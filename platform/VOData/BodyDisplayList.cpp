#include "VOData/BodyDisplayList.h"

#include "VOData/DLSelectionContext.h"
#include "VOData/DebugPreferences.h"
#include "VOData/FacePicture.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "VOData/StandIn.h"

TQU_TRANSIENT_META_IMPL(VOxBodyDLEntity, VOxDisplayListItem)
TQU_TRANSIENT_META_IMPL(VOxBodyDisplayList, VOxDisplayList)
TQU_TRANSIENT_META_IMPL(VOxBodyDLNode, VOxDisplayListNode)

namespace {
TQuRef<VOxBodyDLEntity> ItemAt(const std::vector<VOxBodyDLEntity*>& items, uint32_t index)
{
    return TQuRef<VOxBodyDLEntity>(index < items.size() ? items[index] : nullptr);
}
} // namespace

// The normals are a view of the caller's memory, which must outlive the entity. The box is worked
// out once, so later changes to the points don't reach it.
VOxBodyDLEntity::VOxBodyDLEntity(uint32_t index, EGeomType type, const FaceMesh& mesh)
    : m_index(index), m_type(type), m_isFace(true), m_triangles(mesh.points, mesh.triangles), m_normals(mesh.normals),
      m_box(VOxBoxOf(mesh.points))
{
}

VOxBodyDLEntity::VOxBodyDLEntity(uint32_t index, EGeomType type, std::span<const PkGePoint3d> polyline)
    : m_index(index), m_type(type), m_isFace(false), m_triangles(polyline, {}), m_box(VOxBoxOf(polyline))
{
}

VOxBodyDLEntity* VOxBodyDLEntity::GetEntityItem(VOxDisplayListItem* item)
{
    return tqu::IsKindOf(item, _GetMeta()) ? static_cast<VOxBodyDLEntity*>(item) : nullptr;
}

bool VOxBodyDLEntity::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    return m_isFace ? m_triangles.Qualify(*context, hit)
                    : VOxPickablePolyline::Qualify(GetPolyline(), context->GetPickLine(), hit);
}

bool VOxBodyDLEntity::OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit)
{
    return m_isFace ? m_triangles.QualifyWindow(frustum, hit)
                    : VOxPickablePolyline::QualifyWindow(GetPolyline(), frustum, hit);
}

void VOxBodyDLEntity::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    VOxFacePicture(*attributes, GetOwner().get()).Draw(*this, *graphics->GetDrawTarget());
}

void VOxBodyDLEntity::DrawOn(JOxDrawTarget& target) const
{
    if (m_isFace)
        target.DrawTriangles({m_triangles.GetPoints(), m_normals, m_triangles.GetCorners()});
    else
        target.DrawPolyline(GetPolyline());
}

bool VOxBodyDLEntity::GetEdgeVertices(PkGePoint3d& start, PkGePoint3d& end) const
{
    // A circle whose polyline ends where it began has no vertices, nor has an edge with fewer than
    // two points. Start and end are then left as they were.
    if (m_isFace || GetPolyline().size() < 2 || GetPolyline().front().isEqualTo(GetPolyline().back()))
        return false;
    start = GetPolyline().front();
    end = GetPolyline().back();
    return true;
}

void VOxBodyDisplayList::SetGeometry(std::shared_ptr<const void> owner)
{
    // Clearing also drops the geometry owners, so after AddGeometry it would let go of the new
    // one.
    Clear();
    AddGeometry(std::move(owner));
}

VOxBodyDLEntity& VOxBodyDisplayList::AddFace(VOxBodyDLEntity::EGeomType type, const VOxBodyDLEntity::FaceMesh& mesh)
{
    // The count before the face is added is its position in m_faces, by which GetFaceItem finds
    // it. That vector holds plain pointers; the reference given to the base list keeps the face
    // alive.
    auto* face = new VOxBodyDLEntity(static_cast<uint32_t>(m_faces.size()), type, mesh);
    m_faces.push_back(face);
    Add(TQuRef<VOxBodyDLEntity>(face));
    return *face;
}

VOxBodyDLEntity& VOxBodyDisplayList::AddEdge(VOxBodyDLEntity::EGeomType type, std::span<const PkGePoint3d> polyline)
{
    auto* edge = new VOxBodyDLEntity(static_cast<uint32_t>(m_edges.size()), type, polyline);
    m_edges.push_back(edge);
    Add(TQuRef<VOxBodyDLEntity>(edge));
    return *edge;
}

void VOxBodyDisplayList::Clear()
{
    // The plain pointers go before the items they point to, and the geometry goes last because the
    // entities hold views of it.
    m_faces.clear();
    m_edges.clear();
    RemoveAll();
    m_geometry.clear();
}

TQuRef<VOxBodyDLEntity> VOxBodyDisplayList::GetFaceItem(uint32_t index) const
{
    return ItemAt(m_faces, index);
}

TQuRef<VOxBodyDLEntity> VOxBodyDisplayList::GetEdgeItem(uint32_t index) const
{
    return ItemAt(m_edges, index);
}

bool VOxBodyDisplayList::Qualify(VOxBodyDLEntity& entity, VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    return context->IsWindow() ? entity.OnQualifyWindow(context->GetFrustum(), hit) : entity.OnQualify(context, hit);
}

namespace {
// Draws under the attributes that all entities of a kind have, in each of their passes.
template <class Draw>
void DrawUnder(const SmartPtr<VOxPrimAttrStack>& common, VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes,
               Draw draw)
{
    if (!common) {
        draw();
        return;
    }
    JOxDrawTarget* target = graphics->GetDrawTarget();
    // Each pass begins at the same attribute depth and target state, so nothing of one reaches the
    // next. Apply comes after the target's Push, so that Pop undoes it.
    const auto drawWith = [&](const VOxPrimAttrStack* pass) {
        const size_t depth = attributes->GetDepth();
        attributes->Push(*common);
        if (pass)
            attributes->Push(*pass);
        target->Push(0, 0);
        attributes->Apply(*target);
        draw();
        target->Pop(0);
        attributes->PopTo(depth);
    };
    // With three passes, all entities of the kind are drawn three times; with an empty list of
    // passes, not at all.
    if (const auto multiPass = common->Find(VOxPrimitiveAttr::MultiPass))
        for (const SmartPtr<VOxPrimAttrStack>& pass : static_cast<VOxMultiPassPrimAttr&>(*multiPass).passes)
            drawWith(pass.get());
    else
        drawWith(nullptr);
}

// Those without attributes of their own are drawn apart, a part of them at a time, so that all threads can help.
void DrawAllOf(const std::shared_ptr<const std::vector<VOxBodyDLEntity*>>& owner,
               std::span<VOxBodyDLEntity* const> entities, bool arePlain, VOxGraphicsContext* graphics,
               VOxPrimAttrCtx* attributes, const VOxFacePicture& picture)
{
    constexpr size_t kMost = 100;
    while (!entities.empty()) {
        const auto last = entities.begin() + std::min(entities.size(), kMost);
        // Finds how many entities at the front can go together. If the fourth has attributes of
        // its own, the first three are drawn apart, then the fourth alone, and the next portion
        // begins with the fifth. With 250 plain ones the portions are 100, 100 and 50.
        const auto own =
            arePlain ? last // without a look at each, which takes longer than the rest
                     : std::find_if(entities.begin(), last, [](auto* entity) { return entity->HasAttributes(); });
        const auto plain = entities.first(own - entities.begin());
        // The function given to DrawApart shares in owner, since plain points into the thinned
        // list and DrawAll gives up its own share when it returns.
        if (plain.empty())
            entities.front()->DrawInContext(graphics, attributes);
        else if (attributes->IsVisible())
            graphics->GetDrawTarget()->DrawApart([plain, owner, picture](JOxDrawTarget& apart) {
                for (const VOxBodyDLEntity* entity : plain)
                    picture.Draw(*entity, apart);
            });
        // At least one is taken off, or an entity with its own attributes at the front would keep
        // the loop from ending.
        entities = entities.subspan(std::max<size_t>(plain.size(), 1));
    }
}
} // namespace

std::shared_ptr<const std::vector<VOxBodyDLEntity*>>
VOxBodyDisplayList::ThinOut(const std::vector<VOxBodyDLEntity*>& entities, std::vector<float>& sizes,
                            VOxGraphicsContext* graphics)
{
    if (sizes.size() != entities.size()) {
        sizes.clear();
        for (VOxBodyDLEntity* entity : entities)
            sizes.push_back(float(entity->BoundingBox().Diagonal()));
    }
    // One scale, taken at the middle of the body's box, serves for all entities. With a pixel
    // length of 0.5 there, it is 2 pixels per length, and a face with a diagonal of 3 counts as 6
    // pixels.
    const PkGePoint3d middle = graphics->GetDrawTarget()->GetModelingMatrix() * BoundingBox(nullptr).Center();
    const double pixelsPerLength = 1 / graphics->GetPixelLength().At(middle);
    VOxDetail& detail = graphics->GetDetail();
    auto drawn = std::make_shared<std::vector<VOxBodyDLEntity*>>();
    for (size_t i = 0; i < entities.size(); ++i)
        if (detail.Draws(sizes[i] * pixelsPerLength, i))
            drawn->push_back(entities[i]);
    return drawn;
}

void VOxBodyDisplayList::DrawAll(const std::vector<VOxBodyDLEntity*>& entities, std::vector<float>& sizes,
                                 VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    constexpr size_t kMany = 100; // fewer are drawn with their node, or not at all
    std::shared_ptr<const std::vector<VOxBodyDLEntity*>> thinned;
    if (entities.size() > kMany && graphics->GetDetail().IsDrawing())
        thinned = ThinOut(entities, sizes, graphics);
    DrawAllOf(thinned, thinned ? *thinned : entities, AreItemsPlain(), graphics, attributes, {*attributes, this});
}

JOxColor VOxBodyDisplayList::GetEdgeColor(const JOxDrawTarget& target) const
{
    // Outlines are drawn with the faces, while the edges' common attributes aren't pushed, so the
    // colour is looked up here.
    const SmartPtr<VOxPrimitiveAttr> own =
        m_edgeAttributes ? m_edgeAttributes->Find(VOxPrimitiveAttr::ColorMaterial) : SmartPtr<VOxPrimitiveAttr>();
    return own ? static_cast<const VOxColorMaterialPrimAttr*>(own.get())->GetColor() : target.GetState().color;
}

namespace {
// Colours that win over those that things have themselves, until this ends.
class Overrides
{
public:
    // Saves the target's state and the attribute depth, so that the destructor also undoes what is
    // set directly on the target in between.
    Overrides(VOxGraphicsContext& graphics, VOxPrimAttrCtx& attributes)
        : m_target(*graphics.GetDrawTarget()), m_attributes(attributes), m_depth(attributes.GetDepth())
    {
        m_target.Push(0, 0);
    }
    Overrides(const Overrides&) = delete;
    ~Overrides()
    {
        m_target.Pop(0);
        m_attributes.PopTo(m_depth);
    }

    void SetFaces(const JOxColor& color)
    {
        m_attributes.Push(MakeCounted<VOxColorMaterialPrimAttr>(color, kStrongest));
        m_attributes.Apply(m_target);
    }
    void SetEdges(const JOxColor& color, const JOxLineStyle& style)
    {
        m_attributes.Push(MakeCounted<VOxColorMaterialPrimAttr>(color, kStrongest));
        m_attributes.Push(MakeCounted<VOxLineStylePrimAttr>(style, kStrongest));
        m_attributes.Apply(m_target);
    }

private:
    // The largest priority there is, so that these hold against attributes that the list or its
    // entities push later.
    static constexpr int kStrongest = std::numeric_limits<int>::max();

    JOxDrawTarget& m_target;
    VOxPrimAttrCtx& m_attributes;
    const size_t m_depth;
};
} // namespace

namespace {
// Whether something else was drawn in place of a body with that box.
bool DrawStandIn(const BBox& box, VOxGraphicsContext& graphics, bool showsBoxes)
{
    if (!graphics.GetDetail().IsDrawing() || box.IsEmpty())
        return false;
    JOxDrawTarget& target = *graphics.GetDrawTarget();
    if (showsBoxes) {
        target.DrawPolyline(VOxOutlineOf(box));
        return true;
    }
    // The tolerance counts in pixels: at 4, with a pixel length of 0.5, a body with a diagonal
    // below 2 is replaced. Zero or less turns this off.
    const double smallest = VOxDebugPreferences::GetMinIcosaWrapTolerance();
    const PkGePoint3d middle = target.GetModelingMatrix() * box.Center();
    if (smallest <= 0 || box.Diagonal() >= smallest * graphics.GetPixelLength().At(middle))
        return false;
    VOxDrawIcosahedron(target, box.Center(), box.Diagonal() / 2);
    return true;
}
} // namespace

void VOxBodyDisplayList::DrawItems(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    using Context = VOxGraphicsContext;
    const VOxBodyStylePrimAttr& style = VOxBodyStylePrimAttr::Get(*attributes);
    // A body that is replaced needs none of the rest, and AddFaces doesn't count its faces.
    if (DrawStandIn(BoundingBox(nullptr), *graphics, style.showsBoxes))
        return;
    const std::optional<VisualStyleSettings>& illustration = style.illustration;
    const auto shows = [&](uint32_t edges, uint32_t style) {
        return illustration ? (illustration->showEdgesType & edges) != 0 : graphics->IsRenderStyleOn(style);
    };
    const bool isThinned = graphics->GetDetail().IsThinned();
    const bool isBlank = graphics->IsRenderStyleOn(Context::BlankFaces) ||
                         (illustration && illustration->faceColorType == VisualStyleSettings::NoColor);
    const bool hasBlankFaces = isBlank && !isThinned;
    const bool drawsFaces = graphics->IsRenderStyleOn(Context::Faces) || hasBlankFaces;
    // In thinned detail, faces are drawn without their edges. A wire frame keeps its edges, and so
    // does a body whose blank faces were given up above.
    const bool drawsEdges = shows(VisualStyleSettings::Edges, Context::Edges) && !(drawsFaces && isThinned);
    const bool drawsOutlines = shows(VisualStyleSettings::Outlines, Context::Edges) && !isThinned;
    const JOxLineStyle lineStyle{JOxLineStyle::kSolid, illustration ? illustration->lineWeight : 1,
                                 illustration && illustration->useHandDrawn};
    graphics->GetDetail().AddFaces(m_faces.size());
    JOxDrawTarget* target = graphics->GetDrawTarget();
    // Outlines need the faces to be drawn, even when these aren't to be seen themselves. Hiding,
    // line style and outline are set after Overrides has saved the target's state, and the end of
    // this block undoes them before the edges are drawn.
    if (drawsFaces || drawsOutlines) {
        Overrides overrides(*graphics, *attributes);
        if (illustration && illustration->faceColorType == VisualStyleSettings::OneColor)
            overrides.SetFaces(illustration->oneFaceColor);
        if (!drawsFaces)
            target->SetHiding(JOxHiding::OnlyOutlined);
        else if (hasBlankFaces)
            target->SetHiding(JOxHiding::OnlyHides);
        if (illustration)
            target->SetLineStyle(lineStyle);
        if (drawsOutlines)
            target->SetOutline(illustration ? illustration->oneEdgeColor : GetEdgeColor(*target));
        DrawUnder(m_faceAttributes, graphics, attributes, [&] { DrawAll(m_faces, m_faceSizes, graphics, attributes); });
    }
    if (!drawsEdges)
        return;
    Overrides overrides(*graphics, *attributes);
    if (illustration)
        overrides.SetEdges(illustration->oneEdgeColor, lineStyle);
    const auto drawEdges = [&] { DrawAll(m_edges, m_edgeSizes, graphics, attributes); };
    DrawUnder(m_edgeAttributes, graphics, attributes, drawEdges);
    if (shows(VisualStyleSettings::HiddenEdges, Context::HiddenEdges) && !isThinned)
        DrawUnder(m_edgeAttributes, graphics, attributes, [&] {
            // Set inside DrawUnder, because it first applies the attributes, among them the solid
            // line that SetEdges pushed, which would otherwise replace the dashes.
            target->Push(0, 0);
            target->SetHiding(JOxHiding::OnlyHidden);
            target->SetLineStyle({JOxLineStyle::kShortDashed, 1, lineStyle.isHandDrawn});
            drawEdges();
            target->Pop(0);
        });
}

void VOxBodyDisplayList::DrawFace(VOxBodyDLEntity& face, VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    DrawUnder(m_faceAttributes, graphics, attributes, [&] { face.DrawInContext(graphics, attributes); });
}

void VOxBodyDisplayList::DrawEdge(VOxBodyDLEntity& edge, VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    DrawUnder(m_edgeAttributes, graphics, attributes, [&] { edge.DrawInContext(graphics, attributes); });
}

SmartPtr<VOxPrimAttrStack> VOxBodyDisplayList::GetAttributes(int which, bool create)
{
    // The bool picks the base class's overload; with an int this method would call itself.
    if (which == 0)
        return GetAttributes(create);
    // A reference, so that a stack made here becomes the list's own and counts in later drawings.
    // Without create the result may be null.
    SmartPtr<VOxPrimAttrStack>& attributes = which == 1 ? m_faceAttributes : m_edgeAttributes;
    if (!attributes && create)
        attributes = MakeCounted<VOxPrimAttrStack>();
    return attributes;
}

VOxBodyDLNode::VOxBodyDLNode()
{
    // GetBodyDisplayList casts without a check, so this list mustn't be replaced by one of another
    // class.
    SetDisplayList(TQuRef<VOxDisplayList>(new VOxBodyDisplayList));
}
