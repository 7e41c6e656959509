/*
 * Draws, on top of a face, lines of constant parameter and an arrow head for each of the two
 * parameter directions. All of it goes into two temporary nodes that hang below a component.
 * EnsureTempDisplayNodes has to run first, since ShowSurfaceParameterLines returns without drawing
 * as long as there are no nodes. Clear takes the nodes out of the component again, and also runs
 * before new ones are made and on destruction.
 */
#include "DebugCommands/Model/DebugBodyDisplay.h"

#include "VOData/PrimAttr.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/SurfaceParameters.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(DebugBodyTempDLNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(DebugSurfArrowHead, VOxDisplayListCone)

DebugBodyTempDLNode::DebugBodyTempDLNode(uint16_t lineWidth, const JOxColor& color)
{
    constexpr int kPriority = 3;
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color, kPriority));
    list->PushAttribute(
        MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{JOxLineStyle::kSolid, float(lineWidth)}, kPriority));
    list->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1)); // in front of the model
}

namespace {
constexpr double kArrowHeadLength = 24, kArrowHeadRadius = 8; // pixels
}

// The cone gets the reversed direction as a unit vector, while m_direction keeps the vector as it
// was passed. A direction of length zero can't be made a unit vector, so callers have to leave it
// out.
DebugSurfArrowHead::DebugSurfArrowHead(const PkGePoint3d& apex, const PkGeVector3d& direction)
    : VOxDisplayListCone(apex, -direction.normal(), 0.0, kArrowHeadLength, kArrowHeadRadius), m_apex(apex),
      m_direction(direction)
{
    PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(1.0, apex, 1.0));
}

TQuRef<VOxDisplayListItem> DebugSurfArrowHead::Clone(TQuSegment*)
{
    // Passes the direction that was kept unreversed, as the constructor reverses it again.
    return TQuRef<VOxDisplayListItem>(new DebugSurfArrowHead(m_apex, m_direction));
}

void QVxDebugBodyDisplay::EnsureTempDisplayNodes(VOxGroupNode& component)
{
    // Has to come before m_component is set, because the old nodes must be removed from the
    // component they were added to.
    Clear();
    m_component = TQuRef<VOxGroupNode>(&component);
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const auto start = [&](TQuOwned<DebugBodyTempDLNode>& node, const JOxColor& color) {
        node = TQuOwned(new DebugBodyTempDLNode(scheme.GetThickLineWidth(), color));
        component.AddChild(node);
    };
    start(m_alongU, scheme.GetSketchPreviewColor());
    start(m_alongV, scheme.GetSickColor());
}

void QVxDebugBodyDisplay::Clear()
{
    // Works as well when nothing was shown: without a component or a node the removal is skipped,
    // and resetting an empty pointer does nothing.
    for (TQuOwned<DebugBodyTempDLNode>* node : {&m_alongU, &m_alongV}) {
        if (m_component && *node)
            m_component->RemoveChild(*node);
        node->reset();
    }
    m_component = nullptr;
}

void QVxDebugBodyDisplay::ShowSurfaceParameterLines(const VYxFACE& face)
{
    const std::optional<VYxSurfaceRange> range = vyx::get_uv_range(face);
    // Both nodes are made together and reset together, so the check of m_alongU covers m_alongV
    // too.
    if (!m_alongU || !range ||
        !(vyx::is_SplineFace(face) || vyx::is_ConicalFace(face) || vyx::is_SphericalFace(face) ||
          vyx::is_ToroidalFace(face)))
        return;

    // At the origin of the parameters, or where the face comes nearest to it.
    const double u = std::clamp(0.0, range->uLow, range->uHigh), v = std::clamp(0.0, range->vLow, range->vHigh);
    // With u from 2 to 5 and v from -1 to 1, the arrows start at u = 2, v = 0.
    if (const std::optional<VYxSurfacePoint> start = vyx::eval_surface(face, u, v))
        for (const auto& [node, direction] :
             {std::pair(m_alongU.get(), start->alongU), std::pair(m_alongV.get(), start->alongV)})
            if (!direction.isZeroLength()) // as at a pole
                node->GetDisplayList()->Add(TQuRef(new DebugSurfArrowHead(start->point, direction)));

    const auto addLines = [&](DebugBodyTempDLNode& node, bool isOfU, double low, double high) {
        constexpr int kLines = 11;
        constexpr size_t kPoints = 50;
        double value = high;
        // Each step halves the distance to the low end: from 0 to 8 the values are 8, 4, 2, 1 and
        // so on. The eleventh still lies 1/1024 of the range above the low end, which gets no line
        // of its own.
        for (int i = 0; i < kLines; ++i, value = (value + low) / 2)
            if (std::vector<PkGePoint3d> line = vyx::uv_param_line(face, isOfU, value, kPoints); !line.empty())
                node.GetDisplayList()->Add(TQuRef(new VOxDisplayListPolyLine(std::move(line))));
    };
    addLines(*m_alongU, true, range->uLow, range->uHigh);
    addLines(*m_alongV, false, range->vLow, range->vHigh);
}
