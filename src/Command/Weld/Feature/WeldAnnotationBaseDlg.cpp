/*
 * Edits the welding symbol of a weld dialog: the kinds of weld on both sides of the line, their
 * dimensions, contours and methods, and the marks that belong to the symbol as a whole. The weld
 * data lead: handlers write a change into m_data or a side, then either call SetDialogValues,
 * which fills the controls from the data and lays them out anew, or refresh the few controls
 * concerned and call TellChange. CreateModeless merges two templates, OnInitDialog fills the
 * lists, and from then on m_isReady lets edits through. While the dialog writes to its own
 * controls, m_isUpdating keeps their notifications from being taken for input.
 */
#include "Command/Weld/Feature/WeldAnnotationBaseDlg.h"

#include "Command/Weld/Feature/Resources.h"
#include "Command/Weld/Resources.h"
#include "Command/Weld/WeldingSymbolDlgState.h"
#include "Control/Common/Resources.h"
#include "MFC/App.h"
#include "MFC/ExtensionModule.h"
#include "Util/DialogUtil.h"
#include "Ze/Weld/Resources.h"
#include "Ze/Weld/SubWelding.h"

#include <limits>

IMPLEMENT_DYNAMIC(QVxWeldAnnotationBaseDlg, QVxDialog)

BEGIN_MESSAGE_MAP(QVxWeldAnnotationBaseDlg, QVxDialog)
ON_BN_CLICKED(IDC_WELDING_ALL_AROUND, OnAllAroundBtn)
ON_BN_CLICKED(IDC_WELDING_FLAG, OnFlagCheck)
ON_BN_CLICKED(IDC_WELDING_NOTE, OnNoteCheck)
ON_EN_CHANGE(IDC_WELDING_TAIL_NOTE, OnChangeTailNote)
ON_BN_CLICKED(IDC_WELDING_SWAP, OnSwapSymbolSides)
ON_BN_CLICKED(IDC_WELDING_SPACER, OnWeldSpacer)
ON_BN_CLICKED(IDC_WELDING_APPLY, OnApply)
ON_BN_CLICKED(IDC_WELD_SYMBOL_SWITCH, OnSymbolSwitch)
ON_CBN_SELCHANGE(IDC_WELD_EXTENTS, OnChangeExtents)
ON_FRAMEWORK_EVENT(ID_PICKED_BITMAP, OnPickedBitmap)
END_MESSAGE_MAP()

struct QVxWeldAnnotationBaseDlg::SideIds
{
    // Also picks the id of a dimension field, since each QVxWeldSide::Field has one id per side.
    bool isArrow;
    // labels is the first of kLabelsOfSide consecutive ids, which Row counts up from; the others
    // name one control each.
    UINT symbol, link, labels, contour, method, secondary, secondaryContour, secondaryMethod, brazing;
};
constexpr QVxWeldAnnotationBaseDlg::SideIds QVxWeldAnnotationBaseDlg::kArrow{
    .isArrow = true,
    .symbol = IDC_WELDING_ARROW_SYMBOL,
    .link = IDC_WELDING_ARROW_LINK,
    .labels = IDC_WELDING_ARROW_LABELS,
    .contour = IDC_WELDING_ARROW_CONTOUR,
    .method = IDC_WELDING_ARROW_METHOD,
    .secondary = IDC_WELDING_ARROW_SECONDARY,
    .secondaryContour = IDC_WELDING_ARROW_SECONDARY_CONTOUR,
    .secondaryMethod = IDC_WELDING_ARROW_SECONDARY_METHOD,
    .brazing = IDC_WELDING_ARROW_BRAZED};
constexpr QVxWeldAnnotationBaseDlg::SideIds QVxWeldAnnotationBaseDlg::kOther{
    .isArrow = false,
    .symbol = IDC_WELDING_OTHER_SYMBOL,
    .link = IDC_WELDING_OTHER_LINK,
    .labels = IDC_WELDING_OTHER_LABELS,
    .contour = IDC_WELDING_OTHER_CONTOUR,
    .method = IDC_WELDING_OTHER_METHOD,
    .secondary = IDC_WELDING_OTHER_SECONDARY,
    .secondaryContour = IDC_WELDING_OTHER_SECONDARY_CONTOUR,
    .secondaryMethod = IDC_WELDING_OTHER_SECONDARY_METHOD,
    .brazing = IDC_WELDING_OTHER_BRAZED};

namespace {
// A layout may hold at most this many signs. Row::AddSign takes the next label id without
// counting, and LayOutSide shows and hides just these eight.
constexpr int kLabelsOfSide = 8;
constexpr int kContourHeight = 16, kContourWidth = 25;
constexpr wchar_t kPictureFile[] = L"QvRes.dll";

constexpr QVxDialogContextualCommandPair kWeldCommands[] = {
    {IDOK, ZOX_CONTEXTUAL_OK, false, IDOK},
    {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, IDCANCEL},
    {IDC_WELDING_APPLY, ZOX_CONTEXTUAL_APPLY, false, IDC_WELDING_APPLY}};

// Pictures in popups, and what they stand for.
struct Form
{
    // The number that the weld data use. It isn't the place in the table: the staggers stand in
    // the order 0, 5, 4, 6, which is the order of the popup.
    int type;
    UINT bitmap;
    uint32_t tip;
};
// The first entry of each table must stay in front and keep type 0, because BitmapOf falls back on
// its picture and TypeOf on the number 0.
constexpr Form kIdentLines[] = {{0, IDB_WELD_NO_IDENT_LINE, MSG_WELD_NO_IDENT_LINE},
                                {1, IDB_WELD_IDENT_LINE_ABOVE, MSG_WELD_IDENT_LINE_ABOVE},
                                {2, IDB_WELD_IDENT_LINE_BELOW, MSG_WELD_IDENT_LINE_BELOW}},
               kStaggers[] = {{0, IDB_WELD_NOT_STAGGERED, MSG_WELD_NOT_STAGGERED},
                              {5, IDB_WELD_STAGGERED_MIDDLE, MSG_WELD_STAGGERED_MIDDLE},
                              {4, IDB_WELD_STAGGERED, MSG_WELD_STAGGERED},
                              {6, IDB_WELD_STAGGERED_OTHER, MSG_WELD_STAGGERED_OTHER}};

// Keeps the order of the table, so that reordering the entries reorders the popup without touching
// the numbers in the data.
std::vector<QVxBitmapMenu::BitmapInfo> PicturesOf(std::span<const Form> forms)
{
    std::vector<QVxBitmapMenu::BitmapInfo> pictures;
    for (const Form& form : forms)
        pictures.push_back({.bitmapId = form.bitmap, .tooltipId = form.tip});
    return pictures;
}

// A type that the table lacks gets the first picture. For kStaggers, 4 gives IDB_WELD_STAGGERED,
// while 3 isn't found and gives IDB_WELD_NOT_STAGGERED.
UINT BitmapOf(std::span<const Form> forms, int type)
{
    const auto found = std::ranges::find(forms, type, &Form::type);
    return found == forms.end() ? forms.front().bitmap : found->bitmap;
}

// The way back from the picture that a popup reports to the number for the data; an unknown
// picture gives 0.
int TypeOf(std::span<const Form> forms, UINT bitmap)
{
    const auto found = std::ranges::find(forms, bitmap, &Form::bitmap);
    return found == forms.end() ? 0 : found->type;
}

// While a text is typed it isn't touched.
void SetTextIfOther(CWnd& window, const CString& text)
{
    CString present;
    window.GetWindowText(present);
    // Setting the text moves the caret of an edit control to the start, so a refresh in the middle
    // of typing would put the next character in the wrong place.
    if (present != text)
        window.SetWindowText(text);
}
} // namespace

