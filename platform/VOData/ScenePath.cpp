#include "VOData/ScenePath.h"

#include "KU/PathedObject.h"

const VOxScenePath VOxScenePath::s_EmptyScenePath;

bool VOxScenePath::IsValid() const
{
    return !IsEmpty() &&
           std::all_of(begin(), end(), [](const TQuRef<VOxSceneNode>& node) { return static_cast<bool>(node); });
}

bool VOxScenePath::Contains(const TQuRef<VOxSceneNode>& node) const
{
    return std::find(begin(), end(), node) != end();
}

bool VOxScenePath::HasSameRootPath(const VOxScenePath& root) const
{
    return GetCount() >= root.GetCount() && std::equal(root.begin(), root.end(), begin());
}

VOxScenePath VOxScenePath::MakeRelativeTo(const VOxScenePath& root) const
{
    VOxScenePath rest;
    rest.m_nodes.assign(begin() + (HasSameRootPath(root) ? root.GetCount() : 0), end());
    return rest;
}

PkGeMatrix3d VOxScenePath::NetXform() const
{
    PkGeMatrix3d matrix;
    for (const TQuRef<VOxSceneNode>& node : m_nodes)
        if (node)
            matrix.postMultBy(node->Matrix());
    return matrix;
}

void VOxScenePath::ConvertTo(KUxPath& path) const
{
    for (const TQuRef<VOxSceneNode>& node : m_nodes)
        path.Push(node);
}

VOxScenePath VOxScenePath::ConvertFrom(const KUxPath& path)
{
    VOxScenePath nodes;
    for (const TQuRef<TQuIDed>& entry : path.GetEntries())
        if (const auto node = TQuRefCast<VOxSceneNode>(entry))
            nodes.Push(node);
    return nodes;
}
