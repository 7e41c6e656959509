#include "Control/ValueEntry/RealEditCtrl.h"

#include "Control/ValueEntry/CommittingCtrl.h"
#include "Control/ValueEntry/EnhancedCtrls.h"
#include "Control/ValueEntry/RealEditCtrlAccessible.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "MFC/App.h"
#include "MFC/DC.h"
#include "MFC/Dialog.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Input.h"
#include "WyKernel/UnitEquationParser.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplayField.h"
#include "ZOUI/Util.h"
#include "ky/Parameters/ParamUtil.h"

namespace {

TQuRef<KYxUnitManager> UnitManagerOfActiveDocument()
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document ? KYxUnitManager::Of(document->GetTQuDb()) : TQuRef<KYxUnitManager>();
}

} // namespace

QVxSendRVECData QVxRealEditCtrl::m_sSendRVECData;
QVxReceiveRVECData QVxRealEditCtrl::m_sReceiveRVECData;

QVxSendRVECData& QVxRealEditCtrl::GetSendRVECDataObject()
{
    m_sSendRVECData.Init();
    return m_sSendRVECData;
}

QVxReceiveRVECData& QVxRealEditCtrl::GetReceiveRVECDataObject()
{
    m_sReceiveRVECData.Reset();
    return m_sReceiveRVECData;
}

// --- The spin control

BEGIN_MESSAGE_MAP(QVxSpinButtonCtrl, CSpinButtonCtrl)
ON_NOTIFY_REFLECT(UDN_DELTAPOS, OnDeltaPos)
END_MESSAGE_MAP()

void QVxSpinButtonCtrl::OnDeltaPos(NMHDR* header, LRESULT* result)
{
    if (auto* edit = dynamic_cast<QVxRealEditCtrl*>(GetBuddy()))
        edit->OnSpinnerIncrement(reinterpret_cast<const NMUPDOWN*>(header)->iDelta);
    *result = TRUE; // the control keeps no position of its own
}

// --- The edit

BEGIN_MESSAGE_MAP(QVxRealEditCtrl, JEVxPresetEdit)
ON_WM_NCCREATE()
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_NCCALCSIZE()
ON_WM_WINDOWPOSCHANGED()
ON_WM_ENABLE()
ON_WM_SYSCOMMAND()
ON_WM_CTLCOLOR_REFLECT()
ON_WM_NCPAINT()
ON_WM_NCHITTEST()
ON_WM_NCMOUSEMOVE()
ON_WM_NCMOUSELEAVE()
ON_WM_NCLBUTTONDOWN()
ON_WM_NCLBUTTONDBLCLK()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_CONTEXTMENU()
ON_WM_INITMENUPOPUP()
ON_WM_MENUSELECT()
ON_CONTROL_REFLECT(EN_CHANGE, OnEditChange)
ON_CONTROL_REFLECT(EN_KILLFOCUS, OnEditKillFocus)
ON_NOTIFY_RANGE(TTN_NEEDTEXT, 0, UINT_MAX, OnTipText)
ON_NOTIFY_REFLECT(RVECN_APPLICATION_VALUES, OnMRUValueInfo)
ON_NOTIFY_REFLECT(POPUPN_GETINFO, OnPopupInfo)
ON_COMMAND_RANGE(ID_RECENT_VALUE_FIRST, ID_RECENT_VALUE_FIRST + NM_QVMRUVALUEINFO::kMaxValues - 1, OnMRUCommand)
ON_FRAMEWORK_EVENT(RVEC_PARAMETER_RENAMED, OnUpdateForParaRename)
ON_MESSAGE(RVEC_MEASURED, OnReceiveRVECData)
ON_MESSAGE(QVxParamAutoComplete::kCaretMoved, OnAutoCompleteReeval)
END_MESSAGE_MAP()

QVxRealEditCtrl::QVxRealEditCtrl(const KYxUnitComplex& expectedUnit, EValueType valueType, UINT spinId,
                                 const CString& mruKey, const CString& mruValue)
    : QVxRealEditCtrl(UnitManagerOfActiveDocument(), expectedUnit, valueType, spinId, mruKey, mruValue)
{
}

QVxRealEditCtrl::QVxRealEditCtrl(const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                                 EValueType valueType, UINT spinId, const CString& mruKey, const CString& mruValue)
    : QVxRealEditCtrl({}, nullptr, nullptr, unitManager, expectedUnit, valueType, spinId, mruKey, mruValue)
{
}

