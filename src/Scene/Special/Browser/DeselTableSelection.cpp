/*
 * Ties an entry of a family table in the model browser to its table node, tells which document and
 * kind of table it belongs to, and makes the requests that rename a row or delete the table.
 * OnTarget turns a row or key into a named object, and GenerateFromTarget searches the browser
 * from its root to find the entry again. The two have to agree on the text: rows go by their
 * string id, keys by the bracketed path that MakeKeyPath writes and FindByKeys reads.
 */
#include "Scene/Special/Browser/DeselTableSelection.h"

#include "JAx/Message.h"
#include "JAx/Util.h"
#include "KU/RepObject.h"
#include "KU/SelectionGenerator.h"
#include "MFC/String.h"
#include "QE/DocManager.h"
#include "QvSrv/Family/TableRequests.h"
#include "Scene/Special/Browser/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/UIUtil.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Family/ExtractedFeature.h"
#include "tqu/Desel.h"

namespace {
// OnTarget puts these types on the objects it names, and the generators below are built with the
// same ones, so a new kind of target needs a change in both places.
constexpr KUx::ObjectTypeEnum kPartRow = 0x500C200;
constexpr KUx::ObjectTypeEnum kPartKeys = 0x501BA00; // the values of the keys down to the entry
constexpr KUx::ObjectTypeEnum kAssemblyRow = 0x6004400;

const KUxSelectionGenerator s_partRows(QOxDocument::PartDocument, kPartRow, QVxDeselTableSelection::GenerateFromTarget);
const KUxSelectionGenerator s_partKeys(QOxDocument::PartDocument, kPartKeys,
                                       QVxDeselTableSelection::GenerateFromTarget);
const KUxSelectionGenerator s_assemblyRows(QOxDocument::AssemblyDocument, kAssemblyRow,
                                           QVxDeselTableSelection::GenerateFromTarget);
} // namespace

QVxDeselTableSelection::QVxDeselTableSelection(const TQuRef<KYxDeselTableNode>& node, const QExAbsPath& path)
    : QVxBrowserSelection(SelectionTypeID(), MSG_FAMILY_TABLE, path), m_node(node)
{
}

QVxDeselTableSelection::~QVxDeselTableSelection()
{
    // The flag is kept by the node, not by this selection, so it could otherwise stay set after
    // the selection is gone.
    if (m_node)
        m_node->SkipRenameQuestion(false);
}

// --- Where it is -----------------------------------------------------------------------------------------------------

int QVxDeselTableSelection::RowSelection() const
{
    // kNoRow is -3 and IsRowSelection asks for 0 or more, so without a node Rename returns before
    // it uses m_node.
    return m_node ? m_node->GetRow() : kNoRow;
}

ZOxSceneDoc* QVxDeselTableSelection::DocumentOfSelection() const
{
    return KAxDocUtil::DocumentOf(m_node);
}

YAZxRep* QVxDeselTableSelection::YAZxRepOfSelection() const
{
    const ZOxSceneDoc* document = DocumentOfSelection();
    return document ? document->GetYAZxRep() : nullptr;
}

YAZxDocument* QVxDeselTableSelection::YAZxDocumentOfSelection() const
{
    const YAZxRep* rep = YAZxRepOfSelection();
    return rep ? rep->Document() : nullptr;
}

bool QVxDeselTableSelection::IsSelectionInAssemblyDoc() const
{
    const ZOxSceneDoc* document = DocumentOfSelection();
    return document && document->GetDocumentType() == QOxDocument::AssemblyDocument;
}

bool QVxDeselTableSelection::IsSelectionInPartDoc() const
{
    const ZOxSceneDoc* document = DocumentOfSelection();
    // The last test keeps this and IsSelectionInTooFormDoc from both being true, even if a
    // template's document has the part type.
    return document && document->GetDocumentType() == QOxDocument::PartDocument && !IsSelectionInTooFormDoc();
}

bool QVxDeselTableSelection::IsInFamily() const
{
    const QOxDesel* desel = TQu::InterfaceSet(m_node).Find<QOxDesel>(JAxGuidForQOxDesel);
    return desel && desel->IsFamily();
}

bool QVxDeselTableSelection::IsSelectionInTooFormDoc() const
{
    const QOxDesel* desel = TQu::InterfaceSet(m_node).Find<QOxDesel>(JAxGuidForQOxDesel);
    return desel && desel->IsTooform();
}

