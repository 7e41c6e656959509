// The texts of tree lists, and the dialogs in which their columns are chosen and a list of values is edited.
#pragma once

#include <cstdint>

enum VEQxMessage : uint32_t
{
    MSG_VEQ_FIND = 0xE0270001,
    MSG_VEQ_VALUE_REFUSED,
    MSG_VEQ_VALUE_TWICE,
    MSG_VEQ_CHOOSE_COLUMNS,
};

enum VEQxColumnsResource : uint32_t
{
    IDD_COLUMNS = 337,
    IDC_COLUMNS_LIST = 1145,
    IDC_COLUMNS_UP,
    IDC_COLUMNS_DOWN,
};

enum VEQxValueListResource : uint32_t
{
    IDD_VALUE_LIST = 336,
    IDC_VALUE_LIST_NEW = 1131,
    IDC_VALUE_LIST_ADD,
    IDC_VALUE_LIST_VALUES,
    IDC_VALUE_LIST_DELETE,
    IDC_VALUE_LIST_UP,
    IDC_VALUE_LIST_DOWN,
    IDC_VALUE_LIST_CUSTOM_VALUE,
    IDC_VALUE_LIST_CUSTOM_ORDER,
    IDC_VALUE_LIST_PROBLEM,
};
