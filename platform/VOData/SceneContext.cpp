#include "VOData/SceneContext.h"

#include "VOData/OccurrenceAttr.h"

TQU_TRANSIENT_META_IMPL(VOxSceneOccurrenceAttr, VOxAttribute)

SmartPtr<VOxAttributeStack> VOxSceneContext::GetAttributeStack() const
{
    auto all = MakeCounted<VOxAttributeStack>();
    for (const TQuRef<VOxSceneNode>& node : m_path)
        if (const SmartPtr<VOxAttributeStack> attributes = node ? node->GetAttributeStack() : nullptr)
            for (const SmartPtr<VOxAttribute>& attribute : attributes->GetAttributes())
                all->Push(attribute);
    return all;
}

bool VOxSceneContext::Shows(VOxSceneNode& node) const
{
    const SmartPtr<VOxAttributeStack> attributes = node.GetAttributeStack();
    const auto occurrence = attributes ? attributes->Find<VOxSceneOccurrenceAttr>() : nullptr;
    if (!occurrence)
        return node.IsVisible();
    const VOxScenePath& path = occurrence->GetPath();
    return path.GetCount() == m_path.GetCount() + 1 && path.Top().get() == &node && path.HasSameRootPath(m_path);
}

void VOxSceneContext::Enter(VOxSceneNode& node)
{
    const PkGeMatrix3d& matrix = node.Matrix(this);
    m_xforms.push_back(&matrix == &PkGeMatrix3d::kIdentity ? NetXform() : NetXform() * matrix);
    m_path.Push(TQuRef<VOxSceneNode>(&node));
}

void VOxSceneContext::Leave()
{
    m_path.Pop();
    m_xforms.pop_back();
}
