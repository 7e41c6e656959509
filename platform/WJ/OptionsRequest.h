// Changes the user's preferences for modeling dialogs. They are no part of a document, so there is nothing to undo.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class WOxOptionsRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(WOxOptionsRequest)

public:
    WOxOptionsRequest(); // with the present preferences

    void SetExpandConstraintDialog(bool expand) { m_expandsConstraintDialog = expand; }

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_expandsConstraintDialog;
};
