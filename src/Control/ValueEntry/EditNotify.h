// What a value edit in a dialog tells and asks the dialog, as WM_NOTIFY.
#pragma once

#include "Windows/Notify.h"

#include <string>
#include <vector>

enum EValueEditNotify : int
{
    RVECN_KEYDOWN = -15,             // NM_QVKEYDOWN; the dialog answers whether it has used the key up
    RVECN_VALUE_CHANGED = 1025,      // NM_QVVALUECHANGE
    RVECN_APPLICATION_VALUES = 1026, // NM_QVMRUVALUEINFO: those that the user wants offered everywhere
    RVECN_RECENT_VALUES = 1027,      // NM_QVMRUVALUEINFO: those of the dialog
};

// The dialog answers whether it has any. Only the first ones are shown.
struct NM_QVMRUVALUEINFO
{
    static constexpr size_t kMaxValues = 10;

    NMHDR hdr{};
    std::vector<std::wstring> values;
};

struct NM_QVKEYDOWN
{
    NMHDR hdr{};
    UINT key = 0;
    UINT flags = 0; // as in the key's message
};

struct NM_QVVALUECHANGE
{
    NMHDR hdr{};
    double value = 0;
};
