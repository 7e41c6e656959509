/*
 * Produces the pixels of a bitmap, icon or cursor from tokens of a script, with Cairo as the
 * painter. TakePicture reads an optional hot spot and then either loads a PNG file or draws a list
 * of shapes on an empty surface. Both ways end in a surface of the format ARGB32, which is why a
 * single loop can copy the rows into the result. Surfaces and contexts are held by smart pointers,
 * so they are released also when a fault in the script throws.
 */
#include "Picture.h"

#include <cairo.h>
#include <cmath>
#include <cstring>
#include <memory>
#include <sstream>

namespace {

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using Context = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

// Replaces the current path of the context by the steps in `path`: a letter, then its numbers. "M
// 0 0 L 8 0 L 8 8 Z" makes a triangle.
void AddPath(cairo_t* context, const Tokens& tokens, const std::string& path)
{
    std::istringstream stream(path);
    const auto number = [&] {
        double value = 0;
        if (!(stream >> value))
            tokens.Fail("the path lacks a number");
        return value;
    };
    cairo_new_path(context);
    for (char step = 0; stream >> step;) {
        double values[6];
        // O takes the centre and radius of a circle. An unknown letter counts as one with two
        // numbers, and is reported by the switch once these are read.
        const int count = step == 'C' ? 6 : step == 'O' ? 3 : step == 'Z' ? 0 : 2;
        for (int i = 0; i < count; ++i)
            values[i] = number();
        switch (step) {
        case 'M':
            cairo_move_to(context, values[0], values[1]);
            break;
        case 'L':
            cairo_line_to(context, values[0], values[1]);
            break;
        case 'C':
            cairo_curve_to(context, values[0], values[1], values[2], values[3], values[4], values[5]);
            break;
        case 'O':
            // Without a new sub-path, Cairo would draw a line from the current point to the start
            // of the circle.
            cairo_new_sub_path(context);
            cairo_arc(context, values[0], values[1], values[2], 0, 2 * M_PI);
            break;
        case 'Z':
            cairo_close_path(context);
            break;
        default:
            tokens.Fail("the path has an unknown step: " + std::string(1, step));
        }
    }
}

void SetColor(cairo_t* context, uint32_t color)
{
    // The color is 0xRRGGBB: 0xFF8000 gives 1, about 0.5 and 0. Higher bits are ignored.
    cairo_set_source_rgb(context, (color >> 16 & 0xFF) / 255.0, (color >> 8 & 0xFF) / 255.0, (color & 0xFF) / 255.0);
}

// A few characters around a point.
void DrawText(cairo_t* context, Tokens& tokens, const Names& names)
{
    const auto takeNext = [&] {
        tokens.Expect(",");
        return tokens.TakeDecimal();
    };
    SetColor(context, names.TakeNumber(tokens));
    cairo_select_font_face(context, "DejaVu Sans", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(context, takeNext());
    // Declarators are evaluated in order, so x is read before y. As arguments of one call they
    // could be read the other way round.
    const double x = takeNext(), y = takeNext();
    tokens.Expect(",");
    const std::string text = tokens.TakeText();
    // The extents describe the inked box, which starts x_bearing from the origin. For x = 16, a
    // bearing of 1 and a width of 10, the origin is 10, and the ink from 11 to 21 has its middle
    // at 16.
    cairo_text_extents_t extents;
    cairo_text_extents(context, text.c_str(), &extents);
    // On whole pixels, as in JOxTextLayout::Draw. The last digits differ between versions of Cairo: a float lacks them.
    const float left = x - extents.x_bearing - extents.width / 2, top = y - extents.y_bearing - extents.height / 2;
    cairo_move_to(context, std::round(left), std::round(top));
    cairo_show_text(context, text.c_str());
}

// Shapes are painted in the order of the script, later ones over earlier ones. After STROKE a line
// width stands between color and path; FILL has none.
void DrawShapes(cairo_t* context, Tokens& tokens, const Names& names)
{
    while (!tokens.Accept("END")) {
        if (tokens.Accept("TEXT")) {
            DrawText(context, tokens, names);
            continue;
        }
        const bool isStroke = tokens.Accept("STROKE");
        if (!isStroke)
            tokens.Expect("FILL");
        const uint32_t color = names.TakeNumber(tokens);
        tokens.Expect(",");
        if (isStroke) {
            cairo_set_line_width(context, tokens.TakeDecimal());
            tokens.Expect(",");
        }
        SetColor(context, color);
        AddPath(context, tokens, tokens.TakeText());
        isStroke ? cairo_stroke(context) : cairo_fill(context);
    }
}

// A copy in our own format, whatever the file's was.
Surface LoadPng(const Tokens& tokens, const std::filesystem::path& file)
{
    // Cairo returns a surface even on failure, never null, so its status has to be asked.
    const Surface png(cairo_image_surface_create_from_png(file.c_str()), cairo_surface_destroy);
    if (cairo_surface_status(png.get()) != CAIRO_STATUS_SUCCESS)
        tokens.Fail(file.filename().string() + " cannot be read as a PNG file");
    // A PNG file may load in another pixel format, while TakePicture copies four bytes a pixel.
    // Painting onto this surface, which starts transparent, converts them.
    Surface copy(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, cairo_image_surface_get_width(png.get()),
                                            cairo_image_surface_get_height(png.get())),
                 cairo_surface_destroy);
    const Context context(cairo_create(copy.get()), cairo_destroy);
    cairo_set_source_surface(context.get(), png.get(), 0, 0);
    cairo_paint(context.get());
    return copy;
}

Surface DrawPicture(Tokens& tokens, const Names& names)
{
    const int width = names.TakeNumber(tokens);
    tokens.Expect(",");
    const int height = names.TakeNumber(tokens);
    Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
    // Cairo itself accepts a width or height of 0, so that is refused separately.
    if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS || width < 1 || height < 1)
        tokens.Fail("no picture has this size");
    tokens.Expect("BEGIN");
    // The context holds its own reference to the surface, so the surface can be returned while the
    // context is destroyed.
    const Context context(cairo_create(surface.get()), cairo_destroy);
    DrawShapes(context.get(), tokens, names);
    return surface;
}

} // namespace

ResourceImage TakePicture(Tokens& tokens, const Names& names)
{
    ResourceImage result;
    if (tokens.Accept("HOTSPOT")) {
        result.hotSpot.x = names.TakeNumber(tokens);
        tokens.Expect(",");
        result.hotSpot.y = names.TakeNumber(tokens);
    }
    // A text here is a file name, relative to the folder of the script; otherwise a size must
    // follow.
    const bool isFile = tokens.Peek().kind == Token::Text;
    const Surface surface =
        isFile ? LoadPng(tokens, tokens.Here().file.parent_path() / tokens.TakeText()) : DrawPicture(tokens, names);
    // Cairo asks for this before its pixels are read directly, as drawing may still be pending.
    cairo_surface_flush(surface.get());
    Image& image = result.image;
    image = Image(cairo_image_surface_get_width(surface.get()), cairo_image_surface_get_height(surface.get()));
    // Rows are copied one by one because Cairo's stride may be longer than the pixels of a row.
    // Colors stay multiplied by their alpha, as ARGB32 keeps them.
    for (int y = 0; y < image.height; ++y)
        std::memcpy(&image.At(0, y),
                    cairo_image_surface_get_data(surface.get()) + y * cairo_image_surface_get_stride(surface.get()),
                    image.width * sizeof(uint32_t));
    return result;
}
