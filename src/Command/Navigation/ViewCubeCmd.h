// Shows and hides the view cube of a view, and carries out its context menu.
#pragma once

#include "Command/Navigation/ZorloNavViewCmd.h"

class ZOxChangeRequest;

class QVxViewCubeCmd : public QVxZorloNavViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxViewCubeCmd(ZOxView* view) : QVxZorloNavViewCmd(view, true) {}

    void ToggleViewCube();

    void OnHomeCmd();
    void OnOrthographicCmd();
    void OnPerspectiveCmd();
    void OnPerspectiveOrthoCmd();
    void OnViewHomeFixedCameraCmd();
    void OnViewHomeFloatingCameraCmd();
    void OnViewFrontCmd();
    void OnViewTopCmd();
    void OnResetFrontCmd();
    void OnPropertiesCmd();
    void OnLockToCurrentSelectionCmd();

    void OnUpdateCommand(CCmdUI* ui);
    void OnUpdateOrtho(CCmdUI* ui);
    void OnUpdatePerspective(CCmdUI* ui);
    void OnUpdatePerspectiveOrtho(CCmdUI* ui);
    void OnUpdateRequestingCmd(CCmdUI* ui); // of entries that change the document
    void OnUpdateLockToSelection(CCmdUI* ui);

private:
    void SetHomeView(bool isFloating);
    void Process(ZOxChangeRequest& request);
    void SetProjection(UINT command);
    void UpdateProjection(CCmdUI* ui, UINT command);
};
