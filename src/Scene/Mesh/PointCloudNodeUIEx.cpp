// Makes point clouds pickable.

#include "KU/SelectionFilter.h"
#include "Scene/Mesh/PointCloudFilter.h"
#include "Scene/Selector/SelectSorter.h"
#include "VOData/SelectionContext.h"
#include "Windows/Message.h"
#include "Windows/Window.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"

namespace {

// Asks about the path and the class alone, so a cloud can be turned down before a selection is
// made.
struct QVxPointCloudNodeSelector
{
    // Whether the filter may admit anything of the cloud at the end of the path.
    static bool OnSelectFilterTest(const ZOxSelectionFilter& filter, const VOxScenePath& path)
    {
        return filter.PreQualify(path) && filter.PreQualify(typeid(QVxPointCloudSelection));
    }
};

// What is picked of one cloud keeps the order in which it comes.
class QVxPointCloudNodeSelectSorter : public QVxSelectSorter
{
public:
    // For two cloud selections the answer is false both ways round, so neither goes before the
    // other. A pair with just one of them is still compared by the base.
    bool Compare(const SmartPtr<ZOxSelection>& first, const SmartPtr<ZOxSelection>& second) const override
    {
        return !(first->IsA<QVxPointCloudSelection>() && second->IsA<QVxPointCloudSelection>()) &&
               QVxSelectSorter::Compare(first, second);
    }
};

// Keeps the order of the items in the filter. The loop condition also covers a null filter, for
// which the result is empty.
std::vector<SmartPtr<QVxPointCloudFilter>> FindPointCloudFilters(const ZOxSelectionFilter* filter)
{
    std::vector<SmartPtr<QVxPointCloudFilter>> found;
    for (size_t i = 0; filter && i < filter->GetTypeCount(); ++i)
        if (const auto item = DynamicCast<QVxPointCloudFilter>(filter->GetTypeFilterItem(i)))
            found.push_back(item);
    return found;
}

// The first point cloud item speaks for the whole filter; without one the answer is false.
bool IsMeasuring(const VOxSelectionContextBase& context)
{
    const auto filters = FindPointCloudFilters(context.GetSelectionFilter());
    return !filters.empty() && filters.front()->IsMeasuring();
}

void AddPointCloudSelection(VOxSelectionContextBase& context, const SmartPtr<QVxPointCloudSelection>& selection)
{
    // While measuring, the selection goes in without being qualified. Otherwise the context must
    // have a filter; CanSelectNode answers false when there is none.
    if (!IsMeasuring(context) && !context.GetSelectionFilter()->Qualify(selection))
        return;
    // The sorter lives on the stack, so the set must get its former one back before this function
    // returns.
    QVxPointCloudNodeSelectSorter sorter;
    ZOxSelectionSet& selections = *context.GetSelectionSet();
    ZOxSelectSorter* const before = selections.GetSelectionSorter();
    selections.SetSelectionSorter(&sorter);
    context.AddSelection(selection);
    selections.SetSelectionSorter(before);
}

// The same for both kinds of nodes.
template <class Base> class PointCloudUIEx : public Base
{
public:
    bool CanSelectNode(QVxPointCloudBaseNode& node, VOxSelectionContextBase& context) override
    {
        const ZOxSelectionFilter* filter = context.GetSelectionFilter();
        // A cloud outside the active document can be picked only while measuring.
        const bool isEdited = KAxDocUtil::DocumentOf(node.GetHolder()) == KAxDocUtil::GetActiveServerDocument();
        return filter && (isEdited || IsMeasuring(context)) &&
               QVxPointCloudNodeSelector::OnSelectFilterTest(*filter, context.Path());
    }

    uint32_t GetRequestedFilterTypes(VOxSelectionContextBase& context) override
    {
        // The types of all items are merged into one mask, so an item for node points and one for
        // cloud points request both. Without such an item the mask stays 0.
        uint32_t types = 0;
        for (const auto& filter : FindPointCloudFilters(context.GetSelectionFilter()))
            types |= filter->GetSelType();
        return types;
    }

    void SelectNodePoint(QVxPointCloudBaseNode& node, VOxSelectionContextBase& context) override
    {
        AddPointCloudSelection(context, MakeCounted<QVxPointCloudSelection>(node.GetHolder(), context.Path(),
                                                                            QVxPointCloudBaseNode::NodePoint,
                                                                            node.GetNodePoint()));
    }

    // Planes take the same way through AddPointCloudSelection as both kinds of points, so its
    // rules on filter and order hold for them too.
    void SelectCloudPlane(QVxPointCloudBaseNode& node, VOxSelectionContextBase& context, const PkGePlane& plane,
                          const PkGePoint3d& point, const BBox& box) override
    {
        AddPointCloudSelection(
            context, MakeCounted<QVxPointCloudSelection>(node.GetHolder(), context.Path(), plane, box, point));
    }

    void SelectCloudPoint(QVxPointCloudBaseNode& node, VOxSelectionContextBase& context,
                          const PkGePoint3d& point) override
    {
        AddPointCloudSelection(context, MakeCounted<QVxPointCloudSelection>(node.GetHolder(), context.Path(),
                                                                            QVxPointCloudBaseNode::CloudPoint, point));
    }

    bool IsPreSelectedPath(const VOxScenePath& path) override
    {
        if (!path.IsValid())
            return false;
        // Made without a document, so neither the type nor the document of a selection counts, but
        // it still has to be in the model.
        QVxPointCloudFilter filter;
        // Only the path is given and not its document, so the preselection of each open document
        // is searched until one matches.
        for (const std::unique_ptr<ZOxSceneDoc>& document : ZOxUtil::GetApp()->GetDocuments())
            for (const SmartPtr<ZOxSelection>& selection : document->GetPreSelectionSet()->GetSelections())
                if (filter.Qualify(selection) && DynamicCast<QVxPointCloudSelection>(selection)->GetPath() == path)
                    return true;
        return false;
    }
};

class QVxPointCloudNodeUIEx : public PointCloudUIEx<QVxPointCloudNodeEx>
{
};

class QVxPointCloudK2NodeUIEx : public PointCloudUIEx<QVxPointCloudK2NodeEx>
{
public:
    void PostRefreshMessage(HWND window, bool first, bool second) override
    {
        constexpr UINT kRefresh = 0x40F;
        // The window may be gone by now, hence the test. The message is posted, so the caller
        // doesn't wait until it is handled; the flags travel as 1 or 0 in its two parameters.
        if (IsWindow(window))
            PostMessage(window, kRefresh, first, second);
    }
};

// Nothing else here refers to these two by name. They are built during static initialization,
// whose order across source files isn't fixed, so their constructors must not count on static
// objects elsewhere.
const QVxPointCloudNodeUIEx s_pointCloudExtension;
const QVxPointCloudK2NodeUIEx s_extensionOfLargeClouds;

} // namespace
