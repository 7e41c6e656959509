/*
 * Shows the fields of a heads-up display in one window and lets them be typed into. _UpdateLayout
 * measures the fields, shapes and places the window and stores what it found; OnPaint and the
 * placing of the edit work from that. m_editingField decides which control is typed into. Its text
 * goes to m_editingText in _ReadEditText and from there into the field in _CommitEditText, which
 * lays out again. A callback may end the display, so several methods ask a ZOxHUDDeletionIndicator
 * before they touch a member again.
 */
#include "Control/Hosted/MFCHUDFieldDialog.h"

#include "Control/Hosted/MFCHUDFieldDialogAccessible.h"
#include "Control/Hosted/Resources.h"
#include "Control/Hosted/UIaHeadsUpDisplayProvider.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "MFC/DC.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ZOUI/Uia.h"
#include "ZOUI/Util.h"

#include <algorithm>

using Field = ZOxHeadsUpDisplayField;
using EditField = ZOxHeadsUpDisplayEditField;
using PositionField = ZOxHeadsUpDisplayPositionField;

namespace {

constexpr UINT kPlaceAndShow = SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW;

QVxMFCHUDFieldDialogFactory s_factory;

// The texts are those of the status bar, in its font.
void UseStatusBarFont(CDC& dc)
{
    // Layout and painting both select the font here. With different fonts, the measured sizes
    // would not fit the drawn texts.
    const ZOxStatusBar* bar = ZOxUtil::GetStatusBar();
    if (CFont* font = bar ? bar->GetFont() : nullptr)
        dc.SelectObject(font);
    else
        dc.SelectStockObject(DEFAULT_GUI_FONT);
}

// Setting the text of an edit moves the caret to the start and sends EN_CHANGE, so an equal text
// is left alone.
void SetTextIfChanged(CEdit& control, const CString& text)
{
    CString old;
    control.GetWindowText(old);
    if (text != old)
        control.SetWindowText(text);
}

void Place(CWnd& control, const CRect& rect, UINT flags)
{
    control.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), flags);
}

EditField* AsEditField(Field* field)
{
    return dynamic_cast<EditField*>(field);
}

} // namespace

// Only constructs the object. The window itself comes with _Create.
ZOxHUDFieldDialogBase* QVxMFCHUDFieldDialogFactory::Create(ZOxHeadsUpDisplay* display,
                                                           const ZOxHUDFieldDialogBase::Fields& fields, CWnd* parent)
{
    return new QVxMFCHUDFieldDialog(display, fields, parent);
}

BEGIN_MESSAGE_MAP(QVxMFCHUDFieldDialog, CDialog)
ON_WM_PAINT()
ON_WM_NCHITTEST()
ON_WM_LBUTTONDOWN()
ON_WM_MOUSEWHEEL()
ON_WM_DESTROY()
END_MESSAGE_MAP()

// --- Making --------------------------------------------------------------------------------------------------------

bool QVxMFCHUDFieldDialog::_Create(CWnd* parent)
{
    // The dialog is modeless, and OnInitDialog has already run when this returns.
    return CDialog::Create(IDD_HUD_FIELDS, parent);
}

void QVxMFCHUDFieldDialog::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    // CDialog::OnInitDialog gets here through UpdateData. Before that, m_edit has no window and
    // can't be used.
    DDX_Control(exchange, IDC_HUD_EDIT, m_edit);
}

