// Static helpers around windows and input.
#pragma once

struct YUxEvent;

class QVxUIUtil
{
public:
    // Whether the left button is up although the event's view was never told. The release is posted to the view then.
    static bool DetectMissedLMButtonUp(YUxEvent* event);
};
