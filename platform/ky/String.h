// A text in a sketch. It fills a box that lies at a point of the sketch.
#pragma once

#include "ky/Constraint2.h"

class KYxTextPointConstraint;

class KYxString : public KYxNode
{
    TQU_META(KYxString)

public:
    enum ETextType : uint32_t // files hold the numbers
    {
        AtPoint = 0,
        OnCurve = 1,
        OfGeometry = 2, // its outlines count as curves
    };

    KYxString();

    static TQuRef<KYxString> Create(KYxPlanarSketch& sketch, ETextType type, const std::wstring& value,
                                    const PkGePoint2d& upperLeft, double height);

    ETextType GetTextType() const { return m_type; }
    const std::wstring& GetValue() const { return m_value; }
    void SetValue(const std::wstring& value) { m_value = value; }
    double GetHeight() const { return m_height; } // of its letters
    double GetRotationAngle() const { return m_angle; }
    void SetRotationAngle(double angle) { m_angle = angle; } // about the point

    TQuRef<KYxTextPointConstraint> GetConstraint() const;
    TQuRef<KYxPlanarSketch> GetPlanarSketch() const;

    // The corners in the sketch, before it is turned. Both are at the point while the text has no box of its own.
    PkGePoint2d GetLowerLeft() const;
    PkGePoint2d GetUpperRight() const;
    JAxResult SetBox(const PkGePoint2d& lowerLeft, const PkGePoint2d& upperRight);   // moves the point
    void SetSize(const PkGeVector2d& size) { m_size = PkGePoint2d{size.x, size.y}; } // of the box

    std::wstring Describe() const;

private:
    TQuValue<ETextType> m_type{this, AtPoint, "type"};
    TQuValue<std::wstring> m_value{this, {}, "value"};
    TQuValue<double> m_height{this, 0.5, "height"};
    TQuValue<double> m_angle{this, 0, "angle"};
    TQuValue<PkGePoint2d> m_size{this, {}, "size"};
};

// Holds a text at a point, its upper left corner.
class KYxTextPointConstraint : public KYxConstraint2
{
    TQU_META(KYxTextPointConstraint)

public:
    KYxTextPointConstraint();

    TQuRef<KYxPoint2> GetPoint() const { return TQuRefCast<KYxPoint2>(GetGeometries().at(0)); }
    TQuRef<KYxString> GetString() const;

    std::wstring Describe() const override;
    void AddTo(kyx::SketchSystem&) const override {}
};
