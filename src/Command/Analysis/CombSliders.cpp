/*
 * Sets up two sliders for combs and translates the scale between its value and a slider position.
 */
#include "Command/Analysis/CombSliders.h"

#include "Command/Analysis/DisplayCurvature.h"

void QVxCombSliders::Init(int densityTick, int shownDensity, float shownScale)
{
    density.SetRange(3, 100);
    density.SetTicFreq(densityTick);
    scale.SetRange(1, kCombScaleCount);
    scale.SetTicFreq(1);
    Show(shownDensity, shownScale);
}

void QVxCombSliders::Show(int shownDensity, float shownScale)
{
    density.SetPos(shownDensity);
    scale.SetPos(CombScaleToPosition(shownScale));
}

bool QVxCombSliders::Take(const CWnd* moved, int& takenDensity, float& takenScale) const
{
    // Only the value whose slider moved is written; the other keeps what the caller had in it.
    if (moved == &density)
        takenDensity = density.GetPos();
    else if (moved == &scale)
        takenScale = CombScaleAt(scale.GetPos());
    else
        return false;
    return true;
}
