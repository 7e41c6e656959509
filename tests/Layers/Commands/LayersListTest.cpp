// The list in which the user edits the layers of a drawing.
#include "Hands.h"
#include "Layers/Commands/LayersListCtrl.h"
#include "Layers/Commands/Resources.h"
#include "LoadedLibrary.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "Util/StyleListSource.h"
#include "Workbench.h"
#include "ZOSrv/TranscriptMgr.h"
#include "Ze/StandardStyle.h"
#include "tqu/TxnMgr.h"

namespace {
using testing::ElementsAre;
using List = QVxLayersListCtrl;

// A page with nothing but the list. It stands in for the styles editor too.
class Page : public CWnd, public QVxLayersListHost, public QVxStyleListSource
{
    // Brings WM_CLOSE to OnClose, which counts it. The default handling would destroy the window
    // in the middle of a test.
    DECLARE_MESSAGE_MAP()

public:
    // Builds the whole page at once: its window, the list in it and a first request. The list
    // reads the drawing here, so the styles have to exist before.
    explicit Page(ZOxSceneDoc* document) : m_document(document), list(document)
    {
        CreateEx(0, AfxRegisterWndClass(0), L"Page", WS_POPUP | WS_VISIBLE, CRect(0, 0, 640, 300), nullptr, 0);
        list.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | LVS_REPORT, {0, 0, 620, 200}, this, 5);
        Start();
        PumpMessages();
    }
    // Closes the window while the list member is still alive, as its window is a child of this
    // one.
    ~Page() override { DestroyWindow(); }

    // Begins a new round of edits. The list gets the empty request first and is filled afterwards,
    // so it shows the drawing without any pending edits.
    void Start()
    {
        request = QVxCompositeRequests::CreateEditLayersCompositeRequest();
        list.SetRequest(request);
        list.Refresh();
    }
    JAxResult Apply()
    {
        // Text that is still being typed enters the request this way; without it the last edit
        // would be missing.
        list.EndEditCell();
        const JAxResult result = m_document->ProcessChangeRequest(*request);
        // The processed request is spent, so the list continues with a new one. The result was
        // kept before that.
        Start();
        return result;
    }
    // In the order on the screen, which includes the empty last row where the user adds a layer.
    std::vector<std::wstring> Names() const
    {
        std::vector<std::wstring> names;
        for (int row = 0; row < list.GetItemCount(); ++row)
            names.push_back(list.GetItemText(row, List::Name));
        return names;
    }
    // Compares case exactly and gives the row count for a name that isn't shown. The empty name
    // finds the row for adding.
    int RowOf(const wchar_t* name) const
    {
        const std::vector<std::wstring> names = Names();
        return int(std::ranges::find(names, name) - names.begin());
    }
    // Takes the height from the row and the horizontal place from the column header. The two fit
    // together as long as the list isn't scrolled sideways.
    CPoint Middle(int row, int column) const
    {
        CRect cell, header;
        list.GetItemRect(row, cell, LVIR_BOUNDS);
        list.GetHeaderCtrl()->GetItemRect(column, header);
        return {header.CenterPoint().x, cell.CenterPoint().y};
    }
    // Finds the row by name at the time of the click, since sorting, adding and renaming move
    // rows. With Ctrl held it extends the selection.
    void ClickCell(const wchar_t* name, int column, std::initializer_list<int> heldKeys = {})
    {
        Click(list, Middle(RowOf(name), column), heldKeys);
    }

    bool AddToStandard() const override { return addsToStandard; }
    void NewLayerAdded() override {}
    ZOxSceneDoc* GetDocument() const override { return m_document; }
    void GetStyleList(const TQuRef<ZOxStylesCollection>& collection,
                      std::vector<TQuRef<ZOxStyle>>& styles) const override
    {
        styles = collection->GetAllStyles(StylesOfDocument);
    }
    void OnClose() { ++closes; }

private:
    ZOxSceneDoc* m_document;

public:
    List list;
    // Holds the edits until Apply. Tests look into it to see that nothing was queued.
    SmartPtr<ZOxCompositChangeRequest> request;
    bool addsToStandard = true;
    int closes = 0;
};

BEGIN_MESSAGE_MAP(Page, CWnd)
ON_WM_CLOSE()
END_MESSAGE_MAP()

class LayersList : public Workbench
{
protected:
    LayersList()
    {
        const TQuRef<ZOxStyle> metric = Collection("Standards").AddStyle(L"Metric");
        // The weights are in centimetres: the 0.05 of the layers below shows in the list as "0.5
        // mm".
        TQuRefCast<ZExStandardStyle>(metric)->SetData({.lineWeights = {0.025, 0.05, 0.1}});
        Collection("Standards").SetDefaultStyle(metric);
        for (const wchar_t* name : {L"Visible", L"Hidden", L"Axes"})
            TQuRefCast<KUxLayerStyle>(Collection("Layers").AddStyle(name))->SetData({.weight = 0.05});
        // Comes last, because the list fills itself from the layers and the standard when the page
        // is made.
        page = std::make_unique<Page>(drawing);
    }

