/*
 * Runs the dialog that edits the lines of a weld symbol, one line at a time, with m_index naming
 * the line on show. Most changes go through Edit, which stores a record and plays it on the shared
 * state; the controls are then set again from that state rather than from what was clicked. While
 * the controls are being filled, m_isShowing keeps their notifications from being taken for the
 * user's edits. Before a move to another line, OK or Apply, EditPresetRecord must run, and for the
 * latter two a text still being typed must be committed before it.
 */
#include "Command/Weld/WeldDialog.h"

#include "Command/Weld/Resources.h"
#include "Command/Weld/WeldSymbolRc.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "MFC/ExtensionModule.h"
#include "QOBSrv/Parser.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/System/Resource.h"
#include "Ze/Weld/Resources.h"
#include "Ze/Weld/WeldCatalog.h"

#include <algorithm>

using namespace ZExWeldEdits;

static constexpr COLORREF kTransparent = RGB(255, 0, 255);
// Limits what can be typed, counted before GetEscaped has worked on the text. Text set by the
// program is not cut by an edit control's limit.
static constexpr int kLongestText = 256;

IMPLEMENT_DYNAMIC(QVxWeldDialog, QVxDialog)

BEGIN_MESSAGE_MAP(QVxWeldDialog, QVxDialog)
ON_FRAMEWORK_EVENT(ID_PICKED_BITMAP, OnPickedBitmap)
ON_BN_CLICKED(IDC_WELD_APPLY, OnApply)
ON_BN_CLICKED(IDC_WELD_FLAG, OnWeldFlag)
ON_BN_CLICKED(IDC_WELD_ALL_AROUND, OnWeldAllAround)
ON_BN_CLICKED(IDC_WELD_SWAP, OnWeldDataSwap)
ON_BN_CLICKED(IDC_WELD_SPACER, OnWeldSpacer)
ON_BN_CLICKED(IDC_WELD_ADD, OnWeldAdd)
ON_BN_CLICKED(IDC_WELD_DELETE, OnWeldDelete)
ON_BN_CLICKED(IDC_WELD_NEXT, OnWeldNext)
ON_BN_CLICKED(IDC_WELD_PREVIOUS, OnWeldPrev)
ON_BN_CLICKED(IDC_WELD_NOTE_BOX, OnNoteBox)
ON_EN_CHANGE(IDC_WELD_NOTE, OnChangeTailNote)
ON_EN_KILLFOCUS(IDC_WELD_NOTE, OnKillfocusTailNote)
ON_MESSAGE(PRESET_BEGIN_APPLYING, OnBeginApplyingPreset)
ON_MESSAGE(PRESET_END_APPLYING, OnEndApplyingPreset)
ON_MESSAGE(PRESET_VALIDATE, OnValidatePreset)
END_MESSAGE_MAP()

QVxWeldDialog::QVxWeldDialog(UINT templateId, const TQuRef<ZExWeldState>& state, CCmdTarget* target,
                             KUxObjectEditRecords& records, CWnd* parent)
    : QVxDialog(templateId, target, parent), QVxDialogPresets(static_cast<CDialog&>(*this)), m_state(state),
      m_records(records), m_player(state), m_identLine(this,
                                                       {{IDB_WELD_NO_IDENT_LINE, MSG_WELD_NO_IDENT_LINE},
                                                        {IDB_WELD_IDENT_LINE_ABOVE, MSG_WELD_IDENT_LINE_ABOVE},
                                                        {IDB_WELD_IDENT_LINE_BELOW, MSG_WELD_IDENT_LINE_BELOW}},
                                                       IDB_WELD_NO_IDENT_LINE, kTransparent),
      m_stagger(this,
                {{IDB_WELD_NOT_STAGGERED, MSG_WELD_NOT_STAGGERED},
                 {IDB_WELD_STAGGERED, MSG_WELD_STAGGERED},
                 {IDB_WELD_STAGGERED_OTHER, MSG_WELD_STAGGERED_OTHER},
                 {IDB_WELD_STAGGERED_MIDDLE, MSG_WELD_STAGGERED_MIDDLE}},
                IDB_WELD_NOT_STAGGERED, kTransparent),
      m_top(*this, WeldSideControls::Top), m_bottom(*this, WeldSideControls::Bottom)
{
}

