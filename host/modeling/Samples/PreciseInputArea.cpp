// A command that places points by coordinates, typed while the mouse moves.
#include "Command/Input/Points/PreciseInputMiniToolbar.h"
#include "JAxShared/TextCommand.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Sketch/TypedPointsState.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/State.h"

#include <sstream>

namespace {

// Places points that are typed as coordinates or clicked, and keeps the last one as text.
// PlacePointsCmd runs a TypedPointsState around a PointState, which owns the input toolbar and the
// target for mouse events. Mouse moves and typing both lead to Adjust, which works out the current
// point, and a click or an accepted entry leads to Place, which stores it here. "Place point"
// reads it back.
std::wstring s_lastPoint;

class PointTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit PointTarget(QVxPreciseInputMiniToolbar& input) : m_input(input) {}

    void Adjust()
    {
        std::vector<PkGePlane> planes;
        // The toolbar combines the typed values with the pixel of the mouse and leaves the result
        // in m_point, which is set nowhere else.
        m_input.AdjustInput(m_point, planes, m_pixel);
    }
    void Place()
    {
        const auto number = [](double value) { return std::abs(value) < 1e-9 ? 0 : value; };
        std::wostringstream text;
        text << number(m_point.x) << L' ' << number(m_point.y) << L' ' << number(m_point.z);
        s_lastPoint = text.str();
        // The next coordinates count from this point. It is passed on as it is; only the text has
        // tiny values turned to 0.
        m_input.SetRelativeOrigin(m_point);
    }

private:
    YUxTargetStatus OnMouseMove(YUxEvent* event)
    {
        m_pixel = event->Position();
        Adjust();
        return {yux::kContinue};
    }
    YUxTargetStatus OnLButtonDown(YUxEvent* event)
    {
        // Takes the position of the click itself first, since the last mouse move may have been
        // elsewhere.
        OnMouseMove(event);
        Place();
        // Makes the toolbar ready for the next point, so that points can be placed until the user
        // stops.
        m_input.Resume(m_input.GetCurrentState(), true);
        return {yux::kContinue};
    }

    QVxPreciseInputMiniToolbar& m_input;
    PkGePoint3d m_point;
    CPoint m_pixel;
};

BEGIN_MESSAGE_MAP(PointTarget, ZOxDocEventTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
END_MESSAGE_MAP()

class PointState : public ZOxTargetState
{
    DECLARE_MESSAGE_MAP()

public:
    // The steps are not yet constructed when this runs, as PlacePointsCmd declares them after this
    // state. The reference may be kept here but not used.
    PointState(ZOxSceneDoc* document, TypedPointsState& steps) : m_steps(steps)
    {
        const auto part =
            VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(KYxComponent::Of(document->GetTQuDb()));
        m_input.Create(document, document, part, QVxPreciseInputMiniToolbar::GetDefaultPosition());
    }

    YUxEventTarget* OnActivate() override
    {
        m_input.SetVisible(true);
        m_input.Resume(this, false);
        // Mouse events go to the target while this state is active.
        return &m_target;
    }
    // Only suspends the toolbar, because the state can be activated again. HideInput destroys it
    // when the whole command ends.
    void OnTerminate(int64_t) override { m_input.Suspend(false); }
    void HideInput() { m_input.Destroy(); }

private:
    // Typing changes the point without a mouse move, so it is worked out again from the last
    // pixel.
    void OnRefresh() { m_target.Adjust(); }
    // The same steps as for a click, but with the last known pixel: the typed values are applied
    // before the point is stored.
    void OnAccept()
    {
        m_target.Adjust();
        m_target.Place();
        m_input.Resume(this, true);
    }
    void OnReposition() { m_steps.PlaceTriad(m_input); }
    // Ends the command as cancelled. The points placed before stay told, since s_lastPoint is not
    // touched.
    void OnStop() { GetCommand()->GetEventContext()->Finish(yux::kCancel); }

    TypedPointsState& m_steps;
    QVxPreciseInputMiniToolbar m_input;
    // Refers to m_input, which therefore has to be declared before it.
    PointTarget m_target{m_input};
};

BEGIN_MESSAGE_MAP(PointState, ZOxTargetState)
ON_COMMAND(QVX_PRECISE_INPUT_REFRESH, OnRefresh)
ON_COMMAND(QVX_PRECISE_INPUT_ACCEPT, OnAccept)
ON_COMMAND(QVX_PRECISE_INPUT_CANCEL, OnStop)
ON_FRAMEWORK_EVENT(QVX_PRECISE_INPUT_REPOSITION, OnReposition)
END_MESSAGE_MAP()

class PlacePointsCmd : public ZOxDocStateCmd
{
public:
    explicit PlacePointsCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true), m_points(document, m_steps) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnTerminate(int64_t) override { m_points.HideInput(); }

private:
    PointState m_points;
    // The two states refer to each other. PointState comes first and only stores its reference,
    // while the steps get a state that is complete.
    TypedPointsState m_steps{m_points};
    ZOxTargetStateResolver m_resolver{&m_steps};
};

class PlaceTextCommand : public JAxTextCommand
{
public:
    PlaceTextCommand()
        : JAxTextCommand(L"Place", L"Places points by coordinates, or tells the last one.\r\nUsage: Place [point]")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        // Tells the last point without needing a document. Any other word, or none, starts
        // placing.
        if (parameters.Parameters() && parameters.Parameter(0) == L"point")
            return s_lastPoint.empty() ? L"No point was placed." : s_lastPoint;
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document || !KYxComponent::Of(document->GetTQuDb()))
            return L"There is no part.";
        // Cleared so that "Place point" does not tell a point of an earlier run when none has been
        // placed in this one.
        s_lastPoint.clear();
        auto command = std::make_unique<PlacePointsCmd>(document);
        PlacePointsCmd& running = *command;
        document->UI()->AddCommand(std::move(command));
        running.Execute();
        return {};
    }
} s_placeTextCommand;

} // namespace
