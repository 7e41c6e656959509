// Change requests: every change of a model is an object that validates and executes itself, writes itself to the
// transcript and is made again from there.
#pragma once

#include "JAx/Message.h"
#include "JAx/Result.h"
#include "MFC/Object.h"
#include "Windows/SmartPtr.h"
#include "tqu/TxnMgr.h"

#include <cstdint>
#include <string>

class ZOxRequestArguments;
class ZOxSceneDoc;

// What a request changes. The numbers can be combined.
enum TQuDBCommandClassificationStates : uint32_t
{
    TQU_CHANGES_NONE = 0,
    TQU_CHANGES_MODEL = 1,
    TQU_CHANGES_DISPLAY = 2, // nothing that would have to be saved
    TQU_CHANGES_FILES = 4,
    TQU_CHANGES_SETTINGS = 64,
};

class ZOxChangeRequest : public CObject, public CountedObj
{
    DECLARE_DYNAMIC(ZOxChangeRequest)

public:
    ZOxChangeRequest(JAxStringResource identity, uint32_t classification)
        : m_identity(identity), m_classification(classification)
    {
    }
    ~ZOxChangeRequest() override; // takes a preview back

    virtual JAxStringResource GetRequestIdentity() const { return m_identity; } // what the user calls the change
    virtual std::wstring GetRequestIdentityString() const;

    // Writes the request as a line of the transcript, and reads it back. One whose class has no name there is never
    // recorded; see ZOSrv/RequestArguments.h.
    virtual JAxResult Script(ZOxSceneDoc* document);
    virtual JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line);

    virtual JAxResult ValidateInputs(ZOxSceneDoc*) { return JAxResult::Ok(); }
    virtual JAxResult _Execute(ZOxSceneDoc* document) = 0;

    // Validates and executes without a transaction, undo step or transcript line of its own.
    JAxResult Execute(ZOxSceneDoc* document);

    // Takes a preview back; see ZOxSceneDoc::PreviewChangeRequest.
    JAxResult AbortTxn();
    bool ExecutingForPreview() const { return m_isPreview; }

    uint32_t GetClassification() const { return m_classification; }

protected:
    virtual void ExchangeArguments(ZOxRequestArguments& /*arguments*/) {}

private:
    friend class ZOxSceneDoc;

    JAxStringResource m_identity;
    uint32_t m_classification;
    uint32_t m_previewTxn = kNoTxn;
    bool m_isPreview = false;
};

// A request that runs without a transaction: it can't be undone.
class ZOxNoTxnRequest : public ZOxChangeRequest
{
    DECLARE_DYNAMIC(ZOxNoTxnRequest)

public:
    using ZOxChangeRequest::ZOxChangeRequest;
};
