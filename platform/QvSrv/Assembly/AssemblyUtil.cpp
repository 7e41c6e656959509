/*
 * Implements two interfaces through which others ask about assemblies, each by one static object
 * that is constructed with the GUID of its interface. The first decides whether an assembly can
 * stay lightweight, loads its components and finds the symbol of a weld. The second tells what may
 * be edited or painted from another window and moves in-place editing to a given document. Neither
 * object has state of its own: the answers come from the documents, the document manager and the
 * in-place editor.
 */
#include "QvSrv/Assembly/AssemblyUtil.h"

#include "Fusari/WeldFeature.h"
#include "QE/Entry.h"
#include "QvSrv/Assembly/InPlaceEdit.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvVoObjects/PathUtil.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/AssemblyFeature.h"

#include <algorithm>

namespace {
// Takes a pointer so that it can also serve as the predicate over the documents that GetComponents
// lists. A document without a component has no such features.
bool HasFeaturesOfAssembly(const ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    const auto isOfAssembly = [](const auto& feature) { return bool(TQuRefCast<KYxAssemblyFeature>(feature)); };
    return component && std::ranges::any_of(component->GetAllFeatures(), isOfAssembly);
}

class AssemblyUtil : public QOxAssemblyUtil, public TQuStaticInterface
{
public:
    AssemblyUtil() : TQuStaticInterface(JAxGuidForQOxAssemblyUtil) {}

    bool CanBeLightweight(const ZOxSceneDoc& document) const override
    {
        // A part is refused by the first cast. Features count both in the assembly itself and in
        // the documents of its components, so a single one in a subassembly that is listed is
        // enough to refuse.
        return TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb())) && !HasFeaturesOfAssembly(&document) &&
               std::ranges::none_of(KAxUtil::GetDocManager()->GetComponents(document), &HasFeaturesOfAssembly);
    }

    bool ResolveInPlace(ZOxSceneDoc& document) const override
    {
        const JAxResult result = KAxUtil::GetDocManager()->ResolveFully(document);
        result.PostResult();
        return result.IsOk();
    }

    // The path is empty when its end is no weld, when the weld has no symbol or when the path
    // can't be turned into a scene path. The symbol is looked up under that same scene path, so
    // that it belongs to the occurrence in which the weld was given.
    QExAbsPath FindWeldingSymbol(const QExAbsPath& weld) const override
    {
        const auto feature = weld.Entry() ? TQuRefCast<KYxWeldFeature>(weld.Entry()->GetObject()) : nullptr;
        const TQuRef<KYxFollower> symbol = feature ? feature->GetSymbol() : nullptr;
        VOxScenePath assembly;
        return symbol && QVxPathUtil::PathToPath(weld, assembly) ? QVxPathUtil::FindBrowserPath(assembly, symbol)
                                                                 : QExAbsPath();
    }
};
const AssemblyUtil s_assemblyUtil;

class AssemblyUIUtil : public QOxAssemblyUIUtil, public TQuStaticInterface
{
public:
    AssemblyUIUtil() : TQuStaticInterface(JAxGuidForQOxAssemblyUIUtil) {}

    // While a component is edited in its place, the others are only seen.
    bool CanEditOutOfScope(const ZOxSceneDoc& document, const ZOxSceneDoc& shownIn) const override
    {
        return !shownIn.GetInPlaceEditor()->IsConnected() && !document.IsReadOnly();
    }

    // A selection of another kind gives false. A picked component whose instance is gone gives
    // true, while a display mesh alone counts as surfaces even if the component isn't loaded.
    bool HasNoSurfaces(const SmartPtr<ZOxSelection>& picked) const override
    {
        const auto component = DynamicCast<WOxOccurrenceSelection>(picked);
        const TQuRef<KYxComponentInstance> instance = component ? component->GetInstance() : nullptr;
        return component && !(instance && (instance->GetComponent() || instance->GetDisplayMesh()));
    }

    bool ActivateDocumentPath(const std::vector<ZOxSceneDoc*>& path, const TQuRef<TQuIDed>& object) const override
    {
        // The path has to start at the active document and end at the one that owns the object;
        // otherwise nothing is touched.
        if (path.empty() || path.front() != KAxDocUtil::GetActiveDocument() ||
            path.back() != KAxDocUtil::DocumentOf(object))
            return false;
        KYxOccurrencePath place;
        // Each step looks for a document among the instances of the one before it. For {A, B, C}
        // it finds B in A and then C in B, so the place gets two instances; a path of one document
        // leaves it empty. Suppressed instances are passed over.
        for (size_t i = 1; i < path.size(); ++i) {
            const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(path[i - 1]->GetTQuDb()));
            const TQuRef<KYxComponent> component = KYxComponent::Of(path[i]->GetTQuDb());
            const auto instances = assembly ? assembly->GetInstances() : std::vector<TQuRef<KYxComponentInstance>>();
            const auto found = std::ranges::find_if(instances, [&](const TQuRef<KYxComponentInstance>& each) {
                return each->GetComponent() == component && !each->IsSuppressed();
            });
            if (found == instances.end())
                return false;
            place.Push(*found);
        }
        // An empty place means that the front document itself is to be edited, so any editing in
        // place has to end first.
        if (place.IsEmpty())
            QVxInPlaceEdit::End(*path.front());
        else if (QVxInPlaceEdit::Begin(*path.front(), place).IsError())
            return false;
        // Asked only after the switch, since that decides which document is active. A false here
        // does not undo the switch.
        return path.back() == KAxDocUtil::GetActiveServerDocument() && !path.back()->IsReadOnly();
    }
};
const AssemblyUIUtil s_assemblyUIUtil;
} // namespace
