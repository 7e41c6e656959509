/*
 * Adds an underlay feature to the document's component, made from the entities of the definition.
 * Executing checks for a component and for entities before it creates anything, then numbers the
 * new underlay, fills it, crops it if asked and updates the component.
 */
#include "QvSrv/Underlay/UnderlayDrawingReq.h"

#include "QvSrv/Underlay/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

IMPLEMENT_CHANGE_REQUEST(QVxUnderlayDrawingReq, ZOxChangeRequest, L"UnderlayDrawing")

QVxUnderlayDrawingReq::QVxUnderlayDrawingReq(Definition definition)
    : ZOxChangeRequest(MSG_QV_UNDERLAY_DRAWING, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

JAxResult QVxUnderlayDrawingReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    if (!component || m_definition.entities.empty())
        return JAxResult(MSG_QV_UNDERLAY_NOTHING);
    std::vector<TQuRef<KYxKdrUnderlayGenerator>> others;
    KYxKdrUnderlayUtil::GetKdrUnderlayGenerators(component->GetFragment(), {}, others);
    const auto underlay = component->NewFeature<KYxKdrUnderlayGenerator>(L"Underlay");
    // One more than the last underlay found: the first gets 1, and one that follows number 4 gets
    // 5.
    underlay->SetSourceId(others.empty() ? 1 : others.back()->GetSourceId() + 1);
    underlay->SetEntities(m_definition.entities);
    if (m_definition.isCropped)
        underlay->Crop(m_definition.cropMinimum, m_definition.cropMaximum);
    return component->Update();
}

void QVxUnderlayDrawingReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.List(L"Kind", m_definition.entities, [&](KYxKdrEntity& entity, const std::wstring& number) {
        arguments(L"Kind" + number, entity.kind);
        arguments.Optional(L"Block" + number, entity.block);
        // The underscore keeps the two numbers apart. Without it, point 12 of entity 1 and point 2
        // of entity 11 would both be called Point112.
        arguments.List(L"Point" + number + L"_", entity.points, [&](PkGePoint3d& point, const std::wstring& which) {
            arguments(L"Point" + number + L"_" + which, point);
        });
        arguments.Optional(L"Radius" + number, entity.radius);
    });
    arguments.Optional(L"IsCropped", m_definition.isCropped);
    // Tested after the flag was exchanged, as reading may just have set it.
    if (m_definition.isCropped) {
        arguments(L"CropMinimum", m_definition.cropMinimum);
        arguments(L"CropMaximum", m_definition.cropMaximum);
    }
}
