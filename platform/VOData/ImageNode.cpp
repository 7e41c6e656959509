#include "VOData/ImageNode.h"

#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "VOData/SelectionContext.h"

#include <map>

TQU_TRANSIENT_META_IMPL(VOxImageNode, VOxDisplayListNode)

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
    m_provider.SetImage(image);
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

// Views draw no textures, so the picture is made of areas with one colour each.
void VOxImageNode::Draw()
{
    constexpr int kMaxCells = 96; // along a side
    constexpr uint32_t kGrey = 0xFFC0C0C0, kShades = 0xF8F8F8F8;
    Image seen = m_provider.GetImage();
    for (uint32_t& pixel : seen.pixels)
        pixel = GetSeenPixel(pixel);
    const Image cells = seen.IsEmpty()
                            ? Image(1, 1, kGrey)
                            : ScaleImage(seen, std::min(seen.width, kMaxCells), std::min(seen.height, kMaxCells));
    std::map<uint32_t, VOxDisplayListMesh::Geometry> areas;
    for (int row = 0; row < cells.height; ++row)
        for (int column = 0, end; column < cells.width; column = end) {
            const uint32_t color = cells.At(column, row) & kShades;
            for (end = column + 1; end < cells.width && (cells.At(end, row) & kShades) == color;)
                ++end;
            if (!(color >> 24))
                continue;
            VOxDisplayListMesh::Geometry& area = areas[color];
            const auto first = static_cast<uint32_t>(area.points.size());
            const double left = m_width * column / cells.width, right = m_width * end / cells.width;
            const double top = -m_height * row / cells.height, bottom = -m_height * (row + 1) / cells.height;
            area.points.insert(area.points.end(),
                               {{left, bottom, 0}, {right, bottom, 0}, {right, top, 0}, {left, top, 0}});
            for (const uint32_t corner : {0, 1, 2, 0, 2, 3})
                area.corners.push_back(first + corner);
        }
    ClearDisplayList();
    for (auto& [color, area] : areas) {
        const TQuRef<VOxDisplayListItem> item(new VOxDisplayListMesh(std::move(area)));
        GetDisplayList()->Add(item);
        const auto alpha = float(color >> 24); // the colours are multiplied by it
        const auto part = [&, color = color](int shift) { return std::min(1.f, float(color >> shift & 0xFF) / alpha); };
        item->PushAttribute(
            MakeCounted<VOxColorMaterialPrimAttr>(JOxMaterial({part(16), part(8), part(0), alpha / float(0xF8)})));
        item->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(m_priority + 1)); // over a face on which it lies
        if (m_isInFront)
            item->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0, 0));
    }
}
