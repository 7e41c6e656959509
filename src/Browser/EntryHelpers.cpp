// What a click on an entry of the model browser selects, for the classes of entries whose selections this library has.
#include "Browser/ReferenceFeatureSelection.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvQeObjects/ComponentEntry.h"
#include "QvQeObjects/SketchEntry.h"
#include "QvQeObjects/ViewRepEntry.h"
#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Selection/DocSelection.h"
#include "QvSrv/Selection/UCSSelection.h"
#include "QvSrv/Selection/WorkFeatureSelection.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Sketch/RigidSetSelection.h"
#include "Scene/Special/Browser/FolderSelection.h"
#include "Scene/Special/Browser/ModelStateSelection.h"
#include "Scene/Special/Browser/ViewRepSelection.h"
#include "ZOSrv/DocUtil.h"

namespace {
using Selection = SmartPtr<JAxSelection>;

// The function is called with the entry and its whole path, and answers the selection or null.
template <class Entry, class Make> class EntryHelper : public QVxBrowserHelper::QVxBrowserHelperInterface
{
public:
    explicit EntryHelper(Make make) : m_make(make) {}

    bool BuildSelection(Selection& selection, const TQuRef<QExEntry>& entry, const QExAbsPath& parent) const override
    {
        const auto known = TQuRefCast<Entry>(entry);
        QExAbsPath path = parent;
        path.Push(entry);
        Selection made = known ? m_make(known, path) : nullptr;
        if (!made)
            return false;
        selection = made;
        return Entry::_GetMeta() != QVxOriginFolderEntry::_GetMeta(); // which makes one and yet says no
    }

private:
    Make m_make;
};

template <class Entry, class Make> QVxBrowserHelper::Record Help(Make make)
{
    return {Entry::_GetMeta(), std::make_shared<EntryHelper<Entry, Make>>(make)};
}

template <class Entry, class Folder> QVxBrowserHelper::Record HelpFolder()
{
    return Help<Entry>(
        [](const TQuRef<Entry>&, const QExAbsPath& path) -> Selection { return MakeCounted<Folder>(path); });
}

VOxScenePath ComponentOf(QExAbsPath path)
{
    path.Pop();
    VOxScenePath component;
    QVxPathUtil::PathToPath(path, component);
    return component;
}

Selection SelectWorkFeature(const TQuRef<QVxCGEntry>& entry, const QExAbsPath& path)
{
    return QVxWorkFeatureSelection::Make(entry->Geometry(), ComponentOf(path));
}

Selection SelectUCS(const TQuRef<QVxUCSEntry>& entry, const QExAbsPath& path)
{
    return QVxUCSSelection::Make(TQuRefCast<KYxUCS>(entry->GetObject()), ComponentOf(path));
}

Selection SelectModelStatesFolder(const TQuRef<QVxModelStatesFolderEntry>&, const QExAbsPath& path)
{
    const auto table = QVxPartDeselUtil::FindDeselTable(KAxDocUtil::DocumentOf(path.GetEntries().front()));
    if (table && !(table->GetStatus() & KYxDeselTable::kIsEditable))
        return nullptr;
    return MakeCounted<QVxModelStatesFolderSelection>(path);
}

Selection SelectModelState(const TQuRef<QVxModelStateEntry>& entry, const QExAbsPath& path)
{
    return MakeCounted<QVxModelStateSelection>(path, entry);
}

Selection SelectDesignView(const TQuRef<QIxViewRepEntry>& entry, const QExAbsPath& path)
{
    return MakeCounted<QVxViewRepSelection>(TQuRefCast<ZOxDesignView>(entry->GetObject()), entry->GetLabel(), path);
}

Selection SelectEnd(const TQuRef<QIxEndOfComputeEntry>& entry, const QExAbsPath& path)
{
    return MakeCounted<QIxStopNodeSelection>(entry->GetStopNode(), path);
}

Selection SelectReference(const TQuRef<QVxReferenceFeatureEntry>& entry, const QExAbsPath& path)
{
    return MakeCounted<QVxRFSelection>(path, entry->GetLabel(), entry->Feature(), entry);
}

Selection SelectBlocksFolder(const TQuRef<QVxSketchRigidSetDefsFolderEntry>& entry, const QExAbsPath& path)
{
    return MakeCounted<QVxSketchRigidSetDefsFolderSelection>(entry->GetFolder(), path);
}

Selection Select3DPrint(const TQuRef<JUx3DPrinterDocEntry>& entry, const QExAbsPath& path)
{
    return MakeCounted<QVx3DPrinterDocSelection>(entry->Get3DPrinterMgr(), path);
}

// At the top the whole document.
template <class Entry> Selection SelectDocument(const TQuRef<Entry>&, const QExAbsPath& path)
{
    VOxScenePath component;
    return QVxPathUtil::PathToPath(path, component) ? MakeCounted<QVxDocSelection>(component) : nullptr;
}

// Registered as long as the library is loaded.
class EntryHelpers
{
public:
    EntryHelpers() { QVxBrowserHelper::RegisterBrowserHelper(m_table); }
    EntryHelpers(const EntryHelpers&) = delete;
    EntryHelpers& operator=(const EntryHelpers&) = delete;
    ~EntryHelpers() { QVxBrowserHelper::UnregisterBrowserHelper(m_table); }

private:
    const QVxBrowserHelper::Table m_table{
        Help<QVxCGEntry>(&SelectWorkFeature),
        HelpFolder<QVxOriginFolderEntry, QVxOriginFolderSelection>(),
        Help<QVxUCSEntry>(&SelectUCS),
        Help<QVxSketchRigidSetDefsFolderEntry>(&SelectBlocksFolder),
        Help<QVxReferenceFeatureEntry>(&SelectReference),
        Help<JUx3DPrinterDocEntry>(&Select3DPrint),
        Help<QVxModelStatesFolderEntry>(&SelectModelStatesFolder),
        Help<QVxModelStateEntry>(&SelectModelState),
        HelpFolder<QVxRepresentationFolderEntry, QVxRepresentationFolderSelection>(),
        HelpFolder<QIxViewRepFolderEntry, QVxViewRepFolderSelection>(),
        Help<QIxViewRepEntry>(&SelectDesignView),
        Help<QVxComponentEntry>(&SelectDocument<QVxComponentEntry>),
        Help<QIxPartDocEntry>(&SelectDocument<QIxPartDocEntry>),
        Help<QIxEndOfComputeEntry>(&SelectEnd),
    };
};
const EntryHelpers s_helpers;
} // namespace
