/*
 * Holds a preview transaction open as long as the object lives, with a stack of checkpoints from
 * which the newest is taken back first.
 */
#include "Scene/Annotation/PreviewTxn.h"

#include "ZOSrv/SceneDoc.h"
#include "tqu/TxnMgr.h"

QVx3daPreviewTxn::QVx3daPreviewTxn(ZOxSceneDoc& document)
{
    TQuTxnMgr::StartPreview(&document.GetTQuDb(), L"3DA Preview Transaction", nullptr, m_transaction);
}

QVx3daPreviewTxn::~QVx3daPreviewTxn()
{
    TQuTxnMgr::AbortTxns(m_transaction); // refuses one that isn't there any more
}

void QVx3daPreviewTxn::CheckpointTxn()
{
    // A failed checkpoint isn't kept, so there is nothing of it to abort later.
    if (uint32_t checkpoint = kNoTxn; TQuTxnMgr::CheckPointTxn(checkpoint).IsOk())
        m_checkpoints.push_back(checkpoint);
}

void QVx3daPreviewTxn::AbortLastCheckpoint()
{
    // A checkpoint whose abort fails stays on the stack.
    if (!m_checkpoints.empty() && TQuTxnMgr::AbortTxns(m_checkpoints.back()).IsOk())
        m_checkpoints.pop_back();
}
