/*
 * Runs the text formatting dialog over a caller's string and looks after the fonts and components
 * around it. The options are filled first, since the dialog takes them over when it is built;
 * categories, behaviours and presets are set on the dialog itself before it opens. The font
 * methods work in pairs: a backup is taken while the document still has the styles, and later the
 * missing ones are added again or the string gets new ids. The component list grows by recursion
 * and serves as its own record of what has been visited.
 */
#include "Command/Text/EditUIUtil.h"

#include "QvSrv/Style/FontUtil.h"
#include "Util/StandardUIUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/DraftingState.h"
#include "Ze/CharInfo.h"
#include "Ze/StringUtil.h"
#include "Ze/StyleUtil.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/ComponentInstance.h"
#include "tqu/RepDocument.h"

namespace {
constexpr UINT kAnnotationCommand = 3141;
constexpr uint64_t kBlocked = uint64_t(QVxTextFormater::Rotation) | kAllowTabs;

std::vector<CString> GetTextHeights(const ZOxSceneDoc* document)
{
    // Stands in when there is no document or it has no standard style.
    const std::vector<double> usual = {0.18, 0.25, 0.35, 0.5, 0.7, 1}; // centimetres
    const TQuRef<ZExStandardStyle> standard =
        document ? ZExStandardManager::GetCurrentStandardStyle(*document) : nullptr;
    std::vector<CString> heights;
    for (const std::wstring& height :
         ZExStyleUtil::ConvertTextHeights(standard ? standard->GetData().textHeights : usual, standard))
        heights.emplace_back(height);
    return heights;
}
} // namespace

int QVx3daEditUIUtil::LaunchTextFormaterDlg(const SmartPtr<ZExTextStyleWrapper>& style, const TQuRef<KYxString>& string,
                                            const KYxUnitDisplaySettings& units, ZOxSceneDoc* document,
                                            bool offersProperties, bool offersComponents, CWnd* parent,
                                            TextFormaterPreviewEngine* preview,
                                            const std::vector<QVxTextFormater::ModelSource>& propertySources,
                                            PresetsSupportContext* presets)
{
    // −1 is neither IDOK nor IDCANCEL, so a caller that tests for IDOK treats it as not accepted.
    if (!string)
        return -1;
    QVxTextFormaterOptions options;
    options.sources = QVxTextFormaterOptions::UsesOccurrencePath | QVxTextFormaterOptions::OffersOccurrenceLevels;
    options.shown = QVxTextFormaterOptions::OffersLayerColor;
    const TQuRef<ZExTextStyle> textStyle = style ? TQuRefCast<ZExTextStyle>(style->GetObject()) : nullptr;
    options.styleFont = string->GetDefaultFont();
    // A negative id means that the string names no default font. Without a style or a document it
    // stays negative.
    if (options.styleFont < 0 && textStyle && document) // the text has that of the style
        options.styleFont = QVxFontUtil::GetFontId(*textStyle, *document);
    options.fontSizes = GetTextHeights(document);
    options.units = units;
    if (offersComponents && document)
        GetComponentList(document->GetYAZxRep(), options.parameterSources);
    options.locksStyle = true;
    options.offersProperties = offersProperties;
    options.preview = preview;
    options.annotations = QVxTextFormater::CreateAnnoChildEntries();
    options.annotationCommand = kAnnotationCommand;

    QVxCharInfo symbols;
    QVxStandardUIUtil::GetAllZygdtCharacters(style, symbols, false);
    // The options are moved from here on and must not be read below.
    QVxTextFormater dialog(string, document, symbols, std::move(options), parent);
    for (const QVxTextFormater::ModelSource& source : propertySources)
        if (source.first)
            dialog.SetModelPropertySourceDoc(source);
    // Sheets and drawing data have nothing to refer to here. Without properties on offer there is
    // nothing to switch off.
    if (offersProperties)
        for (const int category : {0, 2, int(QVxTextFormater::DrawingInfo), int(QVxTextFormater::Sheet),
                                   int(QVxTextFormater::ExternalSet), int(QVxTextFormater::SheetMetal)})
            dialog.EnablePropertyCategory(category, false); // there is no drawing
    dialog.SetUseItalicizeSymbolsFlag(true);
    dialog.SetTextStyle(textStyle);
    dialog.SetAllowedBehaviors(QVxTextFormater::DefaultBehaviors);
    dialog.BlockBehavior(kBlocked);
    if (presets) {
        dialog.SetupTextFieldPresetData();
        // The dialog works on a copy, so the caller's record changes only by the two assignments
        // after DoModal.
        dialog.SetPresetContext(std::make_unique<PresetsSupportContext>(*presets));
    }

    const int answer = int(dialog.DoModal());
    // Read back after Cancel too, so the caller has to look at the answer before it uses the
    // preset.
    if (presets && dialog.IsPresetsSupported()) {
        presets->currentId = dialog.PresetsSupport()->GetPresetId();
        presets->currentName = dialog.PresetsSupport()->GetPresetName();
    }
    return answer;
}

