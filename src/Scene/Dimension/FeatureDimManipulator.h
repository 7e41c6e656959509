// What a picked dimension of a feature, or of a space sketch, can be used for. Only those of space sketches are
// dragged.
#pragma once

#include "Scene/Dimension/DimensionManipulator.h"
#include "tqu/Ref.h"

class KYxConstraint3;
class KYxDimensionConstraint3;
class QVxFeatureDimensionStateAttr;

class QVxFeatureDimManipulator : public DimensionManipulator
{
public:
    // It drags the text of a selected dimension that belongs to the constraint, or nothing at all.
    explicit QVxFeatureDimManipulator(bool isOn = false, const TQuRef<KYxConstraint3>& constraint = {},
                                      VOxSelection* selection = nullptr);

    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    const QVxDimensionStateBase* FindDimensionState() const override;
    PkGePlane GetDragPlane(const PkGeMatrix3d& frame) const override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

private:
    PkGeVector3d FindViewDirection(VOxGraphicsContext* context, const PkGeLine3d& ray) const; // in the node
    bool FacesUser() const; // the dimension has no plane of its own

    bool m_isOn;
    TQuRef<KYxDimensionConstraint3> m_dimension;
    TQuRef<QVxFeatureDimensionStateAttr> m_attribute;
    std::optional<PkGeVector3d> m_viewDirection; // in the node, while the text moves over a plane that faces the user
};

// That of a dimension which is shown from the cache, without its model.
class QVxCacheDimensionManipulator : public VOxManipulator
{
public:
    QVxCacheDimensionManipulator() : VOxManipulator(VOxSelection::Point, nullptr) {}

    bool StartDialog(VOxGraphicsContext*, PkGePoint3d*) override { return EditSelectedDimension(); }
};
