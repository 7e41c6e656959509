// The columns of a table input, and which input stands in which cell.
#pragma once

#include "ZOUI/Interaction/PrimitiveTable.h"

#include <map>
#include <optional>

class WAxInput;

// Where the inputs of a column come from.
enum class WAxColInputState
{
    Shared = 0, // one for all rows: it stands for the active one
    PerRow = 1, // each row has its own
};

class WAxTableColumnDef : public WAxPrimitiveColDef
{
public:
    // Without an input the cells are plain texts.
    explicit WAxTableColumnDef(std::wstring name, WAxInput* input = nullptr)
        : WAxPrimitiveColDef(std::move(name)), m_input(input)
    {
    }
    // The rows' inputs come from the factory of that name, below that of the type.
    WAxTableColumnDef(std::wstring name, WAxColInputState state, std::wstring inputType, std::wstring factoryName)
        : WAxPrimitiveColDef(std::move(name)), m_state(state), m_inputType(std::move(inputType)),
          m_factoryName(std::move(factoryName))
    {
    }

    WAxColInputState InputState() const { return m_state; }
    const std::wstring& InputType() const { return m_inputType; }
    const std::wstring& FactoryName() const { return m_factoryName; }
    WAxInput* Input() const { return m_input; } // that the rows share
    void ClearInput() { m_input = nullptr; }

private:
    WAxColInputState m_state = WAxColInputState::Shared;
    std::wstring m_inputType, m_factoryName;
    WAxInput* m_input = nullptr;
};

class WAxTableColumnDefs : public std::vector<WAxTableColumnDef>
{
public:
    using std::vector<WAxTableColumnDef>::vector;

    bool HasPerRowDef() const;
    std::vector<WAxPrimitiveColDef> ToPrimitveDefs() const { return {begin(), end()}; }
};

// Which input stands in which row of a column. The inputs are not owned.
class WAxTableColInputBase
{
public:
    virtual ~WAxTableColInputBase() = default;

    virtual bool SetRowInput(const std::wstring& row, WAxInput* input) = 0; // false: it isn't the row's own
    virtual WAxInput* RemoveRowInput(const std::wstring& row) = 0;          // null: the row has none of its own
    virtual WAxInput* RowInput(const std::wstring& row) const = 0;
    virtual std::wstring RowNameOfInput(const WAxInput* input, const std::wstring& activeRow) const = 0; // or empty
    virtual void Forget(const WAxInput* input) = 0; // it is being destroyed
};

class WAxTableColPerRowInput : public WAxTableColInputBase
{
public:
    bool SetRowInput(const std::wstring& row, WAxInput* input) override;
    WAxInput* RemoveRowInput(const std::wstring& row) override;
    WAxInput* RowInput(const std::wstring& row) const override;
    std::wstring RowNameOfInput(const WAxInput* input, const std::wstring& activeRow) const override;
    void Forget(const WAxInput* input) override;

private:
    std::map<std::wstring, WAxInput*> m_inputs;
};

class WAxTableColShareInput : public WAxTableColInputBase
{
public:
    explicit WAxTableColShareInput(WAxInput* shared) : m_shared(shared) {}

    bool SetRowInput(const std::wstring& row, WAxInput* input) override;
    WAxInput* RemoveRowInput(const std::wstring& row) override;
    WAxInput* RowInput(const std::wstring& row) const override;
    std::wstring RowNameOfInput(const WAxInput* input, const std::wstring& activeRow) const override;
    void Forget(const WAxInput* input) override;

private:
    WAxInput* m_shared;
    WAxTableColPerRowInput m_overrides; // rows that something else stands in
};
