// The base of the commands that draw in the sketch that is edited.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxPreciseInputBase;

class WUxSketchCmd : public ZOxDocStateCmd
{
public:
    using ZOxDocStateCmd::ZOxDocStateCmd;

    // With which the user types the command's points; null when it takes none.
    virtual QVxPreciseInputBase* GetPreciseInput() { return nullptr; }
};
