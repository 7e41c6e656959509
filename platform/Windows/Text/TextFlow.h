// The lines of a text document: where it breaks, where each character stands, and how it is drawn.
#pragma once

#include "Windows/Text/TextDocument.h"
#include "Windows/Text/TextLayout.h"

struct TextFlowSetup
{
    LOGFONTW font;
    bool isRich = false;      // the document's own styles count, not only the font
    bool isMultiLine = false; // else all of the text stands on one line
    bool wraps = false;       // lines break at the width
    int width = 0;
    TextLayout::Align align = TextLayout::Align::Left;
    wchar_t password = 0; // shown instead of every character
};

class TextFlow
{
public:
    explicit TextFlow(const TextDocument& document) : m_document(document) { SetUp({}); }

    const TextFlowSetup& Setup() const { return m_setup; }
    void SetUp(const TextFlowSetup& setup);
    void OnChange(int position, int removed, int inserted); // what the document tells

    RECT Extent() const; // of all lines; it begins at the left edge unless they are aligned elsewhere
    int Height() const;
    int LineHeight() const { return m_lineHeight; } // of text in the font

    int LineCount() const;
    int LineAt(int position) const;
    int LineStart(int line) const;
    int LineEnd(int line) const;   // without the line break
    int LastPlace(int line) const; // where the caret goes at the end of the line
    int LineTop(int line) const;

    RECT CharBox(int position) const; // the place behind the text is as wide as nothing
    int CharAt(POINT point) const;    // the nearest place between characters

    // Draws the lines that `visible` touches, the text's top left corner at x and y.
    void Draw(HDC dc, int x, int y, const RECT& visible, CHARRANGE selected, COLORREF text, COLORREF selectedText,
              COLORREF selectedGround) const;

private:
    struct Paragraph
    {
        int first = 0;  // position in the document
        int length = 0; // without the line break
        int top = 0;
        int height = 0;
        int firstLine = 0;
        int lines = 0; // 0: nobody has asked yet
        std::optional<TextLayout> layout;
        std::vector<TextLine> layoutLines;
        POINT inset; // of the layout in the paragraph
    };

    std::vector<Paragraph> Split(int first, int last) const;
    void Place() const;
    const TextLayout& LayoutOf(Paragraph& paragraph) const;
    TextLayout::Align ApplyParagraphStyle(Paragraph& paragraph, int& width) const;
    void Measure(Paragraph& paragraph) const;
    void DrawCellBorders(HDC dc, int x, int y, const Paragraph& paragraph, COLORREF color) const;
    void DrawLabel(HDC dc, int x, int y, const Paragraph& paragraph, COLORREF text) const;
    size_t IndexAt(int position) const; // of the paragraph
    Paragraph& ParagraphAt(int position) const;
    Paragraph& ParagraphOfLine(int line) const;
    TextLine FindLine(int line) const; // with positions and places in the document

    const TextDocument& m_document;
    TextFlowSetup m_setup;
    int m_lineHeight = 0;
    int m_tabWidth = 0;
    // Paragraphs are measured when somebody wants to know where they are: a hidden control never asks.
    mutable std::vector<Paragraph> m_paragraphs;
    mutable size_t m_placed = 0; // how many paragraphs have their place
};
