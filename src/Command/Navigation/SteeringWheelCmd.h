// Shows and hides the steering wheel, chooses its kind, and carries out its context menu.
#pragma once

#include "Command/Navigation/ZorloNavViewCmd.h"

class QVxSteeringWheelCmd : public QVxZorloNavViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSteeringWheelCmd(ZOxView* view); // which shows the wheel at once if all others do

    void OnCommand(); // in all views, if the user wants so
    void OnCommandView() { ToggleSteeringWheel(); }
    void ToggleSteeringWheel(); // in this view

    void OnMiniObjectCmd();
    void OnMiniBuildingCmd();
    void OnMiniFullNavCmd();
    void OnFullNavCmd();
    void OnBasicObjectCmd();
    void OnBasicBuildingCmd();
    void OnUpdateCommand(CCmdUI* ui);

    void OnHomeCmd();
    void OnFitWindowCmd();
    void OnOrgCenterCmd();
    void OnOptionsCmd();
    void OnCloseCmd();

private:
    void ShowInAllViews(bool isShown);
    static void OnSteerWheelCommand(int kind);
};
