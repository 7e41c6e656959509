// Gives a document a property, or changes its value. Its texts follow.
#pragma once

#include "KU/PropertyManager.h"
#include "ZOSrv/ChangeRequest.h"

class QVxPropertyReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxPropertyReq)

public:
    explicit QVxPropertyReq(std::wstring setId = KUxPropertyManager::kCustomSet, KUxProperty property = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_setId;
    KUxProperty m_property;
};
