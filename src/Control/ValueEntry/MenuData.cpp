#include "Control/ValueEntry/MenuData.h"

#include "MFC/Menu.h"

RECMenuItem& RECMenuData::AddItem(int id, std::wstring label, std::wstring description)
{
    return m_items.emplace_back(RECMenuItem{id, std::move(label), std::move(description)});
}

RECMenuItem& RECMenuData::AddItem(int id, std::wstring label, bool isEnabled)
{
    return m_items.emplace_back(RECMenuItem{id, std::move(label), {}, isEnabled});
}

void RECMenuData::FillMenu(CMenu& menu) const
{
    for (const RECMenuItem& item : m_items) {
        if (item.IsSeparator())
            menu.AppendMenu(MF_SEPARATOR);
        else
            menu.AppendMenu((item.isEnabled ? MF_ENABLED : MF_GRAYED) | (item.isChecked ? MF_CHECKED : MF_UNCHECKED),
                            static_cast<uintptr_t>(item.id), item.label);
    }
}
