/*
 * Carries out one request that joins a list of blocks to the part of a document. _Execute makes a
 * box feature for each block in the order of the list, and ExchangeArguments gives the same list
 * names under which its values can be exchanged.
 */
#include "Samples/Block/BlockRequest.h"

#include "Samples/Block/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

IMPLEMENT_CHANGE_REQUEST(BlockRequest, ZOxChangeRequest, L"JoinBlocks")

BlockRequest::BlockRequest(std::vector<Block> blocks)
    : ZOxChangeRequest(MSG_JOIN_BLOCKS, TQU_CHANGES_MODEL), m_blocks(std::move(blocks))
{
}

JAxResult BlockRequest::_Execute(ZOxSceneDoc* document)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    // A box can be joined only to something that exists, so a part without bodies is refused
    // before the loop.
    if (!part || part->GetBodies().empty())
        return JAxResult(MSG_NO_BODY_FOR_BLOCK);
    for (const Block& block : m_blocks) {
        const JAxResult result = KYxSolidFeature::Create(part, {.shape = KYxSolidFeature::EShape::Box,
                                                                .origin = block.corner,
                                                                .dimensions = {block.width, block.width, block.height},
                                                                .operation = KYxSolidFeature::EOperation::Join,
                                                                .findsTarget = true});
        // The first failure ends the loop; later blocks are not tried.
        if (result.IsError())
            return result;
    }
    return JAxResult::Ok();
}

void BlockRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // The number keeps the blocks apart: with number "2" the names are Corner2, Width2 and
    // Height2.
    arguments.List(L"Corner", m_blocks, [&](Block& block, const std::wstring& number) {
        arguments(L"Corner" + number, block.corner);
        arguments(L"Width" + number, block.width);
        arguments(L"Height" + number, block.height);
    });
}
