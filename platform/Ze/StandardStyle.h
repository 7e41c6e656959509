// Drafting standards: the units and sizes of a drawing, and the styles that it offers. The active standard of a
// document is the default style of the collection.
#pragma once

#include "KU/ObjectDefaultsStyle.h"
#include "Ze/DimensionStyle.h"
#include "Ze/SymbolStyles.h"
#include "tqu/Interface.h"

#include <optional>

class ZOxSceneDoc;
struct ZExServiceTemplate;

// The symbols that texts offer beside the common ones, a bit for each: what it stands for, QVxStandardUIUtil knows. At
// first these are the symbols that documents without a standard offer too.
struct ZExOfferedSymbols
{
    uint32_t tolerances = 0x3FFEF;
    uint32_t modifiers = 0x326FF;
    uint64_t further = 0;

    bool operator==(const ZExOfferedSymbols&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, ZExOfferedSymbols& symbols)
    {
        archive(symbols.tolerances, symbols.modifiers, symbols.further);
    }
};

struct ZExStandardData
{
    // The organisation on whose rules a standard is based.
    enum EBasis : int
    {
        Ansi,
        Iso,
        Din,
        Jis,
        Bsi,
        Gb,
        Gost,
    };
    friend constexpr EBasis TQuLast(EBasis) { return Gost; }
    EBasis basis = Iso;
    ZExUnitUtil::ELengthUnit lengthUnit = ZExUnitUtil::Millimeter;
    std::vector<double> lineWeights{}; // centimetres
    std::vector<double> textHeights{}; // centimetres
    KUxStyleLink objectDefaults{KUxStylesManager::c_ObjectDefaultsCollection, {}};
    std::vector<KUxStyleLink> styles{}; // that it offers, of all collections
    EBasis weldType = Ansi;             // whose symbols welds have
    KUxStyleLink dimensionStyle{ZExDimensionStyle::GetInternalStylesCollectionNameStatic(), {}};
    KUxStyleLink weldStyle{ZExWeldStyle::GetInternalStylesCollectionNameStatic(), {}};
    ZExOfferedSymbols symbols{};

    bool operator==(const ZExStandardData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZExStandardData& data)
    {
        fields(L"Basis", data.basis);
        fields(L"LengthUnit", data.lengthUnit);
        fields(L"LineWeights", data.lineWeights);
        fields(L"TextHeights", data.textHeights);
        fields(L"ObjectDefaults", data.objectDefaults);
        fields(L"Styles", data.styles);
        fields(L"WeldType", data.weldType);
        fields(L"DimensionStyle", data.dimensionStyle);
        fields(L"WeldStyle", data.weldStyle);
        fields(L"Symbols", data.symbols);
    }
};

class ZExStandardStyle : public KUxStyleOf<ZExStandardData>
{
    TQU_META(ZExStandardStyle)

public:
    using StandardType = ZExStandardData::EBasis;

    static constexpr char m_sStandardCollectionName[] = "Standards";

    ZExStandardStyle();
    ~ZExStandardStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return m_sStandardCollectionName; }
    const char* GetCollectionName() const override { return m_sStandardCollectionName; }
    bool OnlyOffersStyles() const override { return true; }

    // Those of a collection that it offers.
    std::vector<TQuRef<ZOxStyle>> GetStyleList(std::string_view collection) const;
    TQuRef<KUxObjectDefaultsStyle> ObjectDefaults() const; // may be empty
    TQuRef<ZExDimensionStyle> GetDimensionStyle() const;   // may be empty
    TQuRef<ZExWeldStyle> GetWeldStyle() const;             // may be empty
    void OfferStyle(const ZOxStyle& style);                // from now on; once, whatever the case of its name
    void StopOffering(const KUxStyleLink& style);

protected:
    void ChangeLinks(const KUxStyleLink& old, const std::wstring& name) override;
};

class ZExStandardManager
{
public:
    static TQuRef<ZExStandardStyle> GetCurrentStandardStyle(const ZOxSceneDoc& document); // empty without a standard
    static ZExStandardStyle::StandardType GetStandardWeldType(const ZOxSceneDoc& document);
};

// Documents that are drawn to a standard have it: new objects get what the standard gives to their kind.
class QOxStandardUtil : public QOxInterface
{
public:
    virtual TQuRef<KUxObjectDefaultsStyle> GetObjectDefaults() const = 0; // may be empty
};

constexpr JAxGUID JAxGuidForQOxStandardUtil = JAxGUID::FromName("QOxStandardUtil");

// Gives it to a document for as long as that lives.
class ZExStandardUtil : public QOxStandardUtil, public TQuInterface
{
public:
    explicit ZExStandardUtil(ZOxSceneDoc& document);

    // The ways in which standards write something (ZExServiceTemplate::ECategory), in their order; and one by its name.
    static std::vector<ZExServiceTemplate> GetServiceRefsOfCategory(int category);
    static std::optional<ZExServiceTemplate> GetServiceTemplate(int category, std::wstring_view name);

    TQuRef<KUxObjectDefaultsStyle> GetObjectDefaults() const override;

private:
    const ZOxSceneDoc& m_document;
};

// What a document's standard says, for texts and their editors. A document has it for as long as it lives.
class ZExStylesOfStandard : public ZExStandardStyles, public TQuInterface
{
public:
    explicit ZExStylesOfStandard(ZOxSceneDoc& document);

    SmartPtr<ZExFeatureControlFrameStyleWrapper> GetFCFStyle() const override; // null without a standard

private:
    const ZOxSceneDoc& m_document;
};
