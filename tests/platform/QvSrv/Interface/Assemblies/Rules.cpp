/*
 * Checks that an assembly came out as its plan wants it, and throws a Fault for the first thing
 * that is wrong. Judge reads the position and the bodies of each component once, then asks three
 * things of them: that the wanted interfaces meet, that components aren't turned, and that no two
 * of them overlap. Since a fault ends the check, turns are judged only once no wanted meeting is
 * missing, and room only after that.
 */
#include "Rules.h"

#include "RandomRun.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Windows/Text/Format.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"

#include <fmt/format.h>
#include <numbers>

namespace {
using Meeting = AssemblyPlan::Meeting;
using Interface = Part::Interface;

class Judge
{
public:
    // Places and bodies get the same index as the components of the plan. Each component has to be
    // in the assembly under the name that Put gave it.
    Judge(const AssemblyPlan& plan, const KYxAssembly& assembly)
        : m_plan(plan), m_components(plan.GetComponents()), m_wanted(plan.FindWantedMeetings())
    {
        for (const Component& each : m_components) {
            const TQuRef<KYxComponentInstance> instance = assembly.FindInstance(FromUtf8(each.name));
            m_places.push_back(instance->GetPosition());
            std::vector<VYxBODY>& bodies = m_bodies.emplace_back();
            for (const TQuRef<KYxBody>& body : TQuRefCast<KYxPart>(instance->GetComponent())->GetBodies())
                bodies.push_back(body->GetGeometry());
        }
    }

    void ExpectMeetings() const
    {
        // The difference needs sorted lists, which Simplify returns, and it minds how often
        // something occurs: if four equal holes became the same meeting and three are found, one
        // is missing. Meetings beyond the wanted ones are no fault.
        const std::vector<Meeting> wanted = Simplify(m_wanted), found = Simplify(m_plan.FindMeetings(m_places));
        std::vector<Meeting> missing;
        std::ranges::set_difference(wanted, found, std::back_inserter(missing));
        if (!missing.empty())
            throw Fault(Describe(missing.front(), found));
    }

    // What meets as it should may still be upside down, or have closed on its other side.
    void ExpectTurns() const
    {
        // The assembly may lie elsewhere as a whole, so homes are taken from where the first
        // component is now.
        const PkGeMatrix3d moved = m_places.front() * m_components.front().GetHome().inverse();
        for (size_t i = 0; i < m_components.size(); ++i) {
            const PkGeMatrix3d home = moved * m_components[i].GetHome();
            const auto getTurn = [&](const PkGeVector3d& axis) { return (m_places[i] * axis).angleTo(home * axis); };
            // Two axes settle how a component is turned. Where any hole is right, a turn about Z
            // can be right as well, so only the tilt of that axis counts.
            const double turn = m_plan.TakesAnyHole() ? getTurn(kUp)
                                : CanTurn(i)          ? 0
                                                      : std::max(getTurn(kUp), getTurn(kRight));
            if (turn > kTurn)
                throw Fault(
                    fmt::format("{} is turned by {:.1f} degrees", m_components[i].name, turn * 180 / std::numbers::pi));
        }
    }

    void ExpectRoom() const
    {
        // Needed for the message only: it tells a plan that overlaps by itself from components
        // that were matched wrongly.
        std::vector<PkGeMatrix3d> homes;
        for (const Component& each : m_components)
            homes.push_back(each.GetHome());
        for (size_t i = 0; i < m_components.size(); ++i)
            for (size_t j = 0; j < i; ++j)
                if (Overlap(i, j, m_places))
                    throw Fault(m_components[i].name + " lies in " + m_components[j].name +
                                (Overlap(i, j, homes) ? ", as it was planned" : ""));
    }

private:
    bool Overlap(size_t component, size_t other, const std::vector<PkGeMatrix3d>& places) const
    {
        for (const VYxBODY& body : m_bodies[component])
            for (const VYxBODY& its : m_bodies[other])
                if (Overlap(vyx::move_body(body, places[component]), vyx::move_body(its, places[other])))
                    return true;
        return false;
    }

