// The folders in which the parameters of a document are shown beside their kinds: the user's groups, and one for each
// workbook from which some come.
#pragma once

#include "ky/Parameters/ParameterCopier.h"
#include "ky/Parameters/ParameterGroupEvent.h"

// A parameter is in a group when its KYxCustomFolderParamAttr names it.
class KYxCustomParamFolder : public KYxPartOfGroups<TQuIDed>
{
    TQU_META(KYxCustomParamFolder)

public:
    explicit KYxCustomParamFolder(const std::wstring& displayName = {}, const std::wstring& privateName = {},
                                  bool isDeletable = true);

    const std::wstring& GetDisplayName() const { return m_displayName; }
    void SetDisplayName(const std::wstring& name) { m_displayName = name; }
    const std::wstring& GetPrivateName() const { return m_privateName; } // it stays when the user renames the group
    bool IsDeletable() const { return m_isDeletable; }

private:
    TQuValue<std::wstring> m_displayName, m_privateName;
    TQuValue<bool> m_isDeletable;
};

class KYxCustomParamMgr : public KYxPartOfGroups<TQuIDed>
{
    TQU_META(KYxCustomParamMgr)

public:
    KYxCustomParamMgr();

    std::vector<TQuRef<KYxCustomParamFolder>> GetFolders() const;                           // in the order of their age
    TQuRef<KYxCustomParamFolder> FindFolderWithDisplayName(const std::wstring& name) const; // empty when there is none
    TQuRef<KYxCustomParamFolder> FindFolderWithInternalName(const std::wstring& name) const; // by its private name

    TQuRef<KYxCustomParamFolder> NewFolder(const std::wstring& displayName, const std::wstring& privateName,
                                           bool isDeletable = true);

private:
    TQuVector<TQuRef<KYxCustomParamFolder>> m_folders{this, "folders"};
};

struct KYxExternalParameter
{
    std::wstring name{}; // in its source; the document may already have such a parameter
    TQuRef<KYxScalar> parameter{};

    bool operator==(const KYxExternalParameter&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxExternalParameter& parameter)
{
    archive(parameter.name, parameter.parameter);
}

// Parameters that are read from a workbook: from the start cell on each row has name, equation, unit and comment.
class KYxExternalParamFolder : public TQuIDed
{
    TQU_META(KYxExternalParamFolder)

public:
    explicit KYxExternalParamFolder(uint32_t container = 0, const std::wstring& startCell = {});

    uint32_t GetZOxContainerHandle() const { return m_container; } // of the document's item: ZOxSceneDoc::GetCntrItem
    const std::wstring& GetStartCell() const { return m_startCell; }
    void SetStartCell(const std::wstring& cell) { m_startCell = cell; }

    std::vector<TQuRef<KYxScalar>> GetParameters() const; // in the order of the workbook
    const std::vector<KYxExternalParameter>& GetEntries() const { return m_entries; }
    void SetEntries(const std::vector<KYxExternalParameter>& entries) { m_entries = entries; }

private:
    TQuValue<uint32_t> m_container;
    TQuValue<std::wstring> m_startCell;
    TQuVector<KYxExternalParameter> m_entries{this, "entries"};
};

// What of the parameters comes from outside.
class KYxExternalParamMgr : public TQuIDed
{
    TQU_META(KYxExternalParamMgr)

public:
    KYxExternalParamMgr();

    std::vector<TQuRef<KYxExternalParamFolder>> GetFolders() const;      // in the order of their age
    TQuRef<KYxExternalParamFolder> FindFolder(uint32_t container) const; // of that item; empty when there is none

    void AddFolder(const TQuRef<KYxExternalParamFolder>& folder) { m_folders.push_back(folder); }

    // Of parameters that come from other documents, in the order of their age.
    std::vector<TQuRef<KYxDerivedParameterCopier>> GetCopiers() const;
    TQuRef<KYxDerivedParameterCopier> NewCopier();

private:
    TQuVector<TQuRef<KYxExternalParamFolder>> m_folders{this, "folders"};
    TQuVector<TQuRef<KYxDerivedParameterCopier>> m_copiers{this, "copiers"};
};
