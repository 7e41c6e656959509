/*
 * Holds the lists of user groups, workbook folders and parameter copiers, and the attributes that
 * mark single parameters. Membership in a group is stored with the parameter, not in the folder,
 * so SetInFolder works on the parameter's attribute while KYxCustomParamMgr only knows the
 * folders. The managers append new objects to their lists and read them through WithoutDeleted or
 * FindObject, which pass over empty references. The checks in KYxParamUtil combine the attributes
 * to tell whether a parameter may be changed or is protected.
 */
#include "ky/Parameters/ParameterFolders.h"

#include "ky/Assembly/Assembly.h"
#include "ky/Component/ConfigurationTable.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Parameters/ParameterCopier.h"
#include "ky/Resources.h"
#include "tqu/Database.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KYxCustomParamFolder, TQuIDed)
TQU_HELPER_META_IMPL(KYxCustomParamMgr, TQuIDed)
TQU_HELPER_META_IMPL(KYxExternalParamFolder, TQuIDed)
TQU_HELPER_META_IMPL(KYxExternalParamMgr, TQuIDed)
TQU_HELPER_META_IMPL(KYxTableDrivenAttribute, KYxAttribute)
TQU_HELPER_META_IMPL(KYxNoDeleteAttribute, KYxAttribute)
TQU_HELPER_META_IMPL(KYxUserActionRestrictionsAttr, KYxAttribute)
TQU_HELPER_META_IMPL(KYxBoundingVolumeAttribute, KYxAttribute)
TQU_HELPER_META_IMPL(JUxFinishParameterAttribute, KYxAttribute)
TQU_HELPER_META_IMPL(KYxCustomFolderParamAttr, KYxAttribute)
TQU_HELPER_META_IMPL(KYxFormatExportParamAttribute, KYxAttribute)

void KYxTellParameterGroupsChanged(const TQuIDed& object)
{
    // An object that is in no database, or in one without a design unit, has nobody to tell, so
    // nothing is sent.
    const TQuDatabase* database = TQu::DatabaseOf(&object);
    if (const TQuRef<KYxDesignUnit> unit = database ? KYxDesignUnit::Of(*database) : nullptr) {
        TQuEvent event(unit, KYX_PARAMETER_GROUPS_CHANGED);
        TQuNotifier::NotifyOf(event, kAfterChange);
    }
}

KYxCustomParamMgr::KYxCustomParamMgr() = default;
KYxExternalParamMgr::KYxExternalParamMgr() = default;
KYxNoDeleteAttribute::KYxNoDeleteAttribute() = default;
KYxBoundingVolumeAttribute::KYxBoundingVolumeAttribute() = default;
KYxCustomFolderParamAttr::KYxCustomFolderParamAttr() = default;
KYxFormatExportParamAttribute::KYxFormatExportParamAttribute() = default;

JUxFinishParameterAttribute::JUxFinishParameterAttribute(EType type) : m_type(this, type, "type") {}

// The attribute's presence is the whole answer; nothing is read from it.
bool KYxDerivedUtil::IsBoundingVolumeParameter(const KYxObject& parameter)
{
    return bool(TQu::FindAttribute<KYxBoundingVolumeAttribute>(parameter));
}

// None has to stay zero, because IsProtected uses the answer directly as a condition.
JUxFinishParameterAttribute::EType JUxFinishUtil::GetParameterType(const KYxObject& parameter)
{
    const auto finish = TQu::FindAttribute<JUxFinishParameterAttribute>(parameter);
    return finish ? finish->GetType() : JUxFinishParameterAttribute::None;
}

// Refuses only when a table drives the parameter and doesn't allow editing; the message then
// carries the parameter's name. A parameter without the attribute may be changed.
JAxResult KYxParamUtil::CheckChange(const KYxScalar& parameter)
{
    const auto table = TQu::FindAttribute<KYxTableDrivenAttribute>(parameter);
    return table && !table->IsEditable() ? JAxResult(MSG_KY_VALUE_OF_TABLE, {parameter.GetName()}) : JAxResult();
}

