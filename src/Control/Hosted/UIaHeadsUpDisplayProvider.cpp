/*
 * Builds the accessibility elements for the display beside the cursor. They form a tree: the
 * display below the root of the view, fields and value edits below the display, and a menu button
 * below each edit. A new element is handed to its parent through the constructor, which is why the
 * pointers are not kept here. Elements look up their field or edit at each query, so one that has
 * gone makes its element invalid.
 */
#include "Control/Hosted/UIaHeadsUpDisplayProvider.h"

#include "Control/ValueEntry/RealEditCtrl.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

// --- The display -----------------------------------------------------------------------------------------------------

UIaHeadsUpDisplayProvider::UIaHeadsUpDisplayProvider(UiaAccessibleBase& root, ZOxHeadsUpDisplay& display)
    : UIaProvider(L"", Group, &root), m_display(&display)
{
    // The internal name is preferred, and the display's string serves when it is empty. The text
    // also becomes part of the automation id.
    SetStaticText(display.InternalName().empty() ? std::wstring(display.GetHUDString()) : display.InternalName());
}

UIaHeadsUpDisplayProvider* UIaHeadsUpDisplayProvider::Create(ZOxHeadsUpDisplay& display)
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    // A root that is already there is kept; the active view is used only when there is none. The
    // root is therefore read again below.
    if (!UIaRegistry::CurrentRoot() && view)
        UIaRegistry::SetCurrentView(*view);
    UIaSceneViewProvider* root = UIaRegistry::CurrentRoot();
    if (!root)
        return nullptr;
    auto* provider = new UIaHeadsUpDisplayProvider(*root, display); // the root's
    UIaRegistry::RaiseStructureChanged();
    return provider;
}

HWND UIaHeadsUpDisplayProvider::GetHwnd() const
{
    return m_display->GetHUDWindow();
}

void UIaHeadsUpDisplayProvider::AddField(int id)
{
    // The id need not exist in the display yet: the element is invalid until GetFieldById finds
    // it.
    new UIaHeadsUpFieldProvider(*this, id);
    UIaRegistry::RaiseStructureChanged();
}

void UIaHeadsUpDisplayProvider::AddValueEdit(QVxRealEditCtrl& edit)
{
    // The constructor also makes the edit's menu button, so one notification covers both.
    new UIaRealEditCtrlProvider(*this, edit);
    UIaRegistry::RaiseStructureChanged();
}

// --- A field ---------------------------------------------------------------------------------------------------------

UIaHeadsUpFieldProvider::UIaHeadsUpFieldProvider(UIaHeadsUpDisplayProvider& display, int id)
    : UIaProvider(L"HUDField:" + std::to_wstring(id), Group, &display), m_display(display), m_id(id)
{
}

ZOxHeadsUpDisplayField* UIaHeadsUpFieldProvider::GetField() const
{
    return m_display.IsValid() ? m_display.GetDisplay()->GetFieldById(m_id) : nullptr;
}

CRect UIaHeadsUpFieldProvider::GetRect() const
{
    // The field's place is relative to the window, so the screen position of the window's client
    // corner is added: a field at (10, 5) with the corner at (200, 100) gives (210, 105). A
    // missing field gives a rectangle without size.
    CRect place = GetField() ? GetField()->FieldRect() : CRect();
    CPoint origin;
    ClientToScreen(GetHwnd(), &origin);
    place.OffsetRect(origin);
    return place;
}

std::wstring UIaHeadsUpFieldProvider::GetText() const
{
    // Cut to the first 32 characters; a shorter text is returned whole.
    return GetField() ? GetField()->GetText().substr(0, 32) : std::wstring();
}

// --- A value edit ----------------------------------------------------------------------------------------------------

UIaRealEditCtrlProvider::UIaRealEditCtrlProvider(UiaAccessibleBase& parent, QVxRealEditCtrl& edit)
    : UIaProvider(L"", Value, &parent), m_edit(&edit), m_serial(edit.GetSerial())
{
    // The text is the attribute's name and not the value, which GetValue returns.
    SetStaticText(edit.AtrributeName());
    new UIaRVECBtnProvider(*this);
}

QVxRealEditCtrl* UIaRealEditCtrlProvider::GetRealEditCtrl() const
{
    // A pointer can't tell that its object is gone, so the serial number taken at construction is
    // asked, without touching m_edit.
    return SerialNumber::IsAlive(m_serial) ? m_edit : nullptr;
}

HWND UIaRealEditCtrlProvider::GetHwnd() const
{
    return IsValid() ? m_edit->m_hWnd : nullptr;
}

std::wstring UIaRealEditCtrlProvider::GetValue() const
{
    // An edit that has gone gives this fixed text and not an empty value.
    return IsValid() ? m_edit->GetValueText() : CString(L"disabled item");
}

void UIaRealEditCtrlProvider::SetValue(const std::wstring& value)
{
    if (IsValid())
        m_edit->SetWindowText(value);
}

// The id is the same for the button of every edit, so only the parent tells them apart.
UIaRVECBtnProvider::UIaRVECBtnProvider(UIaRealEditCtrlProvider& edit)
    : UIaProvider(L"Sketch:RVECButton", Button, &edit), m_edit(edit)
{
    SetStaticText(L"RVECButton");
}

CRect UIaRVECBtnProvider::GetRect() const
{
    return IsValid() ? m_edit.GetRealEditCtrl()->GetMenuButtonRect() : CRect();
}

void UIaRVECBtnProvider::Invoke()
{
    // Acts like a press on the menu button in the window's frame. The message is posted, not sent,
    // so the caller does not wait while the edit handles it.
    if (m_edit.IsValid())
        m_edit.GetRealEditCtrl()->PostMessage(WM_NCLBUTTONDOWN, HTMENU, 0);
}
