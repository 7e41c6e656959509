/*
 * Turns the dimensions of a list of features into display items. Show replaces the list and Update
 * builds all items afresh, while the state of each dimension is kept in an attribute of the
 * feature and so outlasts them. The colour is read during Update, so a new one takes another call.
 */
#include "QvVoObjects/Part/FeatureDimNode.h"

#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "tqu/RefsOf.h"

TQU_TRANSIENT_META_IMPL(QVxFeatureDimNode, VOxDisplayListNode)

void QVxFeatureDimNode::Show(const std::vector<TQuRef<KYxFeature>>& features)
{
    m_features = features;
    Update();
}

namespace {
// An attribute for each dimension of the feature; those that are there already stay the same.
std::vector<TQuRef<QVxFeatureDimensionStateAttr>> UpdateAttributes(KYxFeature& feature, TQuSegment& segment)
{
    // Attributes and dimensions are matched by position: with 2 attributes and 3 dimensions, the
    // first two are updated and a third is made.
    std::vector<TQuRef<QVxFeatureDimensionStateAttr>> attributes =
        TQuRefsOf<QVxFeatureDimensionStateAttr>(TQu::GetAttributes(feature));
    const std::vector<KYxFeatureDimInfo> dimensions = feature.GetDimensions();
    for (size_t i = 0; i < dimensions.size(); ++i)
        if (i < attributes.size())
            attributes[i]->Update(dimensions[i]);
        else
            attributes.push_back(KYxNewAttribute<QVxFeatureDimensionStateAttr>(
                feature, segment, TQuRef<KYxNode>(&feature), dimensions[i]));
    // When a feature has lost dimensions, this shortens the result only. The surplus attributes
    // stay with the feature and serve again when it gains some.
    attributes.resize(dimensions.size());
    return attributes;
}
} // namespace

void QVxFeatureDimNode::Update()
{
    ClearDisplayList();
    const JOxColor color =
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetDimensionColor();
    for (const TQuRef<KYxFeature>& feature : m_features) {
        if (!feature)
            continue;
        for (const TQuRef<QVxFeatureDimensionStateAttr>& attribute : UpdateAttributes(*feature, *GetSegment())) {
            const TQuRef<QVxFeatureDimensionItem> item(new QVxFeatureDimensionItem(attribute));
            item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
            item->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0, 0.1)); // those of a hole lie within the part
            item->BuildDisplayList();
            GetDisplayList()->Add(item);
        }
    }
}
