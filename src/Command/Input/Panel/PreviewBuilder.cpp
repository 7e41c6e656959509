/*
 * Turns bodies, edges, points and triangles into graphics for a preview. A body becomes a node of
 * its own whose faces and edges are drawn in two passes, once over everything that hides them and
 * once at their true depth; a description supplies the colours and transparencies, which become
 * attributes on the display list of the node. Lines, arcs, points and meshes are appended to a
 * list that the caller passes in. Nothing is kept between calls, and a null body or edge adds
 * nothing.
 */
#include "Command/Input/Panel/PreviewBuilder.h"

#include "Command/Input/Panel/Preview.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

// Leaves the flags for surface bodies, thick edges and selection as they were, so a description
// that is set again keeps them.
void WAxPreviewBodyNodeDesc::Set(const JOxColor& face, const JOxColor& wire, float front, float back, float wireFront,
                                 float wireBack, bool displaySilhouette, bool onlyWire)
{
    m_faceColor = face;
    m_wireColor = wire;
    m_front = front;
    m_back = back;
    m_wireFront = wireFront;
    m_wireBack = wireBack;
    m_displaySilhouette = displaySilhouette;
    m_onlyWire = onlyWire;
}

// --- Bodies ---------------------------------------------------------------------------------------------------------

namespace {
constexpr int kPriority = 20; // of the attributes of bodies: stronger than what commands set around them

// The first pass goes over everything that lies in front, the second one stays in its place.
struct Passes
{
    Passes(const JOxColor& color, float frontTransparency, float backTransparency, bool hasOutline)
    {
        const auto add = [&](VOxPrimAttrStack& pass, float transparency, double farthest) {
            JOxMaterial material(color);
            material.SetTransparency(transparency);
            pass.Push(MakeCounted<VOxColorMaterialPrimAttr>(material, kPriority));
            pass.Push(MakeCounted<VOxDepthRangePrimAttr>(0.0, farthest, kPriority));
            pass.Push(MakeCounted<VOxMeshAspectsPrimAttr>(hasOutline, kPriority));
        };
        // Squeezing the depths into 0 to 0.1 brings this pass to the near end: a point at 0.5
        // counts as 0.05 and wins over something that stands at 0.3 in the full range.
        add(*back, backTransparency, 0.1);
        add(*front, frontTransparency, 1.0);
    }

    // The back pass has to come first, so that the front one is laid over it where nothing hides
    // the body. AddChild pushes what else a pass needs before it calls this.
    SmartPtr<VOxPrimitiveAttr> MakeAttribute() const
    {
        return MakeCounted<VOxMultiPassPrimAttr>(std::vector{back, front}, kPriority);
    }

    SmartPtr<VOxPrimAttrStack> back = MakeCounted<VOxPrimAttrStack>();
    SmartPtr<VOxPrimAttrStack> front = MakeCounted<VOxPrimAttrStack>();
};
} // namespace

TQuRef<WAxPreviewBodyNode> WAxPreviewBuilder::AddChild(const TQuRef<VOxGroupNode>& parent, const VYxBODY& body,
                                                       WAxPreviewBodyNodeDesc description)
{
    if (!parent || !body)
        return {};
    // The faces stay in the list, but nothing of their colour is seen. The description is a copy,
    // so the one of the caller keeps its values.
    if (description.GetIfOnlyDispWire()) {
        description.SetFrontTransparency(0);
        description.SetBackTransparency(0);
    }
    const TQuRef<WAxPreviewBodyNode> node(new WAxPreviewBodyNode(body, description.SupportSelection()));
    VOxBodyDisplayList& list = node->GetBodyDisplayList();

    const Passes faces(description.GetFaceColor(), description.GetFrontTransparency(),
                       description.GetBackTransparency(), description.GetDisplaySilhouette());
    // A sheet can be seen from both sides, so faces that point away are kept in the pass that
    // shows through.
    if (description.SurfaceBody())
        faces.back->Push(MakeCounted<VOxFaceCullingPrimAttr>(false, 1));
    list.GetAttributes(1, true)->Push(faces.MakeAttribute());
    list.GetAttributes(0, true)->Push(MakeCounted<VOxDepthPriorityPrimAttr>(10, 1));

    const Passes wires(description.GetWireColor(), description.GetWireFrontTransparency(),
                       description.GetWireBackTransparency(), false);
    if (description.ThickEdges()) {
        JOxLineStyle style;
        style.width = KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetThickLineWidth();
        wires.back->Push(MakeCounted<VOxLineStylePrimAttr>(style, 3));
    }
    list.GetAttributes(2, true)->Push(wires.MakeAttribute());
    parent->AddChild(node);
    return node;
}

