// Drag the rectangle as which a work plane is shown.
#pragma once

#include "Scene/Edit/PreviewManipulator.h"

class KYxPlane;

// The base: shows the rectangle, and makes the request for it.
class QVxWorkplaneManipulator : public QVxPreviewManipulator
{
public:
    using QVxPreviewManipulator::QVxPreviewManipulator;

protected:
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    void MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to) override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

    virtual void Move(PkGePoint3d& lowerLeft, PkGePoint3d& upperRight, const PkGeVector3d& delta) const = 0;
    virtual bool CanChange(const KYxPlane&) const { return true; }

private:
    PkGePoint3d m_lowerLeft, m_upperRight; // in the plane's own coordinates
};

class QVxWorkplaneMover : public QVxWorkplaneManipulator
{
public:
    using QVxWorkplaneManipulator::QVxWorkplaneManipulator;

    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;
    bool CanBeHidden() const override { return true; } // it is the whole inside of the plane

protected:
    void Move(PkGePoint3d& lowerLeft, PkGePoint3d& upperRight, const PkGeVector3d& delta) const override;
    bool CanChange(const KYxPlane& plane) const override;
};

// Moves one corner. With Alt held at the start, and always in assemblies, the opposite corner mirrors it.
class QVxWorkplaneStretcher : public QVxWorkplaneManipulator
{
public:
    QVxWorkplaneStretcher(VOxSelection* selection, uint32_t corner)
        : QVxWorkplaneManipulator(selection), m_corner(corner)
    {
    }

    static void MoveCorner(uint32_t corner, bool isSymmetric, PkGePoint3d& lowerLeft, PkGePoint3d& upperRight,
                           const PkGeVector3d& delta);

    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    void Move(PkGePoint3d& lowerLeft, PkGePoint3d& upperRight, const PkGeVector3d& delta) const override
    {
        MoveCorner(m_corner, m_isSymmetric, lowerLeft, upperRight, delta);
    }

private:
    uint32_t m_corner; // QVxWorkplaneNode::EItem
    bool m_isSymmetric = false;
};
