/*
 * Gives assistive programs elements for the rows and cells of a tree list. GetChild makes a
 * RowElement when a row is first wanted, which in turn makes a CellElement for each column. The
 * elements hold node and column numbers and ask the list for texts and places on each call.
 * IsValid tells whether the numbers still mean something, for which the tree and each row remember
 * the generation of the list.
 */
#include "VeqNative/TreeListAccessible.h"

#include "VeqNative/TreeListWindow.h"

namespace {

// An element below the list's own, whose node may be gone by the time when somebody uses it.
class RowElement : public UiaAccessibleBase, public UiaAccessibleInvokeInterface
{
public:
    RowElement(VEQxTreeListAccessible& tree, int node)
        : UiaAccessibleBase({}, Group, &tree), m_tree(tree), m_node(node), m_generation(tree.GetList()->GetGeneration())
    {
        // Hidden columns get an element as well; it counts as valid only while its column is
        // shown.
        for (int column = 0; column < tree.GetList()->GetColumnCount(); ++column)
            new CellElement(*this, column); // becomes a child
    }

    bool IsValid() const override
    {
        const VEQxXtraTreeList* list = m_tree.GetList();
        // After ClearNodes the numbers start from 0 again, so an old number could name a new node;
        // the generation tells them apart.
        return list && list->GetGeneration() == m_generation && list->HasNode(m_node);
    }
    std::wstring GetText() const override { return m_tree.GetList()->GetCellText(m_node, 0); }
    CRect GetRect() const override
    {
        CRect row;
        for (int column = 0; column < m_tree.GetList()->GetColumnCount(); ++column)
            row.UnionRect(row, RectOf(column));
        return row;
    }
    void Invoke() override { m_tree.GetList()->Toggle(m_node); }

private:
    class CellElement : public UiaAccessibleBase,
                        public UiaAccessibleValueInterface,
                        public UiaAccessibleInvokeInterface
    {
    public:
        CellElement(RowElement& row, int column) : UiaAccessibleBase({}, Value, &row), m_row(row), m_column(column) {}

        bool IsValid() const override { return m_row.IsValid() && List().GetColumn(m_column).isVisible; }
        std::wstring GetText() const override { return List().GetColumn(m_column).caption; }
        CRect GetRect() const override { return m_row.RectOf(m_column); }
        bool IsReadOnly() const override { return true; } // the editor that a click opens takes the text
        std::wstring GetValue() const override
        {
            const std::wstring text = List().GetCellText(m_row.m_node, m_column);
            // A cell can have a blank display text over a value; then the value is reported.
            return text.empty() ? List().GetCellValue(m_row.m_node, m_column) : text;
        }
        void SetValue(const std::wstring&) override {}
        void Invoke() override { List().ClickCell({m_row.m_node, m_column}); }

    private:
        VEQxXtraTreeList& List() const { return *m_row.m_tree.GetList(); }

        RowElement& m_row;
        int m_column;
    };

    CRect RectOf(int column) const
    {
        CRect rect = m_tree.GetList()->GetCellRect(m_node, column);
        ::MapWindowPoints(GetHwnd(), nullptr, &rect);
        return rect;
    }

    VEQxTreeListAccessible& m_tree;
    int m_node;
    uint32_t m_generation;
};

} // namespace

VEQxTreeListAccessible::VEQxTreeListAccessible(const CWnd& window)
    : UiaControlAccessible(window, kTreeListClass, Control)
{
}

VEQxXtraTreeList* VEQxTreeListAccessible::GetList() const
{
    return VEQxXtraTreeList::FromHandle(GetHwnd());
}

size_t VEQxTreeListAccessible::GetChildCount() const
{
    return GetList()->GetVisibleNodes().size();
}

UiaAccessibleBase* VEQxTreeListAccessible::GetChild(size_t index) const
{
    const VEQxXtraTreeList& list = *GetList();
    if (index >= list.GetVisibleNodes().size())
        return nullptr;
    // Rows are made and removed within a const method, but need a parent that can change.
    auto& self = const_cast<VEQxTreeListAccessible&>(*this);
    if (m_generation != list.GetGeneration()) {
        m_generation = list.GetGeneration();
        // Must come before the clearing, which loses the pointers.
        for (const auto& [node, row] : m_rows)
            self.RemoveChild(row);
        m_rows.clear();
    }
    const int node = list.GetVisibleNodes()[index];
    // Kept by node and not by index, since opening or sorting moves rows. A new entry is null and
    // is filled once, so a node that is asked for again has the same element.
    UiaAccessibleBase*& row = m_rows[node];
    if (!row)
        row = new RowElement(self, node); // becomes a child
    return row;
}
