/*
 * Takes a space sketch and a list of its objects as arguments, then deletes the objects one by one
 * and ends with the first error that the sketch returns.
 */
#include "QvSrv/Sketch/DeleteSketch3dObjectsRequest.h"

#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxDeleteSketch3dObjectsRequest, ZOxChangeRequest, L"DeleteFromSpaceSketch")

QVxDeleteSketch3dObjectsRequest::QVxDeleteSketch3dObjectsRequest(const TQuRef<KYxSketch3d>& sketch,
                                                                 const std::vector<TQuRef<KYxNode>>& objects)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_sketch(sketch), m_objects(objects)
{
}

void QVxDeleteSketch3dObjectsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Sketch", m_sketch);
    arguments(L"Objects", m_objects);
}

JAxResult QVxDeleteSketch3dObjectsRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_sketch)
        return JAxResult(MSG_QV_OBJECT_GONE);
    // Each reference is tested right before its own Delete and not all of them beforehand, since
    // an earlier turn can empty it.
    for (const TQuRef<KYxNode>& object : m_objects)
        if (object) // otherwise it went with another one
            if (const JAxResult error = m_sketch->Delete(object); error.IsError())
                return error;
    return JAxResult::Ok();
}
