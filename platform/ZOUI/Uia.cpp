#include "ZOUI/Uia.h"

ZOxUia* ZOxUia::Get()
{
    static ZOxUia recorder;
    return &recorder;
}
