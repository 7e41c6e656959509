/*
 * Lets the user edit a text style, tells real edits from repeated choices, and sends the change to
 * the document. Show keeps the style in m_saved and fills the controls; NoticeChoice reads them
 * back through Store and marks the page dirty if the result differs from m_saved.
 * SetIsDirty(false) makes the current contents the new base for that comparison. Store leaves
 * alone what the controls can't express, such as an angle of 45 degrees. The sheet clears
 * selections before most requests, and adds a height that is new to the standard along with the
 * style's change.
 */
#include "Control/Styles/TextStyleSheet.h"

#include "Command/Text/Paragraphs/Resources.h"
#include "Command/Text/Resources.h"
#include "Control/Styles/Texts/Resources.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Style/StandardRequests.h"
#include "Windows/Text/TypedNumber.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/UIUtil.h"
#include "Ze/StandardStyle.h"

namespace {
constexpr COLORREF kTransparent = RGB(255, 0, 255);
constexpr int kWidestPercent = 32767;
// Heights within this distance count as the same when Process searches the list of the standard.
constexpr double kSameHeight = 0.001;

// One button of a group in which one is down. Its position in the table is what is stored: right
// is 2, and the last rotation is 3, which Store multiplies by 90 to get 270.
struct Toggle
{
    UINT id, picture;
    uint32_t tip;
};
constexpr Toggle kHorizontal[] = {{IDC_STYLE_TEXT_LEFT, IDB_TEXT_LEFT, MSG_TIP_TEXT_LEFT},
                                  {IDC_STYLE_TEXT_CENTER, IDB_TEXT_CENTER, MSG_TIP_TEXT_CENTER},
                                  {IDC_STYLE_TEXT_RIGHT, IDB_TEXT_RIGHT, MSG_TIP_TEXT_RIGHT}};
constexpr Toggle kVertical[] = {{IDC_STYLE_TEXT_TOP, IDB_TEXT_TOP, MSG_TIP_TEXT_TOP},
                                {IDC_STYLE_TEXT_MIDDLE, IDB_TEXT_MIDDLE, MSG_TIP_TEXT_MIDDLE},
                                {IDC_STYLE_TEXT_BOTTOM, IDB_TEXT_BOTTOM, MSG_TIP_TEXT_BOTTOM}};
constexpr Toggle kRotations[] = {{IDC_STYLE_TEXT_0, IDB_ROTATION_0, MSG_ROTATION_0},
                                 {IDC_STYLE_TEXT_90, IDB_ROTATION_90, MSG_ROTATION_90},
                                 {IDC_STYLE_TEXT_180, IDB_ROTATION_180, MSG_ROTATION_180},
                                 {IDC_STYLE_TEXT_270, IDB_ROTATION_270, MSG_ROTATION_270}};

// The position in this list is the value of lineSpacingType, so the order must not change: exact
// spacing, for instance, is 4.
const std::vector<QVxBitmapMenu::BitmapInfo>& LineSpacings()
{
    static const std::vector<QVxBitmapMenu::BitmapInfo> types{
        {IDB_SPACING_SINGLE, MSG_SPACING_SINGLE},
        {IDB_SPACING_DOUBLE, MSG_SPACING_DOUBLE},
        {IDB_SPACING_ONE_AND_HALF, MSG_SPACING_ONE_AND_HALF},
        {IDB_SPACING_MULTIPLE, MSG_SPACING_MULTIPLE},
        {IDB_SPACING_EXACT, MSG_SPACING_EXACT},
    };
    return types;
}

// An index past the end lifts all buttons. Show uses this for an angle that has no button.
template <size_t N> void CheckOne(std::array<QojButton, N>& buttons, size_t chosen)
{
    for (size_t i = 0; i < N; ++i)
        buttons[i].SetCheck(i == chosen);
}
// The given value when none is down.
template <size_t N> int GetChecked(const std::array<QojButton, N>& buttons, int fallback)
{
    const auto found = std::ranges::find_if(buttons, [](const QojButton& button) { return button.GetCheck() != 0; });
    return found == buttons.end() ? fallback : int(found - buttons.begin());
}
} // namespace

