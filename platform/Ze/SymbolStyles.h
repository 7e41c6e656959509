// The styles of symbols that drawings and models carry, and of the leaders with which these point at something. Sizes
// are centimetres.
#pragma once

#include "KU/LineType.h"
#include "Ze/ArrowHeadUtil.h"
#include "Ze/TextStyle.h"

// --- Leaders ---------------------------------------------------------------------------------------------------------

struct ZExLeaderStyleData
{
    enum EAttachment : int
    {
        ToMiddle,  // of the text
        UnderText, // along its whole line
    };

    double arrowLength = 0.3;
    double arrowHeight = 0.1; // of those arrowheads that have one
    double gap = 0;           // between leader and text
    double landing = 0.5;     // the length of the last piece, which lies flat
    bool isLineTypeByLayer = true;
    uint32_t lineType = ENativeStylePattern;
    bool isLineWeightByLayer = true;
    double lineWeight = 0.025;
    bool isColorByLayer = true;
    JOxColor color{0, 0, 0, 1};
    int attachment = ToMiddle;
    ZExArrowHeadUtil::ArrowType arrowHead = ZExArrowHeadUtil::Filled;
    bool isScaledToText = true;
    double size = 0.35; // of the triangle of a datum, unless it is as large as the text

    bool operator==(const ZExLeaderStyleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZExLeaderStyleData& data)
    {
        fields(L"ArrowLength", data.arrowLength);
        fields(L"ArrowHeight", data.arrowHeight);
        fields(L"Gap", data.gap);
        fields(L"Landing", data.landing);
        fields(L"LineTypeByLayer", data.isLineTypeByLayer);
        fields(L"LineType", data.lineType);
        fields(L"LineWeightByLayer", data.isLineWeightByLayer);
        fields(L"LineWeight", data.lineWeight);
        fields(L"ColorByLayer", data.isColorByLayer);
        fields(L"Color", data.color);
        fields(L"Attachment", data.attachment);
        fields(L"ArrowHead", data.arrowHead);
        fields(L"ScaledToText", data.isScaledToText);
        fields(L"Size", data.size);
    }
};

class ZExLeaderStyle : public KUxStyleOf<ZExLeaderStyleData>
{
    TQU_META(ZExLeaderStyle)

public:
    ZExLeaderStyle();
    ~ZExLeaderStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return "LeaderStyles"; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};

// --- Symbols ---------------------------------------------------------------------------------------------------------

inline KUxStyleLink ZExLinkToTextStyle(std::wstring name = {})
{
    return {KUxStylesManager::c_TextStyleCollection, std::move(name)};
}
inline KUxStyleLink ZExLinkToLeaderStyle(std::wstring name = {})
{
    return {ZExLeaderStyle::GetInternalStylesCollectionNameStatic(), std::move(name)};
}

struct ZExEdgeSymbolStyleData
{
    KUxStyleLink textStyle = ZExLinkToTextStyle();
    KUxStyleLink leaderStyle = ZExLinkToLeaderStyle();

    bool operator==(const ZExEdgeSymbolStyleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZExEdgeSymbolStyleData& data)
    {
        fields(L"TextStyle", data.textStyle);
        fields(L"LeaderStyle", data.leaderStyle);
    }
};

class ZExEdgeSymbolStyle : public KUxStyleOf<ZExEdgeSymbolStyleData>
{
    TQU_META(ZExEdgeSymbolStyle)

public:
    ZExEdgeSymbolStyle();
    ~ZExEdgeSymbolStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return "EdgeSymbolStyles"; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};

struct ZExTransitionSymbolStyleData
{
    KUxStyleLink leaderStyleEdge = ZExLinkToLeaderStyle(); // where it points at an edge
    KUxStyleLink leaderStyleFace = ZExLinkToLeaderStyle();
    KUxStyleLink textStyle = ZExLinkToTextStyle();

    bool operator==(const ZExTransitionSymbolStyleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZExTransitionSymbolStyleData& data)
    {
        fields(L"LeaderStyleEdge", data.leaderStyleEdge);
        fields(L"LeaderStyleFace", data.leaderStyleFace);
        fields(L"TextStyle", data.textStyle);
    }
};

class ZExTransitionSymbolStyle : public KUxStyleOf<ZExTransitionSymbolStyleData>
{
    TQU_META(ZExTransitionSymbolStyle)

public:
    ZExTransitionSymbolStyle();
    ~ZExTransitionSymbolStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return "TransitionSymbolStyles"; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};

