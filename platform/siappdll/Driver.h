// The driver of 3D mice, a library that comes with the device: its entry points, and the records that it fills.
#pragma once

#include "Windows/Types.h"

struct SiOpenData
{
    HWND window = nullptr;
};

struct SiGetEventData
{
    UINT message = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
};

struct SiEvent
{
    enum EType : int32_t
    {
        Motion = 2,
        Zero = 4, // the cap was released
    };

    int32_t type = 0;
    int32_t buttons[4] = {};
    int32_t translation[3] = {}, rotation[3] = {};
};

struct SiDriver
{
    using Handle = void*; // of a device that is open for a window

    static constexpr int kNoError = 0, kIsEvent = 5;
    static constexpr int kAnyDevice = -1, kEventMode = 1;

    int (*SiInitialize)();
    void (*SiOpenWinInit)(SiOpenData* data, HWND window);
    Handle (*SiOpen)(const char* application, int device, const void* typeMask, int mode, const SiOpenData* data);
    int (*SiClose)(Handle handle);
    void (*SiGetEventWinInit)(SiGetEventData* data, UINT message, WPARAM wParam, LPARAM lParam);
    int (*SiGetEvent)(Handle handle, int flags, const SiGetEventData* data, SiEvent* event);
    int (*SiSetUiMode)(Handle handle, int mode);

    static const SiDriver* Get();            // null: no such device was installed
    static void Set(const SiDriver* driver); // not owned
};
