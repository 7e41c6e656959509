// What dumps ask about each document.
#include "Areas.h"
#include "Interfaces/DebugUtil.h"
#include "QE/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/DockableWindowManager.h"

namespace {
class ModelPane : public ZOxBrowserPane
{
public:
    explicit ModelPane(const TQuRef<QExEntry>& root) : m_root(root) {}

    std::wstring GetName() const override { return L"Model"; }
    std::wstring InternalName() const override { return L"model"; }
    // The pane is looked up at each call, by the same name that InternalName gives, so the answer
    // follows what the user does. A pane that does not exist counts as hidden.
    bool Hidden() const override
    {
        const QojDockablePane* const pane = ZOxDockableWindowManager::GetDockableWindowByInternalName(InternalName());
        return !pane || !pane->IsShown();
    }
    TQuDumpRef GetContent() const override { return m_root; }

private:
    TQuRef<QExEntry> m_root;
};

// Both last as long as the document's commands.
class DebugUtil : public ZOxDocCommandGroup, public QVxQOxDebugUtil
{
public:
    explicit DebugUtil(ZOxSceneDoc* document)
        : ZOxDocCommandGroup(document), QVxQOxDebugUtil(document->GetTQuDb()), m_panes(document->GetTQuDb())
    {
    }

private:
    // Bound to the document's database under the GUID of the browser controls. It keeps only a
    // plain pointer to that database, which must outlive it.
    class Panes : public QOxBrowserControls, public TQuInterface
    {
    public:
        explicit Panes(TQuDatabase& database)
            : TQuInterface(database, JAxGuidForQOxBrowserControls), m_database(&database)
        {
        }
        std::vector<SmartPtr<ZOxBrowserPane>> GetPanes() const override
        {
            const QExDocManager* const browser = QExDocManager::Of(*m_database);
            // The list has one entry in either case. Without a document manager that entry is
            // null, so the size of the list does not tell whether there is a model pane.
            return {browser ? MakeCounted<ModelPane>(browser->GetRoot()) : nullptr};
        }

    private:
        const TQuDatabase* m_database;
    } m_panes;
};

const CommandArea s_debugUtils([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<DebugUtil>(document));
});
} // namespace
