/*
 * Shows one version of a modeler body as a display list and keeps its colors in step with the
 * model. Update and Refacet refill the list and forget what was kept for the old items; the next
 * Render then works out paint, colors and analysis again. Faces and edges are matched with display
 * items by their index in the shown body, so they must be added in the order of the body. Paint
 * and analysis are followed by comparing state numbers, which makes a drawing without changes
 * cheap.
 */
#include "QvVoObjects/Part/BodyNode.h"

#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/Part/FaceColorAttr.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/DataUtil.h"
#include "VOData/FaceColoring.h"
#include "VOData/FacePicture.h"
#include "VOData/RenderContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"

TQU_TRANSIENT_META_IMPL(QIxBodyNode, VOxBodyDLNode)

namespace {

VOxBodyDLEntity::EGeomType TypeOf(const VYxEDGE& edge)
{
    switch (vyx::get_curve_equation(edge).kind) {
    case vyx::CurveEquation::Kind::None:
        return VOxBodyDLEntity::Undetermined;
    case vyx::CurveEquation::Kind::Line:
        return VOxBodyDLEntity::Line;
    case vyx::CurveEquation::Kind::Circle:
        return VOxBodyDLEntity::Circle;
    case vyx::CurveEquation::Kind::Ellipse:
        return VOxBodyDLEntity::Ellipse;
    case vyx::CurveEquation::Kind::Other:
        break;
    }
    return VOxBodyDLEntity::OtherCurve;
}

} // namespace

VOxBodyDLEntity::EGeomType QIxGetGeomType(vyx::SurfaceEquation::Kind surface)
{
    switch (surface) {
    case vyx::SurfaceEquation::Kind::None:
        return VOxBodyDLEntity::Undetermined;
    case vyx::SurfaceEquation::Kind::Plane:
        return VOxBodyDLEntity::Plane;
    case vyx::SurfaceEquation::Kind::Cylinder:
        return VOxBodyDLEntity::Cylinder;
    case vyx::SurfaceEquation::Kind::Cone:
        return VOxBodyDLEntity::Cone;
    case vyx::SurfaceEquation::Kind::Sphere:
        return VOxBodyDLEntity::Sphere;
    case vyx::SurfaceEquation::Kind::Torus:
        return VOxBodyDLEntity::Torus;
    case vyx::SurfaceEquation::Kind::Other:
        break;
    }
    return VOxBodyDLEntity::OtherSurface;
}

void QIxFillDisplayList(VOxBodyDisplayList& list, const VYxBODY& body)
{
    // Without this the new items would come after the old ones, and their indices would no longer
    // be those of the body.
    list.Clear();
    QIxAddToDisplayList(list, body);
}

static void AddMeshTo(VOxBodyDisplayList& list, const VYxBODY& body, const VYxMesh& mesh)
{
    // The order of the faces and of the edges is what GetEntity and GetItem rely on.
    for (const VYxFACE& face : vyx::get_all_faces(body))
        list.AddFace(QIxGetGeomType(vyx::get_surface_equation(face).kind),
                     {mesh.FacePoints(face), mesh.FaceNormals(face), mesh.FaceTriangles(face)});
    for (const VYxEDGE& edge : vyx::get_all_edges(body))
        list.AddEdge(TypeOf(edge), mesh.EdgePoints(edge));
}

void QIxAddToDisplayList(VOxBodyDisplayList& list, const VYxBODY& body)
{
    // The mesh is shared with the list, since the entities take their points, normals and
    // triangles from it.
    const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(body);
    list.AddGeometry(mesh);
    AddMeshTo(list, body, *mesh);
}

QIxBodyNode::QIxBodyNode(const TQuRef<KYxBody>& body) : m_body(body) {}

std::vector<VYxBODY> QIxBodyNode::GetModelerBodies() const
{
    return m_shown ? std::vector{m_shown} : std::vector<VYxBODY>();
}

VYxENTITY QIxBodyNode::GetEntity(const VOxBodyDLEntity& item) const
{
    return {m_shown.GetData(), item.IsFace() ? VYxENTITY::Kind::Face : VYxENTITY::Kind::Edge, item.GetIndex()};
}

TQuRef<VOxBodyDLEntity> QIxBodyNode::GetItem(const VYxENTITY& entity)
{
    // An entity that was picked before the body changed is still the same one to the user.
    const VYxENTITY shown =
        entity.GetData() == m_shown.GetData() ? entity : vyx::find_entity({&m_shown, 1}, entity.GetId());
    // An entity that the shown body no longer has is neither face nor edge here, so the answer is
    // empty.
    if (vyx::is_FACE(shown))
        return GetBodyDisplayList().GetFaceItem(shown.GetIndex());
    if (vyx::is_EDGE(shown))
        return GetBodyDisplayList().GetEdgeItem(shown.GetIndex());
    return {};
}

