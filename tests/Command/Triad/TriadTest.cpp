// The triad that commands embed: dragged with the mouse, moved by values, and kept within limits.
#include "Bench.h"
#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadListener.h"
#include "Command/Triad/TriadModifier.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "Command/Triad/TriadNode.h"
#include "Control/Common/HUDTooltip.h"
#include "JAxShared/XmlElement.h"
#include "PickBench.h"
#include "PreviewDimensions.h"
#include "QojUia/Client.h"
#include "QvSrv/Style/TavrineStyleRequests.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "Windows/Screen.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/WAxUtils.h"
#include "ky/Part/Part.h"

namespace {
using T = WAxTriadTypes;

// Read once by the library.
[[maybe_unused]] const int s_hasAssistivePrograms = setenv("MRVQ_UIA_SUPPORT", "1", true);

// Writes down what it hears.
class Client : public QVxTriadModifierNotifier
{
public:
    // The list belongs to the test. The client keeps a reference to it, so the list has to outlive
    // the triad that owns the client.
    explicit Client(std::vector<std::string>& heard) : m_heard(heard) {}

    void OnDragStart(const WAxTriadZone&, bool byProgram) override { Note(byProgram ? "set" : "start"); }
    void OnDrag(const WAxTriadZone&, const QVxTriadValues& values) override { Note("drag", values); }
    void OnRestrictedDrag(const WAxTriadZone&, const QVxTriadValues& values) override { Note("refused", values); }
    void OnDragEnd(const WAxTriadZone&, const QVxTriadValues& values, bool isCancelled, const PkGeMatrix3d&) override
    {
        Note(isCancelled ? "cancelled" : "end", values);
    }

private:
    // Notes one event as a word and a number, such as "drag 30". Events without values take the
    // default argument and leave just the word.
    void Note(std::string what, const QVxTriadValues& values = {})
    {
        // Lengths come in cm and are noted in whole mm: 1.5 becomes "15", and 4.01 is rounded to
        // "40". A first value of zero adds no number, so a drag back to the start reads "drag".
        if (values.values[0] != 0)
            what += " " + std::to_string(std::lround(values.values[0] * 10));
        // The same note twice in a row is kept once, so the lists that tests expect don't depend
        // on how many mouse events repeat a value.
        if (m_heard.empty() || m_heard.back() != what)
            m_heard.push_back(what);
    }

    std::vector<std::string>& m_heard;
};

// A test calls Show with the segments it needs, works the triad with the mouse or with ApplyDrag,
// and then compares the place, the equations, the notes in heard or the picture on the screen.
class TriadTest : public PickBench
{
protected:
    // In the middle of the view, seen from above: 10 pixels are 1 cm.
    void Show(uint32_t segments, uint32_t flags = 0)
    {
        // The new triad is built before the assignment destroys the old one. Tests that call Show
        // a second time therefore reset the pointer first, so that two triads don't exist at once.
        triad = std::make_unique<QVxTriadModifier>(std::make_unique<Client>(heard), document, segments, segments,
                                                   PkGeMatrix3d());
        triad->SetTriadDisplayFlags(flags);
        triad->SelectableTriadSegments(segments);
        triad->UpdateTriadGraphics();
        // The listener hangs on the command that Run begins. A test that begins another command
        // takes the mouse away from the triad.
        Run(0).AddListener(&listener);
        PumpMessages();
    }
    PkGePoint3d GetPlace() const { return PkGePoint3d::kOrigin + triad->GetPendingXformOfTriad().translation(); }

    // Whether the triad is drawn at that place, in pixels from the middle of the view, or just beside it.
    bool IsDrawnAt(CPoint place)
    {
        // The first call takes a picture while the triad is inactive and keeps it for the whole
        // test, even when the triad is replaced. Nothing else in the view may change between
        // calls, or the difference would be taken for the triad.
        if (!withoutTriad) {
            triad->Deactivate();
            PumpMessages();
            withoutTriad = TakeScreenPicture();
            triad->Initialize();
        }
        PumpMessages();
        const Image& screen = TakeScreenPicture();
        // Compares 7 by 7 pixels around the place, with (400, 300) as the middle of the view. For
        // {30, 0} these are x from 427 to 433 and y from 297 to 303. Negative y lies above the
        // middle.
        for (int y = place.y + 297; y <= place.y + 303; ++y)
            for (int x = place.x + 397; x <= place.x + 403; ++x)
                if (screen.At(x, y) != withoutTriad->At(x, y))
                    return true;
        return false;
    }

