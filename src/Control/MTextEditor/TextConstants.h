// Texts that the multi-line text editor puts in or looks for.
#pragma once

inline constexpr wchar_t kNonBreakingSpace[] = L"\u00A0";
inline constexpr wchar_t kRichTextTab[] = L"\t";
inline constexpr wchar_t kRichTextHeader[] = L"{\\rtf1"; // text that begins like this is rich text

// A symbol that is inserted by itself: its face, then red, green and blue of its colour.
inline constexpr wchar_t kCustomSymbolFace[] = L"ISOCPEUR";
inline constexpr wchar_t kCustomSymbolFormat[] =
    L"{\\rtf1{\\fonttbl{\\f0\\fnil\\fprq2\\fcharset0 %s;}}{\\colortbl\\red%u\\green%u\\blue%u;}\\f0\\cf0";

// What is typed for degree, diameter, and plus or minus. The text keeps them where the system has double-byte
// characters.
inline constexpr wchar_t kDegreeCode[] = L"%%d";
inline constexpr wchar_t kDiameterCode[] = L"%%c";
inline constexpr wchar_t kPlusMinusCode[] = L"%%p";
inline constexpr wchar_t kDegreeSign[] = L"\u00B0";
inline constexpr wchar_t kPlusMinusSign[] = L"\u00B1";

inline constexpr wchar_t kDefaultStackAlignmentValue[] = L"DefaultStackAlignment"; // in the registry
inline constexpr wchar_t kDefaultStackScaleValue[] = L"DefaultStackScale";

// Characters lowered by so many half-points are codes of a stack, not text.
inline constexpr int kStackMarkerHalfPoints = 1234;
inline constexpr int kStackMarkerOffset = -12340; // in twips, as a character's offset
