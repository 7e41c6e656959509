/*
 * Shows welds in two ways: as solid beads, and as a thick line along the seam. Both nodes have to
 * be told by Update that the weld has changed; they then refill their display lists and report new
 * bounds. A missing weld leaves them empty.
 */
#include "QvVoObjects/Assembly/WeldbeadNode.h"

#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"

TQU_TRANSIENT_META_IMPL(QVxWeldbeadNode, VOxBodyDLNode)
TQU_TRANSIENT_META_IMPL(QVxCosmeticWeldNode, VOxDisplayListNode)

namespace {
const JOxColor kWeldColor{0.67f, 0.5f, 0.3f}; // metal that was molten
} // namespace

void QVxWeldbeadNode::Update()
{
    const std::vector<VYxBODY> beads = m_weld ? m_weld->GetBeads() : std::vector<VYxBODY>();
    // The same beads as before keep their list, and the bounds aren't reported again.
    if (beads == m_shown)
        return;
    VOxBodyDisplayList& list = GetBodyDisplayList();
    list.Clear();
    m_shown = beads;
    for (const VYxBODY& bead : m_shown)
        QIxAddToDisplayList(list, bead);
    // Pushed just while there are no attributes, so that repeated updates don't stack up colours.
    if (!list.GetAttributes(1))
        list.GetAttributes(1, true)->Push(MakeCounted<VOxColorMaterialPrimAttr>(kWeldColor));
    BoundsChanged();
}

void QVxCosmeticWeldNode::Update()
{
    ClearDisplayList();
    std::vector<PkGePoint3d> points;
    const auto add = [&] {
        if (!points.empty()) {
            const TQuRef<VOxDisplayListItem> line(new VOxDisplayListPolyLine(std::move(points)));
            line->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(kWeldColor));
            line->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{.width = 4}));
            line->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(1)); // it lies on the edges
            GetDisplayList()->Add(line);
        }
        points.clear();
    };
    for (const auto& [start, end] : m_weld ? m_weld->GetSeam() : KYxWeldFeature::Seam()) {
        // Segments that meet become one line: a-b, b-c, d-e give the lines a-b-c and d-e. For the
        // first segment add has no points yet and does nothing.
        if (points.empty() || !points.back().isEqualTo(start)) {
            add();
            points.push_back(start);
        }
        points.push_back(end);
    }
    add();
    BoundsChanged();
}
