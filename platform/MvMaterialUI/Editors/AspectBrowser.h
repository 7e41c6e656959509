// The control in which the user chooses what a material consists of: its appearance and its physical properties. The
// material is the one that an editor has at the time.
#pragma once

#include "MvMaterialUI/AssetBrowser.h"

namespace Morvanta::MaterialUI {

class AppearanceEditor;

class AspectBrowser : public AssetBrowser
{
    DECLARE_MESSAGE_MAP()

public:
    AspectBrowser(MaterialBrowserHost& host, AppearanceEditor& editor); // which must not go before it

    int OnCreate(CREATESTRUCT* creation);

    std::wstring GetDisplayedAssetType() const; // one of KUxTavrineDefs
    void ShowAssetType(std::wstring_view type);
    void Take(const MaterialInfo& aspect); // into the material

protected:
    const char* GetCollection() const override;
    void Arrange(CRect area) override;
    std::vector<AssetList::Entry> GetLibraryEntries(KUxTavrineLib& library) const override;
    bool Shows(const KUxTavrineAssetPtr& asset) const override;
    std::wstring GetDetail(const KUxTavrineAssetPtr& asset) const override; // the density
    bool CanShowSelected() const override { return false; }
    void FillMenu(CMenu& menu, const AssetList& list, const MaterialInfo* material) override;
    void Execute(int item, AssetList& list) override;

private:
    bool ShowsPhysics() const { return m_kind.GetCurSel() == 1; }
    void OnKindChange();
    void OnChoose(NMHDR* header, LRESULT* result);

    AppearanceEditor& m_editor;
    CComboBox m_kind;
};

} // namespace Morvanta::MaterialUI
