// Shows in the model what the user types in the text formatting dialog.
#pragma once

#include "JAxShared/SmartPtr.h"
#include "ky/Instance.h"

class QVxTextFormater;

class TextFormaterPreviewEngine : public CountedObj
{
public:
    void OnReadyForPreview() { m_isReady = true; }
    bool IsReadyForPreview() const { return m_isReady; }

    virtual void UpdateTextPreview(QVxTextFormater* formater) = 0;
    virtual void TerminatePreview() = 0; // for good

    // What the text needs of the document, such as fonts, is made after the first. The second takes everything out of
    // the model again, so that a request can follow; the next update shows the text anew.
    virtual void StartPreviewTransaction() {}
    virtual void AbortPreviewTransaction() {}

protected:
    bool m_isReady = false;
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

// The same in a transaction that is aborted in the end: nothing of the preview stays in the document.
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
    static constexpr uint32_t kNoTransaction = uint32_t(-4);

    uint32_t m_transaction = kNoTransaction;
};
