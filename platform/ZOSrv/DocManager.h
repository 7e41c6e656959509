// Finds open documents by their files.
#pragma once

#include <string>

class ZOxSceneDoc;

class ZOxDocManager
{
public:
    ZOxSceneDoc* FindDocument(const std::wstring& path) const; // null when it isn't open
};
