// Device contexts that draw into images, and the pens, brushes, fonts, bitmaps and regions that are selected into them.
#pragma once

#include "Windows/Drawing/Image.h"
#include "Windows/Drawing/Region.h"

#include <functional>
#include <memory>
#include <string_view>

// --- Objects --------------------------------------------------------------------------------------------------------

// The class library's objects for a handle: the one that is attached, or one that lives as long as the handle.
struct HandleObjects
{
    void* attached = nullptr;
    std::shared_ptr<void> temporary;
};

struct GdiObject
{
    GdiObject() = default;
    GdiObject(const GdiObject&) = delete;
    virtual ~GdiObject() = default;
    bool isShared = false; // belongs to the system: DeleteObject leaves it alone
    HandleObjects objects;
};
using HGDIOBJ = GdiObject*;

enum : int
{
    PS_SOLID = 0,
    PS_DASH,
    PS_DOT,
    PS_DASHDOT,
    PS_DASHDOTDOT,
    PS_NULL,
    PS_INSIDEFRAME
};

struct LOGPEN
{
    UINT lopnStyle = PS_SOLID;
    int lopnWidth = 1;
    COLORREF lopnColor = 0;
};
struct PenHandle : GdiObject, LOGPEN
{
};
using HPEN = PenHandle*;

enum : UINT
{
    BS_SOLID = 0,
    BS_HOLLOW = 1,
    BS_HATCHED = 2,
    BS_PATTERN = 3
};
enum : int
{
    HS_HORIZONTAL = 0,
    HS_VERTICAL,
    HS_FDIAGONAL,
    HS_BDIAGONAL,
    HS_CROSS,
    HS_DIAGCROSS
};

struct BrushHandle : GdiObject
{
    UINT style = BS_SOLID;
    COLORREF color = 0;
    int hatch = 0;
    Image pattern;
};

// The fixed layout in which fonts are kept in settings and passed between modules.
struct LOGFONTW
{
    int32_t lfHeight = 0; // negative: size of the characters; positive: height of a line; 0: the default size
    int32_t lfWidth = 0;
    int32_t lfEscapement = 0;
    int32_t lfOrientation = 0;
    int32_t lfWeight = 0;
    uint8_t lfItalic = 0;
    uint8_t lfUnderline = 0;
    uint8_t lfStrikeOut = 0;
    uint8_t lfCharSet = 0;
    uint8_t lfOutPrecision = 0;
    uint8_t lfClipPrecision = 0;
    uint8_t lfQuality = 0;
    uint8_t lfPitchAndFamily = 0;
    char16_t lfFaceName[32] = {};
};
using LOGFONT = LOGFONTW;
static_assert(sizeof(LOGFONTW) == 92);

std::wstring GetFaceName(const LOGFONTW& font);
void SetFaceName(LOGFONTW& font, std::wstring_view name); // at most 31 characters

enum : int
{
    FW_DONTCARE = 0,
    FW_NORMAL = 400,
    FW_SEMIBOLD = 600,
    FW_BOLD = 700
};
enum : uint8_t
{
    ANSI_CHARSET = 0,
    DEFAULT_CHARSET = 1,
    SYMBOL_CHARSET = 2
};
enum : uint8_t
{
    DEFAULT_PITCH = 0,
    FIXED_PITCH = 1,
    VARIABLE_PITCH = 2
};
enum : uint8_t
{
    FF_DONTCARE = 0x00,
    FF_ROMAN = 0x10,
    FF_SWISS = 0x20,
    FF_MODERN = 0x30,
    FF_SCRIPT = 0x40,
    FF_DECORATIVE = 0x50
};

struct FontHandle : GdiObject
{
    LOGFONTW font;
};

struct BitmapHandle : GdiObject
{
    Image image;
    int bitsPixel = 32;    // 1: black and white, for masks
    bool hasAlpha = false; // the image is partly transparent where it is blended, in image lists and on buttons
};

struct RegionHandle : GdiObject
{
    Region region;
};
using HRGN = RegionHandle*;

HPEN CreatePen(int style, int width, COLORREF color);
HBRUSH CreateSolidBrush(COLORREF color);
HBRUSH CreateHatchBrush(int hatch, COLORREF color);
HBRUSH CreatePatternBrush(HBITMAP bitmap);
HFONT CreateFontIndirectW(const LOGFONTW& font);
HRGN CreateRectRgn(int left, int top, int right, int bottom);
HRGN CreateRoundRectRgn(int left, int top, int right, int bottom, int cornerWidth, int cornerHeight);
BOOL DeleteObject(HGDIOBJ object);
// Copies what the object was made from: LOGPEN, LOGFONTW or BITMAP. Answers how many bytes that were.
int GetObjectW(HGDIOBJ object, int size, void* buffer);

