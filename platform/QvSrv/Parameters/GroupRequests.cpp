/*
 * Makes, renames and deletes the user's groups of parameters. Renaming and deleting keep the
 * internal name of a group instead of a reference, and look the group up when they run, through
 * the manager of the document's design unit. Which parameters belong to a group is read from an
 * attribute of each parameter, so deleting a group has to go through the variables of the
 * fragment.
 */
#include "QvSrv/Parameters/GroupRequests.h"

#include "QvSrv/Parameters/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Parameters/ParameterAttributes.h"

IMPLEMENT_CHANGE_REQUEST(QVxCreateCustomFolderReq, ZOxChangeRequest, L"CreateParameterGroup")
IMPLEMENT_CHANGE_REQUEST(QVxEditCustomFolderReq, ZOxChangeRequest, L"RenameParameterGroup")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteCustomFolderReq, ZOxChangeRequest, L"DeleteParameterGroup")

namespace {

// Lets the constructors take an empty reference, which is their default argument.
std::wstring NameOf(const TQuRef<KYxCustomParamFolder>& folder)
{
    return folder ? folder->GetPrivateName() : std::wstring();
}

// Transcripts name groups, since these aren't counted with the objects of the model.
TQuRef<KYxCustomParamFolder> FindGroup(const ZOxSceneDoc& document, const std::wstring& internalName)
{
    // Empty if there is no design unit or no such group. Once a group was found the design unit
    // exists, so callers get it again without a test.
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document.GetTQuDb());
    return owner ? owner->GetCustomParamMgr()->FindFolderWithInternalName(internalName) : nullptr;
}

bool IsNameTaken(const KYxCustomParamMgr& groups, const std::wstring& name)
{
    // Looks among both kinds of names, so that no display name equals the internal name of another
    // group. With a group shown as "Sizes" and known as "G1", both texts are taken.
    return groups.FindFolderWithDisplayName(name) || groups.FindFolderWithInternalName(name);
}

// Each goes as soon as nothing is left that needs it.
void DeleteParameters(const std::vector<TQuRef<KYxScalar>>& parameters)
{
    // Goes on until a pass deletes nothing, as each deletion may free another parameter. If B
    // names A and the list is A, B, the first pass deletes only B, the second A, and the third
    // ends the loop. What is needed from outside the list remains.
    for (bool isAnyGone = true; isAnyGone;) {
        isAnyGone = false;
        for (const TQuRef<KYxScalar>& each : parameters)
            if (each && each->IsUserParameter() && !each->IsLinkedParameter() && !KYxParamUtil::IsProtected(*each) &&
                each->CanDelete({})) {
                TQuRefDeleteTarget(each);
                isAnyGone = true;
            }
    }
}

} // namespace

QVxCreateCustomFolderReq::QVxCreateCustomFolderReq(const std::wstring& displayName, const std::wstring& internalName,
                                                   bool isDeletable)
    : ZOxChangeRequest(MSG_QV_ADD_PARAMETER_GROUP, TQU_CHANGES_MODEL), m_displayName(displayName),
      m_internalName(internalName), m_isDeletable(isDeletable)
{
}

JAxResult QVxCreateCustomFolderReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document->GetTQuDb());
    if (!owner)
        return JAxResult(MSG_QV_NO_PARAMETERS);
    KYxCustomParamMgr& groups = *owner->GetCustomParamMgr();
    // Both names are tested before the group is made. The message tells the display name, even if
    // the internal one is taken.
    if (IsNameTaken(groups, m_displayName) || IsNameTaken(groups, m_internalName))
        return JAxResult(MSG_QV_PARAMETER_GROUP_TAKEN, {m_displayName});
    groups.NewFolder(m_displayName, m_internalName, m_isDeletable);
    return {};
}

void QVxCreateCustomFolderReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_displayName);
    arguments(L"Group", m_internalName);
    arguments(L"Deletable", m_isDeletable);
}

QVxEditCustomFolderReq::QVxEditCustomFolderReq(const TQuRef<KYxCustomParamFolder>& folder, const std::wstring& newName)
    : ZOxChangeRequest(MSG_QV_RENAME_PARAMETER_GROUP, TQU_CHANGES_MODEL), m_internalName(NameOf(folder)),
      m_newName(newName)
{
}

JAxResult QVxEditCustomFolderReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxCustomParamFolder> group = FindGroup(*document, m_internalName);
    if (!group)
        return JAxResult(MSG_QV_NO_PARAMETER_GROUP, {m_internalName});
    if (IsNameTaken(*KYxDesignUnit::Of(document->GetTQuDb())->GetCustomParamMgr(), m_newName))
        return JAxResult(MSG_QV_PARAMETER_GROUP_TAKEN, {m_newName});
    // Only what the user sees changes. The internal name stays, and with it the parameters that
    // refer to the group by it.
    group->SetDisplayName(m_newName);
    return {};
}

void QVxEditCustomFolderReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Group", m_internalName);
    arguments(L"Name", m_newName);
}

QVxDeleteCustomFolderReq::QVxDeleteCustomFolderReq(const TQuRef<KYxCustomParamFolder>& folder, bool withParameters)
    : ZOxChangeRequest(MSG_QV_DELETE_PARAMETER_GROUP, TQU_CHANGES_MODEL), m_internalName(NameOf(folder)),
      m_withParameters(withParameters)
{
}

JAxResult QVxDeleteCustomFolderReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxCustomParamFolder> group = FindGroup(*document, m_internalName);
    if (!group)
        return JAxResult(MSG_QV_NO_PARAMETER_GROUP, {m_internalName});
    // Collected first, so that nothing is deleted from the variables while the loop goes through
    // them, and because the attributes no longer tell the members after the next step.
    std::vector<TQuRef<KYxScalar>> parameters;
    for (const auto& [id, each] : KYxDesignUnit::Of(document->GetTQuDb())->GetFragment()->GetVariables())
        if (const auto groups = each ? TQu::FindAttribute<KYxCustomFolderParamAttr>(*each) : nullptr;
            groups && groups->HasFolderName(m_internalName))
            parameters.push_back(each);
    // Done even if the parameters are to be deleted: those that DeleteParameters has to leave
    // would otherwise still name a group that is gone.
    for (const TQuRef<KYxScalar>& each : parameters)
        KYxCustomFolderParamAttr::SetInFolder(*each, m_internalName, false);
    if (m_withParameters)
        DeleteParameters(parameters);
    TQuRefDeleteTarget(group);
    return {};
}

void QVxDeleteCustomFolderReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Group", m_internalName);
    arguments(L"WithParameters", m_withParameters);
}
