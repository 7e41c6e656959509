// The curvature combs that a document shows, and the scales between which the user chooses.
#pragma once

#include "QvSrv/Style/LinePropertiesReq.h"
#include "QvVoObjects/Sketch/SketchNodeBase.h"

#include <vector>

class ZOxSceneDoc;
class ZOxSelection;

namespace DisplayCurvature {
void GetAllGeomes(ZOxSceneDoc* document, KYxGeometries& curves); // that show their comb, in the order of sketches
// Those of the first comb in the scene. False, with the values as before, when there is none.
bool GetDensityAndScale(ZOxSceneDoc* document, int& density, float& scale);
// The same in the sketches of the curves; a comb without teeth doesn't count.
bool GetDensityAndScale(KYxGeometries curves, int& density, float& scale);

TQuRef<KYxNode> GetSelectedCurve(const SmartPtr<ZOxSelection>& selection); // of a sketch; empty for anything else
TQuRef<KYxNode> GetSketch(const KYxNode& curve);                           // in the plane or in space
TQuRef<QVxSketchNodeBase> GetSketchNode(const KYxNode& curve);             // that shows it; empty when none does
} // namespace DisplayCurvature

constexpr int kCombScaleCount = 40;
float CombScaleAt(int position);      // of a slider, from 1 on
int CombScaleToPosition(float scale); // 0 for one below all others
