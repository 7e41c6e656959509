// The model browser of a document. Whoever fills the browser makes it, and other modules find it with the document.
#pragma once

#include "QE/Entry.h"
#include "tqu/Interface.h"

constexpr JAxGUID JAxGuidForQOxBrowserUtil = JAxGUID::FromName("QOxBrowserUtil");

class QExDocManager : public QOxInterface, public TQuInterface
{
public:
    explicit QExDocManager(TQuDatabase& database)
        : TQuInterface(database, JAxGuidForQOxBrowserUtil), m_root(TQuNew<QExEntry>(database.TransientSegment()))
    {
    }

    static QExDocManager* Of(const TQuDatabase& database) // null when the document has no browser
    {
        return TQu::InterfaceSet(database).Find<QExDocManager>(JAxGuidForQOxBrowserUtil);
    }

    const TQuRef<QExEntry>& GetRoot() const { return m_root; } // with which every path begins

    // Folders below the root, the one of the model states maybe inside that of the representations; empty when the
    // document has none.
    TQuRef<QExEntry> representationsFolder;
    TQuRef<QExEntry> modelStatesFolder;

private:
    TQuRef<QExEntry> m_root;
};
