// What the dialogs with the properties of interfaces have in common: the name, whether it is suppressed, and for an
// interface the names of its partners. OK makes one request of all that was changed.
#pragma once

#include "Command/CompInterface/MatchListCtrl.h"
#include "WJ/Dialog.h"
#include "ky/Assembly/CompInterfaceQuery.h"

class QVxInterfacePropDlgState;
class ZOxCompositChangeRequest;

class QVxInterfacePropDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxInterfacePropDlg(const QVxInterfacePropDlgState& state, UINT templateId, bool isEditable);

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    virtual bool CanToggleSuppression() const; // of an interface
    virtual void FillRequests(ZOxCompositChangeRequest& requests);
    virtual bool IsDefinitionDialog() const = 0; // of an interface, otherwise of what came of two
    void DoDataExchange(CDataExchange* exchange) override;

    const QVxInterfacePropDlgState& GetState() const { return m_state; }
    bool IsEditable() const { return m_isEditable; }
    // False without a query, or when the interface is gone.
    bool ResolveInterfaceQuery(QOxQueryCompInterface*& query, KYxInterfaceId& id) const;

    void ShowText(int id, const std::wstring& text); // which can't be changed there
    void EnableItem(int id, bool enable) { GetDlgItem(id)->EnableWindow(enable); }
    std::wstring GetItemText(int id) const;
    // Also moves up what stands below them.
    void HideRows(std::initializer_list<int> ids);
    void InitPosition(const QOxQueryCompInterface& query, const KYxInterfaceId& id, bool isEnabled);
    uint32_t GetChosenPosition() const;

private:
    void InitInterface();
    void InitResult();
    void ShowName(const std::wstring& name);

    void OnShowWindow(BOOL show, UINT status);
    void OnMoreLess();
    void OnAddButton() { m_matchList.OnAddButton(); }
    void OnDeleteButton() { m_matchList.OnDeleteButton(); }
    void OnUpButton() { m_matchList.OnUpButton(); }
    void OnDownButton() { m_matchList.OnDownButton(); }
    void OnEndLabelEdit(NMHDR* header, LRESULT* result) { m_matchList.OnEndLabelEdit(header, result); }

    const QVxInterfacePropDlgState& m_state;
    const bool m_isEditable;
    std::wstring m_shownName;
    QVxMatchListEditor m_matchList;
};