const QIxFeatureOutline* QIxBodyNode::FindOutline(std::pair<uint32_t, uint32_t> featureAndCopy)
{
    // The first question sorts the faces of the whole body, and later ones only look up. The
    // pointers that are given out hold until ForgetShown clears the map.
    if (m_outlines.empty())
        for (const VYxFACE& face : vyx::get_all_faces(m_shown)) {
            const BBox box = GetItem(face)->BoundingBox();
            // Each face is filed twice: one of feature 5 and copy 2 goes under {5, kWhole} and
            // under {5, 2}, and widens the box of both.
            for (const uint32_t part : {kWhole, vyx::get_copy(face)}) {
                QIxFeatureOutline& outline = m_outlines[{vyx::get_feature(face), part}];
                outline.faces.push_back(face);
                outline.box.Extend(box);
            }
        }
    const auto found = m_outlines.find(featureAndCopy);
    return found == m_outlines.end() ? nullptr : &found->second;
}

TQuRef<KYxFeature> QIxBodyNode::GetFeature(uint32_t number) const
{
    const TQuRef<KYxPart> part = m_body ? m_body->GetPart() : nullptr;
    return part ? part->GetFeature(number) : nullptr;
}

void QIxBodyNode::Update()
{
    const VYxBODY body = GetPresentGeometry();
    if (body == m_shown)
        return;
    // GetItem works on the shown body, so this has to change together with the list.
    m_shown = body;
    m_type = vyx::GetBodyType(body);
    ForgetShown();
    QIxFillDisplayList(GetBodyDisplayList(), body);
    BoundsChanged();
}

void QIxBodyNode::Refacet(double deflection)
{
    if (!m_shown)
        return;
    const std::shared_ptr<const VYxMesh> mesh = vyx::refacet_body(m_shown, deflection);
    // The body is the same, but its display items are new and have none of the colors yet.
    ForgetShown();
    GetBodyDisplayList().SetGeometry(mesh);
    AddMeshTo(GetBodyDisplayList(), m_shown, *mesh);
    BoundsChanged();
}

void QIxBodyNode::ForgetShown()
{
    // The outlines and colors belong to items that are about to go. With m_colors empty,
    // ShowColors pushes everything onto the new items and doesn't try to take anything off them.
    // UINT64_MAX stands for no state followed yet, so that paint and analysis are looked at again.
    m_outlines.clear();
    m_colors.clear();
    m_paintedSince = m_analyzedSince = UINT64_MAX;
}

namespace {
void ReplaceAttribute(VOxPrimAttrStack& stack, int type, const SmartPtr<VOxPrimitiveAttr>& attribute)
{
    // A null attribute only takes the old one away.
    if (const SmartPtr<VOxPrimitiveAttr> old = stack.Find(type))
        stack.Remove(old);
    if (attribute)
        stack.Push(attribute);
}

} // namespace

bool QIxBodyNode::IsHiddenBelow(const VOxScenePath& above) const
{
    return m_type == KUx::SurfaceBody && QVxComponentNode::IsHiddenByAssembly(above, KYX_CONSTRUCTION_SURFACES);
}

void QIxBodyNode::Render(VOxRenderContext* context)
{
    // The order matters: FollowPaint renews m_painted, from which ShowColors then starts.
    FollowPaint();
    ShowColors();
    const SmartPtr<VOxPrimAttrStack> attributes = GetBodyDisplayList().GetAttributes(1, true);
    const bool isPlain = GetAnalysisColoring() && QVxComponentNode::IsBesideWork(context->Path());
    // For a body beside the work an empty coloring covers that of the analysis. This and the look
    // below must live until the base class has drawn.
    const QVxSurfaceLook::Scope plain(
        attributes, {.color = isPlain ? MakeCounted<VOxFaceColoringPrimAttr>(nullptr) : SmartPtr<VOxPrimitiveAttr>()});
    const QVxSurfaceLook::Scope look(attributes, m_look.Find(context->Path(), [this](const KYxOccurrencePath& place) {
        return m_body ? KYxShownAppearance::Of(*m_body, {}, place).GetLook() : KYxLook();
    }));
    VOxBodyDLNode::Render(context);
}

std::shared_ptr<const VOxFaceColoring> QIxBodyNode::GetAnalysisColoring()
{
    const SmartPtr<VOxPrimAttrStack> attributes = GetBodyDisplayList().GetAttributes(1, true);
    const uint64_t state = QIxPartNode::GetAnalysisState();
    // Stores the present state and compares the one before it, so the part is asked once for each
    // change.
    if (std::exchange(m_analyzedSince, state) != state) {
        const auto part = VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(m_body ? m_body->GetPart() : nullptr);
        const QVxAnalysisColoring::Coloring coloring = part ? part->GetShownAnalysis().Color(*this) : nullptr;
        ReplaceAttribute(*attributes, VOxFaceColoringPrimAttr::kType,
                         coloring ? MakeCounted<VOxFaceColoringPrimAttr>(coloring) : nullptr);
    }
    // The attribute itself holds the result between changes; there is no other copy in the node.
    const SmartPtr<VOxPrimitiveAttr> shown = attributes->Find(VOxFaceColoringPrimAttr::kType);
    return shown ? static_cast<const VOxFaceColoringPrimAttr&>(*shown).coloring : nullptr;
}

