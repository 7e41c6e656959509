// A kind of documents within their type, such as parts of sheet metal.
#pragma once

#include "Windows/Guid.h"

class ZOxDocSubType
{
public:
    // Those of ordinary documents
    static constexpr JAxGUID kPart = JAxGUID::FromName("PartDocument");
    static constexpr JAxGUID kAssembly = JAxGUID::FromName("AssemblyDocument");
    static constexpr JAxGUID kDrawing = JAxGUID::FromName("DrawingDocument");
    static constexpr JAxGUID kPresentation = JAxGUID::FromName("PresentationDocument");

    explicit ZOxDocSubType(const JAxGUID& id) : m_id(id) {}

    const JAxGUID& GetCLSID() const { return m_id; }

private:
    JAxGUID m_id;
};
