/*
 * Decides whether something belongs to the edited component by comparing the chain of component
 * instances that leads to each.
 */
#include "ZOSrv/EditContext.h"

#include "QE/Entry.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/OccurrencePath.h"

VOxScenePath ZOxEditContext::GetScenePath() const
{
    return m_document->GetInPlaceEditor()->GetScenePath();
}

bool ZOxEditContext::IsInScope(const QExAbsPath& browser) const
{
    if (!browser.IsValid())
        return false;
    KYxOccurrencePath edited, there;
    for (const TQuRef<VOxSceneNode>& node : GetScenePath())
        if (const auto instance = node ? TQuRefCast<KYxComponentInstance>(node->GetShownInstance()) : nullptr)
            edited.Push(instance);
    // With entries for instance A and a feature in it, the chain is A; with A as the last entry,
    // it is empty. Writing i + 1 also keeps an empty list from wrapping around.
    for (size_t i = 0; i + 1 < browser.GetEntries().size(); ++i) // a component itself belongs to what holds it
        if (const auto instance = TQuRefCast<KYxComponentInstance>(browser.GetEntries()[i]->GetObject()))
            there.Push(instance);
    return there == edited;
}
