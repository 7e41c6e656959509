// What edits a cell of a ZOxListCtrl in its place, and what draws it when it isn't edited.
#pragma once

#include "MFC/Edit.h"

#include <memory>

class CDC;

// The notifications with which a list asks itself and its parent for editors. Answer 1 to have handled them.
enum : int
{
    LCN_GETCELLEDITOR = 1222,     // NMLISTCELLEDITOR: give the editor's window, placed over the cell, or none
    LCN_RELEASECELLEDITOR = 1223, // NMLISTCELLRELEASE: the edit ends; take the value, hide or destroy the window
    LCN_GETDISPLAYEDITOR = 1224,  // NMLISTCELLEDITOR: give an editor that draws the cell
    LCN_CELLCHANGED = 1225,       // NMLISTCELLCHANGED: from an editor, whenever the user has changed its value
};

class ZOxListCellEditor
{
public:
    explicit ZOxListCellEditor(CWnd* window = nullptr) : m_window(window) {}
    virtual ~ZOxListCellEditor() = default;

    virtual void SetFocus() const;
    virtual CWnd* Wnd() const { return m_window; }
    virtual HWND Hwnd() const { return m_window ? m_window->m_hWnd : nullptr; }
    virtual bool IsSelection() const { return false; } // the value is chosen, not typed: the edit ends with the choice
    virtual bool IsWindowVisible() const;
    virtual void Display(CDC* dc, const RECT& rect) {}

    // A single click on the cell starts the edit; otherwise the first one only makes the row active.
    bool IsSingleClickActivated() const { return m_isSingleClickActivated; }
    void SingleClickActivate(bool activate) { m_isSingleClickActivated = activate; }
    bool DrawsFrame() const { return m_drawsFrame; } // around the edited cell
    void DrawFrameRect(bool draw) { m_drawsFrame = draw; }

private:
    CWnd* m_window;
    bool m_isSingleClickActivated = false;
    bool m_drawsFrame = true;
};

// The value that an editor reports; each editor derives its own.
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
    ZOxListCellEditor* editor = nullptr;            // stays whose it is
    std::unique_ptr<ZOxListCellEditor> ownedEditor; // made for this cell; the list keeps it until the edit ends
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
    const ZOxListCellEditorData* data = nullptr;
};

// The framework's edit for a text in a cell. It tells LCN_CELLCHANGED, without data, when the user types.
class ZOxCellEditor : public CEdit, public ZOxListCellEditor
{
    DECLARE_DYNAMIC(ZOxCellEditor)
    DECLARE_MESSAGE_MAP()

public:
    ZOxCellEditor() : ZOxListCellEditor(this) {}

    using CEdit::IsWindowVisible;
    using CEdit::SetFocus;

private:
    BOOL OnChange();
};
