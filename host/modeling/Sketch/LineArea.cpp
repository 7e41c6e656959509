// A command that draws lines from point to point in the sketch that is edited. Points are clicked or typed.
//
// LineCmd runs a TypedPointsState. Its step is the LinePointState, whose event target is the LineTarget. Both only pass
// on to LineCmd what happens:
// - The mouse moves: LineTarget::OnMouseMove, MoveTo (the point under the mouse), Adjust (typed values win), ShowLine.
// - A click: LineTarget::OnLButtonDown, MoveTo, PlacePoint. From the second point on that executes a DrawLineRequest.
// - A value is typed: LinePointState::OnRefresh, Adjust. Enter: LinePointState::OnAccept, Adjust, PlacePoint.
// - Undo or redo: they end the command, and TakeStep begins it again where the line that is there now ends.
#include "Areas.h"
#include "Command/Sketch/PreciseInputCmd.h"
#include "Command/Sketch/SketchPreciseInput.h"
#include "JAxShared/Util.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Sketch/SketchCmd.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"
#include "Scene/Edit/TransientPreview.h"
#include "Sketch/Resources.h"
#include "Sketch/SketchAim.h"
#include "Sketch/SketchEdit.h"
#include "Sketch/TypedPointsState.h"
#include "VO/SceneUtil.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/SketchPreferences.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Resources.h"
#include "ky/Part/Part.h"

namespace {

// --- The change ------------------------------------------------------------------------------------------------------

class DrawLineRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(DrawLineRequest)

public:
    explicit DrawLineRequest(const TQuRef<KYxPlanarSketch>& sketch = {}, const PkGePoint2d& start = {},
                             const PkGePoint2d& end = {}, bool isByEye = false)
        : ZOxChangeRequest(MSG_DRAW_LINE, TQU_CHANGES_MODEL), m_sketch(sketch), m_start{start.x, start.y, 0},
          m_end{end.x, end.y, 0}, m_isByEye(isByEye)
    {
    }

    JAxResult _Execute(ZOxSceneDoc*) override
    {
        if (!m_sketch)
            return JAxResult(MSG_QV_OBJECT_GONE);
        const TQuRef<KYxPoint2> end = GetPoint(m_end); // before the start, as the names of points have it
        m_line = m_sketch->NewLine(GetPoint(m_start), end);
        m_line->SetGeomFlag(KYxGeometry2::DrawnByEye | KYxGeometry2::SizeOpen, m_isByEye);
        return KYxComponent::Of(*m_sketch)->Update();
    }

    const TQuRef<KYxLine2>& GetLine() const { return m_line; }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override
    {
        arguments(L"Sketch", m_sketch);
        arguments(L"Start", m_start);
        arguments(L"End", m_end);
        arguments.Optional(L"ByEye", m_isByEye);
    }

private:
    // Lines that meet share the point.
    TQuRef<KYxPoint2> GetPoint(const PkGePoint3d& place) const
    {
        const PkGePoint2d inSketch{place.x, place.y};
        for (const TQuRef<KYxGeometry2>& geometry : m_sketch->GetGeometries())
            if (const auto point = TQuRefCast<KYxPoint2>(geometry))
                if (point->GetPosition().distanceTo(inSketch) <= PkGeContext::gTol.equalPoint())
                    return point;
        const TQuRef<KYxPoint2> point = m_sketch->NewPoint(inSketch);
        point->SetGeomFlag(KYxGeometry2::DrawnByEye | KYxGeometry2::SizeOpen, m_isByEye);
        return point;
    }

    TQuRef<KYxPlanarSketch> m_sketch;
    PkGePoint3d m_start, m_end; // in the sketch
    bool m_isByEye;             // neither typed nor on the grid
    TQuRef<KYxLine2> m_line;    // that it has drawn
};

IMPLEMENT_CHANGE_REQUEST(DrawLineRequest, ZOxChangeRequest, L"DrawLine")

// --- The command -----------------------------------------------------------------------------------------------------

class LineCmd;

// Hears the mouse.
class LineTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit LineTarget(LineCmd& command) : m_command(command) {}

