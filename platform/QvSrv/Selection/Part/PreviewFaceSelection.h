// Selections of the faces of bodies that only a command's preview shows.
#pragma once

#include "VOData/Selection.h"
#include "Vy-Qoj/Entity.h"

class WAxPreviewFaceSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // The path ends with the node that shows the body, and the point is in its coordinates.
    WAxPreviewFaceSelection(const VYxFACE& face, const VOxScenePath& path, const PkGePoint3d& point)
        : VOxSelection(path, point), m_face(face)
    {
    }

    const VYxFACE& GetFace() const { return m_face; }

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    VYxFACE m_face;
};
