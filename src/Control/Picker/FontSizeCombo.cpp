/*
 * Lets the user choose or type a size, which is handled in centimetres and written in inches or
 * millimetres. StringToSize and SizeToString convert, with the unit that IsMetric learns from the
 * list. Edits end in OnEndEditHandler: a commit checks the text, tells the parent and selects the
 * size, while a cancel brings back what Accept stored or what the owner answers. The methods at
 * the end treat entries as plain point sizes instead, with a font height as item data.
 */
#include "Control/Picker/FontSizeCombo.h"

#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"
#include "ZOUI/UIUtil.h"
#include "Ze/NumberParser.h"

BEGIN_MESSAGE_MAP(QVxFontSizeCombo, ZOxComboBox)
ON_CONTROL_REFLECT(CBN_EDITCHANGE, OnEditChange)
ON_CONTROL_REFLECT(CBN_SELCHANGE, OnSelChange)
ON_CONTROL_REFLECT(CBN_SELENDOK, OnSelEndOk)
ON_CONTROL_REFLECT(CBN_CLOSEUP, OnCloseUp)
ON_CONTROL_REFLECT(CBN_KILLFOCUS, OnKillFocus)
ON_WM_CTLCOLOR()
ON_MESSAGE(QVxEnhancedCtrls::FocusLeft, HandleLostFocus)
END_MESSAGE_MAP()

namespace {
// Sizes are in centimetres, and so are the lengths of the units below. This one is 0.01 mm, the
// least that two decimals can show.
constexpr double kSmallest = 0.001;
constexpr double kInch = 2.54, kMillimetre = 0.1;

std::wstring InchWord()
{
    return JAx::LoadJAxMessage(MSG_INCH_WORD);
}
std::wstring MillimetreWord()
{
    return JAx::LoadJAxMessage(MSG_MILLIMETRE_WORD);
}
std::wstring CentimetreWord()
{
    return JAx::LoadJAxMessage(MSG_CENTIMETRE_WORD);
}

int32_t HeightOf(double points)
{
    CClientDC screen(nullptr);
    // Negative, as LOGFONT wants it for the height of the characters without internal leading: 12
    // points at 96 dpi give -96 * 12 / 72 = -16.
    return static_cast<int32_t>(std::lround(-screen.GetDeviceCaps(LOGPIXELSY) * points / 72));
}
} // namespace

QVxFontSizeCombo::QVxFontSizeCombo(bool allowByLayer)
    : QVxCommittingCtrl(static_cast<CWnd&>(*this)), m_allowsByLayer(allowByLayer)
{
}

BOOL QVxFontSizeCombo::Attach(int id, CWnd* parent)
{
    return SubclassDlgItem(id, parent);
}

CString QVxFontSizeCombo::GetEntry(int index) const
{
    CString text;
    GetLBText(index, text);
    return text;
}

// --- Texts -----------------------------------------------------------------------------------------------------------

double QVxFontSizeCombo::StringToSize(const CString& text) const
{
    double number = 0;
    std::wstring rest;
    // A result of 0 stands for whatever isn't a size: no number, zero, a negative one or, below,
    // an unknown unit.
    if (!ZExNumberParser::ExtractNumberFromString(text, number, rest) || !(number > 0))
        return 0;
    const std::wstring unit = CString(rest).Trim().MakeLower();
    if (unit.empty())
        return number * (m_unit == Unit::Millimetre ? kMillimetre : m_unit == Unit::Centimetre ? 1 : kInch);
    // 5 millimetres give 5 * 0.1 = 0.5, and 2 inches give 2 * 2.54 = 5.08.
    return number * (unit == InchWord() || unit == L"\"" ? kInch
                     : unit == MillimetreWord()          ? kMillimetre
                     : unit == CentimetreWord()          ? 1
                                                         : 0);
}

CString QVxFontSizeCombo::SizeToString(double size) const
{
    CString text;
    // 0.5 becomes 5.00 and the word for millimetres. A metric box writes millimetres even if its
    // list is in centimetres.
    if (IsMetric())
        text.Format(L"%.2f %s", size / kMillimetre, MillimetreWord());
    else
        text.Format(L"%.3f %s", size / kInch, InchWord());
    return text;
}

