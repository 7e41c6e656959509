#include "Ze/LineTypeUtil.h"

bool ZExLineTypeUtil::GetLineType(uint32_t id, KUxLineType& lineType, const ZOxSceneDoc* /*document*/)
{
    static const KUxLineType kStandard[] = {
        KUxLineType(ENativeStylePattern),
        KUxLineType(EDashedPattern, {0.6, -0.15}),
        KUxLineType(EDottedPattern, {0, -0.15}),
        KUxLineType(EChainPattern, {1.2, -0.15, 0, -0.15}),
        KUxLineType(EDoubleDashChainPattern, {1.2, -0.15, 0, -0.15, 0, -0.15}),
    };
    const auto found = std::ranges::find(kStandard, id, &KUxLineType::Id);
    if (found == std::end(kStandard))
        return false;
    lineType = *found;
    return true;
}
