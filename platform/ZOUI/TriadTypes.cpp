#include "ZOUI/TriadTypes.h"

WAxTriadTypes::EActionType WAxTriadTypes::GetActionType(EHotZone zone)
{
    switch (zone) {
    case OriginSphere:
    case DragSphere:
        return FreeDrag;
    case DragX:
    case DragY:
    case DragZ:
        return AxialDrag;
    case RotateX:
    case RotateY:
    case RotateZ:
        return AxialRotate;
    case RotateSphere:
        return SphereRotate;
    case PlaneYZ:
    case PlaneXZ:
    case PlaneXY:
        return PlanarDrag;
    case eFollowEdge:
    case eFollowEdgesSphere:
        return FollowEdge;
    case eDragRadius:
        return DragRadius;
    case Scale:
        return UniformScale;
    case ScaleX:
    case ScaleY:
    case ScaleZ:
        return AxialScale;
    case ScaleYZ:
    case ScaleXZ:
    case ScaleXY:
        return PlanarScale;
    case Custom:
        return CustomAction;
    default:
        return NoAction;
    }
}

WAxTriadTypes::EAxisType WAxTriadTypes::GetAxisType(EHotZone zone)
{
    switch (zone) {
    case DragX:
    case RotateX:
    case PlaneYZ:
    case ScaleX:
    case ScaleYZ:
        return XAxis;
    case DragY:
    case RotateY:
    case PlaneXZ:
    case ScaleY:
    case ScaleXZ:
        return YAxis;
    case DragZ:
    case RotateZ:
    case PlaneXY:
    case ScaleZ:
    case ScaleXY:
    case Scale:
    case RotateSphere:
    case eDragRadius:
        return ZAxis;
    default:
        return NoAxis;
    }
}
