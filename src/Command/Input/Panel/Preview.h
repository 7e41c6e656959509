// What an interactor shows over the scene of what its command would make.
#pragma once

#include "VOData/BodyDisplayList.h"
#include "VOData/DisplayListSelector.h"
#include "Vy-Qoj/Entity.h"
#include "ZOUI/Interaction/PreviewRequest.h"
#include "tqu/Owned.h"

class WAxInteractor;

// Lines and points have the colour of highlights. Bodies hang below it; see PreviewBuilder.h.
class WAxPreviewNode : public VOxDisplayListNode
{
    TQU_META(WAxPreviewNode)

public:
    WAxPreviewNode();

    void DestroyChildren();
};

// The node is made when somebody wants to put something there.
class WAxPreview : public WAxIPreview
{
public:
    explicit WAxPreview(WAxInteractor& interactor) : m_interactor(interactor) {}
    ~WAxPreview() override;

    TQuRef<VOxDisplayList> GetDisplayList() override { return MakeNode().GetDisplayList(); }
    TQuRef<VOxGroupNode> GetNode() override;
    void Clear() override;
    void UpdateGraphics() override;
    bool HasGraphics() const override;

private:
    WAxPreviewNode& MakeNode();

    WAxInteractor& m_interactor;
    TQuOwned<WAxPreviewNode> m_node;
    TQuRef<VOxGroupNode> m_parent;
};

// A body that only the preview shows. Its faces can be picked if the command wants that.
class WAxPreviewBodyNode : public VOxBodyDLNode
{
    TQU_META(WAxPreviewBodyNode)

public:
    WAxPreviewBodyNode(const VYxBODY& body, bool isSelectable);

    const VYxBODY& GetBody() const { return m_body; }

    void Select(VOxSelectionContextBase* context) override;
    bool IsSlicingIgnored() const override { return true; }

private:
    VYxBODY m_body;
    bool m_isSelectable;
};

// Makes selections of the faces under the cursor; see QvSrv/Selection/PreviewFaceSelection.h.
class WAxPreviewBodyNodeSelector : public VOxDisplayListSelector
{
public:
    // For one pick, which has come to the node.
    WAxPreviewBodyNodeSelector(VOxSelectionContextBase& context, const WAxPreviewBodyNode& node)
        : m_context(context), m_node(node)
    {
    }

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    bool SelectsBodyEdges(ZOxSelectionFilter*) override { return false; }
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;

private:
    VOxSelectionContextBase& m_context;
    const WAxPreviewBodyNode& m_node;
};
