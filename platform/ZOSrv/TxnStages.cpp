/*
 * Adds up how long each stage of a cycle took and tells one listener when a stage ends. The
 * constructor of a ZOxTxnStage starts the clock and its destructor adds the time to totals that
 * the whole process shares. An Identified stage opens a cycle and clears the totals of the one
 * before; the idle handler closes it.
 */
#include "ZOSrv/TxnStages.h"

#include "MFC/Idle.h"

#include <algorithm>
#include <chrono>
#include <utility>

namespace {
struct Stages
{
    double milliseconds[ZOxTxnStage::Cycle + 1]{};
    bool isRunning[ZOxTxnStage::Cycle + 1]{};
    bool isInCycle = false;
    std::function<void(ZOxTxnStage::EStage)> listener;

    void Tell(ZOxTxnStage::EStage stage) const
    {
        if (const auto function = listener) // it may end itself
            function(stage);
    }
};

Stages& TheStages()
{
    static Stages& stages = *new Stages; // outlives static documents
    return stages;
}

double Now()
{
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

class EndOfCycle : public JAxIdle
{
    bool OnIdle(int) override
    {
        // Idle calls can come repeatedly; the exchange lets only the first one after a cycle
        // report its end.
        if (std::exchange(TheStages().isInCycle, false))
            TheStages().Tell(ZOxTxnStage::Cycle);
        return false;
    }
};
} // namespace

ZOxTxnStage::ZOxTxnStage(EStage stage) : m_stage(None)
{
    static EndOfCycle endOfCycle;
    Stages& stages = TheStages();
    // m_stage stays None here, so the destructor adds nothing: a Paint inside a Paint is counted
    // once, by the outer object.
    if (stages.isRunning[stage] || (!stages.isInCycle && stage != Identified))
        return;
    if (!std::exchange(stages.isInCycle, true))
        std::ranges::fill(stages.milliseconds, 0);
    stages.isRunning[stage] = true;
    m_stage = stage;
    m_start = Now();
}

ZOxTxnStage::~ZOxTxnStage()
{
    if (m_stage == None)
        return;
    Stages& stages = TheStages();
    stages.isRunning[m_stage] = false;
    stages.milliseconds[m_stage] += Now() - m_start;
    stages.Tell(m_stage);
}

double ZOxTxnStage::GetMilliseconds(EStage stage)
{
    const auto& all = TheStages().milliseconds;
    // No time is stored under Cycle, so its total is summed here: 5 idle, 20 identified and 10
    // paint give 35.
    return stage == Cycle ? all[Idle] + all[Identified] + all[Paint] : all[stage];
}

void ZOxTxnStage::SetListener(std::function<void(EStage)> listener)
{
    TheStages().listener = std::move(listener);
}
