// Text commands that list the model browser and the selection sets of the active document.
#include "JAxShared/TextCommand.h"
#include "KU/SelectionSetMgr.h"
#include "QE/Context.h"
#include "QE/DocManager.h"
#include "QvQeObjects/BrowserUtil.h"
#include "Windows/System/TypeName.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

namespace {
constexpr wchar_t kNoDocument[] = L"No active document available!";

// Writes one line for each visited entry. The depth grows before the first child and shrinks after
// the last, so siblings get the same indent.
class ExportBrowserTreeVisitor : public QExVisitor
{
public:
    explicit ExportBrowserTreeVisitor(std::wstring& output) : m_output(output) {}

    void Visit(const QExContext&, const TQuRef<QExEntry>& entry) override
    {
        // At depth 2 the line starts with 8 spaces, followed by the name from the meta object, two
        // spaces and the shown name in parentheses.
        m_output += std::wstring(4 * m_depth, L' ') + entry->GetMeta()->GetName() + L"  (" +
                    QExBrowserUtil::GetShownName(*entry) + L")\r\n";
    }
    void OnPreVisitFirstChild(const QExContext&, const TQuRef<QExEntry>&) override { ++m_depth; }
    void OnPostVisitLastChild(const QExContext&, const TQuRef<QExEntry>&) override { --m_depth; }

private:
    // Belongs to the caller and has to outlive the visitor.
    std::wstring& m_output;
    size_t m_depth = 0;
};

class QVxExportBrowserTreeTextCmd : public JAxTextCommand
{
public:
    QVxExportBrowserTreeTextCmd() : JAxTextCommand(L"ExportBrowser", L"Export the entire browser tree") {}

    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        const ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument();
        if (!document)
            return kNoDocument;
        std::wstring output;
        ExportBrowserTreeVisitor visitor(output);
        // A document without a browser gives an empty text, not an error message.
        if (const QExDocManager* const browser = QExDocManager::Of(document->GetTQuDb()))
            QExContext(browser->GetPathTranslator()).Traverse(visitor);
        return output;
    }
};
QVxExportBrowserTreeTextCmd s_exportBrowser;

class QVxExportSelSetTextCmd : public JAxTextCommand
{
public:
    QVxExportSelSetTextCmd()
        : JAxTextCommand(L"DumpSelSet", L"DumpSelSet [/all] - Print current pre selection set or all selection sets")
    {
    }

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        const ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument();
        if (!document)
            return kNoDocument;
        const ZOxSelectionSetMgr& sets = *document->GetSelectionSetMgr();
        // The set called Pre has to stay first, since the loop below recognizes it by its place in
        // this array. The array also holds a reference to each set while the text is written.
        const std::pair<const wchar_t*, SmartPtr<ZOxSelectionSet>> known[] = {
            {L"Pre", sets.GetPreSelectionSet()},
            {L"Preview", sets.GetPreviewSelectionSet()},
            {L"Draw", sets.GetDrawSelectionSet()},
            {L"Modifiler", sets.GetModifierSelectionSet()},
        };
        std::wstring output;
        // The binding refers to the array element itself, so comparing addresses finds the first
        // entry even if another one holds the same set. The others need the flag.
        for (const auto& [name, set] : known)
            if (&set == &known[0].second || parameters.HasFlag(L"all"))
                output += Describe(name, *set);
        // Compared with all of the known sets, including those that were not printed for lack of
        // the flag, so none of them turns up as unknown.
        for (const SmartPtr<ZOxSelectionSet>& set : sets.GetSelectionSets())
            if (std::ranges::none_of(known, [&](const auto& each) { return each.second == set; }))
                output += Describe(L"Unknown", *set);
        return output;
    }

private:
    static std::wstring Describe(const std::wstring& name, const ZOxSelectionSet& set)
    {
        std::wstring text = name + L" Selection Set has " + std::to_wstring(set.GetCount()) + L" selections\r\n";
        // typeid looks at the object and not at the pointer, so the line names the actual class of
        // the selection.
        for (const SmartPtr<ZOxSelection>& selection : set.GetSelections())
            text += GetTypeName(typeid(*selection)) + L"\r\n";
        return text;
    }
};
QVxExportSelSetTextCmd s_exportSelectionSets;
} // namespace
