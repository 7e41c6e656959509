/*
 * Shows one text in a tracking tooltip or a set of fields in a dialog from the factory, for one
 * callback at a time. Whoever comes next first closes the dialog that was there; then the new
 * content is stored and Update brings both windows in line with the switches and the disable
 * count. Mouse moves and keys reach the dialog only from the view that is its parent. Callbacks
 * and window creation can cancel the display in mid-call, so m_dialog is tested again or a
 * deletion indicator asked afterwards. Fields point back to the display until closing cuts that
 * link.
 */
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

#include "Windows/Input.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MiniToolbar/HUDFieldDialogBase.h"
#include "ZOUI/Util.h"

#include <algorithm>

namespace {

constexpr CPoint kCursorOffset{16, 20};
constexpr uintptr_t kToolId = 1;

} // namespace

ZOxHeadsUpDisplay* ZOxHeadsUpDisplay::GetHeadsUpDisplay()
{
    // Made at the first call, so the preferences that the constructor reads must be available by
    // then.
    static ZOxHeadsUpDisplay display;
    return &display;
}

ZOxHeadsUpDisplay::ZOxHeadsUpDisplay()
    : m_showsPrompts(KAxUtil::GetPreferences()->GetHUDPreferences()->GetHUDShowPrompting())
{
}

ZOxHeadsUpDisplay::~ZOxHeadsUpDisplay()
{
    CloseDialog();
}

void ZOxHeadsUpDisplay::InitHeadsUpDisplay(const CString& text, ZOxHeadsUpDisplayCallback* callback)
{
    // Only an owner whose dialog is closed here hears HUDClosed, and only when another callback
    // takes over; a cancel passes null and tells nobody. The call comes last, when m_callback is
    // already the new one, so a CancelHUD from the old owner is refused.
    ZOxHeadsUpDisplayCallback* const before = m_dialog ? m_callback : nullptr;
    CloseDialog();
    m_text = text;
    m_internalName.clear();
    m_callback = callback;
    Update();
    if (before && callback && callback != before)
        before->HUDClosed();
}

void ZOxHeadsUpDisplay::InitHeadsUpDisplay(std::vector<ZOxHeadsUpDisplayField*> fields,
                                           ZOxHeadsUpDisplayCallback* callback, std::wstring internalName)
{
    // Has to come first: it empties the field lists and the name, and cuts the old fields loose
    // from the display.
    InitHeadsUpDisplay(CString(), callback);
    m_internalName = std::move(internalName);
    m_fields = std::move(fields);
    for (ZOxHeadsUpDisplayField* field : m_fields) {
        field->m_display = this;
        if (field->GetKind() == ZOxHeadsUpDisplayField::Position)
            if (auto* linked = static_cast<ZOxHeadsUpDisplayPositionField*>(field)->GetLinkedField()) {
                // Linked fields aren't in the caller's list. They are kept apart so that
                // GetFieldById finds them and CloseDialog can detach them too.
                linked->m_display = this;
                m_linkedFields.push_back(linked);
            }
    }
    if (ZOxView* view = ZOxUtil::GetActiveView())
        ShowFields(view);
}

bool ZOxHeadsUpDisplay::CancelHUD(ZOxHeadsUpDisplayCallback* callback)
{
    if (callback != m_callback)
        return false;
    InitHeadsUpDisplay(CString(), nullptr);
    return true;
}

CString ZOxHeadsUpDisplay::GetHUDString() const
{
    CString text = m_text;
    // Hidden and empty fields add no space: "Length", a hidden field and "5 cm" give "Length 5
    // cm".
    for (const ZOxHeadsUpDisplayField* field : m_fields)
        if (const CString shown = field->IsVisible() ? field->GetText() : CString(); !shown.IsEmpty())
            text += (text.IsEmpty() ? L"" : L" ") + shown;
    return text;
}

bool ZOxHeadsUpDisplay::HUDDisplayable() const
{
    return m_disabled == 0 && ((m_dialog && m_hasPointerInput) || (m_showsPrompts && !m_text.IsEmpty()));
}

