// The window with the fields of the heads-up display: it lays them out beside the cursor, or where they want to stand,
// takes the shape of what it shows, and has the edit in which they are typed.
#pragma once

#include "Control/Hosted/ElementOfObject.h"
#include "MFC/Dialog.h"
#include "ZOUI/Controls/Edit.h"
#include "ZOUI/MiniToolbar/HUDFieldDialogBase.h"

class CRgn;

// The base drives the editing through the methods with an underscore, which do what needs a real
// window. Messages of the window come in through the message map and call the base's methods in
// turn.
class QVxMFCHUDFieldDialog : public CDialog, public ZOxHUDFieldDialogBase
{
    DECLARE_MESSAGE_MAP()

public:
    using ZOxHUDFieldDialogBase::ZOxHUDFieldDialogBase;

    // --- Of the base
    bool _UpdateLayout(bool force) override;
    // Paints what is invalid at once, whereas _Invalidate only marks it.
    void _UpdateWindow() override { UpdateWindow(); }
    void _DestroyWindow() override { DestroyWindow(); }
    void _ShowWindow(int command) override { ShowWindow(command); }
    void _SyncFieldControls() override;
    bool _Create(CWnd* parent) override;
    void _SetFocus() override { SetFocus(); }
    void _Invalidate() override { Invalidate(); }
    void _InvalidateActiveView() override;
    void _SetFieldControlText(const ZOxHeadsUpDisplayEditField* field, const CString& text) override;
    // False when no control is being typed into.
    bool _ReadEditText() override;
    void _ValidateEditText() override;
    void _CommitEditText() override;
    void _FocusEditControl() override;
    void _ShowEditControl(int command) override;
    void _SetEditSelection(int start, int end) override;
    // The result tells whether a selection was replaced; it is false too when nothing is being
    // edited.
    bool _InsertText(const CString& text, bool replacesSelection) override;
    bool _IsFieldTextFullySelected(const ZOxHeadsUpDisplayEditField* field) override;
    void _BeginEdit(const MSG& key) override;

    BOOL OnInitDialog() override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    void OnPaint();
    LRESULT OnNcHitTest(CPoint screen);
    void OnLButtonDown(UINT keys, CPoint point);
    BOOL OnMouseWheel(UINT keys, short delta, CPoint screen);
    void OnDestroy();

    CEdit* GetControlForField(const ZOxHeadsUpDisplayEditField* field);
    // Asked anew each time, as the control follows m_editingField and may belong to the callback.
    CEdit* GetEditingControl() { return GetControlForField(m_editingField); }
    bool ActivateFieldOfControl(const CWnd* control);
    void ShowFieldControl(ZOxHeadsUpDisplayEditField& field, CEdit& control, int x);
    bool CheckInput(ZOxHeadsUpDisplayEditField& field, const CString& text); // false: the dialog has gone
    void ShowEditingText(CEdit& control);
    void ShowValidity(const ZOxHeadsUpDisplayEditField& field); // in the dialog's own edit

    // Called once the fields and their controls are there.
    void MakeElement();
    CSize MeasureStrip(CDC& dc);
    void PlaceEditor(const ZOxHeadsUpDisplayField& field, CPoint origin);
    void CalculateCursorOffsets(CSize strip);
    void PlacePositionFields();
    CSize TakeShape(CSize strip, CDC& dc); // of the strip and the position fields
    void RedrawBelow(const CRect& window, CRgn& region);

    CRect GetParentRect() const;
    CPoint CursorToWindow(CPoint point) const;
    CPoint ScreenToWindow(CPoint point) const;
    CPoint GetPlaceOf(const ZOxHeadsUpDisplayPositionField& field) const;

    // From the cursor to the upper left corner of the strip. The default holds until a layout in
    // position mode with a strip calculates it.
    CPoint m_cursorOffset{ZOxHeadsUpDisplayField::s_CursorOffset, ZOxHeadsUpDisplayField::s_CursorOffset};
    // Shared by the editable fields of the kind Edit, so it can show the text of one of them at a
    // time.
    ZOxEdit m_edit;
    QVxElementOfObject m_element; // for automated tests
    // Set at the end of OnInitDialog, and left false when that stops early.
    bool m_isInitialized = false;

    // What the last layout found.
    bool m_hasStrip = true;
    // No layout has this size, so the first one counts as a change.
    CSize m_lastSize{-1, -1};
    CSize m_lastEditorSize;
    // A start or end of editing is seen by comparing this with m_editingField, and the window is
    // painted again.
    bool m_hadEditingField = false;
    CString m_lastDisplayString;
};

class QVxMFCHUDFieldDialogFactory : public ZOxHUDFieldDialogFactory
{
public:
    ZOxHUDFieldDialogBase* Create(ZOxHeadsUpDisplay* display, const ZOxHUDFieldDialogBase::Fields& fields,
                                  CWnd* parent) override;
};
