// The Parameters dialog as assistive programs see it. While the user's actions are recorded its value tells of clicks
// on cells, such as "CellLeft|3|0", and setting such a text clicks again. The commands of the context menu can be
// invoked.
#pragma once

#include "Command/Parameters/EquationParamDlg.h"
#include "QojUia/ControlAccessible.h"

class EquationParamDlgContextMenuAccessible : public UiaAccessibleBase, public UiaAccessibleInvokeInterface
{
public:
    EquationParamDlgContextMenuAccessible(UiaAccessibleBase* dialog, UINT command)
        : UiaAccessibleBase({}, Button, dialog), m_command(command)
    {
    }

    UINT GetCommand() const { return m_command; }
    void Invoke() override;

protected:
    std::wstring _GenerateAutomationId() const override
    {
        return L"EquationParamDlgContextMenuAccessible_" + std::to_wstring(m_command);
    }

private:
    UINT m_command;
};

class EquationParamDlgAccessible : public UiaControlAccessible<EquationParamDlg>, public UiaAccessibleValueInterface
{
public:
    explicit EquationParamDlgAccessible(const EquationParamDlg& dialog);

    void SetValue(const std::wstring& action) override;

    // --- From the dialog
    void PostLeftClick(const VEQxCellPosition& cell);
    void PostRightClick(const VEQxRightClick& click);
    void PostCommand(UINT command);

private:
    void Post(const std::wstring& action);
};
