// How bent sheet metal becomes flat: a rule of its own, which those of the sheets name.
#include "QvSrv/SheetMetal/Part.h"
#include "SheetMetal/SheetMetalUnfoldStyleSheet.h"
#include "Styles/StyleTypes.h"

namespace {
const StyleType unfoldRules(ZUxSheetMetalUnfoldStyle::GetInternalStylesCollectionNameStatic(),
                            [](ZOxSceneDoc* document) -> std::unique_ptr<QVxStylesPropertySheet> {
                                return std::make_unique<QVxSheetMetalUnfoldStyleSheet>(document);
                            },
                            {.documents = QOxDocument::PartDocument,
                             .isOffered = ZUxSheetMetalPart::IsOne,
                             .isActiveAllowed = true});
} // namespace
