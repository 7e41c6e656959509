// The texts of panels, and the row of presets on top of dialogs.
#pragma once

#include <cstdint>

enum JEVxMessage : uint32_t
{
    MSG_PANEL_CLEAR_SELECTION = 0xE0260F01,
    MSG_PANEL_ALL_KINDS,
    MSG_PANEL_SELECT_ONE,
    MSG_PANEL_SELECT_SEVERAL,
    MSG_PANEL_PRESET_NOT_SAVED,
    MSG_PANEL_DEFAULTS,
    MSG_PANEL_PRESET_NAME_TAKEN,
    MSG_PANEL_DELETE_PRESET,
    MSG_PANEL_PRESET_DAMAGED,
    MSG_PANEL_REPLACE_PRESET,
};

enum JEVxPresetsRowResource : uint32_t
{
    IDD_PRESETS = 334,
    IDC_PRESET_LIST = 1101,
    IDC_PRESET_NAME,
    IDC_PRESET_SAVE,
    IDC_PRESET_RENAME,
    IDC_PRESET_DELETE,
};
