// Opens the text of a sketch in the text formatting dialog. The sketch shows what is typed, and a request writes it.
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Command/Text/TextFormaterPreviewEngine.h"
#include "KU/SelectionSet.h"
#include "MFC/App.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Text/NoteReq.h"
#include "QvSrv/Text/Resources.h"
#include "QvSrv/Text/TextProperties.h"
#include "Scene/Sketch/Resources.h"
#include "Text/PlainText.h"
#include "Text/Resources.h"
#include "Text/SketchTextDialog.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "Ze/Annotation/StringUtil.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "tqu/Owned.h"
#include "tqu/Stream.h"

namespace {

// Takes the shown look instead of the stored one, so hasBox agrees with the box the text really
// has. IsTextChanged compares with the same shown look, so a fresh copy does not count as changed
// for its box.
void Copy(const KYxString& from, KYxString& to)
{
    to.SetFormattedText(from.GetFormattedText());
    to.SetLook(GetShownLook(from));
    to.SetRotationAngle(from.GetRotationAngle());
}

// The letters stay where they are.
JAxResult SetHasBox(KYxString& text, bool hasBox)
{
    // A text that has a box already keeps the size of that box.
    if (hasBox == text.HasBox())
        return {};
    // The lower left corner of the first placed piece. A text without pieces gives the origin, so
    // if it has none before and after the change, the move is zero.
    const auto getStart = [&] {
        const std::vector<QVxStringUtil::PlacedPiece> pieces = QVxStringUtil::Place(text);
        return pieces.empty() ? PkGePoint3d() : pieces.front().lowerLeft;
    };
    // Start and size have to be taken before SetSize, which changes the layout they are measured
    // from.
    const PkGePoint3d start = getStart();
    const PkGePoint3d size = QVxStringUtil::GetLocalBBox(text).Max();
    // The new box reaches to the upper corner of the letters as they are now. A zero size takes
    // the box away.
    text.SetSize(hasBox ? PkGeVector2d{size.x, size.y} : PkGeVector2d{});
    // The way back to the old place. If the first piece was at (1, 2) and is now at (1, 2.3),
    // moved is (0, -0.3), and dragging the text's point by that much puts the letters back where
    // they were.
    const PkGeVector3d moved = start - getStart();
    const TQuRef<KYxPoint2> point = text.GetConstraint()->GetPoint();
    return text.GetPlanarSketch()->Drag(point, point->GetPosition() + PkGeVector2d{moved.x, moved.y});
}

// Carries the new text as two strings: a transcript of the formatted value, and a form with the
// look and the rotation angle. _Execute works from these alone and never sees the draft.
class FormatTextReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(FormatTextReq)

public:
    FormatTextReq() : ZOxChangeRequest(MSG_FORMAT_TEXT, TQU_CHANGES_MODEL) {}
    FormatTextReq(const ZOxSceneDoc& document, const TQuRef<KYxString>& text, const KYxString& draft) : FormatTextReq()
    {
        m_text = text;
        m_value = QVxTextTranscript::Write(draft.GetFormattedText(), document);
        // The order of look and angle has to be the same as in the reader of _Execute.
        TQuWriter writer(document.GetTQuDb().MainSegment());
        writer(draft.GetLook(), draft.GetRotationAngle());
        m_form = FromUtf8(writer.Text());
    }

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        if (!m_text)
            return JAxResult(MSG_QV_OBJECT_GONE);
        KYxFormattedText value;
        KYxTextLook look;
        double angle = 0;
        const std::string form = ToUtf8(m_form);
        TQuReader reader(document->GetTQuDb().MainSegment(), form);
        reader(look, angle);
        // Both strings are read completely before the text is touched, so a broken argument leaves
        // the model as it was. Anything left over behind the angle counts as broken too.
        if (reader.HasFailed() || !reader.IsAtEnd() || !QVxTextTranscript::Read(m_value, *document, value))
            return JAxResult(MSG_QV_BROKEN_TEXT, {m_text->GetName()});
        m_text->SetFormattedText(value);
        m_text->SetLook(look);
        m_text->SetRotationAngle(angle);
        QVxTextProperties::Update(*m_text, document->GetTQuDb());
        // Comes after the value, look and angle are set, because the size of a new box is measured
        // from the letters in their new form.
        if (const JAxResult result = SetHasBox(*m_text, look.hasBox); result.IsError())
            return result;
        // A text that belongs to no sketch has no component to update here.
        const TQuRef<KYxPlanarSketch> sketch = m_text->GetPlanarSketch();
        return sketch ? KYxComponent::Of(*sketch)->Update() : JAxResult();
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override
    {
        arguments(L"Text", m_text);
        arguments(L"Value", m_value);
        arguments(L"Form", m_form);
    }

private:
    TQuRef<KYxString> m_text;
    std::wstring m_value, m_form;
};
IMPLEMENT_CHANGE_REQUEST(FormatTextReq, ZOxChangeRequest, L"FormatText")

// Shows the edited text in place of that of the sketch.
class TextPreview : public QVxITextFormaterPreviewUpdateHelper
{
public:
    TextPreview(ZOxSceneDoc& document, const TQuRef<KYxString>& text) : m_document(document), m_text(text) {}

