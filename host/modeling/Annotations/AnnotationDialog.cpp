/*
 * Finds the dialog for a kind of annotation state and carries one edit from draft to request.
 * Dialogs enter themselves in a table by meta type, which Find searches from the state's class
 * upwards. An AnnotationEdit copies the state and shows the copy at once; Apply makes a change
 * request of it, and the destructor takes the preview away, whether or not anything was applied.
 */
#include "Annotations/AnnotationDialog.h"

#include "MFC/App.h"
#include "QvSrv/Annotation/AnnotationReqs.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"

#include <map>
#include <set>

namespace {
std::map<const TQuMetaType*, const AnnotationDialog*>& Dialogs()
{
    // Made at the first call, because dialogs are static objects of several files, whose order of
    // construction isn't fixed. As it is complete before the first dialog is, it also outlives
    // them all.
    static std::map<const TQuMetaType*, const AnnotationDialog*> dialogs;
    return dialogs;
}
} // namespace

AnnotationDialog::AnnotationDialog(const TQuMetaType* type, Run run, IsWanted isWantedForNew)
    : m_type(type), m_run(run), m_isWantedForNew(isWantedForNew)
{
    Dialogs()[type] = this;
}

AnnotationDialog::~AnnotationDialog()
{
    Dialogs().erase(m_type);
}

const AnnotationDialog* AnnotationDialog::Find(const ZExDraftingState& state)
{
    for (const TQuMetaType* type = state.GetMeta(); type; type = type->GetBase())
        if (const auto found = Dialogs().find(type); found != Dialogs().end())
            return found->second;
    return nullptr;
}

AnnotationEdit::AnnotationEdit(ZOxSceneDoc& document, const TQuRef<ZEx3DAnnotation>& annotation, bool isNew)
    : m_document(document), m_annotation(annotation), m_isNew(isNew), m_draft(annotation->GetState()->NewCopy())
{
    UpdateGraphics();
}

AnnotationEdit::~AnnotationEdit()
{
    ShowModel();
}

TQuRef<QVx3DAnnotationNode> AnnotationEdit::GetNode() const
{
    return m_annotation ? VOxDataUtil::GetSceneTagMap().GetScene<QVx3DAnnotationNode>(m_annotation) : nullptr;
}

namespace {
void AddPropertySources(AnnotationEdit::PropertySources& sources, ZOxSceneDoc& document, const KYxOccurrencePath& path,
                        std::set<TQuRef<KYxComponent>>& known)
{
    const TQuRef<KYxComponent> component =
        path.IsEmpty() ? KYxComponent::Of(document.GetTQuDb()) : KYxOccurrenceUtil::GetComponent(path);
    // The set is shared by the whole descent. A screw that is placed five times is listed once,
    // with the path on which it was met first, and an assembly met again isn't entered again.
    if (!component || !known.insert(component).second)
        return;
    sources.emplace_back(document.GetYAZxRep(), path.MakePassiveOccPath());
    if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            // Each instance extends its own copy of the path, else its siblings would be listed
            // below it.
            KYxOccurrencePath inner = path;
            inner.Push(instance);
            AddPropertySources(sources, document, inner, known);
        }
}
} // namespace

AnnotationEdit::PropertySources AnnotationEdit::GetPropertySources() const
{
    PropertySources sources;
    std::set<TQuRef<KYxComponent>> known;
    AddPropertySources(sources, m_document, {}, known);
    return sources;
}

void AnnotationEdit::UpdateGraphics()
{
    if (const TQuRef<QVx3DAnnotationNode> node = GetNode())
        node->ShowPreview(m_draft);
    KAxDocUtil::UpdateViews();
}

void AnnotationEdit::ShowModel()
{
    if (const TQuRef<QVx3DAnnotationNode> node = GetNode())
        node->ShowPreview({});
    KAxDocUtil::UpdateViews();
}

void AnnotationEdit::Apply()
{
    // A request that the dialog has set is processed as it is. Only the one made here from the
    // draft is dropped when it changes nothing.
    SmartPtr<ZOxChangeRequest> request = m_request;
    if (!request) {
        const auto change = MakeCounted<QVxChangeAnnotationReq>(m_annotation, *m_draft);
        if (change->ChangesNothing())
            return;
        request = change;
    }
    if (const JAxResult result = m_document.ProcessChangeRequest(*request); result.IsError())
        AfxMessageBox(result.GetString());
}
