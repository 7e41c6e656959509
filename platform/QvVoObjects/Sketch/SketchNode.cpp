/*
 * Rebuilds what the scene shows of a plane sketch, and hides the lines that an extruded solid
 * replaces. Update sets the matrix and finds the outlines before it shows the geometry, since that
 * step uses both; dimensions, glyphs and texts follow. The outline items share one visibility
 * attribute. Render and Select switch it off for the path at hand and on again, so one list serves
 * paths with and without the solid.
 */
#include "QvVoObjects/Sketch/SketchNode.h"

#include "QvVoObjects/Analysis/CurvatureCombNode.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/DimensionItem.h"
#include "QvVoObjects/Sketch/SketchCurveItem.h"
#include "QvVoObjects/Sketch/SketchDimensions.h"
#include "QvVoObjects/Sketch/SketchGlyphs.h"
#include "QvVoObjects/Sketch/SketchPlaneNode.h"
#include "QvVoObjects/Sketch/SketchTexts.h"
#include "VOData/RenderContext.h"
#include "VOData/SelectionContext.h"
#include "ky/Part/Extrusion.h"
#include "ky/Part/Suppression.h"
#include "ky/Sketch/ProfileMemory.h"
#include "ky/Sketch/SketchOutlines.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(WUxSketchNode, QVxSketchNodeBase)
TQU_TRANSIENT_META_IMPL(WUxSketchInstanceNode, VOxGroupNode)

// Also while the extrusion is suppressed: who leaves a rib out doesn't want its lines instead.
static bool IsExtruded(const KYxPlanarSketch& sketch)
{
    return std::ranges::any_of(sketch.GetDependents(), [](const TQuRef<KYxNode>& each) {
        const auto extrusion = TQuRefCast<KYxExtrusion>(each);
        return extrusion && !extrusion->IsTruncated();
    });
}

void WUxSketchNode::Update()
{
    SetMatrix(m_sketch->GetTransform());
    Clear();
    FindOutlines();
    for (const TQuRef<KYxGeometry2>& geometry : m_sketch->GetGeometries())
        if (!HidesAsHandle(*geometry))
            ShowGeometry(geometry);
    AddSketchDimensions(*this);
    AddSketchGlyphs(*this, *GetDisplayList());
    AddSketchTexts(*this);
    UpdateSketchChildren(*this);
    QVxATCurvatureCombCurveDLNode::UpdateThoseOf(*this, *m_sketch);
    if (IsEdited()) // also when Redo brings it back
        WUxSketchPlaneNode::Show(m_sketch);
}

// --- Where a solid stands on it --------------------------------------------------------------------------------------

void WUxSketchNode::FindOutlines()
{
    m_outlines.clear();
    if (IsEdited() || !IsExtruded(*m_sketch))
        return; // who works on it sees everything
    // The conditional in the loop yields a vector of its own that lives as long as the loop;
    // without borders it is empty.
    const kyx::Borders borders = kyx::FindBorders(*m_sketch);
    for (const kyx::ProfileBorder& border : borders ? *borders : std::vector<kyx::ProfileBorder>())
        for (const KYxCurve2Traversal& each : border.loop->GetTraversals()) {
            const KYxSketchOccGeom& curve = each.GetCurve().GetOccGeom();
            const KYxSketchOccPath& blocks = curve.GetSketchOccPath();
            // A curve from inside a block isn't geometry of this sketch, so the first entry of its
            // block path is noted instead.
            m_outlines.insert(blocks.IsEmpty() ? curve.GetGeometry() : TQuRef<KYxGeometry2>(blocks[0]));
        }
    if (const auto memory = KYxProfileMemory::Of(*m_sketch)) // where two outlines lie side by side no border is left
        for (const TQuRef<KYxGeometry2>& geometry : m_sketch->GetGeometries())
            if (memory->IsOfOutline(*geometry))
                m_outlines.insert(geometry);
    for (const TQuRef<KYxGeometry2>& geometry : m_sketch->GetGeometries())
        if (const auto point = TQuRefCast<KYxPoint2>(geometry)) {
            const std::vector<TQuRef<KYxCurve2>> curves = point->GetCurveUses();
            // A corner between two outline curves is hidden with them; one that also ends a line
            // outside the outlines stays. For a point without curves all_of is true.
            if (std::ranges::all_of(curves, [this](const auto& curve) { return m_outlines.contains(curve); }))
                m_outlines.insert(geometry); // also one on no line, from which something was measured
        }
}

