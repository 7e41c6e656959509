// One side of a weld symbol, for those who treat both alike, and the fields in which a dialog shows its values.
#pragma once

#include "Command/Weld/WeldData.h"

#include <span>

class QVxWeldSide
{
    using Side = QVxWeldData::Side;

public:
    // The same value has another place, and another name, beside other symbols.
    struct Field
    {
        wchar_t code; // in layouts
        UINT arrow, other;
        Side::EValue value;
        uint32_t tip;

        UINT GetId(bool isArrow) const { return isArrow ? arrow : other; }
    };
    static constexpr wchar_t kPrefix = L'p'; // its code
    static std::span<const Field> GetFields();
    static const Field* FindField(UINT id);

    // What stands beside the symbol.
    struct Layout
    {
        std::wstring values; // codes of fields in their order, and the signs between them
        bool hasContour = false, canBeBrazed = false, admitsSecondary = false;
    };

    QVxWeldSide(QVxWeldData& data, bool isArrow) : m_data(data), m_isArrow(isArrow) {}

    bool IsArrow() const { return m_isArrow; }
    Layout GetLayout(int version) const;
    std::wstring GetSecondaryLayout() const;
    uint32_t GetTip(const Field& field) const; // what it means beside this symbol
    // The symbol says something of both sides, so the other one has none.
    bool IsSingleSided() const { return IsSingleSided(m_data.GetStandardType(), GetType()); }
    static bool IsSingleSided(QVxWeldData::StandardType standard, uint32_t type);

    CString GetValue(Side::EValue value) const { return m_data.GetValue(GetSide(), value); }
    void SetValue(Side::EValue value, const CString& text) { GetSide().values[value] = text; }

    WIxSym::SubSymbolType GetType() const { return GetSide().type; }
    void SetType(WIxSym::SubSymbolType type) { GetSide().type = type; }
    bool HasSecondary() const { return GetSide().hasSecondary; }
    void SetSecondary(bool on) { GetSide().hasSecondary = on; }
    bool IsBrazed() const { return GetSide().isBrazed; }
    void SetBrazed(bool on) { GetSide().isBrazed = on; }
    int GetContour() const { return GetSide().GetContourIndex(); }
    void SetContour(int index) { GetSide().contour = QVxWeldData::FromContourIndex(index); }
    void SetContourType(WIxSym::SubSymbolType type) { GetSide().contour = type; }
    void SetContourType(QVxWeldData::Contour contour) { GetSide().contour = QVxWeldData::FromKYEnum(contour); }
    int GetSecondaryContour() const { return QVxWeldData::ToContourIndex(GetSide().secondaryContour); }
    void SetSecondaryContour(int index) { GetSide().secondaryContour = QVxWeldData::FromContourIndex(index); }

    const CString& GetLink() const { return GetSide().linkName; }
    void SetLink(const CString& name) { GetSide().linkName = name; }
    bool IsLinkedToThisWeld() const { return GetLink() == QVxWeldData::GetLinkText(); }
    const KYxWeldData* GetLinkData() const { return GetSide().linkData.get(); }
    void UpdateLinkData() { m_data.UpdateLinkData(GetSide()); }

private:
    Side& GetSide() const { return m_data.GetSide(m_isArrow); }

    QVxWeldData& m_data;
    const bool m_isArrow;
};
