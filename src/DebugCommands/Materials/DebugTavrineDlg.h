// Developers look into materials and appearances, compare two sources of them, and write them as XML.
#pragma once

#include "DebugCommands/Materials/TavrineCompareState.h"
#include "MFC/ComboBox.h"
#include "MFC/TreeCtrl.h"
#include "WJ/Dialog.h"
#include "ZOUI/Command/DocCmd.h"

#include <filesystem>
#include <optional>

class QVxDebugTavrineCommand : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugTavrineCommand(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

class DebugTavrineDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit DebugTavrineDlg(ZOxSceneDoc& document);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void AddEntry(std::wstring name, TavrineLibEntry::Source source);
    TavrineAssetType GetAssetType() const;

    // --- The tree of the library, or of what differs
    void Refresh();
    void ShowLibrary();
    void ShowComparison();
    std::optional<KUxXmlElement> GetXml(HTREEITEM item);
    void FillItem(HTREEITEM item, const KUxXmlElement& element);
    void OnItemSelected(NMHDR* header, LRESULT* result);

    void OnBaseChosen();
    void OnComparedChosen();
    void OnTypeChosen() { Refresh(); }
    void OnCompareClicked();

    // --- Files
    void OnContextMenu(CWnd* window, CPoint screen);
    void ExportItem(HTREEITEM item);
    void SaveCopy(KUxTavrineLib& library);
    void OnExportAll();
    void OnLoad();

    ZOxSceneDoc& m_document;
    std::vector<std::unique_ptr<TavrineLibEntry>> m_entries;
    TavrineCompareState m_comparison;
    bool m_compares = false;
    int m_baseIndex = -1, m_compareIndex = -1;

    CTreeCtrl m_libraryTree, m_xmlTree;
    CComboBox m_base, m_compared, m_type;
};
