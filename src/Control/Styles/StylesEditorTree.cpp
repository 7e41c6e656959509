// The tree of the styles editor: which styles it lists, and how their nodes are found and shown.
#include "Control/Styles/Resources.h"
#include "Control/Styles/StylesEditorDialog.h"
#include "JAx/ScopedFlag.h"
#include "KU/Document.h"
#include "KU/GlobalStylesManager.h"
#include "KU/LightingStyle.h"
#include "KU/MaterialStyle.h"
#include "KU/StylesUISupport.h"
#include "QiKy/MarkingStyle.h"
#include "Util/Util.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"
#include "ZuKy/UnfoldStyle.h"
#include "ky/Part/Appearances.h"

namespace {

// The image list treats pixels of this color as transparent, both in the fixed bitmaps and in the
// icons of the entries.
constexpr COLORREF kMagenta = RGB(255, 0, 255);

// In the order of the image list. The picture of the active style comes after that of the others.
constexpr UINT kTreeBitmaps[]{IDB_STYLES_OPEN_FOLDER,
                              IDB_STYLES_FOLDER,
                              IDB_STYLE,
                              IDB_STYLE_ACTIVE,
                              IDB_ENVIRONMENT,
                              IDB_ENVIRONMENT_ACTIVE,
                              IDB_LIGHTS,
                              IDB_LIGHTS_ACTIVE,
                              IDB_ENVIRONMENT_OF_DOCUMENT,
                              IDB_ENVIRONMENT_OF_DOCUMENT_ACTIVE,
                              IDB_LIGHTS_OF_DOCUMENT,
                              IDB_LIGHTS_OF_DOCUMENT_ACTIVE};

// The position in kTreeBitmaps is also the index in the image list, because BuildImageList adds
// these bitmaps first and in this order. IDB_STYLE gives 2, and adding 1 for an active style gives
// IDB_STYLE_ACTIVE. A bitmap that is not in the array would give 12, the index after the last
// fixed picture.
int ImageOf(UINT bitmap)
{
    return static_cast<int>(std::ranges::find(kTreeBitmaps, bitmap) - std::begin(kTreeBitmaps));
}

// Equal names must give false in both directions, as the sorting algorithms require a strict
// order.
bool AreInOrder(const TQuRef<ZOxStyle>& one, const TQuRef<ZOxStyle>& other)
{
    return ZOxStylesCollection::CaseInsensitiveCompare(one->GetStyleName(), other->GetStyleName()) < 0;
}

// Environments come before lamps.
bool AreLightsInOrder(const TQuRef<ZOxStyle>& one, const TQuRef<ZOxStyle>& other)
{
    // A style that is no lighting style counts as lamps too, so it sorts behind the environments.
    const auto isLamps = [](const TQuRef<ZOxStyle>& style) {
        const auto* lighting = dynamic_cast<const ZOxLightingStyle*>(style.get());
        return !lighting || !lighting->IsImageBased();
    };
    // If the kinds differ, the first style comes first exactly when the other one is the lamps.
    // Within one kind the name decides.
    return isLamps(one) != isLamps(other) ? isLamps(other) : AreInOrder(one, other);
}

} // namespace

// --- Which styles there are ------------------------------------------------------------------------------------------

TQuRef<ZOxStylesCollection> QVxStylesEditorDialog::GetCollection(const std::string& name) const
{
    return KUxStylesManager::Of(m_document->GetTQuDb()).GetStylesCollection(name);
}

