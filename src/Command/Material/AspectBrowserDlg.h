// The window beside the editor of a material that lists appearances and physical properties of the document and of the
// libraries. A click takes one into the material.
#pragma once

#include "Command/Material/TavrineInteractor.h"
#include "MvMaterialUI/Editors/AspectBrowser.h"
#include "ZOUI/TavrineDialogBase.h"

class WAxHostedEditorDlg;

class WAxAspectBrowserCallbackHandler : public Morvanta::MaterialUI::MaterialBrowserHost
{
public:
    explicit WAxAspectBrowserCallbackHandler(WAxTavrineInteractor& interactor) : m_interactor(interactor) {}

    bool GetInSceneMaterials(Morvanta::MaterialUI::MaterialCollector& collector,
                             const Morvanta::MaterialUI::Command* filter) override;

private:
    WAxTavrineInteractor& m_interactor;
};

class WAxAspectBrowserDlg : public ZOxTavrineDialogBase
{
public:
    WAxAspectBrowserDlg(WAxTavrineInteractor* interactor, const WAxHostedEditorDlg& editor); // has to go before that

    void InvalidateInDocumentMaterials(); // they are read again

protected:
    void CreateHostedControl() override;
    CWnd* GetHostedControl() const override { return m_control.get(); }
    void DeleteHostedControl() override { m_control.reset(); }
    void HandleClose() override;

private:
    WAxTavrineInteractor* const m_interactor;
    const WAxHostedEditorDlg& m_editor;
    WAxAspectBrowserCallbackHandler m_host;
    std::unique_ptr<Morvanta::MaterialUI::AspectBrowser> m_control;
};
