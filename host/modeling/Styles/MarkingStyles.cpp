// Parts have styles by which their faces are marked.
#include "Control/Styles/MarkingStyleSheet.h"
#include "Styles/StyleTypes.h"

namespace {
const StyleType markings(KYxMarkingStyle::GetInternalStylesCollectionNameStatic(), MakeStyleSheet<QVxEditMarkingsSheet>,
                         {.documents = QOxDocument::PartDocument, .isActiveAllowed = true});
} // namespace
