// The controls of panels, as the program sees them: items of a container, with a name beside their id.
//
// A panel's template has ordinary controls. What an item does with its control is up to its class, and factories decide
// which C++ class that is.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/Notify.h"

#include <memory>
#include <vector>

class JEVxDialog;
class JEVxWnd;
class JEVxWndContainer;

// The classes of items.
struct JEVxItemClass
{
    static constexpr wchar_t Plain[] = L"Plain"; // nothing but its control
    static constexpr wchar_t Edit[] = L"Edit";
    static constexpr wchar_t RealEdit[] = L"RealEdit"; // a value with a unit
    static constexpr wchar_t SelectButton[] = L"SelectButton";
    static constexpr wchar_t Button[] = L"Button"; // push buttons and check boxes
    static constexpr wchar_t ComboBox[] = L"ComboBox";
    static constexpr wchar_t Table[] = L"Table";
    static constexpr wchar_t Label[] = L"Label";
};

class JEVxWndFactoryBase
{
public:
    virtual ~JEVxWndFactoryBase() = default;

    // Null: another factory shall make it.
    virtual std::unique_ptr<JEVxWnd> Create(const std::wstring& className, JEVxWndContainer* container,
                                            const std::wstring& name) const = 0;

    static bool IsClassSelectButton(const std::wstring& className) { return className == JEVxItemClass::SelectButton; }
};

class JEVxWnd : public CWnd
{
    DECLARE_DYNAMIC(JEVxWnd)
    DECLARE_MESSAGE_MAP()

public:
    JEVxWnd(JEVxWndContainer* owner, std::wstring name) : m_owner(owner), m_name(std::move(name)) {}
    ~JEVxWnd() override;

    JEVxWndContainer* GetOwner() const { return m_owner; }
    const std::wstring& GetName() const { return m_name; }

    virtual void SetWindowTextW(const CString& text, bool notify); // unless it notifies, nobody hears of the change
    bool IsSettingText() const { return m_isSettingText; }
    virtual void SetActive(bool active) { m_isActive = active; } // the command works on it now
    bool IsActive() const { return m_isActive; }
    // A command that was started from the item, such as measuring, runs in the views.
    void OnBeginItemCmd() { ++m_itemCommands; }
    void OnEndItemCmd() { --m_itemCommands; }

    void SetToolTip(const CString& text);
    const CString& GetToolTip() const { return m_toolTip; }

    void OnSetFocus(CWnd* old);
    void OnLButtonDown(UINT keys, CPoint point);

protected:
    // Tells the dialog, with the item as the sender.
    LRESULT Notify(NMHDR& header, UINT code);

private:
    JEVxWndContainer* m_owner;
    std::wstring m_name;
    CString m_toolTip;
    int m_itemCommands = 0;
    bool m_isActive = false;
    bool m_isSettingText = false;
};

class JEVxWndContainer
{
public:
    JEVxWndContainer() = default;
    JEVxWndContainer(const JEVxWndContainer&) = delete;
    JEVxWndContainer& operator=(const JEVxWndContainer&) = delete;
    virtual ~JEVxWndContainer();

    JEVxWnd* GetItem(int id) const; // null when there is none
    JEVxWnd* GetItem(const std::wstring& name) const;
    const std::vector<std::unique_ptr<JEVxWnd>>& GetItems() const { return m_items; }

    virtual JEVxDialog* GetTopDialog() = 0;
    virtual CWnd* GetContainerWnd() = 0;
    LRESULT SendNotifyMessage(NMHDR& header); // to the dialog

    // --- From the items
    virtual void OnItemFocused(JEVxWnd& item);
    virtual void OnItemPressed(JEVxWnd& item);
    virtual void OnItemChanged(JEVxWnd& item, UINT code); // a notification of its control

    // Makes an item with its control, in pixels of the container.
    JEVxWnd* CreateItem(const std::wstring& className, const std::wstring& name, int id, const CString& text,
                        const RECT& rect);

protected:
    // Makes the item of a control that is there already.
    JEVxWnd* AddItem(const std::wstring& className, const std::wstring& name, HWND control);
    JEVxWnd* AddItem(std::unique_ptr<JEVxWnd> item, HWND control); // null when either is missing
    void RemoveItem(JEVxWnd* item);
    void RemoveAllItems();
    JEVxWnd* FindItemOf(HWND control) const;

private:
    std::vector<std::unique_ptr<JEVxWnd>> m_items;
};
