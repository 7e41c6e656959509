/*
 * Keeps a picked entity tied to the node that shows its body, across changes of that body.
 * GetEntity() is the centre: it refreshes the cached m_entity from the node's present body, and
 * the display item, the geometry type and the bounding box are then found with its result. The
 * const methods may therefore write m_entity.
 */
#include "QvSrv/Selection/Part/BodyNodeSelection.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"

constinit const VOxSelectionRecord QIxBodyNodeSelection::kRecord{.type = 340};

QIxBodyNodeSelection::QIxBodyNodeSelection(const TQuRef<QIxBodyNode>& node, const VYxENTITY& entity,
                                           const VOxScenePath& path, const PkGePoint3d& point)
    : QIxPartSelectionBase(path, point), m_node(node), m_entity(entity)
{
}

KUx::BodyType QIxBodyNodeSelection::GetBodyType() const
{
    // Without a node the type comes from the body that owns the remembered entity.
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
    // Differing data means that the cached entity is of another version of the body; it's then
    // sought again by its id. When the search fails, m_entity stays as it was.
    if (shown && shown.GetData() != m_entity.GetData())
        if (const VYxENTITY present = vyx::find_entity({&shown, 1}, m_entity.GetId()))
            m_entity = present;
    return m_entity;
}

bool QIxBodyNodeSelection::IsThere() const
{
    // GetEntity() has tried to move to the present body, so data that still differ mean that the
    // entity is gone. An empty entity passes this test.
    return QIxPartSelectionBase::IsThere() && m_node &&
           (!m_entity || GetEntity().GetData() == m_node->GetModelerBody().GetData());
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
    // One that was picked in cached graphics knows more, but is the same.
    return other && &GetRecord() == &other->GetRecord() &&
           GetEntity() == static_cast<const QIxBodyNodeSelection&>(*other).GetEntity() &&
           QIxPartSelectionBase::IsEqual(other);
}

uint32_t QIxBodyNodeSelection::HashKey() const
{
    // Setting the lowest bit keeps the key from being 0.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(m_entity.Hash() >> 32)) | 1;
}

BBox QIxBodyNodeSelection::BoundingBox() const
{
    const TQuRef<VOxBodyDLEntity> item = GetDLEntity();
    return (item ? item->BoundingBox() : vyx::get_entity_box(GetEntity())).TransformedBy(NetXform());
}

std::wstring QIxBodyNodeSelection::GetNameInModel() const
{
    const std::string id = m_entity.GetId().text;
    return {id.begin(), id.end()};
}