void QVx3daEditUIUtil::RememberPreset(ZExDraftingState& state, const std::wstring& id, const std::wstring& name)
{
    // The built-in preset becomes an empty attribute. If the state already holds an empty one,
    // nothing is written, and a state that needs no change stays untouched.
    const bool isBuiltIn = id == JEVxLegacyDialogPresetsSupport::kBuiltInPreset;
    if (const KYxPresetAttribute preset = isBuiltIn ? KYxPresetAttribute() : KYxPresetAttribute{id, name};
        preset != state.GetPreset())
        state.SetPreset(preset);
}

// --- Fonts -----------------------------------------------------------------------------------------------------------

void QVx3daEditUIUtil::BackupJOxTextStyle(Fonts& backup, const ZOxSceneDoc* document, const TQuRef<KYxString>& string)
{
    if (!document || !string)
        return;
    // Cleared only after the null check, so a call without document or string keeps the former
    // backup. A font without a style gets no entry, and so no new id in FixFontIds.
    backup.clear();
    for (const int font : ZExStringUtil::ExtractFonts(*string))
        if (const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, document))
            backup[font] = *style;
}

// Looks each font up by its old id. The ids from AddStyle are dropped here, so a string that has
// to follow them needs FixFontIds.
void QVx3daEditUIUtil::RestoreJOxTextStyle(const Fonts& backup, ZOxSceneDoc* document)
{
    if (!document)
        return;
    for (const auto& [font, style] : backup)
        if (!QVxFontUtil::GetStyle(font, document))
            QVxFontUtil::AddStyle(style, *document);
}

void QVx3daEditUIUtil::FixFontIds(ZOxSceneDoc* document, const Fonts& backup, const TQuRef<KYxString>& string)
{
    if (!document || !string)
        return;
    // The map is complete before the string is touched. With 3→5 and 5→9, replacing one after the
    // other could carry 3 on to 9.
    std::map<int, int> newIds;
    for (const auto& [font, style] : backup)
        newIds[font] = QVxFontUtil::AddStyle(style, *document);
    ZExStringUtil::ReplaceFonts(*string, newIds);
}

// --- Components ------------------------------------------------------------------------------------------------------

void QVx3daEditUIUtil::GetComponentList(YAZxRep* model, Components& components)
{
    if (!model)
        return;
    // Entered before its instances are visited, so that a deeper level finds it in the list. For
    // an assembly A with B twice and C, which holds B again, the list becomes A, B, C.
    components.emplace_back(model, PartComponent);
    const ZOxSceneDoc* const document = model->SceneDoc();
    const auto assembly = document ? TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb())) : nullptr;
    if (!assembly)
        return;
    // A component whose document cannot be found is passed over. One without a model ends at the
    // null check of the next call.
    for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
        if (ZOxSceneDoc* component = KAxDocUtil::DocumentOf(instance->GetComponent()))
            if (!IsRepInList(component->GetYAZxRep(), components))
                GetComponentList(component->GetYAZxRep(), components);
}

// Compares documents, not pointers, so two models of one document count as the same. The entries
// must not be null; GetComponentList sees to that.
bool QVx3daEditUIUtil::IsRepInList(const YAZxRep* model, const Components& components)
{
    return model && std::ranges::any_of(
                        components, [&](const auto& entry) { return entry.first->Document() == model->Document(); });
}
