// The page of mass properties in its sheet.
#include "Command/MassProperties/CompDefMassPropPage.h"
#include "Command/MassProperties/ComponentMassPropPage.h"
#include "Command/MassProperties/Resources.h"

#include "Bench.h"
#include "MFC/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

namespace {
using State = VYxMassPropState;

std::wstring TextOf(const CWnd& window, int id)
{
    CString text;
    window.GetDescendantWindow(id)->GetWindowText(text);
    return text;
}

bool IsEnabled(const CWnd& page, int id)
{
    return page.GetDlgItem(id)->IsWindowEnabled();
}

class OpenedPage : public QVxComponentMassPropPage
{
public:
    using QVxComponentMassPropPage::QVxComponentMassPropPage;

    void Check(std::initializer_list<const wchar_t*> solids) // and closes the list
    {
        for (int i = 0; i < m_solidsBox.GetCount(); ++i) {
            CString name;
            m_solidsBox.GetLBText(i, name);
            m_solidsBox.SetCheck(i, std::ranges::count(solids, name) > 0);
        }
        SolidChanged();
    }
    std::vector<std::wstring> GetSolids() const
    {
        std::vector<std::wstring> names;
        for (int i = 0; i < m_solidsBox.GetCount(); ++i) {
            CString name;
            m_solidsBox.GetLBText(i, name);
            names.push_back(m_solidsBox.GetCheck(i) ? std::wstring(name) : L"(" + name + L")");
        }
        return names;
    }
    void ChooseAccuracy(int level)
    {
        SetCurAccuracy(level);
        AccuracyChanged();
    }
    void Tick(UINT id)
    {
        CheckDlgButton(int(id), !IsDlgButtonChecked(int(id)));
        SendMessage(WM_COMMAND, id, LPARAM(GetDlgItem(int(id))->m_hWnd));
    }
    void Press(UINT id) { GetDlgItem(int(id))->SendMessage(BM_CLICK); }
    const State& GetState() const { return m_state; }
    void PaintNow()
    {
        Invalidate();
        UpdateWindow();
    }
};

// Two solids, of which the second one is first by its name.
class MassPropPage : public testing::Test
{
protected:
    MassPropPage()
    {
        bench.Play({"part", "box 0 0 0  4 3 2", "sphere 10 0 0  1"});
        document = KAxDocUtil::GetActiveServerDocument();
        const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
        part->GetBodies().at(0)->Rename(L"Block");
        part->GetBodies().at(1)->Rename(L"Ball");
    }
    ~MassPropPage() override { sheet.reset(); }

    void Open()
    {
        page.reset();
        sheet = std::make_unique<ZOxExtendPropSheet>(0, document, nullptr, L"Properties");
        page = std::make_unique<OpenedPage>(document, PkGeMatrix3d(), true, sheet.get(), true);
        sheet->AddPage(page.get());
        sheet->Create(AfxGetMainWnd());
    }

    Bench bench;
    ZOxSceneDoc* document;
    std::unique_ptr<ZOxExtendPropSheet> sheet;
    std::unique_ptr<OpenedPage> page;
};

TEST_F(MassPropPage, MeasuresTheSolidsThatAreChosen)
{
    using testing::ElementsAre;
    Open();
    EXPECT_THAT(page->GetSolids(), ElementsAre(L"The whole part", L"Ball", L"Block"));
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"N/A");
    EXPECT_EQ(TextOf(*page, IDC_MASS_DENSITY), L"1 g/cm^3");