    ZOxStylesCollection& Collection(const char* name) const
    {
        return *KUxStylesManager::Of(drawing->GetTQuDb()).GetStylesCollection(name);
    }
    KUxLayerData Get(const wchar_t* name) const
    {
        const auto layer = TQuRefCast<KUxLayerStyle>(Collection("Layers").GetStyleByName(name, StylesOfDocument));
        // A weight of -1 marks a missing layer, so a comparison with real data fails instead of
        // crashing.
        return layer ? layer->GetData() : KUxLayerData{.weight = -1};
    }
    // In the order of the collection, where new layers come last, unlike the sorted order that
    // Names gives.
    std::vector<std::wstring> Layers() const
    {
        std::vector<std::wstring> names;
        for (const TQuRef<ZOxStyle>& style : Collection("Layers").GetAllStyles(StylesOfDocument))
            names.push_back(style->GetStyleName());
        return names;
    }

    LoadedLibrary library;
    ZOxSceneDoc* drawing = app.NewDocument(QOxDocument::DrawingDocument);
    // A pointer, so that the page can be made after the styles and replaced within a test. As the
    // last member it goes first, before the library.
    std::unique_ptr<Page> page;
};

TEST_F(LayersList, AddsLayersLikeTheActiveOneInOneStep)
{
    EXPECT_THAT(page->Names(), ElementsAre(L"Axes", L"Hidden", L"Visible", L""));
    const size_t steps = TQuTxnMgr::GetDoneTxns(&drawing->GetTQuDb()).size();
    // Makes Hidden the active layer, and the new one takes its properties from it.
    page->ClickCell(L"Hidden", List::Name);
    page->ClickCell(L"", List::Name);
    EXPECT_TRUE(page->list.IsEditing());
    // The spaces around the name are dropped: the layer ends up as "Centre".
    Type(L" Centre ");
    Press({VK_RETURN});
    page->ClickCell(L"", List::Name);
    // Enter without typing accepts the suggested name. Centre is active by now, so that is "Copy 1
    // of Centre".
    Press({VK_RETURN});
    page->ClickCell(L"Axes", List::Name);
    page->ClickCell(L"", List::Name);
    // Esc ends the typing but doesn't take back the new layer, which keeps its suggested name
    // "Copy 1 of Axes".
    Press({VK_ESCAPE});
    EXPECT_TRUE(page->list.IsAddRequestQueued());
    ASSERT_TRUE(page->Apply().IsOk());
    EXPECT_THAT(Layers(),
                ElementsAre(L"Visible", L"Hidden", L"Axes", L"Centre", L"Copy 1 of Centre", L"Copy 1 of Axes"));
    EXPECT_EQ(Get(L"Centre"), Get(L"Hidden"));
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns(&drawing->GetTQuDb()).size(), steps + 1);
    // The three added layers are entered in the standard, because the page answers yes to
    // AddToStandard.
    EXPECT_EQ(ZExStandardManager::GetCurrentStandardStyle(*drawing)->GetStyleList("Layers").size(), 3u);
}

TEST_F(LayersList, EditsAllSelectedLayersAtOnce)
{
    page->ClickCell(L"Axes", List::Name);
    page->ClickCell(L"Visible", List::Name, {VK_CONTROL});
    // Clicks a cell of one selected row, finishes the edit, applies it and expects the value in
    // both selected layers. Hidden isn't selected and must differ, which also shows that the
    // expected value isn't just the default.
    const auto applies = [&](int column, const std::function<void()>& edit, auto KUxLayerData::* member,
                             auto expected) {
        page->ClickCell(L"Visible", column);
        edit();
        EXPECT_EQ(page->list.GetSelectedCount(), 2u) << column;
        EXPECT_TRUE(page->Apply().IsOk());
        EXPECT_EQ(Get(L"Axes").*member, expected) << column;
        EXPECT_EQ(Get(L"Visible").*member, expected) << column;
        EXPECT_NE(Get(L"Hidden").*member, expected) << column;
        // Applying refills the list, so the two layers are selected again for the next column.
        page->ClickCell(L"Axes", List::Name);
        page->ClickCell(L"Visible", List::Name, {VK_CONTROL});
    };
    applies(List::OnOff, [] {}, &KUxLayerData::isVisible, false);
    // The click and the two spaces turn the value three times: from true to false, to true and to
    // false again.
    applies(List::Plot, [] { Press({VK_SPACE, VK_SPACE}); }, &KUxLayerData::isPrinted, false);
    applies(List::ScaleByLineWeight, [] {}, &KUxLayerData::scalesByWeight, true);
    // Prepared beforehand, because the click on the colour cell asks at once.
    GiveAnswer(L"Automatic");
    applies(List::Color, [] {}, &KUxLayerData::color, JOxColor::specialColor2);
    applies(List::LineType, [] { Press({VK_DOWN, VK_RETURN}); }, &KUxLayerData::lineType, uint32_t(EDashedPattern));
    // 1 mm is 0.1 cm, one of the weights that the standard offers.
    applies(List::LineWeight, [] { Type(L"1 mm"); }, &KUxLayerData::weight, 0.1);
}

