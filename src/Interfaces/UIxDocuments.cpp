// What other modules want to know of documents.
#include "Interfaces/UIxUtil.h"

#include "JAxShared/XmlElement.h"
#include "QvSrv/Document/RequestUtil.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Checksum.h"
#include "ZOSrv/SceneDoc.h"

namespace {
// Stands in the XML in place of a checksum and is compared with it later, so a changed text would
// make older baselines look as if they held a solid.
constexpr wchar_t kNoChecksum[] = L"NoChecksum";

TQuRef<KYxComponent> ComponentOf(const ZOxSceneDoc* document)
{
    return document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
}

// Null for a null document and also for a component that isn't a part.
TQuRef<KYxPart> PartOf(const ZOxSceneDoc* document)
{
    return TQuRefCast<KYxPart>(ComponentOf(document));
}

std::wstring GetChecksum(const ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = PartOf(document);
    std::vector<VYxBODY> bodies = part ? part->GetSolidModelerBodies() : std::vector<VYxBODY>();
    // Only solid bodies count, so a part with nothing but other bodies gives the same text as no
    // part at all.
    std::erase_if(bodies, [](const VYxBODY& body) { return !vyx::is_SolidBody(body); });
    if (bodies.empty())
        return kNoChecksum;
    const std::string text = vyx::entity_checksum(bodies);
    // Widens character by character, which CompareGeometryChecksum undoes in the same way before
    // it compares.
    return {text.begin(), text.end()};
}
} // namespace

TQuRef<VOxSceneNode> QVxQOxUIxUtil::GetComponentNode(ZOxSceneDoc* document) const
{
    return VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(ComponentOf(document));
}

// Counts bodies with at least one face and, unlike GetChecksum, doesn't ask whether they are
// solid. Of three bodies, one of them without faces, it counts two. No part node gives 0.
size_t QVxQOxUIxUtil::CountSolidBodiesWithFaces(ZOxSceneDoc* document) const
{
    const auto node = TQuRefCast<QIxPartNode>(GetComponentNode(document));
    return node ? std::ranges::count_if(node->GetSolidModelerBodies(),
                                        [](const VYxBODY& body) { return !vyx::get_all_faces(body).empty(); })
                : 0;
}

// Goes by the part's own list of bodies, not by the modeler bodies that CountSolidBodiesWithFaces
// looks at.
bool QVxQOxUIxUtil::HasListedBodies(ZOxSceneDoc* document) const
{
    const auto node = TQuRefCast<QIxPartNode>(GetComponentNode(document));
    return node && !node->GetPart()->GetBodies().empty();
}

bool QVxQOxUIxUtil::DoBodiesExist(ZOxSceneDoc* document) const
{
    return QVxRequestUtil::DoBodiesExist(ComponentOf(document));
}

bool QVxQOxUIxUtil::IsBaseFeature(ZOxSceneDoc* document) const
{
    return QVxRequestUtil::IsBaseFeature(ComponentOf(document));
}

bool QVxQOxUIxUtil::IsBaseFeatureChecked(ZOxSceneDoc* document) const
{
    return IsBaseFeature(document);
}

bool QVxQOxUIxUtil::IsOnlyOneSolid(ZOxSceneDoc* document) const
{
    return QVxRequestUtil::IsOnlyOneSolid(ComponentOf(document));
}

// The unnamed flag has no effect, and a null node is passed over.
void QVxQOxUIxUtil::MakeNodeOccurenceVisible(const TQuRef<VOxSceneNode>& node, const VOxScenePath& path, bool) const
{
    if (node)
        QVxSceneNodeUtil::MakeNodeOccurenceVisible(*node, path);
}

void QVxQOxUIxUtil::RemoveOccurenceVisibilityAttribute(const TQuRef<VOxSceneNode>& node, bool) const
{
    if (node)
        QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*node);
}

void QVxQOxUIxUtil::WriteGeometryChecksum(ZOxSceneDoc* document, KUxXmlElement& parent) const
{
    parent.push_back(KUxXmlElement(L"Geometry")).SetText(GetChecksum(document));
}

// True means no difference, and the message is then left untouched. Otherwise it tells what
// differs, if the caller passed a string for it.
bool QVxQOxUIxUtil::CompareGeometryChecksum(ZOxSceneDoc* document, const KUxXmlElement& baseline,
                                            std::wstring* message) const
{
    const KUxXmlElement* geometry = baseline.find(L"Geometry");
    const std::wstring before = geometry ? geometry->GetText() : std::wstring();
    const std::wstring now = GetChecksum(document);
    // Also covers a document and a baseline that both have no solid, since both then hold the same
    // text.
    if (now == before)
        return true;

    std::wstring difference;
    // The two cases in which one side has no solid are told apart first, so that this text isn't
    // handed to the modeler as a checksum.
    if (before == kNoChecksum) {
        difference = L"No solid in baseline, but there is a solid in the current document";
    } else if (now == kNoChecksum) {
        difference = L"There is a solid in baseline, but not in the current document";
    } else {
        const std::string report = vyx::compare_entity_checksums({now.begin(), now.end()}, //
                                                                 {before.begin(), before.end()});
        // Checksums may differ as texts and still count as equal: the comparison by the modeler
        // decides, and an empty report means no difference.
        if (report.empty())
            return true;
        difference.assign(report.begin(), report.end());
    }
    if (message)
        *message = L"Solid geometry differences detected  ==>  " + difference;
    return false;
}
