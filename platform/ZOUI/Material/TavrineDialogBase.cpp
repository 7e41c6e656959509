/*
 * Keeps a popup window around one hosted control, next to the model view, and carries the user's
 * actions there to and from the recorder. Create places the window and remembers the active
 * document; OnEvent then hides and shows it as documents change. The UIA_On functions gather
 * arguments for Record, while UIA_PlayLibraryAction reads the same arguments in the same order and
 * calls the asset browser. Both sides must therefore change together, and the action numbers must
 * keep their values for older recordings to play.
 */
#include "ZOUI/Material/TavrineDialogBase.h"

#include "MFC/App.h"
#include "MvMaterialUI/AssetBrowser.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Material/TavrineDialogAccessible.h"
#include "ZOUI/Uia.h"
#include "ZOUI/Util.h"

#include <algorithm>
#include <cwchar>

BEGIN_MESSAGE_MAP(ZOxTavrineDialogBase, CWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_CLOSE()
ON_COMMAND(IDCANCEL, OnCancel)
END_MESSAGE_MAP()

ZOxTavrineDialogBase::~ZOxTavrineDialogBase() = default;

// At the right of the view, where it hides neither the model browser nor another such window.
CRect ZOxTavrineDialogBase::FindPlace(const CWnd* parent) const
{
    CRect area;
    // The view in front counts, and the parent only when there is no view.
    if (const CWnd* const around = ZOxUtil::GetActiveView() ? ZOxUtil::GetActiveView() : parent)
        around->GetWindowRect(area);
    LONG right = area.right;
    // Goes through the top-level windows for the leftmost edge that a visible window of this kind
    // has taken.
    for (CWnd* window = GetDesktopWindow()->GetTopWindow(); window; window = window->GetNextWindow())
        if (const auto* other = dynamic_cast<const ZOxTavrineDialogBase*>(window); other && other->IsWindowVisible()) {
            CRect taken;
            other->GetWindowRect(taken);
            right = std::min(right, taken.left);
        }
    // With an area from 0 to 1200 and windows 350 wide, the first starts at 850. The second finds
    // right at 850 and starts at 500, which is no less than a third of the area, 400. A third
    // would start at 150, so it goes to the bottom right instead.
    const bool isFirst = right == area.right, leavesRoom = right - m_size.cx >= area.left + area.Width() / 3;
    if (isFirst || leavesRoom)
        return CRect(CPoint(right - m_size.cx, area.top), m_size);
    // The user wants to see the model: rather than that it covers the lower part of the first one.
    return CRect(CPoint(area.right - m_size.cx, std::max(area.top, area.bottom - m_size.cy)), m_size);
}

BOOL ZOxTavrineDialogBase::Create(CWnd* parent)
{
    const CRect place = FindPlace(parent);
    // A popup that has a parent is owned by it, and so stays above it. WS_VISIBLE is left out, as
    // the caller decides when to show the window.
    if (!CreateEx(0, AfxRegisterWndClass(CS_DBLCLKS, LoadCursorW(nullptr, IDC_ARROW), GetSysColorBrush(COLOR_3DFACE)),
                  {}, WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_CLIPCHILDREN, place, parent, 0))
        return FALSE;
    // A caption set before there was a window has only been stored; now it can be shown.
    UpdateCaption(m_caption);
    m_document = KAxDocUtil::GetActiveDocument();
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), *this, TQuEventMask(ZOxAppEvent::DocumentActivated) & kAfterChange);
    return TRUE;
}

bool ZOxTavrineDialogBase::OnEvent(TQuEvent& event)
{
    const auto* const activated = dynamic_cast<const ZOxAppEvent*>(&event); // later codes share the mask
    if (!activated || event.GetCode() != ZOxAppEvent::DocumentActivated || !activated->GetDocument())
        return false;
    const bool isBehind = m_document != activated->GetDocument();
    // Only a window that is visible gets the mark. One that was hidden for another reason
    // therefore stays hidden when its document comes back.
    if (isBehind && IsWindowVisible()) {
        m_isBehind = true;
        ShowWindow(SW_HIDE);
    } else if (!isBehind && std::exchange(m_isBehind, false))
        ShowWindow(SW_SHOWNOACTIVATE);
    return false;
}

void ZOxTavrineDialogBase::UpdateCaption(const std::wstring& asset)
{
    m_caption = asset;
    const std::wstring title = JAxUtil::LoadJAxMessage(m_title);
    if (m_hWnd)
        SetWindowText(asset.empty() ? title : title + L": " + asset);
}

// Tab leads from control to control, as in dialogs.
BOOL ZOxTavrineDialogBase::PreTranslateMessage(MSG* message)
{
    return CWnd::PreTranslateMessage(message) || PreTranslateInput(message);
}

// --- Recording -------------------------------------------------------------------------------------------------------

namespace {
// Does nothing unless a recording runs and the window has its accessible element. The arguments
// must not be empty, since the last one is looked at; the callers begin with the action's number.
void Record(const ZOxTavrineDialogBase& dialog, ZOxTavrineDialogAccessible::Kind kind,
            std::vector<std::wstring> arguments)
{
    using Element = ZOxTavrineDialogAccessible;
    Element* const element =
        ZOxUia::Get()->IsRecording() ? UiaControlAccessible<ZOxTavrineDialogBase>::Find<Element>(dialog) : nullptr;
    if (!element)
        return;
    // An omitted text leaves no trace: a library added without one is recorded as number and path,
    // two arguments. Playing counts arguments, so an empty one at the end would matter.
    if (arguments.back().empty())
        arguments.pop_back();
    element->Post(kind, arguments);
}
} // namespace

