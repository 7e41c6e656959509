#include "VOData/ImageNode.h"

#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "Windows/Image.h"

#include <map>

TQU_TRANSIENT_META_IMPL(VOxImageNode, VOxDisplayListNode)

VOxImageNode::VOxImageNode() = default;

// Views draw no textures, so the picture is made of areas with one colour each.
void VOxImageNode::SetPicture(const Image& image, double width, double height)
{
    m_width = width;
    m_height = height;
    constexpr int kMaxCells = 96; // along a side
    constexpr uint32_t kGrey = 0xFFC0C0C0, kShades = 0xFFF8F8F8;
    const Image cells = image.IsEmpty()
                            ? Image(1, 1, kGrey)
                            : ScaleImage(image, std::min(image.width, kMaxCells), std::min(image.height, kMaxCells));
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
            const double left = width * column / cells.width, right = width * end / cells.width;
            const double top = -height * row / cells.height, bottom = -height * (row + 1) / cells.height;
            area.points.insert(area.points.end(),
                               {{left, bottom, 0}, {right, bottom, 0}, {right, top, 0}, {left, top, 0}});
            for (const uint32_t corner : {0, 1, 2, 0, 2, 3})
                area.corners.push_back(first + corner);
        }
    ClearDisplayList();
    for (auto& [color, area] : areas) {
        const TQuRef<VOxDisplayListItem> item(new VOxDisplayListMesh(std::move(area)));
        GetDisplayList()->Add(item);
        const auto part = [color = color](int shift) { return float(color >> shift & 0xFF) / float(0xF8); };
        item->PushAttribute(
            MakeCounted<VOxColorMaterialPrimAttr>(JOxMaterial(JOxColor{part(16), part(8), part(0), 1})));
    }
}
