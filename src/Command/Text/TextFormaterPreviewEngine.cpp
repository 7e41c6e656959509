/*
 * Starts preview transactions on the active document and lets a helper build and update the
 * instance that shows the dialog's text. The helper is asked for an instance only while there is
 * none. Once the preview is terminated the helper is dropped, and updates do nothing.
 */
#include "Command/Text/TextFormaterPreviewEngine.h"

#include "ZOSrv/SceneDoc.h"

uint32_t QVxStartTextPreview(TQuPreviewer* previewer)
{
    // Remains the result when no document is active.
    uint32_t transaction = kNoTxn;
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        TQuTxnMgr::StartPreview(&document->GetTQuDb(), L"TextFormater Preview Transaction", previewer, transaction);
    return transaction;
}

QVxTextFormaterPreviewEngine::QVxTextFormaterPreviewEngine(QVxITextFormaterPreviewUpdateHelper* updater,
                                                           const TQuRef<KYxInstance>& instance)
    : QVxTextPreviewOn(instance), m_updater(updater)
{
}

void QVxTextFormaterPreviewEngine::TerminatePreview()
{
    QVxTextPreviewOn::TerminatePreview();
    // Only forgotten, not deleted: the engine doesn't own it.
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