// Appends the styles of a collection that pass the current filter, without clearing what the
// vector already holds. A null collection adds nothing.
void QVxStylesEditorDialog::GetStyleList(const TQuRef<ZOxStylesCollection>& collection,
                                         std::vector<TQuRef<ZOxStyle>>& styles) const
{
    if (!collection)
        return;
    const std::string& name = collection->GetInternalName();
    std::vector<TQuRef<ZOxStyle>> listed;
    if (m_filterType != StylesFilterType::StylesOfStandard) {
        listed =
            collection->GetAllStyles(m_filterType == StylesFilterType::AllStyles ? StylesOfBoth : StylesOfDocument);
        // Only lighting needs sorting here, since the tree sorts the nodes of other styles by
        // their text as they are inserted.
        if (name == KUxStylesManager::c_LightingCollection)
            std::ranges::stable_sort(listed, AreLightsInOrder);
    } else if (const auto standard = ZExStandardManager::GetCurrentStandardStyle(*m_document)) {
        // Under the filter for the standard, its own collection lists just the current standard,
        // and the object defaults are the single set that standard refers to. Other collections
        // list what the standard names for them. Without a current standard nothing is listed.
        if (name == ZExStandardStyle::m_sStandardCollectionName)
            listed = {standard};
        else if (name != KUxStylesManager::c_ObjectDefaultsCollection)
            listed = standard->GetStyleList(name);
        else if (const auto defaults = standard->ObjectDefaults())
            listed = {defaults};
        std::ranges::stable_sort(listed, AreInOrder);
    }
    styles.insert(styles.end(), listed.begin(), listed.end());
}

// Turns a record back into a style by its names, so records need not hold references that would
// outlive a change of the document. The result also obeys the filter: null means that the style
// does not exist or is not offered now.
TQuRef<ZOxStyle> QVxStylesEditorDialog::FindStyle(const QVxStylesEditorItemData& data) const
{
    const TQuRef<ZOxStylesCollection> collection = GetCollection(data.m_collectionName);
    const TQuRef<ZOxStyle> style = collection ? collection->GetStyleByName(data.m_styleName) : nullptr;
    if (!style || m_filterType == StylesFilterType::AllStyles ||
        (m_filterType == StylesFilterType::StylesOfDocument && style->IsCached()))
        return style;
    // What gets here is either the filter for the standard, or the filter for the document with a
    // style that is not cached. The current standard is let through in both cases.
    const auto standard = ZExStandardManager::GetCurrentStandardStyle(*m_document);
    if (data.m_collectionName == ZExStandardStyle::m_sStandardCollectionName)
        return standard == style ? style : nullptr;
    if (m_filterType != StylesFilterType::StylesOfStandard)
        return {};
    // With no current standard there is nothing to filter by, so the style counts as found,
    // although GetStyleList lists none in that case.
    if (!standard)
        return style;
    std::vector<TQuRef<ZOxStyle>> offered;
    GetStyleList(collection, offered);
    const bool isOffered = std::ranges::any_of(offered, [&](const TQuRef<ZOxStyle>& each) {
        // Names are compared rather than references, so the style also counts as offered when the
        // standard lists another object of the same name.
        return ZOxStylesCollection::CaseInsensitiveCompare(each->GetStyleName(), style->GetStyleName()) == 0;
    });
    return isOffered ? style : nullptr;
}

// Folds two questions into one state: where the style exists, and which side has changed. For
// example, InBoth with LibraryChanged becomes StyleChangedInLibrary, whereas OnlyInDocument with
// the same status becomes OnlyDocumentHasOldStyle. A null style gives NoStyle.
EQVxStylesEditorStyleState QVxStylesEditorDialog::GetStyleToState(const TQuRef<ZOxStyle>& style)
{
    if (!style)
        return NoStyle;
    const ZOxStyle::EUpdateStatus update = style->GetUpdateStatus();
    switch (style->GetReferenceStatus()) {
    case ZOxStyle::OnlyInDocument:
        return update == ZOxStyle::NoChanges        ? OnlyDocumentHasStyle
               : update == ZOxStyle::LibraryChanged ? OnlyDocumentHasOldStyle
                                                    : OnlyDocumentHasChangedStyle;
    case ZOxStyle::InBoth:
        return update == ZOxStyle::NoChanges         ? StyleInStep
               : update == ZOxStyle::LibraryChanged  ? StyleChangedInLibrary
               : update == ZOxStyle::DocumentChanged ? StyleChangedInDocument
                                                     : StyleOfOneSide;
    default:
        return StyleOfOneSide;
    }
}

