// The triads that commands have by name can be dragged as their names say.
#include "ZOUI/Interaction/TriadFactories.h"
#include "Command/Input/Triad.h"
#include "Command/Input/WAxTriadModifierImpl.h"
#include "Command/Triad/TriadDisplayFlags.h"
#include "PickBench.h"
#include "Windows/Text/Format.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Select.h"
#include "ky/Part/Part.h"

namespace {
using Keys = WAxTriadFactories;
using T = WAxTriadTypes;

// Makes triads by their factory names and checks what each can do. One test drags them in a view:
// PlaceCmd creates a PlaceInteractor, which makes the triad for the key that Start has put into a
// static member. The other makes triads without an interactor and compares their fields and look
// with a table. Screen places in the drags follow from the view, in which ten pixels are one unit
// and the origin is at (400, 300).
constexpr UINT kCommandId = 40126;

class PlaceInteractor : public WAxInteractor
{
public:
    // The select was created first and is the active input, so the triad has to be kept
    // quasi-active to be dragged all the same.
    explicit PlaceInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        KeepTriadQuasiActive(true);
        triad->GetTriadView()->SetManipulatorVisibility(true);
    }

    // Static because the command creates the interactor and passes nothing but itself.
    static inline std::wstring key;
    WAxSelect* select = WAxSelect::MakeFromSelectFactory(WAxSelectFactories::c_strFace, this, L"face"); // is active
    WAxTriad* triad = WAxTriad::MakeFromTriadFactory(key, this, L"place");
};

class PlaceCmd : public WAxCommand
{
public:
    explicit PlaceCmd(ZOxSceneDoc* document) : WAxCommand(document, kCommandId) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<PlaceInteractor>(this); }
};

class TriadFactoriesTest : public PickBench
{
protected:
    TriadFactoriesTest()
    {
        document->UI()->AddCommand(WAxCommand::MakeFWCommand(std::make_unique<PlaceCmd>(document)));
    }

    // Sets the key before the command is sent, as the interactor reads it while it is being
    // constructed. The triad belongs to the interactor that is running now, so the loop fetches a
    // new one for each key.
    WAxTriad& Start(const wchar_t* key)
    {
        PlaceInteractor::key = key;
        document->UI()->OnCmdMsg(kCommandId, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
        return *static_cast<PlaceInteractor&>(*WAxCommand::GetActive(document)->RunningInteractor()).triad;
    }

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb()); // has the units
};

TEST_F(TriadFactoriesTest, MoveAlongTheirArrows)
{
    // From the places of the arrows along X and Y: where the triad is afterwards.
    const struct
    {
        const wchar_t* key;
        // Places after the first and after the second drag. The second adds to the first: XY ends
        // at (3, 3, 0), while a triad with no arrow at either place stays at the origin.
        PkGePoint3d alongX, alongY;
    } cases[] = {
        {Keys::c_strXAxisTranslate, {3, 0, 0}, {3, 0, 0}},   {Keys::c_strYAxisTranslate, {0, 0, 0}, {0, 3, 0}},
        {Keys::c_strXYPlaneTranslate, {3, 0, 0}, {3, 3, 0}}, {Keys::c_str3DRotate, {0, 0, 0}, {0, 0, 0}},
        {Keys::c_strCurveEdgeRadius, {0, 0, 0}, {0, 3, 0}},
    };
    for (const auto& [key, alongX, alongY] : cases) {
        WAxTriad& triad = Start(key);
        // Takes hold 3 units to the right of the origin and pulls 3 further, which gives X = 3 if
        // there is an arrow.
        Drag({430, 300}, {460, 300});
        EXPECT_TRUE(triad.Position().isEqualTo(alongX)) << key;
        // The arrow along Y has moved with the triad. After X = 3 it is at 400 + 30 = 430,
        // otherwise still at 400.
        const int x = 400 + int(alongX.x * 10);
        // Screen Y grows downwards, so going from 270 to 240 is +3 along Y.
        Drag({x, 270}, {x, 240});
        EXPECT_TRUE(triad.Position().isEqualTo(alongY)) << key;
    }
}

TEST_F(TriadFactoriesTest, HaveTheFieldsOfTheirTask)
{
    const struct
    {
        const wchar_t* key;
        // Compared as a vector, so the order of the fields counts, too.
        std::vector<T::EHotZone> fields;
        uint32_t look;
    } cases[] = {
        {Keys::c_strCustom, {T::Custom}, 0},
        {Keys::c_strXAxisRotate, {T::RotateX}, 0},
        {Keys::c_strYZPlaneTranslateAndRotate, {T::DragY, T::DragZ, T::RotateX}, 0},
        {Keys::c_str3DTranslateAndRotate, {T::DragX, T::DragY, T::DragZ, T::RotateX, T::RotateY, T::RotateZ}, 0},
        {Keys::c_strLinearDraft, {T::DragX, T::RotateSphere}, QVxTriadDisplayFlag::Ruler},
        {Keys::c_strRevolve, {T::RotateSphere}, QVxTriadDisplayFlag::AngleArc},
        {Keys::c_strDraft, {T::RotateSphere}, QVxTriadDisplayFlag::AngleArc},
        {Keys::c_strPullDirection, {T::DragX}, QVxTriadDisplayFlag::Ruler},
        {Keys::c_strHoleLinearPoint, {T::DragSphere}, 0},
        {Keys::c_strHoleDiameter, {T::eDragRadius}, 0},
        {Keys::c_strAlongEdgeTranslate, {T::eFollowEdge}, QVxTriadDisplayFlag::ShortArrows},
        {Keys::c_strAlongEdgesTranslateSphere, {T::eFollowEdgesSphere}, QVxTriadDisplayFlag::Grips},
    };
    for (const auto& [key, fields, look] : cases) {
        // There is no interactor to belong to, so the test deletes the triad.
        const std::unique_ptr<WAxTriad> triad(WAxTriad::MakeFromTriadFactory(key, nullptr, L"place"));
        ASSERT_TRUE(triad) << key;
        EXPECT_EQ(triad->Factory(), key);
        const QVxWAxTriadModifierImpl& view = *triad->GetTriadView();
        EXPECT_EQ(view.DimensionHotZones(), fields) << key;
        // Looks just for the flags in the table; others may be set, and a look of 0 asks for
        // nothing.
        EXPECT_EQ(view.GetTriadDisplayFlags() & look, look) << key;
        // A new triad has no field chosen, even if it has only one.
        EXPECT_EQ(triad->ActiveDimension(), WAxModifier::kNoDimension);
    }
    EXPECT_FALSE(WAxTriad::MakeFromTriadFactory(L"Nothing", nullptr, L"place"));
}

} // namespace
