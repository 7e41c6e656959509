// The sliders with which dialogs set the density and the scale of combs.
#pragma once

#include "MFC/SliderCtrl.h"

class QVxCombSliders
{
public:
    void Init(int densityTick, int density, float scale);
    void Show(int density, float scale);
    bool Take(const CWnd* moved, int& density, float& scale) const; // false when it was neither of them

    CSliderCtrl density, scale;
};
