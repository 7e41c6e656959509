/*
 * Fills a selection filter for commands that give appearances, in one of two cases. For an
 * assembly it admits components, faces, meshes and bodies. For a part edited in place it adds an
 * item of its own, which ties picks to that place and turns a component or a mesh body into the
 * whole part.
 */
#include "Command/Material/AppearanceFilters.h"

#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Selection/Assembly/ComponentFilter.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Part/BodyFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/OccurrenceFilter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

namespace {
class EditedPlaceFilter : public ZOxEntityFilterItem
{
public:
    explicit EditedPlaceFilter(ZOxSceneDoc* part) : ZOxEntityFilterItem(nullptr, true), m_part(part) {}

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override
    {
        // Only whether there is a place counts here; the path itself is dropped.
        KYxOccurrencePath place;
        return QVxFindPlace(*m_part, selection, place);
    }
    bool TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override
    {
        const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(m_part->GetTQuDb()));
        const bool isWhole = accepted->IsA<WOxOccurrenceSelection>() || DynamicCast<QVxMeshBodyNodeSelection>(accepted);
        // False leaves result untouched: faces and other details stay what they are, and so does
        // everything if the document holds no part.
        if (!part || !isWhole)
            return false;
        // The path starts with that of the edit context in the document being edited and ends with
        // the node of the part, so the new selection means the part at this place.
        VOxScenePath path = KAxDocUtil::GetEditingDocument(m_part)->GetEditContext()->GetScenePath();
        QVxPathUtil::PushNodeOf<QIxPartNode>(part, path);
        result = MakeCounted<QIxPartSelection>(path, PkGePoint3d());
        return true;
    }

private:
    // Not owned: the document has to outlive the filter that holds this item.
    ZOxSceneDoc* m_part;
};
} // namespace

void QVxAppearanceFilters::AddForAssembly(ZOxSelectionFilter& filter, ZOxSceneDoc* shownIn)
{
    filter.Add(MakeCounted<WOxOccurrenceFilter>());
    filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                          QIxFaceFilter::CompositeBodies));
    filter.Add(MakeCounted<VOxMeshFilter>());
    filter.Add(MakeCounted<QIxBodyFilter>(QIxBodyFilter::SolidAndSurfaceBodies, true, false));
    filter.Add(MakeCounted<WOxComponentFilter>(shownIn));
}

void QVxAppearanceFilters::AddForPartInPlace(ZOxSelectionFilter& filter, ZOxSceneDoc* part)
{
    filter.Add(MakeCounted<WOxOccurrenceFilter>());
    filter.Add(MakeCounted<VOxMeshFilter>());
    filter.Add(MakeCounted<EditedPlaceFilter>(part));
}
