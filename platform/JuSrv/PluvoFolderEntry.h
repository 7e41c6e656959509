// The browser entry above what was imported from the building-design program.
#pragma once

#include "QE/Entry.h"

class ZOxSceneDoc;

class JUxPluvoFolderEntry : public QExEntry
{
    TQU_META(JUxPluvoFolderEntry)

public:
    using QExEntry::QExEntry;

    static QExAbsPath GetPluvoFolderPath(ZOxSceneDoc* document); // empty when nothing was imported
};
