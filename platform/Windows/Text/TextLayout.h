// Measures and draws text, broken into lines. Positions count characters; pixels are relative to the top left corner.
#pragma once

#include "Windows/Drawing/Gdi.h"

#include <map>
#include <memory>
#include <optional>

typedef struct _cairo cairo_t;
typedef struct _PangoLayout PangoLayout;
typedef struct _PangoAttrList PangoAttrList;
typedef struct _PangoAttribute PangoAttribute;

// How a stretch of the text differs from the rest.
struct TextStyle
{
    LOGFONTW font;
    std::optional<COLORREF> color;
    std::optional<COLORREF> background;
    int rise = 0;               // pixels above the line
    double spacing = 0;         // pixels between characters, more than usual
    std::optional<SIZE> object; // the place of an embedded object instead of a character
    int descent = 0;            // how much of that lies below the line of writing
};

struct TextLine
{
    int first = 0; // characters
    int last = 0;  // behind the last one, without a line break
    RECT box;      // as wide as its text
    int baseline = 0;
};

class TextLayout
{
public:
    enum class Align
    {
        Left,
        Center,
        Right,
        Justify
    };
    enum class Wrap
    {
        Word,
        WordOrCharacter
    };

    TextLayout(const LOGFONTW& font, std::wstring_view text);

    void SetWidth(int width, Wrap wrap = Wrap::WordOrCharacter); // breaks lines; without it only line breaks do
    void SetAlign(Align align, int width);
    void SetTabStops(const std::vector<int>& pixels); // the last distance is repeated
    void SetIndent(int pixels);                       // of the first line; below 0: of the others
    void SetLineHeight(double lines);
    void SetLineHeight(int pixels);
    void SetStyle(int first, int last, const TextStyle& style);
    void Underline(int first, int last);

    int Length() const { return static_cast<int>(m_byteOf.size()) - 1; }
    SIZE Size() const;
    std::vector<TextLine> Lines() const;
    RECT CharBox(int index) const; // at the length: the place behind the text
    int CharAt(POINT point) const; // the character boundary nearest to the point

    // Characters from `first` to `last` are drawn in the other colours, whatever their own are.
    void Draw(cairo_t* cairo, int x, int y, COLORREF color, int first = 0, int last = 0, COLORREF selected = 0,
              COLORREF selectedGround = 0) const;

private:
    int CharOfByte(int byte) const;
    PangoLayout* Layout() const; // with all styles

    std::shared_ptr<PangoLayout> m_layout;
    std::shared_ptr<PangoAttrList> m_styles;
    std::map<int, PangoAttribute*> m_lastOfType; // of them
    mutable bool m_stylesChanged = true;
    std::vector<int> m_byteOf; // where each character starts in Pango's text, and its end
};

TEXTMETRICW MeasureFont(const LOGFONTW& font);
