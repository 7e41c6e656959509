// Drags the pictures of linked and embedded objects: as a whole, or by one of the handles of their frame.
#pragma once

#include "Scene/Edit/PreviewManipulator.h"

class QVxOleImageNode;

class QVxOleImageManipulator : public QVxPreviewManipulator
{
public:
    using QVxPreviewManipulator::QVxPreviewManipulator;

    bool CanBeHidden() const override;

protected:
    TQuRef<QVxOleImageNode> GetImageNode() const;
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    void MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to) final;

    virtual void Move(const PkGeVector3d& way) = 0; // the corners follow the mouse

    PkGePoint3d m_upperLeft, m_lowerRight; // in the coordinates of the picture
};

class QVxOleImageMover : public QVxOleImageManipulator
{
public:
    using QVxOleImageManipulator::QVxOleImageManipulator;

    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    void Move(const PkGeVector3d& way) override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;
};

// The corners keep the proportions; the middles of the edges move that edge alone.
class QVxOleImageStretcher : public QVxOleImageManipulator
{
public:
    QVxOleImageStretcher(VOxSelection* selection, uint32_t handle); // 1 to 8, see BuildDisplayList of the selection

    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    void Move(const PkGeVector3d& way) override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

private:
    const uint32_t m_handle;
    double m_width = 0, m_height = 0; // at the beginning
    PkGePoint3d m_a, m_b;             // where the corners would be if the proportions didn't count
};
