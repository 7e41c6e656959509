/*
 * Carries out the requests that store, copy, read, activate, show, hide and delete analyses. Those
 * based on QVxATRequest reach their work through its _Execute, which looks up the document's part
 * and passes it to Change. The request that displays unsaved data has its own _Execute instead,
 * and works on the part node that the data names. ExchangeArguments is one piece of code for both
 * writing and reading, so a name or condition changed there changes both directions.
 */
#include "QvSrv/Analysis/AnalysisRequests.h"

#include "QvSrv/Analysis/AnalysisCommon.h"
#include "QvSrv/Analysis/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "QvVoObjects/Analysis/CurvatureCombNode.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

// The kind is pasted into the class name and into the registered name: Zebra gives
// QVxATZebraRequest as "AnalyzeZebra" and QVxATZebraCopyRequest as "CopyAnalysisZebra".
#define QVX_IMPLEMENT_ANALYSIS_REQUESTS(Kind)                                                                          \
    IMPLEMENT_CHANGE_REQUEST(QVxAT##Kind##Request, ZOxChangeRequest, L"Analyze" L## #Kind)                             \
    IMPLEMENT_CHANGE_REQUEST(QVxAT##Kind##CopyRequest, ZOxChangeRequest, L"CopyAnalysis" L## #Kind)
QVX_IMPLEMENT_ANALYSIS_REQUESTS(Zebra)
QVX_IMPLEMENT_ANALYSIS_REQUESTS(Draft)
QVX_IMPLEMENT_ANALYSIS_REQUESTS(Curvature)
QVX_IMPLEMENT_ANALYSIS_REQUESTS(Gaussian)
QVX_IMPLEMENT_ANALYSIS_REQUESTS(CrossSection)
#undef QVX_IMPLEMENT_ANALYSIS_REQUESTS
IMPLEMENT_CHANGE_REQUEST(QVxATActivateRequest, ZOxChangeRequest, L"ActivateAnalysis")
IMPLEMENT_CHANGE_REQUEST(QVxATVisibilityRequest, ZOxChangeRequest, L"ShowAnalyses")
IMPLEMENT_CHANGE_REQUEST(QVxATDeleteRequest, ZOxChangeRequest, L"DeleteAnalysis")

JAxResult QVxATRequest::_Execute(ZOxSceneDoc* document)
{
    // The cast gives null when the document's component isn't a part; Change is then not called.
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    return part ? Change(*part) : JAxResult(MSG_QV_NOT_THERE);
}

// --- Storing ---------------------------------------------------------------------------------------------------------

QVxATStoreRequest::QVxATStoreRequest(VOxAnalysisStyle::EKind kind, const QVxATData* data)
    : QVxATRequest(MSG_QV_STORE_ANALYSIS, TQU_CHANGES_MODEL)
{
    // Without data the names and the definition stay empty until ExchangeArguments fills them.
    if (data) {
        m_name = data->GetName();
        m_storedName = data->GetStoredName();
        m_definition = data->GetDefinition();
    }
    // Must follow the copy above, which overwrites the whole style. ExchangeArguments picks the
    // values by this kind, also where there was no data.
    m_definition.style.kind = kind;
}

// An empty stored name makes a new analysis; otherwise the stored one is renamed and redefined.
// With the stored name "A" and the name "B", A is looked up and becomes B. A stored name that
// isn't found is an error, not a reason to create one.
JAxResult QVxATStoreRequest::Change(KYxComponent& part)
{
    Setup::Ref setup;
    JAxResult result;
    if (m_storedName.empty())
        result = Setup::Create(part, m_name, m_definition, &setup);
    else if ((setup = Setup::Find(part, m_storedName))) {
        // Renaming comes first, so a refused name leaves the definition as it was.
        result = setup->Rename(m_name);
        if (result.IsOk())
            result = setup->Redefine(m_definition);
    } else
        return JAxResult(MSG_QV_NO_ANALYSIS, {m_storedName});
    // After a failure, neither the active analysis nor the visibility changes.
    if (result.IsOk()) {
        Setup::Activate(part, setup);
        Setup::Show(part, true);
    }
    return result;
}

namespace {
// The number goes at the end of both names: "Face" with number "2" gives "Face2" and
// "FaceGeometry2". The pull has no number, which gives "Pull" and "PullGeometry".
void ExchangeReference(ZOxRequestArguments& arguments, const std::wstring& name, const std::wstring& number,
                       KYxWorkReference& reference)
{
    if (!reference.node)
        reference.node = nullptr; // a replay wouldn't find what is gone
    arguments(name + number, reference.node);
    arguments.Optional(name + L"Geometry" + number, reference.entity);
}
} // namespace

void QVxATStoreRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
    arguments.Optional(L"Stored", m_storedName);
    arguments.Optional(L"AllBodies", m_definition.isWholeBody);
    arguments.List(L"Face", m_definition.geometry, [&](KYxWorkReference& face, const std::wstring& number) {
        ExchangeReference(arguments, L"Face", number, face);
    });
    arguments.Optional(L"Features", m_definition.features);
    if (m_definition.style.kind == VOxAnalysisStyle::Draft) {
        // While reading, the pull has no node yet, so testing the node alone would skip it. While
        // writing, a pull without a node is left out, and the vector below still goes out.
        if (!arguments.IsWriting() || m_definition.pull.node)
            ExchangeReference(arguments, L"Pull", {}, m_definition.pull);
        // The vector travels as the point it reaches from the origin, and the subtraction turns it
        // back: (0, 0, 1) becomes the point (0, 0, 1) and then the same vector again.
        PkGePoint3d pull = PkGePoint3d::kOrigin + m_definition.pullVector;
        arguments(L"PullVector", pull);
        m_definition.pullVector = pull - PkGePoint3d::kOrigin;
    }
    arguments.Optional(L"FacetLength", m_definition.style.facetLength);
    m_definition.style.VisitValues([&](auto& values) { arguments.Fields(values); });
    for (const Setup::Value& value : Setup::GetValuesOf(m_definition.style.kind)) {
        // The index operator adds an empty text where the value is missing. While reading, an
        // empty text gets its usual value before the exchange; while writing, it goes out empty.
        std::wstring& text = m_definition.values[value.name];
        if (text.empty() && !arguments.IsWriting())
            text = value.usual;
        arguments(value.name, text);
    }
}

// --- Copies ----------------------------------------------------------------------------------------------------------

QVxATCopyRequest::QVxATCopyRequest(VOxAnalysisStyle::EKind kind, const std::wstring& name)
    : QVxATRequest(MSG_QV_COPY_ANALYSIS, TQU_CHANGES_MODEL), m_kind(kind), m_name(name)
{
}

JAxResult QVxATCopyRequest::Change(KYxComponent& part)
{
    const Setup::Ref setup = Setup::Find(part, m_name);
    // An analysis of another kind counts as not found: a Zebra copy request that names a Draft
    // analysis fails.
    if (!setup || setup->GetStyle().kind != m_kind)
        return JAxResult(MSG_QV_NO_ANALYSIS, {m_name});
    // Read before the copy is created, so that creating it can't influence the answer.
    const bool areShown = Setup::AreShown(part);
    Setup::Ref copy;
    const JAxResult result = Setup::Create(part, QVxATCommon::CreateName(part, m_kind), setup->GetDefinition(), &copy);
    if (result.IsOk())
        copy->SetVisible(areShown);
    return result;
}

void QVxATCopyRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // The kind isn't exchanged, because the request's class already fixes it.
    arguments(L"Name", m_name);
}

