// Parts of sheet metal go by one of their rules, which the user chooses and edits.
#include "QvSrv/SheetMetal/Part.h"
#include "SheetMetal/SheetMetalRuleStyleSheet.h"
#include "Styles/StyleTypes.h"

namespace {
const StyleType sheetMetalRules(
    ZUxSheetMetalRuleStyle::GetInternalStylesCollectionNameStatic(), MakeStyleSheet<QVxSheetMetalRuleStyleSheet>,
    {.documents = QOxDocument::PartDocument, .isOffered = ZUxSheetMetalPart::IsOne, .isActiveAllowed = true});
} // namespace