// Where the active style is kept depends on the collection: the document support knows those of
// sheet metal, the shown appearance of the root component gives the rendering style, and four
// other collections use their default style. The rest have no active style and give null.
TQuRef<ZOxStyle> QVxStylesEditorGetActiveStyle(ZOxSceneDoc* document, const std::string& collection)
{
    const bool isUnfold = collection == ZUxSheetMetalUnfoldStyle::c_CollectionName;
    if (isUnfold || collection == KUxStylesManager::c_SheetMetalCollection) {
        // The support can be absent from a document, and then neither of the two sheet metal
        // collections has an active style.
        const auto* rules = document->GetTQuDb().Interfaces().Find<QOxStylesDocSupport>(JAxGuidForQOxStylesDocSupport);
        return !rules ? nullptr : isUnfold ? rules->GetActiveSheetMetalUnfold() : rules->GetActiveSheetMetalRule();
    }
    if (collection == KUxStylesManager::c_RenderingCollection) // of the whole part
        return KYxShownAppearance::Of(KYxComponent::Of(document->GetTQuDb())).style;
    for (const char* withActiveStyle :
         {ZExStandardStyle::m_sStandardCollectionName, KUxStylesManager::c_MaterialCollection,
          KUxStylesManager::c_LightingCollection, KYxMarkingStyle::GetInternalStylesCollectionNameStatic()})
        if (collection == withActiveStyle)
            if (const KUxStylesManager* styles = KUxStylesManager::Find(document->GetTQuDb()))
                if (const TQuRef<ZOxStylesCollection> found = styles->FindStylesCollection(collection))
                    return found->GetDefaultStyle();
    return {};
}

// An assembly has no material of its own, nor the appearance of one.
bool QVxStylesEditorIsActiveStyle(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& style)
{
    if (!style || (document->GetDocumentType() == QOxDocument::AssemblyDocument &&
                   dynamic_cast<const ZOxTavrineStyleBase*>(style.get())))
        return false;
    // The style is not null at this point, so a collection without an active style can never
    // match.
    return QVxStylesEditorGetActiveStyle(document, style->GetCollectionName()) == style;
}

// --- Making the tree -------------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::BuildImageList()
{
    constexpr int kSize = 16;
    // The list starts with room for the fixed pictures and grows by the number of entries, which
    // is at most how many icons are added below.
    m_images.Create(kSize, kSize, ILC_COLOR32 | ILC_MASK, int(std::size(kTreeBitmaps)), int(m_entries.size()));
    // The fixed pictures must go in before any icon of an entry, otherwise the indices from
    // ImageOf would point at the wrong pictures.
    for (const UINT bitmap : kTreeBitmaps)
        QVxUtil::AddBitmapToImageList(m_images, bitmap, kMagenta, false);
    // An entry with a bitmap remembers the index its icon received, and one without shares the
    // picture of the closed folder. InitStylesList reads this index, so the images have to be
    // built before the tree.
    for (const auto& [collection, entry] : m_entries)
        entry->m_imageIndex =
            entry->m_icon.m_hObject ? m_images.Add(&entry->m_icon, kMagenta) : ImageOf(IDB_STYLES_FOLDER);
    // The tree control does not take the image list over, so m_images has to live as long as the
    // tree shows it.
    m_tree.SetImageList(&m_images, TVSIL_NORMAL);
}

void QVxStylesEditorDialog::RebuildTree()
{
    // Deleting and inserting nodes can send selection notifications. The flag stays up until the
    // function returns, also on the early return.
    const JAxScopedFlag ignoring(m_ignoresSelection);
    // Nodes and records are emptied together because the data of each node is an index into
    // m_records. A node that stayed behind would point at a wrong record or at none.
    m_tree.DeleteAllItems();
    m_records.clear();
    QOxStylesUISupport* const support = GetUISupport();
    if (!support)
        return;
    support->Refresh();
    for (const std::string& type : m_styleTypes)
        InitStylesList(nullptr, type, false, false, false);
}

