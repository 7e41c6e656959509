// The display beside the cursor, with its fields and the edits in which they are typed.
#pragma once

#include "Control/Hosted/UIaProviders.h"

class QVxRealEditCtrl;
class ZOxHeadsUpDisplay;
class ZOxHeadsUpDisplayField;

class UIaHeadsUpDisplayProvider : public UIaProvider
{
public:
    // Below the element of the view in which the user works. Null when there is no such view.
    static UIaHeadsUpDisplayProvider* Create(ZOxHeadsUpDisplay& display);

    bool IsValid() const override { return m_display != nullptr; }
    HWND GetHwnd() const override;
    ZOxHeadsUpDisplay* GetDisplay() const { return m_display; }

    void AddField(int id); // of the display
    void AddValueEdit(QVxRealEditCtrl& edit);

protected:
    std::wstring _GenerateAutomationId() const override { return L"HUD:" + GetText(); }

private:
    UIaHeadsUpDisplayProvider(UiaAccessibleBase& root, ZOxHeadsUpDisplay& display);

    ZOxHeadsUpDisplay* m_display;
};

class UIaHeadsUpFieldProvider : public UIaProvider
{
public:
    UIaHeadsUpFieldProvider(UIaHeadsUpDisplayProvider& display, int id);

    bool IsValid() const override { return GetField() != nullptr; }
    CRect GetRect() const override;
    std::wstring GetText() const override;

private:
    ZOxHeadsUpDisplayField* GetField() const;

    UIaHeadsUpDisplayProvider& m_display; // its parent
    int m_id;
};

class UIaRealEditCtrlProvider : public UIaProvider, public UiaAccessibleValueInterface
{
public:
    UIaRealEditCtrlProvider(UiaAccessibleBase& parent, QVxRealEditCtrl& edit);

    bool IsValid() const override { return GetRealEditCtrl() != nullptr; }
    HWND GetHwnd() const override;
    QVxRealEditCtrl* GetRealEditCtrl() const; // null once it is gone

    std::wstring GetValue() const override;
    void SetValue(const std::wstring& value) override;

protected:
    std::wstring _GenerateAutomationId() const override { return L"RVEC:" + GetText(); }

private:
    QVxRealEditCtrl* m_edit;
    uint64_t m_serial;
};

// The button that opens the menu of a value edit.
class UIaRVECBtnProvider : public UIaProvider, public UiaAccessibleInvokeInterface
{
public:
    explicit UIaRVECBtnProvider(UIaRealEditCtrlProvider& edit);

    bool IsValid() const override { return m_edit.IsValid(); }
    CRect GetRect() const override;
    void Invoke() override;

private:
    UIaRealEditCtrlProvider& m_edit; // its parent
};
