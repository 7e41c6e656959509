#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"

#include "QvSrv/Assembly/InterfaceResultRequests.h"
#include "QvSrv/Interface/InterfaceRequests.h"
#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvSrv/Selection/PatientUtil.h"
#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/PathUtil.h"
#include "VOData/DLSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"

constinit const VOxSelectionRecord QVxCompInterfaceSelection::kRecord{
    .type = 565, .name = MSG_QV_COMPONENT_INTERFACE, .word = L"interface", .rank = Annotation};
constinit const VOxSelectionRecord QVxCompositeCompInterfaceSelection::kRecord{
    .type = 1110, .name = MSG_QV_COMPOSITE_INTERFACE, .word = L"composite interface", .rank = Annotation};

namespace {
bool IsEdited(const TQuRef<KYxNode>& object, const VOxScenePath& path)
{
    return KAxDocUtil::DocumentOf(object) == KAxDocUtil::GetActiveServerDocument() &&
           KAxDocUtil::GetActiveDocument()->GetEditContext()->IsInScope(path);
}

class QVxInterfaceResultSelection : public QVxObjectSelection
{
    DECLARE_SELECTION(QVxObjectSelection)

public:
    QVxInterfaceResultSelection(const TQuRef<KYxAssyConstraint>& constraint, const VOxScenePath& path,
                                const PkGePoint3d& point)
        : QVxObjectSelection(path, point), m_constraint(constraint)
    {
    }

    const TQuRef<KYxAssyConstraint>& GetConstraint() const { return m_constraint; }
    TQuRef<TQuIDed> GetSelectionObject() const override { return m_constraint; }

    using QVxObjectSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override // at whichever of its glyphs
    {
        const auto result = DynamicCast<QVxInterfaceResultSelection>(other);
        return result && result->m_constraint == m_constraint;
    }
    uint32_t HashKey() const override { return static_cast<uint32_t>(m_constraint.GetSerial() * 2) | 1; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override
    {
        QVxCompInterfaceSelection(GetPath(), {}).Draw(context, isPreview);
    }
    BBox BoundingBox() const override { return QVxCompInterfaceSelection(GetPath(), {}).BoundingBox(); }
    bool CanDelete() const override
    {
        return m_constraint && !m_constraint->IsLocked() && IsEdited(m_constraint, GetPath());
    }
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override
    {
        request = MakeCounted<QVxDeleteResultRequest>(m_constraint);
        return {};
    }

protected:
    std::wstring GetNameInModel() const override { return m_constraint ? m_constraint->GetName() : std::wstring(); }

private:
    TQuRef<KYxAssyConstraint> m_constraint;
};

constinit const VOxSelectionRecord QVxInterfaceResultSelection::kRecord{
    .type = 1111, .name = MSG_QV_INTERFACE_RESULT, .word = L"interface result", .rank = Annotation};
} // namespace

namespace {
VOxScenePath FindGlyph(const TQuRef<KYxCompInterfaceConstraint>& interface)
{
    if (!interface)
        return {};
    VOxScenePath path(KAxDocUtil::DocumentOf(interface)->GetSceneRoot());
    path.Push(QVxComponentNode::GetNodeOf(KYxComponent::Of(*interface)));
    QVxPathUtil::PushNodeOf<QVxCompInterfaceNode>(interface, path);
    return path;
}
} // namespace

QVxCompInterfaceSelection::QVxCompInterfaceSelection(const TQuRef<KYxCompInterfaceConstraint>& interface)
    : VOxSelection(FindGlyph(interface), {})
{
}

bool QVxCompInterfaceSelection::GetInterfaceId(KYxInterfaceId& id, QOxQueryCompInterface*& query,
                                               bool isMemberToo) const
{
    const TQuRef<QVxCompInterfaceNode> node = GetInterfaceNode();
    const auto interface = node ? node->GetInterface() : nullptr;
    query = TQu::InterfaceSet(interface).Find<QOxQueryCompInterface>(JAxGuidForQOxQueryCompInterface);
    return query && query->FindInterfaceId(interface, id) && (isMemberToo || !interface->GetComposite());
}

bool QVxCompInterfaceSelection::CanToggleSuppression() const
{
    KYxInterfaceId id;
    QOxQueryCompInterface* query = nullptr;
    return GetInterfaceId(id, query, true) && IsEdited(id.owner, GetPath());
}

bool QVxCompInterfaceSelection::CanDelete() const
{
    KYxInterfaceId id;
    QOxQueryCompInterface* query = nullptr;
    return GetInterfaceId(id, query, true) && CanToggleSuppression() && !query->IsReadOnly(id);
}

bool QVxCompInterfaceSelection::CanEdit() const
{
    return CanDelete() && !GetInterfaceNode()->GetInterface()->IsComposite();
}

JAxResult QVxCompInterfaceSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    KYxInterfaceId id;
    QOxQueryCompInterface* query = nullptr;
    if (GetInterfaceId(id, query, true))
        request = MakeCounted<QVxDeleteInterfacesReq>(KYxInterfaceIds{id});
    return {};
}

bool QVxCompInterfaceSelection::IsHealthy() const
{
    return QVxPatientUtil::IsHealthy(GetPatient());
}

TQuRef<TQuIDed> QVxCompInterfaceSelection::GetPatient() const
{
    const TQuRef<QVxCompInterfaceNode> node = GetInterfaceNode();
    return node ? node->GetInterface() : nullptr;
}

const JAxHierPath* QVxCompInterfaceSelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    const TQuRef<QVxCompInterfaceNode> node = GetInterfaceNode();
    if (type == typeid(QExAbsPath) && node && node->GetInterface())
        if (const QExAbsPath* path = FindBrowserPath(node->GetInterface()))
            return path;
    return VOxSelection::GetHierPath(type, allowDerived);
}

std::wstring QVxCompInterfaceSelection::GetNameInModel() const
{
    const TQuRef<QVxCompInterfaceNode> node = GetInterfaceNode();
    return node && node->GetInterface() ? node->GetInterface()->GetName() : std::wstring();
}

void QVxCompInterfaceSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (const TQuRef<QVxCompInterfaceNode> node = GetInterfaceNode())
        DrawSelected(*context, NetXform(), *node->GetDisplayList());
}

BBox QVxCompInterfaceSelection::BoundingBox() const
{
    const TQuRef<QVxCompInterfaceNode> node = GetInterfaceNode();
    return node ? node->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

SmartPtr<VOxSelection> QVxInterfaceResultSelectUtil::CreateSelection(const TQuRef<KYxAssyConstraint>& constraint,
                                                                     const VOxScenePath& path, const PkGePoint3d& point)
{
    return MakeCounted<QVxInterfaceResultSelection>(constraint, path, point);
}

const std::type_info& QVxInterfaceResultSelectUtil::GetSelectionClass()
{
    return typeid(QVxInterfaceResultSelection);
}

bool QVxInterfaceResultSelectUtil::IsInterfaceResultSel(const SmartPtr<VOxSelection>& selection)
{
    return selection && selection->IsA<QVxInterfaceResultSelection>();
}

TQuRef<KYxAssyConstraint> QVxInterfaceResultSelectUtil::GetInterfaceResult(const SmartPtr<VOxSelection>& selection)
{
    const auto result = DynamicCast<QVxInterfaceResultSelection>(selection);
    return result ? result->GetConstraint() : nullptr;
}

bool QVxInterfaceResultSelectUtil::CanEditInterfaceResult(const SmartPtr<VOxSelection>& selection)
{
    return IsInterfaceResultSel(selection) && selection->CanDelete();
}
