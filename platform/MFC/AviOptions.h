// How a video is to be compressed, and the dialog that asks for it.
#pragma once

#include "Windows/Types.h"

constexpr uint32_t AVICOMPRESSF_VALID = 8;

struct AVICOMPRESSOPTIONS
{
    uint32_t fccType = 0;
    uint32_t fccHandler = 0; // the compressor, by four characters
    uint32_t dwKeyFrameEvery = 0;
    uint32_t dwQuality = 0; // up to 10000
    uint32_t dwBytesPerSecond = 0;
    uint32_t dwFlags = 0;
    void* lpFormat = nullptr;
    uint32_t cbFormat = 0;
    void* lpParms = nullptr;
    uint32_t cbParms = 0;
    uint32_t dwInterleaveEvery = 0;
};

// Offers the compressors of the machine, which has one: none. Starts with the options, and changes them when the user
// agrees. False: the user cancelled.
BOOL AVISaveOptions(HWND owner, AVICOMPRESSOPTIONS& options);
