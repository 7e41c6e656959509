/*
 * Converts images to and from PNG and scales them, with cairo doing the work. Writing and scaling
 * lay a cairo surface over the image's own pixels, whereas reading copies the pixels out of a
 * surface that cairo made. Failed reads give an empty Image instead of an error.
 */
#include "Windows/Drawing/Image.h"

#include "Windows/System/WholeFile.h"

#include <cairo.h>

#include <cstring>
#include <fstream>

// Copies nothing: the image must outlive the surface and keep its pixels where they are. The
// const_cast is there because cairo wants writable memory.
static cairo_surface_t* Wrap(const Image& image)
{
    auto* data = reinterpret_cast<unsigned char*>(const_cast<uint32_t*>(image.pixels.data()));
    return cairo_image_surface_create_for_data(data, CAIRO_FORMAT_ARGB32, image.width, image.height, image.width * 4);
}

bool Image::WritePng(const std::string& path) const
{
    const std::vector<std::byte> png = ToPng();
    return !png.empty() &&
           !WriteWholeFile(path, std::string_view(reinterpret_cast<const char*>(png.data()), png.size()));
}

std::vector<std::byte> Image::ToPng() const
{
    const auto write = [](void* closure, const unsigned char* from, unsigned count) {
        auto& bytes = *static_cast<std::vector<std::byte>*>(closure);
        const auto* first = reinterpret_cast<const std::byte*>(from);
        bytes.insert(bytes.end(), first, first + count);
        return CAIRO_STATUS_SUCCESS;
    };
    std::vector<std::byte> bytes;
    cairo_surface_t* surface = Wrap(*this);
    // cairo delivers the file in pieces, which the callback appends. If nothing arrives, the
    // result is empty and WritePng answers false.
    cairo_surface_write_to_png_stream(surface, write, &bytes);
    cairo_surface_destroy(surface);
    return bytes;
}

Image Image::ReadPng(std::span<const std::byte> file)
{
    const auto read = [](void* closure, unsigned char* to, unsigned count) {
        auto& rest = *static_cast<std::span<const std::byte>*>(closure);
        if (count > rest.size())
            return CAIRO_STATUS_READ_ERROR;
        std::memcpy(to, rest.data(), count);
        rest = rest.subspan(count);
        return CAIRO_STATUS_SUCCESS;
    };
    // The callback shortens the span parameter itself as it reads. On failure cairo returns an
    // error surface, not null, so the status tells and the destroy below fits both cases.
    cairo_surface_t* surface = cairo_image_surface_create_from_png_stream(read, &file);
    Image image;
    if (cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS) {
        image = Image(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
        // Opaque files come without a meaningful alpha.
        const uint32_t opaque = cairo_image_surface_get_format(surface) == CAIRO_FORMAT_ARGB32 ? 0 : 0xFF000000;
        const unsigned char* row = cairo_image_surface_get_data(surface);
        for (int y = 0; y < image.height; ++y, row += cairo_image_surface_get_stride(surface)) {
            std::memcpy(&image.At(0, y), row, size_t(image.width) * 4);
            for (int x = 0; x < image.width; ++x)
                image.At(x, y) |= opaque;
        }
    }
    cairo_surface_destroy(surface);
    return image;
}

Image Image::ReadPng(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    // A file that can't be opened gives no bytes, and so an empty image.
    const std::string bytes((std::istreambuf_iterator<char>(file)), {});
    return ReadPng(std::as_bytes(std::span(bytes)));
}

Image ScaleImage(const Image& image, int width, int height, bool smooth)
{
    // An empty image must leave here, or the scale below would divide by zero.
    if (image.IsEmpty() || (width == image.width && height == image.height))
        return image;
    Image scaled(width, height);
    cairo_surface_t *from = Wrap(image), *to = Wrap(scaled);
    cairo_t* cairo = cairo_create(to);
    // Set before the source, which is placed in the coordinates that hold at that moment.
    cairo_scale(cairo, double(width) / image.width, double(height) / image.height);
    cairo_set_source_surface(cairo, from, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(cairo), smooth ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
    // Repeats the border pixels, so that smoothing doesn't mix transparency into the edges.
    cairo_pattern_set_extend(cairo_get_source(cairo), CAIRO_EXTEND_PAD);
    // Replaces the target's pixels, alpha included, rather than blending over them.
    cairo_set_operator(cairo, CAIRO_OPERATOR_SOURCE);
    cairo_paint(cairo);
    cairo_destroy(cairo);
    cairo_surface_destroy(from);
    cairo_surface_destroy(to);
    return scaled;
}
