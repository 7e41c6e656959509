// Device contexts as objects: for drawing into bitmaps, into windows, and during a window's painting.
#pragma once

#include "MFC/GdiObject.h"
#include "MFC/String.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Window.h"

class CWnd;

// Holds one device context at a time and deletes it on destruction, unless Detach has given it up
// before. Selected objects, colours and the current position belong to the device context, not to
// this object, so they outlast a Detach and are seen by others that draw with the same handle.
class CDC : public CObject
{
    DECLARE_DYNAMIC(CDC)

public:
    HDC m_hDC = nullptr;

    CDC() = default;
    // A copy would delete the same device context a second time.
    CDC(const CDC&) = delete;
    CDC& operator=(const CDC&) = delete;
    // For CClientDC and CPaintDC the handle is null by now, as their destructors have detached it.
    ~CDC() override { DeleteDC(); }

    static CDC* FromHandle(HDC dc);
    HDC GetSafeHdc() const { return m_hDC; }
    operator HDC() const { return m_hDC; }
    void SetHandle(HDC dc) { m_hDC = dc; } // without any claim on it
    // FALSE for a null handle, with the object left as it was. After success the destructor
    // deletes the context.
    BOOL Attach(HDC dc);
    HDC Detach();
    BOOL CreateCompatibleDC(CDC* dc);
    BOOL DeleteDC();

    // --- What is drawn with
    int SaveDC() { return ::SaveDC(m_hDC); }
    // Takes SaveDC's answer, or a negative number counted from the latest: -1 undoes the last
    // SaveDC. States saved after the restored one are dropped.
    BOOL RestoreDC(int saved) { return ::RestoreDC(m_hDC, saved); }
    CPen* SelectObject(CPen* pen);
    CBrush* SelectObject(CBrush* brush);
    CFont* SelectObject(CFont* font);
    CBitmap* SelectObject(CBitmap* bitmap);
    // For bare handles: the former object comes back as a handle too, to be selected again later.
    HGDIOBJ SelectObject(HGDIOBJ object) { return ::SelectObject(m_hDC, object); }
    HGDIOBJ SelectStockObject(StockObject which) { return ::SelectObject(m_hDC, GetStockObject(which)); }
    CFont* GetCurrentFont() const;

    COLORREF SetTextColor(COLORREF color) { return ::SetTextColor(m_hDC, color); }
    COLORREF GetTextColor() const { return ::GetTextColor(m_hDC); }
    COLORREF SetBkColor(COLORREF color) { return ::SetBkColor(m_hDC, color); }
    COLORREF GetBkColor() const { return ::GetBkColor(m_hDC); }
    // TRANSPARENT leaves what is behind text and in the gaps of dashed lines; OPAQUE fills it with
    // the background colour.
    int SetBkMode(int mode) { return ::SetBkMode(m_hDC, mode); }
    int GetDeviceCaps(int which) const { return ::GetDeviceCaps(m_hDC, which); }

    // --- Where
    int IntersectClipRect(const RECT& rect);
    // The answer is the kind of region, not success: NULLREGION means that nothing can be drawn,
    // ERROR that the call failed.
    int GetClipBox(RECT* box) const { return ::GetClipBox(m_hDC, *box); }
    BOOL RectVisible(const RECT& rect) const { return ::RectVisible(m_hDC, rect); }

