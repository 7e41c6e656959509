/*
 * Walks the browser's tree for a visitor. A context made from a path takes the arrangement of the
 * document of its first entry, and Traverse calls itself with a context whose path is one entry
 * longer.
 */
#include "QE/Context.h"

#include "QE/DocManager.h"

QExContext::QExContext(const QExAbsPath& path) : path(path)
{
    const TQuDatabase* database = path.IsEmpty() ? nullptr : TQu::DatabaseOf(path.GetEntries().front());
    if (const QExDocManager* browser = database ? QExDocManager::Of(*database) : nullptr)
        arrangement = browser->GetPathTranslator();
}

namespace {
std::vector<TQuRef<QExEntry>> ChildrenOf(const QExContext& context)
{
    // Above the top, the root itself is the only child.
    if (context.path.IsEmpty())
        return context.arrangement ? std::vector{context.arrangement->GetRoot()} : std::vector<TQuRef<QExEntry>>();
    const TQuRef<QExEntry> entry = context.path.Entry();
    if (!entry)
        return {};
    return context.arrangement ? context.arrangement->GetChildren(*entry) : entry->GetChildren();
}
} // namespace

void QExContext::Traverse(QExVisitor& visitor) const
{
    for (const TQuRef<QExEntry>& entry : ChildrenOf(*this)) {
        if (!entry)
            continue;
        visitor.Visit(*this, entry);
        // Tested again, because the visitor has run since the first test.
        if (entry && visitor.OnDecideToVisitChildren(*this, entry)) {
            QExContext below = *this;
            below.path.Push(entry);
            // Asking for the children makes them if need be, so entries that the visitor declines
            // stay unopened.
            if (!ChildrenOf(below).empty()) {
                visitor.OnPreVisitFirstChild(*this, entry);
                below.Traverse(visitor);
                visitor.OnPostVisitLastChild(*this, entry);
            }
        }
        visitor.OnPostVisit(*this, entry);
    }
}
