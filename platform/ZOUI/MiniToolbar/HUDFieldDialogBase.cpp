/*
 * Runs the strip of input fields at the cursor, from the first key to the committed value. A key
 * in the view reaches OnKeyInView, which opens the active field through BeginTyping. Changes of
 * the text then go through _OnValueChange, while _PreTranslateMessageCore leads Enter, Esc and Tab
 * to Accept, TakeBack and GoToNextField. m_editingField is set while a field is open, and
 * LeaveField clears it. Callbacks and changes of focus may end the typing or delete the display,
 * which is why the deletion indicator and m_editingField are checked again after them.
 */
#include "ZOUI/MiniToolbar/HUDFieldDialogBase.h"

#include "MFC/Wnd.h"
#include "Windows/Input.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

#include <algorithm>
#include <cwctype>

namespace {
// Null until a factory is constructed. The pointer doesn't own it.
ZOxHUDFieldDialogFactory*& TheFactory()
{
    static ZOxHUDFieldDialogFactory* factory = nullptr;
    return factory;
}
} // namespace

ZOxHUDFieldDialogFactory::ZOxHUDFieldDialogFactory()
{
    // The factory constructed last is the one in use.
    TheFactory() = this;
}

ZOxHUDFieldDialogFactory::~ZOxHUDFieldDialogFactory()
{
    // When a later factory has taken over, the end of an earlier one must not remove it.
    if (TheFactory() == this)
        TheFactory() = nullptr;
}

ZOxHUDFieldDialogFactory* ZOxHUDFieldDialogFactory::Get()
{
    return TheFactory();
}

ZOxHeadsUpDisplayCallback* ZOxHUDFieldDialogBase::GetCallback() const
{
    // Null without a display, or when the display has no callback, so callers have to check.
    return m_display ? m_display->GetCallback() : nullptr;
}

std::vector<ZOxHeadsUpDisplayEditField*> ZOxHUDFieldDialogBase::GetEditFields() const
{
    constexpr auto kPosition = ZOxHeadsUpDisplayField::Position;
    // The first field decides for the whole strip: unless it is a position field, the position
    // fields behind it are left out.
    const bool showsPlaces = !m_fields.empty() && m_fields.front()->GetKind() == kPosition;
    std::vector<ZOxHeadsUpDisplayEditField*> found;
    for (ZOxHeadsUpDisplayField* field : m_fields) {
        if (!field->IsVisible() || (field->GetKind() == kPosition && !showsPlaces))
            continue;
        // A position field is represented by the field linked to it. If that is null or can't be
        // edited as text, the cast below drops it.
        if (field->GetKind() == kPosition)
            field = static_cast<ZOxHeadsUpDisplayPositionField*>(field)->GetLinkedField();
        if (auto* edit = dynamic_cast<ZOxHeadsUpDisplayEditField*>(field))
            found.push_back(edit);
    }
    return found;
}

void ZOxHUDFieldDialogBase::Refresh()
{
    {
        // The texts set here come from the program and must not count as typing. The block ends
        // before the layout is updated.
        const ZOxIgnoredTextChanges ignored(*m_display);
        for (const ZOxHeadsUpDisplayEditField* field : GetEditFields())
            if (field->LockControl() && field != m_editingField)
                _SetFieldControlText(field, field->GetControlText());
        // A field that is open, but in which nothing has been typed yet, follows the program.
        if (m_editingField && m_editingField->GetValue() != m_editingText &&
            (!m_isTyped || _IsFieldTextFullySelected(m_editingField))) {
            // The new text is selected as a whole, so the next key replaces it, and a later
            // refresh still finds it untouched.
            m_editingText = m_editingField->GetValue();
            _SetFieldControlText(m_editingField, m_editingText);
            _SetEditSelection(0, int(m_editingText.size()));
        }
    }
    _UpdateLayout(true);
    _SyncFieldControls();
}

// --- Where it stands -----------------------------------------------------------------------------------------------

CPoint ZOxHUDFieldDialogBase::GetOffsetFromCursor(const CRect& parent, CPoint cursor, CSize size)
{
    constexpr int kOffset = ZOxHeadsUpDisplayField::s_CursorOffset;
    constexpr int kEdge = 2;   // left free in the parent
    constexpr int kAbove = 10; // more room between a strip above the cursor and the cursor
    CPoint offset(kOffset, kOffset);
    // In a parent 1000 wide at 0, with the cursor at 900 and a strip of 200, the offset becomes
    // 1000 - 900 - 200 - 2 = -102, and the strip covers 798 to 998. If the strip is wider than the
    // parent, the left edge wins.
    if (cursor.x + size.cx + kOffset + parent.left > parent.right - kEdge)
        offset.x = std::max(kEdge - cursor.x, parent.right - cursor.x - size.cx - parent.left - kEdge);
    // Too low for the strip: it goes above the cursor rather than being pushed up, which would put
    // it under the cursor.
    if (cursor.y + size.cy + kOffset + parent.top > parent.bottom - kEdge)
        offset.y = -kAbove - size.cy - kOffset;
    return offset;
}

