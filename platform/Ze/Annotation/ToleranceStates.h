// Datums, and the tolerances that refer to them.
#pragma once

#include "Ze/Annotation/SymbolState.h"

// A letter in a frame: the face to which it is attached is known by it.
class ZExDatumIdState : public ZExSymbolState
{
    TQU_META(ZExDatumIdState)

public:
    ZExDatumIdState();

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::DatumIdentifier; }
    std::wstring GetText() const override { return m_label; }
    void SetText(const std::wstring& text) override { m_label = text; }
    void BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const override;

private:
    TQuValue<std::wstring> m_label{this, L"A", "label"};
};

// A circle with two halves: how large the place is that touches the datum, and which one it is.
class ZExDatumTargetState : public ZExSymbolState
{
    TQU_META(ZExDatumTargetState)

public:
    ZExDatumTargetState();

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::DatumTarget; }
    std::wstring GetText() const override { return m_label; }
    void SetText(const std::wstring& text) override { m_label = text; }
    void BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const override;
    void Describe(KYxDescription& description) const override;

    // --- For other modules
    const std::wstring& GetSize() const { return m_size; }
    void SetSize(const std::wstring& size) { m_size = size; }

private:
    TQuValue<std::wstring> m_size{this, {}, "size"};
    TQuValue<std::wstring> m_label{this, L"A1", "label"};
};

// A tolerance frame. Each of its rows has cells: the symbol of what is tolerated, the tolerance, and the datums.
class ZExGDTState : public ZExSymbolState
{
    TQU_META(ZExGDTState)

public:
    using Row = std::vector<std::wstring>;

    ZExGDTState();

    bool IsAllOver() const { return m_isAllOver; } // it holds for all faces of the body

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::ToleranceFrame; }
    std::wstring GetText() const override;           // with | between cells, and rows in lines of their own
    void SetText(const std::wstring& text) override; // the same
    void BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const override;
    void Describe(KYxDescription& description) const override;

    // --- For other modules
    const std::vector<Row>& GetRows() const { return m_rows; }
    void SetRows(const std::vector<Row>& rows) { m_rows = rows; }
    void SetAllOver(bool isAllOver) { m_isAllOver = isAllOver; }

private:
    TQuValue<std::vector<Row>> m_rows{this, {{L"⌖", L"0.1"}}, "rows"};
    TQuValue<bool> m_isAllOver{this, false, "isAllOver"};
};
