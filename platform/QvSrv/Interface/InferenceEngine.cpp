/*
 * Keeps the choices for an interface while it is being defined, filters the picks by them and
 * makes the change request from both. Reset stores the selection sets and the type,
 * InferSelections and RevalidateSelections remove what Takes refuses, and GetInterfaceRequest
 * builds the definition from the first pick of the first set. Setting another type or solution
 * doesn't touch the sets by itself, so they have to be revalidated after it.
 */
#include "QvSrv/Interface/InferenceEngine.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "QvSrv/WorkFeature/CGSelectUtil.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "VOData/FilterItem.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Component/Component.h"

// --- Picks -----------------------------------------------------------------------------------------------------------

void QVxInferenceEngine::Reset(const SmartPtr<ZOxSelectionSet>& first, const SmartPtr<ZOxSelectionSet>& second,
                               const SmartPtr<ZOxSelectionSet>& third, EType type)
{
    // Assigning a fresh engine restores the defaults of the solutions, flips, value and limits.
    // Only the joinpin flag has to outlast that, so it is put aside first.
    const bool isJoinpin = m_isJoinpin;
    *this = {};
    m_isJoinpin = isJoinpin;
    m_sets = {first, second, third};
    m_type = type;
}

SmartPtr<ZOxSelection> QVxInferenceEngine::GetFrontSelection(size_t index) const
{
    return m_sets[index] ? m_sets[index]->GetFirst() : nullptr;
}

uint32_t QVxInferenceEngine::GetGeometryKinds(size_t) const
{
    // The index isn't used: the sets share one answer, which depends on the type and on whether a
    // mate is opposed.
    return KYxInterfaceUtil::GetGeometryKinds(KYxInterfaceUtil::FromConstraintType(m_type, m_isMateOpposed));
}

bool QVxInferenceEngine::Takes(const SmartPtr<ZOxSelection>& pick) const
{
    // The order of the tests matters: geometry is only fetched when the pick leads to a node, so
    // past the geometry test the node can be dereferenced. Sharing one bit with the accepted kinds
    // is enough, but a pick from a foreign place is refused even then.
    const KYxWorkReference reference = QVxReferenceUtil::MakeReference(pick);
    const std::unique_ptr<PkGeEntity3d> geometry = reference.node ? QVxCGSelectUtil::GetPkGeRep(pick) : nullptr;
    return geometry && KYxInterfaceUtil::GetGeometryKind(*geometry) & GetGeometryKinds(0) &&
           !QVxCGRequestBuilder::GetInputPlace(pick, KYxComponent::Of(*reference.node)).isForeign;
}

void QVxInferenceEngine::InferSelections(size_t index, const SmartPtr<ZOxSelectionSet>& picks)
{
    m_current = index;
    for (const SmartPtr<ZOxSelection>& pick : ZOxSelectionSet::List(picks->GetSelections()))
        if (!Takes(pick))
            picks->Remove(pick);
}

void QVxInferenceEngine::RevalidateSelections()
{
    // InferSelections makes the set it works on the current one. Without putting the index back, a
    // pass over three filled sets would leave 2 there, though the user may have picked for set 0.
    const size_t current = m_current;
    for (size_t i = 0; i < m_sets.size(); ++i)
        if (m_sets[i])
            InferSelections(i, m_sets[i]);
    m_current = current;
}

bool QVxInferenceEngine::AddPickComponentFirstFilter(ZOxSelectionFilter& filter,
                                                     const SmartPtr<ZOxSelection>& pick) const
{
    const auto* util = TQu::StaticInterfaceSet().Find<QOxOccurrenceSelectionUtil>(JAxGuidForQOxOccurrenceSelectionUtil);
    const auto inScene = VOxToSceneSelection(pick);
    // Without the util or a pick in the scene there is no component; the filter then stays as it
    // was and the answer is false.
    const SmartPtr<VOxSelection> component =
        util && inScene ? util->MakeOccurrenceSelection(inScene->GetPath()) : nullptr;
    if (component)
        filter.Add(MakeCounted<VOxEntityFilterItem>(component, true));
    return bool(component);
}

