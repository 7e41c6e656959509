// What a step would work on now, and where: the document that is edited, what is selected, where the user clicked.
#pragma once

#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "pkge232/Curves3d.h"

#include <optional>

class Application;
class VOxSceneView;
class VOxSelection;
class ZOxSceneDoc;

class Workplace
{
public:
    explicit Workplace(const Application& application);

    const TQuRef<KYxPart>& GetPart() const { return m_part; }        // empty in everything else
    const TQuRef<KYxFeature>& GetSketch() const { return m_sketch; } // that steps draw in, in a plane or in space
    bool IsSketchInSpace() const { return m_sketch && !TQuRefCast<KYxPlanarSketch>(m_sketch); }
    bool IsForDrawing() const; // the sketch is edited, or no solid has been made or cut with it yet

    static TQuRef<KYxFeature> FindExtrusionOf(const KYxFeature& sketch); // empty without one

    const KYxUnitSystem& GetUnits() const { return m_units; } // in which the user reads numbers
    const KYxUnitSimple& GetLengthUnit() const { return m_units.Length(); }

    // What is selected, or was clicked last, in the coordinates of the part or of the sketch. It is on even numbers as
    // far as it stays on what was clicked. Empty when there is neither.
    std::optional<PkGePoint3d> FindPlaceInPart() const { return FindPlace(nullptr); }
    PkGePoint3d FindPlaceInSketch() const;
    PkGePoint3d FindMiddle(const VYxFACE& face) const;    // likewise
    PkGePoint3d Round(const PkGePoint3d& place) const;    // for what only stands beside
    double FindTolerance(const PkGePoint3d& place) const; // of a click there

    template <class Kind> std::vector<TQuRef<Kind>> GetSelected() const
    {
        std::vector<TQuRef<Kind>> found;
        for (const TQuRef<TQuIDed>& object : GetSelectedObjects())
            if (const auto wanted = TQuRefCast<Kind>(object))
                found.push_back(wanted);
        return found;
    }

    // The steps that have made the selected faces, edges and corners of bodies: the newest one of each. `made` is the
    // newest thing that could be meant instead. Where the selection is older it only told where that goes, and the
    // answer is empty.
    std::vector<TQuRef<KYxFeature>> GetMakersOfSelected(const TQuIDed& made) const;

    bool HasClickedSince(const TQuIDed& made) const;

private:
    std::optional<PkGePoint3d> FindPlace(const PkGeMatrix3d* sketchToPart) const; // null: in the part
    bool HasPlace(const VOxSelection& selected) const;
    PkGePoint3d EvenOn(const SmartPtr<VOxSelection>& selected, const PkGePoint3d& place, const PkGeMatrix3d& fromScene,
                       bool isInSketch) const;
    double FindStep(const PkGePoint3d& place) const; // to the next even number there
    PkGePoint3d FindClickedPlace(const PkGeLine3d& sight, bool isInSketch) const;
    // With a face: as far as its borders reach.
    PkGePoint3d Even(const PkGePoint3d& place, const PkGeEntity3d* form, const VYxFACE& face = {}) const;
    std::vector<TQuRef<TQuIDed>> GetSelectedObjects() const;

    ZOxSceneDoc* m_shown; // null without a document
    VOxSceneView* m_view;
    TQuRef<KYxPart> m_part;
    TQuRef<KYxFeature> m_sketch;
    PkGeMatrix3d m_partToScene;
    KYxUnitSystem m_units;
};
