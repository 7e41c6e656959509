/*
 * Decides what can be picked in and around blocks of sketches, and replaces a pick inside an
 * instance by the instance itself. Qualify sorts out picks by where they lie relative to the block
 * being edited, and TranslateSelection climbs the scene path to the instance to be taken. When
 * hits are counted, TranslateSelection also notes in m_hits how many picks led to each instance.
 * GetSelectionsNotTotallyInFenceWindow later compares these numbers with what the block holds, so
 * it has to come after all the picks have been translated.
 */
#include "Scene/Sketch/RigidSetFilter.h"

#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Sketch/SketchCacheSelection.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"
#include "QvVoObjects/Sketch/SketchTexts.h"
#include "Scene/Selector/AreaKinds.h"
#include "Scene/Sketch/RigidSetSelection.h"
#include "Scene/Sketch/SketchFilter.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

namespace {
constexpr uint32_t kNotByItself = 0x800; // geometry in blocks that can only be picked with the block

bool IsEdited(const KYxPlanarSketch& sketch)
{
    return sketch.HasState(KYxPlanarSketch::Edited);
}

// The instance that is being edited, inside those around it.
KYxSketchOccPath GetEditedPlace(const WUxSketchSelection& selection)
{
    // The path is empty when no sketch command is active, which the callers take to mean that no
    // instance is being edited.
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(selection.GetSketch());
    const QVxCommandCtx* context =
        document ? document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, false) : nullptr;
    return context && context->IsActive() ? context->GetSketchOccPath() : KYxSketchOccPath();
}

// How many different things a pick can find in the sketch of a block.
size_t CountPickable(const TQuRef<WUxSketchNode>& node, std::map<TQuRef<WUxSketchNode>, size_t>& known)
{
    // The result is the number that the hits of an instance must reach to count as complete. It
    // includes nested blocks, because a pick inside one of them is credited to the instance around
    // it.
    if (!node || !node->GetSketch())
        return 0;
    // A block may be inserted many times, so its total is worked out once for each map and then
    // reused.
    if (const auto found = known.find(node); found != known.end())
        return found->second;
    // Several display items can stand for one object; the set counts that object once.
    std::set<TQuRef<TQuIDed>> objects;
    for (const TQuRef<VOxDisplayListItem>& item : *node->GetDisplayList()) {
        if (const auto point = DynamicCast<QVxPoint2ModelProxy>(item->GetModelProxy())) {
            // Points that aren't shown can't be hit, and counting them would make each instance
            // look incomplete.
            if (QVxSketchUtil::ShouldPointBeVisible(point->GetPoint()))
                objects.insert(point->GetPoint());
        } else if (const auto curve = DynamicCast<QVxCurve2ModelProxy>(item->GetModelProxy()))
            objects.insert(curve->GetCurve());
        else if (const auto text = DynamicCast<QVxStringProxy>(item->GetModelProxy()))
            objects.insert(text->GetString());
    }
    size_t count = objects.size();
    for (const TQuRef<VOxSceneNode>& child : node->GetChildren())
        if (const auto nested = TQuRefCast<WUxRigidSetInstanceNode>(child); nested && nested->IsVisible())
            count += CountPickable(nested->GetInstanced(), known);
    return known[node] = count;
}
} // namespace

// The members are set in the order of their declaration, which differs from that of the
// parameters. Callers pass plain booleans, so a change of order here would go unnoticed by the
// compiler.
QVxSketchRigidSetInstFilter::QVxSketchRigidSetInstFilter(bool admitsInstances, bool onlyInEdit, bool exceptNested,
                                                         bool exceptFlagged, bool countsHits)
    : ZOxEntityFilterItem(nullptr, true), m_exceptNested(exceptNested), m_onlyInEdit(onlyInEdit),
      m_exceptFlagged(exceptFlagged), m_admitsInstances(admitsInstances), m_countsHits(countsHits)
{
}

bool QVxSketchRigidSetInstFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    if (!IsActive())
        return false;
    const auto picked = DynamicCast<WUxSketchSelection>(selection);
    // Selections that don't belong to a sketch, and cached ones, aren't subject to the rules for
    // blocks.
    if (!picked || dynamic_cast<const QVxCachedSelInterface*>(selection.get()))
        return true;
    // Stays null when the owning sketch is an ordinary sketch and not the definition of a block.
    const TQuRef<KYxPlanarSketch> block = TQuRefCast<KYxSketchRigidSetDef>(picked->GetOwningSketch());
    const KYxSketchOccPath path = picked->GetSketchOccPath();
    // What lies neither inside an instance nor in a definition is plain sketch content.
    if (path.IsEmpty() && !block)
        return true;
    if (m_onlyInEdit) {
        const KYxSketchOccPath edited = GetEditedPlace(*picked);
        // When no instance is being edited the edited path is empty, and this test refuses
        // nothing.
        if (!edited.IsEmpty() && !path.HasSameRootPath(edited))
            return false;
    }
    // The content of the block being edited passes like that of an ordinary sketch, even when
    // instances aren't admitted.
    if (block && IsEdited(*block))
        return true;
    return m_admitsInstances && AdmitsInInstance(selection, *picked, block.get());
}

bool QVxSketchRigidSetInstFilter::AdmitsInInstance(const SmartPtr<ZOxSelection>& selection,
                                                   const WUxSketchSelection& picked, const KYxPlanarSketch* block) const
{
    if (selection->IsA<WUxDimensionSelection>() && block && block->HasState(KYxPlanarSketch::DimensionsOnlyInEdit))
        return false;
    if (const auto point = DynamicCast<WUxPointSelection>(selection); point && block) {
        // The cast holds because Qualify passes either null or a KYxSketchRigidSetDef as the
        // block.
        const TQuRef<KYxPoint2> inserted = static_cast<const KYxSketchRigidSetDef*>(block)->GetInsertPoint();
        // The insertion point can be picked only while it is visible. If the block has none, a
        // selection without a point compares equal to it and is refused as well.
        if (point->GetPoint() == inserted && (!inserted || !inserted->IsVisible()))
            return false;
    }
    if (m_onlyInEdit && !picked.IsOnActiveSketch())
        return false;
    // The flag matters only for geometry reached through an instance. The test for null has to
    // come before the geometry is asked for its flag.
    if (const auto geometry = DynamicCast<WUxSketchGeomSelection>(selection); geometry && m_exceptFlagged)
        if (const KYxSketchOccGeom& place = geometry->GetSketchGeomOccGeom();
            !place.GetSketchOccPath().IsEmpty() && place.IsNotNull() && place.GetGeometry()->IsGeomFlagOn(kNotByItself))
            return false;
    // An instance is nested when the sketch that owns it is itself the definition of a block.
    if (const auto instance = DynamicCast<QVxSketchRigidSetInstSelection>(selection); instance && m_exceptNested)
        return !TQuRefCast<KYxSketchRigidSetDef>(instance->GetOwningSketch());
    return true;
}