CPoint ZOxHUDFieldDialogBase::_GetHUDTopLeftPosition(const CRect& parent) const
{
    const CPoint cursor = parent.TopLeft() + m_cursor;
    if (!m_isPositionMode)
        return cursor + GetOffsetFromCursor(parent, m_cursor, m_stripSize);
    // The field's point is either a place on the screen or a distance from the cursor.
    const CPoint corner = m_mainPositionField->GetPoint();
    return m_mainPositionField->RelativeTo() == ZOxHeadsUpDisplayPositionField::ToScreen ? corner : cursor + corner;
}

void ZOxHUDFieldDialogBase::_SetHUDWindowPos(int x, int y, int width, int height)
{
    ::SetWindowPos(m_window, HWND_TOP, x, y, width, height, SWP_NOACTIVATE);
}

void ZOxHUDFieldDialogBase::OnCursorMoved(CPoint inParent)
{
    m_cursor = inParent;
    // GiveWay measures from here how long the mouse has rested.
    m_movedAt = GetMessageTime();
    if (m_isPositionMode) {
        _UpdateLayout(false);
        return;
    }
    CRect parent;
    m_parent->GetWindowRect(&parent);
    const CPoint corner = _GetHUDTopLeftPosition(parent);
    _SetHUDWindowPos(corner.x, corner.y, m_stripSize.cx, m_stripSize.cy);
}

// A quick mouse lands on the strip before that has followed it. Whoever wants a field has rested before.
bool ZOxHUDFieldDialogBase::GiveWay(const MSG& message)
{
    constexpr DWORD kRest = 200; // milliseconds
    // A move 150 ms after the last one goes to the parent; after 250 ms the strip keeps it, and
    // the user can reach a field. In position mode the strip keeps all moves.
    if (message.message != WM_MOUSEMOVE || m_isPositionMode || message.time - m_movedAt >= kRest)
        return false;
    // The message has screen coordinates, but WM_MOUSEMOVE carries those of the receiving window.
    CPoint point = message.pt;
    m_parent->ScreenToClient(&point);
    m_parent->SendMessage(WM_MOUSEMOVE, message.wParam, MAKELPARAM(point.x, point.y));
    return true;
}

// --- Typing --------------------------------------------------------------------------------------------------------

bool ZOxHUDFieldDialogBase::_ShouldSkipKeyboardInput() const
{
    return !m_display->HUDDisplayable();
}

// Closes the field that is open before opening another. False means that nothing is open, and that
// the display may be gone, so callers must stop there.
bool ZOxHUDFieldDialogBase::BeginTyping(ZOxHeadsUpDisplayEditField* field)
{
    if (!LeaveField(false))
        return false;
    m_editingField = field;
    if (!_ReadEditText()) {
        m_editingField = nullptr;
        return false;
    }
    // Kept for TakeBack, which restores both the value and the error mark.
    m_startValue = m_editingText = field->GetValue();
    m_hadErrorAtStart = field->HasError();
    m_isTyped = false;
    _UpdateEditField();
    return true;
}

void ZOxHUDFieldDialogBase::_UpdateEditField()
{
    m_editingField->SetEditing(true);
    m_display->SetControlEditing(!m_editingField->LockControl());
    _UpdateLayout(true);
}

static bool BelongsToField(const MSG& message)
{
    // Typing 5 sends a key press, which isn't listed and stays with the view, and then the
    // character, which the field takes.
    constexpr WPARAM kKeys[] = {VK_RETURN, VK_ESCAPE, VK_TAB, VK_LEFT, VK_RIGHT, VK_END, VK_BACK, VK_DELETE};
    return message.message == WM_CHAR ? std::iswprint(wint_t(message.wParam)) != 0
                                      : message.message == WM_KEYDOWN && std::ranges::count(kKeys, message.wParam);
}

