/*
 * Makes solids from sketches and moves sketches on their planes, each as a change request. A
 * request can be built without values and get them by name through ExchangeArguments; _Execute
 * then checks them against the document, does the change and returns what went wrong.
 */
#include "QvSrv/Feature/ExtrusionRequests.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Feature/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

IMPLEMENT_CHANGE_REQUEST(QVxExtrudeReq, ZOxChangeRequest, L"Extrude")
IMPLEMENT_CHANGE_REQUEST(QVxPlaceSketchReq, ZOxChangeRequest, L"PlaceSketch")

QVxExtrudeReq::QVxExtrudeReq(KYxExtrusion::Definition definition)
    : ZOxChangeRequest(MSG_QV_EXTRUDE, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

void QVxExtrudeReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Sketch", m_definition.sketch);
    arguments(L"Length", m_definition.length);
    arguments(L"Operation", m_definition.operation);
    arguments.Optional(L"Body", m_definition.target);
}

JAxResult QVxExtrudeReq::_Execute(ZOxSceneDoc* document)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    if (!part)
        return JAxResult(MSG_QV_NO_PART);
    // Set here and not exchanged, so it holds however the request was filled.
    m_definition.findsTarget = true;
    TQuRef<KYxExtrusion> extrusion;
    const JAxResult result = KYxExtrusion::Create(part, m_definition, &extrusion);
    // The extrusion is only looked at after a success, since there may be none otherwise. A cut
    // that removes nothing is reported as an error although it could be created.
    const bool isUseless =
        result.IsOk() && m_definition.operation == KYxExtrusion::EOperation::Cut && extrusion->HasCutNothing();
    return isUseless ? JAxResult(MSG_QV_CUTS_NOTHING) : result;
}

QVxPlaceSketchReq::QVxPlaceSketchReq(const TQuRef<KYxPlanarSketch>& sketch, const PkGePoint2d& origin, double angle)
    : ZOxChangeRequest(MSG_QV_PLACE_SKETCH, TQU_CHANGES_MODEL), m_sketch(sketch), m_origin(origin), m_angle(angle)
{
}

void QVxPlaceSketchReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Sketch", m_sketch);
    // The origin is exchanged as a point in space: (3, 4) goes out as (3, 4, 0), and of what comes
    // back only x and y are kept.
    PkGePoint3d origin{m_origin.x, m_origin.y, 0};
    arguments(L"Origin", origin);
    m_origin = {origin.x, origin.y};
    arguments(L"Angle", m_angle);
}

JAxResult QVxPlaceSketchReq::_Execute(ZOxSceneDoc* document)
{
    // The sketch must belong to the component of this very document, as it is that component that
    // gets updated.
    if (!m_sketch || KYxComponent::Of(*m_sketch) != KYxComponent::Of(document->GetTQuDb()))
        return JAxResult(MSG_QV_OBJECT_GONE);
    m_sketch->PlaceAt(m_origin, m_angle);
    return KYxComponent::Of(*m_sketch)->Update();
}
