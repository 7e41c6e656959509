// What the user types and chooses on the page of mass properties, and the text that he copies.
#include "Command/MassProperties/ComponentMassPropPage.h"
#include "Command/MassProperties/Resources.h"

#include "Bench.h"
#include "KU/MaterialStyle.h"
#include "Windows/Question.h"
#include "Windows/System/Clipboard.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/PlaceholderComponent.h"

namespace {
using State = VYxMassPropState;

// --- The text --------------------------------------------------------------------------------------------------------

// The lines with a mark, cut behind it and their first word; footnotes whole.
std::vector<std::string> GetMarked(const std::wstring& text)
{
    // Each line is returned from its first character that isn't a tab to just before its '\r':
    // "\t*Mass:\tm\r" becomes "*Mass:\tm".
    std::vector<std::string> marked;
    std::istringstream lines(ToUtf8(text));
    for (std::string line; std::getline(lines, line);) {
        EXPECT_TRUE(line.ends_with('\r')) << line;
        // The '\r' that even a blank line keeps gives this search something to find; a blank line
        // then fails the test below and is left out.
        const size_t mark = line.find_first_not_of('\t');
        // A footnote behind the first one begins with a space instead of a star, so that the texts
        // of both stand in one column.
        if (line[mark] == '*' || line[mark] == ' ')
            marked.push_back(line.substr(mark, line.size() - mark - 1));
    }
    return marked;
}

// One star marks a value that was overridden or counts something more, two stars mark the headings
// of what doesn't follow suit. The order counts too, as whole lists are compared.
TEST(MassPropText, MarksWhatIsntAsItWasComputed)
{
    const Bench bench;
    QVxMassPropUnitsFormatter texts;
    texts.mass = L"m";
    texts.area = L"a";
    texts.volume = L"v";
    // All five headings get their stars together, as soon as there is any footnote.
    const std::vector<std::string> headings{
        "**Center of gravity:", "**Moments of inertia about the center of gravity (negative integrals)",
        "**Moments of inertia about the origin (negative integrals)",
        "**Principal moments of inertia:", "**Radii of gyration:"};
    // Only the first of these footnotes has its star here. The texts on welds and quantities get
    // "*" in the cases where they come first, and a space where they come behind another.
    const std::string mass = "*Mass:\tm", area = "*Area:\ta", volume = "*Volume:\tv",
                      own = "*The value was overridden by the user, or follows from one that was.",
                      welds = "The value includes cosmetic welds.",
                      quantities = "The value uses the quantities of the bill of materials.",
                      several = "**These values don't include all that the marked ones do.";
    struct Case
    {
        State::EStatus mass, volume;
        bool hasWelds, usesQuantities;
        std::vector<std::string> values, footnotes;
    };
    // An overridden mass marks the mass alone, while welds or quantities mark the area and the
    // volume with it. With two reasons or more, the one general footnote takes the place of that
    // which names its reason.
    for (const Case& each : std::vector<Case>{
             {State::Computed, State::Computed, false, false, {}, {}},
             {State::Overridden,
              State::Computed,
              false,
              false,
              {mass},
              {own, "**These values go by the overridden mass or volume."}},
             {State::Derived,
              State::Overridden,
              false,
              false,
              {mass, volume},
              {own, "**These values go by the overridden mass or volume."}},
             {State::Computed,
              State::Computed,
              true,
              false,
              {mass, area, volume},
              {"*" + welds, "**These values don't include cosmetic welds."}},
             {State::Computed,
              State::Computed,
              false,
              true,
              {mass, area, volume},
              {"*" + quantities, "**These values don't use the quantities of the bill of materials."}},
             {State::Computed,
              State::Computed,
              true,
              true,
              {mass, area, volume},
              {"*" + welds, " " + quantities, several}},
             {State::Overridden,
              State::Computed,
              true,
              true,
              {mass, area, volume},
              {own, " " + welds, " " + quantities, several}},
         }) {
        State state;
        state.massStatus = each.mass;
        state.volumeStatus = each.volume;
        std::vector<std::string> expected = each.values;
        // Without a footnote the headings stay bare, so the first case expects an empty list.
        if (!each.footnotes.empty())
            expected.insert(expected.end(), headings.begin(), headings.end());
        expected.insert(expected.end(), each.footnotes.begin(), each.footnotes.end());
        EXPECT_EQ(GetMarked(texts.CreateClipboardString(L"Glass", &state, each.hasWelds, each.usesQuantities)),
                  expected);
    }
    // The error is a fraction and is told in percent with six decimals: 0.001 gives 0.100000%. The
    // trials below type such an ending behind a value.
    texts.volumeError = 0.001;
    EXPECT_EQ(texts.VolumeCalcPrecisionString(), L" (Error = 0.100000%)");
}

// --- The page --------------------------------------------------------------------------------------------------------

class TriedPage : public QVxComponentMassPropPage
{
public:
    using QVxComponentMassPropPage::QVxComponentMassPropPage;

