// The properties of a section that closed loops of a sketch bound, and how they are written. Lengths are centimetres,
// angles radians, all in the sketch; only texts have units.
#pragma once

#include "KU/SelectionSet.h"
#include "WyKernel/UnitContext.h"
#include "pkge232/Geometry3d.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

class KYxLoop;
class ZOxSelectionSetMgr;

// One loop that the user has picked, with its name in the list. While it is being replaced there are two.
class QVxMomentLoopSet
{
public:
    virtual ~QVxMomentLoopSet() = default;

    const std::wstring& GetName() const { return m_name; }
    void SetName(std::wstring name) { m_name = std::move(name); }
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selectionSet; }
    void SetSelectionSet(SmartPtr<ZOxSelectionSet> set) { m_selectionSet = std::move(set); }
    virtual void SetSelectionSetMgr(ZOxSelectionSetMgr* manager) { m_manager = manager; }

    // --- For other modules
    ZOxSelectionSetMgr* GetSelectionSetMgr() const { return m_manager; } // that knows the set; null before

private:
    std::wstring m_name;
    SmartPtr<ZOxSelectionSet> m_selectionSet;
    ZOxSelectionSetMgr* m_manager = nullptr;
};

class QVxMomentData
{
public:
    enum EDisplayUnit : int // in which the results are repeated
    {
        NoUnit = 0,
        Inch = 1,
        Foot = 2,
        Centimetre = 3,
        Millimetre = 4,
        Metre = 5,
        Micron = 6,
    };
    static KYxUnitSimple GetUnit(EDisplayUnit unit); // none for NoUnit

    // --- The loops
    static constexpr int kNoLoopSet = -1;

    QVxMomentLoopSet* AddLoopSet();
    QVxMomentLoopSet* GetLoopSet(int index) const; // null when there is none
    int GetLoopSetCount() const { return int(m_loopSets.size()); }
    int FindLoopSet(const QVxMomentLoopSet* set) const;
    void RemoveLoopSet(int index);
    void ClearLoopSets();
    // The one that the next pick replaces.
    int GetCurrentIndex() const { return m_currentIndex; }
    void SetCurrentIndex(int index) { m_currentIndex = GetLoopSet(index) ? index : kNoLoopSet; }
    QVxMomentLoopSet* GetCurrentLoopSet() const { return GetLoopSet(m_currentIndex); }

    EDisplayUnit displayUnit = NoUnit;
    std::wstring documentUnit; // the name of its lengths

    // --- What came out
    // A loop inside another one is a hole. Nothing is known when they bound no area, or
    // cross each other.
    bool Compute(const std::vector<std::shared_ptr<const KYxLoop>>& loops, const PkGeMatrix3d& toSketch);
    void Forget() { m_isKnown = false; }
    bool IsKnown() const { return m_isKnown; }

    PkGePoint3d GetCentroid() const { return m_centroid; }
    const PkGeVector3d& GetPrincipalAxis(int index) const
    {
        return m_axes[index];
    } // the first is nearest to the X axis
    double GetArea() const { return m_area; }

    PkGeMatrix3d sketchPlacement; // from the sketch to the scene
    PkGeMatrix3d GetMarkerPlacement() const { return PkGeMatrix3d().setToTranslation(m_centroid.asVector()); }

    // --- Texts with their units
    void SetUnitManager(const TQuRef<KYxUnitManager>& manager) { m_units = manager; }
    std::wstring GetAreaStr() const { return Write(m_area, 2); }
    std::wstring GetPerimeterStr() const { return Write(m_perimeter, 1); }
    std::array<std::wstring, 2> GetProjCentroidStr() const { return {Write(m_centroid.x, 1), Write(m_centroid.y, 1)}; }
    // About the origin: of X, of both, of both, of Y.
    std::array<std::wstring, 4> GetMomentStr() const { return WriteMoments(NoUnit); }
    std::wstring GetPolarMomentStr() const { return Write(m_moments[0] + m_moments[1], 4); }
    // About the principal axes, which go through the centroid.
    std::wstring GetXMomentValueStr() const { return Write(m_principal[0], 4); }
    std::wstring GetYMomentValueStr() const { return Write(m_principal[1], 4); }
    std::wstring GetCentroidPolarMomentStr() const { return Write(m_principal[0] + m_principal[1], 4); }
    std::wstring GetAngleStr() const; // from the X axis to the first principal one
    std::wstring GetXRadOfGyraValueStr() const { return Write(GetRadiusOfGyration(0), 1); }
    std::wstring GetYRadOfGyraValueStr() const { return Write(GetRadiusOfGyration(1), 1); }

    // The same in the unit in which the results are repeated.
    std::wstring GetDUAreaStr() const { return Write(m_area, 2, displayUnit); }
    std::wstring GetDUPerimeterStr() const { return Write(m_perimeter, 1, displayUnit); }
    std::array<std::wstring, 2> GetDUProjCentroidStr() const
    {
        return {Write(m_centroid.x, 1, displayUnit), Write(m_centroid.y, 1, displayUnit)};
    }
    std::array<std::wstring, 4> GetDUMomentStr() const { return WriteMoments(displayUnit); }
    std::wstring GetDUPolarMomentStr() const { return Write(m_moments[0] + m_moments[1], 4, displayUnit); }
    std::wstring GetDUXMomentValueStr() const { return Write(m_principal[0], 4, displayUnit); }
    std::wstring GetDUYMomentValueStr() const { return Write(m_principal[1], 4, displayUnit); }
    std::wstring GetDUCentroidPolarMomentStr() const { return Write(m_principal[0] + m_principal[1], 4, displayUnit); }
    std::wstring GetDUXRadOfGyraValueStr() const { return Write(GetRadiusOfGyration(0), 1, displayUnit); }
    std::wstring GetDUYRadOfGyraValueStr() const { return Write(GetRadiusOfGyration(1), 1, displayUnit); }

private:
    double GetRadiusOfGyration(int axis) const { return std::sqrt(m_principal[axis] / m_area); }
    // A power of a length, in the document's unit unless there is another.
    std::wstring Write(double value, int power, EDisplayUnit unit = NoUnit) const;
    std::array<std::wstring, 4> WriteMoments(EDisplayUnit unit) const;

    std::vector<std::unique_ptr<QVxMomentLoopSet>> m_loopSets;
    int m_currentIndex = kNoLoopSet;
    TQuRef<KYxUnitManager> m_units;

    bool m_isKnown = false;
    double m_area = 0, m_perimeter = 0;
    PkGePoint3d m_centroid;
    double m_moments[3] = {}; // about the origin: of X, of Y, of both
    double m_principal[2] = {};
    double m_angle = 0;
    PkGeVector3d m_axes[2];
};
