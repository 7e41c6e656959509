/*
 * Compiles a scene into a tree of its own by walking down from the root with one scene context,
 * which gathers the matrices on the way. Each place gets its own compiled node, so a source that
 * is reached by two paths appears twice, with two matrices. Hidden nodes are kept and only marked.
 */
#include "VOData/CompiledScene.h"

#include "VOData/DisplayListNode.h"
#include "VOData/SceneContext.h"
#include "VOData/SceneNodeUtil.h"

TQU_TRANSIENT_META_IMPL(VOxCompiledOccurrence, TQuIDed)
TQU_TRANSIENT_META_IMPL(VOxCompiledNodeList, VOxCompiledOccurrence)

std::unique_ptr<VOxCompiledOccurrence> VOxCompiledOccurrence::Compile(VOxSceneNode& root)
{
    VOxSceneContext context;
    return Compile(root, context, true);
}

std::unique_ptr<VOxCompiledOccurrence> VOxCompiledOccurrence::Compile(VOxSceneNode& node, VOxSceneContext& context,
                                                                      bool isAboveVisible)
{
    // Visibility is handed down: below a hidden group every node is marked hidden, even one that
    // the context would show by itself.
    const bool isVisible = isAboveVisible && context.Shows(node);
    // Must come before NetXform is asked for, so that the place includes the node's own matrix.
    context.Enter(node);
    const TQuRef<VOxSceneNode> source(&node);
    const auto group = TQuRefCast<VOxGroupNode>(source);
    // A display list node with children becomes a list, one without children a leaf; a plain group
    // without children still becomes an empty list.
    std::unique_ptr<VOxCompiledOccurrence> compiled;
    // What shows something itself is a leaf, unless there is more below it.
    if (!group || (TQuRefCast<VOxDisplayListNode>(source) && group->GetChildren().empty())) {
        compiled = std::make_unique<VOxCompiledOccurrence>(source, context.NetXform(), isVisible);
    } else {
        auto list = std::make_unique<VOxCompiledNodeList>(source, context.NetXform(), isVisible);
        for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
            if (child)
                list->Add(Compile(*child, context, isVisible));
        compiled = std::move(list);
    }
    // Undoes Enter only after the children are compiled, since their places build on this node's.
    // Without it the next sibling would be placed below this node.
    context.Leave();
    return compiled;
}

void VOxCompiledOccurrence::AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const
{
    values.emplace_back(L"Visible", m_isVisible ? L"yes" : L"no");
    VOxSceneNodeUtil::AddToDump(m_place, values);
}

void VOxCompiledNodeList::AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const
{
    VOxCompiledOccurrence::AddToDump(values);
    values.emplace_back(L"Nodes", std::to_wstring(m_nodes.size()));
}
