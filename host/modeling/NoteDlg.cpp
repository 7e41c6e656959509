// A dialog in which a note of the part is written: text with formats, fractions, and values of parameters.
#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmTextEdit.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "JAxShared/TextCommand.h"
#include "MFC/Dialog.h"
#include "QvSrv/Dimension/StringUtil.h"
#include "QvSrv/Text/NoteReq.h"
#include "Resources.h"
#include "Windows/Gdi.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Notes.h"
#include "tqu/Owned.h"

namespace {

// Load puts the text into the control line by line, and OnOK writes the control's content back.
// The caller owns the text and decides what becomes of it.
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
        // Pins the sum of the flags: a change to one of them stops the build until this number is
        // changed as well.
        static_assert(kBehaviors == 0x10000377);
        m_control.SetAllowedBehaviors(kBehaviors);
    }

    BOOL OnInitDialog() override
    {
        // Comes first, since it runs DoDataExchange, which ties m_control to its window; the calls
        // on the control below need one.
        CDialog::OnInitDialog();
        QVxRichEditUtil::InitializeRichEditControlTextStyle(m_control, {}, &m_document, 1);
        const CStyleInfoEntry style = QVxRichEditUtil::GetTextStyleInfo(&m_document, m_state.GetStyle());
        // MakeFormat reads this default back for text without a font of its own, so it's set
        // before Load.
        m_control.SetDefaultCharFormat(QVxRichEditUtil::BuildCharFormat(style.typeface, m_state.GetInitialTwipSize(), 0,
                                                                        0, 0, DEFAULT_CHARSET, false));
        QVxRichEditUtil::InitializeRichEditControlColors(m_control, {}, true);
        Load();
        m_control.SetFocus();
        // FALSE tells Windows that the focus has been set here.
        return FALSE;
    }

    void OnInsert()
    {
        CString name;
        GetDlgItemText(IDC_NOTE_PARAMETER, name);
        const TQuRef<KYxFragment> fragment = KYxComponent::Of(m_document.GetTQuDb())->GetFragment();
        const TQuRef<KYxScalar> parameter = TQuRefCast<KYxScalar>(fragment->FindVariable(name));
        // An unknown name and a place that takes no field are answered alike, with a beep and the
        // text as it was.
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
        // With at least one object in the text, the alignment of the state is put in front, so 1
        // gives \A1; before the rest. Load hands the alignment back to the state from the
        // StackAlignment token.
        if (m_control.GetIRichEditOle()->GetObjectCount() > 0 && !QOBxAutostackingOverrides::Get().Active())
            m_text.SetFormattedValue(L"\\A" + std::to_wstring(m_state.GetVerticalAlignment()) + L";" +
                                     m_text.GetOriginalValue());
        CDialog::OnOK();
    }

    // Expects at least one line, and at least one fragment in each, as the last fragment gives the
    // format for the line break and for what follows the text.
    void Load()
    {
        // Both guards last to the end of the function, and so cover the replacing of the stacks
        // too.
        const RichEditBusy busy(m_control);
        const IgnoredEditorChanges ignored(&m_editor);
        for (const QOBxToken& token : QOBxParser::Parse(m_text.GetOriginalValue()))
            if (token.kind == QOBxToken::StackAlignment)
                m_state.SetVerticalAlignment(token.number);
        const auto lines = QVxStringUtil::GetDialogLineFrags(m_text, &m_document);
        for (size_t i = 0; i < lines.size(); ++i) {
            m_control.SetNumberingFromDataType(PFN_NONE, true); // the line before may have one
            // Clearing the number means that a line without numbering ends the list, and the next
            // numbered line starts anew.
            m_numberBefore = std::exchange(m_number, {});
            for (const RichStringFrag& fragment : lines[i])
                Load(fragment);
            // Breaks stand between lines only, so three lines get two.
            if (i + 1 < lines.size())
                InsertText(L"\r", MakeFormat(lines[i].back()));
        }
        const int32_t end = int32_t(m_control.GetTextLengthEx());
        m_control.SetCharFormat({end, end}, MakeFormat(lines.back().back())); // what is typed there
        // Needs the marked text of all stacks in place, so it runs after the last line.
        CMTextEditorDialog::ReplaceStackStringsWithObjects(m_control);
        m_control.SetSel(0, 0);
        // Otherwise the user could undo the loading itself.
        m_control.EmptyUndoBuffer();
    }

    // The height of a fragment counts only together with its face; without a face, both come from
    // the control's default. A fragment's height is converted to twips, while the default's is in
    // twips already.
    CHARFORMAT2W MakeFormat(const RichStringFrag& fragment, bool isStackMarker = false) const
    {
        const DWORD effects = (fragment.isBold ? CFE_BOLD : 0u) | (fragment.isItalic ? CFE_ITALIC : 0u) |
                              (fragment.isUnderlined ? CFE_UNDERLINE : 0u) |
                              (fragment.isStruckOut ? CFE_STRIKEOUT : 0u);
        CHARFORMAT2W usual;
        m_control.GetDefaultCharFormat(usual);
        const bool hasFont = !fragment.face.empty();
        return QVxRichEditUtil::BuildCharFormat(hasFont ? CString(fragment.face) : CString(GetFaceName(usual)),
                                                hasFont ? m_state.UnitsToTwips(fragment.height, true) : usual.yHeight,
                                                effects, m_state.GetInitialColor(), 0, DEFAULT_CHARSET, isStackMarker);
    }

    void Load(const RichStringFrag& fragment)
    {
        // A fragment that BuildFieldInfo makes nothing of is plain text, so that branch stands
        // last.
        if (fragment.type == RichStringFrag::Numbering)
            LoadNumbering(fragment.numbering);
        else if (fragment.type == RichStringFrag::Stack)
            InsertStack(fragment);
        else if (auto field = QVxRichEditUtil::BuildFieldInfo(m_text, fragment))
            Insert(std::move(field), MakeFormat(fragment));
        else
            InsertText(fragment.text, MakeFormat(fragment));
    }

    // As text between two marks, of which an object is made later.
    void InsertStack(const RichStringFrag& fragment)
    {
        constexpr int kMarkLength = 2;
        // A text of 9 characters is cut into 2, 5 and 2. Only the outer two get the format of a
        // mark.
        const CString text = QOBxParser::BuildStackedCharToken(fragment.stack, false, QOBxParser::StackMarked);
        InsertText(text.Left(kMarkLength), MakeFormat(fragment, true));
        InsertText(text.Mid(kMarkLength, text.GetLength() - 2 * kMarkLength), MakeFormat(fragment));
        InsertText(text.Right(kMarkLength), MakeFormat(fragment, true));
    }

    // A list may begin with any number; what follows in it counts on.
    void LoadNumbering(const TextEditorNumbering& numbering)
    {
        m_number = numbering;
        // Lines numbered 3, 4 and 7 with one type start at 3, 3 and 7: 4 follows on 3, but 7 isn't
        // 4 + 1.
        if (numbering.type != m_numberBefore.type || numbering.number != m_numberBefore.number + 1)
            m_listStart = numbering.number;
        m_control.SetNumberingFromDataType(numbering.type, true);
        PARAFORMAT2 format;
        // Only the start is applied; the mask keeps the other fields, which are not filled in, out
        // of it.
        format.dwMask = PFM_NUMBERINGSTART;
        format.wNumberingStart = uint16_t(m_listStart);
        m_control.SetParaFormat(format);
    }

    // At the end.
    void InsertText(const CString& text, const CHARFORMAT2W& format)
    {
        // The format is set on the empty selection at the end, so it holds for the text put in
        // there and leaves what stands before alone.
        const long start = m_control.GetTextLengthEx();
        m_control.SetSel(start, start);
        m_control.SetSelectionCharFormat(format);
        m_control.ReplaceSel(text.c_str());
    }

    void Insert(std::unique_ptr<KYxTextField> field, const CHARFORMAT2W& format)
    {
        const auto has = [&](DWORD effect) { return (format.dwEffects & effect) != 0; };
        // If the control refuses the field, the pointer still owns it and deletes it.
        if (m_control.InsertField(field.get(), GetFaceName(format), format.yHeight, has(CFE_BOLD), has(CFE_ITALIC),
                                  has(CFE_UNDERLINE), has(CFE_STRIKEOUT), true))
            field.release(); // the list of the state has taken it
    }

    ZOxSceneDoc& m_document;
    KYxString& m_text;
    QVxFieldList m_fields;
    // Its initialiser uses m_document, which therefore has to be declared above it.
    PkDbDatabase m_database{KYxComponent::Of(m_document.GetTQuDb())->GetFragment()}; // of copied values
    CMTextEditorState m_state;
    QVxStubRichEditOwnerIF m_owner{this, &m_state};
    CPelmTextEdit m_control;
    CMTextEditorDialog m_editor{&m_owner, &m_control};
    TextEditorNumbering m_number, m_numberBefore; // of the line that is loaded, and of the one before it
    int m_listStart = 1;
};

