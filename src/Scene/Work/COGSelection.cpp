/*
 * Draws a selected centre of gravity highlighted, with a label that gives its coordinates. The
 * constructor works out the centre and the text once, and Draw and BoundingBox only read them
 * later. Without a display list item Draw does nothing and the box is a default one.
 */
#include "Scene/Work/COGSelection.h"

#include "JAx/Message.h"
#include "Jo/TextLayout.h"
#include "Scene/Work/Resources.h"
#include "VOData/DLSelection.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

constinit const VOxSelectionRecord QVxCOGSelection::kRecord{
    .type = 562, .name = MSG_CENTER_OF_GRAVITY, .word = L"centre of gravity"};

namespace {
// In its own colours, whatever that of the selection.
void DrawLabel(JOxDrawTarget& target, const PkGePoint3d& center, const std::wstring& text)
{
    constexpr double kDistance = 30; // pixels, right and up
    constexpr double kMargin = 3;
    const double distance = kDistance * KAxUtil::GetPreferences()->GetDisplayPreferences()->GetScreenSpaceScale();
    const JOxTextStyle style;
    const SIZE size = JOxTextLayout(text, style).GetSize();
    // The corner is found in pixels, where y grows downwards, so minus distance is up. With a
    // scale of 1.5 it lies 45 pixels right of the centre and 45 above.
    PkGePoint3d corner = target.WorldToDevice(center);
    corner += PkGeVector3d(distance, -distance, 0);

    target.Push(0, 0);
    target.SetModelingMatrix(PkGeMatrix3d::kIdentity);
    target.SetAlwaysVisible(true);
    target.SetLit(false);
    std::vector<PkGePoint3d> background;
    // A text of 100 by 16 gives x from -3 to 103 and y from 3 to -19, a box of 106 by 22 pixels
    // around it.
    for (const auto& [x, y] :
         {std::pair(-kMargin, kMargin), std::pair(size.cx + kMargin, kMargin),
          std::pair(size.cx + kMargin, -size.cy - kMargin), std::pair(-kMargin, -size.cy - kMargin)})
        background.push_back(target.DeviceToWorld(corner + PkGeVector3d(x, y, 0)));
    target.SetMaterial(JOxMaterial(JOxColor{1, 1, 1, 0.6f}));
    target.DrawTriangles({background, {}, std::vector<uint32_t>{0, 1, 2, 0, 2, 3}});
    target.SetColor({0, 0, 0, 1});
    target.DrawText(center, distance, distance, text, style);
    target.Pop(0);
}
} // namespace

QVxCOGSelection::QVxCOGSelection(const TQuRef<QVxCOGNode>& node, const TQuRef<VOxDisplayListItem>& item,
                                 const VOxScenePath& path, const PkGePoint3d& point)
    : VOxSelection(path, point), m_item(item), m_node(node), m_center(NetXform() * PkGePoint3d::kOrigin)
{
    // The node is dereferenced only when there is an item, so it may be null for a filter query.
    if (item)
        m_text = node->GetCachedCGWithUnits(NetXform());
}

void QVxCOGSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_item || !m_node)
        return;
    DrawSelected(*context, NetXform(), *m_node->GetDisplayList());
    DrawLabel(*context->GetDrawTargetStack().Bottom(), m_center,
              JAxUtil::LoadJAxMessage(MSG_CENTER_LABEL) + L" " + m_text);
}

BBox QVxCOGSelection::BoundingBox() const
{
    // A box without extent: the label doesn't count.
    return m_item ? BBox(m_center, m_center) : BBox();
}
