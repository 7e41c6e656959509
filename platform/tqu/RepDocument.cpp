#include "tqu/RepDocument.h"

#include "tqu/TxnMgr.h"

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

YAZxRep* YAZxDocument::AddRep(std::wstring name, YAZxRep::EKind kind)
{
    m_reps.push_back(std::make_unique<YAZxRep>(*this, uint32_t(m_reps.size() + 1), std::move(name), kind));
    return m_reps.back().get();
}

YAZxRep* YAZxDocument::RepByID(uint32_t id) const
{
    return id > 0 && id <= m_reps.size() ? m_reps[id - 1].get() : nullptr;
}

YAZxRep* YAZxDocument::RepByName(std::wstring_view name) const
{
    const auto found =
        std::ranges::find(m_reps, name, [](const auto& rep) -> const std::wstring& { return rep->Name(); });
    return found == m_reps.end() ? nullptr : found->get();
}

void YAZxDocument::AutoResolveModelStates(bool resolve)
{
    if (resolve != m_autoResolvesModelStates)
        TQuTxnMgr::AddBulletin(
            std::make_unique<FlagBulletin>(m_database->MainSegment(), m_autoResolvesModelStates, resolve));
}
