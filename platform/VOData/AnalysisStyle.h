// How an analysis shows the faces of a model: what the user chooses of each kind, except for lengths, angles and
// numbers, which may be expressions (VOxAnalysisSetup).
#pragma once

#include "KU/StyleFields.h"

struct VOxZebraStyle
{
    enum EPattern : int32_t
    {
        Horizontal = 0,
        Vertical = 1,
        Radial = 2,
    };

    int32_t pattern = Horizontal;
    float thickness = 0.5F; // of the black stripes, as a part of both
    float opacity = 1;
    int32_t density = 36; // number of stripes

    bool operator==(const VOxZebraStyle&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, VOxZebraStyle& style)
    {
        fields(L"Pattern", style.pattern);
        fields(L"Thickness", style.thickness);
        fields(L"Opacity", style.opacity);
        fields(L"Density", style.density);
    }
};

struct VOxDraftStyle
{
    bool isGradient = false; // otherwise there are bands
    bool isFlipped = false;  // the pull direction

    bool operator==(const VOxDraftStyle&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, VOxDraftStyle& style)
    {
        fields(L"Gradient", style.isGradient);
        fields(L"Flipped", style.isFlipped);
    }
};

// The combs of lines along faces.
struct VOxCombStyle
{
    int32_t density = 10;
    float scale = 0.5F;
    int32_t surfaceDensity = 5; // lines in each direction
    bool showsFirst = true;
    bool showsSecond = true;

    bool operator==(const VOxCombStyle&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, VOxCombStyle& style)
    {
        fields(L"Density", style.density);
        fields(L"Scale", style.scale);
        fields(L"Lines", style.surfaceDensity);
        fields(L"FirstDirection", style.showsFirst);
        fields(L"SecondDirection", style.showsSecond);
    }
};

// The curvature of surfaces as colours.
struct VOxCurvatureAnalysisStyle
{
    enum EDisplayChannel : int32_t
    {
        Gaussian = 0,
        Mean = 1,
        Maximum = 2,
    };
    friend constexpr EDisplayChannel TQuLast(EDisplayChannel) { return Maximum; }

    EDisplayChannel channel = Gaussian;
    bool isGradient = true;

    bool operator==(const VOxCurvatureAnalysisStyle&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, VOxCurvatureAnalysisStyle& style)
    {
        fields(L"Channel", style.channel);
        fields(L"Gradient", style.isGradient);
    }
};

struct VOxSectionStyle
{
    enum ESpacing : int32_t
    {
        Span = 0,    // the distance is that from the first to the last section
        Spacing = 1, // and here from one to the next
    };
    friend constexpr ESpacing TQuLast(ESpacing) { return Spacing; }

    bool isSimple = true;      // one section at an offset
    bool isSelectMode = false; // the picked planes are the sections
    bool isAlongNormal = true; // of the picked plane
    bool isBothWays = false;   // on both sides of it
    ESpacing spacing = Span;

    bool operator==(const VOxSectionStyle&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, VOxSectionStyle& style)
    {
        fields(L"Simple", style.isSimple);
        fields(L"PickedPlanes", style.isSelectMode);
        fields(L"AlongNormal", style.isAlongNormal);
        fields(L"BothWays", style.isBothWays);
        fields(L"SpacingMethod", style.spacing);
    }
};

// Only the values of its kind count.
struct VOxAnalysisStyle
{
    enum EKind : int32_t // files hold the numbers
    {
        None = 0,
        Zebra = 1,
        Draft = 2,
        Gaussian = 3,
        Curvature = 4,
        CrossSection = 5,
    };
    friend constexpr EKind TQuLast(EKind) { return CrossSection; }

    EKind kind = None;
    int32_t facetLength = 0; // how fine the mesh is that shows it: from 0, that of the model, to 100
    VOxZebraStyle zebra{};
    VOxDraftStyle draft{};
    VOxCurvatureAnalysisStyle gaussian{};
    VOxCombStyle curvature{};
    VOxSectionStyle section{};

    EKind GetKind() const { return kind; }
    template <class Visit> void VisitValues(const Visit& visit) // of the kind
    {
        switch (kind) {
        case Zebra:
            return visit(zebra);
        case Draft:
            return visit(draft);
        case Gaussian:
            return visit(gaussian);
        case Curvature:
            return visit(curvature);
        case CrossSection:
            return visit(section);
        case None:
            return;
        }
    }
    bool operator==(const VOxAnalysisStyle&) const = default;

    template <class Archive> friend void TQuFields(Archive& archive, VOxAnalysisStyle& style)
    {
        archive(style.kind, style.facetLength, style.zebra, style.draft, style.gaussian, style.curvature,
                style.section);
    }
};
