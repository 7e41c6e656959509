/*
 * Selects features and what groups them: pattern occurrences, folders, composite features. The
 * classes differ mainly in FindOutlines, which collects for a given body node the outlines that
 * belong to the selection. User folders do more, as they may hold components instead of features:
 * they gather the selections of their contents, and draw and measure these besides the outlines.
 */
#include "QvSrv/Selection/Part/FeatureSelection.h"

#include "QvQeObjects/BrowserHelper.h"
#include "QvSrv/Feature/FeatureRequests.h"
#include "QvSrv/Feature/Resources.h"
#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "ky/Part/Pattern.h"

constinit const VOxSelectionRecord QIxFeatureSelection::kRecord{
    .type = 377, .name = MSG_QV_FEATURE, .word = L"feature", .rank = Body};
constinit const VOxSelectionRecord QIxPatternOccuranceSelection::kRecord{
    .type = 383, .name = MSG_QV_PATTERN_OCCURRENCE, .word = L"occurrence", .rank = Body};
constinit const VOxSelectionRecord QIxBrowserCollectorSelection::kRecord{
    .type = 342, .name = MSG_QV_BROWSER_COLLECTOR, .word = L"folder", .rank = Body};
constinit const VOxSelectionRecord QVxUserBrowserFolderSelection::kRecord{
    .type = 650, .name = MSG_QV_USER_FOLDER, .word = L"user folder", .rank = Body};
constinit const VOxSelectionRecord QIxCompositeFeatureSelection::kRecord{
    .type = 344, .name = MSG_QV_COMPOSITE_FEATURE, .word = L"composite feature", .rank = Body};

// --- A feature -------------------------------------------------------------------------------------------------------

QIxFeatureSelection::QIxFeatureSelection(const TQuRef<KYxFeature>& feature, const VOxScenePath& path,
                                         const PkGePoint3d& point)
    : QIxOutlinedSelection(path, point), m_feature(feature)
{
}

TQuRef<TQuIDed> QIxFeatureSelection::GetSelectionObject() const
{
    return m_feature;
}

std::vector<const QIxFeatureOutline*> QIxFeatureSelection::FindOutlines(QIxBodyNode& node) const
{
    std::vector<const QIxFeatureOutline*> outlines;
    // The one feature goes in as a list, so it takes the same way as the features of a folder.
    AppendOutlines({m_feature}, node, outlines);
    return outlines;
}

// --- An occurrence of a pattern --------------------------------------------------------------------------------------

QIxPatternOccuranceSelection::QIxPatternOccuranceSelection(const TQuRef<KYxPattern>& pattern, uint32_t occurrence,
                                                           const VOxScenePath& path, const PkGePoint3d& point)
    : QIxOutlinedSelection(path, point), m_pattern(pattern), m_occurrence(occurrence)
{
}

TQuRef<TQuIDed> QIxPatternOccuranceSelection::GetSelectionObject() const
{
    return m_pattern;
}

std::wstring QIxPatternOccuranceSelection::GetNameInModel() const
{
    // The number tells occurrences of one pattern apart: a base name of P gives P/2 for occurrence
    // 2.
    return QIxOutlinedSelection::GetNameInModel() + L"/" + std::to_wstring(m_occurrence);
}

bool QIxPatternOccuranceSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The cast counts on the base having refused null and other kinds of selection, so the order
    // matters.
    return QIxOutlinedSelection::IsEqual(other) &&
           static_cast<const QIxPatternOccuranceSelection&>(*other).m_occurrence == m_occurrence;
}

std::vector<const QIxFeatureOutline*> QIxPatternOccuranceSelection::FindOutlines(QIxBodyNode& node) const
{
    // Occurrence 0 is the patterned features themselves, so their own outlines are taken. The
    // others are found under the pattern's id and their number: occurrence 3 asks the node for
    // that id with 3. A null pattern, or an occurrence without an outline on this node, adds
    // nothing.
    std::vector<const QIxFeatureOutline*> outlines;
    if (m_pattern && m_occurrence == 0)
        AppendOutlines(m_pattern->GetFeatures(), node, outlines);
    else if (const auto* outline = m_pattern ? node.GetFeatureOutline(m_pattern->GetNodeId(), m_occurrence) : nullptr)
        outlines.push_back(outline);
    return outlines;
}