QVxWeldAnnotationBaseDlg::SideControls::SideControls(QVxWeldData& data, const SideIds& ids)
    : side(data, ids.isArrow), ids(ids), contour(5, kContourHeight, kContourWidth, kPictureFile),
      secondaryContour(5, kContourHeight, kContourWidth, kPictureFile)
{
}

// begin and end are called by OnNotify on the owning QVxWeldDialogState: begin when the user
// presses the button, end when the user releases it.
QVxWeldAnnotationBaseDlg::SelectStep::SelectStep(UINT id, EStep begin, EStep end)
    : id(id), begin(begin), end(end), button(IDB_SELECT_BUTTON)
{
}

// Keeps templateId in m_ownTemplate, because CreateModeless doesn't use that template as it is but
// merges the symbol's controls into it.
QVxWeldAnnotationBaseDlg::QVxWeldAnnotationBaseDlg(UINT templateId, QVxWeldData& data, ZOxComplexState* owner,
                                                   CWnd* parent)
    : QVxDialog(templateId, owner, parent), m_data(data), m_ownTemplate(templateId), m_select(IDB_SELECT_BUTTON),
      m_identLine(nullptr, PicturesOf(kIdentLines), IDB_WELD_NO_IDENT_LINE, QojBitmapStatic::kTransparentColorMagenta),
      m_stagger(nullptr, PicturesOf(kStaggers), IDB_WELD_NOT_STAGGERED, QojBitmapStatic::kTransparentColorMagenta),
      m_arrow(data, kArrow), m_other(data, kOther)
{
}

QVxWeldAnnotationBaseDlg::~QVxWeldAnnotationBaseDlg() = default;

// Gives null when the notify target isn't a weld dialog state, so callers test the result before
// they use it.
QVxWeldDialogState* QVxWeldAnnotationBaseDlg::GetDialogState() const
{
    return dynamic_cast<QVxWeldDialogState*>(GetNotifyTarget());
}

// Without such an owner, or when it has no version to tell, the greatest int is returned, so the
// symbol counts as the newest.
int QVxWeldAnnotationBaseDlg::GetSymbolVersion() const
{
    const auto* owner = dynamic_cast<const WOxWeldingSymbolDlgState*>(GetNotifyTarget());
    const std::optional<int> version = owner ? owner->GetSymbolVersion() : std::nullopt;
    return version.value_or(std::numeric_limits<int>::max());
}

// --- Making ----------------------------------------------------------------------------------------------------------

// The symbol's part comes between the dialog's own controls and its buttons.
BOOL QVxWeldAnnotationBaseDlg::CreateModeless()
{
    // Both templates are looked up in the module found for the dialog's own one. If either is
    // missing no window is made.
    const HMODULE module = AfxFindResourceHandle(m_ownTemplate, RT_DIALOG);
    std::optional<DialogTemplate> dialog = FindDialogTemplate(module, m_ownTemplate);
    const std::optional<DialogTemplate> symbol = FindDialogTemplate(module, IDD_WELD_ANNOTATION);
    if (!dialog || !symbol)
        return FALSE;
    // OK must be in the template and be the first of its buttons. What stands before it keeps its
    // place, and everything from it on moves down below the symbol.
    const auto ok = std::ranges::find(dialog->controls, UINT(IDOK), &DialogControl::id);
    constexpr int kSwitchHeight = 13, kAboveButtons = 4;
    const bool hasSwitch = std::ranges::count(dialog->controls, UINT(IDC_WELD_SYMBOL_SWITCH), &DialogControl::id) != 0;
    // In dialog units. With OK at y 100 and a symbol 80 high, a dialog with the switch has top 113
    // and m_symbolHeight 93, which leaves a row for the switch. Without it they are 96 and 76.
    // Either way OK ends up right below the symbol, at 193 or 176.
    const int top = ok->y + (hasSwitch ? kSwitchHeight : -kAboveButtons);
    m_symbolHeight = top + symbol->cy - ok->y;
    // The tab order follows the order in the template, so the symbol's controls have to go in
    // before OK and not just be appended.
    std::vector<DialogControl> controls(dialog->controls.begin(), ok);
    for (DialogControl control : symbol->controls) {
        control.y += top;
        // Fold shows and hides the symbol by this list.
        m_symbolControls.push_back(control.id);
        controls.push_back(std::move(control));
    }
    for (auto button = ok; button != dialog->controls.end(); ++button) {
        button->y += m_symbolHeight;
        controls.push_back(*button);
    }
    dialog->controls = std::move(controls);
    dialog->cy += m_symbolHeight;
    return CreateIndirect(*dialog, AfxGetMainWnd(), module);
}

void QVxWeldAnnotationBaseDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    // A derived dialog may do without this button. DDX_Control fails on a control that isn't
    // there, so the test has to come first.
    if (GetDlgItem(IDC_WELDING_SELECT))
        DDX_Control(exchange, IDC_WELDING_SELECT, m_select);
    // The steps must be in the list before the exchange runs, and their ids in the template. A
    // later exchange, as from OnApply, finds the buttons attached and leaves them so.
    for (SelectStep& step : m_selectSteps)
        DDX_Control(exchange, int(step.id), step.button);
    DDX_Control(exchange, IDC_WELDING_LINE_PICTURE, m_linePicture);
    DDX_Control(exchange, IDC_WELDING_TAIL_PICTURE, m_tailPicture);
    DDX_Control(exchange, IDC_WELDING_SPACER_PICTURE, m_spacerPicture);
    DDX_Control(exchange, IDC_WELDING_ALL_AROUND, m_allAround);
    DDX_Control(exchange, IDC_WELDING_FLAG, m_flag);
    DDX_Control(exchange, IDC_WELDING_SWAP, m_swap);
    DDX_Control(exchange, IDC_WELDING_IDENT_LINE, m_identLine);
    DDX_Control(exchange, IDC_WELDING_STAGGER, m_stagger);
    for (SideControls* side : {&m_arrow, &m_other}) {
        const SideIds& ids = side->ids;
        DDX_Control(exchange, int(ids.symbol), side->symbol);
        DDX_Control(exchange, int(ids.secondary), side->secondary);
        DDX_Control(exchange, int(ids.contour), side->contour);
        DDX_Control(exchange, int(ids.secondaryContour), side->secondaryContour);
        DDX_Control(exchange, int(ids.method), side->method);
        DDX_Control(exchange, int(ids.secondaryMethod), side->secondaryMethod);
        DDX_Control(exchange, int(ids.link), side->link);
    }
}

BOOL QVxWeldAnnotationBaseDlg::OnInitDialog()
{
    // The exchange has to have attached the control members by the end of this call, since the
    // lines below use their windows.
    QVxDialog::OnInitDialog();
    m_identLine.SetToolTipCtrl(&GetToolTip());
    m_stagger.SetToolTipCtrl(&GetToolTip());
    m_linePicture.SetBitmap(IDB_WELDING_LINE);
    m_tailPicture.SetBitmap(IDB_WELDING_TAIL);
    m_swap.SetIcon(IDI_WELD_SWAP);
    SetTip(IDC_WELDING_FLAG, MSG_WELD_NAME_FIELD_WELD);
    SetTip(IDC_WELDING_ALL_AROUND, MSG_WELDING_ALL_AROUND);
    SetTip(IDC_WELDING_SWAP, MSG_WELDING_SWAP);
    SetTip(IDC_WELDING_SPACER, MSG_WELD_SPACER_TIP);
    SetTip(IDC_WELDING_NOTE, MSG_WELD_NOTE_BOX_TIP);

    // In such a standard the side of the arrow is above the line.
    if (!m_isEditing && ZExWeldSymbolData::IsArrowOtherSwapNeeded(m_data.GetStandardType()))
        m_data.SwapSymbolTypes();
    // Comes after the swap above, because InitSide hands the symbol list the type that the side
    // has at that moment.
    InitSide(m_arrow);
    InitSide(m_other);
    if (const CString name = m_data.GetFeatureName(); !name.IsEmpty()) {
        CString title;
        GetWindowText(title);
        SetWindowText(title + L" " + JAxUtil::LoadJAxMessage(MSG_WELDING_OF) + L" " + name);
    }
    // From here on OnCommand and OnChangeTailNote accept edits and UpdatePreview reaches the
    // owner. SetDialogValues may run after it, as it guards its own writes with m_isUpdating.
    m_isReady = true;
    SetDialogValues();
    return TRUE;
}

// Fills the lists and tips, which need the window but not the current dimensions. The values
// themselves come later through SetDialogValues, after both sides have their lists.
void QVxWeldAnnotationBaseDlg::InitSide(SideControls& side)
{
    std::vector<uint32_t> types, bitmaps;
    std::vector<CString> names;
    std::vector<QVxBitmapComboItem> contours;
    if (side.ids.isArrow) {
        m_data.GetArrowSideSymbolList(types, bitmaps, names, GetSymbolVersion());
        m_data.GetArrowSideContourList(contours);
    } else {
        m_data.GetOtherSideSymbolList(types, bitmaps, names, GetSymbolVersion());
        m_data.GetOtherSideContourList(contours);
    }
    constexpr CSize kSymbol(32, 16);
    side.symbol.CreateImageList(kSymbol.cx, kSymbol.cy, RGB(0xFF, 0xFF, 0xFF));
    side.symbol.SetSymbols({types.begin(), types.end()}, {bitmaps.begin(), bitmaps.end()}, names,
                           int(side.side.GetType()));
    side.secondary.SetIcon(side.ids.isArrow ? IDI_WELDING_FILLET_BELOW : IDI_WELDING_FILLET_ABOVE);
    side.contour.FillStyleList(contours, 0);
    side.secondaryContour.FillStyleList(contours, 0);
    std::vector<uint32_t> methods;
    m_data.GetFinishingMethodList(methods);
    for (CComboBox* combo : {&side.method, &side.secondaryMethod}) {
        // The empty entry at index 0 stands for no method; ShowSide selects it for an empty or
        // unknown text.
        combo->AddString(L"");
        for (const uint32_t method : methods)
            combo->AddString(JAxUtil::LoadJAxMessage(method));
    }
    SetTip(side.ids.symbol, MSG_WELD_SYMBOL_TIP);
    SetTip(side.ids.secondary, MSG_WELDING_SECONDARY);
    for (const UINT id : {side.ids.contour, side.ids.secondaryContour})
        SetTip(id, MSG_WELD_CONTOUR);
    for (const UINT id : {side.ids.method, side.ids.secondaryMethod})
        SetTip(id, MSG_WELD_METHOD);
    for (const QVxWeldSide::Field& field : QVxWeldSide::GetFields())
        SetTip(field.GetId(side.ids.isArrow), field.tip);
}

// --- For derived dialogs ---------------------------------------------------------------------------------------------

QVxSelectButton& QVxWeldAnnotationBaseDlg::AddSelectButton(UINT id, EStep begin, EStep end)
{
    // To be called before the data exchange, which attaches the button to its window. The
    // reference lets the derived dialog work with the button directly.
    return m_selectSteps.emplace_back(id, begin, end).button;
}

void QVxWeldAnnotationBaseDlg::EnableApplyButton(bool on)
{
    GetDlgItem(IDC_WELDING_APPLY)->EnableWindow(on);
}

