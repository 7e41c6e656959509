// How bent sheet metal becomes flat: a rule of its own, which those of the sheets name.
#include "QvSrv/SheetMetal/Part.h"
#include "SheetMetal/SheetMetalUnfoldStyleSheet.h"
#include "Styles/StyleTypes.h"

namespace {
const StyleType unfoldRules(
    ZUxSheetMetalUnfoldStyle::GetInternalStylesCollectionNameStatic(), MakeStyleSheet<QVxSheetMetalUnfoldStyleSheet>,
    {.documents = QOxDocument::PartDocument, .isOffered = ZUxSheetMetalPart::IsOne, .isActiveAllowed = true});
} // namespace
