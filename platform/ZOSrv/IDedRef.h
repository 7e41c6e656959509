// Names the objects of open documents by texts, so that others can hold on to them without keeping them: the clipboard.
#pragma once

#include "tqu/Ref.h"

#include <string>

class ZOxSceneDoc;

class YAZxIDedRef
{
public:
    enum EResolved
    {
        NoObject = 0,
        Found = 3,
    };

    // Never given to another document while the process runs. 0: the document holds nothing.
    static uint32_t GetDocID(const ZOxSceneDoc& document);
    static ZOxSceneDoc* SearchDocument(uint32_t docId); // null when it was closed

    static std::wstring StaticPassiveKey(const TQuRefBase& object);
    static EResolved StaticResolveTarget(const ZOxSceneDoc& document, const std::wstring& key, TQuRefBase& object);
};
