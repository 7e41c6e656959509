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
    void AddStyleToList(const TQuRef<ZOxStyle>& style, const std::wstring& name, ZOxSceneDoc* document) override;
    UINT GetIDD() const override;
};