// True means that the key is used up. The caller must also expect the display to be gone
// afterwards.
bool ZOxHUDFieldDialogBase::OnKeyInView(MSG& message)
{
    ZOxHeadsUpDisplayEditField* active = m_display->GetActiveField();
    if (_ShouldSkipKeyboardInput() || !active || !active->IsEditable())
        return false;
    const ZOxHUDDeletionIndicator isGone(*m_display);
    if (m_editingField) { // the user has done something in the view, and goes on typing
        if (!BelongsToField(message))
            return false;
        _FocusEditControl();
        if (isGone)
            return true;
        // The focus has just moved to the edit control, so the message must follow it there.
        message.hwnd = ::GetFocus();
        bool passOn = false;
        return _PreTranslateMessageCore(&message, passOn);
    }
    // A space is no graphic character, so it doesn't open a field, though it can be typed in one
    // that is open.
    if (message.message == WM_CHAR && std::iswgraph(wint_t(message.wParam))) {
        if (!BeginTyping(active))
            return true;
        {
            const ZOxIgnoredTextChanges ignored(*m_display);
            _InsertText(CString(1, wchar_t(message.wParam)), false);
            if (isGone)
                return true;
            _FocusEditControl();
            // Behind the first character, so that the second one doesn't replace it.
            _SetEditSelection(1, 1);
        }
        // The insertion was ignored as a change, so it is reported here, once and with the caret
        // in place.
        _OnValueChange();
        return true;
    }
    // Combinations with Ctrl stay with the view.
    if (message.message != WM_KEYDOWN || GetKeyState(VK_CONTROL) < 0)
        return false;
    switch (message.wParam) {
    case VK_TAB:
        GoToNextField(GetKeyState(VK_SHIFT) < 0);
        return true;
    case VK_BACK: {
        ZOxHeadsUpDisplayCallback* callback = GetCallback();
        // Backspace unlocks a locked field, if the callback agrees; true as the second argument
        // asks for the release, false in Commit for the lock.
        if (!active->IsLocked() || !callback || !callback->HUDCommitLock(active, true))
            return isGone;
        if (!isGone) {
            active->SetLocked(false);
            _UpdateLayout(true);
        }
        return true;
    }
    case VK_LEFT:
    case VK_RIGHT: {
        // An arrow opens the field with its present value, to be edited rather than replaced.
        if (!BeginTyping(active))
            return true;
        const ZOxIgnoredTextChanges ignored(*m_display);
        _BeginEdit(message);
        return true;
    }
    default:
        return false;
    }
}

// Opens the active field with the given text, all of it selected. As m_isTyped isn't set here,
// Refresh may still replace the text.
void ZOxHUDFieldDialogBase::ChangeCurrentValue(const CString& value)
{
    ZOxHeadsUpDisplayEditField* active = m_display->GetActiveField();
    if (!active || !active->IsEditable() || !BeginTyping(active))
        return;
    const ZOxHUDDeletionIndicator isGone(*m_display);
    const ZOxIgnoredTextChanges ignored(*m_display);
    _InsertText(value, false);
    if (isGone)
        return;
    _FocusEditControl();
    _SetEditSelection(0, int(value.size()));
}

void ZOxHUDFieldDialogBase::_OnValueChange()
{
    if (!_ReadEditText())
        return;
    // From now on Refresh leaves the text alone, unless the user has selected all of it.
    m_isTyped = true;
    const ZOxHUDDeletionIndicator isGone(*m_display);
    _ValidateEditText();
    // Validation may have ended the typing, and the callback below needs an open field.
    if (isGone || !m_editingField)
        return;
    _CommitEditText();
    if (ZOxHeadsUpDisplayCallback* callback = GetCallback())
        callback->HUDValueChanged(m_editingField, m_editingText);
    if (!isGone)
        _InvalidateActiveView(); // it may show what comes of the value
}

// Enter and Esc act when they are released: the view, which has the focus afterwards, would take the release for its
// own.
bool ZOxHUDFieldDialogBase::_PreTranslateMessageCore(MSG* message, bool& passOn)
{
    passOn = false;
    if (message->message < WM_KEYFIRST || message->message > WM_KEYLAST || _ShouldSkipKeyboardInput())
        return false;
    // The characters q to u have the same numbers as F2 to F6, 113 to 117, so WM_CHAR must be
    // excepted or these letters would go to the view.
    if (message->wParam >= VK_F2 && message->wParam <= VK_F6 && message->message != WM_CHAR) {
        message->hwnd = m_parent->m_hWnd; // the user can move the view without leaving the field
        return false;
    }
    const ZOxHUDDeletionIndicator isGone(*m_display);
    const WPARAM key = message->wParam;
    const bool endsTyping = m_editingField && (key == VK_RETURN || key == VK_ESCAPE);
    if (endsTyping && message->message == WM_KEYDOWN)
        m_heldKey = key;
    // Only a key that was also pressed here counts. The release of an Enter pressed before the
    // field opened finds another m_heldKey and accepts nothing.
    const bool isReleased = endsTyping && message->message == WM_KEYUP && std::exchange(m_heldKey, 0) == key;
    if (ZOxHeadsUpDisplayCallback* callback = GetCallback()) {
        if (isReleased && key == VK_ESCAPE)
            callback->HUDEditCanceled(m_editingField);
        // The first check keeps a display deleted by the cancellation from being used, the last
        // one covers the call in between.
        if (isGone || callback->HUDPreTranslateMessage(message, m_display->GetActiveField()) || isGone)
            return true;
    }
    if (!m_editingField) { // unless the callback has just ended the typing
        passOn = !isReleased;
        return isReleased;
    }
    if (message->message == WM_KEYDOWN && key == VK_TAB) {
        GoToNextField(GetKeyState(VK_SHIFT) < 0);
        return true;
    }
    if (isReleased)
        key == VK_RETURN ? Accept() : TakeBack();
    // Takes the press and the character of Enter and Esc as well, so that the edit control gets
    // neither.
    return endsTyping;
}

