/*
 * Draws a coordinate system as a sphere at the origin and a line with a cone for each axis. Update
 * takes the matrix from the system and has Build fill the display list when that is still empty.
 * The items share one proxy, which leads back to the system, and one attribute that fixes their
 * size on the screen.
 */
#include "QvVoObjects/WorkFeature/UCSNode.h"

#include "QvVoObjects/ComponentNode.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxUCSNode, VOxDisplayListNode)

void QVxUCSNode::Update()
{
    SetMatrix(m_system->GetTransform());
    // The items are in the node's own coordinates, so a system that has moved needs a new matrix
    // but no new items.
    if (GetDisplayList()->GetCount() == 0)
        Build();
}

bool QVxUCSNode::IsHiddenBelow(const VOxScenePath& above) const
{
    return QVxComponentNode::IsHiddenByAssembly(above, m_system);
}

void QVxUCSNode::Build()
{
    constexpr double kPixels = 40; // of an axis
    // A share of the axis length: the line ends at 0.8 of 40 pixels, which is 32, and the cone
    // gets the same number so that the two meet.
    constexpr double kHead = 0.8;
    const PkGePoint3d origin;
    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const auto proxy = MakeCounted<QVxUCSProxy>(m_component, m_system);
    const auto onScreen = MakeCounted<VOxNonScalablePrimAttr>(kPixels, origin, 1.0);

    // Each item keeps its size by itself, so that it can be drawn without the list.
    const auto add = [&](EItem id, const JOxColor& color, VOxDisplayListItem* made) {
        const TQuRef<VOxDisplayListItem> item(made);
        item->SetModelProxy(proxy);
        item->PushAttribute(onScreen);
        item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
        GetDisplayList()->Add(item, id);
    };
    add(Origin, colors.GetTriadOriginColor(), new VOxDisplayListSphere(origin, 0.08));
    const auto addAxis = [&](EItem id, const JOxColor& color, const PkGeVector3d& direction) {
        // Line and cone go in under the same number, so a hit on either means the same axis.
        add(id, color, new VOxDisplayListLine(origin, origin + direction * kHead));
        add(id, color, new VOxDisplayListCone(origin, direction, 1, kHead, 0.07));
    };
    addAxis(AxisX, colors.GetTriadXColor(), PkGeVector3d::kXAxis);
    addAxis(AxisY, colors.GetTriadYColor(), PkGeVector3d::kYAxis);
    addAxis(AxisZ, colors.GetTriadZColor(), PkGeVector3d::kZAxis);
}
