// Which properties documents have, for dialogs that list them.
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

class TQuDatabase;

class QVxDTUtil
{
public:
    enum EUsage : int
    {
        OfDrawings = 1,
        OfModels = 3,
    };

    enum EKind : int
    {
        General = 0,
        Physical = 10,
        SheetMetal = 11,
    };

    static std::vector<int> GetGenPropIDs(int usage);
    static int FindGenProp(const std::wstring& name); // of a model; 0: there is none
    static std::vector<int> GetMassPropIDs();
    static std::vector<int> GetSheetMetalPropIDs();
    static uint32_t GetResID(int id, int kind = General); // the message that names it; 0: there is no such property

    static std::vector<std::wstring> GetCustPropIDs(const TQuDatabase& database); // the names
    // The sets of other programs: the name and the id of each.
    static std::vector<std::pair<std::wstring, std::wstring>> GetExternalPropIDs(const TQuDatabase& database);
};
