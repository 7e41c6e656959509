// A scene node that shows a picture: a rectangle that hangs below the X axis of the node, from its origin to the right.
#pragma once

#include "Jo/ImageProvider.h"
#include "VOData/DisplayListNode.h"

#include <memory>

class JOxTexture;

class VOxImageNode : public VOxDisplayListNode
{
    TQU_META(VOxImageNode)

public:
    // What of the picture isn't seen.
    enum ETransparency : uint32_t
    {
        Opaque = 0,
        MaskColor = 1, // the pixels of one colour
        Alpha = 2,     // those that the picture itself says, and others partly
    };

    double GetWidth() const { return m_width; }
    double GetHeight() const { return m_height; }
    PkGePoint3d GetUpperLeft() const { return {}; }
    PkGePoint3d GetLowerRight() const { return {m_width, -m_height, 0}; }
    BBox GetBox() const { return BBox({0, -m_height, 0}, {m_width, 0, 0}); }

    // Of pictures that lie in one place, the one with the highest priority is seen.
    int GetPriority() const { return m_priority; }
    bool IsInFront() const { return m_isInFront; } // of the model, wherever that is

    ETransparency GetTransparencyMode() const { return m_transparency; }
    uint32_t GetTransparencyMaskColor() const { return m_maskColor; } // a COLORREF
    const JOxImageProvider& GetImageProvider() const { return m_provider; }

    // Where a pick meets the picture, in the node's coordinates. False: nowhere.
    bool FindHit(const VOxSelectionContextBase& context, PkGePoint3d& point) const;

protected:
    VOxImageNode();

    // These count from the next SetPicture on.
    void SetOrder(int priority, bool isInFront);
    void SetTransparency(ETransparency transparency, uint32_t maskColor);
    void SetPicture(std::shared_ptr<const Image> image, double width, double height); // null, empty: a grey area

private:
    std::shared_ptr<const Image> GetSeenImage() const;
    uint32_t GetSeenPixel(uint32_t pixel) const;
    void Draw();

    double m_width = 0, m_height = 0;
    int m_priority = 0;
    bool m_isInFront = false;
    ETransparency m_transparency = Alpha;
    uint32_t m_maskColor = 0;
    JOxImageProvider m_provider;
    std::shared_ptr<const JOxTexture> m_texture; // what is seen of the picture
    ETransparency m_shownTransparency = Alpha;
    uint32_t m_shownMaskColor = 0;
};
