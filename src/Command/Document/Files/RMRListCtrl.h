// The list of the models to which a document refers, and of the files that are to take their place.
#pragma once

#include "Control/Common/PartToolTip.h"
#include "ZOUI/Controls/ListCtrl.h"

#include <map>
#include <set>

class ZOxSceneDoc;

// The files by the number of the referenced document and the name of the representation that is meant in it.
using QVxModelReferenceMap = std::map<std::pair<uint32_t, std::wstring>, std::wstring>;

struct QVxRMRItemData
{
    std::wstring displayName; // of the document, with the representation
    std::wstring path;
    std::wstring newPath;
    std::wstring rep;
    std::wstring newRep;
    uint32_t documentId = 0;
    bool isChanged = false;

    const std::wstring& GetShownPath() const { return isChanged ? newPath : path; }
};

class QVxRMRListCtrl : public ZOxListCtrl
{
    DECLARE_DYNAMIC(QVxRMRListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    enum EColumn
    {
        EmptyColumn,
        ChangedColumn,
        NameColumn,
        PathColumn
    };

    void Init();
    void Populate(const ZOxSceneDoc& document);
    QVxRMRItemData* GetRecord(int row) const; // null when there is no such row
    static int GetMinLengthOfPathColumn() { return 50; }

    intptr_t OnToolHitTest(CPoint point, TOOLINFO* info) const override;
    void OnLButtonDown(UINT keys, CPoint point);
    void OnKeyDown(UINT key, UINT count, UINT flags);
    void OnMouseMove(UINT keys, CPoint point);

protected:
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    int DrawRow(CDC* dc, int row) override;
    void DrawCell(CDC* dc, const RECT& rect, int row, int column, int state) override;

private:
    void OnGetDispInfo(NMHDR* header, LRESULT* result);
    void OnDeleteItem(NMHDR* header, LRESULT* result);
    void WidenColumn(int column, const std::wstring& text, int room);

    std::set<int> m_dragged; // columns to which the user has given their widths
    QVxPartToolTip m_tip;
    CString m_tipText;
};