void ZOxHeadsUpDisplay::SetShowCommandPrompting(bool show)
{
    m_showsPrompts = show;
    Update();
}

void ZOxHeadsUpDisplay::SetEnablePointerInput(bool enable)
{
    m_hasPointerInput = enable;
    Update();
}

void ZOxHeadsUpDisplay::SetShowHeaders(bool show)
{
    m_showsHeaders = show;
    Repaint();
}

void ZOxHeadsUpDisplay::DisableHUD()
{
    // Calls nest: after two of these and one ReEnableHUD the count is 1 and the display stays
    // hidden.
    ++m_disabled;
    Update();
}

void ZOxHeadsUpDisplay::ReEnableHUD()
{
    --m_disabled;
    Update();
}

void ZOxHeadsUpDisplay::UpdateCursorPositionViaMouseMove(ZOxView* view, CPoint point)
{
    if (m_dialog && m_dialog->GetParentWindow() == view && m_callback && m_callback->HUDMouseMove(point))
        Repaint();
    // Tested anew because HUDMouseMove may have cancelled the display. The dialog wants the point
    // in the view, so this stands before the conversion to the screen.
    if (m_dialog && m_dialog->GetParentWindow() == view)
        m_dialog->OnCursorMoved(point);
    view->ClientToScreen(&point);
    m_place = point + kCursorOffset;
    if (m_tip.m_hWnd)
        m_tip.SendMessage(TTM_TRACKPOSITION, 0, MAKELPARAM(m_place.x, m_place.y));
}

void ZOxHeadsUpDisplay::Update()
{
    // Shown without activation, so that the keyboard stays with the view.
    if (m_dialog)
        m_dialog->_ShowWindow(HUDDisplayable() ? SW_SHOWNOACTIVATE : SW_HIDE);
    CWnd* frame = ZOxUtil::GetMainFrameWindow();
    if (!frame || (!m_tip.m_hWnd && !m_tip.Create(frame)))
        return;
    TOOLINFO tool;
    tool.uFlags = TTF_TRACK;
    tool.hwnd = frame->m_hWnd;
    tool.uId = kToolId;
    tool.lpszText = m_text.GetBuffer();
    // The tool is taken out and put in again so that the tip gets the present text; window and id
    // tell which tool it is.
    m_tip.SendMessage(TTM_DELTOOL, 0, LPARAM(&tool));
    m_tip.SendMessage(TTM_ADDTOOL, 0, LPARAM(&tool));
    m_tip.SendMessage(TTM_TRACKPOSITION, 0, MAKELPARAM(m_place.x, m_place.y));
    // With fields HUDDisplayable can be true while the text is empty, hence the second test, which
    // keeps an empty tip away.
    m_tip.SendMessage(TTM_TRACKACTIVATE, HUDDisplayable() && !m_text.IsEmpty(), LPARAM(&tool));
}

// --- Fields --------------------------------------------------------------------------------------------------------

void ZOxHeadsUpDisplay::ShowFields(ZOxView* view)
{
    ZOxHUDFieldDialogFactory* factory = ZOxHUDFieldDialogFactory::Get();
    if (!factory || m_fields.empty())
        return;
    // This second owner keeps the dialog alive until the function ends, even if the display is
    // cancelled during _Create and lets go of m_dialog.
    const std::shared_ptr<ZOxHUDFieldDialogBase> dialog(factory->Create(this, m_fields, view));
    m_dialog = dialog;
    const std::vector<ZOxHeadsUpDisplayEditField*> edits = dialog->GetEditFields();
    const auto first = std::ranges::find_if(edits, &ZOxHeadsUpDisplayEditField::IsEditable);
    m_active = first == edits.end() ? nullptr : *first;

    const ZOxHUDDeletionIndicator isGone(*this);
    const bool isMade = dialog->_Create(view);
    if (isGone)
        return;
    if (!isMade) {
        CloseDialog();
        return;
    }
    CPoint cursor;
    GetCursorPos(&cursor);
    view->ScreenToClient(&cursor);
    CRect room; // the mouse may be elsewhere
    view->GetClientRect(&room);
    // Kept inside the view: in one 800 wide, a cursor at x = -50 counts as 0 and one at 900 as
    // 800.
    dialog->OnCursorMoved({std::clamp(cursor.x, room.left, room.right), std::clamp(cursor.y, room.top, room.bottom)});
    dialog->_UpdateLayout(true);
    Update();
}

