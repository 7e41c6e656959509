#include "tqu/RepDocument.h"

#include "tqu/TxnMgr.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(YAZxRep, TQuIDed)

YAZxRep::YAZxRep() = default;

void YAZxRep::Changed()
{
    if (m_document)
        ++m_document->m_changeCount;
}

namespace {

// The change of a flag that belongs to no object. The document's database forgets it before the flag is gone.
class FlagBulletin : public TQuTxnBulletin
{
public:
    FlagBulletin(TQuSegment& segment, bool& flag, bool value) : TQuTxnBulletin(&segment), m_flag(flag), m_other(value)
    {
        Swap();
    }

    void Abort() override { Swap(); }
    void Undo() override { Swap(); }
    void Redo() override { Swap(); }

private:
    void Swap() { std::swap(m_flag, m_other); }

    bool& m_flag;
    bool m_other;
};

} // namespace

bool YAZxDocument::IsSuitableUserName(std::wstring_view name)
{
    constexpr std::wstring_view kForbidden = L"\\/:*?\"<>|";
    return !name.empty() && name.front() != L' ' && name.back() != L' ' &&
           std::ranges::none_of(name, [&](wchar_t c) { return c < L' ' || kForbidden.find(c) != kForbidden.npos; });
}

YAZxDocument::~YAZxDocument()
{
    for (YAZxRep* rep : GetReps())
        rep->m_document = nullptr;
}

YAZxRep* YAZxDocument::AddRep(const std::wstring& name, YAZxRep::EKind kind)
{
    const bool isSaved = kind == YAZxRep::ModelState;
    const auto rep = TQuNew<YAZxRep>(isSaved ? m_database->MainSegment() : m_database->TransientSegment());
    rep->m_id = ++m_lastId;
    rep->m_name = name;
    rep->m_kind = kind;
    AddLoadedRep(*rep);
    return rep.get();
}

void YAZxDocument::AddLoadedRep(YAZxRep& rep)
{
    rep.m_document = this;
    m_reps.emplace_back(&rep);
    m_lastId = std::max(m_lastId, rep.RepID());
    ++m_changeCount;
}

std::vector<YAZxRep*> YAZxDocument::GetReps() const
{
    std::vector<YAZxRep*> reps;
    for (const TQuRef<YAZxRep>& rep : m_reps)
        if (rep)
            reps.push_back(rep.get());
    return reps;
}

std::vector<YAZxRepInfo> YAZxDocument::RepInfos() const
{
    std::vector<YAZxRepInfo> infos;
    for (const YAZxRep* rep : GetReps())
        infos.emplace_back(*rep);
    return infos;
}

YAZxRep* YAZxDocument::RepByID(uint32_t id) const
{
    const std::vector<YAZxRep*> reps = GetReps();
    const auto found = std::ranges::find(reps, id, &YAZxRep::RepID);
    return found == reps.end() ? nullptr : *found;
}

YAZxRep* YAZxDocument::RepByName(std::wstring_view name) const
{
    const std::vector<YAZxRep*> reps = GetReps();
    const auto found = std::ranges::find(reps, name, &YAZxRep::Name);
    return found == reps.end() ? nullptr : *found;
}

YAZxRep* YAZxDocument::GetActiveRep() const
{
    YAZxRep* primary = nullptr;
    for (YAZxRep* rep : GetReps())
        if (rep->m_isActive)
            return rep;
        else if (rep->IsPrimary() && !primary)
            primary = rep;
    return primary;
}

void YAZxDocument::ActivateRep(const YAZxRep& rep)
{
    for (YAZxRep* each : GetReps())
        if (each->IsLODMemberRep())
            each->m_isActive = each == &rep;
}

void YAZxDocument::AutoResolveModelStates(bool resolve)
{
    if (resolve != m_autoResolvesModelStates)
        TQuTxnMgr::AddBulletin(
            std::make_unique<FlagBulletin>(m_database->MainSegment(), m_autoResolvesModelStates, resolve));
}