    SmartPtr<ZOxChangeRequest> wrongRequest; // comes with the page's own

    BOOL OnApply() override
    {
        // The request goes to the sheet before those of the base class, so that both are carried
        // out, or fail, in the same Apply.
        if (wrongRequest)
            m_sheet->AddRequest(wrongRequest);
        return QVxComponentMassPropPage::OnApply();
    }
    std::wstring Get(int id) const
    {
        CString text;
        GetDlgItemText(id, text);
        return text;
    }
    void Set(int id, const wchar_t* text) { GetDlgItem(id)->SetWindowText(text); } // tells the page, as typing does
    // SendMessage returns only when the click has been handled, so a test can look at the result
    // in its next line.
    void Press(int id) { GetDlgItem(id)->SendMessage(BM_CLICK); }
    // SetCurSel doesn't notify the parent as a user's choice does, hence the call of the handler.
    // A name that isn't in the list would clear the selection.
    void Choose(const wchar_t* material)
    {
        m_materialBox.SetCurSel(m_materialBox.FindStringExact(-1, material));
        MaterialChanged();
    }
};

// Each test begins with a box of 4 x 3 x 2 cm, thus 24 cm^3 and 5200 mm^2, and a sheet with two
// pages on it. The tests type into the pages, press Apply, and compare what the database has with
// what the pages show.
class MassPropTrials : public testing::Test
{
protected:
    MassPropTrials()
    {
        bench.Play({"part", "box 0 0 0  4 3 2"});
        document = KAxDocUtil::GetActiveServerDocument();
        Open();
    }

    // Can be called again in a test: what was typed but not applied goes with the old pages.
    // Without a component the pages are about the document itself.
    void Open(const TQuRef<KYxComponentInstance>& component = {})
    {
        // The sheet has plain pointers to the pages, so it must go before they do.
        sheet.reset();
        pages.clear();
        sheet = std::make_unique<ZOxExtendPropSheet>(0, document, nullptr, L"Properties");
        for (int i = 0; i < 2; ++i) {
            pages.push_back(std::make_unique<TriedPage>(document, PkGeMatrix3d(), true, sheet.get(), true));
            pages.back()->SetCompDef(component);
            sheet->AddPage(pages.back().get());
        }
        // Create, unlike DoModal, comes back at once, so the test can work the sheet.
        sheet->Create(AfxGetMainWnd());
    }
    void Apply() { sheet->PressButton(PSBTN_APPLYNOW); }
    // The id 0 stands for the document itself; a component has its values under its own id. Masses
    // are stored in grams, volumes in cm^3.
    KYxMassOverrides::Values GetStored() const { return KYxMassOverrides::Get(document->GetTQuDb(), 0); }
    std::wstring GetMaterial() const { return ZOxMaterialStyle::GetActive(document->GetTQuDb())->GetStyleName(); }

