// Purges styles that nothing uses from the document, and from those that it refers to.
#pragma once

#include "Control/Styles/ManageStylesDialog.h"

class QVxPurgeStylesDialog : public QVxManageStylesDialog
{
    DECLARE_DYNAMIC(QVxPurgeStylesDialog)

public:
    using QVxManageStylesDialog::QVxManageStylesDialog;

    void OnOK() override;

protected:
    void InitializeDialog() override;
    bool ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>& shown) const override;
    void AddStyleToList(const TQuRef<ZOxStyle>& style, const std::wstring& name, ZOxSceneDoc* document) override;
    UINT GetIDD() const override;
};
