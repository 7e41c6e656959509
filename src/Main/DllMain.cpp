// The library's entry point.
#include "Windows/Types.h"

extern "C" BOOL DllMain(HINSTANCE instance, DWORD reason, void* reserved) { return TRUE; }
