/*
 * Keeps a map of depths with a sketch, as an attribute, under names made of node numbers. Begin
 * creates or clears it, Take stores new depths, and GetKnown gives those from before the current
 * visit, so that several calls of Take within one visit all start from the same state. CopyTo
 * carries the map to a copied sketch under the numbers that apply there.
 */
#include "ky/Sketch/ProfileMemory.h"

#include "ky/Part/Part.h"
#include "ky/Sketch/SketchUtil.h"
#include "ky/Template/TemplateCopy.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <cstdlib>

TQU_HELPER_META_IMPL(KYxProfileMemory, KYxAttribute)

KYxProfileMemory::KYxProfileMemory() = default;

TQuRef<KYxProfileMemory> KYxProfileMemory::Of(const KYxPlanarSketch& sketch)
{
    return TQu::FindAttribute<KYxProfileMemory>(sketch);
}

void KYxProfileMemory::Begin(KYxPlanarSketch& sketch)
{
    TQuRef<KYxProfileMemory> memory = Of(sketch);
    if (!memory)
        memory = KYxNewAttribute<KYxProfileMemory>(sketch, *sketch.GetSegment());
    memory->m_sketch = TQuRef<KYxPlanarSketch>(&sketch);
    memory->m_depths = Depths();
    memory->m_visit = 0;
}

KYxProfileMemory::Depths KYxProfileMemory::GetKnown() const
{
    const uint32_t visit = FindVisit(*m_sketch.Get());
    // Once Take has run in this visit, m_depths is already new, so the older state is given. Visit
    // 0 never counts as one.
    return visit && m_visit == visit ? m_before : m_depths;
}

bool KYxProfileMemory::IsOfOutline(const KYxGeometry2& curve) const
{
    // Curves shown by instances of blocks have more numbers behind their own, so a bare number
    // finds just those without.
    return m_depths.Get().contains(std::to_string(curve.GetNodeId()));
}

void KYxProfileMemory::Take(const Depths& depths)
{
    // Only the first call in a visit saves the old depths. If m_visit is 3 and the visit is 7,
    // they are saved and m_visit becomes 7; a second call in 7 leaves them alone.
    if (const uint32_t visit = FindVisit(*m_sketch.Get()); visit && m_visit != visit) {
        m_before = m_depths.Get();
        m_visit = visit;
    }
    if (depths != m_depths.Get())
        m_depths = depths;
}

void KYxProfileMemory::CopyTo(KYxPlanarSketch& copy, const KYxTemplateCopy& copies) const
{
    constexpr char kDigits[] = "0123456789";
    const KYxFragment& fragment = *m_sketch->GetFragment();
    const bool isSameModel = copy.GetFragment().get() == &fragment; // in which blocks stay what they are
    Depths depths;
    for (const auto& [name, depth] : m_depths.Get()) {
        std::string renamed;
        bool isThere = true;
        for (size_t i = 0; i < name.size();) { // the curve, and behind it the instances of blocks that show it
            const size_t start = std::min(name.find_first_of(kDigits, i), name.size());
            const size_t end = std::min(name.find_first_not_of(kDigits, start), name.size());
            const TQuRef<KYxNode> node = fragment.GetNode(uint32_t(std::strtoul(name.c_str() + start, nullptr, 10)));
            // The copy of a node goes first; the node itself serves only within the same model.
            // With neither, the whole entry is dropped. If 12 was copied to 50 and 34 to 60, a
            // name with 12 and 34 gets 50 and 60, with what stands between them unchanged.
            const TQuRef<KYxNode> drawn = copies.CopyOf(node), &shown = drawn || !isSameModel ? drawn : node;
            isThere = isThere && shown;
            renamed += name.substr(i, start - i) + std::to_string(shown ? shown->GetNodeId() : 0);
            i = end;
        }
        if (isThere)
            depths[renamed] = depth;
    }
    // Begin makes sure that the copy has a memory, and must come before the depths are set,
    // because it clears them.
    Begin(copy);
    Of(copy)->m_depths = depths;
}

uint32_t KYxProfileMemory::FindVisit(const KYxPlanarSketch& sketch)
{
    // A visit to a block that the sketch uses counts as one to the sketch.
    uint32_t last = sketch.GetVisit();
    for (const TQuRef<KYxSketchRigidSetDef>& block : KYxSketchUtil::GetSketchBlockDefs(sketch))
        last = std::max(last, block->GetVisit());
    return last;
}

bool KYxProfileMemory::IsNeededFor(const KYxPlanarSketch& sketch)
{
    const TQuRefBase drawn(&sketch);
    // A sketch may itself be the block of others, so a memory of any sketch in the component that
    // uses it counts as well as its own.
    return std::ranges::any_of(KYxComponent::Of(sketch)->GetAllFeatures(), [&](const TQuRef<KYxFeature>& each) {
        const auto other = TQuRefCast<KYxPlanarSketch>(each);
        return other && Of(*other) &&
               (drawn == other || std::ranges::count(KYxSketchUtil::GetSketchBlockDefs(*other), drawn));
    });
}
