/*
 * Hosts the dialog for a dimension's value and leaves what differs between the kinds of dimension
 * to an IDimensionEditImpl, which the constructors choose together with the dialog template.
 * CreateModeless makes no window without such an object, and the message handlers rely on that.
 * OnInitDialog measures the window, which later resizing is based on, moves it below the cursor
 * and disables the heads-up display until OnDestroy. The model isn't changed here: the owner is
 * notified and then calls BuildRequest.
 */
#include "Control/Dimension/DimensionEditDlg.h"

#include "Control/Dimension/HoleNoteImpl.h"
#include "Control/Dimension/LoftNoteImpl.h"
#include "Control/Dimension/Resources.h"
#include "Control/Dimension/SketchDimensionImpl.h"
#include "Control/ValueEntry/Resources.h"
#include "MFC/Menu.h"
#include "Util/DialogUtil.h"
#include "Util/UIUtil.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/AssyConstraint.h"
#include "ky/Sketch3d/Sketch3d.h"

BEGIN_MESSAGE_MAP(QVxDimensionEditDlg, QVxDialog)
ON_WM_GETMINMAXINFO()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_DESTROY()
END_MESSAGE_MAP()

QVxDimensionEditDlg::QVxDimensionEditDlg(CCmdTarget& owner, UINT templateId, std::unique_ptr<IDimensionEditImpl> kind)
    : QVxDialog(templateId, &owner, ZOxUtil::GetMainFrameWindow()), m_kind(std::move(kind))
{
}

// The other constructors use make_unique, which gives an object or throws. Here the result of a
// factory is taken as it is, so this is where m_kind can be null.
QVxDimensionEditDlg::QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxAssyConstraint>& constraint)
    : QVxDimensionEditDlg(owner, IDD_VARIABLE_EDIT, ConstraintDimensionImpl::Create(*constraint))
{
}

QVxDimensionEditDlg::QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxConstraint3>& dimension,
                                         const TQuRef<KYxReal>& parameter, bool isDrawingEdit)
    : QVxDimensionEditDlg(
          owner, IDD_VARIABLE_EDIT,
          std::make_unique<SketchDimensionImpl>(dimension->GetSketch3d(), dimension, parameter, isDrawingEdit))
{
}

QVxDimensionEditDlg::QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxPlanarSketch>& sketch,
                                         const TQuRef<KYxConstraint2>& dimension, const TQuRef<KYxReal>& parameter,
                                         bool isDrawingEdit, const KYxSketchOccPath& path)
    : QVxDimensionEditDlg(owner, IDD_VARIABLE_EDIT,
                          std::make_unique<SketchDimensionImpl>(sketch, dimension, parameter, isDrawingEdit, path))
{
}

QVxDimensionEditDlg::QVxDimensionEditDlg(CCmdTarget& owner, const KYxFeatureHoleDimInfo& hole, bool isDrawingEdit)
    : QVxDimensionEditDlg(owner, IDD_HOLE_DIMENSIONS, std::make_unique<HoleNoteImpl>(hole, isDrawingEdit))
{
}

QVxDimensionEditDlg::QVxDimensionEditDlg(CCmdTarget& owner, const KYxFeatureLoftDimInfo& section, bool isDrawingEdit)
    : QVxDimensionEditDlg(owner, IDD_LOFT_SECTION, std::make_unique<LoftNoteImpl>(section, isDrawingEdit))
{
}

QVxDimensionEditDlg::QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxReal>& parameter, bool isAngle,
                                         bool isDrawingEdit)
    : QVxDimensionEditDlg(owner, IDD_VARIABLE_EDIT,
                          std::make_unique<FeatureDimensionImpl>(parameter, isAngle, isDrawingEdit))
{
}

QVxDimensionEditDlg::QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxFragment>& fragment,
                                         const TQuRef<KYxReal>& parameter, const KYxUnitContext* units,
                                         RVECModifyToleranceReq* tolerance)
    : QVxDimensionEditDlg(owner, IDD_VARIABLE_EDIT,
                          std::make_unique<HolePlacementDimensionImpl>(fragment, parameter, units, tolerance))
{
}

