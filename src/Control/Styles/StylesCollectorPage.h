// Lists all styles of a collection as the styles editor does: where each one is, whether it is used and whether it has
// changed. What the user does from the context menu is done to all selected styles.
#pragma once

#include "Control/Styles/CollectorListCtrl.h"
#include "Control/Styles/StylesPropertyPage.h"
#include "KU/StylesManager.h"

class CMenu;
class ZOxSceneDoc;

struct QVxDlgStyleItem
{
    TQuRef<ZOxStyle> style;
    bool isInStandard = false;  // as the user has chosen
    bool wasInStandard = false; // as the document has it
};

class QVxStylesCollectorPage : public QVxStylesPropertyPage
{
    DECLARE_DYNAMIC(QVxStylesCollectorPage)
    DECLARE_MESSAGE_MAP()

public:
    QVxStylesCollectorPage(const TQuRef<ZOxStylesCollection>& collection, ZOxSceneDoc* document);

    void AllowActivation(bool allow) { m_isActivationAllowed = allow; }
    std::vector<QVxDlgStyleItem>& GetItems() { return m_items; }
    void RefreshList(); // forgets the selection

    BOOL OnInitDialog() override;
    bool IsDirty() const override { return false; }
    void OnRefreshDialog() override { RefreshList(); }

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    using Styles = std::vector<TQuRef<ZOxStyle>>;

    void AddRow(size_t item);
    TQuRef<ZOxStyle> GetStyleOf(int row) const; // empty when there is none
    Styles GetSelectedStyles() const;
    void PrepareMenu(CMenu& menu, const TQuRef<ZOxStyle>& clicked) const;
    void Conclude(const JAxResult& result); // shows what a change has done

    void OnContextMenu(NMITEMACTIVATE* click, LRESULT* result);
    void OnDblClickList(NMITEMACTIVATE* click, LRESULT* result);
    void OnSize(UINT type, int width, int height);
    void OnActiveStyle();
    void OnEditStyle();
    void OnCacheLocalStyle();
    void OnSaveToGlobalStyle();
    void OnUpdateStyle();
    template <class Dialog> void RunLibraryDialog();
    void OnReplaceStyle();
    void OnPurgeStyle() { PurgeSelectedStyles(false); }
    void OnPurgeStylePlus();
    void PurgeSelectedStyles(bool withSubStyles);
    void OnExportStyleDefinition();

    const TQuRef<ZOxStylesCollection> m_collection;
    ZOxSceneDoc* const m_document;
    bool m_isActivationAllowed = false;
    std::vector<QVxDlgStyleItem> m_items; // a row's data is the index
    QVxCollectorListCtrl m_list;
};
