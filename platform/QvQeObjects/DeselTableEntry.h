// The entries of a family's table: the table itself, in parts the values of the keys, each below that of the key before
// it, and the members.
#pragma once

#include "QE/Entry.h"
#include "ky/Family/DeselTable.h"

class QVxDeselTableEntry : public QExEntry
{
    TQU_META(QVxDeselTableEntry)

public:
    enum EKind : int
    {
        Group = 0,
        Row = 2,
        Key = 4,
    };

    QVxDeselTableEntry(const TQuRef<KYxDeselTableNode>& node, EKind kind);

    EKind GetKind() const { return m_kind; }
    std::wstring GetStringId() const; // of a member, which keeps it whatever it is called
    TQuRef<KYxDeselTableNode> GetNode() const { return TQuRefCast<KYxDeselTableNode>(GetObject()); }

    void ShowAll();                 // of the table: it is as it is now
    bool IsActive() const override; // the family itself shows this member

protected:
    virtual bool ShowsKeys() const = 0;
    virtual TQuRef<QVxDeselTableEntry> New(const TQuRef<KYxDeselTableNode>& node, EKind kind) const = 0;

    bool MayHaveChildren() const override { return !m_rows.empty(); }
    void MakeChildren() override;

private:
    void Show(std::vector<int> rows, size_t depth);

    EKind m_kind;
    std::vector<int> m_rows; // that stand below it
    size_t m_depth = 0;      // how many keys have their values above
};

class QIxDeselTableEntry : public QVxDeselTableEntry // of a part
{
    TQU_META(QIxDeselTableEntry)

public:
    using QVxDeselTableEntry::QVxDeselTableEntry;

protected:
    bool ShowsKeys() const override { return true; }
    TQuRef<QVxDeselTableEntry> New(const TQuRef<KYxDeselTableNode>& node, EKind kind) const override;
};

class WOxDeselTableEntry : public QVxDeselTableEntry // of an assembly
{
    TQU_META(WOxDeselTableEntry)

public:
    using QVxDeselTableEntry::QVxDeselTableEntry;

protected:
    bool ShowsKeys() const override { return false; }
    TQuRef<QVxDeselTableEntry> New(const TQuRef<KYxDeselTableNode>& node, EKind kind) const override;
};
