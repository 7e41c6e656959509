// Which class of styles the objects of a drawing have, for each kind of object that object defaults know.
#pragma once

#include <string_view>

class ZExObjectDefaultsStyleUtil
{
public:
    // The collection of the styles for an entry, by its internal name. Empty for a kind that is not known.
    static std::string_view MapObjectDefaultEntryToObjectStyleType(std::string_view entry);
};