// Entering the equation that is already there is accepted even for a parameter that a table locks.
// Both sides are compared with units written in: where lengths are in mm, "10" equals an existing
// "10 mm". Any other text must first pass CheckChange.
JAxResult KYxParamUtil::ChangeEquation(KYxReal& parameter, const std::wstring& text)
{
    const bool isSame = parameter.NameUnits(text) == parameter.GetEquationWithUnits();
    const JAxResult refusal = isSame ? JAxResult() : CheckChange(parameter);
    return refusal.IsOk() ? parameter.SetEquation(text) : refusal;
}

// The table refers to parameters by name, so the name is what is looked up. False for a fragment
// that doesn't belong to an assembly, or when the assembly has no such table.
bool KYxParamUtil::IsUsedInOtherPosition(const KYxScalar& parameter)
{
    const auto assembly = TQuRefCast<KYxAssembly>(parameter.GetFragment()->GetOwner());
    const TQuRef<WoRxConfigurationTable> positions = assembly ? assembly->GetPositionalVariationTable() : nullptr;
    return positions && positions->Names(parameter.GetName());
}

// One reason is enough: its kind, a mark, its use in a position table or a restriction. Of the
// restrictions only the one on deleting counts here, so a parameter restricted in other ways isn't
// protected by that.
bool KYxParamUtil::IsProtected(const KYxScalar& parameter)
{
    const auto restrictions = TQu::FindAttribute<KYxUserActionRestrictionsAttr>(parameter);
    return parameter.IsDocumentParameter() || TQu::FindAttribute<KYxNoDeleteAttribute>(parameter) ||
           KYxDerivedUtil::IsBoundingVolumeParameter(parameter) || JUxFinishUtil::GetParameterType(parameter) ||
           IsUsedInOtherPosition(parameter) ||
           (restrictions && restrictions->IsRestricted(KYxUserActionRestrictionsAttr::Delete));
}

void KYxCustomFolderParamAttr::SetInFolder(KYxObject& parameter, const std::wstring& name, bool isInFolder)
{
    TQuRef<KYxCustomFolderParamAttr> attribute = TQu::FindAttribute<KYxCustomFolderParamAttr>(parameter);
    // Nothing happens when the parameter is already as wanted, so a name isn't entered twice. It
    // also means that a missing attribute gets past this line only when adding: with none and
    // isInFolder false, both sides are false and the method ends. Remove below thus has an
    // attribute to work on.
    if ((attribute && attribute->HasFolderName(name)) == isInFolder)
        return;
    if (!attribute)
        attribute = KYxNewAttribute<KYxCustomFolderParamAttr>(parameter, *parameter.GetSegment());
    if (isInFolder)
        attribute->m_names.push_back(name);
    else
        attribute->m_names.Remove(name);
    // An attribute is kept only while it has names. The next call that adds one makes a new
    // attribute.
    if (attribute->m_names.empty()) // the parameter is in no group
        TQuRefDeleteTarget(attribute);
}

KYxTableDrivenAttribute::KYxTableDrivenAttribute(bool isEditable) : m_isEditable(this, isEditable, "editable") {}

KYxUserActionRestrictionsAttr::KYxUserActionRestrictionsAttr(uint32_t restrictions)
    : m_restrictions(this, restrictions, "restrictions")
{
}

KYxCustomParamFolder::KYxCustomParamFolder(const std::wstring& displayName, const std::wstring& privateName,
                                           bool isDeletable)
    : m_displayName(this, displayName, "displayName"), m_privateName(this, privateName, "privateName"),
      m_isDeletable(this, isDeletable, "deletable")
{
}

// A new folder has a place in the workbook but no parameters; those come with SetEntries.
KYxExternalParamFolder::KYxExternalParamFolder(uint32_t container, const std::wstring& startCell)
    : m_container(this, container, "container"), m_startCell(this, startCell, "startCell")
{
}

