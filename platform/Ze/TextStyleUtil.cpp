/*
 * Finds text styles by name and turns style data into fonts and looks for text. A lookup tries the
 * document first; only the default name has a fallback, a style in a database private to this
 * code. The conversions read nothing but the data they are given, so they work the same for a
 * style from either source.
 */
#include "Ze/TextStyleUtil.h"

#include "JAx/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Resources.h"
#include "tqu/Unrecorded.h"

namespace {
// Belongs to no document: one that changes it gets its own.
TQuRef<ZExTextStyle> GetStandard(const std::wstring& name)
{
    // Allocated once and never deleted, so styles handed out earlier don't outlive their database
    // when the program ends.
    static TQuDatabase& database = *new TQuDatabase;
    const TQuUnrecorded unrecorded;
    const TQuRef<ZOxStylesCollection> collection =
        KUxStylesManager::Of(database).GetStylesCollection(ZExTextStyle::GetInternalStylesCollectionNameStatic());
    // The first call for a name adds the style; later calls find it again.
    const TQuRef<ZOxStyle> style = collection->GetStyleByName(name, StylesOfDocument);
    return TQuRefCast<ZExTextStyle>(style ? style : collection->AddStyle(name));
}
} // namespace

TQuRef<ZExTextStyle> ZExTextStyleUtil::GetDefaultTextStyle(const ZOxSceneDoc* document)
{
    return GetTextStyle(JAxUtil::LoadJAxMessage(IDS_ZE_DEFAULT_TEXT_STYLE), document);
}

TQuRef<ZExTextStyle> ZExTextStyleUtil::GetTextStyle(std::wstring_view name, const ZOxSceneDoc* document)
{
    const KUxStyleLink link{ZExTextStyle::GetInternalStylesCollectionNameStatic(), std::wstring(name)};
    if (document)
        if (const auto style = TQuRefCast<ZExTextStyle>(KUxStylesManager::FindStyle(document->GetTQuDb(), link)))
            return style;
    // Reached without a document or when it lacks the style. Any name but the default one gives
    // null here.
    const std::wstring standard = JAxUtil::LoadJAxMessage(IDS_ZE_DEFAULT_TEXT_STYLE);
    return standard == name ? GetStandard(standard) : nullptr;
}

JOxTextStyleTemplate ZExTextStyleUtil::GetFont(const std::wstring& name, const ZExTextStyleData& data)
{
    constexpr int kNormal = 400, kBold = 700;
    return {.face = data.face,
            .height = data.size,
            .weight = data.isBold ? kBold : kNormal,
            .flags = (data.isItalic ? JOxTextStyleTemplate::Italic : 0u) |
                     (data.isItalic && !data.italicizesSymbols ? JOxTextStyleTemplate::UprightSymbols : 0u) |
                     (data.isUnderlined ? JOxTextStyleTemplate::Underline : 0u),
            .aspectRatio = data.aspectRatio,
            .textStyle = name};
}

JOxTextStyleTemplate ZExTextStyleUtil::GetSymbolFont(const std::wstring& name, const ZExTextStyleData& data)
{
    ZExTextStyleData ofSymbols = data;
    ofSymbols.face = kSymbolFace;
    // An italic style whose symbols stay upright becomes isItalic = false here, so GetFont sets
    // neither Italic nor UprightSymbols for the symbol face.
    ofSymbols.isItalic &= data.italicizesSymbols;
    return GetFont(name, ofSymbols);
}

static double GetLineSpacing(const ZExTextStyleData& data)
{
    switch (data.lineSpacingType) {
    case ZExTextStyleData::Single:
        return 1;
    case ZExTextStyleData::Double:
        return 2;
    case ZExTextStyleData::OneAndHalf:
        return 1.5;
    // Multiple and Exact share the number; GetLook tells them apart by Factor or Distance, so 1.5
    // is either a multiple or a length.
    default:
        return data.lineSpacing;
    }
}

KYxTextLook ZExTextStyleUtil::GetLook(const ZExTextStyleData& data)
{
    return {.horizontal = data.horizontal,
            .vertical = data.vertical,
            .lineSpacingStyle =
                data.lineSpacingType == ZExTextStyleData::Exact ? KYxTextLook::Distance : KYxTextLook::Factor,
            .lineSpacing = GetLineSpacing(data),
            .isColorByLayer = data.isColorByLayer,
            .color = data.isColorByLayer ? KYxTextLook().color : data.color};
}
