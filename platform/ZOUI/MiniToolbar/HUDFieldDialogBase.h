// What the window with the fields of the heads-up display has in common with any other: which field is typed into, what
// the keys do, and where the window stands. Who derives from it lays out and paints, and has the edits.
#pragma once

#include "Windows/Message.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplayField.h"

#include <vector>

class CWnd;
class ZOxHeadsUpDisplayCallback;

class ZOxHUDFieldDialogBase
{
public:
    using Fields = std::vector<ZOxHeadsUpDisplayField*>;

    ZOxHUDFieldDialogBase(ZOxHeadsUpDisplay* display, const Fields& fields, CWnd* parent)
        : m_display(display), m_fields(fields), m_parent(parent)
    {
    }
    ZOxHUDFieldDialogBase(const ZOxHUDFieldDialogBase&) = delete;
    ZOxHUDFieldDialogBase& operator=(const ZOxHUDFieldDialogBase&) = delete;
    virtual ~ZOxHUDFieldDialogBase() = default;

    // --- The window
    virtual bool _UpdateLayout(bool force) = 0; // true: the size changed
    virtual void _UpdateWindow() = 0;
    virtual void _DestroyWindow() = 0;
    virtual void _ShowWindow(int command) = 0;
    virtual void _SyncFieldControls() = 0; // fields may have appeared or gone
    virtual bool _Create(CWnd* parent) = 0;
    virtual void _SetFocus() = 0;
    virtual void _Invalidate() = 0;
    virtual void _InvalidateActiveView() = 0;

    // --- The control of the field that is typed into. Without one these do nothing.
    virtual void _SetFieldControlText(const ZOxHeadsUpDisplayEditField* field, const CString& text) = 0;
    virtual bool _ReadEditText() = 0;
    virtual void _ValidateEditText() = 0;
    virtual void _CommitEditText() = 0;
    virtual void _FocusEditControl() = 0;
    virtual void _ShowEditControl(int command) = 0;
    virtual void _SetEditSelection(int start, int end) = 0;
    virtual bool _InsertText(const CString& text, bool replacesSelection) = 0;
    virtual bool _IsFieldTextFullySelected(const ZOxHeadsUpDisplayEditField* field) = 0;
    virtual void _BeginEdit(const MSG& key) = 0;

    CSize _GetEditorSize() const { return m_editorRect.Size(); }

    // --- From the display
    HWND GetWindow() const { return m_window; }
    CWnd* GetParentWindow() const { return m_parent; }
    ZOxHeadsUpDisplayEditField* GetEditingField() const { return m_editingField; }
    bool IsTyped() const { return m_editingField && m_isTyped; }    // the user has changed its text
    std::vector<ZOxHeadsUpDisplayEditField*> GetEditFields() const; // visible ones, with those at places of their own
    void OnCursorMoved(CPoint inParent);
    bool OnKeyInView(MSG& message);                // true: it was for a field; it may also be sent on to one
    void Refresh();                                // the fields may have changed
    void ChangeCurrentValue(const CString& value); // the active field is typed into, with the whole text selected
    void EndEditing(ZOxHeadsUpDisplayEditField* field);

protected:
    ZOxHeadsUpDisplayCallback* GetCallback() const;
    // Nobody types into a field any more; what is typed next may go to the view. False: there is no dialog any more.
    bool LeaveField(bool forView);
    void _OnValueChange(); // the text of the editing control is another one
    bool _PreTranslateMessageCore(MSG* message, bool& passOn);
    bool _ShouldSkipKeyboardInput() const;
    bool GiveWay(const MSG& message); // true when it was for the parent
    void _UpdateEditField();
    CPoint _GetHUDTopLeftPosition(const CRect& parent) const; // on the screen
    void _SetHUDWindowPos(int x, int y, int width, int height);
    // From the cursor to the upper left corner of something that stands beside it and stays in the parent.
    static CPoint GetOffsetFromCursor(const CRect& parent, CPoint cursor, CSize size);

    ZOxHeadsUpDisplay* m_display;
    const Fields& m_fields; // the display's
    CWnd* m_parent;
    HWND m_window = nullptr;
    ZOxHeadsUpDisplayPositionField* m_mainPositionField = nullptr;
    std::vector<ZOxHeadsUpDisplayPositionField*> m_positionFields;
    bool m_isPositionMode = false; // some fields stand at places of their own
    CSize m_stripSize;             // of the other fields
    CPoint m_cursor;               // in the parent
    DWORD m_movedAt = 0;           // when it was there last
    CRect m_editorRect;            // of the control that is typed into

    ZOxHeadsUpDisplayEditField* m_editingField = nullptr;
    CString m_editingText;
    CString m_startValue; // of the editing field, when it became that
    bool m_hadErrorAtStart = false;
    bool m_isTyped = false;
    double m_wheelStep = 0.1; // centimetres or radians

private:
    bool BeginTyping(ZOxHeadsUpDisplayEditField* field); // false: it can't be typed, or there is no dialog any more
    bool Commit();                                       // false: the value was refused, or the same
    void GoToNextField(bool backwards);
    void Accept();
    void TakeBack();

    WPARAM m_heldKey = 0; // acts when it is released, so that the view doesn't hear of it
};

// Makes the dialogs; there is one factory, which puts itself in.
class ZOxHUDFieldDialogFactory
{
public:
    ZOxHUDFieldDialogFactory();
    ZOxHUDFieldDialogFactory(const ZOxHUDFieldDialogFactory&) = delete;
    ZOxHUDFieldDialogFactory& operator=(const ZOxHUDFieldDialogFactory&) = delete;
    virtual ~ZOxHUDFieldDialogFactory();

    static ZOxHUDFieldDialogFactory* Get(); // null: fields can't be shown

    virtual ZOxHUDFieldDialogBase* Create(ZOxHeadsUpDisplay* display, const ZOxHUDFieldDialogBase::Fields& fields,
                                          CWnd* parent) = 0; // the caller owns it
};
