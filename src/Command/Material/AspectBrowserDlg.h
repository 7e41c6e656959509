// The window beside the editor of a material that lists appearances and physical properties of the document and of the
// libraries. A click takes one into the material.
#pragma once

#include "Command/Material/TavrineInteractor.h"
#include "MvMaterialUI/Editors/AspectBrowser.h"
#include "ZOUI/Material/TavrineDialogBase.h"

class WAxAspectBrowserDlg;
class WAxHostedEditorDlg;

class WAxAspectBrowserCallbackHandler : public Morvanta::MaterialUI::MaterialBrowserHost
{
public:
    WAxAspectBrowserCallbackHandler(WAxTavrineInteractor& interactor, WAxAspectBrowserDlg& window)
        : m_interactor(interactor), m_window(window)
    {
    }

    bool GetInSceneMaterials(Morvanta::MaterialUI::MaterialCollector& collector,
                             const Morvanta::MaterialUI::Command* filter) override;
    bool MaterialSelectionChanged(const Morvanta::MaterialUI::MaterialInfo& info) override;
    bool ExecuteCommand(const Morvanta::MaterialUI::Command* command,
                        const Morvanta::MaterialUI::BrowserContext& context) override;
    bool GetFile(const std::wstring& title, const std::vector<std::wstring>& filters, int filter,
                 std::wstring& path) override;
    void LibraryAdded(const std::wstring& path) override;
    void LibraryCreated(const std::wstring& path, const std::wstring& id) override;
    void LibraryRemoved(const std::wstring& path) override;
    void CategoryChanged(const std::wstring& path, ECategoryChange change, const std::wstring& name,
                         const std::wstring& newName) override;

private:
    WAxTavrineInteractor& m_interactor;
    WAxAspectBrowserDlg& m_window;
};

class WAxAspectBrowserDlg : public ZOxTavrineDialogBase
{
public:
    WAxAspectBrowserDlg(WAxTavrineInteractor* interactor, const WAxHostedEditorDlg& editor); // has to go before that

    void InvalidateInDocumentMaterials(); // they are read again
    void UIA_PlayMaterialAction(const std::vector<std::wstring>& arguments) override;

protected:
    Morvanta::MaterialUI::AssetBrowser* GetAssetBrowser() const override { return m_control.get(); }
    void CreateHostedControl() override;
    CWnd* GetHostedControl() const override { return m_control.get(); }
    void DeleteHostedControl() override;
    void HandleClose() override;

private:
    // What is listed stays so for the next time.
    void LoadSettings();
    void SaveSettings() const;

    WAxTavrineInteractor* const m_interactor;
    const WAxHostedEditorDlg& m_editor;
    WAxAspectBrowserCallbackHandler m_host;
    std::unique_ptr<Morvanta::MaterialUI::AspectBrowser> m_control;
    Morvanta::MaterialUI::MaterialInfo m_selectedAgain; // by who repeats what the user did
};
