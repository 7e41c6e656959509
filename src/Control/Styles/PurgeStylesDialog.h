// Purges styles that nothing uses from the document, and from those that it refers to.
#pragma once

#include "Control/Styles/ManageStylesDialog.h"
#include "Windows/SmartPtr.h"

class QVxPurgeStyleRequest;

class QVxPurgeStylesDialog : public QVxManageStylesDialog
{
    DECLARE_DYNAMIC(QVxPurgeStylesDialog)

public:
    using QVxManageStylesDialog::QVxManageStylesDialog;

    void OnOK() override;

protected:
    void InitializeDialog() override;
    bool ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>& shown) const override;
    eListActions GetFirstAction(const ZOxStyle& style) const override;
    UINT GetIDD() const override;

private:
    SmartPtr<QVxPurgeStyleRequest> MakeRequest(ZOxSceneDoc& document) const;
    bool WouldBeLost(const ZOxStyle& style) const;
};
