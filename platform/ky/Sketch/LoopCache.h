// Finds the loops of sketches once, and anew when anything has changed.
#pragma once

#include "ky/Sketch/ProfileUtil.h"
#include "tqu/TxnMgr.h"

class KYxLoopCache : private TQuTxnObserver
{
public:
    using Loops = std::vector<KYxLoopPtr>;

    // Both add to the loops. An error leaves them as they are.
    JAxResult GetClosed(const TQuRef<KYxPlanarSketch>& sketch, Loops& loops);
    JAxResult GetOpen(const TQuRef<KYxPlanarSketch>& sketch, Loops& loops);
    void Clear();

private:
    using Find = JAxResult (*)(const TQuRef<KYxPlanarSketch>&, Loops&);
    using Known = std::vector<std::pair<TQuRef<KYxPlanarSketch>, Loops>>;

    static JAxResult Get(Known& known, Find find, const TQuRef<KYxPlanarSketch>& sketch, Loops& loops);

    void OnPostCommit(const TQuTxn&) override { Clear(); }
    void OnPostAbort(uint32_t) override { Clear(); }
    void OnPostUndo(const TQuTxn&) override { Clear(); }
    void OnPostRedo(const TQuTxn&) override { Clear(); }

    Known m_closed, m_open;
};
