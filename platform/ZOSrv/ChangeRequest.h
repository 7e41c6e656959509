// Change requests: every change of a model is an object that validates and executes itself, writes itself to the
// transcript and is made again from there.
#pragma once

#include "JAx/Message.h"
#include "JAx/Result.h"
#include "JAxShared/SmartPtr.h"
#include "MFC/Object.h"
#include "tqu/TxnMgr.h"

#include <cstdint>
#include <string>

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
    explicit ZOxChangeRequest(uint32_t classification) : m_classification(classification) {}
    ~ZOxChangeRequest() override; // takes a preview back

    virtual JAxStringResource GetRequestIdentity() const = 0; // what the user calls the change
    virtual std::wstring GetRequestIdentityString() const;

    // Writing and reading the request as a line of the transcript; see ZOxTranscriptMgr. Requests that are never
    // recorded leave both.
    virtual JAxResult Script(ZOxSceneDoc*) { return JAxResult::Ok(); }
    virtual JAxResult InitFromTranscript(ZOxSceneDoc*, const std::wstring& /*line*/) { return JAxResult::Ok(); }

    virtual JAxResult ValidateInputs(ZOxSceneDoc*) { return JAxResult::Ok(); }
    virtual JAxResult _Execute(ZOxSceneDoc* document) = 0;

    // Validates and executes without a transaction, undo step or transcript line of its own.
    JAxResult Execute(ZOxSceneDoc* document);

    // Takes a preview back; see ZOxSceneDoc::PreviewChangeRequest.
    JAxResult AbortTxn();
    bool ExecutingForPreview() const { return m_isPreview; }

    uint32_t GetClassification() const { return m_classification; }

private:
    friend class ZOxSceneDoc;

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
