/*
 * Keeps one table for the whole process, from document kind to add-in; a kind registered again
 * gets the later add-in.
 */
#include "ZOSrv/LegacyAddIns.h"

#include <unordered_map>

static std::unordered_map<JAxGUID, std::wstring>& GetAddIns()
{
    // Made on first use, so static initialisers elsewhere can already register.
    static std::unordered_map<JAxGUID, std::wstring> addIns;
    return addIns;
}

void ZOxLegacyAddIns::Register(const JAxGUID& docSubType, std::wstring addIn)
{
    GetAddIns()[docSubType] = std::move(addIn);
}

std::wstring ZOxLegacyAddIns::Find(const JAxGUID& docSubType)
{
    const auto found = GetAddIns().find(docSubType);
    return found == GetAddIns().end() ? std::wstring() : found->second;
}
