// The symbol of a surface's texture: a check mark, with values around it.
#pragma once

#include "Ze/Annotation/SymbolState.h"

class ZExSurfTXTState : public ZExSymbolState
{
    TQU_META(ZExSurfTXTState)

public:
    enum ESubType : int
    {
        Basic = 0,
        RemovalRequired = 1,
        RemovalProhibited = 2,
    };
    friend constexpr ESubType TQuLast(ESubType) { return RemovalProhibited; }
    // Where a value stands is what its position says. Two of them are symbols.
    static constexpr int kPositions = 13;

    ZExSurfTXTState();

    ESubType GetSubType() const { return m_subType; }
    void SetSubType(ESubType type) { m_subType = type; }
    bool GetAllAround() const { return m_isAllAround; }
    void SetAllAround(bool on) { m_isAllAround = on; }
    bool GetForcedTail() const { return m_hasTail; }
    void SetForcedTail(bool on) { m_hasTail = on; }
    bool GetMajority() const { return m_isMajority; } // it holds for all surfaces that have no symbol
    void SetMajority(bool on) { m_isMajority = on; }
    int GetDirectionLay() const { return m_lay; } // 0: none
    void SetDirectionLay(int symbol) { m_lay = symbol; }
    int GetProfileDirectionSymbol() const { return m_profileDirection; }
    void SetProfileDirectionSymbol(int symbol) { m_profileDirection = symbol; }

    // With font codes; empty: there is none.
    std::wstring GetValue(int position) const;
    void SetValue(int position, const std::wstring& value);

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::SurfaceTexture; }
    std::wstring GetText() const override; // its values, in the order of their positions
    void BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const override;
    void Follow(const ZEx3DAnnotation& annotation) override;
    void ReplaceFonts(const std::function<int(int font)>& replace) override;
    void Describe(KYxDescription& description) const override;
    TQuRef<ZExTextStyle> GetTextStyle() const override;
    ZExLeaderStyleData GetLeaderStyle() const override;

private:
    class Pen;
    struct Symbol
    {
        ESubType subType = Basic;
        std::wstring text;

        bool operator==(const Symbol&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, Symbol& symbol)
        {
            archive(symbol.subType, symbol.text);
        }
    };

    double AddValues(const Pen& pen) const; // how far they reach beside the corner of the mark
    void AddOthers(const Pen& pen, double right) const;
    bool IsShown(int position) const;               // symbols of its kind have that value
    std::wstring GetShownValue(int position) const; // empty for what it doesn't have

    TQuValue<ESubType> m_subType{this, Basic, "subType"};
    TQuValue<bool> m_isAllAround{this, false, "isAllAround"};
    TQuValue<bool> m_hasTail{this, false, "hasTail"};
    TQuValue<bool> m_isMajority{this, false, "isMajority"};
    TQuValue<int> m_lay{this, 0, "lay"};
    TQuValue<int> m_profileDirection{this, 0, "profileDirection"};
    TQuValue<std::map<int, std::wstring>> m_values{this, {}, "values"}; // by position
    TQuValue<std::vector<Symbol>> m_others{this, {}, "otherSymbols"};   // of the model, each that is different
};
