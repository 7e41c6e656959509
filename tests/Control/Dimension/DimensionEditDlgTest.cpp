// The dialog for a dimension's value: what it accepts, what becomes of the model, and how it behaves as a window.
#include "Control/Dimension/DimensionEditDlg.h"
#include "Control/Dimension/Resources.h"
#include "Control/ValueEntry/Resources.h"
#include "LoadedLibrary.h"
#include "Util/DialogUtil.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "ZOSrv/Preferences/SketchPreferences.h"
#include "ZOUI/Command/ContextualCommands.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ky/Assembly/AssyConstraint.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Sketch3d.h"

#include <numbers>

namespace {

using Type = KYxConstraint2Type;

// Opened the dialog.
class Owner : public CCmdTarget
{
public:
    BOOL OnCmdMsg(UINT id, int, void* extra, AFX_CMDHANDLERINFO*) override
    {
        heard.push_back(id);
        if (id == DIALOG_FOCUS_CHANGED)
            focus = static_cast<QVxDialogFocusChangeData*>(extra)->GetNewFocus();
        return TRUE;
    }

    std::vector<UINT> heard;
    UINT focus = 0;
};

class DimensionEditDlg : public Workbench
{
protected:
    DimensionEditDlg()
    {
        app.SetActiveDocument(part);
        EXPECT_TRUE(KYxPlanarSketch::Create(model, {.node = model->GetOriginFeatures()[2]}, &sketch).IsOk());
    }

    TQuRef<KYxLine2> AddLine(const PkGePoint2d& from, const PkGePoint2d& to)
    {
        return sketch->NewLine(sketch->NewPoint(from), sketch->NewPoint(to));
    }
    TQuRef<KYxDimensionConstraint2> AddDimension(Type::Constraint2Type type,
                                                 const std::vector<TQuRef<KYxGeometry2>>& geometry,
                                                 bool isReference = false)
    {
        TQuRef<KYxDimensionConstraint2> dimension;
        EXPECT_TRUE(sketch->NewDimension(type, geometry, {.isReference = isReference}, &dimension).IsOk());
        return dimension;
    }
    TQuRef<KYxReal> AddValue(const std::wstring& text, const KYxUnitComplex& unit = *KYxUnitSystem().InstanceLength())
    {
        TQuRef<KYxReal> parameter;
        EXPECT_TRUE(model->GetFragment()->NewDimension(text, unit, parameter).IsOk());
        return parameter;
    }

    void Open(QVxDimensionEditDlg& dialog)
    {
        ASSERT_TRUE(dialog.CreateModeless());
        dialog.ShowWindow(SW_SHOW);
        PumpMessages();
    }
    std::unique_ptr<QVxDimensionEditDlg> Open(const TQuRef<KYxDimensionConstraint2>& dimension)
    {
        auto dialog = std::make_unique<QVxDimensionEditDlg>(owner, sketch, dimension, dimension->GetParameter(), false);
        Open(*dialog);
        return dialog;
    }
    // Types over what is there and confirms it. False: the dialog has refused it and stays.
    static bool Enter(QVxDimensionEditDlg& dialog, const std::wstring& text)
    {
        Input::Type(text);
        PumpMessages();
        GiveAnswer(L"OK");
        Push(dialog, IDOK);
        ResetQuestions();
        return !dialog.IsWindowVisible();
    }
    static void Push(CWnd& dialog, int button)
    {
        dialog.GetDlgItem(button)->SendMessage(BM_CLICK);
        PumpMessages();
    }
    void Run(QVxDimensionEditDlg& dialog)
    {
        const SmartPtr<ZOxChangeRequest> request = dialog.BuildRequest();
        ASSERT_TRUE(request);
        EXPECT_TRUE(part->ProcessChangeRequest(*request).IsOk());
        EXPECT_FALSE(dialog.BuildRequest()) << "once is enough";
    }
    static std::wstring TextOf(const CWnd& window) { return GetWindowText(window.m_hWnd); }
    static CRect PlaceOf(const CWnd& dialog, int control)
    {
        CRect place;
        dialog.GetDlgItem(control)->GetWindowRect(&place);
        dialog.ScreenToClient(&place);
        return place;
    }
    static void Widen(CWnd& dialog, int growth)
    {
        CRect window;
        dialog.GetWindowRect(&window);
        dialog.SetWindowPos(nullptr, 0, 0, window.Width() + growth, window.Height(), SWP_NOMOVE | SWP_NOZORDER);
    }