    // --- Lines and areas
    COLORREF SetPixel(int x, int y, COLORREF color) { return ::SetPixel(m_hDC, x, y, color); }
    COLORREF SetPixel(POINT point, COLORREF color) { return ::SetPixel(m_hDC, point.x, point.y, color); }
    // CLR_INVALID outside the clipping region, so compare with it before taking the colour apart.
    COLORREF GetPixel(int x, int y) const { return ::GetPixel(m_hDC, x, y); }
    COLORREF GetPixel(POINT point) const { return ::GetPixel(m_hDC, point.x, point.y); }
    CPoint MoveTo(int x, int y);
    CPoint MoveTo(POINT point) { return MoveTo(point.x, point.y); }
    // The end point isn't drawn, but becomes the current position: from (0, 0) to (5, 0) a thin
    // pen paints columns 0 to 4.
    BOOL LineTo(int x, int y) { return ::LineTo(m_hDC, x, y); }
    BOOL LineTo(POINT point) { return ::LineTo(m_hDC, point.x, point.y); }
    // Neither uses nor moves the current position, unlike LineTo.
    BOOL Polyline(const POINT* points, int count) { return ::Polyline(m_hDC, points, count); }
    // Joins the last point to the first, and fills the inside with the selected brush.
    BOOL Polygon(const POINT* points, int count) { return ::Polygon(m_hDC, points, count); }
    // The brush is dereferenced, so it mustn't be null. The right column and bottom row of the
    // rectangle stay unpainted.
    void FillRect(const RECT& rect, CBrush* brush) { ::FillRect(m_hDC, rect, *brush); }
    void FillSolidRect(const RECT& rect, COLORREF color); // the colour stays as the background
    void FillSolidRect(int x, int y, int width, int height, COLORREF color);
    void FrameRect(const RECT& rect, CBrush* brush) { ::FrameRect(m_hDC, rect, *brush); }
    // A second call with the same rectangle restores the pixels.
    void InvertRect(const RECT& rect) { ::InvertRect(m_hDC, rect); }

    // --- Parts of controls
    BOOL DrawEdge(RECT* rect, UINT edge, UINT flags) { return ::DrawEdge(m_hDC, *rect, edge, flags); }
    BOOL DrawFrameControl(const RECT& rect, UINT type, UINT state);
    // Drawn by XOR: calling it again with the same rectangle erases it, so calls have to be
    // paired.
    void DrawFocusRect(const RECT& rect) { ::DrawFocusRect(m_hDC, rect); }
    BOOL DrawIcon(POINT point, HICON icon) { return ::DrawIconEx(m_hDC, point.x, point.y, icon); }
    BOOL DrawState(POINT point, SIZE size, HICON icon, UINT flags);
    BOOL DrawState(POINT point, SIZE size, std::wstring_view text, UINT flags);

    // --- Copying
    BOOL BitBlt(int x, int y, int width, int height, CDC* source, int sourceX, int sourceY, DWORD operation);
    BOOL MaskBlt(int x, int y, int width, int height, CDC* source, int sourceX, int sourceY, CBitmap& mask, int maskX,
                 int maskY, DWORD operation);
    // Source pixels of the colour `transparent` are left out; differing sizes stretch the picture.
    // The source mustn't be null.
    BOOL TransparentBlt(int x, int y, int width, int height, CDC* source, int sourceX, int sourceY, int sourceWidth,
                        int sourceHeight, COLORREF transparent);

    // --- Text
    UINT SetTextAlign(UINT align) { return ::SetTextAlign(m_hDC, align); }
    BOOL TextOut(int x, int y, std::wstring_view text) { return ::TextOutW(m_hDC, x, y, text); }
    BOOL ExtTextOut(int x, int y, UINT options, const RECT* rect, std::wstring_view text);
    // With DT_CALCRECT nothing is drawn, and the rectangle is changed to fit the text.
    int DrawText(std::wstring_view text, RECT* rect, UINT format) { return ::DrawTextW(m_hDC, text, *rect, format); }
    int DrawText(CString& text, RECT* rect, UINT format) { return ::DrawTextW(m_hDC, text, *rect, format); }
    // Measures a single line in the selected font; line breaks don't add height. Select the font
    // first.
    CSize GetTextExtent(std::wstring_view text) const;
    BOOL GetTextMetrics(TEXTMETRICW* metrics) const { return ::GetTextMetricsW(m_hDC, *metrics); }
};

// The client area of a window; without one, the screen.
class CClientDC : public CDC
{
public:
    explicit CClientDC(CWnd* window);
    ~CClientDC() override;

private:
    // Kept for the destructor, as ReleaseDC wants the window along with the context.
    HWND m_hWnd;
};

// What a window has to paint, inside its handler of WM_PAINT.
class CPaintDC : public CDC
{
public:
    // Begins the painting, which also validates the window's update region, so create one object
    // per WM_PAINT.
    explicit CPaintDC(CWnd* window);
    ~CPaintDC() override;

    // Filled by BeginPaint; rcPaint is the area to paint. Leave it unchanged, as EndPaint gets it
    // back.
    PAINTSTRUCT m_ps;

private:
    HWND m_hWnd;
};
