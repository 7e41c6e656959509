// One side of a weld symbol, for those who treat both alike, and the fields in which a dialog shows its values.
#pragma once

#include "Command/Weld/WeldData.h"

#include <span>

class QVxWeldSide
{
    using Data = QVxWeldData;

public:
    enum EValue : int
    {
        Prefix,
        SmallLeg,
        Size,
        Length,
        Pitch,
        Spacing,
        Number,
        Thickness,
        Angle,
        Gap,
        SecondarySmallLeg,
        SecondarySize,
        SecondaryLength,
        SecondaryPitch,
        SecondarySpacing,
        SecondaryNumber,
    };
    // The same value has another place, and another name, beside other symbols.
    struct Field
    {
        wchar_t code; // in layouts
        UINT arrow, other;
        EValue value;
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

    CString GetValue(EValue value) const;
    void SetValue(EValue value, const CString& text);

    WIxSym::SubSymbolType GetType() const { return Get(&Data::GetArrowSideType, &Data::GetOtherSideType); }
    void SetType(WIxSym::SubSymbolType type) { Set(&Data::SetArrowSideType, &Data::SetOtherSideType, type); }
    bool HasSecondary() const { return Get(&Data::HasArrowSecondarySymbol, &Data::HasOtherSecondarySymbol); }
    void SetSecondary(bool on) { Set(&Data::SetArrowSecondarySymbol, &Data::SetOtherSecondarySymbol, on); }
    bool IsBrazed() const { return Get(&Data::IsArrowBrazing, &Data::IsOtherBrazing); }
    void SetBrazed(bool on) { Set(&Data::SetArrowBrazing, &Data::SetOtherBrazing, on); }
    int GetContour() const { return Get(&Data::GetArrowContourIndex, &Data::GetOtherContourIndex); }
    void SetContour(int index) { Set(&Data::SetArrowContourIndex, &Data::SetOtherContourIndex, index); }
    void SetContourType(WIxSym::SubSymbolType type)
    {
        Set(&Data::SetArrowContourType, &Data::SetOtherContourType, type);
    }
    void SetContourType(QVxWeldData::Contour contour)
    {
        Set(&Data::SetArrowContourTypeByKYEnum, &Data::SetOtherContourTypeByKYEnum, contour);
    }
    int GetSecondaryContour() const
    {
        return Get(&Data::GetArrowSecondaryContourIndex, &Data::GetOtherSecondaryContourIndex);
    }
    void SetSecondaryContour(int index)
    {
        Set(&Data::SetArrowSecondaryContourIndex, &Data::SetOtherSecondaryContourIndex, index);
    }
    CString GetMethod() const { return Get(&Data::GetArrowMethodValue, &Data::GetOtherMethodValue); }
    void SetMethod(const CString& text) { Set(&Data::SetArrowMethodValue, &Data::SetOtherMethodValue, text); }
    CString GetSecondaryMethod() const
    {
        return Get(&Data::GetArrowSecondaryMethodValue, &Data::GetOtherSecondaryMethodValue);
    }
    void SetSecondaryMethod(const CString& text)
    {
        Set(&Data::SetArrowSecondaryMethodValue, &Data::SetOtherSecondaryMethodValue, text);
    }

    CString GetLink() const { return Get(&Data::GetArrowLinkName, &Data::GetOtherLinkName); }
    void SetLink(const CString& name) { Set(&Data::SetArrowLinkName, &Data::SetOtherLinkName, name); }
    bool IsLinkedToThisWeld() const { return GetLink() == QVxWeldData::GetLinkText(); }
    const KYxWeldData* GetLinkData() const { return Get(&Data::GetArrowLinkData, &Data::GetOtherLinkData); }
    void UpdateLinkData() { (m_data.*(m_isArrow ? &Data::UpdateArrowLinkData : &Data::UpdateOtherLinkData))(); }

private:
    template <class Result> Result Get(Result (Data::*arrow)() const, Result (Data::*other)() const) const
    {
        return (m_data.*(m_isArrow ? arrow : other))();
    }
    template <class Parameter, class Value>
    void Set(void (Data::*arrow)(Parameter), void (Data::*other)(Parameter), const Value& value)
    {
        (m_data.*(m_isArrow ? arrow : other))(value);
    }

    QVxWeldData& m_data;
    const bool m_isArrow;
};
