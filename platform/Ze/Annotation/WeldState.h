// The symbol of welds: a line with an arrow, and on either side of it what is welded there. One annotation can have
// several of them, one above the other.
#pragma once

#include "Ze/Annotation/SymbolState.h"

// A weld on one side of the line.
struct ZExWeldData
{
    uint32_t type = 0; // of the symbols; 0: there is no weld
    int group = 0;
    uint32_t contour = 0;
    std::wstring prefix{};
    std::map<int, std::wstring> values{}; // escaped, by their places in the dialog

    bool operator==(const ZExWeldData&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, ZExWeldData& weld)
    {
        archive(weld.type, weld.group, weld.contour, weld.prefix, weld.values);
    }
};

struct ZExSubWeldingData
{
    ZExWeldData arrowSide{}, arrowSideSecond{}; // where the arrow points
    ZExWeldData otherSide{}, otherSideSecond{};
    int arrowSidePosition = 1; // below the line; 0: above it
    int association = 0;       // how the welds of both sides stand to each other
    uint32_t area = 0;         // all around, in the way of the standard; 0: not
    uint32_t fieldWeld = 0;    // the type of its flag; 0: none
    bool hasClosedTail = false;
    std::wstring notes{}; // escaped

    bool operator==(const ZExSubWeldingData&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, ZExSubWeldingData& data)
    {
        archive(data.arrowSide, data.arrowSideSecond, data.otherSide, data.otherSideSecond, data.arrowSidePosition,
                data.association, data.area, data.fieldWeld, data.hasClosedTail, data.notes);
    }
};

class ZExWeldState : public ZExSymbolState
{
    TQU_META(ZExWeldState)

public:
    ZExWeldState();

    int numOfSubWeldings() const { return int(m_subWeldings->size()); }
    const std::vector<ZExSubWeldingData>& GetSubWeldings() const { return m_subWeldings; }
    void SetSubWeldings(std::vector<ZExSubWeldingData> weldings) { m_subWeldings = std::move(weldings); }

    std::wstring GetText() const override; // values and notes
    void BuildDisplayList(VOxDisplayList& list, const KYxFeatureDimInfo& place) const override;
    void ReplaceFonts(const std::function<int(int font)>& replace) override;
    void Describe(KYxDescription& description) const override;

private:
    TQuValue<std::vector<ZExSubWeldingData>> m_subWeldings{this, std::vector<ZExSubWeldingData>(1), "subWeldings"};
};
