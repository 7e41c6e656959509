/*
 * Runs the toolbar with which the user picks objects and gives them an appearance. The constructor
 * builds the inputs, activation fills the list, and InputEventSink passes input events to the
 * handler of their input. Choosing an entry resolves its name to a rendering style, shows its
 * colour and renews the preview; hovering over one previews it and leaves the choice alone. Edits
 * go into a clone, m_editCopy, which GetEditAsset puts at the end of the list and DropEditCopy
 * takes out again. The list therefore has to keep its header first and the clone last.
 */
#include "Command/Material/AdjustAppearanceInteractor.h"

#include "Command/Input/Factories/Resources.h"
#include "Command/Input/WAxSelect.h"
#include "Command/Material/AppearanceFilters.h"
#include "Command/Material/DocumentEntryFilter.h"
#include "Command/Material/MaterialDispatcher.h"
#include "Command/Material/QATMaterialsObserver.h"
#include "Command/Material/Resources.h"
#include "Command/Material/TextureManipulatorObserver.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/TavrineUtil.h"
#include "MFC/App.h"
#include "MvMaterialUI/MaterialUIManager.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Part/BodyFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/FeatureFilter.h"
#include "Scene/Part/PartFilter.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/ColorEditor.h"
#include "ZOUI/Interaction/TextureManipulator.h"

using UIManager = Morvanta::MaterialUI::MaterialUIManager;

namespace {
constexpr wchar_t kToolbar[] = L"AdjustAppearanceCmd";
constexpr wchar_t kListItem[] = L"ID_CMOverride_TextureList";
constexpr wchar_t kListHeader[] = L"Appearances";
constexpr int kHeader = 0; // the first value of the list, which is no appearance

// In the view features would stand in the way of edges, which mean the body.
class BrowserFeatureFilter : public QIxFeatureFilter
{
public:
    BrowserFeatureFilter() : QIxFeatureFilter(OfSurfaces | OfOtherBodies) { ClearPreQualifyTypeInfo(); }
};

// The filters up to the document entries are the same for both ways of editing. The last step
// differs: mesh features are offered when the part is edited by itself, and otherwise
// AddForPartInPlace decides what else can be picked.
void AddPartFilters(ZOxSelectionFilter& filter, bool isEditedByItself, ZOxSceneDoc* part)
{
    using Edge = QIxEdgeFilter;
    using Face = QIxFaceFilter;
    filter.Add(MakeCounted<Edge>(Edge::AnyCurve | Edge::SurfaceBodies | Edge::SurfaceBodiesAmongOthers));
    filter.Add(MakeCounted<Face>(Face::AnyFace | Face::SurfaceBodies | Face::CompositeBodies));
    filter.Add(MakeCounted<QIxBodyFilter>(QIxBodyFilter::SolidAndSurfaceBodies, true, false));
    filter.Add(MakeCounted<BrowserFeatureFilter>());
    filter.Add(MakeCounted<QIxBrowserCollectorFilter>());
    filter.Add(MakeCounted<QIxPartFilter>(QIxPartFilter::ExceptHidden));
    filter.Add(MakeCounted<QVxDocumentEntryFilter>());
    if (isEditedByItself)
        filter.Add(MakeCounted<VOxMeshFeatureFilter>());
    else
        QVxAppearanceFilters::AddForPartInPlace(filter, part);
}
} // namespace

