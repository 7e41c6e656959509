// A template of the document, such as that of an arrowhead: its name, and the picture that lists show.
#pragma once

#include "tqu/Value.h"

class KYxTemplate : public TQuIDed
{
    TQU_META(KYxTemplate)

public:
    explicit KYxTemplate(const std::wstring& name = {}, uint16_t bitmap = 0);

    const std::wstring& GetName() const { return m_name; }
    uint16_t GetBitmap() const { return m_bitmap; } // in the resources of facility 44

private:
    TQuValue<std::wstring> m_name;
    TQuValue<uint16_t> m_bitmap;
};