BOOL QVxMFCHUDFieldDialog::OnInitDialog()
{
    m_window = m_hWnd;
    QVxMFCHUDFieldDialogAccessible::Register<QVxMFCHUDFieldDialogAccessible>(*this);
    // The callback gets its edit here, before _SyncFieldControls further down asks it for the
    // controls of fields.
    if (ZOxHeadsUpDisplayCallback* callback = GetCallback())
        callback->HUDOnInitRVEC(GetDlgItem(IDC_HUD_VALUE_EDIT), this);
    CDialog::OnInitDialog();
    SetWindowText(L"HUDFieldDialog");
    // The dialog's own edit stays hidden until it is placed over a field.
    m_edit.ShowWindow(SW_HIDE);

    // Position fields need the one at the front: there the window keeps its own corner.
    if (!m_fields.empty() && m_fields.front()->GetKind() == Field::Position) {
        // The front field is kept apart from the others: m_positionFields starts with the second
        // one, so the front field is neither measured nor drawn with them. Without a position
        // field at the front, nothing is added to the list here.
        m_mainPositionField = static_cast<PositionField*>(m_fields.front());
        for (size_t i = 1; i < m_fields.size(); ++i)
            if (m_fields[i]->GetKind() == Field::Position)
                m_positionFields.push_back(static_cast<PositionField*>(m_fields[i]));
    }
    // The layout comes first, as _SyncFieldControls places the controls by the sizes of the
    // fields.
    _UpdateLayout(false);

    _SyncFieldControls();
    // When CheckInput returns false the dialog has gone, so this must return without writing
    // another member.
    for (EditField* field : GetEditFields())
        if (field->LockControl() && GetControlForField(field) && !CheckInput(*field, field->GetValue()))
            return FALSE;
    MakeElement();
    // Until this is set, OnCommand doesn't take a text that is put into a control for the start of
    // an edit.
    m_isInitialized = true;
    // FALSE tells the dialog manager not to set the focus, so it isn't moved to the first control.
    return FALSE;
}

void QVxMFCHUDFieldDialog::OnDestroy()
{
    // Counterpart of Register in OnInitDialog.
    UiaAccessible::UnregisterWindow(*this);
    CDialog::OnDestroy();
}

// Without permission for UI Automation there is no element, and the dialog works the same.
void QVxMFCHUDFieldDialog::MakeElement()
{
    UIaHeadsUpDisplayProvider* element =
        UIaDM::UIaPermitted() ? UIaHeadsUpDisplayProvider::Create(*m_display) : nullptr;
    if (!element)
        return;
    // The assignment swaps, so an element held before ends up in the temporary and is removed with
    // it.
    m_element = QVxElementOfObject(element);
    for (const Field* field : m_fields)
        element->AddField(field->GetId());
    // The cast gives null for a field without a control and for the dialog's own edit, so neither
    // is added as a value edit.
    for (const EditField* field : GetEditFields())
        if (auto* edit = dynamic_cast<QVxRealEditCtrl*>(GetControlForField(field)))
            element->AddValueEdit(*edit);
}

void QVxMFCHUDFieldDialog::ShowFieldControl(EditField& field, CEdit& control, int x)
{
    // A control that is already visible may hold text that is being typed, so only a hidden one is
    // filled from its field. The change this causes is not input, which is why it is wrapped in
    // ZOxIgnoredTextChanges; OnCommand asks for that state.
    if (!control.IsWindowVisible()) {
        const ZOxIgnoredTextChanges ignored(*m_display);
        SetTextIfChanged(control, field.GetControlText());
    }
    if (field.GetKind() == Field::RVEC)
        static_cast<ZOxHeadsUpDisplayRVECField&>(field).StoreOriginalValue(field.GetValue());
    Place(control, CRect(CPoint(x, 0), CSize(field.LockWidth(), field.GetSize().cy)), kPlaceAndShow);
}

// Shows the controls that are always there, each over its field.
void QVxMFCHUDFieldDialog::_SyncFieldControls()
{
    // Fields that take turns may share a control: one that stays keeps the focus.
    std::vector<CEdit*> shown;
    for (const EditField* field : GetEditFields())
        if (field->LockControl() || field == m_editingField)
            shown.push_back(GetControlForField(field));
    // Sums the widths of the visible fields. With widths of 60, 30 for a hidden field, and 40, the
    // visible ones start at 0 and 60.
    int x = 0;
    for (Field* field : m_fields) {
        if (field->GetKind() == Field::Position)
            continue;
        EditField* edit = AsEditField(field);
        if (CEdit* control = edit && edit->LockControl() ? GetControlForField(edit) : nullptr) {
            if (field->IsVisible())
                ShowFieldControl(*edit, *control, x);
            else if (!std::ranges::count(shown, control))
                control->ShowWindow(SW_HIDE);
        }
        if (field->IsVisible())
            x += field->GetSize().cx;
    }
}

