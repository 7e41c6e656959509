// Shows or hides the plane under the model in the active view, and opens its settings.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class VOxSceneView;

class QVxGroundPlaneCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxGroundPlaneCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    void OnGroundPlaneToggleUpdate(CCmdUI* ui);
    void OnUpdateSettings(CCmdUI* ui);

private:
    using Action = void (*)();

    void OnToggle() { Start(&Toggle); }
    void OnSettings() { Start(&EditSettings); }
    void Start(Action action);
    static void Toggle();
    static void EditSettings();

    Action m_action = nullptr; // of the run
};

void SetGroundPlaneShown(VOxSceneView& view, bool show); // and records it, if changes of views are recorded