    // By more than what comes from rounding.
    static bool Overlap(const VYxBODY& body, const VYxBODY& other)
    {
        // Boxes that share less than kNear along one axis rule out an overlap without intersecting
        // the bodies. Sides from 0 to 10 and from 10 to 20 share 10 - 10 = 0.
        const BBox box = vyx::get_entity_box(body), its = vyx::get_entity_box(other);
        for (int axis = 0; axis < 3; ++axis)
            if (std::min(box.Max()[axis], its.Max()[axis]) - std::max(box.Min()[axis], its.Min()[axis]) < kNear)
                return false;
        const VYxBODY common = vyx::combine(body, other, vyx::BooleanOp::Intersect);
        if (!common)
            return false;
        const vyx::MassProperties properties = vyx::get_mass_properties(common);
        // For a thin slab, twice the volume by the area is about its thickness. One of 10 x 10 x
        // 0.001 has 0.2 against 0.4 and passes as touching, while one 0.01 thick has 2 against 0.4
        // and overlaps.
        return 2 * properties.volume > kNear * properties.area;
    }

    const Interface& Get(size_t component, size_t interface) const
    {
        return m_components[component].part.GetInterfaces()[interface];
    }

    // About the one axis on which all lies that holds it.
    bool CanTurn(size_t component) const
    {
        std::vector<Interface> holding;
        for (const Meeting& each : m_wanted) {
            if (each.component == component)
                holding.push_back(Get(component, each.interface));
            if (each.otherComponent == component)
                holding.push_back(Get(component, each.otherInterface));
        }
        // The cross product with the axis is the distance from it. Rims at 0 0 0 and 0 0 5 along Z
        // leave a component free to turn, and one more at 20 0 0 holds it. The points given for
        // faces count too. If nothing holds it, the result is true and front() isn't reached.
        return std::ranges::all_of(holding, [&](const Interface& each) {
            const auto& [kind, name, at, axis] = holding.front();
            return each.towards.isParallelTo(axis) && (each.at - at).crossProduct(axis).length() < kNear;
        });
    }

    // Where any hole is right, the first of its kind stands for all of them.
    std::vector<Meeting> Simplify(std::vector<Meeting> meetings) const
    {
        // Ends at the interface itself at the latest. Holes of one name that look different ways
        // stay apart.
        const auto findFirst = [&](size_t component, size_t interface) {
            size_t first = 0;
            while (Get(component, first).name != Get(component, interface).name ||
                   Get(component, first).towards != Get(component, interface).towards)
                ++first;
            return first;
        };
        if (m_plan.TakesAnyHole())
            for (Meeting& each : meetings) {
                each.interface = findFirst(each.component, each.interface);
                each.otherInterface = findFirst(each.otherComponent, each.otherInterface);
            }
        // Also needed after the indexes above were replaced, which can upset the order.
        std::ranges::sort(meetings);
        return meetings;
    }

    std::string Describe(const Meeting& missing, const std::vector<Meeting>& found) const
    {
        const std::string &name = m_components[missing.component].name,
                          &other = m_components[missing.otherComponent].name;
        // After Simplify the index stands for a whole group of holes, so a number would mislead
        // here.
        if (m_plan.TakesAnyHole())
            return fmt::format("a '{}' of {} is on none of {}",
                               Get(missing.otherComponent, missing.otherInterface).name, other, name);
        const auto tell = [&](size_t component, size_t interface) { // as the steps call it
            return m_components[component].name + "/" + Get(component, interface).name + std::to_string(interface + 1);
        };
        // The same interface of the other component may have met a wrong one on this component.
        // The message then names both, as in "bolt1/rim1 isn't on plate1/rim3, but on
        // plate1/rim4".
        const auto instead = std::ranges::find_if(found, [&](const Meeting& each) {
            return each.component == missing.component && each.otherComponent == missing.otherComponent &&
                   each.otherInterface == missing.otherInterface;
        });
        return tell(missing.otherComponent, missing.otherInterface) + " isn't on " +
               tell(missing.component, missing.interface) +
               (instead == found.end() ? "" : ", but on " + tell(instead->component, instead->interface));
    }

    // This and the components refer to the caller's plan, which has to outlive the judge.
    const AssemblyPlan& m_plan;
    const std::vector<Component>& m_components;
    const std::vector<Meeting> m_wanted;
    std::vector<PkGeMatrix3d> m_places;
    std::vector<std::vector<VYxBODY>> m_bodies;
};
} // namespace

void ExpectInPlace(const AssemblyPlan& plan, const KYxAssembly& assembly)
{
    const Judge judge(plan, assembly);
    judge.ExpectMeetings();
    judge.ExpectTurns();
    judge.ExpectRoom();
}
