// How long the stages of a step took: its transaction, the work that follows once after the message, and the drawing of
// the views. A cycle begins with a transaction and ends when the application has nothing else to do.
#pragma once

#include <functional>

class ZOxTxnStage
{
public:
    enum EStage
    {
        None,
        Idle,       // what waits until the message is done
        Identified, // the transaction, or one that is taken back or brought back
        Paint,
        Cycle, // all of them
    };

    // Measures until its end. A stage inside the same one is a part of it; outside of a cycle only a transaction
    // counts.
    explicit ZOxTxnStage(EStage stage);
    ZOxTxnStage(const ZOxTxnStage&) = delete;
    ZOxTxnStage& operator=(const ZOxTxnStage&) = delete;
    ~ZOxTxnStage();

    static double GetMilliseconds(EStage stage); // in the newest cycle

    // Hears of each stage after it. There is one; an empty function ends it.
    static void SetListener(std::function<void(EStage)> listener);

private:
    EStage m_stage;
    double m_start = 0;
};
