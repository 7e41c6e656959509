/*
 * Tells what type a document has, and makes the dispatcher of an interactor when it is first asked
 * for.
 */
#include "Command/Material/TavrineInteractor.h"

#include "Command/Material/MaterialDispatcher.h"
#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"

WAxTavrineInteractor::WAxTavrineInteractor(WAxCommand* command) : WAxInteractor(command) {}

WAxTavrineInteractor::~WAxTavrineInteractor() = default;

// A null document and a database without the QOxDocument interface both give kNoDocument.
int WAxTavrineInteractor::GetDocType(const ZOxSceneDoc* document)
{
    const QOxDocument* const type =
        document ? TQu::InterfaceSet(document->GetTQuDb()).Find<QOxDocument>(JAxGuidForQOxDocument) : nullptr;
    return type ? type->GetDocumentType() : kNoDocument;
}

SmartPtr<QVxMaterialDispatcher> WAxTavrineInteractor::GetDispatcher()
{
    if (!m_dispatcher)
        m_dispatcher = MakeCounted<QVxMaterialDispatcher>(this);
    return m_dispatcher;
}
