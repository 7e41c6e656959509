/*
 * Finds, adds and activates the design views and model states that hang on a document's component.
 * Every query collects the attributes of one type anew, so no list has to be kept in step with
 * undo. Activity is a flag in each object, and activating one writes the flags of all. The primary
 * model state is told apart by its id, which equals that of the document's own representation, and
 * is left out of the lists of states.
 */
#include "ZOSrv/Representation.h"

#include "Windows/Guid.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "tqu/RefsOf.h"
#include "tqu/TraceUtil.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZOxRepresentation, TQuIDed)
TQU_META_IMPL(ZOxDesignView, ZOxRepresentation)
TQU_META_IMPL(ZOxModelState, ZOxRepresentation)

uint64_t ZOxRepresentation::s_changeCount = 0;

ZOxRepresentation::ZOxRepresentation() = default;
ZOxDesignView::ZOxDesignView() = default;
ZOxModelState::ZOxModelState() = default;

namespace {
// A document without a component gives an empty list, so the queries built on this need no check
// of their own.
template <class T> std::vector<TQuRef<T>> Collect(const ZOxSceneDoc& document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    return component ? TQuRefsOf<T>(TQu::GetAttributes(*component)) : std::vector<TQuRef<T>>();
}

// The comparison is exact, and among equal names the first one collected wins.
template <class T> TQuRef<T> FindNamed(const ZOxSceneDoc& document, const std::wstring& name)
{
    for (const TQuRef<T>& each : Collect<T>(document))
        if (each->GetName() == name)
            return each;
    return {};
}

// The document must have a component here, unlike in Collect(), as the new object is attached to
// it at once.
template <class T> TQuRef<T> Add(ZOxSceneDoc& document, const std::wstring& name)
{
    const auto added = TQuNew<T>(document.GetTQuDb().MainSegment());
    added->SetName(name);
    TQu::AddAttribute(*KYxComponent::Of(document.GetTQuDb()), *added);
    return added;
}
} // namespace

std::vector<TQuRef<ZOxDesignView>> ZOxDesignView::GetAll(const ZOxSceneDoc& document)
{
    return Collect<ZOxDesignView>(document);
}

TQuRef<ZOxDesignView> ZOxDesignView::GetActiveDesignView(const ZOxSceneDoc& document)
{
    for (const TQuRef<ZOxDesignView>& view : GetAll(document))
        if (view->IsActive())
            return view;
    return {};
}

TQuRef<ZOxDesignView> ZOxDesignView::Find(const ZOxSceneDoc& document, const std::wstring& name)
{
    return FindNamed<ZOxDesignView>(document, name);
}

TQuRef<ZOxDesignView> ZOxDesignView::New(ZOxSceneDoc& document, const std::wstring& name)
{
    return Add<ZOxDesignView>(document, name);
}

// An empty view equals none of them, so it leaves the document without an active view.
void ZOxDesignView::Activate(const ZOxSceneDoc& document, const TQuRef<ZOxDesignView>& view)
{
    const YAZxTracedOperation traced(L"Activate Design View", view ? view->GetName() : std::wstring());
    for (const TQuRef<ZOxDesignView>& each : GetAll(document))
        each->m_isActive = each == view;
}

// A view that is in no segment counts as transient too.
bool ZOxDesignView::IsTransient() const
{
    return !GetSegment() || !GetSegment()->IsSaved();
}

// The list holds a place at most once, so hiding twice and showing once makes the body visible.
void ZOxDesignView::ShowBody(const ZOxBodyPlace& body, bool isShown)
{
    if (isShown)
        m_hiddenBodies.Remove(body);
    else if (m_hiddenBodies.Find(body) == m_hiddenBodies.npos)
        m_hiddenBodies.push_back(body);
}

// While the primary state has no object, FindPrimary() is empty and nothing is erased.
std::vector<TQuRef<ZOxModelState>> ZOxModelState::GetAll(const ZOxSceneDoc& document)
{
    std::vector<TQuRef<ZOxModelState>> states = Collect<ZOxModelState>(document);
    std::erase(states, FindPrimary(document));
    return states;
}

// The name of the primary state gives an empty result here; Has() is what accepts it.
TQuRef<ZOxModelState> ZOxModelState::Find(const ZOxSceneDoc& document, const std::wstring& name)
{
    const TQuRef<ZOxModelState> state = FindNamed<ZOxModelState>(document, name);
    return state == FindPrimary(document) ? nullptr : state;
}

// Searches GetAll(), so the id of the document's own representation finds nothing.
TQuRef<ZOxModelState> ZOxModelState::Find(const ZOxSceneDoc& document, uint32_t repId)
{
    for (const TQuRef<ZOxModelState>& state : GetAll(document))
        if (state->m_id == repId)
            return state;
    return {};
}

// Empty until RenamePrimary() has made an object for it.
TQuRef<ZOxModelState> ZOxModelState::FindPrimary(const ZOxSceneDoc& document)
{
    for (const TQuRef<ZOxModelState>& state : Collect<ZOxModelState>(document))
        if (state->m_id == document.GetYAZxRep()->RepID())
            return state;
    return {};
}

bool ZOxModelState::Has(const ZOxSceneDoc& document, const std::wstring& name)
{
    return name == GetPrimaryName(document) || Find(document, name);
}

// The primary state is active when no other one is flagged; its own flag is never looked at.
std::wstring ZOxModelState::GetActiveName(const ZOxSceneDoc& document)
{
    for (const TQuRef<ZOxModelState>& each : GetAll(document))
        if (each->m_isActive)
            return each->GetName();
    return GetPrimaryName(document);
}

// Without an object for it, the primary state bears the name of the document's own representation.
std::wstring ZOxModelState::GetPrimaryName(const ZOxSceneDoc& document)
{
    const TQuRef<ZOxModelState> primary = FindPrimary(document);
    return primary ? primary->GetName() : document.GetYAZxRep()->Name();
}

// The object is made at the first renaming and reused by later ones.
void ZOxModelState::RenamePrimary(ZOxSceneDoc& document, const std::wstring& name)
{
    TQuRef<ZOxModelState> primary = FindPrimary(document);
    if (!primary) {
        primary = Add<ZOxModelState>(document, name);
        // This id makes it the primary one. Without it, GetAll() would list the object as an
        // alternative state, and the next renaming would add another.
        primary->m_id = document.GetYAZxRep()->RepID();
    }
    primary->SetName(name);
}

TQuRef<ZOxModelState> ZOxModelState::New(ZOxSceneDoc& document, const std::wstring& name)
{
    // Another document may still ask for a state that is gone, also by undo: no later one gets the same number.
    JAxGUID unique;
    unique.Randomize();
    const TQuRef<ZOxModelState> state = Add<ZOxModelState>(document, name);
    state->m_id = unique.data1;
    return state;
}

// An empty state clears all flags, which makes the primary one active.
void ZOxModelState::Activate(const ZOxSceneDoc& document, const TQuRef<ZOxModelState>& state)
{
    const YAZxTracedOperation traced(L"Activate Model State", state ? state->GetName() : GetPrimaryName(document));
    for (const TQuRef<ZOxModelState>& each : GetAll(document))
        each->m_isActive = each == state;
}
