// What a cross-section analysis has found: a record for each of its planes.
#pragma once

#include "pkge232/Geometry3d.h"
#include "ky/AnalysisSetup.h"

class KYxATCSSectionAnalysisInfo : public TQuIDed
{
    TQU_META(KYxATCSSectionAnalysisInfo)

public:
    bool isInvalid = false; // the plane cuts nothing out of the body
    bool isShown = true;    // the user's choice; no undo step
    bool isWithoutResults = false;
    bool isAboveMaximum = false; // it has regions with thicker walls than the analysis admits
    bool isBelowMinimum = false;

    double area = 0; // all in powers of centimetres
    double perimeter = 0;
    double firstPrincipalMoment = 0, secondPrincipalMoment = 0, polarMoment = 0;
    PkGePoint3d centroid;
};

class KYxATCSConstraint : public TQuIDed
{
    TQU_META(KYxATCSConstraint)

public:
    using Info = TQuRef<KYxATCSSectionAnalysisInfo>;

    // Of the stored analysis with that name; empty when there is none, or it is of another kind.
    static TQuRef<KYxATCSConstraint> GetATCSConstraint(const TQuRef<KYxFragment>& fragment, const std::wstring& name);
    static bool IsValidComponent(const TQuRef<KYxComponent>& component); // it has solids, which can be cut

    TQuRef<VOxAnalysisSetup> GetSetup() const;
    const std::vector<Info>& GetSectionAnalysisVec() const; // in the order of the planes
    bool HasLostGeometry() const;                           // nothing is left on which its planes could stand
    void NotifyStateChanged();                              // other sections are shown
    JAxResult ComputeMissing();                             // the records without results
};
