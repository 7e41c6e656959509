#include "Command/Input/Points/SelectButtonCallbacks.h"

#include "Control/Common/SelectButtonWithMenu.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Selector/SelectorState.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"

namespace {

class SelectMenuCallback : public QVxSelectButtonWithMenu::MenuCallback
{
public:
    SelectMenuCallback(QVxSelectorState& state, size_t place) : m_state(state), m_place(place) {}

    void Run() override
    {
        if (m_state.IsActive())
            Select(m_state.GetSelectionSet());
    }
    void Preview() override
    {
        if (m_state.IsActive())
            Select(m_state.GetPreviewSelectionSet());
    }
    void ClearPreview() override
    {
        if (!m_state.IsActive())
            return;
        m_state.GetPreviewSelectionSet()->RemoveAll();
        m_state.UpdateViews(ZOX_UPDATE_SCENE);
    }
    std::wstring GetText() const override
    {
        const TQuRef<KYxGeometry3> feature = m_state.IsActive() ? Find() : nullptr;
        return feature ? feature->GetName() : std::wstring();
    }

private:
    // Of the component that is edited, maybe in place.
    TQuRef<KYxGeometry3> Find() const
    {
        const ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(m_state.GetActiveDocument());
        const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
        const std::vector<TQuRef<KYxGeometry3>> features =
            component ? component->GetOriginFeatures() : std::vector<TQuRef<KYxGeometry3>>();
        return m_place < features.size() ? features[m_place] : nullptr;
    }

    void Select(const SmartPtr<ZOxSelectionSet>& selections) const
    {
        const TQuRef<KYxGeometry3> feature = Find();
        if (!feature || !selections)
            return;
        VOxScenePath path = m_state.GetEditContext()->GetScenePath();
        if (path.IsEmpty()) {
            path.Push(m_state.GetActiveDocument()->GetSceneRoot());
            path.Push(VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(KYxComponent::Of(*feature)));
        }
        const SmartPtr<QVxWorkFeatureSelection> selection = QVxWorkFeatureSelection::Make(feature, path);
        if (!selection)
            return;
        selections->RemoveAll();
        selections->Add(selection);
        m_state.UpdateViews(ZOX_UPDATE_SCENE);
    }

    QVxSelectorState& m_state;
    size_t m_place; // among the features of the origin
};

void Add(QVxSelectButtonWithMenu& button, QVxSelectorState& state, size_t first, size_t last)
{
    for (size_t place = first; place <= last; ++place)
        button.AddMenuItem(std::make_shared<SelectMenuCallback>(state, place));
}

} // namespace

void QVxSelectButtonCallbacks::AddOriginPlanesToMenu(QVxSelectButtonWithMenu& button, QVxSelectorState& state)
{
    Add(button, state, 0, 2);
}

void QVxSelectButtonCallbacks::AddOriginAxesToMenu(QVxSelectButtonWithMenu& button, QVxSelectorState& state)
{
    Add(button, state, 3, 5);
}

void QVxSelectButtonCallbacks::AddOriginPointToMenu(QVxSelectButtonWithMenu& button, QVxSelectorState& state)
{
    Add(button, state, 6, 6);
}

void QVxSelectButtonCallbacks::AddAllOriginGeomsToMenu(QVxSelectButtonWithMenu& button, QVxSelectorState& state)
{
    Add(button, state, 0, 6);
}
