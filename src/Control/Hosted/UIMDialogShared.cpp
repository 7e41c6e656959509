/*
 * Tells panels the length units of a document and the screen position for a field beside a model
 * point. The position comes from a scene view of the edited document, the active one if it shows
 * it; the view's draw target turns the point into pixels, which are then held inside margins.
 */
#include "Control/Hosted/UIMDialogShared.h"

#include "MFC/Rect.h"
#include "Util/UIUtil.h"
#include "VO/SceneView.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"

JEVxBuiltInPresetUnits QVxUIMDialogShared::GetDocumentPresetUnits(const ZOxSceneDoc* document)
{
    const TQuRef<KYxUnitManager> units = document ? KYxUnitManager::Of(document->GetTQuDb()) : nullptr;
    if (!units)
        return JEVx_NO_PRESET_UNITS;
    const KYxUnitSimple::ECode length = units->System().Length().Code();
    return length == KYxUnitSimple::Metre || length == KYxUnitSimple::Micron ? JEVx_METRIC_UNITS : JEVx_ENGLISH_UNITS;
}

void ComputeHUDScreenPosition(double& vertical, double& horizontal, ZOxSceneDoc* document,
                              const PkGePoint3d& modelPoint)
{
    // Set first, so that the early return below leaves both defined.
    vertical = horizontal = 0;
    const ZOxSceneDoc* shown = document ? KAxDocUtil::GetEditingDocument(document) : nullptr;
    ZOxView* active = ZOxUtil::GetActiveView();
    if (!active || active->GetDocument() != shown)
        active = ZOxUtil::GetDefaultSceneViewOf(shown);
    auto* view = dynamic_cast<VOxSceneView*>(active);
    const JOxDrawTarget* target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    if (!target)
        return;

    // Room for a field that begins at the point.
    constexpr double kLeft = 32, kRight = 25, kTop = 32, kBottom = 100;
    // With a size of 800 and margins of 32 and 100, a value of 10 becomes 32, 750 becomes 700 and
    // 400 stays.
    const auto keepInside = [](double value, double before, double behind, double size) {
        return value < before ? before : value + behind > size ? size - behind : value;
    };
    CRect client;
    view->GetClientRect(client);
    // The transform takes the point out of the edited part's coordinates before the projection.
    const PkGePoint3d pixel = target->WorldToDevice(QVxUIUtil::GetOccurrenceTransform() * modelPoint);
    CRect window;
    view->GetWindowRect(window);
    vertical = window.top + keepInside(pixel.y, kTop, kBottom, client.Height());
    horizontal = window.left + keepInside(pixel.x, kLeft, kRight, client.Width());
}