// Adds a node for a collection and below it the styles that GetStyleList lets through. With
// noHeader the styles go directly below the parent. For a subcollection only the header is added,
// which limits the recursion to one level.
void QVxStylesEditorDialog::InitStylesList(HTREEITEM parent, const std::string& collectionName, bool withSubCollections,
                                           bool isSubCollection, bool noHeader)
{
    const TQuRef<ZOxStylesCollection> collection = GetCollection(collectionName);
    const QVxStylesEditorPluginEntry* const entry = FindEntry(collectionName);
    // The count is that of the whole collection, not of the filtered list, so a header can appear
    // with no styles below it.
    if (!collection || !entry || !collection->GetStylesCount())
        return;

    HTREEITEM node = parent;
    if (!noHeader) {
        QVxStylesEditorItemData data;
        data.m_collectionName = collectionName;
        data.m_displayName = collection->GetStylesCollectionName();
        data.m_isCollection = true;
        // The header of a subcollection carries the name of the style it hangs under.
        // FindStyleCollectionNode looks for an empty style name and so does not mistake it for the
        // main node of that collection.
        if (const QVxStylesEditorItemData* above = isSubCollection ? GetRecord(parent) : nullptr)
            data.m_styleName = above->m_styleName;
        // Types stay in the editor's order: the standards come first.
        node = m_tree.InsertItem(data.m_displayName, entry->m_imageIndex, entry->m_imageIndex,
                                 parent ? parent : TVI_ROOT, parent ? TVI_SORT : TVI_LAST);
        // The size before the push is the index the new record will get: the first node gets 0,
        // the next 1. The two lines must stay together in this order.
        m_tree.SetItemData(node, m_records.size());
        m_records.push_back(std::move(data));
    }
    if (isSubCollection)
        return;

    std::vector<TQuRef<ZOxStyle>> styles;
    GetStyleList(collection, styles);
    for (const TQuRef<ZOxStyle>& style : styles) {
        const HTREEITEM item = _InsertStyleToTree(node, style, QVxStylesEditorIsActiveStyle(m_document, style));
        if (!withSubCollections)
            continue;
        std::vector<std::string> below = GetUISupport()->GetSubCollections(*style);
        std::ranges::sort(below);
        for (const std::string& each : below)
            InitStylesList(item, each, false, true, noHeader);
    }
}

// Picks the picture by kind and by whether the document holds the style, then adds 1 for the
// active one. An active environment that is cached gives 8 + 1 = 9. Styles other than lighting
// look the same whether cached or not.
int QVxStylesEditorDialog::GetStyleImage(const ZOxStyle& style, bool isActive) const
{
    const auto* lighting = dynamic_cast<const ZOxLightingStyle*>(&style);
    if (!lighting)
        return ImageOf(IDB_STYLE) + isActive;
    const UINT bitmap = lighting->IsImageBased() ? (style.IsCached() ? IDB_ENVIRONMENT_OF_DOCUMENT : IDB_ENVIRONMENT)
                                                 : (style.IsCached() ? IDB_LIGHTS_OF_DOCUMENT : IDB_LIGHTS);
    return ImageOf(bitmap) + isActive;
}

// The lighting styles come in their own order already.
HTREEITEM QVxStylesEditorDialog::_InsertStyleToTree(HTREEITEM parent, const TQuRef<ZOxStyle>& style, bool isActive)
{
    const int image = GetStyleImage(*style, isActive);
    const bool isLighting = dynamic_cast<const ZOxLightingStyle*>(style.get());
    const HTREEITEM item =
        m_tree.InsertItem(style->GetStyleName(), image, image, parent, isLighting ? TVI_LAST : TVI_SORT);
    // The mask limits the change to the bold bit, and passing 0 with it clears the bit.
    m_tree.SetItemState(item, isActive ? UINT(TVIS_BOLD) : 0u, TVIS_BOLD);
    // As for the headers, the index is stored before the record is pushed.
    m_tree.SetItemData(item, m_records.size());
    QVxStylesEditorItemData data;
    data.m_collectionName = style->GetCollectionName();
    data.m_styleName = style->GetStyleName();
    data.m_styleState = GetStyleToState(style);
    m_records.push_back(std::move(data));
    return item;
}

