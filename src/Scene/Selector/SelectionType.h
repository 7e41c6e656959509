// The numbers of selections that picking treats in a way of their own without knowing their classes: these belong to
// the modules that build upon it.
#pragma once

#include <cstdint>

namespace QVxSelectionType {
enum : int32_t
{
    BrowserCollector = 342, // a folder of features
    SplineHandle = 471,     // of a spline that is being edited
    AnnotationDimension = 492,
    Annotation = 499, // in the model
    AnnotationSymbol = 501,
    UnderlaidEntity = 509,      // of a drawing of another CAD program
    ComputedSection = 545,      // of an analysis, seen through all else
    CenterOfGravity = 562,      // its marker, which nothing hides either
    CenterOfGravityPoint = 564, // the same for commands that pick points
    ComponentInterface = 565,
    FeatureDimension = 574,
    GeometricConstraint = 576,
    Triad = 637,
    WorkAxis = 654,
    WorkPlane = 659,
    WorkPoint = 660,
};
} // namespace QVxSelectionType
