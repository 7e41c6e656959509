// From what the user has picked to a new annotation: what it is attached to, and where its text can stand. All points
// are in the coordinates of the component that is edited.
#pragma once

#include "KU/SelectionSet.h"
#include "MFC/Rect.h"
#include "QvSrv/Annotation/AnnotationReqs.h"
#include "VOData/Selection.h"

#include <optional>

class VOxSceneView;

enum class NewAnnotation
{
    Text,
    Dimension, // of an edge, between two corners, or between two edges that meet
    HoleNote,
    SurfaceTexture,
    WeldingSymbol,
};

class AnnotationPicks
{
public:
    AnnotationPicks() = default;
    AnnotationPicks(NewAnnotation kind, const ZOxSelectionSet::List& picks);

    // Whether the annotation can be attached to that one too.
    static bool CanAdd(NewAnnotation kind, const ZOxSelectionSet::List& picks, const SmartPtr<VOxSelection>& candidate);

    bool IsComplete() const { return !m_normals.empty(); }
    bool TakesMore() const { return m_takesMore; } // though it is complete
    // At that pixel: on the face that is seen there, or else in the plane that faces the user best of those in which
    // nothing covers the annotation. Nothing: the view sees no such plane.
    std::optional<PkGePoint3d> FindTextPoint(VOxSceneView& view, const CPoint& pixel) const;
    SmartPtr<QVxAddAnnotationReq> MakeRequest(const PkGePoint3d& textPoint, const std::wstring& text = {}) const;

private:
    void Attach(const SmartPtr<VOxSelection>& pick, const _GeomId& entity, const PkGePoint3d& point);
    void AttachToCorner(const SmartPtr<VOxSelection>& pick, const VYxENTITY& corner);
    void AttachToEdges(const SmartPtr<VOxSelection>& first, const SmartPtr<VOxSelection>& second);
    void AddNormalsAcross(const PkGeVector3d& way);
    PkGePoint3d GetMiddle() const; // of what it is attached to

    ZEx3DAnnotation::Definition m_definition;
    QVxAddAnnotationReq::Places m_places;
    bool m_takesMore = false;
    std::vector<PkGeVector3d> m_normals; // of the planes in which its text can stand
};
