// The entries of a value edit's menu, before they become a menu of a window or of a toolbar.
#pragma once

#include "MFC/String.h"

#include <vector>

class CMenu;

struct RECMenuItem
{
    int id = -1;
    std::wstring label;
    std::wstring description;
    bool isEnabled = true;
    bool isChecked = false;

    bool IsSeparator() const { return id == -1; }
};

class RECMenuData
{
public:
    // The entry can be changed until the next one is added.
    RECMenuItem& AddItem(int id, std::wstring label, std::wstring description = {});
    RECMenuItem& AddItem(int id, std::wstring label, bool isEnabled);
    void AddSeparator() { m_items.emplace_back(); }

    size_t GetCount() const { return m_items.size(); }
    const std::vector<RECMenuItem>& GetItems() const { return m_items; }
    void FillMenu(CMenu& menu) const;

private:
    std::vector<RECMenuItem> m_items;
};