// May be called again and again for one control, as LayOutSide does when the meaning of a field
// changes. The text already registered decides: none adds the tool, another one is replaced, and
// the same one is left alone, so no control is registered twice.
void QVxWeldAnnotationBaseDlg::SetTip(UINT id, uint32_t message)
{
    CWnd* control = GetDlgItem(int(id));
    const CString text = JAxUtil::LoadJAxMessage(message);
    CString present;
    GetToolTip().GetText(present, control);
    if (present.IsEmpty())
        GetToolTip().AddTool(control, text);
    else if (present != text)
        GetToolTip().UpdateTipText(text, control);
}

void QVxWeldAnnotationBaseDlg::ShowControls(std::initializer_list<UINT> ids, bool show)
{
    // Ids that this dialog lacks are skipped. Controls are disabled as well as hidden, because a
    // hidden control that is still enabled can be reached by its mnemonic.
    for (const UINT id : ids)
        if (CWnd* control = GetDlgItem(int(id))) {
            control->EnableWindow(show);
            control->ShowWindow(show ? SW_SHOW : SW_HIDE);
        }
}

void QVxWeldAnnotationBaseDlg::UpdatePreview()
{
    // Before OnInitDialog is through, or without a weld dialog state as owner, nothing is updated.
    if (QVxWeldDialogState* owner = m_isReady ? GetDialogState() : nullptr)
        owner->UpdatePreviewGraphics();
}

bool QVxWeldAnnotationBaseDlg::IsValidRealValue(QVxRealEditCtrl& edit) const
{
    // An empty field passes at once. Any other text needs valid units, a value in range and
    // content that can be parsed.
    return edit.IsEmptyValue() || (edit.AreUnitsValid(nullptr) && edit.IsRangeValid() && edit.IsContentParseable());
}

void QVxWeldAnnotationBaseDlg::FillExtents(std::initializer_list<QVxWeldData::EWeldExtentType> types)
{
    CComboBox combo;
    combo.Attach(GetDlgItem(IDC_WELD_EXTENTS)->m_hWnd);
    // The type goes along as item data, so a derived dialog can offer any selection in any order
    // and OnChangeExtents still reads the right type.
    for (const QVxWeldData::EWeldExtentType type : types)
        QVxDialogUtil::AddStringWithData(combo,
                                         JAxUtil::LoadJAxMessage(type == QVxWeldData::FromTo ? MSG_WELDING_BETWEEN
                                                                 : type == QVxWeldData::ByLength
                                                                     ? MSG_WELDING_BY_LENGTH
                                                                     : MSG_WELDING_THROUGH_ALL),
                                         uintptr_t(type));
    QVxDialogUtil::SetCurSelData(combo, uintptr_t(m_data.GetArrowExtentType()));
    // Gives the window back. The destructor of an attached CComboBox would destroy the control in
    // the dialog.
    combo.Detach();
    SetTip(IDC_WELD_FROM, MSG_WELDING_FROM);
    SetTip(IDC_WELD_TO, MSG_WELDING_TO);
}

void QVxWeldAnnotationBaseDlg::OnChangeExtents()
{
    const auto* combo = static_cast<CComboBox*>(GetDlgItem(IDC_WELD_EXTENTS));
    const auto type = QVxWeldData::EWeldExtentType(combo->GetItemData(combo->GetCurSel()));
    // Choosing the present type again ends here, so the owner isn't told of a change that is none.
    if (combo->GetCurSel() < 0 || type == m_data.GetArrowExtentType())
        return;
    m_data.SetArrowExtentType(type);
    // The data hold this as a flag beside the type, and the two have to agree. Both are set before
    // the owner and the derived dialog are told, so that these find the new state.
    m_data.SetArrowExtentsThruAll(type == QVxWeldData::ThroughAll);
    if (QVxWeldDialogState* owner = GetDialogState())
        owner->ChangeExtents();
    OnExtentsChanged();
}

// --- Folding ---------------------------------------------------------------------------------------------------------

void QVxWeldAnnotationBaseDlg::OnSymbolSwitch()
{
    const bool unfold = IsDlgButtonChecked(IDC_WELD_SYMBOL_SWITCH);
    UnfoldSymbol(unfold);
    if (!unfold) {
        // Folding may have hidden the control that the user was in, so the owner is told that the
        // switch has the focus now.
        QVxDialogFocusChangeData change(0, IDC_WELD_SYMBOL_SWITCH);
        NotifyTarget(DIALOG_FOCUS_CHANGED, &change);
    }
}

void QVxWeldAnnotationBaseDlg::UnfoldSymbol(bool unfold)
{
    // Changes nothing after a click on the switch, but keeps it in step when other code folds or
    // unfolds.
    CheckDlgButton(IDC_WELD_SYMBOL_SWITCH, unfold);
    m_data.SetCreateWeldFeatureAndSymbol(unfold);
    // Must come before SetDialogValues, which skips the layout while m_isFolded is set. Unfolding
    // first shows all the symbol's controls, and the layout then hides those that this weld has no
    // use for.
    Fold(!unfold);
    SetDialogValues(); // a side can be linked to this weld only when both are made
}

void QVxWeldAnnotationBaseDlg::Fold(bool isFolded)
{
    // Folding twice would move the buttons and shrink the window twice, so a call that changes
    // nothing ends here.
    if (std::exchange(m_isFolded, isFolded) == isFolded)
        return;
    // m_symbolHeight is in dialog units and MapDialogRect turns it into pixels. Where a unit is 2
    // pixels high, 93 units become 186: folding moves the buttons up by 186 and takes as much off
    // the window, unfolding adds it again.
    CRect window, symbol(0, 0, 0, m_symbolHeight);
    MapDialogRect(symbol);
    const int height = isFolded ? -symbol.Height() : symbol.Height();

    for (const UINT id : m_symbolControls)
        ShowControls({id}, !isFolded); // fields follow in ShowAndHideControls
    for (const int id : {int(IDOK), int(IDCANCEL), int(IDC_WELDING_APPLY)})
        if (CWnd* button = GetDlgItem(id)) {
            CRect place;
            button->GetWindowRect(place);
            ScreenToClient(place);
            place.OffsetRect(0, height);
            button->MoveWindow(place);
        }
    GetWindowRect(window);
    window.bottom += height;
    MoveWindow(window);
}

