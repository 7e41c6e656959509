/*
 * Deletes the stored object of a referenced file: the constructor keeps a reference to it,
 * ExchangeArguments passes it under the name File, and _Execute reports an empty reference as
 * gone.
 */
#include "QvSrv/Linked/DeleteRefdFileRequest.h"

#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxDeleteRefdFileRequest, ZOxChangeRequest, L"DeleteReferencedFile")

QVxDeleteRefdFileRequest::QVxDeleteRefdFileRequest(const TQuRef<ZOxRefdFile>& file)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_file(file)
{
}

void QVxDeleteRefdFileRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"File", m_file);
}

JAxResult QVxDeleteRefdFileRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_file)
        return JAxResult(MSG_QV_OBJECT_GONE);
    TQuRefDeleteTarget(m_file);
    return {};
}