void ZOxHeadsUpDisplay::CloseDialog()
{
    // The list is emptied as the flags are set. An indicator that reads true doesn't take itself
    // off the list later, and ZOxIgnoredTextChanges then leaves the count alone, which restarts at
    // 0 below.
    for (bool* isGone : std::exchange(m_deletionIndicators, {}))
        *isGone = true;
    m_ignoredTextChanges = 0;
    m_isControlEditing = false;
    m_active = nullptr;
    // Taken out of m_dialog before the window is destroyed, so that whatever runs meanwhile finds
    // no dialog in the display.
    const std::shared_ptr<ZOxHUDFieldDialogBase> dialog = std::exchange(m_dialog, nullptr);
    for (auto* fields : {&m_fields, &m_linkedFields})
        for (ZOxHeadsUpDisplayField* field : std::exchange(*fields, {})) {
            // This can run from the destructor of a field. Only the base class is left of it then,
            // so the cast gives null and the edit part that is gone isn't touched.
            if (auto* edit = dynamic_cast<ZOxHeadsUpDisplayEditField*>(field))
                edit->SetEditing(false);
            field->m_display = nullptr;
        }
    if (!dialog)
        return;
    // Who typed into a field goes on in the view.
    const HWND focus = ::GetFocus(), window = dialog->GetWindow();
    if (focus && (focus == window || ::IsChild(window, focus)))
        dialog->GetParentWindow()->SetFocus();
    dialog->_DestroyWindow();
}

void ZOxHeadsUpDisplay::Repaint()
{
    if (m_dialog)
        m_dialog->Refresh();
}

ZOxHeadsUpDisplayField* ZOxHeadsUpDisplay::GetFieldById(int id) const
{
    for (const auto* fields : {&m_fields, &m_linkedFields})
        for (ZOxHeadsUpDisplayField* field : *fields)
            if (field->GetId() == id)
                return field;
    return nullptr;
}

void ZOxHeadsUpDisplay::SetActiveFieldById(int id)
{
    // An unknown id, or one of a field that isn't typed, leaves the active field as it was.
    if (auto* field = dynamic_cast<ZOxHeadsUpDisplayEditField*>(GetFieldById(id)))
        m_active = field;
}

bool ZOxHeadsUpDisplay::IsEditing() const
{
    return m_dialog && m_dialog->GetEditingField();
}

bool ZOxHeadsUpDisplay::IsTyped() const
{
    return m_dialog && m_dialog->IsTyped();
}

HWND ZOxHeadsUpDisplay::GetHUDWindow() const
{
    return m_dialog ? m_dialog->GetWindow() : nullptr;
}

bool ZOxHeadsUpDisplay::IgnoreMouseWheel() const
{
    const auto* value = dynamic_cast<const ZOxHeadsUpDisplayRVECField*>(m_active);
    return value && (!value->IsEditable() || value->IsChoosing());
}

bool ZOxHeadsUpDisplay::PreTranslateViewMessage(const ZOxView* view, MSG& message)
{
    return m_dialog && m_hasPointerInput && m_dialog->GetParentWindow() == view && m_dialog->OnKeyInView(message);
}

void ZOxHeadsUpDisplay::OnViewClosed(const ZOxView* view)
{
    if (!m_dialog || m_dialog->GetParentWindow() != view)
        return;
    // Remembered because CancelHUD clears m_callback and doesn't call HUDClosed itself; the owner
    // is told here, once the fields are detached.
    ZOxHeadsUpDisplayCallback* const callback = m_callback;
    CancelHUD(callback);
    if (callback)
        callback->HUDClosed();
}
