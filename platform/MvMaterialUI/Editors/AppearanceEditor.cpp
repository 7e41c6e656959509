/*
 * Shows one asset in a dialog and writes what the user does straight into it. Most changes end in
 * OnChanged, which refreshes the controls and then tells the host. The name goes another way: it
 * stays open input until the focus leaves the field or TakeOpenInput is called, and the host does
 * the renaming. While m_isShowing is set, the editor itself is writing to the controls, and the
 * name field's change message is not taken for typing.
 */
#include "MvMaterialUI/Editors/AppearanceEditor.h"

#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "KU/Style.h"
#include "KU/TavrineUtil.h"
#include "MFC/Menu.h"
#include "MvMaterialUI/Editors/Resources.h"
#include "MvMaterialUI/Editors/TextureEditor.h"
#include "MvMaterialUI/MaterialUIManager.h"
#include "MvMaterialUI/Resources.h"
#include "VOData/TextureStyle.h"
#include "Windows/Controls/Edit.h"
#include "Windows/System/Path.h"

#include <algorithm>
#include <cmath>

using morvanta::platform::assets::Schema;

namespace Morvanta::MaterialUI {

BEGIN_MESSAGE_MAP(AppearanceEditor, CDialog)
ON_BN_CLICKED(IDC_ASSET_APPLY, OnApply)
ON_EN_CHANGE(IDC_ASSET_NAME, OnNameTyped)
ON_EN_KILLFOCUS(IDC_ASSET_NAME, OnNameLeft)
ON_CONTROL_RANGE(EN_CHANGE, IDC_MATERIAL_DENSITY, IDC_MATERIAL_DENSITY, OnValueTyped)
ON_BN_CLICKED(IDC_ASSET_MAKE, OnMake)
ON_BN_CLICKED(IDC_ASSET_COLOR, OnColor)
ON_BN_CLICKED(IDC_ASSET_TINT, OnTint)
ON_BN_CLICKED(IDC_ASSET_CHOOSE_PICTURE, OnChoosePicture)
ON_BN_CLICKED(IDC_ASSET_REMOVE_PICTURE, OnRemovePicture)
ON_BN_CLICKED(IDC_ASSET_PLACE_PICTURE, OnPlacePicture)
ON_BN_CLICKED(IDC_MATERIAL_REPLACE, OnReplace)
END_MESSAGE_MAP()

BOOL AppearanceEditor::CreateFor(bool isMaterial, CWnd* parent)
{
    if (!Create(isMaterial ? IDD_MATERIAL_EDITOR : IDD_APPEARANCE_EDITOR, parent))
        return FALSE;
    m_color.Attach(IDC_ASSET_COLOR, this);
    m_picture.SubclassDlgItem(IDC_ASSET_PICTURE, this);
    // Only the dialog for materials has this field. It has no value while the material has no
    // physical aspect, and a density of 0 or less is turned down.
    if (isMaterial)
        m_fields.Add(
            IDC_MATERIAL_DENSITY, L"g/cm^3",
            [this] { return GetPhysics() ? std::optional(KUxTavrineUtil::GetDensity(m_asset)) : std::nullopt; },
            [this](double density) { KUxTavrineUtil::SetDensity(m_asset, density); },
            [](double density) { return density > 0; });
    return TRUE;
}

void AppearanceEditor::SetMaterial(const KUxTavrineAssetPtr& asset)
{
    m_asset = asset;
    // What was typed for the previous asset must not be held against the new one, so it is dropped
    // before anything is shown.
    m_fields.Forget();
    if (m_textures)
        m_textures->ForgetInput();
    ShowName();
    Show();
}

KUxTavrineAssetPtr AppearanceEditor::GetAppearance() const
{
    // The edited asset may be the appearance itself or a material that contains one. The rest of
    // the class asks here and need not tell the two cases apart.
    return MaterialUIManager::IsAppearanceAsset(m_asset) ? m_asset : MaterialUIManager::ExtractAppearanceAsset(m_asset);
}

KUxTavrineAssetPtr AppearanceEditor::GetPhysics() const
{
    return KUxTavrineUtil::GetConnectedAsset(m_asset, KUxTavrineDefs::s_physical_aspects,
                                             KUxTavrineDefs::s_asset_type_structural);
}

// --- What is shown ---------------------------------------------------------------------------------------------------

void AppearanceEditor::ShowName()
{
    // Setting the text raises EN_CHANGE just as typing does. Without the flag, OnNameTyped would
    // enable OK and Apply for an asset that nobody has touched.
    const JAxScopedFlag showing(m_isShowing);
    SetDlgItemText(IDC_ASSET_NAME, m_asset ? m_asset->GetUIName() : L"");
}

void AppearanceEditor::Show(UINT except)
{
    // The name is left out here on purpose: a name that is typed but not yet taken survives a
    // refresh caused by another control.
    const JAxScopedFlag showing(m_isShowing);
    const KUxTavrineAssetPtr appearance = GetAppearance();
    // Null both without an appearance and with a schema that Find does not know. The colour button
    // is then disabled and the RGB text empty.
    const Schema* const schema = appearance ? Schema::Find(appearance->GetSchemaName()) : nullptr;
    const bool hasColor = schema && !schema->colorProperty.empty();
    const JOxColor color = KUxTavrineUtil::GetAppearanceColor(appearance);
    // Rounding brings back the number that OnColor has stored: 51 goes in as 51 / 255 and is shown
    // as 51. Values outside 0 to 1 are cut off at the ends.
    const auto channel = [](float value) { return int(std::lround(std::clamp(value, 0.f, 1.f) * 255)); };
    const int red = channel(color.red), green = channel(color.green), blue = channel(color.blue);

    m_color.SetColor(RGB(red, green, blue));
    m_color.EnableWindow(hasColor);
    SetDlgItemText(IDC_ASSET_RGB, hasColor ? FormatText(L"%d, %d, %d", {red, green, blue}) : std::wstring());
    const bool hasTint = hasColor && !schema->toggleProperty.empty();
    GetDlgItem(IDC_ASSET_TINT)->ShowWindow(hasTint ? SW_SHOW : SW_HIDE);
    // hasTint comes first: without it there may be neither an appearance nor a schema to look
    // into.
    CheckDlgButton(IDC_ASSET_TINT, hasTint && *appearance->FindProperty(schema->toggleProperty) == schema->toggleValue);
    ShowPicture();
    // Both dialogs share this method; GetDlgItem gives null in the one that lacks these texts.
    if (GetDlgItem(IDC_MATERIAL_APPEARANCE)) {
        SetDlgItemText(IDC_MATERIAL_APPEARANCE, KUxTavrineUtil::GetAssetInstanceUIName(appearance));
        SetDlgItemText(IDC_MATERIAL_PHYSICS, KUxTavrineUtil::GetAssetInstanceUIName(GetPhysics()));
    }
    m_fields.Show(except);
    if (m_textures)
        m_textures->Show(except);
}

void AppearanceEditor::ShowPicture()
{
    const KUxTavrineAssetPtr appearance = GetAppearance();
    const std::vector<KUxTavrineAssetPtr> textures = KUxTavrineTextureUtil::GetTextures(appearance);
    const std::wstring file = textures.empty() ? L"" : KUxTavrineTextureUtil::GetFile(textures.front());
    // Show runs after each change, so the picture is loaded only when the path differs from the
    // one last shown.
    if (file != m_shownFile)
        m_picture.ShowImage(file.empty() ? Image() : VOxTexture(0, file).GetImage());
    m_shownFile = file;
    // No Windows file name can contain this character, so it marks a picture that is built in.
    // Such a one gets a fixed text in place of a file name.
    const bool isResource = file.starts_with(L'>');
    SetDlgItemText(IDC_ASSET_PICTURE_FILE, isResource ? JAxUtil::LoadJAxMessage(MSG_ASSET_BUILT_IN_PICTURE)
                                                      : FromPath(ToPath(file).filename()));
    // A picture can be chosen for any appearance, but removed or placed only when there is a
    // texture.
    GetDlgItem(IDC_ASSET_CHOOSE_PICTURE)->EnableWindow(bool(appearance));
    GetDlgItem(IDC_ASSET_REMOVE_PICTURE)->EnableWindow(!textures.empty());
    GetDlgItem(IDC_ASSET_PLACE_PICTURE)->EnableWindow(!textures.empty());
}

std::wstring AppearanceEditor::DescribeDensity(const KUxTavrineAssetPtr& physics) const
{
    return m_fields.Describe(L"g/cm^3", KUxTavrineUtil::GetDensity(physics));
}

void AppearanceEditor::EnableOkApplyButtons(bool enable)
{
    // The state of these buttons is also the record of whether there is something to apply;
    // AreOkApplyButtonsEnabled reads it back from OK alone, since both are switched together here.
    GetDlgItem(IDOK)->EnableWindow(enable);
    GetDlgItem(IDC_ASSET_APPLY)->EnableWindow(enable);
    if (!enable) // saved: its parts may have other names
        Show();
}

bool AppearanceEditor::AreOkApplyButtonsEnabled() const
{
    return GetDlgItem(IDOK)->IsWindowEnabled();
}

// --- What the user does ----------------------------------------------------------------------------------------------

void AppearanceEditor::Execute(Command::EId id)
{
    const Command command(id);
    // Without an asset the context carries an empty type.
    m_host.ExecuteCommand(&command, EditorContext(m_asset ? m_asset->GetAssetType() : std::wstring()));
}

void AppearanceEditor::OnChanged(UINT control)
{
    // The control that the change came from is spared, or the user's text would be rewritten under
    // the cursor. 0 spares none.
    Show(control);
    m_host.AssetChanged();
}

std::wstring AppearanceEditor::GetTypedName() const
{
    CString name;
    GetDlgItemText(IDC_ASSET_NAME, name);
    // Repaired in the same way for the comparison and for the renaming, so a difference that the
    // repair removes does not count as open input.
    return ZOxStyle::RepairStyleName(std::wstring(name));
}

bool AppearanceEditor::HasOpenInput() const
{
    return m_asset && GetTypedName() != m_asset->GetUIName();
}

void AppearanceEditor::OnNameTyped()
{
    // The name is not taken yet; the buttons only become available, so that the user can finish
    // with OK right after typing.
    if (!m_isShowing)
        EnableOkApplyButtons(true);
}

// The buttons that end an edit ask for the name themselves, if they want it.
void AppearanceEditor::OnNameLeft()
{
    const CWnd* const next = GetFocus();
    // A focus that has gone out of this dialog, or nowhere, is treated like Cancel: the name stays
    // open and no message appears.
    const int id = next && next->GetParent() == this ? next->GetDlgCtrlID() : IDCANCEL;
    if (id != IDOK && id != IDCANCEL && id != IDC_ASSET_APPLY)
        TakeName();
}

bool AppearanceEditor::TakeName()
{
    // Reached when the message or the renaming below moves the focus and OnNameLeft calls again.
    // The outer call is still deciding, so this one must not ask a second time.
    if (m_isTakingName)
        return true;
    const JAxScopedFlag taking(m_isTakingName); // a message takes the focus away
    if (!HasOpenInput()) {
        ShowName(); // without the blanks around it
        return true;
    }
    const std::wstring before = m_asset->GetUIName();
    if (GetTypedName().empty())
        JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_ASSET_NO_NAME));
    else
        m_host.RenameMaterial(m_asset, GetTypedName());
    ShowName(); // as it is now
    // The typed name differed from the old one, or the method would have returned above. A name
    // that is still the old one therefore means a refusal, whether it was empty or the host did
    // not rename.
    return m_asset->GetUIName() != before;
}

