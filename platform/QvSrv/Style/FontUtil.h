// The styles in which a document writes its texts, by number.
#pragma once

#include "Windows/Gdi.h"
#include "tqu/Interface.h"

class ZOxSceneDoc;

class JOxTextStyle
{
public:
    explicit JOxTextStyle(HFONT font = nullptr) : m_font(font) {}

    HFONT GetFont() const { return m_font; } // null: that of the application

private:
    HFONT m_font; // not owned
};

// Of a document that has text styles.
class VOxTextStyles : public QOxInterface
{
public:
    virtual const JOxTextStyle* Find(int id) const = 0; // null: there is none
};
constexpr JAxGUID JAxGuidForVOxTextStyles = JAxGUID::FromName("VOxTextStyles");

class QVxFontUtil
{
public:
    static const JOxTextStyle* GetStyle(int id, const ZOxSceneDoc* document); // null: the document has none
};
