// What edits a cell of a ZOxListCtrl in its place, and what draws it while nobody edits it.
#pragma once

#include "MFC/Edit.h"
#include "Windows/Notify.h"

#include <memory>

class CDC;

// The notifications with which a list asks for editors: first itself, then its parent. Answer 1 to have handled them.
enum : int
{
    LCN_GETCELLEDITOR = 1222,     // NMLISTCELLEDITOR: give the editor's window, made over the cell, or none
    LCN_RELEASECELLEDITOR = 1223, // NMLISTCELLRELEASE: the edit ends; take the value, and hide or destroy the window
    LCN_GETDISPLAYEDITOR = 1224,  // NMLISTCELLEDITOR: give an editor that draws the cell
    LCN_CELLCHANGED = 1225,       // NMLISTCELLCHANGED: from an editor to the list, whenever its value has changed
};

class ZOxListCellEditor
{
public:
    explicit ZOxListCellEditor(CWnd* window = nullptr) : m_window(window) {}
    virtual ~ZOxListCellEditor() = default;

    virtual void SetFocus() const { m_window->SetFocus(); }
    virtual CWnd* Wnd() const { return m_window; }
    virtual HWND Hwnd() const { return m_window->GetSafeHwnd(); }
    virtual bool IsSelection() const { return false; } // the arrow keys choose in it
    virtual bool IsWindowVisible() const { return ::IsWindowVisible(Hwnd()); }
    virtual void Display(CDC*, const RECT&) {}

    // The click that makes a row the active one edits the cell already, and goes on to the editor.
    bool IsSingleClickActivated() const { return m_isSingleClickActivated; }
    void SingleClickActivate(bool activate) { m_isSingleClickActivated = activate; }
    bool DrawsFrame() const { return m_drawsFrame; } // around the cell while it is edited
    void DrawFrameRect(bool draw) { m_drawsFrame = draw; }

private:
    CWnd* m_window;
    bool m_isSingleClickActivated = false;
    bool m_drawsFrame = true;
};

// The value that an editor reports; each kind of editor derives its own.
class ZOxListCellEditorData
{
public:
    virtual ~ZOxListCellEditorData() = default;
};

struct NMLISTCELLEDITOR
{
    NMHDR hdr;
    int iItem = -1;
    int iSubItem = -1;
    HWND window = nullptr;
    ZOxListCellEditor* editor = nullptr;            // of whoever answers; null: a plain one for the window
    std::unique_ptr<ZOxListCellEditor> ownedEditor; // or one that the list keeps as long as it needs it
};

struct NMLISTCELLRELEASE
{
    NMHDR hdr;
    BOOL isKept = FALSE; // the user wants the value
    HWND window = nullptr;
};

struct NMLISTCELLCHANGED
{
    NMHDR hdr;
    const ZOxListCellEditorData* data = nullptr; // null: the text of the window
};

// The framework's edit for the text of a cell.
class ZOxCellEditor : public CEdit, public ZOxListCellEditor
{
    DECLARE_DYNAMIC(ZOxCellEditor)
    DECLARE_MESSAGE_MAP()

public:
    ZOxCellEditor() : ZOxListCellEditor(this) {}

    using CEdit::IsWindowVisible;
    using CEdit::SetFocus;

private:
    void OnChange();
};
