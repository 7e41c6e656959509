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

    // Parts of sheet metal; files hold the number
    static constexpr JAxGUID kSheetMetal{0x9C464203, 0x9BAE, 0x11D3, {0x8B, 0xAD, 0x00, 0x60, 0xB0, 0xCE, 0x6B, 0xB4}};

    explicit ZOxDocSubType(const JAxGUID& id) : m_id(id) {}

    const JAxGUID& GetCLSID() const { return m_id; }

private:
    JAxGUID m_id;
};
