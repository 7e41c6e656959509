// Joins blocks with a square base to the bodies on which they stand.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "pkge232/Geometry3d.h"

struct Block
{
    PkGePoint3d corner{}; // the least coordinates of its base, which lies level
    std::wstring width{}, height{};
};

class BlockRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(BlockRequest)

public:
    explicit BlockRequest(std::vector<Block> blocks = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<Block> m_blocks;
};
