// Shows the dimensions of the selected features until nothing is selected any more, or Esc is pressed. A double click
// on a feature in the browser does so too, and one on a dimension edits that.
#include "Areas.h"
#include "Browser/EntryHelper.h"
#include "Control/Dimension/Resources.h"
#include "JAx/Async.h"
#include "KU/SelectionSet.h"
#include "QvQeObjects/NodeEntry.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "QvVoObjects/Part/FeatureDimNode.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Dimension/FeatureDimensionFilter.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const PickKind s_dimensions(L"dimensions",
                            []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxFeatureDimensionFilter>(); });

// Shows the part or assembly that is edited in the document's views.
TQuRef<QVxComponentNode> GetEditedNode(ZOxSceneDoc* document)
{
    // The node comes from the component in the server document, not from the window's own
    // document. Without a server document, a component or a node the result is null, and the
    // callers test for that.
    const ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(document);
    const TQuRef<KYxComponent> component = edited ? KYxComponent::Of(edited->GetTQuDb()) : nullptr;
    return component ? VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component) : nullptr;
}

// A face stands for the feature that made it.
TQuRef<KYxFeature> FindFeature(const SmartPtr<ZOxSelection>& selection)
{
    // The face carries the id of its feature, which the part resolves. Other picks, and faces
    // without a part, fall through to the object selected; what isn't a feature then gives null.
    if (const auto face = DynamicCast<QIxFaceSelection>(selection); face && face->GetPart())
        return face->GetPart()->GetFeature(vyx::get_feature(face->Face()));
    const auto geometry = DynamicCast<QVxGeometrySelection>(selection);
    return geometry ? TQuRefCast<KYxFeature>(geometry->GetSelectionObject()) : nullptr;
}

void Show(ZOxSceneDoc& document, const TQuRef<QVxComponentNode>& node, const std::vector<TQuRef<KYxFeature>>& features)
{
    // An empty list means hide. If no dimensions are shown either, there is nothing to hide, and
    // the views aren't redrawn for it. That lets the hider call this after each deselection.
    if (!node || (features.empty() && !node->GetFeatureDimNode()))
        return;
    node->ShowDimensions(features);
    document.UpdateViews();
}

class FeatureEntryHelper : public QVxEntryHelper<QVxNodeEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override
    {
        const auto feature = TQuRefCast<KYxFeature>(entry->GetObject());
        // A feature without dimensions starts no command, and false tells the caller so.
        if (!feature || feature->GetDimensions().empty() || !IsInScope(context))
            return false;
        // There are two commands because each is enabled for one type of node only. The id has to
        // fit the component that owns the feature, or the command stays disabled.
        const bool isOfPart = bool(TQuRefCast<KYxPart>(KYxComponent::Of(*feature)));
        StartInFrame(isOfPart ? ID_SHOW_DIMENSIONS : ID_SHOW_ASSEMBLY_DIMENSIONS);
        return true;
    }

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxNodeEntry>& entry, const QExAbsPath& path) const override
    {
        return QVxBrowserHelper::SelectNode(entry->GetNode(), ComponentOf(path));
    }
};
const QVxEntryHelperTable<FeatureEntryHelper> s_featureEntries;

class DimensionHider : public YUxEventTarget, public JAxQOxAsyncSupport, private ZOxSelectionSetObserver
{
    DECLARE_MESSAGE_MAP()

public:
    explicit DimensionHider(ZOxSceneDoc* document) : m_document(document)
    {
        document->GetPreSelectionSet()->AddObserver(this);
    }

    // One that runs has asked for the dimensions: it needs them after the feature's pick.
    void KeepForCommand(bool isOn) { m_areForCommand = isOn; }

    YUxTargetStatus OnKeyDown(YUxEvent* event)
    {
        // The empty list takes the dimensions away at once, without the delay that a deselection
        // has.
        if (event->wParam == VK_ESCAPE)
            Show(*m_document, GetEditedNode(m_document), {});
        return {}; // Esc is for the running step too
    }

private:
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { OnDeselected(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { OnDeselected(); }
    void OnDeselected() // perhaps because something else is about to be selected: one of the dimensions
    {
        // The node is looked up now and kept for the worker, so that the dimensions go from the
        // component to which they belong, even if another one is edited when it runs.
        const auto hide = [this, node = GetEditedNode(m_document)] { // it may have been left by then
            const bool areNeeded = m_areForCommand && m_document->UI()->IsCommandContext();
            // Tested late on purpose. When a click moves the selection from a feature to one of
            // its dimensions, the feature is removed first and the set is empty for a moment. By
            // the time the worker runs the dimension is in the set, and the dimensions stay.
            if (m_document->GetPreSelectionSet()->IsEmpty() && !areNeeded)
                Show(*m_document, node, {});
        };
        JAxAsyncProvider::StartAsyncWorker(hide, {this});
    }

    ZOxSceneDoc* m_document;
    bool m_areForCommand = false;
};

BEGIN_MESSAGE_MAP(DimensionHider, YUxEventTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

template <class Node> class ShowDimensionsCommand : public ZOxCommandSupport
{
public:
    using ZOxCommandSupport::ZOxCommandSupport;

    bool ShouldEnable() const override
    {
        return bool(TQuRefCast<Node>(GetEditedNode(KAxDocUtil::GetActiveDocument())));
    }
    void OnCommand() override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const TQuRef<QVxComponentNode> node = GetEditedNode(document);
        if (!node)
            return;
        std::vector<TQuRef<KYxFeature>> selected;
        // Features of other components are left out, since the node shows only its own. Two
        // selected faces of one hole give the same feature twice, and the count keeps the second
        // out.
        for (const SmartPtr<ZOxSelection>& each : document->GetPreSelectionSet()->GetSelections())
            if (const TQuRef<KYxFeature> feature = FindFeature(each);
                feature && QVxComponentNode::GetNodeOf(KYxComponent::Of(*feature)) == node &&
                !std::ranges::count(selected, feature))
                selected.push_back(feature);
        // The flag is set anew on each run, so one left by an earlier command is cleared when this
        // one is started outside a command. It is set before the dimensions appear, as the hider
        // may be asked soon after.
        for (YUxEventTarget* listener : document->UI()->GetCommonListeners())
            if (auto* hider = dynamic_cast<DimensionHider*>(listener))
                hider->KeepForCommand(document->UI()->IsCommandContext());
        // If nothing suitable is selected the list is empty, and the command hides what is shown.
        Show(*document, node, selected);
    }
};

ShowDimensionsCommand<QIxPartNode> showDimensions(ID_SHOW_DIMENSIONS);
ShowDimensionsCommand<WOxAssmNode> showAssemblyDimensions(ID_SHOW_ASSEMBLY_DIMENSIONS);

const CommonListener hider(CommonListener::DebugKeys, [](ZOxSceneDoc* document) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<DimensionHider>(document);
});
} // namespace
