#include "VOData/SceneContext.h"

SmartPtr<VOxAttributeStack> VOxSceneContext::GetAttributeStack() const
{
    auto all = MakeCounted<VOxAttributeStack>();
    for (const TQuRef<VOxSceneNode>& node : m_path)
        if (const SmartPtr<VOxAttributeStack> attributes = node ? node->GetAttributeStack() : nullptr)
            for (const SmartPtr<VOxAttribute>& attribute : attributes->GetAttributes())
                all->Push(attribute);
    return all;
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
