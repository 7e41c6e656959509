// The change requests of the Edit Dimension dialog. Each brings the part up to date.
#pragma once

#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "ky/Sketch/SketchOccGeom.h"

#include <array>

// Changes a dimension of a sketch, in a plane or in space.
class QVxEditDimensionReq : public QVxEditFeatureDimensionReq
{
    DECLARE_DYNCREATE(QVxEditDimensionReq)

public:
    struct Place
    {
        TQuRef<KYxFeature> sketch{};
        TQuRef<KYxNode> dimension{};
        KYxSketchOccPath path{};  // on which a plane sketch is seen
        bool isFirstEdit = false; // the dimension has just been placed
    };

    QVxEditDimensionReq() = default;
    QVxEditDimensionReq(Place place, const TQuRef<KYxReal>& real, const std::wstring& equation,
                        SmartPtr<RVECModifyToleranceReq> tolerance = nullptr);

    const TQuRef<KYxFeature>& GetSketch() const { return m_place.sketch; }
    const Place& GetPlace() const { return m_place; }

    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    Place m_place;
};

// A value among several that are edited together.
struct QVxEditedValue
{
    TQuRef<KYxReal> parameter{};
    std::wstring equation{};
    SmartPtr<RVECModifyToleranceReq> tolerance{}; // null: it stays
};

// Changes the values of a hole: its diameter and depth, and those of its counterbore.
class QVxEditHoleFeatureDimensionReq : public QVxEditDimensionCompositeReq
{
public:
    explicit QVxEditHoleFeatureDimensionReq(const std::array<QVxEditedValue, 4>& values);
};

// Changes where a section of a loft is and how large, each told in two ways.
class QVxEditLoftFeatureDimensionReq : public QVxEditDimensionCompositeReq
{
public:
    explicit QVxEditLoftFeatureDimensionReq(const std::array<QVxEditedValue, 4>& values);
};
