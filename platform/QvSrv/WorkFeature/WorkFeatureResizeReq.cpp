/*
 * Sets the shown extent of a work plane or axis, or switches automatic sizing for a list of work
 * geometries. Each request gets its inputs from a constructor or through ExchangeArguments, and
 * _Execute applies them to the features. A missing feature is reported there as an error result,
 * so a request can be built from a pick that turns out not to fit. Plane and axis share one
 * helper, which differs only in the type of the feature.
 */
#include "QvSrv/WorkFeature/WorkFeatureResizeReq.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/WorkFeature/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(JYxWorkGeometryResizeRequest, ZOxChangeRequest, L"FitWorkGeometry")
IMPLEMENT_CHANGE_REQUEST(JYxWorkPlaneResizeReq, ZOxChangeRequest, L"ResizeWorkPlane")
IMPLEMENT_CHANGE_REQUEST(JYxWorkAxisResizeReq, ZOxChangeRequest, L"ResizeWorkAxis")

namespace {
// Works for each type that has SetExtent with two points. An empty reference is refused before
// anything is changed.
template <class Feature>
JAxResult Resize(const TQuRef<Feature>& feature, const PkGePoint3d& first, const PkGePoint3d& second)
{
    if (!feature)
        return JAxResult(MSG_QV_NO_WORK_FEATURE);
    feature->SetExtent(first, second);
    return {};
}
} // namespace

JYxWorkPlaneResizeReq::JYxWorkPlaneResizeReq() : ZOxChangeRequest(MSG_QV_RESIZE_WORK_PLANE, TQU_CHANGES_MODEL) {}

// Starts from the default constructor, so the message and the kind of change are stated once.
JYxWorkPlaneResizeReq::JYxWorkPlaneResizeReq(const KUxPathedObject& plane, const PkGePoint3d& lowerLeft,
                                             const PkGePoint3d& upperRight)
    : JYxWorkPlaneResizeReq()
{
    m_lowerLeft = lowerLeft;
    m_upperRight = upperRight;
    // A pick without such an object leaves the plane empty, and _Execute then returns the error.
    if (const auto object = DynamicCast<KUxIDedObject>(plane.Object()))
        m_plane = TQuRefCast<KYxPlane>(object->ObjectRef());
}

void JYxWorkPlaneResizeReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Plane", m_plane);
    arguments(L"LowerLeft", m_lowerLeft);
    arguments(L"UpperRight", m_upperRight);
}

JAxResult JYxWorkPlaneResizeReq::_Execute(ZOxSceneDoc*)
{
    return Resize(m_plane, m_lowerLeft, m_upperRight);
}

JYxWorkAxisResizeReq::JYxWorkAxisResizeReq(const TQuRef<KYxLine3>& axis, const PkGePoint3d& start,
                                           const PkGePoint3d& end)
    : ZOxChangeRequest(MSG_QV_RESIZE_WORK_AXIS, TQU_CHANGES_MODEL), m_axis(axis), m_start(start), m_end(end)
{
}

// These names are separate from those of the plane, although both requests end in the same helper:
// the start is passed as its first point and the end as its second.
void JYxWorkAxisResizeReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Axis", m_axis);
    arguments(L"Start", m_start);
    arguments(L"End", m_end);
}

JAxResult JYxWorkAxisResizeReq::_Execute(ZOxSceneDoc*)
{
    return Resize(m_axis, m_start, m_end);
}

// The list is taken by value and moved, so a caller that gives up its own list pays for no copy.
JYxWorkGeometryResizeRequest::JYxWorkGeometryResizeRequest(std::vector<TQuRef<KYxGeometry3>> geometries,
                                                           bool autoResize)
    : ZOxChangeRequest(MSG_QV_RESIZE_WORK_PLANE, TQU_CHANGES_MODEL), m_geometries(std::move(geometries)),
      m_autoResize(autoResize)
{
}

void JYxWorkGeometryResizeRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Geometries", m_geometries);
    arguments(L"AutoResize", m_autoResize);
}

JAxResult JYxWorkGeometryResizeRequest::_Execute(ZOxSceneDoc*)
{
    // The whole list is checked before the first change, so a failure leaves nothing half done: if
    // the second of three is empty, the first isn't touched either. An empty list passes and
    // changes nothing.
    if (!std::ranges::all_of(m_geometries, [](const auto& each) { return bool(each); }))
        return JAxResult(MSG_QV_NO_WORK_FEATURE);
    for (const TQuRef<KYxGeometry3>& each : m_geometries)
        each->SetAutoResizable(m_autoResize);
    return {};
}
