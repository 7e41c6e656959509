#include "Scene/Part/FeatureFilter.h"

#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Selection/CustomGraphicsSelection.h"
#include "QvSrv/Selection/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkplaneSelection.h"
#include "QvSrv/Selection/WorkpointSelection.h"
#include "QvVoObjects/BodyNode.h"
#include "Scene/Part/Resources.h"
#include "ky/Feature.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{MSG_FEATURES, {MSG_FEATURES_OF_SURFACES, MSG_FEATURES_OF_OTHER_BODIES}};

// A pick on these may lead to the feature that they belong to.
const std::type_info* const kLeadToFeatures[] = {
    &typeid(QVxWorkaxisSelection),
    &typeid(QVxWorkplaneSelection),
    &typeid(QVxWorkpointSelection),
    &typeid(VOxCustomGraphicsSelection),
};

bool IsFlatPattern(const TQuRef<KYxFeature>& feature)
{
    const TQuDatabase* database = TQu::DatabaseOf(feature);
    const auto* flatPatterns = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    return database && flatPatterns && flatPatterns->GetFlatPattern(*database) == feature;
}
} // namespace

QIxFeatureFilter::QIxFeatureFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes)
{
    for (const std::type_info* type : kLeadToFeatures)
        AddPreQualifyTypeInfo(*type);
}

bool QIxFeatureFilter::Admits(const QIxFeatureSelection& selection)
{
    const TQuRef<KYxFeature>& feature = selection.Feature();
    if (feature && IsSelectable(DirectChildren) && TQu::FindAttribute<KYxDirectFeatureChildAttr>(*feature))
        return true;
    if (!selection.IsInModel() || (IsSelectable(ExceptFlatPattern) && IsFlatPattern(feature)))
        return false;
    if (CanSelectAll())
        return true;
    const TQuRef<QIxBodyNode> body = selection.GetOutlinedBody();
    return body && IsSelectable(body->GetType() == KUx::SurfaceBody ? OfSurfaces : OfOtherBodies);
}
