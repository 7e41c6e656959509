/*
 * Registers the class of user coordinate systems and sets up its name.
 */
#include "ky/UCS.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxUCS, TQuIDed)

KYxUCS::KYxUCS(const std::wstring& name) : m_name(this, name, "name") {}