void WAxPreviewBuilder::AddChild(const TQuRef<VOxGroupNode>& parent, std::span<const VYxBODY> bodies,
                                 const WAxPreviewBodyNodeDesc& description)
{
    for (const VYxBODY& body : bodies)
        AddChild(parent, body, description);
}

// --- Items of display lists -----------------------------------------------------------------------------------------

void WAxPreviewBuilder::Add(VOxDisplayList& list, const std::vector<PkGePoint3d>& points,
                            const std::vector<uint32_t>& corners, const std::vector<JOxColor>& colors)
{
    // One mesh for each run of triangles of one colour.
    const auto colorOf = [&](size_t corner) {
        // A point beyond the end of the colours takes the last one: with 2 colours, point 5 gets
        // colours[1]. Without colours all triangles compare equal and end up in one mesh.
        return colors.empty() ? JOxColor() : colors[std::min<size_t>(corners[corner], colors.size() - 1)];
    };
    // Corners that don't fill a triangle are left out: of 7, the first 6 make two triangles and
    // the last is ignored. Adding 2 to first, instead of taking it from the size, keeps an empty
    // list from wrapping around.
    for (size_t first = 0, last; first + 2 < corners.size(); first = last) {
        const JOxColor color = colorOf(first);
        for (last = first + 3; last + 2 < corners.size() && colorOf(last) == color;)
            last += 3;
        // Each mesh gets all the points, so the corners can keep their numbers; only the triangles
        // are divided among the meshes.
        const TQuRef<VOxDisplayListMesh> mesh(new VOxDisplayListMesh(
            points, std::vector(corners.begin() + ptrdiff_t(first), corners.begin() + ptrdiff_t(last))));
        if (!colors.empty())
            mesh->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color, kPriority));
        list.Add(mesh);
    }
}

void WAxPreviewBuilder::Add(VOxDisplayList& list, const VYxEDGE& edge)
{
    if (edge)
        list.Add(TQuRef<VOxDisplayListItem>(
            new VOxDisplayListLine(vyx::edge_start_position(edge), vyx::edge_end_position(edge))));
}

void WAxPreviewBuilder::AddCirArc(VOxDisplayList& list, const VYxEDGE& edge)
{
    if (!edge || !vyx::is_CircularEdge(edge))
        return;
    const vyx::CurveEquation circle = vyx::get_curve_equation(edge);
    const PkGeCircArc3d arc(circle.origin, circle.axis, circle.major, circle.radius, circle.start, circle.end);
    list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListCircle(arc)));
}

void WAxPreviewBuilder::AddEdgeMidPoint(VOxDisplayList& list, const VYxEDGE& edge, VOxMarkerStyle::EMarkerStyle style)
{
    if (edge)
        AddPoint(list, vyx::edge_mid_position(edge), style);
}

void WAxPreviewBuilder::AddPoint(VOxDisplayList& list, const PkGePoint3d& point, VOxMarkerStyle::EMarkerStyle style)
{
    constexpr double kModelPoint = 9, kFreePoint = 7; // pixels
    // The style decides nothing but the size here: Free gives 7, all others 9.
    const double pixels = style == VOxMarkerStyle::Free ? kFreePoint : kModelPoint;
    list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(point, pixels)));
}
