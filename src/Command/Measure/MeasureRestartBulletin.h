// Restarts measuring when the transaction that made the graphics of a result is taken back.
#pragma once

#include "tqu/TxnBulletin.h"

class QVxMeasureDlgState;

class QVxMeasureRestartBulletin : public TQuTxnBulletin
{
public:
    QVxMeasureRestartBulletin(QVxMeasureDlgState* owner, TQuSegment* segment); // tells its owner that it is there
    ~QVxMeasureRestartBulletin() override;

    void Detach() { m_owner = nullptr; }
    void Abort() override;

private:
    QVxMeasureDlgState* m_owner; // null once the tool has ended
};
