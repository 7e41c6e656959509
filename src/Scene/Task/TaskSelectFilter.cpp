#include "Scene/Task/TaskSelectFilter.h"

#include "Scene/Dimension/FeatureDimensionFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/FeatureFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Sketch/ImageFilter.h"
#include "Scene/Sketch/InactiveSplineHandle.h"
#include "Scene/Sketch/RigidSetFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Sketch3D/SplineHandleSelection.h"
#include "Scene/Work/COGFilter.h"
#include "Scene/Work/UCSFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"

namespace {
enum ETask : uint32_t
{
    Faces = 0x1,
    Features = 0x2,
    Sketches = 0x4,
    Bodies = 0x8,
    GeometryFaces = 0x10,
};

template <class Item, auto... arguments> SmartPtr<ZOxFilterItem> Make()
{
    return MakeCounted<Item>(arguments...);
}

// Each kind with the tasks in which it can be picked.
constexpr struct
{
    SmartPtr<ZOxFilterItem> (*make)();
    uint32_t tasks;
} kKinds[] = {
    {Make<QIxFaceFilter, 0x1BF>, Faces | Features},
    {Make<QIxEdgeFilter, 0x57>, Faces | Features | Sketches},
    {Make<QIxVertexFilter, 0xA>, Faces | Features | Sketches},
    {Make<QIxFeatureFilter, 3>, Faces | Features},
    {Make<QVxUCSFilter>, Faces | Features | GeometryFaces},
    {Make<QVxWorkplaneFilter>, Faces | Features | Sketches | Bodies | GeometryFaces},
    {Make<QVxWorkaxisFilter>, Faces | Features | Sketches | Bodies | GeometryFaces},
    {Make<QVxWorkpointFilter>, Faces | Features | Sketches | Bodies | GeometryFaces},
    {Make<QVxCOGWorkpointFilter>, Faces | Features | Sketches | GeometryFaces},
    {Make<QVxCOGWorkplaneFilter>, Faces | Features | Sketches | GeometryFaces},
    {Make<WUxCurveFilter, 0x10>, Faces | Features | Sketches | GeometryFaces},
    {Make<WUxPointFilter, 0x88>, Faces | Features | Sketches | GeometryFaces},
    {Make<WUxConstraintFilter, 2>, Faces | Features | Sketches | GeometryFaces},
    {Make<WUxGeoConstraintFilter, 2>, Sketches},
    {Make<QVxTextFilter, 2>, Faces | Features | Sketches | GeometryFaces},
    {Make<QVxFeatureDimensionFilter>, Faces | Features | Sketches | Bodies},
    {Make<J4xCurveFilter, 0x10>, Faces | Features | Sketches | GeometryFaces},
    {Make<J4xPointFilter, 8>, Faces | Features | Sketches | GeometryFaces},
    {Make<J4xConstraintFilter>, Faces | Features | Sketches | GeometryFaces},
    {Make<J4xGeoConstraintFilter, 2>, Faces | Features | Sketches | GeometryFaces},
    {Make<J4xSplineHandleFilter>, Faces | Features | Sketches | GeometryFaces},
    {Make<WUxInactiveSplineHandleFilter>, Faces | Features | Sketches | GeometryFaces},
    {Make<WUxImageFilter, 2>, Sketches},
    {Make<WUxLoopProjectionFilter, 0>, Sketches},
    {Make<QVxCOGTypeFilter>, Faces | Features | GeometryFaces},
    {Make<QVxSketchRigidSetInstFilter, true, false, false, false, false>, Faces | Features | Sketches | GeometryFaces},
};

void AddKinds(ZOxSelectionFilter& filter, ETask task)
{
    for (const auto& kind : kKinds)
        if (kind.tasks & task)
            filter.Add(kind.make());
}
} // namespace

QVxFaceTaskSelectFilter::QVxFaceTaskSelectFilter()
{
    AddKinds(*this, Faces);
}

QVxFeatureTaskSelectFilter::QVxFeatureTaskSelectFilter()
{
    AddKinds(*this, Features);
}

QVxSketchTaskSelectFilter::QVxSketchTaskSelectFilter()
{
    AddKinds(*this, Sketches);
}

QVxBodyTaskSelectFilter::QVxBodyTaskSelectFilter()
{
    AddKinds(*this, Bodies);
}

QVxAGFaceTaskSelectFilter::QVxAGFaceTaskSelectFilter()
{
    AddKinds(*this, GeometryFaces);
}
