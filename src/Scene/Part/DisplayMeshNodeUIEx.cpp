// Lets components of lightweight assemblies be picked, each as a whole.
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvVoObjects/Assembly/DisplayMeshNode.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/NodeExtension.h"

namespace {
// Answers a hit on a display mesh with the component it belongs to. The hit item itself is
// ignored; only the path and the point count.
class DisplayMeshSelector : public VOxDisplayListSelector
{
public:
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem*, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override
    {
        // The last node is taken off a copy, so the caller's path stays as it was: a path A, B,
        // mesh gives the component A, B.
        VOxScenePath component = path;
        component.Pop();
        const auto picked = MakeCounted<WOxOccurrenceSelection>(component, point);
        // A refused component leaves the caller's selection untouched.
        if (!filter->Qualify(picked))
            return false;
        *selection = picked;
        return true;
    }
};

class QVxDisplayMeshNodeUIEx : public VOxNodeExtension
{
public:
    QVxDisplayMeshNodeUIEx() : VOxNodeExtension(QVxDisplayMeshNode::_GetMeta()) {}

    // Each node gets a selector of its own and takes ownership of it.
    void SetSelector(VOxDisplayListNode& node) override { node.SetSelector(std::make_unique<DisplayMeshSelector>()); }
};
const QVxDisplayMeshNodeUIEx s_displayMeshExtension;
} // namespace