// --- Places --------------------------------------------------------------------------------------------------------

CRect QVxMFCHUDFieldDialog::GetParentRect() const
{
    CRect rect;
    m_parent->GetWindowRect(&rect);
    return rect;
}

// Counts from the corner the window is to have, not from where it is now, so the layout can use it
// before the window is moved. With that corner at (300, 200), the screen point (320, 230) becomes
// (20, 30).
CPoint QVxMFCHUDFieldDialog::ScreenToWindow(CPoint point) const
{
    return CPoint() + (point - _GetHUDTopLeftPosition(GetParentRect()));
}

CPoint QVxMFCHUDFieldDialog::CursorToWindow(CPoint point) const
{
    // m_cursor is relative to the parent's corner. With the parent at (100, 100), the cursor at
    // (50, 40) and a point of (16, 16), the screen point is (166, 156).
    return ScreenToWindow(GetParentRect().TopLeft() + m_cursor + point);
}

CPoint QVxMFCHUDFieldDialog::GetPlaceOf(const PositionField& field) const
{
    return field.RelativeTo() == PositionField::ToCursor ? CursorToWindow(field.GetPoint())
                                                         : ScreenToWindow(field.GetPoint());
}

void QVxMFCHUDFieldDialog::CalculateCursorOffsets(CSize strip)
{
    m_cursorOffset = GetOffsetFromCursor(GetParentRect(), m_cursor, strip);
}

// The main position field gets the upper left corner of the strip and of all fields that stand relative to the same.
void QVxMFCHUDFieldDialog::PlacePositionFields()
{
    // A position field counts only while it is visible and has a linked field. If none does, the
    // main field keeps its last position.
    const auto isPlaced = [](const PositionField* field) { return field->GetLinkedField() && field->IsVisible(); };
    const auto first = std::ranges::find_if(m_positionFields, isPlaced);
    if (first == m_positionFields.end())
        return;
    // The first placed field decides what the corner is relative to. Fields relative to something
    // else are left out, as their coordinates can't be compared with these.
    const PositionField::ERelativeTo relativeTo = (*first)->RelativeTo();
    CPoint corner = (*first)->GetPoint();
    // Takes the smaller value of each axis on its own, so the corner need not be the point of a
    // single field: (10, 30) and (40, -5) give (10, -5).
    const auto include = [&](CPoint point) { corner = {std::min(corner.x, point.x), std::min(corner.y, point.y)}; };
    // The strip's corner has to be in the same coordinates as the others: the bare offset when
    // they are relative to the cursor, otherwise a screen point.
    if (m_hasStrip)
        include(relativeTo == PositionField::ToCursor ? m_cursorOffset
                                                      : GetParentRect().TopLeft() + m_cursor + m_cursorOffset);
    for (auto field = first + 1; field != m_positionFields.end(); ++field)
        if (isPlaced(*field) && (*field)->RelativeTo() == relativeTo)
            include((*field)->GetPoint());
    m_mainPositionField->SetPosition(corner.x, corner.y, relativeTo);
}

// --- Layout --------------------------------------------------------------------------------------------------------

void QVxMFCHUDFieldDialog::PlaceEditor(const Field& field, CPoint origin)
{
    // Only a field that is being edited sets m_editorRect. If there is none, the rectangle of an
    // earlier layout stays.
    const auto* edit = dynamic_cast<const EditField*>(&field);
    if (edit && edit->IsInEdit())
        m_editorRect = CRect(origin + CSize(edit->GetControlOffset(), 0), edit->GetControlSize());
}

