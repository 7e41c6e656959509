// How the view is recorded to a video file, as the user chose it in the dialog.
#pragma once

#include <string>

// The key below the user's hive that remembers the choices.
std::wstring GetVideoSettingsKey();

struct VIDPROPS
{
    char codec[4] = {'W', 'M', 'V', '1'};
    int bitrate = 0; // bits per second
    int width = 0, height = 0;
    int frameRate = 15;
    int quality = 50;
    int keyFrameSpacing = 8; // seconds
    int profile = -1;        // of the system; −1: the values above
    bool marker = false;
};