CString WIxTextWidthEdit::FindFault() const
{
    const CString text = CString(WithTypedSigns(GetText())).Trim();
    wchar_t* end = nullptr;
    // The end pointer shows what couldn't be read: "80x" leaves the x and is refused. Empty text
    // reads as 0 and a number too large as the largest long, and both are out of range.
    const long percent = std::wcstol(text.c_str(), &end, 10);
    return percent >= 1 && percent <= kWidestPercent && !*end ? CString()
                                                              : CString(JAxUtil::LoadJAxMessage(MSG_TEXT_WIDTH_RANGE));
}

// After the message it shows what it had.
bool WIxTextWidthEdit::CommitOnLeaving()
{
    return OnEndEditHandler(true) || !OnEndEditHandler(false);
}

WIxTextStylePage::WIxTextStylePage(ZOxSceneDoc* document)
    : QVxSubStylePage(IDD_TEXT_STYLE, IDC_TEXT_STYLE_COMMENTS, {}), m_document(document),
      m_lineSpacingType(this, LineSpacings(), IDB_SPACING_SINGLE, RGB(255, 255, 255))
{
}

void WIxTextStylePage::DoDataExchange(CDataExchange* exchange)
{
    QVxSubStylePage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_TEXT_STYLE_FACE, m_face);
    DDX_Control(exchange, IDC_TEXT_STYLE_BOLD, m_bold);
    DDX_Control(exchange, IDC_TEXT_STYLE_ITALIC, m_italic);
    DDX_Control(exchange, IDC_TEXT_STYLE_UNDERLINE, m_underline);
    DDX_Control(exchange, IDC_TEXT_STYLE_ITALIC_SYMBOLS, m_italicizeSymbols);
    // One loop serves both groups, so they must keep the same number of buttons, as must their
    // tables.
    for (size_t i = 0; i < m_horizontal.size(); ++i) {
        DDX_Control(exchange, int(kHorizontal[i].id), m_horizontal[i]);
        DDX_Control(exchange, int(kVertical[i].id), m_vertical[i]);
    }
    for (size_t i = 0; i < m_rotations.size(); ++i)
        DDX_Control(exchange, int(kRotations[i].id), m_rotations[i]);
    DDX_Control(exchange, IDC_TEXT_STYLE_COLOR, m_color);
    DDX_Control(exchange, IDC_TEXT_STYLE_WIDTH, m_width);
    DDX_Control(exchange, IDC_TEXT_STYLE_SPACING_TYPE, m_lineSpacingType);
}

BOOL WIxTextStylePage::OnInitDialog()
{
    const JAxScopedFlag showing(m_isShowing);
    const BOOL result = QVxSubStylePage::OnInitDialog();
    m_size.Attach(IDC_TEXT_STYLE_SIZE, this);
    m_lineSpacing.Attach(IDC_TEXT_STYLE_SPACING, this, false);
    CToolTipCtrl& tips = GetToolTipCtrl();
    const auto dress = [&](QojButton& button, const Toggle& toggle) {
        button.SetBitmap(toggle.picture, kTransparent);
        tips.AddTool(&button, JAxUtil::LoadJAxMessage(toggle.tip));
    };
    for (size_t i = 0; i < m_horizontal.size(); ++i) {
        dress(m_horizontal[i], kHorizontal[i]);
        dress(m_vertical[i], kVertical[i]);
    }
    for (size_t i = 0; i < m_rotations.size(); ++i)
        dress(m_rotations[i], kRotations[i]);
    for (const auto& [button, icon, tip] : {std::tuple(&m_bold, IDI_TEXT_BOLD, MSG_TIP_TEXT_BOLD),
                                            std::tuple(&m_italic, IDI_TEXT_ITALIC, MSG_TIP_TEXT_ITALIC),
                                            std::tuple(&m_underline, IDI_TEXT_UNDERLINE, MSG_TIP_TEXT_UNDERLINE)}) {
        button->SetIcon(UINT(icon));
        tips.AddTool(button, JAxUtil::LoadJAxMessage(tip));
    }
    tips.AddTool(&m_color, JAxUtil::LoadJAxMessage(MSG_TIP_TEXT_COLOR));
    m_lineSpacingType.SetToolTipCtrl(&tips);
    m_face.FillFontFaceList({});
    return result;
}

