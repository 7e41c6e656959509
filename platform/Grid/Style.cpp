#include "Grid/Style.h"

IMPLEMENT_DYNCREATE(CGXFont, CObject)
IMPLEMENT_DYNCREATE(CGXStyle, CObject)

void CGXFont::SetSize(int points)
{
    constexpr int kPixelsPerInch = 96, kPointsPerInch = 72;
    m_font.lfHeight = -(points * kPixelsPerInch + kPointsPerInch / 2) / kPointsPerInch;
}

void CGXStyle::Change(const CGXStyle& other, GXModifyType type)
{
    if (type == GX_REPLACE) {
        *this = other;
        return;
    }
    const auto change = [&](auto member) {
        if (other.*member)
            this->*member = other.*member;
    };
    change(&CGXStyle::value);
    change(&CGXStyle::control);
    change(&CGXStyle::choices);
    change(&CGXStyle::isEnabled);
    change(&CGXStyle::interior);
    change(&CGXStyle::textColor);
    change(&CGXStyle::font);
}