bool QVxFontSizeCombo::IsMetric() const
{
    const int first = m_allowsByLayer ? 1 : 0;
    if (m_unit == Unit::Unknown && first < GetCount()) {
        const CString text = GetEntry(first);
        const auto has = [&](const std::wstring& word) { return text.find(word) != std::wstring::npos; };
        m_unit = has(InchWord())         ? Unit::Inch
                 : has(MillimetreWord()) ? Unit::Millimetre
                 : has(CentimetreWord()) ? Unit::Centimetre
                                         : Unit::Unknown;
    }
    return m_unit != Unit::Inch;
}

double QVxFontSizeCombo::MinAllowedValue() const
{
    // A thousandth of an inch is 0.00254, the least that three decimals can show.
    return m_unit == Unit::Inch ? 0.00254 : kSmallest;
}

CString QVxFontSizeCombo::GetCurrentSize() const
{
    CString text;
    GetWindowText(text);
    return text;
}

bool QVxFontSizeCombo::IsCurrentSizeValid(CString& normalized, bool showsMessage)
{
    m_isValid = true;
    if (GetIsByLayer()) {
        normalized = m_byLayer;
        return true;
    }
    const bool isMetric = IsMetric(); // learns the unit for a number without one
    if (const double size = StringToSize(GetCurrentSize()); size >= MinAllowedValue() && size <= MaxAllowedValue()) {
        normalized = SizeToString(size);
        return true;
    }
    m_isValid = false;
    if (showsMessage)
        ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(isMetric ? MSG_TEXT_SIZE_METRIC : MSG_TEXT_SIZE_ENGLISH));
    return false;
}

bool QVxFontSizeCombo::IsValid(bool showErrors)
{
    CString normalized;
    return IsCurrentSizeValid(normalized, showErrors);
}

// --- The list --------------------------------------------------------------------------------------------------------

bool QVxFontSizeCombo::FindSizeInList(const std::vector<double>& sizes, double size, double tolerance, int& index)
{
    constexpr double kSlack = 1e-5;
    index = -1;
    // Too small a size counts as found but with index -1, so callers have to look at the index as
    // well.
    if (size < kSmallest)
        return true;
    // Takes the first entry that is near enough, not the nearest. With a tolerance of 0.01 a
    // difference of 0.009 passes, as 0.00901 is less. A tolerance below the slack matches nothing,
    // not even an equal size.
    const auto found =
        std::ranges::find_if(sizes, [&](double each) { return std::abs(each - size) + kSlack <= tolerance; });
    if (found == sizes.end())
        return false;
    index = static_cast<int>(found - sizes.begin());
    return true;
}

bool QVxFontSizeCombo::FindSizeInList(double size, int& index) const
{
    std::vector<double> sizes;
    // Entries that aren't sizes become 0 but keep their place, so that the index fits the box.
    for (int i = 0; i < GetCount(); ++i)
        sizes.push_back(StringToSize(GetEntry(i)));
    return FindSizeInList(sizes, size, m_tolerance, index);
}

void QVxFontSizeCombo::FillSizeList(const std::vector<CString>& sizes, const CString& current)
{
    ResetContent();
    m_unit = Unit::Unknown;
    if (m_allowsByLayer) {
        if (m_byLayer.IsEmpty())
            m_byLayer = JAx::LoadJAxMessage(MSG_LINE_TYPE_BY_LAYER);
        SetItemData(InsertString(0, m_byLayer), uintptr_t(BY_LAYER));
    }
    std::vector<std::pair<double, CString>> sorted;
    for (const CString& size : sizes)
        sorted.emplace_back(StringToSize(size), size);
    std::ranges::stable_sort(sorted, {}, &std::pair<double, CString>::first);
    int chosen = 0;
    const double wanted = StringToSize(current);
    for (const auto& [size, text] : sorted) {
        const int index = AddString(text);
        // The last entry within the tolerance wins. Without one the first item stays chosen, which
        // is the layer's where that is allowed.
        if (std::abs(size - wanted) <= m_tolerance)
            chosen = index;
    }
    EnableWindow(SetCurSel(chosen) != CB_ERR);
    IsMetric(); // learns the unit for a number without one
    Accept();
}

