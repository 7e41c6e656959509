// The type numbers of the selections of models, the same in every module that picks or filters.
#pragma once

#include <cstdint>

namespace QVxSelectionType {
enum : int32_t
{
    BodyEntity = 340, // anything that is found on a body
    Body = 341,
    BrowserCollector = 342, // a folder of features
    EdgeMidpoint = 360,
    EdgePoint = 361,
    Edge = 362,
    EdgeEntity = 363, // an edge, or what is found on one
    FacePoint = 373,
    Face = 375,
    FaceEntity = 376, // a face, or what is found on one
    Feature = 377,
    CompositeFeature = 378,
    Loop = 380,
    Part = 381,
    PartEntity = 382, // anything that belongs to a part
    PatternOccurrence = 383,
    SilhouetteEdge = 385,
    Vertex = 389,
    AnnotationDimension = 492,
    Annotation = 499, // in the model
    AnnotationSymbol = 501,
    ComponentInterface = 565,
    GeometricConstraint = 576,
    Geometry = 577,
    Measureable = 588,
    Object = 612,
    TSplineEdge = 641,
    TSplineFace = 643,
    TSplineVertex = 645,
    WorkAxis = 654,
    WorkFeatureRequest = 656, // of a work feature that isn't made yet
    WorkPlane = 659,
    WorkPoint = 660,
};
} // namespace QVxSelectionType

// Gives a class of selections its number. It answers to the numbers of its bases too.
#define QVX_SELECTION_TYPE(number, Base)                                                                               \
public:                                                                                                                \
    static int32_t SelectionTypeID()                                                                                   \
    {                                                                                                                  \
        return number;                                                                                                 \
    }                                                                                                                  \
    int32_t GetSelectionType() const override                                                                          \
    {                                                                                                                  \
        return number;                                                                                                 \
    }                                                                                                                  \
    bool IsKindOf(int32_t type) const override                                                                         \
    {                                                                                                                  \
        return type == number || Base::IsKindOf(type);                                                                 \
    }