// --- What the data say -----------------------------------------------------------------------------------------------

void QVxWeldAnnotationBaseDlg::SetDialogValues()
{
    // Lets the data be changed and this be called before there is a window.
    if (!m_hWnd)
        return;
    // Remembers the old value instead of just clearing the flag at the end, so that a call within
    // another update doesn't end the guard too early.
    const bool wasUpdating = std::exchange(m_isUpdating, true);
    // The order counts: ShowLinks may drop a link and refreshes the linked data that ShowSide then
    // displays, and the layout reads the selected contours, which ShowSide sets.
    ShowLinks();
    for (SideControls* side : {&m_arrow, &m_other})
        ShowSide(*side);
    ShowSymbol();
    ShowAndHideControls();
    m_isUpdating = wasUpdating;
    // Told last, when data and controls agree again and the guard is back to what it was.
    TellChange();
}

void QVxWeldAnnotationBaseDlg::ShowLinks()
{
    // Only a fillet can be linked. Links of other types go before the lists are built, so that the
    // weld they held is on offer to the other side at once.
    for (SideControls* side : {&m_arrow, &m_other})
        if (side->side.GetType() != WIxSym::Fillet)
            side->side.SetLink({});
    const CString arrowLink = m_arrow.side.GetLink(), otherLink = m_other.side.GetLink();
    for (SideControls* each : {&m_arrow, &m_other}) {
        // No weld is linked to both sides.
        const CString& taken = each == &m_arrow ? otherLink : arrowLink;
        // The text for no link must stay at index 0, since OnLinkChosen takes anything above 0 for
        // a link.
        std::vector<CString> names{JAxUtil::LoadJAxMessage(MSG_WELDING_NO_LINK)};
        // This entry is offered whether or not the other side has it too; only the consumed welds
        // are checked against the other side's link.
        if (m_data.IsCreateWeldFeatureAndSymbol())
            names.push_back(QVxWeldData::GetLinkText());
        for (const TQuRef<KYxWeldFeature>& weld : m_data.GetConsumedFeatures())
            if (weld && taken != weld->GetName())
                names.push_back(weld->GetName());

        CComboBox& combo = each->link;
        std::vector<CString> present(size_t(combo.GetCount()));
        for (int i = 0; i < combo.GetCount(); ++i)
            combo.GetLBText(i, present[size_t(i)]);
        // Refilling would drop the selection and disturb an open list, so it is done only when the
        // names differ.
        if (present != names) {
            combo.ResetContent();
            for (const CString& name : names)
                combo.AddString(name);
        }
        const CString link = each->side.GetLink();
        const auto found = std::ranges::find(names, link);
        // With the entries no link, this weld and Weld1, the link Weld1 selects index 2. A link
        // that is no longer in the list selects 0 and is removed from the side, and a name equal
        // to the first entry doesn't count as a link.
        const bool isLinked = !link.IsEmpty() && found != names.end() && found != names.begin();
        combo.SetCurSel(isLinked ? int(found - names.begin()) : 0);
        if (!isLinked)
            each->side.SetLink({});
        // Comes after the link is settled, so that the side's linked data match the link that
        // stays.
        each->side.UpdateLinkData();
    }
}

void QVxWeldAnnotationBaseDlg::ShowSide(SideControls& controls)
{
    const QVxWeldSide& side = controls.side;
    controls.symbol.SelectSymbol(int(side.GetType()));
    for (const QVxWeldSide::Field& field : QVxWeldSide::GetFields())
        SetTextIfOther(*GetDlgItem(int(field.GetId(side.IsArrow()))), side.GetValue(field.value));

    const auto selectMethod = [](CComboBox& combo, const CString& text) {
        // The search covers the whole list and matches the beginning of an entry. When nothing is
        // found it yields -1, which the line below turns into 0, the empty entry.
        const int found = text.IsEmpty() ? 0 : combo.FindString(-1, text);
        combo.SetCurSel(std::max(0, found));
    };
    selectMethod(controls.method, side.GetValue(Side::Method));
    selectMethod(controls.secondaryMethod, side.GetValue(Side::SecondaryMethod));
    // A contour that the list doesn't have yields a negative result, and the first entry is shown
    // instead. The data aren't changed by that.
    if (controls.contour.SetCurSel(side.GetContour()) < 0)
        controls.contour.SetCurSel(0);
    if (controls.secondaryContour.SetCurSel(side.GetSecondaryContour()) < 0)
        controls.secondaryContour.SetCurSel(0);
    controls.secondary.SetCheck(side.HasSecondary());
    CheckDlgButton(int(controls.ids.brazing), side.IsBrazed());
}

void QVxWeldAnnotationBaseDlg::ShowAllAround()
{
    const int state = m_data.GetAllAround();
    m_allAround.SetIcon(state == ZExSubWeldingData::AroundOfWeld         ? IDI_WELD_AROUND
                        : state == ZExSubWeldingData::OnThreeSidesOfWeld ? IDI_WELD_AROUND_PART
                                                                         : IDI_WELD_NOT_AROUND);
    // The button has two states but the data three. It is down for both kinds of around, and the
    // icon tells them apart.
    m_allAround.SetCheck(state != ZExSubWeldingData::NotAround);
}

void QVxWeldAnnotationBaseDlg::ShowSymbol()
{
    ShowAllAround();
    m_flag.SetIcon(m_data.IsFieldWeld() ? IDI_WELD_FLAG : IDI_WELD_NO_FLAG);
    m_flag.SetCheck(m_data.IsFieldWeld());
    SetTextIfOther(*GetDlgItem(IDC_WELDING_TAIL_NOTE), m_data.GetTailNote());
    CheckDlgButton(IDC_WELDING_NOTE, m_data.HasNote());
    m_identLine.SetCurrentBitmap(BitmapOf(kIdentLines, m_data.GetIdentLineType()));
}

void QVxWeldAnnotationBaseDlg::UpdateStagger()
{
    // A stagger needs fillets on both sides. When one of them changes to another type the number
    // in the data is set to 0, so it doesn't come back when the fillet does.
    const bool canStagger = m_arrow.side.GetType() == WIxSym::Fillet && m_other.side.GetType() == WIxSym::Fillet;
    if (!canStagger)
        m_data.SetStaggerType(0);
    m_stagger.EnableWindow(canStagger);
    m_stagger.SetCurrentBitmap(BitmapOf(kStaggers, m_data.GetStaggerType()));
}

