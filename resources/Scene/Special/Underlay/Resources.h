// Messages of what is picked in underlaid drawings.
#pragma once

enum
{
    MSG_UNDERLAY_ENTITIES = 0x605141F0,
};
