// A picture of everything around a place, whose brightness has no limit. It is either a panorama, twice as wide as it
// is high, or the six sides of a cube, laid out as a cross that is three wide and four high.
#pragma once

#include "Jo/Lighting.h"

#include <string>

class JOxImageDesc
{
public:
    // Of a ".hdr" or ".exr" file. False, and the picture stays as it was, when the file is damaged or something else.
    bool Load(const std::wstring& path);
    static bool IsEnvironmentFile(const std::wstring& path); // by the end of its name

    int GetWidth() const { return m_width; } // in the file
    int GetHeight() const { return m_height; }
    bool ShowsEverything() const { return m_width > 0 && (IsPanorama() || IsCross()); }

    // What lies in a direction. The middle of a panorama is towards -z, and y is up.
    JOxColor GetColor(const PkGeVector3d& direction) const;
    JOxColor GetSmoothColor(const PkGeVector3d& direction) const; // as one sees it who is near enough to see pixels
    JOxSurroundings GetSurroundings() const;

private:
    bool IsPanorama() const { return m_width == 2 * m_height; }
    bool IsCross() const { return m_width * 4 == m_height * 3; }
    struct Place
    {
        double column, row;           // among the pixels, whose middles have a half
        int left, top, right, bottom; // of the side of the cube that it is on, or of the whole panorama
    };
    Place Find(const PkGeVector3d& direction) const;
    JOxColor GetPixel(const Place& place, int column, int row) const; // near it, but of the same side

    int m_width = 0, m_height = 0;
    int m_columns = 0, m_rows = 0; // kept, which are fewer than those of a large file
    std::vector<float> m_pixels;   // red, green and blue
};
