#include "Scene/Task/TaskSelectFilter.h"

#include "Scene/Annotation/3daFilter.h"
#include "Scene/Dimension/FeatureDimensionFilter.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/TSFilter.h"
#include "Scene/Part/BodyFilter.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/FeatureFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Selector/FilterMaker.h"
#include "Scene/Sketch/ImageFilter.h"
#include "Scene/Sketch/InactiveSplineHandle.h"
#include "Scene/Sketch/RigidSetFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Sketch3D/SplineHandleSelection.h"
#include "Scene/Special/CompInterfaceFilter.h"
#include "Scene/Special/CustomGraphicsFilter.h"
#include "Scene/Special/Underlay/PelmEntityNodeFilter.h"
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
    Groups = 0x20,
    Wires = 0x40,
    FreeformFaces = 0x80,
    Annotations = 0x100,
};

SmartPtr<ZOxFilterItem> MakeUnderlayFilter()
{
    using Filter = QVxPelmEntityNodeFilter;
    return MakeCounted<Filter>(typeid(QVxPelmEntityNodeSelection), Filter::AnyEntity, Filter::AllItems);
}

// Each kind with the tasks in which it can be picked.
constexpr struct
{
    FilterMaker make;
    uint32_t tasks;
} kKinds[] = {
    {MakeFilter<QIxFaceFilter, 0x1BF>, Faces | Features},
    {MakeFilter<YOxFaceFilter, YOxFaceFilter::Any>, GeometryFaces | Groups},
    {MakeFilter<YOxEdgeFilter, YOxEdgeFilter::Any>, Sketches | GeometryFaces | Groups},
    {MakeFilter<YOxEdgeFilter,
                (YOxEdgeFilter::Line | YOxEdgeFilter::Ellipse | YOxEdgeFilter::OtherCurve | YOxEdgeFilter::WireBodies)>,
     Wires},
    {MakeFilter<YOxVertexFilter, YOxVertexFilter::Any>, GeometryFaces},
    {MakeFilter<QVxTSFaceFilter>, FreeformFaces},
    {MakeFilter<QVxTSEdgeFilter>, FreeformFaces},
    {MakeFilter<QVxTSVertexFilter>, FreeformFaces},
    {MakeFilter<QVxTSMiniDistanceFilter>, FreeformFaces},
    {MakeFilter<QIxEdgeFilter, 0x57>, Faces | Features | Sketches},
    {MakeFilter<QIxVertexFilter, 0xA>, Faces | Features | Sketches},
    {MakeFilter<QIxFeatureFilter, 3>, Faces | Features},
    {MakeFilter<VOxCustomGraphicsFilter>, Faces | Features | Sketches},
    {MakeFilter<QVxCompInterfaceFilter, true, KYxInterfaceUtil::Any, true>, Faces | Features},
    {MakeFilter<VOxMeshFeatureFilter>, Features | Bodies},
    {MakeFilter<QIxPatternOccuranceFilter>, Faces | Features},
    {MakeFilter<QVxUCSFilter>, Faces | Features | GeometryFaces},
    {MakeFilter<QVxWorkplaneFilter>, Faces | Features | Sketches | Bodies | GeometryFaces},
    {MakeFilter<QVxWorkaxisFilter>, Faces | Features | Sketches | Bodies | GeometryFaces},
    {MakeFilter<QVxWorkpointFilter>, Faces | Features | Sketches | Bodies | GeometryFaces},
    {MakeFilter<QIxBodyFilter, QIxBodyFilter::SolidAndSurfaceBodies, false, false>, Bodies},
    {MakeFilter<QVxCOGWorkpointFilter>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<QVxCOGWorkplaneFilter>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<WUxCurveFilter, 0x10>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<WUxPointFilter, 0x88>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<WUxConstraintFilter, 2>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<WUxGeoConstraintFilter, 2>, Sketches},
    {MakeFilter<QVxTextFilter, 2>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<QVxFeatureDimensionFilter>, Faces | Features | Sketches | Bodies},
    {MakeFilter<J4xCurveFilter, 0x10>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<J4xPointFilter, 8>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<J4xConstraintFilter>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<J4xGeoConstraintFilter, 2>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<J4xSplineHandleFilter>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<WUxInactiveSplineHandleFilter>, Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<WUxImageFilter, 2>, Sketches},
    {MakeFilter<WUxLoopProjectionFilter, 0>, Sketches},
    {MakeFilter<QVxCOGTypeFilter>, Faces | Features | GeometryFaces},
    {MakeFilter<QVxSketchRigidSetInstFilter, true, false, false, false, false>,
     Faces | Features | Sketches | GeometryFaces},
    {MakeFilter<QVx3daFilter>, Annotations},
    {MakeUnderlayFilter, Faces | Features | Sketches | Bodies},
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

QVxAGGroupTaskSelectFilter::QVxAGGroupTaskSelectFilter()
{
    AddKinds(*this, Groups);
}

QVxAGWireTaskSelectFilter::QVxAGWireTaskSelectFilter()
{
    AddKinds(*this, Wires);
}

QVxAnnotationTaskSelectFilter::QVxAnnotationTaskSelectFilter()
{
    AddKinds(*this, Annotations);
}

QVxTSFaceTaskSelectFilter::QVxTSFaceTaskSelectFilter()
{
    AddKinds(*this, FreeformFaces);
}
