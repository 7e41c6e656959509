// Gives styles of the document the values that they have in the style library.
#pragma once

#include "Control/Styles/ManageStylesDialog.h"

class QVxUpdateStylesDialog : public QVxManageStylesDialog
{
    DECLARE_DYNAMIC(QVxUpdateStylesDialog)

public:
    using QVxManageStylesDialog::QVxManageStylesDialog;

    void OnOK() override;

protected:
    void InitializeDialog() override;
    bool ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>& shown) const override;
    eListActions GetFirstAction(const ZOxStyle& style) const override;
    UINT GetIDD() const override;
};