// Finds the faces that don't look like the body.
void QIxBodyNode::FollowPaint()
{
    if (std::exchange(m_paintedSince, KYxAppearances::GetState()) == KYxAppearances::GetState())
        return;
    // Takes off the pictures of the last time. m_painted is empty from here on, so the returns
    // below leave no paint behind. Its faces can be of an older version of the body: GetItem finds
    // them by their id, and those that are gone are skipped.
    for (const SmartPtr<QIxFaceColorAttr>& painted : std::exchange(m_painted, {}))
        for (const VYxFACE& face : painted->GetFaces())
            if (const TQuRef<VOxBodyDLEntity> item = GetItem(face))
                ReplaceAttribute(*item->GetAttributes(true), VOxPicturePrimAttr::kType, nullptr);
    if (m_body)
        ReplaceAttribute(*GetBodyDisplayList().GetAttributes(1, true), VOxPrimitiveAttr::TextureType,
                         QVxSurfaceLook::MakeMapping(KYxAppearances::GetMapping(*m_body)));
    // Spares the comparison of every face when nothing in the document is painted.
    if (!m_body || !KYxAppearances::HasPainted(*TQu::DatabaseOf(m_body)))
        return;
    const KYxShownAppearance ofBody = KYxShownAppearance::Of(*m_body);
    // Faces that look the same share one attribute. If faces 1 and 4 are red and face 2 is blue on
    // a grey body, this gives the groups {1, 4} and {2}, and the grey faces are in none.
    std::vector<std::pair<KYxShownAppearance, std::vector<VYxFACE>>> groups;
    for (const VYxFACE& face : vyx::get_all_faces(m_shown)) {
        const KYxShownAppearance shown = KYxShownAppearance::Of(*m_body, face);
        if (shown == ofBody)
            continue;
        auto group = std::ranges::find(groups, shown, &decltype(groups)::value_type::first);
        if (group == groups.end())
            group = groups.insert(group, {shown, {}});
        group->second.push_back(face);
    }
    for (auto& [shown, faces] : groups) {
        const KYxLook look = shown.GetLook();
        const SmartPtr<VOxPrimitiveAttr> picture = QVxSurfaceLook::Make(look).picture;
        // The pictures go onto the items at once, while the materials wait in m_painted for
        // ShowColors. This comes before the faces are moved into the attribute.
        for (const VYxFACE& face : faces)
            if (const TQuRef<VOxBodyDLEntity> item = GetItem(face))
                item->PushAttribute(picture);
        m_painted.push_back(MakeCounted<QIxFaceColorAttr>(VOxScenePath(), std::move(faces), look.GetMaterial()));
    }
}

// Other colours are attributes of the node, which anybody can push and pop. The display entities follow when they are
// drawn.
void QIxBodyNode::ShowColors()
{
    // Those of the model come first, so that colors pushed on the node lie over them.
    std::vector<SmartPtr<QIxFaceColorAttr>> colors = m_painted;
    if (const SmartPtr<VOxAttributeStack> attributes = GetAttributeStack())
        for (const SmartPtr<VOxAttribute>& attribute : attributes->GetAttributes())
            if (const auto color = DynamicCast<QIxFaceColorAttr>(attribute))
                colors.push_back(color);
    if (colors == m_colors)
        return;

    const auto forEachItem = [this](const QIxFaceColorAttr& color, auto action) {
        if (color.HasBodyColor())
            action(GetBodyDisplayList().GetAttributes(1, true));
        for (const VYxFACE& face : color.GetFaces())
            if (const TQuRef<VOxBodyDLEntity> item = GetItem(face))
                action(item->GetAttributes(true));
    };
    // All old ones go and all new ones are pushed, even those in both lists, to keep the order on
    // the stacks. From {A} to {B, A}, pushing B alone would put it over A.
    for (const SmartPtr<QIxFaceColorAttr>& color : m_colors)
        forEachItem(*color, [&](const SmartPtr<VOxPrimAttrStack>& stack) { stack->Remove(color->GetMaterial()); });
    for (const SmartPtr<QIxFaceColorAttr>& color : colors)
        forEachItem(*color, [&](const SmartPtr<VOxPrimAttrStack>& stack) { stack->Push(color->GetMaterial()); });
    m_colors = std::move(colors);
}
