/*
 * Deletes the constraint that says which side matters and then updates the part.
 */
#include "QvSrv/SheetMetal/ASideRequest.h"

#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(ZUxDeleteASideRequest, ZOxChangeRequest, L"DeleteASide")

ZUxDeleteASideRequest::ZUxDeleteASideRequest(const TQuRef<ZUxASideConstraint>& constraint, const TQuRef<KYxPart>& part)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_constraint(constraint), m_part(part)
{
}

void ZUxDeleteASideRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // Both objects are exchanged under these names, so changing a name changes the form of the
    // request.
    arguments(L"Constraint", m_constraint);
    arguments(L"Part", m_part);
}

JAxResult ZUxDeleteASideRequest::_Execute(ZOxSceneDoc*)
{
    // Tested before anything is changed, so a request with an empty reference leaves the model
    // alone.
    if (!m_constraint || !m_part)
        return JAxResult(MSG_QV_OBJECT_GONE);
    TQuRefDeleteTarget(m_constraint);
    // The update comes after the deletion so that the part is computed without the constraint; its
    // result is that of the request.
    return m_part->Update();
}
