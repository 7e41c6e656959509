// Presets of a dialog: the user saves what its controls hold under a name, and applies it later, also in another
// session. A row on top of the dialog lists them. The first one is built in and holds the defaults.
//
// The dialog takes part with messages. What one of them points to stays the row's.
#pragma once

#include "MFC/Dialog.h"
#include "Pravik/PresetStore.h"
#include "Pravik/PresetUnits.h"

#include <functional>
#include <memory>

enum JEVxPresetMessage : UINT
{
    PRESET_BEGIN_APPLYING = 0x69A,
    PRESET_END_APPLYING = 0x69B,
    PRESET_VALIDATE = 0x69C,       // wParam: const JEVxPreset*, lParam: JEVxPresetValidity*. Comes before all others
    PRESET_BEGIN_RENAMING = 0x69D, // wParam: TRUE
    PRESET_BEGIN_SAVING = 0x69E,   // the controls have been read: the dialog may change values
    PRESET_END_RENAMING = 0x69F,   // whether it has another name now or not
    PRESET_SUGGEST_NAME = 0x6A0,   // lParam: std::wstring*
    PRESET_BEFORE_LOADING = 0x6A1, // wParam: the control, lParam: CString*, what it is going to get
    PRESET_BEFORE_STORING = 0x6A2, // the last chance to change values
    PRESET_ROW_CREATED = 0x6A4,
};

using JEVxPresetValidity = std::pair<bool, std::wstring>; // whether it can be applied; what the user is told otherwise

// What an opener says about presets.
struct PresetsSupportContext
{
    std::wstring presetsId{};                    // under which they are kept
    std::vector<int> controls{};                 // that take part, in the order in which they are set
    std::map<int, std::wstring> builtInValues{}; // of the built-in preset; other controls get an empty text
    std::wstring currentId{}, currentName{};     // the preset that is shown as chosen; empty: the built-in one
    bool apply = false;                          // the dialog starts with what the built-in preset holds
    bool hasNoDimensionValueField = false;       // the built-in preset adds none

    // --- For other modules
    bool isEditing = false; // something that was there before
    JEVxBuiltInPresetUnits builtInUnits = JEVx_NO_PRESET_UNITS;
};

// What a dialog has beside its controls, and keeps in presets under the id of a control that needn't exist.
class JEVxCustomDataInterface
{
public:
    virtual ~JEVxCustomDataInterface() = default;

    virtual void ClearCustomData() = 0;
    virtual bool SaveToPreset() = 0;   // puts it into the value
    virtual bool LoadFromPreset() = 0; // takes it from there
};

// When a preset is applied, the dialog gets a command with the control's id once the value is there.
class JEVxLegacyDialogCustomData : public JEVxCustomDataInterface
{
public:
    JEVxLegacyDialogCustomData(UINT controlId, CDialog* dialog) : m_controlId(controlId), m_dialog(dialog) {}

    UINT GetControlId() const { return m_controlId; }
    const CString& GetValue() const { return m_value; }
    void SetValue(const CString& value) { m_value = value; }

    void ClearCustomData() override { m_value = {}; }
    bool SaveToPreset() override { return true; }
    bool LoadFromPreset() override { return true; }

    // --- For other modules
    CDialog* GetDialog() const { return m_dialog; }

private:
    UINT m_controlId;
    CDialog* m_dialog;
    CString m_value;
};

class JEVxPresetsRow;

class JEVxLegacyDialogPresetsSupport
{
public:
    static constexpr wchar_t kBuiltInPreset[] = L"750F72AD-C960-4A64-B60F-623F6301144E"; // its id

    // Puts the row into the dialog, whose controls make place for it.
    JEVxLegacyDialogPresetsSupport(CDialog& dialog, PresetsSupportContext context);
    JEVxLegacyDialogPresetsSupport(const JEVxLegacyDialogPresetsSupport&) = delete;
    ~JEVxLegacyDialogPresetsSupport();

    void PresetsSetupPadding(int left, int top, int right, int bottom);
    void PresetsSetupControlWidth(int width);
    // A button that opens a list and takes part like a combo box, though the context doesn't name it.
    void PresetsSetupComboBox(int controlId);
    void RegisterCustomDataObj(JEVxLegacyDialogCustomData* data); // not owned; has to live as long as the dialog does

    const PresetsSupportContext& GetContext() const { return m_context; }
    const std::wstring& GetPresetId() const { return m_context.currentId; }
    const std::wstring& GetPresetName() const { return m_context.currentName; }
    void SetPreset(const std::wstring& id, const std::wstring& name); // shows it as chosen, and changes no control

    bool IsInPresets(int controlId) const;
    bool IsApplyingPreset() const { return m_isApplying; }
    // Takes over what the control holds. False when it doesn't take part.
    bool PassValueToPresets(int controlId);
    void SetValue(int controlId, const CString& value) { m_values[controlId] = value; } // instead of what it holds
    CString GetValue(int controlId) const;

    // --- What the row's list and buttons do
    const std::vector<JEVxPreset>& GetPresets() const { return m_presets; } // the built-in one first
    bool ApplyPreset(const std::wstring& id);                               // false: it can't be, and the user was told
    std::wstring SuggestName() const;
    bool SavePreset(const std::wstring& name);   // asks before it replaces the one that has the name
    bool RenamePreset(const std::wstring& name); // the chosen one; false when the name is taken, or is none
    void DeletePreset();                         // the chosen one

private:
    friend class JEVxPresetsRow;

    JEVxPreset* Find(const std::wstring& id);
    JEVxPreset* FindByName(const std::wstring& name);
    void LoadPresets();
    CString ReadControl(int controlId) const;
    void WriteControl(int controlId, const CString& value);
    LRESULT Tell(JEVxPresetMessage message, WPARAM wParam = 0, LPARAM lParam = 0) const;

    CDialog& m_dialog;
    PresetsSupportContext m_context;
    JEVxPresetStore m_store;
    std::vector<JEVxPreset> m_presets;
    std::map<int, CString> m_values; // as they would be saved
    std::map<int, JEVxLegacyDialogCustomData*> m_customData;
    bool m_isApplying = false;
    std::unique_ptr<JEVxPresetsRow> m_row;
};
