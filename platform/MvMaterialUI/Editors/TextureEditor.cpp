/*
 * Lets the user set size, offset and rotation of the textures of an appearance. CreateFor makes
 * the window and binds its edit controls to texture properties through AssetFields, so it has to
 * come before Show and CheckInput. What is typed goes through OnValueTyped into the appearance,
 * and the editor is told; when a field loses the focus, the fields are written anew. The
 * appearance isn't kept here: getters and setters ask the editor for it at each call, so they
 * follow when it has another one.
 */
#include "MvMaterialUI/Editors/TextureEditor.h"

#include "KU/TavrineUtil.h"
#include "MvMaterialUI/Editors/AppearanceEditor.h"
#include "MvMaterialUI/Editors/Resources.h"
#include "Windows/Controls/Edit.h"

using Util = KUxTavrineTextureUtil;
using Property = Util::TextureTransformPropertyType;

namespace Morvanta::MaterialUI {

// One range of ids serves edit controls and check boxes, and the notification code tells them
// apart. Both check boxes need ids within the range, or OnLock won't hear of them.
BEGIN_MESSAGE_MAP(TextureEditor, CDialog)
ON_CONTROL_RANGE(EN_CHANGE, IDC_TEXTURE_WIDTH, IDC_TEXTURE_ROTATION, OnValueTyped)
ON_CONTROL_RANGE(EN_KILLFOCUS, IDC_TEXTURE_WIDTH, IDC_TEXTURE_ROTATION, OnValueLeft)
ON_CONTROL_RANGE(BN_CLICKED, IDC_TEXTURE_WIDTH, IDC_TEXTURE_ROTATION, OnLock)
END_MESSAGE_MAP()

TextureEditor::TextureEditor(AppearanceEditor& editor, const KYxUnitContext& units)
    : m_editor(editor), m_fields(*this, units)
{
    m_editor.SetTextureEditor(this);
}

TextureEditor::~TextureEditor()
{
    // The editor was given a plain pointer to this window, so it is taken back while the editor
    // still exists.
    m_editor.SetTextureEditor(nullptr);
}

// While they are locked, the other one changes with it: sizes in the same proportion, offsets by the same way.
void TextureEditor::AddLength(UINT id, int property, int other, int lock)
{
    const auto get = [this](int which) {
        double value = 0;
        return Util::GetTextureProperty(m_editor.GetAppearance(), Property(which), value) ? std::optional(value)
                                                                                          : std::nullopt;
    };
    // A size must be above zero, also because it is the divisor at the next locked change. An
    // offset may have any value.
    const bool isSize = lock == Util::ScaleLocked;
    m_fields.Add(
        id, L"cm", [get, property] { return get(property); },
        [this, get, property, other, lock, isSize](double value) {
            // Both old values are read before anything is written, since the proportion and the
            // distance depend on them.
            const double before = get(property).value_or(value), second = get(other).value_or(value);
            bool isLocked = false;
            Util::GetTextureProperty(m_editor.GetAppearance(), Property(lock), isLocked);
            Util::SetPropertyForAllTextures(m_editor.GetAppearance(), Property(property), value);
            // Width 10 to 20 with height 5 gives 5 * 20 / 10 = 10. Offset 1 to 3 with the other at
            // 4 gives 4 + 3 - 1 = 6.
            if (isLocked)
                Util::SetPropertyForAllTextures(m_editor.GetAppearance(), Property(other),
                                                isSize ? second * value / before : second + value - before);
        },
        [isSize](double value) { return !isSize || value > 0; });
}

BOOL TextureEditor::CreateFor(CWnd* parent)
{
    if (!Create(IDD_TEXTURE_EDITOR, parent))
        return FALSE;
    AddLength(IDC_TEXTURE_WIDTH, Util::ScaleX, Util::ScaleY, Util::ScaleLocked);
    AddLength(IDC_TEXTURE_HEIGHT, Util::ScaleY, Util::ScaleX, Util::ScaleLocked);
    AddLength(IDC_TEXTURE_OFFSET_X, Util::OffsetX, Util::OffsetY, Util::OffsetLocked);
    AddLength(IDC_TEXTURE_OFFSET_Y, Util::OffsetY, Util::OffsetX, Util::OffsetLocked);
    m_fields.Add(
        IDC_TEXTURE_ROTATION, L"deg",
        [this] {
            double angle = 0;
            return Util::GetTextureProperty(m_editor.GetAppearance(), Util::Rotation, angle) ? std::optional(angle)
                                                                                             : std::nullopt;
        },
        [this](double angle) { Util::SetPropertyForAllTextures(m_editor.GetAppearance(), Util::Rotation, angle); });
    Show();
    return TRUE;
}

void TextureEditor::Show(UINT except)
{
    m_fields.Show(except);
    for (const auto& [id, property] : {std::pair{IDC_TEXTURE_KEEP_SHAPE, Util::ScaleLocked},
                                       std::pair{IDC_TEXTURE_LOCK_OFFSET, Util::OffsetLocked}}) {
        bool isLocked = false;
        GetDlgItem(id)->EnableWindow(Util::GetTextureProperty(m_editor.GetAppearance(), property, isLocked));
        CheckDlgButton(id, isLocked);
    }
}

bool TextureEditor::CheckInput()
{
    if (IsWindowVisible())
        return m_fields.Check();
    m_fields.Forget(); // what was typed there was closed with it
    m_fields.Show();
    return true;
}

// This also runs for texts that Show sets. Take then answers false and the field isn't wrong, so
// nothing follows.
void TextureEditor::OnValueTyped(UINT id)
{
    if (m_fields.Take(id))
        m_editor.OnAspectChanged(id);
    else if (m_fields.IsWrong(id))
        m_editor.EnableOkApplyButtons(true); // which then say so
}

void TextureEditor::OnValueLeft(UINT)
{
    m_fields.Show();
}

// Locking alone moves no number. The proportion or distance to keep is that of the values at the
// next edit.
void TextureEditor::OnLock(UINT id)
{
    Util::SetPropertyForAllTextures(m_editor.GetAppearance(),
                                    id == IDC_TEXTURE_KEEP_SHAPE ? Util::ScaleLocked : Util::OffsetLocked,
                                    IsDlgButtonChecked(int(id)) != 0);
    m_editor.OnAspectChanged();
}

} // namespace Morvanta::MaterialUI
