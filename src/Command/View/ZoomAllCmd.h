// Shows all of the scene, from the side that the view looks from.
#pragma once

#include "Command/View/StandardViewCommands.h"

class QVxZoomAllCmd : public QVxZoomViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxZoomViewCmd::QVxZoomViewCmd;

    int OnExecute() override;
    bool ExecuteCommon(const BBox& box); // false, and the camera stays, when the box has no extent

protected:
    void OrientCamera(JOxWorldCamera&, const PkGePoint3d&) override {}
};
