// Asks for the name of a new style, or for another name of one.
#pragma once

#include "MFC/Button.h"
#include "MFC/ComboBox.h"
#include "WJ/Dialog.h"

class QVxNameStyleDialog : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxNameStyleDialog(CWnd* parent);

    const CString& GetName() const { return m_name; }

    BOOL OnInitDialog() override;
    void OnOK() override;

    // Whoever opens the dialog sets what it shall show, and reads afterwards what the user has entered.
    CString m_name;
    std::string m_collection;    // in which the name has to be new
    CString m_caption;           // empty: that of a new style
    bool m_showsOption = false;  // to add the style to the standard
    int m_option = FALSE;        // its state, also while it isn't shown
    bool m_asksStandard = false; // on which a new standard is based; not beside the option
    int m_standard = 0;          // its number: ZExStandardData::EBasis

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OfferStandards();
    bool IsNameTaken() const;
    void EnableOK();
    void OnNameChanged();
    void OnStandardChosen();

    CButton m_ok, m_optionBox;
    CComboBox m_standards;
};
