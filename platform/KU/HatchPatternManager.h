// The hatch patterns of a document: the standard ones and those that were loaded from files. Some of them are offered
// where the user picks a pattern.
#pragma once

#include "KU/HatchPattern.h"

#include <string_view>

class TQuDatabase;

class KUxHatchPatternManager
{
public:
    explicit KUxHatchPatternManager(TQuDatabase& database) : m_database(database) {}

    std::vector<KUxHatchPattern> GetPatterns() const; // by id
    // False, and the pattern stays as it is, when the document has none of that id or name. Case doesn't matter.
    bool GetUnmodifiedPattern(uint32_t id, KUxHatchPattern& pattern) const;
    bool GetUnmodifiedPattern(std::wstring_view name, KUxHatchPattern& pattern) const;
    bool IsSolidPattern(uint32_t id) const { return id == kSolidHatchPattern; }

    void GetOfferedPatterns(std::vector<KUxHatchPattern>& patterns) const;
    std::vector<uint32_t> GetOfferedHatches() const;
    bool GetHatchIsOffered(uint32_t id) const;

    // --- For change requests
    void SetOfferedHatches(const std::vector<uint32_t>& ids); // those that the document doesn't have are left out
    // Redefines the pattern of that name, or adds a new one with an id of its own. Solid stays solid.
    void UpdatePattern(const KUxHatchPattern& pattern);

    // --- Files, see KU/StyleFile.h
    // Adds what it can read. False when the file can't be read, or has something else in it.
    static bool ParsePatternFile(const std::wstring& path, std::vector<KUxHatchPattern>& patterns);
    bool ExportHatchPatterns(const std::vector<uint32_t>& ids, const std::wstring& path) const; // false: not written

private:
    TQuDatabase& m_database;
};
