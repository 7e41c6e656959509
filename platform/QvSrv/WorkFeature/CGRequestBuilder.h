// Judges picks for one way of making a work feature, shows what would come of them, and builds the request.
//
// A builder is made by its run-time class, for a single question or for as long as the user picks. The classes are in
// CGRequestBuilders.h.
#pragma once

#include "KU/SelectionSet.h"
#include "MFC/Object.h"
#include "QvSrv/WorkFeature/CGRequestPackage.h"

class QVxCGRequestBuilder : public CObject
{
    DECLARE_DYNAMIC(QVxCGRequestBuilder)

public:
    enum SelectionUsability : int
    {
        NotUsable = 0,
        Usable = 1, // and more is needed
        Complete = 2,
    };
    using Geometry = std::vector<std::unique_ptr<PkGeEntity3d>>; // of the selections of a set; null where there is none

    virtual std::wstring GetWorkFeatureName() const = 0; // of what it makes: "Work Plane"
    // Whether the selection can follow the picks.
    virtual SelectionUsability CanUseSelection(const SmartPtr<ZOxSelection>& selection,
                                               const SmartPtr<ZOxSelectionSet>& picks,
                                               const Geometry& geometry) const = 0;

    // Null when the picks don't make a feature.
    virtual std::unique_ptr<QVxCGRequestPackage> BuildRequest(const SmartPtr<ZOxSelectionSet>& picks) const = 0;
    virtual std::unique_ptr<QVxCGRequestPackage> BuildEditRequest(const TQuRef<KYxNode>& workFeature,
                                                                  const TQuRef<KYxFeature>& rolledTo,
                                                                  const SmartPtr<ZOxSelectionSet>& picks) const = 0;

    // What would be made: a plane, a line segment or a point, or null. And the box of the picked geometry around which
    // it is shown.
    virtual std::unique_ptr<PkGeEntity3d> BuildRep(const SmartPtr<ZOxSelectionSet>& picks) const = 0;
    virtual BBox BuildRepBBox(const SmartPtr<ZOxSelectionSet>& picks) const = 0;
    // Where the picks could make several, their places tell which one is meant.
    virtual uint32_t FindSolution(const SmartPtr<ZOxSelectionSet>& picks) const = 0;

    // From the coordinates of the scene to those of the part that is edited, and from those of what was picked to those
    // of the scene.
    static PkGeMatrix3d ToEditedPartsSpace();
    static PkGeMatrix3d GetOccurrenceTransform(const SmartPtr<ZOxSelection>& selection);

    // The component that is edited now, and its place in the scene; empty when there is no document, and when it is
    // edited by itself.
    static TQuRef<KYxComponent> GetTarget();
    static VOxScenePath GetTargetPath();
    // Where the selection is, which belongs to the component, as the edited one sees it.
    static QVxCGInputPlace GetInputPlace(const SmartPtr<ZOxSelection>& selection,
                                         const TQuRef<KYxComponent>& component);
};
