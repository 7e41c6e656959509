/*
 * Feeds the body browser's view with one body at a time and turns tree rows into selections that
 * highlight their entity there. CreateDebugEntitySelection chooses the selection class by the kind
 * of the row: faces, edges, vertices and loops use the ordinary part selections, while lumps and
 * shells, which are lists of parts, have classes of their own. A lump is drawn as the box around
 * its parts, a shell as its faces and edges.
 */
#include "DebugCommands/Dump/BodyBrowserScene.h"

#include "DebugCommands/Dump/Resources.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/LoopSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "Scene/Part/BodyNodeSelectionCreator.h"
#include "Scene/Part/BodyNodeSelector.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/SelectionContext.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxTestDisplayListNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVxDebugBodyNode, QIxBodyNode)

constinit const VOxSelectionRecord QVxDebugPartsSelection::kRecord{.type = 340, .name = MSG_DEBUG_BODY_PART};
constinit const VOxSelectionRecord QVxDebugLumpSelection::kRecord{.type = 340, .name = MSG_DEBUG_BODY_PART};
constinit const VOxSelectionRecord QVxDebugShellSelection::kRecord{.type = 340, .name = MSG_DEBUG_BODY_PART};

QVxTestDisplayListNode::QVxTestDisplayListNode()
{
    // Two lines through the origin, reaching one axis vector to either side.
    for (const PkGeVector3d& axis : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis})
        GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(
            new VOxDisplayListLine(PkGePoint3d::kOrigin - axis, PkGePoint3d::kOrigin + axis)));
}

// --- The body --------------------------------------------------------------------------------------------------------

void QVxDebugBodyNode::SetBody(const VYxBODY& body)
{
    m_body = body;
    // m_body has to be set before this, since GetPresentGeometry answers with it.
    Update();
}

void QVxDebugBodyNode::Select(VOxSelectionContextBase* context)
{
    // The creator and the selector live on the stack, so they serve this one call. The display
    // list is searched only if the filter lets the path of this node through.
    const PartBodyNodeSelectionCreator creator;
    QIxBodyNodeSelector selector(context, TQuRef<QIxBodyNode>(this), &creator);
    if (VOxScenePath path = context->Path(); selector.OnSelectFilterTest(context->GetSelectionFilter(), path))
        GetBodyDisplayList().Select(context, &selector);
}

// --- What is selected of it ------------------------------------------------------------------------------------------

QVxDebugPartsSelection::QVxDebugPartsSelection(const TQuRef<QIxBodyNode>& node, std::vector<VYxENTITY> parts,
                                               const VOxScenePath& path)
    : QIxBodyNodeSelection(node, parts.empty() ? VYxENTITY() : vyx::find_owning_entity(parts.front()), path, {}),
      m_parts(std::move(parts))
{
}

bool QVxDebugPartsSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The cast is reached only after the base class has found the two equal, so the order of the
    // operands matters. The parts are compared in order: {a, b} differs from {b, a}.
    return QIxBodyNodeSelection::IsEqual(other) &&
           m_parts == static_cast<const QVxDebugPartsSelection&>(*other).m_parts;
}

BBox QVxDebugPartsSelection::GetBox() const
{
    // Without parts the box stays as constructed, and the lump's Draw tests for an empty one.
    BBox box;
    for (const VYxENTITY& part : m_parts)
        box.Extend(vyx::get_entity_box(part));
    return box;
}

BBox QVxDebugPartsSelection::BoundingBox() const
{
    return GetBox().TransformedBy(NetXform());
}

void QVxDebugLumpSelection::Draw(VOxGraphicsContext* context, bool)
{
    const BBox box = GetBox();
    // Leaves before Push, so that Push and Pop stay paired.
    if (!GetBodyNode() || box.IsEmpty())
        return;
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    JOxDrawTarget& target = *context->GetDrawTarget();
    target.Push(0, 0);
    // The corners below are in the coordinates of the node; this matrix places them in the scene.
    target.SetModelingMatrix(NetXform());
    target.SetLineStyle(JOxLineStyle{JOxLineStyle::kSolid, float(scheme.GetThickLineWidth() + 1)});
    const PkGePoint3d a = box.Min(), b = box.Max();
    // Two closed rectangles of four sides, then four lines along y that join them, make the 12
    // edges. A box from (0,0,0) to (2,3,4) has its rectangles at y = 0 and y = 3.
    for (const double y : {a.y, b.y}) {
        const PkGePoint3d corners[] = {{a.x, y, a.z}, {b.x, y, a.z}, {b.x, y, b.z}, {a.x, y, b.z}, {a.x, y, a.z}};
        target.DrawPolyline(corners);
    }
    for (const double x : {a.x, b.x})
        for (const double z : {a.z, b.z})
            target.DrawLine({x, a.y, z}, {x, b.y, z});
    target.Pop(0);
}

void QVxDebugShellSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing drawing(*this, context);
    // Parts are faces and wire edges mixed. A face is drawn with its edges; a wire edge skips the
    // face step.
    for (const VYxENTITY& part : GetParts()) {
        if (vyx::is_FACE(part))
            drawing.Face(VYxFACE(part));
        for (const VYxEDGE& edge : vyx::get_all_edges(part))
            drawing.Edge(edge);
    }
}

SmartPtr<VOxSelection> CreateDebugEntitySelection(const QVxVYxENTITYDebugBodyData& row, const TQuRef<QIxBodyNode>& node,
                                                  const VOxScenePath& path)
{
    using enum QVxVYxENTITYDebugBodyData::EKind;
    const VYxENTITY entity = row.GetEntity();
    switch (row.GetKind()) {
    case Face:
        return MakeCounted<QIxFaceSelection>(node, VYxFACE(entity), path, PkGePoint3d());
    case Edge:
    // The row of a coedge holds its edge, so both kinds highlight the same thing.
    case Coedge:
        return MakeCounted<QIxEdgeSelection>(node, VYxEDGE(entity), path, PkGePoint3d());
    case Vertex:
        return MakeCounted<QIxVertexSelection>(node, VYxVERTEX(entity), path, vyx::get_position(VYxVERTEX(entity)));
    case Loop:
        return MakeCounted<QIxLoopSelection>(node, VYxLOOP(entity), path, PkGePoint3d());
    case Shell:
        return MakeCounted<QVxDebugShellSelection>(node, row.GetParts(), path);
    case Lump:
        return MakeCounted<QVxDebugLumpSelection>(node, row.GetParts(), path);
    // Bodies and wires end here, so callers have to expect null.
    default:
        return nullptr;
    }
}
