// One measurement: how it is to be done, what came out of it, and how that is written. Lengths are centimetres, angles
// radians and masses kilograms; only texts have units.
#pragma once

#include "QvSrv/Measure/Geometry.h"
#include "QvSrv/Measure/MeasureValues.h"
#include "WyKernel/Unit.h"
#include "tqu/Ref.h"

class KYxUnitManager;

class QVxMeasurement
{
public:
    enum EDistAngleType : uint32_t
    {
        Distance = 0, // between faces, edges and points
        Angle = 1,
        LoopLength = 2,
        Area = 3,
        PartDistance = 4,
        ComponentDistance = 5,
    };
    static bool IsDistance(EDistAngleType mode)
    {
        return mode == Distance || mode == PartDistance || mode == ComponentDistance;
    }

    // To which of the distances between two picks coordinates and differences belong.
    enum EDistance : int
    {
        CenterToCenter = 0,
        Minimum = 1,
        Maximum = 2,
    };

    // What is measured on a sheet lies in its plane. A lightweight document has no exact geometry.
    explicit QVxMeasurement(bool isOnSheet = false, bool isLightweight = false)
        : m_isOnSheet(isOnSheet), m_isLightweight(isLightweight)
    {
    }

    bool IsLightweight() const { return m_isLightweight; }

    // How to measure. The next request goes by it.
    void SetDistAngle(EDistAngleType mode) { m_mode = mode; }
    // From the scene to the coordinate system in which places and differences are told.
    const PkGeMatrix3d& GetCoordinateSystemTransformation() const { return m_system; }
    void SetCoordinateSystemTransformation(const PkGeMatrix3d& transform) { m_system = transform; }
    // The angle between two points is that at the vertex, when it is used.
    void SetVertexPoint(const PkGePoint3d& point) { m_vertexPoint = point; }
    void UseVertexPoint(bool use) { m_usesVertexPoint = use; }

    // In whose units values are written: those of the document that is edited unless others are given.
    TQuRef<KYxUnitManager> GetUnitManager() const;
    void SetUnitManager(const TQuRef<KYxUnitManager>& units) { m_units = units; }
    // How values are written, at once. Without decimals a length in inches or feet is a fraction, and everything else
    // has all its digits. Precision −1 is that of the document.
    bool GetDecimals() const { return m_hasDecimals; }
    void SetDecimals(bool hasDecimals) { m_hasDecimals = hasDecimals; }
    int GetPrecision() const { return m_precision; }
    void SetPrecision(int precision) { m_precision = precision; }
    int GetAnglePrecision() const { return m_anglePrecision; }
    void SetAnglePrecision(int precision) { m_anglePrecision = precision; }

    // What came out: what lies between the picks, and what each of them is by itself. Null where there is nothing.
    const SmartPtr<QVxMeasureValues>& GetValues() const { return m_values[0]; }
    const SmartPtr<QVxMeasureValues>& GetValues1() const { return m_values[1]; } // of the first pick
    const SmartPtr<QVxMeasureValues>& GetValues2() const { return m_values[2]; }
    const SmartPtr<QVxMeasureValues>& GetValues3() const { return m_values[3]; } // of the vertex
    void RemoveMeasureResult(); // forgets all that came out, and the picks

    // The one value for which the mode asks: what lies between two picks, or the length, diameter, … of the only one.
    double GetDoubleValue() const;
    std::wstring GetFullPrecisionString() const;         // reads back as the same value
    std::wstring GetFullPrecisionDiameterString() const; // the same, and of something round its diameter

    // The picks from which it came.
    const SmartPtr<VOxSelection>& GetFirstSelection() const { return m_picks[0]; }
    const SmartPtr<VOxSelection>& GetSecondSelection() const { return m_picks[1]; }
    const SmartPtr<VOxSelection>& GetVertexSelection() const { return m_picks[2]; }

    // Texts. Some results are only a statement: they have no text of their own, but one for their cell, which is empty.
    // False when there is no such result.
    bool GetMeasureResultbyKey(const QVxMeasureValues& values, int result, bool isForCell, std::wstring& text) const;
    bool GetMeasureInternalValuebyKey(const QVxMeasureValues& values, int result, double& value) const;
    bool GetMeasureResultbyValue(int result, double value, std::wstring& text) const; // also of totals
    // As a fraction that is as true as the decimals, if there is one; without decimals as the nearest 128th of an inch.
    std::wstring WriteLength(double length, KYxUnit::EnglishLengthDisplay display) const;
    static std::wstring GetTitleForSelection(const SmartPtr<VOxSelection>& pick);

    // Lets coordinates and differences tell of that distance; when it wasn't measured, of the smallest one.
    EDistance GetDistanceReference() const { return m_reference; }
    void SetDistanceReference(EDistance distance) { m_reference = distance; }
    void UpdateXYZAndDelta();

    // In the scene, between which the distances were measured. Both are the same when there is no such distance.
    const PkGePoint3d& GetPreviewCenterToCenterPoint1() const { return m_distances[CenterToCenter].here; }
    const PkGePoint3d& GetPreviewCenterToCenterPoint2() const { return m_distances[CenterToCenter].there; }
    const PkGePoint3d& GetPreviewPoint1() const { return m_distances[Minimum].here; }
    const PkGePoint3d& GetPreviewPoint2() const { return m_distances[Minimum].there; }
    const PkGePoint3d& GetPreviewMaxDistPoint1() const { return m_distances[Maximum].here; }
    const PkGePoint3d& GetPreviewMaxDistPoint2() const { return m_distances[Maximum].there; }
    // Of an angle: its vertex, and a point on each side.
    const PkGePoint3d& GetPreviewAnglePoint1() const { return m_anglePoints[0]; }
    const PkGePoint3d& GetPreviewAnglePoint2() const { return m_anglePoints[1]; }
    const PkGePoint3d& GetPreviewAnglePoint3() const { return m_anglePoints[2]; }

    // --- For other modules
    EDistAngleType GetDistAngle() const { return m_mode; }

private:
    friend class QVxGeometry;
    friend class QVxMeasureRequest;

    struct Span
    {
        bool isKnown = false;
        PkGePoint3d here{}, there{};
    };

    bool Measure(const SmartPtr<VOxSelection>& first, const SmartPtr<VOxSelection>& second,
                 const SmartPtr<VOxSelection>& vertex);
    SmartPtr<QVxMeasureValues> Describe(const QVxGeometry& pick) const;
    void SetPlace(QVxMeasureValues& values, int result, const PkGeVector3d& place) const;
    void MeasureDistances(const QVxGeometry& first, const QVxGeometry& second);
    void MeasureAngle(const QVxGeometry& first, const QVxGeometry& second);
    const QVxMeasureValues* GetMainValues() const; // null when nothing was measured
    std::wstring Write(int result, double value, bool isExact) const;

    bool m_isOnSheet, m_isLightweight;
    EDistAngleType m_mode = Distance;
    PkGeMatrix3d m_system;
    PkGePoint3d m_vertexPoint;
    bool m_usesVertexPoint = false;
    TQuRef<KYxUnitManager> m_units;
    bool m_hasDecimals = true;
    int m_precision = -1, m_anglePrecision = -1;
    EDistance m_reference = CenterToCenter;

    SmartPtr<VOxSelection> m_picks[3];
    SmartPtr<QVxMeasureValues> m_values[4];
    Span m_distances[3];
    PkGePoint3d m_anglePoints[3];
};
