/*
 * Keeps a template's name and bitmap number as named values.
 */
#include "ky/Template/Template.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxTemplate, TQuIDed)

KYxTemplate::KYxTemplate(const std::wstring& name, uint16_t bitmap)
    : m_name(this, name, "name"), m_bitmap(this, bitmap, "bitmap")
{
}
