/*
 * Gives a glyph a button element under the glyph's internal name, and turns an invocation into the
 * glyph's click.
 */
#include "Control/MiniToolbar/GlyphAccessible.h"

#include "Control/MiniToolbar/Glyph.h"

QVxGlyphAccessible::QVxGlyphAccessible(UiaAccessibleBase* parent, QVxGlyph* glyph)
    : UiaAccessibleBase(L"QVxGlyphAccessible", Button, parent), m_glyph(glyph)
{
    if (glyph)
        SetStaticText(glyph->InternalName());
}

void QVxGlyphAccessible::Invoke()
{
    if (m_glyph)
        m_glyph->OnClick(); // which may delete it, and this element
}
