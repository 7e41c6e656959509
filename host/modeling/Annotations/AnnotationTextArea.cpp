// Opens the text of an annotation in the text formatting dialog. The annotation shows what is typed.
#include "Annotations/AnnotationDialog.h"
#include "Annotations/Resources.h"
#include "Command/Text/3daTextFormaterPreviewEngine.h"
#include "Command/Text/EditUIUtil.h"
#include "Command/Text/Resources.h"
#include "QvSrv/Annotation/AnnotationReqs.h"
#include "QvSrv/Style/FontUtil.h"
#include "Text/PlainText.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/LeaderTextState.h"
#include "ky/Component/Component.h"
#include "tqu/Owned.h"

namespace {
// The result tells the caller whether there is something to apply: EditAnnotationCommand calls
// Apply, and MakeAnnotation makes a new annotation, only after true. So each way out below must
// choose between the two.
const AnnotationDialog textDialog(ZExLeaderTextState::_GetMeta(), [](AnnotationEdit& edit) {
    ZOxSceneDoc& document = edit.GetDocument();
    const auto draft = edit.GetDraft<ZExLeaderTextState>();
    const auto makeString = [&] {
        TQuOwned<KYxString> string(TQuNew<KYxString>(document.GetTQuDb().TransientSegment()));
        draft->FillString(*string);
        return string;
    };
    // Two separate strings from the same draft: the dialog edits one, while the other keeps the
    // text as it was for the comparison at the end.
    const TQuOwned<KYxString> before = makeString(), text = makeString();
    const int plainFont = QVxFontUtil::GetFontId(*draft->GetTextStyle(), document);
    // Only a plain text takes the font of the draft's style as its default. The style that the
    // dialog gets is then looked up by that default font, so this has to come first.
    if (IsPlainText(*text))
        text->SetDefaultFont(plainFont);

    edit.ShowModel();
    QVx3daTextEditUpdateHelper helper;
    const auto preview = MakeCounted<QVx3daTextFormaterTransactPreviewEngine>(&helper, edit.GetAnnotation());
    const auto style = MakeCounted<ZExTextStyleWrapper>(
        TQuRef<TQuIDed>(QVxFontUtil::GetTextStyle(text->GetDefaultFont(), document)), -1);
    KYxUnitDisplaySettings units =
        KYxComponent::Of(*edit.GetAnnotation())->GetFragment()->GetUnitManager()->DisplaySettings();
    units.trailingZeros = true; // 10 and 10.00 don't mean the same to a workshop
    PresetsSupportContext presets{.presetsId = L"AnnotationText",
                                  .controls = {IDC_TEXT_AREA, IDC_TEXT_COLOR},
                                  .currentId = draft->GetPreset().id,
                                  .currentName = draft->GetPreset().name,
                                  .hasNoDimensionValueField = true};
    if (QVx3daEditUIUtil::LaunchTextFormaterDlg(style, text, units, &document, true, true, nullptr, preview.get(),
                                                edit.GetPropertySources(), &presets) != IDOK)
        return false;
    // A new annotation without text is not made, hence false. An existing one is deleted instead,
    // and that request needs true to be carried out.
    if (IsBlank(*text)) { // nobody could find it in the view
        if (edit.IsNew())
            JAxResult(MSG_NOTE_WITHOUT_TEXT).PostResult(); // Enter in a field has confirmed the dialog
        else
            edit.SetRequest(MakeCounted<QVx3daDeleteRequest>(edit.GetAnnotation()));
        return !edit.IsNew();
    }
    // Read before RememberPreset, which is handed the draft: afterwards the old preset could no
    // longer be compared.
    const KYxPresetAttribute preset = draft->GetPreset();
    QVx3daEditUIUtil::RememberPreset(*draft, presets.currentId, presets.currentName);
    const bool isTextChanged = IsTextChanged(*text, *before, plainFont);
    if (isTextChanged)
        draft->TakeString(*text);
    // OK without a change of text or preset counts as nothing to do. Another preset with the same
    // text is still a change.
    return isTextChanged || preset != draft->GetPreset();
});
} // namespace
