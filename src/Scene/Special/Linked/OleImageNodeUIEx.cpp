// Makes the pictures of linked and embedded objects pickable, and lets the user drag them.
#include "KU/SelectionFilter.h"
#include "QvVoObjects/OleImageNode.h"
#include "Scene/Special/Linked/OleImageManipulator.h"
#include "Scene/Special/Linked/OleLinkEmbedEntrySelection.h"
#include "VOData/NodeExtension.h"
#include "VOData/SelectionContext.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"

namespace {
class QVxOleImageNodeUIEx : public VOxNodeExtension
{
public:
    QVxOleImageNodeUIEx() : VOxNodeExtension(QVxOleImageNode::_GetMeta()) {}

    bool Select(VOxSceneNode& node, VOxSelectionContextBase* context) override
    {
        const auto& image = static_cast<QVxOleImageNode&>(node);
        if (PkGePoint3d point; image.FindHit(*context, point))
            SelectInContext(image, *context, point);
        return true;
    }

private:
    // The handle of the frame at the point, or 0. Corners count before the middles of edges.
    static uint32_t FindHandle(const VOxImageNode& image, const PkGePoint3d& point, double tolerance)
    {
        const double x = point.x, y = -point.y, width = image.GetWidth(), height = image.GetHeight();
        const auto isNear = [&](double at, double length) {
            return at > length / 2 - tolerance / 2 && at < length / 2 + tolerance / 2;
        };
        const bool isLeft = x > 0 && x<tolerance, isRight = x> width - tolerance && x < width;
        const bool isTop = y > 0 && y<tolerance, isBottom = y> height - tolerance && y < height;
        const bool handles[] = {isLeft && isTop,
                                isRight && isTop,
                                isRight && isBottom,
                                isLeft && isBottom,
                                isNear(x, width) && isTop,
                                isRight && isNear(y, height),
                                isNear(x, width) && isBottom,
                                isLeft && isNear(y, height)};
        const auto* found = std::ranges::find(handles, true);
        return found == std::end(handles) ? 0 : uint32_t(found - handles) + 1;
    }

    // Of pictures in one plane only the one that is seen can be picked. False: another one covers this.
    static bool TakeOverCovered(const QVxOleImageNode& image, VOxSelectionContextBase& context)
    {
        VOxScenePath group = context.Path();
        group.Pop();
        for (const SmartPtr<ZOxSelection>& each : ZOxSelectionSet::List(context.GetSelectionSet()->GetSelections())) {
            const auto selection = DynamicCast<QVxOleLinkEmbedEntrySelection>(each);
            VOxScenePath path = selection ? selection->GetPath() : VOxScenePath();
            const auto other = path.IsEmpty() ? nullptr : TQuRefCast<QVxOleImageNode>(path.Top());
            if (!other || other.get() == &image ||
                other->GetPicture()->GetUpperLeft().z != image.GetPicture()->GetUpperLeft().z)
                continue;
            path.Pop();
            if (path != group)
                continue;
            if (other->GetPriority() > image.GetPriority())
                return false;
            context.GetSelectionSet()->Remove(each);
        }
        return true;
    }

    static void SelectInContext(const QVxOleImageNode& image, VOxSelectionContextBase& context,
                                const PkGePoint3d& point)
    {
        ZOxOleClientItem* item = image.GetCntrItem();
        const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
        if (!item || item->IsRemoved() || (active && active->IsReadOnly()))
            return;
        const auto selection = MakeCounted<QVxOleLinkEmbedEntrySelection>(item, context.Path(), point);
        const uint32_t handle = context.IsWindow() ? 0 : FindHandle(image, point, context.GetTolerance(point));
        if (!context.IsWindow() && !TakeOverCovered(image, context))
            return;
        // A handle takes the place of the picture that this pick has found.
        if (handle)
            context.GetSelectionSet()->Remove(SmartPtr<ZOxSelection>(selection));
        else if (context.GetSelectionSet()->Contains(SmartPtr<ZOxSelection>(selection)))
            return;
        if (handle)
            selection->SetManipulator(std::make_unique<QVxOleImageStretcher>(selection.get(), handle));
        else
            selection->SetManipulator(std::make_unique<QVxOleImageMover>(selection.get()));
        if (context.GetSelectionFilter()->Qualify(SmartPtr<VOxSelection>(selection)))
            context.AddSelection(selection);
    }
};

const QVxOleImageNodeUIEx s_linkedPictures;
} // namespace