    page->Check({L"Block"});
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"N/A") << "until it is computed";
    EXPECT_FALSE(IsEnabled(*page, IDC_MASS_MATERIAL)) << "that of the whole part";
    page->Press(IDC_MASS_UPDATE);
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"0.024 kg");
    EXPECT_EQ(TextOf(*page, IDC_MASS_CENTER_X), L"20 mm");

    page->Check({L"Block", L"Ball"});
    page->Press(IDC_MASS_UPDATE);
    EXPECT_NEAR(page->GetState().mass, 24 + 4.18879, 1e-4);
    EXPECT_TRUE(page->GetDlgItem(IDC_MASS_MASS)->GetStyle() & ES_READONLY) << "a sum is nobody's own value";
    page->Check({L"The whole part", L"Ball"});
    page->Press(IDC_MASS_UPDATE);
    EXPECT_NEAR(page->GetState().mass, 24 + 4.18879, 1e-4) << "which holds the ball already";

    page->Check({L"Ball"});
    EXPECT_NEAR(page->GetState().mass, 4.18879, 1e-4) << "it is known from before";
    EXPECT_FALSE(IsEnabled(*page, IDC_MASS_UPDATE));
    page->Check({});
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"N/A");
    for (const int id : {IDC_MASS_UPDATE, IDC_MASS_COPY, IDC_MASS_MATERIAL, IDC_MASS_ACCURACY})
        EXPECT_FALSE(IsEnabled(*page, id)) << id;
    page->Check({L"The whole part"});
    EXPECT_NEAR(page->GetState().mass, 24 + 4.18879, 1e-4);
    EXPECT_TRUE(IsEnabled(*page, IDC_MASS_MATERIAL));
}

TEST_F(MassPropPage, ShowsAgainWhatStillHolds)
{
    Open();
    page->Press(IDC_MASS_UPDATE);
    const std::wstring mass = TextOf(*page, IDC_MASS_MASS);
    Open();
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), mass);
    EXPECT_FALSE(IsEnabled(*page, IDC_MASS_UPDATE));
    bench.Play({"text QVxEditParameter d0 \"8 cm\""});
    Open();
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"N/A");
    EXPECT_TRUE(IsEnabled(*page, IDC_MASS_UPDATE));
    bench.Play({"undo"});
    Open();
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), mass) << "the part is as it was";
    EXPECT_EQ(bench.Print("undo").find("Mass"), std::string::npos);
}

TEST_F(MassPropPage, TellsTheUsersOwnValuesBeforeAnythingIsComputed)
{
    KYxMassOverrides::Set(document->GetTQuDb(), 0, {.mass = 100});
    Open();
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"0.1 kg");
    EXPECT_EQ(TextOf(*page, IDC_MASS_VOLUME), L"N/A");
    EXPECT_TRUE(IsEnabled(*page, IDC_MASS_UPDATE));
    page->Press(IDC_MASS_UPDATE);
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"0.1 kg");
    EXPECT_NE(TextOf(*page, IDC_MASS_VOLUME), L"N/A");
}

TEST_F(MassPropPage, HigherAccuracyIsComputedOnlyWhenItIsLacking)
{
    Open();
    page->Press(IDC_MASS_UPDATE);
    const double error = std::max(page->GetState().volumeError, page->GetState().areaError);
    for (int level = 1; level <= 4; ++level) {
        Open();
        page->ChooseAccuracy(level);
        EXPECT_EQ(IsEnabled(*page, IDC_MASS_UPDATE), error > VYxMassPropRequestor::GetReqAccuracy(level)) << level;
    }
    page->Press(IDC_MASS_UPDATE);
    EXPECT_LE(std::max(page->GetState().volumeError, page->GetState().areaError), 1e-5);
}

