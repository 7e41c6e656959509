/*
 * Computes what a step leaves of a body as late as it can. A new step holds its tools and a link
 * to the step before it. Such open steps form a chain from a computed body, with one operation and
 * with tools whose boxes lie apart; the constructor computes the steps before a new one that would
 * break this rule. Get combines the start with the tools of the whole chain at once, then stores
 * the body and drops the link, so that later calls just return it.
 */
#include "ky/Part/BodyResult.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

#include <algorithm>
#include <set>

using vyx::BooleanFault;
using vyx::BooleanOp;

namespace {
bool Meet(const VYxBODY& one, const VYxBODY& other)
{
    // Compares boxes, not solids: tools that don't touch may still count as meeting, which only
    // makes an earlier step be computed sooner.
    return !vyx::AreApart(vyx::get_entity_box(one), vyx::get_entity_box(other));
}

// The features that have made its faces.
std::set<uint32_t> GetMakers(const VYxBODY& body)
{
    std::set<uint32_t> makers;
    for (const VYxFACE& face : vyx::get_all_faces(body))
        makers.insert(vyx::get_feature(face));
    return makers;
}
} // namespace

KYxBodyResult::KYxBodyResult(Ptr before, std::vector<VYxBODY> tools, BooleanOp operation)
    : m_before(std::move(before)), m_tools(std::move(tools)), m_operation(operation)
{
    m_isAlone = operation == BooleanOp::Intersect;
    for (size_t i = 0; i < m_tools.size(); ++i)
        for (size_t other = 0; other < i; ++other)
            m_isAlone = m_isAlone || Meet(m_tools[i], m_tools[other]);
    const auto isElsewhere = [&](const KYxBodyResult* step) {
        return step->m_operation == m_operation && !step->m_isAlone &&
               std::ranges::none_of(m_tools, [&](const VYxBODY& tool) {
                   return std::ranges::any_of(step->m_tools, [&](const VYxBODY& other) { return Meet(tool, other); });
               });
    };
    // Two cuts with boxes apart stay open together. A join after them, or a cut whose box overlaps
    // one of theirs, has both computed first and starts a new chain.
    if (m_isAlone || !std::ranges::all_of(m_before->GetOpenSteps(), isElsewhere))
        m_before->Get();
}

std::vector<const KYxBodyResult*> KYxBodyResult::GetOpenSteps() const
{
    std::vector<const KYxBodyResult*> steps;
    for (const KYxBodyResult* each = this; each->m_before; each = each->m_before.get())
        steps.push_back(each);
    std::ranges::reverse(steps);
    return steps;
}

VYxBODY KYxBodyResult::GetFor(BooleanOp operation) const
{
    // After two open cuts, asking for Subtract gives the body before both, while asking for Unite
    // computes them.
    return m_before && m_operation == operation ? GetOpenSteps().front()->m_before->m_body : Get();
}

bool KYxBodyResult::MayMissWorkAt(const PkGePoint3d& place) const
{
    return std::ranges::any_of(GetOpenSteps(), [&](const KYxBodyResult* step) {
        return std::ranges::any_of(step->m_tools,
                                   [&](const VYxBODY& tool) { return vyx::get_entity_box(tool).Contains(place); });
    });
}

// What isn't computed yet leaves the corners beside its tools, and the planes on which they lie.
VYxFACE KYxBodyResult::FindPlane(const _GeomId& name) const
{
    if (m_operation == BooleanOp::Intersect) // that leaves nothing beside them
        return {};
    const VYxBODY body = GetFor(m_operation);
    const VYxFACE face(vyx::find_entity({&body, 1}, name));
    // One corner outside the boxes of all open tools is enough. A face without corners gives none.
    const bool isLeft = vyx::is_PlanarFace(face) && face.GetId() == name &&
                        std::ranges::any_of(vyx::get_all_vertices(face), [&](const VYxVERTEX& corner) {
                            return !MayMissWorkAt(vyx::get_position(corner));
                        });
    return isLeft ? face : VYxFACE();
}

BBox KYxBodyResult::GetReach() const
{
    const std::vector<const KYxBodyResult*> steps = GetOpenSteps();
    BBox box = vyx::get_entity_box(steps.empty() ? m_body : steps.front()->m_before->m_body);
    for (const KYxBodyResult* step : steps)
        if (step->m_operation == BooleanOp::Unite)
            for (const VYxBODY& tool : step->m_tools)
                box.Extend(vyx::get_entity_box(tool));
    return box;
}

VYxBODY KYxBodyResult::Get(BooleanFault* fault) const
{
    if (m_before)
        ComputeAll(GetOpenSteps());
    if (fault)
        *fault = m_fault;
    return m_body;
}

void KYxBodyResult::ComputeAll(const std::vector<const KYxBodyResult*>& steps) const
{
    const VYxBODY start = steps.front()->m_before->m_body;
    std::vector<VYxBODY> tools;
    for (const KYxBodyResult* step : steps)
        tools.insert(tools.end(), step->m_tools.begin(), step->m_tools.end());
    BooleanFault fault = steps.front()->m_before->m_fault;
    const VYxBODY body = start ? vyx::combine(start, tools, m_operation, &fault) : VYxBODY();
    if (body) {
        const std::set<uint32_t> makers = GetMakers(body);
        for (const KYxBodyResult* step : steps) {
            // The start can stand for the body before each step, since the other tools lie
            // elsewhere. This must precede Settle, which clears the tools.
            step->NoteCut(start, makers);
            step->m_isWithinOther = true;
        }
    }
    // On success only the last step is settled, and the earlier ones stay open. A single step
    // would just fail again, and after an interruption the steps aren't tried one by one.
    if (body || steps.size() == 1 || fault == BooleanFault::Interrupted)
        return Settle(body, fault);
    // One of them can't be made: up to there each has its body.
    for (const KYxBodyResult* step : steps)
        if (step->m_before) {
            // If the second of three steps fails, the first keeps its body, and the third is left
            // empty with the fault of the second.
            const KYxBodyResult& before = *step->m_before;
            fault = before.m_fault;
            const VYxBODY next =
                before.m_body ? vyx::combine(before.m_body, step->m_tools, m_operation, &fault) : VYxBODY();
            if (next)
                step->NoteCut(before.m_body, GetMakers(next));
            step->Settle(next, fault);
        }
}

// Its tools may have cut something off and left no face.
void KYxBodyResult::NoteCut(const VYxBODY& before, const std::set<uint32_t>& makers) const
{
    m_hasCut = m_operation == BooleanOp::Subtract && std::ranges::any_of(m_tools, [&](const VYxBODY& tool) {
                   // The maker of the tool's first face is looked up before the costlier
                   // intersection, which is computed only where the boxes meet.
                   return makers.contains(vyx::get_feature(vyx::get_face_at(tool, 0))) ||
                          (Meet(before, tool) && vyx::combine(before, tool, BooleanOp::Intersect));
               });
}

void KYxBodyResult::Settle(const VYxBODY& body, BooleanFault fault) const
{
    m_body = body;
    m_fault = fault;
    m_before.reset();
    m_tools.clear();
}
