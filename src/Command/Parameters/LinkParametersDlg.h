// Lets the user choose which parameters of another document are to be linked.
#pragma once

#include "Command/Parameters/LPTreeCtrl.h"
#include "Control/Common/ResizableDlg.h"
#include "MFC/ComboBox.h"
#include "Pravik/Button.h"
#include "ky/ParameterCopier.h"

#include <optional>

class ZOxSceneDoc;

struct DerivedParamsData
{
    ZOxSceneDoc* source;
    std::shared_ptr<const void> keepsOpen; // the source, until a request has linked it
    std::vector<TQuRef<KYxScalar>> parameters;
};

enum class LinkParametersMode
{
    EditLink,
    NewLink,
    ReplaceSource,
};

class LinkParametersDlg : public QVxResizableDlg
{
    DECLARE_MESSAGE_MAP()

public:
    // Those that are linked are chosen at first.
    LinkParametersDlg(const std::vector<TQuRef<KYxScalar>>& parameters, const std::vector<TQuRef<KYxScalar>>& linked,
                      CWnd* parent);

    const std::vector<TQuRef<KYxScalar>>& GetChosen() const { return m_chosen; } // after OK, as in the document

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void AddFolders();
    HTREEITEM GetFolder(const KYxScalar& parameter) const;
    void FillTree();
    void OnAdd();
    void OnRemove();
    void OnShowAll();
    void OnSort();

    const std::vector<TQuRef<KYxScalar>> m_parameters;
    std::vector<TQuRef<KYxScalar>> m_chosen;
    QVxLPTreeCtrl m_tree;
    QojButton m_addButton, m_removeButton;
    CComboBox m_sort;
    bool m_showsAll;
    struct
    {
        HTREEITEM root, document, model, user, reference, other; // the document's own may be null
    } m_folders{};
};

// Opens the source and asks for its parameters; nothing when the user wants none, or it can't be linked. With a copier
// those that are like its own are chosen at first.
std::optional<DerivedParamsData> GetDerivedParamsDataFromUser(const ZOxSceneDoc& document, const std::wstring& source,
                                                              LinkParametersMode mode, CWnd* parent,
                                                              const TQuRef<KYxDerivedParameterCopier>& replaced = {});
