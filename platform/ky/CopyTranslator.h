// What a document numbers for itself, as another document has it: a copy that goes there asks for it here.
#pragma once

#include "ky/Text/String.h"

namespace kyx {

class CopyTranslator
{
public:
    virtual ~CopyTranslator() = default;

    virtual uint32_t GetPicture(uint32_t number) = 0;
    virtual uint32_t GetLineType(uint32_t id) = 0;
    virtual KYxFormattedText GetText(const KYxFormattedText& text) = 0;
};

} // namespace kyx
