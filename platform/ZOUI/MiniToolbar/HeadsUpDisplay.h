// The heads-up display: a text or a strip of fields that stands beside the cursor while somebody wants it there.
//
// What is typed in the view goes to the active field. Tab goes on to the next one, Enter commits the value, Esc takes
// it back. Backspace in the view gives a settled field free.
#pragma once

#include "MFC/ToolTipCtrl.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplayField.h"

#include <memory>
#include <vector>

class CEdit;
class ZOxHUDFieldDialogBase;
class ZOxView;

// Who has the display; the display is one for all. Any of these may cancel it.
class ZOxHeadsUpDisplayCallback
{
public:
    virtual ~ZOxHeadsUpDisplayCallback() = default;

    // A key for a field, before the field gets it. True: it has been used up.
    virtual bool HUDPreTranslateMessage(MSG* message, ZOxHeadsUpDisplayEditField* field) { return false; }
    virtual bool HUDPreProcessInput(ZOxHeadsUpDisplayEditField* field, const CString& text) { return true; } // is valid
    virtual bool HUDValueChanged(ZOxHeadsUpDisplayEditField* field, const CString& text) { return true; }
    virtual bool HUDValueCommitted(ZOxHeadsUpDisplayEditField* field, const CString& text) { return true; } // taken
    virtual void HUDEditStart() {}
    virtual void HUDEditFinished() {}
    // The user has let go of Esc. The callback gets the key next, and then the field, which takes its value back.
    virtual void HUDEditCanceled(ZOxHeadsUpDisplayEditField* field) {}
    // The user has settled the value of a field by committing it, or, if it `toggles`, gives a settled one free again.
    // True: the field shows that.
    virtual bool HUDCommitLock(ZOxHeadsUpDisplayEditField* field, bool toggles) { return false; }
    virtual bool HUDHandleLButtonDownInClient(ZOxHeadsUpDisplayEditField* field, const CString& value) { return false; }
    // A command that comes from the fields. Not 0: it has been handled.
    virtual int HUDOnCmdMsg(UINT id, void* extra, ZOxHeadsUpDisplayEditField* active) { return 0; }

    virtual void HUDClosed() {} // its fields are gone: another one shows something, or their view has closed

    // The mouse is over the view that has the fields, at a point of it. True: fields have changed.
    virtual bool HUDMouseMove(CPoint point) { return false; }

    // For fields that are typed in an edit of the callback's own, which may take the place of the given one.
    virtual void HUDOnInitRVEC(CWnd* placeholder, CWnd* dialog) {}
    virtual CEdit* HUDRVECControl(ZOxHeadsUpDisplayEditField* field) { return nullptr; }
};

class ZOxHeadsUpDisplay
{
public:
    static ZOxHeadsUpDisplay* GetHeadsUpDisplay();

    ZOxHeadsUpDisplay();
    ZOxHeadsUpDisplay(const ZOxHeadsUpDisplay&) = delete;
    ZOxHeadsUpDisplay& operator=(const ZOxHeadsUpDisplay&) = delete;
    ~ZOxHeadsUpDisplay();

    // Shows the text or the fields in place of what another showed, until it is cancelled with the same callback. The
    // fields are the caller's.
    void InitHeadsUpDisplay(const CString& text, ZOxHeadsUpDisplayCallback* callback);
    void InitHeadsUpDisplay(std::vector<ZOxHeadsUpDisplayField*> fields, ZOxHeadsUpDisplayCallback* callback,
                            std::wstring internalName = {});
    bool CancelHUD(ZOxHeadsUpDisplayCallback* callback);                // false: another one has the display
    CString GetHUDString() const;                                       // all that is shown
    const std::wstring& InternalName() const { return m_internalName; } // by which tests know the fields
    bool HUDDisplayable() const;                                        // whether it can be seen now
    void Repaint();                                                     // after fields were changed

    void SetShowCommandPrompting(bool show); // whether texts are shown at all
    bool ShowsCommandPrompting() const { return m_showsPrompts; }
    void SetEnablePointerInput(bool enable); // whether fields are
    bool IsPointerInputEnabled() const { return m_hasPointerInput; }
    void SetShowHeaders(bool show); // of the fields that have one
    bool ShowsHeaders() const { return m_showsHeaders; }

