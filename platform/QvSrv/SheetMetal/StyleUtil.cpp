/*
 * Tests a layer name against a length limit, forbidden characters and blankness.
 */
#include "QvSrv/SheetMetal/StyleUtil.h"

#include <algorithm>
#include <cwctype>

bool QVxSheetMetalStyleUtil::IsValidExportLayerName(std::wstring_view name)
{
    constexpr size_t kLongest = 255;
    constexpr std::wstring_view kNever = L"<>/\\\":;?*|,=`";
    // An empty name passes the first three tests but fails the last, as all_of is true for an
    // empty range.
    return name.size() <= kLongest && name.find_first_of(kNever) == name.npos &&
           std::ranges::none_of(name, [](wchar_t each) { return std::iswcntrl(each) != 0; }) &&
           !std::ranges::all_of(name, [](wchar_t each) { return std::iswspace(each) != 0; });
}
