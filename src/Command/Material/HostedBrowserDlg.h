// The browser window of the Material and the Appearance command, and its host: each callback of the control becomes an
// event for the interactor.
#pragma once

#include "Command/Material/HostedInteractor.h"
#include "MvMaterialUI/Hosts.h"

class ZOxTavrineDialogBase;

class WAxHostedBrowserDlg : public WAxDialog
{
public:
    explicit WAxHostedBrowserDlg(WAxHostedInteractor* interactor);
    ~WAxHostedBrowserDlg() override;

    WAxHostedInteractor* GetInteractor() const { return static_cast<WAxHostedInteractor*>(Interactor()); }

    void CreateUI() override;
    void DeleteUI() override;
    CWnd* GetWindow() const override;
    void EventSink(WAxInput& input, WAxEventArgs& args) override;
    void InvalidateInSceneMaterials();
    void UpdateMaterialLibraryInfo();

protected:
    virtual std::unique_ptr<ZOxTavrineDialogBase> MakeWindow() = 0;

private:
    std::unique_ptr<ZOxTavrineDialogBase> m_window;
};

class WAxHostedBrowserCallbackHandler : public Morvanta::MaterialUI::MaterialBrowserHost
{
public:
    using Command = Morvanta::MaterialUI::Command;
    using Context = Morvanta::MaterialUI::BrowserContext;
    using Info = Morvanta::MaterialUI::MaterialInfo;

    // The window sends the events.
    WAxHostedBrowserCallbackHandler(WAxHostedInteractor& interactor, CWnd& window)
        : m_interactor(interactor), m_window(window)
    {
    }

    bool GetInSceneMaterials(Morvanta::MaterialUI::MaterialCollector& collector, const Command* filter) override;
    bool UpdateCommandState(Command* command, const Context& context) override;
    KUxTavrineAssetPtr AddMaterialToDocument(const Info& info) override;
    KUxTavrineAssetPtr ApplyMaterial(const Info& info) override;
    KUxTavrineAssetPtr CreateMaterial(const KUxTavrineDefinitionPtr& definition, const std::wstring& name) override;
    KUxTavrineAssetPtr DuplicateMaterial(const KUxTavrineAssetPtr& asset) override;
    bool DeleteMaterial(const KUxTavrineAssetPtr& asset) override;
    bool RenameMaterial(const KUxTavrineAssetPtr& asset, const std::wstring& name) override;
    void EditMaterial(int kind, const Info* info) override;
    bool BeginMaterialPreview(const Info& info) override;
    bool NextMaterialPreview(const Info& info) override;
    KUxTavrineAssetPtr ApplyMaterialPreview(const Info& info) override;
    bool CancelMaterialPreview() override;
    void LibraryAdded(const std::wstring& path) override;

protected:
    // What belongs to the one object that is selected.
    virtual std::vector<KUxTavrineAssetPtr> GetAssetsOfSelectedObject() const = 0;

    WAxHostedInteractor& m_interactor;
    CWnd& m_window;
};
