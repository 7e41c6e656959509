/*
 * Decides whether a style can be purged, replaced or activated, and asks the user where that has
 * consequences. A style counts as only offered when it isn't the default of its collection and
 * ZExStyleUtil finds that only a standard refers to it; IsPurgeable accepts such a style, and
 * ConfirmPurgeOfOffered asks about it. Activation goes to the document as a request.
 */
#include "Control/Styles/StyleActions.h"

#include "Control/Styles/Actions/Resources.h"
#include "JAx/Message.h"
#include "KU/MaterialStyle.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"
#include "Ze/StandardStyle.h"
#include "Ze/StyleUtil.h"
#include "ZuKy/UnfoldStyle.h"

#include <algorithm>

namespace {

constexpr JAxGUID kWeldment = {0x28EC8354, 0x9024, 0x440F, {0xA8, 0xA2, 0x0E, 0x0E, 0x55, 0xD6, 0x35, 0xB0}};

bool IsActive(const ZOxStyle& style)
{
    const TQuRef<ZOxStylesCollection> collection = style.GetOwningCollection();
    // Compares addresses, so a copy of the default style isn't active, nor is a style without a
    // collection.
    return collection && collection->GetDefaultStyle().get() == &style;
}

bool IsOnlyOffered(const ZOxStyle& style)
{
    return !IsActive(style) && ZExStyleUtil::IsOnlyReferencedByStandard(style);
}

bool NeedsWelding(const ZOxSceneDoc& document, const TQuRef<ZOxStyle>& style)
{
    const ZOxDocSubType* const kind = document.GetDocSubType();
    const TQuRef<ZOxMaterialStyle> material = TQuRefCast<ZOxMaterialStyle>(style);
    // A document without a subtype, or a style that isn't a material, never needs it.
    return kind && kind->GetCLSID() == kWeldment && material && !material->GetData().isWeldable;
}

} // namespace

bool IsPurgeable(const ZOxStyle& style)
{
    return style.IsDeleteable() || IsOnlyOffered(style);
}

bool ConfirmPurgeOfOffered(CWnd* window, const ZOxStyles& styles, bool withSubStyles)
{
    // Null entries are passed over here but count in the size below, which picks the prompt: one
    // offered style among three gets the prompt for several.
    if (std::ranges::none_of(styles, [](const TQuRef<ZOxStyle>& style) { return style && IsOnlyOffered(*style); }))
        return true;
    const std::wstring consequence =
        JAxUtil::LoadJAxMessage(withSubStyles ? MSG_STYLE_AND_SUB_STYLES_ONLY_IN_STANDARD : MSG_STYLE_ONLY_IN_STANDARD);
    return ZOxPrompter::PromptEx(styles.size() > 1 ? L"qi_QV_PURGE_STYLES_REF_BY_STD_CONFIRM_MULTIPLE"
                                                   : L"qi_QV_PURGE_STYLES_REF_BY_STD_CONFIRM_SINGLE",
                                 window, consequence) == IDOK;
}

bool HidesReplace(std::string_view collection)
{
    static constexpr std::string_view kCollections[] = {
        ZExStandardStyle::m_sStandardCollectionName, KUxStylesManager::c_MaterialCollection,
        KUxStylesManager::c_RenderingCollection,     KUxStylesManager::c_LightingCollection,
        KUxStylesManager::c_SheetMetalCollection,    ZUxSheetMetalUnfoldStyle::c_CollectionName};
    return std::ranges::count(kCollections, collection) != 0;
}

bool ActivateStyle(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& style, CWnd* window)
{
    // One answer serves both the question and the request, so the two can't disagree.
    const bool needsWelding = NeedsWelding(*document, style);
    if (needsWelding && ZOxPrompter::PromptEx(L"qi_QV_WELD_ACT_MAT", window, style->GetStyleName()) != IDOK)
        return false;
    return document->ProcessChangeRequest(*MakeCounted<QVxActivateStyleRequest>(style, needsWelding)).IsOk();
}
