// A text as it is set in pictures.
#pragma once

#include "Jo/DrawTarget.h"
#include "Windows/Types.h"
#include "pkge232/Geometry2d.h"

class JOxTextLayout
{
public:
    JOxTextLayout(std::wstring_view text, const JOxTextStyle& style);
    JOxTextLayout(const JOxTextLayout&) = delete;
    JOxTextLayout& operator=(const JOxTextLayout&) = delete;
    ~JOxTextLayout();

    SIZE GetSize() const;                          // in pixels
    std::vector<PkGePoint2d> GetTriangles() const; // that fill it; in pixels from the lower left corner, up
    void Draw(struct _cairo* picture, double left, double top, const JOxColor& color) const;

private:
    struct _PangoLayout* m_layout;
};