bool WIxTextStylePage::Show(const ZExTextStyleData& data)
{
    const JAxScopedFlag showing(m_isShowing);
    m_saved = data;
    // Kept apart from the box, which may not have this font. Store writes the name from here, so a
    // style whose font is unavailable keeps it until the user chooses another.
    m_faceName = data.face;
    if (!m_face.SelectFontFace(data.face, false))
        QVxFontUtil::PromptFontUnavailable(this, data.face);
    m_size.Offer(*m_document, &ZExStandardData::textHeights);
    m_size.ShowSize(data.size);
    m_bold.SetCheck(data.isBold);
    m_italic.SetCheck(data.isItalic);
    m_underline.SetCheck(data.isUnderlined);
    m_italicizeSymbols.SetCheck(data.italicizesSymbols);
    m_italicizeSymbols.EnableWindow(data.isItalic);
    CheckOne(m_horizontal, size_t(data.horizontal));
    CheckOne(m_vertical, size_t(data.vertical));
    // An angle of 270 gives 3 and presses the fourth button. 45 gives 0.5 and presses none, and so
    // does 360, as 4 is past the end. The tolerance below absorbs rounding.
    const double quarters = data.angle / 90;
    const bool isQuarter = std::abs(quarters - std::round(quarters)) < 1e-8;
    CheckOne(m_rotations, isQuarter ? size_t(std::lround(quarters)) : m_rotations.size());
    m_color.SetColor(data.isColorByLayer, data.color);
    // The small addition guards against cutting a percent off: 0.29 * 100 is slightly less than 29
    // as a double, and would be shown as 28.
    m_width.ShowText(std::to_wstring(int(data.aspectRatio * 100 + 0.001)));
    ShowLineSpacing(data.lineSpacingType);
    m_lineSpacing.SetValue(data.lineSpacing);
    return true;
}

// Sets the picture and the edit field together. It asks m_size for the kind of unit, so Show sets
// up the size before calling this.
void WIxTextStylePage::ShowLineSpacing(int type)
{
    m_lineSpacingType.SetSelected(type);
    m_lineSpacing.SetType(type, m_size.IsMetric());
}

// Changes data in place. Where the controls give no answer the value passed in stays, so callers
// must pass the style that is being edited and not an empty one.
void WIxTextStylePage::Store(ZExTextStyleData& data)
{
    data.face = m_faceName;
    data.size = m_size.GetSize();
    data.isBold = m_bold.GetCheck() != 0;
    data.isItalic = m_italic.GetCheck() != 0;
    data.isUnderlined = m_underline.GetCheck() != 0;
    data.italicizesSymbols = m_italicizeSymbols.GetCheck() != 0;
    data.horizontal = GetChecked(m_horizontal, data.horizontal);
    data.vertical = GetChecked(m_vertical, data.vertical);
    // With no button down the style has an angle that the buttons can't show, and it is kept.
    if (const int quarter = GetChecked(m_rotations, -1); quarter >= 0)
        data.angle = quarter * 90;
    data.isColorByLayer = m_color.GetIsByLayer();
    data.color = m_color.GetColor();
    // Compared with the same rounding as in Show. A ratio of 0.855 is shown as 85, and stays 0.855
    // as long as the field reads 85; only another number replaces it.
    if (const int percent = int(GetDlgItemInt(IDC_TEXT_STYLE_WIDTH)); // 0 while it can't be read
        percent && percent != int(data.aspectRatio * 100 + 0.001))
        data.aspectRatio = percent / 100.0;
    data.lineSpacingType = m_lineSpacingType.GetSelected();
    m_lineSpacing.GetValue(data.lineSpacing);
}

bool WIxTextStylePage::UpdateStyleData(bool isFinal)
{
    return AreTaken({&m_size, &m_lineSpacing, &m_width}, isFinal);
}

void WIxTextStylePage::SetIsDirty(bool isDirty)
{
    // What the controls hold now becomes the base for NoticeChoice. Without a window there are no
    // controls to read.
    if (!isDirty && m_hWnd)
        Store(m_saved);
    QVxSubStylePage::SetIsDirty(isDirty);
}

// To choose what is chosen already is no edit.
void WIxTextStylePage::NoticeChoice()
{
    // Starts from m_saved, so that values which Store leaves alone compare as equal. The mark is
    // only set here: going back to the old choice doesn't take it away.
    ZExTextStyleData data = m_saved;
    Store(data);
    if (data != m_saved)
        SetIsDirty(true);
}

