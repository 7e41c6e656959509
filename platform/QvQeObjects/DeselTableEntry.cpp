/*
 * Shows a family's table as a tree, in which each level handles a smaller set of row numbers.
 * ShowAll gives the top entry all member rows; MakeChildren splits them by the value of the key at
 * its depth and passes each share on through Show, until no key is left and the members themselves
 * are listed. Show stores the rows even in a closed entry, so that the children can be made when
 * it is opened.
 */
#include "QvQeObjects/DeselTableEntry.h"

#include "JAx/Message.h"
#include "QvQeObjects/Resources.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "ZOSrv/DocUtil.h"

#include <numeric>
#include <unordered_map>

TQU_TRANSIENT_META_IMPL(QVxDeselTableEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QIxDeselTableEntry, QVxDeselTableEntry)
TQU_TRANSIENT_META_IMPL(WOxDeselTableEntry, QVxDeselTableEntry)

QVxDeselTableEntry::QVxDeselTableEntry(const TQuRef<KYxDeselTableNode>& node, EKind kind)
    : QExEntry(kind == Group ? JAxUtil::LoadJAxMessage(MSG_QV_TABLE_ENTRY) : node->GetLabel(), node), m_kind(kind)
{
}

std::wstring QVxDeselTableEntry::GetStringId() const
{
    const TQuRef<KYxDeselTableNode> node = GetNode();
    return m_kind == Row && node ? std::to_wstring(node->GetRowId()) : std::wstring();
}

// Row ids are compared, not row numbers. The table itself and the values of keys are never active.
bool QVxDeselTableEntry::IsActive() const
{
    const TQuRef<KYxDeselTableNode> node = m_kind == Row ? GetNode() : nullptr;
    const TQuRef<KYxDeselTable> table = node ? node->GetTable() : nullptr;
    return table && table->GetRowId(table->GetDefaultRow()) == node->GetRowId();
}

void QVxDeselTableEntry::ShowAll()
{
    const TQuRef<KYxDeselTable> table = GetNode() ? GetNode()->GetTable() : nullptr;
    // Row 0 is left out: a table with NumRows of 4 gives the rows 1, 2 and 3.
    std::vector<int> rows(table ? size_t(table->NumRows()) - 1 : 0);
    std::iota(rows.begin(), rows.end(), 1);
    Show(std::move(rows), 0);
}

void QVxDeselTableEntry::Show(std::vector<int> rows, size_t depth)
{
    m_rows = std::move(rows);
    m_depth = depth;
    // A member may have been renamed since its entry was made, and a reused entry would keep the
    // old label.
    if (m_kind == Row && GetNode())
        SetLabel(GetNode()->GetLabel());
    if (IsOpened())
        MakeChildren();
}

void QVxDeselTableEntry::MakeChildren()
{
    const TQuRef<KYxDeselTableNode> self = GetNode();
    const TQuRef<KYxDeselTable> table = self ? self->GetTable() : nullptr;
    if (!table)
        return SetChildren({});
    // Children are found again by the serial of their node, so a rebuild keeps the entries that
    // are still needed.
    std::unordered_map<uint64_t, TQuRef<QVxDeselTableEntry>> known;
    for (const TQuRef<QExEntry>& child : GetMadeChildren())
        known.emplace(child->GetObject().GetSerial(), TQuRefCast<QVxDeselTableEntry>(child));
    std::vector<TQuRef<QExEntry>> children;
    const auto add = [&](const TQuRef<KYxDeselTableNode>& node, EKind kind, std::vector<int> rows) {
        TQuRef<QVxDeselTableEntry>& entry = known[node.GetSerial()];
        if (!entry)
            entry = New(node, kind);
        // A member gets no rows, so MayHaveChildren is false for it and the tree ends there.
        entry->Show(std::move(rows), m_depth + 1);
        children.push_back(entry);
    };

    std::vector<int> keys = ShowsKeys() ? QVxPartDeselUtil::GetKeyList(table) : std::vector<int>();
    // What remains are columns only, so the depth can serve as an index. Keys of 3, -1, 5 become
    // 3, 5: depth 0 groups by column 3, depth 1 by column 5, and depth 2 lists members.
    std::erase(keys, -1);
    if (m_depth >= keys.size()) {
        for (const int row : m_rows)
            add(table->GetRowNode(table->GetRowId(row), self), Row, {});
        return SetChildren(children);
    }
    const int column = keys[m_depth];
    std::vector<std::pair<std::wstring, std::vector<int>>> groups; // in the order in which the values come
    std::unordered_map<std::wstring, size_t> groupOf;
    // Values of M6, M8, M6 in rows 1 to 3 give the groups M6 with rows 1 and 3, and M8 with row 2.
    // The map only finds a group's place in the vector, as it has no order of its own.
    for (const int row : m_rows) {
        const std::wstring& value = table->GetField(row, column).GetData();
        const auto [group, isNew] = groupOf.try_emplace(value, groups.size());
        if (isNew)
            groups.emplace_back(value, std::vector<int>());
        groups[group->second].second.push_back(row);
    }
    std::wstring label = table->GetColumnLabel(column), set, name;
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(table);
    if (QVxPartDeselUtil::IsPropertyCombine(document, label, set, name))
        QVxPartDeselUtil::PropertyTabNameToUIName(document, set, name, label);
    for (auto& [value, rows] : groups)
        add(table->GetKeyNode(label + L" = " + value, self), Key, std::move(rows));
    SetChildren(children);
}

// Children are made in the class of their parent, so ShowsKeys answers alike at every level.
TQuRef<QVxDeselTableEntry> QIxDeselTableEntry::New(const TQuRef<KYxDeselTableNode>& node, EKind kind) const
{
    return TQuNew<QIxDeselTableEntry>(*GetSegment(), node, kind);
}

TQuRef<QVxDeselTableEntry> WOxDeselTableEntry::New(const TQuRef<KYxDeselTableNode>& node, EKind kind) const
{
    return TQuNew<WOxDeselTableEntry>(*GetSegment(), node, kind);
}
