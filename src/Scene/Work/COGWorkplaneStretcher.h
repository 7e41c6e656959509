// Drags a corner of a plane that marks a centre of gravity. The model doesn't change: the node keeps the new size.
#pragma once

#include "Scene/Edit/PreviewManipulator.h"

class QVxCOGWorkplaneStretcher : public QVxPreviewManipulator
{
public:
    QVxCOGWorkplaneStretcher(VOxSelection* selection, uint32_t corner)
        : QVxPreviewManipulator(selection), m_corner(corner)
    {
    }

    bool EndDrag(VOxGraphicsContext* context) override;
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    void MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to) override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override; // none

private:
    uint32_t m_corner; // QVxWorkplaneNode::EItem
    bool m_isSymmetric = false;
    PkGeMatrix3d m_toUnits; // from the node's coordinates
    PkGePoint3d m_lowerLeft, m_upperRight;
};
