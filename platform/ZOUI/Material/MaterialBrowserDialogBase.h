// The window with a browser of materials or appearances, and what every host of such a browser does.
#pragma once

#include "MvMaterialUI/MaterialBrowser.h"
#include "ZOUI/Material/MaterialUIMgr.h"
#include "ZOUI/Material/TavrineDialogBase.h"

class ZOxMaterialBrowserDialogBase : public ZOxTavrineDialogBase
{
public:
    ZOxMaterialBrowserDialogBase(JAxStringResource title, ZOxMaterialUIMgr::EAsset asset)
        : ZOxTavrineDialogBase(title), m_asset(asset)
    {
    }

    Morvanta::MaterialUI::MaterialBrowser* GetMaterialBrowser() const { return m_browser.get(); } // null: no window
    void UIA_PlayMaterialAction(const std::vector<std::wstring>& arguments) override;
    void UpdateMaterialLibraryInfo(); // what the user has chosen there counts everywhere

protected:
    virtual Morvanta::MaterialUI::MaterialBrowserHost& GetHost() = 0;

    Morvanta::MaterialUI::AssetBrowser* GetAssetBrowser() const override { return m_browser.get(); }
    void CreateHostedControl() override;
    CWnd* GetHostedControl() const override { return m_browser.get(); }
    void DeleteHostedControl() override;

private:
    const ZOxMaterialUIMgr::EAsset m_asset;
    std::unique_ptr<Morvanta::MaterialUI::MaterialBrowser> m_browser;
};

class ZOxMaterialBrowserHost : public Morvanta::MaterialUI::MaterialBrowserHost
{
public:
    explicit ZOxMaterialBrowserHost(ZOxMaterialBrowserDialogBase& window) : m_browserWindow(window) {}

    bool UpdateCommandState(Morvanta::MaterialUI::Command*, const Morvanta::MaterialUI::BrowserContext&) override
    {
        return true; // as it is
    }
    bool ExecuteCommand(const Morvanta::MaterialUI::Command* command,
                        const Morvanta::MaterialUI::BrowserContext& context) override;
    bool GetFile(const std::wstring& title, const std::vector<std::wstring>& filters, int filter,
                 std::wstring& path) override
    {
        return GetCustomFileDialog(title, filters, filter, path);
    }

    // Asks the user for a file that is there. The filters are patterns; one is chosen first.
    static bool GetCustomFileDialog(const std::wstring& title, const std::vector<std::wstring>& filters, int filter,
                                    std::wstring& path);

private:
    ZOxMaterialBrowserDialogBase& m_browserWindow;
};