// Needs an open field and leaves it open, accepted or not. True means that the caller may go on
// with it.
bool ZOxHUDFieldDialogBase::Commit()
{
    _ReadEditText();
    ZOxHeadsUpDisplayCallback* callback = GetCallback();
    const ZOxHUDDeletionIndicator isGone(*m_display);
    const bool isAccepted = !callback || callback->HUDValueCommitted(m_editingField, m_editingText);
    if (isGone || !m_editingField)
        return false;
    m_editingField->SetError(!isAccepted);
    // A refused text stays, marked and selected, to be typed anew.
    if (!isAccepted)
        _SetEditSelection(0, int(m_editingText.size()));
    else if (callback && callback->HUDCommitLock(m_editingField, false) && !isGone && m_editingField)
        m_editingField->SetLocked(true);
    return isAccepted && !isGone && m_editingField;
}

void ZOxHUDFieldDialogBase::GoToNextField(bool backwards)
{
    const bool wasTyping = m_editingField != nullptr;
    // A refused value keeps the user in its field.
    if (wasTyping && !Commit())
        return;
    // Collected after the commit, since its callback may have changed which fields are visible or
    // editable.
    std::vector<ZOxHeadsUpDisplayEditField*> fields = GetEditFields();
    std::erase_if(fields, [](const ZOxHeadsUpDisplayEditField* field) { return !field->IsEditable(); });
    if (fields.empty())
        return;
    if (backwards)
        std::ranges::reverse(fields);
    // With A, B and C, C is followed by A. Backwards the list is C, B, A, so B is followed by A.
    // An active field that isn't listed leads to the first.
    const auto active = std::ranges::find(fields, m_display->GetActiveField());
    const bool isLast = active == fields.end() || active + 1 == fields.end();
    m_display->SetActiveFieldById((isLast ? fields.front() : active[1])->GetId());
    // This closes the old field too, by way of BeginTyping, and keeps the focus in the strip.
    if (wasTyping)
        ChangeCurrentValue(m_display->GetActiveField()->GetValue());
    else
        _UpdateLayout(true);
}

void ZOxHUDFieldDialogBase::Accept()
{
    if (Commit())
        LeaveField(true);
}

void ZOxHUDFieldDialogBase::TakeBack()
{
    ZOxHeadsUpDisplayEditField* field = m_editingField;
    // Must come before LeaveField, which clears m_editingField and may show the field's text
    // again.
    field->SetValue(m_startValue);
    field->SetError(m_hadErrorAtStart);
    LeaveField(true);
}

void ZOxHUDFieldDialogBase::EndEditing(ZOxHeadsUpDisplayEditField* field)
{
    if (field == m_editingField)
        LeaveField(true);
}

// Closes the open field without committing it. True means that the display still exists, also when
// no field was open; forView gives the focus back to the parent.
bool ZOxHUDFieldDialogBase::LeaveField(bool forView)
{
    if (!m_editingField)
        return true;
    const ZOxHUDDeletionIndicator isGone(*m_display);
    // Only a focus inside the strip is moved; one that the user has put elsewhere stays.
    if (const HWND focus = ::GetFocus(); forView && focus && ::IsChild(m_window, focus))
        m_parent->SetFocus();
    // The change of focus can itself have closed the field, and then nothing is left to do.
    if (isGone || !m_editingField)
        return !isGone;
    if (!m_editingField->LockControl())
        _ShowEditControl(SW_HIDE);
    // Cleared before the calls below, so that they find no field open.
    ZOxHeadsUpDisplayEditField* left = std::exchange(m_editingField, nullptr);
    left->SetEditing(false);
    m_display->SetControlEditing(false);
    if (left->LockControl()) {
        const ZOxIgnoredTextChanges ignored(*m_display);
        _SetFieldControlText(left, left->GetControlText());
    }
    _UpdateLayout(true);
    _SyncFieldControls();
    // Comes last, when the strip is consistent again, as the callback may open another field or
    // delete the display. After it only the local indicator is read.
    if (ZOxHeadsUpDisplayCallback* callback = GetCallback())
        callback->HUDEditFinished();
    return !isGone;
}
