/*
 * Gives a browser entry just enough of a selection to be pointed at: a path, a type name and a
 * type number, with no geometry or change behind them.
 */
#include "Scene/Part/DummyBodyNodeSelection.h"

#include "Scene/Part/Resources.h"
#include "ZOSrv/ChangeRequest.h"

const JAxHierPath* QIxDummyBodyNodeSelection::GetHierPath(const std::type_info& type, bool)
{
    return type == typeid(QExAbsPath) ? &m_path : nullptr;
}

bool QIxDummyBodyNodeSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    return bool(DynamicCast<QIxDummyBodyNodeSelection>(other));
}

JAxResult QIxDummyBodyNodeSelection::Rename(const std::wstring&, SmartPtr<ZOxChangeRequest>& request)
{
    // Renaming reports success but leaves no request, so there is nothing to carry out.
    request = nullptr;
    return JAxResult::Ok();
}

std::wstring QIxDummyBodyNodeSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_BODY_ENTRY);
}
