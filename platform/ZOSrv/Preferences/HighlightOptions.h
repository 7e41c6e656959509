// How what is selected is drawn, for each kind of it: in assemblies (Am) and in parts (Pm). With the usual options it
// looks as the view has it; one that is changed makes its own difference.
#pragma once

#include "Windows/System/Registry.h"

#include <array>
#include <cstdint>
#include <string>

// Holds a mask of drawing options for each kind of selected thing, and one translucency for
// components. The named getters and setters are shorthands for entries of one array, which
// GetOptions reads by kind. GetCurrent supplies the object of the current scheme with its name
// filled in; reading and writing the registry rely on that name. Setters change memory only, until
// WriteDebugHighlightOpts is called.
class ZOxHighlightOptions
{
public:
    // Bits that are added up: 26 is 2 + 8 + 16, thus WideLines, ColoredEdges and Translucent.
    enum EOption : uint32_t
    {
        FilledFaces = 1,
        WideLines = 2,
        AlwaysVisible = 4, // also behind other things
        ColoredEdges = 8,
        Translucent = 16,
    };
    // The values index the options and the registry names, so KindCount must stay last. A new kind
    // needs an entry at the same place in both tables.
    enum EKind : uint8_t // also their order in lists
    {
        AmAxis,
        AmComponent,
        AmConstraint,
        AmEdge,
        AmFace,
        AmFeature,
        AmPattern,
        AmWeldbead,
        AmCommon,
        PmAxis,
        PmEdge,
        PmFace,
        PmFeature,
        PmCommon,
        KindCount
    };
    // In the order of EKind. AmPattern, for example, has 12, which is AlwaysVisible and
    // ColoredEdges. An entry left out at the end would silently become 0, without any option.
    static constexpr std::array<uint32_t, KindCount> kUsualOptions{26, 18, 27, 26, 27, 26, 12,
                                                                   14, 26, 24, 24, 25, 24, 24};
    static constexpr float kUsualTranslucency = 0.3f;

    // The object lives on in a static map and isn't the caller's to delete. After a change of
    // scheme, ask again: the old pointer still leads to the old scheme's options.
    static ZOxHighlightOptions* GetCurrent(); // those of the current colour scheme

    // The kind must be below KindCount; the index isn't checked.
    uint32_t GetOptions(EKind kind) const { return m_options[kind]; }
    uint32_t GetAmAxisSelHighlightOpts() const { return m_options[AmAxis]; }
    uint32_t GetAmCompHighlightOptions() const { return m_options[AmComponent]; }
    uint32_t GetAmConstrSelHighlightOpts() const { return m_options[AmConstraint]; }
    uint32_t GetAmEdgeSelHighlightOpts() const { return m_options[AmEdge]; }
    uint32_t GetAmFaceSelHighlightOpts() const { return m_options[AmFace]; }
    uint32_t GetAmFeatureSelHighlightOpts() const { return m_options[AmFeature]; }
    uint32_t GetAmPatternHighlightOpts() const { return m_options[AmPattern]; }
    uint32_t GetAmWeldbeadHighlightOpts() const { return m_options[AmWeldbead]; }
    uint32_t GetAmCommonHighlightOpts() const { return m_options[AmCommon]; }
    uint32_t GetPmAxisSelHighlightOpts() const { return m_options[PmAxis]; }
    uint32_t GetPmEdgeSelHighlightOpts() const { return m_options[PmEdge]; }
    uint32_t GetPmFaceSelHighlightOpts() const { return m_options[PmFace]; }
    uint32_t GetPmFeatureSelHighlightOpts() const { return m_options[PmFeature]; }
    uint32_t GetPmCommonHighlightOpts() const { return m_options[PmCommon]; }

    // Like the other setters, this replaces the whole mask. To switch a single option, combine its
    // bit with what the getter returns.
    void SetAmAxisSelHighlightOpts(uint32_t options) { m_options[AmAxis] = options; }
    void SetAmCompHighlightOptions(uint32_t options) { m_options[AmComponent] = options; }
    void SetAmConstrSelHighlightOpts(uint32_t options) { m_options[AmConstraint] = options; }
    void SetAmEdgeSelHighlightOpts(uint32_t options) { m_options[AmEdge] = options; }
    void SetAmFaceSelHighlightOpts(uint32_t options) { m_options[AmFace] = options; }
    void SetAmFeatureSelHighlightOpts(uint32_t options) { m_options[AmFeature] = options; }
    void SetAmPatternHighlightOpts(uint32_t options) { m_options[AmPattern] = options; }
    void SetAmWeldbeadHighlightOpts(uint32_t options) { m_options[AmWeldbead] = options; }
    void SetAmCommonHighlightOpts(uint32_t options) { m_options[AmCommon] = options; }
    void SetPmAxisSelHighlightOpts(uint32_t options) { m_options[PmAxis] = options; }
    void SetPmEdgeSelHighlightOpts(uint32_t options) { m_options[PmEdge] = options; }
    void SetPmFaceSelHighlightOpts(uint32_t options) { m_options[PmFace] = options; }
    void SetPmFeatureSelHighlightOpts(uint32_t options) { m_options[PmFeature] = options; }
    void SetPmCommonHighlightOpts(uint32_t options) { m_options[PmCommon] = options; }

    float GetTranslucencyForCompHighlight() const { return m_translucency; } // of components, 0 to 1
    void SetTranslucencyForCompHighlight(float translucency) { m_translucency = translucency; }

    // Kept below the key, for each scheme. What was never written there stays as it is.
    void ReadDebugHighlightOpts(HKEY key);
    void WriteDebugHighlightOpts(HKEY key) const;

private:
    std::wstring m_scheme;
    // Starting with the usual options matters for reading, which leaves alone what the registry
    // lacks.
    std::array<uint32_t, KindCount> m_options = kUsualOptions;
    float m_translucency = kUsualTranslucency;
};
