// The handles of splines in space: they can be grabbed once a tip is selected.
#include "Areas.h"
#include "KU/SelectionSet.h"
#include "Scene/Sketch3D/Spline3Observer.h"
#include "Scene/Sketch3D/SplineHandleSelection.h"
#include "ZOSrv/SceneDoc.h"

namespace {
const PickKind s_handles(L"spline-handles",
                         []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<J4xSplineHandleFilter>(); });

class HandleObserver : public J4xSpline3Observer
{
public:
    void OnSetDeleted() override { delete this; }
};

const CommandArea s_splineHandleCommands([](ZOxSceneDoc* document) {
    document->GetPreSelectionSet()->AddObserver(new HandleObserver); // goes with the set
});
} // namespace
