#include "WJ/PresetsSupport.h"

#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "MFC/Button.h"
#include "MFC/ComboBox.h"
#include "Pravik/CheckableInterface.h"
#include "Pravik/PresetEdit.h"
#include "Pravik/Resources.h"
#include "Pravik/SelectableInterface.h"
#include "WJ/BitmapPopup.h"
#include "WJ/PresetsRow.h"

namespace {

constexpr wchar_t kOn[] = L"True", kOff[] = L"False"; // of buttons that stay pressed

bool IsToggle(HWND control)
{
    const auto type = GetWindowLongPtr(control, GWL_STYLE) & BS_TYPEMASK;
    return GetClassName(control) == L"Button" && type >= BS_CHECKBOX && type != BS_GROUPBOX && type != BS_OWNERDRAW;
}

} // namespace

JEVxLegacyDialogPresetsSupport::JEVxLegacyDialogPresetsSupport(CDialog& dialog, PresetsSupportContext context)
    : m_dialog(dialog), m_context(std::move(context)), m_store(m_context.presetsId)
{
    if (m_context.currentId.empty())
        m_context.currentId = kBuiltInPreset;
    LoadPresets();
    for (const int id : m_context.controls)
        m_values[id] = ReadControl(id);
    m_row = std::make_unique<JEVxPresetsRow>(*this, dialog);
    m_row->ShowPresets();
}

JEVxLegacyDialogPresetsSupport::~JEVxLegacyDialogPresetsSupport() = default;

LRESULT JEVxLegacyDialogPresetsSupport::Tell(JEVxPresetMessage message, WPARAM wParam, LPARAM lParam) const
{
    return m_dialog.SendMessage(message, wParam, lParam);
}

void JEVxLegacyDialogPresetsSupport::PresetsSetupPadding(int left, int top, int right, int bottom)
{
    m_row->SetPadding(CRect(left, top, right, bottom));
}

void JEVxLegacyDialogPresetsSupport::PresetsSetupControlWidth(int width)
{
    m_row->SetWidth(width);
}

void JEVxLegacyDialogPresetsSupport::PresetsSetupComboBox(int controlId)
{
    if (IsInPresets(controlId))
        return;
    m_context.controls.push_back(controlId);
    m_values[controlId] = ReadControl(controlId);
}

void JEVxLegacyDialogPresetsSupport::RegisterCustomDataObj(JEVxLegacyDialogCustomData* data)
{
    const auto id = static_cast<int>(data->GetControlId());
    m_customData[id] = data;
    if (!IsInPresets(id))
        m_context.controls.push_back(id);
}

// --- What controls hold ----------------------------------------------------------------------------------------------

bool JEVxLegacyDialogPresetsSupport::IsInPresets(int controlId) const
{
    return std::ranges::count(m_context.controls, controlId) > 0;
}

bool JEVxLegacyDialogPresetsSupport::PassValueToPresets(int controlId)
{
    if (!IsInPresets(controlId))
        return false;
    m_values[controlId] = ReadControl(controlId);
    return true;
}

CString JEVxLegacyDialogPresetsSupport::GetValue(int controlId) const
{
    const auto found = m_values.find(controlId);
    return found == m_values.end() ? CString() : found->second;
}

CString JEVxLegacyDialogPresetsSupport::ReadControl(int controlId) const
{
    if (const auto data = m_customData.find(controlId); data != m_customData.end())
        return data->second->GetValue();
    const CWnd* const control = m_dialog.GetDlgItem(controlId);
    if (!control)
        return {};
    CString text;
    if (const auto* editable = dynamic_cast<const JEVxEditableInterface*>(control)) {
        editable->GetText(text);
        return text;
    }
    if (const auto* selectable = dynamic_cast<const JEVxSelectableInterface*>(control))
        return selectable->GetUniqueIdOfSelected(selectable->GetSelected());
    if (const auto* checkable = dynamic_cast<const JEVxCheckableInterface*>(control))
        return checkable->IsChecked() ? kOn : kOff;
    if (IsToggle(control->m_hWnd))
        return control->SendMessage(BM_GETCHECK) == BST_CHECKED ? kOn : kOff;
    control->GetWindowText(text);
    return text;
}

