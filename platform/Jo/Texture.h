// Pictures that surfaces show in place of a colour.
#pragma once

#include "Windows/Image.h"
#include "pkge232/Geometry3d.h"

#include <memory>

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

// Where it lies in the model.
struct JOxPlacedTexture
{
    std::shared_ptr<const JOxTexture> texture;
    PkGePoint3d upperLeft;
    PkGeVector3d right, down; // as long as it is wide and high
};

// How it appears on the screen, at any angle and from any distance.
class JOxSeenTexture
{
public:
    // Points of the screen with a third coordinate, by which the others are divided to find the place.
    struct Corner
    {
        double x, y, divisor;
    };
    JOxSeenTexture(std::shared_ptr<const JOxTexture> texture, const Corner& upperLeft, const Corner& upperRight,
                   const Corner& lowerLeft);

    bool IsOpaque() const { return m_texture->IsOpaque(); }
    // What is seen at so many neighbouring places of a row, from the point on; multiplied with the alpha.
    void GetRow(double x, double y, int count, uint32_t* colors) const;

private:
    struct Place
    {
        double x, y, divisor; // in the picture, whose width and height are 1
    };

    std::shared_ptr<const JOxTexture> m_texture;
    Place m_origin, m_alongX, m_alongY; // of the upper left corner of the screen, and the ways to its neighbours
};