QVxWeldDialog::~QVxWeldDialog() = default;

// Attaches controls to members and carries no values. The values come from the state in ShowLine,
// once the controls exist.
void QVxWeldDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_WELD_PICTURE, m_picture);
    DDX_Control(exchange, IDC_WELD_SPACER_PICTURE, m_spacerPicture);
    DDX_Control(exchange, IDC_WELD_ALL_AROUND, m_allAround);
    DDX_Control(exchange, IDC_WELD_FLAG, m_flag);
    DDX_Control(exchange, IDC_WELD_SPACER, m_spacer);
    DDX_Control(exchange, IDC_WELD_NOTE_BOX, m_noteBox);
    DDX_Control(exchange, IDC_WELD_ADD, m_add);
    DDX_Control(exchange, IDC_WELD_DELETE, m_delete);
    DDX_Control(exchange, IDC_WELD_NEXT, m_next);
    DDX_Control(exchange, IDC_WELD_PREVIOUS, m_previous);
    DDX_Control(exchange, IDC_WELD_SWAP, m_swap);
    DDX_Control(exchange, IDC_WELD_IDENT_LINE, m_identLine);
    DDX_Control(exchange, IDC_WELD_STAGGER, m_stagger);
    DDX_Control(exchange, IDC_WELD_NOTE, m_note);
    // Each row attaches the controls of its own side.
    m_top.Exchange(exchange);
    m_bottom.Exchange(exchange);
}

ZExCSubWelding QVxWeldDialog::GetSubWelding() const
{
    // Without a state this is a default line, so the Update methods can read it without a check.
    // The index is not checked here: Navigate refuses one out of range and OnWeldDelete chooses
    // one that remains.
    return m_state ? m_state->subWelding(m_index) : ZExCSubWelding();
}

// Most edits do not say which line they mean; the kLineIndex record that GoToLine leaves before
// them does. The order of the records therefore matters.
void QVxWeldDialog::Edit(const wchar_t* key, KUxObjectEditRecord::Value value,
                         std::map<std::wstring, KUxObjectEditRecord::Value> attributes)
{
    // The record is played from its place in the list, so the list and the state get the very same
    // value.
    m_player.Play(m_records.emplace_back(key, std::move(value), std::move(attributes)));
}

CString QVxWeldDialog::GetEscaped(const CWnd& edit) const
{
    CString text;
    edit.GetWindowText(text);
    return QOBxBaseUtil::EscapeSpecialChars(text);
}

// --- Opening ---------------------------------------------------------------------------------------------------------

BOOL QVxWeldDialog::OnInitDialog()
{
    // Must come first, since it attaches the controls used below.
    QVxDialog::OnInitDialog();
    // Also loads m_none, which the rows are given in Init.
    LoadPictures();
    m_note.SetLimitText(kLongestText);
    SetControlToolTips();
    for (WeldSideControls* row : {&m_bottom, &m_top}) {
        row->LimitValueText(kLongestText);
        row->Init(m_none);
    }
    // Needs the rows to be set up already, as it fills them.
    ShowLine();
    CreatePresets();
    return TRUE;
}

void QVxWeldDialog::LoadPictures()
{
    m_picture.SetBitmap(IDB_WELD_LINE);
    m_flag.SetIcon(IDI_WELD_NO_FLAG);
    m_allAround.SetIcon(IDI_WELD_NOT_AROUND);
    // The icon is looked up through the resource chain, because it may lie in another module than
    // the program's own.
    m_swap.SetIcon(LoadIconW(AfxFindResourceHandle(IDI_WELD_SWAP, RT_GROUP_ICON), IDI_WELD_SWAP));
    m_none.LoadBitmap(IDB_WELD_NONE);
}

