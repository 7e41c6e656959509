/*
 * Admits parts in the model: any with AnyPart, otherwise by whether the pick is a flat pattern and
 * whether the part shows one.
 */
#include "Scene/Part/PartFilter.h"

#include "QiKy/FlatPatternUtil.h"
#include "Scene/Part/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ky/Part/Part.h"

namespace {
constexpr QVxNamedFilterItem::Texts kPartTexts{MSG_FACES, {MSG_OTHER_FACES}};
} // namespace

QIxPartFilter::QIxPartFilter(uint32_t subtypes) : QVxFilterItemFor(kPartTexts, subtypes) {}

bool QIxPartFilter::Admits(const QIxPartSelection& selection)
{
    if (!selection.IsInModel())
        return false;
    if (IsSelectable(AnyPart))
        return true;

    const auto* util = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    const bool isFlat = util && util->IsFlatPattern(selection);
    if (IsSelectable(isFlat ? ExceptFlatPatterns : OnlyFlatPatterns))
        return false;
    const bool isFlatShown = util && util->IsShowingFlatPattern(KAxDocUtil::DocumentOf(selection.GetPart()));
    // Equal flags mean that the pick is what is shown. A folded pick while the flat pattern shows
    // gives false and true, so ExceptHidden refuses it.
    return !IsSelectable(isFlat == isFlatShown ? ExceptShown : ExceptHidden);
}
