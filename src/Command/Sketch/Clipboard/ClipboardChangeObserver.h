// Takes copied objects off the clipboard as soon as they are no longer what the user has copied.
#pragma once

#include "WyKernel/Node.h"
#include "ZOSrv/Linked/ClipboardObserver.h"
#include "tqu/TxnMgr.h"

class ClipboardChangeObserver : public ZOxClipboardObserver, public TQuObjectObserver, public TQuTxnObserver
{
public:
    // Ends the last watch. The first changes of the clipboard are those of the copy itself.
    void BeginWatch(const std::vector<TQuRef<KYxNode>>& nodes, int ownChanges);
    void EndWatch(bool emptiesClipboard); // unless another program has put something there

    bool OnClipboardChanged() override;
    bool OnEvent(TQuEvent& event) override;
    JAxResult OnPreUndo(const TQuTxn& transaction) override;
    JAxResult OnPreRedo(const TQuTxn& transaction) override;

private:
    std::vector<TQuRef<KYxNode>> m_nodes;
    int m_countdown = -1;
    bool m_isStopped = true;
};

ClipboardChangeObserver& GetClipboardChangeObserver();