// Adds up the widths and takes the greatest height. Fields of 60 x 18 and 40 x 22 give 100 x 22,
// and the second one starts at 60. Without a visible field the size is empty, by which
// _UpdateLayout sees that there is no strip.
CSize QVxMFCHUDFieldDialog::MeasureStrip(CDC& dc)
{
    CSize strip;
    for (Field* field : m_fields) {
        if (field->GetKind() == Field::Position || !field->IsVisible())
            continue;
        const CSize size = field->ComputeSize(dc);
        // Has to come before the width is added, as strip.cx is still the left edge of this field
        // here.
        PlaceEditor(*field, CPoint(strip.cx, 0));
        strip = {strip.cx + size.cx, std::max(strip.cy, size.cy)};
    }
    return strip;
}

// Joins the rectangles of the strip and the position fields into the window's region, so what lies
// between them doesn't belong to the window. Needs m_cursorOffset and the main position field to
// be up to date.
CSize QVxMFCHUDFieldDialog::TakeShape(CSize strip, CDC& dc)
{
    Region shape;
    if (m_hasStrip)
        shape |= CRect(CursorToWindow(m_cursorOffset), strip);
    for (PositionField* field : m_positionFields) {
        // A hidden or unlinked field gets an empty size and is passed over by the next test.
        const CSize size = field->IsVisible() && field->GetLinkedField() ? field->ComputeSize(dc) : CSize();
        if (size.cx < 1 || size.cy < 1)
            continue;
        const CPoint place = GetPlaceOf(*field);
        shape |= CRect(place, size);
        PlaceEditor(*field->GetLinkedField(), place);
    }
    const CRect bounds = shape.Bounds();
    const HRGN region = CreateRectRgn(0, 0, 0, 0);
    region->region = shape;
    if (!SetWindowRgn(region, FALSE)) // otherwise it is the window's now
        DeleteObject(region);
    // The size reaches from the window's corner, not from that of the shape. A single rectangle of
    // 50 x 20 at (10, 5) needs a window of 60 x 25.
    return {bounds.right, bounds.bottom};
}

void QVxMFCHUDFieldDialog::RedrawBelow(const CRect& window, CRgn& region)
{
    // The region of a window is relative to the window's corner, but the desktop needs screen
    // coordinates. The caller's region is moved for good.
    HRGN(region)->region.Offset(window.left, window.top);
    GetDesktopWindow()->RedrawWindow(nullptr, region, RDW_INVALIDATE | RDW_ALLCHILDREN | RDW_FRAME);
}

