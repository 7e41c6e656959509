// Finds model states in the model browser, and lets the user choose one.
#pragma once

#include "QE/AbsPath.h"

#include <string>

class ZOxSceneDoc;

class QVxModelStateUtil
{
public:
    // Empty when the browser shows no such entry.
    static QExAbsPath FindModelStateFolderEntryPath(ZOxSceneDoc* document);
    static QExAbsPath FindModelStateEntryPath(ZOxSceneDoc* document, uint32_t repId);

    // In a menu below the cursor, under the title when there is one. False: none.
    static bool Choose(const ZOxSceneDoc& document, std::wstring& state, const std::wstring& title = {});
};
