// Turns a text with format codes into an RTF document.
//
// Width factor, tracking, oblique angle and the alignment of stacks have no place there. They hold for all of the text,
// and are asked for when it is written.
#pragma once

#include "Control/MTextEditor/FontMapDatabase.h"
#include "Control/MTextEditor/NumberingState.h"
#include "Control/MTextEditor/ParagraphFormat.h"
#include "Control/MTextEditor/RichTextColorTable.h"
#include "Control/MTextEditor/RichTextFieldTable.h"
#include "Control/MTextEditor/RichTextFontTable.h"
#include "Control/MTextEditor/ScaleCorrection.h"
#include "Control/MTextEditor/StringStream.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class FormatCodeScanner;

// What a conversion met.
enum FormatFlags : uint32_t
{
    kLateTracking = 0x1,  // the code came after text
    kMixedTracking = 0x2, // a second code came, and is ignored
    kLateWidth = 0x4,
    kMixedWidth = 0x8,
    kLateOblique = 0x10,
    kMixedOblique = 0x20,
    kUnknownTypeface = 0x200, // to the font map database
    kUnknownCode = 0x40000000,
    kStackWithoutSeparator = 0x80000000
};

class CMTextToRichTextContext : public CStringStream,
                                public CRichTextColorTable,
                                public CRichTextFontTable,
                                public CRichTextFieldTable
{
public:
    using ToTwips = std::function<int(double)>;

    // Stacks are marked for the control to find, or else only their text is written. What isn't given is made here.
    CMTextToRichTextContext(bool noFinalParagraph, bool stackMarkers, const CMTextFontMapDatabase* fontMap = nullptr,
                            CScaleCorrection* heights = nullptr, CScaleCorrection* lengths = nullptr);

    // The font, the height and the colour of text that names none. They come first, in this order.
    void SetDefaultFont(std::wstring_view face, bool bold, bool italic, int charSet, int pitchAndFamily);
    void SetDefaultFontFile(std::wstring_view fontFile, std::wstring_view bigFontFile = {});
    void SetTextHeight(double height, int twips, double zoom);
    void AddDefaultColor(COLORREF color) { AddColor(color, false); }

    void SetToTwipsCallbacks(ToTwips length, ToTwips height); // in place of the scale corrections
    void SetNumberingResult(const CRTFNumberingParseResult* result);

    std::wstring WriteRTF(std::wstring_view text);

    uint32_t GetFormatFlags() const { return m_formatFlags; }
    double GetTracking() const { return m_tracking; }
    double GetWidthFactor() const { return m_widthFactor; }
    double GetOblique() const { return m_oblique; }
    int GetStackAlignment() const { return m_stackAlignment; }
    bool HasStack() const { return m_hasStack; }
    int GetSmallestSize() const { return m_smallestSize; } // in half-points
    int GetLargestSize() const { return m_largestSize; }

    // Of the last conversion, whoever ran it. Controls convert margins and widths with them.
    static double GetTwipsScaleFactor();
    static int GetDefaultTabWidth();

    // The text of a numbered paragraph is kept back until its end: what tells its number stands before it.
    void PutChar(wchar_t character) override;
    void PutString(std::wstring_view text) override;

private:
    struct Size
    {
        int halfPoints = 0;
        int kerning = 0; // carries the twips that half-points can't tell
    };
    struct Font
    {
        int position = 0; // in the font table
        bool isBold = false;
        bool isItalic = false;
        int codePage = 1252;
    };
    struct State // what a group keeps
    {
        ParagraphFormat paragraph;
        double height = 1;
        Font font;
    };
    struct NumberedParagraph
    {
        NumberingLabel label;
        Font labelFont, textFont;
        std::wstring text;
    };

    std::wstring WritePrologue() const;
    void ParseMText(std::wstring_view text);
    void ParseCode(FormatCodeScanner& scanner);
    void ParseFont(FormatCodeScanner& scanner, bool isFile);
    void ParseHeight(FormatCodeScanner& scanner);
    void ParseParagraph(FormatCodeScanner& scanner);
    void ParseTabStops(FormatCodeScanner& scanner, ParagraphFormat& format, double unit);
    void ParseStack(FormatCodeScanner& scanner);
    void ParseUnicode(FormatCodeScanner& scanner);
    void ParseHyperlink(FormatCodeScanner& scanner);
    void PutUnknownCode(wchar_t code);
    void TakeForAllText(double& value, double neutral, double parsed, uint32_t lateFlag);

    void BeginParagraph(FormatCodeScanner& scanner); // at its first text
    void EndParagraph();
    void WriteNumbering();

    void PutWord(std::wstring_view word);
    void PutWord(std::wstring_view word, int number);
    void PutFont(const Font& font);
    void PutSize(const Size& size);
    void BeginText(); // what comes now is read by the user: it needs its size
    void SetPendingSize(double height);
    void FlushSize();
    Size HeightToHalfPoints(double height);
    int LengthToTwips(double length);

    State& Current() { return m_states.back(); }
    bool IsOutermost() const { return m_states.size() == 1; }
    void PushState();
    void PopState();
    void ApplyParagraph(const ParagraphFormat& format);
    void ResetParagraph(); // ends a list too
    void PutParagraph();

    CMTextFontMapDatabase m_ownFontMap;
    const CMTextFontMapDatabase* m_fontMap;
    std::optional<CScaleCorrection> m_ownHeights, m_ownLengths;
    CScaleCorrection* m_heights;
    CScaleCorrection* m_lengths;
    ToTwips m_lengthToTwips, m_heightToTwips;

    bool m_noFinalParagraph;
    bool m_stackMarkers;
    double m_zoom = 1;
    Size m_defaultSize;

    std::vector<State> m_states{1};
    std::optional<Size> m_pendingSize;
    double m_writtenHeight = 1; // what the size in the document stands for
    int m_writtenKerning = 0;
    double m_relativeHeight = 1; // since a size was written: a stack is scaled by it
    int m_smallestSize = 14400;
    int m_largestSize = 0;

    NumberingState m_numbering;
    std::optional<NumberedParagraph> m_numbered; // the present one
    bool m_isParagraphStart = true;

    uint32_t m_formatFlags = 0;
    double m_tracking = 1;
    double m_widthFactor = 1;
    double m_oblique = 0;
    int m_stackAlignment;
    bool m_hasText = false;
    bool m_hasStack = false;
};
