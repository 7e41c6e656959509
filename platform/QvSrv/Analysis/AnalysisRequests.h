// The change requests for the analyses of a document.
#pragma once

#include "QvSrv/Analysis/AnalysisData.h"
#include "ZOSrv/ChangeRequest.h"

// Base of the requests that work on the part of a document. A derived class implements Change and
// leaves the lookup of the part to _Execute; its constructors are inherited through the using
// declaration.
class QVxATRequest : public ZOxChangeRequest
{
public:
    // Returns what Change returns, or MSG_QV_NOT_THERE when the document holds no part.
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    using Setup = VOxAnalysisSetup;
    using ZOxChangeRequest::ZOxChangeRequest;

    // Gets a part that exists, so implementations need no test for it. An analysis named by the
    // request may still be missing, which they must check themselves.
    virtual JAxResult Change(KYxComponent& part) = 0;
};

// Changes the analysis that the data has the stored name of, or makes a new one. It becomes the active one, and is
// shown.
class QVxATStoreRequest : public QVxATRequest
{
protected:
    // The kind is passed beside the data because null data can't tell it. It also replaces the
    // kind in the copied definition.
    QVxATStoreRequest(VOxAnalysisStyle::EKind kind, const QVxATData* data); // null: for replay

    JAxResult Change(KYxComponent& part) override;
    // Which values are exchanged depends on the kind, so the constructor must have set it before.
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    // m_name is the name that the analysis has afterwards, m_storedName the one it is found by. An
    // empty m_storedName means a new analysis.
    std::wstring m_name, m_storedName;
    // A copy made in the constructor: later changes to the data don't reach a request that exists
    // already.
    Setup::Definition m_definition;
};

// The copy has the next free name, and isn't active.
class QVxATCopyRequest : public QVxATRequest
{
protected:
    // The name is that of the source. The name of the copy is made in Change, from the part and
    // the kind.
    QVxATCopyRequest(VOxAnalysisStyle::EKind kind, const std::wstring& name);

    JAxResult Change(KYxComponent& part) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    // Change compares it with the kind of the analysis found, and refuses another one.
    VOxAnalysisStyle::EKind m_kind;
    std::wstring m_name;
};

// Fills the data from a stored analysis of its kind, which is then edited. For ProcessQueryRequest.
class QVxATReadDataRequest : public QVxATRequest
{
protected:
    // Keeps a reference to the data, which must outlive the request.
    QVxATReadDataRequest(const std::wstring& name, QVxATData& data);

    JAxResult Change(KYxComponent& part) override;

private:
    std::wstring m_name;
    // Written by Change on success. Its kind decides which stored analyses are accepted.
    QVxATData& m_data;
};

