/*
 * Lets the user pick what a material is for, and runs the aspect browser that goes with the
 * editor. In an assembly every change of the selection is extended to related occurrences, while a
 * part document falls back on the part itself. Events of the aspect browser are answered here,
 * those of other dialogs by the base class. The aspect browser lives no longer than the editing
 * does: it is made on request and destroyed when the editor closes.
 */
#include "Command/Material/MaterialInteractor.h"

#include "Command/Input/WAxSelect.h"
#include "Command/Material/AspectBrowserDlg.h"
#include "Command/Material/DocumentEntryFilter.h"
#include "Command/Material/MaterialBrowserDlg.h"
#include "Command/Material/MaterialEditorDlg.h"
#include "Command/Material/QATMaterialsObserver.h"
#include "Command/Material/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "QvSrv/Selection/Assembly/ComponentFilter.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Part/AssemblyFeatureFilter.h"
#include "Scene/Part/BodyFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/OccurrenceFilter.h"
#include "Scene/Part/PartFilter.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Part/Part.h"

#include <algorithm>

using Packet = ZOxTavrineDialogEventPacket;

WAxMaterialInteractor::WAxMaterialInteractor(WAxCommand* command)
    : WAxHostedInteractor(command, EAsset::Material, L"MaterialCmd", L"ShowMaterialDlg")
{
    // The filters have to be there before Preselect, which tests the existing selection against
    // them.
    AddFilters();
    m_select->SetOption(QVxSelectorState::UsePreSelection);
    Preselect();
}

WAxMaterialInteractor::~WAxMaterialInteractor() = default;

void WAxMaterialInteractor::AddFilters()
{
    ZOxSelectionFilter& filter = *m_select->SelectionFilter();
    const int type = SceneDocType();
    if (type != QOxDocument::PartDocument && type != QOxDocument::AssemblyDocument)
        return;
    filter.Add(MakeCounted<QIxPartFilter>(QIxPartFilter::ExceptFlatPatterns));
    if (type == QOxDocument::AssemblyDocument) {
        m_select->AllowMultiple(true);
        m_select->SetOption(QVxSelectorState::AreaSelect | QVxSelectorState::StaticCmd);
        filter.Add(MakeCounted<WOxOccurrenceFilter>());
        filter.Add(MakeCounted<QVxDocumentEntryFilter>());
        filter.Add(MakeCounted<QVxAssemblyFeatureFilter>(QVxAssemblyFeatureFilter::WeldBeads |
                                                         QVxAssemblyFeatureFilter::CosmeticWelds));
        filter.Add(MakeCounted<QIxBodyFilter>(QIxBodyFilter::SolidAndSurfaceBodies)); // means its part
        filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace));               // all that cached graphics have
    }
    // For a part that is edited within an assembly, SceneDoc is the part and EditingSceneDoc the
    // assembly, as SelectPart relies on too. Such a part gets this filter as well, but none of the
    // assembly filters above.
    if (EditingSceneDocType() == QOxDocument::AssemblyDocument)
        filter.Add(MakeCounted<WOxComponentFilter>(EditingSceneDoc()));
}

// Null in an assembly.
SmartPtr<ZOxSelection> WAxMaterialInteractor::SelectPart() const
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(SceneDoc()->GetTQuDb()));
    if (!part)
        return nullptr;
    // Within an assembly the path starts with the way down to the part. A part in a window of its
    // own has no such way, so its scene root is the start.
    VOxScenePath path = EditingSceneDoc()->GetEditContext()->GetScenePath(); // empty unless it is in an assembly
    if (path.IsEmpty())
        path = VOxScenePath(SceneDoc()->GetSceneRoot());
    QVxPathUtil::PushNodeOf<QIxPartNode>(part, path);
    return MakeCounted<QIxPartSelection>(path, PkGePoint3d());
}

// What is selected already counts. Otherwise a part can only mean itself.
void WAxMaterialInteractor::Preselect()
{
    const TQuRef<KYxComponent> component = SceneDoc() ? KYxComponent::Of(SceneDoc()->GetTQuDb()) : nullptr;
    if (!component)
        return;
    const SmartPtr<ZOxSelectionSet> preselected = EditingSceneDoc()->GetPreSelectionSet();
    const ZOxSelectionFilter& filter = *m_select->SelectionFilter();
    // One selection that qualifies keeps the whole set, even those in it that don't. An empty set
    // passes this test too, so a part with nothing selected ends up selected itself, while in an
    // assembly the set stays empty.
    if (std::ranges::none_of(preselected->GetSelections(), [&](const auto& each) { return filter.Qualify(each); })) {
        preselected->RemoveAll();
        if (const SmartPtr<ZOxSelection> part = SelectPart())
            preselected->Add(part);
    }
    m_select->Prompt(JAxUtil::LoadJAxMessage(MSG_PICK_FOR_MATERIAL));
}

void WAxMaterialInteractor::OnSelect(WAxSelectChangedEventArgs& args)
{
    // Removal goes first, so that the second call can restore what the first took too much of. If
    // an assembly is replaced by its part P, the first call subtracts all occurrences in the
    // assembly, P included, and the second adds P again.
    ExtendSelectSet(args.Removed(), false);
    ExtendSelectSet(args.Added(), true);
    UpdateQuickAccess();
}

