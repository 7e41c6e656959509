/*
 * Carries out what the model browser offers for a selected model state: turning a target into a
 * selection and back, renaming and deleting. GenerateFromTarget and OnTarget are the two
 * directions of one mapping, joined by the representation ID and the object type. Rename and
 * Delete build change requests for the caller instead of changing the document themselves.
 * CanRename and CanDelete both begin with BelongsToEditedDocument, which also establishes that
 * there is an entry. The two folder selections just pass their type, label and path to the base
 * class.
 */
#include "Scene/Special/Browser/ModelStateSelection.h"

#include "JAxShared/Util.h"
#include "KU/RepObject.h"
#include "KU/SelectionGenerator.h"
#include "QvSrv/Document/DeleteReq.h"
#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Document/ModelStateRequests.h"
#include "QvSrv/Document/ModelStateUtil.h"
#include "Scene/Special/Browser/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"

namespace {
// OnTarget stamps its objects with this type and both generators are constructed with it, so the
// two directions have to share one value.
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
    // Goes depth first over two levels and no deeper. With states 1 and 2 in the folder and 5
    // below 1, the ID 5 gives folder/1/5 before 2 is looked at. The path is copied anew for each
    // state, so no earlier state stays in it.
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
    const TQuDatabase* database = named ? named->Database() : nullptr;
    const QExAbsPath folder =
        QVxModelStateUtil::FindModelStateFolderEntryPath(database ? KAxDocUtil::DocumentOf(database) : nullptr);
    // This has to catch a target of another kind too, since named is used without a check from
    // here on.
    if (folder.IsEmpty())
        return nullptr;
    const QExAbsPath path = FindModelState(folder, named->ID());
    return path.IsEmpty() ? nullptr : new QVxModelStateSelection(path, TQuRefCast<QVxModelStateEntry>(path.Entry()));
}

KUxPathedObject QVxModelStateSelection::OnTarget() const
{
    // The primary entry passes without a model state of its own. For the others a missing one
    // means that there is nothing left to point to.
    if (!m_entry || (!m_entry->IsPrimary() && !m_entry->GetModelState())) // deleted meanwhile
        return {};
    return {KUxPath(), MakeCounted<KUxIntIDObject>(m_entry->GetRepID(), m_entry, kModelState)};
}

// --- Renaming --------------------------------------------------------------------------------------------------------

bool QVxModelStateSelection::BelongsToEditedDocument() const
{
    const ZOxSceneDoc* edited = KAxDocUtil::GetActiveServerDocument(); // on which requests run
    return m_entry && QVxLODUtil::IsModelStateOperationSupport(edited) && KAxDocUtil::DocumentOf(m_entry) == edited;
}

bool QVxModelStateSelection::CanRename() const
{
    if (!BelongsToEditedDocument())
        return false;
    // The entry can be used unchecked here because BelongsToEditedDocument has returned true.
    if (!m_entry->IsPrimary())
        return bool(m_entry->GetModelState());
    // The variable is read once, when a primary entry first gets this far. A later change of it
    // has no effect until the program is restarted.
    static const bool isAllowed = JAxSharedUtil::EnvVarExistsAndEquals("RenameMasterMS", "true");
    return isAllowed;
}

JAxResult QVxModelStateSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    // The state is named by its present label. CanRename is not asked again, so the caller has to
    // do that first.
    if (m_entry)
        request = MakeCounted<QVxRenameLODRequest>(m_entry->GetLabel(), name);
    return {};
}

// --- Deleting --------------------------------------------------------------------------------------------------------

bool QVxModelStateSelection::CanDelete() const
{
    if (!BelongsToEditedDocument() || KAxDocUtil::IsSubstituteRepSceneDoc(KAxDocUtil::GetActiveServerDocument()))
        return false;
    // An entry without a model state of its own cannot be deleted, nor can the one that is active.
    return m_entry->GetModelState() && !m_entry->IsActive();
}

namespace {
// The files that use it, each in a line of its own.
std::wstring ListFiles(const QVxDeleteLODRequest::References& references)
{
    std::wstring text;
    // Every line starts with its own break, so the list can follow a message directly. A document
    // without a path, such as one not yet saved, appears with its title.
    for (const auto& [assembly, components] : references)
        text += L"\n" + (assembly->GetPathName().empty() ? assembly->GetTitle() : assembly->GetPathName());
    return text;
}
} // namespace

JAxResult QVxModelStateSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    const TQuRef<ZOxModelState> state = m_entry ? m_entry->GetModelState() : nullptr;
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(state);
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(document);
    // Only a table that exists and is not editable stands in the way; a document without one goes
    // on.
    if (!document || (table && !(table->GetStatus() & KYxDeselTable::kIsEditable)))
        return {};
    const YAZxRep* own = document->GetYAZxRep();
    if (!own->IsLODFactoryRep() && !own->IsPrimary())
        return {};

    QVxDeleteLODRequest::References references;
    // CanBeDeleted also fills in the references, which then tell the user which files still need
    // the state.
    if (!QVxDeleteLODRequest::CanBeDeleted(*state, references)) {
        ZOxPrompter::PromptEx(L"zo_DELETE_LOD_ACTIVE_REF", nullptr, state->GetName(), ListFiles(references));
        return {};
    }
    // Several of them go with one request.
    if (const auto composite = DynamicCast<QVxCompositeDeleteRequest>(request))
        for (const SmartPtr<ZOxChangeRequest>& each : composite->GetChangeRequestPtrs())
            if (const auto others = DynamicCast<QVxDeleteLODRequest>(each)) {
                // The composite already holds the request that now carries this name too, so no
                // second one is handed back. If it held a request for state A, deleting B leaves
                // one request for A and B.
                others->AddRepName(state->GetName(), document);
                request = nullptr;
                return {};
            }
    request = MakeCounted<QVxDeleteLODRequest>(std::vector{state->GetName()}, document);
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
