// Which outlines of a sketch add and which take away, for all that is made of it: as it was when they were drawn.
//
// It begins with the first step that is made of the sketch. An outline that is drawn later is judged anew with each
// change until the user leaves the sketch, and from then on it stays what it was.
#pragma once

#include "ky/Sketch/PlanarSketch.h"

class KYxTemplateCopy;

class KYxProfileMemory : public KYxAttribute
{
    TQU_META(KYxProfileMemory)

public:
    using Depths = std::map<std::string, uint32_t>; // see ky/Sketch/ProfileFill.h

    KYxProfileMemory();

    static TQuRef<KYxProfileMemory> Of(const KYxPlanarSketch& sketch); // empty before the first step
    static void Begin(KYxPlanarSketch& sketch);                        // anew

    Depths GetKnown() const; // of what isn't judged any more
    bool IsOfOutline(const KYxGeometry2& curve) const;
    void Take(const Depths& depths);
    void CopyTo(KYxPlanarSketch& copy, const KYxTemplateCopy& copies) const; // in which its curves are drawn again
    bool IsWhole() const override { return KYxAttribute::IsWhole() && m_sketch; }

    static uint32_t FindVisit(const KYxPlanarSketch& sketch); // also of a block that it shows; see KYxPlanarSketch
    static bool IsNeededFor(const KYxPlanarSketch& sketch);   // something was made of it, also where others show it

private:
    TQuValue<TQuRef<KYxPlanarSketch>> m_sketch{this, {}, "sketch"};
    TQuValue<Depths> m_depths{this, {}, "depths"};
    // What was known before the visit. A file doesn't need it: who opens that enters the sketch again.
    TQuValue<Depths> m_before{this};
    TQuValue<uint32_t> m_visit{this};
};
