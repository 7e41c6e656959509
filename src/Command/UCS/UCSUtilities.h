// What the steps that place something with a triad take of a pick.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/WorkFeature/UCSRequestData.h"

class VOxSelection;

class CGUCSUtilities
{
public:
    struct PickedPoint
    {
        PkGePoint3d point; // in the scene of the document that the user sees
        QVxCGUCSReference reference;
        bool isInPart; // that is being edited, so that it can be referred to
    };

    // None when the selection stands for no point. Outside in-place editing the caller knows whether a part is edited.
    static std::optional<PickedPoint> GetPointSel(const SmartPtr<VOxSelection>& selection, bool isInPart);
    static std::optional<PickedPoint> GetPointSelFromSet(const SmartPtr<ZOxSelectionSet>& selections, bool isInPart);

    // Makes two axes perpendicular to the first and to each other. The one that is less parallel to the first stays in
    // their plane.
    static void Orthonormalize(const PkGeVector3d& fixed, PkGeVector3d& second, PkGeVector3d& third);

    static bool IsInPlaceEditing(); // of the active document
};
