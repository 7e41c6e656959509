// A slider that tells when the user begins to drag it and when he lets it go.
#pragma once

#include "MFC/SliderCtrl.h"

class ZOxMonitorSliderNotify
{
public:
    virtual ~ZOxMonitorSliderNotify() = default;

    virtual void OnDragStarted() = 0;
    virtual void OnDragEnded() = 0;
};

class ZOxMonitorSlider : public CSliderCtrl
{
    DECLARE_DYNAMIC(ZOxMonitorSlider)
    DECLARE_MESSAGE_MAP()

public:
    explicit ZOxMonitorSlider(ZOxMonitorSliderNotify* listener = nullptr) : m_listener(listener) {}

private:
    void OnLButtonDown(UINT keys, CPoint point);
    void OnCaptureChanged(CWnd* window);

    ZOxMonitorSliderNotify* m_listener;
    bool m_isDragged = false;
};
