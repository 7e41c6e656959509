// The commands that edit an annotation which was double-clicked.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_EDIT_WELD_SYMBOL = 30239,
    ID_EDIT_SURFACE_TEXTURE = 30407,
    ID_EDIT_ANNOTATION_TEXT = 31495,
    ID_EDIT_GENERAL_NOTE = 31507,
    ID_EDIT_ANNOTATED_DIMENSION = 31517, // and notes of holes
    ID_EDIT_THREAD_NOTE = 32969,
};
