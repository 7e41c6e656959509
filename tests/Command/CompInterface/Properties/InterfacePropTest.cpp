/*
 * Opens the properties of an interface while a query answers with plain numbers instead of
 * parameters, and checks what the dialog shows and what it may change. The query has to exist
 * before the dialog opens, and the actions for the dialog have to be ready before the command is
 * sent.
 */
#include "Bench.h"
#include "Command/CompInterface/Properties/Resources.h"
#include "Hands.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Assembly/CompInterfaceQuery.h"
#include "ky/Component/Component.h"

namespace {
// As a module offers interfaces whose values it keeps as numbers.
struct NumbersQuery : KYxCompInterfaceQuery
{
    using KYxCompInterfaceQuery::KYxCompInterfaceQuery;
    // Numbers and null parameters go together here, so the dialog can't take its values from a
    // parameter.
    bool HasNumericValues(const KYxInterfaceId&) const override { return true; }
    double GetNominalValue(const KYxInterfaceId&) const override { return 4; }
    double GetMaximumValue(const KYxInterfaceId&) const override { return 2; }
    bool UsesMaximum(const KYxInterfaceId&) const override { return true; }
    TQuRef<KYxReal> GetNominalParameter(const KYxInterfaceId&) const override { return nullptr; }
    TQuRef<KYxReal> GetMaximumParameter(const KYxInterfaceId&) const override { return nullptr; }
};
} // namespace

TEST(InterfaceProp, NumbersOfAModuleAreShownInUnits)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2", "interface A mate face 1 1 2 value \"5 mm\""});
    ZOxSceneDoc& document = *bench.GetApplication().GetActiveDocument();
    const auto interface = KYxComponent::Of(document.GetTQuDb())->GetFollowers<KYxCompInterfaceConstraint>().front();
    const NumbersQuery query(document.GetTQuDb());
    bench.Play({"browse A"});
    const ModalActions answer({[](CWnd& window) {
        const auto expect = [&](int id, const wchar_t* wanted) {
            CString text;
            window.GetDlgItemText(id, text);
            EXPECT_EQ(text, wanted);
            EXPECT_FALSE(window.GetDlgItem(id)->IsWindowEnabled());
        };
        // Lengths are kept in centimetres: 4 becomes 40 mm and 2 becomes 20 mm, whatever the "5
        // mm" of the interface says.
        expect(IDC_INTERFACE_VALUE, L"40 mm");
        expect(IDC_INTERFACE_MAXIMUM, L"20 mm");
        // The value is beyond the limit, but the user can't change it, and the name can have another one.
        window.SetDlgItemText(IDC_INTERFACE_NAME, L"Seat");
        window.SendMessage(WM_COMMAND, IDOK);
    }});
    // SendMessage returns once the command is done, so the results can be read right after it.
    ZOxUtil::GetMainFrameWindow()->SendMessage(WM_COMMAND, ID_INTERFACE_PROPERTIES);
    EXPECT_EQ(interface->GetName(), L"Seat");
    // The equation stays, as the shown 40 mm must not be written back with the new name.
    EXPECT_EQ(interface->GetNominal()->GetEquation(), L"5 mm");
}