WAxAdjustAppearanceInteractor::WAxAdjustAppearanceInteractor(WAxCommand* command)
    : WAxTavrineInteractor(command), m_quickAccess([this](TQuEvent& event) {
          // The cast gives null for events of another class. The answer is written into the event
          // itself, and the name is empty while no appearance is previewed.
          auto* const request = dynamic_cast<QVxUpdateQATCmdEvent*>(&event);
          if (request && request->GetCode() == QVxUpdateQATCmdEvent::Appearance)
              request->name = m_previewName;
          return false;
      })
{
    TQuNotifier::NotifyOnEventTo(command->GetFWCommand(), m_quickAccess,
                                 TQuEventMask(QVxUpdateQATCmdEvent::Appearance) & kBeforeChange);
    using State = QVxSelectorState;
    constexpr uint32_t kSelectToken = 9765;
    const std::wstring token = JAxUtil::LoadJAxMessage(MSG_INPUT_OBJECT);
    m_select = new QVxWAxSelect(this, L"Select", JAxUtil::LoadJAxMessage(MSG_PICK_FOR_APPEARANCE),
                                WAxToken(token, kSelectToken), WAxSelectFactories::c_strDefault, token);
    m_select->AllowMultiple(true);
    m_select->ApplyBrowserSelectionFixes();
    m_select->SetOption(State::StaticCmd | State::UsePreSelection | State::AreaSelect | State::WholePreSelection);
    m_select->DisplayOptions(0);
    // A part counts as edited by itself when the document being edited is the one that is open.
    // Documents that are neither part nor assembly get no filters here.
    if (SceneDocType() == QOxDocument::PartDocument)
        AddPartFilters(*m_select->SelectionFilter(), EditingSceneDoc() == SceneDoc(), SceneDoc());
    else if (SceneDocType() == QOxDocument::AssemblyDocument)
        QVxAppearanceFilters::AddForAssembly(*m_select->SelectionFilter(), EditingSceneDoc());

    m_saveSwitch = new WAxSwitch(this, L"CMOverride_SaveAppearance", WAxToken(L"Save To Library"));
    m_saveSwitch->DisplayOptions(0);
    m_saveSwitch->Optional(true);
    m_saveSwitch->Disabled(true);
    SynchronizeInputToMTBItem(L"CMOverride_SaveAppearance", m_saveSwitch);

    m_appearanceList = new WAxChoice(this, L"CMOverride_ColorChoice", WAxToken(kListItem));
    // Choosing the entry that is chosen already has to raise an event too: OnStyleChoice then
    // renews the preview, which hovering over other entries may have replaced.
    m_appearanceList->AllowReselect(true);
    m_appearanceList->DisplayOptions(0);
    m_appearanceList->Optional(true);
    SynchronizeInputToMTBItem(kListItem, m_appearanceList);

    MakeTextureInputs();
    MakeTextureManipulator();
    MakeColorInputs();
    AllowApply(true);
}

WAxAdjustAppearanceInteractor::~WAxAdjustAppearanceInteractor() = default;

// --- Life ------------------------------------------------------------------------------------------------------------

bool WAxAdjustAppearanceInteractor::OnActivate()
{
    // The observer is given this interactor, so it is made anew for each activation and released
    // in OnTerminate.
    m_viewObserver = std::make_shared<QVxTextureManipulatorSceneViewObserver>(this);
    MiniToolbarName(kToolbar);
    // The filled list stands on its header, so no appearance is chosen yet and there is no colour
    // to edit. That is why the colours are switched off next.
    FillColorsList();
    EnableColors(false);
    return true;
}

void WAxAdjustAppearanceInteractor::OnTerminate()
{
    EditingSceneDoc()->GetPreSelectionSet()->RemoveAll();
    CancelPreview();
    m_editSource = m_editCopy = nullptr;
    m_viewObserver.reset();
    m_pickRecords.clear();
    // The cast also gives null when there is no selector state, so the adjustor is taken away just
    // where there is one of the right type.
    if (auto* state = dynamic_cast<QVxSelectorState*>(m_select->SelectorState()))
        state->SetAdjustor(nullptr);
}

void WAxAdjustAppearanceInteractor::OnChangeMiniToolbar()
{
    // No event stands behind this call, hence the null in the place of its arguments.
    OnRgbHslMode(nullptr);
    SetMappingOptions();
}

void WAxAdjustAppearanceInteractor::InputEventSink(WAxInput& input, WAxEventArgs& args)
{
    const bool isChange = args.Event() == WAxEventArgs::Changed;
    bool needsToolbar = isChange;                      // OK may be offered now, or no longer
    args.SetFlag(WAxEventArgs::UpdatesPreview, false); // the handlers do it
    // The handlers are joined with |= because it evaluates its right side in any case. With a
    // short-circuiting || a Changed event, for which needsToolbar is true already, would skip its
    // handler. An input that is null because it wasn't made matches no event, since the address of
    // input is not null.
    if (&input == m_select)
        needsToolbar |= OnSelection(args);
    else if (&input == m_colorMode && isChange)
        needsToolbar |= OnRgbHslMode(&args);
    else if (&input == m_mappingChoice)
        needsToolbar |= OnMappingChoice(args);
    else if (&input == m_alignmentChoice)
        needsToolbar |= OnAlignmentChoice(args);
    else if (&input == m_axisSelect)
        needsToolbar |= OnSelectAxis(args);
    else if (&input == m_colorWheel && !m_isUpdatingColor)
        needsToolbar |= OnColorWheel(args);
    else if (&input == m_redEditor || &input == m_greenEditor || &input == m_blueEditor)
        needsToolbar |= OnColorControls(args);
    else if (&input == m_appearanceList)
        needsToolbar |= OnStyleChoice(args);
    else if (&input == m_textureManipulator)
        OnTextureManipulator(args);
    if (needsToolbar)
        RefreshMiniToolbar();
}