QVxATReadDataRequest::QVxATReadDataRequest(const std::wstring& name, QVxATData& data)
    : QVxATRequest(MSG_QV_READ_ANALYSIS, TQU_CHANGES_NONE), m_name(name), m_data(data)
{
}

JAxResult QVxATReadDataRequest::Change(KYxComponent& part)
{
    const Setup::Ref setup = Setup::Find(part, m_name);
    // Read expects a setup of the data's own kind. On a mismatch the data stays untouched.
    if (!setup || setup->GetStyle().kind != m_data.GetDefinition().style.kind)
        return JAxResult(MSG_QV_NO_ANALYSIS, {m_name});
    m_data.Read(*setup);
    return {};
}

QVxATShowRequest::QVxATShowRequest(const QVxATData& data, bool isBesideModel)
    : ZOxNoTxnRequest(MSG_QV_SHOW_ANALYSES, TQU_CHANGES_DISPLAY), m_data(data), m_isBesideModel(isBesideModel)
{
}

JAxResult QVxATShowRequest::_Execute(ZOxSceneDoc*)
{
    const TQuRef<QIxPartNode> node = m_data.GetPartNode();
    if (!node)
        return JAxResult(MSG_QV_NOT_THERE);
    QVxShownAnalysis::Settings settings = m_data.GetShown();
    settings.isBesideModel = m_isBesideModel;
    // Curvature is shown by a transient node, which gets the settings before they are emptied. The
    // empty settings then go to the part node, in place of the curvature style.
    if (settings.style.kind == VOxAnalysisStyle::Curvature) {
        QVxATTransientCurvatureNode::Show(*node, settings);
        settings = {}; // the faces keep their look
    }
    node->ShowAnalysis(settings);
    return {};
}

// --- Which one is shown ----------------------------------------------------------------------------------------------

QVxATActivateRequest::QVxATActivateRequest(const TQuRef<VOxAnalysisSetup>& setup, bool shows)
    : QVxATRequest(MSG_QV_ACTIVATE_ANALYSIS, TQU_CHANGES_MODEL), m_setup(setup), m_shows(shows)
{
}

JAxResult QVxATActivateRequest::Change(KYxComponent& part)
{
    if (!m_setup)
        return JAxResult(MSG_QV_OBJECT_GONE);
    Setup::Activate(part, m_setup);
    if (m_shows)
        Setup::Show(part, true);
    return {};
}

void QVxATActivateRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Analysis", m_setup);
    arguments.Optional(L"Show", m_shows);
}

QVxATVisibilityRequest::QVxATVisibilityRequest() : QVxATRequest(MSG_QV_SHOW_ANALYSES, TQU_CHANGES_MODEL) {}

JAxResult QVxATVisibilityRequest::Change(KYxComponent& part)
{
    // The new state is the opposite of the one found on execution, so running it twice restores
    // the first.
    Setup::Show(part, !Setup::AreShown(part));
    return {};
}

QVxATDeleteRequest::QVxATDeleteRequest(const TQuRef<VOxAnalysisSetup>& setup)
    : QVxATRequest(MSG_QV_DELETE_ANALYSIS, TQU_CHANGES_MODEL), m_setup(setup)
{
}

JAxResult QVxATDeleteRequest::Change(KYxComponent&)
{
    if (!m_setup)
        return JAxResult(MSG_QV_OBJECT_GONE);
    m_setup->Delete();
    return {};
}

void QVxATDeleteRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Analysis", m_setup);
}
