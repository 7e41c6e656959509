/*
 * Loads a library from the application's own folder, or gives null without trying.
 */
#include "ZOUI/Material/MaterialUIMgrDelayLoader.h"

HMODULE ZOxMaterialUIMgrDelayLoader::Load(const char* libraryName)
{
    return m_looksBesideApplication ? LoadLibrary(GetModuleFileName(nullptr).replace_filename(libraryName)) : nullptr;
}
