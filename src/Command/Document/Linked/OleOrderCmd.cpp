/*
 * Moves a picture one step forward or back among the pictures of its group that it overlaps. Run
 * finds the group through the selection's path, FindNeighbour looks for the overlapping picture
 * with the nearest priority, and a change request is made with the two priorities crosswise. The
 * derived commands differ in IsForward and in their message maps.
 */
#include "Command/Document/Linked/OleOrderCmd.h"

#include "Command/Document/Linked/Resources.h"
#include "QvSrv/Linked/OleImageRequests.h"
#include "VOData/GroupNode.h"
#include "VOData/ScenePath.h"
#include "ZOUI/MenuContext.h"

IMPLEMENT_DYNAMIC(QVxOleOrderCmd, QVxOleItemCmd)
IMPLEMENT_DYNAMIC(QVxOleBringForwardCmd, QVxOleOrderCmd)
IMPLEMENT_DYNAMIC(QVxOleSendBackCmd, QVxOleOrderCmd)

BEGIN_MESSAGE_MAP(QVxOleBringForwardCmd, QVxOleOrderCmd)
ON_COMMAND(ID_OLE_BRING_FORWARD, OnCommand)
ON_UPDATE_COMMAND_UI(ID_OLE_BRING_FORWARD, OnUpdateAlwaysEnabled)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxOleSendBackCmd, QVxOleOrderCmd)
ON_COMMAND(ID_OLE_SEND_BACK, OnCommand)
ON_UPDATE_COMMAND_UI(ID_OLE_SEND_BACK, OnUpdateAlwaysEnabled)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

static BBox GetBoxInGroup(const VOxImageNode& node)
{
    // Boxes of different nodes can be compared once each is in the coordinates of the group, to
    // which the node's matrix leads.
    return node.GetBox().TransformedBy(node.Matrix());
}

static bool Overlap(const BBox& a, const BBox& b)
{
    // Touching counts: 0 to 2 and 2 to 5 overlap at 2.
    const auto overlap = [&](int axis) { return a.Min()[axis] <= b.Max()[axis] && b.Min()[axis] <= a.Max()[axis]; };
    return overlap(0) && overlap(1) && overlap(2);
}

// The next of those that the picture overlaps, in front of it or behind.
static TQuRef<QVxOleImageNode> FindNeighbour(const VOxGroupNode& group, const QVxOleImageNode& picture, bool isForward)
{
    // Starting values just outside the priorities that can be found, 0 to 98, so the first
    // candidate replaces them.
    constexpr int kBehindAll = -1, kBeforeAll = 99;
    int best = isForward ? kBeforeAll : kBehindAll;
    TQuRef<QVxOleImageNode> neighbour;
    const BBox box = GetBoxInGroup(picture);
    for (const TQuRef<VOxSceneNode>& child : group.GetChildren()) {
        const auto other = TQuRefCast<QVxOleImageNode>(child);
        if (!other || !Overlap(box, GetBoxInGroup(*other)))
            continue;
        const int priority = other->GetPriority();
        // With the picture at 3 and others at 1, 5 and 8, forward finds 5 and back finds 1. The
        // comparisons are strict, so the picture itself drops out, and among equals the first
        // child stays.
        if (isForward ? priority > picture.GetPriority() && priority < best
                      : priority < picture.GetPriority() && priority > best) {
            best = priority;
            neighbour = other;
        }
    }
    return neighbour;
}

void QVxOleOrderCmd::Run(QVxOleLinkEmbedEntrySelection& selection)
{
    const TQuRef<QVxOleImageNode> picture = GetPicture(selection);
    if (!picture)
        return;
    // A copy, so the Pop that leads from the picture to its group doesn't alter the selection.
    VOxScenePath path = selection.GetPath();
    path.Pop();
    const auto group = TQuRefCast<VOxGroupNode>(path.Top());
    if (!group)
        return;

    // In front of all pictures it comes before the model, too; from there it first goes back among them.
    const TQuRef<QVxOleImageNode> neighbour = FindNeighbour(*group, *picture, IsForward());
    if (neighbour)
        Process(*MakeCounted<QVxChangeOleImagePriorityRequest>(picture, neighbour, neighbour->GetPriority(),
                                                               picture->GetPriority()));
    else if (picture->IsInFront() != IsForward())
        Process(
            *MakeCounted<QVxChangeOleImagePriorityRequest>(picture, nullptr, IsForward() ? 0 : 1, IsForward() ? 1 : 0));
}

void QVxOleOrderCmd::ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu)
{
    if (GetPicture(selection))
        AppendCommand(menu, IsForward() ? ID_OLE_BRING_FORWARD : ID_OLE_SEND_BACK,
                      IsForward() ? MSG_OLE_BRING_FORWARD : MSG_OLE_SEND_BACK);
}