enum StockObject
{
    WHITE_BRUSH,
    LTGRAY_BRUSH,
    GRAY_BRUSH,
    DKGRAY_BRUSH,
    BLACK_BRUSH,
    NULL_BRUSH,
    HOLLOW_BRUSH = NULL_BRUSH,
    WHITE_PEN,
    BLACK_PEN,
    NULL_PEN,
    SYSTEM_FONT = 13,
    DEFAULT_GUI_FONT = 17,
    DC_BRUSH = 18,
    DC_PEN = 19
};
HGDIOBJ GetStockObject(StockObject which);

// --- Bitmaps --------------------------------------------------------------------------------------------------------

struct BITMAP
{
    LONG bmType = 0;
    LONG bmWidth = 0;
    LONG bmHeight = 0;
    LONG bmWidthBytes = 0;
    WORD bmPlanes = 1;
    WORD bmBitsPixel = 32;
};

// Pixels in the layout of files and the clipboard: rows from the bottom unless the height is negative.
struct BITMAPINFOHEADER
{
    uint32_t biSize = 40;
    int32_t biWidth = 0;
    int32_t biHeight = 0;
    uint16_t biPlanes = 1;
    uint16_t biBitCount = 32; // 24 or 32
    uint32_t biCompression = 0;
    uint32_t biSizeImage = 0;
    int32_t biXPelsPerMeter = 0;
    int32_t biYPelsPerMeter = 0;
    uint32_t biClrUsed = 0;
    uint32_t biClrImportant = 0;
};
static_assert(sizeof(BITMAPINFOHEADER) == 40);

HBITMAP CreateBitmap(int width, int height, int planes, int bitsPixel, const void* bits); // bits: rows from the top
HBITMAP CreateCompatibleBitmap(HDC dc, int width, int height);
HBITMAP CreateBitmapFromImage(Image image);
int GetDIBits(HBITMAP bitmap, int firstRow, int rows, void* bits, BITMAPINFOHEADER& info); // without bits: fills info

enum : UINT
{
    IMAGE_BITMAP = 0,
    IMAGE_ICON = 1,
    IMAGE_CURSOR = 2
};
HBITMAP CopyImage(HBITMAP bitmap, int width, int height); // 0: as it is

enum : UINT
{
    LR_LOADTRANSPARENT = 0x20,
    LR_LOADMAP3DCOLORS = 0x1000,
    LR_SHARED = 0x8000
};
HBITMAP LoadBitmapW(HINSTANCE module, UINT id);
// A bitmap, icon or cursor of the caller's own, in its own size or scaled to another. A bitmap that is loaded as
// LR_SHARED stays the system's and has its own size.
HGDIOBJ LoadImageW(HINSTANCE module, UINT id, UINT type, int width = 0, int height = 0, UINT flags = 0);

// --- Device contexts ------------------------------------------------------------------------------------------------

HDC CreateCompatibleDC(HDC dc); // draws into the bitmap that is selected
BOOL DeleteDC(HDC dc);
HDC GetDC(HWND window);       // the client area; null: the screen
HDC GetWindowDC(HWND window); // with border and caption
int ReleaseDC(HWND window, HDC dc);

int SaveDC(HDC dc);
BOOL RestoreDC(HDC dc, int saved); // -1: the last one
HGDIOBJ SelectObject(HDC dc, HGDIOBJ object);

COLORREF SetTextColor(HDC dc, COLORREF color);
COLORREF GetTextColor(HDC dc);
COLORREF SetBkColor(HDC dc, COLORREF color);
COLORREF GetBkColor(HDC dc);
COLORREF SetDCPenColor(HDC dc, COLORREF color);
COLORREF SetDCBrushColor(HDC dc, COLORREF color);

enum : int
{
    TRANSPARENT = 1,
    OPAQUE = 2
};
int SetBkMode(HDC dc, int mode);

enum : int
{
    NULLREGION = 1,
    SIMPLEREGION = 2,
    COMPLEXREGION = 3
};
int SelectClipRgn(HDC dc, HRGN region); // device coordinates; null: everything again
int IntersectClipRect(HDC dc, int left, int top, int right, int bottom);
int ExcludeClipRect(HDC dc, int left, int top, int right, int bottom);
int GetClipBox(HDC dc, RECT& box);
BOOL RectVisible(HDC dc, const RECT& rect);

enum : int
{
    HORZRES = 8,
    VERTRES = 10,
    BITSPIXEL = 12,
    LOGPIXELSX = 88,
    LOGPIXELSY = 90
};
int GetDeviceCaps(HDC dc, int which);

// --- Lines and areas ------------------------------------------------------------------------------------------------

COLORREF SetPixel(HDC dc, int x, int y, COLORREF color);
COLORREF GetPixel(HDC dc, int x, int y); // CLR_INVALID outside
constexpr COLORREF CLR_INVALID = 0xFFFFFFFF;
constexpr COLORREF CLR_NONE = 0xFFFFFFFF;
constexpr COLORREF CLR_DEFAULT = 0xFF000000;

BOOL MoveToEx(HDC dc, int x, int y, POINT* old = nullptr);
BOOL LineTo(HDC dc, int x, int y); // without the last pixel
BOOL Polyline(HDC dc, const POINT* points, int count);
BOOL Polygon(HDC dc, const POINT* points, int count);

