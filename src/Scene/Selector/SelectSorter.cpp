#include "Scene/Selector/SelectSorter.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Selection/CustomGraphicsSelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "Scene/Selector/SelectionType.h"
#include "VO/Manipulator.h"
#include "VOData/PrimAttr.h"
#include "VOData/Selection.h"

#include <optional>

namespace {
// Dimensions, notes and symbols are drawn over faces, also while their sketch isn't edited, and every text over edges
// too.
double FindKind(const VOxSelection& selection)
{
    const double kind = selection.Classify();
    if (selection.IsOnText())
        return std::min(kind, double(VOxSelection::Curve) - 0.5);
    const bool isOverFaces = selection.IsKindOf(WUxDimensionSelection::SelectionTypeID()) ||
                             selection.IsKindOf(QVxSelectionType::Annotation);
    return isOverFaces ? std::min(kind, double(VOxSelection::Face) - 0.5) : kind;
}

// Of a dimension.
bool IsOnValue(const SmartPtr<ZOxSelection>& selection)
{
    const auto scene = DynamicCast<VOxSelection>(selection);
    return scene && scene->IsOnText() &&
           (scene->IsKindOf(WUxDimensionSelection::SelectionTypeID()) ||
            scene->IsKindOf(QVxSelectionType::FeatureDimension));
}

// What the order looks at, worked out once for each candidate.
struct Rank
{
    explicit Rank(const SmartPtr<ZOxSelection>& selection, const PkGePoint3d& viewpoint)
        : scene(dynamic_cast<VOxSelection*>(selection.get()))
    {
        if (!scene)
            return;
        worldPoint = scene->ClosestPoint();
        worldPoint.transformBy(scene->NetXform());
        distance = viewpoint.distanceTo(worldPoint);
        const VOxManipulator* manipulator = scene->GetManipulator();
        const bool hasManipulator = manipulator && !manipulator->CanBeHidden();
        isOnText = scene->IsOnText();
        isGrip = hasManipulator || isOnText;
        kind = FindKind(*scene);
        rank = hasManipulator ? double(manipulator->GetClass()) : kind;
    }

    VOxSelection* scene; // null: something else, which comes last
    PkGePoint3d worldPoint;
    double distance = 0;
    bool isOnText = false;
    bool isGrip = false; // or a text: it counts before its distance does
    double kind = 0;     // of selection, from points to annotations
    double rank = 0;
};

std::optional<bool> CompareGrips(const Rank& a, const Rank& b)
{
    constexpr auto isLine = [](const Rank& rank) {
        return !rank.isOnText && (rank.scene->IsKindOf(WUxDimensionSelection::SelectionTypeID()) ||
                                  rank.scene->IsKindOf(QVxSelectionType::FeatureDimension) ||
                                  rank.scene->IsKindOf(QVxSelectionType::Annotation));
    };
    if ((a.isOnText && isLine(b)) || (b.isOnText && isLine(a)))
        return a.isOnText; // a text is seen over the lines of another one
    if (a.isGrip == b.isGrip)
        return {};
    return a.kind != b.kind ? a.kind < b.kind : a.isGrip;
}

// Of things in the same place the one that is seen over the others is taken, which has the lowest number here: a work
// axis before the edge on which it lies, a work point before its corner, but a face before the work plane in it.
int FindLayer(const VOxSelection& selection)
{
    if (selection.IsKindOf(QVxSelectionType::WorkAxis) || selection.IsKindOf(QVxSelectionType::WorkPoint))
        return 0;
    return selection.IsKindOf(QVxSelectionType::WorkPlane) ? 2 : 1;
}

bool CompareDistances(const Rank& a, const Rank& b, const VOxToleranceFigurer& toleranceFigurer)
{
    constexpr auto areEdgeAndCurve = [](const Rank& one, const Rank& other) {
        return one.scene->IsKindOf(QIxEdgeSelection::SelectionTypeID()) &&
               other.scene->IsKindOf(WUxCurveSelection::SelectionTypeID());
    };
    if (std::abs(a.distance - b.distance) <= toleranceFigurer.GetTolerance(a.worldPoint)) {
        if (a.rank != b.rank)
            return a.rank < b.rank;
        // A sketch lies in the edges that were made from it, and its circles may look the other way.
        if (areEdgeAndCurve(a, b) || areEdgeAndCurve(b, a))
            return areEdgeAndCurve(a, b);
    }
    // Where one lies in the other, rounding would decide which is nearer.
    constexpr double kRounding = 1e-7;
    const int layer = FindLayer(*a.scene), otherLayer = FindLayer(*b.scene);
    if (std::abs(a.distance - b.distance) < kRounding && layer != otherLayer)
        return layer < otherLayer;
    return a.distance < b.distance;
}
} // namespace

