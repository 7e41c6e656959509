#include "Scene/Special/Linked/OleLinkEmbedEntrySelection.h"

#include "KU/RepObject.h"
#include "KU/SelectionGenerator.h"
#include "MFC/App.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "QvSrv/Linked/OleUtil.h"
#include "QvVoObjects/PathUtil.h"
#include "QvVoObjects/Sketch/ImageNode.h"
#include "Scene/Special/Linked/OleImageFilter.h"
#include "Scene/Special/Linked/Resources.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Linked/LinkManager.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"

constinit const VOxSelectionRecord QVxOleLinkEmbedEntrySelection::kRecord{
    .type = 613, .name = MSG_LINKED_OBJECT, .word = L"linked object"};

namespace {
constexpr KUx::ObjectTypeEnum kClientItem = 0x3002A00, kSketchImage = 0x5015100;

const KUxSelectionGenerator s_itemGenerators[] = {
    {QOxDocument::AssemblyDocument, kClientItem, QVxOleLinkEmbedEntrySelection::GenerateOleEntrySelection},
    {QOxDocument::DrawingDocument, kClientItem, QVxOleLinkEmbedEntrySelection::GenerateOleEntrySelection},
    {QOxDocument::DrawingDocument, kSketchImage, QVxOleLinkEmbedEntrySelection::GenerateOleEntrySelection},
    {QOxDocument::PartDocument, kClientItem, QVxOleLinkEmbedEntrySelection::GenerateOleEntrySelection},
    {QOxDocument::PresentationDocument, kClientItem, QVxOleLinkEmbedEntrySelection::GenerateOleEntrySelection},
};

const QVxNamedFilterItem::Texts kLinkedObjectTexts{.name = MSG_LINKED_OBJECTS, .subtypes = {MSG_LINKED_OBJECTS}};
} // namespace

QVxOleImageFilter::QVxOleImageFilter(ESubType subType) : QVxFilterItemFor(kLinkedObjectTexts, subType) {}

QVxOleLinkEmbedEntrySelection::QVxOleLinkEmbedEntrySelection(ZOxOleClientItem* item, const QExAbsPath& browserPath)
    : VOxSelection({}, {}), m_item(item), m_browserPath(browserPath)
{
}

QVxOleLinkEmbedEntrySelection::QVxOleLinkEmbedEntrySelection(ZOxOleClientItem* item, const VOxScenePath& path,
                                                             const PkGePoint3d& point)
    : VOxSelection(path, point), m_item(item)
{
}

JAxSelection* QVxOleLinkEmbedEntrySelection::GenerateOleEntrySelection(KUxPathedObject object)
{
    VOxScenePath path = VOxScenePath::ConvertFrom(object.Path());
    ZOxOleClientItem* item = nullptr;
    if (const auto numbered = DynamicCast<KUxIntIDObject>(object.Object())) {
        const ZOxSceneDoc* document = numbered->Database() ? KAxDocUtil::DocumentOf(numbered->Database()) : nullptr;
        item = document ? document->GetCntrItem(numbered->ID()) : nullptr;
    } else if (const auto named = DynamicCast<KUxIDedObject>(object.Object()))
        if (const auto picture = TQuRefCast<KYxPicture>(named->ObjectRef());
            picture && QVxPathUtil::PushNodeOf<WUxImageNode>(picture, path))
            item = KAxDocUtil::DocumentOf(picture)->GetCntrItem(picture->GetItemNumber());
    if (!item || item->IsRemoved())
        return nullptr;
    if (!path.IsEmpty() && TQuRefCast<VOxImageNode>(path.Top()))
        return new QVxOleLinkEmbedEntrySelection(item, path, {});
    return new QVxOleLinkEmbedEntrySelection(item, QVxPathUtil::FindBrowserPath(path, item->GetSaved()));
}

// --- Where it is -----------------------------------------------------------------------------------------------------

const JAxHierPath* QVxOleLinkEmbedEntrySelection::GetHierPath(const std::type_info& type, bool)
{
    if (type == typeid(VOxScenePath))
        return FindScenePath() ? &m_path : nullptr;
    if (type != typeid(QExAbsPath))
        return nullptr;
    if (m_browserPath.IsValid())
        return &m_browserPath;
    return m_item && !m_item->IsRemoved() && m_path.IsValid() ? FindBrowserPath(m_item->GetSaved()) : nullptr;
}

bool QVxOleLinkEmbedEntrySelection::FindScenePath()
{
    if (m_path.IsValid())
        return true;
    m_path.Clear();
    if (!m_item || m_item->IsRemoved() || !m_browserPath.IsValid())
        return false;
    VOxScenePath path;
    QVxPathUtil::PathToPath(m_browserPath, path);
    std::vector<TQuRef<QVxOleImageNode>> nodes;
    const auto group = path.IsEmpty() ? nullptr : TQuRefCast<VOxGroupNode>(path.Top());
    if (!group || !QVxOleUtil::GetImageNodes(*m_item, group, nodes, true))
        return false;
    path.Push(nodes.front());
    m_path = path;
    return true;
}

