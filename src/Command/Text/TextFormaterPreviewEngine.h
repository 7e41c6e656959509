// Shows in the model what the user types in the text formatting dialog.
#pragma once

#include "Windows/SmartPtr.h"
#include "ZOSrv/DocUtil.h"
#include "ky/Instance.h"
#include "tqu/TxnMgr.h"

class QVxTextFormater;

class TextFormaterPreviewEngine : public CountedObj
{
public:
    // The dialog takes its text back, and shows it again, when something else changes the model.
    void SetPreviewer(TQuPreviewer* previewer) { m_previewer = previewer; }
    void OnReadyForPreview() { m_isReady = true; }
    bool IsReadyForPreview() const { return m_isReady; }

    virtual void UpdateTextPreview(QVxTextFormater* formater) = 0;
    virtual void TerminatePreview() = 0; // for good

    // What the text needs of the document, such as fonts, is made between the first and the update that follows. The
    // second takes everything out of the model again; the next update shows the text anew.
    virtual void StartPreviewTransaction() {}
    virtual void AbortPreviewTransaction() {}

protected:
    bool m_isReady = false;
    TQuPreviewer* m_previewer = nullptr;
};

// Shows the text on one object of a kind, which is made when there is none.
template <class Object> class QVxTextPreviewOn : public TextFormaterPreviewEngine
{
public:
    explicit QVxTextPreviewOn(const TQuRef<Object>& instance) : m_instance(instance) {}
    ~QVxTextPreviewOn() override { KAxDocUtil::UpdateViews(); }

    void UpdateTextPreview(QVxTextFormater* formater) override
    {
        if (!formater || !IsReadyForPreview())
            return;
        TQuRef<Object> instance = GetPreviewComputeInstance();
        if (!instance)
            instance = CreatePreviewComputeInstance(formater);
        UpdatePreviewComputeInstance(formater, instance);
    }
    void TerminatePreview() override { m_isReady = false; }

    virtual TQuRef<Object> CreatePreviewComputeInstance(QVxTextFormater* formater) = 0;
    virtual TQuRef<Object> GetPreviewComputeInstance() { return m_instance; }
    virtual void UpdatePreviewComputeInstance(QVxTextFormater* formater, const TQuRef<Object>& instance) = 0;

protected:
    TQuRef<Object> m_instance;
};

// The same, with an engine of any kind, as a preview that is taken back in the end: nothing of it stays in the
// document.
template <class Engine> class QVxTransactedTextPreview : public Engine
{
public:
    using Engine::Engine;
    // An owner that forgets to end the preview must not leave it in the document.
    ~QVxTransactedTextPreview() override { QVxTransactedTextPreview::AbortPreviewTransaction(); }

    void UpdateTextPreview(QVxTextFormater* formater) override
    {
        StartPreviewTransaction();
        if (!TQuTxnMgr::IsOpen(m_transaction))
            return; // the text would stay in the model
        Engine::UpdateTextPreview(formater);
        TQuTxnMgr::CompletePreview(m_transaction);
    }
    void TerminatePreview() override
    {
        AbortPreviewTransaction();
        Engine::TerminatePreview();
    }
    void StartPreviewTransaction() override;
    void AbortPreviewTransaction() override
    {
        if (const uint32_t transaction = std::exchange(m_transaction, kNoTxn); TQuTxnMgr::IsOpen(transaction))
            TQuTxnMgr::AbortTxns(transaction);
    }

private:
    uint32_t m_transaction = kNoTxn;
};

// Opens it in the active document, on top of all that is there.
uint32_t QVxStartTextPreview(TQuPreviewer* previewer);

template <class Engine> void QVxTransactedTextPreview<Engine>::StartPreviewTransaction()
{
    if (TQuTxnMgr::IsOpen(m_transaction) && TQuTxnMgr::IsMakingPreview())
        return;
    AbortPreviewTransaction(); // the text as it was before
    m_transaction = QVxStartTextPreview(this->m_previewer);
}

// --- On any object that has a place in the model ---------------------------------------------------------------------

// Knows which object of the model shows the text, and how.
class QVxITextFormaterPreviewUpdateHelper : public CountedObj
{
public:
    virtual void UpdateComputeInstance(QVxTextFormater* formater, const TQuRef<KYxInstance>& instance) = 0;
    virtual TQuRef<KYxInstance> CreateComputeInstance(QVxTextFormater* formater) = 0;
};

class QVxTextFormaterPreviewEngine : public QVxTextPreviewOn<KYxInstance>
{
public:
    explicit QVxTextFormaterPreviewEngine(QVxITextFormaterPreviewUpdateHelper* updater, // not owned
                                          const TQuRef<KYxInstance>& instance = {});

    void TerminatePreview() override;
    TQuRef<KYxInstance> CreatePreviewComputeInstance(QVxTextFormater* formater) override;
    void UpdatePreviewComputeInstance(QVxTextFormater* formater, const TQuRef<KYxInstance>& instance) override;

private:
    QVxITextFormaterPreviewUpdateHelper* m_updater;
};

using QVxTextFormaterTransactPreviewEngine = QVxTransactedTextPreview<QVxTextFormaterPreviewEngine>;
