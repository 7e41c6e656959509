// Lets the user drag the handle of a spline in space while its tip is selected and no command runs.
#pragma once

#include "KU/SelectionSetObserver.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "QvVoObjects/Sketch3d/SplineHandleNode.h"
#include "tqu/Owned.h"

class J4xSpline3Observer : public ZOxSelectionSetObserver
{
public:
    ~J4xSpline3Observer() override;

    void OnAdd(SmartPtr<ZOxSelectionSet> selections) override;
    void OnAdd(SmartPtr<ZOxSelection> selection) override;
    void OnRemove(SmartPtr<ZOxSelectionSet> selections) override;
    void OnRemove(SmartPtr<ZOxSelection>) override {}

private:
    void Hide();

    TQuOwned<SplineHandleNode> m_handle;
    TQuRef<J4xSketch3dNode> m_sketch; // that the handle is shown in; empty while it is hidden
};
