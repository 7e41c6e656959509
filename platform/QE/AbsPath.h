// A path of the model browser: the entries from its top down to one of them.
#pragma once

#include "JAx/HierPath.h"
#include "tqu/Ref.h"

#include <vector>

class QExEntry;

class QExAbsPath : public JAxHierPath
{
public:
    QExAbsPath() = default;
    explicit QExAbsPath(std::vector<TQuRef<QExEntry>> entries) : m_entries(std::move(entries)) {}

    bool IsValid() const override; // not empty, and all entries exist
    bool IsEmpty() const { return m_entries.empty(); }

    const std::vector<TQuRef<QExEntry>>& GetEntries() const { return m_entries; }
    TQuRef<QExEntry> Entry() const { return IsEmpty() ? TQuRef<QExEntry>() : m_entries.back(); } // the last one
    void Push(const TQuRef<QExEntry>& entry) { m_entries.push_back(entry); }
    void Pop() { m_entries.pop_back(); }

    bool IsOnlyStartOf(const QExAbsPath& longer) const; // the other one goes on from here
    bool operator==(const QExAbsPath& other) const { return m_entries == other.m_entries; }

private:
    std::vector<TQuRef<QExEntry>> m_entries;
};
