/*
 * Ties a selection to the node that shows a collector's bodies, and to one entity on them. Box and
 * geometry type come from the display item of that entity where there is one, while the part and
 * the reference to the body come through the collector. Equality and hash key build on those of
 * the base class.
 */
#include "QvSrv/Collector/SelectionBase.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

constinit const VOxSelectionRecord YOxSelectionBase::kRecord{.type = 141};

YOxSelectionBase::YOxSelectionBase(const TQuRef<YOxMultiBodyNode>& node, const VOxScenePath& path,
                                   const PkGePoint3d& point)
    : QVxGeometrySelection(path, point), m_node(node)
{
    // The part is remembered at construction, whereas GetCollector asks the node on each call.
    if (const TQuRef<QUxCollector> collector = GetCollector())
        m_part = collector->GetPart();
}

constinit const VOxSelectionRecord YOxBodyNodeSelection::kRecord{.type = 129};

YOxBodyNodeSelection::YOxBodyNodeSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxENTITY& entity,
                                           const VOxScenePath& path, const PkGePoint3d& point, const BBox& box)
    : YOxSelectionBase(node, path, point), m_entity(entity), m_box(box)
{
}

BBox YOxBodyNodeSelection::GetEntityBox() const
{
    // Prefers the box of what is displayed; without a display item it is computed from the entity.
    const TQuRef<VOxBodyDLEntity> item = GetDLEntity();
    return item ? item->BoundingBox() : vyx::get_entity_box(m_entity);
}

bool YOxBodyNodeSelection::IsRepaired() const
{
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(GetCollector());
    return document && document->FindActiveContext(ZOxSceneDoc::ECommandContext::RepairEnvironment);
}

QUxRef YOxBodyNodeSelection::GetEERef() const
{
    const TQuRef<QUxCollector> collector = GetCollector();
    // The collector is asked for the owner of the face or edge, not for the face or edge itself.
    return collector ? collector->FindRef(vyx::find_owning_entity(m_entity)) : QUxRef();
}

TQuRef<VOxBodyDLEntity> YOxBodyNodeSelection::GetDLEntity() const
{
    return GetBodyNode() ? GetBodyNode()->GetItem(m_entity) : nullptr;
}

VOxBodyDLEntityEnums::EGeomType YOxBodyNodeSelection::GetGeomType() const
{
    const TQuRef<VOxBodyDLEntity> item = GetDLEntity();
    return item ? item->GetGeomType() : Undetermined;
}

bool YOxBodyNodeSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    if (!other || typeid(*this) != typeid(*other))
        return false;
    const auto& same = static_cast<const YOxBodyNodeSelection&>(*other);
    // Part and entity are compared before the base has its say.
    return same.GetPart() == GetPart() && same.GetEntity() == GetEntity() && YOxSelectionBase::IsEqual(other);
}

uint32_t YOxBodyNodeSelection::HashKey() const
{
    // Adds the upper 32 bits of the entity's hash. The last bit is set so that the key is never 0:
    // a base key of 4 and upper bits of 2 give 6, which becomes 7.
    return (YOxSelectionBase::HashKey() + static_cast<uint32_t>(GetEntity().Hash() >> 32)) | 1;
}

std::wstring YOxBodyNodeSelection::GetNameInModel() const
{
    const std::string id = GetEntity().GetId().text;
    return {id.begin(), id.end()};
}
