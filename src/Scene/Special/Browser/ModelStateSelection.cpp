#include "Scene/Special/Browser/ModelStateSelection.h"

#include "JAxShared/Util.h"
#include "KU/SelectionGenerator.h"
#include "QE/DocManager.h"
#include "QvSrv/Document/DeleteReq.h"
#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Document/ModelStateRequests.h"
#include "Scene/Special/Browser/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"

#include <unordered_set>

namespace {
constexpr KUx::ObjectTypeEnum kModelState = 0x600B200;

const KUxSelectionGenerator s_ofAssemblies(QOxDocument::AssemblyDocument, kModelState,
                                           QVxModelStateSelection::GenerateFromTarget);
const KUxSelectionGenerator s_ofParts(QOxDocument::PartDocument, kModelState,
                                      QVxModelStateSelection::GenerateFromTarget);

// The first such entry below the folder, or directly below one of its model states.
QExAbsPath FindModelState(const QExAbsPath& folder, uint32_t id)
{
    const auto statesBelow = [](const QExAbsPath& path) {
        std::vector<TQuRef<QVxModelStateEntry>> states;
        for (const TQuRef<QExEntry>& child : path.Entry()->GetChildren())
            if (const auto state = TQuRefCast<QVxModelStateEntry>(child))
                states.push_back(state);
        return states;
    };
    for (const TQuRef<QVxModelStateEntry>& state : statesBelow(folder)) {
        QExAbsPath path = folder;
        path.Push(state);
        if (state->GetRepID() == id)
            return path;
        for (const TQuRef<QVxModelStateEntry>& below : statesBelow(path))
            if (below->GetRepID() == id) {
                path.Push(below);
                return path;
            }
    }
    return {};
}
} // namespace

QVxModelStateSelection::QVxModelStateSelection(const QExAbsPath& path, const TQuRef<QVxModelStateEntry>& entry)
    : QVxBrowserSelection(SelectionTypeID(), MSG_MODEL_STATE, path), m_entry(entry)
{
}

JAxSelection* QVxModelStateSelection::GenerateFromTarget(KUxPathedObject object)
{
    const auto named = DynamicCast<KUxIntIDObject>(object.Object());
    const YAZxRep* rep = named ? named->Rep() : nullptr;
    if (!rep || !rep->Document())
        return nullptr;
    const std::vector<YAZxRepInfo> infos = rep->Document()->RepInfos();
    const QExDocManager* browser = QExDocManager::Of(*rep->Document()->Database());
    if (std::ranges::find(infos, named->ID(), &YAZxRepInfo::RepID) == infos.end() || !browser)
        return nullptr;
    browser->GetRoot()->GetChildren(); // makes the folder
    if (!browser->modelStatesFolder)
        return nullptr;
    const QExAbsPath path = FindModelState(browser->modelStatesFolder->BuildPaths().front(), named->ID());
    return path.IsEmpty() ? nullptr : new QVxModelStateSelection(path, TQuRefCast<QVxModelStateEntry>(path.Entry()));
}

KUxPathedObject QVxModelStateSelection::OnTarget() const
{
    YAZxRep* rep = m_entry ? YAZx::RepOf(m_entry) : nullptr;
    if (!rep || rep->IsAbandonedRep())
        return {};
    return {KUxPath(), MakeCounted<KUxIntIDObject>(m_entry->GetRepID(), rep, kModelState)};
}

// --- Renaming --------------------------------------------------------------------------------------------------------

bool QVxModelStateSelection::BelongsToActiveDocument() const
{
    const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    return m_entry && QVxLODUtil::IsModelStateOperationSupport(active) && KAxDocUtil::DocumentOf(m_entry) == active;
}

bool QVxModelStateSelection::CanRename() const
{
    if (!BelongsToActiveDocument())
        return false;
    const std::optional<YAZxRepInfo> info = m_entry->GetRepInfo();
    if (!info || !info->IsPrimary())
        return info.has_value();
    static const bool isAllowed = JAxSharedUtil::EnvVarExistsAndEquals("RenameMasterMS", "true");
    return isAllowed;
}

JAxResult QVxModelStateSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    if (const std::optional<YAZxRepInfo> info = m_entry ? m_entry->GetRepInfo() : std::nullopt)
        request = MakeCounted<QVxRenameLODRequest>(info->Name(), name);
    return {};
}

// --- Deleting --------------------------------------------------------------------------------------------------------

bool QVxModelStateSelection::CanDelete() const
{
    if (!BelongsToActiveDocument() || KAxDocUtil::IsSubstituteRepSceneDoc(KAxDocUtil::GetActiveDocument()))
        return false;
    const std::optional<YAZxRepInfo> info = m_entry->GetRepInfo();
    return info && !info->IsPrimary() && !m_entry->IsActive();
}

namespace {
// The files that use it, each in a line of its own.
std::wstring ListFiles(const QVxDeleteLODRequest::References& references)
{
    std::wstring text;
    std::unordered_set<const YAZxDocument*> listed;
    for (const auto& [rep, components] : references)
        if (listed.insert(rep->Document()).second) {
            const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(rep->Document()->Database());
            const std::wstring& file = rep->Document()->FilePath();
            text += L"\n" + (file.empty() && document ? document->GetTitle() : file);
        }
    return text;
}
} // namespace

JAxResult QVxModelStateSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    ZOxSceneDoc* document = m_entry ? KAxDocUtil::DocumentOf(m_entry) : nullptr;
    const YAZxDocument* states = m_entry ? YAZx::DocumentOf(m_entry) : nullptr;
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(document);
    if (!states || (table && !(table->GetStatus() & KYxDeselTable::kIsEditable)))
        return {};
    const YAZxRep* rep = states->RepByID(m_entry->GetRepID());
    const YAZxRep* own = document->GetYAZxRep();
    if (!rep || (!own->IsFactoryRep() && !own->IsPrimary()))
        return {};

    QVxDeleteLODRequest::References references;
    std::vector<YAZxRep*> blockers;
    if (!QVxDeleteLODRequest::CanBeDeleted(*rep, references, blockers)) {
        ZOxPrompter::PromptEx(L"zo_DELETE_LOD_ACTIVE_REF", nullptr, rep->Name(), ListFiles(references));
        return {};
    }
    // Several of them go with one request.
    if (const auto composite = DynamicCast<QVxCompositeDeleteRequest>(request))
        for (const SmartPtr<ZOxChangeRequest>& each : composite->GetChangeRequestPtrs())
            if (const auto others = DynamicCast<QVxDeleteLODRequest>(each)) {
                others->AddRepName(rep->Name(), document);
                request = nullptr;
                return {};
            }
    request = MakeCounted<QVxDeleteLODRequest>(std::vector{rep->Name()}, document);
    return {};
}

// --- Folders ---------------------------------------------------------------------------------------------------------

QVxModelStatesFolderSelection::QVxModelStatesFolderSelection(const QExAbsPath& path)
    : QVxBrowserSelection(SelectionTypeID(), MSG_MODEL_STATES, path)
{
}

QVxRepresentationFolderSelection::QVxRepresentationFolderSelection(const QExAbsPath& path)
    : QVxBrowserSelection(SelectionTypeID(), MSG_REPRESENTATIONS, path)
{
}
