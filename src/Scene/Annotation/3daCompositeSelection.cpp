/*
 * Selects a composite annotation by holding one selection for each member that can be selected,
 * and hands drawing, extent and manipulator on to them. The constructor builds these members from
 * the composite's node and path, and a composite within a composite builds its own in turn. Two
 * static methods convert whole selection sets: one replaces members by their composite, the other
 * completes the members of each composite. Both collect a new list and put it into the set at the
 * end. Deleting and naming, in contrast, go to the composite annotation itself.
 */
#include "Scene/Annotation/3daCompositeSelection.h"

#include "QvSrv/Annotation/AnnotationReqs.h"
#include "Scene/Annotation/3daKinds.h"
#include "Scene/Annotation/Resources.h"
#include "ZOSrv/DocUtil.h"

#include <algorithm>
#include <set>

constinit const VOxSelectionRecord QVx3daCompositeSelection::kRecord{
    .type = 487, .name = MSG_ANNOTATION, .word = L"composite annotation", .rank = Point};

namespace {
// Members that BuildChildSceneSelection refuses are left out, so the list can be shorter than the
// composite's and even empty.
ZOxSelectionSet::List SelectMembers(const QVx3DAnnotationNode* node, VOxScenePath component)
{
    ZOxSelectionSet::List members;
    const auto* composite = dynamic_cast<const QVx3daCompositeNode*>(node);
    if (!composite || component.IsEmpty())
        return members;
    // Nodes of members stand beside the composite's node, not below it. Its node is therefore
    // taken off the path, and each member's takes its place for one round: from a/composite the
    // path becomes a/member1, then a/member2.
    component.Pop();
    for (const TQuRef<QVx3DAnnotationNode>& member : composite->GetMembers()) {
        component.Push(member);
        if (const SmartPtr<VOxSelection> selection = QVx3daCompositeSelection::BuildChildSceneSelection(component))
            members.push_back(selection);
        component.Pop();
    }
    return members;
}
} // namespace

QVx3daCompositeSelection::QVx3daCompositeSelection(QVx3DAnnotationNode* node, const VOxScenePath& path,
                                                   const PkGePoint3d& point)
    : QVx3daSelection(node, path, point), m_members(SelectMembers(node, path))
{
}

SmartPtr<VOxSelection> QVx3daCompositeSelection::BuildChildSceneSelection(const VOxScenePath& path)
{
    const auto node = TQuRefCast<QVx3DAnnotationNode>(path.Top());
    if (!node)
        return nullptr;
    // Composites are handled before the table of kinds is asked. Their constructor comes back here
    // for each member.
    if (TQuRefCast<QVx3daCompositeNode>(node))
        return MakeCounted<QVx3daCompositeSelection>(node.get(), path, PkGePoint3d::kOrigin);
    const QVx3daKind* kind = QVx3daKind::Of(*node);
    if (!kind || kind->type == ZEx3daType::DatumTarget || *kind->selection == typeid(QVxWeldSymbolSelection))
        return nullptr;
    return kind->pick(node.get(), path, PkGePoint3d::kOrigin);
}

void QVx3daCompositeSelection::AdjustChildrenToComposite(const SmartPtr<ZOxSelectionSet>& set)
{
    if (!set || set->IsEmpty())
        return;
    ZOxSelectionSet::List adjusted;
    // The place is part of the key because one annotation can be shown at several places, for
    // instance in two occurrences of a component. Each place then gets its own composite.
    std::set<std::pair<std::vector<TQuRef<VOxSceneNode>>, TQuRef<ZEx3DAnnotation>>> covered; // where they stand
    for (const SmartPtr<ZOxSelection>& each : set->GetSelections()) {
        const auto annotation = DynamicCast<QVx3daSelection>(each);
        VOxScenePath path;
        const TQuRef<QVx3daCompositeNode> composite = annotation ? annotation->GetCompositeNode(&path) : nullptr;
        if (!composite) {
            adjusted.push_back(each);
            continue;
        }
        const std::vector<TQuRef<VOxSceneNode>> place(path.begin(), path.end());
        // An earlier member has already brought in the composite for this place. With m1 and m2 in
        // composite c, the set m1, x, m2 becomes c, x.
        if (covered.contains({place, annotation->GetAnnotation()}))
            continue;
        adjusted.push_back(MakeCounted<QVx3daCompositeSelection>(composite.get(), path, PkGePoint3d::kOrigin));
        // All members are noted, not just the selected ones, so whichever comes later in the set
        // is dropped.
        for (const TQuRef<ZEx3DAnnotation>& member : composite->GetComposite()->GetMembers())
            covered.insert({place, member});
    }
    set->SetSelections(std::move(adjusted));
}

