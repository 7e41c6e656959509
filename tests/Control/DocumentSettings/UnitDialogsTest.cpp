// Units as the user chooses them.
#include "Control/DocumentSettings/Resources.h"
#include "Control/DocumentSettings/UnitCatalog.h"
#include "Control/DocumentSettings/UnitChooserDlg.h"
#include "Control/DocumentSettings/UnitPickers.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "MFC/Button.h"
#include "Workbench.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Component/DesignUnit.h"

namespace {

// The cast is to a reference, so a control that isn't a CTreeCtrl object throws std::bad_cast
// instead of giving null.
CTreeCtrl& TreeOf(const CWnd& dialog)
{
    return dynamic_cast<CTreeCtrl&>(*dialog.GetDlgItem(IDC_UNIT_TREE));
}

// Looks through two levels, groups and the units in them, and takes the first label that matches
// exactly. A group is compared before its own units. If nothing matches, the test is marked as
// failed but runs on with null.
HTREEITEM FindItem(const CTreeCtrl& tree, std::wstring_view label)
{
    for (HTREEITEM group = tree.GetRootItem(); group; group = tree.GetNextSiblingItem(group)) {
        if (tree.GetItemText(group) == std::wstring(label).c_str())
            return group;
        for (HTREEITEM item = tree.GetChildItem(group); item; item = tree.GetNextSiblingItem(item))
            if (tree.GetItemText(item) == std::wstring(label).c_str())
                return item;
    }
    ADD_FAILURE() << "nothing is called " << ToUtf8(std::wstring(label));
    return nullptr;
}

void ClickItem(const CWnd& dialog, std::wstring_view label)
{
    CTreeCtrl& tree = TreeOf(dialog);
    const HTREEITEM item = FindItem(tree, label);
    // The item may be in a closed group or scrolled away, and then it has no rectangle to click.
    // TRUE below asks for the rectangle of the text alone, so that the click meets the label and
    // not the button that opens a group.
    tree.EnsureVisible(item);
    CRect text;
    tree.GetItemRect(item, &text, TRUE);
    Click(tree, text.CenterPoint());
}

// Supplies a visible popup window to be the parent of the dialogs. The library is loaded first, as
// members are initialized in order and the window is created in the constructor's body.
class UnitDialogs : public Workbench
{
protected:
    UnitDialogs()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), L"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 400, 300), nullptr, 0);
    }
    ~UnitDialogs() override { parent.DestroyWindow(); }

    const LoadedLibrary library;
    CWnd parent;
};

} // namespace

TEST_F(UnitDialogs, EveryUnitOfTheCatalogCanBeTyped)
{
    int units = 0, prefixes = 0;
    for (int i = 0; i < QVxUnitCatalog::kSize; ++i) {
        const std::wstring& name = QVxUnitCatalog::GetName(i);
        std::wstring text = QVxUnitCatalog::GetAbbreviation(i);
        SCOPED_TRACE(ToUtf8(name));
        // The tree shows a unit as its name with the abbreviation in brackets, such as "Newton
        // (N)", so a name mustn't bring brackets of its own.
        EXPECT_EQ(name.find_first_of(L"()"), std::wstring::npos);
        const int group = QVxUnitCatalog::GetGroup(i);
        // Entries without a group are passed over and count neither as units nor as prefixes.
        if (group == QVxUnitCatalog::kNone)
            continue;
        ++(group == QVxUnitCatalog::Prefixes ? prefixes : units);
        KYxUnitComplex unit, first;
        // A prefix is no unit by itself, so it is tried before newton: "k" becomes "kN". Any other
        // abbreviation must lead back to its own index, which would fail for one of two units that
        // shared it.
        if (group == QVxUnitCatalog::Prefixes)
            text += L"N";
        else
            EXPECT_EQ(QVxUnitCatalog::Find(text), i);
        ASSERT_TRUE(KYxUnitUtil::ParseUnit(text, unit));
        EXPECT_EQ(unit.GetText(), text);
    }
    EXPECT_EQ(units, 68);
    EXPECT_EQ(prefixes, 17);
    // The index just past the end is allowed and gives an empty text.
    EXPECT_EQ(QVxUnitCatalog::GetAbbreviation(QVxUnitCatalog::kSize), L"");
}

