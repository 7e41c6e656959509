// What the commands for interfaces know of the one that the user defines: its type, solution and value, what may be
// picked for it, and the request that makes it of the picks.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/Interface/InterfaceRequests.h"
#include "QvSrv/Selection/GeomUtil.h"

#include <array>

class KYxUnitManager;
class ZOxSelectionFilter;

class QVxInferenceEngine
{
public:
    using EType = KYxAssyTypes::KYxAssyConstrType;

    // --- Picks
    // Those of an interface are in the first set.
    void Reset(const SmartPtr<ZOxSelectionSet>& first, const SmartPtr<ZOxSelectionSet>& second,
               const SmartPtr<ZOxSelectionSet>& third, EType type);
    SmartPtr<ZOxSelection> GetFrontSelection(size_t index) const;               // null without a pick
    void InferSelections(size_t index, const SmartPtr<ZOxSelectionSet>& picks); // takes out what the type doesn't take
    void RevalidateSelections();                                                // the same for all sets

    // Bits of KYxInterfaceUtil::EGeometryKind.
    uint32_t GetGeometryKinds(size_t index) const;
    // From now on only what belongs to the component of the pick can be picked. False when it belongs to none.
    bool AddPickComponentFirstFilter(ZOxSelectionFilter& filter, const SmartPtr<ZOxSelection>& pick) const;

    // Interfaces are defined, not constraints between components.
    bool GetIsJoinpin() const { return m_isJoinpin; }
    void SetIsJoinpin(bool isJoinpin) { m_isJoinpin = isJoinpin; }

    // --- Type and solution
    EType GetConstraintType() const { return m_type; }
    void SetConstraintType(EType type) { m_type = type; }
    QVxGeomUtil::EAngleSolution GetAngleSolution() const { return m_angleSolution; }
    void SetAngleSolution(QVxGeomUtil::EAngleSolution solution) { m_angleSolution = solution; }
    QVxGeomUtil::MateDirection GetMateDirection() const { return m_mateDirection; }
    void SetMateDirection(QVxGeomUtil::MateDirection direction) { m_mateDirection = direction; }
    bool IsMateOpposedSolution() const { return m_isMateOpposed; }
    void SetMateOpposedSolution(bool isOpposed) { m_isMateOpposed = isOpposed; }
    bool IsTangentOutsideSolution() const { return m_isTangentOutside; }
    void SetTangentOutsideSolution(bool isOutside) { m_isTangentOutside = isOutside; }
    bool IsInsertOpposedSolution() const { return m_isInsertOpposed; }
    void SetInsertOpposedSolution(bool isOpposed) { m_isInsertOpposed = isOpposed; }
    bool IsSymmetryAlignedSolution() const { return m_isSymmetryAligned; }
    void SetSymmetryAlignedSolution(bool isAligned) { m_isSymmetryAligned = isAligned; }
    bool IsMotionForwardSolution() const { return m_isMotionForward; }
    void SetMotionForwardSolution(bool isForward) { m_isMotionForward = isForward; }
    bool GetLockRotation() const { return m_locksRotation; }
    void SetLockRotation(bool locks) { m_locksRotation = locks; }
    bool IsVectorSelectionFlipped(size_t index) const { return m_isFlipped[index]; }
    void FlipVectorSelection(size_t index, bool isFlipped) { m_isFlipped[index] = isFlipped; }

    // --- Value: texts as they are typed
    const std::wstring& GetModifier() const { return m_modifier; }
    void SetModifier(const std::wstring& text) { m_modifier = text; }
    const std::wstring& GetMinLimit() const { return m_limits.minimum; }
    void SetMinLimit(const std::wstring& text) { m_limits.minimum = text; }
    const std::wstring& GetMaxLimit() const { return m_limits.maximum; }
    void SetMaxLimit(const std::wstring& text) { m_limits.maximum = text; }
    bool GetUseNominal() const { return m_limits.usesNominal; }
    void SetUseNominal(bool uses) { m_limits.usesNominal = uses; }
    bool GetUseMinLimit() const { return m_limits.usesMinimum; }
    void SetUseMinLimit(bool uses) { m_limits.usesMinimum = uses; }
    bool GetUseMaxLimit() const { return m_limits.usesMaximum; }
    void SetUseMaxLimit(bool uses) { m_limits.usesMaximum = uses; }

    // Of new interfaces, in the units of the document.
    static std::wstring DefaultMateModifier(const TQuRef<KYxUnitManager>& units);
    static std::wstring DefaultAngleModifier(const TQuRef<KYxUnitManager>& units);
    static std::wstring DefaultRtnRtnModifier(const TQuRef<KYxUnitManager>& units);
    static std::wstring DefaultRtnTrnModifier(const TQuRef<KYxUnitManager>& units); // for each turn

    // --- The result
    // Adds the interface, or changes the one with the id. Null without a pick.
    SmartPtr<ZOxChangeRequest> GetInterfaceRequest(const std::wstring& modifier,
                                                   const QVxJoinpinModifierLimitsData& limits, const std::wstring& name,
                                                   const std::vector<std::wstring>& matchNames, bool isSuppressed) const
    {
        return GetInterfaceRequest(modifier, limits, {}, name, matchNames, isSuppressed);
    }
    SmartPtr<ZOxChangeRequest> GetInterfaceRequest(const std::wstring& modifier,
                                                   const QVxJoinpinModifierLimitsData& limits, const KYxInterfaceId& id,
                                                   const std::wstring& name,
                                                   const std::vector<std::wstring>& matchNames,
                                                   bool isSuppressed) const;

    // From the coordinates of the pick's point to those of the edited component.
    static PkGeMatrix3d ToComponent(const SmartPtr<ZOxSelection>& pick);

    // --- For other modules
    size_t GetCurrentSelectionIndex() const { return m_current; } // of the set that was picked for last

private:
    bool Takes(const SmartPtr<ZOxSelection>& pick) const;
    bool HasSecondSolution() const;

    std::array<SmartPtr<ZOxSelectionSet>, 3> m_sets;
    size_t m_current = 0;
    bool m_isJoinpin = false;
    EType m_type = KYxAssyTypes::Mate;
    QVxGeomUtil::EAngleSolution m_angleSolution = QVxGeomUtil::EAngleSolution::Directed;
    QVxGeomUtil::MateDirection m_mateDirection = QVxGeomUtil::MateDirection::Undirected;
    bool m_isMateOpposed = true;
    bool m_isTangentOutside = true; // nobody wants the pin in the plate
    bool m_isInsertOpposed = true;
    bool m_isSymmetryAligned = false;
    bool m_isMotionForward = true;
    bool m_locksRotation = false;
    std::array<bool, 3> m_isFlipped{};
    std::wstring m_modifier;
    QVxJoinpinModifierLimitsData m_limits;
};
