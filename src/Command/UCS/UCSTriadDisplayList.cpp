/*
 * Makes the triad out of a sphere, cones, cylinders and texts, and colours them.
 * BuildUCSTriadDisplayList makes the geometry once and ends with UpdateUCSTriadColors, which can
 * also run alone on a finished list, since it changes attributes only. The two are tied by the
 * item ids: each item is added under the bit of its part, and the colour is chosen from that bit.
 * The thickness of a shaft depends on the previewed zone and is geometry, so another preview needs
 * a new list, not just new colours.
 */
#include "Command/UCS/UCSTriadDisplayList.h"

#include "Command/Triad/Resources.h"
#include "Command/Triad/TriadDisplayList.h"
#include "JAx/Message.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/DisplayListText.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

using Node = CGUCSTriadNode;

namespace {
// In lengths of an arrow.
constexpr double kShaftEnd = 0.75;
constexpr double kOriginRadius = 0.15;
constexpr double kHeadRadius = 0.1;
constexpr double kShaftRadius = 0.04;
constexpr double kActiveShaftRadius = 0.05;
constexpr double kLabelDistance = 1.26;
constexpr double kLabelHeight = 0.17;

constexpr float kDimmed = 0.2f;

struct Axis
{
    PkGeVector3d direction;
    Node::EHotZone arrowhead, shaft, label;
    UINT text;
};
const Axis kAxes[] = {{PkGeVector3d::kXAxis, Node::DragX, Node::RotateX, Node::LabelX, MSG_TRIAD_X},
                      {PkGeVector3d::kYAxis, Node::DragY, Node::RotateY, Node::LabelY, MSG_TRIAD_Y},
                      {PkGeVector3d::kZAxis, Node::DragZ, Node::RotateZ, Node::LabelZ, MSG_TRIAD_Z}};

// Larger triads are rounder.
int GetSegmentCount()
{
    // A scale of 1.6 gives 24 * int(2.1) = 48 segments and 1.2 still gives 24; below that, 0.5
    // gives 16 and 0.3 gives 8.
    const double size = KAxUtil::GetPreferences()->GetDisplayPreferences()->GetTriadSizeScale();
    if (size > 1)
        return 24 * int(size + 0.5);
    return size < 0.4 ? 8 : size < 0.8 ? 16 : 24;
}

JOxColor GetUsualColor(const ZOxColorScheme& colors, uint32_t part, const Node::Look& look)
{
    if (part == Node::OriginSphere)
        return look.isPreview ? colors.GetWorkFeatureColor() : colors.GetTriadOriginColor();
    if (part & (Node::DragX | Node::RotateX | Node::LabelX))
        return colors.GetTriadXColor();
    // What is neither X nor Y counts as Z. That holds because the list has only the sphere and the
    // parts of the three axes; a plane added to it would get the Z colour as well.
    return part & (Node::DragY | Node::RotateY | Node::LabelY) ? colors.GetTriadYColor() : colors.GetTriadZColor();
}

JOxColor GetColor(const ZOxColorScheme& colors, uint32_t part, const Node::Look& look)
{
    // In a preview the hot zone comes before the other rules, so it stands out even when it can't
    // be selected, and it isn't dimmed.
    if (look.isPreview && part == look.zone)
        return colors.GetPrimarySelectColor();
    // Being unselectable outweighs being associated: a DragX that is in both sets of bits but not
    // in selectable gets the dull colour.
    JOxColor color = !(part & look.selectable) ? colors.GetTriadUnselectableColor()
                     : part & look.associated  ? colors.GetTriadOriginRelativeColor()
                                               : GetUsualColor(colors, part, look);
    color.alpha = look.isPreview ? kDimmed : 1;
    return color;
}
} // namespace

void BuildUCSTriadDisplayList(VOxDisplayList& list, const Node::Look& look)
{
    const PkGePoint3d origin = PkGePoint3d::kOrigin;
    const int segments = GetSegmentCount();
    const auto add = [&](Node::EHotZone part, VOxDisplayListItem* item) {
        list.Add(TQuRef<VOxDisplayListItem>(item), part);
    };
    add(Node::OriginSphere, new VOxDisplayListSphere(origin, kOriginRadius));
    for (const Axis& axis : kAxes)
        add(axis.arrowhead, new VOxDisplayListRefinedCone(origin, axis.direction, 1, kShaftEnd, kHeadRadius, segments));
    for (const Axis& axis : kAxes) {
        // With RotateX previewed, the X shaft gets the radius 0.05 and the other two keep 0.04.
        const bool isActive = look.isPreview && axis.shaft == look.zone;
        add(axis.shaft, new VOxDisplayListCylinder(origin, axis.direction, 0, kShaftEnd,
                                                   isActive ? kActiveShaftRadius : kShaftRadius, segments));
    }
    for (const Axis& axis : kAxes) {
        auto* label =
            new VOxDisplayListText(JAxUtil::LoadJAxMessage(axis.text), origin + axis.direction * kLabelDistance);
        // The solids take their sizes in arrow lengths, but the text gets its height already
        // multiplied by the screen extent.
        label->SetStyle({.height = kLabelHeight * GetTriadScreenExtent()});
        add(axis.label, label);
    }
    UpdateUCSTriadColors(list, look);
}

// Each item has all that it needs, so that it can be drawn without the list.
void UpdateUCSTriadColors(VOxDisplayList& list, const Node::Look& look)
{
    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const auto inFront = MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1); // nothing of the model hides it
    const auto onScreen = MakeCounted<VOxNonScalablePrimAttr>(GetTriadScreenExtent(), PkGePoint3d::kOrigin, 1.0, 1);
    for (const TQuRef<VOxDisplayListItem>& item : list) {
        // The stack is new for each item because the colour differs; the depth range and the
        // scaling are shared by all items.
        const auto attributes = MakeCounted<VOxPrimAttrStack>();
        attributes->Push(inFront);
        attributes->Push(onScreen);
        attributes->Push(MakeCounted<VOxColorMaterialPrimAttr>(GetColor(colors, item->GetId(), look), 1));
        item->SetAttributes(attributes);
    }
}