    std::optional<Image> withoutTriad;
    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    // Declared before the triad and so destroyed after it, because the triad's client writes into
    // this list.
    std::vector<std::string> heard;
    std::unique_ptr<QVxTriadModifier> triad;
    QVxTriadListener listener;
    const CPoint kArrow{440, 300}; // on that of X
};
} // namespace

TEST_F(TriadTest, ArrowIsDraggedAlongItsAxis)
{
    Show(T::DragX | T::DragY);
    // Of the 30 pixels to the right and 20 down, just the part along X counts: 30 pixels are 3 cm.
    Drag(kArrow, kArrow + CPoint(30, 20));
    EXPECT_EQ(triad->GetEquation(T::DragX), L"30 mm");
    EXPECT_TRUE(GetPlace().isEqualTo({3, 0, 0}));
    EXPECT_EQ(heard.front(), "start");
    EXPECT_EQ(heard.back(), "end 30");

    // The next drag goes on from there.
    Drag(kArrow + CPoint(30, 0), kArrow + CPoint(10, 0));
    // The equation tells the distance from the first start, not that of the latest drag: 30 mm
    // less the 20 pixels back to the left gives 10 mm, not -20 mm.
    EXPECT_EQ(triad->GetEquation(T::DragX), L"10 mm");
    EXPECT_TRUE(GetPlace().isEqualTo({1, 0, 0}));
}

TEST_F(TriadTest, CancelledDragLeavesEverythingAsItWas)
{
    Show(T::DragX);
    // With false as the last argument the client hears nothing of this, so the list checked below
    // begins with the mouse. The arrow now stands 20 pixels further right.
    triad->ApplyDrag(2, T::DragX, false);
    Move(kArrow + CPoint(20, 0));
    Input::Press();
    Move(kArrow + CPoint(40, 0));
    Move(kArrow + CPoint(60, 0));
    EXPECT_TRUE(triad->IsDragging());
    Run(0); // another command begins
    EXPECT_FALSE(triad->IsDragging());
    EXPECT_TRUE(GetPlace().isEqualTo({2, 0, 0}));
    // Cancelling first reports a drag back to the 20 mm from before the press, and then the end. A
    // client that just follows the drag values thus ends up at the right place too.
    EXPECT_THAT(heard, testing::ElementsAre("start", "drag 40", "drag 60", "drag 20", "cancelled 20"));
    // The button is still down after the cancelled drag and is let go here, so that it doesn't
    // stay pressed beyond the test.
    Input::Release();
}

TEST_F(TriadTest, IsLeftAloneWhileACommandIsInterrupted)
{
    Show(T::DragX);
    QVxTriadListener other;
    // The second argument lets this command interrupt the first one instead of replacing it. That
    // is why the triad can be dragged again further down without another call of Show.
    PickCmd& interrupting = Run(0, false);
    interrupting.AddListener(&other);
    Drag(kArrow, kArrow + CPoint(30, 0));
    EXPECT_TRUE(GetPlace().isEqualTo({0, 0, 0}));
    // The listener is a local object, so it is taken off the command before that command is ended.
    interrupting.RemoveListener(&other);
    document->UI()->TerminateInterruptContexts();
    Drag(kArrow, kArrow + CPoint(30, 0));
    EXPECT_TRUE(GetPlace().isEqualTo({3, 0, 0}));
}