double QVxFontSizeCombo::GetSelectedSize() const
{
    const int index = GetCurSel();
    return StringToSize(index == CB_ERR ? GetCurrentSize() : GetEntry(index));
}

void QVxFontSizeCombo::SetCurrentSize(double size)
{
    // A size that is too small, such as the 0 of unreadable text, leaves the box as it is.
    if (size < MinAllowedValue())
        return;
    if (int index = -1; !FindSizeInList(size, index)) {
        // Looks for the first larger entry: among 1, 2 and 5, a 3 goes in at index 2. A size above
        // them all goes to the end.
        for (index = 0; index < GetCount() && StringToSize(GetEntry(index)) <= size;)
            ++index;
        SetCurSel(InsertString(index, SizeToString(size)));
    } else if (index >= 0) {
        SetCurSel(index);
    }
    Accept();
}

void QVxFontSizeCombo::ShowNoSize()
{
    SetCurSel(-1);
    SetWindowText({});
    // The empty text becomes the accepted one, so CommitOnLeaving() lets the user leave without a
    // size.
    Accept();
}

// Makes what is shown the state that IsEdited() compares with and a cancelled edit returns to. The
// size is read from the text, so it is rounded as displayed.
void QVxFontSizeCombo::Accept()
{
    m_acceptedText = GetCurrentSize();
    m_acceptedSize = StringToSize(m_acceptedText);
}

// Until the list is filled m_byLayer may be empty, and would then match an empty box.
bool QVxFontSizeCombo::GetIsByLayer() const
{
    return m_allowsByLayer && !m_byLayer.IsEmpty() && GetCurrentSize().CompareNoCase(m_byLayer) == 0;
}

void QVxFontSizeCombo::SetIsByLayer(bool isByLayer)
{
    if (!isByLayer || !m_allowsByLayer)
        return; // a size replaces the layer's only once it is set
    m_acceptedText = m_byLayer;
    if (const int index = FindStringExact(-1, m_byLayer); index != CB_ERR)
        SetCurSel(index);
}

// --- Editing ---------------------------------------------------------------------------------------------------------

bool QVxFontSizeCombo::OnEndEditHandler(bool commit)
{
    // The parent may destroy the box while it handles a message, so the handle is kept and tested
    // before the box is used again.
    const HWND self = m_hWnd;
    if (commit) {
        CString normalized;
        if (!IsCurrentSizeValid(normalized, m_showsError)) {
            SetEditSel(0, -1);
            return false;
        }
        const bool isByLayer = GetIsByLayer();
        double size = StringToSize(normalized);
        if (int index = -1; FindSizeInList(size, index) && index != -1)
            size = StringToSize(GetEntry(index)); // what is listed wins
        MsgData data{.value = size, .flag = isByLayer};
        GetParent()->SendMessage(QVxEnhancedCtrls::ValueChanged, GetDlgCtrlID(), reinterpret_cast<LPARAM>(&data));
        if (IsWindow(self))
            isByLayer ? SetIsByLayer(true) : SetCurrentSize(size);
        return true;
    }
    const MsgData answer = Ask(QVxEnhancedCtrls::GetValue);
    if (!IsWindow(self))
        return true;
    // An answer with `skip` stands for the layer's size and brings no number to take over.
    if (answer.handled && !answer.skip)
        m_acceptedSize = answer.answer;
    const bool wasByLayer = m_allowsByLayer && m_acceptedText.CompareNoCase(m_byLayer) == 0;
    const bool goesByLayer = answer.handled ? answer.skip : wasByLayer;
    // If the box was accepted as empty it becomes empty again, whatever was answered.
    if (m_acceptedText.IsEmpty())
        ShowNoSize();
    else
        goesByLayer ? SetIsByLayer(true) : SetCurrentSize(m_acceptedSize);
    SetEditSel(0, -1);
    return true;
}

bool QVxFontSizeCombo::IsEdited() const
{
    return GetCurrentSize().CompareNoCase(m_acceptedText) != 0;
}

