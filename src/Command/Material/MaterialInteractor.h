// What the Material command does while it runs. In a part that is selected from the start, so that a click in the
// browser is enough. In an assembly a component stands for all that it holds.
#pragma once

#include "Command/Material/HostedInteractor.h"

class WAxAspectBrowserDlg;

class WAxMaterialInteractor : public WAxHostedInteractor
{
public:
    explicit WAxMaterialInteractor(WAxCommand* command);
    ~WAxMaterialInteractor() override;

    std::unique_ptr<WAxDialog> CreateLegacyDialog() override;
    bool DialogEventSink(CWnd* dialog, ZOxTavrineDialogEventPacket::EEvent event,
                         ZOxTavrineDialogEventPacket& packet) override;

protected:
    void OnSelect(WAxSelectChangedEventArgs& args) override;
    std::unique_ptr<WAxHostedEditorDlg> MakeEditor(const Info& info) override;
    bool OnEditorEvent(ZOxTavrineDialogEventPacket::EEvent event, ZOxTavrineDialogEventPacket& packet) override;
    void OnEditorOpened() override;
    void CloseEditor() override;
    void InvalidateLists() override;

private:
    void AddFilters();
    void Preselect();
    void ExtendSelectSet(const ZOxSelectionSet::List& changed, bool add);
    SmartPtr<ZOxSelection> SelectPart() const;

    std::wstring m_savedPrompt;                           // from before the editor
    std::unique_ptr<WAxAspectBrowserDlg> m_aspectBrowser; // of the editor; null: it wasn't asked for
};
