// What the framework tells the commands of a document that want to hear it.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ZOX_UNDO_REDO_EVENT = 24831,    // a command message, after the step
    ZOX_SYSTEM_UNIT_CHANGE = 34752, // a relayed event: the document has other units, or writes numbers otherwise
};
