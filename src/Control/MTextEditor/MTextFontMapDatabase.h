// Tells which typeface stands for a font file, and which font file for a typeface. None do yet: both answers are empty.
#pragma once

#include "MFC/String.h"

class CMTextFontMapDatabase
{
public:
    CString FindTypeface(const CString& style, const CString& fontFile) const { return {}; }
    CString FindFontFile(const CString& typeface) const { return {}; }
};
