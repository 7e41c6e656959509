#include "JAx/Library.h"

HMODULE JAxUtil::LoadLibraryW(std::wstring_view fileName)
{
    return LoadLibrary(GetModuleFileName(nullptr).parent_path() / fileName);
}