QVxRealEditCtrl::QVxRealEditCtrl(const TQuRef<KYxFragment>& fragment, CString& name, CString& valueText,
                                 const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                                 EValueType valueType, UINT spinId, const CString& mruKey, const CString& mruValue)
    : QVxRealEditCtrl(fragment, &name, &valueText, unitManager, expectedUnit, valueType, spinId, mruKey, mruValue)
{
}

QVxRealEditCtrl::QVxRealEditCtrl(const TQuRef<KYxFragment>& fragment, CString* name, CString* valueText,
                                 const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                                 EValueType valueType, UINT spinId, const CString& mruKey, const CString& mruValue)
    : QVxPopupRealEditCtrl(fragment, name, valueText, unitManager, expectedUnit, valueType, mruKey, mruValue),
      m_autoComplete(*this, [this] { return GetOfferedNames(); }), m_spinId(spinId)
{
}

QVxRealEditCtrl::~QVxRealEditCtrl()
{
    NotifyTarget(RVEC_DESTROYED);
}

void QVxRealEditCtrl::SetFlyOutPresent(bool present)
{
    if (!m_hWnd)
        m_hasMenuButton = present;
}

void QVxRealEditCtrl::SetUseSpinCtrl(UINT id)
{
    if (!m_hWnd && m_spinId)
        m_spinId = id;
}

// --- Texts

void QVxRealEditCtrl::SetWindowText(const CString& text)
{
    CWnd::SetWindowText(FormatWindowText(text));
}

CString QVxRealEditCtrl::GetParameterName() const
{
    return GetParameter() ? CString(GetParameter()->GetName()) : GetName();
}

CString QVxRealEditCtrl::GetTooltipString()
{
    double value = 0;
    CString text = GetParameterName() + L" = ";
    if (GetValueAsReal(value))
        text.AppendFormat(L"%g", value);
    else
        text += L"?";
    return text;
}

CString QVxRealEditCtrl::AtrributeName() const
{
    CString key, value;
    GetMRUNames(key, value);
    return value;
}

CString QVxRealEditCtrl::GetSelectedString() const
{
    int start = 0, end = 0;
    GetSel(start, end);
    CString text;
    GetWindowText(text);
    return text.Mid(start, end - start);
}

bool QVxRealEditCtrl::FullySelected() const
{
    int start = 0, end = 0;
    GetSel(start, end);
    return start == 0 && end > 0 && end == GetWindowTextLength();
}

void QVxRealEditCtrl::SelectFully()
{
    if (GetWindowTextLength())
        SetSel(0, -1);
}

// --- The window

BOOL QVxRealEditCtrl::OnNcCreate(CREATESTRUCT* creation)
{
    m_isOwnWindow = JEVxPresetEdit::OnNcCreate(creation);
    return m_isOwnWindow;
}

