// The inside of a device context, for the files that draw: the image it draws into, where, and with what.
#pragma once

#include "Windows/Drawing/Gdi.h"

#include <functional>
#include <memory>
#include <optional>

typedef struct _cairo cairo_t;

struct DeviceContextHandle
{
    struct State
    {
        HPEN pen;
        HBRUSH brush;
        HFONT font;
        HBITMAP bitmap;
        COLORREF textColor = RGB(0, 0, 0);
        COLORREF background = RGB(255, 255, 255);
        COLORREF penColor = RGB(0, 0, 0);
        COLORREF brushColor = RGB(255, 255, 255);
        int backgroundMode = OPAQUE;
        UINT textAlign = TA_LEFT | TA_TOP;
        POINT position;               // where the next line starts
        std::optional<Region> region; // what the program restricted drawing to, in device coordinates
    };

    HWND window = nullptr;
    std::shared_ptr<Image> surface; // of the window or screen; a memory context draws into the selected bitmap
    POINT corner;                   // where the device coordinates start in the image
    Region visible;                 // what may be drawn of a window, in the image
    State state;
    std::vector<State> saved;
    HandleObjects objects;

    DeviceContextHandle();

    bool isDrawnOn = false;

    Image& Target() // to draw on
    {
        isDrawnOn = true;
        return surface ? *surface : state.bitmap->image;
    }
    const Image& Target() const { return surface ? *surface : state.bitmap->image; }
    bool IsMonochrome() const { return !surface && state.bitmap->bitsPixel == 1; }
    bool KeepsAlpha() const { return !surface && state.bitmap->hasAlpha; }

    // From device coordinates into the image, and what of the image is drawn on.
    POINT ToImage(int x, int y) const { return {x + corner.x, y + corner.y}; }
    RECT ToImage(const RECT& rect) const;
    const Region& Clip() const { return m_clip; }
    void UpdateClip(); // after a change of the bitmap, the region or what is visible

private:
    Region m_clip;
};

// The colour of each pixel of a pen or brush; nothing where it leaves the pixel alone.
class Ink
{
public:
    static Ink OfBrush(const DeviceContextHandle& dc, const BrushHandle& brush);
    static Ink OfPen(const DeviceContextHandle& dc);
    explicit Ink(COLORREF color) : m_color(PixelOf(color)) {}

    bool IsNothing() const { return !m_color && !m_background && !m_pattern; }
    bool IsSolid() const { return m_color && !m_pattern && m_hatch < 0; }
    std::optional<uint32_t> At(int x, int y) const; // in the image

private:
    Ink() = default;

    std::optional<uint32_t> m_color;
    std::optional<uint32_t> m_background;
    const Image* m_pattern = nullptr;
    int m_hatch = -1;
    POINT m_origin; // where pattern and hatch start
};

void FillArea(DeviceContextHandle& dc, const RECT& area, const Ink& ink); // in the image
// Fills what `shape` draws with Cairo, in the image's coordinates and without smooth edges.
void FillShape(DeviceContextHandle& dc, const RECT& bounds, const Ink& ink, const std::function<void(cairo_t*)>& shape);

// A Cairo context on the device context's image, clipped to what may be drawn, its origin where that of the device
// context is.
class Canvas
{
public:
    explicit Canvas(DeviceContextHandle& dc);
    Canvas(const Canvas&) = delete;
    ~Canvas();
    operator cairo_t*() const { return m_cairo; }

private:
    cairo_t* m_cairo;
};