bool QVxMFCHUDFieldDialog::_UpdateLayout(bool force)
{
    // Without a window there is nothing to lay out, and false tells the caller that no size has
    // changed.
    if (!m_hWnd)
        return false;
    CClientDC dc(this);
    UseStatusBarFont(dc);
    // Kept now, because MeasureStrip and TakeShape overwrite the rectangle and the old place is
    // compared below.
    const CPoint oldEditorPlace = m_editorRect.TopLeft();
    CSize size = m_stripSize = MeasureStrip(dc);
    m_hasStrip = size.cx > 0;
    m_isPositionMode = std::ranges::any_of(m_positionFields, &PositionField::IsVisible);
    if (m_isPositionMode) {
        // The offset has to be known first, as PlacePositionFields includes the strip's corner in
        // the main position.
        if (m_hasStrip)
            CalculateCursorOffsets(size);
        PlacePositionFields();
    }

    CRect oldWindow;
    GetWindowRect(&oldWindow);
    CRgn oldRegion;
    // GetWindowRgn copies into a region that must already exist, so an empty one is made. The old
    // shape has to be read before the new one is set.
    oldRegion.CreateRectRgn(0, 0, 0, 0);
    const int oldRegionType = ::GetWindowRgn(m_hWnd, oldRegion);
    if (m_isPositionMode)
        size = TakeShape(size, dc);
    else
        SetWindowRgn(nullptr, FALSE);

    const CPoint corner = _GetHUDTopLeftPosition(GetParentRect());
    if (force || m_isPositionMode || size != oldWindow.Size())
        _SetHUDWindowPos(corner.x, corner.y, size.cx, size.cy);
    // A window without a region gives ERROR, which is below NULLREGION. So only an old shape with
    // some area has what was under it redrawn.
    if (oldRegionType > NULLREGION)
        RedrawBelow(oldWindow, oldRegion);

    // The exchanges keep the old values for the comparisons below and store the new ones for the
    // next layout.
    const CSize oldSize = std::exchange(m_lastSize, size);
    const CSize oldEditorSize = std::exchange(m_lastEditorSize, _GetEditorSize());
    const bool hasEditingField = m_editingField != nullptr;
    const bool editorMoved = m_editorRect.TopLeft() != oldEditorPlace;
    const bool hadEditingField = std::exchange(m_hadEditingField, hasEditingField);
    const bool isOther = oldSize.cx != size.cx || editorMoved || hadEditingField != hasEditingField;
    const CString text = m_display->GetHUDString();
    // The exchange stands first because || stops at the first true operand. Further back it could
    // be skipped, and the next layout would compare with an outdated text.
    if (std::exchange(m_lastDisplayString, text) != text || isOther || force || m_isPositionMode) {
        Invalidate();
        // Paints at once instead of waiting for the next paint message.
        if (force || m_isPositionMode || m_display->IsEditing())
            _UpdateWindow();
    }

    // The flags lack SWP_NOZORDER, so the null handle in Place means the top, and the edit in use
    // comes before its siblings.
    if (CEdit* control = m_display->IsControlEditing() ? GetEditingControl() : nullptr)
        if (corner != oldWindow.TopLeft() || editorMoved)
            Place(*control, m_editorRect, SWP_NOOWNERZORDER);
    // True when the width has changed; height and editor size count only in position mode. Going
    // from 100 x 18 to 100 x 22 gives false for a plain strip and true with position fields.
    // _CommitEditText places its control again on true.
    return oldSize.cx != size.cx || (m_isPositionMode && (oldSize.cy != size.cy || oldEditorSize != _GetEditorSize()));
}

void QVxMFCHUDFieldDialog::OnPaint()
{
    CPaintDC dc(this);
    UseStatusBarFont(dc);
    dc.SetTextColor(Field::s_Black);
    dc.SetBkColor(Field::s_Gray);
    // In position mode the window's corner belongs to the whole shape, so the strip starts at its
    // place beside the cursor.
    CPoint origin = m_isPositionMode ? CursorToWindow(m_cursorOffset) : CPoint();
    // Each Draw returns how far the next field moves to the right. Position fields are left to the
    // loop below, which has a place for each.
    for (Field* field : m_fields)
        if (field->GetKind() != Field::Position && field->IsVisible())
            origin.x += field->Draw(dc, origin);
    for (PositionField* field : m_positionFields)
        if (field->IsVisible())
            field->Draw(dc, GetPlaceOf(*field));
}

void QVxMFCHUDFieldDialog::_InvalidateActiveView()
{
    if (ZOxView* view = ZOxUtil::GetActiveView())
        view->InvalidateView(true, true);
}

// --- Controls of fields --------------------------------------------------------------------------------------------

CEdit* QVxMFCHUDFieldDialog::GetControlForField(const EditField* field)
{
    // A null field gives null, so GetEditingControl can be called while nothing is edited. Fields
    // of the kind Edit share m_edit if they are editable; the controls of other kinds belong to
    // the callback.
    if (!field)
        return nullptr;
    if (field->GetKind() == Field::Edit)
        return field->IsEditable() ? &m_edit : nullptr;
    ZOxHeadsUpDisplayCallback* callback = GetCallback();
    return callback ? callback->HUDRVECControl(const_cast<EditField*>(field)) : nullptr;
}

