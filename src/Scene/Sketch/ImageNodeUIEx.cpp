// Makes the pictures in plane sketches pickable.
#include "KU/SelectionFilter.h"
#include "QvVoObjects/ImageNode.h"
#include "Scene/Sketch/ImageSelection.h"
#include "VOData/NodeExtension.h"
#include "VOData/SelectionContext.h"
#include "ZOSrv/OleClientItem.h"

namespace {
class WUxImageNodeUIEx : public VOxNodeExtension
{
public:
    WUxImageNodeUIEx() : VOxNodeExtension(WUxImageNode::_GetMeta()) {}

    bool Select(VOxSceneNode& node, VOxSelectionContextBase* context) override
    {
        auto& image = static_cast<WUxImageNode&>(node);
        if (PkGePoint3d point; FindHit(image, *context, point))
            SelectInContext(image, *context, point);
        return true;
    }

private:
    static bool FindHit(const WUxImageNode& image, const VOxSelectionContextBase& context, PkGePoint3d& point)
    {
        const PkGePoint3d a = image.GetUpperLeft(), c = image.GetLowerRight(), b{a.x, c.y, 0}, d{c.x, a.y, 0};
        if (context.IsWindow())
            return context.GetFrustum().Touches(a, b, c, point) || context.GetFrustum().Touches(a, c, d, point);
        const VOxPickLine& line = context.GetPickLine();
        const double distance = std::max(line.Intersect(a, b, c), line.Intersect(a, c, d));
        point = line.GetStart() + line.GetDirection() * distance;
        return distance >= 0;
    }

    static void SelectInContext(const WUxImageNode& image, VOxSelectionContextBase& context, const PkGePoint3d& point)
    {
        const TQuRef<KYxPicture>& picture = image.GetPicture();
        if (!picture || !picture->GetFrame())
            return;
        const auto selection = MakeCounted<WUxImageSelection>(picture, picture->GetSketch(), context.Path(), point);
        if (selection->GetCntrItem() && !selection->GetCntrItem()->IsRemoved() &&
            context.GetSelectionFilter()->Qualify(selection))
            context.AddSelection(selection);
    }
};

const WUxImageNodeUIEx s_imageExtension;
} // namespace
