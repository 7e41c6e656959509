// The library as the application loads it: its entry point has run, and its dialogs, texts and pictures are found.
#pragma once

#include "Windows/System/Library.h"

class LoadedLibrary
{
public:
    LoadedLibrary() : m_module(LoadLibrary(GetModuleFileName(nullptr).parent_path() / "libqv.so"))
    {
        EXPECT_NE(m_module, nullptr) << GetLoadError();
    }
    LoadedLibrary(const LoadedLibrary&) = delete;
    LoadedLibrary& operator=(const LoadedLibrary&) = delete;
    ~LoadedLibrary() { FreeLibrary(m_module); }

private:
    HMODULE m_module;
};
