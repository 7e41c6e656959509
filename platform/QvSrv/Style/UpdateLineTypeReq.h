// Redefines a document's line type of that name, or adds a new one.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class QVxUpdateLineTypeRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxUpdateLineTypeRequest)

public:
    explicit QVxUpdateLineTypeRequest(std::wstring name = {}, std::wstring description = {},
                                      std::vector<double> dashes = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
    std::wstring m_description;
    std::vector<double> m_dashes;
};
