// Pictures that surfaces show in place of a colour.
#pragma once

#include "Windows/Drawing/Image.h"
#include "pkge232/Geometry2d.h"
#include "pkge232/Geometry3d.h"

#include <array>
#include <memory>
#include <span>
#include <vector>

// A picture, and smaller ones of it for those who see it from afar.
class JOxTexture
{
public:
    explicit JOxTexture(std::shared_ptr<const Image> picture);

    bool IsOpaque() const { return m_isOpaque; }

private:
    friend class JOxSeenTexture;

    const Image& GetLevel(size_t level) const { return level ? m_smaller[level - 1] : *m_picture; }

    std::shared_ptr<const Image> m_picture;
    std::vector<Image> m_smaller; // each half as large as the one before
    bool m_isOpaque;
};

struct JOxTextureMap;

// Where it lies in the model.
struct JOxPlacedTexture
{
    std::shared_ptr<const JOxTexture> texture{};
    PkGePoint3d upperLeft{};
    PkGeVector3d right{}, down{}; // as long as it is wide and high
    // Instead of all that: a picture that covers the surface, and lets the light on it be seen.
    const JOxTextureMap* map = nullptr;
    // Or the colours of a scale: a place in the first row of the picture for each point of the triangles, 0 on its left
    // and 1 on its right. Beyond them the scale goes on with its last colour, or begins again.
    std::span<const float> places{};
    bool repeats = false;
};

// Covers surfaces with it again and again: it is laid onto a simple shape around them, and from there onto each
// triangle.
struct JOxTextureMap
{
    enum EShape : uint8_t
    {
        Plane,
        Box, // onto each triangle from the side to which that turns
        Cylinder,
        Sphere
    };

    std::shared_ptr<const JOxTexture> texture;
    EShape shape = Plane;
    PkGeMatrix3d toShape; // from the model; the shape lies around its origin, with Z as its axis
    double radius = 1;    // at which a picture has its size

    // How it lies on the shape. There it starts to the right and above the place, and is turned anticlockwise.
    double width = 1, height = 1;
    double offsetX = 0, offsetY = 0;
    double rotation = 0; // radians

    // Where in the picture the corners of a triangle lie. Each whole number is the same place again. The normal is that
    // of the surface there.
    std::array<PkGePoint2d, 3> GetPlaces(const std::array<PkGePoint3d, 3>& triangle, const PkGeVector3d& normal) const;

    // On both sides of a border the picture lies differently. A triangle has to end there: this is positive for points
    // on one side, and negative on the other.
    static constexpr size_t kBorders = 6;
    std::array<double, kBorders> GetBorders(const PkGePoint3d& point, const PkGeVector3d& normal) const;
    // By how much the shape turns between them, and whether it is curved at all where a surface has that normal.
    double GetAngle(const PkGePoint3d& from, const PkGePoint3d& to) const;
    bool IsCurvedAt(const PkGeVector3d& normal) const;
};

// A picture that each surface takes as it likes has its rows in this direction, where the surface turns to that side.
PkGeVector3d JOxGetPictureRows(const PkGeVector3d& normal);

// How a picture appears on the screen, at any angle and from any distance.
class JOxSeenTexture
{
public:
    // Points of the screen with a third coordinate, by which the others are divided to find the place.
    struct Corner
    {
        double x, y, divisor;
    };
    // As three points show it. One that covers surfaces lets the light on them be seen.
    JOxSeenTexture(std::shared_ptr<const JOxTexture> texture, const std::array<Corner, 3>& corners,
                   const std::array<PkGePoint2d, 3>& places, bool coversSurface, bool repeats);

    bool IsOpaque() const { return m_texture->IsOpaque(); }
    bool CoversSurface() const { return m_coversSurface; }
    // What is seen at so many neighbouring places of a row, from the point on; multiplied with the alpha.
    void GetRow(double x, double y, int count, uint32_t* colors) const;

private:
    struct Place
    {
        double x, y, divisor; // in the picture, whose width and height are 1
    };

    std::shared_ptr<const JOxTexture> m_texture;
    Place m_origin, m_alongX, m_alongY; // of the upper left corner of the screen, and the ways to its neighbours
    bool m_coversSurface, m_repeats;
};
