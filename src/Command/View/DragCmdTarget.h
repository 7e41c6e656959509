// The base of the targets of commands that move the camera while the user drags in a view; a click ends them.
#pragma once

#include "Command/View/ViewDragger.h"
#include "Command/View/ViewTarget.h"

#include <memory>

class QVxDragCmdTarget : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    void OnTerminate(int64_t reason) override;
    int GetContextMenuId() override;
    QVxViewDragger* GetDragger() override { return m_dragger.get(); }

    virtual YUxTargetStatus OnMouseMove(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    void OnDone();

protected:
    QVxDragCmdTarget(int menu, int menuOfDrawing) : m_menu(menu), m_menuOfDrawing(menuOfDrawing) {}

    void Start(std::unique_ptr<QVxViewDragger> dragger); // when the target gets active

private:
    const int m_menu, m_menuOfDrawing;
    std::unique_ptr<QVxViewDragger> m_dragger; // while active
};