TEST_F(TriadTest, IsTakenBeforeThePreviewDimensionsAroundIt)
{
    Show(T::DragX);
    document->UI()->GetActiveCommand()->RemoveListener(&listener); // the dimensions are asked first
    PreviewDimensions dimensions(document);
    dimensions.Initialize();
    dimensions.Show();
    // Moves the mouse anew on each call and looks at what is highlighted first. The pointer is
    // null when nothing is highlighted, which counts as no as well.
    const auto isHighlighted = [&] {
        // 24 pixels from the middle is on the way to the arrow, which is at 40. Once the triad is
        // gone, a dimension is found at this same point.
        Move({424, 300});
        const SmartPtr<ZOxSelection> first = document->GetPreviewSelectionSet()->GetFirst();
        return first && first->IsA<QVxFeaturePlacementPreviewSelection>();
    };
    EXPECT_FALSE(isHighlighted());
    triad = nullptr;
    EXPECT_TRUE(isHighlighted());
}

TEST_F(TriadTest, HasTheColorThatTheDocumentHasForIt)
{
    Show(T::DragX | T::DragY | T::DragZ);
    const auto isGreen = [&] {
        const uint32_t color = TakeScreenPicture().At(kArrow.x, kArrow.y);
        // Green has to be more than twice each of the other two bytes. 0x10C010 passes with 192
        // against 16, and white fails. Red and blue are treated alike, so their order in the
        // number doesn't matter.
        return (color >> 8 & 0xff) > 2 * (color & 0xff) && (color >> 8 & 0xff) > 2 * (color >> 16 & 0xff);
    };
    EXPECT_FALSE(isGreen());
    triad.reset();
    // The style is added while no triad exists, and the next Show builds one that finds it.
    // Without the style the last check would say nothing, hence the ASSERT.
    ASSERT_TRUE(document
                    ->ProcessChangeRequest(*MakeCounted<QVxCreateTavrineStyleReq>(
                        KUxStylesManager::c_RenderingCollection, L"",
                        KUxTavrineUtil::MakeAppearance(L"QVxTriadColor", {0, 1, 0, 1})))
                    .IsOk());
    Show(T::DragX | T::DragY | T::DragZ);
    EXPECT_TRUE(isGreen());
}

TEST_F(TriadTest, MarksOfTheRulersGiveTheirValue)
{
    TQuNew<KYxModelingSettings>(document->GetTQuDb().MainSegment())->Set3dSnapAngle(L"15 deg");
    for (const auto option : {WAxUtils::LinearRuler, WAxUtils::AngularRuler})
        WAxUtils::SetUIOption(option, true);

    // So far from the model there is a mark every 10 cm.
    Show(T::DragX | T::DragY | T::DragZ, QVxTriadDisplayFlag::Displacement | QVxTriadDisplayFlag::Ruler);
    // Y points up on the screen, so going from 260 to 240 is 20 pixels forwards, or 2 cm.
    Drag({400, 260}, {400, 240});
    EXPECT_EQ(triad->GetEquation(T::DragY), L"20 mm");
    // 200 pixels above the middle is the mark for 20 cm. It is counted from the start and not from
    // the 2 cm reached by the drag, so the result is 20 and not 22.
    Click({400, 100});
    EXPECT_EQ(triad->GetEquation(T::DragY), L"20.000 cm");
    EXPECT_TRUE(GetPlace().isEqualTo({0, 20, 0}));

    // Marks about the start, just outside of the circle on which the triad stands.
    triad = nullptr;
    Show(T::RotateSphere, QVxTriadDisplayFlag::AngleArc);
    triad->SetPendingXformOfTriad(PkGeMatrix3d().setToTranslation({10, 0, 0}));
    triad->UpdateTriadGraphics();
    // 81 pixels right and 81 up is 45 degrees, at a distance of about 114.6 pixels from the start.
    // The triad itself stands 100 pixels away from it.
    Click({481, 219});
    EXPECT_EQ(triad->Impl()->GetRotateSphereEquation(), L"45.00");
}

TEST_F(TriadTest, HotZoneExplainsItselfWhileTheCursorRestsOnIt)
{
    Show(T::DragX);
    triad->SetTooltip(T::DragX, L"Depth");
    Move(kArrow);
    // The tooltip comes with a delay, so messages are pumped for two seconds while the cursor
    // stays where it is.
    PumpMessagesFor(2000);
    EXPECT_TRUE(QVxHUDTooltip::Get()->TooltipDisplayed());
    EXPECT_EQ(ZOxHeadsUpDisplay::GetHeadsUpDisplay()->GetHUDString(), L"Depth");
    Move(kArrow + CPoint(0, 200));
    EXPECT_FALSE(QVxHUDTooltip::Get()->TooltipDisplayed());
}

