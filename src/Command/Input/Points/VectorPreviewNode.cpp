#include "Command/Input/Points/VectorPreviewNode.h"

#include "VOData/DisplayListSolids.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxVectorPreviewNode, VOxDisplayListNode)

QVxVectorPreviewNode::QVxVectorPreviewNode(const PkGePoint3d& point, const PkGeVector3d& direction, bool isAxis,
                                           bool isTwoHeaded)
{
    constexpr double kLength = 5, kPixels = 75;
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    list->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(kPixels, PkGePoint3d::kOrigin, kLength, 1));
    list->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1)); // in front of the model

    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    JOxColor color = scheme.GetHighlightColor();
    color.alpha = 1;
    const auto add = [&](VOxDisplayListItem* item) {
        const TQuRef<VOxDisplayListItem> added(item); // the list deletes it
        added->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color, 1));
        list->Add(added);
        return added;
    };

    // Along Z from the origin; the node's matrix places it.
    const double end = isTwoHeaded && !isAxis ? kLength / 2 : kLength;
    const double start = isAxis || isTwoHeaded ? -end : 0;
    const auto shaft = add(new VOxDisplayListLine({0, 0, start}, {0, 0, end}));
    if (isAxis) {
        JOxLineStyle style;
        style.pattern = JOxLineStyle::kShortDashed;
        style.width = scheme.GetThickLineWidth();
        shaft->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(style, 3));
    }

    constexpr double kHeadLength = 1, kHeadRadius = 0.4;
    if (isTwoHeaded)
        for (const PkGeVector3d& axis : {PkGeVector3d::kZAxis, -PkGeVector3d::kZAxis})
            add(new VOxDisplayListCone(PkGePoint3d::kOrigin, axis, kLength / 2, kLength / 2 - kHeadLength,
                                       kHeadRadius));
    else if (!isAxis)
        add(new VOxDisplayListCone(PkGePoint3d::kOrigin, PkGeVector3d::kZAxis, kLength, kLength - kHeadLength,
                                   kHeadRadius));
    UpdateVector(point, direction);
}

void QVxVectorPreviewNode::UpdateVector(const PkGePoint3d& point, const PkGeVector3d& direction)
{
    SetMatrix(PkGeMatrix3d().setToTranslation(point.asVector()) * PkGeVector3d::kZAxis.rotateTo(direction));
}
