// A text as it is set in pictures.
#pragma once

#include "Jo/DrawTarget.h"
#include "Windows/Types.h"

// A part of a letter with a level lower and upper border; in pixels from the lower left corner of the text, up.
struct JOxTextPiece
{
    float low, high;
    float leftLow, rightLow, leftHigh, rightHigh; // where it begins and ends on these borders
};

class JOxTextLayout
{
public:
    JOxTextLayout(std::wstring_view text, const JOxTextStyle& style);
    JOxTextLayout(const JOxTextLayout&) = delete;
    JOxTextLayout& operator=(const JOxTextLayout&) = delete;
    ~JOxTextLayout();

    SIZE GetSize() const;                                        // in pixels
    std::vector<JOxTextPiece> GetPieces(double deviation) const; // that fill the letters, up to so many pixels
    void Draw(struct _cairo* picture, double left, double top, const JOxColor& color) const;

private:
    template <class Add> void AddRuns(struct _cairo* picture, const Add& add) const;

    struct _PangoLayout* m_layout;
    const bool m_hasLeaningSymbols;
};

// Those of a text, which is cut only once as long as there is room for it. They hold until the next call.
const std::vector<JOxTextPiece>& JOxGetTextPieces(std::wstring_view text, const JOxTextStyle& style, double deviation);