int QVxRealEditCtrl::OnCreate(CREATESTRUCT* creation)
{
    if (JEVxPresetEdit::OnCreate(creation) == -1)
        return -1;
    if (m_spinId) {
        ModifyStyle(0, WS_CLIPSIBLINGS); // its frame lies below the arrows
        m_spin.Create(WS_CHILD | UDS_WRAP, CRect(), GetParent(), m_spinId);
        m_spin.SetBuddy(this);
        SetWindowPos(&m_spin, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        PlaceSpin();
    }
    SetFont(GetParent()->GetFont());

    m_toolTip.Create(this);
    m_toolTip.SetMaxTipWidth(INT16_MAX); // long texts have several lines
    TOOLINFO tool;
    tool.uFlags = TTF_IDISHWND | TTF_SUBCLASS;
    tool.hwnd = m_hWnd;
    tool.uId = reinterpret_cast<uintptr_t>(m_hWnd);
    tool.lpszText = LPSTR_TEXTCALLBACK;
    m_toolTip.SendMessage(TTM_ADDTOOL, 0, reinterpret_cast<LPARAM>(&tool));
    SetToolTipState(true);
    QVxRealEditCtrlAccessible::Register<QVxRealEditCtrlAccessible>(*this);

    Initialize();
    return 0;
}

void QVxRealEditCtrl::Initialize()
{
    m_isInitializing = true;
    SetWindowText(GetBoundValueText());
    m_isInitializing = false;
    double value = 0;
    const bool isValid = (AllowEmptyValue() && IsEmptyValue()) ||
                         (ParseCurrentValue(value) && IsRangeValid(value) && AreUnitsValid(nullptr));
    SetCtrlState(isValid ? Valid : Invalid);
}

void QVxRealEditCtrl::OnDestroy()
{
    UiaAccessible::UnregisterWindow(*this);
    HideAutoCompleteDropDown();
    m_isOwnWindow = false;
    SetToolTipState(false);
    m_toolTip.DestroyWindow();
    m_spin.DestroyWindow();
    JEVxPresetEdit::OnDestroy();
}

void QVxRealEditCtrl::OnWindowPosChanged(WINDOWPOS* position)
{
    JEVxPresetEdit::OnWindowPosChanged(position);
    if (m_spin.m_hWnd)
        PlaceSpin();
}

// Between the text and the menu button, above the edit's own window: lists bring that to the front.
void QVxRealEditCtrl::PlaceSpin()
{
    CRect text;
    GetClientRect(&text);
    MapWindowPoints(GetParent(), &text);
    m_spin.SetWindowPos(nullptr, text.right, text.top, GetSpinWidth(), text.Height(),
                        SWP_NOACTIVATE | (GetStyle() & WS_VISIBLE ? UINT(SWP_SHOWWINDOW) : UINT(SWP_HIDEWINDOW)));
}

int QVxRealEditCtrl::GetSpinWidth() const
{
    return m_spinId ? GetSystemMetrics(SM_CXVSCROLL) : 0;
}

void QVxRealEditCtrl::OnEnable(BOOL enable)
{
    JEVxPresetEdit::OnEnable(enable);
    if (m_spin.m_hWnd)
        m_spin.EnableWindow(enable);
    DrawMenuButton();
}

void QVxRealEditCtrl::OnSysCommand(UINT command, LPARAM position)
{
    constexpr UINT kCommandBits = 0xFFF0;
    switch (command & kCommandBits) {
    case SC_SIZE:
    case SC_MOVE:
    case SC_MAXIMIZE:
        return;
    default:
        JEVxPresetEdit::OnSysCommand(command, position);
    }
}

HBRUSH QVxRealEditCtrl::CtlColor(CDC* dc, UINT)
{
    constexpr COLORREF kRed = RGB(255, 0, 0);
    const int background = IsWindowEnabled() && !IsReadOnly() ? COLOR_WINDOW : COLOR_SCROLLBAR;
    dc->SetTextColor(GetCtrlState() != Valid && !HasDisplayText() ? kRed : GetSysColor(COLOR_WINDOWTEXT));
    dc->SetBkColor(GetSysColor(background));
    return GetSysColorBrush(background);
}

void QVxRealEditCtrl::_OnCtrlStateChanged()
{
    if (!m_hWnd)
        return;
    if (m_toolTip.m_hWnd)
        m_toolTip.Pop();
    Invalidate();
}

void QVxRealEditCtrl::OnTipText(UINT, NMHDR* header, LRESULT*)
{
    if (!GetToolTipState())
        return;
    m_tipText = GetToolTipText();
    reinterpret_cast<NMTTDISPINFO*>(header)->lpszText = m_tipText.data();
}

// --- The menu button

void QVxRealEditCtrl::OnNcCalcSize(BOOL calculateValidRects, NCCALCSIZE_PARAMS* parameters)
{
    JEVxPresetEdit::OnNcCalcSize(calculateValidRects, parameters);
    if (!m_isOwnWindow)
        return;
    RECT& client = parameters->rgrc[0];
    const int button = m_hasMenuButton ? client.bottom - client.top : 0;
    client.right = std::max(client.left, client.right - button - GetSpinWidth());
}

CRect QVxRealEditCtrl::GetMenuButtonRect() const
{
    if (!m_isOwnWindow || !m_hasMenuButton)
        return {};
    CRect text;
    GetClientRect(&text);
    ClientToScreen(&text);
    const int left = text.right + GetSpinWidth();
    return {left, text.top, left + text.Height(), text.bottom};
}

void QVxRealEditCtrl::DrawMenuButton()
{
    CRect button = GetMenuButtonRect();
    if (button.IsRectEmpty())
        return;
    UINT state = DFCS_SCROLLRIGHT | DFCS_FLAT;
    if (!IsWindowEnabled() || IsReadOnly())
        state |= DFCS_INACTIVE;
    else if (m_isMenuButtonPressed)
        state |= DFCS_PUSHED;
    else if (button.PtInRect(PointOf(GetMessagePos())))
        state |= DFCS_HOT;

    CRect window;
    GetWindowRect(&window);
    button.OffsetRect(-window.left, -window.top);
    CDC* dc = GetWindowDC();
    DrawFrameControl(dc->m_hDC, button, DFC_SCROLL, state);
    ReleaseDC(dc);
}

void QVxRealEditCtrl::OnNcPaint()
{
    JEVxPresetEdit::OnNcPaint();
    DrawMenuButton();
}

LRESULT QVxRealEditCtrl::OnNcHitTest(CPoint screen)
{
    return GetMenuButtonRect().PtInRect(screen) ? LRESULT(HTMENU) : JEVxPresetEdit::OnNcHitTest(screen);
}

void QVxRealEditCtrl::OnNcMouseMove(UINT hitTest, CPoint screen)
{
    if (!std::exchange(m_isTrackingMouse, true)) {
        TRACKMOUSEEVENT request;
        request.dwFlags = TME_LEAVE | TME_NONCLIENT;
        request.hwndTrack = m_hWnd;
        TrackMouseEvent(&request);
    }
    DrawMenuButton();
    JEVxPresetEdit::OnNcMouseMove(hitTest, screen);
}

void QVxRealEditCtrl::OnNcMouseLeave()
{
    m_isTrackingMouse = false;
    DrawMenuButton();
    JEVxPresetEdit::OnNcMouseLeave();
}

void QVxRealEditCtrl::OnNcLButtonDown(UINT hitTest, CPoint screen)
{
    ZOxHeadsUpDisplayRVECField* field = HudField();
    if (hitTest != HTMENU || IsReadOnly() || (field && field->IsMenuDisabled())) {
        JEVxPresetEdit::OnNcLButtonDown(hitTest, screen);
        return;
    }
    FocusForMenu();
    if (NotifyForFlyout() || field)
        NotifyTarget(RVEC_MENU_BUTTON_PRESSED, field ? static_cast<void*>(field) : this);
    m_isMenuButtonPressed = true;
    DrawMenuButton();
    if (field)
        field->EditedViaMRU(true);

    // What is chosen may destroy the edit.
    const HWND window = m_hWnd;
    CRect rect;
    GetWindowRect(&rect);
    SendMessage(WM_CONTEXTMENU, reinterpret_cast<WPARAM>(window), MAKELPARAM(rect.right - 1, rect.top));
    if (!IsWindow(window))
        return;
    if (field)
        field->EditedViaMRU(false);
    m_isMenuButtonPressed = false;
    DrawMenuButton();
}

// --- Input

BOOL QVxRealEditCtrl::PreTranslateMessage(MSG* message)
{
    return (message->message == WM_KEYDOWN && OnKeyDownMessage(message)) ||
           JEVxPresetEdit::PreTranslateMessage(message);
}

bool QVxRealEditCtrl::OnKeyDownMessage(MSG* message)
{
    if (m_autoComplete.OnKeyDown(static_cast<UINT>(message->wParam)))
        return true;
    NM_QVKEYDOWN key{{}, static_cast<UINT>(message->wParam), HIWORD(message->lParam)};
    return Notify(key.hdr, RVECN_KEYDOWN) != 0;
}

bool QVxRealEditCtrl::OnChange()
{
    if (m_allowAutoComplete)
        m_autoComplete.OnTextChanged();
    _OnTextBoxTextChanged();
    return false;
}

BOOL QVxRealEditCtrl::OnEditKillFocus()
{
    if (m_autoComplete.OnKillFocus())
        return FALSE;
    NMHDR header;
    return Notify(header, NM_KILLFOCUS) != 0;
}

LRESULT QVxRealEditCtrl::OnAutoCompleteReeval(WPARAM, LPARAM)
{
    m_autoComplete.OnCaretMoved();
    return 0;
}

std::vector<std::wstring> QVxRealEditCtrl::GetOfferedNames() const
{
    const CString ownName = GetParameterName();
    std::vector<std::wstring> names;
    for (const TQuRef<KYxScalar>& parameter : KYxParamUtil::GetNamedParameters(GetListedFragment()))
        if (parameter->GetScalarType() == KYxScalar::RealScalar && ownName.CompareNoCase(parameter->GetName()) != 0)
            names.push_back(parameter->GetName());
    return names;
}

void QVxRealEditCtrl::OnLButtonDown(UINT keys, CPoint point)
{
    NotifyTarget(RVEC_CLICKED, HudField());
    JEVxPresetEdit::OnLButtonDown(keys, point);
}

// A number and its unit are one value: what is typed then takes the place of both. In a formula it takes a word.
void QVxRealEditCtrl::OnLButtonDblClk(UINT keys, CPoint point)
{
    const CString text = GetValueAsString().Trim().TrimLeft(L"-");
    const KYxExprTreePtr value = KYxUnitEquationParser::ParseExpression(text, MakeUnitContext());
    if (dynamic_cast<const KYxExprNumeric*>(value.get()))
        SetSel(0, -1);
    else
        JEVxPresetEdit::OnLButtonDblClk(keys, point);
}

LRESULT QVxRealEditCtrl::OnReceiveRVECData(WPARAM, LPARAM lParam)
{
    const auto& data = *reinterpret_cast<const QVxReceiveRVECData*>(lParam);
    if (data.isReceived)
        SetWindowText(data.text);
    return 0;
}

void QVxRealEditCtrl::OnUpdateForParaRename()
{
    if (IsParamRenameAllowed())
        SetValue(CString(ZOxUtil::ConvertStringToDisplayOnlyValue(GetValueAsString())));
}

LRESULT QVxRealEditCtrl::Notify(NMHDR& header, int code) const
{
    const uintptr_t id = GetDlgCtrlID();
    header = {m_hWnd, id, code};
    const CWnd* owner = GetOwner();
    return owner ? owner->SendMessage(WM_NOTIFY, id, reinterpret_cast<LPARAM>(&header)) : 0;
}

void QVxRealEditCtrl::_SendChangeNotification(double value)
{
    NM_QVVALUECHANGE change{{}, value};
    Notify(change.hdr, RVECN_VALUE_CHANGED);
}

// --- Exchange with a dialog's data

std::wstring QVxRealEditCtrl::FindFault()
{
    if (AllowEmptyValue() && IsEmptyValue())
        return {};
    if (!IsContentParseable()) {
        const std::wstring fault = FindFaultOfName();
        return fault.empty() ? JAxUtil::LoadJAxMessage(GetParsingDlgMessage()) : fault;
    }
    if (!QVxRealEditCtrlBase::IsRangeValid())
        return JAxUtil::LoadJAxMessage(GetRangeDlgMessage());
    std::wstring message;
    AreUnitsValid(&message);
    return message;
}

void DDX_RealEditCtrl(CDataExchange* exchange, int id, QVxRealEditCtrl& edit, const CString& mruKey,
                      const CString& mruValue, bool quiet)
{
    const HWND item = exchange->PrepareEditCtrl(id);
    if (!exchange->m_bSaveAndValidate) {
        if (item == edit.m_hWnd)
            return;
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const bool hasParameters = !document || document->GetDocumentType() != QOxDocument::DrawingDocument;
        edit.SetAllowMeasureCommand(!edit.GetDrawingDimEdit());
        edit.SetAllowShowDimsCommand(!edit.GetDrawingDimEdit());
        edit.SetAllowParams(hasParameters);
        edit.SetAllowAutoComplete(hasParameters);
        if (edit.UseMRU())
            edit.SetMRUNames(mruKey, mruValue);
        QVxEnhancedCtrls::RecreateControl(&edit, id, exchange->m_pDlgWnd);
        exchange->PrepareEditCtrl(id);
        return;
    }

    if (!edit.IsWindowEnabled() || !edit.IsWindowVisible())
        return;
    if (const std::wstring fault = edit.FindFault(); !fault.empty()) {
        if (quiet)
            return;
        if (auto* const committing = dynamic_cast<QVxCommittingCtrl*>(&edit))
            committing->NoteRefused();
        AfxMessageBox(fault);
        exchange->Fail();
    }
    if (edit.UseMRU() && !edit.HasDisplayText())
        edit.SetMRU(edit.GetValueText());
}
