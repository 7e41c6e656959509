/*
 * Supplies two picking steps, of which the second finds the provider whose sign was picked. It
 * makes its selection set and filter when first activated, and gives both up when it ends.
 * SelectedDisplayItemProvider must therefore be asked before OnTerminate.
 */
#include "Command/Placement/Feature/CatalogSelectors.h"

#include "Command/Placement/Feature/HintPreview.h"
#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Command/Placement/Feature/Resources.h"
#include "KU/SelectionSetMgr.h"

namespace {
constexpr wchar_t kHintSet[] = L"TRHintSelectionSet";
}

YUxEventTarget* QVxCatalogInertSelector::OnActivate()
{
    m_coordinator->PreviewEnable(1);
    return QVxInertSelector::OnActivate();
}

QVxCatalogTRHintSelector::~QVxCatalogTRHintSelector() = default;

YUxEventTarget* QVxCatalogTRHintSelector::OnActivate()
{
    // A further activation without an end in between keeps the set and the filter, and with them
    // what is picked.
    if (!m_ownFilter) {
        m_set = GetSelectionSetMgr()->Add(kHintSet);
        m_ownFilter = std::make_unique<ZOxSelectionFilter>();
        m_ownFilter->Add(MakeCounted<QVxTRHintPreviewSelectFilterItem>());
        SetSelectionSet(m_set);
        SetFilter(m_ownFilter.get());
        SetFlags(SelectOne);
        SetStatusText(MSG_PLACEMENT_PICK_SIGN);
    }
    return QVxSelectorState::OnActivate();
}

void QVxCatalogTRHintSelector::OnTerminate(int64_t reason)
{
    QVxSelectorState::OnTerminate(reason);
    if (m_set) {
        m_set->RemoveAll();
        GetSelectionSetMgr()->Remove(kHintSet, m_set);
    }
    // The base state holds a plain pointer to the filter, so it must let go of it before
    // m_ownFilter destroys it.
    SetSelectionSet(nullptr);
    SetFilter(nullptr);
    m_set = nullptr;
    m_ownFilter = nullptr;
}

QVxInterfaceProvider* QVxCatalogTRHintSelector::SelectedDisplayItemProvider(SmartPtr<ZOxSelection>& pick) const
{
    if (!m_set || m_set->IsEmpty())
        return nullptr;
    // From here on the caller's pick is overwritten, even when no provider turns out to own the
    // sign.
    pick = m_set->GetFirst();
    const auto* hint = dynamic_cast<const QVxTRHintPreviewSelection*>(pick.get());
    const TQuRef<VOxDisplayListItem> item = hint ? hint->GetDlItem() : TQuRef<VOxDisplayListItem>();
    if (item)
        for (const auto& provider : m_providers->Elements())
            if (provider->OwnsDisplayItem(item))
                return provider.get();
    return nullptr;
}
