// Asks which style is to take the place of others of its collection.
#pragma once

#include "KU/StylesManager.h"
#include "MFC/Button.h"
#include "MFC/Edit.h"
#include "WJ/Dialog.h"
#include "ZOUI/Controls/ComboBox.h"

class QVxReplaceStyleDialog : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // At least one style.
    QVxReplaceStyleDialog(CWnd* parent, const std::vector<TQuRef<ZOxStyle>>& styles);

    const TQuRef<ZOxStyle>& GetReplacementStyle() const { return m_replacement; }
    bool GetPurge() const { return s_purges != 0; } // the replaced styles go

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OfferReplacements(const TQuRef<ZOxStylesCollection>& collection);
    void OnReplacementChosen();

    CButton m_ok;
    ZOxComboBoxWithTip m_choices{true, false};
    const std::vector<TQuRef<ZOxStyle>> m_styles;
    TQuRef<ZOxStyle> m_replacement;
    CString m_names;

    static int s_purges; // as the last dialog left it
};
