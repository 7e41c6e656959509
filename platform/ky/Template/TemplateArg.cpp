/*
 * Supplies the geometry that an argument of a template stands for. It comes from the first pick,
 * else from geometry that was set directly, else from a hint attached as an attribute. What is
 * found is then adapted to the kind of argument: edges to match become lines, reversed ones are
 * turned, and arcs picked for a vertex become their centres. Setters tell the dependents, so that
 * they can follow the change.
 */
#include "ky/Template/TemplateArg.h"

#include "ky/Template/TemplateHints.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "ky/WorkFeature/WorkMethod.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxTemplateArg, KYxNode)

KYxTemplateArg::KYxTemplateArg(EKind kind)
{
    m_kind = kind;
}

void KYxTemplateArg::SetPicks(const std::vector<KYxWorkReference>& picks)
{
    // Setting the same picks again tells nobody, which spares the dependents needless work.
    // SetReversed does the same, but SetGeometry tells them every time, as it compares nothing.
    if (picks == m_picks.Get())
        return;
    m_picks = picks;
    TellDependents();
}

void KYxTemplateArg::SetReversed(bool isReversed)
{
    if (isReversed == m_isReversed)
        return;
    m_isReversed = isReversed;
    TellDependents();
}

void KYxTemplateArg::SetGeometry(std::shared_ptr<const PkGeEntity3d> geometry)
{
    m_geometry = std::move(geometry);
    TellDependents();
}

std::vector<TQuRefBase> KYxTemplateArg::GetNeeds() const
{
    std::vector<TQuRefBase> needs = KYxNode::GetNeeds();
    // The picked nodes count as needs as well, beside those of any node.
    for (const KYxWorkReference& pick : m_picks.Get())
        needs.push_back(pick.node);
    return needs;
}

std::unique_ptr<PkGeEntity3d> KYxTemplateArg::MakeHinted() const
{
    if (const auto point = TQu::FindAttribute<KYxTemplatePointArgHint>(*this))
        return std::make_unique<PkGePosition3d>(point->GetPoint());
    if (const auto edge = TQu::FindAttribute<KYxTemplateEdgeArgHint>(*this))
        return std::make_unique<PkGeLineSeg3d>(edge->GetStart(), edge->GetEnd());
    if (const auto curve = TQu::FindAttribute<KYxTemplateCurveArgHint>(*this))
        return curve->GetCurve();
    if (const auto surface = TQu::FindAttribute<KYxTemplateSurfaceArgHint>(*this))
        return surface->GetSurface();
    if (const auto face = TQu::FindAttribute<KYxTemplateFaceArgHint>(*this)) {
        // The plane stands at the middle of the diagonal from corner 0 to corner 2, so at least
        // three corners are needed. With (0,0,0) and (4,2,0) it stands at (2,1,0).
        const std::vector<PkGePoint3d>& corners = face->GetCorners();
        return std::make_unique<PkGePlane>(corners[0] + (corners[2] - corners[0]) / 2, face->GetNormal());
    }
    return nullptr;
}

std::unique_ptr<PkGeEntity3d> KYxTemplateArg::FindLine(const PkGeEntity3d& picked) const
{
    if (dynamic_cast<const PkGeLinearEnt3d*>(&picked))
        return picked.copy();
    // From here on the pick isn't straight. Null tells the caller to leave the geometry as it is.
    if (m_variant == StraightEdge)
        return nullptr;
    if (const auto* plane = dynamic_cast<const PkGePlanarEnt*>(&picked); plane && m_variant == Direction)
        return std::make_unique<PkGeLine3d>(plane->pointOnPlane(), plane->normal());
    const kyx::WorkInput inputs[] = {&picked};
    std::vector<kyx::WorkResult> axes = kyx::Solve(KYxWorkMethod::AxisOfSurface, inputs, 0);
    return axes.empty() ? nullptr : std::move(axes.back()); // whose direction stays when the part changes
}

namespace {
// Reverses a segment by swapping its ends, and a line or a plane by negating its direction or
// normal. Other geometry comes back unchanged.
std::unique_ptr<PkGeEntity3d> Turn(std::unique_ptr<PkGeEntity3d> geometry)
{
    if (const auto* line = dynamic_cast<const PkGeLineSeg3d*>(geometry.get()))
        return std::make_unique<PkGeLineSeg3d>(line->endPoint(), line->startPoint());
    if (const auto* line = dynamic_cast<const PkGeLine3d*>(geometry.get()))
        return std::make_unique<PkGeLine3d>(line->pointOnLine(), -line->direction());
    if (const auto* plane = dynamic_cast<const PkGePlane*>(geometry.get()))
        return std::make_unique<PkGePlane>(plane->pointOnPlane(), -plane->normal());
    return geometry;
}
} // namespace

bool KYxTemplateArg::GetGeometry(const KYxFeature* before, std::vector<std::unique_ptr<PkGeEntity3d>>& geometry) const
{
    // The caller's list may already hold geometry of other arguments. Only what is added from this
    // index on is adapted, and the result tells whether anything was added.
    const size_t first = geometry.size();
    if (!m_picks->empty()) {
        const KYxWorkReference& pick = m_picks->front();
        // A pick that can't be resolved ends the call; set geometry and hints serve only an
        // argument without picks.
        if (before ? !pick.GetGeometry(*before, geometry) : !kyx::GetPresentGeometry(pick, geometry))
            return false;
    } else if (std::unique_ptr<PkGeEntity3d> given = m_geometry.Get() ? m_geometry.Get()->copy() : MakeHinted())
        geometry.push_back(std::move(given));
    for (size_t i = first; i < geometry.size(); ++i) {
        // The line is found before it is turned, so the reversal applies to the line. A plane with
        // normal (0,0,1), picked for a direction, first becomes a line along (0,0,1) and then, if
        // reversed, one along (0,0,-1).
        if (m_kind == MatchedEdge)
            if (std::unique_ptr<PkGeEntity3d> line = FindLine(*geometry[i]))
                geometry[i] = std::move(line);
        if (m_isReversed)
            geometry[i] = Turn(std::move(geometry[i]));
        // Who picks a round edge for a point means its centre.
        if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(geometry[i].get()); arc && m_kind == Vertex)
            geometry[i] = std::make_unique<PkGePosition3d>(PkGePoint3d(arc->center()));
    }
    return geometry.size() > first;
}
