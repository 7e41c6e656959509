// What the user does with many parameters at once: groups, and the purge of those that nothing needs.
#pragma once

enum : unsigned
{
    IDD_PARAM_ADD_TO_GROUP = 2748,
    IDC_PARAM_GROUP_LIST = 34651,
    IDC_PARAM_GROUP_IS_NEW = 34653,
    IDC_PARAM_GROUP_NAME = 34657,

    IDD_PARAM_RENAME_GROUP = 2865,
    IDC_PARAM_GROUP_OLD_NAME = 34658,
    IDC_PARAM_GROUP_NEW_NAME = 34659,

    IDD_PARAM_PURGE = 2841,
    IDC_PARAM_PURGE_LIST = 4758,
    IDC_PARAM_PURGE_ALL = 39469,
    IDC_PARAM_PURGE_NONE = 39470,
};

enum EParameterGroupsMessage : unsigned
{
    MSG_PARAM_ADD_TO_GROUP = 0x604B3457,
    MSG_PARAM_PURGE = 0x604B284E,
    MSG_PARAM_NOTHING_TO_PURGE = 0x605141C1,
};
