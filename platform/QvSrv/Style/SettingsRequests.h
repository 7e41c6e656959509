// What the settings of a document change of its drafting standard.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "Ze/StandardStyle.h"

// The document goes by the standard of that name from now on; it may come from the library.
class QVxPartPageReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxPartPageReq)

public:
    explicit QVxPartPageReq(std::wstring standard = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_standard;
};

// Whose symbols the welds of the document have.
class QVxAssemblyPageReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxAssemblyPageReq)

public:
    explicit QVxAssemblyPageReq(ZExStandardStyle::StandardType weldStandard = ZExStandardData::Ansi);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    ZExStandardStyle::StandardType m_weldStandard;
};
