// Shows in the model what the user types in the text formatting dialog.
#pragma once

#include "JAxShared/SmartPtr.h"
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

// Knows which object of the model shows the text, and how.
class QVxITextFormaterPreviewUpdateHelper : public CountedObj
{
public:
    virtual void UpdateComputeInstance(QVxTextFormater* formater, const TQuRef<KYxInstance>& instance) = 0;
    virtual TQuRef<KYxInstance> CreateComputeInstance(QVxTextFormater* formater) = 0;
};

// Shows the text on one object, which the helper makes when there is none.
class QVxTextFormaterPreviewEngine : public TextFormaterPreviewEngine
{
public:
    explicit QVxTextFormaterPreviewEngine(QVxITextFormaterPreviewUpdateHelper* updater, // not owned
                                          const TQuRef<KYxInstance>& instance = {});
    ~QVxTextFormaterPreviewEngine() override;

    void UpdateTextPreview(QVxTextFormater* formater) override;
    void TerminatePreview() override;
    virtual TQuRef<KYxInstance> CreatePreviewComputeInstance(QVxTextFormater* formater);
    virtual TQuRef<KYxInstance> GetPreviewComputeInstance() { return m_instance; }
    virtual void UpdatePreviewComputeInstance(QVxTextFormater* formater, const TQuRef<KYxInstance>& instance);

private:
    TQuRef<KYxInstance> m_instance;
    QVxITextFormaterPreviewUpdateHelper* m_updater;
};

// The same as a preview that is taken back in the end: nothing of it stays in the document.
class QVxTextFormaterTransactPreviewEngine : public QVxTextFormaterPreviewEngine
{
public:
    using QVxTextFormaterPreviewEngine::QVxTextFormaterPreviewEngine;
    ~QVxTextFormaterTransactPreviewEngine() override;

    void UpdateTextPreview(QVxTextFormater* formater) override;
    void TerminatePreview() override;
    void StartPreviewTransaction() override;
    void AbortPreviewTransaction() override;

private:
    uint32_t m_transaction = kNoTxn;
};
