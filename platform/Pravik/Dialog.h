// The panels of commands: dialogs that stand at the side of the main window while a command runs.
//
// A panel is made from a dialog template. Its controls are items: the panel says in its constructor which are more than
// plain controls, and what they are called. Whoever derives a class of items registers a factory for it.
#pragma once

#include "MFC/Dialog.h"
#include "MFC/ToolTipCtrl.h"
#include "Pravik/IdleServiceProvider.h"
#include "Pravik/PropertyPanelContext.h"
#include "Pravik/Wnd.h"

#include <map>
#include <vector>

class JEVxDialog;

constexpr int ID_PANEL_APPLY = 2711;

// Codes with which the panel tells itself about its items, beside their notifications.
enum : int
{
    JEVX_ACTIVE_CONTROL_CHANGED = 0x8100, // the user goes on in another item
    JEVX_CONTROL_ENTERED = 0x8101,        // an item has the focus
};

// Where panels stand.
class JEVxPanelSite
{
public:
    virtual ~JEVxPanelSite() = default;

    virtual CWnd* AddPanel(JEVxDialog& panel, CSize size) = 0; // the window that it fills; null: there is no place
    virtual void ShowPanel(JEVxDialog& panel) = 0;             // it has its window now
    virtual void RemovePanel(JEVxDialog& panel) = 0;
};

class JEVxDialog : public CDialog, public JEVxWndContainer, public JEVxPropertyPanelContext, public JEVxHUDContext
{
    DECLARE_MESSAGE_MAP()

public:
    explicit JEVxDialog(std::wstring name = {}, UINT templateId = 0);
    ~JEVxDialog() override;

    // --- Life
    int Create() override; // at its site; 0 when that or the template is missing
    using CDialog::Create;
    virtual void PostCreated() {} // the command is ready for it
    void Close();
    static void SetPanelSite(JEVxPanelSite* site); // not owned

    // --- Items
    void DescribeItem(int id, std::wstring className, std::wstring name);
    // Those registered last are asked first. Not owned.
    void RegisterFactory(const JEVxWndFactoryBase* factory) { m_factories.push_back(factory); }
    void UnregisterFactory(const JEVxWndFactoryBase* factory) { std::erase(m_factories, factory); }
    std::unique_ptr<JEVxWnd> MakeItem(const std::wstring& className, JEVxWndContainer* container,
                                      const std::wstring& name) const;
    JEVxDialog* GetTopDialog() override { return this; }
    CWnd* GetContainerWnd() override { return this; }
    void DlgClickButton(int id); // as the user would; nothing while it is disabled
    void ShowToolTip(JEVxWnd& item);

    // An item comes, goes, or becomes the one that the user works on; rows of tables count too. 0: nobody
    // looks after it.
    virtual int OnInitChildControl(JEVxWndContainer* /*container*/, JEVxWnd* /*control*/) { return 1; }
    virtual int OnRemoveChildControl(JEVxWndContainer* /*container*/, JEVxWnd* /*control*/) { return 1; }
    virtual int OnActivateChildControl(JEVxWndContainer* /*container*/, JEVxWnd* /*control*/) { return 1; }
    virtual int OnDeactivateChildControl(JEVxWndContainer* /*container*/, JEVxWnd* /*control*/) { return 1; }

    // --- Ends
    virtual void OnApply() {}
    virtual void CmdApplied() {} // OK or Apply is about to take effect
    void SetCommitError(bool hasError) { m_hasCommitError = hasError; }
    virtual bool ShouldEnableOKApply() { return true; }
    virtual void UpdateOKApply();

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnItemFocused(JEVxWnd& item) override;
    void OnDestroy();

    // --- Idle turns. The hosting module gives them to the dialogs; the provider is not owned.
    static void SetIdleServiceProvider(JEVxIdleServiceProvider* provider);
    static JEVxIdleServiceProvider* GetIdleServiceProvider();

    // --- For other modules
    bool HasCommitError() const { return m_hasCommitError; }

protected:
    void OnOK() override;
    void OnCancel() override { Close(); }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    struct Description
    {
        std::wstring className, name;
    };

    std::map<int, Description> m_descriptions;
    std::vector<const JEVxWndFactoryBase*> m_factories;
    CToolTipCtrl m_toolTips;
    int m_activeItem = 0;
    bool m_hasCommitError = false;
    bool m_isAtSite = false;
};
