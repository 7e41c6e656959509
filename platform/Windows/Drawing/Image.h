// A picture in memory: what bitmaps, icons and windows are made of and what is written as PNG.
#pragma once

#include "Windows/Types.h"

#include <cstddef>
#include <span>
#include <string>
#include <vector>

struct Image
{
    int width = 0;
    int height = 0;
    std::vector<uint32_t> pixels; // rows from the top; 0xAARRGGBB, colours multiplied by their alpha

    Image() = default;
    Image(int w, int h, uint32_t fill = 0) : width(w), height(h), pixels(size_t(w) * h, fill) {}

    bool IsEmpty() const { return pixels.empty(); }
    bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
    uint32_t& At(int x, int y) { return pixels[size_t(y) * width + x]; }
    uint32_t At(int x, int y) const { return pixels[size_t(y) * width + x]; }

    bool WritePng(const std::string& path) const;
    std::vector<std::byte> ToPng() const;                  // the file's bytes
    static Image ReadPng(std::span<const std::byte> file); // empty when the file is damaged
    static Image ReadPng(const std::string& path);
};

Image ScaleImage(const Image& image, int width, int height, bool smooth = true);

constexpr uint32_t PixelOf(COLORREF color)
{
    return 0xFF000000u | (color & 0xFF) << 16 | (color & 0xFF00) | (color >> 16 & 0xFF);
}
constexpr COLORREF ColorOf(uint32_t pixel)
{
    return (pixel & 0xFF) << 16 | (pixel & 0xFF00) | (pixel >> 16 & 0xFF);
}
