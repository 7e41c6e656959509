/*
 * Sets up the class of marking styles and lists the stroke fonts.
 */
#include "QiKy/MarkingStyle.h"

#include "QiKy/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxMarkingStyle, ZOxStyle)

static const KUxStyleClassFor<KYxMarkingStyle> s_markingStyles(MSG_KY_MARKING_STYLES);

KYxMarkingStyle::KYxMarkingStyle() = default;

KYxMarkingStyle::~KYxMarkingStyle() = default;

const std::vector<std::wstring>& KYxMarkingWireGenerator::GetGeometryFonts()
{
    // KYxMarkingStyleData has the first name as its default, so change both together.
    static const std::vector<std::wstring> fonts{L"Roman Plain", L"Script Plain", L"Greek Plain", L"Cyrillic Plain"};
    return fonts;
}
