// Tells the Parameters dialog that a step was undone or redone. That may have changed more than parameters: their
// groups aren't nodes of the model.
#pragma once

#include "tqu/TxnMgr.h"

#include <functional>

class QVxParametersDlgTxnObserver : public TQuTxnObserver
{
public:
    explicit QVxParametersDlgTxnObserver(std::function<void()> tell) : TQuTxnObserver(2), m_tell(std::move(tell)) {}

    void OnPostUndo(const TQuTxn&) override { m_tell(); }
    void OnPostRedo(const TQuTxn&) override { m_tell(); }

private:
    const std::function<void()> m_tell;
};
