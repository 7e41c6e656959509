// A view of boxes, seen from above, in which a command picks faces with the mouse.
#pragma once

#include "BoxScene.h"
#include "KU/Document.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/CmdSelectorState.h"
#include "Scene/Selector/SelectorTargetEvent.h"
#include "VO/SceneView.h"
#include "VOData/FilterItem.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/MainFrame.h"

// Runs one picking step and keeps how it ended.
class PickCmd : public ZOxDocStateCmd
{
public:
    // The resolver gets the address of the selector, which therefore has to be declared before it.
    PickCmd(ZOxSceneDoc* document, ZOxSelectionFilter* filter, uint32_t flags, bool endsOthers)
        : ZOxDocStateCmd(document, endsOthers), selector(MakeCounted<ZOxSelectionSet>(), filter, flags),
          m_resolver(&selector)
    {
    }

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnTerminate(int64_t reason) override { ended = reason; }

    QVxCmdSelectorState selector;
    // Empty until the command is terminated, so a test can tell a running step from one that has
    // ended.
    std::optional<int64_t> ended;

private:
    ZOxTargetStateResolver m_resolver;
};

// Sets up an application with a frame, a document and a view that looks down on two boxes. A test
// starts a command with Run, moves and clicks in pixels of the view, and then reads the selector
// and the end from the command that Run returned.
class PickBench : public testing::Test
{
protected:
    PickBench()
    {
        app.m_pMainWnd = frame;
        frame->CreateFrame(L"Test", {0, 0, 800, 600}, WS_POPUP | WS_VISIBLE);
        document->GetSceneRoot()->AddChild(left);
        document->GetSceneRoot()->AddChild(right);
        view->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 800, 600}, frame, 1);
        frame->SetActiveView(view);
        app.SetActiveDocument(document);
        // 80 by 60 units fill 800 by 600 pixels, which makes 10 pixels a unit, with the origin at
        // pixel (400, 300). The left box, from -25 to -5, thus reaches from pixel 150 to 350.
        JOxWorldCamera& camera = *view->GetGraphicsContext()->GetCamera();
        camera.SetTarget({0, 0, 0});
        camera.SetPosition({0, 0, 100});
        camera.SetFieldOfView(80, 60);
        faces.Add(MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true));
        Clock::Set(0);
    }
    ~PickBench() override
    {
        // The list is asked anew each time, since closing a document takes it out.
        while (!app.GetDocuments().empty())
            app.CloseDocument(app.GetDocuments().back().get());
        frame->DestroyWindow();
        // The application is a member and is destroyed after this, when its main window is already
        // gone.
        app.m_pMainWnd = nullptr;
    }

    PickCmd& Run(uint32_t flags, bool endsOthers = true)
    {
        auto command = std::make_unique<PickCmd>(document, &faces, flags, endsOthers);
        // Taken before the command is handed over. It is good only as long as the document's UI
        // keeps the command.
        PickCmd& running = *command;
        document->UI()->AddCommand(std::move(command));
        running.Execute();
        PumpMessages();
        return running;
    }

    void Move(CPoint pixel)
    {
        // Changes the point in place, which is why it is passed by value.
        view->ClientToScreen(&pixel);
        Input::Move(pixel);
        PumpMessages();
    }
    void Click(CPoint pixel, int heldKey = 0)
    {
        // The key goes down before the mouse moves, so that the move is seen with it as well. 0
        // means no key.
        if (heldKey)
            Input::KeyDown(heldKey);
        Move(pixel);
        Input::Press();
        Input::Release();
        // What the click sets off with a delay still finds the key held.
        PumpMessagesFor(600);
        if (heldKey)
            Input::KeyUp(heldKey);
        PumpMessages();
    }
    void Drag(CPoint from, CPoint to)
    {
        Move(from);
        Input::Press();
        // Multiplies before it divides, so that the last step ends exactly at the target: over 15
        // pixels the first step is 1 and the tenth 15.
        for (int i = 1; i <= 10; ++i)
            Move({from.x + (to.x - from.x) * i / 10, from.y + (to.y - from.y) * i / 10});
        Input::Release();
        PumpMessagesFor(600);
    }

    // The boxes whose upper faces are selected, by their letters. The other faces are seen edge-on, or from behind.
    std::string Names(const SmartPtr<ZOxSelectionSet>& selections) const
    {
        std::string names;
        // The boxes reach from z 0 to 10. Only an upper face lies wholly above 0; the sides and
        // the lower face begin there. The letters come in the order of the selections.
        for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
            if (const auto face = DynamicCast<VOxSelection>(selection); face->BoundingBox().Min().z > 0)
                names += face->GetPath().Contains(left) ? 'L' : 'R';
        return names;
    }

    // The middle of each upper face, and a place above the gap that no box covers.
    static constexpr CPoint kLeft{250, 300}, kRight{550, 300}, kNothing{400, 60};

    // Declared in the order in which they need each other: the document comes from the
    // application, and the view and the boxes need the document.
    ZOxApp app{L"Test"};
    ZOxMainFrame* frame = new ZOxMainFrame;
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    VOxSceneView* view = new VOxSceneView(document);
    // 200 pixels wide and high, with 100 between them.
    TQuRef<BoxNode> left = MakeBox({-25, -10, 0}, {-5, 10, 10}), right = MakeBox({5, -10, 0}, {25, 10, 10});
    ZOxSelectionFilter faces;

private:
    TQuRef<BoxNode> MakeBox(const PkGePoint3d& low, const PkGePoint3d& high)
    {
        return TQuNew<BoxNode>(document->GetTQuDb().TransientSegment(), low, high);
    }
};
