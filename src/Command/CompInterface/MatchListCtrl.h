// The names by which interfaces of components find their partners, and the buttons with which dialogs change them.
#pragma once

#include "MFC/ListCtrl.h"
#include "Pravik/Button.h"

class CDataExchange;
class CToolTipCtrl;

// Names are the same whatever the case of their letters, and each is there once.
class QVxJoinpinMatchListCtrl : public CListCtrl
{
public:
    int AddNewItem(); // with a new name, which the user can change at once; answers the number of names
    int DeleteSelectedItem();
    void MoveSelectedItemUp() { MoveSelectedItem(-1); }
    void MoveSelectedItemDown() { MoveSelectedItem(1); }
    void RenameItem(int index, const CString& newName); // an empty name leaves the old one

    bool HasItemNamed(const CString& name, int exceptIndex) const; // −1: none is excepted
    int GetItemNames(std::vector<std::wstring>& names) const;      // appends them
    bool IsModified() const { return m_isModified; }               // by the user

    void SelectItem(int index);

private:
    void MoveSelectedItem(int by);
    void EditItem(int index);

    bool m_isModified = false;
};

// The list with its buttons, whose controls have the same numbers in all dialogs. The dialog's message map leads here.
class QVxMatchListEditor
{
public:
    void DoDataExchange(CDataExchange* exchange);
    void Init(CToolTipCtrl& toolTip);                                              // pictures and tool tips
    void SetNames(const std::vector<std::wstring>& names, bool isEditable = true); // those of the model
    void Show(bool shows);

    const QVxJoinpinMatchListCtrl& GetList() const { return m_list; }
    std::vector<std::wstring> GetNames() const;
    bool IsNameOpen() const { return m_list.GetEditControl(); } // the user has to choose another one

    void OnAddButton();
    void OnDeleteButton();
    void OnUpButton() { m_list.MoveSelectedItemUp(); }
    void OnDownButton() { m_list.MoveSelectedItemDown(); }
    void OnEndLabelEdit(NMHDR* header, LRESULT* result);

private:
    QVxJoinpinMatchListCtrl m_list;
    QojButton m_add, m_delete, m_up, m_down;
};
