/*
 * Compares scene paths, works out their net transform and translates them to and from other kinds
 * of path. Nodes can be gone while a path still lists them, so the reference is tested before a
 * node is used. The browser search goes from one component's browser into the next, through the
 * instances on the path.
 */
#include "VOData/ScenePath.h"

#include "KU/PathedObject.h"
#include "QE/DocManager.h"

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
    // The counts come first, because std::equal reads as many nodes here as the other path has.
    // Every path begins with an empty one.
    return GetCount() >= root.GetCount() && std::equal(root.begin(), root.end(), begin());
}

VOxScenePath VOxScenePath::MakeRelativeTo(const VOxScenePath& root) const
{
    VOxScenePath rest;
    // A/B/C relative to A is B/C; relative to a path with which it doesn't begin, it stays whole.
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

QExAbsPath VOxScenePath::FindBrowserPath(const TQuRefBase& object) const
{
    QExAbsPath path;
    // Each component has a browser of its own: the entry of an instance takes the place of the one at its top.
    const auto goOn = [&path](const TQuRefBase& to) {
        const TQuDatabase* database = TQu::DatabaseOf(to);
        QExDocManager* browser = database ? QExDocManager::Of(*database) : nullptr;
        const QExAbsPath found = browser ? browser->FindPath(to) : QExAbsPath();
        for (size_t i = path.IsEmpty() ? 0 : 1; i < found.GetEntries().size(); ++i)
            path.Push(found.GetEntries()[i]);
        return !found.IsEmpty();
    };
    for (const TQuRef<VOxSceneNode>& node : m_nodes)
        if (const TQuRefBase place = node ? node->GetShownInstance() : TQuRefBase(); place.GetSerial()) {
            // From here on the object's own browser is enough, so deeper instances aren't entered.
            if (place == object || TQu::DatabaseOf(place) == TQu::DatabaseOf(object))
                break;
            if (!goOn(place))
                return {};
        }
    return goOn(object) ? path : QExAbsPath();
}

bool VOxScenePath::FindBrowserPath(QExAbsPath& browser) const
{
    browser = {};
    // The index is tested before it is lowered, so three nodes give 2, 1, 0 and an empty path
    // gives nothing.
    for (size_t i = GetCount(); browser.IsEmpty() && i-- > 0;)
        if (const TQuRef<VOxSceneNode>& node = m_nodes[i]) {
            const TQuRefBase place = node->GetShownInstance();
            browser = FindBrowserPath(place.GetSerial() ? place : TQuRefBase(node));
        }
    return !browser.IsEmpty();
}

void VOxScenePath::ConvertTo(KUxPath& path) const
{
    for (const TQuRef<VOxSceneNode>& node : m_nodes)
        path.Push(node);
}

VOxScenePath VOxScenePath::ConvertFrom(const KUxPath& path)
{
    VOxScenePath nodes;
    // Entries that aren't scene nodes are dropped, so the result can be shorter.
    for (const TQuRef<TQuIDed>& entry : path.GetEntries())
        if (const auto node = TQuRefCast<VOxSceneNode>(entry))
            nodes.Push(node);
    return nodes;
}
