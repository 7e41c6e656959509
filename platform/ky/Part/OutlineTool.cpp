/*
 * Pushes the outlines of a sketch along its direction to make a solid, and holds on to that solid
 * when the outlines go. With outlines, Update builds anew and fills m_last and m_up; without them
 * it falls back on Get, fits the length, and stores the solid in written form in m_kept. Get looks
 * in m_last, then m_kept, then the sketch, and stores nothing itself. Remember has to run while
 * the sketch is still there, because afterwards these stored values are all that Get can draw on.
 */
#include "ky/Part/OutlineTool.h"

#include "Vy-Qoj/BodyArchive.h"
#include "Vy-Qoj/OutlineSides.h"
#include "ky/Sketch/SketchOutlines.h"
#include "tqu/ValueImpl.h"

namespace {
kyx::Borders FindBorders(const TQuRef<KYxPlanarSketch>& sketch)
{
    return sketch ? kyx::FindBorders(*sketch) : kyx::Borders();
}

std::vector<std::vector<vyx::OutlineSide>> MakeCurves(const kyx::Borders& borders)
{
    std::vector<std::vector<vyx::OutlineSide>> outlines;
    for (const kyx::ProfileBorder& border : *borders) {
        std::vector<vyx::OutlineSide>& outline = outlines.emplace_back();
        // The index is taken before push_back adds the side, so it is that of the side being made:
        // the first one reads goesOn[0]. An empty goesOn means that no side goes on.
        for (const KYxCurve2Traversal& each : border.loop->GetTraversals())
            outline.push_back({{each.MakeCurve(), "side" + std::to_string(each.GetCurve().GetGeometry()->GetNodeId())},
                               !border.goesOn.empty() && border.goesOn[outline.size()]});
    }
    return outlines;
}

// Empty without an outline, or when holes leave nothing of it.
VYxBODY MakeTool(const TQuRef<KYxPlanarSketch>& sketch, const kyx::Borders& borders, double length,
                 const VYxMaker& maker)
{
    if (!borders || borders->empty())
        return {};
    return vyx::create_extrusion(vyx::join_sides(MakeCurves(borders), maker), sketch->GetDirection() * length, maker);
}
} // namespace

bool KYxOutlineTool::HasOutline(const TQuRef<KYxPlanarSketch>& sketch)
{
    return FindBorders(sketch).has_value();
}

VYxBODY KYxOutlineTool::Update(const TQuRef<KYxPlanarSketch>& sketch, double length, const VYxMaker& maker)
{
    // Borders without a value mean that there is no outline. A list that is there but empty takes
    // this branch as well, and gives an empty body.
    if (const kyx::Borders borders = sketch ? kyx::JudgeOutlines(*sketch) : kyx::Borders()) {
        const VYxBODY made = MakeTool(sketch, borders, length, maker);
        m_last = made.GetData();
        m_kept = std::string();
        m_up = sketch->GetDirection();
        return made;
    }
    VYxBODY tool = Get(sketch, length, maker);
    // While m_up is still zero there is no direction to push along, and the solid stays at the
    // length it had.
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
        return MakeTool(sketch, FindBorders(sketch), length, maker);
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

void KYxOutlineTool::TakeLast(const KYxOutlineTool& other)
{
    m_last = other.m_last.Get();
    m_kept = other.m_kept.Get();
    m_up = other.m_up.Get();
}

std::vector<KYxFeatureDimInfo> KYxOutlineTool::GetDimensions(const TQuRef<KYxPlanarSketch>& sketch,
                                                             const TQuRef<KYxReal>& parameter, double length)
{
    const kyx::Borders borders = FindBorders(sketch);
    if (!parameter || !borders || borders->empty())
        return {};
    const std::vector<PkGePoint3d> points = borders->front().loop->GetTraversals().front().GetPoints();
    if (points.empty())
        return {};
    const PkGeVector3d way = sketch->GetDirection() * length, aside = way.perpVector();
    KYxFeatureDimInfo info{.parameter = parameter};
    // For a length of 10 the text goes halfway, at 5, and aside is scaled by 2.
    info.PlaceIn(PkGePlane(points.front(), aside, way.normal()), {points.front(), points.front() + way},
                 points.front() + way / 2 + aside * (way.length() * 0.2));
    return {info};
}
