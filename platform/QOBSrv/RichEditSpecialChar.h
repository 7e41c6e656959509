// Special characters of formatted texts: objects in the text that take one character, such as stacked fractions.
#pragma once

#include "Windows/Guid.h"
#include "Windows/Types.h"

#include <string>

// The class of stacks: one number over or beside another. Their text is the numbers with "/", "#" or "^" between them.
constexpr JAxGUID kStackObjectClass{0xFB469644, 0x3F14, 0x4403, {0xAC, 0xCA, 0x6B, 0x13, 0x48, 0x6F, 0xF7, 0xBD}};

// The face of a special character and its flags.
struct SpecialCharFont
{
    enum : uint32_t
    {
        kCharSetMask = 0xFF,
        kPitchAndFamilyShift = 8,
        kSizeShift = 16, // percent of the height that the parts of a stack have
        kSizeMask = 0x3FFu << kSizeShift,
        kNoCharSet = 0x04000000, // none is given
        kStrikethrough = 0x08000000,
        kBold = 0x10000000,
        kItalic = 0x20000000,
        kUnderline = 0x40000000
    };

    std::wstring face;
    uint32_t flags = 100u << kSizeShift;

    int SizePercent() const { return int((flags & kSizeMask) >> kSizeShift); }
    void SetSizePercent(int percent) { flags = (flags & ~kSizeMask) | (uint32_t(percent) << kSizeShift & kSizeMask); }
};

constexpr COLORREF kColorOfText = 0x40000000; // whatever the text around has

class IQojRichEditSpecialChar
{
public:
    virtual ~IQojRichEditSpecialChar() = default;

    virtual void SetText(const std::wstring& text) = 0;
    virtual std::wstring GetText() const = 0;
    virtual void SetHeight(int twips) = 0;
    virtual int GetHeight() const = 0;
    virtual void SetColor(COLORREF color) = 0;
    virtual COLORREF GetColor() const = 0;
    virtual void SetFont(const SpecialCharFont& font) = 0;
    virtual SpecialCharFont GetFont() const = 0;
    virtual void SetAlignment(int alignment) = 0; // on the line of text: 0 bottom, 1 centre, 2 top
    virtual void Refresh() = 0;                   // after a change
};
