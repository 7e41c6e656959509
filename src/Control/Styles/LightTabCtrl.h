// The tabs of the lights of a lighting style. Each has a bulb that shows whether the light is on; a click on it
// switches the light, and leaves the tab that is in front.
#pragma once

#include "MFC/TabCtrl.h"
#include "Pravik/ScalingImageListHelper.h"

#include <functional>

class CDC;

class QVxLightTabCtrl : public CTabCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxLightTabCtrl(std::function<void()> onSwitched) : m_onSwitched(std::move(onSwitched)) {} // by the user

    void SetStateImages(CSize size, UINT onId, UINT offId); // bitmaps; the size is that of a screen of 96 dots per inch
    int AddLightTab(const CString& text, bool on);
    void SetLightOn(int tab, bool on);
    bool IsLightOn(int tab) const; // false for a tab that isn't there

protected:
    void PreSubclassWindow() override;

private:
    enum Bulb : int // images
    {
        On,
        Off
    };

    void OnPaint();
    BOOL OnEraseBkgnd(CDC* dc) { return TRUE; } // painting covers everything
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point) { OnLButtonDown(keys, point); }
    void OnMouseMove(UINT keys, CPoint point);
    void OnMouseLeave() { SetHotBulb(-1); }

    CRect GetTabRect(int tab) const; // the tabs fill the whole width
    int FindBulb(CPoint point) const;
    void SetHotBulb(int tab);
    void DrawTab(CDC& dc, int tab) const;
    void DrawBulb(CDC& dc, int tab, CPoint place) const;

    const std::function<void()> m_onSwitched;
    mutable ScalingImageListHelper m_images;
    int m_hotBulb = -1; // under the cursor
};
