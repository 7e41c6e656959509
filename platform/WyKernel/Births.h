// A number means a node only in the file in which it was given out. Its birth tells the node from those that have its
// number in other files, in copies that went on without it, and after undo.
#pragma once

#include "tqu/Interface.h"

#include <map>

class KYxFragment;
class KYxNode;

// Each document has one.
class KYxBirths : public QOxInterface, public TQuInterface
{
public:
    using All = std::map<uint32_t, JAxGUID>; // each from the first number that has it

    explicit KYxBirths(TQuDatabase& database);

    // Null for the origin, which is the same everywhere.
    static JAxGUID Get(const KYxFragment& fragment, uint32_t nodeId);
    // Whether the number still means the node that had this birth. A null one isn't known: it does then.
    static bool Has(const KYxFragment& fragment, uint32_t nodeId, const JAxGUID& birth);

    static void Note(const KYxNode& made);

    static KYxBirths* Of(const TQuDatabase& database);
    const All& GetAll() const { return m_all; }
    void SetAll(const All& all) { m_all = all; } // as the document's file has them

private:
    class Bulletin;

    TQuDatabase& m_database;
    All m_all;
    JAxGUID m_newest{}; // that nodes get now; null: none was made since the file was read
    uint32_t m_newestId = 0;
};