bool QVxDeselTableSelection::IsFactoryTableSelection() const
{
    return IsInFamily() || IsSelectionInTooFormDoc();
}

bool QVxDeselTableSelection::IsTooFormTableSelection(TQuRef<KYxFeature>* feature) const
{
    TQuRef<TQuIDed> above = m_node ? m_node->GetParent() : nullptr;
    // Climbs through nested table nodes to the first parent that isn't one. The table belongs to a
    // feature only if that parent is a KYxFeature; otherwise the caller's feature is emptied, not
    // left as it was.
    while (const auto node = TQuRefCast<KYxDeselTableNode>(above))
        above = node->GetParent();
    const auto owner = TQuRefCast<KYxFeature>(above);
    if (feature)
        *feature = owner;
    return bool(owner);
}

bool QVxDeselTableSelection::IsTableGood() const
{
    const ZOxSceneDoc* document = DocumentOfSelection();
    return document && QVxPartDeselUtil::IsTableGoodVerify(document);
}

bool QVxDeselTableSelection::IsThere() const
{
    const std::vector<TQuRef<QExEntry>>& entries = GetBrowserPath().GetEntries();
    if (!m_node || !m_node->GetTable() || !GetBrowserPath().IsValid())
        return false;
    // Starts at 1 because each entry is looked up among the children of the one before it, and the
    // first has none before it. Only table entries are looked up; others in the path are passed
    // over.
    for (size_t i = 1; i < entries.size(); ++i) // a member that was removed has only lost its place
        if (TQuRefCast<QVxDeselTableEntry>(entries[i]) &&
            !std::ranges::count(entries[i - 1]->GetSource().GetMadeChildren(), entries[i]))
            return false;
    return true;
}

const JAxHierPath* QVxDeselTableSelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    return GetBrowserPath().IsValid() ? QVxBrowserSelection::GetHierPath(type, allowDerived) : nullptr;
}

bool QVxDeselTableSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto entry = DynamicCast<QVxDeselTableSelection>(other);
    // Both the path and the node have to match. Once its path is invalid, a selection equals
    // nothing, not even itself.
    return entry && GetBrowserPath().IsValid() && entry->GetBrowserPath() == GetBrowserPath() &&
           entry->m_node == m_node;
}

// --- Renaming and deleting -------------------------------------------------------------------------------------------

JAxResult QVxDeselTableSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    // An entry that isn't a row and a cancelled question both return the default result and leave
    // request untouched, so the caller should pass an empty one to tell them from a rename.
    if (!IsRowSelection())
        return {};
    if (!m_node->SkipsRenameQuestion() &&
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_RENAME_MEMBER), MB_OKCANCEL | MB_ICONWARNING) != IDOK)
        return {};
    request = MakeCounted<QIxDeselRenameReq>(m_node, name);
    return {};
}

bool QVxDeselTableSelection::CanDelete() const
{
    if (!GetBrowserPath().IsValid() || !m_node)
        return false;
    // The path's first entry gives the document whose browser is shown, which needn't be the
    // document that holds the table.
    const ZOxSceneDoc* browser = KAxDocUtil::DocumentOf(GetBrowserPath().GetEntries().front());
    if (!browser || !ZOxDocUtil::IsCommandEnabledInLWMode(browser))
        return false;
    const ZOxInPlaceEditor* editor = browser->GetInPlaceEditor();
    // While a component is edited in place, only the table of the edited document may go. With
    // part P edited in assembly A, the browser belongs to A, but the table has to be that of P;
    // A's own table is refused.
    if ((editor->IsConnected() ? editor->GetServerDocument() : browser) != DocumentOfSelection())
        return false;
    const TQuRef<KYxDeselTable> table = m_node->GetTable();
    // Rows and keys have nodes other than the root, so they are refused here.
    return table && IsFactoryTableSelection() && table->GetRootNode() == m_node;
}

