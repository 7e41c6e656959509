#include "Jo/TextLayout.h"

#include <cairo.h>
#include <pango/pangocairo.h>

JOxTextLayout::JOxTextLayout(std::wstring_view text, const JOxTextStyle& style)
{
    PangoContext* context = pango_font_map_create_context(pango_cairo_font_map_get_default());
    m_layout = pango_layout_new(context);
    g_object_unref(context);

    PangoFontDescription* font = pango_font_description_from_string(style.font.c_str());
    pango_font_description_set_absolute_size(font, style.height * PANGO_SCALE);
    pango_font_description_set_weight(font, style.isBold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
    pango_layout_set_font_description(m_layout, font);
    pango_font_description_free(font);

    std::string utf8;
    for (const wchar_t character : text) {
        char buffer[6];
        utf8.append(buffer, g_unichar_to_utf8(static_cast<gunichar>(character), buffer));
    }
    pango_layout_set_text(m_layout, utf8.c_str(), static_cast<int>(utf8.size()));
}

JOxTextLayout::~JOxTextLayout()
{
    g_object_unref(m_layout);
}

SIZE JOxTextLayout::GetSize() const
{
    SIZE size;
    pango_layout_get_pixel_size(m_layout, &size.cx, &size.cy);
    return size;
}

void JOxTextLayout::Draw(cairo_t* picture, double left, double top, const JOxColor& color) const
{
    cairo_set_source_rgba(picture, color.red, color.green, color.blue, color.alpha);
    cairo_move_to(picture, left, top);
    pango_cairo_show_layout(picture, m_layout);
}
