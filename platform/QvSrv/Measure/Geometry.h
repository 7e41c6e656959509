// The geometry of a pick, as measurements take it: all in the coordinates of the scene.
#pragma once

#include "QvSrv/Selection/GeometrySelection.h"

class QVxGeometry
{
public:
    QVxGeometry() = default;
    explicit QVxGeometry(const SmartPtr<VOxSelection>& selection) { SetSelection(selection); }

    const SmartPtr<VOxSelection>& GetSelection() const { return m_selection; }
    void SetSelection(const SmartPtr<VOxSelection>& selection);
    PkGePoint3d GetSelectionPoint() const; // where it was picked

    // As QVxMeasureableSelection counts them; 0 for what can't be measured.
    int GetKind() const { return m_measured ? m_measured->GetMainType() : 0; }
    int GetSubKind() const { return m_measured ? m_measured->GetSubType() : 0; }
    bool IsPoint() const { return GetKind() == QVxMeasureableSelection::MeasuredPoint; }
    bool IsCurve() const { return GetKind() == QVxMeasureableSelection::MeasuredCurve; }
    bool IsFullCircle() const { return IsCurve() && GetSubKind() == QVxMeasureableSelection::CircleCurve; }
    bool IsRadius() const // or a diameter
    {
        return IsCurve() && (GetSubKind() == QVxMeasureableSelection::RadiusLine ||
                             GetSubKind() == QVxMeasureableSelection::DiameterLine);
    }
    bool HasArea() const; // a face, or a region of a sketch
    bool IsLinear() const // a point, a straight line or a plane
    {
        return m_measured && (m_measured->IsMeasuredPoint() || m_measured->HasMeasuredDirection());
    }
    // The distance between them is the same everywhere. Points are parallel to everything.
    bool IsParallelTo(const SmartPtr<VOxSelection>& other) const { return IsParallelTo(QVxGeometry(other)); }
    bool IsParallelTo(const QVxGeometry& other) const;

    PkGePoint3d MakePoint() const; // the origin for other geometry
    std::unique_ptr<PkGeCurve3d> MakeCurve() const;
    std::unique_ptr<PkGeLinearEnt3d> MakeLineSeg() const; // without ends for a work axis
    std::unique_ptr<PkGeSurface> MakeSurface() const;

private:
    SmartPtr<VOxSelection> m_selection;
    QVxMeasureableSelection* m_measured = nullptr; // the same, or null when it is of another kind
};
