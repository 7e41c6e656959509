// What developers set about drawing, and how they measure it.
#include "Bench.h"
#include "DebugCommands/View/FrameRateRequest.h"
#include "DebugCommands/View/Resources.h"
#include "JAx/Util.h"
#include "VO/SceneView.h"
#include "VOData/DebugPreferences.h"
#include "Windows/Message.h"
#include "Windows/System/Registry.h"
#include "ZOSrv/Preferences/HighlightOptions.h"
#include "ZOSrv/SceneDoc.h"

#include <gmock/gmock.h>

namespace {

using Preferences = VOxDebugPreferences;
using Request = QVxDebugFrameRateRequest;

class DrawingTools : public testing::Test
{
protected:
    DrawingTools() { m_bench.Play({"part", "cylinder 0 0 0  2 3", "view iso"}); }
    ~DrawingTools() override
    {
        Preferences::SetShowFacets(false);
        Preferences::SetMinShowPartsFrameRate(0);
        Preferences::SetMinFullLODFrameRate(Preferences::kUsualFullRate);
        Preferences::SetMinIcosaWrapTolerance(0);
        unsetenv("ZedadaroTestToolbar");
    }

    std::vector<uint32_t> Draw()
    {
        VOxSceneView& view = *m_bench.GetApplication().GetView();
        view.InvalidateView(ZOX_UPDATE_DISPLAY, false);
        return view.GetPicture().pixels;
    }

    Bench m_bench;
};

TEST_F(DrawingTools, LeaveOutDetailOnlyWhileTheCameraMoves)
{
    VOxSceneView& view = *m_bench.GetApplication().GetView();
    const std::vector<uint32_t> complete = Draw();
    for (void (*const setRate)(double) : {Preferences::SetMinShowPartsFrameRate, Preferences::SetMinFullLODFrameRate}) {
        setRate(1e9); // which no machine reaches
        EXPECT_EQ(Draw(), complete);
        view.BeginInteractive();
        EXPECT_NE(Draw(), complete);
        view.EndInteractive();
        EXPECT_EQ(view.GetPicture().pixels, complete); // without being asked for
        setRate(0);
        view.BeginInteractive();
        EXPECT_EQ(Draw(), complete);
        view.EndInteractive();
    }
}

TEST_F(DrawingTools, DrawSmallBodiesAsIcosahedra)
{
    const std::vector<uint32_t> complete = Draw();
    Preferences::SetMinIcosaWrapTolerance(10);
    EXPECT_EQ(Draw(), complete); // it has some hundred pixels
    Preferences::SetMinIcosaWrapTolerance(10000);
    EXPECT_NE(Draw(), complete);
}

TEST_F(DrawingTools, KeepTheSettingsThatWereApplied)
{
    HKEY key = nullptr;
    ASSERT_EQ(RegCreateKeyEx(HKEY_CURRENT_USER, L"Software\\DrawingTools", &key), ERROR_SUCCESS);
    ZOxHighlightOptions& highlight = *ZOxHighlightOptions::GetCurrent();
    Preferences::SetMinIcosaWrapTolerance(12.5);
    highlight.SetPmFaceSelHighlightOpts(ZOxHighlightOptions::WideLines);
    highlight.SetTranslucencyForCompHighlight(0.75f);
    VOxPreferences::WritePreferences(key);
    highlight.WriteDebugHighlightOpts(key);
    RegSetValueEx(key, L"DynamicLODFactor", {std::wstring(L"large")});

    Preferences::SetMinIcosaWrapTolerance(0);
    highlight = {};
    VOxPreferences::ReadPreferences(key);
    ZOxHighlightOptions::GetCurrent()->ReadDebugHighlightOpts(key);
    EXPECT_EQ(Preferences::GetMinIcosaWrapTolerance(), 12.5);
    EXPECT_EQ(Preferences::GetDynamicLODFactor(), 1);
    EXPECT_EQ(highlight.GetPmFaceSelHighlightOpts(), ZOxHighlightOptions::WideLines);
    EXPECT_EQ(highlight.GetPmEdgeSelHighlightOpts(), 24u);
    EXPECT_EQ(highlight.GetTranslucencyForCompHighlight(), 0.75f);
    highlight = {};
    RegCloseKey(key);
}

TEST_F(DrawingTools, StopMeasuringWhenTheViewIsClosed)
{
    ZOxSceneDoc* document = m_bench.GetApplication().GetView()->GetDocument();
    const auto request = MakeCounted<Request>(2, 100, Request::Orbit);
    m_bench.Play({"answer OK"}); // to the error
    PostWork([this] { m_bench.Play({"close"}); });
    EXPECT_EQ(document->ProcessNoTxnRequest(*request).GetId(), uint32_t(MSG_FRAME_RATE_VIEW_CLOSED));
    EXPECT_EQ(Preferences::PostStat(), Preferences::NoStat);
    PumpMessages();
    EXPECT_EQ(request->_Execute(nullptr).GetId(), uint32_t(MSG_FRAME_RATE_NO_VIEW));
}

TEST_F(DrawingTools, DigitsChangeTheDebugNumbers)
{
    m_bench.Play({"switch ZedadaroTestToolbar", "part", "key ctrl 5", "key ctrl 5", "key shift 5", "key ctrl A"});
    EXPECT_EQ(JAxUtil::GetDebugNumber(5), 2);
    m_bench.Play({"key ctrl shift 5", "key ctrl shift 5", "key ctrl shift 5"});
    EXPECT_EQ(JAxUtil::GetDebugNumber(5), -1);
    JAxUtil::BumpDebugNumber(5, 1);
}

} // namespace
