// Selections of the previews that show while a volume is placed around a model. The path ends with the node of the
// preview.
#pragma once

#include "QvSrv/Selection/CustomGraphicsSelection.h"

class QVxBoundingVolumePreviewSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    using VOxSelection::VOxSelection;

    void Draw(VOxGraphicsContext* context, bool isPreview) override
    {
        VOxCustomGraphicsSelection(GetPath(), {}).Draw(context, isPreview);
    }
    BBox BoundingBox() const override { return VOxCustomGraphicsSelection(GetPath(), {}).BoundingBox(); }
};

class QVxBBoxPreviewSelection : public QVxBoundingVolumePreviewSelection
{
public:
    using QVxBoundingVolumePreviewSelection::QVxBoundingVolumePreviewSelection;

    std::wstring GetTypeName() const override;
};

class QVxBoundingCylinderPreviewSelection : public QVxBoundingVolumePreviewSelection
{
public:
    using QVxBoundingVolumePreviewSelection::QVxBoundingVolumePreviewSelection;

    std::wstring GetTypeName() const override;
};
