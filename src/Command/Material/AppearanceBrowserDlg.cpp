/*
 * Makes the window and the callback handler that host the appearance browser for the command. The
 * dialog creates the window, the window creates the handler, and the handler answers which asset
 * the selected object shows, keeping to its last answer while a preview runs.
 */
#include "Command/Material/AppearanceBrowserDlg.h"

#include "Command/Material/Resources.h"
#include "QvSrv/Appearance/TavrineUtil.h"

std::unique_ptr<WAxHostedBrowserWindow> WAxAppearanceCmdBrowserDlg::MakeWindow()
{
    return std::make_unique<WAxAppearanceCmdBrowserDlgImpl>(*this);
}

WAxAppearanceCmdBrowserDlgImpl::WAxAppearanceCmdBrowserDlgImpl(WAxHostedBrowserDlg& owner)
    : WAxHostedBrowserWindow(owner, MSG_APPEARANCE_BROWSER)
{
}

std::unique_ptr<WAxHostedBrowserCallbackHandler>
WAxAppearanceCmdBrowserDlgImpl::MakeHost(WAxHostedInteractor& interactor)
{
    return std::make_unique<WAxAppearanceBrowserCallbackHandler>(interactor, *this);
}

// What it only shows while the mouse is over an entry isn't its own.
std::vector<KUxTavrineAssetPtr> WAxAppearanceBrowserCallbackHandler::GetAssetsOfSelectedObject() const
{
    // A preview could show through in the object, so the list from before it is handed out.
    if (m_interactor.GetDispatcher()->IsPreviewing())
        return m_ofSelected;
    const ZOxSelectionSet::List selections = m_interactor.Selections();
    m_ofSelected.clear();
    // With no object or several selected, the list stays empty.
    if (selections.size() == 1)
        m_ofSelected = {QVxTavrineUtil::GetAppearanceAssetFromSelectedObject(selections.front())};
    return m_ofSelected;
}
