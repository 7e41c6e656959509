// Opens the text of an annotation in the text formatting dialog. The annotation shows what is typed.
#include "AnnotationDialog.h"
#include "Command/Text/Resources.h"
#include "QvSrv/Style/FontUtil.h"
#include "Scene/Annotation/EditUIUtil.h"
#include "Scene/Annotation/TextFormaterPreviewEngine.h"
#include "Text/PlainText.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/LeaderTextState.h"
#include "ky/Component/Component.h"
#include "tqu/Owned.h"

namespace {
const AnnotationDialog textDialog(ZExLeaderTextState::_GetMeta(), [](AnnotationEdit& edit) {
    ZOxSceneDoc& document = edit.GetDocument();
    const auto draft = edit.GetDraft<ZExLeaderTextState>();
    const auto makeString = [&] {
        TQuOwned<KYxString> string(TQuNew<KYxString>(document.GetTQuDb().TransientSegment()));
        draft->FillString(*string);
        return string;
    };
    const TQuOwned<KYxString> before = makeString(), text = makeString();
    if (IsPlainText(*text))
        text->SetDefaultFont(GetPlainFont(*text, document));

    edit.ShowModel();
    QVx3daTextEditUpdateHelper helper;
    const auto preview = MakeCounted<QVx3daTextFormaterTransactPreviewEngine>(&helper, edit.GetAnnotation());
    const auto style = MakeCounted<ZExTextStyleWrapper>(
        TQuRef<TQuIDed>(QVxFontUtil::GetTextStyle(text->GetDefaultFont(), document)), -1);
    const KYxUnitDisplaySettings units =
        KYxComponent::Of(*edit.GetAnnotation())->GetFragment()->GetUnitManager()->DisplaySettings();
    PresetsSupportContext presets{
        .presetsId = L"AnnotationText", .controls = {IDC_TEXT_AREA, IDC_TEXT_COLOR}, .hasNoDimensionValueField = true};
    if (QVx3daEditUIUtil::LaunchTextFormaterDlg(style, text, units, &document, true, true, nullptr, preview.get(),
                                                {{document.GetYAZxRep(), {}}}, &presets) != IDOK ||
        !IsTextChanged(*text, *before, document))
        return false;
    draft->TakeString(*text);
    return true;
});
} // namespace
