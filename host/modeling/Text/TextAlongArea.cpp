// Texts that run along a line of a sketch: a dialog writes them, and a request puts them into the model.
#include "Command/Text/Resources.h"
#include "Command/Text/GeometryTextFormater.h"
#include "JAxShared/TextCommand.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/App.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Selection/SketchGeomSelections.h"
#include "QvSrv/Selection/SketchTextSelection.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Text/NoteReq.h"
#include "QvSrv/Text/Resources.h"
#include "QvSrv/Text/TextProperties.h"
#include "Resources.h"
#include "SketchTextDialog.h"
#include "Scene/Sketch/Resources.h"
#include "Util/DialogUtil.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/CommandSupport.h"
#include "ZOUI/DocUtil.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "tqu/Owned.h"
#include "tqu/Stream.h"

namespace {

// Writes a new text, or one that is there already.
class TextAlongReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(TextAlongReq)

public:
    TextAlongReq() : ZOxChangeRequest(MSG_TEXT_ALONG, TQU_CHANGES_MODEL) {}
    TextAlongReq(ZOxSceneDoc& document, const TQuRef<KYxString>& text, const TQuRef<KYxLine2>& line,
                 const KYxString& draft)
        : TextAlongReq()
    {
        m_text = text;
        m_line = line;
        m_value = QVxTextTranscript::Write(draft.GetFormattedText(), document);
        TQuWriter writer(document.GetTQuDb().MainSegment());
        writer(draft.GetLook(), draft.GetPath());
        m_form = FromUtf8(writer.Text());
    }

    const TQuRef<KYxString>& GetWritten() const { return m_written; }

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        if (!m_line)
            return JAxResult(MSG_QV_OBJECT_GONE);
        KYxFormattedText value;
        KYxTextLook look;
        KYxTextPath path;
        const std::string form = ToUtf8(m_form);
        TQuReader reader(document->GetTQuDb().MainSegment(), form);
        reader(look, path);
        if (reader.HasFailed() || !reader.IsAtEnd() || !QVxTextTranscript::Read(m_value, *document, value))
            return JAxResult(MSG_QV_BROKEN_TEXT, {m_text ? m_text->GetName() : std::wstring()});

        constexpr double kHeight = 0.35; // of letters without a font
        m_written = m_text ? m_text : KYxString::CreateAlong(m_line, kHeight);
        if (m_written->GetLine() != m_line)
            m_written->SetLine(m_line);
        m_written->SetFormattedText(value);
        m_written->SetLook(look);
        m_written->SetPath(path);
        QVxTextProperties::Update(*m_written, document->GetTQuDb());
        return KYxComponent::Of(*m_line)->Update();
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override
    {
        arguments.Optional(L"Text", m_text);
        arguments(L"Line", m_line);
        arguments(L"Value", m_value);
        arguments(L"Form", m_form);
    }

private:
    TQuRef<KYxString> m_text; // empty for a new one
    TQuRef<KYxLine2> m_line;
    std::wstring m_value, m_form;
    TQuRef<KYxString> m_written;
};
IMPLEMENT_CHANGE_REQUEST(TextAlongReq, ZOxChangeRequest, L"TextAlong")

// Runs the dialog for one text, and picks lines for it.
class TextAlongEditor : public CCmdTarget, private ZOxSelectionSetObserver
{
    DECLARE_MESSAGE_MAP()

public:
    TextAlongEditor(ZOxSceneDoc& document, const TQuRef<KYxString>& text)
        : m_document(document), m_text(text), m_line(text ? text->GetLine() : nullptr),
          m_draft(TQuNew<KYxString>(document.GetTQuDb().TransientSegment()))
    {
        if (!text)
            return;
        m_draft->SetFormattedText(text->GetFormattedText());
        m_draft->SetLook(text->GetLook());
        m_draft->SetPath(text->GetPath());
    }

    void Run()
    {
        const KYxTextPath path = m_draft->GetPath();
        const QVxGeometryTextFormaterOptions options{.styleFont = m_draft->GetDefaultFont(),
                                                     .fontSizes = kSketchTextSizes,
                                                     .givesFontsWidthFactor = true,
                                                     .isClockwise = path.isClockwise,
                                                     .isOutside = path.isOutside,
                                                     .offset = path.offset,
                                                     .startAngle = path.startAngle};
        QVxCharInfo symbols;
        FillSymbols(symbols);
        QVxGeometryTextFormater dialog(m_draft, &m_document, symbols, options, nullptr, this);
        dialog.SetTextStyle(QVxFontUtil::GetTextStyle(m_draft->GetDefaultFont(), m_document));
        m_dialog = &dialog;
        UseLine();
        const bool isAccepted = dialog.DoModal() == IDOK;
        StopPicking();
        if (isAccepted)
            Apply();
    }

private:
    static constexpr UINT kPicked = 20161; // posted to this object

