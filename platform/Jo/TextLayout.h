// A text as it is set in pictures.
#pragma once

#include "Jo/DrawTarget.h"
#include "Windows/Types.h"

class JOxTextLayout
{
public:
    JOxTextLayout(std::wstring_view text, const JOxTextStyle& style);
    JOxTextLayout(const JOxTextLayout&) = delete;
    JOxTextLayout& operator=(const JOxTextLayout&) = delete;
    ~JOxTextLayout();

    SIZE GetSize() const; // in pixels
    void Draw(struct _cairo* picture, double left, double top, const JOxColor& color) const;

private:
    struct _PangoLayout* m_layout;
};
