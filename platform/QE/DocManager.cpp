/*
 * Ties a browser's root and arrangement to a database, and finds the path of the entry for an
 * object. The index is made again only when the entries' change count has moved since the last
 * search.
 */
#include "QE/DocManager.h"

QExDocManager::QExDocManager(TQuDatabase& database)
    : QExDocManager(database, TQuNew<QExEntry>(database.TransientSegment()))
{
}

QExDocManager::QExDocManager(TQuDatabase& database, const TQuRef<QExEntry>& root)
    : TQuInterface(database, JAxGuidForQOxBrowserUtil), m_root(root),
      m_arrangement(TQuNew<QExArrangement>(database.TransientSegment(), root))
{
}

QExDocManager* QExDocManager::Of(const TQuDatabase& database)
{
    return TQu::InterfaceSet(database).Find<QExDocManager>(JAxGuidForQOxBrowserUtil);
}

QExAbsPath QExDocManager::FindPath(const TQuRefBase& object)
{
    if (m_indexedChanges != QExEntry::GetChangeCount()) {
        m_paths.clear();
        Index(QExAbsPath({m_root}));
        m_indexedChanges = QExEntry::GetChangeCount(); // it may have made entries
    }
    const auto found = object ? m_paths.find(object.GetSerial()) : m_paths.end();
    return found == m_paths.end() ? QExAbsPath() : found->second;
}

void QExDocManager::Index(const QExAbsPath& path)
{
    const QExEntry& entry = *path.Entry();
    // When several entries stand for one object, emplace keeps the path met first, parents before
    // children.
    if (entry.GetObject())
        m_paths.emplace(entry.GetObject().GetSerial(), path);
    // An entry that shows another one's children ends the search here.
    if (&entry.GetSource() != &entry)
        return;
    // A copy, since going deeper may make entries while the loop runs.
    for (const TQuRef<QExEntry>& child : std::vector(entry.GetChildren())) {
        QExAbsPath below = path;
        below.Push(child);
        Index(below);
    }
}
