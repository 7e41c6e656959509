// What else a pick may stand for, in each mode of measuring.
#include "Command/Measure/SceneDocUI.h"

void QVxSceneDocUI::InferSelections(const SmartPtr<VOxSelection>&, const SmartPtr<ZOxSelectionSet>&,
                                    const QVxMeasureDlgState&)
{
}
