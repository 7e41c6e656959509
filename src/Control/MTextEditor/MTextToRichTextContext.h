// Turns a text with format codes into an RTF document.
//
// Width factor, tracking, oblique angle and the alignment of stacks have no place there. They hold for all of the text,
// and are asked for when it is written.
#pragma once

#include "Control/MTextEditor/FontMapDatabase.h"
#include "Control/MTextEditor/ParagraphFormat.h"
#include "Control/MTextEditor/RichTextColorTable.h"
#include "Control/MTextEditor/RichTextFieldTable.h"
#include "Control/MTextEditor/RichTextFontTable.h"
#include "Control/MTextEditor/ScaleCorrection.h"
#include "Control/MTextEditor/StringStream.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class CRTFNumberingParseResult;
class FormatCodeScanner;
class NumberingState;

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
    ~CMTextToRichTextContext() override;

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

    // While the text of a numbered paragraph is written, its number waits for the end.
    void PutChar(wchar_t character) override;
    void PutString(std::wstring_view text) override;

private:
    friend class NumberingState;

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

    std::wstring WritePrologue() const;
    void ParseMText(std::wstring_view text);
    void ParseCode(FormatCodeScanner& scanner);
    void ParseFont(FormatCodeScanner& scanner, bool isFile);
    void ParseHeight(FormatCodeScanner& scanner);
    void ParseParagraph(FormatCodeScanner& scanner);
    void ParseStack(FormatCodeScanner& scanner);
    void ParseUnicode(FormatCodeScanner& scanner);
    void ParseHyperlink(FormatCodeScanner& scanner);
    void ParseUnknownCode(FormatCodeScanner& scanner);
    void TakeTextWideValue(double& value, double neutral, double parsed, uint32_t lateFlag);
    void EndParagraph(FormatCodeScanner& scanner);

    void PutWord(std::wstring_view word);
    void PutWord(std::wstring_view word, int number);
    void PutText(wchar_t character);
    void PutSize(const Size& size);
    void FlushSize();
    void UseSize(const Size& size);
    Size HeightToHalfPoints(double height);
    int LengthToTwips(double length);
    int AddFont(std::wstring_view face, int charSet, int pitchAndFamily);

    State& Current() { return m_states.back(); }
    bool IsOutermost() const { return m_states.size() == 1; }
    void PushState();
    void PopState();
    void ApplyParagraph(const ParagraphFormat& format);
    void PutParagraph(const ParagraphFormat& format);

    const CMTextFontMapDatabase* m_fontMap;
    CMTextFontMapDatabase m_ownFontMap;
    CScaleCorrection* m_heights;
    CScaleCorrection* m_lengths;
    std::optional<CScaleCorrection> m_ownHeights, m_ownLengths;
    ToTwips m_lengthToTwips, m_heightToTwips;

    bool m_noFinalParagraph;
    bool m_stackMarkers;
    double m_zoom = 1;
    Size m_defaultSize;
    Font m_defaultFont;
    int m_defaultCharSet = 1;

    std::vector<State> m_states{1};
    std::optional<Size> m_pendingSize;
    double m_writtenHeight = 1;  // of the size that holds in the document
    double m_relativeHeight = 1; // since a size was written; it scales a stack
    int m_smallestSize = 14400;
    int m_largestSize = 0;

    uint32_t m_formatFlags = 0;
    double m_tracking = 1;
    double m_widthFactor = 1;
    double m_oblique = 0;
    int m_stackAlignment;
    bool m_hasText = false;
    bool m_hasStack = false;
    std::unique_ptr<NumberingState> m_numbering;
};
