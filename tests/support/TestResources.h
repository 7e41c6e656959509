// The dialogs that tests bring along.
#pragma once

#include "MFC/ExtensionModule.h"

#include <filesystem>

// Found as long as the object lives.
class TestResources
{
public:
    TestResources()
        : m_module(AfxLoadLibrary(
              (std::filesystem::read_symlink("/proc/self/exe").parent_path() / "TestRes.dll").wstring())),
          m_before(AfxGetResourceHandle())
    {
        AfxSetResourceHandle(m_module);
    }
    ~TestResources()
    {
        AfxSetResourceHandle(m_before);
        AfxFreeLibrary(m_module);
    }

private:
    HINSTANCE m_module;
    HINSTANCE m_before;
};
