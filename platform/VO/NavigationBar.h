// The navigation bar: buttons at the right edge of the view for the commands that move its camera.
#pragma once

#include "Jo/DrawTarget.h"
#include "MFC/Rect.h"

class VOxNavigationBar
{
public:
    VOxNavigationBar(int viewWidth, int viewHeight);
    void StayBeside(const CRect& other); // in a low view, where both would have the same place

    void Draw(JOxDrawTarget& target, int highlighted) const;
    int Find(CPoint pixel) const; // the number of a button, or −1
    static UINT GetCommand(int button);

private:
    CRect GetButton(int index) const;

    CRect m_place;
};