void QVxWeldDialog::SetControlToolTips()
{
    const auto standard = GetStyle().GetStandard();
    CToolTipCtrl& toolTip = GetToolTip();
    // The names of these two depend on the standard, so they come from its service and not from
    // the fixed list below.
    toolTip.AddTool(&m_allAround,
                    QVxWeldSymbolRc::LoadServiceName(ZExWeldSymbolHelper::GetAllArroundService(standard)));
    toolTip.AddTool(&m_flag, QVxWeldSymbolRc::LoadServiceName(ZExWeldSymbolHelper::GetFieldService(standard)));
    const std::pair<CWnd*, uint32_t> tips[] = {
        {&m_note, MSG_WELD_NOTE_TIP}, {&m_swap, MSG_WELD_SWAP_TIP},         {&m_spacer, MSG_WELD_SPACER_TIP},
        {&m_add, MSG_WELD_ADD_TIP},   {&m_noteBox, MSG_WELD_NOTE_BOX_TIP},  {&m_delete, MSG_WELD_DELETE_TIP},
        {&m_next, MSG_WELD_NEXT_TIP}, {&m_previous, MSG_WELD_PREVIOUS_TIP},
    };
    for (const auto& [control, text] : tips)
        toolTip.AddTool(control, CString(JAxUtil::LoadJAxMessage(text)));
    // These popups and the two rows look after their own tips and need just the shared control.
    m_identLine.SetToolTipCtrl(&toolTip);
    m_stagger.SetToolTipCtrl(&toolTip);
    m_top.AddTooltips(toolTip);
    m_bottom.AddTooltips(toolTip);
}

// Brings every control in step with the line at m_index. To be called after anything that changes
// both rows or the line itself, as a swap does.
void QVxWeldDialog::ShowLine()
{
    // Filling edits and lists sends the same notifications as typing. OnCommand and
    // OnChangeTailNote ignore them while this is set.
    const JAxScopedFlag showing(m_isShowing);
    m_swap.SetPressed(GetSubWelding().GetArrowSidePosition() == 0);
    m_bottom.InitWelds();
    m_top.InitWelds();
    UpdateDialog();
    UpdateNavigation();
}

// --- Between the lines -----------------------------------------------------------------------------------------------

void QVxWeldDialog::UpdateNavigation()
{
    // Without a state the count is 0, which turns off Next, Previous and Delete.
    const int count = m_state ? m_state->numOfSubWeldings() : 0;
    const bool hasLeader = HasLeader();
    const auto enable = [&](CWnd& button, bool on, CWnd& next) {
        // A disabled window that keeps the focus swallows the keyboard, so the focus moves on
        // before the button goes grey.
        if (!on && ::GetFocus() == button.m_hWnd)
            next.SetFocus();
        button.EnableWindow(on);
    };
    m_add.EnableWindow(hasLeader);
    // Who gets the focus is on first.
    const bool hasNext = hasLeader && m_index + 1 < count, hasPrevious = hasLeader && m_index > 0;
    // With two lines, a step from index 0 to 1 leaves Next without a target. Previous is enabled
    // here, takes the focus from Next, and then Next is disabled. Were Previous still disabled, it
    // could not take the focus.
    if (hasNext)
        m_next.EnableWindow(TRUE);
    if (hasPrevious)
        m_previous.EnableWindow(TRUE);
    enable(m_next, hasNext, hasPrevious ? static_cast<CWnd&>(m_previous) : m_add);
    enable(m_previous, hasPrevious, hasNext ? static_cast<CWnd&>(m_next) : m_add);
    // The last remaining line cannot be deleted; OnWeldDelete tests the same for itself.
    enable(m_delete, hasLeader && count > 1, m_add);
}

// The common end of moving and deleting. The caller answers for the index being in range, and
// m_index must be set before ShowLine, which reads the line through it.
void QVxWeldDialog::GoToLine(int index)
{
    m_index = index;
    Edit(kLineIndex, int32_t(m_index));
    ShowLine();
    RepaintSymbol();
    SwitchToNextPreset();
}

