// Marks a document with the release that it is meant to come from. Developers do that to try out how the application
// treats older documents.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "tqu/Value.h"

class ZOxSetZedadaroVersionRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(ZOxSetZedadaroVersionRequest)

public:
    enum EWhichVersion
    {
        CreatedIn = 0,
        SavedIn = 1,
    };
    enum EUpdateRelease // files hold the numbers
    {
        UnknownRelease = -1, // is refused
        ThisRelease = 0,     // the document has no mark
        FirstRelease = 1,
        LaterRelease = 2,
    };

    explicit ZOxSetZedadaroVersionRequest(EWhichVersion which = CreatedIn, EUpdateRelease release = ThisRelease);

    void SetVersion(EWhichVersion which, EUpdateRelease release) { m_which = which, m_release = release; }

    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    EWhichVersion m_which;
    EUpdateRelease m_release;
};

// The marks of a document, in its file.
class ZOxVersionMarks : public TQuIDed
{
    TQU_META(ZOxVersionMarks)

public:
    using Request = ZOxSetZedadaroVersionRequest;

    ZOxVersionMarks();

    static Request::EUpdateRelease Get(const TQuDatabase& database, Request::EWhichVersion which);

private:
    friend Request;

    TQuValue<int32_t> m_created{this, 0, "created"};
    TQuValue<int32_t> m_saved{this, 0, "saved"};
};