void QVxMFCHUDFieldDialog::_SetFieldControlText(const EditField* field, const CString& text)
{
    // Fields may share a control; then it shows the one that is typed into.
    CEdit* control = GetControlForField(field);
    if (control && (field == m_editingField || control != GetEditingControl()))
        SetTextIfChanged(*control, text);
}

bool QVxMFCHUDFieldDialog::_ReadEditText()
{
    CEdit* control = GetEditingControl();
    // Without a control, m_editingText keeps its old text.
    if (control)
        control->GetWindowText(m_editingText);
    return control != nullptr;
}

void QVxMFCHUDFieldDialog::_ShowEditControl(int command)
{
    if (CEdit* control = GetEditingControl())
        control->ShowWindow(command);
}

void QVxMFCHUDFieldDialog::_SetEditSelection(int start, int end)
{
    if (CEdit* control = GetEditingControl()) {
        control->SetSel(start, end);
        control->ScrollCaret();
    }
}

bool QVxMFCHUDFieldDialog::_IsFieldTextFullySelected(const EditField* field)
{
    CEdit* control = GetControlForField(field);
    if (!control)
        return false;
    int start = 0, end = 0;
    control->GetSel(start, end);
    // An empty text counts as fully selected, as start, end and length are all 0.
    return start == 0 && end == control->GetWindowTextLength();
}

void QVxMFCHUDFieldDialog::_FocusEditControl()
{
    CEdit* control = GetEditingControl();
    if (control && m_display->GetActiveField() && ::GetFocus() != control->m_hWnd)
        control->SetFocus();
}

bool QVxMFCHUDFieldDialog::ActivateFieldOfControl(const CWnd* control)
{
    // Several fields share the edit of this window; then it is the active one's.
    std::vector<EditField*> fields = GetEditFields();
    // Puts the active field first and keeps the order of the rest, so the search finds it before
    // others with the same control. With A, B and C on one edit and B active, the order is B, A,
    // C.
    std::ranges::stable_partition(fields,
                                  [this](const EditField* field) { return field == m_display->GetActiveField(); });
    const auto found =
        std::ranges::find_if(fields, [&](const EditField* field) { return GetControlForField(field) == control; });
    if (found == fields.end())
        return false;
    EditField* field = *found;
    if (m_display->GetActiveId() != field->GetId())
        m_display->SetActiveFieldById(field->GetId());
    // If the field edited before can't be left, no new edit begins, though the active field may
    // have changed already.
    if (!LeaveField(false))
        return false;
    // Error state and value are noted before the field goes into editing, while they are still
    // those from before the typing.
    m_hadErrorAtStart = field->HasError();
    m_startValue = field->GetValue();
    m_editingField = field;
    field->SetEditing(true);
    return true;
}

// --- Typing --------------------------------------------------------------------------------------------------------

bool QVxMFCHUDFieldDialog::CheckInput(EditField& field, const CString& text)
{
    // Without a callback there is nobody to judge the input: it passes, and the error mark stays
    // as it is.
    ZOxHeadsUpDisplayCallback* callback = GetCallback();
    if (!callback)
        return true;
    // Has to exist before the call, to notice that the display goes during it.
    const ZOxHUDDeletionIndicator isGone(*m_display);
    const bool isValid = callback->HUDPreProcessInput(&field, text);
    if (isGone)
        return false;
    // Equal values mean that the mark is wrong: valid but marked, or invalid and not marked. So
    // SetError is called only when something changes.
    if (isValid == field.HasError())
        field.SetError(!isValid);
    return true;
}

void QVxMFCHUDFieldDialog::ShowValidity(const EditField& field)
{
    m_edit.SetTextColor(field.HasError() ? Field::s_Red : Field::s_Black);
}

