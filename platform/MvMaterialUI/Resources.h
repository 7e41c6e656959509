// The texts of the browser of materials and appearances.
#pragma once

#include <cstdint>

// Gives the ids by which LoadJAxMessage finds these texts; they count up from the first, so an
// insertion shifts those after it.
enum MvMaterialUIMessage : uint32_t
{
    MSG_ASSETS_ALL = 0xE0261101,
    MSG_ASSETS_USED,
    MSG_ASSETS_UNUSED,
    MSG_ASSETS_SELECTED,
    MSG_ASSET_ASSIGN,
    MSG_ASSET_ADD,
    MSG_ASSET_EDIT,
    MSG_ASSET_DUPLICATE,
    MSG_ASSET_RENAME,
    MSG_ASSET_DELETE,
    MSG_ASSET_CREATE,
    MSG_LIBRARY_OPEN,
    MSG_NEW_APPEARANCE,
    MSG_NEW_MATERIAL,
    MSG_LIBRARY_NEW,
    MSG_LIBRARY_REMOVE,
    MSG_ASPECT_TAKE,
};
