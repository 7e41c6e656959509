// The control in which the user edits a material or an appearance. It changes the asset that it was given, at once, and
// tells its host.
#pragma once

#include "MvMaterialUI/Editors/AssetFields.h"
#include "MvMaterialUI/Hosts.h"
#include "Pravik/ColorButton.h"
#include "ZOUI/Controls/ImageStatic.h"

namespace Morvanta::MaterialUI {

class TextureEditor;

class AppearanceEditor : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // Lengths are shown in these units.
    AppearanceEditor(MaterialEditorHost& host, const KYxUnitContext& units) : m_host(host), m_fields(*this, units) {}

    BOOL CreateFor(bool isMaterial, CWnd* parent);

    void SetMaterial(const KUxTavrineAssetPtr& asset);
    KUxTavrineAssetPtr GetAppearance() const;                  // that of a material; null: it has none
    void TakeAspect(const KUxTavrineAssetPtr& aspect);         // a copy of it, in place of the material's own
    void OnAspectChanged(UINT shown = 0) { OnChanged(shown); } // by another window, in its control `shown`
    void SetTextureEditor(TextureEditor* editor) { m_textures = editor; } // that follows this one; null: none does

    std::wstring DescribeDensity(const KUxTavrineAssetPtr& physics) const;

    void EnableOkApplyButtons(bool enable);
    bool AreOkApplyButtonsEnabled() const;

    // What the user has typed and not left yet, such as a name.
    bool HasOpenInput() const;
    bool TakeOpenInput(); // false: it can't be used, and the user was told

private:
    void OnOK() override { Execute(Command::OK); }
    void OnCancel() override { Execute(Command::Cancel); }
    void OnApply() { Execute(Command::Apply); }
    void OnNameTyped();
    void OnNameLeft();
    bool TakeName(); // false: it was refused
    void OnValueTyped(UINT id);
    void OnMake();
    void OnColor();
    void OnTint();
    void OnChoosePicture();
    void OnRemovePicture();
    void OnPlacePicture() { m_host.ShowTextureEditor(true); }
    void OnReplace() { m_host.ShowAspectBrowser(true); }

    void Execute(Command::EId command);
    void Show(UINT except = 0); // all but the control in which the user is
    void ShowName();
    void ShowPicture();
    void OnChanged(UINT control = 0);
    std::wstring GetTypedName() const; // as an asset can have it
    KUxTavrineAssetPtr GetPhysics() const;

    MaterialEditorHost& m_host;
    KUxTavrineAssetPtr m_asset;
    AssetFields m_fields;
    QVxColorButton m_color;
    ZOxImageStatic m_picture;
    std::wstring m_shownFile;
    TextureEditor* m_textures = nullptr;
    bool m_isShowing = false;
    bool m_isTakingName = false;
};

} // namespace Morvanta::MaterialUI
