/*
 * Keeps the design views of a document and counts their changes. A view points back to its manager
 * to raise the count, so the manager clears these pointers when it goes.
 */
#include "ZOSrv/DesignView.h"

#include "tqu/Database.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZOxDesignView, TQuIDed)

ZOxDesignView::ZOxDesignView() = default;

void ZOxDesignView::Changed()
{
    if (m_manager)
        ++m_manager->m_changeCount;
}

ZOxDesignViewManager::~ZOxDesignViewManager()
{
    for (const TQuRef<ZOxDesignView>& view : GetDesignViews())
        view->m_manager = nullptr;
}

TQuRef<ZOxDesignView> ZOxDesignViewManager::New(const std::wstring& name)
{
    const auto view = TQuNew<ZOxDesignView>(m_database.MainSegment());
    // It has no manager yet, so naming it isn't counted; Add counts once.
    view->SetName(name);
    Add(*view);
    return view;
}

void ZOxDesignViewManager::Add(ZOxDesignView& view)
{
    view.m_manager = this;
    m_views.emplace_back(&view);
    ++m_changeCount;
}

std::vector<TQuRef<ZOxDesignView>> ZOxDesignViewManager::GetDesignViews() const
{
    std::vector<TQuRef<ZOxDesignView>> views;
    // Deleted views are skipped but stay in the list, where a restored one appears again.
    std::ranges::copy_if(m_views, std::back_inserter(views),
                         [](const TQuRef<ZOxDesignView>& view) { return bool(view); });
    return views;
}

TQuRef<ZOxDesignView> ZOxDesignViewManager::Find(const std::wstring& name) const
{
    for (const TQuRef<ZOxDesignView>& view : GetDesignViews())
        if (view->GetName() == name)
            return view;
    return {};
}
