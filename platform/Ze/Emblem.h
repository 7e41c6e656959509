// A symbol of drafting, such as the emblem of a company, that drawings and models show.
#pragma once

#include "tqu/IDed.h"

class ZExEmblem : public TQuIDed
{
    TQU_META(ZExEmblem)
};
