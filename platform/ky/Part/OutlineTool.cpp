#include "ky/Part/OutlineTool.h"

#include "Vy-Qoj/BodyArchive.h"
#include "ky/Sketch/ProfileUtil.h"
#include "tqu/ValueImpl.h"

#include <ctime>

namespace {
using Depths = std::map<std::string, uint32_t>;
constexpr uint32_t kNew = 1u << 31; // below it, one more than what is known until the sketch is left

uint32_t s_entered = uint32_t(std::time(nullptr)); // another one in each session

std::vector<KYxLoopPtr> FindOutlines(const TQuRef<KYxPlanarSketch>& sketch, bool withNeighbours = true,
                                     Depths* depths = nullptr)
{
    std::vector<KYxLoopPtr> loops;
    if (sketch)
        KYxProfileUtil::GetOutlinesInSketch(sketch, loops, withNeighbours, depths);
    return loops;
}

// Empty without an outline.
VYxBODY MakeTool(const TQuRef<KYxPlanarSketch>& sketch, double length, const VYxMaker& maker, Depths& depths)
{
    Depths* const known = depths.empty() ? nullptr : &depths;
    for (const bool withNeighbours : {true, false}) { // which can't always be united
        std::vector<std::vector<vyx::OutlineCurve>> outlines;
        for (const KYxLoopPtr& loop : FindOutlines(sketch, withNeighbours, known)) {
            std::vector<vyx::OutlineCurve>& outline = outlines.emplace_back();
            for (const KYxCurve2Traversal& each : loop->GetTraversals())
                outline.push_back(
                    {each.MakeCurve(), "side" + std::to_string(each.GetCurve().GetGeometry()->GetNodeId())});
        }
        if (outlines.empty())
            return {};
        if (const VYxBODY tool = vyx::create_extrusion(outlines, sketch->GetDirection() * length, maker))
            return tool;
    }
    return {};
}
} // namespace

bool KYxOutlineTool::HasOutline(const TQuRef<KYxPlanarSketch>& sketch)
{
    return !FindOutlines(sketch).empty();
}

void KYxOutlineTool::OnSketchEntered()
{
    ++s_entered;
}

void KYxOutlineTool::Judge(const TQuRef<KYxPlanarSketch>& sketch)
{
    Depths depths;
    FindOutlines(sketch, true, &depths);
    depths.emplace("", s_entered);
    m_depths = depths;
}

// What has been drawn since the sketch was opened is judged anew each time, until the user leaves it.
KYxOutlineTool::Depths KYxOutlineTool::GetKnown(const TQuRef<KYxPlanarSketch>& sketch) const
{
    Depths known = m_depths;
    const auto entered = m_depths->find("");
    const bool isEdited = sketch && sketch->HasState(KYxPlanarSketch::Edited) && entered != m_depths->end() &&
                          entered->second == s_entered;
    if (isEdited)
        std::erase_if(known, [](const auto& each) { return each.second & kNew; });
    for (auto& [curve, depth] : known)
        depth = isEdited && depth >> 16 ? (depth >> 16) - 1 : depth & 0xffff;
    return known;
}

VYxBODY KYxOutlineTool::Update(const TQuRef<KYxPlanarSketch>& sketch, double length, const VYxMaker& maker)
{
    const Depths known = GetKnown(sketch);
    Depths depths = known, same = known;
    if (const VYxBODY made = MakeTool(sketch, length, maker, depths);
        made || !FindOutlines(sketch, true, known.empty() ? nullptr : &same).empty()) {
        for (auto& [curve, depth] : depths)
            if (const auto before = known.find(curve); sketch->HasState(KYxPlanarSketch::Edited))
                depth |= before == known.end() ? kNew : (before->second + 1) << 16;
        if (!known.empty())
            depths[""] = s_entered;
        m_depths = depths;
        m_last = made.GetData();
        m_kept = std::string();
        m_up = sketch->GetDirection();
        return made;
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
    Depths depths = GetKnown(sketch);
    if (m_kept->empty())
        return MakeTool(sketch, length, maker, depths);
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
