// Pens, brushes, fonts, bitmaps and regions as objects that delete what they made.
#pragma once

#include "MFC/HandleObject.h"
#include "MFC/Object.h"
#include "MFC/Rect.h"

// Ties GDI handles to C++ objects. The inline creating methods call the matching GDI function and
// hand its result to Attach, so success or failure comes back as one BOOL. CGdiObject holds the
// untyped handle; CGdiObjectOf adds the conversion to the typed one and FromHandle, which finds
// the object for a handle through afx::ObjectOf.
class CDC;

class CGdiObject : public CObject
{
    DECLARE_DYNAMIC(CGdiObject)

public:
    CGdiObject() = default;
    // A copy would hold the same handle and delete it a second time in its destructor.
    CGdiObject(const CGdiObject&) = delete;
    CGdiObject& operator=(const CGdiObject&) = delete;
    ~CGdiObject() override { DeleteObject(); }

    HGDIOBJ GetSafeHandle() const { return m_hObject; }
    void SetHandle(HGDIOBJ handle) { m_hObject = handle; } // without any claim on it
    BOOL Attach(HGDIOBJ handle);
    HGDIOBJ Detach();
    BOOL DeleteObject();

    HGDIOBJ m_hObject = nullptr;
};

// The handle of each class, typed.
template <class Object, class Handle> class CGdiObjectOf : public CGdiObject
{
public:
    operator Handle() const { return static_cast<Handle>(m_hObject); }
    static Object* FromHandle(Handle handle)
    {
        // The null test must come first, because handle->objects reads through the handle. The
        // object belongs to its owner or to the handle, so the caller doesn't delete it.
        return handle ? afx::ObjectOf<Object>(handle, handle->objects) : nullptr;
    }
};

class CPen : public CGdiObjectOf<CPen, HPEN>
{
    DECLARE_DYNAMIC(CPen)

public:
    CPen() = default;
    CPen(int style, int width, COLORREF color) { CreatePen(style, width, color); }
    BOOL CreatePen(int style, int width, COLORREF color) { return Attach(::CreatePen(style, width, color)); }
    BOOL GetLogPen(LOGPEN* pen) const;
};

class CBrush : public CGdiObjectOf<CBrush, HBRUSH>
{
    DECLARE_DYNAMIC(CBrush)

public:
    CBrush() = default;
    // Explicit, because a COLORREF is a plain integer and would otherwise turn into a brush
    // silently.
    explicit CBrush(COLORREF color) { CreateSolidBrush(color); }
    CBrush(int hatch, COLORREF color) { CreateHatchBrush(hatch, color); }
    BOOL CreateSolidBrush(COLORREF color) { return Attach(::CreateSolidBrush(color)); }
    BOOL CreateHatchBrush(int hatch, COLORREF color) { return Attach(::CreateHatchBrush(hatch, color)); }
    BOOL CreatePatternBrush(HBITMAP bitmap) { return Attach(::CreatePatternBrush(bitmap)); }
};

class CFont : public CGdiObjectOf<CFont, HFONT>
{
    DECLARE_DYNAMIC(CFont)

public:
    // The pointer is dereferenced at once, so null isn't allowed.
    BOOL CreateFontIndirect(const LOGFONTW* font) { return Attach(::CreateFontIndirectW(*font)); }
    BOOL CreatePointFont(int tenthsOfPoints, std::wstring_view face);
    BOOL GetLogFont(LOGFONTW* font) const;
};

class CBitmap : public CGdiObjectOf<CBitmap, HBITMAP>
{
    DECLARE_DYNAMIC(CBitmap)

public:
    BOOL CreateCompatibleBitmap(CDC* dc, int width, int height);
    BOOL LoadBitmap(UINT id); // from the resource library that holds it
    BOOL GetBitmap(BITMAP* info) const;
};

class CRgn : public CGdiObjectOf<CRgn, HRGN>
{
    DECLARE_DYNAMIC(CRgn)

public:
    BOOL CreateRectRgn(int left, int top, int right, int bottom);
};
