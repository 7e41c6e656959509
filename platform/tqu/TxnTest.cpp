#include "tqu/TxnTest.h"

#include "tqu/TxnMgr.h"

#include <malloc.h>

size_t TQuTxnTest::GetBulletinBytes()
{
    size_t bytes = 0;
    for (const auto& txns : {TQuTxnMgr::GetDoneTxns(), TQuTxnMgr::GetUndoneTxns()})
        for (const TQuTxn* txn : txns)
            bytes += GetBytes(*txn);
    return bytes;
}

size_t TQuTxnTest::GetBytes(const TQuTxn& txn)
{
    size_t bytes = 0;
    for (const auto& bulletin : txn.m_bulletins) {
        bytes += malloc_usable_size(dynamic_cast<void*>(bulletin.get()));
        if (const auto* inner = dynamic_cast<const TQuTxn*>(bulletin.get()))
            bytes += GetBytes(*inner);
    }
    return bytes;
}