private:
    YUxTargetStatus OnActivate() override
    {
        SetIgnoringEsc(JAxSharedUtil::IsKeyPressed(VK_ESCAPE)); // it has just ended the placing of the triad
        SetStatusText(GetStatusText());
        return {};
    }
    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnLButtonDown(YUxEvent* event);

    LineCmd& m_command;
};
// Hears what the user types.
class LinePointState : public ZOxTargetState
{
    DECLARE_MESSAGE_MAP()

public:
    explicit LinePointState(LineCmd& command) : m_command(command), m_target(command) {}

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void SetStatusText(UINT message) override
    {
        ZOxTargetState::SetStatusText(message);
        m_target.SetStatusText(message);
    }

private:
    void OnRefresh();
    void OnAccept();
    void OnUndo();
    void OnRedo();
    void OnStop();
    void OnToolbarShown(bool* shown);
    void OnReposition();

    LineCmd& m_command;
    LineTarget m_target;
};

class LineCmd : public WUxSketchCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit LineCmd(ZOxSceneDoc* document) : WUxSketchCmd(document, true) {}

    QVxSketchPreciseInput* GetPreciseInput() override { return m_input.get(); }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    int OnInitialize() override { return FindSketch() ? 1 : 0; }
    void OnActivate() override
    {
        m_sketch = FindSketch();
        m_aim.emplace(m_sketch);
        m_way.clear();
        m_start.reset();
        m_isAtPoint = false;
        m_isRelative = false;
        m_preview = std::make_unique<QVx3dXfmTransientPreview>(PkGeMatrix3d::kIdentity);
        m_preview->GetDisplayList()->PushAttribute(
            MakeCounted<VOxColorMaterialPrimAttr>(JOxColor{0.1f, 0.4f, 0.9f, 1}));
        m_preview->GetDisplayList()->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1)); // as the sketch is
        m_preview->Show();
        if (!m_input) {
            m_input = std::make_unique<QVxSketchPreciseInput>();
            m_input->Create(GetDocument(), GetActiveDocument(),
                            VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(m_sketch),
                            QVxSketchPreciseInput::GetDefaultPosition());
            m_input->SetFragment(m_sketch->GetFragment());
        }
        ShowPrompt();
    }
    void OnTerminate(int64_t) override
    {
        if (!m_isTakingStep)
            m_input.reset();
        m_preview.reset();
        m_sketch = {};
    }

    bool IsInSketch() const { return m_sketch && m_sketch == FindSketch(); }

    bool MoveTo(const YUxEvent* event) // false: the mouse isn't over the sketch's plane
    {
        const VOxGraphicsContext* graphics = VOxSceneUtil::GetEventGraphicsContext(event);
        if (!graphics)
            return false;
        const std::optional<SketchAim::Hit> hit = m_aim->Find(
            {*graphics->GetDrawTarget(), GetSketchToPart(), GetSketchToScene()}, event->Position(), m_start);
        if (hit)
            m_mouse = hit->place;
        m_isAtPoint = hit && hit->isPoint;
        Adjust();
        return hit.has_value();
    }
    void Adjust()
    {
        const bool wasRelative = std::exchange(m_isRelative, m_input->GetUseRelativeOrigin());
        if (m_isRelative && !wasRelative && m_start)
            MeasureFrom(*m_start);
        m_point = m_mouse;
        QVxSketchPreciseInput::Curves curves;
        if (m_input->IsShowing())
            m_input->AdjustInput(m_point, curves);
        ShowLine();
    }
    void PlacePoint()
    {
        if (m_start && m_start->distanceTo(m_point) <= PkGeContext::gTol.equalPoint())
            return;
        const bool isTyped = m_input->IsShowing() && m_input->RemainingDOF() < 2;
        const bool isByEye = !isTyped && !ZOxSketchPreferences().IsSnappingToGrid();
        m_way.resize(m_start ? CountCorners() : 0);
        Corner corner{m_point, isByEye};
        if (m_start) {
            const auto request =
                MakeCounted<DrawLineRequest>(m_sketch, *m_start, m_point, m_way.back().isByEye && isByEye);
            GetDocument()->ProcessChangeRequest(*request);
            corner.line = request->GetLine();
        }
        m_way.push_back(corner);
        GoOn();
        m_input->Resume(m_input->GetCurrentState(), true);
        ShowTriad();
        ShowLine();
    }
    void TakeStep(JAxResult (ZOxSceneDoc::*step)())
    {
        const std::vector<Corner> way = m_way;
        m_isTakingStep = true;
        (KAxDocUtil::GetActiveDocument()->*step)();
        const bool goesOn = Execute();
        m_isTakingStep = false;
        if (!IsActive())
            m_input.reset();
        if (!goesOn)
            return; // there is no sketch any more
        m_way = way;
        GoOn();
        ShowLine();
    }
    void TakeBack()
    {
        if (!m_start || CountCorners() > 1)
            return TakeStep(&ZOxSceneDoc::Undo);
        m_way.clear();
        GoOn();
        ShowLine();
    }
    void ShowTriad() // beside the fields only, and only where the sketch is edited
    {
        if (const TQuRef<QVx3dXfmTriadNode> triad(m_input->GetTriadNode()); triad) {
            triad->SetVisible(m_input->IsShowing());
            QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*triad);
            if (m_input->IsShowing())
                QVxSceneNodeUtil::ShowOnlyWhereEdited(triad, GetSketchPath());
        }
        UpdateViews(ZOX_UPDATE_SCENE);
    }
    void ShowPrompt()
    {
        const bool canType = m_input->IsShowing();
        m_points.SetStatusText(m_start ? (canType ? MSG_LINE_END_OR_TYPE : MSG_LINE_END)
                                       : (canType ? MSG_LINE_START_OR_TYPE : MSG_LINE_START));
    }
    void PlaceTriad()
    {
        m_input->SetBaseTransform(GetSketchToPart());
        m_steps.PlaceTriad(*m_input);
    }

