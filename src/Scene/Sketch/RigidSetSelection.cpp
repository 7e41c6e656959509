/*
 * Represents block definitions and the browser folder that holds them, and registers how
 * selections of definitions and instances are made from automation objects. A definition keeps two
 * paths: the browser entry it was made with, and a scene path derived from that entry, which ends
 * with the block's node. GenerateFromTarget goes the other way first, finding the entry from an
 * object's scene path, and OnTarget turns the selection back into an object. Deleting depends on
 * the active document and its sketch command, while renaming only prepares a request.
 */
#include "Scene/Sketch/RigidSetSelection.h"

#include "JAx/Util.h"
#include "KU/SelectionGenerator.h"
#include "MFC/App.h"
#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "QvVoObjects/PathUtil.h"
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"
#include "Scene/Sketch/Resources.h"
#include "VOData/OccurrenceAttr.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

constinit const VOxSelectionRecord QVxSketchRigidSetDefSelection::kRecord{
    .type = 631, .name = MSG_BLOCK_DEFINITION, .word = L"block definition"};

namespace {
// The number of the definition serves both its generator and OnTarget, so the two must stay the
// same for an object to find its way back.
constexpr KUx::ObjectTypeEnum kDefinition = 0x501D600, kInstance = 0x501D800;

const KUxSelectionGenerator s_definitions(QOxDocument::PartDocument, kDefinition,
                                          QVxSketchRigidSetDefSelection::GenerateFromTarget);
const KUxSelectionGenerator s_instances(QOxDocument::PartDocument, kInstance,
                                        QVxSketchRigidSetInstSelection::GenerateFromTarget);

// Through the component to which the entry belongs.
VOxScenePath GetPathToNode(const TQuRef<KYxSketchRigidSetDef>& definition, const QExAbsPath& entry)
{
    // The entry leads to the component, and the block's node is put below it. This is a free
    // function because the path is needed before the base class is constructed.
    VOxScenePath path;
    QVxPathUtil::PathToPath(entry, path);
    path.Push(WUxRigidSetInstanceNode::GetNodeOfBlock(definition));
    return path;
}
} // namespace

QVxSketchRigidSetDefSelection::QVxSketchRigidSetDefSelection(const TQuRef<KYxSketchRigidSetDef>& definition,
                                                             const QExAbsPath& browserPath)
    : WUxSketchObjectSelection(definition, GetPathToNode(definition, browserPath), {}), m_definition(definition),
      m_browserPath(browserPath)
{
}

JAxSelection* QVxSketchRigidSetDefSelection::GenerateFromTarget(KUxPathedObject object)
{
    const auto named = DynamicCast<KUxIDedObject>(object.Object());
    const auto definition = named ? TQuRefCast<KYxSketchRigidSetDef>(named->ObjectRef()) : nullptr;
    if (!definition)
        return nullptr;
    // The scene path of the object isn't used as it is: the constructor builds its own from the
    // browser entry found here.
    const QExAbsPath entry = QVxPathUtil::FindBrowserPath(VOxScenePath::ConvertFrom(object.Path()), definition);
    return new QVxSketchRigidSetDefSelection(definition, entry);
}

const JAxHierPath* QVxSketchRigidSetDefSelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    // Without a valid entry, or for a type other than exactly this one, the base class answers.
    if (type == typeid(QExAbsPath) && m_browserPath.IsValid())
        return &m_browserPath;
    return WUxSketchObjectSelection::GetHierPath(type, allowDerived);
}

bool QVxSketchRigidSetDefSelection::CanDelete() const
{
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(m_definition);
    // A definition can be deleted only in the document that is being worked on, not from one
    // merely shown in it.
    if (!document || document != KAxDocUtil::GetActiveServerDocument())
        return false;
    const QVxCommandCtx* context = document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, false);
    // No sketch command, or an inactive one, is no obstacle; an active one is when it works on the
    // owning sketch of this selection.
    return !context || !context->IsActive() || context->GetSketch() != GetOwningSketch();
}

JAxResult QVxSketchRigidSetDefSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    // With an invalid name the request stays as the caller passed it, and the message appears only
    // if prompting is enabled. The returned result is the same in both cases, so it doesn't tell
    // whether a request was made.
    if (QVxSketchUtil::IsValidBlockName(name))
        request = MakeCounted<QVxRenameSketchRigidSetDefRequest>(m_definition, name);
    else if (JAxUtil::IsPromptingEnabled())
        AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_INVALID_BLOCK_NAME));
    return {};
}

// A block takes room in the scene only where it is shown by itself.
BBox QVxSketchRigidSetDefSelection::BoundingBox() const
{
    const TQuRef<WUxSketchNode> node = GetSketchNode();
    const SmartPtr<VOxAttributeStack> attributes = node ? node->GetAttributeStack() : nullptr;
    // The occurrence attribute on the node marks that case. Without a node, a stack or the
    // attribute, the box is empty.
    return attributes && attributes->Find<VOxSceneOccurrenceAttr>() ? WUxSketchObjectSelection::BoundingBox() : BBox();
}

KUxPathedObject QVxSketchRigidSetDefSelection::OnTarget() const
{
    if (!m_definition)
        return {};
    KUxPath path(TQu::DatabaseOf(m_definition));
    // The object gets the scene path, not the browser entry, which matches what GenerateFromTarget
    // reads.
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(m_definition, kDefinition)};
}

const JAxHierPath* QVxSketchRigidSetDefsFolderSelection::GetHierPath(const std::type_info& type, bool)
{
    // Unlike a definition, the folder hands out its path without testing that it is valid, and has
    // no answer for other types.
    return type == typeid(QExAbsPath) ? &m_browserPath : nullptr;
}

bool QVxSketchRigidSetDefsFolderSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto folder = DynamicCast<QVxSketchRigidSetDefsFolderSelection>(other);
    // The folder alone decides; two selections of it are equal even if their browser paths differ.
    return folder && folder->m_folder == m_folder;
}

std::wstring QVxSketchRigidSetDefsFolderSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_BLOCKS);
}
