#include "MFC/DC.h"
#include "MFC/ExtensionModule.h"
#include "MFC/Wnd.h"
#include "Windows/System/Resource.h"

IMPLEMENT_DYNAMIC(CGdiObject, CObject)
IMPLEMENT_DYNAMIC(CPen, CGdiObject)
IMPLEMENT_DYNAMIC(CBrush, CGdiObject)
IMPLEMENT_DYNAMIC(CFont, CGdiObject)
IMPLEMENT_DYNAMIC(CBitmap, CGdiObject)
IMPLEMENT_DYNAMIC(CRgn, CGdiObject)

BOOL CGdiObject::Attach(HGDIOBJ handle)
{
    if (!handle)
        return FALSE;
    DeleteObject();
    m_hObject = handle;
    if (!handle->isShared)
        handle->objects.attached = this;
    return TRUE;
}

HGDIOBJ CGdiObject::Detach()
{
    if (m_hObject && m_hObject->objects.attached == this)
        m_hObject->objects.attached = nullptr;
    return std::exchange(m_hObject, nullptr);
}

BOOL CGdiObject::DeleteObject()
{
    return ::DeleteObject(Detach());
}

BOOL CPen::GetLogPen(LOGPEN* pen) const
{
    return ::GetObjectW(m_hObject, sizeof *pen, pen) > 0;
}

BOOL CFont::CreatePointFont(int tenthsOfPoints, std::wstring_view face)
{
    LOGFONTW font;
    font.lfHeight = -(tenthsOfPoints * 96 + 360) / 720;
    font.lfCharSet = DEFAULT_CHARSET;
    SetFaceName(font, face);
    return CreateFontIndirect(&font);
}

BOOL CFont::GetLogFont(LOGFONTW* font) const
{
    return ::GetObjectW(m_hObject, sizeof *font, font) > 0;
}

BOOL CBitmap::CreateCompatibleBitmap(CDC* dc, int width, int height)
{
    return Attach(::CreateCompatibleBitmap(dc ? dc->m_hDC : nullptr, width, height));
}

BOOL CBitmap::LoadBitmap(UINT id)
{
    return Attach(::LoadBitmapW(AfxFindResourceHandle(id, RT_BITMAP), id));
}

BOOL CBitmap::GetBitmap(BITMAP* info) const
{
    return ::GetObjectW(m_hObject, sizeof *info, info) > 0;
}

BOOL CRgn::CreateRectRgn(int left, int top, int right, int bottom)
{
    return Attach(::CreateRectRgn(left, top, right, bottom));
}
