/*
 * Computes the physical properties of a part and writes them as text into a file, by a request
 * that can also be read from a transcript line. Executing it first computes and formats the text,
 * then asks the transcript manager whether the file may be written, and opens the file last. For
 * an assembly, one such request is run for each distinct part, in that part's own document; the
 * first that succeeds starts the file and the others append to it.
 */
#include "DebugCommands/Model/MassPropsToFileRequest.h"

#include "Command/MassProperties/MassPropUnitsFormatter.h"
#include "Command/MassProperties/Resources.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/Resources.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

#include <fstream>
#include <set>

IMPLEMENT_CHANGE_REQUEST(QVxMassPropsToFileRequest, ZOxNoTxnRequest, L"Mass Properties To File")

QVxMassPropsToFileRequest::QVxMassPropsToFileRequest() : QVxMassPropsToFileRequest(KYxUtil::GetDebugFile()) {}

QVxMassPropsToFileRequest::QVxMassPropsToFileRequest(std::wstring outputFile, double accuracy, bool append,
                                                     uint32_t properties)
    : ZOxNoTxnRequest(MSG_MASS_PROPS_TO_FILE, TQU_CHANGES_FILES), m_outputFile(std::move(outputFile)),
      m_accuracy(accuracy), m_append(append), m_properties(properties)
{
}

void QVxMassPropsToFileRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // InitFromTranscript looks for the file under the same name, so the two must be changed
    // together. Accuracy has to be given; the other two may be absent.
    arguments.File(L"OutputFile", m_outputFile);
    arguments(L"Accuracy", m_accuracy);
    arguments.Optional(L"Append", m_append);
    arguments.Optional(L"Properties", m_properties, kAllProperties);
}

JAxResult QVxMassPropsToFileRequest::InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line)
{
    // The default constructor has already put in the debug file. Asking for the name first makes a
    // line without it fail, where otherwise the output would go to that file.
    std::wstring file; // without one nothing is written
    const JAxResult result = KAxUtil::GetTranscriptMgr()->GetString(line, L"OutputFile", file);
    return result.IsError() ? result : ZOxNoTxnRequest::InitFromTranscript(document, line);
}

JAxResult QVxMassPropsToFileRequest::_Execute(ZOxSceneDoc* document)
{
    const std::wstring& name = document->GetTitle();
    std::wstring text;
    // The text is finished before the file is touched, so a part that can't be computed leaves an
    // existing file as it was.
    if (const JAxResult result = Describe(*document, name, text); result.IsError())
        return result;
    if (const JAxResult result = KAxUtil::GetTranscriptMgr()->AllowWriting(m_outputFile); result.IsError())
        return result;

    using std::ios;
    // Opening with `in` keeps the contents and fails if there is no file, and `ate` moves to the
    // end; `trunc` creates or empties it. Binary mode keeps "\r\n" from becoming "\r\r\n" on
    // Windows.
    std::ofstream file(ToPath(m_outputFile), ios::binary | (m_append ? ios::in | ios::ate : ios::trunc));
    file << ToUtf8(L"Physical Properties for " + name + L"\r\n" + text + L"\r\n");
    // Closed before the test, because an error may show only when the buffer is flushed.
    file.close();
    return file ? JAxResult() : JAxResult(MSG_REPORT_CANNOT_WRITE, {m_outputFile});
}

JAxResult QVxMassPropsToFileRequest::Describe(ZOxSceneDoc& document, const std::wstring& name, std::wstring& text) const
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    auto* massProp = TQu::InterfaceSet(part).Find<QOxMassProp>(JAxGuidForQOxMassProp);
    if (!part || !massProp)
        return JAxResult(MSG_MASS_PROPS_NO_PART);
    VYxMassPropRequestor requestor;
    requestor.volumeAccuracy = requestor.areaAccuracy = m_accuracy;
    // The requestor takes 16 bits, so higher ones would be lost; both constants of the class fit.
    requestor.properties = static_cast<uint16_t>(m_properties);
    VYxMassPropState state;
    if (const JAxResult result = massProp->Compute(requestor, state); result.IsError())
        return result;

    QVxMassPropUnitsFormatter formatter;
    CString material;
    if (!formatter.Initialize(state, &document, &material, {}, PkGeMatrix3d::kIdentity, nullptr))
        return JAxResult(MSG_MASS_PROPS_NO_VALUES, {name});
    text = formatter.CreateClipboardString(material, &state, false, false);
    // Cuts the text off in front of the heading of the central moments. If that is found at 600 of
    // 900 characters, 600 remain; if it isn't found, `find` gives the largest value and `min`
    // keeps all 900.
    if (!(m_properties & VYxMassPropState::Inertia))
        text.resize(std::min(text.size(), text.find(JAxUtil::LoadJAxMessage(MSG_MASS_TEXT_CENTRAL_INERTIA))));
    return {};
}

JAxResult WriteAssemblyMassProps(const TQuRef<KYxComponent>& model, const std::wstring& outputFile)
{
    const auto write = [&](const TQuRef<KYxComponent>& part, bool append, uint32_t properties) {
        constexpr double kAccuracy = QVxMassPropsToFileRequest::kUsualAccuracy;
        const auto request = MakeCounted<QVxMassPropsToFileRequest>(outputFile, kAccuracy, append, properties);
        return KAxDocUtil::DocumentOf(part)->ProcessNoTxnRequest(*request);
    };
    const auto assembly = TQuRefCast<KYxAssembly>(model);
    // A single part gets all properties in a new file; the parts of an assembly are written
    // without the moments.
    if (!assembly)
        return write(model, false, QVxMassPropsToFileRequest::kAllProperties);

    JAxResult firstError;
    bool append = false;
    std::set<TQuRef<KYxPart>> written;
    for (const TQuRef<KYxPart>& part : GetPlacedParts(*assembly)) {
        // A part placed four times is written once, at its first place.
        if (!written.insert(part).second)
            continue;
        const JAxResult result = write(part, append, QVxMassPropsToFileRequest::kWithoutInertia);
        // Appending needs a file that exists, so it starts only after a success. If the first part
        // fails, the second still starts the file anew and old contents don't remain.
        append = append || result.IsOk();
        if (firstError.IsOk())
            firstError = result;
        if (result.GetId() == MSG_REPORT_CANNOT_WRITE)
            break; // nor will the next one be written
    }
    return firstError;
}
