// The recording and replaying of what assistive programs do with the user interface. It is off here.
#pragma once

class ZOxUia
{
public:
    static ZOxUia* Get();

    bool IsRecording() const { return false; }
    bool IsReplaying() const { return false; }
};