void QVxWeldDialog::Navigate(int index)
{
    if (!m_state || index < 0 || index >= m_state->numOfSubWeldings())
        return;
    // Has to run while m_index still names the line being left.
    EditPresetRecord();
    GoToLine(index);
}

void QVxWeldDialog::OnWeldDelete()
{
    if (!m_state || m_state->numOfSubWeldings() < 2)
        return;
    Edit(kDeleteLine, int32_t(m_index));
    // Shows the line before the deleted one. Index 2 of three lines goes to 1; index 0 stays 0,
    // where the next line has moved up.
    GoToLine(std::max(0, m_index - 1));
}

// --- What stands beside the rows -------------------------------------------------------------------------------------

void QVxWeldDialog::UpdateDialog()
{
    const ZExCSubWelding line = GetSubWelding();
    UpdateFlag();
    UpdateAllAround();

    const int identLine = GetStyle().GetIdentLineType();
    // A line that is already set keeps the control enabled even where it is no longer allowed, so
    // that the user can still take it away.
    const bool hasIdentLine = ZExWeldSymbolHelper::allowedIdentLine(line) || identLine != 0;
    m_identLine.EnableWindow(hasIdentLine);
    // The type is added to the first id, so the three picture ids must stay consecutive and in the
    // order of the types. OnPickedBitmap subtracts the same base to get the type back.
    m_identLine.SetCurrentBitmap(IDB_WELD_NO_IDENT_LINE + UINT(hasIdentLine ? identLine : 0));

    const bool canStagger = ZExWeldSymbolHelper::allowedStaggerType(line) != 0;
    m_stagger.EnableWindow(canStagger);
    const int stagger = canStagger ? line.weldOnArrowSide(true).staggered() : 0;
    // The state reads back other numbers than those written: OnPickedBitmap sends 2, 3 or 4 as the
    // association, and the weld reports 4, 5 or 6 here. IDB_WELD_STAGGERED is written as 2 and
    // recognised as 4.
    m_stagger.SetCurrentBitmap(stagger == 4   ? IDB_WELD_STAGGERED
                               : stagger == 5 ? IDB_WELD_STAGGERED_MIDDLE
                               : stagger == 6 ? IDB_WELD_STAGGERED_OTHER
                                              : IDB_WELD_NOT_STAGGERED);

    // A spacer is association 1, and the staggered forms are 2 to 4 of the same value, so a line
    // has either one or the other.
    const bool canHaveSpacer = ZExWeldSymbolHelper::allowedSpacer(line),
               hasSpacer = canHaveSpacer && line.associationType() == 1;
    m_spacer.EnableWindow(canHaveSpacer);
    m_spacer.SetCheck(hasSpacer ? BST_CHECKED : BST_UNCHECKED);
    m_spacerPicture.SetBitmap(!canHaveSpacer ? IDB_WELD_SPACER_GREYED
                              : hasSpacer    ? IDB_WELD_SPACER_ON
                                             : IDB_WELD_SPACER_OFF);

    const JAxScopedFlag showing(m_isShowing);
    // The state holds the note escaped, so the comparison is made in that form. Text that already
    // agrees is left alone, as setting it again would throw the caret back to the start.
    if (const CString note = QOBxBaseUtil::UnEscapeSpecialChars(line.notes()); GetEscaped(m_note) != line.notes())
        m_note.SetWindowText(note);
    m_noteBox.SetCheck(line.closedTail() ? BST_CHECKED : BST_UNCHECKED);
    // Comes last, when these controls hold their new values.
    for (const int id :
         {IDC_WELD_NOTE, IDC_WELD_ALL_AROUND, IDC_WELD_FLAG, IDC_WELD_NOTE_BOX, IDC_WELD_IDENT_LINE, IDC_WELD_STAGGER})
        PassValueToPresets(id);
}

void QVxWeldDialog::UpdateFlag()
{
    const bool isOn = GetSubWelding().GetFieldWeldType() != 0;
    m_flag.SetCheck(isOn ? BST_CHECKED : BST_UNCHECKED);
    m_flag.SetIcon(isOn ? IDI_WELD_FLAG : IDI_WELD_NO_FLAG);
}

