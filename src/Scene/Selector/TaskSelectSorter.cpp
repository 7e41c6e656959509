/*
 * Orders competing pick candidates to suit the kind of command that is running. In each Compare
 * the rules are tried from top to bottom, the first that applies decides, and pairs that none
 * covers go to the base class. The Sort overrides let the base class order the whole set and then
 * correct its front through PutBefore, so both steps work on the same set in place.
 */
#include "Scene/Selector/TaskSelectSorter.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/SheetMetal/UnfoldRefoldSelection.h"
#include "QvSrv/SheetMetal/Util.h"
#include "Scene/Selector/SelectionType.h"
#include "ky/Browser/BrowserCollector.h"

namespace {

using namespace QVxSelectionType;
const int32_t Body = QIxBodySelection::SelectionTypeID();
const int32_t Edge = QIxEdgeSelection::SelectionTypeID();
const int32_t Face = QIxFaceSelection::SelectionTypeID();
const int32_t Feature = QIxFeatureSelection::SelectionTypeID();

// A null selection is of no type, so callers need not check for it.
bool Is(const SmartPtr<ZOxSelection>& selection, std::initializer_list<int32_t> types)
{
    return selection &&
           std::any_of(types.begin(), types.end(), [&](int32_t type) { return selection->IsKindOf(type); });
}

// What sheet metal makes of several steps can be picked as a whole, beside each of them.
bool IsOfSheetMetal(const QIxBrowserCollectorSelection& entry)
{
    const auto feature = TQuRefCast<KYxCompositeFeature>(entry.GetCollector());
    return entry.IsA<ZUxUnfoldRefoldSelection>() || (feature && ZUxUtil::HasPickableSteps(feature->GetTemplateGUID()));
}

// Whether the first is such a whole, and the second one of its steps.
bool Holds(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b)
{
    const auto entry = DynamicCast<QIxBrowserCollectorSelection>(a);
    const auto feature = DynamicCast<QIxFeatureSelection>(b);
    // Collector and feature are both checked before the last operand dereferences them.
    return entry && feature && entry->GetCollector() && feature->Feature() && IsOfSheetMetal(*entry) &&
           entry->GetCollector()->Holds(*feature->Feature());
}

// Where the order begins with something that stands for the wanted kind, the first one of that kind goes before it.
void PutBefore(int32_t competitor, const SmartPtr<ZOxSelectionSet>& sorted, std::initializer_list<int32_t> wanted)
{
    // Looks at the very first candidate alone. If that is of some other kind, the order stays as
    // sorted.
    if (Is(sorted->GetFirst(), {competitor}))
        QVxSelectSorter::PutFirst(sorted, wanted);
}

} // namespace

void QVxFaceTasksSelectSorter::Sort(SmartPtr<ZOxSelectionSet> candidates)
{
    QVxSelectSorter::Sort(candidates);
    // For example, Feature, Edge, Face has its face moved to the front, although Compare has no
    // rule for a face against an edge.
    PutBefore(Feature, candidates, {Face});
}

bool QVxFaceTasksSelectSorter::Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const
{
    if (IsBurnThrough(a) || IsBurnThrough(b))
        return IsBurnThrough(a);
    if (Is(a, {GeometricConstraint}) || Is(b, {GeometricConstraint}))
        return Is(a, {GeometricConstraint});
    // Applies to mixed pairs only; two faces or two features go on to the rules below.
    if ((Is(a, {Face}) && Is(b, {Feature})) || (Is(b, {Face}) && Is(a, {Feature})))
        return Is(a, {Face});
    // The negation puts component interfaces behind other candidates, where the feature sorter
    // puts them in front.
    if (Is(a, {ComponentInterface}) || Is(b, {ComponentInterface}))
        return !Is(a, {ComponentInterface});
    return QVxSelectSorter::Compare(a, b);
}

void QVxFeatureTasksSelectSorter::Sort(SmartPtr<ZOxSelectionSet> candidates)
{
    QVxSelectSorter::Sort(candidates);
    PutBefore(Face, candidates, {Feature, BrowserCollector, ComponentInterface});
}

bool QVxFeatureTasksSelectSorter::Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const
{
    if ((Is(a, {Face, Edge}) && Is(b, {Feature, BrowserCollector})) ||
        (Is(b, {Face, Edge}) && Is(a, {Feature, BrowserCollector})))
        return Is(a, {Feature, BrowserCollector});
    // The whole goes before its own steps; unrelated pairs go on.
    if (Holds(a, b) || Holds(b, a))
        return Holds(a, b);
    if (Is(a, {ComponentInterface}) || Is(b, {ComponentInterface}))
        return Is(a, {ComponentInterface});
    return QVxSelectSorter::Compare(a, b);
}

void QVxAnnotationTasksSelectSorter::Sort(SmartPtr<ZOxSelectionSet> candidates)
{
    QVxSelectSorter::Sort(candidates);
    PutBefore(Face, candidates, {Annotation});
}

bool QVxAMComponentSelectSorter::Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const
{
    // Burn-through picks outrank whatever the base class would prefer.
    if (IsBurnThrough(a) || IsBurnThrough(b))
        return IsBurnThrough(a);
    return QVxSelectSorter::Compare(a, b);
}

bool QVxSelectionPreferencesTasksSelectSorter::Compare(const SmartPtr<ZOxSelection>& a,
                                                       const SmartPtr<ZOxSelection>& b) const
{
    // Preferences for a part and for an assembly map to the same selection type, so either of them
    // ranks a face or an edge alike. BurnThroughGraphics has no entry because it is no selection
    // type and is handled in the loop.
    static const std::map<int32_t, int32_t> kTypes{{Bodies, Body}, {BodiesOfAssembly, Body},
                                                   {Faces, Face},  {FacesOfAssembly, Face},
                                                   {Edges, Edge},  {EdgesOfAssembly, Edge}};
    // The first preference that tells the two apart decides. With Edges before Faces, an edge
    // beats a face at the first step; two faces are equal at both steps and are left to the base
    // class. Values that are not in the map are passed over.
    for (const int32_t preference : m_preferences) {
        if (preference == BurnThroughGraphics && (IsBurnThrough(a) || IsBurnThrough(b)))
            return IsBurnThrough(a);
        if (const auto type = kTypes.find(preference);
            type != kTypes.end() && Is(a, {type->second}) != Is(b, {type->second}))
            return Is(a, {type->second});
    }
    return QVxSelectSorter::Compare(a, b);
}
