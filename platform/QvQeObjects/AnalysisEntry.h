// The entries of the analyses of surfaces, and of their folder.
#pragma once

#include "QE/Entry.h"

class QVxATFolderEntry : public QExEntry
{
    TQU_META(QVxATFolderEntry)

public:
    using QExEntry::QExEntry;
};

class QVxATEntry : public QExEntry
{
    TQU_META(QVxATEntry)

public:
    using QExEntry::QExEntry;
};
