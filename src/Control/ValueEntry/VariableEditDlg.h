// A small modeless dialog with one value, which a tool shows beside what it builds.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class QVxVariableEditDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // What the user types goes into the value text; the texts have to outlive the dialog.
    QVxVariableEditDlg(const TQuRef<KYxFragment>& fragment, CString& name, CString& valueText, CWnd* parent,
                       CCmdTarget* notifyTarget, const TQuRef<KYxUnitManager>& unitManager,
                       const KYxUnitComplex& expectedUnit);

    BOOL Create();
    void SetValue(double value); // selected, so that typing replaces it
    QVxRealEditCtrl& GetValueEdit() { return m_edit; }

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    virtual void ExchangeValue(CDataExchange* exchange);
    virtual void OnEditChange();

private:
    void OnGetMinMaxInfo(MINMAXINFO* info);
    void OnSize(UINT type, int width, int height);

    QVxRealEditCtrl m_edit;
    QojButton m_okButton;
    CString m_name;
    CString m_initialText;
    CSize m_smallest;
    int m_clientWidth = 0; // for which the controls are placed
};
