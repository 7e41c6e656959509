// Glyphs as assistive programs see them: elements below that of the view, which can be clicked.
#pragma once

#include "QojUia/AccessibleBase.h"

class QVxGlyph;

class QVxGlyphAccessible : public UiaAccessibleBase, public UiaAccessibleInvokeInterface
{
public:
    QVxGlyphAccessible(UiaAccessibleBase* parent, QVxGlyph* glyph); // which takes the element away when it goes

    void Invoke() override;

private:
    QVxGlyph* m_glyph; // may be null
};