TEST_F(LayersList, LeavesLayersAloneWhenAnEditIsTakenBackOrUnreadable)
{
    const KUxLayerData before = Get(L"Hidden");
    page->ClickCell(L"Hidden", List::OnOff);
    // The click has already switched the layer, so this Esc takes the switch back and doesn't
    // reach the host.
    Press({VK_ESCAPE});
    EXPECT_FALSE(page->list.IsEditing());
    EXPECT_EQ(page->closes, 0);
    page->ClickCell(L"Hidden", List::LineWeight);
    Type(L"2 mm thick");
    // Ending the edit complains about the text, so the answer has to be there before EndEditCell.
    GiveAnswer(L"OK");
    page->list.EndEditCell();
    EXPECT_EQ(page->list.GetItemText(page->RowOf(L"Hidden"), List::LineWeight), L"0.5 mm");
    // Neither the cancelled switch nor the unreadable weight may leave a change behind, or an
    // Apply would make an empty undo step.
    EXPECT_TRUE(page->request->IsEmpty());
    EXPECT_EQ(Get(L"Hidden"), before);
    Press({VK_ESCAPE});
    EXPECT_EQ(page->closes, 1) << "now it is meant for the styles editor";
}

TEST_F(LayersList, RefusesNamesThatAreTaken)
{
    page->ClickCell(L"Hidden", List::Name);
    page->ClickCell(L"", List::Name);
    // Left without Enter: the next edit that begins has to finish this one and queue the layer.
    Type(L"Centre");
    const auto rename = [&](const wchar_t* from, const wchar_t* to) {
        TakeQuestions();
        page->list.BeginEditCell(page->RowOf(from), List::Name);
        Type(to);
        GiveAnswer(L"OK");
        Press({VK_RETURN});
        // A refusal shows a question, which uses up the prepared answer. If the answer is still
        // there, the name was accepted.
        const bool isRefused = !HasAnswers();
        ResetQuestions();
        // After a refusal the old name is still in the list, and after a success it is gone. This
        // works for "VISIBLE" too, since RowOf heeds case.
        EXPECT_EQ(page->RowOf(from) < page->list.GetItemCount(), isRefused) << to;
        return !isRefused;
    };
    EXPECT_FALSE(rename(L"Visible", L"hidden"));
    EXPECT_FALSE(rename(L"Visible", L"centre")) << "it isn't there yet, but will be";
    EXPECT_FALSE(rename(L"Visible", L"  "));
    // A layer doesn't collide with itself, so a change of case alone is allowed.
    EXPECT_TRUE(rename(L"Visible", L"VISIBLE"));
    EXPECT_TRUE(rename(L"Hidden", L"Edges"));
    EXPECT_TRUE(rename(L"VISIBLE", L"Hidden")) << "the name has become free";
    ASSERT_TRUE(page->Apply().IsOk());
    // Renamed layers keep their places: the first, once Visible, is now Hidden, and the second,
    // once Hidden, is Edges.
    EXPECT_THAT(Layers(), ElementsAre(L"Hidden", L"Edges", L"Axes", L"Centre"));
}

TEST_F(LayersList, RemembersHowItIsSorted)
{
    TQuRefCast<KUxLayerStyle>(Collection("Layers").GetStyleByName(L"Hidden"))->SetData({.color = {1, 0, 0, 1}});
    // The colour was set behind the list's back, so it has to read the layers again.
    page->Start();
    const auto clickHeader = [&](int column) {
        CRect title;
        page->list.GetHeaderCtrl()->GetItemRect(column, title);
        Click(*page->list.GetHeaderCtrl(), title.CenterPoint());
    };
    clickHeader(List::Color);
    EXPECT_THAT(page->Names(), ElementsAre(L"Hidden", L"Visible", L"Axes", L""));
    clickHeader(List::Color);
    // The second click turns the order round, but the empty row for adding stays at the end.
    EXPECT_THAT(page->Names(), ElementsAre(L"Axes", L"Visible", L"Hidden", L""));
    page->list.SetColumnWidth(List::Name, 177);
    // The old page has to go before the new one is made. Assigning directly would build the new
    // list first, before the old one had a chance to save its order and widths.
    page.reset();
    page = std::make_unique<Page>(drawing);
    EXPECT_THAT(page->Names(), ElementsAre(L"Axes", L"Visible", L"Hidden", L""));
    EXPECT_EQ(page->list.GetColumnWidth(List::Name), 177);
}

} // namespace
