// The filter items that admit what plane sketches hold.
#pragma once

#include "QvSrv/Selection/Sketch/SketchCacheSelection.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "Scene/Feature/GeoConstraintSelection.h"
#include "Scene/Selector/FilterItem.h"

// A bit either admits a kind of curve, or refuses curves that don't pass its test.
class WUxCurveFilter : public QVxFilterItemFor<WUxCurveSelection>
{
public:
    // The kinds take their values from KYxCurve2, so that the bit of a curve can be looked up
    // among the sub-types without a translation. A filter for curves of the model has to name a
    // kind or AnyKind: ExceptProjected alone matches no kind.
    enum ESubType : uint32_t
    {
        Lines = KYxCurve2::Lines,
        Arcs = KYxCurve2::Arcs,
        EllipticArcs = KYxCurve2::EllipticArcs,
        Splines = KYxCurve2::Splines,
        OffsetCurves = KYxCurve2::OffsetCurves,
        RefSplines = KYxCurve2::RefSplines,
        AnyKind = 0x10,

        // From here on the bits refuse. Each of them narrows what the kinds above admit.
        OnActiveSketch = 0x20,
        ExceptProjected = 0x40,
        ExceptOfObject = 0x80,
        Open = 0x100,
        // No test has 0x200 or 0x400. Before a new test takes a bit, the static_assert in
        // SketchFilter.cpp has to hold for it.
        ExceptInPattern = 0x800,
        ExceptOfText = 0x1000,
        ExceptHandles = 0x2000,
        ExceptConstruction = 0x4000,
        ExceptOfPicture = 0x8000,
        ExceptTransformed = 0x10000,
        ExceptInBlock = 0x20000,
        ExceptInSketchOfObject = 0x40000,
    };

    explicit WUxCurveFilter(uint32_t subtypes = AnyKind);

    // Compares the exact type, so a type derived from WUxCurveSelection gets false here.
    bool PreQualify(const std::type_info& type) override { return IsActive() && type == typeid(WUxCurveSelection); }

protected:
    bool Admits(const WUxCurveSelection& selection) override;

private:
    bool PassesTests(const WUxCurveSelection& selection, const KYxCurve2& curve) const;
};

// Has no bits for kinds. Cached and InsertPoints widen what is admitted, and the other bits each
// refuse points that fail a test.
class WUxPointFilter : public QVxFilterItemFor<WUxPointSelection>
{
public:
    enum ESubType : uint32_t
    {
        OnActiveSketch = 0x1,
        ExceptProjected = 0x2,
        ExceptOfObject = 0x4,
        // Admits points from a cached selection at once, before the other bits are read.
        Cached = 0x8,
        ExceptOfText = 0x10,
        ExceptInPattern = 0x20,
        ExceptOfPicture = 0x40,
        InsertPoints = 0x80, // of blocks that aren't being edited too
        ExceptInBlock = 0x100,
    };

    // With Cached alone no test is on, yet points marked NeverPicked, and insert points of blocks
    // that aren't being edited, are still refused.
    explicit WUxPointFilter(uint32_t subtypes = Cached);

    bool PreQualify(const std::type_info& type) override { return IsActive() && type == typeid(WUxPointSelection); }

protected:
    bool Admits(const WUxPointSelection& selection) override;
};

class WUxCurvePointFilter : public QVxFilterItemFor<WUxCurvePointSelection>
{
public:
    // Admits doesn't read the sub-types, so their value makes no difference to which curve points
    // it lets through.
    explicit WUxCurvePointFilter(uint32_t subtypes = 255);

protected:
    bool Admits(const WUxCurvePointSelection&) override { return true; }
};

class WUxMidPointFilter : public QVxFilterItemFor<WUxMidPointSelection>
{
public:
    enum ESubType : uint32_t
    {
        Lines = 0x1,
        Arcs = 0x2,
        EllipticArcs = 0x4,
        Splines = 0x8,
        AnyKind = 0x10,
        // These two values belong to this filter and needn't equal those of KYxCurve2. Admits
        // translates them, so a change here has to go with the mapping there.
        OffsetCurves = 0x100,
        RefSplines = 0x200,

        OnActiveSketch = 0x20,
        ExceptProjected = 0x40,
        ExceptOfObject = 0x80,
        ExceptInBlock = 0x400,
    };

    // 255 is 0xFF: the four plain kinds and AnyKind, with OnActiveSketch, ExceptProjected and
    // ExceptOfObject switched on. By default, then, midpoints off the active sketch are refused.
    // ExceptInBlock, 0x400, lies outside the value and stays off.
    explicit WUxMidPointFilter(uint32_t subtypes = 255);

protected:
    bool Admits(const WUxMidPointSelection& selection) override;
};

// Dimensions and other constraints, and the glyphs that show them.
class WUxConstraintFilter : public QVxNamedFilterItem
{
public:
    enum ESubType : uint32_t
    {
        OnActiveSketch = 0x1,
        Any = 0x2,
        ExceptOfObject = 0x4,
        ExceptBars = 0x20, // only the glyphs of constraints
    };

    explicit WUxConstraintFilter(uint32_t subtypes = Any);

    using QVxNamedFilterItem::Qualify;
    // Overrides Qualify rather than Admits, because it takes two unrelated types of selection, and
    // so it has to check IsActive() and null itself.
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};

// Takes glyphs only, and unlike WUxConstraintFilter it tests the object and the active sketch for
// them.
class WUxGeoConstraintFilter : public QVxFilterItemFor<QVxGeoConstraintSelection>
{
public:
    enum ESubType : uint32_t
    {
        OnActiveSketch = 0x1,
        Any = 0x2,
        ExceptOfObject = 0x4,
    };

    explicit WUxGeoConstraintFilter(uint32_t subtypes = Any);

protected:
    bool Admits(const QVxGeoConstraintSelection& selection) override;
};

// Without any sub-type it admits whatever is asked.
class QVxTextFilter : public QVxNamedFilterItem
{
public:
    enum ESubType : uint32_t
    {
        OnActiveSketch = 0x1,
        Any = 0x2,
    };

    explicit QVxTextFilter(uint32_t subtypes = Any);

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};

class WUxLoopProjectionFilter : public QVxFilterItemFor<WUxLoopProjectionSelection>
{
public:
    // Has no default, so whoever makes the filter must choose the sub-types.
    explicit WUxLoopProjectionFilter(uint32_t subtypes);

protected:
    bool Admits(const WUxLoopProjectionSelection&) override { return true; }
};

class WUxProjectCutEdgesFilter : public QVxFilterItemFor<WUxProjectCutEdgesSelection>
{
public:
    explicit WUxProjectCutEdgesFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const WUxProjectCutEdgesSelection&) override { return true; }
};

class WUxSketchObjectFilter : public QVxNamedFilterItem
{
public:
    enum ESubType : uint32_t
    {
        InEditToo = 0x1, // those that can be selected only while they are edited
        ExceptOfObject = 0x2,
    };

    // With 0, sketches that can be selected only in edit are refused, while sketches of objects
    // are admitted.
    explicit WUxSketchObjectFilter(uint32_t subtypes = 0);

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};
