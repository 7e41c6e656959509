/*
 * Answers for each document at which scale a design view shows its 3D annotations and which
 * browser entry is their folder. The static part at the end supplies the factory that makes this
 * interface for a document.
 */
#include "QvSrv/Document/AnnotationUtils.h"

#include "QE/Entry.h"
#include "QvQeObjects/AnnotationEntry.h"
#include "QvQeObjects/ComponentEntry.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "ky/Component/Component.h"

namespace {
class AnnotationUtils : public QOx3daUtils, public TQuInterface
{
public:
    explicit AnnotationUtils(ZOxSceneDoc* document) : TQuInterface(document->GetTQuDb(), JAxGuidForQOx3daUtils) {}

    std::optional<double> GetScale(const TQuRef<ZOxDesignView>& view) const override
    {
        // Looks in the database that the view belongs to, which need not be the one this object
        // was made for.
        const TQuRef<KYxComponent> component = view ? KYxComponent::Of(*TQu::DatabaseOf(view)) : nullptr;
        return component && !component->GetFollowers<ZEx3DAnnotation>().empty()
                   ? std::optional(GetView(view).GetScale())
                   : std::nullopt;
    }

    TQuRef<QExEntry> GetRootEntry(const TQuRef<KYxComponent>& component, int index) const override
    {
        // Only index 0 can give an entry, and the first child that is an annotation folder is
        // taken.
        const auto whole = component && index == 0 ? QVxComponentEntry::Of(component) : nullptr;
        if (whole)
            for (const TQuRef<QExEntry>& child : whole->GetChildren())
                if (TQuRefCast<QVx3daFolderEntry>(child))
                    return child;
        return {};
    }
};

const ZOxDocumentPart s_annotationPart([](ZOxSceneDoc& document) {
    return std::make_unique<AnnotationUtils>(&document);
});
} // namespace
