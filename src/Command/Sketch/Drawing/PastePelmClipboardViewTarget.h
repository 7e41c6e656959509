// Shows a rectangle as large as the drawing that is being pasted. It lies in the sketch and follows the mouse.
#pragma once

#include "Command/View/ZoomTransientObj.h"
#include "QvSrv/Sketch/KdrInterfaces.h"
#include "Scene/Selector/ViewObserverTarget.h"

#include <memory>
#include <optional>

class QVxDisplayObserver;
struct QVxPastePelmClipboardData;

class QVxPastePelmClipboardViewTarget : public QVxViewObserverTarget
{
    DECLARE_MESSAGE_MAP()

public:
    QVxPastePelmClipboardViewTarget();
    ~QVxPastePelmClipboardViewTarget() override;

    const PkGePoint3d& GetPickedPoint() const { return m_pickedPoint; } // in the sketch

    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnSuspend() override;
    VOxSceneViewObserver* GetViewObserver() override;
    YUxTargetStatus OnExtendContextMenu(YUxEvent* event) override;

    virtual YUxTargetStatus OnMouseMove(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    virtual YUxTargetStatus OnMouseLeave(YUxEvent* event);
    void OnOptions();

private:
    QVxPastePelmClipboardData* GetData() const;
    bool ReadDrawing(QVxPastePelmClipboardData& data);
    std::optional<PkGeMatrix3d> GetSketchToScene() const; // nothing when no sketch is edited
    std::optional<PkGePoint3d> FindInSketch(CPoint cursor) const;
    void DrawRubberBand(CPoint cursor);

    std::unique_ptr<QOxKdrReader> m_reader;
    QVxZoomTransientObj m_rubberBand;
    std::unique_ptr<QVxDisplayObserver> m_observer;
    PkGePoint3d m_pickedPoint;
    CPoint m_cursor;
    bool m_isButtonDown = false;
};
