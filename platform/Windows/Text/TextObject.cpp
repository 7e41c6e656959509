/*
 * Keeps a list of the object classes that exist at the moment: each joins it when constructed and
 * leaves it when destroyed, and Create looks there for an id.
 */
#include "Windows/Text/TextObject.h"

#include <algorithm>
#include <vector>

static std::vector<TextObjectClass*>& Classes()
{
    // Made at the first call, so classes that are static objects themselves can register in any
    // order.
    static std::vector<TextObjectClass*> classes;
    return classes;
}

TextObjectClass::TextObjectClass(const JAxGUID& id, Make make) : m_id(id), m_make(std::move(make))
{
    Classes().push_back(this);
}

TextObjectClass::~TextObjectClass()
{
    std::erase(Classes(), this);
}

std::shared_ptr<TextObject> TextObjectClass::Create(const JAxGUID& id)
{
    const auto found = std::ranges::find(Classes(), id, [](const TextObjectClass* each) { return each->m_id; });
    return found == Classes().end() ? nullptr : (*found)->m_make();
}
