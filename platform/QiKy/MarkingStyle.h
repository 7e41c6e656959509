// How texts and geometry are marked on the faces of parts, and on which layers they are exported.
#pragma once

#include "KU/LineProperties.h"
#include "KU/LineType.h"
#include "KU/StylesManager.h"

struct KYxMarkingStyleData
{
    enum EMode : int
    {
        OnSurface,
        ThroughThickness, // is seen from the front only
    };
    friend constexpr EMode TQuLast(EMode) { return ThroughThickness; }

    struct Layer
    {
        std::wstring name;
        JOxColor color{0, 0, 0, 1};
        uint32_t lineType = ENativeStylePattern;
        double lineWeight = 0.025; // centimetres

        bool operator==(const Layer&) const = default;
    };

    Layer front{.name = L"Marking Front"};
    Layer back{.name = L"Marking Back"}; // what is marked on the surface of the other side
    EMode mode = OnSurface;
    bool isStroke = true;                     // texts are single strokes, or outlines
    std::wstring strokeFont = L"Roman Plain"; // of KYxMarkingWireGenerator

    bool operator==(const KYxMarkingStyleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, KYxMarkingStyleData& data)
    {
        fields(L"FrontLayer", data.front.name);
        fields(L"FrontColor", data.front.color);
        fields(L"FrontLineType", data.front.lineType);
        fields(L"FrontLineWeight", data.front.lineWeight);
        fields(L"BackLayer", data.back.name);
        fields(L"BackColor", data.back.color);
        fields(L"BackLineType", data.back.lineType);
        fields(L"BackLineWeight", data.back.lineWeight);
        fields(L"Mode", data.mode);
        fields(L"Stroke", data.isStroke);
        fields(L"StrokeFont", data.strokeFont);
    }
};

class KYxMarkingStyle : public KUxStyleOf<KYxMarkingStyleData>
{
    TQU_META(KYxMarkingStyle)

public:
    KYxMarkingStyle();
    ~KYxMarkingStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return "MarkingStyles"; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};

class KYxMarkingWireGenerator
{
public:
    // The fonts whose letters are single strokes. Nothing is drawn with them yet.
    static const std::vector<std::wstring>& GetGeometryFonts();
};
