// Keeps a text control and a model's text in step: writes what the control shows into the text, with its fonts, fields
// and fractions, and makes the fields and formats that the control shows of the text.
#pragma once

#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/StyleInfoTable.h"
#include "ky/Text/TextField.h"

class CMTextEditorDialog;
class CScaleCorrection;
class KYxString;
class ZExTextStyle;
class ZOxSceneDoc;
struct RichStringFrag;

namespace QVxRichEditUtil {

inline constexpr const wchar_t* s_cEOL = L"eol"; // put behind a line, it keeps the line's last blanks

// How the control shows the text.
struct TextScale
{
    double scale = 1;           // of the heights that are shown
    double widthFactor = 1;     // of the letters
    bool roundsHeights = false; // of new fonts, to three decimals
    bool breaksAtVerticalTabs = false;
};

// --- From the control into the text
// The parameters, properties and links of the text are those that the control shows, in its order.
void UpdateKYxStringFromRichEditControl(CPelmRichEdit& control, ZOxSceneDoc& document, KYxString& string,
                                        bool isDimensionText, const TextScale& scale = {});
// Without fonts: the control's text, in which codes stand for fields.
void UpdateParaString(CMTextEditorDialog& dialog, KYxString& string);
bool UpdateInternalParameters(CMTextEditorDialog& dialog, const TQuRef<KYxString>& string);
// Enters what the field shows in the text's lists, and appends the code for it.
void AddFieldToKYxString(const KYxTextField& field, KYxString& string, CString& output);

// --- From the text into the control
// The field of a piece of the text; null when it shows none. It gets its id when it is inserted.
std::unique_ptr<KYxTextField> BuildFieldInfo(const KYxString& string, const RichStringFrag& fragment,
                                             bool* isWholeText = nullptr);
// Codes of fields between their markers become what the fields of the editor's list show, and back.
void ConvertFieldCodesToEvals(CPelmRichEdit& control, CMTextEditorDialog& dialog);
void ConvertEvalFieldsToCodes(CPelmRichEdit& control, CMTextEditorDialog& dialog, PkDbField::FieldCodeFlag form);

// --- Fields in the control
CString GetShownText(const PkDbField& field); // never empty
// For other modules.
bool FindFieldInRange(CPelmRichEdit& control, KYxTextField* field, int start, int end, PkDbField::FieldCodeFlag form);
bool AreDimValueFieldsProtected(CPelmRichEdit& control);
// Symbol: the place of the annotation symbol that is selected; −1: it is the dimension's value.
bool SelectionContainsDimValueField(CPelmRichEdit& control, int* symbol = nullptr);
bool CanBeInserted(CPelmRichEdit& control); // whether a field may replace the selection

// --- Formats
// With the name of a text style the font follows that.
int GetFontIdFromCharFormat(const CHARFORMAT2W& format, ZOxSceneDoc& document, const TextScale& scale,
                            CScaleCorrection& heights, const std::wstring& textStyle = {});
CHARFORMAT2W BuildCharFormat(const CString& face, int height, DWORD effects, COLORREF color, BYTE pitchAndFamily,
                             BYTE charSet, bool isStackMarker);
// In East Asia the default character set is that of the user's language ("ja-JP").
BYTE GetCharSetForUserLocale(BYTE charSet, std::wstring_view locale);
CHARFORMAT2W GetCharFormatFromTextStyle(const CPelmRichEdit& control, const ZExTextStyle& style);
CStyleInfoEntry GetTextStyleInfo(const ZOxSceneDoc* document, const CString& style); // without a name: there is none
// Without a name, or when the document has no such style: the default one.
void InitializeRichEditControlTextStyle(CPelmRichEdit& control, const CString& style, ZOxSceneDoc* document,
                                        double scale);
struct TextColors
{
    COLORREF background = 0xFFFFFF;
    COLORREF text = 0;
    COLORREF textBackground = 0xFFFFFF;
    bool usesTextBackground = false;
};
void InitializeRichEditControlColors(CPelmRichEdit& control, const TextColors& colors, bool areDefaults);

// --- Text by positions, of which every character and every line break takes one
long GetRichEdit20WTextLength(const CRichEditCtrl& control);
CString GetEntireUNICODETextFromRichEditControl(const CRichEditCtrl& control);
// A negative end is that of the text. The control's selection becomes the range.
void GetTrueUNICODECharSelectionLocs(CRichEditCtrl& control, long start, long end, long& trueStart, long& trueEnd);
CString GetTextRangeFromRichEditControl(CRichEditCtrl& control, const CString& text, long start, long end);

} // namespace QVxRichEditUtil