void QVxMFCHUDFieldDialog::_ValidateEditText()
{
    CEdit* control = GetEditingControl();
    if (!control)
        return;
    CString text;
    control->GetWindowText(text);
    if (EditField* active = m_display->GetActiveField(); active && active->IsInEdit()) {
        // After false, neither the control nor any member may be touched.
        if (!CheckInput(*active, text))
            return;
        if (control == &m_edit)
            ShowValidity(*active);
    }
    control->Invalidate();
}

// Works on m_editingText, so the control must have been read before. A control from
// GetEditingControl also means that m_editingField is not null.
void QVxMFCHUDFieldDialog::_CommitEditText()
{
    CEdit* control = GetEditingControl();
    if (!control)
        return;
    if (ZOxUia::Get()->IsRecording())
        if (auto* element = QVxMFCHUDFieldDialogAccessible::Find<QVxMFCHUDFieldDialogAccessible>(*this))
            element->PostValueChanged(m_editingText);
    m_editingField->SetValue(m_editingText);
    // The new value may have changed the field's width. If the layout reports no change, the
    // control already stands right and its selection needn't be disturbed.
    if (!_UpdateLayout(false))
        return;
    Place(*control, m_editorRect, SWP_NOOWNERZORDER);
    // From its start, the text is shown as far as there is room now.
    int start = 0, end = 0;
    control->GetSel(start, end);
    _SetEditSelection(0, 0);
    _SetEditSelection(start, end);
}

// Needs an m_editingField; the callers have that, as they got the control through it.
void QVxMFCHUDFieldDialog::ShowEditingText(CEdit& control)
{
    control.EnableWindow();
    if (&control == &m_edit)
        ShowValidity(*m_editingField);
    control.SetWindowText(m_editingText);
    Place(control, m_editorRect, kPlaceAndShow);
    _SetFocus();
}

// Replaces the selected part or the whole text. With "12.5" and the selection from 1 to 3,
// inserting "7" gives "175".
bool QVxMFCHUDFieldDialog::_InsertText(const CString& text, bool replacesSelection)
{
    CEdit* control = GetEditingControl();
    if (!control)
        return false;
    if (replacesSelection) {
        int start = 0, end = 0;
        control->GetSel(start, end);
        const int length = int(m_editingText.size());
        // The selection comes from the control, whose text can be longer than m_editingText. A
        // selection from 0 to 6 is cut to 4 for a text of four characters; a start beyond the end
        // would make replace throw.
        start = std::min(start, length), end = std::min(end, length);
        m_editingText.replace(size_t(start), size_t(end - start), text);
    } else {
        m_editingText = text;
    }
    ShowEditingText(*control);
    if (ZOxHeadsUpDisplayCallback* callback = GetCallback())
        callback->HUDEditStart();
    return replacesSelection;
}

void QVxMFCHUDFieldDialog::_BeginEdit(const MSG& key)
{
    CEdit* control = GetEditingControl();
    if (!control)
        return;
    ShowEditingText(*control);
    _UpdateEditField();
    // The left arrow starts in front of the text, other keys behind it: for "25" the caret goes to
    // 0 or 2.
    const int caret = key.wParam == VK_LEFT ? 0 : int(m_editingText.size());
    _SetEditSelection(caret, caret);
}

// --- Input ---------------------------------------------------------------------------------------------------------

BOOL QVxMFCHUDFieldDialog::PreTranslateMessage(MSG* message)
{
    // Asked before all else: a message taken here reaches neither the fields nor the dialog.
    if (GiveWay(*message))
        return TRUE;
    // The core sets this when CDialog is to handle the message; its own result is then dropped.
    bool passOn = false;
    const bool isDone = _PreTranslateMessageCore(message, passOn);
    return passOn ? CDialog::PreTranslateMessage(message) : isDone;
}

