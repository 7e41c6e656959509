// The results of a part's joins, cuts and patterns, saved with it: opening it computes only what is missing.
#pragma once

#include "tqu/Value.h"

class KYxPart;

class KYxSavedResults : public TQuMember
{
public:
    explicit KYxSavedResults(KYxPart* part);

    void Restore();                              // gives them to their features when the file was read
    bool IsBehind() const { return m_isBehind; } // changes waited for an update when the file was written

private:
    static const TQuMemberType kType;
    static void Write(const TQuMember& member, TQuWriter& writer);
    static void Read(TQuMember& member, TQuReader& reader);

    KYxPart* m_part;
    bool m_isBehind = false;
    // Only between reading and restoring: the features that they belong to, and the bodies.
    std::vector<uint32_t> m_ids;
    std::string m_bodies;
};
