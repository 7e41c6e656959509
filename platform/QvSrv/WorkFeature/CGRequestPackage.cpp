/*
 * Pairs a request with its resulting geometry, and makes of both a selection that other work
 * features can take as input.
 */
#include "QvSrv/WorkFeature/CGRequestPackage.h"

#include "QvSrv/Selection/WorkFeature/WorkfeatReqSelection.h"

QVxCGRequestPackage::QVxCGRequestPackage(SmartPtr<QVxCGRequest> request, std::unique_ptr<PkGeEntity3d> geometry)
    : m_request(std::move(request)), m_geometry(std::move(geometry))
{
}

SmartPtr<VOxSelection> QVxCGRequestPackage::BuildSelection() const
{
    if (!m_request || !m_geometry)
        return nullptr;
    // The package keeps its own geometry, so the selection gets a copy.
    return MakeCounted<QVxWorkfeatReqSelection>(m_request, m_geometry->copy(), m_request->GetScenePath());
}