    Bench bench;
    // Must be fetched again, and the pages opened anew, when a test turns to another document.
    ZOxSceneDoc* document;
    std::vector<std::unique_ptr<TriedPage>> pages; // outlive the sheet
    std::unique_ptr<ZOxExtendPropSheet> sheet;
};

// Each text is typed once as a mass and once as a volume, so that a text with the unit of the one
// is also seen to be refused as the other.
TEST_F(MassPropTrials, TakeMassesAndVolumesOnly)
{
    struct Case
    {
        const wchar_t* text;
        std::optional<double> mass, volume; // none: refused
    };
    // A bare number has the unit in which the document shows the value: 2 is 2 kg or 2000 g as a
    // mass, and 2 mm^3 or 0.002 cm^3 as a volume. Sums may mix units: 50 g + 1 kg is 1050 g. The
    // error behind a value is passed over: 300 mm^3 remains 0.3 cm^3.
    for (const Case& each : std::initializer_list<Case>{
             {L"2", 2000, 0.002}, // as the document tells them
             {L"50 g + 1 kg", 1050, {}},
             {L"2 cm^3", {}, 2},
             {L"5 mm", {}, {}},
             {L"-3", {}, {}},
             {L"heavy", {}, {}},
             {L"0.1 kg (Error = 0.100000%)", 100, {}},
             {L"300 mm^3 (Error = 0.100000%)", {}, 0.3},
         }) {
        for (const bool isMass : {true, false}) {
            const std::optional<double> expected = isMass ? each.mass : each.volume;
            const int id = isMass ? IDC_MASS_MASS : IDC_MASS_VOLUME;
            // The text of a refused case is still in its field, and would be refused again with
            // the next one.
            Open();
            pages[0]->Set(id, each.text);
            // The answer has to wait before Apply is pressed, as the question comes up within that
            // call.
            if (!expected)
                GiveAnswer(L"OK");
            Apply();
            const std::optional<double> stored = isMass ? GetStored().mass : GetStored().volume;
            // Must end the test when it fails, because the value is read from the optional below.
            ASSERT_EQ(stored.has_value(), expected.has_value()) << ToUtf8(each.text) << isMass;
            // A refused text stays for the user to mend. It made no step, so the undo at the end
            // of the loop is left out.
            if (!expected) {
                EXPECT_EQ(pages[0]->Get(id), each.text);
                continue;
            }
            EXPECT_NEAR(*stored, *expected, 1e-9) << ToUtf8(each.text);
            // Takes the override back; otherwise the next refused text would find this value still
            // stored.
            bench.Play({"undo"});
        }
    }
}

// A field with a wrong text keeps it through a new computation, and holds up Update, Copy and
// Apply until it is mended or emptied.
TEST_F(MassPropTrials, WhatIsWrongStaysUntilItIsMended)
{
    pages[0]->Set(IDC_MASS_MASS, L"5 mm");
    pages[0]->Set(IDC_MASS_VOLUME, L"7 kg");
    // The area is computed and shown all the same; only the wrong texts are left alone.
    pages[0]->Choose(L"Glass"); // computes anew
    EXPECT_EQ(pages[0]->Get(IDC_MASS_MASS), L"5 mm");
    EXPECT_EQ(pages[0]->Get(IDC_MASS_AREA), L"5200 mm^2");
    // Known contents, by which one sees that the refused Copy didn't touch the clipboard.
    SetClipboardText(L"before");
    for (const int button : {IDC_MASS_UPDATE, IDC_MASS_COPY}) {
        GiveAnswer(L"OK");
        pages[0]->Press(button);
    }
    EXPECT_EQ(GetClipboardText(), L"before");
    // An empty field means no override. The mass is in order now, but the volume still has a unit
    // of mass, so Apply must not store the new material either.
    pages[0]->Set(IDC_MASS_MASS, L"");
    GiveAnswer(L"OK");
    Apply();
    EXPECT_EQ(GetMaterial(), L"Generic") << "all or nothing";
    pages[0]->Set(IDC_MASS_VOLUME, L"48 cm^3");
    Apply();
    EXPECT_EQ(GetMaterial(), L"Glass");
    // Only what was typed is stored; the mass has no value of its own here.
    EXPECT_EQ(GetStored(), (KYxMassOverrides::Values{.volume = 48}));
    // Glass has 2.5 g/cm^3 in these trials: 48 cm^3 make 120 g.
    EXPECT_EQ(pages[0]->Get(IDC_MASS_MASS), L"0.12 kg") << "follows from the volume";

    // One undo is enough for both, as material and volume were stored in one step.
    bench.Play({"undo"});
    EXPECT_EQ(GetMaterial(), L"Generic");
    EXPECT_EQ(GetStored(), KYxMassOverrides::Values());
}

// When Apply fails, the page has to remember what was typed, so that a second Apply can store it
// without more typing.
TEST_F(MassPropTrials, AreForgottenOnlyOnceTheyAreStored)
{
    pages[0]->Set(IDC_MASS_MASS, L"1 kg");
    // Fails for its last argument, 9999. The mass of 1 kg that the page itself asks for mustn't be
    // stored then either.
    pages[0]->wrongRequest = MakeCounted<QVxOverrideMassVolumeReq>(document, YAZxPassiveOccPath(), 1, 1, 9999);
    GiveAnswer(L"OK"); // there is no such solid
    Apply();
    EXPECT_EQ(GetStored(), KYxMassOverrides::Values());
    // Nothing is typed between the two calls of Apply: the 1000 g come from what the page has
    // kept.
    pages[0]->wrongRequest = {};
    Apply();
    EXPECT_EQ(GetStored().mass, 1000);

    // Once stored, the values are no longer pending, so a further Apply adds no step to the list
    // of undo.
    const std::string steps = bench.Print("undo");
    Apply();
    EXPECT_EQ(bench.Print("undo"), steps) << "nothing is left to do";
}

TEST_F(MassPropTrials, PagesOfASheetShareTheMaterial)
{
    // A property page gets its window when it is first shown. The second page is visited once, so
    // that its fields can be read below.
    sheet->SetActivePage(1);
    sheet->SetActivePage(0);
    pages[0]->Choose(L"Titanium");
    EXPECT_EQ(pages[1]->Get(IDC_MASS_MATERIAL), L"Titanium");
    // The page that wasn't touched has computed anew as well: 24 cm^3 of titanium at 4.5 g/cm^3
    // make 108 g.
    EXPECT_EQ(pages[1]->Get(IDC_MASS_MASS), L"0.108 kg");
    // Until Apply the choice lives in the sheet alone, so Cancel leaves the document's material as
    // it was.
    sheet->PressButton(PSBTN_CANCEL);
    EXPECT_EQ(GetMaterial(), L"Generic");
}

TEST_F(MassPropTrials, ComponentsWithoutADocumentKeepTheirsInTheAssembly)
{
    // The assembly becomes the active document, hence the new pointer. The pages that the
    // constructor opened for the part are replaced by Open below.
    bench.Play({"assembly"});
    document = KAxDocUtil::GetActiveServerDocument();
    TQuDatabase& database = document->GetTQuDb();
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(database));
    for (const auto kind : {KYxPlaceholderComponent::Virtual, KYxPlaceholderComponent::Welds}) {
        const TQuRef<KYxComponentInstance> component = assembly->NewInstance(L"Grease", {});
        const auto placeholder = TQuNew<KYxPlaceholderComponent>(database.MainSegment(), kind);
        // The attribute is what makes this instance a placeholder; it also keeps the material that
        // is checked below.
        TQu::AddAttribute(*component, *placeholder);
        Open(component);
        pages[0]->Choose(L"Glass");
        pages[0]->Set(IDC_MASS_VOLUME, L"4 cm^3");
        // Update computes with what is typed, before anything is stored: 4 cm^3 of glass at 2.5
        // g/cm^3 make 10 g.
        pages[0]->Press(IDC_MASS_UPDATE);
        EXPECT_EQ(pages[0]->Get(IDC_MASS_MASS), L"0.01 kg");
        Apply();
        EXPECT_EQ(KYxMassOverrides::Get(database, component->GetId()), (KYxMassOverrides::Values{.volume = 4}));
        EXPECT_EQ(placeholder->GetMaterial().name, L"Glass");
        // The values belong to the component's id; under 0 there must be none, or the whole
        // assembly would have a volume of 4 cm^3.
        EXPECT_EQ(GetStored(), KYxMassOverrides::Values()) << "of the assembly itself";
    }
}

