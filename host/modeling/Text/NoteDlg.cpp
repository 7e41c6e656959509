// A dialog in which a note of the part is written: text with formats, fractions, and values of parameters.
#include "Command/Text/TextFormaterUtil.h"
#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmTextEdit.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "QOBSrv/Parser.h"
#include "JAxShared/TextCommand.h"
#include "MFC/Dialog.h"
#include "QvSrv/Text/NoteReq.h"
#include "Resources.h"
#include "Windows/Gdi.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Notes.h"
#include "tqu/Owned.h"

namespace {

class NoteDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // The text is written into one that no document keeps.
    NoteDlg(ZOxSceneDoc& document, KYxString& text) : CDialog(IDD_NOTE), m_document(document), m_text(text)
    {
        m_state.SetMTextFieldArray(&m_fields);
        m_state.SetMTextDatabase(&m_database);
        m_control.SetParentDialog(&m_editor);
        constexpr uint64_t kBehaviors = kAllowStacks | kAllowAutoStack | kAllowPercentNotations | kAllowFields |
                                        kAllowTabs | kAllowCharacterFormats | kAllowCaseChange | kAllowFormatsAtCaret |
                                        kPasteHyperlinksAsFields;
        static_assert(kBehaviors == 0x10000377);
        m_control.SetAllowedBehaviors(kBehaviors);
    }

    BOOL OnInitDialog() override
    {
        CDialog::OnInitDialog();
        QVxRichEditUtil::InitializeRichEditControlTextStyle(m_control, {}, &m_document, 1);
        const CStyleInfoEntry style = QVxRichEditUtil::GetTextStyleInfo(&m_document, m_state.GetStyle());
        m_control.SetDefaultCharFormat(QVxRichEditUtil::BuildCharFormat(style.typeface, m_state.GetInitialTwipSize(), 0,
                                                                        0, 0, DEFAULT_CHARSET, false));
        QVxRichEditUtil::InitializeRichEditControlColors(m_control, {}, true);
        QVxTextFormaterUtil::LoadText(m_control, m_text, m_document);
        m_control.SetFocus();
        return FALSE;
    }

    void OnInsert()
    {
        CString name;
        GetDlgItemText(IDC_NOTE_PARAMETER, name);
        const TQuRef<KYxFragment> fragment = KYxComponent::Of(m_document.GetTQuDb())->GetFragment();
        const TQuRef<KYxScalar> parameter = TQuRefCast<KYxScalar>(fragment->FindVariable(name));
        if (!parameter || !QVxRichEditUtil::CanBeInserted(m_control)) {
            MessageBeep(0);
            return;
        }
        CHARFORMAT2W format;
        m_control.GetSelectionCharFormat(format);
        const KYxEmbeddedParameter shown{.scalar = parameter, .name = name, .precision = 2};
        Insert(std::make_unique<KYxTextField>(std::make_unique<KYxFieldInfo>(shown), KYxTextField::EmbeddedParameter),
               format);
        m_control.SetFocus();
    }

    void OnStackProperties(NMHDR* header, LRESULT* result) { m_editor.OnStackProperties(header, result); }

private:
    void DoDataExchange(CDataExchange* exchange) override { DDX_Control(exchange, IDC_NOTE_TEXT, m_control); }

    void OnOK() override
    {
        QVxRichEditUtil::UpdateKYxStringFromRichEditControl(m_control, m_document, m_text, false);
        if (m_control.GetIRichEditOle()->GetObjectCount() > 0 && !QOBxAutostackingOverrides::Get().Active())
            m_text.SetFormattedValue(L"\\A" + std::to_wstring(m_state.GetVerticalAlignment()) + L";" +
                                     m_text.GetOriginalValue());
        CDialog::OnOK();
    }

    void Insert(std::unique_ptr<KYxTextField> field, const CHARFORMAT2W& format)
    {
        const auto has = [&](DWORD effect) { return (format.dwEffects & effect) != 0; };
        if (m_control.InsertField(field.get(), GetFaceName(format), format.yHeight, has(CFE_BOLD), has(CFE_ITALIC),
                                  has(CFE_UNDERLINE), has(CFE_STRIKEOUT), true))
            field.release(); // the list of the state has taken it
    }

    ZOxSceneDoc& m_document;
    KYxString& m_text;
    QVxFieldList m_fields;
    PkDbDatabase m_database{KYxComponent::Of(m_document.GetTQuDb())->GetFragment()}; // of copied values
    CMTextEditorState m_state;
    QVxStubRichEditOwnerIF m_owner{this, &m_state};
    CPelmTextEdit m_control;
    CMTextEditorDialog m_editor{&m_owner, &m_control};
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
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const TQuRef<KYxPart> part =
            document ? TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())) : TQuRef<KYxPart>();
        if (!part)
            return L"There is no part.";
        const std::wstring& name = parameters.Parameter(0);
        const TQuOwned<KYxString> draft(TQuNew<KYxString>(document->GetTQuDb().TransientSegment()));
        if (const TQuRef<KYxString> note = KYxNotes::Find(*part, name))
            draft->SetFormattedText(note->GetFormattedText());
        const bool isAccepted = NoteDlg(*document, *draft).DoModal() == IDOK;
        const KYxFormattedText text = draft->GetFormattedText();
        if (!isAccepted)
            return {};
        QVxNoteReq request(*document, name, text);
        const JAxResult result = document->ProcessChangeRequest(request);
        return result.IsError() ? result.GetString() : std::wstring();
    }
} noteCommand;

} // namespace
