#include "ky/Part/OutlineTool.h"

#include "Vy-Qoj/BodyArchive.h"
#include "ky/Sketch/ProfileUtil.h"
#include "tqu/ValueImpl.h"

namespace {
std::vector<KYxLoopPtr> FindOutlines(const TQuRef<KYxPlanarSketch>& sketch)
{
    std::vector<KYxLoopPtr> loops;
    if (sketch)
        KYxProfileUtil::GetOutlinesInSketch(sketch, loops);
    return loops;
}

VYxBODY MakeTool(const std::vector<KYxLoopPtr>& loops, const PkGeVector3d& way, const VYxMaker& maker)
{
    std::vector<std::vector<vyx::OutlineCurve>> outlines;
    for (const KYxLoopPtr& loop : loops) {
        std::vector<vyx::OutlineCurve>& outline = outlines.emplace_back();
        for (const KYxCurve2Traversal& each : loop->GetTraversals())
            outline.push_back({each.MakeCurve(), "side" + std::to_string(each.GetCurve().GetGeometry()->GetNodeId())});
    }
    return outlines.empty() ? VYxBODY() : vyx::create_extrusion(outlines, way, maker);
}
} // namespace

bool KYxOutlineTool::HasOutline(const TQuRef<KYxPlanarSketch>& sketch)
{
    return !FindOutlines(sketch).empty();
}

VYxBODY KYxOutlineTool::Update(const TQuRef<KYxPlanarSketch>& sketch, double length, const VYxMaker& maker)
{
    if (const std::vector<KYxLoopPtr> loops = FindOutlines(sketch); !loops.empty()) {
        const VYxBODY tool = MakeTool(loops, sketch->GetDirection() * length, maker);
        m_last = tool.GetData();
        m_kept = std::string();
        m_up = sketch->GetDirection();
        return tool;
    }
    VYxBODY tool = Get(sketch, length, maker);
    if (tool && !m_up->isZeroLength()) { // the length may be another one
        tool = vyx::extrude_again(tool, m_up.Get() * length, maker);
        m_last = tool.GetData();
    }
    if (tool)
        m_kept = vyx::write_bodies({&tool, 1}, false);
    return tool;
}

VYxBODY KYxOutlineTool::Get(const TQuRef<KYxPlanarSketch>& sketch, double length, const VYxMaker& maker) const
{
    if (m_last.Get())
        return VYxBODY(m_last.Get());
    if (m_kept->empty())
        return sketch ? MakeTool(FindOutlines(sketch), sketch->GetDirection() * length, maker) : VYxBODY();
    const std::vector<VYxBODY> kept = vyx::read_bodies(m_kept.Get(), {&maker.owner, 1});
    return kept.empty() ? VYxBODY() : kept.front();
}

void KYxOutlineTool::Remember(const TQuRef<KYxPlanarSketch>& sketch, double length, const VYxMaker& maker)
{
    if (m_last.Get())
        return;
    m_last = Get(sketch, length, maker).GetData();
    if (sketch)
        m_up = sketch->GetDirection();
}

std::vector<KYxFeatureDimInfo> KYxOutlineTool::GetDimensions(const TQuRef<KYxPlanarSketch>& sketch,
                                                             const TQuRef<KYxReal>& parameter, double length)
{
    const std::vector<KYxLoopPtr> loops = FindOutlines(sketch);
    if (!parameter || loops.empty())
        return {};
    const std::vector<PkGePoint3d> points = loops.front()->GetTraversals().front().GetPoints();
    if (points.empty())
        return {};
    const PkGeVector3d way = sketch->GetDirection() * length, aside = way.perpVector();
    KYxFeatureDimInfo info{.parameter = parameter};
    info.PlaceIn(PkGePlane(points.front(), aside, way.normal()), {points.front(), points.front() + way},
                 points.front() + way / 2 + aside * (way.length() * 0.2));
    return {info};
}
