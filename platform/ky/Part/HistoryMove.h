// Whether steps of a part's history can stand elsewhere in it.
#pragma once

#include "ky/Part/Part.h"

class KYxHistoryMove
{
public:
    // The steps, in their order, go before the other one, or for an empty one to the end.
    KYxHistoryMove(const KYxPart& part, const std::vector<TQuRef<KYxFeature>>& moved, const TQuRef<KYxFeature>& before);

    JAxResult Check() const; // none may pass what it needs, or what needs it
    const std::vector<TQuRef<KYxFeature>>& GetMoved() const { return m_moved; }
    const std::vector<TQuRef<KYxFeature>>& GetOrder() const { return m_order; } // of all steps

private:
    std::vector<TQuRef<KYxFeature>> m_moved, m_others, m_order;
    size_t m_place; // among the others
};