TEST_F(TriadTest, ValuesMoveTurnAndScaleIt)
{
    Show(0x3FFFFF);
    triad->ApplyDrag(5, T::DragX, true);
    // With true as the last argument the client hears a whole drag, and its beginning is marked as
    // set by a program.
    EXPECT_THAT(heard, testing::ElementsAre("set", "drag 50", "end 50"));
    EXPECT_EQ(triad->GetHotZone(), T::None);

    // The same angle twice turns once; then the arrow of X points along Y.
    triad->ApplyDrag(L"90 deg", T::RotateZ, false);
    triad->ApplyDrag(L"90 deg", T::RotateZ, false);
    triad->ApplyDrag(L"20 mm", T::DragX, false);
    // The turn gave the moves a new start at (5, 0, 0). The 20 mm along the turned X axis are
    // added there as 2 cm in Y and don't replace the 5 cm.
    EXPECT_TRUE(GetPlace().isEqualTo({5, 2, 0}));

    triad->ApplyDrag(L"3", T::ScaleXY, false);
    EXPECT_EQ(triad->GetScaleMatrix().entry[0][0], 3);
    EXPECT_EQ(triad->GetScaleMatrix().entry[1][1], 3);
    EXPECT_EQ(triad->GetScaleMatrix().entry[2][2], 1);
}

TEST_F(TriadTest, LimitsAndUnitsRefuseValues)
{
    Show(T::DragX | T::RotateX);
    triad->RestrictDragTo(T::DragX, WAx::Greater, L"-10 mm", WAx::NotGreater, L"40 mm",
                          WAxTriadValueRestriction::Always);
    // The rows build on each other: a refused value leaves the triad at the 4 cm that the first
    // row reached. The upper limit itself is allowed and the lower one isn't.
    const struct
    {
        const wchar_t* text;
        // A refusal passes on the value that was asked for, so 40.1 mm is noted as 40 after
        // rounding. An angle gives no length at all, and its note has no number.
        const char* heard;
        double place;
    } cases[] = {{L"40 mm", "drag 40", 4},
                 {L"40.1 mm", "refused 40", 4},
                 {L"-10 mm", "refused -10", 4},
                 {L"20 deg", "refused", 4},
                 {L"1 cm + 5 mm", "drag 15", 1.5}};
    for (const auto& [text, expected, place] : cases) {
        // Each row is judged by its own notes alone. The expected one is searched for among them,
        // because a drag is also noted at its start and end.
        heard.clear();
        triad->ApplyDrag(text, T::DragX, true);
        EXPECT_THAT(heard, testing::Contains(expected)) << testing::PrintToString(text);
        EXPECT_NEAR(GetPlace().x, place, 1e-9) << testing::PrintToString(text);
    }

    // A free move sets the radius as well, and so keeps its limits.
    triad->RestrictDragTo(T::eDragRadius, WAx::NotGreater, L"30 mm", WAx::NoRelation, {},
                          WAxTriadValueRestriction::Always);
    for (const wchar_t* text : {L"20 mm", L"35 mm"})
        triad->ApplyDrag(text, L"10 mm", L"0", T::OriginSphere, false);
    // The radius takes the first of the three equations, so it is 20 mm and not the 22.4 mm that
    // 20 and 10 would give together. 35 mm is within the 40 mm allowed along X, but above the 30
    // mm for the radius, so the earlier value stays.
    EXPECT_EQ(triad->GetEquation(T::eDragRadius), L"20 mm");

    KUxXmlElement description(L"Triad");
    triad->DescribeUsingXml(description);
    ASSERT_EQ(description.GetChildren().size(), 1u);
    const std::list<KUxXmlElement>& restrictions = description.GetChildren().front().GetChildren();
    ASSERT_EQ(restrictions.size(), 2u);
    // Zones and relations are written as numbers: 1 stands for Greater and 4 for NotGreater. The
    // equations keep the text they were given, with the unit.
    const std::vector<std::pair<std::wstring, std::wstring>> expected = {{L"HotZone", L"2"},
                                                                         {L"Relation1", L"1"},
                                                                         {L"Equation1", L"-10 mm"},
                                                                         {L"Relation2", L"4"},
                                                                         {L"Equation2", L"40 mm"}};
    EXPECT_EQ(restrictions.front().GetAttributes(), expected);
}

