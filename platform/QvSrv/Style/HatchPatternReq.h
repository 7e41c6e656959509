// Changes of a document's hatch patterns.
#pragma once

#include "KU/HatchPattern.h"
#include "ZOSrv/ChangeRequest.h"

// Redefines the pattern of that name, or adds a new one.
class QVxUpdateHatchPatternRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxUpdateHatchPatternRequest)

public:
    explicit QVxUpdateHatchPatternRequest(KUxHatchPattern pattern = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KUxHatchPattern m_pattern;
};

// From then on the user may pick exactly these patterns.
class QVxOfferedHatchPatternsRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxOfferedHatchPatternsRequest)

public:
    explicit QVxOfferedHatchPatternsRequest(std::vector<uint32_t> ids = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<uint32_t> m_ids;
};
