// The tree list of the Parameters dialog: folders, and under them a row for each parameter of a document.
#pragma once

#include "Command/Parameters/EqnElementCtx.h"
#include "Command/Parameters/ParamCellTraits.h"
#include "VeqNative/ParameterInfo.h"
#include "VeqNative/XtraTreeList.h"

#include <set>
#include <utility>

class EquationParamDlg;
class KYxCustomParamFolder;
class KYxDerivedParameterCopier;
class KYxDesignUnit;
class ZOxSceneDoc;

// A row at the root. The tag of its node is odd, as no address is; that of a parameter's row is the parameter's
// address.
struct ParamTreeFolder
{
    enum EBuiltInId : int
    {
        DocumentParameters = 100001,
        ModelParameters = 100002,
        ReferenceParameters = 100003,
        UserParameters = 100004,
    };
    static constexpr uint64_t kNoModelReference = ~uint64_t(0);

    std::wstring name; // of a linked file the whole path
    std::vector<TQuRef<KYxScalar>> parameters{};
    uint64_t modelReference = kNoModelReference; // number of a linked file, or address of the object that it shows
    bool isObjectFolder = false;                 // of such an object
    size_t hiddenLength = 0;                     // of the name: the row shows a file without its folders
    int builtInId = -1;
    int node = VEQxTreeListNodes::kNone;
    std::map<TQuRef<KYxScalar>, int> rows{}; // the node of each parameter

    bool IsLinkedFile() const { return !isObjectFolder && modelReference != kNoModelReference; }
    uint64_t GetTag() const { return isObjectFolder ? modelReference + 1 : 2 * modelReference + 3; }
};

// Checks what is typed into a parameter's list of values.
class ParameterInfo : public IParameterInfo
{
public:
    explicit ParameterInfo(const TQuRef<KYxScalar>& parameter) : m_parameter(parameter) {}

    bool IsNumeric() const override;
    bool IsValid(const std::wstring& text) const override;
    double GetNumber(const std::wstring& text) const override;

private:
    TQuRef<KYxScalar> m_parameter;
};

class QVxTreeListControl : public VEQxXtraTreeList
{
public:
    enum DirtyFlags : uint32_t
    {
        IsClean = 0,
        RebuildTree = 1,
        RefreshValues = 2,
    };

    QVxTreeListControl(ZOxSceneDoc* document, EquationParamDlg* dialog);

    ZOxSceneDoc* GetDocument() const { return m_document; }
    void SetDocument(ZOxSceneDoc* document) { m_document = document; } // shown by the next Populate
    void ShowOnlyEquationParameters(bool showOnly) { m_onlyEquationParameters = showOnly; }

    // --- Columns
    void SetDefaultColumnWidths();
    std::vector<uint32_t>& GetColumnWidths() { return m_columnWidths; } // with which CreateColumns makes them
    void CreateColumns();
    void ShowColumnsOfDocument(); // drawings have fewer

    // --- Rows
    void Populate();
    void UpdateRow(int node, const EqnElementCtx& context, const KYxScalar& parameter);
    void BindRow(int node, ParamTreeFolder& folder, const TQuRef<KYxScalar>& parameter);
    void ShowCheckBox(int node, int column, bool isChecked);
    bool IsFolder(int node) const { return GetNodeLevel(node) == 0; }
    TQuRef<KYxScalar> GetParameter(int node) const;        // empty for folders and a row that is being named
    int FindRow(const TQuRef<KYxScalar>& parameter) const; // in its home folder; kNone: it isn't listed
    const std::vector<ParamTreeFolder>& GetFolders() const { return m_folders; }
    ParamTreeFolder* GetFolder(int node); // to which the row belongs; null: to none
    ParamTreeFolder* GetFolder(ParamTreeFolder::EBuiltInId id);
    TQuRef<KYxCustomParamFolder> GetGroup(int node);       // to which the row belongs, or that it is; empty: to none
    TQuRef<KYxDerivedParameterCopier> GetCopier(int node); // the same of parameters that follow another document's
    std::wstring GetRowTip(int node) const;                // empty: there is none

    // The row on which the context menu was opened. Asking for it forgets it.
    void SetContextNode(int node) { m_contextNode = node; }
    int TakeContextNode() { return std::exchange(m_contextNode, kNone); }

    // --- What outlives the rows
    uint32_t GetDirtyFlags() const { return m_dirtyFlags; }
    void SetDirtyFlags(uint32_t flags) { m_dirtyFlags = flags; }
    std::map<std::wstring, std::wstring>& GetParameterRules() { return m_parameterRules; } // by parameters' names
    std::set<int>& GetCollapsedFolderKeys() { return m_collapsedFolderKeys; }

private:
    void CollectFolders(const KYxDesignUnit& unit);
    void DistributeParameters(const KYxDesignUnit& unit);
    static ParamTreeFolder::EBuiltInId GetHomeFolder(const KYxScalar& parameter);
    void AddRows(ParamTreeFolder& folder);
    void AddRow(ParamTreeFolder& folder, const TQuRef<KYxScalar>& parameter);
    void UpdateLook(int node, const EqnElementCtx& context, const KYxScalar& parameter); // colours, check boxes
    std::wstring GetRuleText(const KYxScalar& parameter) const;
    bool IsListed(const KYxScalar& parameter) const;

    ZOxSceneDoc* m_document;
    EquationParamDlg* m_dialog;
    bool m_onlyEquationParameters = false;
    std::vector<ParamTreeFolder> m_folders;
    std::map<int, TQuRef<KYxScalar>> m_parameters; // by their rows
    std::vector<uint32_t> m_columnWidths;
    std::map<std::wstring, std::wstring> m_parameterRules;
    std::set<int> m_collapsedFolderKeys;
    uint32_t m_dirtyFlags = IsClean;
    int m_contextNode = kNone;
};
