// A dialog that asks for a length, for scenarios that type values, and the parameters that such a value can name.
#include "Control/ValueEntry/RealEditCtrl.h"
#include "JAxShared/TextCommand.h"
#include "MFC/Dialog.h"
#include "QvSrv/Parameters/LinkedParamUtil.h"
#include "Samples/Controls/Resources.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterAttributes.h"

namespace {

// The workbook or document from which the parameter comes.
std::wstring FindSource(const ZOxSceneDoc& document, const TQuRef<KYxReal>& parameter)
{
    // Searches the linked folders first, then the copiers of derived parameters. A parameter found
    // in neither gives an empty string.
    const auto sources = KYxDesignUnit::Of(document.GetTQuDb())->GetExternalParamMgr();
    for (const TQuRef<KYxExternalParamFolder>& folder : sources->GetFolders())
        if (std::ranges::count(folder->GetParameters(), parameter))
            return QVxLinkedParamUtil::GetFolderFileName(document, folder->GetZOxContainerHandle(), false);
    // A copier knows the path of its source, of which the file name alone is returned.
    for (const TQuRef<KYxDerivedParameterCopier>& copier : sources->GetCopiers())
        if (std::ranges::count(copier->GetParameters(), parameter))
            return FromPath(ToPath(copier->GetSource()).filename());
    return {};
}

// Changes a length, or makes it.
class SetLengthRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(SetLengthRequest)

public:
    // The defaults let a request be made without values, as dynamic creation needs;
    // ExchangeArguments then gives access to both strings.
    explicit SetLengthRequest(std::wstring name = {}, std::wstring text = {})
        : ZOxChangeRequest(MSG_SET_PARAMETER, TQU_CHANGES_MODEL), m_name(std::move(name)), m_text(std::move(text))
    {
    }

    // Changes the parameter if the name is known, and otherwise makes a user parameter of that
    // name. Values that come from elsewhere are refused, each with a message of its own.
    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
        const TQuRef<KYxFragment> fragment = component->GetFragment();
        if (const TQuRef<KYxReal> parameter = TQuRefCast<KYxReal>(fragment->FindVariable(m_name))) {
            // The value belongs to another file, so the message names that file as the place to
            // change it.
            if (parameter->IsLinkedParameter())
                return JAxResult(MSG_PARAMETER_OF_FILE, {m_name, FindSource(*document, parameter)});
            // A driven parameter gets its value from the model, so an equation cannot be set on
            // it.
            if (KYxParamUtil::IsDriven(*parameter))
                return JAxResult(MSG_PARAMETER_MEASURED, {m_name});
            const JAxResult result = KYxParamUtil::ChangeEquation(*parameter, m_text);
            // The model is updated only if the new equation was accepted; otherwise the caller
            // gets the error of the equation itself.
            return result.IsOk() ? component->Update() : result;
        }
        TQuRef<KYxReal> made;
        // The call hands the new parameter back through its last argument, which is not needed
        // here. The unit is the length unit of the document's own system.
        return fragment->NewUserParameter(m_name, m_text, fragment->GetUnitManager()->System().Length(), made);
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override
    {
        arguments(L"Name", m_name);
        arguments(L"Text", m_text);
    }

private:
    std::wstring m_name, m_text;
};
IMPLEMENT_CHANGE_REQUEST(SetLengthRequest, ZOxChangeRequest, L"SetLength")

JAxResult SetLength(ZOxSceneDoc* document, const std::wstring& name, const std::wstring& text)
{
    // An expression from the command line and one from the dialog both come through here, so the
    // same refusals apply to them.
    return document->ProcessChangeRequest(*MakeCounted<SetLengthRequest>(name, text));
}

// Takes more than 0 and up to 100 mm.
class LengthDlg : public CDialog
{
public:
    explicit LengthDlg(const TQuRef<KYxReal>& parameter)
        : CDialog(IDD_LENGTH), m_name(parameter->GetName()), m_text(parameter->GetEquation()),
          m_edit(parameter->GetFragment(), m_name, m_text, parameter->GetFragment()->GetUnitManager(),
                 parameter->GetUnit())
    {
        m_edit.SetParameter(parameter);
        m_edit.SetLowerRange(0, false);
        // The limit counts in units of 10 mm, so 10 stands for 100 mm, and it is included: 100 mm
        // is accepted, while the lower limit of 0 is not. These limits belong to the dialog; an
        // expression given with the command does not pass through them.
        m_edit.SetUpperRange(10, true);
        m_edit.SetDrawingDimEdit(true); // nobody measures for it
    }

    // Starts as the parameter's present equation. Execute reads it after the dialog was closed
    // with OK.
    const std::wstring& GetText() const { return m_text; }

private:
    // MFC calls this in both directions: to fill the controls when the dialog opens, and to read
    // them back on OK.
    void DoDataExchange(CDataExchange* exchange) override
    {
        DDX_Text(exchange, IDC_LENGTH_NAME, m_name);
        DDX_RealEditCtrl(exchange, IDC_LENGTH_VALUE, m_edit, L"Length", m_name);
    }

    // Both strings must be declared before the edit control, whose constructor receives them;
    // members are initialised in the order of declaration.
    CString m_name, m_text;
    QVxRealEditCtrl m_edit;
};

class LengthCommand : public JAxTextCommand
{
public:
    LengthCommand()
        : JAxTextCommand(L"Length", L"Sets a length parameter, or asks for it.\r\nUsage: Length <name> [<expression>]")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        const TQuRef<KYxComponent> component =
            document ? KYxComponent::Of(document->GetTQuDb()) : TQuRef<KYxComponent>();
        // Covers two cases, no active document and a document without a component.
        if (!component)
            return L"There is no part.";
        const std::wstring& name = parameters.Parameter(0);
        // An expression with spaces arrives in pieces and is put together again with single
        // spaces: "Length d0 2 mm + 1 mm" gives the name "d0" and the text "2 mm + 1 mm".
        std::wstring text = parameters.Parameter(1);
        for (size_t i = 2; i < parameters.Parameters(); ++i)
            text += L" " + parameters.Parameter(i);
        // Without an expression the dialog asks for it, and the parameter must exist, since the
        // dialog takes name, equation and unit from it. With an expression, an unknown name is no
        // error: the request makes the parameter.
        if (text.empty()) {
            const TQuRef<KYxFragment> fragment = component->GetFragment();
            const TQuRef<KYxReal> parameter = TQuRefCast<KYxReal>(fragment->FindVariable(name));
            if (!parameter)
                return L"There is no such parameter.";
            LengthDlg dialog(parameter);
            // Leaving the dialog in another way than by OK changes nothing and reports nothing.
            if (dialog.DoModal() != IDOK)
                return {};
            text = dialog.GetText();
        }
        // The command's answer is the text of the error, or an empty string on success.
        const JAxResult result = SetLength(document, name, text);
        return result.IsError() ? result.GetString() : std::wstring();
    }
} s_lengthCommand;

} // namespace