ZOxSelectionSet::List WAxAdjustAppearanceInteractor::Selections() const
{
    return m_select->GetSelectionSet()->GetSelections();
}

SmartPtr<ZOxSelectionSet> WAxAdjustAppearanceInteractor::SelectionSet() const
{
    return m_select->GetSelectionSet();
}

void WAxAdjustAppearanceInteractor::ClearSelections()
{
    m_select->Clear(true, nullptr);
}

// --- The list of appearances -----------------------------------------------------------------------------------------

void WAxAdjustAppearanceInteractor::FillColorsList()
{
    // The header has to go in first: the other methods skip the first value and take an index
    // above kHeader for an appearance.
    m_appearanceList->RemoveAll();
    m_appearanceList->Add(kListHeader);
    for (const auto& [name, thumbnail] :
         ZOxMaterialUIMgr::Get().GetSelectedTavrineLibNamesAndThumbnails(ZOxMaterialUIMgr::Appearance, *SceneDoc()))
        m_appearanceList->Add(name);
    m_appearanceList->Set(kHeader);
}

std::wstring WAxAdjustAppearanceInteractor::GetChosenName() const
{
    // The text of the header is kept from the callers, who would otherwise look it up as the name
    // of an appearance.
    return m_appearanceList->Get() > kHeader ? m_appearanceList->GetText() : std::wstring();
}

// Shows the name in the list, without a word to anybody.
void WAxAdjustAppearanceInteractor::ShowName(const std::wstring& name)
{
    const auto& values = m_appearanceList->Values();
    // The search starts behind the header, so an appearance that has the same name as the header
    // is still found at its own index. With the values Appearances, Chrome and Oak, the name Oak
    // gives 2; a name that isn't there gives 0, the header.
    const auto found = std::find(values.begin() + 1, values.end(), name);
    m_appearanceList->Set_Old(found == values.end() ? kHeader : int(found - values.begin()), WAxInputView::NoView);
}

TQuRef<ZOxRenderingStyle> WAxAdjustAppearanceInteractor::FindStyle(const std::wstring& name) const
{
    return TQuRefCast<ZOxRenderingStyle>(
        KUxStylesManager::FindStyle(SceneDoc()->GetTQuDb(), {KUxStylesManager::c_RenderingCollection, name}));
}

// Callers pass an info without an instance. When no style is found info stays as it was, so an
// instance from before would pass for a success. A style without an asset counts as a failure too.
bool WAxAdjustAppearanceInteractor::MaterialInfoFromString(const std::wstring& name, Info& info) const
{
    if (const TQuRef<ZOxRenderingStyle> style = FindStyle(name))
        info = Info(style->GetAsset());
    return bool(info.instance);
}

bool WAxAdjustAppearanceInteractor::OnStyleChoice(WAxEventArgs& args)
{
    if (const auto* hover = dynamic_cast<const WAxChoiceHoverEventArgs*>(&args)) {
        // The end of a hover changes nothing here; the preview stays until another entry is
        // hovered over or a choice renews it.
        if (hover->IsHoverStart())
            PreviewEntry(hover->HoveredValue());
        return false;
    }
    const auto* change = dynamic_cast<const WAxChoiceChangedEventArgs*>(&args);
    if (!change)
        return false;
    const bool isAnother = change->NewValue() != change->OldValue();
    // This is done before the new choice is looked at. Since the copy is the last entry, taking it
    // out shifts no other index.
    if (m_editCopy && isAnother)
        DropEditCopy();
    if (!isAnother) {
        UpdatePreview();
        return false;
    }
    Info info;
    if (change->NewValue() > kHeader && MaterialInfoFromString(m_appearanceList->GetText(), info)) {
        SetStyle(info);
    } else {
        // Reached with an index above the header when the name leads to no asset. The list then
        // falls back to its header, as if nothing had been chosen.
        if (change->NewValue() > kHeader)
            EnableColors(false);
        m_isAppearanceChosen = false;
        ShowName({});
        ShowStep();
    }
    // The mapping options are brought up to date first, and the preview follows once style, colour
    // and mapping belong to the new choice.
    SetMappingOptions();
    UpdatePreview();
    return true;
}