void QVxWeldAnnotationBaseDlg::UpdateSpacer()
{
    // Relies on the order of WIxSym: all types from VGroove to JGroove count as grooves, so a type
    // put between them is included.
    const auto isGroove = [](const SideControls& side) {
        return side.side.GetType() >= WIxSym::VGroove && side.side.GetType() <= WIxSym::JGroove;
    };
    // The spacer exists only with the ANSI standard and grooves on both sides. Once that no longer
    // holds it is cleared in the data too, not just greyed.
    const bool isOffered = m_data.GetStandardType() == ZExStandardData::Ansi && isGroove(m_arrow) && isGroove(m_other);
    if (!isOffered)
        m_data.SetSpacer(false);
    GetDlgItem(IDC_WELDING_SPACER)->EnableWindow(isOffered);
    CheckDlgButton(IDC_WELDING_SPACER, m_data.IsSpacer());
    m_spacerPicture.SetBitmap(!isOffered          ? IDB_WELD_SPACER_GREYED
                              : m_data.IsSpacer() ? IDB_WELD_SPACER_ON
                                                  : IDB_WELD_SPACER_OFF);
}

// --- Which fields there are ------------------------------------------------------------------------------------------

// Places controls one behind the other. What isn't placed is hidden, and what stays doesn't lose the focus.
class QVxWeldAnnotationBaseDlg::Row
{
public:
    Row(const QVxWeldAnnotationBaseDlg& dialog, const SideIds& ids) : m_dialog(dialog), m_label(ids.labels)
    {
        CRect symbol, unit(0, 0, kGap, kHeight);
        dialog.GetDlgItem(int(ids.symbol))->GetWindowRect(symbol);
        dialog.ScreenToClient(symbol);
        dialog.MapDialogRect(unit);
        CRect link;
        dialog.GetDlgItem(int(ids.link))->GetWindowRect(link);
        dialog.ScreenToClient(link);
        m_gap = unit.Width();
        m_height = unit.Height();
        // The row starts right of the link list and level with the middle of the symbol list, in
        // client pixels. With a link list that ends at 200 and a gap of 2, the first control is
        // placed at 204.
        m_left = m_x = link.right + 2 * m_gap;
        m_middle = symbol.CenterPoint().y;
    }

    void Add(UINT id)
    {
        CWnd* control = m_dialog.GetDlgItem(int(id));
        CRect place;
        control->GetWindowRect(place);
        // Centred on the line, so that fields, labels and lists of different heights align. With
        // m_middle 50, a control 20 high gets its top at 40; if it is 30 wide and stands at 204,
        // the next one comes at 236 with a gap of 2.
        const CPoint corner(m_x, m_middle - place.Height() / 2);
        m_dialog.ScreenToClient(place);
        if (place.TopLeft() != corner)
            control->SetWindowPos(nullptr, corner.x, corner.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        m_x += place.Width() + m_gap;
        m_placed.push_back(id);
    }
    void AddSign(wchar_t sign)
    {
        m_dialog.GetDlgItem(int(m_label))->SetWindowText(std::wstring(1, sign));
        // Uses up one label for each sign, even if the same sign occurs twice, because a label can
        // stand in one place only.
        Add(m_label++);
    }
    // Reads a layout character by character: one that is the code of a field places that field,
    // any other one is shown as it is on a label. If a and b were codes and x not, "axb" would
    // give a field, a label with x and another field.
    void AddFields(const std::wstring& codes, bool isArrow, bool isSecondary)
    {
        for (const wchar_t code : codes) {
            const auto fields = QVxWeldSide::GetFields();
            const auto field = std::ranges::find_if(fields, [&](const QVxWeldSide::Field& each) {
                // Main and secondary weld may share a code, so the value decides which one is
                // meant. All values from SecondarySmallLeg on have to belong to the secondary
                // weld.
                return each.code == code && (each.value >= Side::SecondarySmallLeg) == isSecondary;
            });
            if (field == fields.end())
                AddSign(code);
            else
                Add(field->GetId(isArrow));
        }
    }
    // Begins the second line below the first, at the same left edge.
    void Break()
    {
        m_x = m_left;
        m_middle += m_height;
    }

    bool Contains(UINT id) const { return std::ranges::find(m_placed, id) != m_placed.end(); }

private:
    static constexpr int kGap = 1, kHeight = 18; // dialog units

    const QVxWeldAnnotationBaseDlg& m_dialog;
    UINT m_label; // the next one
    int m_gap = 0, m_height = 0, m_left = 0, m_x = 0, m_middle = 0;
    std::vector<UINT> m_placed;
};

void QVxWeldAnnotationBaseDlg::ShowAndHideControls()
{
    UpdateSpacer();
    UpdateStagger();
    // The layout would show the controls that Fold has hidden, so it waits until the symbol is
    // unfolded, when SetDialogValues runs again.
    if (!m_isFolded)
        for (SideControls* side : {&m_other, &m_arrow})
            LayOutSide(*side);
    // The box for the note is of use only with a text in the tail.
    GetDlgItem(IDC_WELDING_NOTE)->EnableWindow(!m_isFolded && !m_data.GetTailNote().IsEmpty());
    if (m_isEditing)
        ShowControls({IDC_WELDING_APPLY}, false);
}

void QVxWeldAnnotationBaseDlg::LayOutSide(SideControls& controls)
{
    const QVxWeldSide& side = controls.side;
    const SideIds& ids = controls.ids;
    const bool hasSymbol = side.GetType() != WIxSym::None;
    const QVxWeldSide::Layout layout = side.GetLayout(GetSymbolVersion());
    // The mark for a secondary weld counts only if the layout of the present type admits one.
    const bool hasSecondary = layout.admitsSecondary && side.HasSecondary();
    const bool hasMethods =
        m_data.GetStandardType() == ZExStandardData::Ansi || m_data.GetStandardType() == ZExStandardData::Jis;

    Row row(*this, ids);
    if (hasSymbol)
        row.AddFields({QVxWeldSide::kPrefix}, side.IsArrow(), false);
    row.AddFields(layout.values, side.IsArrow(), false);
    row.Break();
    if (layout.admitsSecondary)
        row.Add(ids.secondary);
    if (hasSecondary) { // which has the contour then
        row.AddFields(side.GetSecondaryLayout(), side.IsArrow(), true);
        row.Add(ids.secondaryContour);
        // Index 0 is the blank contour, which has no method. The selection is read from the list
        // and not from the data, so the list has to be up to date before the layout.
        if (hasMethods && controls.secondaryContour.GetCurSel() > 0)
            row.Add(ids.secondaryMethod);
    } else if (layout.hasContour) {
        row.Add(ids.contour);
        if (hasMethods && controls.contour.GetCurSel() > 0)
            row.Add(ids.method);
    }
    if (layout.canBeBrazed)
        row.Add(ids.brazing);

    // What a linked weld says is only shown.
    const bool isLinked = !side.GetLink().IsEmpty();
    // Shown is what the row has placed. Of that, a linked side locks everything but what is passed
    // with canChange: the prefix, the labels, the contour and its method.
    const auto apply = [&](UINT id, bool canChange) {
        CWnd* control = GetDlgItem(int(id));
        const bool isShown = row.Contains(id);
        control->EnableWindow(isShown && (canChange || !isLinked));
        control->ShowWindow(isShown ? SW_SHOW : SW_HIDE);
    };
    for (const QVxWeldSide::Field& field : QVxWeldSide::GetFields()) {
        apply(field.GetId(side.IsArrow()), field.value == Side::Prefix);
        // Set with each layout, because the tip comes from the side and not just from the field.
        SetTip(field.GetId(side.IsArrow()), side.GetTip(field));
    }
    for (int i = 0; i < kLabelsOfSide; ++i)
        apply(ids.labels + UINT(i), true);
    for (const UINT id : {ids.contour, ids.method})
        apply(id, true);
    for (const UINT id : {ids.secondary, ids.secondaryContour, ids.secondaryMethod, ids.brazing})
        apply(id, false);
    // The symbol list goes away only where this side is empty and the other has a weld that admits
    // no partner; otherwise a type can still be chosen here.
    ShowControls({ids.symbol}, hasSymbol || !Opposite(controls).side.IsSingleSided());
    controls.link.EnableWindow(side.GetType() == WIxSym::Fillet);
}

// --- What the user does ----------------------------------------------------------------------------------------------

BOOL QVxWeldAnnotationBaseDlg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam);
    // lParam is the window of the control and is null for menus and accelerators. Controls of both
    // sides are handled here and not in the message map, so one method serves them all; what
    // neither side takes goes on to the base.
    if (m_isReady && !m_isUpdating && lParam)
        for (SideControls* side : {&m_arrow, &m_other})
            if (OnSideCommand(*side, id, HIWORD(wParam)))
                return TRUE;
    return QVxDialog::OnCommand(wParam, lParam);
}