// Makes the store, copy and read requests of one kind. The argument must fit both the data class
// and the enumerator: Draft needs QVxATDraftData and VOxAnalysisStyle::Draft. The store and copy
// requests have default arguments because DECLARE_DYNCREATE needs a constructor that can be called
// without any. The read request has neither, since it can't exist without data to fill.
#define QVX_ANALYSIS_REQUESTS(Kind)                                                                                    \
    class QVxAT##Kind##Request : public QVxATStoreRequest                                                              \
    {                                                                                                                  \
        DECLARE_DYNCREATE(QVxAT##Kind##Request)                                                                        \
                                                                                                                       \
    public:                                                                                                            \
        explicit QVxAT##Kind##Request(const QVxAT##Kind##Data* data = nullptr)                                         \
            : QVxATStoreRequest(VOxAnalysisStyle::Kind, data)                                                          \
        {                                                                                                              \
        }                                                                                                              \
    };                                                                                                                 \
    class QVxAT##Kind##CopyRequest : public QVxATCopyRequest                                                           \
    {                                                                                                                  \
        DECLARE_DYNCREATE(QVxAT##Kind##CopyRequest)                                                                    \
                                                                                                                       \
    public:                                                                                                            \
        explicit QVxAT##Kind##CopyRequest(const std::wstring& name = {})                                               \
            : QVxATCopyRequest(VOxAnalysisStyle::Kind, name)                                                           \
        {                                                                                                              \
        }                                                                                                              \
    };                                                                                                                 \
    class QVxAT##Kind##ReadDataRequest : public QVxATReadDataRequest                                                   \
    {                                                                                                                  \
    public:                                                                                                            \
        QVxAT##Kind##ReadDataRequest(const std::wstring& name, QVxAT##Kind##Data& data)                                \
            : QVxATReadDataRequest(name, data)                                                                         \
        {                                                                                                              \
        }                                                                                                              \
    };
// A kind added here also needs its line in AnalysisRequests.cpp, which implements the store and
// copy requests declared by the macro.
QVX_ANALYSIS_REQUESTS(Zebra)
QVX_ANALYSIS_REQUESTS(Draft)
QVX_ANALYSIS_REQUESTS(Curvature)
QVX_ANALYSIS_REQUESTS(Gaussian)
QVX_ANALYSIS_REQUESTS(CrossSection)
#undef QVX_ANALYSIS_REQUESTS

// Shows what the data would show, where nothing is stored; see QVxATCommon::IsInCE and IsInCRE.
class QVxATShowRequest : public ZOxNoTxnRequest
{
public:
    // Takes the part node from the data instead of looking for the part in the document, and fails
    // with MSG_QV_NOT_THERE when there is none.
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    QVxATShowRequest(const QVxATData& data, bool isBesideModel);

private:
    // Not a copy: _Execute reads the settings as they are at that moment, so the data must live
    // until then.
    const QVxATData& m_data;
    // Handed on in the settings. For curvature it reaches the transient node, but not the part
    // node, which gets empty settings.
    bool m_isBesideModel;
};

// The two requests of a kind differ in one flag: InCE passes true for isBesideModel, InCRE passes
// false.
#define QVX_SHOW_REQUESTS(Kind)                                                                                        \
    class QVxAT##Kind##InCERequest : public QVxATShowRequest                                                           \
    {                                                                                                                  \
    public:                                                                                                            \
        explicit QVxAT##Kind##InCERequest(const QVxAT##Kind##Data& data) : QVxATShowRequest(data, true) {}             \
    };                                                                                                                 \
    class QVxAT##Kind##InCRERequest : public QVxATShowRequest                                                          \
    {                                                                                                                  \
    public:                                                                                                            \
        explicit QVxAT##Kind##InCRERequest(const QVxAT##Kind##Data& data) : QVxATShowRequest(data, false) {}           \
    };
// Cross sections have no line here, so no such request exists for them.
QVX_SHOW_REQUESTS(Zebra)
QVX_SHOW_REQUESTS(Draft)
QVX_SHOW_REQUESTS(Curvature)
QVX_SHOW_REQUESTS(Gaussian)
#undef QVX_SHOW_REQUESTS

// Whether the analyses are shown stays as it is, unless that is asked for.
class QVxATActivateRequest : public QVxATRequest
{
    DECLARE_DYNCREATE(QVxATActivateRequest)

public:
    // The defaults serve dynamic creation. Until ExchangeArguments supplies a setup, Change
    // answers MSG_QV_OBJECT_GONE.
    explicit QVxATActivateRequest(const TQuRef<VOxAnalysisSetup>& setup = {}, bool shows = false);

protected:
    JAxResult Change(KYxComponent& part) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<VOxAnalysisSetup> m_setup;
    // True turns the display on; false leaves it alone and doesn't hide anything.
    bool m_shows;
};

// Shows the analyses when they are hidden, and hides them when they are shown.
class QVxATVisibilityRequest : public QVxATRequest
{
    DECLARE_DYNCREATE(QVxATVisibilityRequest)

public:
    // Takes no arguments and exchanges none: Change derives the new state from the current one, so
    // the effect depends on the part's state at execution.
    QVxATVisibilityRequest();

protected:
    JAxResult Change(KYxComponent& part) override;
};

// Deletes the analysis through the setup itself, so the part passed to Change isn't used.
class QVxATDeleteRequest : public QVxATRequest
{
    DECLARE_DYNCREATE(QVxATDeleteRequest)

public:
    explicit QVxATDeleteRequest(const TQuRef<VOxAnalysisSetup>& setup = {});

protected:
    JAxResult Change(KYxComponent& part) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    // Tested before the deletion; an empty reference gives MSG_QV_OBJECT_GONE.
    TQuRef<VOxAnalysisSetup> m_setup;
};
