// A transaction that is taken back unless it was committed, also when an exception leaves the request.
#pragma once

#include "tqu/TxnMgr.h"

#include <utility>

class ZOxTxnWrapper
{
public:
    ZOxTxnWrapper(TQuDatabase& database, const std::wstring& name, const TQuDatabase* origin = nullptr)
        : m_start(TQuTxnMgr::StartTxn(&database, name, m_id, origin))
    {
    }
    ZOxTxnWrapper(TQuDatabase& database, const std::wstring& name, TQuPreviewer& previewer)
        : m_start(TQuTxnMgr::StartPreview(&database, name, &previewer, m_id))
    {
    }
    ZOxTxnWrapper(const ZOxTxnWrapper&) = delete;
    ZOxTxnWrapper& operator=(const ZOxTxnWrapper&) = delete;
    ~ZOxTxnWrapper()
    {
        // Commit leaves m_id as it is, so IsOpen has to tell whether there is still something to
        // take back.
        if (m_id != kNoTxn && TQuTxnMgr::IsOpen(m_id))
            TQuTxnMgr::AbortTxns(m_id);
    }

    uint32_t GetId() const { return m_id; }
    const JAxResult& GetStartResult() const { return m_start; }
    JAxResult Commit() { return TQuTxnMgr::CommitTxn(m_id); }
    // From here on the destructor does nothing, and the caller has to end the transaction by the
    // returned id.
    uint32_t Release() { return std::exchange(m_id, kNoTxn); }

private:
    // Must stay declared before m_start: starting the transaction fills in m_id while m_start is
    // initialised, and a later initialiser would reset it to kNoTxn.
    uint32_t m_id = kNoTxn;
    JAxResult m_start;
};
