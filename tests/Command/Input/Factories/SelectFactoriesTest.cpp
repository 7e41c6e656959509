// What the selects pick that commands have by name.
#include "Command/Input/WAxSelect.h"
#include "JAx/Util.h"
#include "MFC/ExtensionModule.h"
#include "PartScene.h"
#include "ZOUI/Interaction/InputFactory.h"

namespace {

using Keys = WAxSelectFactories;

// A box, a cylinder and a sheet, seen from above.
class SelectFactoriesTest : public PartScene
{
protected:
    // The bodies stand apart along X, starting at 0, 3 and 6, so that a place belongs to one of
    // them. The curved side of the cylinder tells planar faces from others, and the sheet tells
    // surfaces from solids. The texts are registered here because the test expects the selects to
    // have prompts and descriptions.
    SelectFactoriesTest()
    {
        AddBox({0, 0, 0}, 1, 1, 1);
        Add({.shape = Shape::Cylinder, .origin = {3, 0.5, 0.5}, .axis = {1, 0, 0}, .dimensions = {L"5 mm", L"1 cm"}});
        Add({.shape = Shape::Sheet, .profile = {{6, 0, 1}, {7, 0, 1}, {7, 1, 1}, {6, 1, 1}}});
        LookAlong({0, 0, -1}, {0, 1, 0});
        JAx::RegisterLibrary(m_texts, 14);
    }
    ~SelectFactoriesTest() override { AfxFreeLibrary(m_texts); }

    // Makes a select without an interactor, so the caller owns it. An unknown key gives null.
    static std::unique_ptr<WAxSelect> Make(const std::wstring& key)
    {
        return std::unique_ptr<WAxSelect>(WAxSelect::MakeFromSelectFactory(key, nullptr, L"select"));
    }

    // An 'x' for each place at which the select accepts something.
    std::string Test(WAxSelect& select)
    {
        // The order is that of the characters in the result: box, cylinder and sheet, then a
        // straight and a round edge, then a corner of the box.
        constexpr PkGePoint3d kPlaces[] = {{0.5, 0.5, 1}, {3.5, 0.5, 1}, {6.5, 0.5, 1}, // faces
                                           {0.3, 0, 1},   {3, 0.7, 0.9},                // edges
                                           {0, 0, 1}};                                  // a vertex
        // PickAt goes by the filter of the scene, so the select's own has to be put there before
        // the first pick.
        filter = *select.SelectionFilter();
        std::string accepted;
        for (const PkGePoint3d& place : kPlaces)
            accepted += PickAt(place)->IsEmpty() ? '-' : 'x';
        return accepted;
    }

private:
    HMODULE m_texts = AfxLoadLibrary(JAxUtil::GetLPResourceDLLPath(L"QvRes.dll"));
};

TEST_F(SelectFactoriesTest, PickWhatTheirNamesSay)
{
    // What is in reach of a place counts, not only what lies exactly there. "x-xx--" for planar
    // faces means: the box, not the side of the cylinder, the sheet, and at the straight edge a
    // planar face beside it. "---x-x" for linear edges takes the straight edge, refuses the round
    // one, and at the corner takes an edge that ends there.
    constexpr struct
    {
        const wchar_t* key;
        const char* accepted;
        bool allowsMultiple;
    } kCases[] = {
        {Keys::c_strBody, "xx-xxx", false},
        {Keys::c_strBodies, "xx-xxx", true},
        {Keys::c_strSolidorSurfBody, "xxxxxx", false},
        {Keys::c_strEdge, "---xxx", false},
        {Keys::c_strEdges, "---xxx", true},
        {Keys::c_strEdgeLinear, "---x-x", false},
        {Keys::c_strEdgesLinear, "---x-x", true},
        {Keys::c_strFace, "xxxxx-", false},
        {Keys::c_strFaces, "xxxxx-", true},
        {Keys::c_strFacePlanar, "x-xx--", false},
        {Keys::c_strFacesPlanar, "x-xx--", true},
        {Keys::c_strPlanar, "x-xx--", false},
        {Keys::c_strPlanars, "x-xx--", true},
        {Keys::c_strRay, "-x-xxx", false},
        {Keys::c_strRays, "-x-xxx", true},
        {Keys::c_strCenterline, "------", false},
        {Keys::c_strTerminatorTo, "xxxxx-", false},
        {Keys::c_strExtrudeTerminatorTo, "xxxxxx", false},
        {Keys::c_strTerminatorFrom, "xxxxx-", false},
        {Keys::c_strHoleTerminatorTo, "xx-xx-", false},
        {Keys::c_strVertices, "-----x", true},
        {Keys::c_strVertex, "-----x", false},
        {Keys::c_strHoleDimension, "------", false},
        {Keys::c_strDatums, "------", true},
    };
    for (const auto& [key, accepted, allowsMultiple] : kCases) {
        const std::unique_ptr<WAxSelect> select = Make(key);
        // Stops here on a missing factory, since the select is dereferenced next.
        ASSERT_TRUE(select) << key;
        EXPECT_EQ(Test(*select), accepted) << key;
        EXPECT_EQ(select->AllowMultiple(), allowsMultiple) << key;
        // The select remembers the key that it was made by.
        EXPECT_EQ(select->Factory(), key);
        EXPECT_FALSE(select->Prompt().empty() || select->Token().Text().empty() || select->Description().empty());
    }
    // These factories leave the filter empty; the command has to fill it in before it can rely on
    // the select.
    for (const wchar_t* key :
         {Keys::c_strDefault, Keys::c_strTSplineEntity, Keys::c_strHoleCenterPoints, Keys::c_strPoints,
          Keys::c_strPoint, Keys::c_strVector, Keys::c_strFeatureForPattern, Keys::c_strWorkFeaturesForPattern}) {
        const std::unique_ptr<WAxSelect> select = Make(key);
        ASSERT_TRUE(select) << key;
        EXPECT_TRUE(select->SelectionFilter()->IsEmpty()) << "the command says what it takes";
    }
    // An unknown name must not fall back to some default select.
    EXPECT_FALSE(Make(L"Nothing"));
}

} // namespace
