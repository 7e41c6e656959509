// Lists of styles in dialogs, inside the styles editor and elsewhere.
#include "KU/StylesManager.h"
#include "LoadedLibrary.h"
#include "MFC/ComboBox.h"
#include "Util/StandardUIUtil.h"
#include "Util/StyleListSource.h"
#include "Windows/Question.h"
#include "Workbench.h"

namespace {
using testing::ElementsAre;

// Names the collection that the fixture fills and the lists are read from.
constexpr char kTexts[] = "TextStyles";

// Offers the styles of its own document, the last one first.
class Editor : public CWnd, public QVxStyleListSource
{
public:
    // The document is borrowed and must outlive the editor.
    explicit Editor(ZOxSceneDoc* document) : m_document(document) {}
    ~Editor() override { DestroyWindow(); }

    ZOxSceneDoc* GetDocument() const override { return m_document; }
    // Turns the order round so that a list taken from here differs from the one the document gives
    // by itself.
    void GetStyleList(const TQuRef<ZOxStylesCollection>& collection,
                      std::vector<TQuRef<ZOxStyle>>& styles) const override
    {
        styles = collection->GetAllStyles(StylesOfDocument);
        std::ranges::reverse(styles);
    }

private:
    ZOxSceneDoc* m_document;
};

// Gives the part four text styles and puts an empty combo box into the main frame, outside any
// editor.
class StyleLists : public Workbench
{
protected:
    StyleLists()
    {
        // "Note large" comes before "Note" on purpose: a search by the beginning alone would stop
        // at the longer name.
        for (const wchar_t* name : {L"plain", L"Title", L"Note large", L"Note"})
            Collection(*part).AddStyle(name);
        combo.Create(WS_CHILD | CBS_DROPDOWNLIST, {0, 0, 100, 100}, frame, 5);
    }

    static ZOxStylesCollection& Collection(ZOxSceneDoc& document)
    {
        return *KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(kTexts);
    }
    // Reads the entries back from the control, in the order it shows them.
    static std::vector<std::wstring> Entries(const CComboBox& box)
    {
        std::vector<std::wstring> texts;
        for (int i = 0; i < box.GetCount(); ++i) {
            CString text;
            box.GetLBText(i, text);
            texts.push_back(text);
        }
        return texts;
    }
    // Without a selection the index is negative and must not be used to look up an entry.
    std::wstring Selected() const { return combo.GetCurSel() < 0 ? L"" : Entries(combo)[combo.GetCurSel()]; }

    LoadedLibrary library;
    CComboBox combo;
};

TEST_F(StyleLists, ListWhatTheDocumentHasOrTheEditorOffers)
{
    std::vector<TQuRef<ZOxStyle>> styles;
    EXPECT_TRUE(QVxStandardUIUtil::GetStyleList(frame, kTexts, styles));
    std::vector<std::wstring> names;
    for (const TQuRef<ZOxStyle>& style : styles)
        names.push_back(style->GetStyleName());
    // Sorted by character code, so capitals come before small letters and "plain" is last.
    EXPECT_THAT(names, ElementsAre(L"Note", L"Note large", L"Title", L"plain"));
    // A collection that doesn't exist is reported by the result.
    EXPECT_FALSE(QVxStandardUIUtil::GetStyleList(frame, "Nothing", styles));
    QVxStandardUIUtil::FillStyleCombo(combo, kTexts, true);
    // The box has the styles in the order they were added, not in the sorted one above.
    EXPECT_THAT(Entries(combo), ElementsAre(L"plain", L"Title", L"Note large", L"Note"));

    ZOxSceneDoc* const other = app.NewDocument(QOxDocument::DrawingDocument);
    for (const wchar_t* name : {L"A", L"B"})
        Collection(*other).AddStyle(name);
    // The box below is a child of this window. That is how its list comes from the editor and not
    // from the part, whose styles have other names.
    Editor editor(other);
    editor.CreateEx(0, AfxRegisterWndClass(0), L"Editor", WS_POPUP, CRect(0, 0, 200, 200), nullptr, 0);
    CComboBox inside;
    inside.Create(WS_CHILD | CBS_DROPDOWNLIST, {0, 0, 100, 100}, &editor, 5);
    inside.AddString(L"None");
    // With false the entry that is already there stays in front of the styles.
    QVxStandardUIUtil::FillStyleCombo(inside, kTexts, false);
    EXPECT_THAT(Entries(inside), ElementsAre(L"None", L"B", L"A"));
}

TEST_F(StyleLists, SelectAStyleOrTheFirstOneInstead)
{
    QVxStandardUIUtil::FillStyleCombo(combo, kTexts, true);
    // Added after the box was filled, so the document has this style and the box doesn't.
    Collection(*part).AddStyle(L"Later");
    // The cases run in this order on the same box, and each starts with the selection the previous
    // one left. So "Title" in the third case is what the second one selected: a failed search
    // without the fallback changes nothing.
    const struct
    {
        const wchar_t* name;
        bool fallBack;
        bool result;
        const wchar_t* selected;
        size_t questions;
    } cases[] = {
        {L"note", false, true, L"Note", 0},     // not the longer one before it
        {L"tit", true, true, L"Title", 0},      // the beginning is enough
        {L"later", false, false, L"Title", 0},  // the box doesn't have it
        {L"later", true, true, L"Later", 0},    // the document does
        {L"Missing", true, false, L"plain", 1}, // tells which one is used instead
    };
    for (const auto& each : cases) {
        // An answer is queued just where a message is expected, so none is left over for the next
        // case.
        if (each.questions)
            GiveAnswer(L"OK");
        EXPECT_EQ(QVxStandardUIUtil::SelectStyleInCombo(combo, kTexts, each.name, each.fallBack), each.result)
            << each.name;
        EXPECT_EQ(Selected(), each.selected) << each.name;
        EXPECT_EQ(TakeQuestions().size(), each.questions) << each.name;
    }
}

} // namespace
