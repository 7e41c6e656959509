// The filter items that admit what space sketches hold.
#pragma once

#include "QvSrv/Selection/Sketch/Sketch3dCacheSelection.h"
#include "Scene/Dimension/FeatureDimensionFilter.h"
#include "Scene/Feature/GeoConstraintSelection.h"

// A bit either admits a kind of curve, or refuses curves that don't pass its test.
class J4xCurveFilter : public QVxFilterItemFor<J4xCurveSelection>
{
public:
    enum ESubType : uint32_t
    {
        Lines = KYxCurve3::Lines,
        Circles = KYxCurve3::Circles,
        Ellipses = KYxCurve3::Ellipses,
        Splines = KYxCurve3::Splines,
        RefSplines = KYxCurve3::RefSplines,
        Helices = KYxCurve3::Helices,
        AnyKind = 0x10,

        OnActiveSketch = 0x20,
        ExceptProjected = 0x40,
        ExceptOfObject = 0x80, // asks for the model of stored graphics, no more
        Bounded = 0x100,
        ExceptConstruction = 0x400,
        ExceptHandles = 0x800,
    };

    explicit J4xCurveFilter(uint32_t subtypes = AnyKind);

protected:
    bool Admits(const J4xCurveSelection& selection) override;

private:
    bool NeedsModel(const J4xCacheCurveSelection& selection) const; // otherwise it is refused
};

class J4xPointFilter : public QVxFilterItemFor<J4xPointSelection>
{
public:
    enum ESubType : uint32_t
    {
        OnActiveSketch = 0x1,
        ExceptProjected = 0x2,
        Cached = 0x8,
    };

    explicit J4xPointFilter(uint32_t subtypes = Cached);

protected:
    bool Admits(const J4xPointSelection& selection) override;
};

class J4xCurvePointFilter : public QVxFilterItemFor<J4xCurvePointSelection>
{
public:
    explicit J4xCurvePointFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const J4xCurvePointSelection&) override { return true; }
};

class J4xMidPointFilter : public QVxFilterItemFor<J4xMidPointSelection>
{
public:
    enum ESubType : uint32_t
    {
        Lines = 0x1,
        Circles = 0x2,
        Ellipses = 0x4,
        Splines = 0x8,
        AnyKind = 0x10,
        RefSplines = 0x200,

        OnActiveSketch = 0x20,
        ExceptProjected = 0x40,
        ExceptOfObject = 0x80,
    };

    explicit J4xMidPointFilter(uint32_t subtypes = AnyKind);

    // Whether the midpoint of the curve can be picked.
    bool Selectable(const TQuRef<KYxCurve3>& curve, const TQuRef<KYxSketch3d>& sketch) const;

protected:
    bool Admits(const J4xMidPointSelection& selection) override;
};

class J4xGeoConstraintFilter : public QVxFilterItemFor<QVxGeoConstraintSelection>
{
public:
    enum ESubType : uint32_t
    {
        OnActiveSketch = 0x1,
        Any = 0x2,
        ExceptOfObject = 0x4,
    };

    explicit J4xGeoConstraintFilter(uint32_t subtypes = Any);

protected:
    bool Admits(const QVxGeoConstraintSelection& selection) override;
};

// Dimensions; those of features too.
class J4xConstraintFilter : public QVxFeatureDimensionFilter
{
public:
    J4xConstraintFilter();
};

// Whole sketches, unless they can be selected only while they are edited.
class J4xSketch3dObjectFilter : public QVxNamedFilterItem
{
public:
    explicit J4xSketch3dObjectFilter(uint32_t subtypes = 0);

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};
