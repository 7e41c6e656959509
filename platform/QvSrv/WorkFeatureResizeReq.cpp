/*
 * Resizes work planes and axes, and writes such requests to a transcript from which they can be
 * run again. Script writes the feature and its two points as one line, InitFromTranscript fills
 * the same members from such a line, and _Execute applies them. Both classes leave the work to
 * three shared helpers and add only their own name and members. What Write puts down and what Read
 * looks for must therefore stay in step.
 */
#include "QvSrv/WorkFeatureResizeReq.h"

#include "QvSrv/Resources.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNCREATE(JYxWorkPlaneResizeReq, ZOxChangeRequest)
IMPLEMENT_DYNCREATE(JYxWorkAxisResizeReq, ZOxChangeRequest)

namespace {
// Each name is used both to register the class and to write its lines, so that a line leads back
// to the class that wrote it.
constexpr wchar_t kPlane[] = L"ResizeWorkPlane";
constexpr wchar_t kAxis[] = L"ResizeWorkAxis";
// The constants exist for the sake of their initialisation, which registers the classes while the
// module's static objects are set up. The transcript manager must be available by then.
const auto planes = KAxUtil::GetTranscriptMgr() -> RegisterRequest(JYxWorkPlaneResizeReq::GetThisClass(), kPlane);
const auto axes = KAxUtil::GetTranscriptMgr() -> RegisterRequest(JYxWorkAxisResizeReq::GetThisClass(), kAxis);

// Each step runs only if those before it succeeded, and the first failure is returned. The text is
// gathered in a local string and written at the end, so an incomplete line never reaches the
// transcript.
JAxResult Write(ZOxSceneDoc* document, const wchar_t* name, const TQuRefBase& feature, const PkGePoint3d& first,
                const PkGePoint3d& second)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring line;
    JAxResult result = transcript.BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript.PutDocRequestName(line, name);
    if (result.IsOk())
        result = transcript.PutTQuRef(line, L"Feature", feature);
    if (result.IsOk())
        result = transcript.PutPoint3(line, L"First", first);
    if (result.IsOk())
        result = transcript.PutPoint3(line, L"Second", second);
    if (result.IsOk())
        result = transcript.EndDocRequest(line);
    return result.IsOk() ? transcript.WriteLine(line) : result;
}

// The labels are those of Write. Reading stops at the first failure, and what was read until then
// stays in the arguments, so they are of use only if the result is good.
template <class Feature>
JAxResult Read(const std::wstring& line, TQuRef<Feature>& feature, PkGePoint3d& first, PkGePoint3d& second)
{
    const ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    JAxResult result = transcript.GetTQuRef(line, L"Feature", feature);
    if (result.IsOk())
        result = transcript.GetPoint3(line, L"First", first);
    if (result.IsOk())
        result = transcript.GetPoint3(line, L"Second", second);
    return result;
}

template <class Feature>
JAxResult Resize(const TQuRef<Feature>& feature, const PkGePoint3d& first, const PkGePoint3d& second)
{
    // Also catches a plane request whose pick had no suitable object.
    if (!feature)
        return JAxResult(MSG_QV_NO_WORK_FEATURE);
    feature->SetExtent(first, second);
    return {};
}
} // namespace

JYxWorkPlaneResizeReq::JYxWorkPlaneResizeReq(const KUxPathedObject& plane, const PkGePoint3d& lowerLeft,
                                             const PkGePoint3d& upperRight)
    : ZOxChangeRequest(TQU_CHANGES_MODEL), m_lowerLeft(lowerLeft), m_upperRight(upperRight)
{
    // The object under the path has to be one that carries a reference to the model; otherwise the
    // plane stays empty.
    if (const auto object = DynamicCast<KUxIDedObject>(plane.Object()))
        m_plane = TQuRefCast<KYxPlane>(object->ObjectRef());
}

JAxStringResource JYxWorkPlaneResizeReq::GetRequestIdentity() const
{
    return MSG_QV_RESIZE_WORK_PLANE;
}

JAxResult JYxWorkPlaneResizeReq::Script(ZOxSceneDoc* document)
{
    // The lower left corner goes under First and the upper right one under Second, the order in
    // which InitFromTranscript takes them back.
    return Write(document, kPlane, m_plane, m_lowerLeft, m_upperRight);
}

JAxResult JYxWorkPlaneResizeReq::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    return Read(line, m_plane, m_lowerLeft, m_upperRight);
}

JAxResult JYxWorkPlaneResizeReq::_Execute(ZOxSceneDoc*)
{
    return Resize(m_plane, m_lowerLeft, m_upperRight);
}

JAxStringResource JYxWorkAxisResizeReq::GetRequestIdentity() const
{
    return MSG_QV_RESIZE_WORK_AXIS;
}

JAxResult JYxWorkAxisResizeReq::Script(ZOxSceneDoc* document)
{
    return Write(document, kAxis, m_axis, m_start, m_end);
}

JAxResult JYxWorkAxisResizeReq::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    // Replaces the axis and both ends, so a request made by default is ready for _Execute once
    // this succeeds.
    return Read(line, m_axis, m_start, m_end);
}

JAxResult JYxWorkAxisResizeReq::_Execute(ZOxSceneDoc*)
{
    return Resize(m_axis, m_start, m_end);
}
