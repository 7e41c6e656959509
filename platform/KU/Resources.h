// The names of the standard hatch patterns, in the order of their ids, and behind each its description; then what can
// go wrong with files of styles, and the names of collections.
#pragma once

#include <cstdint>

enum KUxMessage : uint32_t
{
    MSG_KU_SOLID = 0xE0150F01,
    MSG_KU_SOLID_TEXT,
    MSG_KU_DIAGONAL,
    MSG_KU_DIAGONAL_TEXT,
    MSG_KU_CROSSED,
    MSG_KU_CROSSED_TEXT,
    MSG_KU_DASHED,
    MSG_KU_DASHED_TEXT,
    MSG_KU_BRICKS,
    MSG_KU_BRICKS_TEXT,
    MSG_KU_MATERIALS,
    MSG_KU_APPEARANCES,
    MSG_KU_BROKEN_STYLES,
    MSG_KU_CANNOT_WRITE_STYLES,
    MSG_KU_NO_STYLE_LIBRARY,
    MSG_KU_LAYERS,
    MSG_KU_OBJECT_DEFAULTS,
    MSG_KU_LIGHTING,
    MSG_KU_CATEGORY_NAME,
    MSG_KU_NO_CATEGORY,
    MSG_KU_TEMPORARY_LIBRARY,
    MSG_KU_NEWER_STYLES,
};
