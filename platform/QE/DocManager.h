// The model browser of a document. Whoever fills the browser makes it, and other modules find it with the document.
#pragma once

#include "QE/Arrangement.h"
#include "tqu/Interface.h"

#include <unordered_map>

constexpr JAxGUID JAxGuidForQOxBrowserUtil = JAxGUID::FromName("QOxBrowserUtil");

class QExDocManager : public QOxInterface, public TQuInterface
{
public:
    explicit QExDocManager(TQuDatabase& database); // with an empty entry at the top
    QExDocManager(TQuDatabase& database, const TQuRef<QExEntry>& root);
    static QExDocManager* Of(const TQuDatabase& database); // null when the document has no browser

    const TQuRef<QExEntry>& GetRoot() const { return m_root; } // with which every path begins
    const TQuRef<QExArrangement>& GetPathTranslator() const { return m_arrangement; }

    // Of the entry that stands for the object; empty when none does. What is in components is found in their own
    // browsers.
    QExAbsPath FindPath(const TQuRefBase& object);

    // Folders below the root, the second maybe inside the first; empty when the document has none.
    TQuRef<QExEntry> representationsFolder;
    TQuRef<QExEntry> modelStatesFolder;

private:
    void Index(const QExAbsPath& path);

    TQuRef<QExEntry> m_root;
    TQuRef<QExArrangement> m_arrangement;
    std::unordered_map<uint64_t, QExAbsPath> m_paths; // by the objects' serial numbers
    uint64_t m_indexedChanges = 0;
};