// Adds one style to the existing tree without rebuilding it, and selects it. Nothing happens if
// the style is null or its collection has no node at the top level.
void QVxStylesEditorDialog::AddStyle(const std::string& collection, const TQuRef<ZOxStyle>& style)
{
    const HTREEITEM node = FindStyleCollectionNode(nullptr, collection);
    if (!node || !style)
        return;
    const HTREEITEM item = _InsertStyleToTree(node, style, QVxStylesEditorIsActiveStyle(m_document, style));
    // _InsertStyleToTree has just pushed its record last, so this replaces the state it worked out
    // from the style.
    m_records.back().m_styleState = NewStyleOfDocument;
    // A lighting style was appended at the end and needs this to reach its place among the
    // environments or the lamps.
    SortStyles(node, collection);
    m_tree.SelectItem(item);
}

// Plain collections are sorted by the text of their nodes. Lighting needs a comparison of the
// styles themselves, since the text does not tell an environment from lamps.
void QVxStylesEditorDialog::SortStyles(HTREEITEM collectionNode, const std::string& collection)
{
    if (collection != KUxStylesManager::c_LightingCollection) {
        m_tree.SortChildren(collectionNode);
        return;
    }
    TVSORTCB sort;
    sort.hParent = collectionNode;
    sort.lParam = reinterpret_cast<LPARAM>(this);
    // The control passes the data of the two nodes, which are indices into m_records. The lambda
    // must not capture anything to serve as a callback, so the editor comes in through lParam.
    sort.lpfnCompare = [](LPARAM one, LPARAM other, LPARAM editor) {
        const auto& self = *reinterpret_cast<const QVxStylesEditorDialog*>(editor);
        const TQuRef<ZOxStyle> first = self.FindStyle(self.m_records[one]),
                               second = self.FindStyle(self.m_records[other]);
        // Nodes whose style is not found go to the end: if only the first is missing the result is
        // 1, and if both are missing it is 0.
        if (!first || !second)
            return int(!first) - int(!second);
        // Makes a three-way result from a strict order. If the first belongs before the second
        // this is 0 - 1 = -1, the reverse gives 1, and equal ones give 0.
        return int(AreLightsInOrder(second, first)) - int(AreLightsInOrder(first, second));
    };
    m_tree.SortChildrenCB(&sort);
}

// --- Finding nodes ---------------------------------------------------------------------------------------------------

bool QVxStylesEditorDialog::FindItemData(long record, QVxStylesEditorItemData& data) const
{
    // The output is left as it was when the index is out of range.
    if (record < 0 || record >= std::ssize(m_records))
        return false;
    data = m_records[record];
    return true;
}

// The pointer leads into m_records, so it is good only until a record is added or the tree is
// rebuilt.
const QVxStylesEditorItemData* QVxStylesEditorDialog::GetRecord(HTREEITEM item) const
{
    // No item is given the size as its index, which is just out of range and so ends in null like
    // any other bad index.
    const uintptr_t record = item ? m_tree.GetItemData(item) : m_records.size();
    return record < m_records.size() ? &m_records[record] : nullptr;
}

// Looks only among the start node and the siblings after it, or along the top level when start is
// null. It does not go down into children.
HTREEITEM QVxStylesEditorDialog::FindStyleCollectionNode(HTREEITEM start, const std::string& collection) const
{
    for (HTREEITEM item = start ? start : m_tree.GetRootItem(); item; item = m_tree.GetNextSiblingItem(item))
        if (const auto* data = GetRecord(item))
            if (data->m_collectionName == collection && data->m_styleName.empty())
                return item;
    return nullptr;
}

// Searches the direct children only and compares the name exactly, including case. A missing
// collection node or an empty name gives null.
HTREEITEM QVxStylesEditorDialog::FindStyleNode(HTREEITEM collectionNode, const std::wstring& style) const
{
    if (!collectionNode || style.empty())
        return nullptr;
    for (HTREEITEM item = m_tree.GetChildItem(collectionNode); item; item = m_tree.GetNextSiblingItem(item))
        if (const auto* data = GetRecord(item); data && data->m_styleName == style)
            return item;
    return nullptr;
}

HTREEITEM QVxStylesEditorDialog::FindStyleNode(HTREEITEM collectionNode, const TQuRef<ZOxStyle>& style) const
{
    return style ? FindStyleNode(collectionNode, style->GetStyleName()) : nullptr;
}

