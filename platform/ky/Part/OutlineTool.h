// The solid that stands on the outlines of a sketch, for the steps that make or cut something with it. It stays while
// the user is drawing other outlines, and when the sketch is gone.
#pragma once

#include "Vy-Qoj/Modeling.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Sketch/PlanarSketch.h"

class KYxOutlineTool
{
public:
    explicit KYxOutlineTool(TQuIDed* owner)
        : m_last(owner), m_kept(owner, {}, "keptTool"), m_up(owner, {}, "toolDirection")
    {
    }

    static bool HasOutline(const TQuRef<KYxPlanarSketch>& sketch);
    // Up from the sketch, or down when the length is negative. Empty when no such solid can be made.
    VYxBODY Update(const TQuRef<KYxPlanarSketch>& sketch, double length, const VYxMaker& maker);
    // As it was last, or else as the sketch has it.
    VYxBODY Get(const TQuRef<KYxPlanarSketch>& sketch, double length, const VYxMaker& maker) const;
    // At the last update the sketch had none any more, and nobody is drawing another one.
    bool HasLostOutline(const TQuRef<KYxPlanarSketch>& sketch) const
    {
        return !m_kept->empty() && !sketch->HasState(KYxPlanarSketch::Edited);
    }
    // The sketch may be about to go: then its outline is needed for the last time.
    void Remember(const TQuRef<KYxPlanarSketch>& sketch, double length, const VYxMaker& maker);

    // For the copy of a step whose sketch is gone: it stands where that does.
    void TakeLast(const KYxOutlineTool& other);

    // Of the length, beside the first outline.
    static std::vector<KYxFeatureDimInfo> GetDimensions(const TQuRef<KYxPlanarSketch>& sketch,
                                                        const TQuRef<KYxReal>& parameter, double length);

private:
    TQuValue<std::shared_ptr<const VYxBodyData>> m_last; // of the last outline
    TQuValue<std::string> m_kept;                        // the same, when the sketch has none any more
    TQuValue<PkGeVector3d> m_up;                         // of the sketch
};