QVxDimensionEditDlg::~QVxDimensionEditDlg()
{
    // In the destructor of a base class the message map of this class is out of reach: OnDestroy
    // wouldn't run, and the heads-up display would stay disabled.
    DestroyWindow(); // while it still knows what it hides
}

BOOL QVxDimensionEditDlg::CreateModeless()
{
    // The test comes first, so no window is created without m_kind. DoDataExchange, OnInitDialog,
    // OnPaint and OnSize use it unchecked for that reason.
    return m_kind && Create(m_templateId, ZOxUtil::GetMainFrameWindow());
}

void QVxDimensionEditDlg::SetReadOnly(bool isReadOnly)
{
    if (m_kind)
        m_kind->SetReadOnly(isReadOnly);
}

std::wstring QVxDimensionEditDlg::GetDimensionValue() const
{
    return m_kind ? m_kind->GetDimensionValue() : std::wstring();
}

std::vector<TQuRef<KYxReal>> QVxDimensionEditDlg::GetEditedParameters() const
{
    return m_kind ? m_kind->GetEditedParameters() : std::vector<TQuRef<KYxReal>>();
}

SmartPtr<ZOxChangeRequest> QVxDimensionEditDlg::BuildRequest()
{
    // One null entry is enough: if one of three parameters is gone, the request for the other two
    // is dropped as well. Without m_kind the list is empty, and the last line returns null.
    if (std::ranges::count(GetEditedParameters(), nullptr))
        return nullptr; // the dimension was undone while the dialog was open
    // Only sketch dimensions take this flag; for other kinds the cast gives null.
    if (auto* sketch = dynamic_cast<SketchDimensionImpl*>(m_kind.get()))
        sketch->SetFirstEdit(m_isFirstEdit);
    return m_kind ? m_kind->BuildRequest() : nullptr;
}

void QVxDimensionEditDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    m_kind->DoDataExchange(exchange);
    DDX_Control(exchange, IDOK, m_okButton);
}

BOOL QVxDimensionEditDlg::OnInitDialog()
{
    CRect window, client;
    GetWindowRect(&window);
    GetClientRect(&client);
    // Measured before the base class and the kind set up the controls. The size of the template
    // becomes the smallest width and the fixed height, and both client widths start equal, so that
    // growth is counted from the template's layout.
    m_smallest = window.Size();
    m_smallestClientWidth = m_clientWidth = client.Width();
    QVxDialog::OnInitDialog();

    // Needs m_smallest, which was measured above.
    MoveBelowCursor();
    m_kind->InitDialog(*this);
    if (m_kind->HasOkIcon())
        m_okButton.SetIcon(IDI_CONFIRM);
    ZOxHeadsUpDisplay::GetHeadsUpDisplay()->DisableHUD();
    // Remembered so that OnDestroy enables the display again exactly when it was disabled here.
    m_hidesHeadsUpDisplay = true;
    // Its narrow title bar has no place for what these do.
    if (CMenu* menu = GetStyle() & WS_THICKFRAME && GetExStyle() & WS_EX_TOOLWINDOW ? GetSystemMenu() : nullptr)
        for (const UINT command : {SC_RESTORE, SC_MINIMIZE, SC_MAXIMIZE})
            menu->EnableMenuItem(command, MF_BYCOMMAND | MF_GRAYED);
    // FALSE leaves the focus in the field that InitDialog gave it to. With TRUE Windows would set
    // it to the default control.
    return FALSE;
}

// So far that the cursor stays free, but inside the main window.
void QVxDimensionEditDlg::MoveBelowCursor()
{
    const CPoint cursor = PointOf(GetMessagePos());
    // Centred below the cursor with a gap of half the window's height. With the cursor at (500,
    // 300) and a window of 200 by 80, the left edge is at 400 and the top at 340, which leaves 40
    // pixels free.
    CRect place(CPoint(cursor.x - m_smallest.cx / 2, cursor.y + m_smallest.cy / 2), m_smallest);
    QVxUIUtil::MakeDialogFullyViewable(place);
    MoveWindow(place, FALSE);
}

