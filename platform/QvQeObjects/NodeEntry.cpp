/*
 * Keeps the browser entries of a model's objects in step with the model. ForNodes matches nodes
 * with the entries made so far, makes the missing ones through the record of their kind and
 * updates each; an opened holder calls it again for what it holds, so an update runs down the
 * tree. Filter and icon come from the kind, as does the label where the kind has one, while faults
 * and dimensions are worked out at each call. The object may be gone while its entry remains,
 * which is why the methods test it first.
 */
#include "QvQeObjects/NodeEntry.h"

#include "QvQeObjects/ComponentEntry.h"
#include "QvQeObjects/Resources.h"
#include "QvSrv/Assembly/InPlaceEdit.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"
#include "WyKernel/UnitManager.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Diagnosis/Examination.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/Suppression.h"
#include "ky/WorkFeature/Plane.h"

#include <unordered_map>

TQU_TRANSIENT_META_IMPL(QVxNodeEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QVxHolderEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(QVxBrowserCollectorEntry, QVxHolderEntry)
TQU_TRANSIENT_META_IMPL(QVxUserFolderFixedEntry, QVxBrowserCollectorEntry)
TQU_TRANSIENT_META_IMPL(QVxCGEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(QVxUCSEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(WOxCompInstanceEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(QVxReferenceFeatureEntry, QVxNodeEntry)

std::vector<TQuRef<QExEntry>> QVxNodeEntry::ForNodes(const std::vector<TQuRef<KYxNode>>& nodes,
                                                     const std::vector<TQuRef<QExEntry>>& present, TQuSegment& segment)
{
    // Keyed by the serial number of the object, so an entry is found again wherever its node now
    // stands in the order. Of two entries with the same serial, emplace keeps the first.
    std::unordered_map<uint64_t, TQuRef<QVxNodeEntry>> known;
    for (const TQuRef<QExEntry>& entry : present)
        if (const auto ofNode = TQuRefCast<QVxNodeEntry>(entry))
            known.emplace(ofNode->GetObject().GetSerial(), ofNode);
    std::vector<TQuRef<QExEntry>> entries;
    for (const TQuRef<KYxNode>& node : nodes) {
        // A reference into the map: an unknown node adds an empty slot that is filled below. A
        // node that is listed twice therefore gets one entry, which stands twice in the result.
        TQuRef<QVxNodeEntry>& entry = known[node.GetSerial()];
        if (!entry) {
            const auto newEntry = QVxObjectKinds::Get(*node, &QVxObjectKind::newEntry);
            entry = newEntry ? newEntry(segment, node) : TQuNew<QVxNodeEntry>(segment, node);
        }
        entry->Update();
        entries.push_back(entry);
    }
    return entries;
}

void QVxNodeEntry::Update()
{
    const TQuRef<KYxNode> node = GetNode();
    // Without its object the entry keeps the label it had last.
    if (!node)
        return;
    const auto getLabel = QVxObjectKinds::Get(*node, &QVxObjectKind::getLabel);
    SetLabel(getLabel ? getLabel(*node) : node->GetName());
}

std::wstring QVxNodeEntry::GetDimensions() const
{
    const auto feature = TQuRefCast<KYxFeature>(GetObject());
    if (!feature)
        return {};
    const KYxUnitContext units(KYxUnitManager::Of(*TQu::DatabaseOf(feature)));
    std::wstring text;
    // Reference dimensions and those without a parameter are left out. The sign goes only before a
    // value that follows another, so values displayed as 10 mm and 5 mm give "10 mm × 5 mm" even
    // with a skipped one between them.
    for (const KYxFeatureDimInfo& dimension : feature->GetDimensions())
        if (const TQuRef<KYxReal>& value = dimension.parameter; value && !dimension.isReference)
            text += (text.empty() ? L"" : L" \u00D7 ") +
                    KYxUnitUtil::ConvertAndDisplayDouble(units, nullptr, value->GetUnit(), value->GetNominalValue());
    return text;
}

std::wstring QVxNodeEntry::GetFault() const
{
    const TQuRef<KYxNode> node = GetNode();
    const auto step = TQuRefCast<KYxFeature>(node);
    const auto instance = TQuRefCast<KYxComponentInstance>(node);
    // Suppression comes before the examination, so a suppressed object reports just that and none
    // of its other faults.
    if ((step && kyx::IsSuppressed(*step)) || (instance && instance->IsSuppressed()))
        return JAx::LoadJAxMessage(MSG_QV_IS_SUPPRESSED);
    const kyx::Diagnoses found = node ? kyx::Examine(node) : kyx::Diagnoses();
    JAxStringResource message;
    // The first finding stands for all; an empty text means that there is no fault.
    if (!found.empty())
        found.front()->GetMessage(message);
    return found.empty() ? std::wstring() : JAx::LoadJAxMessage(message);
}

JAxStringResource QVxNodeEntry::GetFilter() const
{
    const TQuRef<KYxNode> node = GetNode();
    return node ? QVxObjectKinds::Get(*node, &QVxObjectKind::filter) : 0;
}

uint32_t QVxNodeEntry::GetIconId(const QExContext&) const
{
    const TQuRef<KYxNode> node = GetNode();
    return node ? QVxObjectKinds::Get(*node, &QVxObjectKind::icon) : 0;
}

bool QVxNodeEntry::CanRename() const
{
    return KYxBrowserUtil::CanBeInFolder(GetNode());
}

std::wstring QVxNodeEntry::GetName() const // the label of its kind may say more
{
    const TQuRef<KYxNode> node = GetNode();
    return node ? node->GetName() : QExEntry::GetName();
}

void QVxNodeEntry::Rename(const std::wstring& name)
{
    // An empty name is ignored, as is an object that is gone.
    if (const TQuRef<KYxNode> node = GetNode(); node && !name.empty())
        KAxDocUtil::DocumentOf(node)->ProcessChangeRequest(*MakeCounted<QVxRenameDesignNodeRequest>(node, name));
}

void QVxHolderEntry::Update()
{
    QVxNodeEntry::Update();
    // Children that are not opened are spared the work. For the others ForNodes updates each
    // child, which carries the update one level further.
    if (IsOpened())
        MakeChildren();
}

void QVxHolderEntry::MakeChildren()
{
    // The present children go in so that those whose objects are still held are used again;
    // entries of objects no longer held drop out of the list.
    if (GetNode())
        SetChildren(ForNodes(GetHeld(), GetMadeChildren(), *GetSegment()));
}

std::vector<TQuRef<KYxNode>> QVxBrowserCollectorEntry::GetHeld() const
{
    const TQuRef<KYxBrowserCollector> collector = GetCollector();
    return collector ? collector->GetChildren() : std::vector<TQuRef<KYxNode>>();
}

bool QVxCGEntry::IsWorkPlaneType() const
{
    return bool(TQuRefCast<KYxPlane>(GetObject()));
}

bool QVxUCSEntry::FunctionalInCurrentContext(const QExContext&) const
{
    return UCS() && !kyx::IsSuppressed(*UCS());
}

void WOxCompInstanceEntry::Update()
{
    QVxNodeEntry::Update();
    const TQuRef<KYxComponentInstance> instance = GetInstance();
    // The instance makes no children of its own: the entry of its component supplies them. A
    // suppressed or lost instance passes null instead.
    ShowChildrenOf(instance && !instance->IsSuppressed() ? QVxComponentEntry::Of(instance->GetComponent()) : nullptr);
}

bool WOxCompInstanceEntry::Activate(const QExAbsPath& path)
{
    const TQuRef<KYxComponentInstance> instance = GetInstance();
    // The path starts in the document whose browser is used, while the instance itself may belong
    // to one further down.
    ZOxSceneDoc* shownIn = KAxDocUtil::DocumentOf(path.GetEntries().front());
    VOxScenePath scene;
    KYxOccurrencePath occurrence;
    // The order matters: shownIn is tested before it is dereferenced, and the browser path becomes
    // a scene path, then an occurrence path, before that can be compared with the edited place.
    // Activating the place that is edited already returns false.
    if (!instance || instance->IsUnresolved() || instance->IsSuppressed() || !shownIn ||
        !QVxPathUtil::PathToPath(path, scene) || !QVxPathUtil::PathToPath(scene, occurrence) ||
        occurrence == QVxInPlaceEdit::GetEdited(*shownIn))
        return false;
    QVxInPlaceEdit::GoTo(*shownIn, occurrence);
    return true;
}
