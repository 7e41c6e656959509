// Brings a mesh into a part. The transcript holds the mesh, since the file may be gone when it is replayed.
#pragma once

#include "StlFile.h"
#include "ZOSrv/ChangeRequest.h"

class ImportMeshRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(ImportMeshRequest)

public:
    explicit ImportMeshRequest(StlFile::Facets facets = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    StlFile::Facets m_facets;
};