bool QVxSketchRigidSetInstFilter::TranslateSelection(const SmartPtr<ZOxSelection>& accepted,
                                                     SmartPtr<ZOxSelection>& result)
{
    const auto picked = DynamicCast<WUxSketchSelection>(accepted);
    // Dimensions are left as they are; they never stand for the instance around them. On each
    // return of false the result is untouched.
    if (!IsActive() || !picked || picked->IsA<WUxDimensionSelection>())
        return false;
    KYxSketchOccPath rest = picked->GetSketchOccPath();
    if (rest.IsEmpty() || !picked->GetSketch())
        return false;
    // Takes the instances being edited off the path, so that the first one left is the outermost
    // that is still closed. With a pick in A, B, C while A is edited, B is taken; with nothing
    // edited, A is.
    for (const TQuRef<KYxSketchInstance2>& edited : GetEditedPlace(*picked))
        rest.MakeRelativeTo(edited);
    // The pick lies directly in the instance being edited and so stands for itself.
    if (rest.IsEmpty())
        return false;

    VOxScenePath path = picked->GetPath();
    // Climbs from the picked object until the path ends with the node of the chosen instance. The
    // path runs empty if no such node is in it.
    for (; !path.IsEmpty(); path.Pop())
        if (const auto node = TQuRefCast<WUxRigidSetInstanceNode>(path.Top()); node && node->GetLogical() == rest[0])
            break;
    if (path.IsEmpty())
        return false;
    // The point goes from the picked object's coordinates through the scene into those of the
    // instance. With (1, 2, 0) in an object moved by 10 along x, the scene point is (11, 2, 0); in
    // an instance moved by 8 it becomes (3, 2, 0).
    const PkGePoint3d point = path.NetXform().inverse() * (picked->NetXform() * picked->ClosestPoint());
    auto instance = MakeCounted<QVxSketchRigidSetInstSelection>(rest[0]->GetPlanarSketch(), path, point);
    // The instance remembers which geometry led to it; an instance that was picked itself hands on
    // what it remembered.
    if (const auto geometry = DynamicCast<WUxSketchGeomSelection>(accepted))
        instance->SetSelectedInstanceGeom(geometry->GetSketchGeomOccGeom());
    else if (const auto same = DynamicCast<QVxSketchRigidSetInstSelection>(accepted))
        instance->SetSelectedInstanceGeom(same->GetSelectedInstanceGeom());
    result = instance;
    if (!m_countsHits)
        return true;
    // Picks in the same instance make separate selection objects, so they are matched by IsEqual
    // and not by address.
    const auto known = std::ranges::find_if(
        m_hits, [&](const auto& hit) { return hit.first->IsEqual(SmartPtr<VOxSelection>(instance)); });
    if (known == m_hits.end())
        m_hits.emplace_back(instance, 1);
    else
        ++known->second;
    return true;
}

void QVxSketchRigidSetInstFilter::GetSelectionsNotTotallyInFenceWindow(SmartPtr<ZOxSelectionSet> partial)
{
    // The totals are kept for this call only, since blocks may change between calls.
    std::map<TQuRef<WUxSketchNode>, size_t> known;
    for (const auto& [instance, count] : m_hits)
        if (const auto node = TQuRefCast<WUxRigidSetInstanceNode>(instance->GetPath().Top());
            node && count != CountPickable(node->GetInstanced(), known))
            partial->Add(instance);
}

bool QVxSketchRigidSetInstTypeFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto instance = DynamicCast<QVxSketchRigidSetInstSelection>(selection)) {
        // Asking has a side effect: the instance forgets the geometry through which it was picked
        // and stands for the whole.
        instance->SetSelectedInstanceGeom({});
        return true;
    }
    const auto geometry = DynamicCast<WUxSketchGeomSelection>(selection);
    const auto block = geometry ? TQuRefCast<KYxSketchRigidSetDef>(geometry->GetOwningSketch()) : nullptr;
    // Geometry in a block that isn't being edited is accepted too, since it can be translated into
    // its instance.
    return block && !IsEdited(*block);
}

bool QVxSketchRigidSetTypeFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    return IsActive() && selection && selection->IsA<QVxSketchRigidSetDefSelection>();
}

// A rectangle takes what lies in the sketch that is edited, and its blocks as a whole.
static const QVxAreaKinds s_areaKinds([](ZOxSelectionFilter& filter, const QVxSelectorState&) {
    filter.Add(MakeCounted<WUxCurveFilter>(WUxCurveFilter::AnyKind | WUxCurveFilter::OnActiveSketch));
    filter.Add(MakeCounted<WUxPointFilter>(WUxPointFilter::Cached | WUxPointFilter::OnActiveSketch));
    filter.Add(MakeCounted<WUxConstraintFilter>(WUxConstraintFilter::Any | WUxConstraintFilter::OnActiveSketch |
                                                WUxConstraintFilter::ExceptBars));
    filter.Add(MakeCounted<QVxTextFilter>(QVxTextFilter::OnActiveSketch));
    // Instances are admitted, but only within what is being edited; nested instances and flagged
    // geometry aren't excluded. The last argument turns on the counting of hits, without which no
    // instance would be reported as partial.
    filter.Add(MakeCounted<QVxSketchRigidSetInstFilter>(true, true, false, false, true));
    filter.Add(MakeCounted<QVxSketchRigidSetInstTypeFilter>());
});