// Searches depth first through the start node, the siblings after it and everything below them. It
// compares the text shown in the tree, not the name in the record, so it can also find the header
// of a collection. A null start finds nothing.
HTREEITEM QVxStylesEditorDialog::FindStyleNode(HTREEITEM start, const std::string& collection,
                                               const CString& text) const
{
    for (HTREEITEM item = start; item; item = m_tree.GetNextSiblingItem(item)) {
        const auto* data = GetRecord(item);
        if (data && data->m_collectionName == collection && m_tree.GetItemText(item) == text)
            return item;
        if (const HTREEITEM below = FindStyleNode(m_tree.GetChildItem(item), collection, text))
            return below;
    }
    return nullptr;
}

// Falls back to the node of the collection when the selection names no style or one that has no
// node. The result is null only if the collection has no node either.
HTREEITEM QVxStylesEditorDialog::FindNode(const Selection& selection) const
{
    const HTREEITEM collection = FindStyleCollectionNode(nullptr, selection.collection);
    const HTREEITEM style = FindStyleNode(collection, selection.style);
    return style ? style : collection;
}

void QVxStylesEditorDialog::SelectNode(HTREEITEM item)
{
    if (!item)
        return;
    m_tree.SelectItem(item);
    item = m_tree.GetSelectedItem(); // the user may have saved first, which makes the tree anew
    if (!item)
        return;
    m_tree.EnsureVisible(item);
    m_tree.Expand(item, TVE_EXPAND);
}

// --- Changes of nodes ------------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::UpdateStyleState(HTREEITEM item, long record)
{
    if (!item || record < 0 || record >= std::ssize(m_records))
        return;
    QVxStylesEditorItemData& data = m_records[record];
    // A main header has no style name and therefore no state to update.
    if (data.m_styleName.empty())
        return;
    // Puts back the name from the record, whatever text the node shows at the moment.
    m_tree.SetItemText(item, data.m_styleName);
    const TQuRef<ZOxStyle> style = FindStyle(data);
    // If the style is no longer found, the state becomes NoStyle and the node loses its bold type,
    // while its picture stays as it was.
    data.m_styleState = GetStyleToState(style);
    const bool isActive = QVxStylesEditorIsActiveStyle(m_document, style);
    m_tree.SetItemState(item, isActive ? UINT(TVIS_BOLD) : 0u, TVIS_BOLD);
    if (!style)
        return;
    const int image = GetStyleImage(*style, isActive);
    m_tree.SetItemImage(item, image, image);
}

// Finds the node from the style and takes the record index from the data of that node. A style
// that has no node in the tree is passed over.
void QVxStylesEditorDialog::UpdateStyleState(const TQuRef<ZOxStyle>& style)
{
    if (!style)
        return;
    if (const HTREEITEM item = FindStyleNode(FindStyleCollectionNode(nullptr, style->GetCollectionName()), style))
        UpdateStyleState(item, static_cast<long>(m_tree.GetItemData(item)));
}

// Shows the given style as the active one and takes the mark off the others in its collection. It
// goes by the argument and does not ask the document which style is active.
void QVxStylesEditorDialog::BoldActiveStyle(const TQuRef<ZOxStyle>& style)
{
    const HTREEITEM collection = style ? FindStyleCollectionNode(nullptr, style->GetCollectionName()) : nullptr;
    if (!collection)
        return;
    for (HTREEITEM item = m_tree.GetChildItem(collection); item; item = m_tree.GetNextSiblingItem(item)) {
        const auto* data = GetRecord(item);
        const TQuRef<ZOxStyle> shown = data ? FindStyle(*data) : nullptr;
        // A node whose style is not found, or is not offered under the filter, keeps the look it
        // has.
        if (!shown)
            continue;
        const bool isActive = data->m_styleName == style->GetStyleName();
        // The picture has to change along with the bold type, because the active style has a
        // picture of its own.
        const int image = GetStyleImage(*shown, isActive);
        m_tree.SetItemState(item, isActive ? UINT(TVIS_BOLD) : 0u, TVIS_BOLD);
        m_tree.SetItemImage(item, image, image);
    }
}