int FillRect(HDC dc, const RECT& rect, HBRUSH brush);
int FrameRect(HDC dc, const RECT& rect, HBRUSH brush);
BOOL InvertRect(HDC dc, const RECT& rect);

// --- Copying pixels -------------------------------------------------------------------------------------------------

// A raster operation: bits 16 to 23 hold the result for each combination of pattern, source and destination.
enum : DWORD
{
    BLACKNESS = 0x00000042,
    NOTSRCERASE = 0x001100A6,
    NOTSRCCOPY = 0x00330008,
    SRCERASE = 0x00440328,
    DSTINVERT = 0x00550009,
    PATINVERT = 0x005A0049,
    SRCINVERT = 0x00660046,
    SRCAND = 0x008800C6,
    MERGEPAINT = 0x00BB0226,
    MERGECOPY = 0x00C000CA,
    SRCCOPY = 0x00CC0020,
    SRCPAINT = 0x00EE0086,
    PATCOPY = 0x00F00021,
    PATPAINT = 0x00FB0A09,
    WHITENESS = 0x00FF0062,
};
// For MaskBlt: one operation where the mask is set, another where it is clear.
constexpr DWORD MAKEROP4(DWORD set, DWORD clear)
{
    return (clear << 8 & 0xFF000000) | set;
}

BOOL PatBlt(HDC dc, int x, int y, int width, int height, DWORD operation);
BOOL BitBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, DWORD operation);
BOOL MaskBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, HBITMAP mask, int maskX,
             int maskY, DWORD operation);
BOOL TransparentBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, int sourceWidth,
                    int sourceHeight, COLORREF transparent);

// Draws a picture with its transparency, scaled to the rectangle; alpha fades all of it.
void DrawImage(HDC dc, const RECT& target, const Image& image, int alpha = 255);

// --- Text -----------------------------------------------------------------------------------------------------------

struct TEXTMETRICW
{
    LONG tmHeight = 0;
    LONG tmAscent = 0;
    LONG tmDescent = 0;
    LONG tmInternalLeading = 0;
    LONG tmExternalLeading = 0;
    LONG tmAveCharWidth = 0;
    LONG tmMaxCharWidth = 0;
    LONG tmWeight = 0;
    uint8_t tmItalic = 0;
    uint8_t tmUnderlined = 0;
    uint8_t tmStruckOut = 0;
    uint8_t tmPitchAndFamily = 0;
    uint8_t tmCharSet = 0;
};
using TEXTMETRIC = TEXTMETRICW;

enum : UINT
{
    DT_TOP = 0x0,
    DT_LEFT = 0x0,
    DT_CENTER = 0x1,
    DT_RIGHT = 0x2,
    DT_VCENTER = 0x4,
    DT_BOTTOM = 0x8,
    DT_WORDBREAK = 0x10,
    DT_SINGLELINE = 0x20,
    DT_EXPANDTABS = 0x40,
    DT_NOCLIP = 0x100,
    DT_EXTERNALLEADING = 0x200,
    DT_CALCRECT = 0x400,
    DT_NOPREFIX = 0x800,
    DT_EDITCONTROL = 0x2000,
    DT_PATH_ELLIPSIS = 0x4000,
    DT_END_ELLIPSIS = 0x8000,
    DT_MODIFYSTRING = 0x10000,
    DT_WORD_ELLIPSIS = 0x40000,
    DT_HIDEPREFIX = 0x100000,
};
enum : UINT
{
    TA_LEFT = 0,
    TA_TOP = 0,
    TA_UPDATECP = 1,
    TA_RIGHT = 2,
    TA_CENTER = 6,
    TA_BOTTOM = 8,
    TA_BASELINE = 24
};
enum : UINT
{
    ETO_OPAQUE = 2,
    ETO_CLIPPED = 4
};

UINT SetTextAlign(HDC dc, UINT align);
BOOL TextOutW(HDC dc, int x, int y, std::wstring_view text);
BOOL ExtTextOutW(HDC dc, int x, int y, UINT options, const RECT* rect, std::wstring_view text);
// The height of the text; DT_CALCRECT only measures: it sets the rectangle's right and bottom.
int DrawTextW(HDC dc, std::wstring_view text, RECT& rect, UINT format);
int DrawTextW(HDC dc, std::wstring& text, RECT& rect, UINT format); // DT_MODIFYSTRING writes what fits into the text
BOOL GetTextExtentPoint32W(HDC dc, std::wstring_view text, SIZE& size);
BOOL GetTextMetricsW(HDC dc, TEXTMETRICW& metrics);

// Calls back for each installed family that matches the face name and character set; 0 from the callback stops.
enum : DWORD
{
    RASTER_FONTTYPE = 1,
    DEVICE_FONTTYPE = 2,
    TRUETYPE_FONTTYPE = 4
};
int EnumFontFamiliesExW(HDC dc, const LOGFONTW& which,
                        const std::function<int(const LOGFONTW&, const TEXTMETRICW&, DWORD type)>& callback);
