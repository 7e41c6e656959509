// What a modeling dialog with presets has beside its dialog class.
#pragma once

#include "WJ/PresetsSupport.h"

class QVxDialogPresets
{
public:
    bool IsPresetsSupported() const { return m_presets != nullptr; }
    JEVxLegacyDialogPresetsSupport* PresetsSupport() const { return m_presets.get(); } // null without presets
    // Tells that the user has changed the control's value. False when it doesn't take part.
    bool PassValueToPresets(int controlId) { return m_presets && m_presets->PassValueToPresets(controlId); }

protected:
    explicit QVxDialogPresets(CDialog& dialog) : m_dialog(dialog) {}

    // Puts the row on top, once the dialog has its controls.
    void CreatePresetSupport(const PresetsSupportContext& context)
    {
        m_presets = std::make_unique<JEVxLegacyDialogPresetsSupport>(m_dialog, context);
        m_dialog.SendMessage(PRESET_ROW_CREATED);
    }

private:
    CDialog& m_dialog;
    std::unique_ptr<JEVxLegacyDialogPresetsSupport> m_presets;
};