// The dialog hears of the value as if the user had entered it.
void JEVxLegacyDialogPresetsSupport::WriteControl(int controlId, const CString& value)
{
    const auto notify = [&](int code, HWND control) {
        m_dialog.SendMessage(WM_COMMAND, MAKEWPARAM(controlId, code), reinterpret_cast<LPARAM>(control));
    };
    if (const auto data = m_customData.find(controlId); data != m_customData.end()) {
        data->second->SetValue(value);
        notify(0, nullptr);
        return;
    }
    CWnd* const control = m_dialog.GetDlgItem(controlId);
    if (!control)
        return;
    const HWND window = control->m_hWnd;
    if (auto* editable = dynamic_cast<JEVxEditableInterface*>(control)) {
        editable->SetText(value);
        if (dynamic_cast<JEVxPresetEdit*>(control))
            notify(EN_KILLFOCUS, window); // many dialogs take a value over when the user leaves it
    } else if (auto* selectable = dynamic_cast<JEVxSelectableInterface*>(control)) {
        int index = 0; // the default is the first entry
        while (!value.IsEmpty() && index < selectable->NumberOfSelections() &&
               selectable->GetUniqueIdOfSelected(index) != value)
            ++index;
        if (!selectable->SetSelected(index))
            return;
        if (auto* popup = dynamic_cast<QVxBitmapPopup*>(control))
            popup->ExecuteCurrentCommand();
        else
            notify(CBN_SELCHANGE, window);
    } else if (auto* checkable = dynamic_cast<JEVxCheckableInterface*>(control)) {
        const bool isOn = value == kOn;
        if (isOn != checkable->IsChecked() && checkable->SetChecked(isOn))
            notify(BN_CLICKED, window);
    } else if (GetClassName(window) == L"ComboBox") {
        const auto index =
            static_cast<int>(control->SendMessage(CB_FINDSTRINGEXACT, -1, reinterpret_cast<LPARAM>(value.c_str())));
        if (index >= 0) {
            control->SendMessage(CB_SETCURSEL, index);
            notify(CBN_SELCHANGE, window);
        } else if (!value.IsEmpty() && (control->GetStyle() & 3) != CBS_DROPDOWNLIST) {
            control->SetWindowText(value);
            notify(CBN_EDITCHANGE, window);
        }
    } else if (IsToggle(window)) {
        const bool isOn = value == kOn;
        if (isOn != (control->SendMessage(BM_GETCHECK) == BST_CHECKED)) {
            control->SendMessage(BM_SETCHECK, isOn ? BST_CHECKED : BST_UNCHECKED);
            notify(BN_CLICKED, window);
        }
    } else {
        control->SetWindowText(value); // edits tell it themselves
    }
}

// --- The presets -----------------------------------------------------------------------------------------------------

void JEVxLegacyDialogPresetsSupport::LoadPresets()
{
    m_presets = m_store.Load();
    m_presets.insert(m_presets.begin(),
                     {kBuiltInPreset, JAxUtil::LoadJAxMessage(MSG_PANEL_DEFAULTS), m_context.builtInValues});
}

JEVxPreset* JEVxLegacyDialogPresetsSupport::Find(const std::wstring& id)
{
    const auto found = std::ranges::find(m_presets, id, &JEVxPreset::id);
    return found == m_presets.end() ? nullptr : &*found;
}

JEVxPreset* JEVxLegacyDialogPresetsSupport::FindByName(const std::wstring& name)
{
    const auto found = std::ranges::find_if(
        m_presets, [&](const JEVxPreset& preset) { return CString(preset.name).CompareNoCase(name) == 0; });
    return found == m_presets.end() ? nullptr : &*found;
}

void JEVxLegacyDialogPresetsSupport::SetPreset(const std::wstring& id, const std::wstring& name)
{
    m_context.currentId = id;
    m_context.currentName = name;
    m_row->ShowPresets();
}

