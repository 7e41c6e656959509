/*
 * Stands for a base solid or an import folder in the browser, and leads from that entry to the
 * base feature in the model. Both kinds of entry make their selection through SelectBaseFeature,
 * and the constructor for a browser path first turns it into a scene path. GetBaseFeature then
 * serves both the outlines and the target, so these depend on the class of the collector.
 * CanDelete looks at the document and at a running surface repair before it leaves the answer to
 * the base class.
 */
#include "Scene/Part/BaseFeatureSelection.h"

#include "QvSrv/PartDocUtil.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Part/Resources.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Part/BaseSolidFeature.h"

constinit const VOxSelectionRecord QIxBaseFeatureSelection::kRecord{
    .type = 338, .name = MSG_BASE_FEATURE, .word = L"base feature", .rank = Body};

namespace {
VOxScenePath FindScenePath(const QExAbsPath& browser)
{
    VOxScenePath scene;
    QVxPathUtil::PathToPath(browser, scene);
    return scene;
}

// While surfaces are repaired, only solids beside them in the same import can go.
bool CanDeleteInRepair(const TQuRef<KYxBrowserCollector>& collector, const QVxCommandCtx& repair)
{
    // A collector that isn't a base solid yields no feature, which ends in false below. The caller
    // has made sure that the collector isn't null.
    const auto solid = TQuRefCast<KYxBaseSolidCollector>(collector);
    const TQuRef<KYxBaseSolidFeature> feature = solid ? solid->GetFeature() : nullptr;
    const auto import = TQuRefCast<KYxImportFileObjectCollector>(KYxBrowserUtil::GetBrowserCollectorParent(*collector));
    const auto* extensions = TQu::StaticInterfaceSet().Find<QOxFeatExtLibUtil>(JAxGuidForQOxFeatExtLibUtil);
    return feature && import && import == repair.GetEditedObject() && extensions && extensions->CanDelete(*feature) &&
           !feature->IsSurfaceFeature();
}

SmartPtr<ZOxSelection> SelectBaseFeature(const TQuRef<KYxNode>& object, VOxScenePath component)
{
    return MakeCounted<QIxBaseFeatureSelection>(TQuRefCast<KYxBrowserCollector>(object), component, PkGePoint3d());
}

const QVxKindOf<KYxBaseSolidCollector> s_baseSolids({.select = &SelectBaseFeature});
const QVxKindOf<KYxImportFileObjectCollector> s_imports({.select = &SelectBaseFeature});
} // namespace

QIxBaseFeatureSelection::QIxBaseFeatureSelection(const TQuRef<KYxBrowserCollector>& collector, const VOxScenePath& path,
                                                 const PkGePoint3d& point)
    : QIxBrowserCollectorSelection(collector, path, point)
{
}

QIxBaseFeatureSelection::QIxBaseFeatureSelection(const TQuRef<KYxBrowserCollector>& collector, const QExAbsPath& path,
                                                 const PkGePoint3d& point)
    : QIxBrowserCollectorSelection(collector, FindScenePath(path), point)
{
}

TQuRef<KYxBaseSolidFeature> QIxBaseFeatureSelection::GetBaseFeature() const
{
    if (const auto solid = TQuRefCast<KYxBaseSolidCollector>(GetCollector()))
        return solid->GetFeature();
    // An import folder answers with its composite base feature; collectors of other classes end in
    // nullptr.
    const auto import = TQuRefCast<KYxImportFileObjectCollector>(GetCollector());
    return import ? import->GetCompositeBaseFeature() : nullptr;
}

std::vector<const QIxFeatureOutline*> QIxBaseFeatureSelection::FindOutlines(QIxBodyNode& node) const
{
    std::vector<const QIxFeatureOutline*> outlines;
    AppendOutlines({GetBaseFeature()}, node, outlines);
    return outlines;
}

void QIxBaseFeatureSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // SetDrawing(false) stops only the drawing; the target and the test for deletion don't look at
    // the flag.
    if (m_isDrawn)
        QIxBrowserCollectorSelection::Draw(context, isPreview);
}

KUxPathedObject QIxBaseFeatureSelection::OnTarget() const
{
    constexpr KUx::ObjectTypeEnum kFeature = 0x5008800;
    const TQuRef<KYxBaseSolidFeature> feature = GetBaseFeature();
    if (!feature)
        return {};
    // The path is made for the database of the feature, so the feature must be known to exist
    // first.
    KUxPath path(TQu::DatabaseOf(feature));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(feature, kFeature)};
}

bool QIxBaseFeatureSelection::CanDelete() const
{
    ZOxSceneDoc* document = GetCollector() ? KAxDocUtil::DocumentOf(GetCollector()) : nullptr;
    // Deleting needs a document that is active, for the user or for the server, and a collector
    // above the stop node. The order matters: a null collector leaves the document null, which
    // ends the test before the collector is used.
    if (!document ||
        (document != KAxDocUtil::GetActiveDocument() && document != KAxDocUtil::GetActiveServerDocument()) ||
        !KYxBrowserUtil::IsAnyNodeAboveStopNode(GetCollector()))
        return false;
    // During a surface repair the helper's answer replaces that of the base class.
    if (const QVxCommandCtx* repair = document->FindActiveContext(ZOxSceneDoc::ECommandContext::SurfaceRepair))
        return CanDeleteInRepair(GetCollector(), *repair);
    return QIxBrowserCollectorSelection::CanDelete();
}