    void UseLine()
    {
        if (!m_line)
            return;
        KYxTextLook look = m_draft->GetLook();
        look.fitStart = 0;
        look.fitEnd = (m_line->GetEndPoint()->GetPosition() - m_line->GetStartPoint()->GetPosition()).length();
        m_draft->SetLook(look);
        m_dialog->GetSelectButton().SetFilledState(true);
    }

    void Apply()
    {
        m_draft->SetPath(
            {m_dialog->GetOffsetDistance(), m_dialog->GetStartAngle(), m_dialog->IsClockwise(), m_dialog->IsOutside()});
        if (m_text && m_text->GetLine() == m_line && m_text->GetFormattedText() == m_draft->GetFormattedText() &&
            m_text->GetLook() == m_draft->GetLook() && m_text->GetPath() == m_draft->GetPath())
            return;
        const auto request = MakeCounted<TextAlongReq>(m_document, m_text, m_line, *m_draft);
        const JAxResult result = m_document.ProcessChangeRequest(*request);
        if (result.IsError())
            AfxMessageBox(result.GetString());
        else
            m_text = request->GetWritten();
    }

    void OnFocusChanged(QVxDialogFocusChangeData* change)
    {
        if (change->GetNewFocus() == IDC_ALONG_SELECT)
            StartPicking();
        else if (change->GetOldFocus() == IDC_ALONG_SELECT)
            StopPicking();
    }

    // In whose views the user picks: a part may be edited in its assembly.
    ZOxSceneDoc& GetShown() const { return *KAxDocUtil::GetEditingDocument(&m_document); }

    void StartPicking()
    {
        JAxTextCommand::Run(L"Pick 0 curves");
        m_picked = GetShown().GetSelectionSetMgr()->Get(L"PickSelectionSet", true);
        m_picked->AddObserver(this);
    }

    void StopPicking()
    {
        if (!m_picked)
            return;
        m_picked->RemoveObserver(this);
        m_picked = nullptr;
        ZOxDocUtil::CancelDynamicCommands(&GetShown());
    }

    void OnAdd(SmartPtr<ZOxSelection>) override { PostCommand(this, kPicked); }
    void OnAdd(SmartPtr<ZOxSelectionSet>) override { PostCommand(this, kPicked); }

    void OnPicked()
    {
        const auto selection = m_picked ? DynamicCast<WUxCurveSelection>(m_picked->GetFirst()) : nullptr;
        const auto line = selection ? TQuRefCast<KYxLine2>(selection->GetCurve()) : nullptr;
        if (!line) {
            MessageBeep(0);
            return;
        }
        m_line = line;
        StopPicking();
        UseLine();
        m_dialog->GetSelectButton().SetDownState(false);
    }

    ZOxSceneDoc& m_document;
    TQuRef<KYxString> m_text; // empty until a new one is in the model
    TQuRef<KYxLine2> m_line;
    const TQuOwned<KYxString> m_draft;
    QVxGeometryTextFormater* m_dialog = nullptr; // while it runs
    SmartPtr<ZOxSelectionSet> m_picked;          // while the user picks
};

BEGIN_MESSAGE_MAP(TextAlongEditor, CCmdTarget)
ON_FRAMEWORK_EVENT(QVxGeometryTextFormater::Updated, Apply)
ON_FRAMEWORK_EVENT(QVxGeometryTextFormater::FocusChanged, OnFocusChanged)
ON_FRAMEWORK_EVENT(kPicked, OnPicked)
END_MESSAGE_MAP()

class AlongCommand : public JAxTextCommand
{
public:
    AlongCommand()
        : JAxTextCommand(L"Along",
                         L"Writes a text that runs along a line of the sketch in a dialog: 4158 picks the line, "
                         L"4122 is the offset, 4270 shows the text.\r\nUsage: Along")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"There is no document.";
        TextAlongEditor(*document, {}).Run();
        return {};
    }
} alongCommand;

// Of the text that is selected.
class EditTextAlongCommand : public ZOxCommandSupport
{
public:
    EditTextAlongCommand() : ZOxCommandSupport(ID_EDIT_GEOMETRY_TEXT) {}

    void OnCommand() override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const auto selection =
            document ? DynamicCast<QVxSketchTextSelection>(document->GetPreSelectionSet()->GetFirst()) : nullptr;
        if (const auto text = selection ? TQuRefCast<KYxString>(selection->GetNode()) : nullptr)
            TextAlongEditor(*KAxDocUtil::GetServerDocument(document), text).Run();
    }
} editTextAlongCommand;

} // namespace
