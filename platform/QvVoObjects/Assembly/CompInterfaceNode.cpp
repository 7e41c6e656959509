/*
 * Draws pins for assembly interfaces and for the constraints that result from them, and reports
 * picks on them to an extension of the node. Update clears the display list and fills it again
 * through Add, which gives each item its size and color. Drawing, picking and the report all go
 * through FindVisible, so without an extension that has the pins enabled a node does nothing in
 * the scene.
 */
#include "QvVoObjects/Assembly/CompInterfaceNode.h"

#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxCompInterfaceNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVxCompositeCompInterfaceNode, QVxCompInterfaceNode)
TQU_TRANSIENT_META_IMPL(QVxInterfaceResultNode, QVxCompInterfaceNode)
TQU_TRANSIENT_META_IMPL(QVxInterfaceResultAttr, VOxAttribute)

namespace {

// Null means either that there is no extension or that its pins are switched off; the callers
// needn't tell these apart.
QVxCompInterfaceNodeEx* FindVisible(const QVxCompInterfaceNode& node)
{
    auto* extension = dynamic_cast<QVxCompInterfaceNodeEx*>(VOxNodeExtension::Find(node));
    return extension && extension->IsJoinpinVisibilityEnabled() ? extension : nullptr;
}

class GlyphSelector : public VOxDisplayListSelector
{
public:
    explicit GlyphSelector(QVxCompInterfaceNode& node) : m_node(node) {}

    // The filter in force isn't consulted, so a pin can be picked whatever kinds of objects it
    // allows.
    bool OnSelectFilterTest(ZOxSelectionFilter*, VOxScenePath&) override { return true; }
    using VOxDisplayListSelector::OnSelection;
    // A pick on a pin never becomes a selection: the result is null and the return value false,
    // and only the extension hears of it. It gets the point after the item's net transform, not as
    // it was passed in.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        *selection = nullptr;
        PkGeMatrix3d toNode;
        item->GetNetXform(toNode);
        if (QVxCompInterfaceNodeEx* extension = FindVisible(m_node))
            extension->OnSelected(m_node, *context->GetSceneContext(), toNode * point);
        return false;
    }

private:
    QVxCompInterfaceNode& m_node;
};

} // namespace

QVxCompInterfaceNode::QVxCompInterfaceNode(KYxInterfaceUtil::EConstraintType type) : m_type(type)
{
    // The selector refers back to the node that is given it, so it must not be moved to another
    // node.
    SetSelector(std::make_unique<GlyphSelector>(*this));
}

QVxCompInterfaceNode::QVxCompInterfaceNode(const TQuRef<KYxCompInterfaceConstraint>& interface)
    : QVxCompInterfaceNode(interface->GetConType())
{
    // Assigned in the body because a constructor that delegates can't initialize members as well.
    m_interface = interface;
}

void QVxCompInterfaceNode::Add(VOxDisplayListItem* made, const PkGePoint3d& foot, bool isSuppressed)
{
    constexpr double kPixels = 24;
    const TQuRef<VOxDisplayListItem> item(made);
    item->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(kPixels, foot, 1.0));
    const JOxColor color =
        isSuppressed ? JOxColor{0.6f, 0.6f, 0.6f, 1}
                     : KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetDimensionColor();
    item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
    GetDisplayList()->Add(item);
}

void QVxCompInterfaceNode::Update()
{
    ClearDisplayList();
    m_type = m_interface->GetConType();
    // An interface with members borrows the place of the first one, while one without members
    // shows its own. Type and suppression still come from the interface itself.
    const auto members = m_interface->GetMembers();
    const KYxCompInterfaceConstraint& shown = members.empty() ? *m_interface : *members.front();
    // The list is already cleared here, so an interface that has lost its geometry shows no pin
    // rather than an old one.
    if (!shown.GetGeometry() || !shown.GetGeometry()->GetGeometry())
        return;
    const PkGePoint3d& foot = shown.GetPoint();
    const auto add = [&](VOxDisplayListItem* item) { Add(item, foot, m_interface->IsSuppressed()); };
    const PkGeVector3d side =
        KYxAssyGeometry::GetSide(shown.GetGeometry()->GetReference(), foot) * (shown.IsFlipped() ? -1 : 1);
    if (m_interface->IsComposite()) { // above the pin of its first member
        // With a side of length 1, the line of the member's pin ends at 1, where this one starts.
        // The ball around 1.8 with radius 0.3 reaches down to 1.5, clear of a member's ball, which
        // ends at 1.2.
        add(new VOxDisplayListLine(foot + side, foot + side * 1.8));
        add(new VOxDisplayListSphere(foot + side * 1.8, 0.3));
        return;
    }
    add(new VOxDisplayListLine(foot, foot + side));
    if (KYxInterfaceUtil::GetGeometryKinds(m_type) & KYxInterfaceUtil::Plane)
        add(new VOxDisplayListSphere(foot + side, 0.2));
    else // what is put in, or turns
        add(new VOxDisplayListCone(foot, side, 0.6, 1.1, 0.25));
}

// The constraint's type numbers lie one above those of EConstraintType, so 1 becomes 0. The cast
// holds only while both keep the same order.
QVxInterfaceResultNode::QVxInterfaceResultNode(const TQuRef<KYxAssyConstraint>& constraint)
    : QVxCompInterfaceNode(static_cast<KYxInterfaceUtil::EConstraintType>(constraint->GetType() - 1)),
      m_constraint(constraint)
{
    PushAttribute(MakeCounted<QVxInterfaceResultAttr>(constraint));
}

// Above the pin of the interface, to which it points.
void QVxInterfaceResultNode::Update()
{
    // The inherited Update reads m_interface, which is never set for a result, so this one works
    // from m_constraint alone.
    ClearDisplayList();
    PkGePoint3d foot;
    PkGeVector3d side;
    if (!m_constraint->IsInterfaceResult() || !m_constraint->GetPin(foot, side))
        return;
    const bool isSuppressed = m_constraint->IsSuppressed();
    // Starts at 1.4, beyond the 1.1 where the interface's own cone ends. The line then goes on
    // from the cone's end at 2 to 2.6.
    Add(new VOxDisplayListCone(foot, side, 1.4, 2, 0.35), foot, isSuppressed);
    Add(new VOxDisplayListLine(foot + side * 2, foot + side * 2.6), foot, isSuppressed);
}

void QVxCompInterfaceNode::Select(VOxSelectionContextBase* context)
{
    if (FindVisible(*this))
        VOxDisplayListNode::Select(context);
}

void QVxCompInterfaceNode::Render(VOxRenderContext* context)
{
    // Asked anew at each drawing, so switching the pins on or off needs no Update.
    if (FindVisible(*this))
        VOxDisplayListNode::Render(context);
}