void QVxWeldDialog::OnWeldFlag()
{
    const ZExCWeldService* const service = ZExWeldSymbolHelper::GetFieldService(GetStyle().GetStandard());
    // Toggles by the state and not by the button. A standard without such a service gives 0, so
    // the flag stays off.
    Edit(kFieldWeld, service && GetSubWelding().GetFieldWeldType() == 0 ? service->type : 0u);
    RepaintSymbol();
    UpdateFlag();
}

void QVxWeldDialog::UpdateAllAround()
{
    const uint32_t state = GetSubWelding().areaDescType();
    m_allAround.SetCheck(state != ZExSubWeldingData::NotAround ? BST_CHECKED : BST_UNCHECKED);
    // Three pictures for the state: not around, around on part of the way, and around. The check
    // mark only tells the first from the other two.
    m_allAround.SetIcon(state == ZExSubWeldingData::NotAround      ? IDI_WELD_NOT_AROUND
                        : ZExSubWeldingData::IsOnThreeSides(state) ? IDI_WELD_AROUND_PART
                                                                   : IDI_WELD_AROUND);
}

// The ways in which a standard says it, one after the other.
static uint32_t GetNextAllAround(ZExStandardStyle::StandardType standard, uint32_t state)
{
    // Gb alone has a third step: off, AroundInIso, OnThreeSides, off. This test must precede the
    // next one, which would switch AroundInIso off.
    if (state == ZExSubWeldingData::AroundInIso && standard == ZExStandardData::Gb)
        return ZExSubWeldingData::OnThreeSides;
    if (state != ZExSubWeldingData::NotAround)
        return ZExSubWeldingData::NotAround;
    switch (standard) {
    case ZExStandardData::Ansi:
    case ZExStandardData::Jis:
        return ZExSubWeldingData::AroundInAnsi;
    case ZExStandardData::Iso:
    case ZExStandardData::Gb:
    case ZExStandardData::Gost:
        return ZExSubWeldingData::AroundInIso;
    case ZExStandardData::Din:
    case ZExStandardData::Bsi:
        return ZExSubWeldingData::AroundInDin;
    }
    // A standard not named above has no way to say it and stays off.
    return ZExSubWeldingData::NotAround;
}

void QVxWeldDialog::OnWeldAllAround()
{
    // A preset switches it on or off; the user goes from one way to the next.
    const bool isOff = IsPresetsSupported() && PresetsSupport()->IsApplyingPreset() && m_allAround.GetCheck() == 0;
    // Under Gb the step after AroundInIso is OnThreeSides, so a preset that wants it off has to
    // write 0 outright.
    Edit(kAllAround, isOff ? 0 : int32_t(GetNextAllAround(GetStyle().GetStandard(), GetSubWelding().areaDescType())));
    UpdateAllAround();
    UpdatePoints();
    RepaintSymbol();
}

void QVxWeldDialog::OnWeldSpacer()
{
    Edit(kAssociation, int32_t(m_spacer.GetCheck() == BST_CHECKED));
    // The spacer shares its value with the stagger, so that control must be read again too.
    UpdateDialog();
    RepaintSymbol();
}

void QVxWeldDialog::OnNoteBox()
{
    Edit(kNoteBox, !GetSubWelding().closedTail());
    // Read back from the state, so the box shows what was stored.
    m_noteBox.SetCheck(GetSubWelding().closedTail());
    RepaintSymbol();
}

void QVxWeldDialog::OnChangeTailNote()
{
    if (m_isShowing)
        return;
    // Changes the line without leaving a record, so the drawing follows each keystroke. The one
    // record for the finished text comes from OnKillfocusTailNote.
    GetSubWelding().SetNotes(GetEscaped(m_note));
    RepaintSymbol();
}

// CommitFocus brings about this call too, when OK or Apply comes while a preset edit still has the
// focus.
void QVxWeldDialog::OnKillfocusTailNote()
{
    Edit(kNoteText, std::wstring(GetEscaped(m_note)));
    RepaintSymbol();
}

