#include "Sketch/SketchEdit.h"

#include "Areas.h"
#include "Command/Select/SelectCmd.h"
#include "Command/Select/SelectCmdEditSelectorState.h"
#include "JAx/Async.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/Sketch/SketchPlaneNode.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Task/SketchTask.h"
#include "Scene/Task/TaskSelectFilter.h"
#include "Util/ConstraintBarUIUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/Selection.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Diagnosis/Examination.h"
#include "ky/Diagnosis/Resources.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchUtil.h"
#include "ky/Sketch3d/Sketch3d.h"

#include <cmath>

namespace {
using Context = ZOxSceneDoc::ECommandContext;

struct Turn
{
    JOxWorldCamera before, after;
};

struct Drawn
{
    BBox box;
    size_t count = 0; // of lines, points and the like
    bool isSizeOpen = false;
};

struct Task
{
    ZOxSceneDoc* document; // that holds the sketch
    ZOxSceneDoc* shown;    // in whose views it is edited: a part may be edited in its assembly
    TQuRef<KYxFeature> sketch;
    KYxSketchOccPath place;
    std::optional<Turn> turn{};       // of the view
    bool isOpen = false;              // otherwise it isn't there, and may come back
    std::set<TQuRef<KYxNode>> lost{}; // steps that had lost their outline when it was opened
    Drawn drawn{};                    // when the last step had been done
    std::vector<Turn> widenings{};    // of the view, by values that had led out of sight
};

// Steps that are taken back take a sketch with them, or the block in which it is edited.
bool IsThere(const Task& task)
{
    for (size_t i = 0; i < task.place.GetCount(); ++i)
        if (!task.place[i])
            return false;
    return bool(task.sketch);
}

std::vector<Task> s_tasks; // a document has one that is open at most, and so have its views

QVxSelectCmd* GetSelectCommand(const Task& task)
{
    return dynamic_cast<QVxSelectCmd*>(task.shown->UI()->GetStaticCommand());
}

QVxCommandCtx& GetContext(const Task& task)
{
    const Context kind = TQuRefCast<KYxPlanarSketch>(task.sketch) ? Context::Sketch : Context::Sketch3d;
    return *task.document->GetCommandContext(kind, true);
}

// The one that is edited is seen with its dimensions, even where the user has hidden sketches.
void SetEdited(const TQuRef<KYxFeature>& sketch, bool isEdited)
{
    const auto inPlane = TQuRefCast<KYxPlanarSketch>(sketch);
    sketch->SetFlag(inPlane ? uint32_t(KYxPlanarSketch::Edited) : uint32_t(KYxSketch3d::Edited), isEdited);
    QVxComponentNode::GetNodeOf(KYxComponent::Of(*sketch))->Update();
    if (!inPlane)
        return;
    inPlane->SetVisited(isEdited);
    isEdited ? WUxSketchPlaneNode::Show(inPlane) : WUxSketchPlaneNode::Hide(inPlane);
}

// --- The view --------------------------------------------------------------------------------------------------------

bool Fits(const BBox& box, const JOxWorldCamera& camera)
{
    const BBox seen = camera.FromWorld(box);
    double width = 0, height = 0;
    camera.GetFieldOfView(width, height);
    return seen.Max().x - seen.Min().x <= width && seen.Max().y - seen.Min().y <= height;
}

bool IsInSight(const BBox& box, const JOxWorldCamera& camera)
{
    const BBox seen = camera.FromWorld(box);
    double width = 0, height = 0;
    camera.GetFieldOfView(width, height);
    return std::max(-seen.Min().x, seen.Max().x) <= width / 2 && std::max(-seen.Min().y, seen.Max().y) <= height / 2;
}

SmartPtr<VOxSelection> SelectIn(const Task& task, const TQuRef<KYxPlanarSketch>& sketch)
{
    return DynamicCast<VOxSelection>(
        QVxBrowserHelper::SelectNode(sketch, SketchEdit::GetPathToComponent(*task.document)));
}

// Straight at its front, with its X axis to the right. None for a sketch in space.
std::optional<JOxWorldCamera> LookAtSketch(const JOxWorldCamera& camera, const Task& task, const BBox& around)
{
    const TQuRef<KYxPlanarSketch> sketch =
        task.place.IsEmpty() ? TQuRefCast<KYxPlanarSketch>(task.sketch) : task.place[0]->GetPlanarSketch();
    const SmartPtr<VOxSelection> selection = SelectIn(task, sketch);
    if (!sketch || !selection)
        return {};
    const PkGeMatrix3d toScene = selection->NetXform();
    const PkGeVector3d normal = toScene * PkGeVector3d::kZAxis;
    const BBox drawn = selection->BoundingBox(), box = drawn.IsEmpty() ? around : drawn;
    const PkGePoint3d middle = box.IsEmpty() ? camera.GetTarget() : box.Center();
    JOxWorldCamera result = camera;
    result.LookAlong(-normal, toScene * PkGeVector3d::kYAxis);
    if (!drawn.IsEmpty() && !Fits(drawn, result))
        result.FrameExtent(drawn); // who was near to a part of it could see nothing in its middle
    result.Dolly(middle - normal * (middle - toScene * PkGePoint3d::kOrigin).dotProduct(normal) - result.GetTarget());
    return result;
}

void MoveCamera(VOxSceneView& view, const JOxWorldCamera& camera)
{
    const JOxWorldCamera before = *view.GetGraphicsContext()->GetCamera();
    view.RememberCurrentCamera();
    view.AnimateCameraTransition(before, camera);
}

void TurnToSketch(Task& task, const BBox& around = {})
{
    VOxSceneView* view = VOxSceneUtil::GetViewOf(task.shown);
    if (!view)
        return;
    const JOxWorldCamera camera = *view->GetGraphicsContext()->GetCamera();
    const std::optional<JOxWorldCamera> after = LookAtSketch(camera, task, around);
    if (!after)
        return;
    task.turn = {.before = task.turn ? task.turn->before : camera, .after = *after};
    MoveCamera(*view, *after);
}

// The user keeps the side from which he looks, if he has turned the view himself, and in any case what he sees.
void TurnBack(const Task& task)
{
    VOxSceneView* view = task.turn ? VOxSceneUtil::GetViewOf(task.shown) : nullptr;
    if (!view)
        return;
    JOxWorldCamera camera = *view->GetGraphicsContext()->GetCamera();
    const auto& [before, after] = *task.turn;
    if (!camera.GetViewDirection().isEqualTo(after.GetViewDirection()) ||
        !camera.GetUpVector().isEqualTo(after.GetUpVector()))
        return;
    const bool isMoved = !camera.ShowsSameAs(after);
    camera.LookAlong(before.GetViewDirection(), before.GetUpVector());
    MoveCamera(*view, isMoved ? camera : before);
}

// When a value leads out of sight what was whole in it, the view shows all again, until it would do so as it was.
void KeepInSight(Task& task, VOxSceneView& view, const BBox& before)
{
    const JOxWorldCamera camera = *view.GetGraphicsContext()->GetCamera();
    const BBox& now = task.drawn.box;
    std::vector<Turn>& widenings = task.widenings;
    JOxWorldCamera next = camera;
    if (IsInSight(now, camera))
        for (;
             !widenings.empty() && next.ShowsSameAs(widenings.back().after) && IsInSight(now, widenings.back().before);
             widenings.pop_back())
            next = widenings.back().before;
    else if (IsInSight(before, camera)) {
        // With as much room around it as before, where its dimensions stand.
        const BBox from = camera.FromWorld(before), to = camera.FromWorld(now);
        const PkGeVector3d growth = (to.Max() - to.Min()) - (from.Max() - from.Min());
        double width = 0, height = 0;
        camera.GetFieldOfView(width, height);
        next.Dolly(now.Center() - before.Center());
        next.FrameExtent(width + std::max(growth.x, 0.), height + std::max(growth.y, 0.));
        widenings.push_back({camera, next});
    }
    if (!next.ShowsSameAs(camera))
        MoveCamera(view, next);
}

// The first value scales what was drawn by eye, and undo takes that back: the view goes along, so that it looks as
// before.
void FollowSize(Task& task)
{
    const auto sketch = TQuRefCast<KYxPlanarSketch>(task.sketch);
    const SmartPtr<VOxSelection> selection = task.isOpen && sketch ? SelectIn(task, sketch) : nullptr;
    if (!selection)
        return;
    const Drawn before =
        std::exchange(task.drawn, {selection->BoundingBox(), sketch->GetGeometries().size(), sketch->IsSizeOpen()});
    VOxSceneView* view = VOxSceneUtil::GetViewOf(task.shown);
    if (!view || before.count != task.drawn.count || before.box.IsEmpty() || task.drawn.box.IsEmpty())
        return;
    if (before.isSizeOpen == task.drawn.isSizeOpen)
        return KeepInSight(task, *view, before.box);
    const PkGePoint3d from = before.box.Center(), to = task.drawn.box.Center();
    const double factor = task.drawn.box.Min().distanceTo(to) / before.box.Min().distanceTo(from);
    if (!std::isnormal(factor)) // a single point has no size
        return;
    const auto follow = [&](JOxWorldCamera& camera) {
        double width = 0, height = 0;
        camera.GetNominalFieldOfView(width, height);
        camera.SetPositionTargetUpVector(to + (camera.GetPosition() - from) * factor,
                                         to + (camera.GetTarget() - from) * factor, camera.GetUpVector());
        camera.SetFieldOfView(width * factor, height * factor);
    };
    follow(*view->GetGraphicsContext()->GetCamera());
    if (task.turn) {
        follow(task.turn->before);
        follow(task.turn->after);
    }
    view->InvalidateView(ZOX_UPDATE_SCENE, true);
}

// --- Opening and closing ---------------------------------------------------------------------------------------------

// Steps that are made of the sketch, or of others that show it, and have nothing left to be made of.
std::set<TQuRef<KYxNode>> FindLost(const TQuRef<KYxFeature>& sketch)
{
    std::set<TQuRef<KYxNode>> lost;
    for (const TQuRef<KYxFeature>& each : KYxComponent::Of(*sketch)->GetAllFeatures()) {
        const auto isMeant = [&](const TQuRef<KYxNode>& source) {
            const auto used = TQuRefCast<KYxPlanarSketch>(source);
            return source == sketch || (used && std::ranges::count(KYxSketchUtil::GetSketchBlockDefs(*used), sketch));
        };
        if (std::ranges::any_of(each->GetDependencies(), isMeant) && !kyx::Examine(each).empty())
            lost.insert(each);
    }
    return lost;
}

void Open(Task& task)
{
    QVxSelectCmd* command = GetSelectCommand(task);
    if (!command)
        return;
    task.isOpen = true;
    task.lost = FindLost(task.sketch);
    task.shown->GetPreSelectionSet()->RemoveAll();
    GetContext(task).Activate(task.sketch, task.place);
    SetEdited(task.sketch, true);
    *command->GetSelectionFilter() = QVxSketchTaskSelectFilter();
    command->AddFilterItem(MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(
        nullptr, task.shown->GetEditContext()->GetScenePath()));
    command->GetSelectCmdState()->SetSelectorState(new QVxSelectCmdEditSelectorState(
        task.shown->GetPreSelectionSet(), command->GetSelectionFilter(),
        QVxSelectorState::StaticCmd | QVxSelectorState::AreaSelect, std::make_shared<QVxSketchTaskAdjustor>()));
    command->GetSelectCmdState()->GetSelectorState()->SetSorter(new QVxSketchTasksSelectSorter(task.shown), true);
    command->OnSketchActivate(true);
}

void Close(Task& task)
{
    task.isOpen = false;
    QVxSelectCmd& command = *GetSelectCommand(task);
    command.OnSketchActivate(false);
    if (task.sketch) {
        SetEdited(task.sketch, false);
        QVxConstraintBarUIUtil::HideAll(task.sketch);
    }
    for (const Context kind : {Context::Sketch, Context::Sketch3d}) // which one it was, nobody knows of a lost sketch
        task.document->GetCommandContext(kind, true)->Deactivate();
    PickKind::ServeDefaults(command, *task.shown);
    task.shown->GetPreSelectionSet()->RemoveAll();
}

// The steps that have lost their outline while the sketch was open.
void TellLost(const Task& task)
{
    std::set<TQuRef<KYxNode>> lost = task.sketch ? FindLost(task.sketch) : std::set<TQuRef<KYxNode>>();
    std::erase_if(lost, [&](const TQuRef<KYxNode>& each) { return task.lost.contains(each); });
    JAxAsyncProvider::StartAsyncWorker([lost = std::move(lost)] {
        for (const TQuRef<KYxNode>& each : lost)
            if (each) // its document may have been closed
                JAxResult(MSG_KY_ABOUT_GEOMETRY, {each->GetName()}).PostResult();
    });
}

template <class Condition> void LeaveWhere(const Condition& isMeant)
{
    for (Task& task : s_tasks)
        if (task.isOpen && isMeant(task)) {
            Close(task);
            TurnBack(task);
            TellLost(task);
        }
    std::erase_if(s_tasks, [](const Task& task) { return !task.isOpen && IsThere(task); });
}

// --- What happens meanwhile ------------------------------------------------------------------------------------------

class Follower : private TQuTxnObserver, private TQuObjectObserver, private JAxQOxAsyncSupport
{
public:
    Follower() { TQuNotifier::NotifyOnEventTo(KAxApp::Get(), *this, TQuEventMask(ZOxAppEvent::DocumentIsToClose)); }

private:
    void OnPostCommit(const TQuTxn&) override { Look(); }
    void OnPostAbort(uint32_t) override { Look(); }
    void OnPostUndo(const TQuTxn&) override { Look(); }
    void OnPostRedo(const TQuTxn&) override { Look(); }