private:
    struct Corner
    {
        PkGePoint2d place;
        bool isByEye;            // neither typed nor on the grid
        TQuRef<KYxLine2> line{}; // that leads there; empty for the first one
    };

    size_t CountCorners() const // without those whose lines undo has taken back
    {
        const auto isGone = [&](const Corner& each) { return &each != &m_way.front() && !each.line; };
        return size_t(std::ranges::find_if(m_way, isGone) - m_way.begin());
    }
    void GoOn() // from the last corner; when that closes the outline another one may follow
    {
        m_start.reset();
        if (const size_t count = CountCorners(); count > 0) {
            const PkGePoint2d& last = m_way[count - 1].place;
            if (count == 1 || last.distanceTo(m_way.front().place) > PkGeContext::gTol.equalPoint())
                m_start = last;
            MeasureFrom(last);
        }
        ShowPrompt();
    }

    void OnUpdateLine(CCmdUI* ui) { ui->Enable(bool(FindSketch())); }

    const QVxCommandCtx* FindContext() const
    {
        return GetDocument()->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch);
    }
    TQuRef<KYxPlanarSketch> FindSketch() const
    {
        const QVxCommandCtx* context = FindContext();
        return context ? context->GetSketch() : nullptr;
    }
    // Asked for each time, since the sketch may be moved in another window while lines are drawn.
    PkGeMatrix3d GetSketchToPart() const
    {
        const QVxCommandCtx* context = FindContext();
        return context ? context->GetSketchTransform() : PkGeMatrix3d::kIdentity;
    }
    PkGeMatrix3d GetSketchToScene() const
    {
        return QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot() * GetSketchToPart();
    }
    // The part may stand in several places of an assembly, and a block in several places of a sketch.
    VOxScenePath GetSketchPath() const
    {
        const VOxSceneTagMap& scene = VOxDataUtil::GetSceneTagMap();
        VOxScenePath path = SketchEdit::GetPathToComponent(*GetDocument());
        const QVxCommandCtx* context = FindContext();
        const KYxSketchOccPath place = context ? context->GetSketchOccPath() : KYxSketchOccPath();
        path.Push(scene.GetScene<WUxSketchNode>(place.IsEmpty() || !place[0] ? m_sketch : place[0]->GetPlanarSketch()));
        for (const TQuRef<KYxSketchInstance2>& instance : place)
            if (const auto node = scene.GetScene<WUxRigidSetInstanceNode>(instance)) {
                path.Push(node);
                path.Push(node->GetInstanced());
            }
        return path;
    }
    void MeasureFrom(const PkGePoint2d& point) { m_input->SetRelativeOrigin({point.x, point.y, 0}); }
    void ShowLine()
    {
        VOxDisplayList& list = *m_preview->GetDisplayList();
        list.RemoveAll();
        if (m_start)
            list.Add(TQuRef<VOxDisplayListItem>(
                new VOxDisplayListLine({m_start->x, m_start->y, 0}, {m_point.x, m_point.y, 0})));
        if (m_isAtPoint && m_mouse == m_point)
            list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint({m_point.x, m_point.y, 0}, kSnapMark)));
        m_preview->SetTransform(GetSketchToScene());
    }

    static constexpr double kSnapMark = 10; // pixels

    TQuRef<KYxPlanarSketch> m_sketch;
    std::optional<SketchAim> m_aim;
    std::vector<Corner> m_way;          // of the outline, also those that redo may bring again
    std::optional<PkGePoint2d> m_start; // of the next line
    PkGePoint2d m_mouse, m_point;       // the point lies where the typed values let it be
    bool m_isAtPoint = false;           // the mouse, at one that is there already
    bool m_isRelative = false;          // what is typed, when the point was last adjusted
    std::unique_ptr<QVx3dXfmTransientPreview> m_preview;
    std::unique_ptr<QVxSketchPreciseInput> m_input; // while the command runs, with its triad
    bool m_isTakingStep = false;                    // which ends the command for a moment
    LinePointState m_points{*this};
    TypedPointsState m_steps{m_points};
    ZOxTargetStateResolver m_resolver{&m_steps};
};

