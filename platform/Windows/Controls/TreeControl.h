// The tree control.
#pragma once

#include "Windows/Controls/RowsControl.h"
#include "Windows/Controls/TreeView.h"

#include <optional>

// As the number of a row's children: the parent is asked with TVN_GETDISPINFO once the row is shown or opened, and may
// insert them then.
constexpr int I_CHILDRENCALLBACK = -1;

struct TreeItem
{
    std::wstring text;
    bool asksForText = false;
    int image = 0;
    int selectedImage = 0;
    int childCount = 0; // what the owner says before there are any children; or I_CHILDRENCALLBACK
    UINT state = 0;
    LPARAM data = 0;

    TreeItem* parent = nullptr;
    TreeItem* previous = nullptr;
    TreeItem* next = nullptr;
    TreeItem* firstChild = nullptr;
    TreeItem* lastChild = nullptr;
};

class TreeControl : public RowsControl
{
public:
    using RowsControl::RowsControl;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    std::optional<LRESULT> OnItemMessage(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> OnLookMessage(UINT message, WPARAM wParam, LPARAM lParam);

    TreeItem* ParentOf(HTREEITEM parent) { return !parent || parent == TVI_ROOT ? &m_root : parent; }

    // Items
    HTREEITEM Insert(const TVINSERTSTRUCTW& insert);
    void Link(TreeItem* item, TreeItem* parent, TreeItem* after); // null: the first
    void Unlink(TreeItem* item);
    bool Delete(TreeItem* item);
    void DeleteChildren(TreeItem* parent);
    void Write(const TVITEMW& from, TreeItem& item);
    void Read(TVITEMW& into);
    void Sort(TreeItem* parent, const std::function<bool(const TreeItem*, const TreeItem*)>& isBefore);
    std::wstring Text(TreeItem* item);
    TVITEMW Describe(const TreeItem* item) const;
    HTREEITEM Neighbour(HTREEITEM item, UINT which);

    // State
    bool Select(TreeItem* item, UINT action); // false: the parent refused
    bool Expand(TreeItem* item, UINT how, bool isByUser);
    void ToggleCheck(TreeItem* item);
    LRESULT NotifyChange(int code, UINT action, const TreeItem* old, const TreeItem* item, POINT point = {});

    // Places
    const std::vector<TreeItem*>& Rows(); // the items that no closed parent hides, in order
    void ChangeRows();
    int RowOf(const TreeItem* item);
    int RowsPerPage() const override;
    int Level(const TreeItem* item) const;
    struct Parts // left edges in a row
    {
        int button, check, icon, label, end;
    };
    Parts PartsOf(TreeItem* item);
    RECT RowRect(int row) const;
    TVHITTESTINFO HitTest(POINT client);
    void ScrollTo(int top, int left) override;
    int SideStep() const override { return m_indent; }
    void EnsureVisible(TreeItem* item);
    void Arrange() override;
    bool HasStatePictures() const { return m_stateImages || Has(TVS_CHECKBOXES); }
    bool HasChildren(TreeItem* item); // the parent may insert them now
    bool HasButton(TreeItem* item) { return Has(TVS_HASBUTTONS) && HasChildren(item); }

    // Input
    void OnMouseDown(UINT message, POINT client);
    void OnMouseMove(POINT client);
    void OnMouseUp();
    bool OnKey(int key) override;
    void OnCharacter(wchar_t character) override;
    void OnEditTimer() override;
    HWND EditLabel(TreeItem* item);
    void OnLabelEdited(TreeItem* item, const std::optional<std::wstring>& text);

    // Drawing
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void DrawRow(HDC dc, int row, bool asksForColors);
    void DrawLines(HDC dc, TreeItem* item, const RECT& rect);

    TreeItem m_root;
    int m_count = 0;
    std::vector<TreeItem*> m_rows;
    bool m_rowsAreValid = false;
    TreeItem* m_selected = nullptr;
    TreeItem* m_dropTarget = nullptr;
    TreeItem* m_edited = nullptr; // whose label the user changes
    HIMAGELIST m_images = nullptr;
    HIMAGELIST m_stateImages = nullptr;
    int m_indent = 19;
    int m_givenHeight = 0; // of a row, when the program sets it
    int m_widest = 0;      // of the rows drawn since they changed
    int m_width = 0;       // for which there are scroll bars
    TreeItem* m_pressed = nullptr;
    bool m_isPressedRight = false;
    bool m_editsOnRelease = false;
};
