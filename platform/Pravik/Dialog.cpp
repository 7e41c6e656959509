/*
 * Runs the life of a command panel. Create fits the template to the site and makes the window,
 * OnInitDialog makes items of the controls, and Close, which the destructor also calls, takes down
 * the window and then the place at the site. In between, focus and command messages go to handlers
 * that may destroy the panel; its serial number tells whether the object is still there. The site
 * and the idle provider are shared by all panels, and the site must be set before a panel is
 * created.
 */
#include "Pravik/Dialog.h"

#include "JAx/Message.h"
#include "MFC/ExtensionModule.h"
#include "Pravik/RealEditWnd.h"
#include "Pravik/Resources.h"
#include "Pravik/SelectButton.h"
#include "Pravik/Table.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/DialogWindow.h"

#include <ranges>

std::wstring JEVxPropertyPanelContext::LoadSelectButtonPrompt(const std::wstring& key, bool several)
{
    return JAxUtil::LoadJAxMessageN(several ? MSG_PANEL_SELECT_SEVERAL : MSG_PANEL_SELECT_ONE, key);
}

// --- Life ------------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(JEVxDialog, CDialog)
ON_COMMAND(ID_PANEL_APPLY, OnApply)
ON_WM_DESTROY()
END_MESSAGE_MAP()

namespace {
JEVxPanelSite* s_panelSite = nullptr;
JEVxIdleServiceProvider* s_idleServiceProvider = nullptr;
} // namespace

void JEVxDialog::SetPanelSite(JEVxPanelSite* site)
{
    s_panelSite = site;
}

JEVxDialog::JEVxDialog(std::wstring name, UINT templateId) : JEVxPropertyPanelContext(std::move(name))
{
    m_templateId = templateId;
}

JEVxDialog::~JEVxDialog()
{
    // A derived class is already gone here, so its override of OnRemoveChildControl no longer
    // hears of the items.
    Close();
}

int JEVxDialog::Create()
{
    const HMODULE module = AfxFindResourceHandle(m_templateId, RT_DIALOG);
    auto dialog = FindDialogTemplate(module, m_templateId);
    if (!dialog || !s_panelSite || m_hWnd)
        return 0;

    // The site draws the frame, with the caption.
    constexpr DWORD kFrame = WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | DS_MODALFRAME | DS_CENTER;
    dialog->style = (dialog->style & ~kFrame) | WS_CHILD | WS_VISIBLE | DS_CONTROL;
    dialog->x = dialog->y = 0;
    CWnd* place = s_panelSite->AddPanel(*this, CSize(dialog->cx, dialog->cy));
    // Noted before the window is made, so that Close gives the place back when CreateIndirect
    // fails.
    m_isAtSite = place != nullptr;
    if (place && CreateIndirect(*dialog, place, module)) {
        s_panelSite->ShowPanel(*this);
        return 1;
    }
    Close();
    return 0;
}

void JEVxDialog::Close()
{
    if (m_hWnd)
        DestroyWindow();
    // The flag is cleared before the call, so that a Close from within RemovePanel doesn't remove
    // the panel twice.
    if (std::exchange(m_isAtSite, false) && s_panelSite)
        s_panelSite->RemovePanel(*this);
}

void JEVxDialog::OnDestroy()
{
    for (const auto& item : GetItems())
        OnRemoveChildControl(this, item.get());
    RemoveAllItems();
    m_toolTips.DestroyWindow();
    CDialog::OnDestroy();
}

// --- Items -----------------------------------------------------------------------------------------------------------

void JEVxDialog::DescribeItem(int id, std::wstring className, std::wstring name)
{
    m_descriptions[id] = {std::move(className), std::move(name)};
}

std::unique_ptr<JEVxWnd> JEVxDialog::MakeItem(const std::wstring& className, JEVxWndContainer* container,
                                              const std::wstring& name) const
{
    // The first factory that returns an item wins, so a factory can also replace the built-in
    // classes below.
    for (const JEVxWndFactoryBase* factory : m_factories | std::views::reverse)
        if (std::unique_ptr<JEVxWnd> item = factory->Create(className, container, name))
            return item;
    if (className == JEVxItemClass::SelectButton)
        return std::make_unique<JEVxSelectButton>(container, name);
    if (className == JEVxItemClass::RealEdit)
        return std::make_unique<JEVxRealEditWnd>(container, name);
    if (className == JEVxItemClass::Edit)
        return std::make_unique<JEVxEdit>(container, name);
    if (className == JEVxItemClass::Button)
        return std::make_unique<JEVxButton>(container, name);
    if (className == JEVxItemClass::Table)
        return std::make_unique<JEVxTable::JEVxTableWnd>(container, name);
    // Classes without a case above, ComboBox and Plain among them, end as a plain item unless a
    // factory takes them.
    return std::make_unique<JEVxWnd>(container, name);
}

