/*
 * Draws a dash-dotted line with a cone at one end. The shape is built around the origin along the
 * z axis, and the matrix of the node then turns it and moves it into place. The constructor sets
 * the attributes for the whole list once, while SetAxis builds the items anew at each call with
 * data.
 */
#include "Command/Analysis/DraftAxisPreviewNode.h"

#include "QvSrv/Analysis/AnalysisData.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxATDraftAxisPreviewNode, VOxDisplayListNode)

namespace {
const ZOxColorScheme& ArrowColors()
{
    return *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
}
} // namespace

QVxATDraftAxisPreviewNode::QVxATDraftAxisPreviewNode()
{
    constexpr double kPixels = 60;
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(ArrowColors().GetPrimarySelectColor(), 3));
    list->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1)); // in front of the model
    list->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(kPixels, PkGePoint3d::kOrigin, 1.0, 1));
}

void QVxATDraftAxisPreviewNode::SetAxis(const QVxATDraftData* data, const PkGePoint3d& point,
                                        const PkGeVector3d& direction)
{
    m_isValid = data != nullptr;
    if (!data)
        return;
    constexpr double kHalfLength = 2.25, kHeadLength = 0.6, kHeadRadius = 0.18;
    // Flipping moves only the head, as the line is symmetric about the origin. Unflipped, the cone
    // starts at z = 2.25 and runs back by 0.6 towards the middle; flipped, it starts at -2.25 and
    // runs the other way.
    const double side = data->GetDefinition().style.draft.isFlipped ? -1 : 1;
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    list->RemoveAll();
    const TQuRef<VOxDisplayListItem> line(new VOxDisplayListLine({0, 0, -kHalfLength}, {0, 0, kHalfLength}));
    const JOxLineStyle style{.pattern = JOxLineStyle::kDashDotted, .width = float(ArrowColors().GetThickLineWidth())};
    line->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(style, 1));
    list->Add(line);
    list->Add(TQuRef<VOxDisplayListItem>(
        new VOxDisplayListCone({0, 0, side * kHalfLength}, {0, 0, -side}, 0, kHeadLength, kHeadRadius)));
    // The turn has to come first, while the shape is still at the origin. After the move it would
    // swing the arrow away from the point.
    SetMatrix(PkGeMatrix3d().setToTranslation(point.asVector()) * PkGeVector3d::kZAxis.rotateTo(direction));
}
