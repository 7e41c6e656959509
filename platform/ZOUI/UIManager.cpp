#include "ZOUI/UIManager.h"

#include "MFC/App.h"

HWND ZOxUIManager::AnyControl(UINT id)
{
    const CWnd* frame = AfxGetMainWnd();
    const CWnd* control = frame && frame->m_hWnd ? frame->GetDescendantWindow(int(id)) : nullptr;
    return control ? control->m_hWnd : nullptr;
}
