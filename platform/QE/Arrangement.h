// How the browser of a document is arranged: what is at its top, and which groups of entries are left out.
#pragma once

#include "JAx/Message.h"
#include "QE/Entry.h"

class QExArrangement : public TQuIDed
{
    TQU_META(QExArrangement)

public:
    explicit QExArrangement(const TQuRef<QExEntry>& root) : m_root(root) {}

    const TQuRef<QExEntry>& GetRoot() const { return m_root; }

    // A filter leaves out the entries that name it: see QExEntry::GetFilter.
    bool Filtered(const JAxStringResource& filter) const;
    void AddFilter(const JAxStringResource& filter);
    void RemoveFilter(const JAxStringResource& filter);

    std::vector<TQuRef<QExEntry>> GetChildren(const QExEntry& entry) const; // that are shown

private:
    TQuRef<QExEntry> m_root;
    std::vector<JAxStringResource> m_filters;
};