    static bool HasChanged(const Task& task) { return task.isOpen != IsThere(task); }

    void Look()
    {
        if (m_isScheduled || s_tasks.empty())
            return;
        m_isScheduled = true;
        const auto follow = [this] {
            m_isScheduled = false;
            Follow();
        };
        JAxAsyncProvider::StartAsyncWorker(follow, {this});
    }

    static void Follow()
    {
        for (Task& task : s_tasks) {
            if (!HasChanged(task)) {
                FollowSize(task);
                continue;
            }
            task.shown->UI()->TerminateDynamicContexts(); // what runs belongs to where the user was
            const auto isInTheWay = [&](const Task& other) {
                return other.isOpen && (other.document == task.document || other.shown == task.shown);
            };
            if (task.isOpen) {
                Close(task);
                TurnBack(task);
            } else if (std::ranges::any_of(s_tasks, isInTheWay))
                SetEdited(task.sketch, false); // as it was when it went
            else {
                Open(task);
                if (task.turn)
                    TurnToSketch(task);
            }
        }
        std::erase_if(s_tasks, [](const Task& task) { return !task.isOpen && IsThere(task); });
        KAxDocUtil::UpdateViews();
    }

    bool OnEvent(TQuEvent& event) override
    {
        const auto* appEvent = dynamic_cast<const ZOxAppEvent*>(&event);
        const ZOxSceneDoc* subject = appEvent ? appEvent->GetDocument() : nullptr;
        const auto isOfSubject = [&](const Task& task) { return task.document == subject || task.shown == subject; };
        switch (event.GetCode()) {
        case ZOxAppEvent::DocumentIsToClose:
            LeaveWhere(isOfSubject);
            std::erase_if(s_tasks, isOfSubject);
            break;
        case ZOxAppEvent::InPlaceEditBegan:
        case ZOxAppEvent::InPlaceEditEnded:
            if (event.IsPre())
                LeaveWhere([&](const Task& task) { return task.shown == subject; });
            else // it may have been open in the component's own window
                LeaveWhere([&](const Task& task) {
                    return task.shown != subject && KAxDocUtil::GetEditingDocument(task.document) == subject;
                });
            std::erase_if(s_tasks, [&](const Task& task) { return task.shown == subject; });
            break;
        default:
            break;
        }
        return false;
    }

