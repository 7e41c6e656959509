/*
 * Connects design views in the model browser with selections, and builds the requests that rename
 * or delete them. A view is identified by its name together with an owner that supplies the
 * database. OnTarget packs these two into an object, and GenerateFromTarget takes them apart again
 * and searches the browser tree from its root. That search passes over forms of a part that the
 * document does not show, so a name found in several forms leads to the shown one.
 */
#include "Scene/Special/Browser/ViewRepSelection.h"

#include "KU/RepObject.h"
#include "KU/SelectionGenerator.h"
#include "QE/Context.h"
#include "QE/DocManager.h"
#include "QvQeObjects/ComponentEntry.h"
#include "QvQeObjects/ViewRepEntry.h"
#include "QvSrv/Document/DesignViewRequests.h"
#include "QvSrv/PartDocUtil.h"
#include "Scene/Special/Browser/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

namespace {
// Written by OnTarget and given to the generator, so both have to use the same value.
constexpr KUx::ObjectTypeEnum kDesignView = 0x6003F00;

const KUxSelectionGenerator s_viewRepGenerator(QOxDocument::PartDocument, kDesignView,
                                               QVxViewRepSelection::GenerateFromTarget);
} // namespace

QVxViewRepFolderSelection::QVxViewRepFolderSelection(const QExAbsPath& path)
    : QVxBrowserSelection(SelectionTypeID(), MSG_DESIGN_VIEWS, path)
{
}

QVxViewRepFolderFilter::QVxViewRepFolderFilter() : ZOxTypeFilterItem(typeid(QVxViewRepFolderSelection), 0, true) {}

bool QVxViewRepFolderFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    return selection && selection->IsA<QVxViewRepFolderSelection>();
}

QVxViewRepSelection::QVxViewRepSelection(const TQuRef<ZOxDesignView>& view, const std::wstring& name,
                                         const QExAbsPath& path)
    : QVxBrowserSelection(SelectionTypeID(), MSG_DESIGN_VIEW, path), m_view(view), m_name(name)
{
}

bool QVxViewRepSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto view = DynamicCast<QVxViewRepSelection>(other);
    // The name is compared as well because the view may be empty. Two selections without a view
    // would otherwise be equal whatever they are called.
    return view && view->ViewRep() == ViewRep() && view->m_name == m_name;
}

bool QVxViewRepSelection::CanDelete() const
{
    if (IsSystem() || !GetBrowserPath().IsValid())
        return false;
    // One that is seen below a component belongs to another document than the browser.
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(GetBrowserPath().Entry());
    // The entry, the start of its path and the active document all have to agree. A view reached
    // through a component fails at the second comparison, and one in a browser that is not being
    // edited fails at the third.
    return document && document == KAxDocUtil::DocumentOf(GetBrowserPath().GetEntries().front()) &&
           document == KAxDocUtil::GetActiveServerDocument();
}

JAxResult QVxViewRepSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    const TQuRef<QExEntry> entry = GetBrowserPath().Entry();
    const auto* requests = TQu::StaticInterfaceSet().Find<QOxDesignViewRequests>(JAxGuidForQOxDesignViewRequests);
    // If the entry or the interface is missing, request keeps the value it came with and the
    // result is still the default one.
    if (entry && requests)
        request = requests->MakeDeleteRequest(entry->GetLabel());
    return {};
}

JAxResult QVxViewRepSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVxRenameDesignViewRequest>(m_view, name);
    return {};
}

KUxPathedObject QVxViewRepSelection::OnTarget() const
{
    TQuRef<TQuIDed> owner = m_view;
    // Any object of the database can serve as owner, since GenerateFromTarget asks it just for the
    // database. Without a view the first entry of the path takes that part.
    if (!owner && !GetBrowserPath().IsEmpty())
        owner = GetBrowserPath().GetEntries().front();
    if (!owner)
        return {};
    return {KUxPath(), MakeCounted<KUxStrIDObject>(m_name, owner, kDesignView)};
}

namespace {
// Of several forms of a part only the one that its document shows counts.
bool IsShown(const QExEntry& entry)
{
    const auto* part = dynamic_cast<const QIxPartEntry*>(&entry);
    if (!part || dynamic_cast<const QIxPartDocEntry*>(part))
        return true;
    const auto* util = TQu::StaticInterfaceSet().Find<QOxPartDocUtil>(JAxGuidForQOxPartDocUtil);
    // Without the interface no form counts as shown, and the search skips them all.
    return util && util->GetShownPart(*TQu::DatabaseOf(&entry)) == part->GetComponent();
}

// The first design view with the name below the path.
QExAbsPath FindDesignView(const QExAbsPath& path, const std::wstring& name)
{
    if (!IsShown(*path.Entry()))
        return {};
    const bool isFolder = bool(TQuRefCast<QIxViewRepFolderEntry>(path.Entry()));
    // Outside a folder each child is searched in turn, to any depth. Inside a view folder the
    // children are compared by kind and label and not entered, so a view in a folder nested there
    // is not found.
    for (const TQuRef<QExEntry>& child : std::vector(path.Entry()->GetChildren())) {
        QExAbsPath below = path;
        below.Push(child);
        if (!isFolder)
            below = FindDesignView(below, name);
        else if (!TQuRefCast<QIxViewRepEntry>(child) || child->GetLabel() != name)
            continue;
        if (!below.IsEmpty())
            return below;
    }
    return {};
}
} // namespace

JAxSelection* QVxViewRepSelection::GenerateFromTarget(KUxPathedObject object)
{
    const auto named = DynamicCast<KUxStrIDObject>(object.Object());
    const TQuDatabase* database = named ? named->Database() : nullptr;
    const QExDocManager* browser = database ? QExDocManager::Of(*database) : nullptr;
    // Only the browser of a part document is searched; for any other root there is no selection.
    if (!browser || !TQuRefCast<QIxPartDocEntry>(browser->GetRoot()))
        return nullptr;
    const QExAbsPath path = FindDesignView(QExAbsPath({browser->GetRoot()}), named->ID());
    return path.IsEmpty()
               ? nullptr
               : new QVxViewRepSelection(TQuRefCast<ZOxDesignView>(path.Entry()->GetObject()), named->ID(), path);
}
