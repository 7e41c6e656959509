/*
 * Keeps the process-wide table that leads from a type's name to its object: constructors enter
 * themselves, destructors take themselves out, and Find reads it.
 */
#include "tqu/MetaType.h"

#include <unordered_map>

namespace {
std::unordered_map<std::wstring, const TQuMetaType*>& Types()
{
    static auto& types = *new std::unordered_map<std::wstring, const TQuMetaType*>; // outlives every static type
    return types;
}
} // namespace

TQuMetaType::TQuMetaType(const char* name, size_t size, const TQuMetaType* base, Creator creator, bool transient,
                         bool helper)
    : m_name(name, name + std::char_traits<char>::length(name)), m_size(size), m_base(base), m_creator(creator),
      m_transient(transient), m_isHelper(helper || (base && base->IsHelper()))
{
    Types()[m_name] = this;
}

TQuMetaType::~TQuMetaType()
{
    // A later type of the same name replaces the entry, and then this one must leave its
    // successor's alone.
    if (Find(m_name) == this)
        Types().erase(m_name);
}

const TQuMetaType* TQuMetaType::Find(const std::wstring& name)
{
    const auto found = Types().find(name);
    return found == Types().end() ? nullptr : found->second;
}
