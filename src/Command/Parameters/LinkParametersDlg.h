// Lets the user choose which parameters of another document are to be linked.
#pragma once

#include "Command/Parameters/LPTreeCtrl.h"
#include "Control/Common/ResizableDlg.h"
#include "MFC/ComboBox.h"
#include "Pravik/Button.h"
#include "ZOUI/Controls/ComboBox.h"
#include "ky/Parameters/ParameterCopier.h"

#include <optional>

class YAZxRep;
class ZOxSceneDoc;

struct DerivedParamsData
{
    ZOxSceneDoc* source;
    std::shared_ptr<const void> keepsOpen;     // the source, until a request has linked it
    std::vector<TQuRef<KYxScalar>> parameters; // all; after OK those that are chosen
    std::wstring modelState{};                 // of the source; empty: the primary one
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
    // Those that are linked are chosen at first. The data has the answer after OK.
    LinkParametersDlg(ZOxSceneDoc& document, DerivedParamsData& data, const std::vector<TQuRef<KYxScalar>>& linked,
                      LinkParametersMode mode, CWnd* parent);

    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void AddFolders();
    HTREEITEM GetFolder(const KYxScalar& parameter) const;
    void FillTree();
    void FillVariants(); // model states, or the members of a family
    void PlaceVariants();
    void OnAdd();
    void OnRemove();
    void OnShowAll();
    void OnSort();
    void OnVariant();
    std::vector<TQuRef<KYxScalar>> FindChosen() const; // as in the document

    ZOxSceneDoc& m_document; // that gets the copies
    DerivedParamsData& m_data;
    const LinkParametersMode m_mode;
    std::vector<TQuRef<KYxScalar>> m_chosen;
    QVxLPTreeCtrl m_tree;
    QojButton m_addButton, m_removeButton;
    CComboBox m_sort;
    ZOxComboBoxWithTip m_variants;
    const YAZxRep* m_listed; // whose model states or members these are
    const std::shared_ptr<const void> m_keepsListedOpen;
    int m_variant = -1;
    bool m_showsAll;
    struct
    {
        HTREEITEM root, document, model, user, reference, other; // the document's own may be null
    } m_folders{};
};

// Opens the source, whose path may name a model state, and asks for its parameters; nothing when the user wants none,
// or it can't be linked. With a copier those that are like its own are chosen at first.
std::optional<DerivedParamsData> GetDerivedParamsDataFromUser(ZOxSceneDoc& document, const std::wstring& source,
                                                              LinkParametersMode mode, CWnd* parent,
                                                              const TQuRef<KYxDerivedParameterCopier>& replaced = {});
