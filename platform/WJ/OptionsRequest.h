// The user's preferences for modeling dialogs, and the request that changes them. They are no part of a document, so
// there is nothing to undo.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Preferences/Preferences.h"

class WOxDialogPreferences : public ZOxPreferenceGroup
{
public:
    WOxDialogPreferences() : ZOxPreferenceGroup(L"Assembly") {}

    bool GetExpandConstraintDialog() const { return GetFlag(L"ExpandConstraintDialog", false); } // opens with limits
    void SetExpandConstraintDialog(bool expand) { SetFlag(L"ExpandConstraintDialog", expand); }
};

class WOxOptionsRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(WOxOptionsRequest)

public:
    WOxOptionsRequest() : ZOxNoTxnRequest(0, TQU_CHANGES_SETTINGS) {} // with the present preferences

    void SetExpandConstraintDialog(bool expand) { m_expandsConstraintDialog = expand; }

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_expandsConstraintDialog = WOxDialogPreferences().GetExpandConstraintDialog();
};
