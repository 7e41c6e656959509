// A drag with the middle button: the view's navigation tool moves the camera.
#pragma once

#include "Command/View/ViewDragger.h"

class QVxZorloNavDragger : public QVxViewDragger
{
public:
    ~QVxZorloNavDragger() override { EndOperation(); }

    void BeginOperation(int operation, CPoint point, VOxSceneView* view); // see VOxZorloNavTool
    void Drag(CPoint point) override;
    void End() override;

private:
    void EndOperation();
};
