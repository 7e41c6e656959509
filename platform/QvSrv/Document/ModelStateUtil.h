// Finds model states in the model browser.
#pragma once

#include "QE/AbsPath.h"

class ZOxSceneDoc;

class QVxModelStateUtil
{
public:
    // Empty when the browser shows no such entry.
    static QExAbsPath FindModelStateFolderEntryPath(ZOxSceneDoc* document);
    static QExAbsPath FindModelStateEntryPath(ZOxSceneDoc* document, uint32_t repId);
};
