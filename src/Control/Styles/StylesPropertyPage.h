// The base of the pages on which the user edits a style.
#pragma once

#include "MFC/PropertySheet.h"
#include "MFC/ToolTipCtrl.h"

// Commands that a page tells the styles editor about, routed with the code CN_RELAYED_EVENT. What they carry is in
// brackets.
enum EStylesEditorCommand : UINT
{
    ID_QV_STYLES_STRUCTURE_CHANGED = 2733, // styles have come or gone (nothing)
    ID_QV_STYLES_SET_DIRTY = 2734,         // (a bool)
    ID_QV_STYLES_SET_SELECTION = 3862,     // (a TQuRef<ZOxStyle>, or null: none)
};

class QVxStylesPropertyPage : public CPropertyPage
{
    DECLARE_DYNAMIC(QVxStylesPropertyPage)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxStylesPropertyPage(UINT templateId) : CPropertyPage(templateId) {}

    CToolTipCtrl& GetToolTipCtrl() { return m_toolTip; } // for the page's controls

    // Checks the controls and takes their values over. False: the user has to stay on the page.
    virtual bool UpdateStyleData(bool isFinal) { return true; }
    virtual void UpdateStyleValues() {} // shows what the style has now
    virtual void SetIsDirty(bool isDirty);
    virtual bool IsDirty() const { return true; }
    virtual void OnRefreshDialog() {} // the page's sheet comes to the front, or styles have changed

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    // Tells the styles editor in which the page stands.
    void TellEditor(EStylesEditorCommand command, void* data = nullptr);

private:
    LRESULT HandleSetFocusBack(WPARAM id, LPARAM data);

    CToolTipCtrl m_toolTip;
};