// Clicks write units where the caret stands, with the blanks that keep words apart.
TEST_F(UnitDialogs, ChooserComposesAUnit)
{
    struct Case
    {
        const wchar_t* text;
        std::vector<std::wstring> actions; // "<" and ">" move the caret to an end, "=" types what follows
        const wchar_t* result;
    };
    // A prefix waits for the unit that follows. A second prefix replaces the first, as in "MN mm",
    // and moving the caret leaves it standing alone, as in "N mm k". A click on a group, such as
    // "Mass", writes nothing.
    const Case cases[] = {
        {L"", {L"Newton (N)"}, L"N"},
        {L"mm", {L"Kilogram (kg)"}, L"kg"}, // all was selected
        {L"mm", {L">", L"Newton (N)"}, L"mm N"},
        {L"mm", {L"<", L"Newton (N)"}, L"N mm"},
        {L"mm", {L">", L"kilo (k)", L"Newton (N)"}, L"mm kN"},
        {L"mm", {L"<", L"kilo (k)", L"mega (M)", L"Newton (N)"}, L"MN mm"},
        {L"", {L"kilo (k)", L">", L"=g/", L"Meter (m)"}, L"kg/ m"}, // typing has ended the prefix
        {L"mm", {L">", L"kilo (k)", L"<", L"Newton (N)"}, L"N mm k"},
        {L"mm", {L"Mass"}, L"mm"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(ToUtf8(each.result));
        QVxUnitChooserDlg dialog(&parent);
        dialog.SetUnitText(each.text);
        // Runs while DoModal waits below. The text starts out selected, so a case that doesn't
        // move the caret first replaces it.
        const ModalActions actions({[&](CWnd& window) {
            for (const std::wstring& action : each.actions)
                if (action == L"<")
                    Press({VK_HOME});
                else if (action == L">")
                    Press({VK_END});
                else if (action[0] == L'=')
                    Type(action.substr(1));
                else
                    ClickItem(window, action);
            Press({VK_RETURN});
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_EQ(dialog.GetUnitText(), each.result);
    }
}

TEST_F(UnitDialogs, CancelKeepsTheUnitThatWasThere)
{
    QVxUnitChooserDlg dialog(&parent);
    dialog.SetUnitText(L"mm");
    const ModalActions actions({[](CWnd& window) {
        ClickItem(window, L"Kilogram (kg)");
        Press({VK_ESCAPE});
    }});
    EXPECT_EQ(dialog.DoModal(), IDCANCEL);
    // The click had already replaced the text in the dialog, but only OK hands it over.
    EXPECT_EQ(dialog.GetUnitText(), L"mm");
}

TEST_F(UnitDialogs, SelectorOffersWhatFitsTheQuantity)
{
    // The selector is given only the parent and this number, and from them finds the field it has
    // to stand under.
    constexpr UINT kField = 7;
    CButton field;
    field.Create(L"mm", WS_CHILD | WS_VISIBLE, {50, 40, 290, 60}, &parent, kField);
    struct Case
    {
        QVxUnitUtil::EUnitType type;
        std::vector<const wchar_t*> groups;
        const wchar_t* choice;
        const wchar_t* unit;
    };
    // For a volume, a unit of length is raised to the third power: cm becomes cm^3, while l stays
    // as it is. Where any unit will do, mm isn't changed.
    const Case cases[] = {
        {QVxUnitUtil::VolumeUnit, {L"Length", L"Volume"}, L"Centimeter (cm)", L"cm^3"},
        {QVxUnitUtil::VolumeUnit, {L"Length", L"Volume"}, L"Liter (l)", L"l"},
        {QVxUnitUtil::LengthUnit, {L"Length"}, L"Inch (in)", L"in"},
        {QVxUnitUtil::MassUnit, {L"Mass"}, L"Kilogram (kg)", L"kg"},
        {QVxUnitUtil::AnyUnit, {L"Length", L"Volume", L"Mass"}, L"Millimeter (mm)", L"mm"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(ToUtf8(each.unit));
        CUnitSelector dialog(&parent, kField);
        dialog.SetUnitType(each.type);
        const ModalActions actions({[&](CWnd& window) {
            CRect place, under;
            window.GetWindowRect(&place);
            field.GetWindowRect(&under);
            // The selector hangs directly below the field, flush with its left edge and exactly as
            // wide.
            EXPECT_TRUE(place.left == under.left && place.top == under.bottom && place.Width() == under.Width());

            const CTreeCtrl& tree = TreeOf(window);
            CRect client, rows, button;
            window.GetClientRect(&client);
            // The other rectangles are in screen coordinates, so the client area has to be
            // converted before they are compared.
            window.ClientToScreen(&client);
            tree.GetWindowRect(&rows);
            window.GetDlgItem(IDOK)->GetWindowRect(&button);
            EXPECT_TRUE(rows.bottom == button.top && button.bottom == client.bottom); // no room is lost

            std::vector<std::wstring> groups;
            for (HTREEITEM group = tree.GetRootItem(); group; group = tree.GetNextSiblingItem(group))
                groups.emplace_back(tree.GetItemText(group));
            // Compares the texts and their order, so a group too many or too few fails as well.
            EXPECT_TRUE(std::ranges::equal(groups, each.groups));

            // The heading of a group is no unit, so OK must stay disabled until one of its entries
            // is selected.
            ClickItem(window, each.groups[0]);
            EXPECT_FALSE(window.GetDlgItem(IDOK)->IsWindowEnabled());
            ClickItem(window, each.choice);
            EXPECT_TRUE(window.GetDlgItem(IDOK)->IsWindowEnabled());
            Press({VK_RETURN});
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_EQ(dialog.GetUnit(), each.unit);
    }
}

TEST_F(UnitDialogs, QuantityIsACountOrAParameter)
{
    // The parameters offered come from the drawing in the part's database. It gets a length, an
    // angle and a volume, of which the angle must not turn up.
    const TQuRef<KYxFragment> fragment = KYxDrawing::Create(part->GetTQuDb())->GetFragment();
    TQuRef<KYxReal> real;
    for (const auto& [name, value, unit] :
         {std::tuple(L"Rod", L"25 mm", L"mm"), {L"Turn", L"30 deg", L"deg"}, {L"Paint", L"2 l", L"l"}}) {
        KYxUnitComplex parsed;
        ASSERT_TRUE(KYxUnitUtil::ParseUnit(unit, parsed));
        ASSERT_TRUE(fragment->NewUserParameter(name, value, parsed, real).IsOk());
    }
    // A parameter is labelled with its value, but its name is returned without it. "Each" is the
    // plain count and has no value.
    for (const auto& [label, name, value] :
         {std::tuple(L"Rod (25 mm)", L"Rod", L"25 mm"), {L"Each", L"Each", L""}, {L"Paint (2 l)", L"Paint", L"2 l"}}) {
        CUnitQtyPopup dialog(part, &parent);
        const ModalActions actions({[&label](CWnd& window) {
            // Nothing is selected at first, so the dialog can't be accepted by accident.
            EXPECT_FALSE(window.GetDlgItem(IDOK)->IsWindowEnabled());
            ClickItem(window, label);
            Press({VK_RETURN});
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_EQ(dialog.GetSelectedName(), name);
        EXPECT_EQ(dialog.GetSelectedValue(), value);
        EXPECT_EQ(dialog.GetParameters().size(), 2u); // no angle
    }
}
