// Texts that run along a line, a circle or an arc of a sketch: a dialog writes them, and a request puts them into the
// model.
#include "Command/Text/GeometryTextFormater.h"
#include "Command/Text/Resources.h"
#include "JAxShared/TextCommand.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/App.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Text/NoteReq.h"
#include "QvSrv/Text/Resources.h"
#include "QvSrv/Text/TextProperties.h"
#include "Scene/Sketch/Resources.h"
#include "Text/PlainText.h"
#include "Text/Resources.h"
#include "Text/SketchTextDialog.h"
#include "Util/DialogUtil.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/DocUtil.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "tqu/Owned.h"
#include "tqu/Stream.h"

namespace {

// Empty for curves along which no text can run.
TQuRef<KYxCurve2> FindPath(const TQuRef<KYxCurve2>& curve)
{
    // The casts only test the type, and the curve itself is returned. GetLength relies on this
    // choice, as it measures the speed at one point only.
    return TQuRefCast<KYxLine2>(curve) || TQuRefCast<KYxArc2>(curve) ? curve : nullptr;
}

// The length is the parameter interval times the speed at its start. With a speed of 2 over an
// interval from 0 to 1.5 it is 3. Geometry that is no curve gives 0.
double GetLength(const KYxCurve2& path)
{
    const auto geometry = path.GetGeometry();
    const auto* curve = dynamic_cast<const PkGeCurve3d*>(geometry.get());
    if (!curve)
        return 0;
    double start = 0, end = 0;
    curve->getInterval(start, end);
    return (end - start) * curve->evalDerivative(start).length(); // which is the same all along lines and arcs
}

// Writes a new text, or one that is there already.
class TextAlongReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(TextAlongReq)

public:
    TextAlongReq() : ZOxChangeRequest(MSG_TEXT_ALONG, TQU_CHANGES_MODEL) {}
    TextAlongReq(ZOxSceneDoc& document, const TQuRef<KYxString>& text, const TQuRef<KYxCurve2>& curve,
                 const KYxString& draft)
        : TextAlongReq()
    {
        m_text = text;
        m_curve = curve;
        m_value = QVxTextTranscript::Write(draft.GetFormattedText(), document);
        // Look and path are written in the order in which _Execute reads them.
        TQuWriter writer(document.GetTQuDb().MainSegment());
        writer(draft.GetLook(), draft.GetPath());
        m_form = FromUtf8(writer.Text());
    }

    // Empty until _Execute has accepted its arguments; afterwards the text that was changed or
    // created.
    const TQuRef<KYxString>& GetWritten() const { return m_written; }

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        // The curve is required for old and new texts alike, whereas an empty m_text just means
        // that a new one is to be made.
        if (!m_curve)
            return JAxResult(MSG_QV_OBJECT_GONE);
        KYxFormattedText value;
        KYxTextLook look;
        KYxTextPath path;
        const std::string form = ToUtf8(m_form);
        TQuReader reader(document->GetTQuDb().MainSegment(), form);
        reader(look, path);
        // Everything is read before a text is created or changed, so broken arguments leave no
        // half-written text on the curve. A new text has no name yet, and the message gets an
        // empty one.
        if (reader.HasFailed() || !reader.IsAtEnd() || !QVxTextTranscript::Read(m_value, *document, value))
            return JAxResult(MSG_QV_BROKEN_TEXT, {m_text ? m_text->GetName() : std::wstring()});

        constexpr double kHeight = 0.35; // of letters without a font
        // A text that exists is changed in place and stays the same object; only without one is a
        // new text created along the curve.
        m_written = m_text ? m_text : KYxString::CreateAlong(m_curve, kHeight);
        // Moves an existing text to the newly picked curve. A text just created is expected to be
        // on it already.
        if (m_written->GetCurve() != m_curve)
            m_written->SetCurve(m_curve);
        m_written->SetFormattedText(value);
        m_written->SetLook(look);
        m_written->SetPath(path);
        QVxTextProperties::Update(*m_written, document->GetTQuDb());
        return KYxComponent::Of(*m_curve)->Update();
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override
    {
        // Optional because a request for a new text has none to name. The other arguments are
        // needed in both cases.
        arguments.Optional(L"Text", m_text);
        arguments(L"Line", m_curve);
        arguments(L"Value", m_value);
        arguments(L"Form", m_form);
    }

private:
    TQuRef<KYxString> m_text; // empty for a new one
    TQuRef<KYxCurve2> m_curve;
    std::wstring m_value, m_form;
    TQuRef<KYxString> m_written;
};
IMPLEMENT_CHANGE_REQUEST(TextAlongReq, ZOxChangeRequest, L"TextAlong")

// Runs the dialog for one text, and picks curves for it.
class TextAlongEditor : public CCmdTarget, private ZOxSelectionSetObserver
{
    DECLARE_MESSAGE_MAP()

public:
    // An empty text means that a new one is to be written: then there is no curve until the user
    // picks one, and the draft stays as it was created.
    TextAlongEditor(ZOxSceneDoc& document, const TQuRef<KYxString>& text)
        : m_document(document), m_text(text), m_curve(text ? text->GetCurve() : nullptr),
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
                                                     .fontSizes = GetSketchTextSizes(m_document),
                                                     .givesFontsWidthFactor = true,
                                                     .isClockwise = path.isClockwise,
                                                     .isOutside = path.isOutside,
                                                     .offset = path.offset,
                                                     .startAngle = path.startAngle};
        QVxCharInfo symbols;
        FillSymbols(symbols);
        QVxGeometryTextFormater dialog(m_draft, &m_document, symbols, options, nullptr, this);
        dialog.SetTextStyle(QVxFontUtil::GetTextStyle(m_draft->GetDefaultFont(), m_document));
        // UseCurve reaches the select button through this pointer, so it has to be set first. The
        // dialog is local to Run, so the pointer is good only until Run returns.
        m_dialog = &dialog;
        // A text that exists brings its curve along, so the dialog starts with the length set and
        // the select button filled. For a new text this does nothing.
        UseCurve();
        const bool isAccepted = dialog.DoModal() == IDOK;
        // The dialog can close while the user is still picking. The observer has to be removed
        // before this object goes away.
        StopPicking();
        // A blank draft deletes a text that is in the model. For a new one there is nothing to
        // delete, and Apply returns without writing.
        if (isAccepted && m_text && IsBlank(*m_draft))
            DeleteText(m_document, m_text);
        else if (isAccepted)
            Apply();
    }

