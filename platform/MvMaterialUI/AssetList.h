// A list of materials or appearances, each with its colour. Whoever shows it hears which one the user looks at: the one
// under the cursor, or the one that he has reached with the keys.
#pragma once

#include "MFC/ImageList.h"
#include "MFC/ListCtrl.h"
#include "MvMaterialUI/MaterialInfo.h"

#include <functional>

namespace Morvanta::MaterialUI {

class AssetList : public CListCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    struct Entry
    {
        std::wstring name;
        MaterialInfo material;
        std::wstring detail{}; // beside the name
    };

    // `look` gets null when the user looks at none any more.
    explicit AssetList(std::function<void(const MaterialInfo*)> look) : m_look(std::move(look)) {}

    BOOL Create(CWnd* parent, UINT id);

    void SetEntries(std::vector<Entry> entries); // what is selected stays so
    const MaterialInfo* GetMaterial(int row) const;
    const MaterialInfo* GetSelected() const { return GetMaterial(GetSelectedRow()); } // null: nothing is
    int GetSelectedRow() const { return GetNextItem(-1, LVNI_SELECTED); }
    void Select(const std::wstring& name);
    void Select(int row);
    void Rename(int row); // lets the user do it: LVN_ENDLABELEDIT tells the name
    bool IsRenaming() const { return GetEditControl() != nullptr; }

    BOOL PreTranslateMessage(MSG* message) override;

    void OnSize(UINT type, int width, int height);
    void OnMouseMove(UINT keys, CPoint point);
    void OnMouseLeave();
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    void OnKillFocus(CWnd* next);

private:
    void DrawSwatches();
    bool HasDetails() const;
    void ArrangeColumns();

    const std::function<void(const MaterialInfo*)> m_look;
    std::vector<Entry> m_entries;
    CImageList m_swatches;
};

} // namespace Morvanta::MaterialUI
