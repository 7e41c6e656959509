// What a cross-section analysis has found: a record for each of its planes.
#pragma once

#include "Vy-Qoj/Section.h"
#include "ky/Analysis/AnalysisSetup.h"

#include <optional>

// Where the sections lie that an analysis has, or is going to have.
struct KYxSectionSeries
{
    VOxSectionStyle style;
    double offset = 0;   // of a simple analysis
    double distance = 0; // of an advanced one, as its spacing method says
    uint32_t count = 1;  // from 1 to 100

    static KYxSectionSeries Of(const VOxAnalysisSetup& setup);
    // Of a planar face, towards the outside, or of a work plane. None when it isn't there any more.
    static std::optional<PkGePlane> GetPlane(const KYxWorkReference& picked);

    std::vector<double> GetOffsets() const; // along the normal of the picked plane
    // One for each section; none for a picked plane that is gone.
    std::vector<std::optional<PkGePlane>> GetPlanes(std::span<const KYxWorkReference> picked) const;
};

class KYxATCSSectionAnalysisInfo : public TQuIDed
{
    TQU_META(KYxATCSSectionAnalysisInfo)

public:
    bool isInvalid = false;        // the plane cuts nothing out of the part, or is gone
    bool isShown = true;           // the user's choice; no undo step
    bool isWithoutResults = false; // it was hidden when the model changed
    bool isAboveMaximum = false;   // it has regions with thicker walls than the analysis admits
    bool isBelowMinimum = false;

    double area = 0; // all in powers of centimetres
    double perimeter = 0;
    double firstPrincipalMoment = 0, secondPrincipalMoment = 0, polarMoment = 0;
    PkGePoint3d centroid;

    const VYxSection& GetSection() const { return m_section; } // empty when it is invalid, or without results

private:
    friend class KYxATCSConstraint;

    struct Source // what it was computed from
    {
        std::optional<PkGePlane> plane;
        double minimum = 0, maximum = 0;
        std::vector<std::shared_ptr<const VYxBodyData>> bodies;

        bool IsSame(const Source& other) const;
    };

    void Compute(const Source& source);
    void Clear();

    std::optional<Source> m_source;
    VYxSection m_section;
};

// It belongs to a stored analysis, and computes what the model has changed as soon as somebody asks.
class KYxATCSConstraint : public TQuIDed
{
    TQU_META(KYxATCSConstraint)

public:
    using Info = TQuRef<KYxATCSSectionAnalysisInfo>;

    explicit KYxATCSConstraint(const TQuRef<VOxAnalysisSetup>& setup) : m_setup(setup) {}
    ~KYxATCSConstraint() override;

    // Of the stored analysis with that name; empty when there is none, or it is of another kind.
    static TQuRef<KYxATCSConstraint> GetATCSConstraint(const TQuRef<KYxFragment>& fragment, const std::wstring& name);
    static TQuRef<KYxATCSConstraint> Of(const TQuRef<VOxAnalysisSetup>& setup); // the same
    static bool IsValidComponent(const TQuRef<KYxComponent>& component);        // it has solids, which can be cut

    const std::vector<Info>& GetSectionAnalysisVec(); // in the order of the planes
    bool HasLostGeometry() const;                     // nothing is left on which its planes could stand
    void NotifyStateChanged();                        // other sections are shown; its observers hear KYX_OBJECT_CHANGED
    void ComputeMissing();                            // shows all sections, and so computes those without results

private:
    TQuRef<VOxAnalysisSetup> m_setup;
    std::vector<Info> m_infos;
};