    // Hides the display until everybody who disabled it has enabled it again.
    void DisableHUD();
    void ReEnableHUD();

    // --- Fields
    ZOxHeadsUpDisplayField* GetFieldById(int id) const;                     // also one at a place of its own
    ZOxHeadsUpDisplayEditField* GetActiveField() const { return m_active; } // what is typed goes there
    int GetActiveId() const { return m_active ? m_active->GetId() : -1; }
    void SetActiveFieldById(int id);
    bool IsEditing() const; // somebody types into a field
    bool IsTyped() const;   // and has changed its text already
    ZOxHUDFieldDialogBase* GetHUDFieldDialog() const { return m_dialog.get(); }
    HWND GetHUDWindow() const;
    ZOxHeadsUpDisplayCallback* GetCallback() const { return m_callback; }

    // --- From views
    void UpdateCursorPositionViaMouseMove(ZOxView* view, CPoint point);
    bool PreTranslateViewMessage(const ZOxView* view, MSG& message); // true: it was for a field
    void OnViewClosed(const ZOxView* view);

    // --- From the dialog with the fields
    bool IgnoreTextChanges() const { return m_ignoredTextChanges > 0; } // the program makes them
    bool IgnoreMouseWheel() const;                                      // it doesn't turn the value now
    bool IsControlEditing() const { return m_isControlEditing; }        // the control comes and goes with the typing
    void SetControlEditing(bool isOn) { m_isControlEditing = isOn; }
    // Set to true when the dialog goes, or the display itself. Those set last are reset first.
    void SetDeletionIndicator(bool* isGone) { m_deletionIndicators.push_back(isGone); }
    void ResetDeletionIndicator() { m_deletionIndicators.pop_back(); }

private:
    friend class ZOxIgnoredTextChanges;

    void Update();
    void ShowFields(ZOxView* view);
    void CloseDialog();

    CToolTipCtrl m_tip;
    CString m_text;
    std::wstring m_internalName;
    std::vector<ZOxHeadsUpDisplayField*> m_fields;
    std::vector<ZOxHeadsUpDisplayField*> m_linkedFields; // of those that give them a place
    ZOxHeadsUpDisplayEditField* m_active = nullptr;
    std::shared_ptr<ZOxHUDFieldDialogBase> m_dialog; // also held while it is being made
    ZOxHeadsUpDisplayCallback* m_callback = nullptr;
    std::vector<bool*> m_deletionIndicators;
    int m_ignoredTextChanges = 0;
    bool m_isControlEditing = false;
    int m_disabled = 0;
    bool m_showsPrompts;
    bool m_hasPointerInput = true;
    bool m_showsHeaders = true;
    CPoint m_place; // on the screen
};

// Tells whoever calls somebody else's code whether the dialog with the fields has gone meanwhile.
class ZOxHUDDeletionIndicator
{
public:
    explicit ZOxHUDDeletionIndicator(ZOxHeadsUpDisplay& display) : m_display(display)
    {
        display.SetDeletionIndicator(&m_isGone);
    }
    ZOxHUDDeletionIndicator(const ZOxHUDDeletionIndicator&) = delete;
    ZOxHUDDeletionIndicator& operator=(const ZOxHUDDeletionIndicator&) = delete;
    ~ZOxHUDDeletionIndicator()
    {
        if (!m_isGone)
            m_display.ResetDeletionIndicator();
    }

    operator bool() const { return m_isGone; }

private:
    ZOxHeadsUpDisplay& m_display;
    bool m_isGone = false;
};

// While it exists, the texts of the fields' controls are set by the program.
class ZOxIgnoredTextChanges
{
public:
    explicit ZOxIgnoredTextChanges(ZOxHeadsUpDisplay& display) : m_display(display), m_isGone(display)
    {
        ++display.m_ignoredTextChanges;
    }
    ~ZOxIgnoredTextChanges()
    {
        if (!m_isGone)
            --m_display.m_ignoredTextChanges;
    }

private:
    ZOxHeadsUpDisplay& m_display;
    ZOxHUDDeletionIndicator m_isGone;
};
