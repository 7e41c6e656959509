// The dialog in which the user edits a list of values, among which he chooses later.
#pragma once

#include "MFC/Button.h"
#include "MFC/Dialog.h"
#include "MFC/Edit.h"
#include "MFC/GdiObject.h"
#include "MFC/ListBox.h"
#include "VeqNative/ParameterInfo.h"

#include <vector>

class VEQxValueListEditor : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int kUnchanged = 5; // what DoModal answers when the user confirms the list as it was

    // Without a font its texts look like those of any dialog.
    VEQxValueListEditor(const IParameterInfo& parameter, std::vector<std::wstring> values,
                        const std::wstring& face = {}, int points = 0, CWnd* parent = nullptr);

    void SetAllowCustomValue(bool allow) { m_allowsCustomValue = allow; }
    void SetAllowCustomOrder(bool allow) { m_allowsCustomOrder = allow; } // false: the values are sorted
    bool GetAllowCustomValue() const { return m_allowsCustomValue; }
    bool GetAllowCustomOrder() const { return m_allowsCustomOrder; }
    const std::vector<std::wstring>& GetListValues() const { return m_values; }

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;
    BOOL PreTranslateMessage(MSG* message) override;

private:
    void OnAdd() { AddTyped(); }
    void OnDelete();
    void OnUp() { MoveBy(-1); }
    void OnDown() { MoveBy(1); }
    void OnCustomOrder();
    void UpdateButtons();

    bool AddTyped(); // false: something wasn't taken and waits for a correction
    void MoveBy(int places);
    void ShowValues(int selected);

    const IParameterInfo& m_parameter;
    std::vector<std::wstring> m_values;
    struct Initial // when the dialog opened
    {
        std::vector<std::wstring> values;
        bool allowsCustomOrder = true;
    } m_initial;
    bool m_allowsCustomValue = false, m_allowsCustomOrder = true;
    LOGFONTW m_fontDescription;
    CFont m_font;
    CEdit m_typed;
    CListBox m_list;
    CButton m_delete, m_up, m_down, m_customValue, m_customOrder;
};