// Tells whether the control belongs to this side and was handled; on false OnCommand tries the
// other side and then the base.
bool QVxWeldAnnotationBaseDlg::OnSideCommand(SideControls& controls, UINT id, int notification)
{
    QVxWeldSide& side = controls.side;
    const SideIds& ids = controls.ids;
    const auto getText = [](const CComboBox& combo) {
        CString text;
        // Needs a selection, so callers check GetCurSel first.
        combo.GetLBText(combo.GetCurSel(), text);
        return text;
    };
    if (notification == EN_CHANGE) {
        const QVxWeldSide::Field* field = QVxWeldSide::FindField(id);
        // FindField also finds the fields of the opposite side, so the id is compared with the one
        // for this side.
        if (!field || field->GetId(ids.isArrow) != id)
            return false;
        CString text;
        GetDlgItemText(int(id), text);
        side.SetValue(field->value, text);
        TellChange();
        return true;
    }
    if (notification == CBN_SELCHANGE) {
        if (id == ids.link)
            OnLinkChosen(controls);
        else if (id == ids.contour && controls.contour.GetCurSel() >= 0) {
            side.SetContour(controls.contour.GetCurSel());
            // A blank contour can't keep a method. The refresh below then empties the method list
            // and takes it out of the row.
            if (!side.GetContour())
                side.SetValue(Side::Method, {});
            SetDialogValues();
        } else if (id == ids.secondaryContour && controls.secondaryContour.GetCurSel() >= 0) {
            side.SetSecondaryContour(controls.secondaryContour.GetCurSel());
            // Is enough here, as only the list of secondary methods appears or goes and no other
            // value changes.
            ShowAndHideControls();
            TellChange();
        } else if (id == ids.method && controls.method.GetCurSel() >= 0) {
            side.SetValue(Side::Method, getText(controls.method));
            TellChange();
        } else if (id == ids.secondaryMethod && controls.secondaryMethod.GetCurSel() >= 0) {
            side.SetValue(Side::SecondaryMethod, getText(controls.secondaryMethod));
            TellChange();
        } else
            return false;
        return true;
    }
    if (notification != BN_CLICKED)
        return false;
    if (id == ids.brazing) {
        side.SetBrazed(IsDlgButtonChecked(int(id)));
        SetDialogValues();
    } else if (id == ids.secondary) {
        side.SetSecondary(IsDlgButtonChecked(int(id)));
        SetDialogValues(); // the contour stands elsewhere now
    } else if (id == ids.symbol && controls.symbol.IsChoosing())
        OnSymbolPicked(controls);
    else
        return false;
    return true;
}

void QVxWeldAnnotationBaseDlg::OnSymbolPicked(SideControls& controls)
{
    // The ids in the list are the symbol types that InitSide put there, so the cast gives the type
    // back.
    controls.side.SetType(WIxSym::SubSymbolType(controls.symbol.GetSymbolId(controls.symbol.GetSelected())));
    if (!controls.side.GetLayout(GetSymbolVersion()).admitsSecondary)
        controls.side.SetSecondary(false); // or a fillet that nobody sees would keep the contour
    // The opposite side is emptied in the data, and the layout then hides its symbol list as well.
    if (controls.side.IsSingleSided())
        Opposite(controls).side.SetType(WIxSym::None);
    SetDialogValues();
}

