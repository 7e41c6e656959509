#include "Styles/StyleTypes.h"

#include <algorithm>

namespace {
std::vector<const StyleType*>& Types()
{
    static std::vector<const StyleType*> types;
    return types;
}
} // namespace

StyleType::StyleType(std::string collection, MakeSheet makeSheet, Options options)
    : collection(std::move(collection)), makeSheet(makeSheet), options(options)
{
    Types().push_back(this);
    std::ranges::sort(Types(), {}, &StyleType::collection);
}

StyleType::~StyleType()
{
    std::erase(Types(), this);
}

const std::vector<const StyleType*>& StyleType::GetAll()
{
    return Types();
}
