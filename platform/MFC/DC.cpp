/*
 * Ties CDC objects to device contexts and forwards their drawing to the functions of the same
 * purpose. Attach and Detach keep a link in both directions: the object holds the handle, and the
 * device context remembers its object. Memory contexts end in DeleteDC, while those of windows are
 * detached first and then given back with ReleaseDC or EndPaint.
 */
#include "MFC/DC.h"

#include "MFC/Wnd.h"
#include "Windows/Drawing/DeviceContext.h"

IMPLEMENT_DYNAMIC(CDC, CObject)

CDC* CDC::FromHandle(HDC dc)
{
    return dc ? afx::ObjectOf<CDC>(dc, dc->objects) : nullptr;
}

BOOL CDC::Attach(HDC dc)
{
    if (!dc)
        return FALSE;
    // A handle held until now is overwritten without being deleted or unlinked, so detach or
    // delete it first.
    m_hDC = dc;
    dc->objects.attached = this;
    return TRUE;
}

HDC CDC::Detach()
{
    // The object may hold a handle through SetHandle while another one is attached; that other
    // link has to stay.
    if (m_hDC && m_hDC->objects.attached == this)
        m_hDC->objects.attached = nullptr;
    return std::exchange(m_hDC, nullptr);
}

BOOL CDC::CreateCompatibleDC(CDC* dc)
{
    // Without a model, the new context is compatible with the screen.
    return Attach(::CreateCompatibleDC(dc ? dc->m_hDC : nullptr));
}

BOOL CDC::DeleteDC()
{
    // Detaching first clears the link and m_hDC, so a second call, such as the destructor's,
    // passes null instead of a deleted handle.
    return ::DeleteDC(Detach());
}

template <class Object, class Handle> static Object* SelectTyped(HDC dc, const CGdiObject* object)
{
    // The answer is the object selected before, which the caller selects again when done. A null
    // object changes nothing and answers null.
    return object ? Object::FromHandle(static_cast<Handle>(::SelectObject(dc, object->m_hObject))) : nullptr;
}

CPen* CDC::SelectObject(CPen* pen)
{
    return SelectTyped<CPen, HPEN>(m_hDC, pen);
}

CBrush* CDC::SelectObject(CBrush* brush)
{
    return SelectTyped<CBrush, HBRUSH>(m_hDC, brush);
}

CFont* CDC::SelectObject(CFont* font)
{
    return SelectTyped<CFont, HFONT>(m_hDC, font);
}

CBitmap* CDC::SelectObject(CBitmap* bitmap)
{
    return SelectTyped<CBitmap, HBITMAP>(m_hDC, bitmap);
}

CFont* CDC::GetCurrentFont() const
{
    return CFont::FromHandle(m_hDC->state.font);
}

int CDC::IntersectClipRect(const RECT& rect)
{
    return ::IntersectClipRect(m_hDC, rect.left, rect.top, rect.right, rect.bottom);
}

CPoint CDC::MoveTo(int x, int y)
{
    CPoint old;
    ::MoveToEx(m_hDC, x, y, &old);
    return old;
}

void CDC::FillSolidRect(const RECT& rect, COLORREF color)
{
    // Opaque text output with no text paints just the rectangle in the background colour, so no
    // brush is needed.
    SetBkColor(color);
    ::ExtTextOutW(m_hDC, 0, 0, ETO_OPAQUE, &rect, {});
}

void CDC::FillSolidRect(int x, int y, int width, int height, COLORREF color)
{
    // Right and bottom are exclusive: x 10 and width 5 give 10 to 15, filling columns 10 to 14.
    FillSolidRect({x, y, x + width, y + height}, color);
}

BOOL CDC::DrawFrameControl(const RECT& rect, UINT type, UINT state)
{
    return ::DrawFrameControl(m_hDC, rect, type, state);
}

BOOL CDC::DrawState(POINT point, SIZE size, HICON icon, UINT flags)
{
    return ::DrawIconState(m_hDC, {point.x, point.y, point.x + size.cx, point.y + size.cy}, icon, flags);
}

BOOL CDC::DrawState(POINT point, SIZE size, std::wstring_view text, UINT flags)
{
    return ::DrawTextState(m_hDC, {point.x, point.y, point.x + size.cx, point.y + size.cy}, text, flags);
}

BOOL CDC::BitBlt(int x, int y, int width, int height, CDC* source, int sourceX, int sourceY, DWORD operation)
{
    // The source may be null for operations that read none, such as PATCOPY.
    return ::BitBlt(m_hDC, x, y, width, height, source ? source->m_hDC : nullptr, sourceX, sourceY, operation);
}

BOOL CDC::MaskBlt(int x, int y, int width, int height, CDC* source, int sourceX, int sourceY, CBitmap& mask, int maskX,
                  int maskY, DWORD operation)
{
    // Unlike in BitBlt, the source is dereferenced unchecked and mustn't be null.
    return ::MaskBlt(m_hDC, x, y, width, height, source->m_hDC, sourceX, sourceY, mask, maskX, maskY, operation);
}

BOOL CDC::TransparentBlt(int x, int y, int width, int height, CDC* source, int sourceX, int sourceY, int sourceWidth,
                         int sourceHeight, COLORREF transparent)
{
    return ::TransparentBlt(m_hDC, x, y, width, height, source->m_hDC, sourceX, sourceY, sourceWidth, sourceHeight,
                            transparent);
}

BOOL CDC::ExtTextOut(int x, int y, UINT options, const RECT* rect, std::wstring_view text)
{
    return ::ExtTextOutW(m_hDC, x, y, options, rect, text);
}

CSize CDC::GetTextExtent(std::wstring_view text) const
{
    CSize size;
    ::GetTextExtentPoint32W(m_hDC, text, size);
    return size;
}

// --- Of windows -----------------------------------------------------------------------------------------------------

static HWND HandleOf(const CWnd* window)
{
    return window ? window->m_hWnd : nullptr;
}

CClientDC::CClientDC(CWnd* window) : m_hWnd(HandleOf(window))
{
    Attach(::GetDC(m_hWnd));
}

// Detach empties m_hDC before the base destructor runs; its DeleteDC would otherwise delete a
// context that has to be released.
CClientDC::~CClientDC()
{
    ::ReleaseDC(m_hWnd, Detach());
}

CPaintDC::CPaintDC(CWnd* window) : m_hWnd(HandleOf(window))
{
    Attach(::BeginPaint(m_hWnd, &m_ps));
}

CPaintDC::~CPaintDC()
{
    // EndPaint finds the handle in m_ps, so the object can let go of it first, and the base
    // destructor has nothing left to delete.
    Detach();
    ::EndPaint(m_hWnd, &m_ps);
}
