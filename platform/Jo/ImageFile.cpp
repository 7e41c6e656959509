/*
 * Turns the bytes of a picture file into an Image, checking the size it claims before the pixels
 * are decoded. The first byte chooses the way: PNG goes to the reader of Image, anything else to
 * gdk-pixbuf, whose loader calls back with the size while it takes in the bytes. Refused or
 * unreadable files give an empty Image.
 */
#include "Jo/ImageProvider.h"

#include <gdk-pixbuf/gdk-pixbuf.h>

#include <fstream>
#include <memory>

namespace {
// A small file can hold a picture that takes all memory.
bool IsTooLarge(int64_t width, int64_t height)
{
    constexpr int64_t kMostPixels = 1 << 27; // more than cameras make
    // Dividing can't overflow as a product could. For a width of 20000 the quotient is 6710, so a
    // height of 6711 is refused.
    return width > 0 && height > kMostPixels / width;
}

// The first block has the size.
bool IsPngTooLarge(std::span<const std::byte> file)
{
    constexpr size_t kWidth = 16, kHeight = 20;
    const auto number = [&](size_t start) {
        int64_t value = 0;
        // The highest byte comes first: 00 00 04 00 gives 1024.
        for (const std::byte each : file.subspan(start, 4))
            value = value << 8 | std::to_integer<int64_t>(each);
        return value;
    };
    return file.size() >= kHeight + 4 && IsTooLarge(number(kWidth), number(kHeight));
}

// The loader stops at a size of nothing.
void RefuseTooLarge(GdkPixbufLoader* loader, int width, int height, void*)
{
    if (IsTooLarge(width, height))
        gdk_pixbuf_loader_set_size(loader, 0, 0);
}
} // namespace

Image JOxImageUtils::ReadImageFile(std::span<const std::byte> file)
{
    constexpr std::byte kPngMark{0x89}; // with which only such files start
    if (!file.empty() && file.front() == kPngMark)
        return IsPngTooLarge(file) ? Image() : Image::ReadPng(file); // the loader takes one that ends too soon

    const auto free = [](auto* object) { g_object_unref(object); };
    const std::unique_ptr<GdkPixbufLoader, decltype(free)> loader(gdk_pixbuf_loader_new());
    // Must be connected before the first write, during which the signal comes.
    g_signal_connect(loader.get(), "size-prepared", G_CALLBACK(RefuseTooLarge), nullptr);
    const bool isRead =
        gdk_pixbuf_loader_write(loader.get(), reinterpret_cast<const guchar*>(file.data()), file.size(), nullptr);
    // Closing stands before isRead so that it also happens after a failed write.
    const bool isWhole = gdk_pixbuf_loader_close(loader.get(), nullptr) && isRead;
    GdkPixbuf* asStored = gdk_pixbuf_loader_get_pixbuf(loader.get()); // cameras say how they were held
    if (!isWhole || !asStored)
        return {};
    // The loader keeps owning asStored, while this returns a reference of our own to release.
    const std::unique_ptr<GdkPixbuf, decltype(free)> pixbuf(gdk_pixbuf_apply_embedded_orientation(asStored));
    Image image(gdk_pixbuf_get_width(pixbuf.get()), gdk_pixbuf_get_height(pixbuf.get()));
    const int channels = gdk_pixbuf_get_n_channels(pixbuf.get());
    const guchar* row = gdk_pixbuf_read_pixels(pixbuf.get());
    // Rows can be padded, so only the stride leads to the next one.
    for (int y = 0; y < image.height; ++y, row += gdk_pixbuf_get_rowstride(pixbuf.get()))
        for (int x = 0; x < image.width; ++x) {
            const guchar* pixel = row + ptrdiff_t(x) * channels;
            const uint32_t alpha = channels == 4 ? pixel[3] : 0xFF;
            // Adding 0x7F rounds to the nearest: 200 at alpha 128 gives 25727 / 255 = 100.
            const auto multiplied = [alpha](uint32_t part) { return (part * alpha + 0x7F) / 0xFF; };
            image.At(x, y) =
                alpha << 24 | multiplied(pixel[0]) << 16 | multiplied(pixel[1]) << 8 | multiplied(pixel[2]);
        }
    return image;
}

Image JOxImageUtils::ReadImageFile(const std::filesystem::path& path)
{
    // A file that can't be opened yields no bytes, and thus an empty picture.
    std::ifstream file(path, std::ios::binary);
    const std::string bytes((std::istreambuf_iterator<char>(file)), {});
    return ReadImageFile(std::as_bytes(std::span(bytes)));
}