// --- Value -----------------------------------------------------------------------------------------------------------

namespace {
std::wstring WriteIn(const TQuRef<KYxUnitManager>& units, const KYxUnitSimple& unit, double count)
{
    // The count is in the given unit, while the display call gets an internal value. For a unit
    // with a factor of 10, a count of 1 is handed over as 10.
    return KYxUnitUtil::ConvertAndDisplayDouble(KYxUnitContext(units), nullptr, unit, count * unit.InternalFactor());
}
} // namespace

std::wstring QVxInferenceEngine::DefaultMateModifier(const TQuRef<KYxUnitManager>& units)
{
    return WriteIn(units, units->System().Length(), 0);
}

std::wstring QVxInferenceEngine::DefaultAngleModifier(const TQuRef<KYxUnitManager>& units)
{
    return WriteIn(units, units->System().Angle(), 0);
}

std::wstring QVxInferenceEngine::DefaultRtnRtnModifier(const TQuRef<KYxUnitManager>&)
{
    // A ratio between two rotations has no unit, so the manager isn't asked.
    return L"1";
}

std::wstring QVxInferenceEngine::DefaultRtnTrnModifier(const TQuRef<KYxUnitManager>& units)
{
    return WriteIn(units, units->System().Length(), 1);
}

// --- The result ------------------------------------------------------------------------------------------------------

PkGeMatrix3d QVxInferenceEngine::ToComponent(const SmartPtr<ZOxSelection>& pick)
{
    const auto inScene = VOxToSceneSelection(pick);
    // Read from the right: the net transform of the pick comes first, then the step into the space
    // of the edited part. A pick that isn't in the scene keeps its coordinates.
    return inScene ? QVxCGRequestBuilder::ToEditedPartsSpace() * inScene->NetXform() : PkGeMatrix3d::kIdentity;
}

bool QVxInferenceEngine::HasSecondSolution() const
{
    // Only the flag that goes with the type counts. For motions it counts in reverse: forward, the
    // default, gives false. Mates end in the default branch because their opposed solution is
    // already part of the interface type.
    switch (m_type) {
    case KYxAssyTypes::Tangent:
        return m_isTangentOutside;
    case KYxAssyTypes::Insert:
        return m_isInsertOpposed;
    case KYxAssyTypes::RotationRotation:
    case KYxAssyTypes::RotationTranslation:
    case KYxAssyTypes::TranslationTranslation:
        return !m_isMotionForward;
    default:
        return false;
    }
}

SmartPtr<ZOxChangeRequest> QVxInferenceEngine::GetInterfaceRequest(const std::wstring& modifier,
                                                                   const QVxJoinpinModifierLimitsData& limits,
                                                                   const KYxInterfaceId& id, const std::wstring& name,
                                                                   const std::vector<std::wstring>& matchNames,
                                                                   bool isSuppressed) const
{
    const SmartPtr<ZOxSelection> pick = GetFrontSelection(0);
    // The pick is tested again because the type may have changed since it was taken. Takes also
    // ensures the node that is dereferenced below.
    if (!pick || !Takes(pick))
        return nullptr;
    const KYxWorkReference reference = QVxReferenceUtil::MakeReference(pick);
    const QVxCGInputPlace place = QVxCGRequestBuilder::GetInputPlace(pick, KYxComponent::Of(*reference.node));
    // The point is stored in the coordinates of the component, while the geometry stays as picked
    // and its path goes along separately; the request resolves the two when it runs. Only the flip
    // of the first set matters here.
    return MakeCounted<QVxAtomicInterfaceReq>(
        KYxCompInterfaceConstraint::Definition{
            .name = name,
            .type = KYxInterfaceUtil::FromConstraintType(m_type, m_isMateOpposed),
            .isSecondSolution = HasSecondSolution(),
            .isFlipped = m_isFlipped[0],
            .geometry = reference,
            .point = ToComponent(pick) * pick->ClosestPoint(),
            .value = modifier,
            .limits = limits,
            .matchNames = matchNames,
            .isSuppressed = isSuppressed,
        },
        place.path, id);
}
