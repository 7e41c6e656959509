// A kind of documents within their type, such as parts of sheet metal.
#pragma once

#include "JAxShared/Guid.h"

class ZOxDocSubType
{
public:
    explicit ZOxDocSubType(const JAxGUID& id) : m_id(id) {}

    const JAxGUID& GetCLSID() const { return m_id; }

private:
    JAxGUID m_id;
};
