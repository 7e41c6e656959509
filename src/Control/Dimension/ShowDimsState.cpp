#include "Control/Dimension/ShowDimsState.h"

#include "Control/Dimension/RVECControllerImpl.h"
#include "Control/Dimension/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "Scene/Selector/TaskSelectSorter.h"
#include "Util/UIUtil.h"
#include "VOData/FilterItem.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"
#include "ky/Component/Component.h"

namespace {
bool IsFeature(const SmartPtr<ZOxSelection>& selection)
{
    return selection->IsA<QIxFeatureSelection, QIxBrowserCollectorSelection, QVxAssemblyFeatureSelection>();
}

// Admits features of parts and assemblies, and what holds some of them together.
class FeatureFilter : public VOxTypeFilterItem
{
public:
    FeatureFilter() : VOxTypeFilterItem(0, true) {}

    bool PreQualify(const std::type_info&) override { return IsActive(); } // those of assemblies have many classes
    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override
    {
        return IsActive() && selection && IsFeature(selection) &&
               static_cast<const QIxPartSelectionBase&>(*selection).IsInModel();
    }
};
} // namespace

YUxEventTarget* ShowDimsState::OnActivate()
{
    SetSelectionSet(m_picks);
    m_ownFilter = std::make_unique<ZOxSelectionFilter>();
    m_ownFilter->Add(MakeCounted<FeatureFilter>());
    SetFilter(m_ownFilter.get());
    SetSorter(new QVxFeatureTasksSelectSorter, true);
    SetFlags(SelectOne | NoEnter);
    SetStatusStr(JAxUtil::LoadJAxMessage(MSG_PICK_FEATURE_OF_DIMENSION));
    m_keys = QVxUIUtil::LeadKeysToField();
    return QVxSelectorState::OnActivate();
}

void ShowDimsState::OnTerminate(int64_t reason)
{
    QVxSelectorState::OnTerminate(reason);
    m_keys.reset();
    if (const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet())
        selected->Subtract(m_picks);
    m_picks->RemoveAll();
    SetFilter(nullptr);
    m_ownFilter.reset();
}

YUxTargetStatus ShowDimsState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                        const SmartPtr<ZOxSelectionSet>& highlight)
{
    const auto feature = DynamicCast<QIxPartSelectionBase>(candidate);
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    const auto* edited =
        document ? TQu::InterfaceSet(document->GetTQuDb()).Find<QOxComponent>(JAxGuidForQOxComponent) : nullptr;
    if (!feature || !edited || feature->GetComponent() != edited->GetComponent())
        return {};
    return QVxSelectorState::OnSelect(candidate, highlight);
}

YUxTargetStatus ShowDimsState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    const SmartPtr<ZOxSelection> feature = pick && pick->GetCount() == 1 ? pick->GetFirst() : nullptr;
    if (!feature || !IsFeature(feature))
        return {};
    m_picks->Add(feature);
    if (const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->GetPreSelectionSet()->Add(feature);
    const bool isOfAssembly = feature->IsA<QVxAssemblyFeatureSelection>();
    ZOxUtil::InvokeCommand(isOfAssembly ? ID_SHOW_ASSEMBLY_DIMENSIONS : ID_SHOW_DIMENSIONS, nullptr, false);
    m_controller.Notify(RVEC_DIMENSIONS_SHOWN, &m_picks);
    SetStatusStr(JAxUtil::LoadJAxMessage(MSG_TOUCH_DIMENSION));
    return {};
}

YUxTargetStatus ShowDimsState::OnKeyDown(YUxEvent* event)
{
    return event->wParam == VK_ESCAPE ? yux::kCancel : QVxSelectorState::OnKeyDown(event); // the command goes on
}
