// Knows the kinds of documents that add-ins of the old form have brought.
#pragma once

#include "Windows/Guid.h"

#include <string>

class ZOxLegacyAddIns
{
public:
    static void Register(const JAxGUID& docSubType, std::wstring addIn);
    static std::wstring Find(const JAxGUID& docSubType); // the add-in's id in braces; empty when it comes from none
};
