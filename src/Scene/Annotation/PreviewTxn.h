// What the user does to an annotation while he drags it: all of it is taken back in the end, and then a request makes
// the change.
#pragma once

#include "Windows/SmartPtr.h"

#include <cstdint>
#include <vector>

class ZOxSceneDoc;

class QVx3daPreviewTxn : public CountedObj
{
public:
    explicit QVx3daPreviewTxn(ZOxSceneDoc& document);
    // Somebody else may have taken over the transaction: what he has aborted, undone or forgotten is his.
    ~QVx3daPreviewTxn() override;

    void CheckpointTxn();
    void AbortLastCheckpoint(); // what was done since it; without one nothing

private:
    uint32_t m_transaction;
    std::vector<uint32_t> m_checkpoints;
};