bool AppearanceEditor::TakeOpenInput()
{
    // Stops at the first part that fails, so the later ones are not checked then.
    return TakeName() && m_fields.Check() && (!m_textures || m_textures->CheckInput());
}

void AppearanceEditor::OnValueTyped(UINT id)
{
    // A value that was taken is already in the asset. A wrong one is not, and the host hears
    // nothing of it.
    if (m_fields.Take(id))
        OnChanged(id);
    else if (m_fields.IsWrong(id))
        EnableOkApplyButtons(true); // which then say so
}

// Another asset in the document, which the editor then gets.
void AppearanceEditor::OnMake()
{
    enum EItem : UINT
    {
        // Not 0, which TrackPopupMenu returns when the user picks nothing.
        New = 1,
        Duplicate,
        DuplicateAsGeneric,
    };
    // Messages are handled while the menu is open, and SetMaterial may replace m_asset meanwhile.
    // The copy keeps to the asset for which the menu was opened.
    const KUxTavrineAssetPtr asset = m_asset;
    const bool isAppearance = MaterialUIManager::IsAppearanceAsset(asset);
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, New, JAxUtil::LoadJAxMessage(MSG_ASSET_CREATE));
    menu.AppendMenu(MF_STRING, Duplicate, JAxUtil::LoadJAxMessage(MSG_ASSET_DUPLICATE));
    if (isAppearance)
        menu.AppendMenu(MF_STRING | (asset->GetSchemaName() == KUxTavrineDefs::s_generic_schema ? UINT(MF_GRAYED) : 0U),
                        DuplicateAsGeneric, JAxUtil::LoadJAxMessage(MSG_ASSET_DUPLICATE_AS_GENERIC));
    CRect button;
    GetDlgItem(IDC_ASSET_MAKE)->GetWindowRect(button);
    // The window may be destroyed while the menu is open, so its handle is kept in a local
    // variable and tested before any member is used.
    const HWND self = m_hWnd;
    const int item = menu.TrackPopupMenu(TPM_RETURNCMD, button.left, button.bottom, this);
    if (!IsWindow(self))
        return;
    // A new asset is of the same kind as the edited one and starts with the name of its
    // definition.
    const KUxTavrineDefinitionPtr definition = MaterialUIManager::MakeDefinition(isAppearance);
    if (item == New)
        m_host.CreateMaterial(definition, definition->GetUIName());
    else if (item == Duplicate)
        m_host.DuplicateMaterial(asset);
    else if (item == DuplicateAsGeneric)
        m_host.DuplicateAsGeneric(asset);
}

