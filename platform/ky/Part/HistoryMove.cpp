/*
 * Decides whether chosen steps of a history can stand elsewhere. The constructor only lays out the
 * new order; Check then compares each moved step with those it would pass, asking in both
 * directions whether one needs the other. A Step finds its needs by walking the dependencies of
 * its feature. The places compared are those of the present history, so the check has to come
 * before they change.
 */
#include "ky/Part/HistoryMove.h"

#include "ky/Browser/BrowserCollector.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/Suppression.h"
#include "ky/Resources.h"
#include "ky/Sketch/Geometry2.h"
#include "ky/Sketch/PlanarSketch.h"

#include <set>

namespace {
// What a step builds on, and what it changes.
struct Step
{
    explicit Step(const TQuRef<KYxFeature>& feature);

    bool Needs(const Step& other) const;
    bool Changes(const TQuRef<KYxBody>& body) const { return body && std::ranges::count(changed, body); }

    TQuRef<KYxFeature> feature;
    std::vector<TQuRef<KYxBody>> changed{};
    bool makesBody = false;          // the last one
    std::set<uint32_t> needed;       // places in the history
    std::set<TQuRef<KYxBody>> shown; // bodies whose geometry it uses as it is then

private:
    void Follow(const KYxNode& node);
    void Add(const TQuRef<KYxFeature>& source);
};

// The modifiers of a body tell nothing of steps behind the end marker.
bool IsFirstOf(const TQuRef<KYxBody>& body, const KYxFeature& feature)
{
    return std::ranges::none_of(feature.GetPart()->GetAllFeatures(), [&](const TQuRef<KYxFeature>& each) {
        return each->GetChronoId() < feature.GetChronoId() && !kyx::IsSuppressed(*each) &&
               std::ranges::count(each->GetOutputBodies(), body) > 0;
    });
}

Step::Step(const TQuRef<KYxFeature>& feature) : feature(feature)
{
    if (TQuRefCast<KYxBrowserCollector>(feature))
        return; // it only holds them
    if (TQuRefCast<KYxBodyFeature>(feature)) {
        // Filled before the dependencies are followed, because Add looks here to see whether a
        // source works on the same body.
        changed = feature->GetOutputBodies();
        makesBody = changed.back() && IsFirstOf(changed.back(), *feature);
    }
    Follow(*feature);
    for (const TQuRef<KYxNode>& content : feature->GetContents())
        if (content)
            Follow(*content);
}

void Step::Follow(const KYxNode& node)
{
    for (const TQuRef<KYxNode>& source : node.GetDependencies()) {
        if (!source || TQuRefCast<KYxScalar>(source)) // parameters have no place in the history
            continue;
        // Sketch geometry counts as its sketch. Other nodes are followed on to the features behind
        // them.
        if (const auto step = TQuRefCast<KYxFeature>(source))
            Add(step);
        else if (const auto drawn = TQuRefCast<KYxGeometry2>(source))
            Add(drawn->GetPlanarSketch());
        else
            Follow(*source);
    }
}

void Step::Add(const TQuRef<KYxFeature>& source)
{
    if (!source || source->GetChronoId() == feature->GetChronoId())
        return;
    const std::vector<TQuRef<KYxBody>> bodies = source->GetOutputBodies();
    if (std::ranges::any_of(bodies, [&](const TQuRef<KYxBody>& body) {
            return Changes(body);
        })) { // it only goes on with what that one has left
        // The cast can't fail here: changed is filled for body features only, and while it is
        // empty Changes is false.
        if (!TQuRefCast<KYxBodyFeature>(feature)->Uses(*source))
            return;
    } else {
        // A sketch on a face of body A shows A, so it can't pass any step that changes A, not just
        // the one it depends on.
        shown.insert(bodies.begin(), bodies.end());
    }
    needed.insert(source->GetChronoId());
}

bool Step::Needs(const Step& other) const
{
    const auto isShown = [&](const TQuRef<KYxBody>& body) { return body && shown.contains(body); };
    return needed.contains(other.feature->GetChronoId()) || std::ranges::any_of(other.changed, isShown) ||
           (other.makesBody && !changed.empty() && changed.back() == other.changed.back()); // others it needn't meet
}
} // namespace

KYxHistoryMove::KYxHistoryMove(const KYxPart& part, const std::vector<TQuRef<KYxFeature>>& moved,
                               const TQuRef<KYxFeature>& before)
    : m_moved(moved), m_others(part.GetAllFeatures())
{
    std::erase_if(m_others, [&](const TQuRef<KYxFeature>& each) { return std::ranges::count(moved, each); });
    // With A B C D and B going before D, the others are A C D, the place is 2 and the order
    // becomes A C B D. An empty one isn't found, which gives the end.
    m_place = std::ranges::find(m_others, before) - m_others.begin();
    m_order = m_others;
    m_order.insert(m_order.begin() + m_place, moved.begin(), moved.end());
}

JAxResult KYxHistoryMove::Check() const
{
    const auto isBefore = [](const TQuRef<KYxFeature>& one, const TQuRef<KYxFeature>& other) {
        return one->GetChronoId() < other->GetChronoId();
    };
    const auto check = [&](const Step& one, const TQuRef<KYxFeature>& passed) {
        const Step other(passed);
        return one.Needs(other) || other.Needs(one)
                   ? JAxResult(MSG_KY_CANNOT_PASS, {one.feature->GetName(), passed->GetName()})
                   : JAxResult();
    };
    for (size_t i = 0; i < m_moved.size(); ++i) {
        const Step step(m_moved[i]);
        // Where the step stood among the others; the search needs them sorted by place. B of A B C
        // D stood at 1 and goes to 2, so it passes C alone. D going before B has 3 and 1, and
        // passes B and C.
        const size_t old = std::ranges::lower_bound(m_others, m_moved[i], isBefore) - m_others.begin();
        for (size_t passed = std::min(old, m_place); passed < std::max(old, m_place); ++passed)
            if (const JAxResult error = check(step, m_others[passed]); error.IsError())
                return error;
        // Moved steps can pass each other too: when D and B are given in that order, B no longer
        // comes first.
        for (size_t next = i + 1; next < m_moved.size(); ++next)
            if (isBefore(m_moved[next], m_moved[i]))
                if (const JAxResult error = check(step, m_moved[next]); error.IsError())
                    return error;
    }
    return {};
}
