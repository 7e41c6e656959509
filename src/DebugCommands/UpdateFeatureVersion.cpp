// A text command that shows in which releases features were made, and lets them behave as those of this one.
#include "DebugCommands/Model/DebugReportDlg.h"
#include "DebugCommands/Model/Resources.h"
#include "DebugCommands/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/Convertor.h"
#include "JAxShared/TextCommand.h"
#include "MFC/GdiObject.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Part/FeatureVersionUtil.h"
#include "ky/Part/Part.h"

#include <algorithm>
#include <set>

class UpdateFeatureVersionRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(UpdateFeatureVersionRequest)

public:
    // The features with these nodes, or all others; without nodes all.
    explicit UpdateFeatureVersionRequest(bool excludes = false, std::set<uint32_t> nodes = {})
        : ZOxChangeRequest(MSG_UPDATE_FEATURE_VERSION, TQU_CHANGES_MODEL), m_excludes(excludes),
          m_nodes(std::move(nodes))
    {
    }

    size_t CountUpdated() const { return m_updated.size(); }

    JAxResult Script(ZOxSceneDoc* document) override
    {
        return m_updated.empty() ? JAxResult() : ZOxChangeRequest::Script(document); // there is no undo step either
    }
    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        const int32_t current = KYxFeatureVersionUtil::GetFeatureBehavioralVersion();
        if (m_updated.empty())
            ChooseFeatures(*document, current);
        for (const TQuRef<KYxFeature>& feature : m_updated)
            if (feature)
                KYxFeatureVersionUtil::SetBirthday(*feature, current);
        return {};
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override { arguments(L"Features", m_updated); }

private:
    void ChooseFeatures(const ZOxSceneDoc& document, int32_t current)
    {
        const TQuRef<KYxPart> part = KYxPart::Of(document.GetTQuDb());
        if (!part)
            return;
        for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures()) {
            const bool isNamed = m_nodes.contains(feature->GetNodeId());
            if (KYxFeatureVersionUtil::GetBirthday(*feature) == current ||
                (m_excludes ? isNamed : !isNamed && !m_nodes.empty()))
                continue;
            m_updated.push_back(feature);
        }
    }

    bool m_excludes;
    std::set<uint32_t> m_nodes;
    std::vector<TQuRef<KYxFeature>> m_updated; // a replay updates the same
};

IMPLEMENT_CHANGE_REQUEST(UpdateFeatureVersionRequest, ZOxChangeRequest, L"Debug Update Feature Version")

namespace {
std::wstring GetReleaseOf(int32_t birthday)
{
    struct Release
    {
        int32_t last; // birthday in it
        const wchar_t* label;
    };
    static constexpr Release kReleases[] = {{0, L"Preview"}, {1, L"1.0"}};
    const auto* release = std::ranges::lower_bound(kReleases, birthday, {}, &Release::last);
    return release == std::end(kReleases) ? std::wstring() : release->label;
}

std::wstring ListFeatures(const KYxPart& part)
{
    std::wstring text = L"Feature               Node Id   Birthday    Release\r\n";
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures()) {
        std::wstring line = feature->GetName();
        const auto fillTo = [&line](size_t column) { line.resize(std::max(line.size() + 1, column), L' '); };
        fillTo(22);
        line += std::to_wstring(feature->GetNodeId());
        fillTo(32);
        line += std::to_wstring(KYxFeatureVersionUtil::GetBirthday(*feature));
        fillTo(44);
        text += line + GetReleaseOf(KYxFeatureVersionUtil::GetBirthday(*feature)) + L"\r\n";
    }
    return text;
}
} // namespace

class QVxUpdateFeatureVersionTextCmd : public JAxTextCommand
{
public:
    QVxUpdateFeatureVersionTextCmd()
        : JAxTextCommand(
              L"UpdateFeatureVersion",
              L"\r\nUpdateFeatureVersion - update or examine feature birthdays\r\n"
              L"Usage:   UpdateFeatureVersion [list] [exclude] [<featureNodeId> [...]]\r\n"
              L"Examples:\r\n"
              L"  UpdateFeatureVersion list             - get a list of all features, their node id, birthdays, "
              L"etc.\r\n"
              L"  UpdateFeatureVersion                  - update all feature birthdays to the birthday for the current "
              L"release\r\n"
              L"  UpdateFeatureVersion 265 327 388      - update features with node id 265, 327 and 388\r\n"
              L"  UpdateFeatureVersion exclude 418 166  - update all features EXCEPT those with node id 418 and 166")
    {
    }

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"UpdateFeatureVersion: No active part document";
        const TQuRef<KYxPart> part = KYxPart::Of(document->GetTQuDb());
        if (!part)
            return L"UpdateFeatureVersion: This command only works for parts";
        if (parameters.Parameter(0) == L"list") {
            Show(ListFeatures(*part));
            return {};
        }
        const bool excludes = parameters.Parameter(0) == L"exclude";
        std::set<uint32_t> nodes;
        for (size_t i = excludes ? 1 : 0; i < parameters.Parameters(); ++i)
            nodes.insert(JAxConvertor::AsUint32(parameters.Parameter(i)));
        const auto request = MakeCounted<UpdateFeatureVersionRequest>(excludes, std::move(nodes));
        if (document->ProcessChangeRequest(*request).IsError())
            return L"UpdateFeatureVersion failed";
        return L"Updated birthday for " + std::to_wstring(request->CountUpdated()) + L" features";
    }

private:
    void Show(const std::wstring& text)
    {
        if (!m_report.m_hWnd) {
            m_report.Create(IDD_DEBUG_REPORT, ZOxUtil::GetMainFrameWindow());
            if (!m_font.m_hObject)
                m_font.CreatePointFont(90, L"Courier New");
            m_report.GetReportEdit()->SetFont(&m_font);
        }
        m_report.Show(text);
    }

    CFont m_font;
    QVxDebugReportDlg m_report;
};
static QVxUpdateFeatureVersionTextCmd s_updateFeatureVersionCommand;
