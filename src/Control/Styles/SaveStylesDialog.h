// Saves styles of the document to the style library, and materials and appearances to a material library.
#pragma once

#include "Control/Styles/ManageStylesDialog.h"

class QVxSaveStylesDialog : public QVxManageStylesDialog
{
    DECLARE_DYNAMIC(QVxSaveStylesDialog)

public:
    using QVxManageStylesDialog::QVxManageStylesDialog;

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void InitializeMaterialList() override; // only those that can be written
    void InitializeDialog() override;
    bool ShowDisabledMessage() const override;
    bool ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>& shown) const override;
    eListActions GetFirstAction(const ZOxStyle& style) const override;
    UINT GetIDD() const override;

private:
    bool Ask(uint32_t question) const;
};
