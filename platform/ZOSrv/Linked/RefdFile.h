// A file of another program to which a document refers. It has a number in the document's database, and stays there
// when nothing shows it any more.
#pragma once

#include "tqu/Value.h"

#include <string>

class TQuDatabase;
class ZOxOleClientItem;

class ZOxRefdFile : public TQuIDed
{
    TQU_META(ZOxRefdFile)

public:
    static constexpr uint32_t kNoId = 0xFFFFFFFF;

    ZOxRefdFile();

    static std::vector<TQuRef<ZOxRefdFile>> GetAll(const TQuDatabase& database); // in the order of their age

    uint32_t GetTQuDbId() const { return GetObjID(); }
    ZOxOleClientItem* GetCntrItem() const; // that shows it, or null

    const std::wstring& GetPath() const { return m_path; } // the whole path
    void SetPath(const std::wstring& path) { m_path = path; }

    bool IsFound() const;          // the file is where it should be
    bool IsOfOtherProgram() const; // a drawing of the other CAD program, which isn't shown as an object

private:
    TQuValue<std::wstring> m_path{this, {}, "reference"};
};
