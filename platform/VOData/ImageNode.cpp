#include "VOData/ImageNode.h"

#include "Jo/Texture.h"
#include "VO/GraphicsContext.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "VOData/SelectionContext.h"

TQU_TRANSIENT_META_IMPL(VOxImageNode, VOxDisplayListNode)

namespace {
class PictureItem : public VOxDisplayListMesh
{
    TQU_META(PictureItem)

public:
    PictureItem(std::shared_ptr<const JOxTexture> texture, const PkGePoint3d& a, const PkGePoint3d& c)
        : VOxDisplayListMesh({a, {a.x, c.y, 0}, c, {c.x, a.y, 0}}, {0, 1, 2, 0, 2, 3}), m_texture{std::move(texture),
                                                                                                  a,
                                                                                                  {c.x - a.x, 0, 0},
                                                                                                  {0, c.y - a.y, 0}}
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

void VOxImageNode::SetPicture(const Image& image, double width, double height)
{
    if (!m_texture || m_shownTransparency != m_transparency || m_shownMaskColor != m_maskColor ||
        image.width != m_provider.GetImage().width || image.pixels != m_provider.GetImage().pixels) {
        m_provider.SetImage(image);
        m_shownTransparency = m_transparency;
        m_shownMaskColor = m_maskColor;
        constexpr uint32_t kGrey = 0xFFC0C0C0;
        Image seen = image.IsEmpty() ? Image(1, 1, kGrey) : image;
        for (uint32_t& pixel : seen.pixels)
            pixel = GetSeenPixel(pixel);
        m_texture = std::make_shared<JOxTexture>(std::move(seen));
    }
    m_width = width;
    m_height = height;
    Draw();
}

// The pixel as it is seen: premultiplied with its alpha, or opaque.
uint32_t VOxImageNode::GetSeenPixel(uint32_t pixel) const
{
    if (m_transparency == Alpha)
        return pixel;
    const uint32_t white = 0xFF - (pixel >> 24);
    const uint32_t opaque = 0xFF000000 | (pixel + (white << 16 | white << 8 | white));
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
