// Shows the named styles of a document and of the style library, with all that is known of each.
#pragma once

#include "Control/Common/ResizableDlg.h"
#include "DebugCommands/Model/Resources.h"
#include "KU/Style.h"
#include "MFC/ComboBox.h"
#include "MFC/TreeCtrl.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Controls/ListCtrl.h"

class QVxDebugStylesCommand : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugStylesCommand(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

// The data of a row is the colour behind it.
class DebugStylesListCtrl : public ZOxListCtrl
{
protected:
    int DrawRow(CDC* dc, int row) override;
};

class DebugStylesDlg : public QVxResizableDlg
{
    DECLARE_MESSAGE_MAP()

public:
    explicit DebugStylesDlg(ZOxSceneDoc& document) : QVxResizableDlg(IDD_DEBUG_STYLES), m_document(document) {}

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void FillStyleFilterCombo();
    void FillCollectionTree();
    void SetUpColumns();
    void AddRow(const std::wstring& key, const std::wstring& value, COLORREF background);
    void ShowStyle(const ZOxStyle& style);
    TQuRef<ZOxStyle> GetSelectedStyle() const; // empty when a collection is selected

    void OnStyleFilterChanged();
    void OnTreeSelChanged(NMHDR* header, LRESULT* result);
    void OnExportStyle();

    ZOxSceneDoc& m_document;
    CComboBox m_filter;
    CTreeCtrl m_tree;
    DebugStylesListCtrl m_values;
    std::vector<TQuRef<ZOxStyle>> m_styles; // the data of their items in the tree count from 1
};
