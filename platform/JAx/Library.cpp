#include "JAx/Library.h"

#include "Windows/System/Path.h"

HMODULE JAxUtil::LoadLibraryW(std::wstring_view fileName)
{
    return LoadLibrary(GetModuleFileName(nullptr).parent_path() / ToPath(fileName));
}