JAxResult QVxDeselTableSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    // Templates are handled first, since their table is removed through the feature instance and
    // without a question.
    if (IsSelectionInTooFormDoc()) {
        const auto* extracted = TQu::InterfaceSet(m_node).Find<QOxExtractedFeature>(JAxGuidForQOxExtractedFeature);
        request = MakeCounted<QVxDeleteFeatureTableRequest>(extracted->GetInstance());
        return {};
    }
    if (!IsInFamily())
        return {};
    // Cleared before the question, so that a request is there only after the user has chosen OK.
    request = nullptr;
    const UINT question = IsSelectionInAssemblyDoc() ? MSG_DELETE_ASSEMBLY_TABLE : MSG_DELETE_PART_TABLE;
    if (JAxUtil::IsPromptingEnabled() &&
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(question), MB_OKCANCEL) == IDOK)
        request = MakeCounted<QVxDeleteTableRequest>();
    return {};
}

// --- By name ---------------------------------------------------------------------------------------------------------

namespace {
constexpr std::wstring_view kIs = L" = ";

// The name and the value of "d0 = 40 mm"; false for other labels.
bool SplitKeyLabel(const std::wstring& label, std::wstring& name, std::wstring& value)
{
    // The first separator decides, so "d0 = a = b" gives "d0" and "a = b". When there is none,
    // name and value keep their old text.
    const size_t place = label.find(kIs);
    if (place == std::wstring::npos)
        return false;
    name = label.substr(0, place);
    value = label.substr(place + kIs.size());
    return true;
}

// " [d0=40 mm][d1=30 mm]"; empty when the path doesn't go by keys.
std::wstring MakeKeyPath(const ZOxSceneDoc* document, const QExAbsPath& path)
{
    // The leading blank keeps a path without keys from being empty; an empty result is kept for a
    // label that can't be split, for which OnTarget gives no target.
    std::wstring keys = L" ", name, value, set, property;
    for (const TQuRef<QExEntry>& each : path.GetEntries()) {
        const auto entry = TQuRefCast<QIxDeselTableEntry>(each);
        // Groups are left out of the text because FindByKeys enters the group by itself, through
        // FindTableEntry.
        if (!entry || entry->GetKind() == QVxDeselTableEntry::Group || !entry->GetNode())
            continue;
        if (!SplitKeyLabel(entry->GetNode()->GetLabel(), name, value))
            return {};
        // A property is written by its combined set and property name instead of the name shown to
        // the user; FindByKeys turns it back before it compares labels.
        if (QVxPartDeselUtil::PropertyUINameToTabName(document, name, set, property))
            name = QVxPartDeselUtil::PropertyTabCombine(set, property);
        keys += L"[" + name + L"=" + value + L"]";
    }
    return keys;
}

// Searches depth first and leaves the path at the row when it returns true; on false the path may
// still end at a group only in the caller's hands, never deeper than it came in.
bool FindRow(QExAbsPath& path, const std::wstring& id)
{
    // The loop runs over a copy, so its iterators stay valid even if the entry's own list changes
    // during the search.
    for (const TQuRef<QExEntry>& child : std::vector(path.Entry()->GetChildren())) {
        const auto entry = TQuRefCast<QVxDeselTableEntry>(child);
        if (!entry)
            continue;
        path.Push(child);
        // An entry with children is only searched, never matched itself; the id is compared just
        // for rows without children.
        if (entry->HasChildren() ? FindRow(path, id)
                                 : entry->GetKind() == QVxDeselTableEntry::Row && entry->GetStringId() == id)
            return true;
        path.Pop();
        // The group holds the whole table, so once it has been searched in vain its siblings
        // aren't tried.
        if (entry->GetKind() == QVxDeselTableEntry::Group)
            return false;
    }
    return false;
}

bool FindTableEntry(QExAbsPath& path)
{
    // Looks only at direct children and takes the first group; the path grows by that one entry or
    // stays as it was.
    for (const TQuRef<QExEntry>& child : std::vector(path.Entry()->GetChildren()))
        if (const auto entry = TQuRefCast<QIxDeselTableEntry>(child);
            entry && entry->GetKind() == QVxDeselTableEntry::Group) {
            path.Push(child);
            return true;
        }
    return false;
}

bool FindByKeys(const ZOxSceneDoc* document, QExAbsPath& path, std::wstring keys)
{
    if (!FindTableEntry(path))
        return false;
    // Each turn takes one key and goes one level down. " [d0=40 mm][d1=30 mm]" first leads to the
    // child labelled "d0 = 40 mm", then "[d1=30 mm]" is left and leads to its child "d1 = 30 mm".
    // Blanks alone end the loop.
    while (keys.find_first_not_of(L' ') != std::wstring::npos) {
        // In " [d0=40 mm]" these are 1, 4 and 10, which gives the name "d0" and the value "40 mm".
        // The closing bracket is sought from the equals sign on, so one inside the name doesn't
        // end the key.
        const size_t open = keys.find(L'['), equal = keys.find(L'='), close = keys.find(L']', equal);
        if (open == std::wstring::npos || equal == std::wstring::npos || close == std::wstring::npos || open > equal)
            return false;
        std::wstring name = keys.substr(open + 1, equal - open - 1), set, property;
        if (QVxPartDeselUtil::IsPropertyCombine(document, name, set, property))
            QVxPartDeselUtil::PropertyTabNameToUIName(document, set, property, name);
        // The blanks around the equals sign were dropped by MakeKeyPath and have to come back,
        // since the whole label is compared.
        const std::wstring label = name + std::wstring(kIs) + keys.substr(equal + 1, close - equal - 1);
        const std::vector<TQuRef<QExEntry>> children = path.Entry()->GetChildren();
        const auto found = std::ranges::find_if(children, [&](const TQuRef<QExEntry>& child) {
            const auto entry = TQuRefCast<QIxDeselTableEntry>(child);
            return entry && entry->GetNode() && entry->GetNode()->GetLabel() == label;
        });
        // The keys matched so far stay in the path, so a caller must not use it after false.
        if (found == children.end())
            return false;
        path.Push(*found);
        keys.erase(0, close + 1);
    }
    return true;
}
} // namespace

