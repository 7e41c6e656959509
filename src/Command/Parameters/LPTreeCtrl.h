// The parameters of another document, in folders, each with a mark that tells whether it is to be linked.
#pragma once

#include "Control/Common/TreeCtrl.h"
#include "WyKernel/Scalar.h"

class QVxLPTreeCtrl : public QVxTreeCtrl
{
public:
    enum EState // also the image of the mark
    {
        Chosen = 0,
        NotChosen = 1,
        PartlyChosen = 2, // folders
    };
    enum class Order
    {
        AsInDocument,
        Ascending,
        Descending,
    };

    void ShowImages();

    HTREEITEM AddFolder(const std::wstring& name, HTREEITEM parent = TVI_ROOT);
    void AddParameter(const TQuRef<KYxScalar>& parameter, size_t index, bool isChosen, HTREEITEM folder);
    HTREEITEM FindParameter(const TQuRef<KYxScalar>& parameter) const; // null: it has no row
    void RemoveParameter(HTREEITEM item);
    bool IsChosen(HTREEITEM item) const { return GetTreeItemState(item) == Chosen; }

    void UpdateFolders(HTREEITEM item); // that one and those below
    void SetStateOfSelection(EState state);
    void Sort(HTREEITEM root, Order order);
    void OnKeyChanged(bool isPressed); // Ctrl and Shift decide what a click may add

protected:
    int GetTreeItemState(HTREEITEM item) const override;
    bool OnHighlight(HTREEITEM item, bool on, Keys keys) override;
    bool OnSelect(HTREEITEM item, bool on, Keys keys) override;
    void OnStateClicked(HTREEITEM item, Keys keys) override;
    void OnIconClicked(HTREEITEM item, Keys keys) override { OnStateClicked(item, keys); }
    bool OnToolTip(HTREEITEM item, UINT hitFlags, std::wstring& text) override;
    void OnRemoveAllItems() override;

private:
    struct Row
    {
        TQuRef<KYxScalar> parameter{}; // empty: a folder
        EState state = NotChosen;
        size_t index = 0; // in the document
    };

    HTREEITEM AddRow(const std::wstring& text, uint16_t image, const Row& row, HTREEITEM parent);
    bool SetState(HTREEITEM item, EState state); // false: the user doesn't want that
    void ShowState(HTREEITEM item, EState state);

    std::map<HTREEITEM, Row> m_rows;
    CImageList m_marks, m_pictures;
    bool m_warns = true; // before the first parameter that its document doesn't export
};
