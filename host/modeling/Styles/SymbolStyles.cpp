// Texts, symbols and their leaders have styles in drawings and on models.
#include "Control/Styles/SurfaceTextureStyleSheet.h"
#include "Control/Styles/SymbolStyleSheets.h"
#include "Control/Styles/TextStyleSheet.h"
#include "Styles/StyleTypes.h"

namespace {
// Replaces the default of Options::documents, which is drawings alone. The mask is combined with
// the kind of the document by a bitwise and, so parts, assemblies and drawings each pass.
constexpr int kDocuments = QOxDocument::PartDocument | QOxDocument::AssemblyDocument | QOxDocument::DrawingDocument;

// The options not named here keep their defaults, as in the types below: no further condition on
// the document, no choice of an active style, and the picture of all styles.
const StyleType edgeSymbols(ZExEdgeSymbolStyle::GetInternalStylesCollectionNameStatic(),
                            MakeStyleSheet<QVxEdgeSymbolStyleSheet>, {.documents = kDocuments});
const StyleType transitionSymbols(ZExTransitionSymbolStyle::GetInternalStylesCollectionNameStatic(),
                                  MakeStyleSheet<QVxTransitionSymbolStyleSheet>, {.documents = kDocuments});
const StyleType ids(ZExIdStyle::GetInternalStylesCollectionNameStatic(), MakeStyleSheet<QVxIdStyleSheet>,
                    {.documents = kDocuments});
const StyleType leaders(ZExLeaderStyle::GetInternalStylesCollectionNameStatic(), MakeStyleSheet<QVxLeaderStyleSheet>,
                        {.documents = kDocuments});
const StyleType surfaceTextures(ZExSurfaceTextureStyle::GetInternalStylesCollectionNameStatic(),
                                MakeStyleSheet<QVxSurfaceTextureStyleSheet>, {.documents = kDocuments});
// MakeStyleSheet hands the document to the sheet if its constructor takes one, and otherwise makes
// the sheet without it.
const StyleType texts(KUxStylesManager::c_TextStyleCollection, MakeStyleSheet<WIxTextStyleSheet>,
                      {.documents = kDocuments});
} // namespace