struct ZExIdStyleData
{
    bool isOrientedToView = false;
    bool hasUnderline = false;
    bool isScaledToText = true;
    double size = 1; // unless it is as large as its text
    int shape = 0;   // circle, square, hexagon, none
    KUxStyleLink textStyle = ZExLinkToTextStyle();
    KUxStyleLink leaderStyle = ZExLinkToLeaderStyle();

    bool operator==(const ZExIdStyleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZExIdStyleData& data)
    {
        fields(L"OrientedToView", data.isOrientedToView);
        fields(L"Underline", data.hasUnderline);
        fields(L"ScaledToText", data.isScaledToText);
        fields(L"Size", data.size);
        fields(L"Shape", data.shape);
        fields(L"TextStyle", data.textStyle);
        fields(L"LeaderStyle", data.leaderStyle);
    }
};

// Numbers and letters by which parts and details are known, with the shape around them.
class ZExIdStyle : public KUxStyleOf<ZExIdStyleData>
{
    TQU_META(ZExIdStyle)

public:
    ZExIdStyle();
    ~ZExIdStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return "IdStyles"; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};

struct ZExSurfaceTextureStyleData
{
    enum MaterialRemovalSymbol : int
    {
        AnyProcess,
        BySymbol,
    };
    friend constexpr MaterialRemovalSymbol TQuLast(MaterialRemovalSymbol) { return BySymbol; }
    enum DraftingStandard : int // 1 to 13: files hold the numbers
    {
        FirstStandard = 1,
        LastStandard = 13,
    };
    friend constexpr DraftingStandard TQuLast(DraftingStandard) { return LastStandard; }

    enum ECategory : uint32_t
    {
        ProfileFilter = 1,
        SectionLength = 2,
        ToleranceAcceptance = 4,
        ProfileOrientation = 8,
    };
    enum EMajority : int // what stands in parentheses behind the symbol for all surfaces without one of their own
    {
        BasicSymbol,
        OtherSymbols,
    };

    MaterialRemovalSymbol symbol = AnyProcess;
    bool isAllAround = false;
    uint32_t lays = 0x7F;      // a bit for each of the seven that it offers
    uint32_t categories = 0xF; // that the newest standard tells: see ECategory
    int majority = BasicSymbol;
    DraftingStandard standard = FirstStandard;
    KUxStyleLink leaderStyle = ZExLinkToLeaderStyle();
    KUxStyleLink textStyle = ZExLinkToTextStyle();

    bool operator==(const ZExSurfaceTextureStyleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZExSurfaceTextureStyleData& data)
    {
        fields(L"Symbol", data.symbol);
        fields(L"AllAround", data.isAllAround);
        fields(L"Lays", data.lays);
        fields(L"Categories", data.categories);
        fields(L"Majority", data.majority);
        fields(L"Standard", data.standard);
        fields(L"LeaderStyle", data.leaderStyle);
        fields(L"TextStyle", data.textStyle);
    }
};

class ZExSurfaceTextureStyle : public KUxStyleOf<ZExSurfaceTextureStyleData>
{
    TQU_META(ZExSurfaceTextureStyle)

public:
    using MaterialRemovalSymbol = ZExSurfaceTextureStyleData::MaterialRemovalSymbol;
    using DraftingStandard = ZExSurfaceTextureStyleData::DraftingStandard;

    ZExSurfaceTextureStyle();
    ~ZExSurfaceTextureStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return "SurfaceTextureStyles"; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};

struct ZExWeldStyleData
{
    enum ArrowSidePosition : int
    {
        AboveLine, // where the welds of the side stand at which the arrow points
        BelowLine,
    };
    friend constexpr ArrowSidePosition TQuLast(ArrowSidePosition) { return BelowLine; }
    enum IdentLine : int // the dashed one beside the line
    {
        NoIdentLine,
        IdentLineAbove,
        IdentLineBelow,
    };

    ArrowSidePosition arrowSide = BelowLine;
    int identificationLine = NoIdentLine;

    bool operator==(const ZExWeldStyleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZExWeldStyleData& data)
    {
        fields(L"ArrowSide", data.arrowSide);
        fields(L"IdentificationLine", data.identificationLine);
    }
};

class ZExWeldStyle : public KUxStyleOf<ZExWeldStyleData>
{
    TQU_META(ZExWeldStyle)

public:
    using ArrowSidePosition = ZExWeldStyleData::ArrowSidePosition;

    ZExWeldStyle();
    ~ZExWeldStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return "WeldStyles"; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};
