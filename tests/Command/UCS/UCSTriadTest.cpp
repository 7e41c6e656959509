// The triad with which coordinate systems are placed: how it is picked and what it looks like.
#include "Command/UCS/UCSTriadSelection.h"
#include "PickBench.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "tqu/Owned.h"

namespace {
using Node = CGUCSTriadNode;

// Puts a single triad into a scene and checks two things: which hot zone a click at a pixel yields
// under a given filter, and which colour a part gets for a given look. A pick goes from the filter
// in the face list through a running command to its selection set. Colours are read from the
// display list of a node that no view has drawn. A value of EHotZone serves as the expected
// result, as a bit in the masks of a look and as the key of an item in the display list.
class UCSTriadTest : public PickBench
{
protected:
    // In the middle of the view, seen from above: an arrow is 75 pixels long.
    Node& Show(const Node::Look& look = {})
    {
        // The two inherited objects leave the scene, so that a click can hit nothing but the
        // triad.
        document->GetSceneRoot()->RemoveChild(left);
        document->GetSceneRoot()->RemoveChild(right);
        triad = TQuOwned(new Node(look));
        document->GetSceneRoot()->AddChild(triad);
        return *triad;
    }

    // The hot zone that a click selects.
    Node::EHotZone Pick(CPoint place, uint32_t subtypes = CGUCSTriadFilter::AnyPart)
    {
        // Without this the filter of an earlier pick would stay in the list beside the new one.
        faces.Clear();
        faces.Add(MakeCounted<CGUCSTriadFilter>(subtypes));
        PickCmd& command = Run(0);
        Click(place);
        const auto picked = DynamicCast<CGUCSTriadSelection>(command.selector.GetSelectionSet()->GetFirst());
        // A click that misses and one that the filter turns down both end as None, so the table
        // can expect it like a zone.
        return picked ? picked->HotZone() : Node::None;
    }

    TQuOwned<Node> triad;
};
} // namespace

TEST_F(UCSTriadTest, PartsArePickedAsTheFilterSays)
{
    Show();
    // The origin is at (400, 300) and an arrow ends 75 pixels from it. The shaft is hit 35 pixels
    // along X, the head 63 pixels up Y, and the label at 94 pixels, beyond the arrow.
    constexpr CPoint kShaftX{435, 300}, kArrowheadY{400, 237}, kOrigin{400, 300}, kLabelX{494, 300};
    struct
    {
        CPoint place;
        uint32_t subtypes;
        Node::EHotZone expected;
    } const cases[] = {
        {kShaftX, CGUCSTriadFilter::AnyPart, Node::RotateX},     {kArrowheadY, CGUCSTriadFilter::AnyPart, Node::DragY},
        {kArrowheadY, CGUCSTriadFilter::Rotations, Node::None},  {kShaftX, CGUCSTriadFilter::Rotations, Node::RotateX},
        {kOrigin, CGUCSTriadFilter::Origin, Node::OriginSphere}, {kLabelX, CGUCSTriadFilter::AnyPart, Node::None},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Pick(each.place, each.subtypes), each.expected) << each.place.x << " " << each.place.y;
}

TEST_F(UCSTriadTest, ColoursTellWhatCanBeDoneWithAPart)
{
    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    JOxColor faintX = colors.GetTriadXColor();
    // In a preview the parts other than the chosen zone keep their own colour but turn faint.
    faintX.alpha = 0.2f;
    // RotateY is not in this mask, so its case shows that the other parts keep the colour of their
    // axis.
    constexpr uint32_t kOriginAndX = Node::OriginSphere | Node::DragX | Node::RotateX;
    struct
    {
        Node::Look look;
        Node::EHotZone part;
        JOxColor expected;
    } const cases[] = {
        {{}, Node::DragX, colors.GetTriadXColor()},
        {{.selectable = Node::kAllSegments & ~Node::LabelZ}, Node::LabelZ, colors.GetTriadUnselectableColor()},
        {{.associated = kOriginAndX}, Node::RotateX, colors.GetTriadOriginRelativeColor()},
        {{.associated = kOriginAndX}, Node::RotateY, colors.GetTriadYColor()},
        {{.isPreview = true, .zone = Node::RotateY}, Node::RotateY, colors.GetPrimarySelectColor()},
        {{.isPreview = true, .zone = Node::RotateY}, Node::DragX, faintX},
    };
    const auto colorOf = [](Node& node, Node::EHotZone part) {
        const auto attribute = node.GetDisplayList()->FindItem(part)->FindAttribute(VOxPrimitiveAttr::ColorMaterial);
        return static_cast<const VOxColorMaterialPrimAttr&>(*attribute).GetColor();
    };
    for (const auto& each : cases) {
        // Each look gets a node of its own, so no colour is left over from the case before.
        const TQuOwned node(new Node(each.look));
        EXPECT_EQ(colorOf(*node, each.part), each.expected) << each.part;
    }

    // When other parts belong to picked geometry, a selected one stays selected.
    const TQuOwned node(new Node({}));
    // The selection is made from the item before the display list is updated, and has to name the
    // same zone afterwards.
    const CGUCSTriadSelection selection(VOxScenePath(), {}, node->GetDisplayList()->FindItem(Node::DragX));
    node->UpdateDisplayList(PkGeMatrix3d(), Node::DragX);
    EXPECT_EQ(colorOf(*node, Node::DragX), colors.GetTriadOriginRelativeColor());
    EXPECT_EQ(selection.HotZone(), Node::DragX);
}
