/*
 * Holds an entity of a body together with the node that displays the body. GetEntity brings the
 * entity up to date with the body now shown, and comparison, display item and box go through it.
 * Type and box come from the node where there is one to ask, and from the modeler otherwise. The
 * nested Drawing sets the transform when it is made and restores the target when it is destroyed,
 * so its drawing calls take model geometry in the coordinates of the body.
 */
#include "QvSrv/Selection/BodyNodeSelection.h"

#include "VO/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part.h"

constinit const VOxSelectionRecord QIxBodyNodeSelection::kRecord{.type = 340};

QIxBodyNodeSelection::QIxBodyNodeSelection(const TQuRef<QIxBodyNode>& node, const VYxENTITY& entity,
                                           const VOxScenePath& path, const PkGePoint3d& point)
    : QIxPartSelectionBase(path, point), m_node(node), m_entity(entity)
{
}

KUx::BodyType QIxBodyNodeSelection::GetBodyType() const
{
    // Without a node, the type is that of the body which owns the entity.
    return m_node ? m_node->GetType() : vyx::GetBodyType(vyx::find_owning_entity(m_entity));
}

bool QIxBodyNodeSelection::IsMultiBody() const
{
    const TQuRef<KYxPart> part = GetPart();
    return part && part->GetBodies().size() > 1;
}

VYxENTITY QIxBodyNodeSelection::GetEntity() const
{
    const VYxBODY shown = m_node ? m_node->GetModelerBody() : VYxBODY();
    // When the node shows another body than the entity's own, the entity with the same id is
    // sought there and remembered, although the method is const. If there is none, the old entity
    // stays and is returned, so callers can get one that the shown body doesn't contain.
    if (shown && shown.GetData() != m_entity.GetData())
        if (const VYxENTITY present = vyx::find_entity({&shown, 1}, m_entity.GetId()))
            m_entity = present;
    return m_entity;
}

TQuRef<VOxBodyDLEntity> QIxBodyNodeSelection::GetDLEntity() const
{
    return m_node ? m_node->GetItem(GetEntity()) : nullptr;
}

VOxBodyDLEntityEnums::EGeomType QIxBodyNodeSelection::GetGeomType() const
{
    const TQuRef<VOxBodyDLEntity> item = GetDLEntity();
    return item ? item->GetGeomType() : Undetermined;
}

bool QIxBodyNodeSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The exact type is compared first, which makes the cast below valid. Both entities are
    // refreshed, so a selection from before a change of the body can equal one made after it.
    return other && typeid(*this) == typeid(*other) &&
           GetEntity() == static_cast<const QIxBodyNodeSelection&>(*other).GetEntity() &&
           QIxPartSelectionBase::IsEqual(other);
}

uint32_t QIxBodyNodeSelection::HashKey() const
{
    // Folds in the upper half of the entity's hash. Setting the lowest bit keeps the key from
    // being zero: a sum of 6 becomes 7, and 7 stays 7.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(m_entity.Hash() >> 32)) | 1;
}

BBox QIxBodyNodeSelection::BoundingBox() const
{
    const TQuRef<VOxBodyDLEntity> item = GetDLEntity();
    // Either box is in the coordinates of the body, so the transform is applied once, after the
    // choice.
    return (item ? item->BoundingBox() : vyx::get_entity_box(GetEntity())).TransformedBy(NetXform());
}

std::wstring QIxBodyNodeSelection::GetNameInModel() const
{
    const std::string id = m_entity.GetId().text;
    return {id.begin(), id.end()};
}

QIxBodyNodeSelection::Drawing::Drawing(const QIxBodyNodeSelection& selection, VOxGraphicsContext* context)
    : m_node(selection.m_node.get()), m_context(context)
{
    // Matched by the Pop in the destructor. Without it, the matrix would stay in force for
    // whatever is drawn next.
    m_context->GetDrawTarget()->Push(0, 0);
    m_context->GetDrawTarget()->SetModelingMatrix(selection.NetXform());
}

QIxBodyNodeSelection::Drawing::~Drawing()
{
    m_context->GetDrawTarget()->Pop(0);
}

void QIxBodyNodeSelection::Drawing::Face(const VYxFACE& face)
{
    // Without filled highlights a face is shown by its outline, edge by edge.
    if (!m_context->IsRenderStyleOn(VOxGraphicsContext::FilledHighlights)) {
        for (const VYxEDGE& edge : vyx::get_all_edges(face))
            Edge(edge);
        return;
    }
    if (const TQuRef<VOxBodyDLEntity> item = m_node ? m_node->GetItem(face) : nullptr)
        m_node->GetBodyDisplayList().DrawFace(*item, m_context, m_context->GetPrimAttrCtx());
}

void QIxBodyNodeSelection::Drawing::Edge(const VYxEDGE& edge)
{
    if (const TQuRef<VOxBodyDLEntity> item = m_node ? m_node->GetItem(edge) : nullptr)
        m_node->GetBodyDisplayList().DrawEdge(*item, m_context, m_context->GetPrimAttrCtx());
}

void QIxBodyNodeSelection::Drawing::Curve(const PkGeCurve3d& curve)
{
    // The samples are four times finer than the model tolerance: 0.1 for a tolerance of 0.4.
    if (m_node)
        m_context->GetDrawTarget()->DrawPolyline(curve.getSamplePoints(m_context->GetModelTolerance() / 4));
}

void QIxBodyNodeSelection::Drawing::Marker(const PkGePoint3d& point, VOxMarkerStyle::EMarkerStyle style)
{
    if (!m_node)
        return;
    constexpr double kModelPoint = 9, kFreePoint = 7; // pixels
    constexpr int kLift = 1000; // markers are turned to the viewer: half of one would sink into a slanting face
    JOxDrawTarget* target = m_context->GetDrawTarget();
    // A Push of its own, so that the raised depth priority ends with the marker and doesn't lift
    // later edges or faces.
    target->Push(0, 0);
    target->SetDepthPriority(kLift);
    target->DrawMarker(point, style == VOxMarkerStyle::Free ? kFreePoint : kModelPoint);
    target->Pop(0);
}