TEST_F(MassPropPage, TellsWhatIsntComputed)
{
    const auto notes = [&] {
        page->PaintNow();
        return std::pair(page->GetDlgItem(IDC_MASS_NOTE)->GetStyle() & WS_VISIBLE ? TextOf(*page, IDC_MASS_NOTE) : L"",
                         TextOf(*page, IDC_MASS_CENTER_LABEL));
    };
    Open();
    page->Press(IDC_MASS_UPDATE);
    EXPECT_EQ(notes(), std::pair(std::wstring(), std::wstring(L"Center of gravity")));

    KYxMassOverrides::Set(document->GetTQuDb(), 0, {.mass = 100});
    KYxMassOverrides::SetExtra(document->GetTQuDb(), State::CosmeticWelds, {.mass = 5, .volume = 2, .area = 1});
    KYxMassOverrides::SetExtra(document->GetTQuDb(), State::QuantityOverrides, {.mass = 50, .volume = 20, .area = 10});
    Open();
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"0.1 kg");
    for (int i = 0; i < 2; ++i) // once is enough for an asterisk
        EXPECT_EQ(notes().second, L"Center of gravity*");

    page->Tick(IDC_MASS_QUANTITY_OVERRIDES);
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"0.05 kg");
    page->Tick(IDC_MASS_COSMETIC_WELDS);
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"0.055 kg");
    EXPECT_EQ(TextOf(*page, IDC_MASS_VOLUME), L"22000 mm^3");
    EXPECT_EQ(notes().first, L"*These values don't include all that the marked ones do.");
    EXPECT_TRUE(page->GetDlgItem(IDC_MASS_MASS)->GetStyle() & ES_READONLY);
    page->Tick(IDC_MASS_QUANTITY_OVERRIDES);
    page->Tick(IDC_MASS_COSMETIC_WELDS);
    EXPECT_EQ(TextOf(*page, IDC_MASS_MASS), L"0.1 kg");
    EXPECT_FALSE(page->GetDlgItem(IDC_MASS_MASS)->GetStyle() & ES_READONLY);
}

TEST_F(MassPropPage, ShowsAComponentAsTheAssemblyHasCutIt)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "save mass-cut.qpk", "assembly", "place mass-cut.qpk 0 0 0 A",
                "place mass-cut.qpk 10 0 0 B", "carve 0 0 0  1 3 3"});
    document = KAxDocUtil::GetActiveServerDocument();
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
    for (const auto& [name, mass] : {std::pair(L"A", L"0.018 kg"), {L"B", L"N/A"}}) {
        ZOxExtendPropSheet itsSheet(0, document, nullptr, L"Properties");
        const YAZxPassiveOccPath path({assembly->FindInstance(name)->GetId()});
        QVxCompDefMassPropPage component(document, path, {}, name, &itsSheet);
        itsSheet.AddPage(&component);
        itsSheet.Create(AfxGetMainWnd());
        EXPECT_EQ(TextOf(component, IDC_MASS_MASS), mass);
    }
}

// What an application's own page knows of a component may be older than the material.
class OldValuesPage : public QVxCompDefMassPropPage
{
public:
    using QVxCompDefMassPropPage::QVxCompDefMassPropPage;

    double density = 1;

    JAxResult GetMassProps(const VYxMassPropRequestor&, bool) override
    {
        m_state = {.mass = 24, .valid = State::Mass, .density = density, .massStatus = State::Computed};
        return {};
    }
    bool IsMassPropAvailable(const VYxMassPropRequestor&) const override { return true; }
};

TEST_F(MassPropPage, ValuesOfAComponentGoWithItsMaterial)
{
    bench.Play({"save mass-page.qpk", "assembly", "place mass-page.qpk 0 0 0 A"});
    document = KAxDocUtil::GetActiveServerDocument();
    const TQuRef<KYxComponentInstance> component =
        TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()))->FindInstance(L"A");
    for (const auto& [density, isShown] : {std::pair(1.0, true), {1 + 5e-9, true}, {1 + 2e-8, false}}) {
        ZOxExtendPropSheet itsSheet(0, document, nullptr, L"Properties");
        OldValuesPage old(document, YAZxPassiveOccPath({component->GetId()}), {}, L"A", &itsSheet);
        old.density = density;
        itsSheet.AddPage(&old);
        itsSheet.Create(AfxGetMainWnd());
        EXPECT_EQ(TextOf(old, IDC_MASS_MASS), isShown ? L"0.024 kg" : L"N/A") << density;
        EXPECT_EQ(IsEnabled(old, IDC_MASS_UPDATE), !isShown) << density;
    }
}
} // namespace