// --- What holds features ---------------------------------------------------------------------------------------------

QIxBrowserCollectorSelection::QIxBrowserCollectorSelection(const TQuRef<KYxBrowserCollector>& collector,
                                                           const VOxScenePath& path, const PkGePoint3d& point)
    : QIxOutlinedSelection(path, point), m_collector(collector)
{
}

TQuRef<TQuIDed> QIxBrowserCollectorSelection::GetSelectionObject() const
{
    return m_collector;
}

std::vector<const QIxFeatureOutline*> QIxBrowserCollectorSelection::FindOutlines(QIxBodyNode& node) const
{
    std::vector<const QIxFeatureOutline*> outlines;
    // A collector may have features on several bodies; this is asked for one node at a time.
    if (m_collector)
        AppendOutlines(m_collector->GetFeatures(), node, outlines);
    return outlines;
}

QVxUserBrowserFolderSelection::QVxUserBrowserFolderSelection(const TQuRef<KYxUserBrowserFolder>& folder,
                                                             const VOxScenePath& path, const PkGePoint3d& point)
    : QIxBrowserCollectorSelection(folder, path, point)
{
}

// Walks the folder depth first and adds to the one set that is passed along. Nested folders are
// replaced by what they hold: a folder with A and a folder of B and C gives A, B and C. A child
// for which no selection can be made is skipped.
void QVxUserBrowserFolderSelection::BuildNonFolderSelectionSetRecursively(
    const SmartPtr<ZOxSelectionSet>& selections) const
{
    if (!GetCollector())
        return;
    for (const TQuRef<KYxNode>& child : GetCollector()->GetChildren()) {
        // Children get the path of this folder, so those of nested folders have it too.
        const SmartPtr<ZOxSelection> selection = QVxBrowserHelper::SelectNode(child, GetPath());
        if (const auto folder = DynamicCast<QVxUserBrowserFolderSelection>(selection))
            folder->BuildNonFolderSelectionSetRecursively(selections);
        else if (selection)
            selections->Add(selection);
    }
}

ZOxSelectionSet::List QVxUserBrowserFolderSelection::GetComponents() const
{
    // In a part the contents are features, which the outlines already show; going on would draw
    // them twice.
    if (GetPart())
        return {};
    // Made anew at each call, so changes in the folder are seen, at the price of a walk for each
    // Draw and BoundingBox.
    const auto selections = MakeCounted<ZOxSelectionSet>();
    BuildNonFolderSelectionSetRecursively(selections);
    return selections->GetSelections();
}

void QVxUserBrowserFolderSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // Outlines first, then the components; in a part the loop below finds none. Selections that
    // have no counterpart in the scene are left out.
    QIxBrowserCollectorSelection::Draw(context, isPreview);
    for (const SmartPtr<ZOxSelection>& each : GetComponents())
        if (const SmartPtr<VOxSelection> component = VOxToSceneSelection(each))
            component->Draw(context, isPreview);
}

BBox QVxUserBrowserFolderSelection::BoundingBox() const
{
    // Follows the same two steps as Draw, so that the box holds all that is drawn.
    BBox box = QIxBrowserCollectorSelection::BoundingBox();
    for (const SmartPtr<ZOxSelection>& each : GetComponents())
        if (const SmartPtr<VOxSelection> component = VOxToSceneSelection(each))
            box.Extend(component->BoundingBox());
    return box;
}

JAxResult QVxUserBrowserFolderSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    // Only makes the request and hands it back; nothing is deleted yet. The empty result means
    // success, also when there is no collector.
    request = MakeCounted<QVxDeleteFolderReq>(GetCollector());
    return {};
}

// Passed on as a collector, so the base finds the outlines of the features that it holds.
QIxCompositeFeatureSelection::QIxCompositeFeatureSelection(const TQuRef<KYxCompositeFeature>& feature,
                                                           const VOxScenePath& path, const PkGePoint3d& point)
    : QIxBrowserCollectorSelection(feature, path, point)
{
}
