// Asks for the scale at which a design view writes its annotations.
#pragma once

#include "MFC/ComboBox.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class QVxScaleComboBox : public CComboBox // red while the text is no scale
{
    DECLARE_MESSAGE_MAP()

public:
    bool IsValid() const { return m_isValid; }
    void SetValid(bool isValid);

private:
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);

    bool m_isValid = false;
};

class QVxDesignViewAnnoScaleDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // See ZOxDesignView::kDefaultScale.
    explicit QVxDesignViewAnnoScaleDlg(double scale, CCmdTarget* notifyTarget = nullptr);

    double GetValue() const { return m_value; }

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void Check(const CString& text);
    void OnChosen();
    void OnTyped();

    QVxScaleComboBox m_scale;
    QojButton m_ok, m_cancel;
    double m_value;
};
