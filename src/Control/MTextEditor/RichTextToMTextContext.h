// Reads an RTF document and writes the same text with format codes.
//
// What those codes can't say is dropped: style sheets, document information, and every group that is marked as
// ignorable.
#pragma once

#include "Control/MTextEditor/FontMapDatabase.h"
#include "Control/MTextEditor/FontState.h"
#include "Control/MTextEditor/ParagraphFormat.h"
#include "Control/MTextEditor/RTFNumberingParseResult.h"
#include "Control/MTextEditor/RichTextColorTable.h"
#include "Control/MTextEditor/RichTextFieldTable.h"
#include "Control/MTextEditor/RichTextFontTable.h"
#include "Control/MTextEditor/ScaleCorrection.h"
#include "Control/MTextEditor/StringStream.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

class CRichTextToMTextContext : public CStringStream,
                                public CRichTextColorTable,
                                public CRichTextFontTable,
                                public CFontState,
                                public CRichTextFieldTable
{
public:
    using FromTwips = std::function<double(int)>;

    // Grouped, the result is one group in which every format is said. What isn't given is made here.
    explicit CRichTextToMTextContext(bool grouped, const CMTextFontMapDatabase* fontMap = nullptr,
                                     CScaleCorrection* heights = nullptr, CScaleCorrection* lengths = nullptr);

    void SetDefaultFont(std::wstring_view face, bool bold, bool italic, int charSet, int pitchAndFamily);
    void SetDefaultFontFile(std::wstring_view fontFile, std::wstring_view bigFontFile = {});
    void SetTextHeight(double height, int twips);
    void SetDefaultColor(COLORREF color);
    void SetZoomFactor(double factor) { m_zoom = factor; } // heights are divided by it

    // Of all the text: said once, before it. The alignment of stacks is the font state's.
    void SetTracking(double tracking) { m_tracking = tracking; }
    void SetWidthFactor(double factor) { m_widthFactor = factor; }
    void SetOblique(double angle) { m_oblique = angle; }

    void SetFromTwipsCallbacks(FromTwips length, FromTwips height); // in place of the scale corrections
    void SetNumberingResult(CRTFNumberingParseResult* result) { m_numbering = result; }

    // Our own controls put into the kerning of each run what half-points can't tell of its height. Elsewhere it is
    // kerning.
    std::wstring ConvertRTF(std::wstring_view rtf, bool kerningRefinesHeights);

private:
    class Reader;
    struct ControlWord
    {
        std::wstring_view name;
        std::optional<int> parameter;

        int ValueOr(int missing) const { return parameter.value_or(missing); }
        bool IsOn() const { return ValueOr(1) != 0; }
    };
    using Handler = void (CRichTextToMTextContext::*)(Reader& reader, const ControlWord& word);
    static const std::map<std::wstring_view, Handler>& RtfControlWordTable();

    void ParseGroup(Reader& reader);
    void ParseNestedGroup(Reader& reader);
    void ParseSymbol(Reader& reader, wchar_t symbol);
    void ParseLabel(Reader& reader);
    void DispatchControlWord(Reader& reader, const ControlWord& word);
    std::wstring ReadEscapedChar(Reader& reader);
    std::wstring BuildPrefix() const;

    void OnParagraphEnd(Reader& reader, const ControlWord& word);
    void OnPlain(Reader& reader, const ControlWord& word);
    void OnFont(Reader& reader, const ControlWord& word);
    void OnColor(Reader& reader, const ControlWord& word);
    void OnSize(Reader& reader, const ControlWord& word);
    void OnKerning(Reader& reader, const ControlWord& word);
    void OnBold(Reader& reader, const ControlWord& word);
    void OnItalic(Reader& reader, const ControlWord& word);
    void OnUnderline(Reader& reader, const ControlWord& word);
    void OnNoUnderline(Reader& reader, const ControlWord& word);
    void OnStrikeThrough(Reader& reader, const ControlWord& word);
    void OnRaised(Reader& reader, const ControlWord& word);
    void OnLowered(Reader& reader, const ControlWord& word);
    void OnCharacter(Reader& reader, const ControlWord& word);
    void OnUnicode(Reader& reader, const ControlWord& word);
    void OnCodePage(Reader& reader, const ControlWord& word);
    void OnDefaultFont(Reader& reader, const ControlWord& word);
    void OnNumber(Reader& reader, const ControlWord& word);
    void OnListText(Reader& reader, const ControlWord& word);
    void OnSkippedGroup(Reader& reader, const ControlWord& word);
    void OnIgnored(Reader& reader, const ControlWord& word) {}
    void ReadColorTable(Reader& reader, const ControlWord& word);
    void ReadFontTable(Reader& reader, const ControlWord& word);
    void ReadFont(Reader& reader);
    void ReadParagraph(Reader& reader, const ControlWord& word);
    void ReadField(Reader& reader, const ControlWord& word);
    void WriteParagraphChanges(const ParagraphFormat& format);
    void StoreNumbering(CRTFNumberingParseResult::Record record);

    void FlushFontState();
    void PutText(std::wstring_view text);
    void SelectFont(int number);
    double HeightFromTwips(int twips);
    std::wstring LengthFromTwips(int twips); // as a multiple of the base height

    const CMTextFontMapDatabase* m_fontMap;
    CScaleCorrection* m_heights;
    CScaleCorrection* m_lengths;
    std::optional<CScaleCorrection> m_ownHeights, m_ownLengths;
    FromTwips m_lengthFromTwips, m_heightFromTwips;

    bool m_isGrouped;
    double m_zoom = 1;
    double m_tracking = 1;
    double m_widthFactor = 1;
    double m_oblique = 0;

    bool m_kerningRefinesHeights = false;
    int m_kerningTenths = 0;
    int m_codePage;
    int m_depth = 0;
    std::optional<int> m_defaultFont; // named before the font table, and taken when that is read
    int m_defaultFontDepth = -1;
    bool m_isStackCode = false;      // lowered text: it is written as code
    bool m_followsStackCode = false; // until the stack's text, formats are none of the text's
    bool m_hasStack = false;
    ParagraphFormat m_paragraph;

    CRTFNumberingParseResult* m_numbering = nullptr;
    int m_numberedParagraphs = 0;
    int m_paragraphIndex = 0;
    int m_leftIndent = 0;
    NumberingKind m_numberingKind = NumberingKind::None;
};