    TQuRef<KYxInstance> CreateComputeInstance(QVxTextFormater*) override { return m_text; }
    void UpdateComputeInstance(QVxTextFormater* formater, const TQuRef<KYxInstance>&) override
    {
        // As a part of the preview's transaction it makes no undo step.
        FormatTextReq request(m_document, m_text, *formater->GetString());
        // Apply sends the same kind of request, so what the preview shows and what is finally
        // written come about in the same way.
        m_document.ProcessChangeRequest(request);
        KAxDocUtil::UpdateViews();
    }

private:
    ZOxSceneDoc& m_document;
    TQuRef<KYxString> m_text;
};

// Edits a draft in the transient segment, while the text of the model changes through requests
// only. It is a command target because the dialog reports its events to it.
class TextEditor : public CCmdTarget
{
    DECLARE_MESSAGE_MAP()

public:
    TextEditor(ZOxSceneDoc& document, const TQuRef<KYxString>& text)
        : m_document(document), m_text(text), m_draft(TQuNew<KYxString>(document.GetTQuDb().TransientSegment()))
    {
        Copy(*text, *m_draft);
        // A plain text names no font, so the draft gets the plain one as its default.
        // IsTextChanged later takes the codes of this font out again before it compares.
        if (IsPlainText(*text))
            m_draft->SetDefaultFont(GetPlainFont(*text, document));
    }

    // The helper and the preview engine are declared before the dialog, so they are destroyed
    // after it. The options hold the engine as a bare pointer.
    void Run()
    {
        const SmartPtr<TextPreview> helper = MakeCounted<TextPreview>(m_document, m_text);
        const auto preview = MakeCounted<QVxTextFormaterTransactPreviewEngine>(helper.get(), m_text);
        QVxTextFormaterOptions options;
        options.sources = QVxTextFormaterOptions::NamesModel;
        options.shown = QVxTextFormaterOptions::OffersLayerColor;
        options.styleFont = m_draft->GetDefaultFont();
        options.fontSizes = GetSketchTextSizes(m_document);
        options.parameterSources = {{m_document.GetYAZxRep(), PartComponent}};
        options.offersRotation = true;
        options.preview = preview.get();

        QVxCharInfo symbols;
        FillSymbols(symbols);
        QVxTextFormater dialog(m_draft, &m_document, symbols, std::move(options), nullptr, this);
        dialog.SetUseItalicizeSymbolsFlag(true);
        dialog.SetTextStyle(QVxFontUtil::GetTextStyle(m_draft->GetDefaultFont(), m_document));
        dialog.RestoreBehavior(QVxTextFormater::AnyAngle | QVxTextFormater::Apply | QVxTextFormater::Hyperlinks |
                               kAllowCustomMenu);
        for (const int category : {QVxTextFormater::DrawingInfo, QVxTextFormater::Sheet, QVxTextFormater::SheetMetal})
            dialog.EnablePropertyCategory(category, false); // there is no drawing, and no flat pattern
        dialog.SetupTextFieldPresetData();
        dialog.SetPresetContext(std::make_unique<PresetsSupportContext>(
            PresetsSupportContext{.presetsId = L"SketchText",
                                  .controls = {IDC_TEXT_AREA, IDC_TEXT_ROTATION, IDC_TEXT_COLOR},
                                  .hasNoDimensionValueField = true}));
        // A blank draft that is confirmed with OK deletes the text, since an invisible one could
        // not be selected again.
        if (dialog.DoModal() == IDOK && m_text) // a step may have taken it away meanwhile
            IsBlank(*m_draft) ? DeleteText(m_document, m_text) : Apply();
    }

private:
    // Runs after OK and also whenever the dialog reports ID_TEXT_APPLIED. It tests for a blank
    // draft itself, because in the second case the text must not be emptied while the dialog is
    // still open. An unchanged draft sends no request.
    void Apply()
    {
        if (IsBlank(*m_draft) || !IsTextChanged(*m_draft, *m_text, GetPlainFont(*m_text, m_document)))
            return;
        FormatTextReq request(m_document, m_text, *m_draft);
        if (const JAxResult result = m_document.ProcessChangeRequest(request); result.IsError())
            AfxMessageBox(result.GetString());
        else
            Copy(*m_text, *m_draft); // the model's fonts may have other numbers
    }

    ZOxSceneDoc& m_document;
    const TQuRef<KYxString> m_text;
    const TQuOwned<KYxString> m_draft;
};

// Connects the event of the open dialog to the same Apply that Run calls after OK.
BEGIN_MESSAGE_MAP(TextEditor, CCmdTarget)
ON_FRAMEWORK_EVENT(ID_TEXT_APPLIED, Apply)
END_MESSAGE_MAP()

// Of the text that is selected.
class FormatTextCommand : public ZOxCommandSupport
{
public:
    FormatTextCommand() : ZOxCommandSupport(ID_EDIT_SKETCH_TEXT) {}

    void OnCommand() override
    {
        // The selection belongs to the active document, but the text is edited in the server
        // document that goes with it. If the first selected object is no sketch text, nothing
        // happens.
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const auto selection =
            document ? DynamicCast<QVxSketchTextSelection>(document->GetPreSelectionSet()->GetFirst()) : nullptr;
        if (const auto text = selection ? TQuRefCast<KYxString>(selection->GetNode()) : nullptr)
            TextEditor(*KAxDocUtil::GetServerDocument(document), text).Run();
    }
} s_formatTextCommand;

} // namespace