// Assemblies have no material, but the parts in them do: these come and go with the assembly that was picked. Without
// one of them the assembly isn't selected as a whole any more.
void WAxMaterialInteractor::ExtendSelectSet(const ZOxSelectionSet::List& changed, bool add)
{
    const auto* const util =
        TQu::StaticInterfaceSet().Find<QOxOccurrenceSelectionUtil>(JAxGuidForQOxOccurrenceSelectionUtil);
    if (!util || changed.empty() || SceneDocType() != QOxDocument::AssemblyDocument)
        return;
    const auto all = MakeCounted<ZOxSelectionSet>(), related = MakeCounted<ZOxSelectionSet>();
    all->SetSelections(changed);
    if (add)
        related->SetSelections(changed); // what was replaced may have taken them along
    // Say assembly A with parts P and Q is selected, all three. If only P is removed, nothing is
    // in it but A is around it, so A goes and Q stays. If Q replaces the lot, A and P are removed
    // together: P is in A, so A counts as replaced and Q isn't subtracted with its contents.
    for (const SmartPtr<ZOxSelection>& selection : changed) {
        const auto within = MakeCounted<ZOxSelectionSet>(), around = MakeCounted<ZOxSelectionSet>();
        within->SetSelections(util->GetOccurrencesIn(selection));
        // What goes together with some of its parts was replaced by the others.
        const bool isReplaced = !add && std::ranges::any_of(within->GetSelections(), [&](const auto& part) {
            return bool(all->Contains(part));
        });
        if (!isReplaced)
            related->Union(within);
        if (!add) {
            around->SetSelections(util->GetOccurrencesAround(selection));
            related->Union(around);
        }
    }
    const auto selections = MakeCounted<ZOxSelectionSet>(*SelectionSet());
    add ? selections->Union(related) : selections->Subtract(related);
    // A call either only adds or only subtracts, so the same count means the same set and the
    // selector is left alone.
    if (selections->GetCount() != SelectionSet()->GetCount())
        m_select->SelectionSet(selections, false, nullptr);
}

std::unique_ptr<WAxDialog> WAxMaterialInteractor::CreateLegacyDialog()
{
    return std::make_unique<WAxMaterialCmdBrowserDlg>(this);
}

// --- The editor ------------------------------------------------------------------------------------------------------

std::unique_ptr<WAxHostedEditorDlg> WAxMaterialInteractor::MakeEditor(const Info& info)
{
    return std::make_unique<WAxMaterialEditorDlg>(this, info);
}

void WAxMaterialInteractor::OnEditorOpened()
{
    // Has to be read before the next line overwrites it; CloseEditor puts it back.
    m_savedPrompt = m_select->Prompt();
    m_select->Prompt(JAxUtil::LoadJAxMessage(MSG_EDITING_MATERIAL));
    EditingSceneDoc()->GetPreSelectionSet()->RemoveAll();
}

void WAxMaterialInteractor::CloseEditor()
{
    // The member is null before the window is destroyed, so nothing that happens meanwhile can
    // reach the dying browser through it.
    if (const auto browser = std::move(m_aspectBrowser))
        browser->DestroyWindow();
    // Without an editor there is no saved prompt that belongs to the present state, so the current
    // one stays.
    if (m_editor)
        m_select->Prompt(m_savedPrompt);
    WAxHostedInteractor::CloseEditor();
}

void WAxMaterialInteractor::InvalidateLists()
{
    WAxHostedInteractor::InvalidateLists();
    if (m_aspectBrowser)
        m_aspectBrowser->InvalidateInDocumentMaterials();
}

bool WAxMaterialInteractor::DialogEventSink(CWnd* dialog, Packet::EEvent event, Packet& packet)
{
    // The null test matters: without it a null dialog would equal an aspect browser that doesn't
    // exist, and its event would end here instead of in the base class.
    if (!dialog || dialog != m_aspectBrowser.get())
        return WAxHostedInteractor::DialogEventSink(dialog, event, packet);
    // Closing just hides the window, so that it can be shown again as it was.
    if (event == Packet::AspectBrowserClosing)
        m_aspectBrowser->ShowWindow(SW_HIDE);
    return true;
}

bool WAxMaterialInteractor::OnEditorEvent(Packet::EEvent event, Packet& packet)
{
    if (event != Packet::ShowAspectBrowser) {
        const bool answer = WAxHostedInteractor::OnEditorEvent(event, packet);
        // The part is added after the base class has dealt with the closing. In an assembly
        // SelectPart gives null and the selection stays as it is.
        if (const SmartPtr<ZOxSelection> part = event == Packet::EditorClosed ? SelectPart() : nullptr)
            m_select->Add(part, nullptr); // it is the only thing that can be meant
        return answer;
    }
    const bool show = static_cast<ZOxTavrineStartAspectBrowserEventPacket&>(packet).show;
    // The first request to show makes the browser, for which m_editor must be set. A request to
    // hide one that was never made does nothing.
    if (!m_aspectBrowser && show) {
        m_aspectBrowser = std::make_unique<WAxAspectBrowserDlg>(this, *m_editor);
        m_aspectBrowser->Create(ZOxUtil::GetMainFrameWindow());
    }
    if (m_aspectBrowser)
        m_aspectBrowser->ShowWindow(show ? SW_SHOW : SW_HIDE);
    return true;
}