void QVx3daCompositeSelection::AdjustSelectionSet(const SmartPtr<ZOxSelectionSet>& set)
{
    if (!set || set->IsEmpty())
        return;
    // A copy, because the loop looks up members in the set as it was at the start.
    const ZOxSelectionSet::List present = set->GetSelections();
    ZOxSelectionSet::List adjusted;
    for (const SmartPtr<ZOxSelection>& each : present) {
        // This selection was already added along with another member of its composite. For m1, m2
        // in the set and a composite of m1 to m3, the first round adds m3, m2, m1, and the second
        // finds m2 here.
        if (std::ranges::find(adjusted, each) != adjusted.end())
            continue;
        const auto annotation = DynamicCast<QVx3daSelection>(each);
        VOxScenePath path;
        const TQuRef<QVx3daCompositeNode> composite = annotation ? annotation->GetCompositeNode(&path) : nullptr;
        if (!composite) {
            adjusted.push_back(each);
            continue;
        }
        // As in SelectMembers, the composite's node gives way to those of its members.
        path.Pop();
        std::vector<TQuRef<QVx3DAnnotationNode>> nodes = composite->GetMembers();
        std::ranges::reverse(nodes);
        for (const TQuRef<QVx3DAnnotationNode>& node : nodes) {
            path.Push(node);
            // A selection already in the set is reused rather than made again. It keeps what it
            // knows, and the test at the top of the outer loop can recognise it. Node and path
            // must both agree, since the same node may be reached by another path.
            const auto known = std::ranges::find_if(present, [&](const SmartPtr<ZOxSelection>& other) {
                const auto member = DynamicCast<QVx3daSelection>(other);
                return member && member->GetNode() == node && member->GetPath() == path;
            });
            if (known != present.end())
                adjusted.push_back(*known);
            else if (const SmartPtr<VOxSelection> made = BuildChildSceneSelection(path))
                adjusted.push_back(made);
            path.Pop();
        }
    }
    set->SetSelections(std::move(adjusted));
}

TQuRef<ZEx3DCompositeAnnotation> QVx3daCompositeSelection::GetComposite() const
{
    const auto node = TQuRefCast<QVx3daCompositeNode>(GetNode());
    return node ? node->GetComposite() : nullptr;
}

SmartPtr<VOxSelection> QVx3daCompositeSelection::GetFirstMember() const
{
    return m_members.empty() ? nullptr : DynamicCast<VOxSelection>(m_members.front());
}

bool QVx3daCompositeSelection::IsThere() const
{
    return VOxSelection::IsThere() && GetComposite();
}

bool QVx3daCompositeSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The cast also turns away null. Members are compared in pairs, so a different number or order
    // makes the selections unequal.
    const auto* composite = dynamic_cast<const QVx3daCompositeSelection*>(other.get());
    return composite && VOxSelection::IsEqual(other) &&
           std::ranges::equal(
               m_members, composite->m_members,
               [](const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) { return a->IsEqual(b); });
}

bool QVx3daCompositeSelection::ExcludeManipulatorFromIsEqual() const
{
    // Has to follow the same member as GetManipulator, so that the answer fits the manipulator in
    // use. Without members the base decides.
    const SmartPtr<VOxSelection> first = GetFirstMember();
    return first ? first->ExcludeManipulatorFromIsEqual() : VOxSelection::ExcludeManipulatorFromIsEqual();
}

VOxManipulator* QVx3daCompositeSelection::GetManipulator() const
{
    const SmartPtr<VOxSelection> first = GetFirstMember();
    return first ? first->GetManipulator() : nullptr;
}

void QVx3daCompositeSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // The composite draws nothing of its own, so without members nothing appears.
    for (const SmartPtr<ZOxSelection>& member : m_members)
        if (const auto scene = DynamicCast<VOxSelection>(member))
            scene->Draw(context, isPreview);
}

BBox QVx3daCompositeSelection::BoundingBox() const
{
    // Stays an empty box when there are no members.
    BBox box;
    for (const SmartPtr<ZOxSelection>& member : m_members)
        if (const auto scene = DynamicCast<VOxSelection>(member))
            box.Extend(scene->BoundingBox());
    return box;
}

bool QVx3daCompositeSelection::CanDelete() const
{
    const TQuRef<ZEx3DCompositeAnnotation> composite = GetComposite();
    // Deleting takes the members along, so a single one that belongs to a tolerance feature
    // forbids it. The composite must also be in the active document.
    return composite && KAxDocUtil::DocumentOf(composite) == KAxDocUtil::GetActiveServerDocument() &&
           std::ranges::none_of(composite->GetMembers(), [](const TQuRef<ZEx3DAnnotation>& each) {
               return ZEx3daToleranceFeature::Of(each) != nullptr;
           });
}

JAxResult QVx3daCompositeSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    // The composite is passed on unchecked; CanDelete is the place that tests for null.
    request = MakeCounted<QVx3daDeleteRequest>(GetComposite());
    return {};
}

KUxPathedObject QVx3daCompositeSelection::OnTarget() const
{
    const TQuRef<ZEx3DCompositeAnnotation> composite = GetComposite();
    if (!composite)
        return {};
    // The path is bound to the database of the composite, so the composite must be known before
    // the path can be converted.
    KUxPath path(TQu::DatabaseOf(composite));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(composite, kObjectType)};
}

std::wstring QVx3daCompositeSelection::GetNameInModel() const
{
    return GetComposite() ? GetComposite()->GetName() : std::wstring();
}