void QVxWeldAnnotationBaseDlg::OnLinkChosen(SideControls& controls)
{
    QVxWeldSide& side = controls.side;
    const int chosen = controls.link.GetCurSel();
    if (chosen < 0)
        return;
    CString link;
    // At index 0 the link stays empty; its text is only a label and must not get into the data as
    // a name.
    if (chosen > 0)
        controls.link.GetLBText(chosen, link);
    side.SetLink(link);
    // Has to come before the questions below, which rest on the link just set.
    side.UpdateLinkData();
    // The contour follows the link: none makes it blank, this weld gives the contour of its
    // fillet, and another weld gives its own. If that one is blank the side keeps the contour it
    // had.
    if (link.IsEmpty())
        side.SetContourType(KYxWeldContourEnum::Blank);
    else if (side.IsLinkedToThisWeld())
        side.SetContourType(m_data.GetFilletContourType());
    else if (const KYxWeldData* weld = side.GetLinkData(); weld && weld->GetContour() != KYxWeldContourEnum::Blank)
        side.SetContourType(weld->GetContour());
    SetDialogValues();
}

void QVxWeldAnnotationBaseDlg::OnAllAroundBtn()
{
    using Line = ZExSubWeldingData;
    // Each click goes one state on. With the GB standard that is not around, around, on three
    // sides and back to not around; with others it goes between the first two.
    const int state = m_data.GetAllAround();
    const bool hasThreeSides = m_data.GetStandardType() == ZExStandardData::Gb;
    if (state == Line::NotAround)
        m_data.SetAllAround(Line::AroundOfWeld);
    else if (state == Line::AroundOfWeld)
        m_data.SetAllAround(hasThreeSides ? Line::OnThreeSidesOfWeld : Line::NotAround);
    else if (state == Line::OnThreeSidesOfWeld && hasThreeSides)
        m_data.SetAllAround(Line::NotAround);
    // Sets the check from the data, whatever the click did to it: going from around to three sides
    // the button has to stay down.
    ShowAllAround();
    TellChange();
}

void QVxWeldAnnotationBaseDlg::OnFlagCheck()
{
    m_data.SetFieldWeld(m_flag.GetCheck() == BST_CHECKED);
    m_flag.SetIcon(m_data.IsFieldWeld() ? IDI_WELD_FLAG : IDI_WELD_NO_FLAG);
    TellChange();
}

void QVxWeldAnnotationBaseDlg::OnNoteCheck()
{
    m_data.SetNote(IsDlgButtonChecked(IDC_WELDING_NOTE));
    TellChange();
}

void QVxWeldAnnotationBaseDlg::OnChangeTailNote()
{
    // ShowSymbol writes this text too, and that also sends the notification. This handler is
    // reached through the message map, so it needs the same guard as OnCommand.
    if (!m_isReady || m_isUpdating)
        return;
    CString text;
    GetDlgItemText(IDC_WELDING_TAIL_NOTE, text);
    m_data.SetTailNote(text);
    // Follows the typing directly, without a new layout.
    GetDlgItem(IDC_WELDING_NOTE)->EnableWindow(!text.IsEmpty());
    TellChange();
}

void QVxWeldAnnotationBaseDlg::OnSwapSymbolSides()
{
    m_data.SwapSymbolTypes();
    // The types decide which fields there are, so both sides are filled and laid out again.
    SetDialogValues();
}

void QVxWeldAnnotationBaseDlg::OnWeldSpacer()
{
    m_data.SetSpacer(IsDlgButtonChecked(IDC_WELDING_SPACER));
    UpdateSpacer();
    TellChange();
}

BOOL QVxWeldAnnotationBaseDlg::OnPickedBitmap(QVxPickedBitmap* picked)
{
    // The event carries only the bitmap, so the popup it comes from tells which table to use:
    // IDB_WELD_STAGGERED_MIDDLE from m_stagger becomes 5.
    if (picked->popup == &m_identLine)
        m_data.SetIdentLineType(TypeOf(kIdentLines, picked->bitmapId));
    else if (picked->popup == &m_stagger)
        m_data.SetStaggerType(TypeOf(kStaggers, picked->bitmapId));
    else
        return FALSE;
    TellChange();
    return TRUE;
}

void QVxWeldAnnotationBaseDlg::OnApply()
{
    // If the exchange rejects an input, UpdateData gives FALSE and the owner isn't asked to apply.
    if (UpdateData(TRUE))
        NotifyTarget(DIALOG_APPLY);
}

std::span<const QVxDialogContextualCommandPair> QVxWeldAnnotationBaseDlg::GetContextualCommands() const
{
    return kWeldCommands;
}

// --- Picking ---------------------------------------------------------------------------------------------------------

BOOL QVxWeldAnnotationBaseDlg::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto& header = *reinterpret_cast<const NMHDR*>(lParam);
    if (header.code != QVXN_SELECT_BUTTON_DOWN)
        return QVxDialog::OnNotify(wParam, lParam, result);
    // The code tested above tells that the header is the start of this larger structure.
    const auto& change = reinterpret_cast<const QVxSelectButtonDown&>(header);
    // Presses and releases made by code end here, so that they don't start or end a step.
    if (!change.isByUser)
        return TRUE;
    if (header.idFrom == IDC_WELDING_SELECT) {
        // This button has no step of its own. Pressing it is told to the owner as a change of
        // focus.
        QVxDialogFocusChangeData focus(0, IDC_WELDING_SELECT);
        NotifyTarget(DIALOG_FOCUS_CHANGED, &focus);
        return TRUE;
    }
    const auto step = std::ranges::find(m_selectSteps, UINT(header.idFrom), &SelectStep::id);
    // A button that isn't in m_selectSteps starts nothing here, but a derived dialog may still ask
    // for the preview below.
    if (QVxWeldDialogState* owner = GetDialogState(); owner && step != m_selectSteps.end())
        (owner->*(change.isDown ? step->begin : step->end))(true);
    if (UpdatesPreviewAfter(UINT(header.idFrom)))
        UpdatePreview();
    return TRUE;
}

void QVxWeldAnnotationBaseDlg::OnActiveControlChange(UINT oldId, UINT newId)
{
    // A move to the select button is left to OnNotify, which tells the owner once the user presses
    // it.
    if (oldId == newId || newId == IDC_WELDING_SELECT)
        return;
    // The select button and the step buttons stay down only while the user is at them. They are
    // released before the owner hears of the new focus.
    if (oldId == IDC_WELDING_SELECT)
        m_select.SetDownState(false);
    if (const auto step = std::ranges::find(m_selectSteps, oldId, &SelectStep::id); step != m_selectSteps.end())
        step->button.SetDownState(false);
    QVxDialogFocusChangeData change(oldId, newId);
    NotifyTarget(DIALOG_FOCUS_CHANGED, &change);
}
