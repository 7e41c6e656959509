// Selects the axis about which a face turns, on a body that a collector holds.
#pragma once

#include "QvSrv/Collector/SelectionBase.h"

#include <optional>

class YOxAxisSelection : public YOxBodyNodeSelection
{
    DECLARE_SELECTION(YOxBodyNodeSelection)

public:
    YOxAxisSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxFACE& face, const VOxScenePath& path,
                     const PkGePoint3d& point = {}, const BBox& box = {});

    // In the coordinates of the node. Until it is set there is only the face.
    void SetAxis(const PkGePoint3d& point, const PkGeVector3d& direction) { m_axis.emplace(point, direction); }

    using YOxBodyNodeSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;

    void SetTypes() override;
    std::unique_ptr<PkGeCurve3d> MakeCurve(int mainType, bool inNode = false) const override;
    VYxBODY MakeBody() const override;

    // --- For other modules
    const std::optional<PkGeLine3d>& GetAxis() const { return m_axis; }

private:
    std::optional<PkGeLine3d> m_axis;
};