void ZOxTavrineDialogBase::UIA_OnSelectMaterialAction(const Morvanta::MaterialUI::MaterialInfo& material, EUiaList list,
                                                      EUiaAction action, const std::wstring& text)
{
    Record(*this, ZOxTavrineDialogAccessible::Kind::Material,
           {std::to_wstring(action), std::to_wstring(list), material.GetUIName(), text});
}

// The asset type goes along as the text, behind the name.
void ZOxTavrineDialogBase::UIA_OnSelectAction(const Morvanta::MaterialUI::MaterialInfo& material, EUiaList list)
{
    UIA_OnSelectMaterialAction(material, list, SelectAction, material.GetAssetType());
}

void ZOxTavrineDialogBase::UIA_OnMaterialAction(EUiaAction action)
{
    Record(*this, ZOxTavrineDialogAccessible::Kind::Material, {std::to_wstring(action)});
}

void ZOxTavrineDialogBase::UIA_OnLibraryAction(const std::wstring& path, EUiaAction action, const std::wstring& text)
{
    Record(*this, ZOxTavrineDialogAccessible::Kind::Library, {std::to_wstring(action), path, text});
}

void ZOxTavrineDialogBase::UIA_OnCategoryAction(const std::wstring& path,
                                                Morvanta::MaterialUI::MaterialBrowserHost::ECategoryChange change,
                                                const std::wstring& name, const std::wstring& newName)
{
    // Indexed by the kind of change, so the order must match that of ECategoryChange.
    constexpr EUiaAction kActions[] = {CategoryCreatedAction, CategoryRenamedAction, CategoryDeletedAction};
    std::vector<std::wstring> arguments{std::to_wstring(kActions[change]), path, name};
    // A renaming gives four arguments: number, path, old name and new name. The others give three,
    // and playing checks for just these counts.
    if (!newName.empty())
        arguments.push_back(newName);
    Record(*this, ZOxTavrineDialogAccessible::Kind::Library, std::move(arguments));
}

void ZOxTavrineDialogBase::UIA_PlayLibraryAction(const std::vector<std::wstring>& arguments)
{
    Morvanta::MaterialUI::AssetBrowser* const browser = GetAssetBrowser();
    // Number and path are needed by every library action; further arguments are checked in each
    // case.
    if (!browser || arguments.size() < 2)
        return;
    const std::wstring& path = arguments[1];
    // Text that isn't a number becomes 0, which none of the cases has, so it is ignored.
    switch (std::wcstol(arguments[0].c_str(), nullptr, 10)) {
    case LibraryAddedAction:
        browser->AddLibraryFile(path);
        break;
    case LibraryCreatedAction:
        if (arguments.size() == 3)
            browser->CreateLibrary(path, arguments[2]);
        break;
    case LibraryRemovedAction:
        browser->RemoveLibraryFile(path);
        break;
    case CategoryCreatedAction:
        if (arguments.size() == 3)
            browser->CreateLibraryCategory(path, arguments[2]);
        break;
    case CategoryRenamedAction:
        if (arguments.size() == 4)
            browser->RenameLibraryCategory(path, arguments[2], arguments[3]);
        break;
    case CategoryDeletedAction:
        if (arguments.size() == 3)
            browser->DeleteLibraryCategory(path, arguments[2]);
        break;
    case LibrarySelectedAction:
        // Two arguments mean that the library itself was selected, without a category.
        browser->Select(path, arguments.size() == 3 ? arguments[2] : std::wstring());
        break;
    }
}

// --- The window ------------------------------------------------------------------------------------------------------

int ZOxTavrineDialogBase::OnCreate(CREATESTRUCT* creation)
{
    if (CWnd::OnCreate(creation) == -1)
        return -1;
    // From here on Record can find the element; OnDestroy takes it out again.
    UiaControlAccessible<ZOxTavrineDialogBase>::Register<ZOxTavrineDialogAccessible>(*this);
    CreateHostedControl();
    ResizeHostedControl();
    return 0;
}

void ZOxTavrineDialogBase::OnDestroy()
{
    // The element goes first, so that it can't be found while the control is being taken down. The
    // control follows while its parent window still exists.
    UiaAccessible::UnregisterWindow(*this);
    DeleteHostedControl();
    CWnd::OnDestroy();
}

void ZOxTavrineDialogBase::OnSize(UINT type, int width, int height)
{
    CWnd::OnSize(type, width, height);
    ResizeHostedControl();
}

void ZOxTavrineDialogBase::OnSetFocus(CWnd* previous)
{
    CWnd::OnSetFocus(previous);
    SetHostedControlFocus();
}

void ZOxTavrineDialogBase::ResizeHostedControl()
{
    CRect area;
    GetClientRect(&area);
    // Size messages can come while there is no control, or one without a window; they are passed
    // over.
    if (CWnd* control = GetHostedControl(); control && control->m_hWnd)
        control->MoveWindow(area);
}

void ZOxTavrineDialogBase::SetHostedControlFocus()
{
    if (CWnd* control = GetHostedControl(); control && control->m_hWnd)
        control->SetFocus();
}
