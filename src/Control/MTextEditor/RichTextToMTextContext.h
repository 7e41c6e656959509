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

class RtfScanner;
struct RtfWord;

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
    using Handler = void (CRichTextToMTextContext::*)(RtfScanner& reader, const RtfWord& word);
    static const std::map<std::wstring_view, Handler>& RtfControlWordTable();

    struct GroupState // what holds until the end of a group, beside the font
    {
        int codePage;
        int fallbackLength = 1;   // of a Unicode character, for readers that know none
        bool isStackCode = false; // lowered text that is no text, but code
        bool isRaised = false, isLowered = false;
        bool isHidden = false;                 // or deleted, and only kept for its author
        std::optional<int> alignmentBeforeRun; // of stacks, while text is raised or lowered
    };

    void ParseGroup(RtfScanner& reader);
    void ParseNestedGroup(RtfScanner& reader);
    void ParseSymbol(RtfScanner& reader);
    void ParseBackslash(RtfScanner& reader);
    void ParseLabel(RtfScanner& reader);
    void DispatchControlWord(RtfScanner& reader, const RtfWord& word);
    std::wstring BuildPrefix() const;

    void OnParagraphEnd(RtfScanner& reader, const RtfWord& word);
    void OnCharacter(RtfScanner& reader, const RtfWord& word);
    void OnUnicode(RtfScanner& reader, const RtfWord& word);
    void OnFallbackLength(RtfScanner& reader, const RtfWord& word);
    void OnPlain(RtfScanner& reader, const RtfWord& word);
    void OnFont(RtfScanner& reader, const RtfWord& word);
    void OnColor(RtfScanner& reader, const RtfWord& word);
    void OnSize(RtfScanner& reader, const RtfWord& word);
    void OnKerning(RtfScanner& reader, const RtfWord& word);
    void OnBold(RtfScanner& reader, const RtfWord& word);
    void OnItalic(RtfScanner& reader, const RtfWord& word);
    void OnUnderline(RtfScanner& reader, const RtfWord& word);
    void OnNoUnderline(RtfScanner& reader, const RtfWord& word);
    void OnStrikeThrough(RtfScanner& reader, const RtfWord& word);
    void OnRaised(RtfScanner& reader, const RtfWord& word);
    void OnLowered(RtfScanner& reader, const RtfWord& word);
    void OnBaseline(RtfScanner& reader, const RtfWord& word);
    void OnHidden(RtfScanner& reader, const RtfWord& word);
    void OnCodePage(RtfScanner& reader, const RtfWord& word);
    void OnDefaultFont(RtfScanner& reader, const RtfWord& word);
    void OnNumber(RtfScanner& reader, const RtfWord& word);
    void OnListText(RtfScanner& reader, const RtfWord& word);
    void OnSkippedGroup(RtfScanner& reader, const RtfWord& word);
    void OnIgnored(RtfScanner& reader, const RtfWord& word) {}
    void ReadColorTable(RtfScanner& reader, const RtfWord& word);
    void ReadFontTable(RtfScanner& reader, const RtfWord& word);
    void ReadParagraph(RtfScanner& reader, const RtfWord& word);
    void ReadField(RtfScanner& reader, const RtfWord& word);
    void ReadFont(RtfScanner& reader, bool isGroup);
    void WriteParagraphChanges(const ParagraphFormat& format);
    void StoreNumbering(bool isFromListText, bool startsList);

    void FlushFontState();
    void PutText(std::wstring_view text);
    void SetStackAlignment(int alignment);
    bool SelectFont(int number);             // false: the table has none
    std::wstring LengthFromTwips(int twips); // as a multiple of the base height

    CMTextFontMapDatabase m_ownFontMap;
    std::optional<CScaleCorrection> m_ownHeights, m_ownLengths;
    CScaleCorrection* m_heights;
    CScaleCorrection* m_lengths;
    FromTwips m_lengthFromTwips, m_heightFromTwips;

    bool m_isGrouped;
    double m_zoom = 1;
    double m_tracking = 1;
    double m_widthFactor = 1;
    double m_oblique = 0;

    bool m_kerningRefinesHeights = false;
    int m_kerningTenths = 0;
    int m_depth = 0;
    std::optional<int> m_codePage; // of fonts that don't name their letters
    GroupState m_group;
    std::optional<int> m_defaultFont; // named before the font table, and selected when that is read
    int m_defaultFontDepth = -1;
    ParagraphFormat m_paragraph;

    bool m_hasStack = false;
    bool m_followsStackCode = false; // formats between a stack's code and its text are none of the text's
    bool m_isInMarkedStack = false;  // between the marks of a stack that has no object in the control
    std::optional<int> m_markedAlignment;

    CRTFNumberingParseResult* m_numbering = nullptr;
    int m_numberedParagraphs = 0;
    int m_paragraphIndex = 0;
    int m_leftIndent = 0;
    NumberingKind m_numberingKind = NumberingKind::None;
};