BOOL QVxFontSizeCombo::PreTranslateMessage(MSG* message)
{
    // While the list is open, keys go straight to the base class, so they don't end the edit here.
    return (message->message == WM_KEYDOWN && !GetDroppedState() && OnEndKey(static_cast<UINT>(message->wParam))) ||
           ZOxComboBox::PreTranslateMessage(message);
}

// An owner may allow that the box is left empty.
bool QVxFontSizeCombo::CommitOnLeaving()
{
    const bool isEmpty = GetCurrentSize().IsEmpty();
    // A box that was already accepted as empty passes without a commit. One that the user emptied
    // is tried first, and after a failure passes only while m_returnsFocus is off.
    return (isEmpty && !IsEdited()) || OnEndEditHandler(true) || (isEmpty && !m_returnsFocus);
}

BOOL QVxFontSizeCombo::OnCloseUp()
{
    OnListClosed();
    return FALSE;
}

BOOL QVxFontSizeCombo::OnKillFocus()
{
    OnFocusLost();
    return FALSE;
}

BOOL QVxFontSizeCombo::OnEditChange()
{
    const bool wasValid = m_isValid;
    CString normalized;
    // An empty text isn't judged, so m_isValid and the colour stay as they were.
    if (!GetCurrentSize().IsEmpty())
        IsCurrentSizeValid(normalized, false);
    if (m_isValid != wasValid)
        Invalidate();
    m_returnsFocus = true;
    return FALSE;
}

BOOL QVxFontSizeCombo::OnSelChange()
{
    m_returnsFocus = true;
    return FALSE;
}

BOOL QVxFontSizeCombo::OnSelEndOk()
{
    OnEndEditHandler(true);
    return FALSE;
}

HBRUSH QVxFontSizeCombo::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    const HBRUSH brush = ZOxComboBox::OnCtlColor(dc, control, type);
    // The framework passes the kind of control as its distance from WM_CTLCOLORMSGBOX, so an edit
    // field arrives as 1.
    if (type == WM_CTLCOLOREDIT - WM_CTLCOLORMSGBOX)
        dc->SetTextColor(m_highlightsBadFormat && !m_isValid ? RGB(255, 0, 0) : RGB(0, 0, 0));
    return brush;
}

// --- Point sizes -----------------------------------------------------------------------------------------------------

int QVxFontSizeCombo::AddSize(int points, int32_t height)
{
    if (height == 0)
        height = HeightOf(points);
    int place = -1;
    for (int i = 0; i < GetCount(); ++i) {
        const int32_t other = GetHeight(i);
        if (other == height)
            return -1;
        // Negative heights grow downwards: -16 goes before -21. If no entry is taller, the place
        // stays -1 and InsertString appends. The loop runs on to find an equal height anywhere.
        if (place == -1 && (height > 0 ? other > height : other < height))
            place = i;
    }
    const int index = InsertString(place, std::to_wstring(points));
    SetItemData(index, uintptr_t(height));
    return index;
}

int32_t QVxFontSizeCombo::GetHeight(int index) const
{
    if (index == -1)
        index = GetCurSel();
    if (index == CB_ERR)
        index = FindStringExact(-1, GetCurrentSize());
    if (index == CB_ERR) {
        CY size;
        GetPointSize(size);
        // CY counts ten-thousandths, so adding 5000 rounds to whole points: 11.5 is 115000 and
        // gives 12.
        if (const int64_t points = (size.int64 + 5000) / 10000; points > 0)
            return HeightOf(double(points));
        index = 0;
    }
    return static_cast<int32_t>(GetItemData(index));
}

void QVxFontSizeCombo::GetPointSize(CY& size) const
{
    double points = 0;
    std::wstring rest;
    const bool isNumber = ZExNumberParser::ExtractNumberFromString(GetCurrentSize(), points, rest) && rest.empty();
    // 10.5 is stored as 105000. Text behind the number gives 0, and the limit keeps the product
    // within 64 bits.
    size.int64 = isNumber && std::abs(points) < 1e9 ? std::llround(points * 10000) : 0;
}

void QVxFontSizeCombo::UpdateLogFont(LOGFONTW& font, int index) const
{
    font.lfHeight = GetHeight(index);
    // A width of 0 lets the system choose one that suits the height.
    font.lfWidth = 0;
}