// The buttons, the font and the color are missing here because OnCommand passes them to
// NoticeChoice, which compares values.
bool WIxTextStylePage::IsEdit(UINT id, UINT notification) const
{
    if (notification == EN_CHANGE)
        return id == IDC_TEXT_STYLE_WIDTH || id == IDC_TEXT_STYLE_SPACING;
    if (notification == CBN_SELCHANGE || notification == CBN_EDITCHANGE) // the box also tells when it only tidies up
        return id == IDC_TEXT_STYLE_SIZE && m_size.IsChanged();
    return false;
}

BOOL WIxTextStylePage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam), notification = HIWORD(wParam);
    const BOOL result = QVxSubStylePage::OnCommand(wParam, lParam);
    // While the code fills the controls, only the base class handles their commands. Otherwise
    // half-filled controls would be compared with m_saved.
    if (m_isShowing)
        return result;
    if (id == IDC_TEXT_STYLE_FACE && notification == CBN_SELCHANGE && m_face.GetCurSel() >= 0)
        m_face.GetLBText(m_face.GetCurSel(), m_faceName);
    if (id == IDC_TEXT_STYLE_ITALIC && notification == BN_CLICKED) {
        // Turning italics on also checks the box for symbols. Turning them off only disables that
        // box; its check stays and is still stored.
        if (m_italic.GetCheck())
            m_italicizeSymbols.SetCheck(TRUE);
        m_italicizeSymbols.EnableWindow(m_italic.GetCheck() != 0);
    }
    bool isByLayer = false;
    JOxColor color;
    // The two results aren't used: NoticeChoice finds out by comparison whether the color has
    // changed.
    if (id == IDC_TEXT_STYLE_COLOR && notification == BN_CLICKED)
        m_color.GetChosenColor(isByLayer, color);
    // Comes last because Store reads m_faceName and the box for symbols, which are brought up to
    // date above.
    if (notification == BN_CLICKED || notification == CBN_SELCHANGE)
        NoticeChoice();
    return result;
}

BOOL WIxTextStylePage::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if (id != ID_PICKED_BITMAP || code != CN_RELAYED_EVENT)
        return QVxSubStylePage::OnCmdMsg(id, code, extra, info);
    if (!m_isShowing) {
        // The edit field has to be set to the picked type before NoticeChoice reads its value.
        ShowLineSpacing(m_lineSpacingType.GetSelected());
        NoticeChoice();
    }
    return TRUE;
}

// What is selected may show the style, and is drawn anew.
JAxResult WIxTextStyleSheet::DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data)
{
    // A new style isn't used by anything yet, so for it the selections can stay.
    if (data.m_kind != QVxStylesRequestData::NewStyle) {
        document->GetPreSelectionSet()->RemoveAll();
        document->GetPreviewSelectionSet()->RemoveAll();
        // The document may have no UI and the UI no active command. Each step then gives null, and
        // there is nothing more to clear.
        ZOxCommand* const command = document->UI() ? document->UI()->GetActiveCommand() : nullptr;
        if (const SmartPtr<ZOxSelectionSet> picked = command ? command->GetSelectionSet() : nullptr)
            picked->RemoveAll();
    }
    return QVxSubStyleSheet::DoRequest(document, data);
}

JAxResult WIxTextStyleSheet::Process(ZOxSceneDoc* document, const SmartPtr<QVxStandardSubStyleRequestBase>& request,
                                     const ZExTextStyleData& values)
{
    const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(*document);
    const TQuRef<ZExTextStyle> style = TQuRefCast<ZExTextStyle>(m_style);
    int index = 0;
    // The plain request is enough when there is no standard, when the size is the one the style
    // has already, or when the standard lists it. Without an existing style only the list decides.
    // With heights of 0.25 and 0.5, a changed size of 0.35 goes on to the lines below.
    if (!standard || (style && style->GetFontSize() == values.size) ||
        QVxFontSizeCombo::FindSizeInList(standard->GetData().textHeights, values.size, kSameHeight, index))
        return document->ProcessChangeRequest(*request);
    // Both changes are processed as one request, the style first and then the height that the
    // standard gains.
    ZOxCompositChangeRequest both(TQU_CHANGES_MODEL);
    both.AddRequest(request);
    both.AddRequest(MakeCounted<WIxStandardAddTextHeightRequest>(standard, values.size));
    return document->ProcessChangeRequest(both);
}