void AppearanceEditor::OnColor()
{
    const COLORREF color = m_color.GetColor();
    // A COLORREF has red in its lowest byte: 0x0000FF80 gives red 128, green 255, blue 0.
    int red = int(color & 0xFF), green = int(color >> 8 & 0xFF), blue = int(color >> 16 & 0xFF);
    // Nothing is reported unless a colour was picked and the appearance could take it.
    if (m_host.PickColor(red, green, blue) &&
        KUxTavrineUtil::SetAppearanceColor(GetAppearance(), {float(red) / 255, float(green) / 255, float(blue) / 255}))
        OnChanged();
}

void AppearanceEditor::OnTint()
{
    // Nothing is checked here, as Show offers the box only for an appearance whose schema has a
    // toggle property.
    const KUxTavrineAssetPtr appearance = GetAppearance();
    const Schema& schema = *Schema::Find(appearance->GetSchemaName());
    // Clearing the box restores the default of the schema, so its defaults need an entry for the
    // toggle property.
    appearance->SetProperty(schema.toggleProperty, IsDlgButtonChecked(IDC_ASSET_TINT)
                                                       ? schema.toggleValue
                                                       : schema.defaults.at(schema.toggleProperty));
    OnChanged();
}

void AppearanceEditor::OnChoosePicture()
{
    std::wstring file;
    const std::vector filters{JAxUtil::LoadJAxMessage(MSG_ASSET_PICTURE_FILES),
                              JAxUtil::LoadJAxMessage(MSG_ASSET_ALL_FILES)};
    if (!m_host.GetFile(JAxUtil::LoadJAxMessage(MSG_ASSET_PICTURE_TITLE), filters, 1, file))
        return;
    // Loaded before the asset is touched: a file that gives no picture leaves the appearance as it
    // was.
    const Image picture = VOxTexture(0, file).GetImage();
    if (picture.IsEmpty()) {
        JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_ASSET_NO_PICTURE));
        return;
    }
    KUxTavrineTextureUtil::SetFile(GetAppearance(), file);
    double width = 0;
    KUxTavrineTextureUtil::GetTextureProperty(GetAppearance(), KUxTavrineTextureUtil::ScaleX, width);
    // The height follows from the width: a width of 30 and a picture of 800 by 400 give 30 * 400 /
    // 800 = 15. The double comes first, so no step is an integer division.
    KUxTavrineTextureUtil::SetPropertyForAllTextures(GetAppearance(), KUxTavrineTextureUtil::ScaleY,
                                                     width * picture.height / picture.width); // it keeps its shape
    OnChanged();
}

void AppearanceEditor::OnRemovePicture()
{
    KUxTavrineTextureUtil::SetFile(GetAppearance(), {});
    // Without a picture there is nothing left to place.
    m_host.ShowTextureEditor(false);
    OnChanged();
}

void AppearanceEditor::TakeAspect(const KUxTavrineAssetPtr& aspect)
{
    if (!m_asset || !aspect)
        return;
    const bool isAppearance = MaterialUIManager::IsAppearanceAsset(aspect);
    // The kind of the aspect decides which connection is replaced. A deep copy keeps later edits
    // of this material away from the asset that was chosen.
    m_asset->SetConnected(isAppearance ? KUxTavrineDefs::s_appearance_aspects : KUxTavrineDefs::s_physical_aspects,
                          aspect->DeepClone());
    OnAspectChanged();
}

} // namespace Morvanta::MaterialUI
