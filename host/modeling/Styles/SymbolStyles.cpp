// Texts, symbols and their leaders have styles in drawings and on models.
#include "Control/Styles/SurfaceTextureStyleSheet.h"
#include "Control/Styles/SymbolStyleSheets.h"
#include "Control/Styles/TextStyleSheet.h"
#include "Styles/StyleTypes.h"

namespace {
constexpr int kDocuments = QOxDocument::PartDocument | QOxDocument::AssemblyDocument | QOxDocument::DrawingDocument;

template <class Sheet> std::unique_ptr<QVxStylesPropertySheet> MakeSymbolSheet(ZOxSceneDoc* document)
{
    if constexpr (std::is_constructible_v<Sheet, ZOxSceneDoc*&>)
        return std::make_unique<Sheet>(document);
    else
        return std::make_unique<Sheet>();
}

const StyleType edgeSymbols(ZExEdgeSymbolStyle::GetInternalStylesCollectionNameStatic(),
                            MakeSymbolSheet<QVxEdgeSymbolStyleSheet>, {.documents = kDocuments});
const StyleType transitionSymbols(ZExTransitionSymbolStyle::GetInternalStylesCollectionNameStatic(),
                                  MakeSymbolSheet<QVxTransitionSymbolStyleSheet>, {.documents = kDocuments});
const StyleType ids(ZExIdStyle::GetInternalStylesCollectionNameStatic(), MakeSymbolSheet<QVxIdStyleSheet>,
                    {.documents = kDocuments});
const StyleType leaders(ZExLeaderStyle::GetInternalStylesCollectionNameStatic(), MakeSymbolSheet<QVxLeaderStyleSheet>,
                        {.documents = kDocuments});
const StyleType surfaceTextures(ZExSurfaceTextureStyle::GetInternalStylesCollectionNameStatic(),
                                MakeSymbolSheet<QVxSurfaceTextureStyleSheet>, {.documents = kDocuments});
const StyleType texts(KUxStylesManager::c_TextStyleCollection, MakeSymbolSheet<WIxTextStyleSheet>,
                      {.documents = kDocuments});
} // namespace
