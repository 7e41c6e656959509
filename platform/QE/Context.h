// Where in the browser an entry is asked about, and what can be done from there.
#pragma once

#include "QE/Arrangement.h"

class QExVisitor;

struct QExContext
{
    explicit QExContext(const QExAbsPath& path); // in the browser in which it begins
    explicit QExContext(const TQuRef<QExArrangement>& arrangement) : arrangement(arrangement) {} // above its top

    // Shows the visitor what is below the path, each entry before its children. Entries that filters leave out, and
    // what is below them, don't count.
    void Traverse(QExVisitor& visitor) const;

    QExAbsPath path;
    TQuRef<QExArrangement> arrangement; // empty for entries that are in no browser
};

// Every call tells where the entry stands: the path above it.
class QExVisitor
{
public:
    virtual ~QExVisitor() = default;

    virtual void Visit(const QExContext& context, const TQuRef<QExEntry>& entry) = 0;
    virtual bool OnDecideToVisitChildren(const QExContext&, const TQuRef<QExEntry>&) { return true; }
    virtual void OnPreVisitFirstChild(const QExContext&, const TQuRef<QExEntry>&) {} // these two only if it has any
    virtual void OnPostVisitLastChild(const QExContext&, const TQuRef<QExEntry>&) {}
    virtual void OnPostVisit(const QExContext&, const TQuRef<QExEntry>&) {}
};
