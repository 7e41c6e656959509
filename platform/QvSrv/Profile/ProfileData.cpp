#include "QvSrv/Profile/ProfileData.h"

#include "QvSrv/Profile/Resources.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "tqu/TempDumpObj.h"

#include <map>
#include <numeric>

namespace {
using ProfileRuns = std::vector<const DumpProfile::Record*>;

std::wstring NameRecord(const DumpProfile::Record& record)
{
    if (!record.name.empty())
        return record.name;
    const ZOxSceneDoc* const document =
        TQuRefCast<KYxComponent>(record.object) ? KAxDocUtil::DocumentOf(record.object) : nullptr;
    return document ? document->GetTitle() : record.type;
}
} // namespace

QVxProfileData::QVxProfileData(const std::vector<const DumpProfile::Record*>& runs, std::wstring name)
    : label(std::move(name)), m_runCount(runs.size())
{
    m_isPreview = !runs.empty();
    for (const DumpProfile::Record* run : runs) {
        nodeId = run->objectId;
        m_type = run->type;
        m_object = run->object;
        m_seconds += run->seconds;
        m_isPreview = m_isPreview && run->isPreview;
        if (run->error.IsError())
            m_error = run->error;
    }
}

QVxProfileData::~QVxProfileData() = default;

UINT QVxProfileData::GetIconId() const
{
    return ExpectsObject() ? 0 : UINT(IDI_PROFILE_TRANSACTION);
}

std::wstring QVxProfileData::GetDisplayText(bool isByObject, bool showsTime) const
{
    std::wstring text = label;
    if (isByObject && m_runCount > 1)
        text += FormatText(L", %d times", {m_runCount});
    if (showsTime)
        text += L": " + GetTimeText() + FormatText(L", %.0f%%", {share * 100});
    return text;
}

std::wstring QVxProfileData::GetTimeText() const
{
    return FormatText(L"%.1f ms", {m_seconds * 1000});
}

bool QVxProfileData::GetTextColorOverride(COLORREF& normal, COLORREF& selected) const
{
    normal = RGB(128, 128, 128);
    selected = RGB(208, 208, 208);
    return m_isPreview;
}

std::wstring QVxProfileData::GetTooltip(bool isByObject) const
{
    return GetDisplayText(isByObject, true);
}

const IDumpObj* QVxProfileData::GetDumpObject() const
{
    if (!m_object)
        return nullptr;
    m_dump = std::make_unique<TQuTempDumpObj>(std::vector{label});
    m_dump->AddAttr(L"Name", label);
    m_dump->AddAttr(L"Class", m_type);
    m_dump->AddAttr(L"Id", std::to_wstring(nodeId));
    const auto node = TQuRefCast<KYxNode>(m_object);
    if (!node)
        return m_dump.get();
    for (const TQuRef<KYxNode>& each : node->GetDependencies())
        if (each)
            m_dump->AddAttr(L"Made from", each->GetName());
    if (const auto feature = TQuRefCast<KYxFeature>(node))
        m_dump->AddAttr(L"Description", feature->Describe());
    return m_dump.get();
}

// --- The utility -----------------------------------------------------------------------------------------------------

namespace {
class ProfileBuilder
{
public:
    ProfileBuilder(bool isByObject, double threshold, double total)
        : m_isByObject(isByObject), m_threshold(threshold), m_total(total)
    {
    }

    void Fill(QVxProfileData& parent, const ProfileRuns& records) const
    {
        for (const ProfileRuns& runs : Group(records)) {
            const double seconds =
                std::accumulate(runs.begin(), runs.end(), 0.0,
                                [](double sum, const DumpProfile::Record* run) { return sum + run->seconds; });
            const double share = m_total > 0 ? seconds / m_total : 0;
            if (share < m_threshold)
                continue;
            std::unique_ptr<QVxProfileData> node = MakeNode(runs);
            node->share = share;
            node->isHot = seconds * 2 > parent.GetTime(); // more than all others here together
            ProfileRuns inside;
            for (const DumpProfile::Record* run : runs)
                for (const DumpProfile::Record& each : run->records)
                    inside.push_back(&each);
            Fill(*node, inside);
            parent.children.push_back(std::move(node));
        }
    }

private:
    // Those of one object together, in the order in which the objects came.
    std::vector<ProfileRuns> Group(const ProfileRuns& records) const
    {
        std::vector<ProfileRuns> groups;
        std::map<TQuRef<TQuIDed>, size_t> places;
        for (const DumpProfile::Record* record : records) {
            const auto [found, isNew] = places.try_emplace(record->object, groups.size());
            if (isNew || !m_isByObject)
                groups.push_back({record});
            else
                groups[found->second].push_back(record);
        }
        return groups;
    }

    static std::unique_ptr<QVxProfileData> MakeNode(const ProfileRuns& runs)
    {
        const std::wstring name = NameRecord(*runs.back());
        const auto* const body = std::any_cast<VYxBODY>(&runs.back()->result);
        if (!body || !*body)
            return std::make_unique<QVxProfileData>(runs, name);
        auto node = std::make_unique<QVxVYxBODYLogProfileData>(runs, name);
        node->body = *body;
        return node;
    }

    const bool m_isByObject;
    const double m_threshold, m_total;
};

class ProfileTotal : public QVxProfileData
{
public:
    using QVxProfileData::QVxProfileData;

    std::wstring GetDisplayText(bool, bool showsTime) const override
    {
        return QVxProfileData::GetDisplayText(false, showsTime);
    }
    std::wstring GetXmlName() const override { return L"Total"; }
};

class DumpProfileUtil : public QOxDumpProfileUtil, public TQuStaticInterface
{
public:
    DumpProfileUtil() : TQuStaticInterface(JAxGuidForQOxDumpProfileUtil) {}

    void SetFirstOption(bool isOn) override { DumpProfile::KeepResults(isOn); }
    bool GetFirstOption() const override { return DumpProfile::KeepsResults(); }
    void SetSecondOption(bool isOn) override { DumpProfile::RecordPreviews(isOn); }
    bool GetSecondOption() const override { return DumpProfile::RecordsPreviews(); }

    std::unique_ptr<QVxProfileData> BuildProfile(bool isByObject, double threshold) const override
    {
        ProfileRuns transactions, records;
        for (const DumpProfile::Record& transaction : DumpProfile::GetTransactions()) {
            transactions.push_back(&transaction);
            for (const DumpProfile::Record& record : transaction.records)
                records.push_back(&record);
        }
        if (transactions.empty())
            return nullptr;
        auto total = std::make_unique<ProfileTotal>(transactions, isByObject ? L"Objects" : L"Transactions");
        total->isHot = true;
        total->share = total->GetTime() > 0 ? 1 : 0;
        ProfileBuilder(isByObject, threshold, total->GetTime()).Fill(*total, isByObject ? records : transactions);
        return total;
    }
};

const DumpProfileUtil s_dumpProfileUtil;
} // namespace
