/*
 * Keeps a map from command ids to the living objects that serve them.
 */
#include "ZOUI/Command/CommandSupport.h"

#include <unordered_map>

namespace {
std::unordered_map<UINT, ZOxCommandSupport*>& GetSupports()
{
    // Created on first use, so that static supports in other files can register whatever the order
    // of initialization.
    static std::unordered_map<UINT, ZOxCommandSupport*> supports;
    return supports;
}
} // namespace

ZOxCommandSupport::ZOxCommandSupport(UINT id) : m_id(id)
{
    GetSupports().emplace(id, this);
}

ZOxCommandSupport::~ZOxCommandSupport()
{
    auto& supports = GetSupports();
    // emplace kept the first support of the id, so a later duplicate must not remove it.
    if (const auto found = supports.find(m_id); found != supports.end() && found->second == this)
        supports.erase(found);
}

ZOxCommandSupport* ZOxCommandSupport::Find(UINT id)
{
    const auto found = GetSupports().find(id);
    return found == GetSupports().end() ? nullptr : found->second;
}
