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

// The letters' outlines are cut into strips between the heights of their corners. What lies between two sides that
// cross a strip is a piece with four corners.
std::vector<PkGePoint2d> JOxTextLayout::GetTriangles() const
{
    struct Side
    {
        PkGePoint2d low, high;
        int turn; // of the outline about what it surrounds
        double At(double y) const { return low.x + (high.x - low.x) * (y - low.y) / (high.y - low.y); }
    };
    std::vector<Side> sides;
    std::set<double> heights;

    cairo_surface_t* surface = cairo_recording_surface_create(CAIRO_CONTENT_ALPHA, nullptr);
    cairo_t* cairo = cairo_create(surface);
    pango_cairo_layout_path(cairo, m_layout);
    cairo_path_t* path = cairo_copy_path_flat(cairo);
    PkGePoint2d start, last;
    const double bottom = GetSize().cy;
    for (int i = 0; i < path->num_data; i += path->data[i].header.length) {
        const cairo_path_data_t* data = &path->data[i];
        PkGePoint2d next = start;
        if (data->header.type != CAIRO_PATH_CLOSE_PATH)
            next = {data[1].point.x, bottom - data[1].point.y};
        if (data->header.type == CAIRO_PATH_MOVE_TO)
            start = next;
        else if (next.y != last.y) {
            sides.push_back(next.y > last.y ? Side{last, next, 1} : Side{next, last, -1});
            heights.insert({last.y, next.y});
        }
        last = next;
    }
    cairo_path_destroy(path);
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);

    std::vector<PkGePoint2d> triangles;
    std::vector<const Side*> crossing;
    for (auto height = heights.begin(); height != heights.end() && std::next(height) != heights.end(); ++height) {
        const double low = *height, high = *std::next(height), middle = (low + high) / 2;
        crossing.clear();
        for (const Side& side : sides)
            if (side.low.y <= low && side.high.y >= high)
                crossing.push_back(&side);
        std::sort(crossing.begin(), crossing.end(),
                  [middle](const Side* a, const Side* b) { return a->At(middle) < b->At(middle); });
        int turns = 0;
        const Side* left = nullptr;
        for (const Side* side : crossing) {
            if (turns == 0)
                left = side;
            turns += side->turn;
            if (turns != 0)
                continue;
            const PkGePoint2d a{left->At(low), low}, b{side->At(low), low}, c{side->At(high), high},
                d{left->At(high), high};
            triangles.insert(triangles.end(), {a, b, c, a, c, d});
        }
    }
    return triangles;
}