namespace {
const wchar_t* GetItemClassOf(HWND control)
{
    const std::wstring kind = GetClassName(control);
    return kind == WC_EDIT       ? JEVxItemClass::Edit
           : kind == WC_BUTTON   ? JEVxItemClass::Button
           : kind == WC_COMBOBOX ? JEVxItemClass::ComboBox
                                 : JEVxItemClass::Plain;
}
} // namespace

BOOL JEVxDialog::OnInitDialog()
{
    // Listed first, so that windows made or moved while items are added can't disturb the walk
    // through the siblings.
    std::vector<HWND> controls;
    for (HWND control = ::GetWindow(m_hWnd, GW_CHILD); control; control = ::GetWindow(control, GW_HWNDNEXT))
        controls.push_back(control);
    for (const HWND control : controls) {
        const auto found = m_descriptions.find(::GetDlgCtrlID(control));
        if (JEVxWnd* item = found != m_descriptions.end()
                                ? AddItem(found->second.className, found->second.name, control)
                                : AddItem(GetItemClassOf(control), {}, control))
            OnInitChildControl(this, item);
    }
    // CDialog's version exchanges data with the controls, so the items are made before it.
    const BOOL result = CDialog::OnInitDialog();
    UpdateOKApply();
    return result;
}

void JEVxDialog::OnItemFocused(JEVxWnd& item)
{
    const int id = item.GetDlgCtrlID();
    const uint64_t serial = GetSerial();
    // Going from item 5 to 7 sends both codes; when 7 gets the focus again, only the second is
    // sent.
    if (std::exchange(m_activeItem, id) != id)
        OnCmdMsg(id, JEVX_ACTIVE_CONTROL_CHANGED, &item, nullptr);
    // A handler of the first code may have deleted the panel, and then no member may be touched.
    if (SerialNumber::IsAlive(serial))
        OnCmdMsg(id, JEVX_CONTROL_ENTERED, &item, nullptr);
}

BOOL JEVxDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const uint64_t serial = GetSerial();
    JEVxWnd* item = FindItemOf(HWND(lParam));
    const BOOL isHandled = CDialog::OnCommand(wParam, lParam);
    // The handlers may have deleted the panel or the item, so the serial is checked first and the
    // item is looked up again. A notification that comes while the item's text is being set isn't
    // a change by the user.
    if (SerialNumber::IsAlive(serial) && item && FindItemOf(HWND(lParam)) == item && !item->IsSettingText())
        OnItemChanged(*item, HIWORD(wParam));
    return isHandled;
}

void JEVxDialog::DlgClickButton(int id)
{
    if (const JEVxWnd* button = GetItem(id); button && button->IsWindowEnabled())
        button->SendMessage(BM_CLICK);
}

void JEVxDialog::ShowToolTip(JEVxWnd& item)
{
    if (!m_toolTips.m_hWnd)
        m_toolTips.Create(this);
    // Removed first, so that the item isn't listed twice and an emptied text leaves it without a
    // tip.
    m_toolTips.DelTool(&item);
    if (!item.GetToolTip().IsEmpty())
        m_toolTips.AddTool(&item, item.GetToolTip());
}

// --- Ends ------------------------------------------------------------------------------------------------------------

void JEVxDialog::OnOK()
{
    if (!UpdateData(TRUE))
        return;
    // Comes before Close, while the window and its items still exist.
    CmdApplied();
    Close();
}

void JEVxDialog::UpdateOKApply()
{
    const bool enable = ShouldEnableOKApply();
    for (const int id : {int(IDOK), ID_PANEL_APPLY})
        if (JEVxWnd* button = GetItem(id))
            button->EnableWindow(enable);
}

BOOL JEVxDialog::PreTranslateMessage(MSG* message)
{
    if (m_toolTips.m_hWnd)
        m_toolTips.RelayEvent(message);
    // The hooks run before CDialog handles the key, which can end the panel through OnOK or
    // OnCancel.
    if (message->message == WM_KEYDOWN && message->wParam == VK_RETURN)
        OnPreCommitByEnter();
    else if (message->message == WM_KEYDOWN && message->wParam == VK_ESCAPE)
        OnPreCancelByESC();
    return CDialog::PreTranslateMessage(message);
}

// --- Idle turns ------------------------------------------------------------------------------------------------------

void JEVxDialog::SetIdleServiceProvider(JEVxIdleServiceProvider* provider)
{
    s_idleServiceProvider = provider;
}

JEVxIdleServiceProvider* JEVxDialog::GetIdleServiceProvider()
{
    return s_idleServiceProvider;
}
