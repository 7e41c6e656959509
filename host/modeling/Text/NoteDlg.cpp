// A dialog in which a note of the part is written: text with formats, fractions, and values of parameters.
#include "Command/Text/DialogText.h"
#include "JAxShared/TextCommand.h"
#include "MFC/Dialog.h"
#include "QvSrv/Text/NoteReq.h"
#include "Text/Resources.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Text/Notes.h"
#include "tqu/Owned.h"

namespace {

// Loads the caller's string into a formatted text control and stores it back on OK only, so after
// a cancel the string is what it was before. Changing the model is left to the caller.
class NoteDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // The text is written into one that no document keeps.
    NoteDlg(ZOxSceneDoc& document, KYxString& string) : CDialog(IDD_NOTE), m_document(document), m_string(string)
    {
        m_text.GetControl().SetAllowedBehaviors(kAllowStacks | kAllowAutoStack | kAllowPercentNotations | kAllowFields |
                                                kAllowTabs | kAllowCharacterFormats | kAllowCaseChange |
                                                kAllowFormatsAtCaret | kPasteHyperlinksAsFields);
    }

    BOOL OnInitDialog() override
    {
        // The base class runs DoDataExchange, which binds the control to its window. Init, Load
        // and SetFocus need that window, so they follow.
        CDialog::OnInitDialog();
        m_text.Init({});
        m_text.Load(m_string);
        m_text.GetControl().SetFocus();
        // FALSE tells Windows that the focus has been set here; with TRUE it would go to the first
        // control of the dialog.
        return FALSE;
    }

    // Puts a field for the named parameter into the text, not its present value as letters.
    void OnInsert()
    {
        CString name;
        GetDlgItemText(IDC_NOTE_PARAMETER, name);
        const TQuRef<KYxFragment> fragment = KYxComponent::Of(m_document.GetTQuDb())->GetFragment();
        const TQuRef<KYxScalar> parameter = TQuRefCast<KYxScalar>(fragment->FindVariable(name));
        // The beep answers a name under which no scalar is found, and also a place in the text
        // that cannot take a field.
        if (!parameter || !QVxRichEditUtil::CanBeInserted(m_text.GetControl())) {
            MessageBeep(0);
            return;
        }
        // Only reals have a unit to show; any other scalar gets an empty KYxUnitComplex.
        const auto real = TQuRefCast<KYxReal>(parameter);
        const KYxEmbeddedParameter shown{
            .scalar = parameter, .name = name, .precision = 2, .unit = real ? real->GetUnit() : KYxUnitComplex()};
        m_text.InsertField(
            std::make_unique<KYxTextField>(std::make_unique<KYxFieldInfo>(shown), KYxTextField::EmbeddedParameter));
        // The click on the button took the focus away, and this lets the user go on typing behind
        // the field.
        m_text.GetControl().SetFocus();
    }

    // Passed on unchanged, because the editor behind the control handles the properties of stacks.
    void OnStackProperties(NMHDR* header, LRESULT* result) { m_text.GetEditor()->OnStackProperties(header, result); }

private:
    void DoDataExchange(CDataExchange* exchange) override { DDX_Control(exchange, IDC_NOTE_TEXT, m_text.GetControl()); }

    void OnOK() override
    {
        // Has to come before the base class ends the dialog, since the caller reads the string as
        // soon as DoModal returns.
        m_text.Store(m_string);
        CDialog::OnOK();
    }

    ZOxSceneDoc& m_document;
    KYxString& m_string;
    QVxDialogText m_text{*this, &m_document};
};

BEGIN_MESSAGE_MAP(NoteDlg, CDialog)
ON_BN_CLICKED(IDC_NOTE_INSERT, OnInsert)
ON_NOTIFY(kNotifyStackProperties, IDC_NOTE_TEXT, OnStackProperties)
END_MESSAGE_MAP()

class NoteCommand : public JAxTextCommand
{
public:
    NoteCommand()
        : JAxTextCommand(L"Note", L"Writes a note of the part in a dialog: control 20152 is the text, 20154 inserts "
                                  L"the parameter that 20153 names.\r\nUsage: Note <name>")
    {
    }

protected:
    // Lets the user edit a transient draft and sends the result to the document as a request.
    // Success and cancel both return an empty string; otherwise the returned string says what went
    // wrong.
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        // The cast leaves this empty if the component of the document is no part, an assembly for
        // instance, and that gives the same answer as having no document.
        const TQuRef<KYxPart> part =
            document ? TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())) : TQuRef<KYxPart>();
        if (!part)
            return L"There is no part.";
        const std::wstring& name = parameters.Parameter(0);
        const TQuOwned<KYxString> draft(TQuNew<KYxString>(document->GetTQuDb().TransientSegment()));
        // If the part has no note of this name, the dialog opens with an empty text.
        if (const TQuRef<KYxString> note = KYxNotes::Find(*part, name))
            draft->SetFormattedText(note->GetFormattedText());
        const bool isAccepted = NoteDlg(*document, *draft).DoModal() == IDOK;
        const KYxFormattedText text = draft->GetFormattedText();
        if (!isAccepted)
            return {};
        // The note found above is never written directly; the name and the new text go into the
        // request.
        QVxNoteReq request(*document, name, text);
        const JAxResult result = document->ProcessChangeRequest(request);
        return result.IsError() ? result.GetString() : std::wstring();
    }
} s_noteCommand;

} // namespace
