// Formats of characters and paragraphs, in the fixed layouts in which programs exchange them. A mask tells which
// members are meant: on the way in those to change, on the way out those that are the same all over a range.
#pragma once

#include "Windows/Types.h"

#include <string>
#include <string_view>

enum : uint32_t
{
    CFM_BOLD = 0x1,
    CFM_ITALIC = 0x2,
    CFM_UNDERLINE = 0x4,
    CFM_STRIKEOUT = 0x8,
    CFM_PROTECTED = 0x10,
    CFM_LINK = 0x20,
    CFM_SMALLCAPS = 0x40,
    CFM_ALLCAPS = 0x80,
    CFM_HIDDEN = 0x100,
    CFM_KERNING = 0x00100000,
    CFM_SPACING = 0x00200000,
    CFM_WEIGHT = 0x00400000,
    CFM_UNDERLINETYPE = 0x00800000,
    CFM_LCID = 0x02000000,
    CFM_BACKCOLOR = 0x04000000,
    CFM_CHARSET = 0x08000000,
    CFM_OFFSET = 0x10000000,
    CFM_FACE = 0x20000000,
    CFM_COLOR = 0x40000000,
    CFM_SIZE = 0x80000000,

    // Effects have the value of their mask.
    CFE_BOLD = CFM_BOLD,
    CFE_ITALIC = CFM_ITALIC,
    CFE_UNDERLINE = CFM_UNDERLINE,
    CFE_STRIKEOUT = CFM_STRIKEOUT,
    CFE_PROTECTED = CFM_PROTECTED,
    CFE_LINK = CFM_LINK,
    CFE_SMALLCAPS = CFM_SMALLCAPS,
    CFE_ALLCAPS = CFM_ALLCAPS,
    CFE_HIDDEN = CFM_HIDDEN,
    CFE_AUTOBACKCOLOR = CFM_BACKCOLOR,
    CFE_AUTOCOLOR = CFM_COLOR,

    CFM_EFFECTS = CFM_BOLD | CFM_ITALIC | CFM_UNDERLINE | CFM_STRIKEOUT | CFM_PROTECTED | CFM_LINK | CFM_COLOR,
    CFM_ALL = CFM_EFFECTS | CFM_SIZE | CFM_FACE | CFM_OFFSET | CFM_CHARSET,
    CFM_ALL2 = CFM_ALL | CFM_SMALLCAPS | CFM_ALLCAPS | CFM_HIDDEN | CFM_KERNING | CFM_SPACING | CFM_WEIGHT |
               CFM_UNDERLINETYPE | CFM_LCID | CFM_BACKCOLOR
};
enum : uint8_t
{
    CFU_UNDERLINENONE = 0,
    CFU_UNDERLINE = 1,
    CFU_UNDERLINEDOUBLE = 3,
    CFU_UNDERLINEDOTTED = 4,
    CFU_UNDERLINEWAVE = 8
};

struct CHARFORMATW
{
    uint32_t cbSize = 0;
    uint32_t dwMask = 0;
    uint32_t dwEffects = 0;
    int32_t yHeight = 0; // twips, of which a pixel has 15
    int32_t yOffset = 0; // twips above the line
    COLORREF crTextColor = 0;
    uint8_t bCharSet = 0;
    uint8_t bPitchAndFamily = 0;
    char16_t szFaceName[32] = {};
};
static_assert(sizeof(CHARFORMATW) == 92);

struct CHARFORMAT2W
{
    uint32_t cbSize = 116;
    uint32_t dwMask = 0;
    uint32_t dwEffects = 0;
    int32_t yHeight = 0;
    int32_t yOffset = 0;
    COLORREF crTextColor = 0;
    uint8_t bCharSet = 0;
    uint8_t bPitchAndFamily = 0;
    char16_t szFaceName[32] = {};
    uint16_t wWeight = 0;
    int16_t sSpacing = 0;
    COLORREF crBackColor = 0;
    uint32_t lcid = 0;
    uint32_t dwReserved = 0;
    int16_t sStyle = 0;
    uint16_t wKerning = 0;
    uint8_t bUnderlineType = 0;
    uint8_t bAnimation = 0;
    uint8_t bRevAuthor = 0;
    uint8_t bReserved1 = 0;
};
using CHARFORMAT2 = CHARFORMAT2W;
static_assert(sizeof(CHARFORMAT2W) == 116);

std::wstring GetFaceName(const CHARFORMATW& format);
std::wstring GetFaceName(const CHARFORMAT2W& format);
void SetFaceName(CHARFORMATW& format, std::wstring_view name);
void SetFaceName(CHARFORMAT2W& format, std::wstring_view name);

enum : uint32_t
{
    PFM_STARTINDENT = 0x1,
    PFM_RIGHTINDENT = 0x2,
    PFM_OFFSET = 0x4,
    PFM_ALIGNMENT = 0x8,
    PFM_TABSTOPS = 0x10,
    PFM_NUMBERING = 0x20,
    PFM_SPACEBEFORE = 0x40,
    PFM_SPACEAFTER = 0x80,
    PFM_LINESPACING = 0x100,
    PFM_NUMBERINGSTYLE = 0x2000,
    PFM_NUMBERINGTAB = 0x4000,
    PFM_NUMBERINGSTART = 0x8000
};
enum : uint16_t
{
    PFA_LEFT = 1,
    PFA_RIGHT = 2,
    PFA_CENTER = 3,
    PFA_JUSTIFY = 4
};
enum : uint16_t // kinds of numbering
{
    PFN_NONE = 0,
    PFN_BULLET = 1,
    PFN_ARABIC = 2,
    PFN_LCLETTER = 3,
    PFN_UCLETTER = 4,
    PFN_LCROMAN = 5,
    PFN_UCROMAN = 6
};
enum : uint16_t // what stands beside the number
{
    PFNS_PAREN = 0x0, // 1)
    PFNS_PARENS = 0x100,
    PFNS_PERIOD = 0x200,
    PFNS_PLAIN = 0x300,
    PFNS_NONUMBER = 0x400 // belongs to the item before
};

struct PARAFORMAT2
{
    uint32_t cbSize = 188;
    uint32_t dwMask = 0;
    uint16_t wNumbering = 0;
    uint16_t wEffects = 0;
    int32_t dxStartIndent = 0; // twips, as all distances
    int32_t dxRightIndent = 0;
    int32_t dxOffset = 0; // of the second and later lines from the first
    uint16_t wAlignment = PFA_LEFT;
    int16_t cTabCount = 0;
    int32_t rgxTabs[32] = {};
    int32_t dySpaceBefore = 0;
    int32_t dySpaceAfter = 0;
    int32_t dyLineSpacing = 0;
    int16_t sStyle = 0;
    uint8_t bLineSpacingRule = 0;
    uint8_t bOutlineLevel = 0;
    uint16_t wShadingWeight = 0;
    uint16_t wShadingStyle = 0;
    uint16_t wNumberingStart = 0;
    uint16_t wNumberingStyle = 0;
    uint16_t wNumberingTab = 0;
    uint16_t wBorderSpace = 0;
    uint16_t wBorderWidth = 0;
    uint16_t wBorders = 0;
};
static_assert(sizeof(PARAFORMAT2) == 188);

struct CHARRANGE
{
    int32_t cpMin = 0;
    int32_t cpMax = 0; // -1: the end of the text
    bool operator==(const CHARRANGE&) const = default;
};