private:
    static constexpr UINT kPicked = 20161; // posted to this object

    void UseCurve()
    {
        if (!m_curve)
            return;
        KYxTextLook look = m_draft->GetLook();
        look.fitStart = 0;
        look.fitEnd = GetLength(*m_curve);
        m_draft->SetLook(look);
        m_dialog->GetSelectButton().SetFilledState(true);
    }

    void Apply()
    {
        if (IsBlank(*m_draft))
            return;
        // Offset, start angle and the two directions are read from the dialog only here, so this
        // has to precede the comparison and the request.
        m_draft->SetPath(
            {m_dialog->GetOffsetDistance(), m_dialog->GetStartAngle(), m_dialog->IsClockwise(), m_dialog->IsOutside()});
        // Nothing is sent if curve, value, look and path are all as in the model. That also covers
        // OK right after an update that has already been written.
        if (m_text && m_text->GetCurve() == m_curve && m_text->GetFormattedText() == m_draft->GetFormattedText() &&
            m_text->GetLook() == m_draft->GetLook() && m_text->GetPath() == m_draft->GetPath())
            return;
        // If no curve has been picked yet, the request refuses with an error, which is shown
        // below.
        const auto request = MakeCounted<TextAlongReq>(m_document, m_text, m_curve, *m_draft);
        const JAxResult result = m_document.ProcessChangeRequest(*request);
        // After success the written text is kept, so the next Apply changes it instead of creating
        // a second one.
        if (result.IsError())
            AfxMessageBox(result.GetString());
        else
            m_text = request->GetWritten();
    }

    // Picking lasts as long as the select button has the focus: it starts when the focus arrives
    // there and stops when it moves to another control.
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
        // The pick command is started first, and its selection set is watched from then on. OnAdd
        // hears what the user picks.
        JAxTextCommand::Run(L"Pick 0 curves");
        m_picked = GetShown().GetSelectionSetMgr()->Get(L"PickSelectionSet", true);
        m_picked->AddObserver(this);
    }

    // Can be called at any time, since an empty m_picked means that no picking is going on. It is
    // cleared before the command is cancelled, so a nested call would return at once.
    void StopPicking()
    {
        if (!m_picked)
            return;
        m_picked->RemoveObserver(this);
        m_picked = nullptr;
        ZOxDocUtil::CancelDynamicCommands(&GetShown());
    }

    // The work is posted instead of done here, because OnPicked removes this observer and cancels
    // the command, which should not happen in the middle of the set's own notification.
    void OnAdd(SmartPtr<ZOxSelection>) override { PostCommand(this, kPicked); }
    void OnAdd(SmartPtr<ZOxSelectionSet>) override { PostCommand(this, kPicked); }

    void OnPicked()
    {
        // Picking may have stopped between the post and this call, so m_picked can be empty again.
        const auto selection = m_picked ? DynamicCast<WUxCurveSelection>(m_picked->GetFirst()) : nullptr;
        const auto curve = selection ? FindPath(selection->GetCurve()) : nullptr;
        // Something that is no line or arc only causes a beep; picking goes on, and the former
        // curve stays.
        if (!curve) {
            MessageBeep(0);
            return;
        }
        m_curve = curve;
        // Ends the picking before the new curve is measured and the button is shown as filled and
        // released.
        StopPicking();
        UseCurve();
        m_dialog->GetSelectButton().SetDownState(false);
    }

    ZOxSceneDoc& m_document;
    TQuRef<KYxString> m_text; // empty until a new one is in the model
    TQuRef<KYxCurve2> m_curve;
    const TQuOwned<KYxString> m_draft;
    QVxGeometryTextFormater* m_dialog = nullptr; // while it runs
    SmartPtr<ZOxSelectionSet> m_picked;          // while the user picks
};

// The dialog's updates write the text while it is still open, through the same Apply as OK. The
// picked curve comes back as an event of this object's own.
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
                         L"Writes a text that runs along a line or an arc of the sketch in a dialog: 4158 picks it, "
                         L"4122 is the offset, 4270 shows the text.\r\nUsage: Along")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"There is no document.";
        // The empty reference makes the editor start a new text.
        TextAlongEditor(*document, {}).Run();
        return {};
    }
} s_alongCommand;

// Of the text that is selected.
class EditTextAlongCommand : public ZOxCommandSupport
{
public:
    EditTextAlongCommand() : ZOxCommandSupport(ID_EDIT_GEOMETRY_TEXT) {}

    void OnCommand() override
    {
        // The selection is that of the active document, while the editor gets the server document
        // that belongs to it. Without a selected sketch text the command does nothing.
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const auto selection =
            document ? DynamicCast<QVxSketchTextSelection>(document->GetPreSelectionSet()->GetFirst()) : nullptr;
        if (const auto text = selection ? TQuRefCast<KYxString>(selection->GetNode()) : nullptr)
            TextAlongEditor(*KAxDocUtil::GetServerDocument(document), text).Run();
    }
} s_editTextAlongCommand;

} // namespace
