// Lets a document forget a file to which nothing is linked any more.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Linked/RefdFile.h"

class QVxDeleteRefdFileRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteRefdFileRequest)

public:
    explicit QVxDeleteRefdFileRequest(const TQuRef<ZOxRefdFile>& file = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZOxRefdFile> m_file;
};
