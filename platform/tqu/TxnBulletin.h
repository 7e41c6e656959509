// One recorded step of a transaction: an object created or deleted, a member changed, or an addition of the library's
// own.
#pragma once

#include "JAx/Result.h"
#include "tqu/Ref.h"

class TQuTxnBulletin
{
public:
    // The segment whose objects the step is about. One of a saved segment makes the transaction an undo step.
    explicit TQuTxnBulletin(TQuSegment* segment) : m_segment(segment) {}
    TQuTxnBulletin(const TQuTxnBulletin&) = delete;
    TQuTxnBulletin& operator=(const TQuTxnBulletin&) = delete;
    virtual ~TQuTxnBulletin() = default;

    TQuSegment* GetSegment() const { return m_segment; }
    virtual TQuRef<TQuIDed> GetObject() const { return {}; }

    // The operations that answer a result may refuse: then nothing happens, and those that agreed before are told so.
    // PreCommit and Commit are called once, when the outermost transaction ends; Abort whenever the step is taken back
    // for good. None of them may start a transaction.
    virtual JAxResult PreCommit() { return JAxResult::Ok(); }
    virtual void Commit() {}
    virtual void Abort() {}
    virtual JAxResult PreUndo() { return JAxResult::Ok(); }
    virtual void AbortUndo() {}
    virtual void Undo() {}
    virtual JAxResult PreRedo() { return JAxResult::Ok(); }
    virtual void AbortRedo() {}
    virtual void Redo() {}

private:
    TQuSegment* m_segment;
};
