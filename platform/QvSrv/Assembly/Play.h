// How two components can still move against each other, as far as distances tell. What they don't allow needn't be
// tried.
#pragma once

#include "ky/Assembly/Assembly.h"

class QVxPlay
{
public:
    using Instance = TQuRef<KYxComponentInstance>;

    QVxPlay(const KYxAssembly& assembly, const Instance& one, const Instance& other);
    // Whether a face, or the rim of a hole, may come to where it is wanted at the other component.
    bool Allows(const KYxAssyGeometry& now, const KYxAssyGeometry& wanted) const;

private:
    bool m_isRigid = false;               // others may hold them together
    std::vector<KYxAssyGeometry> m_holds; // faces that slide on each other, and rims that turn
};
