// The symbol of welds: a line at the end of a leader, and on either side of it what is welded there. One annotation can
// have several of them, one above the other.
#pragma once

#include "Fusari/WeldEnums.h"
#include "WyKernel/Node.h"
#include "Ze/Annotation/SymbolState.h"
#include "Ze/DimensionStyle.h"
#include "Ze/StandardStyle.h"
#include "Ze/Weld/SubWelding.h"
#include "Ze/Weld/WeldGlyphs.h"

class ZExWeldState : public ZExSymbolState
{
    TQU_META(ZExWeldState)

public:
    ZExWeldState();

    int numOfSubWeldings() const { return int(m_subWeldings->size()); }
    ZExCSubWelding subWelding(int index); // empty when there is none
    void addSubWelding();                 // behind the others
    void removeSubWelding(int index);

    const ZExSubWeldingData& GetData(int index) const { return m_subWeldings.Get().at(size_t(index)); }
    template <class Change> void ChangeData(int index, const Change& change)
    {
        std::vector<ZExSubWeldingData> all = m_subWeldings;
        change(all.at(size_t(index)));
        if (all != m_subWeldings.Get())
            m_subWeldings = std::move(all);
    }

    // --- Welds of the model
    const std::vector<TQuRef<KYxNode>>& GetWelds() const { return m_welds; } // that it describes
    void SetWelds(const std::vector<TQuRef<KYxNode>>& welds)
    {
        if (welds != m_welds.Get())
            m_welds = welds;
    }
    // Whose values a side of the first line shows; empty: it has its own.
    TQuRef<KYxNode> GetLink(bool isArrowSide) const { return isArrowSide ? m_arrowLink : m_otherLink; }
    void SetLink(bool isArrowSide, const TQuRef<KYxNode>& weld) { (isArrowSide ? m_arrowLink : m_otherLink) = weld; }
    void FollowLinks();
    // The weld gets another contour. The user can give the sides that show its values one of their own afterwards.
    void FollowContour(const TQuRef<KYxNode>& weld, KYxWeldContourEnum::KYxWeldContourEnumValue contour);
    // The document has another standard from now on: values and sides get the places that they have there. Returns what
    // isn't told any more.
    std::vector<std::wstring> FollowStandard(ZExStandardStyle::StandardType before);
    bool HasTypedValues() const; // beside those of its links

    // Of the document's standard.
    ZExStandardStyle::StandardType GetStandard() const;
    // -1: that of the standard's style.
    int GetOwnIdentLineType() const { return m_identLine; }
    void SetOwnIdentLineType(int type) { m_identLine = type; }

    ZEx3daType GetAnnotationType() const override
    {
        return m_welds.empty() ? ZEx3daType::PlainWeldSymbol : ZEx3daType::SymbolOfWeld;
    }
    void Follow(const ZEx3DAnnotation& /*annotation*/) override { FollowLinks(); }
    std::vector<TQuRef<KYxNode>> GetShown() const override { return m_welds; }
    std::wstring GetText() const override; // values and notes
    void BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const override;
    void ReplaceFonts(const std::function<int(int font)>& replace) override;
    void Describe(KYxDescription& description) const override;

private:
    void AddGlyph(VOxDisplayList& list, const ZExWeldGlyph& glyph, const PkGePoint3d& at, double up = 1) const;
    BBox AddLabel(VOxDisplayList& list, const std::wstring& text, const PkGePoint3d& at, int vertical,
                  int horizontal = KYxTextLook::Left) const;
    double AddSides(VOxDisplayList& list, const ZExSubWeldingData& line, const PkGePoint3d& start) const;
    void AddTail(VOxDisplayList& list, const ZExSubWeldingData& line, const PkGePoint3d& end, int way) const;

    TQuValue<std::vector<ZExSubWeldingData>> m_subWeldings{this, std::vector<ZExSubWeldingData>(1), "subWeldings"};
    TQuValue<int> m_identLine{this, -1, "identLine"};
    TQuVector<TQuRef<KYxNode>> m_welds{this, "welds"};
    TQuValue<TQuRef<KYxNode>> m_arrowLink{this, {}, "arrowLink"}, m_otherLink{this, {}, "otherLink"};
};

// What a weld symbol takes from the style of its standard. Changes stay with the symbol.
class ZExWeldStyleWrapper : public ZExStyleWrapper
{
public:
    explicit ZExWeldStyleWrapper(const TQuRef<ZExWeldState>& state) : ZExStyleWrapper(state), m_state(state) {}

    ZExStandardStyle::StandardType GetStandard() const;
    // Where new symbols have the side at which the arrow points.
    ZExWeldStyle::ArrowSidePosition GetArrowSidePosition() const;
    int GetIdentLineType() const; // a ZExWeldStyleData::IdentLine
    void SetIdentLineType(int type);

protected:
    TQuRef<ZOxStyle> GetNamedStyle() const override { return GetStyle(); }

private:
    TQuRef<ZExWeldStyle> GetStyle() const;

    TQuRef<ZExWeldState> m_state;
};