bool JEVxLegacyDialogPresetsSupport::ApplyPreset(const std::wstring& id)
{
    const JEVxPreset* const found = Find(id);
    if (!found || m_isApplying)
        return false;
    const JEVxPreset preset = *found; // a handler may change the list
    JEVxPresetValidity validity(preset.isValid, {});
    Tell(PRESET_VALIDATE, reinterpret_cast<WPARAM>(&preset), reinterpret_cast<LPARAM>(&validity));
    if (!validity.first) {
        if (validity.second.empty())
            validity.second = JAxResult::GetStringFromId(MSG_PANEL_PRESET_DAMAGED, {preset.name});
        JAx::SafeMessageBox(validity.second, {}, MB_OK | MB_ICONEXCLAMATION, m_dialog.m_hWnd);
        return false;
    }

    m_context.currentId = preset.id; // the dialog asks for it at the end
    m_context.currentName = preset.name;
    {
        const JAxScopedFlag applying(m_isApplying);
        Tell(PRESET_BEGIN_APPLYING);
        for (const int control : std::vector(m_context.controls)) {
            const auto stored = preset.values.find(control);
            CString value = stored == preset.values.end() ? std::wstring() : stored->second;
            Tell(PRESET_BEFORE_LOADING, static_cast<WPARAM>(control), reinterpret_cast<LPARAM>(&value));
            WriteControl(control, value);
            m_values[control] = value;
        }
        Tell(PRESET_END_APPLYING);
    }
    m_row->ShowPresets();
    return true;
}

std::wstring JEVxLegacyDialogPresetsSupport::SuggestName() const
{
    std::wstring name;
    Tell(PRESET_SUGGEST_NAME, 0, reinterpret_cast<LPARAM>(&name));
    return name;
}

bool JEVxLegacyDialogPresetsSupport::SavePreset(const std::wstring& name)
{
    const std::wstring trimmed = CString(name).Trim();
    JEVxPreset* const same = FindByName(trimmed);
    if (trimmed.empty())
        return false;
    if (same && same->id == kBuiltInPreset) {
        JAx::SafeMessageBox(JAxResult::GetStringFromId(MSG_PANEL_PRESET_NAME_TAKEN, {trimmed}), {},
                            MB_OK | MB_ICONEXCLAMATION, m_dialog.m_hWnd);
        return false;
    }
    if (same && JAx::SafeMessageBox(JAxResult::GetStringFromId(MSG_PANEL_REPLACE_PRESET, {same->name}), {},
                                    MB_YESNO | MB_ICONQUESTION, m_dialog.m_hWnd) != IDYES)
        return false;
    JEVxPreset preset{.id = same ? same->id : std::wstring(), .name = trimmed};
    for (const int control : m_context.controls)
        m_values[control] = ReadControl(control);
    Tell(PRESET_BEGIN_SAVING);
    Tell(PRESET_BEFORE_STORING);
    for (const int control : m_context.controls)
        preset.values[control] = GetValue(control);
    if (const JAxResult result = m_store.Save(preset); result.IsError()) {
        result.PostResult();
        return false;
    }
    LoadPresets();
    SetPreset(preset.id, preset.name);
    return true;
}

bool JEVxLegacyDialogPresetsSupport::RenamePreset(const std::wstring& name)
{
    JEVxPreset* const preset = Find(GetPresetId());
    const std::wstring trimmed = CString(name).Trim();
    const JEVxPreset* const same = FindByName(trimmed);
    if (!preset || preset->id == kBuiltInPreset || trimmed.empty())
        return false;
    if (same && same != preset) {
        JAx::SafeMessageBox(JAxResult::GetStringFromId(MSG_PANEL_PRESET_NAME_TAKEN, {trimmed}), {},
                            MB_OK | MB_ICONEXCLAMATION, m_dialog.m_hWnd);
        return false;
    }
    JEVxPreset renamed = *preset;
    renamed.name = trimmed;
    if (const JAxResult result = m_store.Save(renamed); result.IsError()) {
        result.PostResult();
        return false;
    }
    LoadPresets();
    SetPreset(renamed.id, renamed.name);
    return true;
}

void JEVxLegacyDialogPresetsSupport::DeletePreset()
{
    if (GetPresetId() == kBuiltInPreset)
        return;
    m_store.Delete(GetPresetId());
    LoadPresets();
    SetPreset({}, {}); // what the controls hold belongs to none now
}
