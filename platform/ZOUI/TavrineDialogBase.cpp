#include "ZOUI/TavrineDialogBase.h"

#include "MFC/App.h"
#include "Windows/Icon.h"
#include "Windows/SystemColors.h"

BEGIN_MESSAGE_MAP(ZOxTavrineDialogBase, CWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_CLOSE()
END_MESSAGE_MAP()

ZOxTavrineDialogBase::~ZOxTavrineDialogBase() = default;

BOOL ZOxTavrineDialogBase::Create(CWnd* parent)
{
    CRect place;
    if (parent)
        parent->GetWindowRect(&place);
    place.right = place.left + m_size.cx;
    place.bottom = place.top + m_size.cy;
    if (!CreateEx(0, AfxRegisterWndClass(CS_DBLCLKS, LoadCursorW(nullptr, IDC_ARROW), GetSysColorBrush(COLOR_3DFACE)),
                  {}, WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_CLIPCHILDREN, place, parent, 0))
        return FALSE;
    UpdateCaption(m_caption);
    return TRUE;
}

void ZOxTavrineDialogBase::UpdateCaption(const std::wstring& asset)
{
    m_caption = asset;
    const std::wstring title = JAxUtil::LoadJAxMessage(m_title);
    if (m_hWnd)
        SetWindowText(asset.empty() ? title : title + L": " + asset);
}

int ZOxTavrineDialogBase::OnCreate(CREATESTRUCT* creation)
{
    if (CWnd::OnCreate(creation) == -1)
        return -1;
    CreateHostedControl();
    ResizeHostedControl();
    return 0;
}

void ZOxTavrineDialogBase::OnDestroy()
{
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
    if (CWnd* control = GetHostedControl(); control && control->m_hWnd)
        control->MoveWindow(area);
}

void ZOxTavrineDialogBase::SetHostedControlFocus()
{
    if (CWnd* control = GetHostedControl(); control && control->m_hWnd)
        control->SetFocus();
}
