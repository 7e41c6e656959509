/*
 * Lets the plane of a sketch be picked, compared, named and highlighted. The selector at the end
 * turns a hit on the plane's node into a selection that keeps the sketch, the scene path and the
 * point, and the selection filter decides whether it counts. Drawing later finds the node again at
 * the top of that path, so it works only while the path ends in a plane node.
 */
#include "Scene/Sketch/SketchPlaneSelection.h"

#include "KU/SelectionFilter.h"
#include "QvVoObjects/Sketch/SketchPlaneNode.h"
#include "Scene/Selector/SelectorNodeUIEx.h"
#include "Scene/Sketch/Resources.h"
#include "VOData/DLSelection.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/GraphicsContext.h"
#include "VOData/NodeExtension.h"

// With constinit the record is ready before any dynamic initialisation, so static objects that are
// built at program start can read it.
constinit const VOxSelectionRecord WUxSketchPlaneSelection::kRecord{
    .type = 458, .name = MSG_SKETCH_PLANE, .word = L"sketch plane"};

bool WUxSketchPlaneSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto plane = DynamicCast<WUxSketchPlaneSelection>(other);
    // The same sketch isn't enough: the base class must find the two equal as well.
    return plane && plane->m_sketch == m_sketch && VOxSelection::IsEqual(other);
}

void WUxSketchPlaneSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = TQuRefCast<WUxSketchPlaneNode>(GetPath().Top());
    if (!node)
        return;
    DrawSelected(*context, NetXform(), *node->GetDisplayList());
}

std::wstring WUxSketchPlaneSelection::GetNameInModel() const
{
    return m_sketch ? m_sketch->GetName() : std::wstring();
}

// --- How it is picked ------------------------------------------------------------------------------------------------

namespace {
class WUxSketchPlaneSelector : public VOxDisplayListSelector
{
public:
    explicit WUxSketchPlaneSelector(const TQuRef<KYxPlanarSketch>& sketch) : m_sketch(sketch) {}

    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem*, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        // A plane is picked by a direct hit, never by a window dragged over it.
        if (context->IsWindow() || !m_sketch)
            return false;
        const VOxSelectionContextBase& scene = *context->GetSceneContext();
        *selection = MakeCounted<WUxSketchPlaneSelection>(m_sketch, scene.Path(), point);
        return scene.GetSelectionFilter()->Qualify(*selection);
    }

private:
    TQuRef<KYxPlanarSketch> m_sketch;
};

// Nothing refers to this object by name. Its type pairs the plane node with the selector, and its
// construction is all it is here for.
const QVxSelectorNodeUIEx<WUxSketchPlaneNode, WUxSketchPlaneSelector> s_sketchPlanes;
} // namespace