bool WUxSketchNode::IsSolidInstead(const VOxScenePath& path) const
{
    // Asks for the extrusion anew, as m_outlines dates from the last Update and the extrusion may
    // be gone since.
    return !m_outlines.empty() && QVxComponentNode::IsBesideWork(path) && IsExtruded(*m_sketch);
}

// Hides them, and the dimensions that say how they were drawn, as long as it lives.
class WUxSketchNode::WithoutOutlines
{
public:
    // Members are initialized in the order of their declaration, so m_isSolidInstead must stay
    // ahead of m_dimensions, which is built from it.
    WithoutOutlines(const WUxSketchNode& node, const VOxScenePath& path)
        : m_visibility(*node.m_outlineVisibility), m_isSolidInstead(node.IsSolidInstead(path)),
          m_dimensions(m_isSolidInstead)
    {
        m_visibility.SetVisible(!m_isSolidInstead);
    }
    // A copy would make the outlines visible again at its end, while the first object still hides
    // them.
    WithoutOutlines(const WithoutOutlines&) = delete;
    // The attribute is shared by the outline items of the node, and the next path may have to show
    // them.
    ~WithoutOutlines() { m_visibility.SetVisible(true); }

private:
    VOxVisibilityPrimAttr& m_visibility;
    const bool m_isSolidInstead;
    const QVxWithoutDimensions m_dimensions;
};

void WUxSketchNode::Select(VOxSelectionContextBase* context)
{
    // The same as in Render, so that outlines that aren't drawn can't be picked either.
    const WithoutOutlines hidden(*this, context->Path());
    QVxSketchNodeBase::Select(context);
}

void WUxSketchNode::Render(VOxRenderContext* context)
{
    const WithoutOutlines hidden(*this, context->Path());
    QVxSketchNodeBase::Render(context);
}

// --- Geometry --------------------------------------------------------------------------------------------------------

void WUxSketchNode::ShowGeometry(const TQuRef<KYxGeometry2>& geometry)
{
    const std::unique_ptr<PkGeEntity3d> shape = geometry->GetGeometry();
    if (!shape || !geometry->IsVisible())
        return;
    // The shapes come in the coordinates of the part, while the items lie below the node's matrix;
    // its inverse makes up for that. Update has set the matrix by now.
    const PkGeMatrix3d toSketch = Matrix().inverse();
    TQuRef<VOxDisplayListItem> item;
    if (const auto point = TQuRefCast<KYxPoint2>(geometry)) {
        item = TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(toSketch * point->GetPosition3d()));
        item->SetModelProxy(MakeCounted<QVxPoint2ModelProxy>(point));
    } else if (const auto curve = TQuRefCast<KYxCurve2>(geometry)) {
        constexpr double kDeviation = 0.001; // of its chords
        std::vector<PkGePoint3d> chain = static_cast<const PkGeCurve3d&>(*shape).getSamplePoints(kDeviation);
        for (PkGePoint3d& point : chain)
            point = toSketch * point;
        item = TQuRef<VOxDisplayListItem>(new QVxSketchCurveItem(curve, GetLineProperties(*curve), std::move(chain)));
        item->SetModelProxy(MakeCounted<QVxCurve2ModelProxy>(curve));
    } else
        return;
    QVxSketchNodeBase::ShowGeometry(geometry, item);
    if (m_outlines.contains(geometry))
        item->PushAttribute(m_outlineVisibility);
}

bool WUxSketchNode::HidesAsHandle(const KYxGeometry2& geometry) const
{
    const auto isHidden = [&](const KYxGeometry2& each) {
        const auto* curve = dynamic_cast<const KYxCurve2*>(&each);
        return curve && curve->IsHandle() && !ShowsHandlesOf(curve->GetOwner());
    };
    const auto* point = dynamic_cast<const KYxPoint2*>(&geometry);
    if (!point)
        return isHidden(geometry);
    const std::vector<TQuRef<KYxCurve2>> curves = point->GetCurveUses();
    // A point goes only when each of its curves is a hidden handle. One shared by a hidden handle
    // and a plain line stays, and so does one on no curve, for which all_of alone would be true.
    return !curves.empty() && std::ranges::all_of(curves, [&](const auto& curve) { return isHidden(*curve); });
}
