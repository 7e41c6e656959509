// Lets the user change the plane under the model, in a dialog and by dragging its edges, corners and origin in the
// view.
#pragma once

#include "Command/GroundPlane/GroundPlaneCmdState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxGroundPlaneEditingCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxGroundPlaneEditingCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    void OnGroundPlaneSettingCmd() { Execute(); }
    void OnUpdate(CCmdUI* ui);

    YUxExecutionContext* GetExecutionContext() override; // a QVxGroundPlaneExecutionCtx
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_rootState.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_rootState.GetSelectionFilter(); }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    QVxGroundPlaneCmdState m_rootState;
    ZOxTargetStateResolver m_resolver{&m_rootState};
};