BEGIN_MESSAGE_MAP(NoteDlg, CDialog)
ON_BN_CLICKED(IDC_NOTE_INSERT, OnInsert)
ON_NOTIFY(kNotifyStackProperties, IDC_NOTE_TEXT, OnStackProperties)
END_MESSAGE_MAP()

class NoteCommand : public JAxTextCommand
{
public:
    NoteCommand() : JAxTextCommand(L"Note", L"Writes a note of the part.\r\nUsage: Note <name>") {}

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const TQuRef<KYxPart> part =
            document ? TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())) : TQuRef<KYxPart>();
        if (!part)
            return L"There is no part.";
        const std::wstring& name = parameters.Parameter(0);
        // Editing happens on this draft, so the note itself changes only through the request
        // below, and a cancelled dialog leaves nothing behind.
        const TQuOwned<KYxString> draft(TQuNew<KYxString>(document->GetTQuDb().TransientSegment()));
        if (const TQuRef<KYxString> note = KYxNotes::Find(*part, name))
            draft->SetFormattedText(note->GetFormattedText());
        const bool isAccepted = NoteDlg(*document, *draft).DoModal() == IDOK;
        const KYxFormattedText text = draft->GetFormattedText();
        if (!isAccepted)
            return {};
        QVxNoteReq request(*document, name, text);
        const JAxResult result = document->ProcessChangeRequest(request);
        // Empty stands for success, as it does for a cancelled dialog.
        return result.IsError() ? result.GetString() : std::wstring();
    }
} noteCommand;

} // namespace
