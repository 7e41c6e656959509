// Makes welds pickable: one is selected as a whole.
#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvVoObjects/Assembly/WeldbeadNode.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/NodeExtension.h"

namespace {
// The filter is asked twice: before anything is made, about the path and the class, and then about
// the finished selection.
template <class Node, class Selection> class WeldSelector : public VOxDisplayListSelector
{
public:
    explicit WeldSelector(Node& node) : m_node(node) {}

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override
    {
        return filter->PreQualify(path) && filter->PreQualify(typeid(Selection));
    }

    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem*, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        *selection = nullptr;
        VOxSelectionContextBase& scene = *context->GetSceneContext();
        VOxScenePath assembly = scene.Path();
        // Works on a copy, so that the path of the scene context keeps its last element.
        assembly.Pop();
        const SmartPtr<VOxSelection> made =
            QVxAssemblyFeatureSelection::ConstructAssemblyFeatureSelection(m_node.GetWeld(), assembly, point);
        // The output was set to null above, so a weld that can't be made or that the filter
        // refuses leaves the caller with null and false.
        if (!made || !scene.GetSelectionFilter()->Qualify(made))
            return false;
        *selection = made;
        return true;
    }

private:
    // The node that is handed this selector in SetSelector; it must outlive it.
    Node& m_node;
};

template <class Node, class Selection> class WeldNodeUIEx : public VOxNodeExtension
{
public:
    WeldNodeUIEx() : VOxNodeExtension(Node::_GetMeta()) {}

    void SetSelector(VOxDisplayListNode& node) override
    {
        // A node that has a selector keeps it, so repeated calls don't replace one in use. The
        // cast is unchecked: it relies on being called for the node class that the constructor
        // gave to the base.
        if (!node.GetSelector())
            node.SetSelector(std::make_unique<WeldSelector<Node, Selection>>(static_cast<Node&>(node)));
    }
};
// One object for each pair of a node class and the selection class about which the filter is
// asked.
const WeldNodeUIEx<QVxWeldbeadNode, QVxAssemblyFeatureWeldBeadSelection> s_beads;
const WeldNodeUIEx<QVxCosmeticWeldNode, QVxAssemblyFeatureCosmeticWeldSelection> s_cosmeticWelds;
} // namespace
