// Copies styles of the library into the document, and asks which of the document's own it may overwrite.
#pragma once

#include "Control/Styles/ManageStylesDialog.h"

class QVxDeepCacheStylesDialog : public QVxManageStylesDialog
{
    DECLARE_DYNAMIC(QVxDeepCacheStylesDialog)

public:
    using QVxManageStylesDialog::QVxManageStylesDialog;

    void OnOK() override;

protected:
    void InitializeDialog() override;
    bool ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>& shown) const override;
    eListActions GetFirstAction(const ZOxStyle& style) const override;
    UINT GetIDD() const override;
};
