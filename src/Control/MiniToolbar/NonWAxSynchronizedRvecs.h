// A value whose command hears of it from the notifier of its toolbar.
#pragma once

#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Control/MiniToolbar/SynchronizedRvecs.h"

class QVxNonWAxSynchronizedRvecs : public QVxSynchronizedRvecs
{
public:
    QVxNonWAxSynchronizedRvecs(ZOxRvecControllerMgr& manager, QVxNonWAxMiniToolbar& toolbar, const std::wstring& item)
        : QVxSynchronizedRvecs(manager, toolbar, item), m_toolbar(toolbar)
    {
    }

    void ProcessMTBEvent(ZOxMiniToolbarNotifier::EEventType type,
                         const ZOxMiniToolbarNotifier::EventArgs& args) override
    {
        if (type == ZOxMiniToolbarNotifier::WheelTurned && !IsUpdating())
            OnWheel(args.rotation);
        else
            QVxSynchronizedRvecs::ProcessMTBEvent(type, args);
    }

private:
    void OnTyped(const CString& text) override { m_toolbar.NotifyRvecTextChange(GetItem(), text); }
    void Commit(const CString& text) override
    {
        m_committedText = text;
        m_toolbar.NotifyRvecCommitValue(GetItem(), text);
    }
    CString GetCommittedText() const override { return m_committedText; }
    void ActivateState(bool) override { m_toolbar.ActivateRvecState(GetRVECState()); }
    void GeneratePreview() override { m_toolbar.NotifyRvecGeneratePreview(GetItem()); }
    void RollbackPreview() override { m_toolbar.NotifyRvecRollbackPreview(GetItem()); }
    // While the value is open, Enter and Esc mean the same in the view as in its field.
    void OnKeyInView(int key, intptr_t flags) override
    {
        if (key == VK_RETURN || key == VK_ESCAPE)
            m_toolbar.NotifyKey(GetItem(), key, flags);
    }

    QVxNonWAxMiniToolbar& m_toolbar;
    CString m_committedText; // what the command knows
};