void QVxWeldDialog::OnWeldDataSwap()
{
    Edit(kSwap, true);
    // Both rows and the pressed state of the button change, so the whole line is shown again.
    ShowLine();
    RepaintSymbol();
}

// Resets the line on show and leaves the others as they are. The handlers for swap and flag
// toggle, so each is called only when there is something to undo.
void QVxWeldDialog::ResetControlValues()
{
    if (GetSubWelding().GetArrowSidePosition() == 0)
        OnWeldDataSwap();
    if (GetSubWelding().GetFieldWeldType() != 0)
        OnWeldFlag();
    if (GetSubWelding().areaDescType() != 0) {
        Edit(kAllAround, int32_t(0)); // a click might only go on to the next way
        UpdateAllAround();
        UpdatePoints();
    }
    // Both rows are emptied first, which leaves the fillet as the one symbol, in the bottom row if
    // the style puts the arrow side below the line and otherwise in the top row.
    m_top.PickSymbol(IDB_WELD_NONE);
    m_bottom.PickSymbol(IDB_WELD_NONE);
    (GetStyle().GetArrowSidePosition() == ZExWeldStyleData::BelowLine ? m_bottom : m_top).PickSymbol(IDB_WELD_FILLET);
    ShowLine();
    RepaintSymbol();
}

BOOL QVxWeldDialog::OnPickedBitmap(QVxPickedBitmap* picked)
{
    PassValueToPresets(picked->popup->GetDlgCtrlID());
    if (picked->popup == &m_identLine)
        Edit(kIdentLine, int32_t(picked->bitmapId - IDB_WELD_NO_IDENT_LINE));
    else if (picked->popup == &m_stagger) {
        // These are association values, not the 4 to 6 that UpdateDialog reads. A picture other
        // than these three gives 0, which ends the stagger.
        Edit(kAssociation, int32_t(picked->bitmapId == IDB_WELD_STAGGERED          ? 2
                                   : picked->bitmapId == IDB_WELD_STAGGERED_MIDDLE ? 3
                                   : picked->bitmapId == IDB_WELD_STAGGERED_OTHER  ? 4
                                                                                   : 0));
        UpdateDialog(); // a spacer goes
    } else
        (picked->popup == &m_top.GetPalette() ? m_top : m_bottom).PickSymbol(picked->bitmapId);
    RepaintSymbol();
    return TRUE;
}

BOOL QVxWeldDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam);
    const int notification = HIWORD(wParam);
    // The rows are asked first, top before bottom, and what one of them handles goes no further.
    // During showing the command still reaches the message map, which is why OnChangeTailNote has
    // a test of its own.
    if (!m_isShowing && m_state && (m_top.OnCommand(id, notification) || m_bottom.OnCommand(id, notification)))
        return TRUE;
    return QVxDialog::OnCommand(wParam, lParam);
}

// --- Closing ---------------------------------------------------------------------------------------------------------

void QVxWeldDialog::CommitFocus()
{
    // Enter presses the default button without moving the focus, so the edit would never report
    // its text. The notification it would have sent is sent here in its name, and SendMessage
    // returns only after it has been handled.
    CWnd* const focus = GetFocus();
    if (focus && IsChild(focus) && dynamic_cast<JEVxPresetEdit*>(focus))
        SendMessage(WM_COMMAND, MAKEWPARAM(focus->GetDlgCtrlID(), EN_KILLFOCUS),
                    reinterpret_cast<LPARAM>(focus->m_hWnd));
}

void QVxWeldDialog::OnOK()
{
    // The order counts: the pending text first, then the preset record, and the base class last,
    // because it closes the dialog.
    CommitFocus();
    EditPresetRecord();
    QVxDialog::OnOK();
}

void QVxWeldDialog::OnApply()
{
    CommitFocus();
    EditPresetRecord();
    // The dialog stays open; the target is told once the text and the preset record are in.
    NotifyTarget(DIALOG_APPLY);
}