TEST_F(TriadTest, FieldsFollowWhatCanBeDragged)
{
    Show(T::PlaneXY);
    const QVxTriadModifierImpl& values = *triad->Impl();
    EXPECT_THAT(values.DimensionHotZones(), testing::ElementsAre(T::DragX, T::DragY));
    // Field 1 belongs to DragY, which can't be dragged by itself here, so the plane that contains
    // it becomes the hot zone.
    triad->Impl()->SelectHotZoneFromField(1, false);
    EXPECT_EQ(triad->GetHotZone(), T::PlaneXY);

    triad->SelectableTriadSegments(T::OriginSphere);
    // The ball alone has no fields. Once there are fields for Y and Z, it leads to the first of
    // them, which has the index 0.
    EXPECT_EQ(values.DimensionFromHotZone(T::OriginSphere), QVxTriadModifier::kNoDimension);
    triad->SelectableTriadSegments(T::OriginSphere | T::DragY | T::DragZ);
    EXPECT_EQ(values.DimensionFromHotZone(T::OriginSphere), 0u);
}

TEST_F(TriadTest, GripsShowWhereTheyLead)
{
    const struct
    {
        const char* what;
        uint32_t parts;
        T::EHotZone active;
        // In pixels from the middle, with y downwards. {15, -114} and {0, 115} are both about 115
        // pixels away, on the same circle: near the top its arc is there at rest, while the
        // opposite side needs the rotation to be in use.
        CPoint place;
        bool isDrawn;
    } cases[] = {
        {"a line to the arrow", T::DragX, T::None, {30, 0}, true},
        {"none where there is a grip to scale with", T::DragX | T::ScaleX, T::None, {12, 0}, false},
        {"a sector to the grip of a rotation", T::RotateZ, T::None, {0, -52}, true},
        {"none beside an arrow", T::RotateZ | T::DragZ, T::None, {0, -52}, false},
        {"the way of a rotation", T::RotateZ, T::None, {15, -114}, true},
        {"its whole circle while it is in use", T::RotateZ, T::RotateZ, {0, 115}, true},
        {"a guide while an axis is scaled", T::ScaleX | T::ScaleGuideX, T::ScaleX, {80, 0}, true},
        {"only then", T::ScaleX | T::ScaleGuideX, T::None, {80, 0}, false},
        {"guides while a plane is scaled", T::ScaleXY, T::ScaleXY, {39, -39}, true},
        {"only then", T::ScaleXY, T::None, {39, -39}, false},
    };
    for (const auto& [what, parts, active, place, isDrawn] : cases) {
        triad = nullptr;
        Show(parts, QVxTriadDisplayFlag::Grips);
        if (active) {
            triad->SetHotZone(active);
            // Makes the zone count as in use without a mouse button being pressed.
            triad->QuasiActivate();
        }
        EXPECT_EQ(IsDrawnAt(place), isDrawn) << what;
    }
}

TEST_F(TriadTest, ShowsBothWaysAlongAnEdge)
{
    Show(T::eFollowEdge);
    // This first call also takes the picture without the triad, for which the triad is switched
    // off and on again. Doing so before the cursor reaches the ball keeps the hovering below
    // undisturbed.
    EXPECT_FALSE(IsDrawnAt({45, 0}));
    Move({400, 300}); // onto the ball
    EXPECT_TRUE(IsDrawnAt({45, 0}));
    EXPECT_TRUE(IsDrawnAt({-45, 0}));
    Move({400, 500});
    EXPECT_FALSE(IsDrawnAt({45, 0}));
    triad->SetHotZone(T::eFollowEdge);
    triad->QuasiActivate();
    // The cursor is still far off at (400, 500), so it is the active zone that shows both ways
    // now.
    EXPECT_TRUE(IsDrawnAt({45, 0}));
}

