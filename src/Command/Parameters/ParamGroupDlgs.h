// The dialogs that put parameters into a group of the user's, and give a group another name.
#pragma once

#include "MFC/ComboBox.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"
#include "ZOUI/Controls/Edit.h"
#include "ky/Parameters/ParameterFolders.h"

class ZOxSceneDoc;

// Nothing changes in the document before OnOK, which sends a new group and the additions together.
class QVxAddToGroupParamDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxAddToGroupParamDlg(ZOxSceneDoc* document, const std::vector<TQuRef<KYxScalar>>& parameters,
                          CCmdTarget* notifyTarget, CWnd* parent);

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    // Also called by OnInitDialog, to set the controls for the first time.
    void OnNewGroup();
    void OnNameChanged();
    bool HoldsAll(const KYxCustomParamFolder& group) const;

    CComboBox m_groupList; // those that don't hold all of the parameters
    QojButton m_newGroup;
    ZOxEdit m_newName;
    // Not owned; it must live until OnOK has sent the request.
    ZOxSceneDoc* m_document;
    // A copy, so the caller's list may go once the dialog is constructed.
    std::vector<TQuRef<KYxScalar>> m_parameters;
    TQuRef<KYxCustomParamMgr> m_groups;
};

// OK stays disabled until a name is typed that CheckGroupName accepts.
class QVxRenameParamGroupDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxRenameParamGroupDlg(ZOxSceneDoc* document, const TQuRef<KYxCustomParamFolder>& group, CCmdTarget* notifyTarget,
                           CWnd* parent);

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnNameChanged();

    ZOxEdit m_newName;
    ZOxSceneDoc* m_document;
    TQuRef<KYxCustomParamFolder> m_group;
    // Fetched once by the constructor, then asked at each change of the name.
    TQuRef<KYxCustomParamMgr> m_groups;
};
