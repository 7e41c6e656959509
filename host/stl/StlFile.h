// Binary STL files: a header of 80 bytes, the number of facets, and 50 bytes for each. Their lengths are millimetres.
#pragma once

#include "QvSrv/Print/DataManager.h"

class StlFile
{
public:
    using Facets = QVxDataManager::Facets; // in centimetres

    static uint64_t GetSize(uint64_t facets) { return 84 + 50 * facets; }

    static std::optional<Facets> Read(const std::wstring& path); // nothing when it isn't such a file
    // The file that was there is replaced once the new one is whole. False: it is as it was.
    static bool Write(const std::wstring& path, const Facets& facets);
};
