// Makes the pictures in plane sketches pickable.
#include "KU/SelectionFilter.h"
#include "QvVoObjects/Sketch/ImageNode.h"
#include "Scene/Sketch/ImageSelection.h"
#include "VOData/NodeExtension.h"
#include "VOData/SelectionContext.h"
#include "ZOSrv/Linked/OleClientItem.h"

namespace {
// Turns a hit on a picture's node into a WUxImageSelection and offers it to the filter of the
// context.
class WUxImageNodeUIEx : public VOxNodeExtension
{
public:
    WUxImageNodeUIEx() : VOxNodeExtension(WUxImageNode::_GetMeta()) {}

    bool Select(VOxSceneNode& node, VOxSelectionContextBase* context) override
    {
        // The cast relies on the constructor, which ties this extension to the meta class of
        // WUxImageNode.
        auto& image = static_cast<WUxImageNode&>(node);
        if (PkGePoint3d point; image.FindHit(*context, point))
            SelectInContext(image, *context, point);
        // The result is true even when the pick misses or the filter refuses; only the context
        // tells whether something was selected.
        return true;
    }

private:
    static void SelectInContext(const WUxImageNode& image, VOxSelectionContextBase& context, const PkGePoint3d& point)
    {
        const TQuRef<KYxPicture>& picture = image.GetPicture();
        if (!picture || !picture->GetFrame())
            return;
        const auto selection = MakeCounted<WUxImageSelection>(picture, picture->GetSketch(), context.Path(), point);
        // A picture whose item is missing or removed can't be picked, and the filter isn't asked
        // about it.
        if (selection->GetCntrItem() && !selection->GetCntrItem()->IsRemoved() &&
            context.GetSelectionFilter()->Qualify(selection))
            context.AddSelection(selection);
    }
};

const WUxImageNodeUIEx s_imageExtension;
} // namespace
