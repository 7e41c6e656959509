// Parts have styles by which their faces are marked.
#include "Control/Styles/MarkingStyleSheet.h"
#include "Styles/StyleTypes.h"

namespace {
const StyleType markings(KYxMarkingStyle::GetInternalStylesCollectionNameStatic(),
                         [](ZOxSceneDoc* document) -> std::unique_ptr<QVxStylesPropertySheet> {
                             return std::make_unique<QVxEditMarkingsSheet>(document);
                         },
                         {.documents = QOxDocument::PartDocument});
} // namespace