bool QVxOleLinkEmbedEntrySelection::IsThere() const
{
    return m_item && !m_item->IsRemoved() && (m_browserPath.IsValid() || m_path.IsValid());
}

bool QVxOleLinkEmbedEntrySelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto same = DynamicCast<QVxOleLinkEmbedEntrySelection>(other);
    if (!same || same->m_item != m_item)
        return false;
    if (m_path.IsValid() && same->m_path.IsValid())
        return VOxSelection::IsEqual(other);
    // One was selected in the browser and doesn't know its picture yet.
    const auto* mine = const_cast<QVxOleLinkEmbedEntrySelection*>(this)->GetHierPath(typeid(QExAbsPath));
    const auto* others = same->GetHierPath(typeid(QExAbsPath));
    return mine && others && static_cast<const QExAbsPath&>(*mine) == static_cast<const QExAbsPath&>(*others);
}

std::wstring QVxOleLinkEmbedEntrySelection::GetNameInModel() const
{
    return m_item ? m_item->GetDisplayName(false) : std::wstring();
}

KUxPathedObject QVxOleLinkEmbedEntrySelection::OnTarget() const
{
    if (!m_item || m_item->IsRemoved())
        return {};
    VOxScenePath scene = GetPath();
    if (!scene.IsValid()) // without a picture: to the component
        QVxPathUtil::PathToPath(m_browserPath, scene);
    KUxPath path(&m_item->GetDocument()->GetTQuDb());
    scene.ConvertTo(path);
    return {path, MakeCounted<KUxIntIDObject>(m_item->GetItemNumber(), m_item->GetSaved(), kClientItem)};
}

// --- What can be done with it ----------------------------------------------------------------------------------------

bool QVxOleLinkEmbedEntrySelection::CanDelete() const
{
    if (!m_item)
        return true;
    ZOxSceneDoc* document = m_browserPath.IsValid() ? KAxDocUtil::DocumentOf(m_browserPath.GetEntries().front())
                                                    : KAxDocUtil::GetActiveDocument();
    return m_item->GetDocument() == KAxDocUtil::GetServerDocument(document);
}

JAxResult QVxOleLinkEmbedEntrySelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    if (!m_item)
        return {};
    const bool isFollowed = m_item->GetDocument()->GetLinkManager()->GetLinkInfo(m_item->GetItemNumber());
    if (!isFollowed || AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_DELETE_LINK), MB_YESNO) == IDYES)
        request = MakeCounted<QVxDeleteOleLinkEmbedEntryRequest>(m_item);
    return {};
}

JAxResult QVxOleLinkEmbedEntrySelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    if (const auto* path = static_cast<const QExAbsPath*>(GetHierPath(typeid(QExAbsPath))))
        request = MakeCounted<QVxRenameOleLinkEmbedEntryRequest>(TQuRefCast<QVxOleLinkEmbedEntry>(path->Entry()), name);
    return {};
}

// --- How it looks ----------------------------------------------------------------------------------------------------

void QVxOleLinkEmbedEntrySelection::BuildDisplayList(const PkGePoint3d& upperLeft, const PkGePoint3d& lowerRight,
                                                     VOxDisplayList& list)
{
    constexpr uint32_t kOutline = 9;
    const PkGePoint3d &a = upperLeft, &c = lowerRight, b{c.x, a.y, c.z}, d{a.x, c.y, a.z};
    const double middle = (a.x + c.x) * 0.5, half = (a.y + c.y) * 0.5;
    list.RemoveAll();
    const TQuRef<VOxDisplayListItem> outline(new VOxDisplayListPolyLine({a, b, c, d, a}));
    list.Add(outline, kOutline);
    outline->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle(), 1));
    uint32_t handle = 0;
    for (const PkGePoint3d& place :
         {a, b, c, d, {middle, a.y, a.z}, {c.x, half, c.z}, {middle, c.y, a.z}, PkGePoint3d(a.x, half, a.z)})
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(place)), ++handle);
}

void QVxOleLinkEmbedEntrySelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = FindScenePath() ? TQuRefCast<VOxImageNode>(m_path.Top()) : nullptr;
    if (!node || !node->IsVisible())
        return;
    if (!m_frame)
        m_frame = TQuOwned<VOxDisplayList>(new VOxDisplayList);
    BuildDisplayList(node->GetUpperLeft(), node->GetLowerRight(), *m_frame); // the picture may have another size now
    m_frame->SetTransform(NetXform());
    m_frame->Draw(context, context->GetPrimAttrCtx());
}

BBox QVxOleLinkEmbedEntrySelection::BoundingBox() const
{
    const auto node = m_path.IsValid() ? TQuRefCast<VOxImageNode>(m_path.Top()) : nullptr;
    return node ? node->GetBox().TransformedBy(NetXform()) : BBox();
}
