/*
 * Shows a picture as a textured rectangle and finds where a pick meets it. SetOrder and
 * SetTransparency just store values; SetPicture then compares picture and transparency with what
 * the texture was made from, makes a new texture if they differ, and rebuilds the display list.
 * FindHit works from the current size, not from the display list, and tests the same two triangles
 * that are drawn.
 */
#include "VOData/ImageNode.h"

#include "Jo/Texture.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "VOData/SelectionContext.h"

TQU_TRANSIENT_META_IMPL(VOxImageNode, VOxDisplayListNode)

namespace {
class PictureItem : public VOxDisplayListMesh
{
    TQU_META(PictureItem)

public:
    // With a = (0, 0) and c = (4, -3) the corners run (0, 0), (0, -3), (4, -3), (4, 0), and the
    // texture is spread along (4, 0) and (0, -3).
    PictureItem(std::shared_ptr<const JOxTexture> texture, const PkGePoint3d& a, const PkGePoint3d& c)
        : VOxDisplayListMesh({a, {a.x, c.y, 0}, c, {c.x, a.y, 0}}, {0, 1, 2, 0, 2, 3}),
          m_texture{std::move(texture), a, {c.x - a.x, 0, 0}, {0, c.y - a.y, 0}}
    {
    }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*) override
    {
        graphics->GetDrawTarget()->DrawTriangles({GetPoints(), {}, GetCorners(), &m_texture});
    }

private:
    const JOxPlacedTexture m_texture;
};
TQU_TRANSIENT_META_IMPL(PictureItem, VOxDisplayListMesh)
} // namespace

VOxImageNode::VOxImageNode() = default;

bool VOxImageNode::FindHit(const VOxSelectionContextBase& context, PkGePoint3d& point) const
{
    const PkGePoint3d a = GetUpperLeft(), c = GetLowerRight(), b{a.x, c.y, 0}, d{c.x, a.y, 0};
    if (context.IsWindow())
        return context.GetFrustum().Touches(a, b, c, point) || context.GetFrustum().Touches(a, c, d, point);
    const VOxPickLine& line = context.GetPickLine();
    // A negative distance counts as a miss, so the larger one lets a hit in either triangle win.
    // The point is written even on a miss; callers must check the result first.
    const double distance = std::max(line.Intersect(a, b, c), line.Intersect(a, c, d));
    point = line.GetStart() + line.GetDirection() * distance;
    return distance >= 0;
}

void VOxImageNode::SetOrder(int priority, bool isInFront)
{
    m_priority = priority;
    m_isInFront = isInFront;
}

void VOxImageNode::SetTransparency(ETransparency transparency, uint32_t maskColor)
{
    m_transparency = transparency;
    m_maskColor = maskColor;
}

void VOxImageNode::SetPicture(std::shared_ptr<const Image> image, double width, double height)
{
    // Images are compared by pointer, so pixels changed inside the same object don't lead to a new
    // texture.
    if (!m_texture || image != m_provider.GetImage() || m_shownTransparency != m_transparency ||
        m_shownMaskColor != m_maskColor) {
        m_provider.SetImage(std::move(image));
        // GetSeenImage reads the provider, which must therefore have the new image by now.
        m_texture = std::make_shared<JOxTexture>(GetSeenImage());
        m_shownTransparency = m_transparency;
        m_shownMaskColor = m_maskColor;
    }
    m_width = width;
    m_height = height;
    // Needed even when the texture stays, since size or order may have changed.
    Draw();
}

std::shared_ptr<const Image> VOxImageNode::GetSeenImage() const
{
    constexpr uint32_t kGrey = 0xFFC0C0C0;
    const std::shared_ptr<const Image>& image = m_provider.GetImage();
    if (!image || image->IsEmpty())
        return std::make_shared<const Image>(1, 1, kGrey);
    if (m_transparency == Alpha || (m_transparency == Opaque && !m_provider.HasAlpha()))
        return image;
    // The source is shared and const, so the pixels are changed in a copy.
    auto seen = std::make_shared<Image>(*image);
    for (uint32_t& pixel : seen->pixels)
        pixel = GetSeenPixel(pixel);
    return seen;
}

// Opaque, on white, or not there at all.
uint32_t VOxImageNode::GetSeenPixel(uint32_t pixel) const
{
    // Colours are taken as premultiplied, no channel above alpha, so adding the missing share of
    // white can't carry over: 0x80400000 gets 0x7F per channel and becomes 0xFFBF7F7F.
    const uint32_t white = 0xFF - (pixel >> 24);
    const uint32_t opaque = 0xFF000000 | (pixel + (white << 16 | white << 8 | white));
    // The mask colour is compared after blending on white; a match becomes fully transparent.
    return m_transparency == MaskColor && ColorOf(opaque) == (m_maskColor & 0xFFFFFF) ? 0 : opaque;
}

void VOxImageNode::Draw()
{
    ClearDisplayList();
    const TQuRef<VOxDisplayListItem> item(new PictureItem(m_texture, GetUpperLeft(), GetLowerRight()));
    GetDisplayList()->Add(item);
    item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxMaterial({1, 1, 1, 1}))); // which can be translucent
    item->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(m_priority + 1)); // over a face on which it lies
    if (m_isInFront)
        item->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0, 0));
}
