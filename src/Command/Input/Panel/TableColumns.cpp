#include "Command/Input/Panel/TableColumns.h"

#include <algorithm>

bool WAxTableColumnDefs::HasPerRowDef() const
{
    return std::ranges::any_of(*this, [](const auto& def) { return def.InputState() == WAxColInputState::PerRow; });
}

// --- Each row has its own -------------------------------------------------------------------------------------------

bool WAxTableColPerRowInput::SetRowInput(const std::wstring& row, WAxInput* input)
{
    return m_inputs.try_emplace(row, input).first->second == input;
}

WAxInput* WAxTableColPerRowInput::RemoveRowInput(const std::wstring& row)
{
    const auto found = m_inputs.extract(row);
    return found ? found.mapped() : nullptr;
}

WAxInput* WAxTableColPerRowInput::RowInput(const std::wstring& row) const
{
    const auto found = m_inputs.find(row);
    return found == m_inputs.end() ? nullptr : found->second;
}

std::wstring WAxTableColPerRowInput::RowNameOfInput(const WAxInput* input, const std::wstring&) const
{
    const auto found = std::ranges::find_if(m_inputs, [&](const auto& entry) { return entry.second == input; });
    return found == m_inputs.end() ? std::wstring() : found->first;
}

void WAxTableColPerRowInput::Forget(const WAxInput* input)
{
    std::erase_if(m_inputs, [&](const auto& entry) { return entry.second == input; });
}

// --- The rows share one ---------------------------------------------------------------------------------------------

bool WAxTableColShareInput::SetRowInput(const std::wstring& row, WAxInput* input)
{
    m_overrides.SetRowInput(row, input);
    return false;
}

WAxInput* WAxTableColShareInput::RemoveRowInput(const std::wstring& row)
{
    m_overrides.RemoveRowInput(row);
    return nullptr;
}

WAxInput* WAxTableColShareInput::RowInput(const std::wstring& row) const
{
    WAxInput* own = m_overrides.RowInput(row);
    return own ? own : m_shared;
}

std::wstring WAxTableColShareInput::RowNameOfInput(const WAxInput* input, const std::wstring& activeRow) const
{
    const std::wstring row = m_overrides.RowNameOfInput(input, activeRow);
    return !row.empty() || input != m_shared ? row : activeRow;
}

void WAxTableColShareInput::Forget(const WAxInput* input)
{
    m_overrides.Forget(input);
    if (m_shared == input)
        m_shared = nullptr;
}