BEGIN_MESSAGE_MAP(LineCmd, WUxSketchCmd)
ON_COMMAND(ID_SKETCH_LINE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_SKETCH_LINE, OnUpdateLine)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(LineTarget, ZOxDocEventTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
END_MESSAGE_MAP()

YUxTargetStatus LineTarget::OnMouseMove(YUxEvent* event)
{
    if (!m_command.IsInSketch())
        return yux::kCancel; // the user has left it
    m_command.MoveTo(event);
    return {};
}

YUxTargetStatus LineTarget::OnLButtonDown(YUxEvent* event)
{
    if (!m_command.IsInSketch())
        return yux::kCancel;
    if (m_command.MoveTo(event))
        m_command.PlacePoint();
    return {};
}

BEGIN_MESSAGE_MAP(LinePointState, ZOxTargetState)
ON_COMMAND(QVX_PRECISE_INPUT_REFRESH, OnRefresh)
ON_COMMAND(QVX_PRECISE_INPUT_ACCEPT, OnAccept)
ON_COMMAND(QVX_PRECISE_INPUT_CANCEL, OnStop)
ON_COMMAND(ID_EDIT_UNDO, OnUndo)
ON_COMMAND(ID_EDIT_REDO, OnRedo)
ON_FRAMEWORK_EVENT(QVX_PRECISE_INPUT_SHOWN, OnToolbarShown)
ON_FRAMEWORK_EVENT(QVX_PRECISE_INPUT_REPOSITION, OnReposition)
END_MESSAGE_MAP()

YUxEventTarget* LinePointState::OnActivate()
{
    m_command.GetPreciseInput()->Resume(this, false);
    m_command.ShowTriad();
    return &m_target;
}

void LinePointState::OnTerminate(int64_t)
{
    m_command.GetPreciseInput()->Suspend(false);
}

void LinePointState::OnRefresh()
{
    m_command.Adjust();
}

void LinePointState::OnAccept()
{
    if (!m_command.IsInSketch())
        return OnStop(); // the user has left it
    m_command.Adjust();
    m_command.PlacePoint();
}

void LinePointState::OnUndo()
{
    m_command.TakeBack();
}

void LinePointState::OnRedo()
{
    m_command.TakeStep(&ZOxSceneDoc::Redo);
}

void LinePointState::OnStop()
{
    m_command.GetEventContext()->Finish(yux::kCancel);
}

void LinePointState::OnToolbarShown(bool*)
{
    m_command.ShowPrompt();
    m_command.ShowTriad();
    m_command.Adjust();
}

void LinePointState::OnReposition()
{
    m_command.PlaceTriad();
}

const CommandArea s_lineCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<LineCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxPreciseInputCmd>(document));
});
} // namespace