namespace {
// Takes the list by value, so the stored one keeps its empty references. The order of the others
// stays, but their positions may shift: of three folders with the second deleted, the third comes
// back at index 1.
template <class Object> std::vector<TQuRef<Object>> WithoutDeleted(std::vector<TQuRef<Object>> objects)
{
    std::erase_if(objects, [](const TQuRef<Object>& each) { return !each; });
    return objects;
}

// Empty references are skipped before the test, so a test may use its object without checking. If
// several fit, the first in the list wins, which is the oldest as new ones are added at the end.
template <class Object, class Test>
TQuRef<Object> FindObject(const std::vector<TQuRef<Object>>& objects, const Test& test)
{
    const auto found = std::ranges::find_if(objects, [&](const auto& each) { return each && test(*each); });
    return found == objects.end() ? nullptr : *found;
}
} // namespace

std::vector<TQuRef<KYxCustomParamFolder>> KYxCustomParamMgr::GetFolders() const
{
    return WithoutDeleted(m_folders.Get());
}

// The user can change this name, so code that must find a certain group again should look for the
// private one.
TQuRef<KYxCustomParamFolder> KYxCustomParamMgr::FindFolderWithDisplayName(const std::wstring& name) const
{
    return FindObject(m_folders.Get(), [&](const auto& folder) { return folder.GetDisplayName() == name; });
}

TQuRef<KYxCustomParamFolder> KYxCustomParamMgr::FindFolderWithInternalName(const std::wstring& name) const
{
    return FindObject(m_folders.Get(), [&](const auto& folder) { return folder.GetPrivateName() == name; });
}

// Doesn't check whether either name is in use. With a second folder of the same name, the Find
// methods would go on answering the older one, so look there first. The folder is created in the
// manager's own segment, so the manager must already be in one.
TQuRef<KYxCustomParamFolder> KYxCustomParamMgr::NewFolder(const std::wstring& displayName,
                                                          const std::wstring& privateName, bool isDeletable)
{
    const auto folder = TQuNew<KYxCustomParamFolder>(*GetSegment(), displayName, privateName, isDeletable);
    m_folders.push_back(folder);
    return folder;
}

// Entries whose parameter was deleted or is no longer linked are left out here but stay in
// m_entries. With three entries of which the first was unlinked, two parameters come back, so an
// index here doesn't fit GetEntries.
std::vector<TQuRef<KYxScalar>> KYxExternalParamFolder::GetParameters() const
{
    std::vector<TQuRef<KYxScalar>> parameters;
    for (const KYxExternalParameter& each : m_entries)
        if (each.parameter && each.parameter->IsLinkedParameter()) // the user may have made it one of the document
            parameters.push_back(each.parameter);
    return parameters;
}

std::vector<TQuRef<KYxExternalParamFolder>> KYxExternalParamMgr::GetFolders() const
{
    return WithoutDeleted(m_folders.Get());
}

std::vector<TQuRef<KYxDerivedParameterCopier>> KYxExternalParamMgr::GetCopiers() const
{
    return WithoutDeleted(m_copiers.Get());
}

// The new copier is listed at once but has no copies: it needs a source, then Choose for the
// parameters and Follow for their values.
TQuRef<KYxDerivedParameterCopier> KYxExternalParamMgr::NewCopier()
{
    const auto copier = TQuNew<KYxDerivedParameterCopier>(*GetSegment());
    m_copiers.push_back(copier);
    return copier;
}

// The handle is the only link between a folder and its workbook item. AddFolder doesn't check for
// a second folder with the same handle; the older one would be found.
TQuRef<KYxExternalParamFolder> KYxExternalParamMgr::FindFolder(uint32_t container) const
{
    return FindObject(m_folders.Get(), [&](const auto& folder) { return folder.GetZOxContainerHandle() == container; });
}
