/*
 * Moves one part of an annotation to a new point, with a request class for each kind of part. The
 * base class does the common work: it exchanges the annotation and the point, takes the layout,
 * lets Apply of the derived class change it, and stores it again. A derived class therefore only
 * says which part moves, and exchanges the number that selects it where one is needed. The last
 * request moves nothing and joins annotations into a composite.
 */
#include "QvSrv/Annotation/MoveRequests.h"

#include "QvSrv/Annotation/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

IMPLEMENT_CHANGE_REQUEST(QVx3daMoveDimTextRequest, ZOxChangeRequest, L"MoveAnnotationText")
IMPLEMENT_CHANGE_REQUEST(QVx3daMoveDimElbowRequest, ZOxChangeRequest, L"MoveAnnotationElbow")
IMPLEMENT_CHANGE_REQUEST(QVx3dSymbolMoveRootRequest, ZOxChangeRequest, L"MoveAnnotationLeader")
IMPLEMENT_CHANGE_REQUEST(QVx3dSymbolMoveOriginRequest, ZOxChangeRequest, L"MoveAnnotationNote")
IMPLEMENT_CHANGE_REQUEST(QVx3dSymbolModifyLandingLineRequest, ZOxChangeRequest, L"MoveAnnotationLanding")
IMPLEMENT_CHANGE_REQUEST(QVx3daAnnotationMoveAnchorRequest, ZOxChangeRequest, L"MoveAnnotationAnchor")
IMPLEMENT_CHANGE_REQUEST(QVx3daComposeRequest, ZOxChangeRequest, L"ComposeAnnotations")

QVx3daMoveRequest::QVx3daMoveRequest(const TQuRef<ZEx3DAnnotation>& annotation, const PkGePoint3d& point)
    : ZOxChangeRequest(MSG_QV_MOVE_ANNOTATION, TQU_CHANGES_MODEL), m_annotation(annotation), m_point(point)
{
}

void QVx3daMoveRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Annotation", m_annotation);
    arguments(L"Point", m_point);
}

JAxResult QVx3daMoveRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_annotation)
        return JAxResult(MSG_QV_OBJECT_GONE);
    // Apply works on a copy, so the annotation gets the new layout in one step and never a
    // half-changed one.
    ZEx3daLayout layout = m_annotation->GetLayout();
    Apply(layout);
    m_annotation->SetLayout(layout);
    return {};
}

QVx3daMoveDimTextRequest::QVx3daMoveDimTextRequest(const TQuRef<ZEx3DAnnotation>& dimension, const PkGePoint3d& text)
    : QVx3daMoveRequest(dimension, text)
{
}

void QVx3daMoveDimTextRequest::Apply(ZEx3daLayout& layout) const
{
    layout.MoveText(GetPoint());
}

QVx3daMoveDimElbowRequest::QVx3daMoveDimElbowRequest(const TQuRef<ZEx3DAnnotation>& dimension, const PkGePoint3d& elbow)
    : QVx3daMoveRequest(dimension, elbow)
{
}

void QVx3daMoveDimElbowRequest::Apply(ZEx3daLayout& layout) const
{
    // The same change as for the text. The two requests differ only in their type and in the name
    // under which they are registered.
    layout.MoveText(GetPoint());
}

QVx3dSymbolMoveRootRequest::QVx3dSymbolMoveRootRequest(const TQuRef<ZEx3DAnnotation>& symbol, const PkGePoint3d& point,
                                                       int node)
    : QVx3daMoveRequest(symbol, point), m_node(node)
{
}

void QVx3dSymbolMoveRootRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // The base exchanges the annotation and the point. Without this call a request that is read
    // back would have neither, and _Execute would end with an error.
    QVx3daMoveRequest::ExchangeArguments(arguments);
    arguments(L"Node", m_node);
}

void QVx3dSymbolMoveRootRequest::Apply(ZEx3daLayout& layout) const
{
    layout.MoveNode(m_node, GetPoint());
}

QVx3dSymbolMoveOriginRequest::QVx3dSymbolMoveOriginRequest(const TQuRef<ZEx3DAnnotation>& note,
                                                           const PkGePoint3d& origin)
    : QVx3daMoveRequest(note, origin)
{
}

void QVx3dSymbolMoveOriginRequest::Apply(ZEx3daLayout& layout) const
{
    layout.MoveText(GetPoint());
}

QVx3dSymbolModifyLandingLineRequest::QVx3dSymbolModifyLandingLineRequest(const TQuRef<ZEx3DAnnotation>& symbol,
                                                                         const PkGePoint3d& end, EModificationType type)
    : QVx3daMoveRequest(symbol, end), m_type(type)
{
}

void QVx3dSymbolModifyLandingLineRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVx3daMoveRequest::ExchangeArguments(arguments);
    // Optional, so that arguments without a line mean the first one: a request made with the
    // defaults has LandingLine here.
    arguments.Optional(L"Line", m_type);
}

void QVx3dSymbolModifyLandingLineRequest::Apply(ZEx3daLayout& layout) const
{
    // Only the value 1 selects the second line; any other number moves the first.
    layout.MoveLanding(GetPoint(), m_type == SecondLandingLine);
}

QVx3daAnnotationMoveAnchorRequest::QVx3daAnnotationMoveAnchorRequest(const PkGePoint3d& anchor,
                                                                     const TQuRef<ZEx3DAnnotation>& annotation,
                                                                     int index)
    : QVx3daMoveRequest(annotation, anchor), m_index(index)
{
}

void QVx3daAnnotationMoveAnchorRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVx3daMoveRequest::ExchangeArguments(arguments);
    // Exchanged as a plain argument, unlike the line of a landing, so it is written even when it
    // is 0.
    arguments(L"Index", m_index);
}

void QVx3daAnnotationMoveAnchorRequest::Apply(ZEx3daLayout& layout) const
{
    // The index counts from 0. The point is taken as given: finding the one under the cursor is
    // the work of QVx3daAnnoUtil::MoveAnchor during the drag.
    layout.MoveAnchor(size_t(m_index), GetPoint());
}

QVx3daComposeRequest::QVx3daComposeRequest(const std::wstring& name,
                                           const std::vector<TQuRef<ZEx3DAnnotation>>& members)
    : ZOxChangeRequest(MSG_QV_COMPOSE_ANNOTATIONS, TQU_CHANGES_MODEL), m_name(name), m_members(members)
{
}

void QVx3daComposeRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
    // Each member gets an argument of its own, named by its number, so the order of the members is
    // kept.
    arguments.List(L"Member", m_members, [&](TQuRef<ZEx3DAnnotation>& member, const std::wstring& number) {
        arguments(L"Member" + number, member);
    });
}

JAxResult QVx3daComposeRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    // An error from Create, for instance about the members, is passed on as the result of the
    // request. Unlike the request that adds an annotation, this one doesn't update the component
    // itself.
    return component ? ZEx3DCompositeAnnotation::Create(*component, m_name, m_members) : JAxResult(MSG_QV_OBJECT_GONE);
}
