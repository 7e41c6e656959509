// Loads and frees libraries of code and of resources.
#pragma once

#include "Windows/Types.h"

#include <filesystem>
#include <string>

enum : DWORD // why a library's entry point is called: BOOL DllMain(HINSTANCE, DWORD reason, void*)
{
    DLL_PROCESS_DETACH = 0,
    DLL_PROCESS_ATTACH = 1,
};

// Runs the entry point of a library that wasn't loaded yet; when that answers FALSE, the library is closed again and
// the answer is null. A library that is loaded several times wants freeing as often.
HMODULE LoadLibrary(const std::filesystem::path& path);
BOOL FreeLibrary(HMODULE module);
std::string GetLoadError(); // why the last load failed

HMODULE GetModuleHandle(const std::filesystem::path& path); // null: not loaded
std::filesystem::path GetModuleFileName(HMODULE module);    // null: the program
void* GetProcAddress(HMODULE module, const char* name);

// Entry points hear of no threads here anyway.
inline BOOL DisableThreadLibraryCalls(HMODULE module)
{
    return module != nullptr;
}
