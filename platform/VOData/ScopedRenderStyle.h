// Sets one style of a view for as long as it exists.
#pragma once

#include "VOData/GraphicsContext.h"

// Reads the style's present state before it sets the new one, and puts the old state back at the
// end. Nested uses restore in turn, and the context has to outlive the object.
class VOxScopedRenderStyle
{
public:
    VOxScopedRenderStyle(VOxGraphicsContext& context, VOxGraphicsContext::ERenderStyle style, bool on)
        : m_context(context), m_style(style), m_was(context.IsRenderStyleOn(style))
    {
        context.SetRenderStyle(style, on);
    }
    VOxScopedRenderStyle(const VOxScopedRenderStyle&) = delete;
    VOxScopedRenderStyle& operator=(const VOxScopedRenderStyle&) = delete;
    ~VOxScopedRenderStyle() { m_context.SetRenderStyle(m_style, m_was); }

private:
    VOxGraphicsContext& m_context;
    const VOxGraphicsContext::ERenderStyle m_style;
    const bool m_was;
};