TEST(TriadInPlace, LeavesOutWhatIsSeenEdgeOn)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2", "save turned.qpk", "assembly", "place turned.qpk 0 0 0 A turned 90",
                "view front", "edit in place A"});
    // Nobody drags here, so the plain notifier will do and no listener is needed. The axes are
    // those of the part edited in place, which the assembly has turned by 90 degrees.
    QVxTriadModifier triad(std::make_unique<QVxTriadModifierNotifier>(), KAxDocUtil::GetActiveServerDocument(),
                           T::kAxialDrags, T::kAxialDrags, PkGeMatrix3d());
    triad.SetTriadDisplayFlags(QVxTriadDisplayFlag::HideEdgeOn);
    triad.SelectableTriadSegments(T::kAxialDrags);
    triad.UpdateTriadGraphics();
    QVxTriadNode& node = *triad.Impl()->GetTriadNode();
    EXPECT_FALSE(node.FindPart(T::DragX)) << "it points at the user";
    EXPECT_TRUE(node.FindPart(T::DragY));
}

TEST_F(TriadTest, NegativeAnglesGoBackwardsOrAllTheWayRound)
{
    WAxUtils::SetUIOption(WAxUtils::AngularRuler, true);
    for (const bool isBackwards : {true, false}) {
        triad = nullptr;
        Show(T::RotateSphere, QVxTriadDisplayFlag::AngleArc);
        // The flag is on although Show wasn't given it by name, so it has to be taken away for the
        // arc that goes all the way round.
        if (!isBackwards)
            triad->UnsetTriadDisplayFlags(QVxTriadDisplayFlag::MirrorNegativeArc);
        triad->SetPendingXformOfTriad(PkGeMatrix3d().setToTranslation({10, 0, 0}));
        triad->ApplyDrag(L"-90 deg", T::RotateSphere, false);
        // The arc begins at the right, 100 pixels from the middle, and ends below it. Backwards it
        // passes -45 degrees, which is (71, 71) on the screen. The other way it covers 270 degrees
        // and passes the upper left at (-71, -71).
        EXPECT_EQ(IsDrawnAt({71, 71}), isBackwards);
        EXPECT_EQ(IsDrawnAt({-71, -71}), !isBackwards);
        EXPECT_TRUE(IsDrawnAt({-119, 5})) << "the ruler's edge";
    }
}

TEST_F(TriadTest, AssistiveProgramsFollowAndSetItsValues)
{
    Show(T::DragX | T::RotateZ | T::OriginSphere);
    std::vector<std::wstring> told;
    const UiaListener listener([&](const UiaEvent& event) {
        told.push_back(event.element->GetText() + L" " + std::to_wstring(event.kind) + L" " + event.oldValue + L">" +
                       event.newValue);
    });
    Drag(kArrow, kArrow + CPoint(20, 0));
    EXPECT_EQ(told.front(), L"DragX 8 >");
    // A change carries the old and the new equation as text, here for the last 2 pixels of the
    // drag. The events of kind 8 and 9 around the changes have no values.
    EXPECT_THAT(told, testing::Contains(L"DragX 4 18 mm>20 mm"));
    EXPECT_EQ(told.back(), L"DragX 9 >");

    // Three segments can be dragged, but the element has just two children.
    EXPECT_EQ(UiaClient::Find(L"Triad").GetChildren().size(), 2u);
    const UiaClientElement x = UiaClient::Find(L"DragX");
    EXPECT_EQ(x.SetValue(L"5 mm"), UiaResult::Ok);
    // The value is a distance from the start, so 5 mm replaces the 20 mm of the drag.
    EXPECT_TRUE(GetPlace().isEqualTo({0.5, 0, 0}));
    triad = nullptr;
    // The client still holds the element after the triad is gone, and setting a value has to fail
    // with a result instead of reaching the destroyed triad.
    EXPECT_EQ(x.SetValue(L"7 mm"), UiaResult::ElementNotAvailable);
}
