/*
 * Writes one property into a set of the document's database and then refreshes the texts from the
 * same database, as a single change to the model.
 */
#include "QvSrv/Document/PropertyReq.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Text/TextProperties.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(QVxPropertyReq, ZOxChangeRequest, L"SetProperty")

QVxPropertyReq::QVxPropertyReq(std::wstring setId, KUxProperty property)
    : ZOxChangeRequest(MSG_QV_PROPERTY, TQU_CHANGES_MODEL), m_setId(std::move(setId)), m_property(std::move(property))
{
}

JAxResult QVxPropertyReq::_Execute(ZOxSceneDoc* document)
{
    KUxPropertyManager::Of(document->GetTQuDb()).SetProperty(m_setId, m_property);
    // Has to follow SetProperty, or the texts would be brought up to date with the former value.
    QVxTextProperties::UpdateAll(document->GetTQuDb());
    return {};
}

void QVxPropertyReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Set", m_setId);
    arguments.Optional(L"Id", m_property.id);
    arguments.Optional(L"Name", m_property.name);
    arguments(L"Value", m_property.value);
}
