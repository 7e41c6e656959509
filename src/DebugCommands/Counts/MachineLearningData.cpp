// A text command that writes how large the active model is, as a row for a table of many models.
#include "DebugCommands/Counts/Resources.h"
#include "DebugCommands/Model/BodyReport.h"
#include "JAxShared/TempFolder.h"
#include "JAxShared/TextCommand.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/UIManager.h"

#include <fstream>
#include <set>

namespace {

class QVxCollectMachineLearningData
{
public:
    explicit QVxCollectMachineLearningData(bool includesAssembly) : m_includesAssembly(includesAssembly) {}

    void Collect()
    {
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        if (!document)
            return;
        m_name = document->GetTitle();
        m_reps = 1;
        const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
        const auto assembly = TQuRefCast<KYxAssembly>(component);
        if (!assembly) {
            m_leaves = 1;
            return;
        }
        std::set<Rep> reps;
        AddPlaces(*assembly, reps);
        m_reps += int(reps.size());
        KYxUtil::BodyMap bodies;
        CollectAssemblyBodies(*assembly, bodies, m_bodies, m_bodiesByType);
    }

    std::wstring GetRow() const
    {
        std::wstring row = m_includesAssembly ? Quote(m_name) + L", " : L"";
        for (const int count :
             {m_reps, m_leaves, m_bodies, m_bodiesByType.solids, m_bodiesByType.surfaces, m_bodiesByType.others})
            row += std::to_wstring(count) + L", ";
        return row;
    }

private:
    // A component in one of its model states. It may not be loaded.
    struct Rep
    {
        TQuRef<KYxComponent> component;
        std::wstring file, modelState;

        auto operator<=>(const Rep&) const = default;
    };

    void AddPlaces(const KYxAssembly& assembly, std::set<Rep>& reps)
    {
        for (const TQuRef<KYxComponentInstance>& instance : assembly.GetInstances()) {
            if (instance->IsSuppressed())
                continue;
            reps.insert({instance->GetComponent(), instance->GetFile(), instance->GetModelState()});
            if (const auto inner = TQuRefCast<KYxAssembly>(instance->GetComponent()))
                AddPlaces(*inner, reps);
            else
                ++m_leaves;
        }
    }

    // So that a name takes one column.
    static std::wstring Quote(const std::wstring& name)
    {
        if (name.find_first_of(L",\"\r\n") == name.npos)
            return name;
        std::wstring quoted = L"\"";
        for (const wchar_t character : name)
            quoted += character == L'"' ? std::wstring(L"\"\"") : std::wstring(1, character);
        return quoted + L"\"";
    }

    bool m_includesAssembly;
    std::wstring m_name;
    int m_reps = 0, m_leaves = 0, m_bodies = 0;
    QVxBodyCounts m_bodiesByType;
};

class QVxCollectMachineLearningDataTextCmd : public JAxTextCommand
{
public:
    QVxCollectMachineLearningDataTextCmd()
        : JAxTextCommand(L"CollectMachineLearningData",
                         L"\r\nCollectMachineLearningData - Collect data for machine learning\r\n"
                         L"Usage:   CollectMachineLearningData\r\n"
                         L"Examples:\r\n"
                         L"  CollectMachineLearningData - Get data from Zedadaro model which is writen to "
                         L"MachineLearningData.csv file\r\n"
                         L"  CollectMachineLearningData IncludeAssembly - Get data including assembly file name from "
                         L"Zedadaro model which is writen to MachineLearningData.csv file")
    {
    }

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        QVxCollectMachineLearningData data(parameters.Parameter(0) == L"IncludeAssembly");
        data.Collect();
        const std::filesystem::path path = JAxGetTempFolder() / "MachineLearningData.csv";
        std::ofstream file(path);
        file << ToUtf8(data.GetRow());
        file.close();
        return file ? FromPath(path) : JAxResult(MSG_COUNTS_NOT_WRITTEN, {FromPath(path)}).GetString();
    }

private:
    const std::unique_ptr<ZOxCommandSupport> m_debugCommand =
        ZOxUIManager::MakeTextCmdIntoDebugCmd(L"QVxCollectMachineLearningDataTextCmd", L"CollectMachineLearningData",
                                              L"CollectMachineLearningData", L"Collect data for machine learning");
};
const QVxCollectMachineLearningDataTextCmd s_collectCommand;

} // namespace