    LoadedLibrary library;
    TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    TQuRef<KYxPlanarSketch> sketch;
    Owner owner;
};

TEST_F(DimensionEditDlg, ChangesTheDimensionAndScalesWhatWasDrawnByEyeOnce)
{
    const struct
    {
        const char* name;
        bool isByEye, isWanted, hasOther;
        double place; // of another line, after 20 mm instead of 10
    } cases[] = {
        {"drawn by eye", true, true, false, 4},
        {"the user doesn't want it", true, false, false, 2},
        {"placed exactly", false, true, false, 2},
        {"the other one says how large it is", true, true, true, 2},
    };
    for (const auto& [name, isByEye, isWanted, hasOther, place] : cases) {
        SCOPED_TRACE(name);
        EXPECT_TRUE(KYxPlanarSketch::Create(model, {.node = model->GetOriginFeatures()[2]}, &sketch).IsOk());
        const TQuRef<KYxLine2> line = AddLine({0, 0}, {1, 0}), other = AddLine({0, 2}, {0.5, 2});
        for (const TQuRef<KYxGeometry2>& each : sketch->GetGeometries())
            each->SetGeomFlag(KYxGeometry2::SizeOpen, isByEye);
        const TQuRef<KYxDimensionConstraint2> length = AddDimension(Type::Distance, {line});
        if (hasOther)
            AddDimension(Type::Distance, {other});
        const auto change = [&](const wchar_t* text) {
            const auto dialog = Open(length);
            EXPECT_EQ(TextOf(*dialog), L"Edit : " + length->GetParameter()->GetName());
            EXPECT_TRUE(Enter(*dialog, text));
            EXPECT_EQ(dialog->GetDimensionValue(), text);
            Run(*dialog);
            return length->Measure();
        };
        ZOxSketchPreferences().SetScaleWithFirstDimension(isWanted);
        EXPECT_NEAR(change(L"20 mm"), 2, 1e-6);
        EXPECT_NEAR(other->GetEndPoint()->GetPosition().y, place, 1e-6);
        ZOxSketchPreferences().SetScaleWithFirstDimension(true);
        EXPECT_NEAR(change(L"30 mm"), 3, 1e-6);
        EXPECT_NEAR(other->GetEndPoint()->GetPosition().y, place, 1e-6) << "it has its size";
    }
}

TEST_F(DimensionEditDlg, TakesWhatTheKindOfDimensionAdmits)
{
    const TQuRef<KYxLine2> line = AddLine({0, 0}, {1, 0}), slope = AddLine({0, 2}, {1, 3});
    const std::vector<TQuRef<KYxGeometry2>> corner{sketch->NewPoint({6, 5}), sketch->NewPoint({5, 5}),
                                                   sketch->NewPoint({5, 6})};
    const TQuRef<KYxDimensionConstraint2> distance = AddDimension(Type::Distance, {line}),
                                          angle = AddDimension(Type::Angle, {line, slope}),
                                          corners = AddDimension(Type::AngleOfPoints, corner);
    const struct
    {
        TQuRef<KYxDimensionConstraint2> dimension;
        const wchar_t* text;
        bool isTaken;
    } cases[] = {
        {distance, L"2*d0/3", true}, {distance, L"5 deg", false},  {distance, L"nonsense", false},
        {angle, L"400 deg", true},   {corners, L"400 deg", false}, {corners, L"360 deg", true},
    };
    for (const auto& [dimension, text, isTaken] : cases) {
        const auto dialog = Open(dimension);
        EXPECT_EQ(Enter(*dialog, text), isTaken) << text;
        EXPECT_EQ(bool(dialog->BuildRequest()), isTaken);
    }
}

TEST_F(DimensionEditDlg, OnlyShowsWhatIsMeasured)
{
    const TQuRef<KYxDimensionConstraint2> reference = AddDimension(Type::Distance, {AddLine({0, 0}, {1, 0})}, true);
    const std::wstring before = reference->GetParameter()->GetEquation();
    const auto dialog = Open(reference);
    EXPECT_EQ(TextOf(*dialog), L"Reference Dimension : d0");
    EXPECT_TRUE(Enter(*dialog, L"7"));
    EXPECT_EQ(dialog->GetDimensionValue(), L"10 mm");
    Run(*dialog);
    EXPECT_EQ(reference->GetParameter()->GetEquation(), before);
}

TEST_F(DimensionEditDlg, TellsItsOwnerWhatTheUserDoes)
{
    const auto length = AddDimension(Type::Distance, {AddLine({0, 0}, {1, 0})});
    auto dialog = Open(length);
    EXPECT_EQ(owner.focus, UINT(IDC_VARIABLE_VALUE));
    Input::Type(L"7");
    EXPECT_TRUE(ZOxContextualCommands::Get().Execute(ZOX_CONTEXTUAL_CANCEL));
    EXPECT_EQ(owner.heard.back(), UINT(DIALOG_CANCELLED));
    EXPECT_FALSE(dialog->BuildRequest());

    dialog = Open(length);
    EXPECT_TRUE(ZOxContextualCommands::Get().Execute(ZOX_CONTEXTUAL_OK));
    EXPECT_EQ(owner.heard.back(), UINT(DIALOG_CONFIRMED));
}

TEST_F(DimensionEditDlg, OpensBelowTheCursorAndHidesWhatIsBesideIt)
{
    const auto length = AddDimension(Type::Distance, {AddLine({0, 0}, {1, 0})});
    const auto openAt = [&](POINT cursor) {
        Input::Move(cursor);
        PumpMessages();
        const auto dialog = Open(length);
        CRect window;
        dialog->GetWindowRect(&window);
        return window;
    };
    const CRect free = openAt({300, 200});
    EXPECT_NEAR(free.CenterPoint().x, 300, 1);
    EXPECT_NEAR(free.top, 200 + free.Height() / 2, 1);
    EXPECT_EQ(openAt({636, 470}).BottomRight(), CPoint(640, 480)) << "it stays inside the main window";

    class Callback : public ZOxHeadsUpDisplayCallback
    {
    } callback;
    ZOxHeadsUpDisplay& display = *ZOxHeadsUpDisplay::GetHeadsUpDisplay();
    display.InitHeadsUpDisplay(L"Prompt", &callback);
    Input::Move({300, 200});
    PumpMessages();
    ASSERT_TRUE(display.HUDDisplayable());
    const auto dialog = Open(length);
    EXPECT_FALSE(display.HUDDisplayable());
    ::DestroyWindow(dialog->m_hWnd); // as a parent window does that goes
    EXPECT_TRUE(display.HUDDisplayable());
    display.CancelHUD(&callback);
}

TEST_F(DimensionEditDlg, GetsWiderWithItsField)
{
    const auto dialog = Open(AddDimension(Type::Distance, {AddLine({0, 0}, {1, 0})}));
    const CRect edit = PlaceOf(*dialog, IDC_VARIABLE_VALUE), button = PlaceOf(*dialog, IDOK);
    Widen(*dialog, 41);
    EXPECT_EQ(PlaceOf(*dialog, IDC_VARIABLE_VALUE).Width(), edit.Width() + 41);
    EXPECT_EQ(PlaceOf(*dialog, IDOK).left, button.left + 41);
    Widen(*dialog, -80);
    EXPECT_EQ(PlaceOf(*dialog, IDC_VARIABLE_VALUE), edit);
    EXPECT_EQ(PlaceOf(*dialog, IDOK), button);
}

TEST_F(DimensionEditDlg, EditsTheValuesOfAHoleTogether)
{
    const KYxFeatureHoleDimInfo hole{AddValue(L"6 mm"), AddValue(L"10 mm"), AddValue(L"9 mm"), AddValue(L"2 mm")};
    hole.counterboreDiameter->SetInternal(true);
    hole.counterboreDepth->SetInternal(true);
    QVxDimensionEditDlg dialog(owner, hole, false);
    Open(dialog);
    EXPECT_TRUE(dialog.GetDlgItem(IDC_HOLE_DEPTH)->IsWindowVisible());
    EXPECT_FALSE(dialog.GetDlgItem(IDC_HOLE_COUNTERBORE_DEPTH)->IsWindowVisible());
    EXPECT_FALSE(dialog.GetDlgItem(IDC_HOLE_COUNTERBORE_DEPTH_LABEL)->IsWindowEnabled());

    const CRect left = PlaceOf(dialog, IDC_HOLE_DEPTH), right = PlaceOf(dialog, IDC_HOLE_COUNTERBORE_DEPTH);
    for (int i = 0; i < 5; ++i)
        Widen(dialog, 1);
    EXPECT_EQ(PlaceOf(dialog, IDC_HOLE_DEPTH).Width(), left.Width() + 2);
    EXPECT_EQ(PlaceOf(dialog, IDC_HOLE_COUNTERBORE_DEPTH).left, right.left + 2);
    EXPECT_EQ(PlaceOf(dialog, IDC_HOLE_COUNTERBORE_DEPTH).Width(), right.Width() + 3);

    Input::Type(L"8 mm");
    PumpMessages();
    dialog.GetDlgItem(IDC_HOLE_DEPTH)->SetWindowText(L"15 mm");
    Push(dialog, IDOK);
    Run(dialog);
    EXPECT_NEAR(hole.diameter->GetValue(), 0.8, 1e-9);
    EXPECT_NEAR(hole.depth->GetValue(), 1.5, 1e-9);
    EXPECT_EQ(hole.counterboreDepth->GetEquation(), L"2 mm");
}

TEST_F(DimensionEditDlg, EditsWhereTheSectionOfALoftIs)
{
    const TQuRef<KYxReal> length = AddValue(L"4 mm");
    const KYxFeatureLoftDimInfo section{.position1 = AddValue(L"12 mm"),
                                        .position2 = AddValue(length->GetName() + L"*2"),
                                        .size1 = AddValue(L"-1 mm"),
                                        .size2 = AddValue(length->GetName() + L"/2"),
                                        .isSizeInUse = true};
    QVxDimensionEditDlg dialog(owner, section, false);
    Open(dialog);
    EXPECT_EQ(TextOf(*dialog.GetDlgItem(IDC_SECTION_SIZE)), L"As the loft gives it");
    EXPECT_FALSE(dialog.GetDlgItem(IDC_SECTION_SIZE)->IsWindowEnabled());
    EXPECT_FALSE(dialog.GetDlgItem(IDC_SECTION_POSITION_2)->IsWindowEnabled());
    EXPECT_TRUE(Enter(dialog, L"15 mm"));
    Run(dialog);
    EXPECT_EQ(section.position1->GetEquation(), L"15 mm");
    EXPECT_EQ(section.position2->GetEquation(), L"8 mm") << "not in use: the number that it has";
    EXPECT_EQ(section.size2->GetEquation(), length->GetName() + L"/2") << "in use, though nobody can change it";
}

TEST_F(DimensionEditDlg, LeavesOtherValuesToItsOwner)
{
    using Modifier = KYxAssyConstraintModifier;
    const TQuRef<KYxReal> value = AddValue(L"5 mm");
    const auto constraint = model->GetFragment()->New<KYxAssyConstraint>(
        KYxAssyConstraint::Mate,
        std::vector<Modifier>{{Modifier::Measure, Modifier::Maximum, AddValue(L"20 mm")},
                              {Modifier::Measure, Modifier::Nominal, value},
                              {Modifier::Measure, Modifier::Minimum, AddValue(L"2 mm")}},
        KYxAssyConstraint::HasMaximum);
    for (const auto& [text, isTaken] : {std::pair(L"25 mm", false), std::pair(L"1 mm", true)}) {
        QVxDimensionEditDlg dialog(owner, constraint);
        Open(dialog);
        EXPECT_EQ(Enter(dialog, text), isTaken);
        EXPECT_EQ(dialog.GetDimensionValue(), isTaken ? text : L"");
        EXPECT_FALSE(dialog.BuildRequest());
    }
    EXPECT_FALSE(QVxDimensionEditDlg(owner, model->GetFragment()->New<KYxAssyConstraint>()).CreateModeless());

    QVxDimensionEditDlg readOnly(owner, constraint);
    readOnly.SetReadOnly(true);
    Open(readOnly);
    EXPECT_FALSE(readOnly.GetDlgItem(IDC_VARIABLE_VALUE)->IsWindowEnabled());

    for (const auto& [text, isTaken] : {std::pair(L"-1 mm", false), std::pair(L"7 mm", true)}) {
        QVxDimensionEditDlg dialog(owner, model->GetFragment(), value, nullptr, nullptr);
        Open(dialog);
        EXPECT_EQ(Enter(dialog, text), isTaken);
        EXPECT_FALSE(dialog.BuildRequest());
    }
}

} // namespace
