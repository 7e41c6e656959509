// Presets of the text formatting dialog. The edited string is what a preset saves and fills; the control follows it.
#include "Command/Text/Presets/Resources.h"
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "JAx/Message.h"

#include <cmath>

namespace {

constexpr const wchar_t* kNoAngle = L"0.0 deg";
constexpr const wchar_t* kColorOfLayer = L"R0_G0_B0_A255_IsLayer1";

// A control that the preset doesn't mention and one stored as an empty text look the same to the
// callers.
std::wstring GetStored(const JEVxPreset& preset, int controlId)
{
    const auto found = preset.values.find(controlId);
    return found == preset.values.end() ? std::wstring() : found->second;
}

bool IsUsable(const CWnd& control)
{
    return control.IsWindowEnabled() && control.IsWindowVisible();
}

} // namespace

// --- What is kept beside the controls --------------------------------------------------------------------------------

void QVxTextFormater::SetupTextFieldPresetData()
{
    m_propertyData = std::make_unique<QVxDPropsTextFormaterData>(*this);
    m_parameterData = std::make_unique<QVxModelParamsTextFormaterData>(*this);
    if (IsBehaviorAllowed(Hyperlinks))
        m_hyperlinkData = std::make_unique<QVxHyperlinkParamsFormaterData>(*this);
}

// The members own the objects; the pointers are only for use at once. Those that were not made,
// such as the hyperlinks when they aren't allowed, are left out, so callers need no null check.
std::vector<QVxTextFormaterData*> QVxTextFormater::GetPresetData() const
{
    std::vector<QVxTextFormaterData*> all{m_annotationData.get(), m_propertyData.get(), m_parameterData.get(),
                                          m_hyperlinkData.get()};
    std::erase(all, nullptr);
    return all;
}

void QVxTextFormater::SaveTextFieldPresetData(bool withAnnotations)
{
    for (QVxTextFormaterData* data : GetPresetData())
        if (withAnnotations || data != m_annotationData.get())
            data->SaveToPreset();
}

void QVxTextFormater::SaveRichTextAreaToPreset()
{
    m_text->CacheRichText();
    PassValueToPresets(IDC_TEXT_AREA);
}

// More than one object may have the same control ID, so the loop doesn't stop at the first match.
void QVxTextFormater::OnCustomDataChange(UINT controlId)
{
    for (QVxTextFormaterData* data : GetPresetData())
        if (data->GetControlId() == controlId)
            data->LoadFromPreset();
}

// --- Saving ----------------------------------------------------------------------------------------------------------

LRESULT QVxTextFormater::OnSuggestPresetName(WPARAM, LPARAM name)
{
    UpdateOutputString();
    *reinterpret_cast<std::wstring*>(name) = m_text->GetSuggestedPresetName();
    return TRUE;
}

LRESULT QVxTextFormater::OnBeginSavePreset(WPARAM, LPARAM)
{
    UpdateOutputString(); // also what was typed just now
    SaveRichTextAreaToPreset();
    SaveTextFieldPresetData(true);
    // Without force, a control that is disabled or hidden keeps its stored value. The commit of
    // all controls passes true and converts those as well.
    ConvertDefaultToEmptyPresetValues(false);
    return TRUE;
}

LRESULT QVxTextFormater::OnControlPreCommitAllToPreset(WPARAM, LPARAM)
{
    ConvertDefaultToEmptyPresetValues(true);
    return TRUE;
}

LRESULT QVxTextFormater::OnPresetSupportPostCreate(WPARAM, LPARAM)
{
    PresetsSupport()->PresetsSetupPadding(8, 5, 10, 5);
    PresetsSupport()->PresetsSetupComboBox(IDC_TEXT_ROTATION_PRESETS);
    for (QVxTextFormaterData* data : GetPresetData())
        PresetsSupport()->RegisterCustomDataObj(data);
    return TRUE;
}

// Defaults are kept as empty texts, so that a preset doesn't ask for what another dialog hasn't got.
void QVxTextFormater::ConvertDefaultToEmptyPresetValues(bool force)
{
    JEVxLegacyDialogPresetsSupport* const presets = PresetsSupport();
    if (!presets)
        return;
    constexpr double kSmallestAngle = 1e-6;
    double angle = 0;
    // An angle of 0.0000005 counts as none and is stored empty, one of 0.01 is kept. If the field
    // can't be read as a number, the stored text stays.
    if (presets->IsInPresets(IDC_TEXT_ROTATION) && (force || IsUsable(m_rotation)) &&
        m_rotation.GetValueAsReal(angle) && std::abs(angle) < kSmallestAngle)
        presets->SetValue(IDC_TEXT_ROTATION, {});
    // Without force only a fill by layer is emptied, because the control has just been found
    // usable. With force, a fill that can't be used is emptied too, whatever its color.
    if (presets->IsInPresets(IDC_TEXT_FILL) && (force || IsUsable(m_fill)) &&
        (m_fill.GetIsByLayer() || !IsUsable(m_fill)))
        presets->SetValue(IDC_TEXT_FILL, {});
}

// --- Renaming --------------------------------------------------------------------------------------------------------

LRESULT QVxTextFormater::OnBeginRenamePreset(WPARAM isRenaming, LPARAM)
{
    // While this is set, the handlers for applying a preset leave the text and its fields alone.
    m_isRenamingPreset = isRenaming != 0;
    return TRUE;
}

LRESULT QVxTextFormater::OnEndRenamePreset(WPARAM, LPARAM)
{
    m_isRenamingPreset = false;
    return TRUE;
}