// Also when it goes with the main window.
void QVxDimensionEditDlg::OnDestroy()
{
    // The exchange clears the flag, so the display is enabled at most once, and not at all if
    // OnInitDialog didn't get as far as disabling it.
    if (std::exchange(m_hidesHeadsUpDisplay, false))
        ZOxHeadsUpDisplay::GetHeadsUpDisplay()->ReEnableHUD();
    QVxDialog::OnDestroy();
}

void QVxDimensionEditDlg::OnPaint()
{
    QVxDialog::OnPaint();
    m_kind->OnPaint(*this);
}

// --- Size: only the width changes

void QVxDimensionEditDlg::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDialog::OnGetMinMaxInfo(info);
    // Windows sends this message during creation too, before OnInitDialog has measured anything.
    // Until then the height is 0 and the limits of the base class stand.
    if (!m_smallest.cy)
        return;
    // Smallest and largest height are the same, so dragging a border can change only the width.
    info->ptMinTrackSize = {m_smallest.cx, m_smallest.cy};
    info->ptMaxTrackSize = {GetSystemMetrics(SM_CXSCREEN), m_smallest.cy};
}

void QVxDimensionEditDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    // Size messages also come before DoDataExchange has attached the button, when there are no
    // controls to move yet.
    if (!m_okButton.m_hWnd)
        return;
    // The width never counts as less than the template's, so the controls don't shrink below their
    // first layout. With a smallest width of 180 and controls placed for 200, a width of 260 gives
    // a growth of 60; 150 after that counts as 180 and gives -80.
    const int clientWidth = std::max(width, m_smallestClientWidth);
    const int growth = clientWidth - std::exchange(m_clientWidth, clientWidth);
    if (!growth)
        return;
    CRect edit = m_kind->GetEditRect();
    // An empty rectangle stands for several fields and must stay at zero. Converting it would be
    // pointless, as only its width is read: with a growth of 60 it becomes 60 wide, which is the
    // growth that MoveEdit expects.
    if (!edit.IsRectEmpty())
        ScreenToClient(&edit);
    edit.right += growth;
    m_kind->MoveEdit(*this, edit);
    if (m_kind->MovesOkButton()) {
        CRect button;
        m_okButton.GetWindowRect(&button);
        ScreenToClient(&button);
        button.OffsetRect(growth, 0);
        m_okButton.MoveWindow(button);
    }
    // Done after the move, when the field has its new width.
    m_kind->RefreshValueText();
    Invalidate();
}

// --- What the owner and the contextual commands have to do with it

std::span<const QVxDialogContextualCommandPair> QVxDimensionEditDlg::GetContextualCommands() const
{
    // Static, because the returned span only points to the array and is used after the call has
    // ended.
    static constexpr QVxDialogContextualCommandPair commands[] = {{IDOK, ZOX_CONTEXTUAL_OK, false, IDOK},
                                                                  {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, 0}};
    return commands;
}

void QVxDimensionEditDlg::StayOpen()
{
    QVxDialog::StayOpen();
    // Null as long as no value field has had the focus. Otherwise the whole text is selected, so
    // that typing replaces the refused value.
    if (m_lastValue) {
        m_lastValue->SetFocus();
        m_lastValue->SetSel(0, -1);
    }
}

void QVxDimensionEditDlg::OnActiveControlChange(UINT oldId, UINT newId)
{
    // When the focus goes to another kind of control, such as the OK button, the last value field
    // is kept for StayOpen.
    if (auto* value = dynamic_cast<QVxRealEditCtrl*>(GetDlgItem(int(newId))))
        m_lastValue = value;
    QVxDialogFocusChangeData change(oldId, newId);
    // Sent for changes between other controls as well; the receiver has to check whether the new
    // one is a value field.
    NotifyTarget(DIALOG_FOCUS_CHANGED, &change);
}
