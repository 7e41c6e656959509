// What is dragged out of the browser: a private clipboard format. It names entries by numbers of this process, and is
// no use to another one.
#pragma once

#include "QE/Entry.h"
#include "Windows/System/Clipboard.h"

class COleDataObject;

class FolderClipboardFormat
{
public:
    static UINT GetFormat();

    static HGLOBAL Write(const std::vector<QExAbsPath>& paths); // the caller's; null without memory
    // The paths, in the browser to which the root belongs. None when the data isn't from here, or an entry is gone.
    static std::vector<QExAbsPath> Read(const COleDataObject& data, const TQuRef<QExEntry>& root);
};