TEST_F(MassPropTrials, AreStoredAlsoWhereNothingCanBeComputed)
{
    // The assembly is closed and opened again before it is made lightweight, so that it comes from
    // its file.
    bench.Play({"save mass-light.qpk", "close", "assembly", "place mass-light.qpk 0 0 0 A", "save mass-light-asm.qmb",
                "close", "open mass-light-asm.qmb", "view iso", "command ID_TO_LIGHTWEIGHT_MODE"});
    document = KAxDocUtil::GetActiveServerDocument();
    Open();
    pages[0]->Set(IDC_MASS_MASS, L"5 kg");
    Apply(); // without a question
    // The typed mass needs no computed one beside it: 5 kg are stored as 5000 g and shown again as
    // typed.
    EXPECT_EQ(GetStored().mass, 5000);
    EXPECT_EQ(pages[0]->Get(IDC_MASS_MASS), L"5 kg");
}

TEST_F(MassPropTrials, StoredValuesCanBeRevertedAtOnce)
{
    EXPECT_EQ(pages[0]->GetMassVolumeOverrides(), 0);
    // Goes to the database past the page. The open page must see it nonetheless, so it can't rely
    // on what it read when it was made.
    KYxMassOverrides::Set(document->GetTQuDb(), 0, {.mass = 100, .volume = 10});
    EXPECT_EQ(pages[0]->GetMassVolumeOverrides(), State::Mass | State::Volume);
    // The flags choose what is dropped, here the mass and not the volume. It is stored without
    // Apply, as a step of its own that undo takes back.
    pages[0]->RevertMassVolume(true, false);
    EXPECT_EQ(GetStored(), (KYxMassOverrides::Values{.volume = 10}));
    EXPECT_EQ(pages[0]->GetMassVolumeOverrides(), State::Volume);
    bench.Play({"undo"});
    EXPECT_EQ(GetStored().mass, 100);
}
} // namespace