    bool m_isScheduled = false;
};

const CommandArea s_following([](ZOxSceneDoc*) { static Follower follower; });
} // namespace

VOxScenePath SketchEdit::GetPathToComponent(const ZOxSceneDoc& document)
{
    const ZOxSceneDoc& shown = *KAxDocUtil::GetActiveDocument();
    VOxScenePath path = shown.GetEditContext()->GetScenePath();
    if (path.IsEmpty()) {
        path.Push(shown.GetSceneRoot());
        path.Push(QVxComponentNode::GetNodeOf(KYxComponent::Of(document.GetTQuDb())));
    }
    return path;
}

bool SketchEdit::IsOpen(ZOxSceneDoc& document)
{
    return document.FindActiveContext(Context::Sketch) || document.FindActiveContext(Context::Sketch3d);
}

void SketchEdit::Enter(const TQuRef<KYxFeature>& sketch, const KYxSketchOccPath& place, EView view, const BBox& around)
{
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(sketch);
    ZOxSceneDoc* shown = KAxDocUtil::GetActiveDocument();
    Task task{.document = document, .shown = shown, .sketch = sketch, .place = place};
    for (Task& open : s_tasks)
        if (open.isOpen && open.shown == shown)
            task.turn = std::exchange(open.turn, {}); // the view turns back after the last one
    LeaveWhere([&](const Task& open) { return open.document == document || open.shown == shown; });
    Open(task);
    if (!task.isOpen)
        return;
    if (view == EView::Turns)
        TurnToSketch(task, around);
    s_tasks.push_back(std::move(task));
    KAxDocUtil::UpdateViews();
}

void SketchEdit::Leave(ZOxSceneDoc& document)
{
    LeaveWhere([&](const Task& task) { return task.document == &document; });
    KAxDocUtil::UpdateViews();
}

void SketchEdit::Finish(ZOxSceneDoc& document)
{
    const QVxCommandCtx* context = document.FindActiveContext(Context::Sketch);
    const KYxSketchOccPath place = context ? context->GetSketchOccPath() : KYxSketchOccPath();
    const TQuRef<KYxSketchInstance2> block = place.IsEmpty() ? nullptr : place[place.GetCount() - 1];
    if (!block)
        return Leave(document);
    KYxSketchOccPath around;
    for (size_t i = 0; i + 1 < place.GetCount(); ++i)
        around.Append(place[i]);
    Enter(block->GetPlanarSketch(), around, EView::Stays);
}