// The user looks at it in the open list. On the header he sees the model as it is.
void WAxAdjustAppearanceInteractor::PreviewEntry(int index)
{
    const std::wstring name = index > kHeader ? m_appearanceList->Values()[size_t(index)] : std::wstring();
    // Moving within the same entry must not restart the preview, and without picks there is
    // nothing to show it on.
    if (name == m_previewName || Selections().empty())
        return;
    Info info;
    // The chosen entry is the edited copy here, so its asset is taken directly and shows the edits
    // made so far, without a search by name.
    if (index == m_appearanceList->Get() && m_editCopy)
        info = Info(m_editCopy);
    else if (!name.empty() && !MaterialInfoFromString(name, info))
        return;
    // On the header info has no instance, so the old preview ends and no new one begins. The name
    // is then recorded as empty.
    CancelPreview();
    if (info.instance)
        GetDispatcher()->BeginAppearancePreview(info);
    m_previewName = name;
}

void WAxAdjustAppearanceInteractor::SetStyle(const Info& info)
{
    // ShowStep tells the user whether an appearance is chosen, so the flag has to be set before
    // it.
    m_isAppearanceChosen = true;
    ShowStep();
    SetColor(GetAppearanceColor(info.instance), true);
}

// --- The copy that is edited -----------------------------------------------------------------------------------------

void WAxAdjustAppearanceInteractor::DropEditCopy()
{
    if (!m_editCopy)
        return;
    m_editSource = m_editCopy = nullptr;
    // Relies on GetEditAsset having appended the copy and on nothing having been added since. With
    // a header, three appearances and the copy there are 5 values, and index 4 goes. The list
    // isn't told to the view, so no choice event is meant to follow.
    m_appearanceList->Remove_Old(int(m_appearanceList->Values().size()) - 1, WAxInputView::NoView);
}

KUxTavrineAssetPtr WAxAdjustAppearanceInteractor::GetEditAsset(const Info* info)
{
    // The name is read before DropEditCopy, which changes the list. An info with an instance takes
    // precedence over the entry that is chosen.
    const std::wstring name = info && info->instance ? info->instance->GetUIName() : GetChosenName();
    if (name.empty())
        return nullptr;
    // Further edits of the same appearance land in the same copy; without this test each of them
    // would make another clone.
    if (m_editCopy && m_editCopy->GetUIName() == name)
        return m_editCopy;
    DropEditCopy();
    // A copy of info is worked on, because AddAppearance replaces it with the clone and the
    // caller's info must keep its instance.
    Info source = info ? *info : Info();
    if (!source.instance && !MaterialInfoFromString(name, source))
        return nullptr;
    // The source is noted before AddAppearance, after which the original instance is no longer in
    // this variable. If cloning fails it is cleared again, so that source and copy are both null.
    m_editSource = source.instance;
    if (!AddAppearance(source)) {
        m_editSource = nullptr;
        return nullptr;
    }
    m_editCopy = source.instance;
    m_appearanceList->Add(m_editCopy->GetUIName());
    ShowName(m_editCopy->GetUIName());
    // The wait cursor stays until the method returns and so covers the refresh of the toolbar.
    const CWaitCursor wait;
    RefreshMiniToolbar();
    return m_editCopy;
}

// Makes the clone and gives it a name that neither the list nor the document has. It enters the
// clone in neither of them; GetEditAsset adds it to the list. When cloning fails, info is left
// untouched.
bool WAxAdjustAppearanceInteractor::AddAppearance(Info& info)
{
    const std::wstring name = info.GetUIName();
    const KUxTavrineAssetPtr copy = UIManager::DeepClone(info.instance);
    if (!copy)
        return false;
    // Another entry of the list may be in a library only.
    std::vector<std::wstring> taken(m_appearanceList->Values().begin() + 1, m_appearanceList->Values().end());
    // The reverse holds as well: a style of the document may be missing from the list, so both
    // sets of names are collected.
    for (const KUxTavrineAssetPtr& asset :
         QVxTavrineUtil::GetAllLocalStyleInstances(*SceneDoc(), KUxStylesManager::c_RenderingCollection))
        taken.push_back(asset->GetUIName());
    copy->SetUIName(UIManager::GetUniqueMaterialName(name, taken));
    copy->SetLibraryId({});
    copy->Update();
    info = Info(copy);
    return true;
}

TQuRef<ZOxRenderingStyle> WAxAdjustAppearanceInteractor::GetRenderStyleForEditPreview() const
{
    if (!m_editCopy)
        return FindStyle(GetChosenName());
    // The copy may have no style under its own name yet. The temporary preview style then stands
    // in for it, and the result is null if that can't be found either.
    const TQuRef<ZOxRenderingStyle> style = FindStyle(m_editCopy->GetUIName());
    return style ? style : FindStyle(QVxTavrineUtil::GetTempRenderingStyleNameForPreview());
}
