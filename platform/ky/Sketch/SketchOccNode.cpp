/*
 * Keeps an occurrence as a node: Create stores the path and the geometry and makes the node depend
 * on both, and GetOccGeom builds the occurrence again from them.
 */
#include "ky/Sketch/SketchOccNode.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxSketchOccNode, KYxNode)

KYxSketchOccNode::KYxSketchOccNode() = default;

TQuRef<KYxSketchOccNode> KYxSketchOccNode::Create(const KYxSketchOccGeom& seen)
{
    const auto node = seen.GetGeometry()->GetFragment()->New<KYxSketchOccNode>();
    node->m_instances = std::vector(seen.GetSketchOccPath().begin(), seen.GetSketchOccPath().end());
    node->m_geometry = seen.GetGeometry();
    std::vector<TQuRef<KYxNode>> dependencies(node->m_instances->begin(), node->m_instances->end());
    dependencies.push_back(seen.GetGeometry());
    node->SetDependencies(dependencies);
    return node;
}

KYxSketchOccGeom KYxSketchOccNode::GetOccGeom() const
{
    KYxSketchOccPath path;
    for (const TQuRef<KYxSketchInstance2>& instance : m_instances.Get()) {
        // One lost instance empties the whole result, since a path without it would place the
        // geometry elsewhere.
        if (!instance)
            return {};
        path.Append(instance);
    }
    return KYxSketchOccGeom(m_geometry, path);
}
