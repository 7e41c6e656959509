// What the media runtime of the tests was given last.
#pragma once

#include "Windows/System/MediaRuntime.h"

struct MediaRecord
{
    WMProfile profile;
    BITMAPINFOHEADER frame;
    std::vector<int64_t> times;
    bool isComplete = false;
    uint32_t room = UINT32_MAX; // of a sample
};
