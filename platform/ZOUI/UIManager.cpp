#include "ZOUI/UIManager.h"

#include "MFC/App.h"
#include "MFC/ExtensionModule.h"
#include "Windows/Resource.h"

HWND ZOxUIManager::AnyControl(UINT id)
{
    const CWnd* frame = AfxGetMainWnd();
    const CWnd* control = frame && frame->m_hWnd ? frame->GetDescendantWindow(int(id)) : nullptr;
    return control ? control->m_hWnd : nullptr;
}

HICON ZOxUIManager::CreateIconFromBitmap(UINT id, CSize size)
{
    const HGDIOBJ loaded = LoadImageW(AfxFindResourceHandle(id, RT_BITMAP), id, IMAGE_BITMAP, size.cx, size.cy, 0);
    const std::unique_ptr<BitmapHandle> bitmap(static_cast<HBITMAP>(loaded));
    return bitmap ? CreateIconFromImage(std::move(bitmap->image)) : nullptr;
}
