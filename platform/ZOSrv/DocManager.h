// Opens documents, and finds open ones by their files.
#pragma once

#include <string>

class ZOxSceneDoc;

class ZOxDocManager
{
public:
    ZOxSceneDoc* FindDocument(const std::wstring& path) const; // null when it isn't open
    ZOxSceneDoc* OpenDocument(const std::wstring& path) const; // in front; null when it can't be opened
};