// --- Applying --------------------------------------------------------------------------------------------------------

LRESULT QVxTextFormater::OnValidatePreset(WPARAM validated, LPARAM answer)
{
    const auto& preset = *reinterpret_cast<const JEVxPreset*>(validated);
    auto& validity = *reinterpret_cast<JEVxPresetValidity*>(answer);
    // A visible but disabled fill is an obstacle only for a preset that is valid so far. One
    // already marked invalid goes on to the check below and gets the message that it is
    // unreadable.
    const bool canFill = m_fill.IsWindowVisible() && (m_fill.IsWindowEnabled() || !preset.isValid);
    if (!canFill && !GetStored(preset, IDC_TEXT_FILL).empty()) {
        validity = {false, JAxUtil::LoadJAxMessage(MSG_TEXT_PRESET_HAS_FILL)};
        return TRUE;
    }
    // The text and each kind of field data have to be loadable, as applying the preset clears the
    // old contents before the new ones arrive.
    const bool isReadable = preset.isValid && m_text->CanSetText(GetStored(preset, IDC_TEXT_AREA)) &&
                            std::ranges::all_of(GetPresetData(), [&](const QVxTextFormaterData* data) {
                                return data->CanLoad(GetStored(preset, int(data->GetControlId())));
                            });
    validity = {isReadable, isReadable ? std::wstring() : JAxUtil::LoadJAxMessage(MSG_TEXT_PRESET_UNREADABLE)};
    return TRUE;
}

bool QVxTextFormater::IsBuiltInPresetChosen() const
{
    return PresetsSupport()->GetPresetId() == JEVxLegacyDialogPresetsSupport::kBuiltInPreset;
}

LRESULT QVxTextFormater::OnBeginApplyingPreset(WPARAM, LPARAM)
{
    if (m_isRenamingPreset)
        return 0;
    // The built-in one has no text: that of the user stays, and loses its formats.
    const bool keepsText = IsBuiltInPresetChosen();
    // The string has to take over what was typed before the control is cleared below.
    if (keepsText)
        UpdateOutputString();
    // Stays on, like the stopped redrawing, until OnEndApplyingPreset. Both handlers return early
    // during renaming, so neither is switched by one of them alone.
    IgnoreEditorChange(true);
    SetRedraw(FALSE);

    m_text->ClearRichText();
    m_edited.UpdateDefaultFormat(*m_string);
    m_text->SetNumberingFromRichType(0, true);
    m_text->EmptyUndoBuffer();
    PassValueToPresets(IDC_TEXT_AREA);

    // Reset before the fields are cleared, so that the state doesn't refer to a field that is
    // gone.
    m_edited.GetState().SetInternalValueField(nullptr);
    m_edited.GetEditor()->GetFieldCodesMap().clear();
    m_edited.GetEditor()->ForceNextFieldID(10);
    m_edited.GetFields().clear();
    if (keepsText)
        return 0;

    // From here on only for presets with their own text. Paragraphs, hyperlinks and field data are
    // emptied and the empty values passed on, so that nothing of the old text survives where the
    // preset has no entry.
    m_string->ClearParaList();
    m_string->ClearTextParaList();
    m_string->ClearHyperlinkParameters();
    for (QVxTextFormaterData* data : GetPresetData()) {
        data->ClearCustomData();
        PassValueToPresets(int(data->GetControlId()));
    }
    return 0;
}

LRESULT QVxTextFormater::OnControlPreLoadFromPreset(WPARAM controlId, LPARAM loaded)
{
    // The counterpart of ConvertDefaultToEmptyPresetValues: an empty angle or color becomes the
    // default text here, before the control loads it. Other controls get their empty text
    // unchanged.
    auto& text = *reinterpret_cast<CString*>(loaded);
    if (!text.IsEmpty())
        return TRUE;
    if (controlId == IDC_TEXT_ROTATION)
        text = kNoAngle;
    else if (controlId == IDC_TEXT_FILL || controlId == IDC_TEXT_COLOR)
        text = kColorOfLayer;
    return TRUE;
}

// The dialog's values follow those that the preset has given the string.
void QVxTextFormater::ShowString()
{
    InitWidthFactor();
    InitColors();
    InitLineSpaceControl();
    UpdateControl(true);
    UpdateHorizontalControls();
    UpdateVerticalControls();
    DisableControls();
}

LRESULT QVxTextFormater::OnEndApplyingPreset(WPARAM, LPARAM)
{
    // Nothing was cleared or switched off at the start, so there is nothing to restore but the
    // undo buffer.
    if (m_isRenamingPreset) {
        m_text->EmptyUndoBuffer();
        return 0;
    }
    if (m_text->ResetUpdateControlFlag())
        ShowString();
    // The start has reset the value field of the dimension. The built-in preset brings none back,
    // so it is inserted again, unless the context has no such field or one is there already.
    if (IsBuiltInPresetChosen() && !PresetsSupport()->GetContext().hasNoDimensionValueField &&
        !m_edited.GetState().GetInternalValueField())
        m_edited.GetState().SetInternalValueField(
            InsertInternalParam(KYxTextField::DimValueTokenStr, KYxTextField::DimensionValue));

    // Has to come before InvalidatePreview, which does nothing while changes are ignored.
    IgnoreEditorChange(false);
    SetRedraw(TRUE);
    Invalidate();
    UpdateWindow();
    InvalidatePreview();
    m_text->SetFocus();
    m_text->SetSel(-1, -1);
    // Once more at the very end, so that undo can't step back into the loading of the preset.
    m_text->EmptyUndoBuffer();
    return 0;
}
