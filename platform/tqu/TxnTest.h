// What developers ask about the memory of databases and transactions.
#pragma once

#include <cstddef>

class TQuTxn;

class TQuTxnTest
{
public:
    static size_t GetBulletinBytes(); // of all steps that can be undone or redone

private:
    static size_t GetBytes(const TQuTxn& txn);
};
