/*
 * Shows a formater's text on one object of the model, which a helper makes at the first update and
 * changes at the later ones. Nothing is shown before OnReadyForPreview or after TerminatePreview.
 * The second engine puts each update into a preview transaction, which is aborted before the next
 * update or at the end.
 */
#include "Control/Common/TextFormaterPreviewEngine.h"

#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

QVxTextFormaterPreviewEngine::QVxTextFormaterPreviewEngine(QVxITextFormaterPreviewUpdateHelper* updater,
                                                           const TQuRef<KYxInstance>& instance)
    : m_instance(instance), m_updater(updater)
{
}

QVxTextFormaterPreviewEngine::~QVxTextFormaterPreviewEngine()
{
    // The destructor of the transaction engine runs before this one, so the views are redrawn
    // after its preview has been taken back.
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->UpdateAllViews();
}

void QVxTextFormaterPreviewEngine::UpdateTextPreview(QVxTextFormater* formater)
{
    if (!formater || !m_updater || !IsReadyForPreview())
        return;
    TQuRef<KYxInstance> instance = GetPreviewComputeInstance();
    if (!instance)
        instance = CreatePreviewComputeInstance(formater);
    UpdatePreviewComputeInstance(formater, instance);
}

void QVxTextFormaterPreviewEngine::TerminatePreview()
{
    // The helper is never set again, so a later OnReadyForPreview cannot bring the preview back.
    m_isReady = false;
    m_updater = nullptr;
}

TQuRef<KYxInstance> QVxTextFormaterPreviewEngine::CreatePreviewComputeInstance(QVxTextFormater* formater)
{
    if (m_updater && !m_instance)
        m_instance = m_updater->CreateComputeInstance(formater);
    return m_instance;
}

void QVxTextFormaterPreviewEngine::UpdatePreviewComputeInstance(QVxTextFormater* formater,
                                                                const TQuRef<KYxInstance>& instance)
{
    if (m_updater)
        m_updater->UpdateComputeInstance(formater, instance);
}

QVxTextFormaterTransactPreviewEngine::~QVxTextFormaterTransactPreviewEngine()
{
    // An owner that forgets to end the preview must not leave it in the document.
    QVxTextFormaterTransactPreviewEngine::AbortPreviewTransaction();
}

void QVxTextFormaterTransactPreviewEngine::UpdateTextPreview(QVxTextFormater* formater)
{
    StartPreviewTransaction();
    if (!TQuTxnMgr::IsOpen(m_transaction))
        return; // the text would stay in the model
    QVxTextFormaterPreviewEngine::UpdateTextPreview(formater);
    TQuTxnMgr::CompletePreview(m_transaction);
}

void QVxTextFormaterTransactPreviewEngine::TerminatePreview()
{
    AbortPreviewTransaction();
    QVxTextFormaterPreviewEngine::TerminatePreview();
}

void QVxTextFormaterTransactPreviewEngine::StartPreviewTransaction()
{
    // A transaction that the caller has started for fonts and the like is still open here and
    // takes the text in too.
    if (TQuTxnMgr::IsOpen(m_transaction) && TQuTxnMgr::IsMakingPreview())
        return;
    AbortPreviewTransaction(); // the text as it was before
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        TQuTxnMgr::StartPreview(&document->GetTQuDb(), L"TextFormater Preview Transaction", m_previewer, m_transaction);
}

void QVxTextFormaterTransactPreviewEngine::AbortPreviewTransaction()
{
    // The member is cleared before the abort, so a call that comes back here meanwhile finds
    // nothing to abort.
    if (const uint32_t transaction = std::exchange(m_transaction, kNoTxn); TQuTxnMgr::IsOpen(transaction))
        TQuTxnMgr::AbortTxns(transaction);
}