KUxPathedObject QVxDeselTableSelection::OnTarget() const
{
    const ZOxSceneDoc* document = DocumentOfSelection();
    const TQuRef<QExEntry> last = GetBrowserPath().Entry();
    const auto entry = TQuRefCast<QVxDeselTableEntry>(last);
    if (!document || !entry)
        return {};
    const auto name = [&](const std::wstring& id, KUx::ObjectTypeEnum type) {
        return KUxPathedObject(KUxPath(),
                               MakeCounted<KUxStrIDObject>(id, KYxComponent::Of(document->GetTQuDb()), type));
    };
    // The class of the entry, not the type of the document, decides between an assembly row and a
    // part row.
    if (entry->GetKind() == QVxDeselTableEntry::Row)
        return name(entry->GetStringId(), TQuRefCast<WOxDeselTableEntry>(last) ? kAssemblyRow : kPartRow);
    // Only rows and keys have a target; the group and other entries give an empty one.
    if (entry->GetKind() != QVxDeselTableEntry::Key)
        return {};
    const std::wstring keys = MakeKeyPath(document, GetBrowserPath());
    return keys.empty() ? KUxPathedObject() : name(keys, kPartKeys);
}

JAxSelection* QVxDeselTableSelection::GenerateFromTarget(KUxPathedObject object)
{
    const auto named = DynamicCast<KUxStrIDObject>(object.Object());
    const TQuDatabase* database = named ? named->Database() : nullptr;
    const QExDocManager* browser = database ? QExDocManager::Of(*database) : nullptr;
    if (!browser || !browser->GetRoot())
        return nullptr;
    // The search starts with the root alone, and the functions below push what they find onto this
    // path.
    QExAbsPath path({browser->GetRoot()});
    const bool isFound = named->GetObjectType() == kPartKeys
                             ? FindByKeys(KAxDocUtil::DocumentOf(database), path, named->ID())
                             : FindRow(path, named->ID());
    // The path's last entry is read only after a successful search, because FindByKeys can leave a
    // partial path behind.
    const auto node = isFound ? TQuRefCast<KYxDeselTableNode>(path.Entry()->GetObject()) : nullptr;
    return node ? new QVxDeselTableSelection(node, path) : nullptr;
}

// --- The filter ------------------------------------------------------------------------------------------------------

QVxDeselTableFilter::QVxDeselTableFilter(ESubType type) : ZOxTypeFilterItem(typeid(QVxDeselTableSelection), type, true)
{
}

bool QVxDeselTableFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    return IsActive() && selection && selection->IsA<QVxDeselTableSelection>();
}

bool QVxDeselTableFilter::GetString(int index, CString& text)
{
    // There is a single string, at index 0; for other indexes text stays as it is.
    return index == 0 && GetString(text);
}

bool QVxDeselTableFilter::GetString(CString& text)
{
    text = L"DeselTable";
    return true;
}
