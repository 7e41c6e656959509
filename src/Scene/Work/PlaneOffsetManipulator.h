// The base of manipulators that drag a new plane away from the one that was picked.
#pragma once

#include "QvSrv/Drag/Dragger.h"
#include "VO/Manipulator.h"

class ZOxSceneDoc;

class QVxPlaneOffsetManipulator : public VOxManipulator
{
public:
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    explicit QVxPlaneOffsetManipulator(VOxSelection* selection) : VOxManipulator(VOxSelection::Point, selection) {}

    // The normal is the one in the picked plane's component. The drag snaps to the steps of the document.
    void Start(const PkGeLine3d& ray, const PkGeVector3d& normal, double offset, const ZOxSceneDoc* document);

    std::optional<QVxAxialMoveDragger> m_dragger; // while the user drags
};
