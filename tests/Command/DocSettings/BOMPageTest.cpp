// The page of bills of materials for virtual components, which only applications make.
#include "Command/DocSettings/BOMPage.h"

#include "Bench.h"
#include "Command/DocSettings/BillOfMaterials/Resources.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Control/DocumentSettings/BaseQuantityPageLink.h"
#include "MFC/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

namespace {

// Grease is made from counted, and the page is opened for grease; the tests read the chosen
// structure back from counted, so both must stay alive together.
class BOMPage : public testing::Test
{
protected:
    BOMPage()
    {
        bench.Play({"part", "box 0 0 0  4 3 2"});
        document = KAxDocUtil::GetActiveServerDocument();
        KYxFragment& fragment = *KYxComponent::Of(document->GetTQuDb())->GetFragment();
        counted = fragment.New<WoRxVirtualComponent>();
        // Needs the box played above, which supplies d0; the first test finds this quantity on the
        // page as "4 cm".
        counted->SetBaseQuantity(TQuRefCast<KYxReal>(fragment.FindVariable(L"d0")), L"cm");
        grease = fragment.New<KYxVirtualComponent>(counted);
        grease->Rename(L"Grease");
    }
    // Destroys the window while the page, the sheet and the bench still exist, since members go
    // only after this body has run.
    ~BOMPage() override { Close(); }

    void Open()
    {
        sheet = std::make_unique<ZOxExtendPropSheet>(0, document, nullptr, L"Grease");
        // The page is given a raw pointer to the sheet, so the sheet is made first and released
        // last.
        page = std::make_unique<QVxBOMPage>(document, sheet.get(), grease);
        sheet->AddPage(page.get());
        sheet->Create(AfxGetMainWnd());
    }
    // May run twice, as when a test closes the page itself and the destructor follows; the null
    // sheet then leaves nothing to do.
    void Close()
    {
        if (sheet && sheet->m_hWnd)
            sheet->DestroyWindow();
        page.reset();
        sheet.reset();
    }
    CWnd& Get(int id) const { return *page->GetDlgItem(id); }
    std::wstring TextOf(int id) const
    {
        CString text;
        Get(id).GetWindowText(text);
        return text;
    }

    Bench bench;
    ZOxSceneDoc* document;
    TQuRef<WoRxVirtualComponent> counted;
    TQuRef<KYxVirtualComponent> grease;
    std::unique_ptr<ZOxExtendPropSheet> sheet;
    std::unique_ptr<QVxBOMPage> page;
};

} // namespace

TEST_F(BOMPage, AVirtualComponentIsRenamedWithItsSettingsInOneStep)
{
    Open();
    EXPECT_FALSE(sheet->GetTabControl()->IsWindowVisible());
    EXPECT_EQ(TextOf(IDC_VIRTUAL_NAME), L"Grease");
    EXPECT_EQ(TextOf(IDC_UNIT_QUANTITY), L"4 cm");
    // Applying an unchanged page must add no undo step, so the printed steps are compared before
    // and after.
    const std::string before = bench.Print("undo");
    sheet->PressButton(PSBTN_APPLYNOW);
    EXPECT_EQ(bench.Print("undo"), before);

    Get(IDC_VIRTUAL_NAME).SetWindowText(L"Oil");
    dynamic_cast<QojComboBoxEx&>(Get(IDC_BOM_STRUCTURE)).SetCurSel(3);
    // SetCurSel does not send CBN_SELCHANGE, so the test sends it, or the page would not hear of
    // the choice.
    page->SendMessage(WM_COMMAND, MAKEWPARAM(IDC_BOM_STRUCTURE, CBN_SELCHANGE), LPARAM(Get(IDC_BOM_STRUCTURE).m_hWnd));
    sheet->PressButton(PSBTN_APPLYNOW);
    EXPECT_EQ(grease->GetName(), L"Oil");
    EXPECT_EQ(counted->GetStructure(), 3);
    EXPECT_FALSE(KYxBOMSettings::Of(document->GetTQuDb())) << "the document's own are others";
    // A single Undo has to take back both the name and the structure, which proves that Apply made
    // one step of them.
    document->Undo();
    EXPECT_EQ(grease->GetName(), L"Grease");
    EXPECT_EQ(counted->GetStructure(), 0);
}

TEST_F(BOMPage, ALockedQuantityStaysLockedWhenThePageComesBack)
{
    counted->LockBaseQuantity(true);
    Open();
    page->OnSetActive();
    for (const int id : {IDC_BOM_QUANTITY, IDC_BASE_UNIT, IDC_BASE_QUANTITY_PARAMETERS})
        EXPECT_FALSE(Get(id).IsWindowEnabled()) << id;
    EXPECT_TRUE(Get(IDC_BOM_STRUCTURE).IsWindowEnabled());
}

TEST_F(BOMPage, TheParametersForgetAPageThatIsGone)
{
    Open();
    Get(IDC_BASE_QUANTITY_PARAMETERS).SendMessage(BM_CLICK);
    ASSERT_TRUE(EquationParamDlg::GetDlg());
    EXPECT_FALSE(page->IsWindowEnabled());
    EXPECT_EQ(GetBaseQuantityPageLink().page, page->m_hWnd);
    Close();
    EXPECT_FALSE(GetBaseQuantityPageLink().page);
    // With its page gone, the dialog must still close on OK, without a window to hand its result
    // to.
    EquationParamDlg::GetDlg()->OnOK();
    EXPECT_FALSE(EquationParamDlg::GetDlg());
}
