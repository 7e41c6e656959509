// A command that places points by coordinates, typed while the mouse moves.
#include "JAxShared/TextCommand.h"
#include "QvVoObjects/PartNode.h"
#include "Scene/Input/PreciseInputMiniToolbar.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocCmd.h"
#include "ZOUI/EventTarget.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/State.h"
#include "ZOUI/TargetStateResolver.h"

#include <sstream>

namespace {

// Coordinates of the last point placed, as text. PointTarget::Place writes it, and
// PlaceTextCommand clears it at the start of a run and reads it out for "Place point". There is
// one for all documents, and empty means no point yet.
std::wstring lastPoint;

// Keeps the current pixel and the point that belongs to it. Mouse moves and the toolbar's
// messages, passed on by PointState, both go through Adjust, so m_point reflects the latest of
// either.
class PointTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit PointTarget(QVxPreciseInputMiniToolbar& input) : m_input(input) {}

    void Adjust()
    {
        std::vector<PkGePlane> planes;
        // The sole place where m_point gets a value: the toolbar works it out with the last mouse
        // pixel. The planes are left empty and not used afterwards.
        m_input.AdjustInput(m_point, planes, m_pixel);
    }
    void ToggleMovingTriad() { m_movesTriad = !m_movesTriad; }
    void Place()
    {
        // Turns rounding noise into a plain zero, so -3e-17 is written as 0. Negative zero also
        // loses its sign this way.
        const auto number = [](double value) { return std::abs(value) < 1e-9 ? 0 : value; };
        std::wostringstream text;
        // The stream writes six significant digits by default, so 12.3456789 becomes 12.3457.
        text << number(m_point.x) << L' ' << number(m_point.y) << L' ' << number(m_point.z);
        lastPoint = text.str();
        // The point just placed becomes the origin for relative input of the next one.
        m_input.SetRelativeOrigin(m_point);
    }

private:
    YUxTargetStatus OnMouseMove(YUxEvent* event)
    {
        m_pixel = event->Position();
        Adjust();
        return {yux::kContinue};
    }
    YUxTargetStatus OnLButtonUp(YUxEvent* event)
    {
        // Brings m_pixel and m_point up to the place of the click, which may differ from that of
        // the last move.
        OnMouseMove(event);
        // Reads and clears the flag in one step, so a single click moves the triad and the next
        // one places a point again. The moving click leaves lastPoint alone.
        if (std::exchange(m_movesTriad, false)) {
            m_input.SetDefaultOrigin(m_point);
            m_input.RepositionTriadDone();
        } else
            Place();
        m_input.Resume(m_input.GetCurrentState(), true);
        return {yux::kContinue};
    }

    QVxPreciseInputMiniToolbar& m_input;
    PkGePoint3d m_point;
    CPoint m_pixel;
    bool m_movesTriad = false; // by the next click
};

BEGIN_MESSAGE_MAP(PointTarget, ZOxDocEventTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONUP, OnLButtonUp)
END_MESSAGE_MAP()

class PointState : public ZOxTargetState
{
    DECLARE_MESSAGE_MAP()

public:
    explicit PointState(ZOxSceneDoc* document)
    {
        const auto part =
            VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(KYxComponent::Of(document->GetTQuDb()));
        m_input.Create(document, document, part, QVxPreciseInputMiniToolbar::GetDefaultPosition());
    }

    YUxEventTarget* OnActivate() override
    {
        m_input.SetVisible(true);
        m_input.Resume(this, false);
        return &m_target;
    }
    void OnTerminate(int64_t) override
    {
        m_input.Suspend(true);
        m_input.Destroy();
    }

private:
    void OnRefresh() { m_target.Adjust(); }
    void OnAccept()
    {
        // Takes in what has been typed up to now before the point is recorded; the pixel is still
        // that of the last mouse event.
        m_target.Adjust();
        m_target.Place();
        m_input.Resume(this, true);
    }
    void OnReposition() { m_target.ToggleMovingTriad(); }
    void OnStop() { GetCommand()->GetEventContext()->Finish(yux::kCancel); }

    QVxPreciseInputMiniToolbar m_input;
    // Holds a reference to m_input, which therefore has to be declared before it and outlive it.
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
    explicit PlacePointsCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true), m_state(document) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    PointState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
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
        // Answers from lastPoint and returns without starting a command, so it also works when no
        // document is open.
        if (parameters.Parameters() && parameters.Parameter(0) == L"point")
            return lastPoint.empty() ? L"No point was placed." : lastPoint;
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        if (!document || !KYxComponent::Of(document->GetTQuDb()))
            return L"There is no part.";
        // From here on, "Place point" tells of this run and not of an earlier one.
        lastPoint.clear();
        auto command = std::make_unique<PlacePointsCmd>(document);
        // Taken before the move, after which the unique_ptr is empty and the document's UI owns
        // the command.
        PlacePointsCmd& running = *command;
        document->UI()->AddCommand(std::move(command));
        running.Execute();
        return {};
    }
} placeTextCommand;

} // namespace