// A quick mouse lands on the strip before that has given way. Only fields have a use for it there.
LRESULT QVxMFCHUDFieldDialog::OnNcHitTest(CPoint screen)
{
    CPoint point = screen;
    ScreenToClient(&point);
    const bool isOnField = std::ranges::any_of(GetEditFields(), [&](const EditField* field) {
        return field->IsEditable() && field->FieldRect().PtInRect(point);
    });
    // HTTRANSPARENT hands the mouse on to the window of the same thread that lies below.
    return isOnField ? CDialog::OnNcHitTest(screen) : LRESULT(HTTRANSPARENT);
}

void QVxMFCHUDFieldDialog::OnLButtonDown(UINT, CPoint point)
{
    const ZOxHUDDeletionIndicator isGone(*m_display);
    for (EditField* field : GetEditFields()) {
        if (!field->FieldRect().PtInRect(point))
            continue;
        ZOxHeadsUpDisplayCallback* callback = GetCallback();
        // The callback has to be called before isGone is asked, as it may take the display away
        // and still return false.
        if ((callback && callback->HUDHandleLButtonDownInClient(field, field->GetValue())) || isGone)
            return;
        if (field == m_display->GetActiveField())
            continue;
        if (!LeaveField(!field->IsEditable()))
            return;
        m_display->SetActiveFieldById(field->GetId());
        ChangeCurrentValue(field->GetValue());
        if (isGone)
            return;
    }
}

BOOL QVxMFCHUDFieldDialog::OnMouseWheel(UINT, short delta, CPoint)
{
    if (_ShouldSkipKeyboardInput() || m_display->IgnoreTextChanges() || m_display->IgnoreMouseWheel())
        return TRUE;
    // Gives only objects that the program made itself, not temporary wrappers, so the cast to
    // CEdit and the comparison of pointers are meaningful.
    CWnd* focus = FromHandlePermanent(::GetFocus());
    // The wheel works on the edit with the focus. If that is not being edited yet, its field is
    // activated first.
    if (!dynamic_cast<CEdit*>(focus) || (focus != GetEditingControl() && !ActivateFieldOfControl(focus)))
        return TRUE;
    if (auto* edit = dynamic_cast<QVxRealEditCtrl*>(GetEditingControl())) {
        double value = 0;
        edit->GetValueAsReal(value);
        edit->SetValue(delta >= 0 ? value - m_wheelStep : value + m_wheelStep);
    }
    return TRUE;
}

BOOL QVxMFCHUDFieldDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // Passed on, these would reach CDialog's own OnOK and OnCancel.
    if (!lParam)
        return TRUE; // Enter and Esc have no buttons here
    const ZOxHUDDeletionIndicator isGone(*m_display);
    const CWnd* changed = FromHandlePermanent(reinterpret_cast<HWND>(lParam));
    // An edit of the callback's learns first what its own text comes to.
    const bool isText = HIWORD(wParam) == EN_CHANGE;
    const bool isDone = (!isText || changed != &m_edit) && CWnd::OnCommand(wParam, lParam);
    // The handlers called above may have ended the display. TRUE then ends the matter without
    // reading a member.
    if (!isText || isGone)
        return isDone || isGone;
    if (_ShouldSkipKeyboardInput())
        return FALSE;
    if (m_display->IgnoreTextChanges())
        return TRUE;
    // A change in another control than the one in use moves the editing to that control's field,
    // before _OnValueChange takes the text from there.
    if (m_isInitialized && changed != GetEditingControl() && (GetEditingControl() || !m_display->IsControlEditing())) {
        ActivateFieldOfControl(changed);
        if (isGone)
            return TRUE;
    }
    _OnValueChange();
    return TRUE;
}

BOOL QVxMFCHUDFieldDialog::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    ZOxHeadsUpDisplayCallback* callback = GetCallback();
    // The callback comes first, and only its 0 lets the command go the usual way through the
    // dialog.
    if (const int result = callback ? callback->HUDOnCmdMsg(id, extra, m_display->GetActiveField()) : 0)
        return result;
    return CDialog::OnCmdMsg(id, code, extra, info);
}