void QVxSelectSorter::SetViewpoint(const PkGePoint3d& viewpoint, const VOxToleranceFigurer& toleranceFigurer)
{
    m_viewpoint = viewpoint;
    m_toleranceFigurer = toleranceFigurer;
}

// Nearly equal distances count as equal, which is no order that a general sort could use: A may be as near as B, and B
// as near as C, but A nearer than C. Inserting each candidate before the last one that it precedes keeps all neighbours
// right. A grip or a text also passes a corner that a face before it hides.
void QVxSelectSorter::Sort(SmartPtr<ZOxSelectionSet> candidates)
{
    struct Entry
    {
        SmartPtr<ZOxSelection> selection;
        Rank rank;
    };
    std::vector<Entry> sorted;
    for (const SmartPtr<ZOxSelection>& selection : candidates->GetSelections())
        sorted.push_back({selection, Rank(selection, m_viewpoint)});
    std::stable_sort(sorted.begin(), sorted.end(), [](const Entry& a, const Entry& b) {
        return (a.rank.scene != nullptr) != (b.rank.scene != nullptr) ? a.rank.scene != nullptr
                                                                      : a.rank.distance < b.rank.distance;
    });
    for (size_t i = 1; i < sorted.size() && sorted[i].rank.scene; ++i) {
        const Rank& after = sorted[i].rank;
        size_t place = i;
        for (size_t j = i; j > 0; --j) {
            const Rank& before = sorted[j - 1].rank;
            const auto byGrip = CompareGrips(after, before);
            if (byGrip ? *byGrip : CompareDistances(after, before, m_toleranceFigurer))
                place = j - 1;
            else if (!after.isGrip)
                break;
        }
        std::rotate(sorted.begin() + place, sorted.begin() + i, sorted.begin() + i + 1);
    }

    ZOxSelectionSet::List selections;
    for (Entry& entry : sorted)
        selections.push_back(std::move(entry.selection));
    candidates->SetSelections(std::move(selections));
    // A handle comes before the point at its tip, this before a dimension that begins there, and that before the
    // handle. The user has asked for the handle.
    if (DynamicCast<J4xPointSelection>(candidates->GetFirst()))
        PutFirst(candidates, {QVxSelectionType::SplineHandle});
    if (!IsOnValue(candidates->GetFirst())) // which is drawn over sections, too
        PutFirst(candidates, {QVxSelectionType::ComputedSection});
    PutFirst(candidates, {QVxSelectionType::CenterOfGravity, QVxSelectionType::CenterOfGravityPoint});
}

bool QVxSelectSorter::Compare(const SmartPtr<ZOxSelection>& first, const SmartPtr<ZOxSelection>& second) const
{
    const Rank a(first, m_viewpoint), b(second, m_viewpoint);
    if (!a.scene || !b.scene)
        return a.scene && !b.scene;
    if (!VOxPrimAttrCtx::GetForceSelectable())
        if (const auto byGrip = CompareGrips(a, b))
            return *byGrip;

    const bool isAnnotation = a.scene->IsKindOf(QVxSelectionType::Annotation);
    if (isAnnotation != b.scene->IsKindOf(QVxSelectionType::Annotation))
        return isAnnotation;
    if (isAnnotation && a.rank != b.rank && a.scene->GetPath() == b.scene->GetPath())
        return a.rank < b.rank;
    return CompareDistances(a, b, m_toleranceFigurer);
}

void QVxSelectSorter::PutFirst(const SmartPtr<ZOxSelectionSet>& sorted, std::initializer_list<int32_t> types)
{
    ZOxSelectionSet::List selections = sorted->GetSelections();
    const auto found = std::ranges::find_if(selections, [&](const SmartPtr<ZOxSelection>& selection) {
        return std::ranges::any_of(types, [&](int32_t type) { return selection->IsKindOf(type); });
    });
    if (found == selections.end())
        return;
    std::rotate(selections.begin(), found, found + 1);
    sorted->SetSelections(std::move(selections));
}

bool QVxSelectSorter::IsBurnThrough(const SmartPtr<ZOxSelection>& selection)
{
    const auto graphics = DynamicCast<VOxCustomGraphicsSelection>(selection);
    return graphics && graphics->IsBurnThrough();
}
